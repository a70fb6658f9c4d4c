/*
 * Turns the mouse, or a recording in its place, into the touch events that the canvas receives,
 * and serves the developer with captures and faster time. In Read a press becomes one finger, the
 * wheel becomes two fingers that part or close, and the right button may send SKIP_KEY or speed up
 * the clock. The steps share the place of the pressed finger and the wheel's pinch, and their
 * order matters: a press ends the pinch before its own finger goes down.
 */
#include "library/app/input/mouse_reader.h"

#include <algorithm>
#include <utility>

#include "engine/host.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/forms/form_base.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/touch/surface_base.h"
#include "library/app/touch/surface_manager_base.h"
#include "library/app/input/vm_input.h"
#include "library/io/system/jsystem.h"
#include "library/io/log.h"
#include "library/io/system/time_util.h"
#include "library/types/numbers.h"

namespace library {

namespace {

constexpr float PINCH_WIDTH = 500;                   // pixels between the two fingers at first
constexpr float PINCH_MARGIN = 200;                  // from the right side of the screen
constexpr float PINCH_STEP = 200;                    // pixels for a whole turn of the wheel
constexpr int64_t PINCH_PAUSE = 499;                 // milliseconds; later it has ended
constexpr int64_t DOUBLE_CLICK = 150;                // milliseconds
constexpr int32_t SKIP_KEY = engine::KEY_PAD_0 + 4;  // that the right button holds

std::shared_ptr<FormBase> HoldTopForm() {
    FormBase* const top = FormManagerBase::FindTopForm();
    return top ? top->shared_from_this() : nullptr;
}

// The longer it lasts, the faster the time passes. Milliseconds for a frame.
int64_t GetTimeStep(int32_t frames) {
    // Frame 25 falls under the second limit and gives 5 * 60,000 = 300,000 milliseconds; from
    // frame 160 on each frame gives three hours.
    constexpr int64_t MINUTE = 60'000;
    constexpr std::array<std::array<int64_t, 2>, 5> STEPS = {{{19, 1}, {39, 5}, {59, 10}, {79, 30}, {159, 60}}};
    for (const auto& [last, minutes] : STEPS) {
        if (frames <= last) return minutes * MINUTE;
    }
    return 180 * MINUTE;
}

}  // namespace

// What a recording says takes the place of what the mouse does.
std::optional<ActionReplay::Record> MouseReader::ReadRecord(bool& capture) {
    FormManagerBase* const forms = FormManagerBase::FindInstance();
    if (!ActionReplay::IsAtWork() || !forms || forms->IsCapturing()) return std::nullopt;
    if (ActionReplay::IsRecording() && !forms->IsPause()) ActionReplay::Push(capture);
    if (ActionReplay::IsOver()) IApplication::GetCurrentApp().Terminate();
    const std::optional<ActionReplay::Record> record = ActionReplay::Pop();
    // Where captures are enabled, the record's wish replaces the caller's, even if that turns a
    // capture off.
    if (record && ActionReplay::IsCaptureEnable()) capture = record->capture_;
    return record;
}

void MouseReader::Read(int32_t wheelMode) {
    // Taken and cleared at once, so one request gives one capture.
    bool capture = std::exchange(cpatureStart_, false);
    const std::optional<ActionReplay::Record> record = ReadRecord(capture);
    if (capture) Capture();
    // Press isn't reached in this case, so a finger that is already down stays down until the
    // shift key is let go.
    if (IApplication::IsPaintModeEnable() &&
        (VmInput::GetKey(engine::KEY_LEFT_SHIFT) || VmInput::GetKey(engine::KEY_RIGHT_SHIFT))) {
        return;  // the mouse measures the screen
    }

    const engine::Host& host = engine::GetHost();
    const engine::InputState& input = host.input.State();
    // The input counts y from the bottom, touch events from the top: on a screen 720 high, 700
    // becomes 20. The wheel counts in mode 2 only; in mode 1 KeyboardReader scrolls with it.
    State mouse = {input.mouse_x, static_cast<float>(host.screen->Height()) - input.mouse_y, input.mouse_held[0],
                   input.mouse_held[1], wheelMode == 2 ? VmInput::GetMouseWheel() : 0};
    // Recorded places also count from the bottom and are turned over too, but the recorded wheel
    // works in any mode.
    if (record) {
        mouse = {record->position_[0], static_cast<float>(host.screen->Height()) - record->position_[1],
                 record->button_[0], record->button_[1], record->wheel_};
    }
    const bool is_down = mouse.left || mouse.right;
    isReplayInput_ = record && is_down;
    Follow(mouse);
    if (is_down) canvas_.NotePointer(mouse.x, mouse.y, Canvas::InputDevices::Mouse);
    // Comes before Press, so that the surfaces have dropped the pinch's touches when ACTION_DOWN
    // arrives.
    if (is_down && onMousePinch_) EndPinch();
    Press(mouse);
    SkipTime(mouse.right);
    // A right button that hit no component leaves onMousePosition_ empty, so it has to be tested
    // by itself.
    if (!mouse.right && !onMousePosition_) Turn(mouse.wheel);
}

// A mouse that moves is in the player's hand, and shows where he looks.
void MouseReader::Follow(const State& mouse) {
    const std::array<float, 2> place = {mouse.x, mouse.y};
    // The first frame only stores the place, as there is nothing to compare it with.
    const bool has_moved = place_ && *place_ != place;
    place_ = place;
    IApplication* const application = IApplication::FindCurrentApp();
    if (!has_moved || !application) return;
    canvas_.NotePointer(mouse.x, mouse.y, Canvas::InputDevices::Mouse);
    application->SetMouseCursor(library::Point(ToInt(mouse.x), ToInt(mouse.y)));
}

void MouseReader::Press(const State& mouse) {
    const SurfaceManagerBase* const surfaces = canvas_.GetSurfaceManager();
    // The right button presses only where the surfaces have a component for it. This is asked anew
    // in each frame, so dragging it off the component counts as letting go, unless the left button
    // is held.
    const bool is_right = mouse.right && surfaces && surfaces->CheckTouchRightComponent(ToInt(mouse.x), ToInt(mouse.y));
    const bool is_pressed = mouse.left || is_right;
    const Pointers pointer = {{0, mouse.x, mouse.y}};
    if (!onMousePosition_) {
        if (!is_pressed) return;
        canvas_.AddTouchEffect(mouse.x, mouse.y);
        onMousePosition_ = {mouse.x, mouse.y};
        Send(MotionEvent::ACTION_DOWN, pointer, is_right);
    } else if (!is_pressed) {
        onMousePosition_.reset();
        // A cancelled press sends no moves and ends with ACTION_CANCEL; the mark is cleared here
        // for the next press.
        const bool is_cancelled = std::exchange(isCancelled_, false);
        Send(is_cancelled ? MotionEvent::ACTION_CANCEL : MotionEvent::ACTION_UP, pointer, is_right);
    } else if (isCancelled_) {
        return;
    } else if (ToInt(mouse.x - (*onMousePosition_)[0]) != 0 || ToInt(mouse.y - (*onMousePosition_)[1]) != 0) {
        // Stored only when a move is sent, so slow movements add up against the last place told
        // until ToInt sees a difference.
        onMousePosition_ = {mouse.x, mouse.y};
        Send(MotionEvent::ACTION_MOVE, pointer, is_right);
    }
}

void MouseReader::Send(int32_t action, Pointers pointers, bool is_right) const {
    MotionEvent event(action, std::move(pointers), true);
    event.SetRightClick(is_right);
    canvas_.OnTouchEvent(event);
}

// --- Wheel --------------------------------------------------------------------------------------------------

void MouseReader::Turn(float wheel) {
    const int64_t now = JSystem::CurrentTimeMillis();
    if (wheel == 0) {
        // The fingers stay down for a while after the last turn, so that turns in quick succession
        // make one pinch.
        if (!onMousePinch_ || JSystem::MillisecondsSince(onMousePinch_->time) <= PINCH_PAUSE) return;
        Send(MotionEvent::ACTION_POINTER_2_UP, std::exchange(onMousePinch_, std::nullopt)->Both());
        return;
    }
    if (!onMousePinch_) {
        const engine::Screen& screen = *engine::GetHost().screen;
        // On a screen 1280 wide with an application 960 wide, the first finger lands at 160 and
        // the second at 660.
        const auto x = static_cast<float>((screen.Width() - IApplication::GetCurrentApp().GetWidth()) / 2);
        const auto y = static_cast<float>(screen.Height() / 2);
        float to_x = x + PINCH_WIDTH;
        const float limit = static_cast<float>(screen.Width()) - PINCH_MARGIN;
        // With x = 0 on a screen 600 wide the limit is 400, so the second finger moves from 500 to
        // 399.
        if (to_x >= limit) to_x = limit - 1;
        onMousePinch_ = {x, to_x, y, now};
        Send(MotionEvent::ACTION_DOWN, {{0, x, y}});
        Send(MotionEvent::ACTION_POINTER_2_DOWN, onMousePinch_->Both());
    }
    // From 660, a turn of 1 moves the second finger to 860; a turn of -4 would give -140 and stops
    // at the first finger, 160.
    onMousePinch_->to_x = std::max(onMousePinch_->x, onMousePinch_->to_x + wheel * PINCH_STEP);
    onMousePinch_->time = now;
    Send(MotionEvent::ACTION_MOVE, onMousePinch_->Both());
    VmInput::UseWheel();
}

// A button ends it at once, and what it held makes room for the press.
void MouseReader::EndPinch() {
    onMousePinch_.reset();
    const SurfaceManagerBase* const surfaces = canvas_.GetSurfaceManager();
    if (!surfaces) return;
    for (const auto& surface : surfaces->GetSurfaceList()) surface->DropTouches();
}

// --- For the developer --------------------------------------------------------------------------------------

void MouseReader::Capture() {
    FormManagerBase* const forms = FormManagerBase::FindInstance();
    const SurfaceManagerBase* const surfaces = canvas_.GetSurfaceManager();
    if (!forms || !surfaces || !surfaces->GetFirstSurface()) return;
    // Done before the test below, so a request during a running capture still ends the pause.
    forms->SetPause(false);
    if (forms->IsCapturing()) return;
    const engine::Screen& screen = *engine::GetHost().screen;
    const int32_t width = screen.Width(), height = screen.Height();
    Log::Info("Screen(" + std::to_string(width) + "," + std::to_string(height) + ")");
    // Stays empty for a screen of any other size than the two below.
    std::optional<FormManagerBase::CaptureTables> tables;
    if (width == 1280 && height == 720) tables = {"1280:720,_1280_720_switch"};
    if (width == 1920 && height == 1080) tables = {"1920:1080,_1920_1080_androidLand"};
    forms->Capture(*surfaces->GetFirstSurface(), tables, nullptr, false, true);
}

int64_t MouseReader::GetSkippedTime() const { return timeSkip_ ? TimeUtil::GetTimeMillis() - timeSkip_->begin : 0; }

// Two right clicks, the second one held, make time run. Pressed at 0, released at 100 and pressed
// again at 200 milliseconds, both gaps are within DOUBLE_CLICK and timeSkip_ begins. A slower pair
// just presses SKIP_KEY.
void MouseReader::SkipTime(bool right) {
    const bool was_right = std::exchange(onMouseRight_, right);
    if (!IApplication::IsTimeSkipEnable()) return;
    const auto forget = [this] {
        timeSkip_.reset();
        onMouseRightTime1_.reset();
        onMouseRightTime2_.reset();
    };
    if (timeSkip_) {
        // The skip belongs to the form that was on top when it began. Once another one is there it
        // ends, and a button still held presses SKIP_KEY below. Frames are counted up first, so
        // the first step uses 1.
        if (timeSkip_->form.lock() == HoldTopForm()) {
            TimeUtil::SetTimeOffset(TimeUtil::TimeOffset() + GetTimeStep(++timeSkip_->frames));
        } else {
            forget();
        }
    }
    const int64_t now = JSystem::CurrentTimeMillis();
    if (right) {
        if (!was_right && !onMouseRightTime1_) {
            onMouseRightTime1_ = now;
        } else if (!was_right && onMouseRightTime2_) {
            if (now - *onMouseRightTime2_ <= DOUBLE_CLICK) {
                timeSkip_ = {0, HoldTopForm(), TimeUtil::GetTimeMillis()};
            } else {
                // Too late for a double click, and this press doesn't count as a new first click
                // either.
                forget();
            }
        }
        // Sent in each frame while the button is held, not once for a press.
        if (!timeSkip_) canvas_.OnKeyDown(SKIP_KEY, {KeyEvent::ACTION_DOWN, SKIP_KEY});
    } else if (was_right) {
        // The press that began a skip sent no key down, so its release sends no key up.
        if (!timeSkip_) canvas_.OnKeyUp(SKIP_KEY, {KeyEvent::ACTION_UP, SKIP_KEY});
        if (onMouseRightTime2_) {
            forget();
        } else if (onMouseRightTime1_) {
            if (now - *onMouseRightTime1_ <= DOUBLE_CLICK) {
                onMouseRightTime2_ = now;
            } else {
                // A long press is no click, so the next one starts afresh.
                onMouseRightTime1_.reset();
            }
        }
    }
}

}  // namespace library
