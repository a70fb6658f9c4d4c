// Tasks that do one thing, most of them at once.
#include "game/people/duties.h"
#include "game/people/human.h"
#include "game/people/tasks/steps.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/seb_sets.h"
#include "game/state/app_data.h"
#include "game/town/buildings/building.h"

namespace game {

using library::At;
using library::Task;

// Holds small tasks as pairs: a builder queues a number with its arguments, and the step reads
// them back from the same places when the task's turn comes. Whatever a step changes therefore
// happens then, not at the time of queueing. Idle and LookAround wait for their ticks to pass; the
// other steps are done at their first call.
void HumanTask::AddIdle(int32_t time) { Add(ID_IDLE, std::array{time}); }

// A time of zero or less is over on the first tick.
bool steps::Idle(Human&, Task& task) { return task.Frame >= task[0]; }

void HumanTask::AddState(int32_t state) { Add(ID_STATE, std::array{state}); }

int32_t HumanTask::GetState(const Task& task) { return task[0]; }

bool steps::State(Human& human, Task& task) {
    human.ChangeState(HumanTask::GetState(task));
    return true;
}

void HumanTask::AddFlagOn(int32_t flag) { Add(ID_FLAG_ON, std::array{flag}); }

bool steps::FlagOn(Human& human, Task& task) {
    // The argument is a mask, not a bit's index, so it may set several bits at once: 5 with a mask
    // of 2 becomes 7.
    human.flag_ |= task[0].Value();
    return true;
}

void HumanTask::AddFlagOff(int32_t flag) { Add(ID_FLAG_OFF, std::array{flag}); }

bool steps::FlagOff(Human& human, Task& task) {
    // Clears just the bits of the mask: 7 with a mask of 2 becomes 5.
    human.flag_ &= ~task[0].Value();
    return true;
}

// The direction is turned now, so the queued task holds the final one and needs no building later.
void HumanTask::AddDir(int32_t dir, const Building& b) { AddDir(Human::Rotate(&b, dir)); }

// Queues this class's own number, so ShowBalloon runs it and not the framework's balloon task. The
// task is returned for the caller to adjust.
Task& HumanTask::AddFukidashi(int32_t fukidashiId, int32_t time, int32_t delay) {
    return Add(ID_FUKIDASHI, std::array{fukidashiId, time, delay});
}

bool steps::ShowBalloon(Human& human, Task& task) {
    const int32_t id = task[0], time = task[1], delay = task[2];
    human.SetFukidashi(id, time, delay);
    return true;
}

// The id goes among the longs and the text among the strings, which leaves the ints free for a
// list of any length.
void HumanTask::AddEvent(int32_t id, std::string args, const std::vector<int32_t>& argi) {
    Add(ID_EVENT, argi, std::vector<int64_t>{id}, std::span<const float>(), std::vector{std::move(args)});
}

bool steps::Event(Human& human, Task& task) {
    // Set before the event runs, or the event would find the character of an earlier one here.
    S::TalkChara = human.charaId_;
    const auto id = static_cast<int32_t>(At(task.L, 0).Value());
    AppData::GetInstance().ExecEvent(id, At(task.S, 0), {task.I.begin(), task.I.end()});
    return true;
}

void HumanTask::AddLookAround() { Add(ID_LOOK_AROUND); }

bool steps::LookAround(Human& human, Task& task) {
    constexpr int32_t GLANCE = 6, LENGTH = 27;  // ticks; the first glance is half as long
    if (human.type_ == Human::TYPE_VEHICLE) return true;
    // The added 3 shortens the first glance: ticks 0 to 2 show picture 0, 3 to 8 picture 1, 9 to
    // 14 picture 0 again.
    Paint(task).SetSeb(BodySet::GetSeb(R::Body::LOOK_U, human.dir_), (task.Frame + GLANCE / 2) / GLANCE % 2);
    return task.Frame >= LENGTH;
}

void HumanTask::AddFadeOut() { Add(ID_FADE_OUT); }

bool steps::FadeOut(Human& human, Task&) {
    human.fade_ = 1;
    return true;
}

void HumanTask::AddReturnHome() { Add(ID_RETURN_HOME); }

bool steps::ReturnHome(Human& human, Task&) {
    human.ReturnHome();
    return true;
}

void HumanTask::AddReturnExit() { Add(ID_RETURN_EXIT); }

bool steps::ReturnExit(Human& human, Task&) {
    // Someone riding sends the vehicle to the exit in their place. With no vehicle found, the
    // person leaves alone.
    Human* const cart = human.state_ == Human::STATE_RIDE ? human.GetRideVehicle() : nullptr;
    (cart ? *cart : human).ReturnExit(true);
    if (cart) cart->Say("さらば", BALLOON_USUAL);
    return true;
}

}  // namespace game
