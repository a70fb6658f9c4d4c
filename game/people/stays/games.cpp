// Games for one, whose outcome is drawn as they begin.
#include "framework/core/vf_util.h"
#include "game/data/character.h"
#include "game/people/stays/scripts.h"
#include "game/town/behaviours/gicchouba.h"
#include "library/types/geometry/vector_3d.h"

namespace game::stays {

using framework::VfUtil;
using library::Point;
using library::PointF;
using library::Vector3D;

namespace {

// The building keeps it, so that every tick of the script sees the same.
int32_t DrawOutcome(Stay& s, std::string_view key, int32_t outcomes) {
    // Drawn in a single tick and read back in all the others. A fresh draw in each tick would
    // change the outcome in the middle of the game.
    if (s.Now()) s.building.SetParameter(key, VfUtil::Random(outcomes));
    return s.building.GetParameter(key, 0);
}

void StrikeBall(Gicchouba& field) {
    constexpr float SPEED = 8;
    // One strike in three hits.
    field.result_ = VfUtil::Random(3) == 0 ? Gicchouba::RESULT_HIT : Gicchouba::RESULT_MISS;
    Point target = Gicchouba::FLAG_POSITION;
    if (field.result_ == Gicchouba::RESULT_MISS) {
        // A miss goes to one of four points along the wall, from −1 to 2 steps of (2, 1), at a
        // height of 5 to 17.
        target = Gicchouba::WALL_POSITION + Point(2, 1) * (VfUtil::Random(4) - 1);
        target.H = 5 + VfUtil::Random(13);
    }
    const PointF way = target - Gicchouba::BALL_POSITION;
    Vector3D heading(way.X, way.Y, way.H);
    // Reduced to length 1 and then multiplied by the speed, so the ball flies equally fast to a
    // near target and to a far one.
    heading.Normalize();
    field.ballSpeed_ = PointF(heading.GetX(), heading.GetY(), heading.GetZ()) * SPEED;
    field.ballState_ = Gicchouba::BALLSTATE_FLY;
}

}  // namespace

End Archery(Stay& s) {
    enum : int32_t { BOW, MARKER, ARROW };          // objects
    // RINGS follows WIDE and is thus 4, so the draw gives 0 to 3, from the bull's eye to wide of
    // the mark.
    enum : int32_t { BULLS_EYE, WIDE = 3, RINGS };  // where it hits
    enum : int32_t { READY, DRAWS, HAS_SHOT };
    constexpr int32_t MARKER_LOOKS = 3, MARKER_CHEERS = 4, ARROW_IN_THE_MIDDLE = 10, ARROWS_IN_A_RING = 4;
    s.Pose(Body::KOYUMIYA, READY);
    const int32_t ring = DrawOutcome(s, "hit", RINGS);
    s.Wait(20);
    if (s.Now()) s.Object(BOW).Show = false, s.Charge();
    s.Play(50, Body::KOYUMIYA, DRAWS);
    if (s.Now()) {
        // Ring 1 gives 1 to 4, ring 2 gives 5 to 8 and ring 3 gives 9 to 12, so the arrow's frames
        // run from 11 to 22, with 10 for the middle. It is drawn inside Now, or the arrow would
        // jump about in every tick.
        const int32_t astray =
            ring == BULLS_EYE ? 0 : 1 + (ring - 1) * ARROWS_IN_A_RING + VfUtil::Random(ARROWS_IN_A_RING);
        s.Object(ARROW).Show = true;
        s.Object(ARROW).Frame = ARROW_IN_THE_MIDDLE + astray;
        s.Object(MARKER).Frame = MARKER_LOOKS;
    }
    s.Play(20, Body::KOYUMIYA, HAS_SHOT);

    // A bad shot is mourned for 30 frames and a good one cheered for 40, so the script lasts 120
    // or 130.
    if (ring == WIDE) {
        if (s.Now()) s.Disappoint(Fukidashi::SERVICE_BAD), s.Face(CRESTFALLEN);
        s.Play(30, Body::KOYUMIYA, HAS_SHOT);
    } else {
        if (s.Now()) s.Delight(ring == BULLS_EYE ? Human::BALLOON_NONE : Fukidashi::YATTA);
        if (s.Now() && ring == BULLS_EYE) {
            s.Face(JOYFUL);
            s.building.SetFukidashi(Point(s.Mirror(-15), 1), Fukidashi::OMIGOTO, BALLOON_USUAL, 0);
        }
        if (s.For(40)) {
            s.Pose(Body::KOYUMIYA, HAS_SHOT);
            s.Object(MARKER).Frame = MARKER_CHEERS + s.Beat(4) % 2;
        }
    }
    // Puts bow, marker and arrow back for the next archer.
    if (s.Now()) s.building.ResetChipObjects();
    return End::BySteps;
}

End GoParlour(Stay& s) {
    constexpr int32_t OPPONENT = 0;
    enum : int32_t { THINKS = 1, LIFTS_STONE, SETS_STONE, HAS_WON, HAS_LOST };  // the opponent's frames
    // The player's pictures come in two sets, 0 to 2 for a man and 5 to 7 for a woman, in the
    // order thinking, lifting, setting.
    const int32_t thinks = s.human.GetGender() == Character::GENDER_MALE ? 0 : 5, lifts = thinks + 1, sets = thinks + 2;
    const auto opponent_moves = [&] { s.Animate(10, OPPONENT, {LIFTS_STONE, SETS_STONE, THINKS}); };
    s.Pose(Body::IGO, thinks);
    const bool wins = DrawOutcome(s, "result", 2) == 1;
    s.PlayEach(10, Body::IGO, {thinks, lifts});
    if (s.Now()) s.Charge();
    s.PlayEach(10, Body::IGO, {sets, thinks});
    opponent_moves();
    s.PlayEach(10, Body::IGO, {lifts, sets, thinks, thinks});
    // Both branches take 30 frames, so the game lasts 160 whoever wins. Keep them equal if one is
    // changed.
    if (wins) {
        s.Wait(10);
        if (s.Now()) s.Object(OPPONENT).Frame = HAS_LOST, s.Face(JOYFUL), s.Delight(Fukidashi::YATTA);
        s.Play(20, Body::IGO, lifts);
        if (s.Now()) s.Face(FaceFlag::SmileEye);
    } else {
        s.Animate(10, OPPONENT, {LIFTS_STONE});
        if (s.Now()) s.Face(CRESTFALLEN | FaceFlag::Sweat), s.Disappoint();
        s.Animate(10, OPPONENT, {SETS_STONE, THINKS});
        if (s.Now()) s.Object(OPPONENT).Frame = HAS_WON;
    }
    s.Wait(20);
    return End::BySteps;
}

End MalletBall(Stay& s) {
    enum : int32_t { MALLET, BASKET };  // objects
    enum : int32_t { AIMS, SWINGS_BACK, SWINGS, STRIKES, WATCHES };
    Gicchouba& field = s.Behaviour<Gicchouba>();
    s.Pose(Body::STAND_R);
    s.Play(10, Body::STAND_L);
    if (s.Now()) s.Object(MALLET).Show = false;
    s.Play(10, Body::HAND_L);
    s.Play(10, Body::STAND_L);
    if (s.Now()) {
        // Counted from the initial frame, not the current one, so a basket left changed does not
        // move on further.
        s.Object(BASKET).Frame = s.Object(BASKET).InitialFrame() + 1;
        field.ballPos_ = Gicchouba::BALL_POSITION;
        field.ballState_ = Gicchouba::BALLSTATE_READY;
        field.ballBound_ = 0;
    }
    s.Play(20, Body::GICCHOUBA, AIMS);
    s.Play(10, Body::GICCHOUBA, SWINGS_BACK);
    s.Play(2, Body::GICCHOUBA, SWINGS);
    // Frame 62, between the swing and the strike. From here the ball has its result and its speed.
    if (s.Now()) StrikeBall(field);
    s.Play(2, Body::GICCHOUBA, STRIKES);

    // One of the two, the cheer or the charge, comes with the ball; the other later.
    const bool hits = field.result_ == Gicchouba::RESULT_HIT;
    // Not tied to a frame, because the ball's flight takes a varying time. The exchange clears the
    // flag as it is read, so the player reacts once.
    if (std::exchange(field.justHit_, false)) hits ? s.Delight(Fukidashi::YATTA) : s.Charge();
    s.Play(40, Body::GICCHOUBA, WATCHES);
    // What is still due comes at a fixed time: the satisfaction after a miss at frame 104, the
    // charge after a hit at 114.
    if (s.Now() && !hits) s.Satisfy(Fukidashi::TANOSII);
    s.Play(10, Body::GICCHOUBA, WATCHES);
    if (s.Now() && hits) s.Charge();
    s.Play(20, Body::GICCHOUBA, WATCHES);
    // Clears the field at the end, so that the next player does not find this ball and its result.
    if (s.IsOver()) field.OnResetObjects();
    return End::ByLength;
}

}  // namespace game::stays
