/*
 * Tells a fight where things are: on which place a point lies, who holds a place, which cells
 * adjoin and which walkers can be shot at. Places are worked out from positions on demand, so an
 * Occupancy is a snapshot that knows nothing of moves made after it was built. The helpers at the
 * end halt a fighter and show numbers above one.
 */
#include "game/battle/combat/field.h"

#include "game/data/monster_data.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "game/town/effects/my_effect.h"

namespace game {

using library::Dir;
using library::Location;

Place Place::OnEdge(const Location& cell, int32_t side, int32_t along) {
    // The offset fixes one axis and `along` fills the other. For (1, 0) the place is x 2 and y
    // `along`; for (0, −1) it is x `along` and y 0.
    const Location out = Dir::GetCellOffset(side);
    return In(cell, out.Xi == 0 ? along : 1 + out.Xi, out.Yi == 0 ? along : 1 + out.Yi);
}

Place Place::At(const GameMap& map, const library::PointF& point) {
    Location cell, slot;
    map.GetGridLocation(point, cell, slot);
    return In(cell, slot.Xi, slot.Yi);
}

Place Place::Next(int32_t dir) const {
    const auto [dx, dy] = library::At(Dir::CELL_OFFSET, dir);
    return {x + dx, y + dy};
}

Occupancy::Occupancy(const Human& without, bool searchTask) : map_(*without.map_) {
    const auto walkers = AllWalkers();
    occupants_.reserve(walkers.size());
    for (Human* const human : walkers) {
        // The fighter who asks is left out, or his own place would look taken to him.
        if (human != &without && human->IsFighter()) occupants_.push_back({Place::Of(*human, searchTask), human});
    }
}

Human* Occupancy::At(const Place& place) const {
    // Searching from the back makes the later of two on one place win.
    for (auto occupant = occupants_.rbegin(); occupant != occupants_.rend(); ++occupant) {
        if (occupant->place == place) return occupant->fighter;
    }
    return nullptr;
}

bool Occupancy::IsFree(const Place& place) const { return map_.GetMapChipFromLocation(place.Cell()) && !At(place); }

MapChip* NeighborOf(const GameMap& map, const Location& cell, int32_t dir) {
    return map.GetMapChipFromLocation(cell + Dir::GetCellOffset(dir));
}

std::vector<MapChip*> NeighborsOf(const MapChip& chip) {
    std::vector<MapChip*> neighbors;
    for (int32_t dir = 0; dir < Dir::END; ++dir) {
        if (MapChip* const next = NeighborOf(*chip.Map(), CellOf(chip), dir)) neighbors.push_back(next);
    }
    return neighbors;
}

framework::ObjectList<Human> AllWalkers() { return AppData::GetInstance().World().GetObjects<Human>(); }

std::vector<Human*> FightersOf(int32_t type) {
    std::vector<Human*> fighters;
    for (Human* const human : AllWalkers()) {
        if (human->type_ == type) fighters.push_back(human);
    }
    return fighters;
}

std::vector<Human*> GetRaidersInRange(const Building& shooter) {
    constexpr float RANGE = 240;  // pixels: ten cells along a road
    const library::PointF center = shooter.GetCenter();
    std::vector<Human*> raiders = FightersOf(Human::TYPE_MONSTER);
    std::erase_if(raiders, [&](const Human* raider) {
        // The distance is compared squared, which spares a root for each raider.
        return raider->state_ == Human::STATE_DEAD || (raider->Position - center).Length2() > RANGE * RANGE ||
               raider->GetMapchip() == shooter.Mapchip();
    });
    return raiders;
}

bool HasTask(const Human& h, const library::Id& id) { return h.task_->Search(id) != nullptr; }

// A move task keeps its goal in the first two entries of F, so this suits no other kind of task.
library::PointF GetMoveTarget(const library::Task& move) { return {library::At(move.F, 0), library::At(move.F, 1)}; }

void StopFighter(Human& h) {
    h.ClearQueue();
    h.task_->Clear();
}

library::Point AboveChest(const Human& fighter, int32_t lift) {
    library::Point point(fighter.Position);
    // The height replaces the fighter's own H and is not added to it; RaiseGuard puts that into
    // `lift` itself. A monster 50 high with a lift of 20 gives 35 + 20 = 55.
    point.H = library::Deref(fighter.GetMonster()).height_ * 70 / 100 + lift;
    return point;
}

void ShowHealing(Human& fighter, int32_t points) {
    const library::Point number = AboveChest(fighter, 35);
    MyEffect::AddHeal2(fighter);
    MyEffect::AddHealPoint(number.X, number.Y, number.H, points, R::Com::NUM23);
    AppData::GetInstance().PlaySe(R::Sound::SE_HEAL);
}

}  // namespace game
