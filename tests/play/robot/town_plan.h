// Where the robot wants things: streets on a grid that continues those of the first day, and buildings along them, as
// near to the middle of the town as there is room. It only looks at the map.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "framework/map/grid.h"
#include "library/types/geometry/location.h"

namespace game {
class ChipModel;
class GameMap;
class LandArea;
}  // namespace game

namespace robot {

struct Site {
    library::Location anchor;
    int32_t frame = 0;
    std::vector<library::Location> road;  // cells to pave, from its door to the nearest road
};

class TownPlan {
public:
    explicit TownPlan(const game::GameMap& map);

    // None: there is no room. `whim` adds so many cells to how far away a place seems.
    using Whim = std::function<int32_t(const library::Location& anchor)>;
    std::optional<Site> FindSite(game::ChipModel& model, const Whim& whim = {}) const;
    std::optional<Site> FindGateSite(game::ChipModel& gate) const;
    const game::LandArea* FindLandToOpen() const;  // null: there is none

private:
    enum class Layout { Streets, Anywhere };  // anywhere: bare ground before its door will do

    std::optional<Site> FindSite(game::ChipModel& model, const Whim& whim, Layout layout) const;
    bool IsBare(const library::Location& cell) const;
    bool IsStreet(const library::Location& cell) const;
    framework::Grid<int32_t> MeasurePaving(Layout layout) const;
    std::optional<library::Location> FindDoor(const game::ChipModel& model, int32_t frame,
                                              const library::Location& anchor,
                                              const framework::Grid<int32_t>& paving) const;
    int32_t GetDistance(const library::Location& cell) const;

    const game::GameMap& map_;
    library::Location crossing_;  // of the two longest streets
};

}  // namespace robot
