// All buildings that have levels. From here a renovation needs neither experience nor a place in the laboratory.
#include <vector>

#include "game/data/chip_model.h"
#include "game/forms/screens/build/facilities.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/shared/app_draw.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"

namespace game {

namespace {

// The list is gathered when the screen opens and is not renewed. Starting a renovation closes the
// screen, so it need not follow that change.
class UpgradeList final : public Screen {
public:
    UpgradeList() : Screen(TYPE_UPGRADE_LIST) {}

private:
    static constexpr int32_t ROWS = 7, PAGES = 2;  // which look the same

    void OnInit() override {
        for (Building* const building : apdat_->Map().AllBuildings()) {
            // A building that is still being constructed is left out, while one under renovation
            // stays in the list and is marked there.
            if (!building->IsConstructing() && building->Model()->HasLevel()) buildings_.push_back(building);
        }
        SortByKind(buildings_);
    }

    void OnUpdate() override {
        TurnPage(PAGES);
        ScrollControl(Count(buildings_), ROWS);
        Building* const chosen = Chosen(buildings_);
        // A cost of -1 means that no renovation is to be had. It has to be sorted out before
        // `CheckMoney`, which would otherwise be asked about a price of -1. These rows ignore the
        // choice without a message.
        if (!chosen || chosen->IsUpgrading() || chosen->GetUpgradeCost() == -1) return;
        if (!apdat_->CheckMoney(chosen->GetUpgradeCost())) return Tell("費用が不足しています");
        // `chosen` is captured by value, since the answer comes after this call has ended. Only a
        // yes closes the list.
        Confirm(AskRenovation(*chosen), [this, chosen] {
            StartRenovation(*chosen);
            Pop();
        });
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "施設の改装", {.pages = PAGES});
        const int32_t left = window.Area.X, right = window.Area.Right();
        const Pen heading(g, Ink::HEADING);
        heading.Left("名前", left, window.Header.Y, 80);
        heading.Right("改装費用", right, window.Header.Y, 80);

        const ListShape list{.count = Count(buildings_), .rows = ROWS, .pitch = 18};
        DrawList(g, window, list, [&](int32_t row, int32_t y) {
            const Building& building = *library::At(buildings_, row);
            const Pen pen(g);
            AppDraw::DrawIcon(g, left, y - 3, *building.Model());
            // The name starts 19 in, past the icon, and may reach to `right - 83`, which leaves 3
            // before the level at `right - 80`.
            pen.Left(building.GetModelName(), left + 19, y, window.Area.Width - 102);
            DrawLevel(g, building.level_, right - 80, y);
            // The same cases as in `OnUpdate`: a row under renovation says so, one with a cost
            // shows it, and one with -1 stays blank at the right.
            if (building.IsUpgrading()) Pen(g, GAIN_INK).Right("改装中", right, y, Pen::MONEY_ROOM);
            else if (building.GetUpgradeCost() != -1) pen.Price(building.GetUpgradeCost(), right, y);
        });
        DrawHint(g, window, "選択した建物を改装します");
    }

    // Pointers to the map's own buildings, which must outlive this list.
    std::vector<Building*> buildings_;
};

}  // namespace

screens::ScreenPtr screens::MakeUpgradeList() { return std::make_shared<UpgradeList>(); }

}  // namespace game
