// Somebody who moves over the map: a person, a cart, an arrow. The game says where to, by giving tasks, and steps
// `task_` in its OnUpdate; this class knows how to get there, how to queue at a building and when a door is passed.
#pragma once

#include <cstdint>
#include <limits>
#include <memory>
#include <string>
#include <vector>

#include "framework/map/cell_core.h"
#include "framework/mapobjects/map_task_controller.h"
#include "framework/mapobjects/render_partition.h"
#include "framework/mapobjects/route_group.h"
#include "framework/mapobjects/start_places.h"
#include "framework/world/world_object.h"

namespace framework {

class Door;
class VfBuilding;
class VfMap;
class VfMapChip;

class MapObject : public WorldObject {
public:
    using QueueInfo = framework::QueueInfo;

    static inline float DEFAULT_MOVE_SPEED = 2.23f;  // pixels a tick: two across and one down

    // Without a factory it has no `task_`.
    MapObject(VfMap* map, MapTaskController::Factory taskController, Flags flag);
    ~MapObject() override;
    std::string ToString() const override;

    // --- Where it is ------------------------------------------------------------------------------------------

    library::Location GetLocation() const {
        if (!whereabouts_.core.Contains(Position)) FindCell();
        return whereabouts_.cell;
    }
    const StartPlaces::Link& StartLink() const { return startLink_; }
    VfMapChip* GetMapchip() const;  // null outside the map
    VfBuilding* GetBuilding() const;
    int32_t GetFloorHeight() const;  // with that of its seat
    float GetDepth() const override;
    library::PointF GetScreenPosition() const override;
    library::PointF GetFukidashiPosition() const override;

    // Its picture, whose rectangle lies relative to its position, cut into strips at the walls beside it.
    std::vector<RenderPartition> GetRenderPartition(library::RectF rc) const;
    std::vector<RenderPartition> GetRenderPartition(int32_t radius) const;
    std::vector<RenderPartition> GetRenderPartition(const library::Seb& seb, int32_t frame) const;

    // --- Ways -------------------------------------------------------------------------------------------------

    bool Move(float x, float y, float rapid) override;  // and faces that way
    float GetMoveSpeed() const override { return DEFAULT_MOVE_SPEED; }
    int32_t GetDirect(float vx, float vy) const final;

    std::vector<library::Location> FindCells(const library::Point& target);  // from its own on; none without a way
    // The middle of each cell from its own on, then the point. Without a way only the point.
    std::vector<library::Point> GetRoute(int32_t x, int32_t y);
    std::vector<library::Point> GetRoute(const VfMapChip& target);
    static void Smooth(std::vector<library::Point>& route);  // not for one that is walked: its legs need each cell
    float GetRouteDistance(const std::vector<library::Point>& route) const;  // pixels
    float GetRouteDistance(int32_t x, int32_t y) { return GetRouteDistance(GetRoute(x, y)); }
    library::PointF GetTargetPoint() const;  // where its tasks will have taken it
    static void GetTargetPoint(const library::Task* task, library::PointF& pos);

    // See RouteMap; these start at its cell.
    template <class Buildings, class Map = VfMap>
    auto GetNearBuildings(const Buildings& buildings, int32_t seekMax) {
        return static_cast<Map*>(this->Map)->GetNearBuildings(this, buildings, seekMax);
    }
    template <class Buildings, class Map = VfMap>
    auto GetPassableBuildings(const Buildings& buildings, int32_t seekMax) {
        return static_cast<Map*>(this->Map)->GetPassableBuildings(this, buildings, seekMax);
    }

    // OnPassageHook is called `delay` ticks after it has stepped on one of these cells.
    void AddPassageHook(const std::vector<VfMapChip*>& chips, int32_t delay, std::vector<int32_t> args);
    bool CheckMoveDoor(const Door& door) const;  // whether the moves that it has planned go through
    static bool CheckMoveDoor(const Door& door, library::PointF& pos, const library::Task* task);

    // --- Following --------------------------------------------------------------------------------------------

    // While it has no task it walks in the leader's steps, `offset` of them behind. Null: nobody's.
    void SetTrace(MapObject* trace, int32_t offset);
    void StartRecordPosition() { recordsPosition_ = true; }
    void RecordPosition();
    std::vector<MapObject*> GetTracers() const;

    // --- At a building ----------------------------------------------------------------------------------------

    // Books a seat (−1: any free one), or else a place in line, and sets out at once, before all other tasks. With
    // `forceHead` those who wait do not count.
    void StartQueue(VfBuilding* building, int32_t nodeGroup, int32_t nodeId, bool forceHead);
    void StartQueue(VfBuilding* building, int32_t nodeGroup, library::Task* queueTask, int32_t nodeId, bool forceHead);
    // It is on that seat at once. False: none is free.
    bool SetStay(VfBuilding* building, int32_t nodeGroup);
    void SetStay(VfBuilding* building, int32_t nodeGroup, int32_t nodeId);
    virtual void ClearQueue();  // gives up its seat or place
    virtual int32_t GetRequiredSeats(const VfBuilding& /*build*/, int32_t /*nodeGroup*/) const { return 1; }

    bool IsWaiting() const { return targetQueueIndex_ != -1; }
    VfBuilding* TargetBuild() const { return targetBuild_.get(); }  // where it has a seat or a place; null: nowhere
    std::vector<QueueInfo> GetQueues() const;                       // both

    VfMap* const Map;
    const std::unique_ptr<MapTaskController> task_;
    int32_t dir_ = 0;  // a Dir
    RouteGroup routeGroup_;

    // What it holds at TargetBuild(). Those who wait have a place in one order, and a slot in one of several lines:
    // the one at the building's queue nodes, or one that stands on a cell beside the building.
    int32_t targetNodeGroup_ = 0;
    int32_t targetNodeId_ = 0;               // the seat
    int32_t targetQueueIndex_ = -1;          // the place; −1: it does not wait
    int32_t targetOuterQueueLocation_ = -1;  // the line; −1: that at the nodes
    int32_t targetOuterQueueIndex_ = 0;      // the slot
    int64_t targetQueueTime_ = -1;           // since when, in milliseconds of the clock
    bool targetNodeArrived_ = false;         // it has reached the seat
    bool targetQueueArrived_ = false;        // it has reached a line

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    MapObject* GetTracer() const;  // the first who follows it; null: nobody
    int32_t GetTracersNum() const { return static_cast<int32_t>(GetTracers().size()); }
    QueueInfo GetQueue() const;  // that, or else where its next queue task leads
    QueueInfo GetQueue(const VfBuilding* target, const std::vector<int32_t>& nodeGroups) const;  // none: any group

protected:
    // Asked before the framework, for each run of a task. True: it was meant.
    virtual bool DoTask(library::TaskController& controller, library::Task& task, bool& finish);
    virtual void OnPassageHook(const std::vector<int32_t>& /*args*/) {}

    bool IsSettled() const;  // but for its tasks, its next update would change nothing here
    bool WaitOn();           // the tick of one who stands in a line where nothing has changed; false: it must look

    void OnWake(int32_t turns) override {
        if (task_ && !task_->Empty()) task_->PassFrames(turns);  // it waits in a line
    }
    void OnWorldAdded() override;
    void OnDispose() override;
    void PreUpdate() override;
    void PostUpdate() override;
    void SerializeLocal(library::OutputStream& stream) const override;
    void DeserializeLocal(library::InputStream& stream) override;

private:
    friend class MapTaskController;
    friend class StartPlaces;

    struct PassageHook {
        std::vector<library::Location> cells;
        int32_t delay;
        std::vector<int32_t> args;
        bool run = false;  // one of the cells was reached
    };
    struct OpenDoor {
        std::shared_ptr<Door> door;
        int32_t frame;  // ticks in the doorway
    };
    // Around `center` no door's circle begins, as long as the map gets no new door.
    struct DoorClearance {
        library::PointF center;
        float radius2 = 0;
        int64_t doorId = -1;
    };
    // Its cell, as it was worked out last, and where that still holds.
    struct Whereabouts {
        CellCore core;
        library::Location cell;
    };
    struct Spot {
        library::Point position;
        int32_t dir = -1;
    };
    // What it looked at when it last had to decide something in its line.
    struct LineView {
        int64_t lineChanges = -1;  // the building's
        bool isStanding = false;
        bool operator==(const LineView&) const = default;
    };

    void FindCell() const;
    void NoteStart();
    void ListAt(int32_t place);
    void LeaveRuin();
    void RunPassageHooks();
    void FollowLeader();
    bool IsFarFromDoors() const;
    void EnterDoorCircles();
    void LeaveDoorCircles();
    void NoteMoveDoors();
    void PassDoors();
    void DeserializeTarget(library::InputStream& stream);
    void DeserializeDoors(library::InputStream& stream);

    void SetTarget(VfBuilding* building, int32_t nodeGroup);
    bool HasSeat() const;
    void LeaveLine();
    void Book(VfBuilding& building, int32_t nodeGroup, int32_t nodeId, bool forceHead);
    void JoinLine(VfBuilding& building, int32_t nodeGroup);
    int32_t FindOuterLine(const VfBuilding& building);
    Spot GetSpot();
    bool IsAtCounter() const;
    void WalkToSpot(library::Task& queueTask);
    bool StepQueue(library::Task& task);
    void StepInLine(library::Task& task);
    void MoveUp(bool isStanding);
    void CloseGap();
    MapObject* FindFarWalker();
    MapObject* FindLateComer();
    void TryToGoIn();

    // Looked at in every tick.
    std::shared_ptr<VfBuilding> targetBuild_;  // it knows its visitors in turn
    LineView lineView_;
    std::vector<PassageHook> passageHooks_;
    std::weak_ptr<MapObject> trace_;
    std::vector<std::shared_ptr<Door>> insideDoors_;  // within whose circle it is
    DoorClearance doorClearance_;
    bool recordsPosition_ = false;
    mutable Whereabouts whereabouts_;
    int32_t startPlace_ = -1;  // where its last update began, in places_
    StartPlaces::Link startLink_;
    const std::shared_ptr<StartPlaces> places_;  // the map's

    int32_t traceOffset_ = 5;
    library::PointF lastPosition_;
    std::vector<library::PointF> positionRecord_;  // the newest first
    std::vector<OpenDoor> moveDoors_;              // of insideDoors_, those that it means to go through
};

}  // namespace framework
