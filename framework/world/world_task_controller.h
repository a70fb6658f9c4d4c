// The tasks that any object of the world can be given. Its own handler is asked first, and may take any of them.
#pragma once

#include <cstdint>
#include <string>

#include "framework/world/fukidashi_holder.h"
#include "library/app/tasks/task_controller.h"

namespace framework {

class WorldObject;

class WorldTaskController : public library::TaskController {
    static constexpr std::string_view OWNER = "velmo.framework.world.WorldTaskController";

public:
    static constexpr library::Id ID_MOVE{10000, OWNER, "ID_MOVE"};  // F: x, y, percent of its speed
    static constexpr library::Id ID_REMOVE{10001, OWNER, "ID_REMOVE"};
    static constexpr library::Id ID_WAIT{10002, OWNER, "ID_WAIT"};            // I: runs
    static constexpr library::Id ID_FUKIDASHI{10003, OWNER, "ID_FUKIDASHI"};  // I: kind, length, delay

    WorldTaskController(WorldObject& obj, DoTaskDelegate handler = {});

    virtual library::Task& AddMove(float x, float y, float speed);  // in a straight line
    virtual library::Task& AddRemove();
    virtual library::Task& AddWait(int32_t wait);
    virtual library::Task& AddFukidashi(int32_t id, int32_t length, int32_t delay);
    virtual library::Task& AddFukidashi(std::string text, int32_t length, int32_t delay, uint32_t color,
                                        BalloonStyles style);

protected:
    void DoTask(library::Task& task, bool& finish) override;
    void DoOwnTask(library::Task& task, bool& finish);  // those that the handler left; one that nobody knows stays

private:
    WorldObject& obj_;
    DoTaskDelegate doTask_;
};

}  // namespace framework
