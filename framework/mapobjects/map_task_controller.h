// The tasks of somebody on the map: walking there, queueing, turning, following.
//
// A walk unfolds in two steps. When its turn comes, ID_ROUTE finds the cells and cuts them into legs
// (ID_ROUTE_GRID); each leg becomes straight moves when its own turn comes, from where the mover then stands.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "framework/world/world_task_controller.h"
#include "library/types/geometry/location.h"

namespace framework {

class MapObject;
class VfBuilding;

struct QueueInfo {
    VfBuilding* Target = nullptr;
    int32_t GroupId = 0;
    explicit operator bool() const { return Target != nullptr; }
};

class MapTaskController : public WorldTaskController {
public:
    static constexpr library::Id ID_ROUTE{20000};  // I: x, y, strict; to a building also its model, xi, yi
    static constexpr library::Id ID_QUEUE{20001};  // I: model, xi, yi, node group, node
    static constexpr library::Id ID_DIR{20002};
    static constexpr library::Id ID_ROUTE_GRID{20003};  // I: x, y of the whole walk's goal, then the leg
    static constexpr library::Id ID_ROUTE_GROUP{20004};
    static constexpr library::Id ID_TRACE{20005};

    explicit MapTaskController(MapObject& obj);

    // For the constructor of a mover: MapTaskController::Make<HumanTask>.
    using Factory = std::unique_ptr<MapTaskController> (*)(MapObject& obj);
    template <std::derived_from<MapTaskController> Class = MapTaskController>
    static std::unique_ptr<MapTaskController> Make(MapObject& obj) {
        return std::make_unique<Class>(obj);
    }

    // `strict`: to that very point; else anywhere in its cell will do. A building that is null or gone is an
    // ArgumentError.
    library::Task& AddRoute(int32_t x, int32_t y, bool strict);
    library::Task& AddRoute(const library::Point& pos, bool strict) { return AddRoute(pos.X, pos.Y, strict); }
    library::Task& AddRoute(const VfBuilding* target);  // to its nearest cell
    // Ends on a seat, perhaps after waiting in line. The node −1 is any free one.
    library::Task& AddQueue(const VfBuilding* building, int32_t group, int32_t nodeId);
    library::Task& AddDir(int32_t dir);
    // Leg `index` of `length` over the cells `route`, to one of the places `grids` in the last of them.
    library::Task& AddRouteGrid(std::span<const library::Location> route, std::span<const library::Location> grids,
                                const library::Point& goal, int32_t index, int32_t length, bool strict);
    library::Task& AddRouteGroup(const std::vector<int32_t>& groups);
    library::Task& AddTrace(const WorldObject* obj, int32_t offset);  // null: nobody any more

    using WorldTaskController::Add;
    library::Task& Add(std::shared_ptr<library::Task> add) override;  // and wakes the mover
    void Clear() override;                                            // also the mover's passage hooks

    QueueInfo SearchQueue() const;  // where its first queue task leads, unless another building stands there now
    bool SearchQueue(const VfBuilding* building, int32_t group) const;  // any of its queue tasks; −1: any group
    static library::Task* GetParentTask(library::Task* top, const library::Task& task);  // beside which it runs first

protected:
    void DoTask(library::Task& task, bool& finish) override;  // the mover is asked first

private:
    friend class MapObject;

    static void CheckBuilding(const VfBuilding* building, std::string_view argument);
    static void SetWalk(library::Task& parent, const library::Point& target, int32_t dir);
    void PlanRoute(library::Task& task);
    void AimAtBuilding(library::Task& task) const;
    std::vector<library::Location> FindRoute(const library::Task& task) const;
    void PlanLeg(const library::Task& task);
    void StartTrace(int64_t id);
    void LogTasks() const;

    MapObject& obj_;
};

}  // namespace framework
