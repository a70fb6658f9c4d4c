// The items that can be used on one building or given to one resident.
#include <vector>

#include "framework/world/live_ref.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/forms/screens/items/item_screen.h"
#include "game/shared/app_draw.h"
#include "game/town/buildings/building.h"

namespace game {

namespace {

// Lists the items that suit one target, a building or a resident, and spends one piece on it at
// each decision. The target fixes the item flag to look for, the effect column and the wording.
// OnUpdate takes the piece from stock and pushes the effect screen, which makes the actual change.
// The list beneath keeps its rows, so further items can follow.
class UseItemSelect final : public ItemScreen {
public:
    // One of the two.
    UseItemSelect(Building* building, Character* resident)
        : ItemScreen(TYPE_USE_ITEM_SELECT), building_(building), chara_(resident) {}

private:
    static constexpr int32_t ROWS = 6;

    void OnInit() override {
        // The factories set exactly one target, and chara_ alone is tested to tell which. The
        // building is used wherever chara_ is null.
        const int64_t use = chara_ ? ItemData::FLAG_USE_RESIDENTS : ItemData::FLAG_USE_FACILITY;
        // The stock is tested once, on opening. An item that is used up later keeps its row,
        // greyed, so the rows do not shift under the cursor.
        items_ = ItemData::Select([use](const ItemData& item) { return item.stock_ > 0 && item.Check(use); });
    }

    void OnUpdate() override {
        ScrollControl(Count(items_), ROWS);
        ItemData* const item = Chosen(items_);
        // A used-up row is passed over silently, and this also keeps its stock from falling below
        // 0.
        if (!item || item->stock_ < 1) return;
        // The effect screen does not subtract the piece itself, so it has to happen here, once for
        // each push.
        item->SubStock(1);
        Push(chara_ ? screens::MakeUseItemEffect(*item, *chara_)
                    : screens::MakeUseItemEffect(*item, *building_->Model(), building_));
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "アイテムの一覧");
        // The effect heading is 34 wide around a centre 52 from the right edge and so ends 35 from
        // it. The stock column takes the last 32, leaving 3 between them.
        const int32_t left = window.Area.X, right = window.Area.Right(), effect = right - 52;
        const Pen heading(g, Ink::HEADING);
        heading.Left(chara_ ? chara_->name_ : building_->Model()->name_, left, window.Header.Y, effect - left - 20);
        heading.Center("効果", effect, window.Header.Y, 34);
        heading.Right("所有", right, window.Header.Y, 32);

        const ListShape list{.count = Count(items_), .rows = ROWS, .pitch = 18, .marker = true};
        DrawList(g, window, list, [&](int32_t row, int32_t y) {
            const ItemData& item = *library::At(items_, row);
            // The grey depends on each item's own stock, so one used-up item is dimmed while the
            // others keep the list's colour.
            const Pen pen(g, item.stock_ < 1 ? Ink::GREYED : g.GetColor());
            chara_ ? DrawItemEffect(g, *chara_, item, effect, y)
                   : DrawItemEffect(g, *building_->Model(), item, effect, y);
            AppDraw::DrawIcon(g, left, y - 3, item);
            pen.Left(item.name_, left + 20, y, effect - left - 34);
            pen.Right(LT("<0>個", item.stock_), right, y, 32);
        });
        const ItemData* const selected = Selected(items_);
        DrawExplanation(g, window, 22, selected ? selected->GetExplain() : "");
        DrawHint(g, window, chara_ ? "選択して贈ります" : "選択して使用します");
    }

    // The resident is a plain pointer and must outlive the screen.
    const framework::LiveRef<Building> building_;
    Character* const chara_;
    std::vector<ItemData*> items_;
};

}  // namespace

screens::ScreenPtr screens::MakeUseItemSelect(Building& building) {
    return std::make_shared<UseItemSelect>(&building, nullptr);
}

screens::ScreenPtr screens::MakeUseItemSelect(Character& resident) {
    return std::make_shared<UseItemSelect>(nullptr, &resident);
}

}  // namespace game
