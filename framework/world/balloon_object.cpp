/*
 * Draws speech balloons, either at once through the static Show overloads or as a world object
 * that waits out a delay, draws itself and destroys itself when its length has run out. All
 * constructors end in the one that takes a finished Balloon, and all Show overloads in the one
 * that takes a Balloon by reference. Updates and draws both count delay_ and frame_, so together
 * they decide when a balloon appears and ends.
 */
#include "framework/world/balloon_object.h"

#include "framework/world/world_component.h"
#include "library/app/application.h"
#include "library/app/forms/form_manager_base.h"
#include "library/types/graph.h"

namespace framework {

using library::Balloon;
using library::Deref;
using library::FormManagerBase;
using library::Graph;
using library::Graphics;
using library::IApplication;
using library::Seb;

namespace {

Balloon MakePictureBalloon(std::shared_ptr<Seb> seb, int32_t frame) {
    Balloon balloon("", Balloon::Blue);
    balloon.SetSpace(std::move(seb), frame, nullptr, 0);
    return balloon;
}

}  // namespace

// A negative delay counts by its size: -5 waits as long as 5.
BalloonObject::BalloonObject(const Balloon& balloon, int32_t length, int32_t delay, Styles style)
    : WorldObject(Flags::Update | Flags::DynamicRender),
      balloon_(balloon),
      delay_(delay < 0 ? -delay : delay),
      length_(length),
      style_(style) {}

BalloonObject::BalloonObject(int32_t length, int32_t delay, Styles style)
    : BalloonObject("", length, delay, Balloon::Blue, style) {}

BalloonObject::BalloonObject(std::string_view text, int32_t length, int32_t delay, uint32_t color, Styles style)
    : BalloonObject(Balloon(text, color), length, delay, style) {}

BalloonObject::BalloonObject(std::shared_ptr<Seb> seb, int32_t sebFrame, int32_t length, int32_t delay, Styles style)
    : BalloonObject(MakePictureBalloon(std::move(seb), sebFrame), length, delay, style) {}

int32_t BalloonObject::GetH(Styles style, int32_t frame) {
    switch (style) {
    case Styles::Up: return Graph::Easing(0, 3, 3, frame, 0);
    case Styles::Down: return -Graph::Easing(0, 3, 3, frame, 0);
    // Frames 0 to 3 give 0, 4 to 7 give 1, 8 to 11 give 0 and 12 to 15 give 1; from 16 on it rests
    // at 0.
    case Styles::Shake: return frame <= 15 ? frame / 4 % 2 : 0;
    default: return 0;
    }
}

void BalloonObject::Show(Graphics& g, int32_t x, int32_t y, int32_t h, std::string_view text, uint32_t color,
                         Styles style, int32_t time) {
    Balloon balloon(text, color);
    Show(g, x, y, h, balloon, style, time);
}

void BalloonObject::Show(Graphics& g, int32_t x, int32_t y, int32_t h, std::shared_ptr<Seb> seb, int32_t sebFrame,
                         Styles style, int32_t time) {
    Balloon balloon = MakePictureBalloon(std::move(seb), sebFrame);
    Show(g, x, y, h, balloon, style, time);
}

void BalloonObject::Show(Graphics& g, int32_t x, int32_t y, int32_t h, Balloon& balloon, Styles style, int32_t time) {
    balloon.Draw(g, static_cast<float>(x), static_cast<float>(y - h - GetH(style, time)));
}

// The first tick of a frame is counted when the frame is drawn.
void BalloonObject::OnUpdate() {
    // With three updates in one frame after the delay, the first only notes the frame number, the
    // other two age the balloon, and the draw adds the third step.
    if (delay_ > 0) --delay_;
    else if (lastAppFrame_ == IApplication::TotalFrames()) Age();
    else lastAppFrame_ = IApplication::TotalFrames();
}

void BalloonObject::OnDynamicRender(Graphics& g) {
    const WorldComponent& world = Deref(World);
    if (!world.IsPlaying) {
        if (playingOnly_) return;
        if (delay_ > 0) --delay_;
    }
    if (delay_ > 0 || world.Form() != FormManagerBase::GetInstance().GetTopForm()) return;
    const float y = Position.Y - (Position.H + static_cast<float>(GetH(style_, frame_)));
    // Off camera only the drawing is left out; Age() still runs, so an unseen balloon ends too.
    if (world.Camera.CheckHitRect(Position.X - 60, y - 30, 120, 40)) balloon_.Draw(g, Position.X, y);
    Age();
}

void BalloonObject::Age() {
    ++frame_;
    // frame_ is already raised here, so length 3 ends on the third step and length 0 on the first.
    if (length_ != -1 && frame_ >= length_) Destroy();
}

}  // namespace framework
