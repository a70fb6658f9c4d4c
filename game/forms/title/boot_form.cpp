/*
 * Runs the loading screen and the ball game on it. Init loads the pictures needed here and queues
 * the rest with the engine, whose callback sets loadFinish_. Update moves the ball one step at a
 * time; Draw only shows the state and notes when it was first called, which Update waits for
 * before it serves. The end is not taken at once: ReturnBall sees loadFinish_ when the ball next
 * meets a foot, lobs it away and starts finishFrame_, and Update changes to the title when that
 * count is full.
 */
#include "game/forms/title/boot_form.h"

#include <algorithm>
#include <cmath>

#include "framework/core/forms/form_manager.h"
#include "framework/core/screens/vf_boot_form_engine.h"
#include "framework/ui/window.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/title/boot_tasks.h"
#include "game/forms/title/title_form.h"
#include "game/resources/r.h"
#include "game/shared/draw_scopes.h"
#include "game/state/app_data.h"
#include "library/io/system/jsystem.h"
#include "library/types/geometry/velmo_math.h"
#include "library/types/graph.h"

namespace game {

using framework::VfBootFormEngine;
using framework::VfSoftLabel;
using library::Graphics;

namespace {

// Pixels, and updates.
constexpr std::array<float, 2> PLAYER_X = {-36, 36};
constexpr float FOOT_REACH = 10, FOOT_HEIGHT = 2;
constexpr float GRAVITY = 0.7f, KICK_SPEED = 6.5f;
constexpr int32_t KICK_LENGTH = 5, FAREWELL_LENGTH = 15;

constexpr int64_t SERVE_AFTER = 500;  // milliseconds

}  // namespace

bool BootForm::Init() {
    MyFormBase::Init();
    // These are loaded directly and not queued, because Draw needs them while the queue is still
    // at work.
    LoadBootPictures();
    ChangeState(STATE_LOAD);
    framework::Window::ScrollExpand = 2;

    auto& engine = GetEngine<VfBootFormEngine>();
    QueueBootTasks(engine);
    engine.SetOnLoadComplete([this] { loadFinish_ = true; });
    engine.SetAfterLoadWait(0);

    rally_ = {};
    loadFinish_ = false;
    finishFrame_ = 0;
    firstDrawTime_ = 0;
    return true;
}

bool BootForm::Finish() {
    R::Load::Dispose();
    return MyFormBase::Finish();
}

void BootForm::OnUpdateSoftLabel(framework::SoftButton& softL, framework::SoftButton& softR, framework::SoftButton&) {
    for (framework::SoftButton* const key : {&softL, &softR}) {
        if (*key == VfSoftLabel::NONE) *key = VfSoftLabel::EMPTY;
    }
}

// --- The ball -----------------------------------------------------------------------------------------------

bool BootForm::Update() {
    ++rally_.frame;
    if (!rally_.inPlay) {
        // The serve waits until the picture has been on the screen for more than half a second. A
        // firstDrawTime_ of 0 must be tested first, as it is no real time to measure from.
        const bool was_seen = firstDrawTime_ != 0 && library::JSystem::MillisecondsSince(firstDrawTime_) > SERVE_AFTER;
        if (rally_.frame >= 2 && was_seen) Serve();
        return true;
    }
    // A kick runs 1, 2, 3, 4 and back to 0, so the kicking pose is seen for four updates. 0 stays
    // 0 until Kick sets 1 again.
    for (int32_t& kick : rally_.charaFrame) kick = kick > 0 ? (kick + 1) % KICK_LENGTH : 0;

    // When the ball would reach the height of the foot within this update, the update is split
    // there. At height 5 with a fall of 6, room is 3 and until_foot 0.5: half a step brings the
    // ball to exactly 2, it is kicked, and the other half already belongs to the new flight.
    const float fall = -rally_.ballSpeed.H, room = rally_.ballPos.H - FOOT_HEIGHT;
    if (fall > 0 && room <= fall) {
        const float until_foot = room / fall;
        MoveBall(until_foot);
        ReturnBall();
        MoveBall(1 - until_foot);
    } else {
        MoveBall(1);
    }
    // ReturnBall sets 1 earlier in the same update, so the count is 2 at the end of it and reaches
    // 15 thirteen updates later. The test for equality makes the change of form happen once.
    if (finishFrame_ > 0 && ++finishFrame_ == FAREWELL_LENGTH) formMan_->ChangeCurrentForm(apdat_->frmTitle_);
    return true;
}

void BootForm::Serve() {
    // Replacing the whole struct also sets frame back to 0 and clears both kicks. The ball starts
    // at the left foot, at -36 + 10 = -26.
    rally_ = {.inPlay = true, .ballPos = {PLAYER_X[LEFT] + FOOT_REACH, 0, FOOT_HEIGHT}, .ballSpeed = {}};
    Kick(RIGHT);
    MoveBall(1);
}

void BootForm::MoveBall(float part) {
    // The place moves by the old speed before gravity changes it. Update relies on this order when
    // it works out until_foot as room / fall.
    rally_.ballPos = rally_.ballPos + rally_.ballSpeed * part;
    rally_.ballSpeed.H -= GRAVITY * part;
}

void BootForm::ReturnBall() {
    // A ball that flies left arrives at the left player, who sends it back to the right.
    const Side to = rally_.ballSpeed.X < 0 ? RIGHT : LEFT;
    Kick(to);
    if (!loadFinish_) return;
    // This replaces the speed that Kick has just set but keeps the kicking pose it started.
    rally_.ballSpeed = {to == RIGHT ? 2.0f : -2.0f, 0, 10};  // a lob, out of the picture
    // A count that is already running goes on, should the ball meet a foot again.
    finishFrame_ = std::max(finishFrame_, 1);
}

void BootForm::Kick(Side to) {
    // The farthest reach is 6.5 * 6.5 / 0.7, about 60.4. Staying a little below it leaves an angle
    // that can be solved for. From foot to foot it is 52, so the clamp does not touch a normal
    // kick.
    constexpr float REACH = KICK_SPEED * KICK_SPEED / GRAVITY * 0.999f;  // of the best angle
    const float foot = PLAYER_X[to] + (to == RIGHT ? -FOOT_REACH : FOOT_REACH);
    const float distance = std::clamp(foot - rally_.ballPos.X, -REACH, REACH);
    const float angle = library::VelmoMath::GetArrivalAngle(KICK_SPEED, GRAVITY, distance);
    // The angle is measured from the vertical, hence the sine for the way across and the cosine
    // for the way up.
    rally_.ballSpeed = {library::FastMath::Sin(angle) * KICK_SPEED, 0, library::FastMath::Cos(angle) * KICK_SPEED};
    rally_.charaFrame[to == RIGHT ? LEFT : RIGHT] = 1;
}

// --- Drawing ------------------------------------------------------------------------------------------------

void BootForm::Draw(Graphics& g) {
    if (firstDrawTime_ == 0) firstDrawTime_ = library::JSystem::CurrentTimeMillis();
    const int32_t width = view_->GetGameWidth(), height = view_->GetGameHeight();
    R::Load::Bg().DrawRepeat(g, 0, 0, width, height, 0);

    library::Seb& window = R::Load::Window();
    const library::Rect size = window.GetBRect();
    const int32_t x = width / 2 - size.Width / 2, y = height / 2 - size.Height / 2 - 5;
    window.Draw(g, x, y, 0, -1);
    {
        const library::Sprite inside = window.GetSprite(0, 1);
        // The clip cuts the rally off at the inner part of the window, so a ball that flies too
        // high vanishes behind its edge.
        const ClipScope clip(g, x + inside.X, y + inside.Y, inside.W, inside.H);
        DrawRally(g, width / 2, y + size.Height - 20);
    }
    DrawProgress(g, width / 2, y + size.Height + 4);
}

void BootForm::DrawRally(Graphics& g, float x, float y) const {
    enum : int32_t { LEFT_STANDS, LEFT_KICKS, LEFT_HOLDS, RIGHT_STANDS, RIGHT_KICKS };  // frames
    const library::PointF& ball = rally_.ballPos;
    if (rally_.inPlay) {
        const OpacityScope faint(g, library::Graph::Easing(255, 0, 50, library::ToInt(ball.H), 0));
        R::Load::BallShadow().Draw(g, x + ball.X, y + ball.Y, 0, -1);
    }
    const int32_t left = !rally_.inPlay ? LEFT_HOLDS : rally_.charaFrame[LEFT] > 0 ? LEFT_KICKS : LEFT_STANDS;
    R::Load::Chara().Draw(g, x + PLAYER_X[LEFT], y, left, -1);
    R::Load::Chara().Draw(g, x + PLAYER_X[RIGHT], y, rally_.charaFrame[RIGHT] > 0 ? RIGHT_KICKS : RIGHT_STANDS, -1);
    if (rally_.inPlay) {
        // Height is taken off y because the screen counts downwards. Halving the frame shows each
        // picture of the ball for two updates.
        R::Load::Ball().Draw(g, x + ball.X, y + ball.Y - ball.H, rally_.frame / 2, -1);
    } else {
        R::Load::Ball().Draw(g, x + PLAYER_X[LEFT] + 6, y - 7, 0, -1);
    }
}

void BootForm::DrawProgress(Graphics& g, int32_t center, int32_t y) const {
    constexpr int32_t TRACK = 0, FILL = 1;  // frames
    library::Seb& bar = R::Load::Bar();
    // The bar is drawn at half size, so a quarter of its full width is half of what is seen: 200
    // wide, it shows as 100 and starts 50 left of the center.
    int32_t x = center - bar.GetBRect().Width / 4;
    const ScaleScope half(g, 0.5f);
    const LocalScope local(g, x, y);
    bar.Draw(g, x, y, TRACK, -1);
    bar.DrawRatio(g, x + 1, y + 1, GetEngine<VfBootFormEngine>().LoadingProgress(), 100, FILL);
}

}  // namespace game
