/*
 * Flies the struck ball tick by tick and lets the flag fall when it is hit. The result is settled
 * beforehand: result_ merely picks whether the ball meets the flag or the wall. Until that first
 * contact it flies straight; afterwards gravity and bounces take over until it lies still.
 */
#include "game/town/behaviours/gicchouba.h"

#include <cmath>

#include "framework/core/vf_util.h"
#include "game/data/chip_model.h"
#include "game/resources/r.h"
#include "game/town/map/game_map.h"
#include "library/io/streams/stream_util.h"

namespace game {

Gicchouba::Definition Gicchouba::GetDefinition() const { return Models({ChipModel::ID_GICCHOUBA}); }

void Gicchouba::OnResetObjects() {
    // A hidden ball is neither moved nor drawn, so its old place and speed can stay as they are.
    ballState_ = BALLSTATE_HIDE;
    hitFrame_ = 0;
    justHit_ = false;
}

void Gicchouba::Update() {
    constexpr int32_t FLAG_OBJECT = 2, FALLING_TICKS = 6;
    // Counted before the ball moves, so a hit made in this very tick still has the value 1 when
    // the flag's picture is chosen below.
    if (hitFrame_ > 0) ++hitFrame_;
    if (ballState_ == BALLSTATE_FLY) MoveBall();
    if (hitFrame_ < 1 || hitFrame_ > FALLING_TICKS) return;
    framework::ChipObject& flag = library::At(GetBuilding().Objects, FLAG_OBJECT);
    // Two ticks a picture: hitFrame_ 1 and 2 give +1, 3 and 4 give +2, 5 and 6 give +3. Later
    // ticks return above, which leaves the flag lying at +3.
    flag.Frame = flag.InitialFrame() + (hitFrame_ + 1) / 2;
}

void Gicchouba::MoveBall() {
    const library::PointF before = ballPos_;
    ballPos_ = ballPos_ + ballSpeed_;
    if (ballPos_.H < 0) {
        ballPos_.H = 0;
        ballSpeed_ = ballSpeed_ * library::PointF(0.5f, 0.5f, -0.4f);
        ++ballBound_;
        // The upward speed after the bounce decides: falling at 5 it rises again at 2 and goes on,
        // falling at 2 it would rise at 0.8 and stops instead.
        if (std::abs(ballSpeed_.H) >= 1) return;
        ballSpeed_ = {};
        ballState_ = BALLSTATE_STOP;
    } else if (ballBound_ > 0) {
        ballSpeed_.H -= GRAVITY;
    } else {
        ReboundAtTarget(before);
    }
}

// Seen from above, the field runs upwards and the flag and the wall are lines across it.
void Gicchouba::ReboundAtTarget(const library::PointF& before) {
    using framework::VfUtil;
    const library::Point target = result_ == RESULT_HIT ? FLAG_POSITION : WALL_POSITION;
    const auto line = static_cast<float>(VfUtil::GetTopView(target.X, target.Y).Y);
    const float from = VfUtil::GetTopView(before.X, before.Y).Y, to = VfUtil::GetTopView(ballPos_.X, ballPos_.Y).Y;
    // The ball travels towards smaller Y, so a larger value means that the line is still ahead.
    if (to > line) return;

    // Puts the ball on the line instead of behind it: going from 40 to 30 with the line at 34, it
    // gets 6/10 of this tick's way. The test avoids a division by zero.
    if (to != from) ballPos_ = before + ballSpeed_ * (std::abs(line - from) / std::abs(to - from));
    ballSpeed_ = {ballSpeed_.X * -0.1f, ballSpeed_.Y * -0.1f, ballSpeed_.H + 2};
    // From the next tick on this count sends MoveBall into its gravity branch.
    ++ballBound_;
    justHit_ = true;
    if (result_ == RESULT_HIT) hitFrame_ = 1;
}

void Gicchouba::Render(library::Graphics& g, framework::VfMapChip& /*mc*/, library::Point pos, int32_t /*frame*/) {
    if (ballState_ == BALLSTATE_HIDE) return;
    library::PointF ball = ballPos_;
    // The flight is reckoned as for an unturned building; turning mirrors nothing but the picture.
    if (GetBuilding().IsTurned()) ball.X = static_cast<float>(GameMap::SIZE_W) - ball.X;
    ball = ball + library::PointF(pos);
    library::Seb& set = R::Chip::GicchouBall();
    DrawBall(g, ball, GetMap().GetDepthPosition(ball),
             {.ball = set, .ballFrame = 1, .shadow = set, .shadowlessHeight = 200});
}

void Gicchouba::Serialize(library::OutputStream& stream) {
    library::StreamUtil::WritePointF(stream, ballPos_);
    library::StreamUtil::WritePointF(stream, ballSpeed_);
    WriteInts(stream, {ballFrame_, ballState_, ballBound_, result_, hitFrame_});
    library::StreamUtil::WriteBoolean(stream, justHit_);
}

void Gicchouba::Deserialize(library::InputStream& stream) {
    ballPos_ = library::StreamUtil::ReadPointF(stream);
    ballSpeed_ = library::StreamUtil::ReadPointF(stream);
    ReadInts(stream, {&ballFrame_, &ballState_, &ballBound_, &result_, &hitFrame_});
    justHit_ = library::StreamUtil::ReadBoolean(stream);
}

}  // namespace game
