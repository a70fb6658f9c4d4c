// Where the robot wants things: roads on a grid that continues those of the first day, and buildings along them, near the
// middle of the town and beside those that make a specialty street with them. It only looks at the map.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "library/types/geometry/location.h"
#include "library/types/geometry/rect.h"
#include "library/types/grid.h"

namespace game {
class Building;
class ChipModel;
class GameMap;
class LandArea;
class SpecialtyTownData;
}  // namespace game

namespace robot {

struct Site {
    library::Location anchor;
    int32_t frame = 0;
    std::vector<library::Location> road;  // cells to pave, from its door to the nearest road
};

// A place for a building, once it is free. Of each thing that stands there it names a cell.
struct Clearing {
    library::Rect cells;
    std::vector<library::Location> spare, movable;  // what the town can do without, and what must find another place
};

bool IsStreetMember(const game::Building& building);  // of one that has formed, not merely a neighbour in it

class TownPlan {
public:
    explicit TownPlan(const game::GameMap& map);

    // None: there is no room. `whim` adds so many cells to how far away a place seems.
    using Whim = std::function<int32_t(const library::Rect& cells)>;
    std::optional<Site> FindSite(game::ChipModel& model, const Whim& whim = {}) const;
    // Where the model meets so many other members of the street around one building or cell.
    std::optional<Site> FindStreetSite(game::ChipModel& model, const game::SpecialtyTownData& street,
                                       int32_t partners) const;
    // What may go: gardens and what the building outdoes, then the lesser of two alike, then what finds another place.
    // A copy only has the first, or two models would take turns.
    enum class Upheaval { Outdone, Alike, Moves };
    // None: no place could be made for it.
    std::optional<Clearing> FindClearing(const game::ChipModel& model, Upheaval upheaval) const;
    std::optional<Clearing> FindStreetClearing(const game::ChipModel& model, const game::SpecialtyTownData& street,
                                               int32_t partners) const;
    // For what has to leave a clearing.
    std::optional<Site> FindSiteOutside(const library::Rect& cells, game::ChipModel& model) const;
    std::optional<Site> FindGateSite(game::ChipModel& gate) const;
    std::optional<Site> FindSiteOnRoad(game::ChipModel& model) const;  // for a ward gate
    std::vector<Site> FindBridge(game::ChipModel& bridge) const;       // a site for each cell of the river; empty: none
    const game::LandArea* FindLandToOpen() const;                      // null: there is none

private:
    // Where new roads go: on the grid, over any bare ground, or also through gardens.
    enum class Layout { Roads, Anywhere, ThroughGardens };

    std::optional<Site> FindSite(game::ChipModel& model, const Whim& whim, Layout layout) const;
    std::optional<Clearing> FindClearing(const game::ChipModel& model, const Whim& whim, Upheaval upheaval) const;
    Whim LookForCompany(const game::ChipModel& model) const;
    bool IsBare(const library::Location& cell) const;
    bool IsGarden(const library::Location& cell) const;
    bool IsSpare(const library::Location& cell) const;
    bool IsOutdone(const library::Location& cell, const game::ChipModel& by) const;
    bool IsMovable(const library::Location& cell) const;
    bool IsRoad(const library::Location& cell) const;  // or to be one
    bool IsLeftover(const library::Location& cell) const;
    library::Grid<uint8_t> FindLargeLots() const;
    std::vector<library::Location> ListPaving(library::Location cell, const library::Grid<int32_t>& paving) const;
    library::Grid<int32_t> MeasurePaving(Layout layout) const;
    std::optional<library::Location> FindDoor(const game::ChipModel& model, int32_t frame,
                                              const library::Location& anchor,
                                              const library::Grid<int32_t>& paving) const;
    bool SpansRoad(const game::ChipModel& gate, int32_t frame, const library::Location& cell) const;
    int32_t CountOpenGates(const library::Rect& built_over) const;
    int32_t GetDistance(const library::Location& cell) const;

    const game::GameMap& map_;
    library::Location crossing_;  // of the two longest roads
};

}  // namespace robot
