// What the player holds over the town, and where it may go. Nothing here changes anything or needs a screen.
//
// A building's place is its anchor, the cell with the largest column and row.
#pragma once

#include <cstdint>
#include <vector>

#include "library/types/geometry/location.h"
#include "library/types/geometry/rect.h"
#include "library/types/geometry/size.h"
#include "library/types/grid.h"

namespace game {

class Building;
class ChipModel;
class GameMap;
class MapChip;

struct Placement {
    ChipModel& model;
    int32_t frame = 0;                                 // says its rotation
    library::Location from = library::Location::Null;  // the building that is being moved; none for a new one
};

library::Rect GetFootprint(const library::Location& anchor, const library::Size& size);
library::Rect GetSpan(const library::Location& a, const library::Location& b);  // with both corners
library::Location GetCell(const MapChip& chip);
library::Size GetCursorSize(const Placement& placement);  // some models are laid 2 × 2 at a time
MapChip& GetAnchorChip(MapChip& chip);                    // of its building, or itself

// From that cell beside the building people go in that way.
struct Entrance {
    library::Location cell;
    int32_t direction;
};
std::vector<Entrance> GetEntrances(const ChipModel& model, int32_t frame, const library::Location& anchor);

bool IsBuildPossible(const GameMap& map, const Placement& placement, const library::Location& anchor);
bool IsPlaceFor(const GameMap& map, const Placement& placement,
                const library::Location& anchor);  // and on the town's land

// By cell, what stands there: 0, a partner of the model in a street that the player knows, or one that already has a
// third member beside it.
constexpr int32_t GOOD_PAIR = 1, GOOD_STREET = 2;
library::Grid<int32_t> FindGoodPlaces(const GameMap& map, const ChipModel& model);

// Models that are laid from corner to corner, as roads are.
bool CanBeginRange(const GameMap& map, const Placement& placement, const library::Location& corner);
library::Rect GetRange(const Placement& placement, const library::Location& start, const library::Location& end);
std::vector<MapChip*> GetCellsToLay(const GameMap& map, const Placement& placement, const library::Rect& range);

// Null stands for a cell outside the map.
bool CanReplace(const MapChip* mc);
bool CanDestruct(const MapChip* mc);
bool CanDestructNow(const MapChip* mc);  // and the terms of a gate or a cleared plot hold too
bool IsDear(const Building& building);   // it goes only after a question
bool CanInvite(const MapChip* mc);       // an inn that can take a guest
bool CanDevelop(const GameMap& map, const library::Location& cell);

}  // namespace game
