// What the merchant has on his shelves.
#include <algorithm>
#include <array>
#include <vector>

#include "game/data/category_data.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/forms/screens/build/facilities.h"
#include "game/forms/screens/items/item_screen.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/app_draw.h"
#include "game/shared/data_pack.h"
#include "game/shared/macro.h"
#include "game/shared/popup_message.h"
#include "game/shared/touch_guide.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/state/scripts/custom_formula.h"
#include "game/state/tickets.h"
#include "library/media/text_layout.h"

namespace game {

namespace {

class Shop final : public Screen {
public:
    Shop() : Screen(TYPE_SHOP) {}

private:
    static constexpr int32_t ROWS = 5;

    void OnFinish() override {
        for (ItemData* const item : seen_) item->saleNew_ = false;
    }

    void OnInit() override {
        goods_ = ItemData::Select(
            [](const ItemData& item) { return item.saleNum_ > 0 && item.saleShop_ != ItemData::SHOP_MEDAL; });
        std::ranges::stable_sort(goods_, {}, [](const ItemData* item) { return std::pair(!item->new_, item->sort_); });
        apdat_->TouchGuide()->Remove(TouchGuide::ID_SHOP);
        apdat_->TryExecEvent(EventData::ID_MERCHANT_IN);
    }

    void OnUpdate() override {
        ScrollControlLR(Count(goods_), ROWS);
        ScrollControl(Count(goods_), ROWS);
        ItemData* const item = Chosen(goods_);
        if (!item || item->saleNum_ == 0) return;
        if (const std::string_view refusal = GetRefusal(*item); !refusal.empty()) return Refuse(refusal);
        if (item->category_ == CategoryData::ID_AMULET && item->stock_ >= ItemData::AMULET_MAX) {
            return Refuse("これ以上所持出来ません");
        }
        if (!apdat_->CheckMoney(item->GetPrice())) return Refuse("お金が足りません");
        if (IsTooHasty()) return;
        if (!IsDear(*item)) return Buy(*item);
        Push(LT("<0>を\n<1>で買いますか？", item->name_ + "\t" + YEN(item->GetPrice())), YES_NO, NO,
             [this, item](const framework::VfFormBase& answer) {
                 if (answer.result_ == YES) Buy(*item);
             });
    }

    // One press does not take a good part of what he has.
    static bool IsDear(const ItemData& item) {
        constexpr int64_t DEAR = 1000;  // mon
        return item.GetPrice() >= DEAR && 3 * item.GetPrice() >= S::Money;
    }

    void OnBack() override {
        apdat_->TryExecEvent(EventData::ID_MERCHANT_OUT);
        Pop();
    }

    // Why it would be of no use; empty: it would.
    static std::string_view GetRefusal(const ItemData& item) {
        if (tickets::IsNeeded(item)) return "";
        const std::string_view refusal = tickets::GetRefusal(item);
        return refusal.empty() ? "もう足りています" : refusal;
    }

    void Buy(ItemData& item) {
        apdat_->PlaySe(R::Sound::MONEY_SHUKKIN);
        apdat_->SubMoney(item.GetPrice(), AppData::REPORT_SHOP);
        ++S::BuyCount;
        ++item.buyNum_;
        PopupMessage::Remove(item.GetOfferKey());
        if (!item.saleInfinity_) --item.saleNum_;
        Deliver(item);
        ++item.raiseUp_;
        item.acquired_ = true;
        item.saleNew_ = false;
        if (IsTop() && !apdat_->TryExecEvent(EventData::ID_PURCHASE_FINISH))
            Report(LT("<0>を購入しました", item.name_));
    }

    void Deliver(ItemData& item) const {
        if (item.category_ != CategoryData::ID_BUILD) {
            item.AddStock(1);
            return apdat_->ExecuteScript(item.execsScript_);
        }
        ChipModel& model = library::Deref(item.relativeModel_);
        if (model.state_ != ChipModel::STATE_UNFINDED) return model.PushNewStock();
        apdat_->ExecuteScript(
            std::array{int32_t{CustomFormula::BUILD}, model.id_});  // whose notice hands the first over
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
            .count = Count(goods_), .rows = ROWS, .pitch = 20, .marker = true, .spends = true, .empty = "在庫切れです"};
        DrawList(g, window, list, [&](int32_t row, int32_t y) {
            ItemData& item = *library::At(goods_, row);
            const Pen pen(g, item.saleNum_ == 0 || !tickets::IsNeeded(item) ? Ink::GREYED : g.GetColor());
            const ChipModel* const model = GetSoldModel(item);
            model ? AppDraw::DrawIcon(g, left, y - 3, *model) : AppDraw::DrawIcon(g, left, y - 3, item);
            pen.Left(item.name_, left + 20, y, stock - left - 38);
            item.SetRead(true);
            if (item.saleNew_) {
                const int32_t outset = row == select_ ? 0 : 6;  // the frame of the chosen row would cover it
                AppDraw::DrawNew(g, left - outset, y - 1, 0, 0.3f);
                if (std::ranges::find(seen_, &item) == seen_.end()) seen_.push_back(&item);
            }
            if (item.saleNum_ == 0) return;
            if (item.saleInfinity_) pen.Right("たっぷり", stock, y, 36);
            else DrawNumber(g, R::Com::Num18(), item.saleNum_, stock - 4, y, anchor::RIGHT);
            pen.Price(item.GetPrice(), right, y);
        });
        g.FillRect(window.Box.Left + 2, window.Box.Bottom - 33, window.Box.Width() - 4, 1, Rgb(206, 187, 153));
        ItemData* const selected = Selected(goods_);
        if (selected) DrawDetails(g, window, *selected);
        if (selected && selected->saleNum_ == 0) DrawHint(g, window, TellOfMore(*selected));
        else DrawHint(g, window, IsChosenMarked() ? "もう一度押すと購入します" : "選択した商品を購入します");
    }

    static std::string_view TellOfMore(const ItemData& sold_out) {
        if (sold_out.id_ == ItemData::ID_LAND_TICKET) return "開拓札は要望のお礼でもらえます";
        const bool comes_again = sold_out.arrivalCategory_ != -1 || sold_out.category_ == CategoryData::ID_AMULET;
        return comes_again ? "売り切れです。入荷は月に一度" : "在庫切れです";
    }

    static std::string DescribeUse(const ItemData& item) {
        if (item.category_ == CategoryData::ID_AMULET) return std::string(AMULET_USE);
        if (item.category_ == CategoryData::ID_BUILD) {
            const ChipModel& model = library::Deref(item.relativeModel_);
            return LT(TakesGuests(model) ? "お客が来ます。建築費<0>" : "建築費は別に<0>",
                      Macro::YEN(model.GetBuildPrice()));
        }
        if (item.Check(ItemData::FLAG_USE)) return "「アイテム」で使います";
        return DescribeGift(item);
    }

    static void DrawDetails(Graphics& g, const WindowInfo& window, ItemData& item) {
        const library::Rect& area = window.Area;
        const Pen body(g, Ink::BODY);
        const FontScope font(g, SMALL_FONT);
        body.Left(library::TextLayout::RemovePositionTag(DataPack::Make(&item)->GetComment()), area.X - 3,
                  window.Box.Bottom - 29, area.Width + 6);
        const std::string_view refusal = GetRefusal(item);
        if (refusal.empty()) body.Left(DescribeUse(item), area.X - 3, window.Box.Bottom - 15, area.Width - 68);
        else Pen(g, Ink::LACKING).Left(refusal, area.X - 3, window.Box.Bottom - 15, area.Width - 68);
        const ChipModel* const model = GetSoldModel(item);
        const int64_t owned =
            model ? model->GetStockNum() : (item.relativeItem_ ? *item.relativeItem_ : item).GetStock();
        if (owned == -1) return;
        Pen(g, Ink::HEADING).Right("所有数", area.Right() - 32, window.Box.Bottom - 15, 60);
        body.Right(LT("<0>個", owned), area.Right(), window.Box.Bottom - 15, 30);
    }

    std::vector<ItemData*> goods_;  // what sells out stays in its row
    std::vector<ItemData*> seen_;   // as new
};

}  // namespace

screens::ScreenPtr screens::MakeShop() { return std::make_shared<Shop>(); }

}  // namespace game
