// Two residents meet in a park and teach each other. The one who asked leads; the other's stay only waits.
#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/people/group_play.h"
#include "game/people/stays/scripts.h"
#include "game/people/tasks/steps.h"
#include "game/town/behaviours/park.h"

namespace game::stays {

using library::At;

namespace {

constexpr int32_t GREETING = 10, PAUSE = 30, NEXT_LESSON = 40;  // frames; after a lesson the pause comes again

// Who has the place opposite. Null: nobody is coming.
Human* FindOpposite(const Stay& s) {
    // Each looks in the other's group: the leader, in group 0, among the guest nodes, and the
    // guest in group 0.
    const int32_t group = s.human.targetNodeGroup_ == 0 ? GroupGame::GUEST_NODES : 0;
    return static_cast<Human*>(s.building.GetStayObject(group, false));
}

// The two are places 0 and 1 of the list, so 1 - learner is the teacher. Both are looked up before
// anything is inserted, so nobody is left talking alone. Only the learner's talk carries the
// status and its gain.
void HoldLesson(const Stay& s, const Park& park, const Park::Lesson& lesson) {
    Human* const learner = FindPlayer(s, At(park.humanIds_, lesson.learner));
    Human* const teacher = FindPlayer(s, At(park.humanIds_, 1 - lesson.learner));
    if (!learner || !teacher) return;
    teacher->task_->BeginInsert();
    teacher->task_->AddTalk(*learner, true, {});
    learner->task_->BeginInsert();
    learner->task_->AddTalk(*teacher, false, std::array{lesson.status, lesson.gain});
}

void TakeLeave(Human& human, const ChipModel& park) {
    human.SubStamina(park.GetStaminaCost());
    human.interactWill_ = 0;
    steps::SetFace(human.task_->AddWait(20), FaceFlag::SmileEye);
}

// The partner's tasks are cleared before the farewell is added, or it would be cleared with them.
// The park is reset here because TidyUp leaves parks alone.
void EndMeeting(Stay& s, Park& park) {
    TakeLeave(s.human, s.model);
    Human* const partner = FindPlayer(s, park.humanIds_.back());
    if (partner && partner != &s.human && partner->task_->FirstId() == HumanTask::ID_STAY) {
        partner->ClearQueue();
        partner->task_->Clear();
        TakeLeave(*partner, s.model);
        partner->Say("またね", BALLOON_SHORT);
    }
    park.OnResetObjects();
    park.ResetWait();
}

// One lesson is taken from the front of the list in each round. With two lessons the third round
// finds it empty and ends the meeting.
End Lead(Stay& s, Park& park) {
    if (s.Frame() == GREETING) s.human.Say("こんにちは", BALLOON_SHORT);
    if (s.Frame() < NEXT_LESSON) return End::NotYet;
    s.Rewind(PAUSE);
    if (park.statusUp_.empty()) {
        EndMeeting(s, park);
        return End::Now;
    }
    HoldLesson(s, park, park.statusUp_.front());
    park.statusUp_.erase(park.statusUp_.begin());
    return End::NotYet;
}

}  // namespace

// The guest's stay never ends by itself: EndMeeting clears it, or it stops when nobody is opposite
// any more.
End ParkMeeting(Stay& s) {
    Park& park = s.Behaviour<Park>();
    const bool leads = s.human.targetNodeGroup_ == 0;
    s.KeepUnmirrored();
    s.PoseAsFacing(Body::STAND_U);
    if (s.Frame() == 0 || !leads) {
        const Human* const other = FindOpposite(s);
        if (!other) {
            park.OnResetObjects();
            return End::Now;
        }
        // Asked only at frame 0, since a lesson later puts talks into both task lists.
        if (s.Frame() == 0 && other->task_->FirstId() != HumanTask::ID_STAY) return s.Hold();
    }
    if (s.Frame() >= GREETING) s.Face(FaceFlag::SmileEye);
    return leads ? Lead(s, park) : End::NotYet;
}

}  // namespace game::stays
