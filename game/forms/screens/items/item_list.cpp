// The items that can be used: a page of those for facilities or for no target, and one of those for residents.
#include <algorithm>
#include <array>
#include <utility>
#include <vector>

#include "game/data/item_data.h"
#include "game/forms/screens/items/item_screen.h"
#include "game/shared/touch_guide.h"
#include "game/state/app_data.h"

namespace game {

namespace {

// Lets the player use held items, on two pages that are filled before the screen is made. OnUpdate
// either uses the chosen item at once through ItemScreen or pushes a screen to choose its target,
// a building or a resident depending on the page. The lists are not gathered again while the
// screen is open, so stock is read from the items themselves.
class ItemList final : public ItemScreen {
public:
    enum : int32_t { PAGE_FACILITIES, PAGE_RESIDENTS, PAGE_END };
    using Pages = std::array<std::vector<ItemData*>, PAGE_END>;

    explicit ItemList(Pages pages) : ItemScreen(TYPE_ITEMLIST), pages_(std::move(pages)) {}

private:
    static constexpr int32_t ROWS = 6;

    const std::vector<ItemData*>& Rows() const { return library::At(pages_, page_); }

    void OnInit() override { apdat_->TouchGuide()->Remove(TouchGuide::ID_ITEM); }

    void OnUpdate() override {
        // The pages hold different items and may differ in length, so a cursor kept from the other
        // page could point at the wrong row or past the end.
        if (TurnPage(PAGE_END)) ResetCursor();
        ScrollControl(Count(Rows()), ROWS);
        ItemData* const item = Chosen(Rows());
        // An item used up here stays in its row with a stock of 0, so being listed does not prove
        // that any is left.
        if (!item || item->stock_ < 1) return;
        // Asked before the page, because the first page mixes items without a target with those
        // for facilities.
        if (IsUsable(*item)) UseItem(*item);
        else if (page_ == PAGE_FACILITIES) Push(screens::MakeUseItemBuildSelect(*item));
        else Push(screens::MakeUseItemCharaSelect(*item));
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "アイテムの使用", {.taller = 8, .pages = PAGE_END});
        const Pen heading(g, Ink::HEADING);
        heading.Left("アイテム", window.Area.X, window.Header.Y, 100);
        heading.Right("所有", window.Area.Right(), window.Header.Y, 60);

        const ListShape list{.count = Count(Rows()), .rows = ROWS, .pitch = 18, .marker = true};
        DrawList(g, window, list, [&](int32_t row, int32_t y) {
            const ItemData& item = *library::At(Rows(), row);
            const Pen pen(g);
            DrawItemName(g, window, item, row, y);
            pen.Right(LT("<0>個", item.stock_), window.Area.Right(), y, 32);
        });
        // Null when no row is selected, as on an empty page; the explanation is then blank and the
        // hint is left out.
        const ItemData* const selected = Selected(Rows());
        DrawExplanation(g, window, 30, selected ? selected->GetExplain() : "");
        if (selected)
            DrawHint(g, window, page_ == PAGE_FACILITIES ? "施設に使って強化出来ます" : "住民に贈って成長します");
    }

    const Pages pages_;
};

std::vector<ItemData*> SelectHeld(int64_t uses) {
    auto held = ItemData::Select([uses](const ItemData& item) { return item.stock_ > 0 && item.Check(uses); });
    // Items with an equal sort_ keep the order in which Select gave them.
    std::ranges::stable_sort(held, {}, &ItemData::sort_);
    return held;
}

}  // namespace

screens::ScreenPtr screens::MakeItemList() {
    // The order has to match PAGE_FACILITIES and PAGE_RESIDENTS, which index this array.
    ItemList::Pages pages = {SelectHeld(ItemData::FLAG_USE_FACILITY | ItemData::FLAG_USE),
                             SelectHeld(ItemData::FLAG_USE_RESIDENTS)};
    // With nothing to list there is no screen, so callers must be ready for null. One filled page
    // is enough to open it.
    if (pages[0].empty() && pages[1].empty()) return nullptr;
    return std::make_shared<ItemList>(std::move(pages));
}

}  // namespace game
