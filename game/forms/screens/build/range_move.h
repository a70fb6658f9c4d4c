// Moves all buildings in a rectangle of the town by one cell, again and again, or removes all that lies in it. A move
// is all or nothing: it is planned first, which changes nothing.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "framework/world/live_ref.h"
#include "library/types/geometry/rect.h"

namespace game {

class Building;
class ChipModel;
class GameMap;

class RangeMove {
public:
    struct Plan {
        int32_t dir = 0;
        std::vector<Building*> buildings;     // none: there is nothing to move
        std::vector<Building*> destructs;     // those in their way
        bool leavesLots = false;              // these two forbid it
        const ChipModel* obstacle = nullptr;  // that nothing may be moved onto
    };

    RangeMove(GameMap& map, const library::Rect& cells) : map_(map), cells_(cells) {}

    const library::Rect& Cells() const { return cells_; }  // it moves along

    Plan MakePlan(int32_t dir) const;
    void Move(Plan plan);
    std::vector<Building*> FindRemovable() const;  // but the last gate
    void RemoveAll();                              // them, and all roads and plants between them

private:
    std::vector<Building*> FindMovable() const;
    void MoveResidents(const std::vector<Building*>& homes, const library::Point& shift) const;

    GameMap& map_;
    library::Rect cells_;
    // Those of the first move. What the rectangle comes to cover later stays where it is.
    std::optional<std::vector<framework::LiveRef<Building>>> members_;
};

}  // namespace game
