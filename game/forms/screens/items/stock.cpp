// The player's belongings: items, and buildings that wait to be placed.
#include <algorithm>
#include <utility>
#include <vector>

#include "game/data/category_data.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/forms/screens/build/facilities.h"
#include "game/forms/screens/items/item_screen.h"
#include "game/shared/app_draw.h"

namespace game {

namespace {

// Gathers what the player owns into tabs and lets usable items be used from there. OnInit builds
// the pages once; the cursor, the drawing and the selection then all read the current page through
// Rows. Items and building models share one row type, so the first tab can mix them. Extra goods
// handed to the constructor get a last tab and are not added to the first.
class StockList final : public ItemScreen {
public:
    explicit StockList(std::vector<ItemData*> goods = {}) : ItemScreen(TYPE_STOCK), goods_(std::move(goods)) {}

private:
    static constexpr int32_t ROWS = 6;

    // Exactly one pointer is set in every row that OnInit makes. The drawing code tests item and
    // takes model for granted when it is null.
    struct Belonging {
        ItemData* item = nullptr;  // one of the two
        ChipModel* model = nullptr;
    };
    struct Page {
        std::string_view name;
        std::vector<Belonging> rows = {};
    };

    void OnInit() override {
        auto items = ItemData::Select(
            [](const ItemData& item) { return item.Check(ItemData::FLAG_INVENTORY) && item.stock_ > 0; });
        // Models are counted by GetStockNum, whereas items are filtered by their stock_ field.
        auto models = ChipModel::Select(
            [](const ChipModel& model) { return model.Check(ChipModel::FLAG_UNIQUE) && model.GetStockNum() > 0; });
        std::ranges::stable_sort(items, {}, &ItemData::sort_);
        std::ranges::stable_sort(models, {}, &ChipModel::sort_);

        Page of_items{"アイテム"}, of_models{GetBuiltHeading("建物")};
        for (ItemData* const item : items) of_items.rows.push_back({.item = item});
        for (ChipModel* const model : models) of_models.rows.push_back({.model = model});
        // The first page is made even if nothing is owned, so page_ 0 is valid and Rows has a page
        // to return.
        pages_ = {{"全て"}};
        // Each kind is appended to the first page before its own tab is added, items ahead of
        // buildings. With three items and no buildings the result is two tabs of three rows, since
        // an empty kind gets no tab.
        for (const Page& page : {of_items, of_models}) {
            pages_[0].rows.insert(pages_[0].rows.end(), page.rows.begin(), page.rows.end());
            if (!page.rows.empty()) pages_.push_back(page);
        }
        // Without extra goods their tab does not exist at all. With them it is added even when the
        // other kinds are empty, and the goods keep the order in which they were handed over.
        if (goods_.empty()) return;
        pages_.push_back({"施設用品"});
        for (ItemData* const item : goods_) pages_.back().rows.push_back({.item = item});
    }

    const std::vector<Belonging>& Rows() const { return library::At(pages_, page_).rows; }
    // The cursor stands at 0 on an empty page too, so the comparison with the count is what yields
    // null there. The pointer leads into pages_ and holds as long as the pages are not rebuilt.
    const Belonging* GetSelected() const { return select_ < Count(Rows()) ? &library::At(Rows(), select_) : nullptr; }

    void OnUpdate() override {
        // Tabs differ in length: a cursor on row 5 would lie outside a tab with two rows. The
        // reset therefore comes before ScrollControl, which gets the count of the new page.
        if (TurnPage(Count(pages_))) ResetCursor();
        ScrollControl(Count(Rows()), ROWS);
        const Belonging* const chosen = Decided() ? GetSelected() : nullptr;
        // Buildings can be selected and read about, but a decision on one does nothing here.
        if (chosen && chosen->item && IsUsable(*chosen->item)) UseItem(*chosen->item);
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window =
            DrawWindow(g, "持ち物", {.taller = 12, .footer = WindowShape::NARROW, .pages = Count(pages_)});
        const int32_t left = window.Area.X, right = window.Area.Right();
        const Pen heading(g, Ink::HEADING);
        heading.Left(library::At(pages_, page_).name, left, window.Header.Y, 100);
        heading.Right("所有", right, window.Header.Y, 60);

        const ListShape list{.count = Count(Rows()), .rows = ROWS, .pitch = 20, .marker = true, .empty = "無し"};
        DrawList(g, window, list, [&](int32_t row, int32_t y) {
            const Belonging& belonging = library::At(Rows(), row);
            const Pen pen(g);
            if (belonging.item) {
                DrawItemName(g, window, *belonging.item, row, y);
            } else {
                AppDraw::DrawIcon(g, left, y - 3, *belonging.model);
                pen.Left(belonging.model->name_, left + 20, y, window.Area.Width - 56);
            }
            pen.Right(GetCountText(belonging), right, y, 60);
        });
        const Belonging* const selected = GetSelected();
        DrawExplanation(g, window, 35,
                        !selected        ? ""
                        : selected->item ? selected->item->GetExplain()
                                         : selected->model->explain_);
    }

    // Amulets show their limit beside the number owned, the same limit at which the shop refuses
    // to sell more.
    static std::string GetCountText(const Belonging& belonging) {
        const ItemData* const item = belonging.item;
        if (!item) return LT("<0>個", belonging.model->GetStockNum());
        if (item->category_ != CategoryData::ID_AMULET) return LT("<0>個", item->stock_);
        return LT("<0>/<1>個", Words(item->stock_, ItemData::AMULET_MAX));
    }

    const std::vector<ItemData*> goods_;  // for facilities, in a tab of their own
    std::vector<Page> pages_;
};

}  // namespace

screens::ScreenPtr screens::MakeStock() { return std::make_shared<StockList>(); }

// The list is taken by value and moved along, so the screen keeps its own vector of pointers while
// the items themselves stay where they are.
screens::ScreenPtr screens::MakeStock(std::vector<ItemData*> goods) {
    return std::make_shared<StockList>(std::move(goods));
}

}  // namespace game
