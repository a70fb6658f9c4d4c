// The town as fighters see it: each cell has 3 × 3 places to stand on.
#pragma once

#include <cstdint>
#include <cstdlib>
#include <vector>

#include "framework/world/world_component.h"
#include "game/people/fighter.h"
#include "game/people/human.h"
#include "game/town/map/game_map.h"
#include "library/types/geometry/dir.h"

namespace game {

// One of those places, counted from the corner of the map.
struct Place {
    static constexpr int32_t PER_CELL = 3;

    static Place In(const library::Location& cell, int32_t x, int32_t y) {
        return {cell.Xi * PER_CELL + x, cell.Yi * PER_CELL + y};
    }
    static Place OnEdge(const library::Location& cell, int32_t side, int32_t along);
    static Place At(const GameMap& map, const library::PointF& point);
    // With `searchTask` where its walk ends.
    static Place Of(const Human& human, bool searchTask = false) {
        return At(*human.map_, human.GetPosition(searchTask));
    }

    library::Location Cell() const { return {CellOf(x), CellOf(y)}; }
    library::Location Slot() const { return {x - CellOf(x) * PER_CELL, y - CellOf(y) * PER_CELL}; }  // within that
    bool IsIn(const library::Location& cell) const { return CellOf(x) == cell.Xi && CellOf(y) == cell.Yi; }
    library::PointF Center(const GameMap& map) const { return map.GetGridCenter(Cell(), Slot()); }

    Place Next(int32_t dir) const;
    int32_t DistanceTo(const Place& other) const { return std::abs(x - other.x) + std::abs(y - other.y); }
    bool operator==(const Place&) const = default;

    int32_t x = 0, y = 0;

private:
    static int32_t CellOf(int32_t place) { return place < 0 ? (place + 1) / PER_CELL - 1 : place / PER_CELL; }
};

// Who has which place, the fallen too. Of two on one place the later in the world's order counts.
class Occupancy {
public:
    Occupancy(const Human& without, bool searchTask);

    Human* At(const Place& place) const;    // null: nobody
    bool IsFree(const Place& place) const;  // none outside the map is

    struct Occupant {
        Place place;
        Human* fighter;
    };
    const std::vector<Occupant>& All() const { return occupants_; }

private:
    const GameMap& map_;
    std::vector<Occupant> occupants_;
};

// --- Cells ------------------------------------------------------------------------------------------------------

constexpr int32_t Opposite(int32_t dir) { return (dir + 2) % library::Dir::END; }
inline library::Location CellOf(const MapChip& chip) { return {chip.Xi(), chip.Yi()}; }
inline int32_t CellDistance(const library::Location& a, const library::Location& b) {
    return std::abs(a.Xi - b.Xi) + std::abs(a.Yi - b.Yi);
}
MapChip* NeighborOf(const GameMap& map, const library::Location& cell, int32_t dir);  // null outside the map
std::vector<MapChip*> NeighborsOf(const MapChip& chip);                               // those that the map has

inline bool IsStanding(const Building& b) { return !b.IsWorking() && !b.IsBroken(); }

// --- Fighters ---------------------------------------------------------------------------------------------------

framework::ObjectList<Human> AllWalkers();
std::vector<Human*> FightersOf(int32_t type);
std::vector<Human*> GetRaidersInRange(const Building& shooter);  // the living, but for those right below it

inline bool IsInAction(const Human& h) {
    return h.fighter_ && h.fighter_->life_ > 0 && h.state_ != Human::STATE_ESCAPE;
}
bool HasTask(const Human& h, const library::Id& id);
library::PointF GetMoveTarget(const library::Task& move);
void StopFighter(Human& h);  // it forgets all that it meant to do

// Where the numbers of a fight rise from: `lift` pixels above its chest.
library::Point AboveChest(const Human& fighter, int32_t lift);
void ShowHealing(Human& fighter, int32_t points);

}  // namespace game
