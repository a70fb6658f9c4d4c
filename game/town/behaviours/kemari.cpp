/*
 * Moves the ball of a kemari game and works out each kick. Kick picks a receiver and sets the
 * ball's speed once; from then on Update lets it fly under gravity until the next kick or the
 * ground. The time and angle of a pass are calculated beforehand with the same speed and gravity
 * as the flight, so changes to one must be made to the other. Places, kicks and counters are kept
 * by slot, and places of absent players are freed at intervals.
 */
#include "game/town/behaviours/kemari.h"

#include <algorithm>

#include "framework/core/vf_util.h"
#include "game/data/chip_model.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/town/map/game_map.h"
#include "game/town/save_versions.h"
#include "library/io/streams/stream_util.h"
#include "library/types/geometry/dir.h"
#include "library/types/geometry/velmo_math.h"

namespace game {

namespace {

constexpr float KICK_SPEED = 5;
// The farthest a ball flies at this speed before it is back at its starting height: 5 * 5 / 0.5 =
// 50.
constexpr float KICK_REACH = KICK_SPEED * KICK_SPEED / Kemari::Ball::GRAVITY;  // pixels

bool FacesFront(int32_t dir) { return dir == library::Dir::RIGHT || dir == library::Dir::DOWN; }

}  // namespace

Kemari::Definition Kemari::GetDefinition() const { return Models({ChipModel::ID_KEMARI}); }

void Kemari::SetPhase(int32_t phase) {
    // Every change of phase starts its tick count anew, so phase_ should not be set without this
    // method.
    phase_ = phase;
    phaseFrame_ = 0;
}

void Kemari::OnResetObjects() {
    humanIds_.fill(NOBODY);
    humanKicks_.fill(0);
    mode_ = MODE_ALONE;
    SetPhase(PHASE_WAIT);
    kickCount_ = kickFrame_ = 0;
    from_ = to_ = -1;
    ball_.reset();
}

// --- Kicks --------------------------------------------------------------------------------------------------

void Kemari::Kick(const Human& kicker) {
    constexpr int32_t PAST_THE_KICKER = 10;
    kickFrame_ = 0;
    // The ball must be in place before a kick, and the kicker's node must be one of the four
    // slots, as it indexes humanKicks_.
    from_ = kicker.targetNodeId_;
    depthOffset_ = FacesFront(kicker.dir_) ? PAST_THE_KICKER : -PAST_THE_KICKER;
    if (++kickCount_ > 1) ++library::At(humanKicks_, from_);  // the first only brings it into play

    const int32_t receiver = mode_ == MODE_GROUP ? ChooseReceiver(kicker) : -1;
    // With nobody to pass to, the ball goes straight up and comes back to the kicker.
    to_ = receiver == -1 ? from_ : receiver;
    if (receiver == -1) library::Deref(ball_).speed_ = {0, 0, KICK_SPEED};
    else PassTo(receiver);
}

// Rather somebody who has not had the ball yet. −1: the others have left.
int32_t Kemari::ChooseReceiver(const Human& kicker) const {
    std::array<int32_t, 4> weights{};
    for (std::size_t slot = 0; slot < weights.size(); ++slot) {
        // The kicker and empty slots stay at weight 0. If the three others have 0, 2 and 0 kicks,
        // they weigh 100, 50 and 100, so the second is half as likely as either of the rest.
        if (humanIds_[slot] != NOBODY && humanIds_[slot] != kicker.Id) weights[slot] = humanKicks_[slot] < 1 ? 100 : 50;
    }
    return framework::VfUtil::RandomChoice(weights);
}

// It comes down just before the receiver's feet.
void Kemari::PassTo(int32_t slot) {
    using library::Dir;
    using library::FastMath;
    Ball& ball = library::Deref(ball_);
    library::Point seat;
    int32_t facing = 0;
    GetBuilding().GetUsagePosition(GROUP_NODES, slot, seat, facing);
    // The landing point lies towards the side he faces: (5, 3) from the seat for RIGHT, (5, -3)
    // for UP.
    const library::Point before(facing == Dir::RIGHT || facing == Dir::UP ? 5 : -5, FacesFront(facing) ? 3 : -3);
    const library::PointF way = library::PointF(seat + before) - ball.pos_;

    // No angle carries the ball beyond its reach, so a longer way in X is cut to 50 before the
    // angle is sought.
    const float angle =
        library::VelmoMath::GetArrivalAngle(KICK_SPEED, Ball::GRAVITY, std::clamp(way.X, -KICK_REACH, KICK_REACH));
    // The angle shares the kick speed between X and height alone. Y is spread evenly over the
    // flight further down, once its length is known.
    ball.speed_ = {KICK_SPEED * FastMath::Sin(angle), 0, KICK_SPEED * FastMath::Cos(angle)};
    const int32_t ticks = GetDropKemariTime(ball.pos_.H, ball.speed_.H);
    const bool must_pass_him = way.Y > 0 && FacesFront(facing);
    // A ball that has to get past a receiver facing the front arrives in Y one tick early: 18
    // pixels in 10 ticks make 2 a tick instead of 1.8. The lower bound of 1 keeps the divisor from
    // being zero.
    ball.speed_.Y = way.Y / static_cast<float>(std::max(must_pass_him ? ticks - 1 : ticks, 1));
}

// --- The ball -----------------------------------------------------------------------------------------------

int32_t Kemari::GetDropKemariTime(float h, float vh) {
    int32_t ticks = 1;
    // Repeats the order of MoveBall, first the move and then gravity, and takes a height of 1 or
    // less as down. From the ground at speed 2 the ball climbs to 5 and is down after 9 ticks. The
    // result is at least 1.
    for (h += vh; h > 1; h += vh) {
        vh -= Ball::GRAVITY;
        ++ticks;
    }
    return ticks;
}

void Kemari::Update() {
    if (IsTimeToDropAbsent()) Check();
    if (ball_) MoveBall(*ball_);
    // Counted after the ball has moved, so a phase that begins with this tick's landing already
    // stands at 1.
    ++phaseFrame_;
}

void Kemari::MoveBall(Ball& ball) {
    constexpr int32_t TICKS_NEAR_KICKER = 5;
    ball.pos_ = ball.pos_ + ball.speed_;
    ball.speed_.H -= Ball::GRAVITY;
    if (ball.pos_.H <= 0) {
        ball.pos_.H = 0;
        // Falling at 5, the ball springs up again at 1.5 and keeps nine tenths of its speed along
        // the ground.
        ball.speed_ = ball.speed_ * library::PointF(0.9f, 0.9f, -0.3f);
        // The test lets just the first landing end the play; later bounces would otherwise restart
        // phaseFrame_ again and again.
        if (phase_ == PHASE_PLAY) SetPhase(PHASE_DOWN);
    }
    ++ball.frame_;
    // The offset lasts for five ticks after a kick and is cleared in the sixth, when the ball is
    // sorted by its own place again.
    if (++kickFrame_ > TICKS_NEAR_KICKER) depthOffset_ = 0;
}

void Kemari::Render(library::Graphics& g, framework::VfMapChip& /*mc*/, library::Point /*pos*/, int32_t /*frame*/) {
    if (!ball_) return;
    DrawBall(g, ball_->pos_, GetMap().GetDepthPosition(ball_->pos_) + static_cast<float>(depthOffset_),
             {.ball = R::Competition::Ball(),
              .ballFrame = 0,
              .shadow = R::Competition::BallShadow(),
              .shadowlessHeight = 100});
}

// --- Its save -----------------------------------------------------------------------------------------------

void Kemari::Serialize(library::OutputStream& stream) {
    using library::StreamUtil;
    WriteInts(stream, {mode_, phase_, phaseFrame_});
    for (std::size_t slot = 0; slot < humanIds_.size(); ++slot) {
        StreamUtil::WriteLong(stream, humanIds_[slot]);
        WriteInts(stream, {humanKicks_[slot]});
    }
    // Tells the reader whether a place and a speed follow. The ball's frame_ is not saved and
    // starts at 0 after loading.
    StreamUtil::WriteBoolean(stream, ball_.has_value());
    if (ball_) {
        StreamUtil::WritePointF(stream, ball_->pos_);
        StreamUtil::WritePointF(stream, ball_->speed_);
    }
    WriteInts(stream, {kickCount_, kickFrame_, from_, to_, depthOffset_});
}

void Kemari::Deserialize(library::InputStream& stream) {
    using library::StreamUtil;
    // One flag governs both the kicks beside each id and the counters at the end. Without that
    // record neither is in the stream, and the fields keep their values.
    const bool has_kicks = SaveHas(TownRecord::KemariKicks);
    ReadInts(stream, {&mode_, &phase_, &phaseFrame_});
    for (std::size_t slot = 0; slot < humanIds_.size(); ++slot) {
        humanIds_[slot] = StreamUtil::ReadLong(stream);
        if (has_kicks) ReadInts(stream, {&humanKicks_[slot]});
    }
    if (StreamUtil::ReadBoolean(stream)) {
        const library::PointF pos = StreamUtil::ReadPointF(stream);
        ball_ = Ball{.pos_ = pos, .speed_ = StreamUtil::ReadPointF(stream)};
    }
    if (has_kicks) ReadInts(stream, {&kickCount_, &kickFrame_, &from_, &to_, &depthOffset_});
}

}  // namespace game
