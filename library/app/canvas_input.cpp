// What fingers, mouse and controller mean for the whole program: where their events go, which device is in use,
// when input counts for nothing, and the marks that they leave on the screen.
#include <algorithm>
#include <cmath>

#include "engine/host.h"
#include "library/app/input/action_replay.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/input/finger_reader.h"
#include "library/app/forms/form_base.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/input/game_pad.h"
#include "library/app/input/mouse_reader.h"
#include "library/app/touch/surface_base.h"
#include "library/app/touch/surface_manager_base.h"
#include "library/app/forms/ui_component.h"
#include "library/app/input/vm_input.h"
#include "library/graphics/offscreen.h"
#include "library/io/config.h"
#include "library/io/system/jsystem.h"
#include "library/media/dedazive.h"
#include "library/types/numbers.h"

namespace library {

namespace {

// Hands touch and trackball events to the surfaces, answers questions about pad buttons, triggers
// and stick, and keeps the screen cursor and the touch marks. The device in use is stored twice:
// NoteRealKey and NotePointer write lastInputDeviceWork_, and DecideKeyState copies it once to
// lastInputDevice_, which IsPointingDevice reads. Questions about pressed buttons pass through
// IsPadGuarded first, while GetJoystickAnalog, GetJoystickPressCount and GetJoystickPointer give
// the plain values. During a replay the questions about fingers are answered from the replayed
// mouse input instead of the real devices.
constexpr std::array<int32_t, 2> CONTROLLER_TABLE = {Canvas::CONTROLLER_TYPE_JOYSTICK,
                                                     Canvas::CONTROLLER_TYPE_SCREENCURSOR};

bool IsReplaying() { return ActionReplay::Mode() == ActionReplay::Modes::Play; }

}  // namespace

// --- Fingers and mouse --------------------------------------------------------------------------------------

void Canvas::OnInputUpdate() { fingers_->Read(); }

void Canvas::ClearTouchCancel() { fingers_->ClearTouchCancel(); }

bool Canvas::OnTouchEvent(const MotionEvent& event) {
    if (!surfaceManager_) return true;
    const auto& surfaces = surfaceManager_->GetSurfaceList();
    // Goes from the last surface to the first. Testing i before lowering it lets the unsigned
    // index stop at 0 and also copes with an empty list.
    for (std::size_t i = surfaces.size(); i-- > 0;) surfaces[i]->OnReceiveTouchEvent(event);
    return true;
}

bool Canvas::OnTrackballEvent(const MotionEvent& event) {
    if (!surfaceManager_) return true;
    const auto& surfaces = surfaceManager_->GetSurfaceList();
    for (std::size_t i = surfaces.size(); i-- > 0;) surfaces[i]->OnReceiveTrackballEvent(event);
    return true;
}

// A controller set to the screen cursor counts as pointing, whatever device was used last.
bool Canvas::IsPointingDevice() const {
    return lastInputDevice_ == InputDevices::Touch || lastInputDevice_ == InputDevices::Mouse || IsScreenCursor();
}

// The left and top edges belong to the view, the right and bottom ones do not: a view at x 10 with
// a width of 100 takes 10 up to just below 110. Without a first surface no point is inside.
bool Canvas::CheckInGameView(float x, float y) const {
    const SurfaceBase* const view = surfaceManager_ ? surfaceManager_->GetFirstSurface() : nullptr;
    if (!view) return false;
    const auto left = static_cast<float>(view->GetX()), top = static_cast<float>(view->GetY());
    return left <= x && x < left + static_cast<float>(view->GetWidth()) && top <= y &&
           y < top + static_cast<float>(view->GetHeight());
}

void Canvas::NoteRealKey() {
    lastInputDeviceWork_ = InputDevices::Keyboard;
    hasRealKeys_ = true;
}

// A touch clears hasRealKeys_ even when it lands outside the view. The device, however, changes
// only for a point inside the view; outside it the earlier device stays, except that Unknown
// becomes Keyboard, so that some device is settled after the first pointer event.
void Canvas::NotePointer(float x, float y, InputDevices device) {
    if (device == InputDevices::Touch) hasRealKeys_ = false;
    if (CheckInGameView(x, y)) {
        lastInputDeviceWork_ = device;
    } else if (lastInputDeviceWork_ == InputDevices::Unknown) {
        lastInputDeviceWork_ = InputDevices::Keyboard;
    }
}

bool Canvas::IsFingerTouch() const { return IsReplaying() ? mouse_->IsReplayInput() : FingerReader::IsAnyDown(); }

bool Canvas::IsAnyInput() const {
    if (IsReplaying()) return mouse_->IsReplayInput();
    return VmInput::AnyKey() || VmInput::AnyJoystick() || FingerReader::IsAnyDown();
}

// A world that is alone on the screen can be zoomed, unless the first surface wants it otherwise.
int32_t Canvas::GetMouseWheelMode() const {
    constexpr int32_t SCROLLS = 1, ZOOMS = 2;
    const SurfaceBase* const view = surfaceManager_ ? surfaceManager_->GetFirstSurface() : nullptr;
    // Any answer other than 1 or 2, and also a missing surface, leaves the choice to the forms
    // below.
    const int32_t wanted = view ? view->GetMouseWheelMode() : 0;
    if (wanted == SCROLLS || wanted == ZOOMS) return wanted;

    const FormManagerBase* const forms = FormManagerBase::FindInstance();
    // With two or more forms the wheel scrolls, even if one of them has a world.
    if (!forms || forms->GetFormsNum() != 1) return SCROLLS;
    const FormBase& form = *forms->GetTopForm();
    // Owner is a weak pointer. One whose form is gone locks to null, which cannot equal the
    // address of this form, so leftover offscreens do no harm here.
    const bool is_drawn_apart = std::ranges::any_of(
        Offscreen::GetList(), [&](const auto& offscreen) { return offscreen->Owner.lock().get() == &form; });
    const bool has_world = std::ranges::any_of(form.Components(), [](const auto& component) {
        return std::string_view(component->ClassName()) == "WorldComponent";
    });
    return is_drawn_apart || has_world ? ZOOMS : SCROLLS;
}

bool Canvas::IsGameSkip() const {
    if (!Config::NEXA_EDITOR) return false;
    const bool is_key = VmInput::GetKey(engine::KEY_LEFT_CONTROL) || VmInput::GetKey(engine::KEY_RIGHT_CONTROL);
    // The right button skips only while it is not being used for a time skip, so the mouse never
    // asks for both at once. The control keys skip only while the meta keys are enabled.
    return (mouse_->IsRight() && !mouse_->IsTimeSkip()) || (is_key && IApplication::IsMetaKeyEnable());
}

bool Canvas::IsTimeSkip() const { return Config::NEXA_EDITOR && mouse_->IsTimeSkip(); }

int64_t Canvas::GetSkippedTime() const { return mouse_->GetSkippedTime(); }

void Canvas::CaptureStart() { mouse_->CaptureStart(); }

// --- Guards -------------------------------------------------------------------------------------------------

void Canvas::SetInputGuard(int64_t ms) { inputGuard_ = JSystem::CurrentTimeMillis() + ms; }

void Canvas::SetInputGuardKey() { inputGuardAnyKey_ = true; }

void Canvas::SetInputGuardJoystick() { inputGuardJoystick_ = true; }

// Not a plain question: it also drops guards that have run out. The key guard comes first and
// holds until no key is down; the time guard runs on meanwhile. With 500 ms set at time 1000 the
// end is 1500: at 1200 there are 300 left and input is guarded, at 1500 there are 0 left and the
// guard is cleared. An end of 0 means no guard.
bool Canvas::CheckInputGuard() {
    constexpr int64_t LONGEST = 10'000;  // milliseconds; more is left because the clock was set back
    if (inputGuardAnyKey_) {
        if (VmInput::AnyKey()) return true;
        inputGuardAnyKey_ = false;
    }
    if (inputGuard_ == 0) return false;
    const int64_t left = inputGuard_ - JSystem::CurrentTimeMillis();
    // A guard set for more than LONGEST is also dropped, at the first check that finds more than
    // 10 seconds left.
    if (left > 0 && left <= LONGEST) return true;
    inputGuard_ = 0;
    return false;
}

// Holds while any button is down and for a short rest after it. The rest starts at the check that
// first finds the buttons released: noted in frame 100, it covers frames 100 and 101, and frame
// 102 is free. Pressing again during the rest does not lengthen it, because the flag is already
// cleared.
bool Canvas::CheckJoystickGuard() {
    constexpr int32_t REST = 2;  // frames after the last button
    if (inputGuardJoystick_) {
        if (VmInput::AnyJoystick()) return true;
        inputGuardJoystick_ = false;
        inputGuardJoystickAppFrame_ = IApplication::TotalFrames();
    }
    return IApplication::TotalFrames() - inputGuardJoystickAppFrame_ < REST;
}

// --- Controller ---------------------------------------------------------------------------------------------

void Canvas::ChangeControllerType() { controllerIndex_ = (controllerIndex_ + 1) % CONTROLLER_TABLE.size(); }

bool Canvas::IsJoystick() const { return CONTROLLER_TABLE[controllerIndex_] == CONTROLLER_TYPE_JOYSTICK; }

bool Canvas::IsRemocon() const { return CONTROLLER_TABLE[controllerIndex_] == CONTROLLER_TYPE_REMOTECONTROLLER; }

bool Canvas::IsScreenCursor() const { return CONTROLLER_TABLE[controllerIndex_] == CONTROLLER_TYPE_SCREENCURSOR; }

bool Canvas::IsPointingMode() const { return !IsJoystick(); }

// Gives -1 for a key without the KEY_GAMEPAD bit, which Ask takes as a sign to turn to the keypad.
int32_t Canvas::GetJoystickIndex(int32_t key) {
    constexpr std::array<std::array<int32_t, 2>, 22> KEY_TO_JOYSTICK = {{
        {KEY_A, JOYSTICK_INDEX_A},
        {KEY_B, JOYSTICK_INDEX_B},
        {KEY_X, JOYSTICK_INDEX_X},
        {KEY_Y, JOYSTICK_INDEX_Y},
        {KEY_L, JOYSTICK_INDEX_L},
        {KEY_R, JOYSTICK_INDEX_R},
        {KEY_ZL, JOYSTICK_INDEX_ZL},
        {KEY_ZR, JOYSTICK_INDEX_ZR},
        {KEY_PLUS, JOYSTICK_INDEX_Plus},
        {KEY_MINUS, JOYSTICK_INDEX_Minus},
        {KEY_LEFT, JOYSTICK_INDEX_Left},
        {KEY_UP, JOYSTICK_INDEX_Up},
        {KEY_RIGHT, JOYSTICK_INDEX_Right},
        {KEY_DOWN, JOYSTICK_INDEX_Down},
        {KEY_LSTICK_LEFT, JOYSTICK_INDEX_StickLLeft},
        {KEY_LSTICK_UP, JOYSTICK_INDEX_StickLUp},
        {KEY_LSTICK_RIGHT, JOYSTICK_INDEX_StickLRight},
        {KEY_LSTICK_DOWN, JOYSTICK_INDEX_StickLDown},
        {KEY_RSTICK_LEFT, JOYSTICK_INDEX_StickRLeft},
        {KEY_RSTICK_UP, JOYSTICK_INDEX_StickRUp},
        {KEY_RSTICK_RIGHT, JOYSTICK_INDEX_StickRRight},
        {KEY_RSTICK_DOWN, JOYSTICK_INDEX_StickRDown},
    }};
    if ((key & KEY_GAMEPAD) == 0) return -1;
    for (const auto& [bits, index] : KEY_TO_JOYSTICK) {
        // All bits of a row must be present, and the first such row wins. A value that holds the
        // bits of both KEY_A and KEY_B therefore gives the index of A.
        if ((key & bits) == bits) return index;
    }
    return -1;
}

// The order matters, since the two checks change state. While invalidJoystick_ or the input guard
// holds, CheckJoystickGuard is not called, so its rest cannot begin before those are over.
bool Canvas::IsPadGuarded() { return invalidJoystick_ || CheckInputGuard() || CheckJoystickGuard(); }

bool Canvas::GetJoystickPress(int32_t index) { return !IsPadGuarded() && GamePad::IsHeld(index); }

bool Canvas::GetJoystickDown(int32_t index) { return !IsPadGuarded() && GamePad::WentDown(index); }

bool Canvas::GetJoystickUp(int32_t index) { return !IsPadGuarded() && GamePad::WentUp(index); }

// The button must still be held: the frame count alone is not enough.
bool Canvas::GetJoystickHoldDown(int32_t index, int32_t frame) {
    return !IsPadGuarded() && GamePad::IsHeld(index) && GamePad::GetFrames(index) >= frame;
}

bool Canvas::GetJoystickAnalogPress(int32_t index, bool asobi) {
    return !IsPadGuarded() && GetJoystickAnalog(index, asobi) > 0;
}

int32_t Canvas::GetJoystickPressCount(int32_t index) const { return GamePad::GetFrames(index); }

// A value just at joystickPointerAsobi_ passes; only smaller ones become 0. With a limit of 0.2,
// 0.15 gives 0 and 0.2 stays 0.2. Values above the limit are not rescaled.
float Canvas::GetJoystickAnalog(int32_t index, bool asobi) const {
    const float value = GamePad::GetAnalog(index);
    return asobi && value < joystickPointerAsobi_ ? 0 : value;
}

// Only the two triggers can have a key code assigned; every other index gives 0.
int32_t Canvas::GetJoystick2Keycode(int32_t index) const {
    if (index == JOYSTICK_INDEX_ZR) return assignedKeyCodeZR_;
    return index == JOYSTICK_INDEX_ZL ? assignedKeyCodeZL_ : 0;
}

void Canvas::SetJoystickKeyCode(int32_t ZL, int32_t ZR) {
    assignedKeyCodeZL_ = ZL;
    assignedKeyCodeZR_ = ZR;
}

// Returns x, y and the distance from the centre, so the dead zone is round and not judged for each
// axis: a stick at 0.3 and 0.4 has a strength of 0.5.
std::optional<std::array<float, 3>> Canvas::GetJoystickPointer(bool enableAsobi) const {
    const auto [x, y] = GamePad::GetStick();
    const float strength = std::sqrt(x * x + y * y);
    if (enableAsobi && strength < joystickPointerAsobi_) return std::nullopt;
    return {{x, y, strength}};
}

// --- Cursor and marks ---------------------------------------------------------------------------------------

void Canvas::SetScreenCursor(float x, float y) {
    constexpr float SIDE_LIMIT = 8;  // pixels
    const auto hold = [&](float value, int32_t length) {
        const float end = static_cast<float>(length) - SIDE_LIMIT;
        // The upper limit is applied last. On a width of 800, 2 becomes 8 and 900 becomes 792.
        // Below a length of 16 the limits cross and the far one wins, a case in which std::clamp
        // would be undefined.
        return std::min(std::max(value, SIDE_LIMIT), end);
    };
    screenCursor_ = {hold(x, GetWidth()), hold(y, GetHeight())};
}

std::optional<std::array<float, 2>> Canvas::GetScreenCursor() const {
    if (IsJoystick()) return std::nullopt;
    return screenCursor_;
}

void Canvas::DrawScreenCursor(Graphics& /*g*/) {
    constexpr int32_t PULSE = 192;  // frames
    // Runs from 0 to 191 and starts again, one step for each call.
    screenCursorDrawFrame_ = (screenCursorDrawFrame_ + 1) % PULSE;
}

void Canvas::AddTouchEffect(float x, float y) {
    // A rate of 0 or less turns the marks off.
    if (Config::TOUCH_EFFECT_FPS > 0) touchEffects_.push_back({ToInt(x), ToInt(y), 0});
}

void Canvas::DrawTouchEffect(Graphics& g) {
    // Half a second of frames, counted in calls and not by the clock. At a rate of 30 this is 15:
    // a mark is drawn with frames 1 to 14 and removed at the 15th call.
    const int32_t frames = Config::TOUCH_EFFECT_FPS / 2;
    // Backwards, because erasing moves only the marks behind i, which have already had their turn.
    for (std::size_t i = touchEffects_.size(); i-- > 0;) {
        TouchEffect& effect = touchEffects_[i];
        if (++effect.frame < frames) {
            Dedazive::DrawTouchEffect(g, static_cast<float>(effect.x), static_cast<float>(effect.y), effect.frame,
                                      frames);
        } else {
            touchEffects_.erase(touchEffects_.begin() + static_cast<std::ptrdiff_t>(i));
        }
    }
}

}  // namespace library
