// From a goal to legs, and from a leg to moves.
#include <algorithm>

#include "framework/map/vf_map.h"
#include "framework/map/vf_map_chip.h"
#include "framework/mapobjects/map_object.h"
#include "framework/mapobjects/map_task_controller.h"
#include "framework/mapobjects/route_leg.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::At;
using library::Deref;
using library::Location;
using library::MakePooled;
using library::Point;
using library::PointF;
using library::ScopeExit;
using library::Task;
using library::XInt;

namespace {

// In a task a list of cells is their number, then x and y of each.
void AppendCells(std::vector<XInt>& ints, std::span<const Location> cells) {
    ints.emplace_back(static_cast<int32_t>(cells.size()));
    for (const Location& cell : cells) {
        ints.emplace_back(cell.Xi);
        ints.emplace_back(cell.Yi);
    }
}

// They go to the end of `room`.
std::span<const Location> ReadCells(const Task& task, int32_t& index, std::vector<Location>& room) {
    const std::size_t first = room.size();
    int32_t left = index < task.Length() ? int32_t{task[index++]} : 0;
    for (; left > 0 && index + 1 < task.Length(); --left) {
        room.emplace_back(task[index], task[index + 1]);
        index += 2;
    }
    return std::span(room).subspan(first);
}

}  // namespace

Task& MapTaskController::AddRouteGrid(std::span<const Location> route, std::span<const Location> grids,
                                      const Point& goal, int32_t index, int32_t length, bool strict) {
    auto task = MakePooled<Task>(ID_ROUTE_GRID);
    task->I.reserve(6 + 2 * (grids.size() + route.size()));
    for (const int32_t number : {goal.X, goal.Y, index, length}) task->I.emplace_back(number);
    AppendCells(task->I, grids);
    AppendCells(task->I, route);
    task->L.emplace_back(int64_t{strict});
    return Add(std::move(task));
}

void MapTaskController::PlanRoute(Task& task) {
    if (task.Length() > 3) AimAtBuilding(task);
    const bool strict = task[2] == 1;
    RouteLeg::Cut(*obj_.Map, FindRoute(task), {task[0], task[1]}, [this, strict](const RouteLeg& leg) {
        AddRouteGrid(leg.cells, leg.grids, leg.goal, leg.index, leg.length, strict);
    });
}

// At the place where it stood, when it has gone.
void MapTaskController::AimAtBuilding(Task& task) const {
    const VfMap& map = Deref(obj_.Map);
    const VfMapChip* chip = map.GetChipFromLocation(task[4], task[5]);
    if (chip && chip->Building() && chip->ModelId() == task[3]) {
        chip = Deref(map.Route).GetNearMapchip(obj_, *chip->Building());
    }
    const Point target = chip ? chip->GetCenter() : map.GetCellCenter(task[4], task[5]);
    task[0] = target.X;
    task[1] = target.Y;
    task[2] = 0;
}

// Who is called in from the line leaves his cell at no cost. A model may put the head of its line before a counter, so
// from there he may also leave to a side that is closed; anywhere else that would be a wall.
std::vector<Location> MapTaskController::FindRoute(const Task& task) const {
    const Task* const parent = GetParentTask(First().get(), task);
    const bool is_called = parent && parent->Id == ID_QUEUE && !obj_.IsWaiting() && obj_.targetQueueArrived_;
    VfMapChip* const chip = is_called ? obj_.GetMapchip() : nullptr;
    if (!chip) return obj_.FindCells({task[0], task[1]});

    const ScopeExit restore([chip, links = chip->Neighbor] { chip->Neighbor = links; });
    const bool is_at_counter = obj_.IsAtCounter();
    for (VfMapChip::RouteCost& link : chip->Neighbor) {
        if (link.OK || is_at_counter) link.OK = true, link.Cost = 1;
    }
    return obj_.FindCells({task[0], task[1]});
}

void MapTaskController::PlanLeg(const Task& task) {
    RouteLeg leg{{}, {}, {task[0], task[1]}, task[2], task[3]};
    int32_t index = 4;
    std::vector<Location> room;
    room.reserve(task.Length() / 2);  // for both lists, which the leg reads in place
    leg.grids = ReadCells(task, index, room);
    leg.cells = ReadCells(task, index, room);

    // Cells and places come from a save as they are, and a search takes memory for the rectangle around the cells.
    const VfMap& map = Deref(obj_.Map);
    const auto is_near = [&map](const Location& cell) {
        return cell.Xi >= -map.Width() && cell.Xi < 2 * map.Width() && cell.Yi >= -map.Height() &&
               cell.Yi < 2 * map.Height();
    };
    const auto is_place = [](const Location& place) {  // one of the 3 × 3 in a cell
        return place.Xi >= 0 && place.Xi < 3 && place.Yi >= 0 && place.Yi < 3;
    };
    if (!std::ranges::all_of(leg.cells, is_near) || !is_near(obj_.GetLocation())) return;
    if (!std::ranges::all_of(leg.grids, is_place)) return;
    const bool ends_in_cell = leg.IsLast() && At(task.L, 0) == 0;
    for (const PointF& point : leg.GetWaypoints(map, obj_.Position, obj_.dir_)) {
        AddMove(point.X, point.Y, 100);
        if (ends_in_cell && map.GetCellLocation(point) == map.GetCellLocation(leg.goal)) break;
    }
    obj_.NoteMoveDoors();
}

}  // namespace framework
