/*
 * Shifts the buildings in a rectangle of cells by one cell, or clears that rectangle. MakePlan
 * changes nothing: it finds who would move, what would be torn down and what forbids the step.
 * Move then carries out such a plan and takes cells_ along, so that the next plan starts from the
 * new place. members_ is fixed at the first move and holds later ones to the same buildings.
 * RemoveAll works from cells_ alone and needs no plan.
 */
#include "game/forms/screens/build/range_move.h"

#include <algorithm>

#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/forms/play/building/town_works.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "game/state/town.h"
#include "game/town/map/game_map.h"
#include "library/types/geometry/dir.h"

namespace game {

using library::Dir;
using library::Location;

namespace {

bool IsAmong(const std::vector<Building*>& list, const Building* building) {
    return std::ranges::find(list, building) != list.end();
}

// Callers go cell by cell, so a building of 2 by 2 turns up four times but is entered once. Cells
// without a building pass null, which is dropped; the lists therefore hold no null.
void AddBuildingOnce(std::vector<Building*>& list, Building* building) {
    if (building && !IsAmong(list, building)) list.push_back(building);
}

bool IsObstacle(const ChipModel& model) {
    return model.Check(ChipModel::FLAG_LEFTOVER) || model.id_ == ChipModel::ID_BRIDGE ||
           model.id_ == ChipModel::ID_FOREST || model.id_ == ChipModel::ID_TOWN_HALL;
}

// People come in there.
bool IsGateway(const GameMap& map, const Location& cell) {
    return std::ranges::any_of(map.entryPoints_,
                               [&](const GameMap::EntryPoint& entry) { return entry->GetInGate() == cell; });
}

// How far ahead it is: whoever is furthest makes room for the others.
int32_t GetLead(const Building& building, int32_t dir) {
    switch (dir) {
    case Dir::UP: return building.GetSize().Height - building.yi_;
    case Dir::LEFT: return building.GetSize().Width - building.xi_;
    case Dir::DOWN: return building.yi_;
    default: return building.xi_;
    }
}

}  // namespace

std::vector<Building*> RangeMove::FindMovable() const {
    std::vector<Building*> buildings;
    map_.ForEachChip(cells_, [&](const MapChip& chip) {
        // Before the first move any building qualifies. Afterwards only the members do, so one
        // that the rectangle comes to cover on its way isn't swept along.
        const bool is_member =
            !members_ || std::ranges::count(*members_, chip.Building(), &framework::LiveRef<Building>::get) > 0;
        if (is_member && map_.CheckLot(chip.Xi(), chip.Yi()) && CanReplace(&chip))
            AddBuildingOnce(buildings, chip.Building());
    });
    return buildings;
}

RangeMove::Plan RangeMove::MakePlan(int32_t dir) const {
    Plan plan{.dir = dir, .buildings = FindMovable(), .destructs = {}};
    const Location step = Dir::GetCellOffset(dir);
    for (const Building* const building : plan.buildings) {
        map_.ForEachChip(building->GetFootprint(), [&](const MapChip& from) {
            const int32_t xi = from.Xi() + step.Xi, yi = from.Yi() + step.Yi;
            const MapChip* const to = map_.CheckLot(xi, yi) ? map_.GetMapChipFromLocation(xi, yi) : nullptr;
            // One cell stepping off the lots is enough to mark the whole plan.
            plan.leavesLots |= !to;
            // A cell held by another mover, or by the building itself, will be vacated and is no
            // hindrance.
            if (!to || IsAmong(plan.buildings, to->Building())) return;
            // The first obstacle found is kept, while destructs goes on being filled, obstacle or
            // not.
            if (!plan.obstacle && to->Model() && IsObstacle(*to->Model())) plan.obstacle = to->Model();
            // Where people come in, only a footing that lets them pass may be set down.
            if (!plan.obstacle && IsGateway(map_, {xi, yi}) && !from.GetFooting().Passing)
                plan.obstacle = &AppData::GetInstance().town_->GetGateModel();
            AddBuildingOnce(plan.destructs, to->Building());
        });
    }
    return plan;
}

// Acts on the plan without reading leavesLots or obstacle, so the caller must heed them first. The
// plan must also be fresh, as it points to live buildings. It is taken by value because its list
// is sorted here.
void RangeMove::Move(Plan plan) {
    AppData& app = AppData::GetInstance();
    TownWorks works(map_);
    const Location step = Dir::GetCellOffset(plan.dir);
    if (!members_) members_.emplace(plan.buildings.begin(), plan.buildings.end());
    // The foremost goes first and frees its cells for the one behind: going down, yi_ 5 moves to 6
    // before yi_ 4 moves to 5.
    std::ranges::stable_sort(plan.buildings, std::greater(), [&](const Building* b) { return GetLead(*b, plan.dir); });
    map_.ChangeAtOnce([&] {
        // Clears the target cells before anything is set down on them.
        for (const Building* const building : plan.destructs) works.DestructRun(*building->Mapchip());
        for (Building* const building : plan.buildings) {
            // Both places are noted before Replace, as the steps below need the old one as well as
            // the new.
            const Location from(building->xi_, building->yi_), to(from.Xi + step.Xi, from.Yi + step.Yi);
            works.LeaveGround(*building);
            works.UpdateBuildGround(to, *building->Model(), building->frame_, from);
            map_.Replace(from.Xi, from.Yi, to.Xi, to.Yi, building->frame_);
            building->ReplaceEnd();
        }
    });
    if (!plan.destructs.empty()) app.PlaySe(R::Sound::TEKKYO);
    app.PlaySe(R::Sound::SECCHI);
    cells_.X += step.Xi;
    cells_.Y += step.Yi;
    MoveResidents(plan.buildings, Dir::GetIsometricOffset(plan.dir) * GameMap::STEP_Y);
}

void RangeMove::MoveResidents(const std::vector<Building*>& homes, const library::Point& shift) const {
    for (const auto& human : AppData::GetInstance().World().GetObjects<Human>()) {
        // People at home are carried along with the house; those who are out keep their position.
        if (human->state_ == Human::STATE_HOME && IsAmong(homes, human->home_))
            human->Position = human->Position + shift;
    }
}

std::vector<Building*> RangeMove::FindRemovable() const {
    std::vector<Building*> buildings;
    map_.ForEachChip(cells_, [&](const MapChip& chip) {
        if (chip.Building() && CanDestruct(&chip)) AddBuildingOnce(buildings, chip.Building());
    });
    const auto is_gate = [](const Building* b) { return b->Check(ChipModel::FLAG_GATE); };
    const auto last = std::find_if(buildings.rbegin(), buildings.rend(), is_gate);
    // Compares with all the gates of the map. If it has two and both lie in the rectangle, the
    // last one found is spared; if just one of them does, it may go.
    const bool are_all_here = std::ranges::count_if(buildings, is_gate) == std::ssize(map_.GetGates());
    // A reverse iterator's base lies one element further on, so next(last).base() is the spared
    // gate itself. With no gate in the list last equals rend, which must not be advanced.
    if (last != buildings.rend() && are_all_here) buildings.erase(std::next(last).base());
    return buildings;
}

void RangeMove::RemoveAll() {
    TownWorks works(map_);
    // Both lists are complete before the first demolition, since tearing down changes the chips
    // they are read from.
    const std::vector<Building*> buildings = FindRemovable();
    std::vector<MapChip*> plain;
    map_.ForEachChip(cells_, [&](MapChip& chip) {
        // Only cells without a building, so the cells of a spared gate don't slip in here.
        if (!chip.Building() && CanDestruct(&chip)) plain.push_back(&chip);
    });
    map_.ChangeAtOnce([&] {
        for (const Building* const building : buildings) works.DestructRun(*building->Mapchip());
        for (MapChip* const chip : plain) works.DestructRun(*chip);
    });
    AppData::GetInstance().PlaySe(R::Sound::TEKKYO);
}

}  // namespace game
