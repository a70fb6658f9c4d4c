// A mover's side of a queue. Nobody runs the queue: in each tick every one who waits closes up by himself, changes
// places with somebody who is still far away, and at the head goes in when there is room.
#include <algorithm>
#include <tuple>

#include "framework/map/vf_map.h"
#include "framework/map/vf_map_chip.h"
#include "framework/mapobjects/map_object.h"
#include "framework/mapobjects/vf_building.h"
#include "framework/core/vf_util.h"
#include "library/io/log.h"
#include "library/io/system/time_util.h"

namespace framework {

using library::At;
using library::Deref;
using library::Location;
using library::Log;
using library::Point;
using library::PointF;
using library::Task;
using library::TimeUtil;

namespace {

// Who takes another's place must be clearly nearer to it, or the two would change back and forth.
constexpr float ADVANTAGE = 1.1f;
constexpr float LEAD = 10;  // pixels

int32_t GetSharedCapacity(const VfBuilding& building) {  // of all groups together; −1: each has its own
    const ChipStructure* const structure = Deref(building.Core()).Structure();
    return structure ? structure->UsageCapacity : -1;
}

// A save may name a seat that the model has lost in a later version. In a building without seats everybody stands in the
// middle.
bool IsSeat(const VfBuilding& building, int32_t group, int32_t seat) {
    const int32_t seats = building.GetUsageNodeNum(group);
    return seats == 0 || (seat >= 0 && seat < seats);
}

std::vector<int32_t> GetFreeSeats(const VfBuilding& building, int32_t group) {
    std::vector<int32_t> seats;
    for (int32_t seat = 0; seat < building.GetUsageNodeNum(group); ++seat) {
        if (!building.GetStayObject(group, seat, false)) seats.push_back(seat);
    }
    return seats;
}

int32_t DrawFreeSeat(const VfBuilding& building, int32_t group) {
    const std::vector<int32_t> seats = GetFreeSeats(building, group);
    return seats.empty() ? 0 : At(seats, VfUtil::Random(static_cast<int32_t>(seats.size())));
}

// The seats that are taken, or waited for.
int32_t GetDemand(const VfBuilding& building, int32_t group, bool withoutWaiting) {
    const bool is_shared = GetSharedCapacity(building) != -1;
    if (!withoutWaiting) {
        return is_shared ? building.GetQueueNum(true, false, true) : building.GetQueueNum(group, true, false, true);
    }
    int32_t demand = 0;
    for (const MapObject* const other : building.GetQueueObjects(true)) {
        if (other->IsWaiting() || (!is_shared && other->targetNodeGroup_ != group)) continue;
        demand += other->GetRequiredSeats(building, group);
    }
    return demand;
}

float GetDistance2(const MapObject& mover, const Point& to) { return (mover.Position - PointF(to)).Length2(); }

Task* FindQueueTask(const MapObject& mover) {
    return mover.task_ ? mover.task_->Search(MapTaskController::ID_QUEUE) : nullptr;
}

}  // namespace

// --- What it holds ------------------------------------------------------------------------------------------

void MapObject::SetTarget(VfBuilding* building, int32_t nodeGroup) {
    if (building == targetBuild_.get() && nodeGroup == targetNodeGroup_) return;
    Wake();
    if (targetBuild_) targetBuild_->RemoveVisitor(*this);
    lineView_ = {};
    targetNodeGroup_ = nodeGroup;
    targetBuild_ = building ? building->shared_from_this() : nullptr;
    if (building) building->AddVisitor(*this);
}

// One who booked before he came into the world has only now got his rank among the visitors.
void MapObject::OnWorldAdded() {
    NoteStart();
    if (!targetBuild_) return;
    targetBuild_->RemoveVisitor(*this);
    targetBuild_->AddVisitor(*this);
}

// Its building no longer counts it.
void MapObject::OnDispose() {
    if (targetBuild_) targetBuild_->NoteVisitors();
}

void MapObject::ClearQueue() {
    SetTarget(nullptr, -1);
    targetNodeId_ = -1;
    targetQueueTime_ = -1;
    targetNodeArrived_ = targetQueueArrived_ = false;
    LeaveLine();
}

bool MapObject::HasSeat() const { return IsSeat(*targetBuild_, targetNodeGroup_, targetNodeId_); }

void MapObject::LeaveLine() { targetQueueIndex_ = targetOuterQueueLocation_ = targetOuterQueueIndex_ = -1; }

void MapObject::PreUpdate() {
    NoteStart();
    if (targetBuild_ && targetBuild_->IsDisposed) LeaveRuin();
}

// Queue tasks that have not begun are the building's business: it clears them when it is pulled down.
void MapObject::LeaveRuin() {
    ClearQueue();
    if (task_) task_->Clear();
}

QueueInfo MapObject::GetQueue() const {
    if (targetBuild_) return {targetBuild_.get(), targetNodeGroup_};
    return task_ ? task_->SearchQueue() : QueueInfo();
}

QueueInfo MapObject::GetQueue(const VfBuilding* target, const std::vector<int32_t>& nodeGroups) const {
    for (const QueueInfo& queue : GetQueues()) {
        const bool is_asked = nodeGroups.empty() || std::ranges::find(nodeGroups, queue.GroupId) != nodeGroups.end();
        if (queue.Target == target && is_asked) return queue;
    }
    return {};
}

std::vector<QueueInfo> MapObject::GetQueues() const {
    std::vector<QueueInfo> queues;
    if (targetBuild_) queues.push_back({targetBuild_.get(), targetNodeGroup_});
    if (const QueueInfo booked = task_ ? task_->SearchQueue() : QueueInfo()) queues.push_back(booked);
    return queues;
}

bool MapObject::SetStay(VfBuilding* building, int32_t nodeGroup) {
    const std::vector<int32_t> seats = GetFreeSeats(Deref(building), nodeGroup);
    if (!seats.empty()) SetStay(building, nodeGroup, seats.front());
    return !seats.empty();
}

void MapObject::SetStay(VfBuilding* building, int32_t nodeGroup, int32_t nodeId) {
    Point seat;
    Deref(building).GetUsagePosition(nodeGroup, nodeId, seat, dir_);
    Position = seat;
    SetTarget(building, nodeGroup);
    targetNodeId_ = nodeId;
    targetQueueTime_ = TimeUtil::GetTimeMillis();
    targetNodeArrived_ = targetQueueArrived_ = true;
    LeaveLine();
    targetBuild_->NoteLineChange();
}

// --- Booking ------------------------------------------------------------------------------------------------

void MapObject::StartQueue(VfBuilding* building, int32_t nodeGroup, int32_t nodeId, bool forceHead) {
    StartQueue(building, nodeGroup, nullptr, nodeId, forceHead);
}

void MapObject::StartQueue(VfBuilding* building, int32_t nodeGroup, Task* queueTask, int32_t nodeId, bool forceHead) {
    MapTaskController::CheckBuilding(building, "AddQueue で指定された building");
    try {
        Book(*building, nodeGroup, nodeId, forceHead);
        if (!queueTask) {
            Deref(task_).BeginInsert();
            queueTask = &task_->AddQueue(building, nodeGroup, nodeId);
            queueTask->Frame = 1;  // it has booked
        }
        WalkToSpot(*queueTask);
    } catch (const std::exception&) {
        Log::Info("[ERR] (" + std::to_string(building->xi_) + "," + std::to_string(building->yi_) + ") " +
                  (building->Core() ? building->Core()->Name() : ""));
        throw;
    }
}

void MapObject::Book(VfBuilding& building, int32_t nodeGroup, int32_t nodeId, bool forceHead) {
    ClearQueue();
    MapObject::ClearQueue();  // whatever a subclass made of that
    targetNodeId_ = 0;
    targetQueueTime_ = TimeUtil::GetTimeMillis();
    const int32_t demand = GetDemand(building, nodeGroup, forceHead);
    if (demand == 0 || demand + GetRequiredSeats(building, nodeGroup) <= building.GetUsageCapacity(nodeGroup)) {
        const bool is_chosen = nodeId != -1 && IsSeat(building, nodeGroup, nodeId);
        targetNodeId_ = is_chosen ? nodeId : DrawFreeSeat(building, nodeGroup);
    } else {
        JoinLine(building, nodeGroup);
    }
    SetTarget(&building, nodeGroup);
}

void MapObject::JoinLine(VfBuilding& building, int32_t nodeGroup) {
    // The group may be empty, when it is the building that is full.
    targetQueueIndex_ = std::max(building.GetLastQueueIndex(nodeGroup), 0);
    const int32_t nodes = building.GetQueueNodeNum(nodeGroup);
    const ChipStructure::QueueData* const data = building.GetQueueData(nodeGroup);
    const bool goes_on = nodes == 0 || (data && data->Point == ChipStructure::QueuePoints::Node);
    if (!goes_on && targetQueueIndex_ >= nodes) targetOuterQueueLocation_ = FindOuterLine(building);

    if (targetOuterQueueLocation_ == -1) {
        targetOuterQueueIndex_ = targetQueueIndex_;
        building.RemoveQueuePositions(nodeGroup, targetQueueIndex_);  // the line grows towards the newcomer
    } else {
        targetOuterQueueIndex_ = std::max(building.GetLastOuterQueueIndex(nodeGroup, targetOuterQueueLocation_), 0);
    }
}

// The nearest; −1 when there is no way to any.
int32_t MapObject::FindOuterLine(const VfBuilding& building) {
    std::vector<Location> goals;
    for (const auto& [xi, yi, dir] : building.outerQueueLocations_) {
        if (Map->CheckDataRange(xi, yi)) goals.emplace_back(xi, yi);
    }
    const Location here = GetLocation();
    const RouteNode* const goal = Deref(Map->Route).Update(this, here.Xi, here.Yi, goals, -1);
    if (!goal) return -1;
    const auto& lines = building.outerQueueLocations_;
    const auto found =
        std::ranges::find_if(lines, [&](const auto& at) { return at[0] == goal->Xi && at[1] == goal->Yi; });
    return static_cast<int32_t>(found - lines.begin());
}

MapObject::Spot MapObject::GetSpot() {
    Spot spot;
    if (IsWaiting()) {
        // The place at the entrance is made only when it is asked for by itself, and after a load nobody has.
        const int32_t entrance = targetBuild_->GetQueueNodeNum(targetNodeGroup_);
        if (targetOuterQueueLocation_ == -1 && targetOuterQueueIndex_ > entrance) {
            targetBuild_->MakeQueuePosition(this, Point(Position), targetNodeGroup_, entrance);
        }
        targetBuild_->GetOuterQueuePosition(this, Point(Position), targetNodeGroup_, targetOuterQueueLocation_,
                                            targetOuterQueueIndex_, spot.position, spot.dir);
    } else {
        targetBuild_->GetUsagePosition(targetNodeGroup_, targetNodeId_, spot.position, spot.dir);
        if (!targetBuild_->GetUsageNode(targetNodeGroup_, targetNodeId_)) spot.dir = -1;
    }
    return spot;
}

// In the cell where the model has the first place of the line.
bool MapObject::IsAtCounter() const {
    if (!targetBuild_ || targetBuild_->GetQueueNodeNum(targetNodeGroup_) == 0) return false;
    const auto nodes = targetBuild_->Core()->GetQueueNodes(targetBuild_->Frame(), targetNodeGroup_);
    return Map->GetCellLocation(targetBuild_->GetAnchorPosition() + nodes.front().Pos) == GetLocation();
}

void MapObject::WalkToSpot(Task& queueTask) {
    Wake();
    const Spot spot = GetSpot();
    MapTaskController::SetWalk(queueTask, spot.position, spot.dir);
}

// --- A tick in the queue ------------------------------------------------------------------------------------

// True when the task is over: it has reached its seat, or there is nothing to wait for.
bool MapObject::StepQueue(Task& task) {
    if (task.Frame == 0) {
        VfBuilding* const building = Map->GetBuildingFromLocation(task[1], task[2]);
        if (building) StartQueue(building, task[3], &task, task[4], false);
        return !building;
    }
    if (!targetBuild_) {
        task.Childs.clear();
        return true;
    }
    const bool is_standing = task.Childs.empty();
    if (IsWaiting()) {
        const LineView view{targetBuild_->lineChanges_, is_standing};
        if (std::exchange(lineView_, view) != view) StepInLine(task);
        return false;
    }
    if (is_standing) {
        targetNodeArrived_ = true;
        targetBuild_->NoteLineChange();
    }
    return is_standing;
}

bool MapObject::WaitOn() {
    constexpr int32_t LONGEST_NAP = 50;  // ticks; whatever changes wakes it sooner
    const Task* const task = task_->First().get();
    const bool is_queueing = task && task->Id == MapTaskController::ID_QUEUE && task->Frame > 0 && task->Childs.empty();
    if (!is_queueing || !targetBuild_ || lineView_ != LineView{targetBuild_->lineChanges_, true}) return false;
    task_->PassFrames(1);
    Sleep(LONGEST_NAP);
    return true;
}

// As long as nothing has changed, it would come to the same result again: to stay where it is.
void MapObject::StepInLine(Task& task) {
    const auto where = [this] { return std::tuple(IsWaiting(), targetOuterQueueLocation_, targetOuterQueueIndex_); };
    const auto before = where();
    MoveUp(task.Childs.empty());
    if (targetOuterQueueIndex_ == 0) TryToGoIn();
    if (where() == before) return;
    targetBuild_->NoteLineChange();
    WalkToSpot(task);
}

void MapObject::MoveUp(bool isStanding) {
    bool is_slot_taken = targetOuterQueueIndex_ <= 0, is_place_taken = targetQueueIndex_ <= 0;  // the next ones
    bool is_anybody_coming = false;
    targetBuild_->FindVisitor(targetNodeGroup_, [&](const MapObject& other) {
        is_slot_taken |= other.targetOuterQueueIndex_ == targetOuterQueueIndex_ - 1 &&
                         other.targetOuterQueueLocation_ == targetOuterQueueLocation_;
        is_place_taken |= other.targetQueueIndex_ == targetQueueIndex_ - 1;
        is_anybody_coming |= !(other.IsWaiting() ? other.targetQueueArrived_ : other.targetNodeArrived_);
        return false;
    });
    if (!is_slot_taken || !is_place_taken) CloseGap();
    if (!isStanding || !is_anybody_coming) return;  // when it arrives, it is itself the one who comes

    if (!std::exchange(targetQueueArrived_, true)) targetBuild_->NoteLineChange();
    MapObject* other = FindFarWalker();
    if (other) targetNodeId_ = std::exchange(other->targetNodeId_, -1);
    else other = FindLateComer();
    if (!other) return;
    std::swap(targetQueueIndex_, other->targetQueueIndex_);
    std::swap(targetOuterQueueLocation_, other->targetOuterQueueLocation_);
    std::swap(targetOuterQueueIndex_, other->targetOuterQueueIndex_);
    other->WalkToSpot(*FindQueueTask(*other));
}

void MapObject::CloseGap() {
    VfBuilding& building = *targetBuild_;
    building.NoteLineChange();
    while (targetOuterQueueIndex_ > 0 &&
           !building.GetOuterQueueObject(targetNodeGroup_, targetOuterQueueLocation_, targetOuterQueueIndex_ - 1)) {
        --targetOuterQueueIndex_;
    }
    while (targetQueueIndex_ > 0 && !building.GetQueueObject(targetNodeGroup_, targetQueueIndex_ - 1))
        --targetQueueIndex_;
}

// A seat should not stand empty for somebody at the other end of the town while the first in line is at the door.
MapObject* MapObject::FindFarWalker() {
    const VfBuilding& building = *targetBuild_;
    const int32_t group = targetNodeGroup_;
    const auto is_walking = [](const MapObject& other) { return !other.IsWaiting() && !other.targetNodeArrived_; };
    if (!building.FindVisitor(group, is_walking)) return nullptr;
    const auto is_ahead = [this](const MapObject& other) {
        return other.IsWaiting() && other.targetQueueIndex_ < targetQueueIndex_ && other.targetQueueArrived_;
    };
    if (building.FindVisitor(group, is_ahead)) return nullptr;
    const int32_t capacity = building.GetUsageCapacity(group), seated = building.GetStayNum(group, true, true);
    if (seated != 0 && seated + GetRequiredSeats(building, group) > capacity) return nullptr;
    if (building.GetStayNum(group, false, true) < capacity) return nullptr;

    lineView_ = {};  // distances change in every tick
    return building.FindVisitor(group, [&](MapObject& other) {
        if (!is_walking(other)) return false;
        const Point seat = other.GetSpot().position;
        return GetDistance2(*this, seat) * ADVANTAGE + LEAD * LEAD < GetDistance2(other, seat) &&
               FindQueueTask(other) &&
               GetRouteDistance(seat.X, seat.Y) * ADVANTAGE + LEAD < other.GetRouteDistance(seat.X, seat.Y);
    });
}

// Nor should a line have a gap: the foremost one in it that is kept for somebody further away.
MapObject* MapObject::FindLateComer() {
    MapObject* found = nullptr;
    targetBuild_->FindVisitor(targetNodeGroup_, [&](MapObject& other) {
        const int32_t slot = other.targetOuterQueueIndex_, limit = (found ? found : this)->targetOuterQueueIndex_;
        if (other.targetOuterQueueLocation_ != targetOuterQueueLocation_ || slot == -1 || slot >= limit) return false;
        if (other.targetQueueArrived_) return false;
        lineView_ = {};  // distances change in every tick
        if (!FindQueueTask(other)) return false;
        const Point gap = other.GetSpot().position;
        if (GetDistance2(other, gap) > GetDistance2(*this, gap) * ADVANTAGE) found = &other;
        return false;
    });
    return found;
}

// At the head of its line.
void MapObject::TryToGoIn() {
    const VfBuilding& building = *targetBuild_;
    const int32_t group = targetNodeGroup_;
    const int32_t capacity = building.GetUsageCapacity(group), nodes = building.GetQueueNodeNum(group);
    const int32_t staying = building.GetStayNum(group, false, true), needed = GetRequiredSeats(building, group);
    int32_t free = capacity - staying;
    if (const int32_t shared = GetSharedCapacity(building); shared != -1 && (staying == 0 || free >= needed)) {
        free = shared - building.GetStayNum(false, true);
    }
    const bool is_outside = targetOuterQueueLocation_ != -1;
    if (is_outside ? nodes < 1 && targetQueueIndex_ < free : free == capacity || free >= needed) {
        targetNodeId_ = DrawFreeSeat(building, group);
        LeaveLine();
    } else if (is_outside && targetQueueIndex_ < nodes) {
        targetOuterQueueLocation_ = -1;
        targetOuterQueueIndex_ = targetQueueIndex_;
    }
}

}  // namespace framework
