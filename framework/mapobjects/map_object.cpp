// A mover's place and ways, and what happens at the end of each of its ticks.
#include "framework/mapobjects/map_object.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "framework/map/vf_map.h"
#include "framework/map/vf_map_chip.h"
#include "framework/mapobjects/start_places.h"
#include "framework/mapobjects/vf_building.h"
#include "framework/ui/debug.h"
#include "framework/world/world_component.h"
#include "library/io/streams/stream_util.h"
#include "library/types/scope_exit.h"
#include "library/types/geometry/velmo_math.h"

namespace framework {

using library::At;
using library::Deref;
using library::FormatError;
using library::InputStream;
using library::Location;
using library::OutputStream;
using library::Point;
using library::PointF;
using library::ScopeExit;
using library::StreamUtil;
using library::Task;
using library::TaskController;
using library::VelmoMath;

namespace {

constexpr std::size_t RECORDED_POSITIONS = 21;
constexpr float CATCH_UP_TICKS = 5;  // of a follower
constexpr int32_t RECORD_VERSION = 1;

PointF GetMoveTarget(const Task& task) { return {At(task.F, 0), At(task.F, 1)}; }

// The area is cut along the diagonal from corner 0 to corner 2, so the four corners must be stored
// in order around it.
bool IsInside(const Door& door, const PointF& position) {
    return VelmoMath::CheckHitPointTriangle(position, door.area_[0], door.area_[1], door.area_[2]) ||
           VelmoMath::CheckHitPointTriangle(position, door.area_[0], door.area_[2], door.area_[3]);
}

}  // namespace

MapObject::MapObject(VfMap* map, MapTaskController::Factory taskController, Flags flag)
    : WorldObject(flag),
      Map(map),
      task_(taskController ? taskController(*this) : nullptr),
      routeGroup_{0},
      places_(map ? map->Places : nullptr) {}

MapObject::~MapObject() {
    SetTarget(nullptr, -1);
    // Taken off its list here, or places_ would go on listing a mover that is gone.
    if (places_) ListAt(StartPlaces::NOWHERE);
}

std::string MapObject::ToString() const {
    return WorldObject::ToString() + " task=" + (task_ && task_->First() ? task_->First()->ToString() : "null");
}

bool MapObject::DoTask(TaskController&, Task&, bool& finish) {
    finish = true;
    return false;
}

// --- Where it is --------------------------------------------------------------------------------------------

void MapObject::FindCell() const {
    const Location cell = Deref(Map).GetCellLocation(Position);
    CellCore core = Map->GetCellCore(cell);
    // Near an edge the cell's core may not hold the place. The one put in instead covers hardly
    // more than this very point, so the next step leads to a new search.
    if (!core.Contains(Position)) core = {Position.X, Position.Y, 1, std::numeric_limits<float>::min()};  // only here
    whereabouts_ = {core, cell};
}

VfMapChip* MapObject::GetMapchip() const {
    const Location cell = GetLocation();
    return Map->GetChipFromLocation(cell.Xi, cell.Yi);
}

VfBuilding* MapObject::GetBuilding() const {
    const VfMapChip* const chip = GetMapchip();
    return chip ? chip->Building() : nullptr;
}

int32_t MapObject::GetFloorHeight() const {
    const VfMapChip* const chip = GetMapchip();
    const int32_t floor = chip ? chip->GetFloorHeight() : 0;
    // The height of the node counts only after arrival; on the way there the mover is on the plain
    // floor.
    return targetBuild_ && targetNodeArrived_ ? floor + targetBuild_->GetUsageHeight(targetNodeGroup_, targetNodeId_)
                                              : floor;
}

float MapObject::GetDepth() const { return Deref(Map).GetDepthPosition(Position); }

PointF MapObject::GetScreenPosition() const {
    return Deref(World).GetScreenPosition(Position.X, Position.Y - Position.H - static_cast<float>(GetFloorHeight()));
}

PointF MapObject::GetFukidashiPosition() const { return Position + PointF(Point(0, 0, GetFloorHeight())); }

// One that its speed has moved already does not stand there, so it may be listed anywhere.
void MapObject::NoteStart() {
    if (!Map) return;
    const int32_t place = StartPlaces::Find(GetLocation());
    if (place != startPlace_) ListAt(place);
}

void MapObject::ListAt(int32_t place) { places_->Move(*this, std::exchange(startPlace_, place), place); }

// --- Ways ---------------------------------------------------------------------------------------------------

bool MapObject::Move(float x, float y, float rapid) {
    const int32_t dir = GetDirect(x - Position.X, y - Position.Y);
    // -1 means no direction, and the mover keeps facing the way it did.
    if (dir != -1) dir_ = dir;
    return WorldObject::Move(x, y, rapid);
}

int32_t MapObject::GetDirect(float vx, float vy) const { return Deref(Map).GetDirect(vx, vy); }

std::vector<Location> MapObject::FindCells(const Point& target) {
    // The flag is shared, so its old value is taken before it is set, and put back on every way
    // out, errors included.
    const ScopeExit restore([before = Debug::Route] { Debug::Route = before; });
    if (Debug::DebugObject.lock().get() == this) Debug::Route = true;

    const Location start = GetLocation(), goal = Map->GetCellLocation(target);
    if (!Map->CheckDataRange(goal.Xi, goal.Yi)) return {};
    return Deref(Map->Route).GetRoute(this, start.Xi, start.Yi, goal.Xi, goal.Yi, dir_);
}

std::vector<Point> MapObject::GetRoute(int32_t x, int32_t y) {
    std::vector<Point> route;
    for (const Location& cell : FindCells({x, y})) route.push_back(Map->GetCellCenter(cell));
    // The exact place ends the route, after the centres of the cells. When no cells are found, as
    // for a goal off the map, it is the only point, and the route leads straight there.
    route.emplace_back(x, y);
    return route;
}

std::vector<Point> MapObject::GetRoute(const VfMapChip& target) {
    const Point center = Deref(Map).GetCellCenter(target.Xi(), target.Yi());
    return GetRoute(center.X, center.Y);
}

// It compares the directions in which the points lie from the world's origin, so it drops one only right beside that.
void MapObject::Smooth(std::vector<Point>& route) {
    // Written as i + 2 because size() - 2 would wrap around for fewer than two points. After an
    // erase i stays, so the following point is tested against the same one.
    for (std::size_t i = 0; i + 2 < route.size();) {
        const PointF from = route[i].Normalize();
        if ((route[i + 1].Normalize() - from).Dot(route[i + 2].Normalize() - from) < 0.999f) ++i;
        else route.erase(route.begin() + static_cast<std::ptrdiff_t>(i) + 1);
    }
}

float MapObject::GetRouteDistance(const std::vector<Point>& route) const {
    float distance = 0;
    PointF from = Position;
    for (const PointF to : route) distance += (to - std::exchange(from, to)).Length();
    return distance;
}

PointF MapObject::GetTargetPoint() const {
    PointF pos = Position;
    GetTargetPoint(Deref(task_).First().get(), pos);
    return pos;
}

void MapObject::GetTargetPoint(const Task* task, PointF& pos) {
    // Later tasks overwrite what earlier ones found, and children come after their parent, so the
    // last target wins. Without moves or routes pos keeps the value it came with.
    for (; task; task = task->Next.get()) {
        if (task->Id == MapTaskController::ID_MOVE) pos = GetMoveTarget(*task);
        if (task->Id == MapTaskController::ID_ROUTE || task->Id == MapTaskController::ID_ROUTE_GRID) {
            pos = Point((*task)[0], (*task)[1]);
        }
        for (const auto& child : task->Childs) GetTargetPoint(child.get(), pos);
    }
}

// --- The end of a tick --------------------------------------------------------------------------------------

bool MapObject::IsSettled() const {
    // A mover at rest still counts as unsettled while a hook, a leader, a door circle or a lost
    // target needs it. A new door changes NextDoorId, which ends the rest until EnterDoorCircles
    // has looked again.
    return Position.X == LastPosition.X && Position.Y == LastPosition.Y && !HasFukidashi() &&
           !(targetBuild_ && targetBuild_->IsDisposed) && passageHooks_.empty() && trace_.expired() &&
           insideDoors_.empty() && doorClearance_.doorId == Map->NextDoorId();
}

void MapObject::PostUpdate() {
    if (!passageHooks_.empty()) RunPassageHooks();
    if (!trace_.expired()) FollowLeader();
    if (recordsPosition_) RecordPosition();
    if (!IsFarFromDoors()) EnterDoorCircles();
    if (insideDoors_.empty()) return;
    // Doors that were left or disposed of have to go first, since PassDoors does not test for
    // them.
    LeaveDoorCircles();
    PassDoors();
}

void MapObject::AddPassageHook(const std::vector<VfMapChip*>& chips, int32_t delay, std::vector<int32_t> args) {
    PassageHook hook{{}, delay, std::move(args)};
    for (const VfMapChip* const chip : chips) hook.cells.emplace_back(Deref(chip).Xi(), chip->Yi());
    passageHooks_.push_back(std::move(hook));
}

// A hook may add others, or clear them all.
void MapObject::RunPassageHooks() {
    const Location here = GetLocation();
    for (std::size_t i = 0; i < passageHooks_.size();) {
        PassageHook& hook = passageHooks_[i];
        hook.run = hook.run || std::ranges::find(hook.cells, here) != hook.cells.end();
        // The mover needs to touch a cell only once; run stays set while it walks on. A delay of 2
        // lets two ticks pass, counting the one of the touch, and the hook runs in the third; 0
        // runs it at once.
        if (!hook.run || hook.delay-- > 0) {
            ++i;
            continue;
        }
        // Moved out and erased before the call, because OnPassageHook may change the vector and
        // leave the reference dangling. i stays, as the next entry has slid into its place.
        const std::vector<int32_t> args = std::move(hook.args);
        passageHooks_.erase(passageHooks_.begin() + static_cast<std::ptrdiff_t>(i));
        OnPassageHook(args);
    }
}

// --- Following ----------------------------------------------------------------------------------------------

void MapObject::SetTrace(MapObject* trace, int32_t offset) {
    // The follower does not keep its leader alive. shared_from_this needs a leader that a
    // shared_ptr already owns.
    trace_ = trace ? std::static_pointer_cast<MapObject>(trace->shared_from_this()) : nullptr;
    traceOffset_ = offset;
    if (trace) trace->StartRecordPosition();
}

void MapObject::FollowLeader() {
    const std::shared_ptr<MapObject> leader = trace_.lock();
    const std::vector<PointF>& steps = leader->positionRecord_;
    if (leader->IsDisposed || steps.empty() || (task_ && !task_->Empty())) return;
    // The record has the newest place first, so traceOffset_ is how many recorded steps to stay
    // behind.
    const bool is_ahead = traceOffset_ < std::ssize(steps);
    const PointF target = is_ahead ? At(steps, traceOffset_) : steps.back();
    const float catch_up = (target - Position).Length() / CATCH_UP_TICKS;
    // With a target 20 away catch_up is 4. At a speed of 3 the mover goes 4 if the record is long
    // enough, so that it does not fall behind, and 3 while the record is short. At 5 away it goes
    // 3 or 1: only with a short record does it slow down as it closes in.
    Move(target.X, target.Y, is_ahead ? std::max(catch_up, GetMoveSpeed()) : std::min(catch_up, GetMoveSpeed()));
}

void MapObject::RecordPosition() {
    // A standing leader adds nothing: the offset counts steps and not ticks, so followers keep
    // their distance when it stops.
    if (!recordsPosition_ || Position == lastPosition_) return;
    if (positionRecord_.size() == RECORDED_POSITIONS) positionRecord_.pop_back();
    positionRecord_.insert(positionRecord_.begin(), Position);
    lastPosition_ = Position;
}

MapObject* MapObject::GetTracer() const {
    const std::vector<MapObject*> tracers = GetTracers();
    return tracers.empty() ? nullptr : tracers.front();
}

std::vector<MapObject*> MapObject::GetTracers() const {
    std::vector<MapObject*> tracers;
    for (MapObject* const mover : Deref(World).GetObjects<MapObject>()) {
        if (mover->trace_.lock().get() == this) tracers.push_back(mover);
    }
    return tracers;
}

// --- Doors --------------------------------------------------------------------------------------------------

bool MapObject::CheckMoveDoor(const Door& door) const {
    PointF pos = Position;
    return task_ && CheckMoveDoor(door, pos, task_->First().get());
}

bool MapObject::CheckMoveDoor(const Door& door, PointF& pos, const Task* task) {
    for (; task; task = task->Next.get()) {
        if (task->Id == MapTaskController::ID_MOVE) {
            const PointF target = GetMoveTarget(*task);
            // pos is carried from one move to the next, through children too, so each stretch
            // starts where the last ended. From (0, 0) to (10, 0) and on to (10, 10), a door line
            // from (5, 5) to (15, 5) is missed by the first stretch and crossed by the second.
            if (VelmoMath::CheckHitLine(std::exchange(pos, target), target, door.p1_, door.p2_)) return true;
        }
        for (const auto& child : task->Childs) {
            if (CheckMoveDoor(door, pos, child.get())) return true;
        }
    }
    return false;
}

// Most movers are far from all doors most of the time. They look for one again only when they may have reached it.
bool MapObject::IsFarFromDoors() const {
    const DoorClearance& clear = doorClearance_;
    // The clearance holds only for the doors known when it was measured, so a changed NextDoorId
    // voids it. With a radius of 0 the strict comparison never calls the mover far.
    return clear.doorId == Deref(Map).NextDoorId() && (Position - clear.center).Length2() < clear.radius2;
}

void MapObject::EnterDoorCircles() {
    const VfMap& map = *Map;
    float nearest = std::numeric_limits<float>::max();
    for (const std::shared_ptr<Door>& door : map.Doors()) {
        const float distance2 = (Position - door->center_).Length2();
        nearest = std::min(nearest, std::sqrt(distance2) - door->radius_);
        if (door->IsDispose || distance2 >= door->radius_ * door->radius_) continue;
        if (std::ranges::find(insideDoors_, door) != insideDoors_.end()) continue;
        insideDoors_.push_back(door);
        if (CheckMoveDoor(*door)) moveDoors_.push_back({door, 0});
    }
    // With the nearest rim 40 away, no new look is needed until the mover is 39 from here. Inside
    // a circle the radius is 0, so it looks in every tick. With no doors the square overflows to
    // infinity, and it looks again only when NextDoorId changes.
    const float radius = std::max(nearest - 1, 0.f);
    doorClearance_ = {Position, radius * radius, map.NextDoorId()};
}

void MapObject::LeaveDoorCircles() {
    const auto is_left = [this](const std::shared_ptr<Door>& door) {
        // Entering needs a distance below the radius and leaving one above it, so exactly on the
        // rim nothing changes.
        return door->IsDispose || (Position - door->center_).Length2() > door->radius_ * door->radius_;
    };
    std::erase_if(insideDoors_, is_left);
    // Both lists go by the same test, so a door dropped from insideDoors_ does not linger among
    // the open ones.
    std::erase_if(moveDoors_, [&](const OpenDoor& open) { return is_left(open.door); });
}

// New moves may lead through a door that it is near already.
void MapObject::NoteMoveDoors() {
    for (const std::shared_ptr<Door>& door : insideDoors_) {
        const bool is_noted = std::ranges::find(moveDoors_, door, &OpenDoor::door) != moveDoors_.end();
        if (!door->IsDispose && !is_noted && CheckMoveDoor(*door)) moveDoors_.push_back({door, 0});
    }
}

void MapObject::PassDoors() {
    // By index, and with the count raised before the call, so that the loop still holds if
    // OnDoorEnter leads to new moves and moveDoors_ grows.
    for (std::size_t i = 0; i < moveDoors_.size(); ++i) {
        const Door& door = *moveDoors_[i].door;
        if (IsInside(door, Position)) {
            const int32_t frame = moveDoors_[i].frame++;
            // The frame is 0 in the first tick inside and goes up by one in each further one;
            // stepping out starts it anew. The building is null once it is gone.
            Map->OnDoorEnter(*this, door.id_, door.build_.lock().get(), door.arg_, door.p1_, door.p2_, frame);
        } else {
            moveDoors_[i].frame = 0;
        }
    }
}

// --- Saves --------------------------------------------------------------------------------------------------

void MapObject::SerializeLocal(OutputStream& stream) const {
    WorldObject::SerializeLocal(stream);
    StreamUtil::WriteVersion(stream, RECORD_VERSION);
    StreamUtil::WriteBoolean(stream, targetBuild_ != nullptr);
    if (targetBuild_) {  // where one was pulled down since the last tick, another may stand by now
        StreamUtil::WriteInt(stream, targetBuild_->IsDisposed ? -1 : targetBuild_->xi_);
        StreamUtil::WriteInt(stream, targetBuild_->IsDisposed ? -1 : targetBuild_->yi_);
    }
    for (const int32_t number : {dir_, targetNodeGroup_, targetNodeId_}) StreamUtil::WriteInt(stream, number);
    StreamUtil::WriteBoolean(stream, targetNodeArrived_);
    StreamUtil::WriteLong(stream, targetQueueTime_);
    for (const int32_t number : {targetQueueIndex_, targetOuterQueueLocation_, targetOuterQueueIndex_}) {
        StreamUtil::WriteInt(stream, number);
    }
    StreamUtil::WriteBoolean(stream, targetQueueArrived_);
    StreamUtil::WriteInt(stream, routeGroup_.ToInt());

    StreamUtil::WriteInt(stream, static_cast<int32_t>(insideDoors_.size()));
    for (const std::shared_ptr<Door>& door : insideDoors_) StreamUtil::WriteLong(stream, door->id_);
    StreamUtil::WriteInt(stream, static_cast<int32_t>(moveDoors_.size()));
    for (const OpenDoor& open : moveDoors_) {
        StreamUtil::WriteLong(stream, open.door->id_);
        StreamUtil::WriteInt(stream, open.frame);
    }
    if (task_) task_->Serialize(stream);
}

void MapObject::DeserializeLocal(InputStream& stream) {
    WorldObject::DeserializeLocal(stream);
    NoteStart();
    const auto version = StreamUtil::ReadVersion(stream);
    SetTarget(nullptr, -1);
    if (StreamUtil::ReadBoolean(stream)) DeserializeTarget(stream);
    for (int32_t* const number : {&dir_, &targetNodeGroup_, &targetNodeId_}) *number = StreamUtil::ReadInt(stream);
    targetNodeArrived_ = StreamUtil::ReadBoolean(stream);
    targetQueueTime_ = StreamUtil::ReadLong(stream);
    for (int32_t* const number : {&targetQueueIndex_, &targetOuterQueueLocation_, &targetOuterQueueIndex_}) {
        *number = StreamUtil::ReadInt(stream);
    }
    for (const int32_t index : {targetQueueIndex_, targetOuterQueueIndex_}) {
        constexpr int32_t LONGEST_LINE = 1000;  // moving up looks at every place ahead
        // -1 is let through as no place, and the largest index allowed is 999.
        if (index < -1 || index >= LONGEST_LINE) throw FormatError("place " + std::to_string(index) + " in a line");
    }
    targetQueueArrived_ = StreamUtil::ReadBoolean(stream);
    routeGroup_ = RouteGroup::FromInt(StreamUtil::ReadInt(stream));
    if (stream.Version() >= 1) DeserializeDoors(stream);
    if (task_) task_->Deserialize(stream);
}

void MapObject::DeserializeTarget(InputStream& stream) {
    const int32_t xi = StreamUtil::ReadInt(stream);
    const int32_t yi = StreamUtil::ReadInt(stream);
    // Put off until the end of loading, when the building can be looked up. The captured living
    // keeps the mover in existence until then, and targetNodeGroup_ has its loaded value by that
    // time.
    StreamUtil::AddFinalDeserialize([this, living = shared_from_this(), xi, yi] {
        SetTarget(Deref(Map).GetBuildingFromLocation(xi, yi), targetNodeGroup_);
        // A target is kept only together with a place in a line or a seat. Otherwise the queue and
        // the loaded tasks are cleared, so the mover does not act on them; the qualified call
        // bypasses any override.
        if (targetBuild_ && (IsWaiting() || HasSeat())) return;
        MapObject::ClearQueue();
        if (task_) task_->Clear();
    });
}

void MapObject::DeserializeDoors(InputStream& stream) {
    // The number is the size of one entry in bytes: 8 for an id, and 12 below for an id with its
    // frame.
    std::vector<int64_t> inside(static_cast<std::size_t>(StreamUtil::ReadCount(stream, 8)));
    for (int64_t& id : inside) id = StreamUtil::ReadLong(stream);
    std::vector<std::pair<int64_t, int32_t>> open(static_cast<std::size_t>(StreamUtil::ReadCount(stream, 12)));
    for (auto& [id, frame] : open) {
        id = StreamUtil::ReadLong(stream);
        frame = StreamUtil::ReadInt(stream);
    }
    insideDoors_.clear();
    moveDoors_.clear();
    if (inside.empty() && open.empty()) return;
    StreamUtil::AddFinalDeserialize([this, living = shared_from_this(), inside, open] {
        for (const int64_t id : inside) {
            // A door that no longer exists is left out. The ids were copied into the callback, as
            // the local lists are gone when it runs.
            if (std::shared_ptr<Door> door = Deref(Map).GetDoor(id)) insideDoors_.push_back(std::move(door));
        }
        for (const auto& [id, frame] : open) {
            if (std::shared_ptr<Door> door = Deref(Map).GetDoor(id)) moveDoors_.push_back({std::move(door), frame});
        }
    });
}

}  // namespace framework
