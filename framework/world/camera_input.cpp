// What fingers and keys do to the camera.
#include <algorithm>
#include <cstdlib>

#include "framework/map/cursor.h"
#include "framework/map/vf_map.h"
#include "framework/ui/view/vf_game_view.h"
#include "framework/world/camera.h"
#include "framework/world/world_component.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/input/vm_input.h"
#include "library/io/system/jsystem.h"

namespace framework {

using library::Canvas;
using library::Div;
using library::FormManagerBase;
using library::IApplication;
using library::IComponentContainer;
using library::JSystem;
using library::Pinch;
using library::Point;
using library::PointF;
using library::Rect;
using library::SurfaceBase;
using library::ToInt;
using library::TouchEvent;
using library::VmInput;

namespace {

using Result = Camera::MoveCursorResult;

constexpr int32_t TREMBLE = 3;           // pixels of the screen that a resting finger may move
constexpr int32_t FAST_DRAG = 25;        // pixels of the world in one step
constexpr int32_t PINCH_PAUSE = 150;     // milliseconds that part one pinch from the next
constexpr int32_t EDGE = 24;             // pixels along the sides of the screen that push the view
constexpr float STICK_SPEED = 12;        // pixels of the screen in a frame
constexpr int32_t FINGER_ZOOM_MIN = 50;  // per cent; smaller cells can only be hit with a mouse

uint8_t GetHeldKeys() {
    Canvas& canvas = Canvas::GetInstance();
    const auto bit = [&](int32_t key, uint8_t direction) { return canvas.CheckKeyState(key) ? direction : 0; };
    return static_cast<uint8_t>(bit(Canvas::KEY_UP, Result::BIT_UP) | bit(Canvas::KEY_RIGHT, Result::BIT_RIGHT) |
                                bit(Canvas::KEY_DOWN, Result::BIT_DOWN) | bit(Canvas::KEY_LEFT, Result::BIT_LEFT));
}

uint8_t GetTouchedEdges(const Rect& screen) {
    const VfGameView& view = VfGameView::GetInstance();
    if (!view.IsTouch()) return 0;
    const int32_t x = view.lastTouchX, y = view.lastTouchY;
    // On a screen 600 high from 0, y 10 is up and y 590 down. A corner sets two bits, which
    // GetCursorStep turns into a diagonal step. The bits are those of the keys, so both can be
    // joined.
    return static_cast<uint8_t>(
        (y < screen.Top() + EDGE ? Result::BIT_UP : 0) | (x > screen.Right() - EDGE ? Result::BIT_RIGHT : 0) |
        (y > screen.Bottom() - EDGE ? Result::BIT_DOWN : 0) | (x < screen.Left() + EDGE ? Result::BIT_LEFT : 0));
}

// 1 at twenty frames a second; more for a frame that came late.
float GetFrameLength(int64_t elapsed) {
    const int32_t fps = FormManagerBase::GetInstance().GetTargetFps();
    const float length = static_cast<float>(Div(1000, fps)) / 50;
    // A frame is late when it takes longer than at 80 % of the target rate. At 50 a second the
    // length is 0.4 and the bound 25 milliseconds, so a frame of 50 counts 0.8.
    const int32_t late = Div(1000, fps * 80 / 100);
    // Above 999 milliseconds it was a pause and not a slow frame. The first call falls under this
    // too, as its last time is 0.
    if (late < 1 || elapsed <= late || elapsed > 999) return length;
    return length * static_cast<float>(elapsed) / static_cast<float>(late);
}

// Faster the longer it is held. Two directions together run along the streets.
Point GetCursorStep(uint8_t directions, int64_t held, float frameLength) {
    const int32_t s = ToInt(frameLength * (held <= 150 ? 3.f : held <= 1000 ? 6.f : 12.f));
    const int32_t d = ToInt(frameLength * (held <= 150 ? 4.f : held <= 1000 ? 8.f : 10.f));
    const bool up = directions & Result::BIT_UP, right = directions & Result::BIT_RIGHT;
    const bool down = directions & Result::BIT_DOWN, left = directions & Result::BIT_LEFT;
    // Two across for one down: right and up, held for 500 milliseconds at a length of 1, give (8,
    // -4). Of opposite directions, up and right win.
    if ((up || down) && (left || right)) return {right ? d : -d, up ? -(d / 2) : d / 2};
    if (up || down) return {0, up ? -s : s};
    if (left || right) return {right ? s : -s, 0};
    return {};
}

std::optional<Point> GetStickStep(int32_t zoom) {
    const auto stick = Canvas::GetInstance().GetJoystickPointer(true);
    if (!stick) return std::nullopt;
    // From pixels of the screen to those of the world: a deflection of 1 is 12 on the screen, and
    // 24 in the world at 50 %.
    return Point(ToInt((*stick)[0] * STICK_SPEED), ToInt((*stick)[1] * STICK_SPEED)) * 100 / zoom;
}

}  // namespace

// --- Fingers ------------------------------------------------------------------------------------------------

void Camera::OnTouchCamera(IComponentContainer* sender, SurfaceBase&, int32_t, int32_t type, int32_t value,
                           const TouchEvent& e) {
    auto* const world = dynamic_cast<WorldComponent*>(sender);
    if (world && world->Camera.TouchEnable) world->Camera.TouchCamera(type, value, e);
}

void Camera::TouchCamera(int32_t type, int32_t value, const TouchEvent& e) {
    // Until the finger leaves its press, drags are dropped whole: neither the handler nor the
    // cursor hears of them, and lastDragStep_ stays empty, so the touch still counts as a tap.
    if (type == TouchEvent::TYPE_GRID_DRAG && buildLock_) {
        if (!LeavesPress(e)) return;
        buildLock_ = false;
    }
    const Point place = ToWorld(e.x, e.y);
    // Only drags may use TakeDragStep, since it changes the rest that it carries on; other events
    // are just scaled. Both values are fixed before the handler runs, even if that moves the view.
    const Point step =
        type == TouchEvent::TYPE_GRID_DRAG ? TakeDragStep({e.dx, e.dy}) : Point(e.dx, e.dy) * 100 / zoom_;
    if (TouchEventHandler) {
        TouchEvent in_world = e;
        in_world.x = place.X, in_world.y = place.Y;
        in_world.dx = step.X, in_world.dy = step.Y;
        TouchEventHandler(type, value, in_world);
    }
    if (!SwipeEnable) World.SetCursor(place);

    switch (type) {
    case TouchEvent::TYPE_DOWN: Press(e, place); break;
    case TouchEvent::TYPE_UP:
        // The view is thrown against the finger's way, hence the minus: a last step of (6, 0) and
        // none in this event give a speed of (-6, 0). After a pinch touchDragCamera_ is off and
        // nothing is thrown.
        if (lastDragStep_ && touchDragCamera_) {
            touchCameraSpeed_ = step - *lastDragStep_;
            touchCameraDecimal_ = {};
        }
        touchDragCamera_ = false;
        break;
    case TouchEvent::TYPE_LEAVE:
    case TouchEvent::TYPE_CANCEL: isTouch_ = false; break;
    case TouchEvent::TYPE_CLICK: Click(place); break;
    case TouchEvent::TYPE_GRID_DRAG:
        Drag(place, step);
        lastCameraTouch_ = {e.x, e.y};
        break;
    case TouchEvent::TYPE_PINCH: Pinch(e.pinch); break;
    case TouchEvent::TYPE_ON:  // ends each frame's events. A finger that has come to rest throws nothing.
        // The step becomes zero and is not reset, because an empty one would make the touch a tap
        // again.
        if (!std::exchange(hasDragged_, false) && lastDragStep_) lastDragStep_ = Point();
        break;
    }
}

Point Camera::ToWorld(int32_t x, int32_t y) const {
    // Multiplied before it is divided, to lose less: x 300 in a viewport at 0 is 200 at 150 %, so
    // with the view at 1000 the place is 1200.
    return Point(position_ + PointF(Point(x - Viewport.X, y - Viewport.Y) * 100 / zoom_));
}

// What is too little for a pixel of the world is kept for the next step. Else the town would slip from under the
// finger, and zoomed in it would not follow a slow one at all.
Point Camera::TakeDragStep(const Point& onScreen) {
    // At 200 %, one pixel of the finger gives a way of 100, no step and a rest of 100; the next
    // gives 200, a step of 1 and no rest.
    const Point way = onScreen * 100 + dragRest_;
    const Point step = way / zoom_;
    dragRest_ = way - step * zoom_;
    return step;
}

bool Camera::LeavesPress(const TouchEvent& e) const {
    if (std::abs(e.x - buildDown_.X) > TREMBLE || std::abs(e.y - buildDown_.Y) > TREMBLE) return true;
    const VfMap* const map = World.GetMap();
    // Zoomed out, a few pixels can already lead to another cell, so that ends the press too.
    // Without a map only the distance counts.
    return map && map->GetCellLocation(PointF(ToWorld(e.x, e.y)), true) !=
                      map->GetCellLocation(PointF(ToWorld(buildDown_.X, buildDown_.Y)), true);
}

void Camera::Press(const TouchEvent& e, const Point& place) {
    if (Cursor* const cursor = World.CursorObject()) cursor->MouseDown(e);
    isTouch_ = true;
    lastCameraTouch_ = buildDown_ = {e.x, e.y};
    // The cancel set by TouchDown holds for one press and is used up here.
    buildLock_ = !std::exchange(buildLockCancel_, false);
    touchDragCamera_ = SwipeEnable;
    lastDragStep_.reset();
    dragRest_ = {};
    // A finger put down stops a view that is still coasting.
    touchCameraSpeed_ = {};
    touchBuildDrag_ = isBuildTrack_ = false;
    touchBuildDragFrame_ = 0;
    cameraMoveTrace_.clear();
    if (CursorToTouchEnable) World.SetCursor(place);
    touchCursorRevision_ = true;
}

void Camera::Drag(const Point& place, const Point& step) {
    if (Cursor* const cursor = World.CursorObject()) cursor->MouseDrag();
    EndFollow();
    if (touchDragCamera_) {
        // Squares are compared to spare the root: (20, 16) makes 656, above 625, and is fast; (15,
        // 20) makes exactly 625 and is not.
        if (step.Dot(step) > FAST_DRAG * FAST_DRAG) touchSkip_ = true;
        MoveView(-step);
    }
    if (touchBuildDrag_) {
        World.SetCursor(place);
        touchCursorRevision_ = true;
    }
    // Kept even when the step is zero or the view may not move: from here on the touch is no tap,
    // and Click ignores it.
    lastDragStep_ = step;
    hasDragged_ = true;
}

void Camera::MoveView(const Point& step) {
    const PointF position = position_ + PointF(step);
    SetPosition(position.X, position.Y);
    // SetPosition has just put the cursor in the middle, so StepCursor need not do it again.
    touchCursorRevision_ = false;
}

void Camera::Click(const Point& place) {
    if (lastDragStep_) return;
    if (ClickEnable) Canvas::GetInstance().KeyClick(Canvas::KEY_SELECT);
    else if (MoveToTouchEnable) SetTrackPoint(static_cast<float>(place.X), static_cast<float>(place.Y), 6, 0);
}

// A pinch that grows past 100 % rests there for a while, where the pictures are sharp. One that begins there does not.
void Camera::Pinch(int32_t pinch) {
    const int64_t now = JSystem::CurrentTimeMillis();
    const bool is_new = now - lastPinchTime_ > (VmInput::IsMouseWheelMove() ? 0 : PINCH_PAUSE);
    // A new pinch that starts within the rest is set to the end it is heading for, so it works at
    // once: +5 starts from 140 and gives 145, which is 105 %.
    if (is_new && pinch != 0 && pinchScaleValue_ >= 100 && pinchScaleValue_ <= 100 + PINCH_SACLE_PADDING) {
        pinchScaleValue_ = pinch < 0 ? 100 : 100 + PINCH_SACLE_PADDING;
    }
    lastPinchTime_ = now;
    // The fingers still down no longer drag the view, and lifting them throws nothing.
    touchBuildDrag_ = touchDragCamera_ = false;
    const int32_t least =
        Canvas::GetInstance().IsPlayedByFinger() ? std::max(GetZoomMin(), FINGER_ZOOM_MIN) : GetZoomMin();
    const int32_t value = std::min(std::max(pinchScaleValue_ + pinch, least), GetZoomMax() + PINCH_SACLE_PADDING);
    // Stored before SetZoom, which returns early at an unchanged zoom: the way through the rest
    // has to add up. Values of 90, 120 and 150 show as 90, 100 and 110 %.
    pinchScaleValue_ = value;
    SetZoom(value <= 100 ? value : std::max(value - PINCH_SACLE_PADDING, 100));
}

void Camera::TouchDown() {
    VfGameView::GetInstance().TouchDown(WorldComponent::TID_CAMERA());
    // The finger has been down for a while, so the next press starts without the lock and its
    // first drag counts.
    isTouch_ = buildLockCancel_ = true;
}

void Camera::TouchDragCamera(int32_t dx, int32_t dy) {
    touchDragCamera_ = true;
    EndFollow();
    // Recorded as a real drag would be, so that lifting the finger can throw the view and is not
    // taken for a tap.
    lastDragStep_ = TakeDragStep({dx, dy});
    hasDragged_ = true;
    MoveView(-*lastDragStep_);
}

// --- The cursor ---------------------------------------------------------------------------------------------

Result Camera::MoveCursor(const Rect& screen, bool keyEnable) {
    const int32_t frame = IApplication::TotalFrames();
    // A second call in the same frame moves nothing and gets the first one's result, even with
    // another `screen`.
    if (std::exchange(lastMoveCursorFrame_, frame) == frame) return lastMoveCursor_;
    const int64_t now = JSystem::CurrentTimeMillis();
    const float frame_length = GetFrameLength(now - std::exchange(lastMoveCursorTime_, now));
    const Point before = World.Cursor();

    const uint8_t keys = keyEnable ? GetHeldKeys() : 0;
    // Where a drag moves the view, a finger near a side is only dragging, so the sides count only
    // without SwipeEnable, and only while no key is held.
    const uint8_t edges = keys || SwipeEnable ? 0 : GetTouchedEdges(screen);
    const std::optional<Point> stick = keyEnable ? GetStickStep(zoom_) : std::nullopt;
    // A stick that reports anything overrides keys and sides. Without a press time the key has
    // been held for 0 milliseconds, which is the slowest speed.
    const Point step = stick.value_or(GetCursorStep(keys | edges, now - cursorPressTime_.value_or(now), frame_length));
    lastMoveCursor_ = {edges, screen};

    if (step != Point()) {
        if (!cursorPressTime_) cursorPressTime_ = now;
        if (edges && !stick) PushView(step);
        else StepCursor(step);
        touchCameraSpeed_ = {};
    } else {
        // Letting go makes the next press start slowly again.
        cursorPressTime_.reset();
        if (IsCoasting()) {
            CoastCursor();
            lastMoveCursor_.bits_ |= Result::BIT_MOVE;
            return lastMoveCursor_;
        }
    }
    // Positions are compared, not the step: a step that left the cursor in its place neither
    // counts as a move nor ends following.
    const bool has_moved = World.Cursor() != before;
    if (has_moved) EndFollow();
    const Cursor* const cursor = World.CursorObject();
    if (has_moved || (cursor && cursor->isBeginMouse_ && cursor->changeMouse_))
        lastMoveCursor_.bits_ |= Result::BIT_MOVE;
    return lastMoveCursor_;
}

// The cursor stays under the finger.
void Camera::PushView(const Point& step) {
    World.SetCursor(World.Cursor() + step);
    // The overload with a PointF, because the one with two floats would pull the cursor from the
    // finger to the middle.
    SetPosition(position_ + PointF(step));
}

void Camera::StepCursor(const Point& step) {
    // After a touch the cursor may lie anywhere in view, so the first step by key or stick starts
    // from the middle.
    if (std::exchange(touchCursorRevision_, false)) CenterCursor();
    const Point cursor = World.Cursor() + step;
    World.SetCursor(cursor.X, cursor.Y);
}

void Camera::CoastCursor() {
    // Here two thirds of the speed are kept, whatever Friction says: 9, 6, 4 and so on.
    const PointF step = Coast(touchCameraSpeed_ / 1.5f);
    if (SwipeEnable) return SetPosition(position_.X + step.X, position_.Y + step.Y);
    const Point cursor = World.Cursor() + Point(step);
    World.SetCursor(cursor.X, cursor.Y);
}

}  // namespace framework
