// Where people and monsters come from: the cell at the edge of the map that is in line with a gate.
#pragma once

#include <cstdint>

#include "library/types/geometry/location.h"

namespace library {
class InputStream;
class OutputStream;
}  // namespace library

namespace game {

class GameMap;

class EntryPointInfo {
public:
    EntryPointInfo(const GameMap& map, const library::Location& loc, int32_t dir) : loc_(loc), dir_(dir), map_(&map) {}

    bool CheckAppearPossible() const { return appearWait_ < 1; }
    library::Point GetEnterPosition() const;
    library::Point GetExitPosition() const { return GetEnterPosition(); }
    library::Location GetAppearMonster() const;  // one step in
    library::Location GetInGate() const;         // the first cell of the town on its line; else one step in

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);

    library::Location loc_;
    int32_t dir_;             // into the town
    int32_t appearWait_ = 0;  // ticks until the next newcomer may appear here

private:
    const GameMap* map_;
};

}  // namespace game
