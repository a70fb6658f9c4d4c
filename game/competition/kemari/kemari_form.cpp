/*
 * Plays a round of kemari step by step: the scenes from the walk-in to the result, the flight of
 * the ball and the judging of presses. A press ahead of the kick is stored on the receiver and
 * settled when he meets the ball, while others are scored at once. The kickers call back in to
 * choose the next ball, launch it and count it. The kind of ball must be settled before a launch,
 * since gravity enters the aim, the flight and the forecast of the drop alike.
 */
#include "game/competition/kemari/kemari_form.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "game/competition/counters.h"
#include "game/data/event_data.h"
#include "game/forms/parts/game_view.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "library/app/canvas.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/media/text_layout.h"
#include "library/types/fast_math.h"
#include "library/types/geometry/velmo_math.h"

namespace game {

using framework::VfUtil;
using library::Canvas;
using library::PointF;

namespace {

constexpr int32_t RIVAL_TEAMS_MAX = 9;
constexpr int32_t PRESS_LOCK_STEPS = 5, COUNT_PULSE_STEPS = 6;
constexpr float LIGHT_BALL = 0.7f;  // gravity

// Points count in full up to 5, by half up to 10, then by a quarter.
int32_t Soften(int32_t points) {
    // Both cuts run one after the other: 25 becomes 15 and then 12, while 8 becomes 6 and stays
    // there.
    if (points > 5) points = (points - 5) / 2 + 5;
    return points > 10 ? (points - 10) / 2 + 10 : points;
}

}  // namespace

void KemariForm::InitGame() {
    KeepRivals(RIVAL_TEAMS_MAX);
    for (int32_t i = 0; i < std::ssize(contestants_); ++i) {
        const int32_t form = 90 + VfUtil::Random(21);
        const int32_t luck = VfUtil::Random(5) - 2;
        // Form is 90 to 110 percent, luck adds -2 to 2, and each place down the list costs 4: a
        // power of 50 at index 3 with form 100 and no luck gives 38. At least 1 is left.
        contestants_[i].power_ = std::max(library::ToInt(GetRivalPower(i, 0.7f)) * form / 100 + luck - 4 * i, 1);
    }
    // CountUp needs the lowest score first, so a copy is sorted and contestants_ keeps its order.
    targetScoreList_ = contestants_;
    std::ranges::stable_sort(targetScoreList_, {}, &Contestant::power_);
    if (!library::Config::DEBUG) return;
    for (int32_t i = 0; i < KemariObject::KICKERS; ++i)
        library::Log::Info("[" + std::to_string(i) + "] " + Describe(GetOwnEntrant(i)));
    for (std::size_t i = 0; i < contestants_.size(); ++i) {
        const Contestant& rival = contestants_[i];
        library::Log::Info("VS [" + std::to_string(i) + "] " + rival.teamName_ + "(" + std::to_string(rival.power_) +
                           "点)");
    }
}

void KemariForm::OnChangeScene(Scenes scene) {
    if (scene == Scenes::Enter) CallKickers();
    if (scene == Scenes::Result) MakeResultTable();
}

void KemariForm::CallKickers() {
    int32_t power = 0;
    for (int32_t i = 0; i < KemariObject::KICKERS; ++i) {
        power += kickers_.emplace_back(std::make_unique<KemariObject>(*this, GetOwnEntrant(i), i))->power_;
    }
    const int32_t percent = 30 + VfUtil::Random(11);
    // The average power, times 30 to 40 percent, then -1 to 1: a total of 300 at 35 percent gives
    // 50, then 17.
    kemariTargetScore_ = power / KemariObject::KICKERS * percent / 100 + VfUtil::Random(3) - 1;
    if (library::Config::DEBUG) library::Log::Info("目標スコア:" + std::to_string(GetTargetScore()));
}

void KemariForm::UpdateScene() {
    const std::vector<int32_t> touched = GameView::GetInstance().TakeTimedPresses();
    const auto is_pressed = [&](int32_t key, Side side) {
        return GetCanvas().CheckKeyPulse(key) || std::ranges::count(touched, GameView::VALUE_SELECT | side) > 0;
    };
    switch (scene_) {
    case Scenes::Enter:
        if (frame_ == 40) ChangeScene(Scenes::Ready);
        return;
    case Scenes::Ready:
        if (frame_ == 10) {
            apdat_->PlaySe(R::Sound::TAIKO);
            apdat_->PlaySe(R::Sound::ZAWAMEKI_AUDIENCE);
        }
        if (frame_ == BALL_SHOWN_FROM) apdat_->TryExecEvent(EventData::ID_KEMARI_EXPLAIN);
        if (frame_ == 80) KickOff();
        return;
    case Scenes::Fight:
        CountOnce(kickPushFrame_, PRESS_LOCK_STEPS);
        if (is_pressed(Canvas::KEY_LEFT, LEFT)) DecideKick(LEFT);
        else if (is_pressed(Canvas::KEY_RIGHT, RIGHT)) DecideKick(RIGHT);
        return;
    case Scenes::Settle:
        if (frame_ == 30) ChangeScene(Scenes::Result);
        return;
    case Scenes::Result:
        if (IsResultRead()) ReportResult(score_);
        return;
    }
}

void KemariForm::UpdateArena() {
    CountOnce(scoreFrame_, COUNT_PULSE_STEPS);
    if (CountOnce(targetScoreChange_, STRIP_SCROLL_STEPS)) ++targetScoreIndex_;
    // The ball moves before the kickers act, so MeetBall judges the height of this step and can
    // kick before the next one brings the ball down.
    if (ball_) MoveBall();
    RunObjects(kickers_);
}

// A tie goes to the player.
void KemariForm::MakeResultTable() {
    resultTable_ = {.title_ = "結果発表",
                    .records_ = {{library::TextLayout::PlainText(S::strName.Value()), true, score_}}};
    for (const Contestant& team : contestants_) resultTable_.records_.push_back({team.teamName_, false, team.power_});
    // The player's record went in first and the sort is stable, which is what puts him above
    // rivals with equal points.
    std::ranges::stable_sort(resultTable_.records_, std::greater(), &ResultTable::Record::points_);
    resultRank_ = resultTable_.GetOwnRank();
}

// --- The ball ---------------------------------------------------------------------------------------------------

float KemariForm::GetKemariGravity() const {
    // A great kick is also spared the growth: after 20 kicks an ordinary ball falls at 0.9, a hard
    // one at 1.9, this one still at 0.7.
    if (greatKick_) return LIGHT_BALL;
    return LIGHT_BALL + static_cast<float>(difficultUp_) / 100 + (kemariChallenge_ ? 1.0f : 0.0f);
}

// Plays the flight ahead in the order of MoveBall, first the move and then the pull on the speed,
// so that forecast and fall agree. From height 6 at speed 0 with gravity 1.9 the heights are 6,
// 4.1 and 0.3, which makes 3 steps. The result is at least 1; ball_ must be set.
int32_t KemariForm::GetDropKemariTime() const {
    const float gravity = GetKemariGravity();
    int32_t steps = 1;
    for (float speed = ball_->speed_.H, height = ball_->pos_.H + speed; height > FOOT_HEIGHT; ++steps) {
        speed -= gravity;
        height += speed;
    }
    return steps;
}

bool KemariForm::LaunchBall(int32_t speed, float toX) {
    const float gravity = GetKemariGravity(), distance = toX - ball_->pos_.X;
    // The farthest reach on level ground is speed squared over gravity: speed 5 at gravity 1 gets
    // 25 far, so 30 is refused. The ball is then left untouched, and the caller can try again
    // harder.
    if (gravity * std::abs(distance) > speed * speed) return false;
    const float angle = library::VelmoMath::GetArrivalAngle(speed, gravity, distance);  // from the vertical
    ball_->speed_ = {speed * library::FastMath::Sin(angle), 0, speed * library::FastMath::Cos(angle)};
    return true;
}

void KemariForm::KickOff() {
    KemariObject& first = *kickers_.front();
    ball_ = {.pos_ = REFEREE_POS + PointF(-8, 0, 20), .speed_ = {}, .to_ = &first};
    // Aimed 15 inside the first kicker, the gap that RunToBall keeps too, so he needs no run. The
    // depth speed comes after, because the launch zeroes it and decides the drop time.
    LaunchBall(10, first.pos_.X + 15);
    ball_->speed_.Y = (first.pos_.Y + 2 - ball_->pos_.Y) / GetDropKemariTime();
    first.task_.AddKick();
    ChangeScene(Scenes::Fight);
    apdat_->PlaySe(R::Sound::KEMARI1);
}

void KemariForm::MoveBall() {
    Ball& ball = *ball_;
    ++ball.frame_;
    ball.pos_ = ball.pos_ + ball.speed_;
    if (ball.pos_.H > 0) {
        ball.speed_.H -= GetKemariGravity();
        return;
    }
    const float impact = std::abs(ball.speed_.H);
    // A fifth of the impact becomes both height and upward speed: a fall at 10 restarts from 2 at
    // speed 2.
    ball.pos_.H = ball.speed_.H = impact * 0.2f;
    if (impact > 2) apdat_->PlaySe(R::Sound::KEMARI3);
    if (scene_ != Scenes::Fight) return;
    ball.to_->hasFailed_ = true;
    ChangeScene(Scenes::Settle);
}

// The longer since the last hard ball, the likelier the next; twice so once the team has done what it can.
void KemariForm::DecideBallKind(KickTimings timing) {
    // With 3 kicks since the last hard ball the chance is 30 percent below the target and 70 from
    // there on. A bad press makes it certain, a great one rules it out. score_ does not yet
    // include the kick being made.
    const int32_t usual = score_ < GetTargetScore() ? kemariChallengeWait_ * 10 : kemariChallengeWait_ * 20 + 10;
    greatKick_ = timing == KickTimings::Great;
    kemariChallenge_ = VfUtil::Random(100) < (timing == KickTimings::Bad ? 100 : usual) && !greatKick_;
    kemariChallengeWait_ = kemariChallenge_ ? 0 : kemariChallengeWait_ + 1;
}

// --- The player's beat ------------------------------------------------------------------------------------------

// A press is meant for the kick on that side that is nearest in time, to come or past.
void KemariForm::DecideKick(Side side) {
    if (!CanPress()) return;
    kickPushFrame_ = 1;
    std::vector<KemariObject*> kickers;
    KemariObject* nearest = nullptr;
    int32_t nearest_steps = 0;
    for (const auto& kicker : kickers_) {
        if (kicker->spot_.column != side) continue;
        kickers.push_back(kicker.get());
        // He kicks in the step before the ball would be lower than his foot.
        const int32_t steps =
            kicker.get() == ball_->to_ ? std::max(GetDropKemariTime() - 1, 1) : kicker->kickAfterFrame_;
        if (steps == 0 || (nearest && steps >= nearest_steps)) continue;
        nearest = kicker.get();
        nearest_steps = steps;
    }
    // Nobody on this side is about to kick or has just kicked, so a random one there is given the
    // miss.
    if (!nearest) return DoKickPoint(*kickers[VfUtil::Random(static_cast<int32_t>(kickers.size()))], KickTimings::None);

    const bool is_before = nearest == ball_->to_;
    const KickTimings timing = is_before || nearest->kickAfterPoints_
                                   ? KemariObject::GetKickTiming(nearest_steps, is_before)
                                   : KickTimings::None;
    // An early press is only stored here, and another one before the kick replaces it. One that is
    // much too early is a miss at once and leaves a stored press alone.
    if (is_before && timing != KickTimings::None) nearest->reservedKickTiming_ = timing;
    else DoKickPoint(*nearest, timing);
}

void KemariForm::DoKickPoint(KemariObject& kicker, KickTimings timing) {
    using Types = CompetitionEffect::Types;
    const PointF foot = kicker.pos_ + PointF(kicker.spot_.column == LEFT ? 5 : -5, 0);
    kicker.kickAfterTiming_ = timing;
    if (timing == KickTimings::Great) {
        ++kickGreatCount_;
        AddEffect(Types::KickGreat, foot);
    } else if (timing == KickTimings::Good) {
        ++kickGoodCount_;
        AddEffect(Types::KickGood, foot);
    } else {
        ++kickBadCount_;
        AddEffect(Types::KickMiss, foot + PointF(0, 0, 15));
    }
}

int32_t KemariForm::GetTargetScore() const {
    // With a base of 17, 6 great, 10 good and 6 bad kicks, 6 + 2 = 8 softens to 6 and 3 stays 3,
    // so the target is 20.
    return kemariTargetScore_ + Soften(kickGreatCount_ + kickGoodCount_ / 5) - Soften(kickBadCount_ / 2);
}

void KemariForm::CountUp() {
    ++score_;
    scoreFrame_ = 1;
    // One scroll at a time: a rival reached meanwhile is still found at a later count, since the
    // test is for at most the score.
    if (targetScoreChange_ != 0 || targetScoreList_.empty()) return;
    if (targetScoreIndex_ + 1 < std::ssize(targetScoreList_) && targetScoreList_[targetScoreIndex_].power_ <= score_) {
        targetScoreChange_ = 1;
        apdat_->PlaySe(R::Sound::ZAWAMEKI_AUDIENCE);
    } else if (targetScoreList_.back().power_ == score_) {
        apdat_->PlaySe(R::Sound::ZAWAMEKI_VICTORY);
    }
}

}  // namespace game
