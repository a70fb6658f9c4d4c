// The interpreter: which step runs which kind of task.
#include "game/people/tasks/human_task.h"

#include <array>

#include "game/data/monster_data.h"
#include "game/people/human.h"
#include "game/people/tasks/steps.h"

namespace game {

using library::Deref;
using library::Task;
using library::TaskController;

namespace {

// Runs one tick of a person's current task. DoTask uses the task's number as an index into STEPS
// and calls the function of that row, whose answer becomes the finish flag. This works only while
// row n holds task n, which is checked when the program is compiled. A move has no row: DoTask
// deals with it first, and by returning false it leaves the other foreign numbers to the
// framework. Steps set the pose of the tick through Paint and SetFace.
struct TaskStep {
    int32_t task;
    bool (*step)(Human& human, Task& task);  // true: it is done
};

// In the order of their numbers.
constexpr std::array STEPS = {
    TaskStep{HumanTask::ID_STAY, steps::Visit},
    TaskStep{HumanTask::ID_IDLE, steps::Idle},
    TaskStep{HumanTask::ID_STATE, steps::State},
    TaskStep{HumanTask::ID_FLAG_ON, steps::FlagOn},
    TaskStep{HumanTask::ID_FLAG_OFF, steps::FlagOff},
    TaskStep{HumanTask::ID_RETURN_EXIT, steps::ReturnExit},
    TaskStep{HumanTask::ID_FUKIDASHI, steps::ShowBalloon},
    TaskStep{HumanTask::ID_EVENT, steps::Event},
    TaskStep{HumanTask::ID_ATTACK_BUILD, steps::AttackBuild},
    TaskStep{HumanTask::ID_SUMMON, steps::Summon},
    TaskStep{HumanTask::ID_ATTACK, steps::Attack},
    TaskStep{HumanTask::ID_BUILD_BOMB, steps::BuildBomb},
    TaskStep{HumanTask::ID_BONFIRE_ATTACK, steps::BonfireAttack},
    TaskStep{HumanTask::ID_REPAIR, steps::Repair},
    TaskStep{HumanTask::ID_HARVEST, steps::Harvest},
    TaskStep{HumanTask::ID_CHECKIN_READY, steps::CheckInReady},
    TaskStep{HumanTask::ID_CHECKIN, steps::CheckIn},
    TaskStep{HumanTask::ID_LOOK_AROUND, steps::LookAround},
    TaskStep{HumanTask::ID_INVITE_RESULT, steps::InviteResult},
    TaskStep{HumanTask::ID_FADE_OUT, steps::FadeOut},
    TaskStep{HumanTask::ID_VEHICLE_READY, steps::VehicleReady},
    TaskStep{HumanTask::ID_RIDEON, steps::BoardVehicle},
    TaskStep{HumanTask::ID_RETURN_HOME, steps::ReturnHome},
    TaskStep{HumanTask::ID_WORK, steps::Work},
    TaskStep{HumanTask::ID_GUARD, steps::Guard},
    TaskStep{HumanTask::ID_TALK, steps::Talk},
    TaskStep{HumanTask::ID_GET_VEHICLE, steps::GetVehicle},
    TaskStep{HumanTask::ID_RIDE_ON, steps::MountVehicle},
    TaskStep{HumanTask::ID_RIDE_OFF, steps::RideOff},
};

// Compares each row with a running count, so that a swapped or doubled row stops the build instead
// of running the wrong step.
constexpr bool HasEachStep() {
    int32_t next = 0;
    for (const TaskStep& entry : STEPS)
        if (entry.task != next++) return false;
    // The loop alone would pass a table whose last row is missing: without the row for 28, next
    // ends at 28 and not at 29.
    return next == HumanTask::ID_END;
}
static_assert(HasEachStep(), "Each task needs a row in STEPS, in their order, and HumanTask::ID_END follows the last");

// A monster of half speed walks for ten ticks and rests for ten.
bool IsRestingBetweenSteps(const Human& human) {
    // The type comes first, so that only a monster's data is dereferenced. Frames 0 to 9 of each
    // 20 are the rest, 10 to 19 the walk.
    return human.type_ == Human::TYPE_MONSTER && Deref(human.GetMonster()).moveSpeed_ == 50 && human.frame_ % 20 < 10;
}

}  // namespace

Task::PaintInfo& steps::Paint(Task& task) {
    if (!task.Paint) task.Paint = std::make_unique<Task::PaintInfo>(true);
    return *task.Paint;
}

// The whole list is replaced, so a step cannot keep other arguments in Args beside the face.
void steps::SetFace(Task& task, int32_t face) { Paint(task).Args = {HumanTask::PAINT_FACE, face}; }

// The result tells whether the tick was dealt with here, finish whether the task is over. A step
// that needs more ticks gives true with finish false.
bool Human::DoTask(TaskController&, Task& task, bool& finish) {
    finish = false;
    const int32_t kind = task.Id;
    if (kind == HumanTask::ID_MOVE.Value()) {
        posture_ = Postures::Normal;
        return IsRestingBetweenSteps(*this);
    }
    // No table lookup may happen before this test, as a negative number is no index.
    if (kind < 0 || kind >= HumanTask::ID_MOVE) return false;  // the framework's
    finish = library::At(STEPS, kind).step(*this, task);
    return true;
}

}  // namespace game
