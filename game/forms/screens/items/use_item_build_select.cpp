// The kinds of facility that one item can be used on. It improves all buildings of a kind.
#include <algorithm>
#include <vector>

#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/forms/screens/build/facilities.h"
#include "game/forms/screens/items/item_screen.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/shared/g_util.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"

namespace game {

namespace {

// Spends one piece of a given item on a chosen kind of facility. Two pages show the same models
// with different figures, and the foot adds the figures of the page that is not open. A decision
// takes the item from stock and pushes the effect screen, which applies the gain to the model as
// it opens. This list stays beneath it, so the item can be used again until its stock is gone.
class UseItemBuildSelect final : public Screen {
public:
    explicit UseItemBuildSelect(ItemData& item) : Screen(TYPE_USEITEM_BUILD_SELECT), item_(item) {}

private:
    static constexpr int32_t ROWS = 7;
    // PAGE_END is the number of pages, and both TurnPage and the window receive it as such. A new
    // page belongs before it.
    enum : int32_t { PAGE_LAND, PAGE_CHARGE, PAGE_END };  // the foot shows what the other page would

    void OnInit() override {
        // A model that has not been found yet still qualifies if a building of its kind stands on
        // the map. Kinds that take no guests are left out in either case.
        models_ = ChipModel::Select([this](const ChipModel& model) {
            return TakesGuests(model) &&
                   (model.state_ != ChipModel::STATE_UNFINDED || !apdat_->Map().BuildingsOf(model.id_).empty());
        });
        std::ranges::stable_sort(models_, {}, &ChipModel::sort_);
    }

    void OnUpdate() override {
        // The cursor is not reset on a page turn, because both pages list the same models in the
        // same order and the selection stays meaningful.
        TurnPage(PAGE_END);
        ScrollControl(Count(models_), ROWS);
        ChipModel* const model = Chosen(models_);
        if (!model) return;
        // The list can be opened or left standing with an empty stock; the refusal then keeps the
        // count from going below 0.
        if (item_.stock_ < 1) return Refuse("アイテムの在庫がありません");
        // The piece is paid for before the effect screen exists, and that screen does not touch
        // the stock. Any other caller of MakeUseItemEffect has to subtract it likewise.
        item_.SubStock(1);
        // No single building is meant here, so null is passed and the effect screen shows the
        // model's own figures.
        Push(screens::MakeUseItemEffect(item_, *model, nullptr));
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "強化する施設の一覧", {.taller = 4, .pages = PAGE_END});
        // The effect column is centred 84 from the right edge and the middle column ends 42 from
        // it. The last column is 39 wide, which leaves a gap of 3 between the two.
        const int32_t left = window.Area.X, right = window.Area.Right(), effect = right - 84, middle = right - 42;
        const Pen heading(g, Ink::HEADING);
        const FontScope font(g, SMALL_FONT);
        AppDraw::DrawIcon(g, left, window.Header.Y - 2, item_);
        GUtil::DrawNumImage(g, R::Com::Num18(), {.header = "c", .value = item_.stock_}, left + 18, window.Header.Y + 2);
        heading.Center("効果", effect, window.Header.Y + 2, 28);
        heading.Right(page_ == PAGE_LAND ? "回数" : "人気", middle, window.Header.Y + 2, 27);
        heading.Right(page_ == PAGE_LAND ? "地価" : "料金", right, window.Header.Y + 2, 39);

        const ListShape list{.count = Count(models_), .rows = ROWS, .top = 10, .pitch = 18, .marker = true};
        DrawList(g, window, list, [&](int32_t row, int32_t y) {
            const ChipModel& model = *library::At(models_, row);
            // One item serves the whole list, so at a stock of 0 all rows turn grey together.
            if (item_.stock_ < 1) g.SetColor(Ink::GREYED);
            const Pen pen(g);
            DrawItemEffect(g, model, item_, effect, y);
            AppDraw::DrawIcon(g, left, y - 3, model);
            pen.Left(model.name_, left + 19, y, effect - left - 32);
            if (page_ == PAGE_LAND) {
                // A kind on which the item has never been used leaves this column blank, while the
                // foot of the other page writes out the 0.
                if (const int32_t uses = model.GetItemUseNum(item_); uses > 0)
                    pen.Right(GetUsesText(uses), middle, y, 27);
                GUtil::DrawNumLandValue(g, model.GetLandValue(), right, y, anchor::RIGHT);
            } else {
                GUtil::DrawNumQuality(g, model.GetQuality(), middle, y, anchor::RIGHT, 0.82f);
                pen.Money(model.GetCharge(), right, y, 39);
            }
        });
        if (const ChipModel* const selected = Selected(models_)) DrawOtherFigures(g, window, *selected);
    }

    static std::string GetUsesText(int32_t uses) { return LT("<0>回", uses); }

    void DrawOtherFigures(Graphics& g, const WindowInfo& window, const ChipModel& model) const {
        const int32_t left = window.Box.Left + 4, first = left + 78, right = window.Box.Right - 4,
                      y = window.Footer.Y + 2;
        // Describes the foot and not the page: it is true while the charge page is open, since the
        // foot then has to supply land value and uses.
        const bool is_land = page_ != PAGE_LAND;
        const Pen heading(g, Ink::HEADING);
        heading.Left(is_land ? "地価" : "人気", left, y, 44);
        if (is_land) GUtil::DrawNumLandValue(g, model.GetLandValue(), first, y, anchor::RIGHT);
        else GUtil::DrawNumQuality(g, model.GetQuality(), first, y, anchor::RIGHT, 0.82f);
        heading.Left(is_land ? "使用回数" : "商品価格", first + 10, y, 44);
        // The second label starts at first + 10 and is 44 wide, so it ends at first + 54. Taking
        // 56 off the width starts the value 2 further on.
        Pen(g, Ink::BODY)
            .Right(is_land ? GetUsesText(model.GetItemUseNum(item_)) : GetChargeText(model), right, y,
                   right - first - 56);
    }

    // Held by reference because its stock is lowered here and read again in each draw. The item
    // must outlive the screen.
    ItemData& item_;
    std::vector<ChipModel*> models_;
};

}  // namespace

screens::ScreenPtr screens::MakeUseItemBuildSelect(ItemData& item) {
    return std::make_shared<UseItemBuildSelect>(item);
}

}  // namespace game
