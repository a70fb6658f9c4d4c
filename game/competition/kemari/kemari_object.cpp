/*
 * Lets each kicker run to the ball, meet it and send it on. A kick picks the next receiver,
 * launches the ball at him and queues his run and his kick, so the chain carries itself from one
 * kicker to the next. It breaks when a hard ball is missed: no new tasks are queued, and the form
 * ends the game once the ball lands. A stored press changes the chance of a miss and the kind of
 * the next ball.
 */
#include "game/competition/kemari/kemari_object.h"

#include <algorithm>
#include <array>

#include "game/competition/counters.h"
#include "game/competition/kemari/kemari_form.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "library/types/geometry/dir.h"
#include "library/types/graph.h"

namespace game {

using framework::VfUtil;
using library::At;
using library::Dir;
using library::Point;
using library::PointF;

namespace {

// The rows of this table must agree with the form: column matches its LEFT and RIGHT, and the sign
// of x matches the column, since GetOutward goes by position. row picks the entry in SPREADS.
constexpr KemariObject::Spot KEMARI_POSITIONS[KemariObject::KICKERS] = {
    {-50, -60, 0, 0, Dir::RIGHT}, {50, -60, 1, 0, Dir::DOWN}, {-70, -20, 0, 1, Dir::RIGHT},
    {70, -20, 1, 1, Dir::DOWN},   {-50, 20, 0, 2, Dir::UP},   {50, 20, 1, 2, Dir::LEFT},
};

// How far inside and outside a kicker's spot the ball may come down, by his row.
struct Spread {
    int32_t low, high;
};
constexpr Spread SPREADS[] = {{-40, 40}, {-40, 25}, {-30, 45}};

constexpr int32_t KICK_AFTER_STEPS = 20, FOLLOW_THROUGH = 5;

// The four directions are diagonals on the court: UP is right and back, RIGHT is right and
// forward, DOWN is left and forward, LEFT is left and back.
int32_t GetFacingX(int32_t dir) { return dir == Dir::UP || dir == Dir::RIGHT ? 1 : -1; }
int32_t GetFacingY(int32_t dir) { return dir == Dir::RIGHT || dir == Dir::DOWN ? 1 : -1; }
int32_t GetOutward(const CObject& kicker) { return kicker.pos_.X < 0 ? -1 : 1; }

}  // namespace

KemariObject::KemariObject(KemariForm& form, const Entrant& entrant, int32_t index)
    : CObject(entrant, {}, At(KEMARI_POSITIONS, index).dir), spot_(KEMARI_POSITIONS[index]), form_(form) {
    pos_ = Point(spot_.x, spot_.y);
    WalkInFrom(Point(-24 * GetFacingX(dir_), -12 * GetFacingY(dir_)));
}

// Before the kick, 2 steps or fewer are great, up to 6 good, up to 10 bad. Afterwards up to 3 are
// good and the rest is nothing, so a late press is never great.
KemariObject::KickTimings KemariObject::GetKickTiming(int32_t frame, bool before) {
    constexpr int32_t GREAT_TIME = 2, GOOD_TIME = 6, BAD_TIME = 10, LATE_GOOD_TIME = 3;
    if (!before) return frame <= LATE_GOOD_TIME ? KickTimings::Good : KickTimings::None;
    if (frame <= GREAT_TIME) return KickTimings::Great;
    return frame <= GOOD_TIME ? KickTimings::Good : frame <= BAD_TIME ? KickTimings::Bad : KickTimings::None;
}

// KICK_DONE is set for a swing that misses as well, so this holds for both.
bool KemariObject::HasJustKicked() const {
    return task_.FirstId() == CObjectTask::ID_KICK && (*task_.First())[CObjectTask::KICK_DONE] != 0;
}

void KemariObject::OnUpdate() {
    if (CountOnce(kickAfterFrame_, KICK_AFTER_STEPS)) kickAfterPoints_ = false;
}

bool KemariObject::DoTask(library::Task& task) {
    if (task.Id == CObjectTask::ID_KICK_MOVE) return RunToBall(task);
    return task.Id == CObjectTask::ID_KICK ? MeetBall(task) : CObject::DoTask(task);
}

// After a step to see where it goes, just fast enough to stand behind it in time.
bool KemariObject::RunToBall(const library::Task& task) {
    if (task_.GetSteps() < 2) return false;
    const Point stand(task[CObjectTask::MOVE_X] + 15 * GetOutward(*this), task[CObjectTask::MOVE_Y]);
    const float distance = (PointF(stand) - pos_).Length();
    if (distance <= 1) return true;
    // Rounded up to a whole speed, since arriving late is worse than early: 50 to go in 16 steps
    // is 3.125, plus 0.99 gives 4. The ball is kicked one step before it is down, hence the step
    // taken off.
    const int32_t speed = library::ToInt(distance / std::max(form_.GetDropKemariTime() - 1, 1) + 0.99f);
    task_.AddMove(stand.X, stand.Y, std::max(speed, 1));
    return true;
}

bool KemariObject::MeetBall(library::Task& task) {
    if (task[CObjectTask::KICK_DONE] == 0) {
        const KemariForm::Ball& ball = form_.ball_.value();
        if (form_.scene_ != KemariForm::Scenes::Fight) return true;  // he came too late
        // Only the height is tested; being near the ball is left to RunToBall. He kicks in the
        // last step in which the ball is still above his foot.
        if (ball.pos_.H + ball.speed_.H > KemariForm::FOOT_HEIGHT) return false;
        // Set before the outcome is known, so there is one swing for each task, hit or miss.
        task[CObjectTask::KICK_DONE] = 1;
        if (!Misses()) Kick();
        return false;
    }
    const int32_t steps = ++task[CObjectTask::KICK_STEPS_AFTER];
    // Once the game is over he holds the pose for 20 steps and does not walk back.
    if (form_.scene_ != KemariForm::Scenes::Fight) return steps >= KICK_AFTER_STEPS;
    if (steps == FOLLOW_THROUGH) WalkBack();
    return steps >= FOLLOW_THROUGH;
}

// Only a hard ball can be missed, and seldom before the team has reached what it is good for.
bool KemariObject::Misses() {
    form_.greatKick_ = false;
    if (!form_.kemariChallenge_) return false;
    // This is the chance to hit, not to miss. At the target it is 100 and each count beyond takes
    // off 10: 4 past it leaves 60, which a bad press halves to 30 and a good one doubles to 120.
    // At least 10 percent remains.
    int32_t chance = (form_.GetTargetScore() - form_.score_) * 10 + 100;
    if (reservedKickTiming_ == KickTimings::Bad) chance /= 2;
    if (reservedKickTiming_ == KickTimings::Good) chance *= 2;
    if (reservedKickTiming_ == KickTimings::Great) chance = 100;
    if (VfUtil::Random(100) < std::max(chance, 10)) return false;

    if (std::exchange(reservedKickTiming_, KickTimings::None) == KickTimings::Bad)
        form_.DoKickPoint(*this, KickTimings::Bad);
    form_.kemariChallenge_ = false;
    return true;
}

void KemariObject::Kick() {
    constexpr std::array SHOUTS = {"ｱﾘ!!", "ﾔｱ!!", "ｵｳ!!"};
    const KickTimings timing = std::exchange(reservedKickTiming_, KickTimings::None);
    // The kind of ball comes first, because the choice of receiver and the launch both read it.
    // DifficultUp also precedes the launch, so that the aim uses the gravity of the flight.
    form_.DecideBallKind(timing);
    KemariObject& receiver = ChooseReceiver();
    form_.ball_->from_ = this;
    form_.ball_->to_ = &receiver;
    form_.DifficultUp();

    const Point landing = Launch(receiver);
    // Drops whatever he was doing, such as walking back, so that the run and the kick come next.
    receiver.task_.Clear();
    receiver.task_.AddKickMove(landing);
    receiver.task_.AddKick();
    receiver.kickAfterFrame_ = 0;

    const bool is_hard = form_.kemariChallenge_;
    SetFukidashi(is_hard ? "あっ!!" : SHOUTS[form_.score_ % SHOUTS.size()], 10);
    for (const auto& kicker : form_.kickers_) ++kicker->kickIdleCount_;
    kickIdleCount_ = 0;
    form_.CountUp();
    AppData::GetInstance().PlaySe(is_hard ? R::Sound::KEMARI2 : R::Sound::KEMARI1);

    // Without a stored press the kick stays open for a late one; otherwise the press is scored now
    // and cannot be scored again.
    kickAfterPoints_ = timing == KickTimings::None;
    kickAfterFrame_ = 1;
    if (kickAfterPoints_) kickAfterTiming_ = KickTimings::None;
    else form_.DoKickPoint(*this, timing);
}

// Mostly across the circle, to somebody who has waited long.
KemariObject& KemariObject::ChooseReceiver() const {
    std::vector<int32_t> weights;
    for (const auto& kicker : form_.kickers_) {
        // After 3 idle kicks the weight is 100 across and 50 on the kicker's own side, where a
        // hard ball never goes. His own weight is 0, so he cannot clear the task he is in.
        const int32_t weight = kicker.get() == this ? 0 : kicker->kickIdleCount_ * 30 + 10;
        const bool is_beside = kicker->spot_.column == spot_.column;
        weights.push_back(!is_beside ? weight : form_.kemariChallenge_ ? 0 : weight / 2);
    }
    return *At(form_.kickers_, VfUtil::RandomChoice(weights));
}

// Returns where it will come down. A hard ball falls well short of its receiver or flies past him.
Point KemariObject::Launch(const KemariObject& receiver) {
    KemariForm::Ball& ball = *form_.ball_;
    const Spot& spot = receiver.spot_;
    ball.pos_ = {pos_.X + 12 * GetFacingX(dir_), pos_.Y + GetFacingY(dir_), 6};

    Spread spread = At(SPREADS, spot.row);
    // Negative offsets fall short, positive ones go past. In the back row an easy ball lands
    // within -20 to 20, a hard one at -50 to -45 or 36 to 40.
    if (!form_.kemariChallenge_) spread = {spread.low / 2, spread.high / 2};
    else if (VfUtil::Random(100) < 30) spread = {spread.low - 10, (spread.low - 10) * 90 / 100};
    else spread.low = spread.high * 90 / 100;

    for (int32_t harder = 0;; ++harder) {  // until the kick is strong enough
        const int32_t offset = spread.low + VfUtil::Random(spread.high - spread.low + 1);
        const Point landing(spot.x + offset * GetOutward(receiver), spot.y);
        const int32_t speed = form_.greatKick_ ? 15 : form_.kemariChallenge_ ? 5 : 5 + VfUtil::Random(11);
        // A refused launch draws a new landing and adds 1 to the strength, so the loop ends. A
        // hard ball starts at 5; over a distance of 100 at gravity 1.71 it needs 14.
        if (!form_.LaunchBall(speed + harder, landing.X)) continue;

        const float travel = landing.Y + GetFacingY(spot.dir) - ball.pos_.Y;
        const bool arrives_early = travel > 0 && GetFacingY(receiver.dir_) > 0;  // so that it is drawn before him
        // Needs the upward speed from LaunchBall. A travel of 40 with 21 steps left becomes 2 a
        // step when the ball is to arrive one step early.
        ball.speed_.Y = travel / std::max(form_.GetDropKemariTime() - arrives_early, 1);
        return landing;
    }
}

void KemariObject::WalkBack() {
    const int32_t percent = 20 + VfUtil::Random(100);
    const Point here(pos_);
    task_.AddMove(library::Graph::Easing(here.X, spot_.x, 100, percent, 0),
                  library::Graph::Easing(here.Y, spot_.y, 100, percent, 0), 1);
}

}  // namespace game
