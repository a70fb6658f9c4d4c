// Keeping the ball in the air, alone or with up to three others. The ground's phase times these stays, not their frames.
#include "framework/core/vf_util.h"
#include "game/people/stays/scripts.h"
#include "game/town/behaviours/kemari.h"
#include "library/graphics/graphics.h"
#include "library/media/seb.h"
#include "library/types/geometry/dir.h"

namespace game::stays {

using framework::VfUtil;
using library::At;
using library::Dir;
using library::Graphics;
using library::PointF;

namespace {

constexpr int32_t BALL_AT_REST = 0;  // the object
// KickOff puts the ball in play at the same reach and height at which KemariRender draws it in the
// hands. Change one use without the other and the ball jumps as it is let go.
constexpr float HELD_BALL_HEIGHT = 12, HELD_BALL_REACH = 7, CATCHING_HEIGHT = 10;
// A group kicks six times and the next descent is caught; somebody alone is done after five.
constexpr int32_t KICKS_IN_A_GROUP = 6, KICKS_ALONE = 5;
constexpr int32_t KICK_FRAMES = 5;    // for which the leg is up
// Compared for equality with the phase's frame, so it must not exceed the END of either ending, 40
// or 60, or the charge would be skipped.
constexpr int32_t BALL_IS_BACK = 20;  // frames after the game

float GetFacingSide(const Human& player) { return player.dir_ == Dir::RIGHT || player.dir_ == Dir::UP ? 1 : -1; }

// The side shifts the depth by one as well as the place, so whether the ball sorts before or
// behind the player depends on where they face.
void KemariRender(const Human& player, Graphics& g, float x, float y, float h) {
    const float side = GetFacingSide(player);
    R::Competition::Ball().Render(g, x + side * HELD_BALL_REACH, y - h - HELD_BALL_HEIGHT, g.GetDepth() + side, 0);
}

// The drawing binds the human and not the Stay, which may be a mere temporary, as in CallAway.
void PickUpBall(Stay& s) {
    s.Paint().SetRender([&human = s.human](Graphics& g, float x, float y, float h, int32_t, int32_t) {
        KemariRender(human, g, x, y, h);
    });
}

// Looks one frame ahead and ignores a rising ball. At height 2 with a speed of -3 the next height
// is -1, so it falls to 0; at height 5 it would be 2, and it does not yet.
bool FallsTo(const Kemari& ground, float height) {
    return ground.ball_ && ground.ball_->speed_.H < 0 && ground.ball_->pos_.H + ground.ball_->speed_.H <= height;
}

void KickOff(Stay& s, Kemari& ground) {
    s.Wait(10);
    if (s.Now()) s.Object(BALL_AT_REST).Show = false, PickUpBall(s);
    if (s.From(20)) s.PoseAsFacing(Body::HAND_L);
    if (!s.IsOver()) return;
    // Otherwise the held ball would go on being drawn beside the one in play.
    s.Paint().SetRender({});
    const PointF hands(GetFacingSide(s.human) * HELD_BALL_REACH, -1, HELD_BALL_HEIGHT);
    ground.ball_ = Kemari::Ball{s.human.Position + hands, {}};
    ground.SetPhase(Kemari::PHASE_PLAY);
}

// Somebody alone changes sides after every other kick.
void StepAround(Stay& s, const Kemari& ground) {
    // True on one frame of a kick, just after the leg comes down. With five kicks that means after
    // the second, by (-11, -3), and after the fourth, by (11, 3), so the player ends where they
    // began.
    if (ground.kickFrame_ != KICK_FRAMES || ground.kickCount_ % 2 != 0) return;
    const bool is_back = ground.kickCount_ == 4;
    s.human.dir_ = (s.human.dir_ + 2) % Dir::END;
    s.MoveBy(s.Mirror(is_back ? 11 : -11), is_back ? 3 : -3);
}

void PlayBall(Stay& s, Kemari& ground) {
    const int32_t node = s.human.targetNodeId_;
    const bool is_alone = ground.mode_ == Kemari::MODE_ALONE;
    // Every player's stay runs this, but only the receiver may touch the ball. A negative to_
    // counts as node 0, whose player therefore has the first kick.
    const bool receives = is_alone || node == std::max(ground.to_, 0);
    const int32_t kicks = is_alone ? KICKS_ALONE : KICKS_IN_A_GROUP;
    if (node == 0 && ground.kickCount_ == 0) s.PoseAsFacing(Body::HAND_L);

    if (receives && ground.kickCount_ < kicks && FallsTo(ground, 0)) {
        ground.Kick(s.human);
        if (is_alone && ground.kickCount_ == 3 && !s.human.stayPaySatisfaction_) s.Satisfy(Fukidashi::TANOSII);
        // In a group each is satisfied at their own first kick, alone at the third.
        if (!is_alone && At(ground.humanKicks_, node) == 1) s.Satisfy();
    }
    // The last descent is met at height 10 instead of 0. The ball leaves play and is drawn in the
    // receiver's hands before the phase moves on.
    if (receives && ground.kickCount_ >= kicks && FallsTo(ground, CATCHING_HEIGHT)) {
        PickUpBall(s);
        ground.ball_.reset();
        ground.SetPhase(Kemari::PHASE_DOWN);
    } else if (ground.from_ == node) {
        if (ground.kickFrame_ < KICK_FRAMES) s.PoseAsFacing(Body::WALK_L, 3);
        if (is_alone) StepAround(s, ground);
    }
}

void PutBallBack(Stay& s, Kemari& ground) {
    s.Paint().SetRender({});
    ground.ball_.reset();  // one that was dropped
    s.building.ResetChipObjects();
}

void SayGoodbye(Human& player) {
    constexpr std::array WORDS = {Fukidashi::TANOSIKATTA, Fukidashi::MATANE, Fukidashi::FOO};  // one in ten each
    if (player.GetFukidashiId() != -1) return;
    // The tens digit decides: 17 gives 1 and the second of the words, 45 gives 4 and silence.
    // Seven in ten say nothing.
    const int32_t drawn = VfUtil::Random(100) / 10;
    if (drawn < std::ssize(WORDS)) player.SetFukidashi(At(WORDS, drawn), BALLOON_USUAL, 0);
}

// Each player's stay does this for all of them: a game of four is dear.
End PartFromGroup(Stay& s, Kemari& ground) {
    // With four players present, four stays each charge all four, sixteen charges in all. Charging
    // only one's own player here would change what a game costs.
    constexpr int32_t GOODBYE = 50, END = 60;
    const int32_t frame = ground.phaseFrame_;
    if (frame == BALL_IS_BACK) PutBallBack(s, ground);
    for (const int64_t id : ground.humanIds_) {
        // Players are looked up only on the two frames that need them, and those who have gone are
        // passed over.
        Human* const player = frame == BALL_IS_BACK || frame == GOODBYE ? FindPlayer(s, id) : nullptr;
        if (player && frame == BALL_IS_BACK) player->PayCharge(s.building, 0);
        if (player && frame == GOODBYE) SayGoodbye(*player);
    }
    if (frame < END) return End::NotYet;
    ground.OnResetObjects();
    return End::Now;
}

End CatchBreath(Stay& s, Kemari& ground) {
    constexpr int32_t END = 40;
    if (ground.phaseFrame_ == BALL_IS_BACK) {
        PutBallBack(s, ground);
        if (s.human.GetFukidashiId() == -1) s.human.SetFukidashi(Fukidashi::FOO, BALLOON_USUAL, 0);
        s.Charge();
    }
    return ground.phaseFrame_ < END ? End::NotYet : End::Now;
}

}  // namespace

End KemariGround(Stay& s) {
    Kemari& ground = s.Behaviour<Kemari>();
    const int32_t node = s.human.targetNodeId_;
    s.KeepUnmirrored();
    s.PoseAsFacing(Body::STAND_L);
    // Whoever is no longer listed at their node ends at once, before touching the ball or the
    // phase.
    if (At(ground.humanIds_, node) != s.human.Id) return End::Now;

    if (ground.phase_ == Kemari::PHASE_WAIT) {
        // Only the player at node 0 starts the game. The others wait for the phase to change, and
        // leave if that first place has been struck off.
        if (node != 0) return ground.humanIds_.front() == Kemari::NOBODY ? End::Now : End::NotYet;
        // Holding keeps the stay's frame still, so the steps of KickOff are counted from when the
        // last player has come.
        if (!HaveAllArrived(s, ground.humanIds_)) return s.Hold();
        KickOff(s, ground);
    }
    // Not an else: KickOff may have begun play in this same tick, and PlayBall may likewise end it
    // just before the next test.
    if (ground.phase_ == Kemari::PHASE_PLAY) PlayBall(s, ground);
    if (ground.phase_ != Kemari::PHASE_DOWN) return End::NotYet;
    // A render is set only while this player holds the ball, so the hands drop once PutBallBack
    // has cleared it.
    if (s.Paint().Render) s.PoseAsFacing(Body::HAND_L);
    return ground.mode_ == Kemari::MODE_ALONE ? CatchBreath(s, ground) : PartFromGroup(s, ground);
}

}  // namespace game::stays
