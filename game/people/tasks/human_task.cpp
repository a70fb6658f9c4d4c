// The interpreter: which step runs which kind of task.
#include "game/people/tasks/human_task.h"

#include "game/data/monster_data.h"
#include "game/people/human.h"
#include "game/people/tasks/steps.h"

namespace game {

using library::Deref;
using library::Task;
using library::TaskController;

namespace {

using Step = bool (*)(Human& human, Task& task);

constexpr auto STEPS = [] {
    std::array<Step, HumanTask::ID_RIDE_OFF + 1> table{};
    table[HumanTask::ID_STAY] = steps::Visit;
    table[HumanTask::ID_IDLE] = steps::Idle;
    table[HumanTask::ID_STATE] = steps::State;
    table[HumanTask::ID_FLAG_ON] = steps::FlagOn;
    table[HumanTask::ID_FLAG_OFF] = steps::FlagOff;
    table[HumanTask::ID_RETURN_EXIT] = steps::ReturnExit;
    table[HumanTask::ID_FUKIDASHI] = steps::ShowBalloon;
    table[HumanTask::ID_EVENT] = steps::Event;
    table[HumanTask::ID_ATTACK_BUILD] = steps::AttackBuild;
    table[HumanTask::ID_SUMMON] = steps::Summon;
    table[HumanTask::ID_ATTACK] = steps::Attack;
    table[HumanTask::ID_BUILD_BOMB] = steps::BuildBomb;
    table[HumanTask::ID_BONFIRE_ATTACK] = steps::BonfireAttack;
    table[HumanTask::ID_REPAIR] = steps::Repair;
    table[HumanTask::ID_HARVEST] = steps::Harvest;
    table[HumanTask::ID_CHECKIN_READY] = steps::CheckInReady;
    table[HumanTask::ID_CHECKIN] = steps::CheckIn;
    table[HumanTask::ID_LOOK_AROUND] = steps::LookAround;
    table[HumanTask::ID_INVITE_RESULT] = steps::InviteResult;
    table[HumanTask::ID_FADE_OUT] = steps::FadeOut;
    table[HumanTask::ID_VEHICLE_READY] = steps::VehicleReady;
    table[HumanTask::ID_RIDEON] = steps::BoardVehicle;
    table[HumanTask::ID_RETURN_HOME] = steps::ReturnHome;
    table[HumanTask::ID_WORK] = steps::Work;
    table[HumanTask::ID_GUARD] = steps::Guard;
    table[HumanTask::ID_TALK] = steps::Talk;
    table[HumanTask::ID_GET_VEHICLE] = steps::GetVehicle;
    table[HumanTask::ID_RIDE_ON] = steps::MountVehicle;
    table[HumanTask::ID_RIDE_OFF] = steps::RideOff;
    return table;
}();

// A monster of half speed walks for ten ticks and rests for ten.
bool IsRestingBetweenSteps(const Human& human) {
    return human.type_ == Human::TYPE_MONSTER && Deref(human.GetMonster()).moveSpeed_ == 50 && human.frame_ % 20 < 10;
}

}  // namespace

Task::PaintInfo& steps::Paint(Task& task) {
    if (!task.Paint) task.Paint = std::make_unique<Task::PaintInfo>(true);
    return *task.Paint;
}

void steps::SetFace(Task& task, int32_t face) { Paint(task).Args = {HumanTask::PAINT_FACE, face}; }

bool Human::DoTask(TaskController&, Task& task, bool& finish) {
    finish = false;
    const int32_t kind = task.Id;
    if (kind == HumanTask::ID_MOVE.Value()) {
        posture_ = Postures::Normal;
        return IsRestingBetweenSteps(*this);
    }
    if (kind < 0 || kind >= std::ssize(STEPS)) return false;  // the framework's
    finish = STEPS[kind](*this, task);
    return true;
}

}  // namespace game
