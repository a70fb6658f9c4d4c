// What the merchant has on his shelves.
#include <algorithm>
#include <array>
#include <vector>

#include "game/data/category_data.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/app_draw.h"
#include "game/shared/data_pack.h"
#include "game/shared/touch_guide.h"
#include "game/state/app_data.h"
#include "game/state/scripts/custom_formula.h"
#include "library/media/text_layout.h"

namespace game {

namespace {

// Sells goods from a list that is gathered once, when the screen opens, and keeps its order until
// it closes. Each update moves the cursor and, once a row is chosen, runs the refusals before Buy.
// Buy takes the money first, then lowers the shelf count, and leaves it to Deliver to add stock or
// unlock a building. Drawing reads the same ItemData objects, so a purchase shows in the list
// without a reload. Events frame the visit: one on entry, one on leaving and one after a purchase.
class Shop final : public Screen {
public:
    Shop() : Screen(TYPE_SHOP) {}

private:
    static constexpr int32_t ROWS = 5;

    void OnInit() override {
        // The pointers refer to the shared item records, which this screen changes but does not
        // own. Goods for medals are left out, as is whatever is sold out at this moment.
        goods_ = ItemData::Select(
            [](const ItemData& item) { return item.saleNum_ > 0 && item.saleShop_ != ItemData::SHOP_MEDAL; });
        // False sorts before true, so negating new_ puts new goods first: a new item with sort_ 30
        // has the key (false, 30) and precedes an old one with (true, 10). Equal keys keep the
        // order that Select gave.
        std::ranges::stable_sort(goods_, {}, [](const ItemData* item) { return std::pair(!item->new_, item->sort_); });
        apdat_->TouchGuide()->Remove(TouchGuide::ID_SHOP);
        apdat_->TryExecEvent(EventData::ID_MERCHANT_IN);
    }

    void OnUpdate() override {
        ScrollControlLR(Count(goods_), ROWS);
        ScrollControl(Count(goods_), ROWS);
        ItemData* const item = Chosen(goods_);
        // A sold-out row can still be chosen, because goods_ is not filtered again. It is passed
        // over without a message.
        if (!item || item->saleNum_ == 0) return;
        // The limit is tested before the money, so a player who has the full number of amulets and
        // too little money is told about the limit.
        if (item->category_ == CategoryData::ID_AMULET && item->stock_ >= ItemData::AMULET_MAX) {
            return Refuse("これ以上所持出来ません");
        }
        if (!apdat_->CheckMoney(item->GetPrice())) return Refuse("お金が足りません");
        Buy(*item);
    }

    void OnBack() override {
        apdat_->TryExecEvent(EventData::ID_MERCHANT_OUT);
        Pop();
    }

    // Expects that OnUpdate has already checked shelf, limit and money, since nothing is tested
    // again here.
    void Buy(ItemData& item) {
        apdat_->PlaySe(R::Sound::MONEY_SHUKKIN);
        // The price is read before the counters below change, so the sum taken is the one that
        // CheckMoney has just approved.
        apdat_->SubMoney(item.GetPrice(), AppData::REPORT_SHOP);
        ++S::BuyCount;
        ++item.buyNum_;
        // Unlimited goods keep their positive saleNum_, which is what keeps them choosable. The
        // last piece of limited goods brings it to 0, and the row turns grey.
        if (!item.saleInfinity_) --item.saleNum_;
        Deliver(item);
        ++item.raiseUp_;
        item.acquired_ = true;
        item.saleNew_ = false;
        // Deliver may have run a script that opened another screen, so the plain message appears
        // only if the shop is still on top and no purchase event took its place.
        if (IsTop() && !apdat_->TryExecEvent(EventData::ID_PURCHASE_FINISH))
            Report(LT("<0>を購入しました", item.name_));
    }

    // Goods other than buildings gain one in stock and then run their own script. A building is
    // counted on its model instead, and how it arrives depends on whether the model was known
    // before.
    void Deliver(ItemData& item) const {
        if (item.category_ != CategoryData::ID_BUILD) {
            item.AddStock(1);
            return apdat_->ExecuteScript(item.execsScript_);
        }
        ChipModel& model = library::Deref(item.relativeModel_);
        if (model.state_ != ChipModel::STATE_UNFINDED) return model.PushNewStock();
        apdat_->ExecuteScript(
            std::array{int32_t{CustomFormula::BUILD}, model.id_});  // whose notice hands the first over
        // The state moves on after the script has been run, so the next purchase of the same
        // building takes the PushNewStock path above.
        model.ChangeState(ChipModel::STATE_FINDED);
    }

    // --- Drawing ------------------------------------------------------------------------------------------------

    // An amulet is shown as itself, not as the stall that it brings.
    static const ChipModel* GetSoldModel(const ItemData& item) {
        return item.category_ == CategoryData::ID_AMULET ? nullptr : item.relativeModel_;
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "アイテムの購入", {.taller = 2});
        const int32_t left = window.Area.X, right = window.Area.Right(), stock = right - 54;
        const Pen heading(g, Ink::HEADING);
        const int32_t total = heading.Left("合計", left, window.Header.Y, 30);
        Pen(g, Ink::BODY).Left(CountKinds(Count(goods_)), left + total + 5, window.Header.Y, 50);
        heading.Right("在庫", stock, window.Header.Y, 36);
        heading.Right("価格", right, window.Header.Y, 46);

        const ListShape list{
            .count = Count(goods_), .rows = ROWS, .pitch = 20, .marker = true, .empty = "在庫切れです"};
        // Drawing a row also marks its item as read, so items that have not been scrolled into
        // view stay unread. The separate saleNew_ mark survives this and is cleared by buying.
        DrawList(g, window, list, [&](int32_t row, int32_t y) {
            ItemData& item = *library::At(goods_, row);
            const Pen pen(g, item.saleNum_ == 0 ? Ink::GREYED : g.GetColor());
            const ChipModel* const model = GetSoldModel(item);
            model ? AppDraw::DrawIcon(g, left, y - 3, *model) : AppDraw::DrawIcon(g, left, y - 3, item);
            // The name starts 20 to the right of the icon's edge and is 38 narrower than the space
            // up to the stock column, which leaves 18 free for the stock number.
            pen.Left(item.name_, left + 20, y, stock - left - 38);
            item.SetRead(true);
            if (item.saleNew_) {
                const int32_t outset = row == select_ ? 0 : 6;  // the frame of the chosen row would cover it
                AppDraw::DrawNew(g, left - outset, y - 1, 0, 0.3f);
            }
            // A sold-out row ends here with its icon and name, without a count or a price.
            if (item.saleNum_ == 0) return;
            if (!item.saleInfinity_) DrawNumber(g, R::Com::Num18(), item.saleNum_, stock - 4, y, anchor::RIGHT);
            pen.Price(item.GetPrice(), right, y);
        });
        g.FillRect(window.Box.Left + 2, window.Box.Bottom - 33, window.Box.Width() - 4, 1, Rgb(206, 187, 153));
        if (ItemData* const selected = Selected(goods_)) DrawDetails(g, window, *selected);
        DrawHint(g, window, "選択した商品を購入します");
    }

    static void DrawDetails(Graphics& g, const WindowInfo& window, ItemData& item) {
        const library::Rect& area = window.Area;
        const Pen body(g, Ink::BODY);
        const FontScope font(g, SMALL_FONT);
        body.Left(library::TextLayout::RemovePositionTag(DataPack::Make(&item)->GetComment()), area.X - 3,
                  window.Box.Bottom - 29, area.Width + 6);
        const ChipModel* const model = GetSoldModel(item);
        // What counts as owned follows the thing delivered: the model's stock for a building, else
        // the stock of the related item if there is one, else the item's own.
        const int64_t owned =
            model ? model->GetStockNum() : (item.relativeItem_ ? *item.relativeItem_ : item).GetStock();
        // A stock of -1 is not a number to show, so the label is dropped together with the value.
        if (owned == -1) return;
        Pen(g, Ink::HEADING).Right("所有数", area.Right() - 32, window.Box.Bottom - 15, 60);
        body.Right(LT("<0>個", owned), area.Right(), window.Box.Bottom - 15, 30);
    }

    std::vector<ItemData*> goods_;  // what sells out stays in its row
};

}  // namespace

screens::ScreenPtr screens::MakeShop() { return std::make_shared<Shop>(); }

}  // namespace game
