// How a raider goes for buildings: the way to its target, its place at the wall, and what it wrecks in passing.
#include <algorithm>

#include "game/battle/battle_info.h"
#include "game/battle/combat/field.h"
#include "game/data/chip_model.h"
#include "game/data/monster_data.h"
#include "game/people/fighter.h"
#include "game/state/app_data.h"
#include "game/state/chance.h"

namespace game {

using library::Dir;
using library::Location;
using library::Point;

namespace {

// The first direction in which the building lies next to a cell; −1: it does not.
int32_t FindSideOf(const Building& b, const Location& cell) {
    for (int32_t dir = 0; dir < Dir::END; ++dir) {
        const MapChip* const next = NeighborOf(*b.Map(), cell, dir);
        if (next && next->Building() == &b) return dir;
    }
    return -1;
}

// The cells along its sides from which it is attacked: those on which shikigami can stand, if it has any.
std::vector<MapChip*> GetApproaches(const Building& b) {
    const GameMap& map = *b.Map();
    const library::Rect site = b.GetFootprint();
    std::vector<MapChip*> open, in_town;
    map.ForEachChip({site.X - 1, site.Y - 1, site.Width + 2, site.Height + 2}, [&](MapChip& chip) {
        // Exactly one of the two tests must hold: the column lies within the footprint, or the row
        // does. For a site of 2 by 2 cells at (4, 7), the cell (3, 7) passes by its row, (3, 6)
        // fails both and (4, 7) meets both. Corners have to go, since FindSideOf finds no side for
        // them.
        if (site.Contains(chip.Xi(), site.Y) == site.Contains(site.X, chip.Yi())) return;  // itself, or a corner
        if (chip.Check(ChipModel::FLAG_SUMMON)) open.push_back(&chip);
        if (map.CheckLot(chip.Xi(), chip.Yi())) in_town.push_back(&chip);
    });
    // A single cell fit for shikigami is enough to drop the whole fallback list. Both lists can be
    // empty, so callers must cope with no approach at all.
    return open.empty() ? in_town : open;
}

// Replaces whatever the raider was doing, then queues walk, turn and blows in that order. The
// stand goes into the blows as well, so that IsUnclaimed sees the spot as taken while the raider
// is still on its way.
void QueueBlows(Human& raider, const Location& wall, int32_t side, const Point& stand, bool is_there) {
    raider.task_->Clear();
    if (!is_there) raider.task_->AddRoute(stand, /*strict=*/true);
    raider.task_->AddDir(side);
    raider.task_->AddAttackBuild(wall.Xi, wall.Yi, stand.X, stand.Y);
}

// --- In passing -------------------------------------------------------------------------------------------------

bool IsWorthWrecking(const MapChip* chip) {
    const Building* const b = chip && chip->Check(ChipModel::FLAG_RAID) ? chip->Building() : nullptr;
    return b && IsStanding(*b) && !library::Deref(AppData::GetInstance().battleInfo_).IsProtected(*b);
}

// No raider stands there, or is about to.
bool IsUnclaimed(const library::PointF& point) {
    // Both sides of the comparison are squared: an offset of (2, 2) gives 8, which is under 9 and
    // too close, while (3, 0) gives exactly 9 and is free.
    constexpr float ELBOW_ROOM = 3;
    return std::ranges::none_of(FightersOf(Human::TYPE_MONSTER), [&](const Human* raider) {
        const library::Task* const blows = raider->task_->Search(HumanTask::ID_ATTACK_BUILD);
        const library::PointF claim = blows ? library::PointF(HumanTask::GetAttackPoint(*blows)) : raider->Position;
        return (claim - point).Length2() < ELBOW_ROOM * ELBOW_ROOM;
    });
}

Point ChooseStandAtEdge(const Human& raider, int32_t side) {
    const Place here = Place::Of(raider);
    // Along an upper or lower edge only the column can vary, along the other two only the row.
    const int32_t nearest = side == Dir::UP || side == Dir::DOWN ? here.Slot().Xi : here.Slot().Yi;
    std::vector<library::PointF> free;
    for (int32_t i = 0; i < Place::PER_CELL; ++i) {
        const library::PointF point =
            Place::OnEdge(here.Cell(), side, (nearest + i) % Place::PER_CELL).Center(*raider.map_);
        if (IsUnclaimed(point)) free.push_back(point);
    }
    // A random free place spreads a band along the edge. If every place is claimed, the nearest is
    // shared, so there is always an answer.
    return Point(free.empty() ? Place::OnEdge(here.Cell(), side, nearest).Center(*raider.map_) : PickOne(free));
}

// --- The way there ----------------------------------------------------------------------------------------------

// Raiders keep the lane in which they set out, so that a band walks three abreast: −1 left, 0 middle, 1 right.
int32_t GetLane(const Human& raider, int32_t dir) {
    if (raider.GetMonster()->Check(MonsterData::FLAG_BIG)) return 0;
    const Location slot = Place::Of(raider).Slot(), right = Dir::GetCellOffset((dir + 1) % Dir::END);
    // Projects the slot's offset from the middle onto the unit step to the right. In slot (2, 1)
    // with right being (1, 0), that is 1 * 1 + 0 * 0 = 1, the right lane.
    return (slot.Xi - 1) * right.Xi + (slot.Yi - 1) * right.Yi;
}

// A move to each corner of the route, and to its end.
void QueueMarch(Human& raider, const framework::RouteMap::Route& route) {
    int32_t lane = 0, heading = -1;
    // Adding END keeps the sum from going negative when the lane is −1 and the direction 0.
    const auto in_lane = [&](const Place& place, int32_t dir) {
        return lane == 0 ? place : place.Next((dir + lane + Dir::END) % Dir::END);
    };
    const auto move_to = [&](const Place& place) {
        const library::PointF point = place.Center(*raider.map_);
        raider.task_->AddMove(point.X, point.Y, 100);
    };
    Location from = raider.GetLocation();
    for (const Location& to : route) {
        const int32_t dir = Dir::GetDirect(from, to, /*adjacentOnly=*/true);
        // A cell that is not next to the last one, such as the starting cell itself, is passed
        // over without moving `from`.
        if (dir == -1) continue;
        // The lane is fixed at the first step and kept to the end. At a turn the point is shifted
        // for the old heading and for the new one, which puts it where the two lanes cross;
        // straight stretches queue nothing.
        if (heading == -1) lane = GetLane(raider, dir);
        else if (dir != heading) move_to(in_lane(in_lane(Place::In(from, 1, 1), heading), dir));
        heading = dir;
        from = to;
    }
    if (heading != -1) move_to(in_lane(Place::In(from, 1, 1), heading));
}

}  // namespace

bool Human::DoAttackBonfire() {
    if (type_ != TYPE_MONSTER || !GetMonster()->Check(MonsterData::FLAG_DETOUR) || GetBuilding()) return false;
    const Location cell = GetLocation();
    // Once it stands beside its own target, that target comes first and nothing else is wrecked.
    if (fighter_->attackTargetBuild_ && !fighter_->attackTargetBuild_->IsBroken() &&
        FindSideOf(*fighter_->attackTargetBuild_, cell) != -1)
        return false;
    for (int32_t side = 0; side < Dir::END; ++side) {
        const MapChip* const next = NeighborOf(*map_, cell, side);
        if (!IsWorthWrecking(next)) continue;
        const Location anchor = next->Building()->RightBottom();
        const library::Task* const blows = task_->Search(HumanTask::ID_ATTACK_BUILD);
        // Without this test each call would clear the queue and start the same attack over again.
        // The building's lower right cell serves as its identity, whichever side it is met from.
        if (blows && HumanTask::GetAttackCell(*blows) == anchor) return false;
        QueueBlows(*this, anchor, side, ChooseStandAtEdge(*this, side), /*is_there=*/false);
        return true;
    }
    return false;
}

bool Human::DoAttackBuild() {
    const Building* const target = fighter_->attackTargetBuild_;
    if (!target || target->IsBroken() || FindSideOf(*target, GetLocation()) == -1) return false;

    // Places that the others are heading for count as taken too, so two raiders don't settle on
    // the same one.
    const Occupancy others(*this, /*searchTask=*/true);
    const std::vector<MapChip*> approaches = GetApproaches(*target);
    std::vector<Place> stands;
    for (const MapChip* const chip : approaches) {
        const int32_t side = FindSideOf(*target, CellOf(*chip));
        for (int32_t along = 0; along < Place::PER_CELL; ++along) {
            const Place place = Place::OnEdge(CellOf(*chip), side, along);
            if (others.IsFree(place)) stands.push_back(place);
        }
    }
    // Nothing has been cleared yet, so a raider that finds no room keeps its current tasks.
    if (stands.empty()) return false;

    // On the cell that is nearest to walk to, and there the nearest place.
    const Place here = Place::Of(*this);
    const auto by_way =
        map_->Route->GetNearMapchips(this, here.Cell().Xi, here.Cell().Yi, routeGroup_, approaches, INT32_MAX);
    const Place stand = *PickBest(stands, [&](const Place& place) {
        // A cell missing from the list ranks behind all the others. Each rank costs 100: a place 8
        // away on the first cell scores −8 and beats one that is 1 away on the second, at −101.
        const auto rank = std::ranges::find(by_way, map_->GetMapChipFromLocation(place.Cell()),
                                            &framework::RouteMap::RouteBuilding::Chip);
        return -(here.DistanceTo(place) + 100 * static_cast<int32_t>(rank - by_way.begin()));
    });
    const int32_t side = FindSideOf(*target, stand.Cell());
    // The stand is at the cell's edge, so one step towards the side leads into the building's own
    // cell. If it is there already, it keeps its exact position instead of shuffling to the centre
    // of the place.
    QueueBlows(*this, stand.Next(side).Cell(), side, Point(stand == here ? Position : stand.Center(*map_)),
               stand == here);
    return true;
}

void Human::UpdateAttackTargetBuild() {
    if (TargetBuild() && !TargetBuild()->IsBroken()) return;
    std::vector<Building*> standing;
    for (const auto& target : library::Deref(AppData::GetInstance().battleInfo_).targets_) {
        if (!target->IsBroken()) standing.push_back(target.get());
    }
    if (standing.empty() || !GetMapchip()) return;
    Building* const target = PickOne(standing);

    std::vector<Location> goals;
    for (const MapChip* const chip : GetApproaches(*target)) goals.push_back(CellOf(*chip));
    if (goals.empty()) return;
    const Location start = GetLocation();
    const framework::RouteMap::Route route = map_->Route->GetRoute(this, start.Xi, start.Yi, goals, dir_);
    // The target is set only once a way is found. Otherwise it stays unset, and the next call
    // draws again, perhaps a building that can be reached.
    if (route.empty()) return;
    QueueMarch(*this, route);
    SetAttackTarget(target);
}

}  // namespace game
