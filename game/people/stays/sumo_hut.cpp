// A bout of two, or practice with the hut's sparring partner. The hut's phase times these stays, not their frames.
#include "framework/core/vf_util.h"
#include "game/data/character.h"
#include "game/people/stays/scripts.h"
#include "game/town/behaviours/sumogoya.h"

namespace game::stays {

using framework::ChipObject;
using framework::VfUtil;
using library::At;

namespace {

// The visitors share one Sumogoya object, and its phase and phase frame time both of their stays.
// SumoHut checks that the visitor still holds his place, lets the one at node 0 draw the result
// and open phase 1, and hands over to a Wrestler built afresh for the tick. Bout and practice
// share the phase numbers and part by mode_: 1 is crouching in the one and practising in the
// other.
enum : int32_t { SUMO_WAITING, SUMO_CROUCHING, SUMO_PUSHING, SUMO_DECIDED };  // phases of a bout
enum : int32_t { SUMO_PRACTISING = 1, SUMO_RESTING };                         // and of practice
enum : int32_t { REFEREE, SPARRING_PARTNER };                                 // objects
enum : int32_t { CROUCHES, PUSHES, SHOVES, TUMBLES };                         // a wrestler's frames

class Wrestler {
public:
    Wrestler(Stay& stay, Sumogoya& hut) : s_(stay), hut_(hut), isFirst_(stay.human.targetNodeId_ == 0) {}

    // The one who is updated before the other has changed the phase never sees its frame 0. What each does once in a
    // phase therefore goes by what he has paid.
    End Fight() {
        // The phases are tested in turn and not as alternatives, so the one who changes the phase
        // goes on with the new one in the same tick.
        if (hut_.phase_ == SUMO_CROUCHING) Crouch();
        if (hut_.phase_ == SUMO_PUSHING) Push();
        return hut_.phase_ == SUMO_DECIDED ? Decide() : End::NotYet;
    }

    End Practise() {
        if (hut_.phase_ == SUMO_PRACTISING) Slap();
        if (hut_.phase_ != SUMO_RESTING) return End::NotYet;
        Pose(hut_.phaseFrame_ < 20 ? PUSHES : CROUCHES);
        return hut_.phaseFrame_ < 40 ? End::NotYet : End::Now;
    }

private:
    void Pose(int32_t frame) {
        const bool is_woman = s_.human.GetGender() == Character::GENDER_FEMALE;
        // The pictures lie in blocks of five, by place and then by gender: a woman at node 0 who
        // tumbles shows 10 + 5 + 3 = 18.
        s_.Pose(Body::SUMOGOYA, (isFirst_ ? 10 : 0) + (is_woman ? 5 : 0) + frame);
    }

    void Crouch() {
        constexpr int32_t REFEREE_IS_READY = 1;
        if (hut_.phaseFrame_ >= 10) Pose(CROUCHES);
        // The one at node 0 alone moves the referee and ends this phase; the other just holds his
        // pose.
        if (!isFirst_) return;
        if (hut_.phaseFrame_ >= 10) s_.Object(REFEREE).Frame = REFEREE_IS_READY;
        if (hut_.phaseFrame_ >= 30) hut_.SetPhase(SUMO_PUSHING);
    }

    void Push() {
        constexpr int32_t REFEREE_CALLS = 2;
        const int32_t frame = hut_.phaseFrame_, beat = frame / 4 % 2;
        // The charge doubles as the mark that the step forward has been made, so the two belong
        // together.
        if (!s_.human.stayPayCharge_) {
            const int32_t forward = isFirst_ ? -3 : 2;
            s_.MoveBy(s_.Mirror(forward), forward);
            s_.Charge();
        }
        // Either of them may end the push, so the bout is decided even when the one at node 0 has
        // gone.
        if (frame >= 80) return hut_.SetPhase(SUMO_DECIDED);
        if (isFirst_) s_.Object(REFEREE).Frame = REFEREE_CALLS + beat;
        Pose(PUSHES + beat);
        if (beat == 1) s_.Face(FaceFlag::Sweat);
        else s_.ClearFace();
    }

    End Decide() {
        const bool wins = s_.human.targetNodeId_ == hut_.result_;
        if (!s_.human.stayPaySatisfaction_) wins ? Win() : Lose();
        // From frame 40 no wrestling pose is set, so the standing one from SumoHut shows again and
        // only the face is changed.
        if (hut_.phaseFrame_ < 40) Pose(wins ? PUSHES : TUMBLES);
        else s_.Face(wins ? FaceFlag::SmileEye : CRESTFALLEN);
        if (hut_.phaseFrame_ < 60) return End::NotYet;
        hut_.OnResetObjects();
        return End::Now;
    }

    void Win() {
        constexpr int32_t REFEREE_NAMES_SECOND = 3, REFEREE_NAMES_FIRST = 4;
        s_.Object(REFEREE).Frame = isFirst_ ? REFEREE_NAMES_FIRST : REFEREE_NAMES_SECOND;
        s_.Face(FaceFlag::OpenMouth);
        s_.Delight(Human::BALLOON_NONE);
        Shout(Fukidashi::ORYA);
    }

    void Lose() {
        // The loser is thrown back beyond his step forward: at node 0 of an unturned hut he ends
        // -3 + 8 = 5 in x and -3 + 4 = 1 in y from where he stood.
        const int32_t back = isFirst_ ? 1 : -1;
        s_.MoveBy(s_.Mirror(8 * back), 4 * back);
        s_.Face(FaceFlag::OpenEye | FaceFlag::OpenMouth | FaceFlag::Sweat);
        s_.Disappoint(Human::BALLOON_NONE);
        Shout(Fukidashi::UWA);
    }

    // That of the one in front hangs above the referee's hat, and above the other's.
    void Shout(int32_t balloon) {
        constexpr int32_t ABOVE_BOTH = 18;
        s_.human.SetFukidashi(library::Point(0, 0, isFirst_ ? ABOVE_BOTH : 0), balloon, BALLOON_SHORT, 0);
    }

    void Slap() {
        constexpr int32_t IS_SLAPPED = 7;
        const int32_t frame = hut_.phaseFrame_;
        if (frame >= 104) {
            hut_.SetPhase(SUMO_RESTING);
            return s_.Charge();
        }
        if (frame < 10) return;
        ChipObject& partner = s_.Object(SPARRING_PARTNER);
        partner.Show = true;
        if (frame < 30) return Pose(CROUCHES);
        if (frame == 50) s_.Satisfy(Fukidashi::TANOSII);
        Pose((frame - 2) / 4 % 2 == 0 ? SHOVES : PUSHES);
        // Frames 34 to 37 show SHOVES and 38 to 41 PUSHES, so a slap lands on the first tick of
        // PUSHES, as on frame 38: 38 % 8 = 6. None begins while hariteFrame_ is still running.
        if (frame % 8 != 6 || hut_.hariteFrame_ != 0) return;
        hut_.hariteFrame_ = 1;
        partner.Frame = IS_SLAPPED;
        partner.Offset = {s_.Mirror(-1), 0};
    }

    Stay& s_;
    Sumogoya& hut_;
    const bool isFirst_;
};

}  // namespace

End SumoHut(Stay& s) {
    Sumogoya& hut = s.Behaviour<Sumogoya>();
    const int32_t node = s.human.targetNodeId_;
    s.Pose(node == 0 ? Body::STAND_L : Body::STAND_R);
    if (At(hut.humanIds_, node) != s.human.Id) return End::Now;
    if (hut.phase_ < SUMO_PUSHING && hut.humanIds_.front() == Sumogoya::NOBODY) return End::Now;  // nobody would begin

    if (node == 0 && hut.phase_ == SUMO_WAITING) {
        if (!HaveAllArrived(s, hut.humanIds_)) return s.Hold();
        hut.result_ = VfUtil::Random(2);
        hut.SetPhase(SUMO_CROUCHING);
    }
    Wrestler wrestler(s, hut);
    return hut.mode_ == Sumogoya::MODE_ALONE ? wrestler.Practise() : wrestler.Fight();
}

}  // namespace game::stays
