/*
 * Runs one short effect on a touch surface: Init starts it, Frame moves it by the time elapsed and
 * reports its end, and Draw paints the button picture larger and fainter with age. Init clears
 * speed and acceleration, so a caller that wants movement sets them afterwards. The surface is
 * kept as a pointer and must outlive the drawing.
 */
#include "framework/ui/view/vf_touch_effect.h"

#include "library/app/touch/surface_base.h"
#include "library/graphics/graphics.h"
#include "library/io/system/jsystem.h"
#include "library/media/seb.h"

namespace framework {

using library::Graphics;
using library::JSystem;

namespace {

constexpr int64_t LENGTH = 400, STEP_LENGTH = 50;  // ms

void Move(float& place, float& speed, float acceleration, float seconds) {
    place += speed * seconds;
    const float next = speed + acceleration * seconds;
    // A change of sign means the brake has won, so the speed stops at 0: 10 with an acceleration
    // of -40 over 0.5 s would give -10 and becomes 0.
    speed = (next < 0) == (speed < 0) ? next : 0;
}

}  // namespace

void VfTouchEffect::Init(library::SurfaceBase& surface, int32_t id, float x, float y,
                         const library::TouchComponent* component, const Arg& arg) {
    surface_ = &surface;
    id_ = id;
    x_ = x, y_ = y;
    vx_ = vy_ = ax_ = ay_ = 0;
    arg_ = arg;
    time_ = lastFrameTime_ = JSystem::CurrentTimeMillis();
    key_ = component ? component->GetKey() : 0;
}

bool VfTouchEffect::Frame() {
    if (JSystem::MillisecondsSince(time_) >= LENGTH) return true;
    const int64_t now = JSystem::CurrentTimeMillis();
    const float seconds = static_cast<float>(now - lastFrameTime_) / 1000;
    Move(x_, vx_, ax_, seconds);
    Move(y_, vy_, ay_, seconds);
    lastFrameTime_ = now;
    return false;
}

void VfTouchEffect::Draw(Graphics& g) {
    const int64_t age = JSystem::CurrentTimeMillis() - time_;
    // Steps 0 to 8 are drawn. A negative age, after the clock was set back, would make the picture
    // too strong.
    if (id_ != ID_BUTTON || age < 0 || age / STEP_LENGTH > LENGTH / STEP_LENGTH) return;
    const auto step = static_cast<int32_t>(age / STEP_LENGTH);
    library::Seb& seb = library::Deref(arg_.seb);
    const library::Rect box = seb.GetBRect(arg_.frame);
    const float scale = library::Deref(surface_).GetScaleRatio() / 100, growth = 1 + 0.02f * static_cast<float>(step);
    const library::PointF middle = box.Center();
    // Surface units are scaled to pixels, then the surface's own place and the scaled middle of
    // the picture are added. Growth is left out here, so the centre stays put while the picture
    // grows.
    const float x = scale * x_ + static_cast<float>(surface_->GetX()) + scale * arg_.scaleX * middle.X;
    const float y = scale * y_ + static_cast<float>(surface_->GetY()) + scale * arg_.scaleY * middle.Y;

    // At an age of 120 ms the step is 2, which gives a strength of 124 and a growth of 1.04; the
    // last step, 8, still has 16.
    g.SetRenderMode(Graphics::OP_ADD, 160 - 18 * step);
    g.PushMatrix(library::Matrix::Scale(growth * scale * arg_.scaleX, growth * scale * arg_.scaleY));
    const bool lies_around_origin = box.X < 0 && box.Y < 0;
    seb.DrawAnchor(g, x, y, arg_.frame, lies_around_origin ? 0 : Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    g.PopMatrix();
    g.SetRenderMode();
}

}  // namespace framework
