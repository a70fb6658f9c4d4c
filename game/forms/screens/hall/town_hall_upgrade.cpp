// What the town hall's next level brings, and the button that begins the work.
#include <algorithm>
#include <utility>
#include <vector>

#include "game/data/item_data.h"
#include "game/data/item_product_data.h"
#include "game/data/monster_data.h"
#include "game/forms/screens/build/facilities.h"
#include "game/forms/screens/hall/hall.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/save/save_data.h"
#include "game/shared/app_draw.h"
#include "game/state/app_data.h"
#include "game/state/town.h"

namespace game {

namespace {

// Shows what the hall's next level offers and starts the upgrade once its terms are met. Product
// rows come from each product's list of pieces per level, and the shikigami handed to the
// constructor follow them in the same list. OnUpdate and DrawTerms test the top level and the
// development in the same way, so the start command is drawn just when a decision can lead
// further. Money, items in production and training are tested only after the decision, each with
// its own message.
class TownHallUpgrade final : public Screen {
public:
    explicit TownHallUpgrade(std::vector<MonsterData*> shikigami = {})
        : Screen(TYPE_TOWN_HALL_UPGRADE), shikigami_(std::move(shikigami)) {}

private:
    static constexpr int32_t ROWS = 5;
    static constexpr int32_t UNLIMITED = -1;

    // Products come first: with 3 products and 2 shikigami, rows 0 to 2 are products and row 3 is
    // the first shikigami.
    int32_t CountRows() const { return Count(products_) + Count(shikigami_); }
    const Town& GetTown() const { return *apdat_->town_; }
    // A cost of -1 marks the last level, so this has to be asked before the cost is used as a
    // price.
    bool IsAtTop() const { return GetTown().GetTownHallLevelUpCost() == -1; }
    bool IsGrownEnough() const { return GetTown().developPoints_ >= GetTown().GetTownHallLevelUpDevelop(); }

    // How many pieces of it the next level offers.
    int32_t GetPieces(const ItemProductData& product) const {
        const int32_t next = GetTown().GetTownHallLevel();  // the list counts levels from 0
        // At level 2 the next level is 3, which stands at index 2, so the current level serves as
        // the index. A list that ends earlier gives 0, which keeps the product off the screen.
        return next < Count(product.products_) ? library::At(product.products_, next) : 0;
    }
    static bool IsFirstGift(const ItemProductData& product) {
        // Holds only until the product has been found; after that it must qualify in OnInit as a
        // free single piece or through FLAG_ITEM_PRODUCT.
        return product.Check(ItemProductData::FLAG_GET) && product.state_ == ItemProductData::STATE_UNFINDED;
    }

    // Until the hall makes things, only its gifts are worth telling.
    void OnInit() override {
        products_ = ItemProductData::Select([this](const ItemProductData& product) {
            const bool is_free =
                product.Check(ItemProductData::FLAG_GET) && product.costInit_ == 0 && GetPieces(product) == 1;
            // No pieces rules a product out whatever else holds, while UNLIMITED, being -1, passes
            // this test.
            return GetPieces(product) != 0 &&
                   (IsFirstGift(product) || is_free || apdat_->Check(SaveData::FLAG_ITEM_PRODUCT));
        });
    }

    void OnUpdate() override {
        // The rows are only for reading: no row is looked up here and the list is drawn without a
        // cursor, so a decision means the start command.
        ScrollOnly(CountRows(), ROWS);
        if (!Decided() || IsAtTop() || !IsGrownEnough()) return;
        const int32_t cost = GetTown().GetTownHallLevelUpCost();
        if (!apdat_->CheckMoney(cost)) return Tell("費用が不足しています");
        // Work under way in either place holds the upgrade back: one item in production is enough,
        // and so is one shikigami whose update_ is set.
        if (apdat_->GetProductItemNum() > 0) return Tell("アイテムを作成中です");
        if (std::ranges::any_of(MonsterData::GetList(MonsterData::Types::Shikigami), &MonsterData::update_)) {
            return Tell("式神が訓練中です");
        }
        // The cost is copied into the callback, so the sum that was checked above is the sum
        // handed to StartUpgrade.
        Confirm("政務殿のアップグレードを\n開始します", [this, cost] {
            StartUpgrade(library::Deref(apdat_->GetTownHall()), cost, "<co=60,100,200><0></co>のアップグレード開始");
            Pop(RESULT_DONE);
        });
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "政務殿 - アップグレード", {.taller = -30});
        const int32_t left = window.Area.X, level = GetTown().GetTownHallLevel();
        DrawLevel(g, level, left, window.Header.Y);
        if (!IsAtTop()) {
            R::Com::Barw().DrawAnchor(g, left + 38, window.Header.Y + 2, 1, anchor::CENTER);
            DrawLevel(g, level + 1, left + 48, window.Header.Y);
        }
        const ListShape list{.count = CountRows(), .rows = ROWS, .pitch = 20, .cursor = false};
        DrawList(g, window, list, [&](int32_t row, int32_t y) {
            const library::Rect box = window.Box;
            // A line goes above each row after the one at scrollValue_. Scrolled to 2, row 3 gets
            // one and row 2 does not, as it would lie against the header.
            if (row > scrollValue_) g.FillRect(box.X + 2, y - 5, box.Width - 4, 1, framework::Window::BorderColor());
            if (row < Count(products_)) DrawProduct(g, window.Area, *library::At(products_, row), y);
            else DrawShikigami(g, window.Area, *library::At(shikigami_, row - Count(products_)), y);
        });
        DrawTerms(g, window);
    }

    void DrawProduct(Graphics& g, const library::Rect& area, const ItemProductData& product, int32_t y) const {
        const int32_t pieces = GetPieces(product);
        const bool is_card = product.relativeItem_ && product.relativeItem_->id_ == ItemData::ID_SHIKIFUDA;
        DrawProductIcon(g, product, area.X, y - 3);
        Pen(g, Ink::BODY).Left(product.GetName(), area.X + 20, y, area.Width - 86);
        // A first gift shows the mark for getting it instead of a number to make. So does the
        // shikifuda, unless its pieces are unlimited.
        if (IsFirstGift(product) || (is_card && pieces != UNLIMITED)) {
            R::Com::Get().DrawAnchor(g, area.Right(), y - 2, anchor::RIGHT);
        } else {
            Pen(g, Ink::HEADING)
                .Right(pieces == UNLIMITED ? LT("作成可能") : LT("<0>個作成可能", pieces), area.Right(), y, 62);
        }
        if (product.state_ == ItemProductData::STATE_UNFINDED) AppDraw::DrawNew(g, area.X - 6, y - 4, 0, 0.3f);
    }

    static void DrawShikigami(Graphics& g, const library::Rect& area, const MonsterData& shikigami, int32_t y) {
        {
            // The scale lasts only for this inner block, so the label below is drawn at full size.
            const ScaleScope small(g, 0.6F * AppDraw::GetFitScale(shikigami));
            DrawMonsterBlack(g, area.X + 8, y + 13, R::Monster::STAND_R, 0, shikigami);
        }
        // A general label stands in for the name, matching the blacked-out figure.
        Pen(g, Ink::BODY).Left("新しい式神", area.X + 20, y, area.Width - 20);
        AppDraw::DrawNew(g, area.X - 6, y - 4, 0, 0.3F);
    }

    void DrawTerms(Graphics& g, const WindowInfo& window) const {
        // The order matters: at the top level there is no next cost or development to show, so
        // this returns before either is read.
        if (IsAtTop()) return DrawHint(g, window, "最大レベルです");
        if (!IsGrownEnough())
            return DrawHint(g, window, LT("都の発展度が <0> 以上必要です", GetTown().GetTownHallLevelUpDevelop()));
        Pen(g, Ink::HEADING).Left("費用", window.Box.Left + 5, window.Footer.Y, 30);
        Pen(g, Ink::BODY).Price(GetTown().GetTownHallLevelUpCost(), window.Center() - 5, window.Footer.Y, 60);
        g.SetColor(Graphics::BLACK);
        // Drawn even when the money is short; OnUpdate then answers the decision with a message.
        window.DrawCommand(LT("開始する"), {window.Box.Right - 44, window.Footer.Y}, {.touch = 0});
    }

    std::vector<ItemProductData*> products_;
    const std::vector<MonsterData*> shikigami_;  // new ones, in rows behind
};

}  // namespace

screens::ScreenPtr screens::MakeTownHallUpgrade() { return std::make_shared<TownHallUpgrade>(); }

screens::ScreenPtr screens::MakeTownHallUpgrade(std::vector<MonsterData*> shikigami) {
    return std::make_shared<TownHallUpgrade>(std::move(shikigami));
}

}  // namespace game
