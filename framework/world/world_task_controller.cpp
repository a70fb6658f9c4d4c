/*
 * Builds the tasks a world object can be given and carries them out. The Add methods pack their
 * arguments into a task's lists by position, and DoOwnTask reads them back by the same positions,
 * so both ends must change together. DoTask offers each task to the object's handler first and
 * falls back on DoOwnTask.
 */
#include "framework/world/world_task_controller.h"

#include <array>

#include "framework/world/world_object.h"

namespace framework {

using library::At;
using library::Task;

namespace {

using NoInts = std::span<const int32_t>;
using Longs = std::vector<int64_t>;

void ShowFukidashi(WorldObject& obj, const Task& task) {
    const int32_t id = task[0], length = task[1], delay = task[2];
    // Only an id of −1 together with a text shows that text; colour and style are at 3 and 4,
    // which the overload without a text does not fill.
    if (id != -1 || task.S.empty()) {
        obj.SetFukidashi(id, length, delay);
    } else {
        obj.SetFukidashi(task.S[0], length, delay, static_cast<uint32_t>(task[3].Value()),
                         static_cast<BalloonStyles>(task[4].Value()));
    }
}

}  // namespace

WorldTaskController::WorldTaskController(WorldObject& obj, DoTaskDelegate handler)
    : obj_(obj), doTask_(std::move(handler)) {}

Task& WorldTaskController::AddMove(float x, float y, float speed) {
    return Add(ID_MOVE, NoInts(), Longs(), std::array{x, y, speed});
}

Task& WorldTaskController::AddRemove() { return Add(ID_REMOVE); }

Task& WorldTaskController::AddWait(int32_t wait) { return Add(ID_WAIT, std::array{wait}); }

Task& WorldTaskController::AddFukidashi(int32_t id, int32_t length, int32_t delay) {
    return Add(ID_FUKIDASHI, std::array{id, length, delay});
}

Task& WorldTaskController::AddFukidashi(std::string text, int32_t length, int32_t delay, uint32_t color,
                                        BalloonStyles style) {
    return Add(ID_FUKIDASHI, std::array{-1, length, delay, static_cast<int32_t>(color), static_cast<int32_t>(style)},
               Longs(), std::span<const float>(), std::vector{std::move(text)});
}

void WorldTaskController::DoTask(Task& task, bool& finish) {
    if (doTask_ && doTask_(*this, task, finish)) return;
    // A handler that declined may still have written to `finish`, so its value is dropped.
    finish = false;
    DoOwnTask(task, finish);
}

void WorldTaskController::DoOwnTask(Task& task, bool& finish) {
    switch (task.Id) {
    case ID_MOVE: {  // with what is left of this tick's way: a corner costs no time
        // A speed of 4 at 50 percent gives 2; if 0.5 is already walked, 1.5 is left. With nothing
        // left, Move is not called and the task goes on.
        const float step = obj_.GetMoveSpeed() * At(task.F, 2) / 100 - obj_.MoveDistance;
        finish = step > 0 && obj_.Move(task.F[0], task.F[1], step);
        return;
    }
    // A wait of 3 ends in the run where Count is 2.
    case ID_WAIT: finish = task.Count + 1 >= task[0]; return;
    case ID_REMOVE: obj_.Dispose(); break;
    case ID_FUKIDASHI: ShowFukidashi(obj_, task); break;
    default: return;
    }
    finish = true;
}

}  // namespace framework
