/*
 * Packs what somebody on the map is to do into tasks of plain numbers, and carries each out when
 * its turn comes. What an adder writes at an index, the step or search for that id reads back
 * there, so both sides must change together. `DoTask` offers a task to the map object first, then
 * handles the ids of this class, and leaves the rest to `DoOwnTask`. Buildings and leaders are
 * stored by cell, model or id and looked up again on use.
 */
#include "framework/mapobjects/map_task_controller.h"

#include <algorithm>
#include <array>

#include "framework/map/vf_map.h"
#include "framework/mapobjects/map_object.h"
#include "framework/mapobjects/vf_building.h"
#include "framework/world/world_component.h"
#include "library/io/log.h"

namespace framework {

using library::ArgumentError;
using library::At;
using library::Deref;
using library::Log;
using library::MakePooled;
using library::Point;
using library::Task;

namespace {

constexpr int32_t TRACE_OFFSET = 5;

std::shared_ptr<Task> MakeRoute(const Point& to, bool strict) {
    // `PlanRoute` compares the third number with 1, which is what a true `strict` becomes here.
    // The conversion also gives all elements one type, as std::array needs to deduce its own.
    return MakePooled<Task>(MapTaskController::ID_ROUTE, std::array{to.X, to.Y, int32_t{strict}});
}

std::shared_ptr<Task> MakeDir(int32_t dir) { return MakePooled<Task>(MapTaskController::ID_DIR, std::array{dir}); }

std::string Describe(const Task& task) {
    // A task with too few numbers shows "?" instead of being read past its end, since this text is
    // made while an exception is being handled.
    const auto number = [&](int32_t index) { return index < task.Length() ? task[index].ToString() : "?"; };
    if (task.Id == MapTaskController::ID_QUEUE) {
        return task.ToString() + " modelId=" + number(0) + " , mapchip=" + number(1) + "," + number(2) +
               " , groupId=" + number(3);
    }
    return task.ToString() + (task.Id == MapTaskController::ID_ROUTE ? " to=" + number(0) + "," + number(1) : "");
}

}  // namespace

MapTaskController::MapTaskController(MapObject& obj) : WorldTaskController(obj), obj_(obj) {}

Task& MapTaskController::Add(std::shared_ptr<Task> add) {
    obj_.Wake();
    return WorldTaskController::Add(std::move(add));
}

void MapTaskController::Clear() {
    obj_.Wake();
    WorldTaskController::Clear();
    obj_.passageHooks_.clear();
}

// --- Adding -------------------------------------------------------------------------------------------------

void MapTaskController::CheckBuilding(const VfBuilding* building, std::string_view argument) {
    if (!building) throw ArgumentError(std::string(argument) + " が null です");
    if (building->IsDisposed) throw ArgumentError(std::string(argument) + " は削除されてます");
}

Task& MapTaskController::AddRoute(int32_t x, int32_t y, bool strict) { return Add(MakeRoute({x, y}, strict)); }

Task& MapTaskController::AddRoute(const VfBuilding* target) {
    CheckBuilding(target, "AddRoute で指定された target");
    // The three zeros are filled in by `AimAtBuilding` when the walk is planned; `PlanRoute` knows
    // such a task by its length of more than 3.
    return Add(ID_ROUTE, std::array{0, 0, 0, target->ModelId(), target->xi_, target->yi_});
}

Task& MapTaskController::AddQueue(const VfBuilding* building, int32_t group, int32_t nodeId) {
    CheckBuilding(building, "AddQueue で指定された building");
    return Add(ID_QUEUE, std::array{building->ModelId(), building->xi_, building->yi_, group, nodeId});
}

Task& MapTaskController::AddDir(int32_t dir) { return Add(MakeDir(dir)); }

Task& MapTaskController::AddRouteGroup(const std::vector<int32_t>& groups) {
    // The set travels as one number: groups 0 and 3 give 1 + 8 = 9, which `DoTask` turns back into
    // a set.
    return Add(ID_ROUTE_GROUP, std::array{RouteGroup(groups).ToInt()});
}

Task& MapTaskController::AddTrace(const WorldObject* obj, int32_t /*offset*/) {
    return Add(ID_TRACE, std::span<const int32_t>(), std::vector{WorldObject::GetId(obj)});
}

// In place of whatever ran beside that task.
void MapTaskController::SetWalk(Task& parent, const Point& target, int32_t dir) {
    std::shared_ptr<Task> route = MakeRoute(target, true);
    // Chained behind the route, not put beside it as a second child; −1 asks for no turn.
    if (dir != -1) route->Next = MakeDir(dir);
    parent.Childs.clear();
    parent.Childs.push_back(std::move(route));
}

// --- Running ------------------------------------------------------------------------------------------------

void MapTaskController::DoTask(Task& task, bool& finish) {
    try {
        if (obj_.DoTask(*this, task, finish)) return;
        // Set ahead of the switch because these tasks are done in one call; only a queue task
        // reports for itself whether it has ended.
        finish = true;
        switch (task.Id) {
        case ID_ROUTE: return PlanRoute(task);
        case ID_ROUTE_GRID: return PlanLeg(task);
        case ID_QUEUE: finish = obj_.StepQueue(task); return;
        case ID_DIR: obj_.dir_ = task[0]; return;
        case ID_ROUTE_GROUP: obj_.routeGroup_ = RouteGroup::FromInt(task[0]); return;
        case ID_TRACE: return StartTrace(At(task.L, 0));
        }
        // Reached only by ids without a case above, which start out unfinished again.
        finish = false;
        DoOwnTask(task, finish);
    } catch (const std::exception&) {
        LogTasks();
        throw;
    }
}

void MapTaskController::StartTrace(int64_t id) {
    MapObject* const leader = Deref(obj_.World).GetObject<MapObject>(id);
    // An id that finds no object leaves the present leader as it is; only −1 passes null on.
    if (leader || id == -1) obj_.SetTrace(leader, TRACE_OFFSET);
}

void MapTaskController::LogTasks() const {
    Log::Info(obj_.GetName().value_or("") + " , pos=" + obj_.Position.ToString());
    int32_t index = 0;
    for (const Task* task = First().get(); task; task = task->Next.get()) {
        Log::Info("[" + std::to_string(index++) + "] " + Describe(*task));
    }
}

// --- Searching ----------------------------------------------------------------------------------------------

QueueInfo MapTaskController::SearchQueue() const {
    const Task* const task = Search(ID_QUEUE);
    if (!task) return {};
    VfBuilding* const building = Deref(obj_.Map).GetBuildingFromLocation((*task)[1], (*task)[2]);
    return building && building->ModelId() == (*task)[0] ? QueueInfo{building, (*task)[3]} : QueueInfo();
}

bool MapTaskController::SearchQueue(const VfBuilding* building, int32_t group) const {
    return std::ranges::any_of(SearchAll(ID_QUEUE), [&](const Task* task) {
        return Deref(obj_.Map).GetBuildingFromLocation((*task)[1], (*task)[2]) == building &&
               (group == -1 || (*task)[3] == group);
    });
}

// Goes through the chain and, by recursion, through the chain of each child. A task is found only
// as a direct child: one in the top chain, or one that follows a child through `Next`, gives null.
Task* MapTaskController::GetParentTask(Task* top, const Task& task) {
    for (; top; top = top->Next.get()) {
        for (const std::shared_ptr<Task>& child : top->Childs) {
            if (child.get() == &task) return top;
            if (Task* const parent = GetParentTask(child.get(), task)) return parent;
        }
    }
    return nullptr;
}

}  // namespace framework
