// What the town hall makes to order, for research points.
#include <vector>

#include "game/data/category_data.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/data/item_product_data.h"
#include "game/forms/screens/hall/hall.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/shared/g_util.h"
#include "game/shared/touch_guide.h"
#include "game/state/app_data.h"
#include "library/types/graph.h"

namespace game {

namespace {

// Lists the products the hall can make and starts the chosen one for research points. OnInit fills
// products_, which OnUpdate and OnDraw both index by row, so the two have to agree on its order
// and on ROWS. OnUpdate turns down an order that cannot be met and asks before going on; Order
// then pays and starts the work. OnDraw reads the state and stock anew, so a row changes its look
// as soon as an order has gone through.
class TownHallProduct final : public Screen {
public:
    TownHallProduct() : Screen(TYPE_TOWN_HALL_PRODUCT) {}

private:
    static constexpr int32_t ROWS = 6;

    void OnInit() override {
        products_ = GetProducts();
        apdat_->TouchGuide()->Remove(TouchGuide::ID_ITEM_PRODUCT);
    }

    void OnUpdate() override {
        ScrollControl(Count(products_), ROWS);
        ItemProductData* const product = Chosen(products_);
        // A product in any state but STATE_FINDED is passed over without a word. A saleNum_ of 0
        // is sold out, while a negative one means no limit: Order leaves it alone and OnDraw
        // prints no number for it.
        if (!product || product->state_ != ItemProductData::STATE_FINDED || product->saleNum_ == 0) return;
        if (IsHallBusy()) return apdat_->ExecEvent(EventData::ID_TOWNHALL_WORKING);
        if (apdat_->GetProductItemNum() >= ItemProductData::PRODUCT_MAX) return Tell("これ以上は同時に作れません");
        if (!apdat_->CheckPoint(product->GetProductCost())) return Refuse("研究ポイントが不足しています");
        const ItemData* const item = product->relativeItem_;
        // Looked at before anything is paid, so no points are spent on an amulet beyond the limit.
        // A product may have no item, hence the null test.
        if (item && item->category_ == CategoryData::ID_AMULET && item->stock_ >= ItemData::AMULET_MAX) {
            return Refuse("これ以上所持出来ません");
        }
        Confirm(LT("<co=60,100,200><0></co>を作成します", product->GetName()), [this, product] { Order(*product); });
    }

    void Order(ItemProductData& product) const {
        apdat_->SubPoint(product.GetProductCost());
        apdat_->StartItemProduct(product);
        // From 3 the stock goes to 2, and from 1 to 0, which greys the row.
        if (product.saleNum_ > 0) --product.saleNum_;
        ++product.buyNum_;
        apdat_->PlaySe(R::Sound::SE_01);
        Report(LT("『<0>』の作成を開始しました", product.GetName()));
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "政務殿 - アイテム作成", {.taller = -13});
        const int32_t left = window.Area.X, right = window.Area.Right();
        const Pen heading(g, Ink::HEADING);
        heading.Left("名前", left, window.Header.Y, 60);
        heading.Right("消費ポイント", right, window.Header.Y, 90);

        const ListShape list{.count = Count(products_), .rows = ROWS, .top = 11, .pitch = 18};
        DrawList(g, window, list, [&](int32_t row, int32_t y) {
            ItemProductData& product = *library::At(products_, row);
            const Pen pen(g, product.saleNum_ == 0 ? Ink::GREYED : g.GetColor());
            DrawProductIcon(g, product, left, y - 3);
            // The name ends at right - 72, which leaves 20 for the stock number that ends at right
            // - 52.
            pen.Left(product.GetName(), left + 20, y, window.Area.Width - 92);
            if (product.saleNum_ >= 0) DrawNumber(g, R::Com::Num18(), product.saleNum_, right - 52, y, anchor::RIGHT);
            // Tested before the stock, so that a product whose last piece has just been ordered
            // shows its gauge and not the sold out text.
            if (product.state_ == ItemProductData::STATE_PRODUCT) {
                const int32_t percent =
                    library::Graph::Easing(0, 100, product.GetProductTimeLength(), product.GetProductTime(), 0);
                AppDraw::DrawGauge(g, right - 30, y + 1, 30, percent, 0);
            } else if (product.saleNum_ == 0) {
                pen.Right("品切れ", right, y, 46);
            } else {
                GUtil::DrawNumPointCost(g, product.GetProductCost(), right, y, anchor::RIGHT, true);
            }
            DrawNewMark(g, product, left - 6, y - 4);
        });
        DrawHint(g, window, "作成するアイテムを選択しましょう");
    }

    std::vector<ItemProductData*> products_;
};

}  // namespace

screens::ScreenPtr screens::MakeTownHallProduct() { return std::make_shared<TownHallProduct>(); }

}  // namespace game
