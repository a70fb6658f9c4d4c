// A stay in a building, and the talks of two who meet in a park.
#include <algorithm>

#include "game/data/character.h"
#include "game/people/duties.h"
#include "game/people/figure_draw.h"
#include "game/people/human.h"
#include "game/people/stays/stay.h"
#include "game/people/tasks/steps.h"
#include "game/resources/r.h"
#include "game/shared/fukidashi.h"
#include "game/shared/seb_sets.h"
#include "game/town/buildings/building.h"

namespace game {

using library::At;
using library::Deref;
using library::Task;

namespace {

// Runs stays in a building and both sides of a talk. The builders put the ints in the order of the
// enums here, and the steps read them back by those names. Visit settles an open seat on the first
// tick and then lets a Stay do the work of each tick; Talk hands each tick to Speak or Listen by
// its first int. CheckOtherStayCanceld looks at the tasks of the others in the building to see
// whether one of them has its stay under way.
struct StayArgs {
    enum : int32_t { NODE_GROUP, NODE_ID, ACTION };
};
// A speaker's task has only the first of these; STATUS and GAIN may be read for a listener alone.
struct TalkArgs {
    enum : int32_t { IS_SPEAKER, STATUS, GAIN };
};

constexpr int32_t TALK_TICKS = 50;
constexpr int32_t TALKING_FACE = FaceFlag::SmileEye | FaceFlag::OpenMouth;

void Speak(const Human& speaker, Task& task) {
    // For the last five ticks before tick 50 the speaker stands with a plain smile.
    const bool is_explaining = task.Frame < TALK_TICKS - 5;
    steps::Paint(task).SetSeb(BodySet::GetSeb(is_explaining ? R::Body::HAND_U : R::Body::STAND_U, speaker.dir_), 0);
    // The mouth changes every three ticks: shut on 0 to 2, open on 3 to 5.
    steps::SetFace(task, is_explaining && task.Frame / 3 % 2 == 1 ? TALKING_FACE : FaceFlag::SmileEye);
}

void Listen(Human& listener, Task& task) {
    constexpr int32_t LAUGHS_FROM = 15, LEARNS_AT = 25, LAUGHS_UNTIL = 35;
    const bool laughs = task.Frame >= LAUGHS_FROM && task.Frame < LAUGHS_UNTIL;
    steps::Paint(task).SetSeb(BodySet::GetSeb(R::Body::LAUGH_U, listener.dir_),
                              laughs ? (task.Frame - LAUGHS_FROM) / 3 % 2 : 0);
    steps::SetFace(task, laughs ? TALKING_FACE : FaceFlag::SmileEye);
    // One exact tick, so the gain is given once. A talk broken off before tick 25 brings nothing.
    if (task.Frame != LEARNS_AT) return;
    const Fukidashi::StatusGain gain{task[TalkArgs::STATUS], task[TalkArgs::GAIN]};
    At(Deref(listener.GetCharacter()).status_, gain.status) += gain.amount;
    listener.SetFukidashi(Fukidashi::STATUS_UP, BALLOON_USUAL, 0, gain);
}

}  // namespace

void HumanTask::AddStay(int32_t nodeGroup, int32_t nodeId, int32_t stayAction) {
    Add(ID_STAY, std::array{nodeGroup, nodeId, stayAction});
}

bool steps::Visit(Human& human, Task& task) {
    Building* const building = human.TargetBuild();
    if (!building) return true;  // it was gone before the visitor came
    if (task.Frame == 0) {
        // A −1 is replaced in the task itself, so the stay keeps its seat on later ticks even if
        // the person's target changes. The test for tick 0 prevents a second choice.
        if (task[StayArgs::NODE_GROUP] == -1) task[StayArgs::NODE_GROUP] = human.targetNodeGroup_;
        if (task[StayArgs::NODE_ID] == -1) task[StayArgs::NODE_ID] = human.targetNodeId_;
    }
    // The Stay is made anew on each tick, so it carries nothing over by itself: what must last
    // belongs in the person, the building or the task.
    return Stay(human, *building, task).Tick();
}

bool Human::CheckOtherStayCanceld() const {
    constexpr int32_t INTERVAL = 100;  // ticks
    const Building* const building = TargetBuild();
    // The queue is tested before its first task is used. Missed turns are added to hit the
    // interval in spite of them: a count of 197 with 3 missed makes 200 and passes.
    if (!building || task_->Empty() || (task_->First()->Count + CountMissedTurns()) % INTERVAL != 0) return false;
    // With nobody else there the answer is true. Another visitor counts only if the stay is its
    // current task and has gone past its first tick, missed turns included.
    return std::ranges::none_of(building->GetStayObjects(0, /*arrived=*/true),
                                [this](const framework::MapObject* other) {
                                    return other != this && other->task_->FirstId() == HumanTask::ID_STAY &&
                                           other->task_->First()->Frame + other->CountMissedTurns() > 0;
                                });
}

void HumanTask::AddTalk(const Human& partner, bool isTalk, std::span<const int32_t> statusUp) {
    // The bool becomes 1 or 0 in the first place, and the listener's status and gain follow it.
    // For a speaker statusUp must be empty, or HasValidArguments would refuse the saved task.
    std::vector<int32_t> ints{isTalk};
    ints.insert(ints.end(), statusUp.begin(), statusUp.end());
    Add(ID_TALK, ints, std::vector{partner.Id});
}

bool steps::Talk(Human& human, Task& task) {
    if (task[TalkArgs::IS_SPEAKER] == 1) Speak(human, task);
    else Listen(human, task);
    return task.Frame >= TALK_TICKS;
}

}  // namespace game
