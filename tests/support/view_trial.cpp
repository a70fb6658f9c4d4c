/*
 * Judges views of the map by sampling points of the screen and asking which land lies under them.
 * The view of the town's middle gives the limit, and FindBadViews then moves the camera from cell
 * to cell and holds each view against it. All of this works on the one camera of the running
 * world, which stays where it was last put, so a play must be under way.
 */
#include "tests/support/view_trial.h"

#include "framework/world/world_component.h"
#include "game/forms/parts/game_view.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "tests/support/running_game.h"

namespace game {

using library::Location;
using library::Point;
using library::PointF;

namespace {

framework::Camera& TheCamera() { return RunningGame::App().World().Camera; }

bool IsBetweenBars(const Point& place) {
    constexpr float TOP_BAR = 20, BOTTOM_BAR = 18;
    const PointF at = RunningGame::App().World().GetScreenPosition(place.X, place.Y);
    const GameView& view = GameView::GetInstance();
    // A place exactly on an edge counts as hidden: in a view 480 high, Y must lie above 20 and
    // below 462.
    return at.X > 0 && at.X < view.GetGameWidth() && at.Y > TOP_BAR && at.Y < view.GetGameHeight() - BOTTOM_BAR;
}

}  // namespace

float MeasureSky() {
    constexpr int32_t ACROSS = 24, DOWN = 16;
    const framework::Camera& camera = TheCamera();
    const GameMap& map = RunningGame::Map();
    int32_t sky = 0;
    for (int32_t row = 0; row < DOWN; ++row) {
        for (int32_t column = 0; column < ACROSS; ++column) {
            // Takes the middle of each tile of a 24 by 16 grid: in a view 480 wide, column 0 looks
            // at 10 and column 23 at 470.
            const PointF place = camera.Position() + PointF(Point((2 * column + 1) * camera.GetGameWidth() / 2 / ACROSS,
                                                                  (2 * row + 1) * camera.GetGameHeight() / 2 / DOWN));
            const Location cell = map.GetCellLocation(Point(place), false);
            const LandArea* const area = map.GetArea(cell.Xi, cell.Yi);
            // Places off the map have no area and count as sky too.
            sky += !area || area->state_ == LandArea::STATE_UNFINDED;
        }
    }
    return static_cast<float>(sky) / (ACROSS * DOWN);
}

float GetMostSky() {
    constexpr float FOR_CORNERS = 0.25f, TOLERANCE = 0.03f;
    const Point town = RunningGame::Map().Lot.Range().Center();
    TheCamera().SetCenter(PointF(RunningGame::Map().GetCellCenter(town.X, town.Y)));
    // If a tenth of the middle view is sky, the limit is 0.10 + 0.25 + 0.03 = 0.38.
    return MeasureSky() + FOR_CORNERS + TOLERANCE;
}

std::vector<std::string> FindBadViews(int32_t pitch) {
    const GameMap& map = RunningGame::Map();
    // Fetched before the scan, because it moves the camera itself.
    const float most = GetMostSky();
    const library::Rect town = map.Lot.Range();
    std::vector<std::string> faults;
    map.ForEachChip(map.WholeArea(), [&](const MapChip& chip) {
        const bool is_corner = (chip.Xi() == town.X || chip.Xi() == town.Right() - 1) &&
                               (chip.Yi() == town.Y || chip.Yi() == town.Bottom() - 1);
        // Both coordinates must be multiples of the pitch, which must not be 0: with 5, (10, 15)
        // is looked at and (10, 16) is not, unless it is a corner.
        if (!is_corner && (chip.Xi() % pitch != 0 || chip.Yi() % pitch != 0)) return;
        const LandArea& area = *map.GetArea(chip.Xi(), chip.Yi());
        TheCamera().SetCenter(PointF(chip.GetCenter()));
        const std::string place = Location(chip.Xi(), chip.Yi()).ToString();
        if (MeasureSky() >= most) faults.push_back(place + ": there is too much sky");
        // Land that is neither open nor openable may stay behind the bars; only its sky is judged.
        const bool matters = area.state_ == LandArea::STATE_OPEND || area.CanOpen();
        if (matters && !IsBetweenBars(chip.GetCenter())) faults.push_back(place + ": it cannot be brought into view");
    });
    return faults;
}

void OpenLand(float share) {
    for (std::vector<LandArea>& row : RunningGame::Map().areaMap_) {
        for (LandArea& area : row) {
            // A share of 1 puts the bound at 0 and one of 0.5 at 20. There is a single pass, so an
            // area that becomes openable after its turn stays closed.
            if (area.CanOpen() && area.mapXi_ + area.mapYi_ >= 40 * (1 - share))
                RunningGame::Map().OpenArea(area, /*develop=*/true, /*debug=*/true);
        }
    }
}

}  // namespace game
