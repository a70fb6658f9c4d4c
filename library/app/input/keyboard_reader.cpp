/*
 * Turns the keyboard, a controller and the mouse wheel into key-down and key-up events for the
 * canvas, once a frame. Read first settles which way the wheel turns, then ReadPad collects the
 * controller's keys as bits, and at last each row of equal keys is tested against these sources
 * and Tell passes on the changes. Rows remember their state between frames, while the pad's bits
 * and the wheel's flags are made anew, so they must be set before the rows are tested.
 */
#include "library/app/input/keyboard_reader.h"

#include <algorithm>
#include <charconv>
#include <string>
#include <string_view>
#include <utility>

#include "engine/host.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/forms/form_base.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/input/game_pad.h"
#include "library/app/touch/surface_base.h"
#include "library/app/touch/surface_manager_base.h"
#include "library/app/input/vm_input.h"
#include "library/io/config.h"
#include "library/types/bytes.h"
#include "library/types/scope_exit.h"
#include "library/types/text.h"

namespace library {

using engine::GetHost;
using engine::PadButton;
using enum engine::Key;

namespace {

// The keys that move the screen's cursor, while there is one.
bool IsCursorKey(int32_t code) {
    // The arrows stand here with their letters, so that 'w' doesn't slip past the cursor where
    // KEY_UP is held back.
    constexpr std::array<int32_t, 10> KEYS = {KEY_PAD_ENTER, KEY_UP, KEY_DOWN, KEY_RIGHT, KEY_LEFT,
                                              'a',           'd',    's',      'w',       KEY_RETURN};
    return std::ranges::find(KEYS, code) != KEYS.end();
}

}  // namespace

// The rows are built once: the application's meta key and paint mode settings count as they are at
// this moment.
KeyboardReader::KeyboardReader(Canvas& canvas) : canvas_(canvas), rows_(MakeRows()) {
    if (Config::NEXA_EDITOR) LoadEditorPad();
}

std::vector<KeyboardReader::Row> KeyboardReader::MakeRows() {
    std::vector<Row> rows;
    // Digit 5 gives the row KEY_PAD_0 + 5, KEY_0 + 5. Either key is told as the first code, and
    // the codes left over in the array are 0, which ends the row.
    for (int32_t digit = 0; digit < 10; ++digit) rows.push_back({{KEY_PAD_0 + digit, KEY_0 + digit}});
    // A key may stand in several rows: 'z' belongs to KEY_F11 here and to another row below, so
    // one press is told once for each.
    const std::vector<Row> others = {
        {{KEY_ASTERISK}},   {{KEY_HASH}},      {{KEY_PAD_MULTIPLY}}, {{KEY_PAD_DIVIDE}}, {{KEY_UP, 'w'}},
        {{KEY_RIGHT, 'd'}}, {{KEY_DOWN, 's'}}, {{KEY_LEFT, 'a'}},    {{KEY_ESCAPE}},     {{KEY_HOME}},
        {{KEY_BACKSPACE}},  {{'m'}},           {{KEY_F11, 'z'}},     {{KEY_F12, 'c'}},
    };
    rows.insert(rows.end(), others.begin(), others.end());
    // Without meta keys, as in paint mode, no row holds a shift key, so the shift codes that
    // ReadPad sets for L and R are then told by no row.
    if (!IApplication::IsMetaKeyEnable()) {
        rows.insert(rows.end(), {{{'z'}}, {{'x'}}, {{KEY_PAD_ENTER, KEY_SPACE, KEY_RETURN}}});
        return rows;
    }
    if (IApplication::IsPaintModeEnable()) {
        rows.insert(rows.end(), {{{KEY_LEFT_CONTROL}}, {{KEY_RIGHT_CONTROL}}});
    } else {
        rows.insert(rows.end(), {{{KEY_LEFT_SHIFT}}, {{KEY_RIGHT_SHIFT}}});
    }
    rows.push_back({{KEY_PAD_ENTER, KEY_SPACE, 'z', KEY_RETURN}});
    return rows;
}

void KeyboardReader::Read(int32_t wheelMode, bool asked_up_down) {
    // Must come before the direction is chosen, which depends on whether this lock has expired.
    ReleaseWheelLock();
    scrolls_ = wheelMode == 1 && VmInput::GetMouseWheel() != 0;
    const SurfaceManagerBase* const surfaces = canvas_.GetSurfaceManager();
    const SurfaceBase* const surface = surfaces ? surfaces->GetFirstSurface() : nullptr;
    const int32_t orientation = surface ? surface->GetMouseWheelOrientation() : 0;
    // Orientation 1 forces up and down, 0 leaves it to asked_up_down, and other values mean left
    // and right. With 0, a chord or a lock from an earlier sideways turn also makes it left and
    // right.
    turns_up_down_ =
        orientation == 1 || (orientation == 0 && asked_up_down && !IsChord() && verticalWheelScrollDialog_.expired());
    ReadPad();
    for (Row& row : rows_) Tell(row, IsDown(row));
}

void KeyboardReader::ReleaseWheelLock() {
    const bool is_on_top = verticalWheelScrollDialog_.lock().get() == FormManagerBase::FindTopForm();
    // The lock outlasts pauses between turns of the wheel; another form on top, a controller or a
    // key ends it.
    if (!is_on_top || VmInput::AnyJoystick() || VmInput::AnyKey()) verticalWheelScrollDialog_.reset();
}

// Both a shift and a control key on one side.
bool KeyboardReader::IsChord() {
    return (VmInput::GetKey(KEY_LEFT_SHIFT) && VmInput::GetKey(KEY_LEFT_CONTROL)) ||
           (VmInput::GetKey(KEY_RIGHT_SHIFT) && VmInput::GetKey(KEY_RIGHT_CONTROL));
}

// The top form says what the four main buttons are; the others press what lies where they do.
void KeyboardReader::ReadPad() {
    padKeys_.reset();
    // One valid line in the developer's file replaces the whole usual layout, along with the
    // joystick checks below.
    if (!editorPad_.empty()) return ReadEditorPad();
    // padKeys_ is already empty here, so a controller that is refused lets go of its keys, and
    // Tell reports them as up unless the keyboard or wheel still presses them.
    if (!VmInput::AnyJoystick() || canvas_.InvalidJoystick() || canvas_.CheckJoystickGuard()) return;
    const auto press = [this](int32_t index, int32_t code) {
        // Forms and the canvas supply some of these codes, so the range is checked: 0 means no
        // key, and a code beyond the bitset would make set throw.
        if (GamePad::IsHeld(index) && code > 0 && code < KEY_COUNT) padKeys_.set(static_cast<std::size_t>(code));
    };
    if (const FormBase* const form = FormManagerBase::FindTopForm()) {
        press(Canvas::JOYSTICK_INDEX_A, form->JoystickAKeycode());
        press(Canvas::JOYSTICK_INDEX_B, form->JoystickBKeycode());
        press(Canvas::JOYSTICK_INDEX_X, form->JoystickXKeycode());
        press(Canvas::JOYSTICK_INDEX_Y, form->JoystickYKeycode());
    }
    press(Canvas::JOYSTICK_INDEX_L, KEY_LEFT_SHIFT);
    press(Canvas::JOYSTICK_INDEX_R, KEY_RIGHT_SHIFT);
    press(Canvas::JOYSTICK_INDEX_ZL, canvas_.GetJoystick2Keycode(Canvas::JOYSTICK_INDEX_ZL));
    press(Canvas::JOYSTICK_INDEX_ZR, GetRightTriggerKey());
    press(Canvas::JOYSTICK_INDEX_Left, KEY_LEFT);
    press(Canvas::JOYSTICK_INDEX_Up, KEY_UP);
    press(Canvas::JOYSTICK_INDEX_Right, KEY_RIGHT);
    press(Canvas::JOYSTICK_INDEX_Down, KEY_DOWN);
    // The stick sets the same bits as the arrow buttons, so using both at once is still a single
    // press.
    press(Canvas::JOYSTICK_INDEX_StickLLeft, KEY_LEFT);
    press(Canvas::JOYSTICK_INDEX_StickLUp, KEY_UP);
    press(Canvas::JOYSTICK_INDEX_StickLRight, KEY_RIGHT);
    press(Canvas::JOYSTICK_INDEX_StickLDown, KEY_DOWN);
    canvas_.SetCurrentInputDevice(Canvas::InputDevices::Joystick);
}

// The soft key in the middle, beside which the pad shows this trigger.
int32_t KeyboardReader::GetRightTriggerKey() const {
    switch (canvas_.GetMiddleSoftKey()) {
    case Canvas::KEY_SOFT3: return KEY_F11;
    case Canvas::KEY_SOFT4: return KEY_F12;
    default: return canvas_.GetJoystick2Keycode(Canvas::JOYSTICK_INDEX_ZR);
    }
}

// Lines like "A = 1", which count the buttons from 1. Others mean nothing.
void KeyboardReader::LoadEditorPad() {
    static constexpr std::array<std::pair<std::string_view, int32_t>, 8> KEYS = {{{"Up", KEY_UP},
                                                                                  {"Right", KEY_RIGHT},
                                                                                  {"Down", KEY_DOWN},
                                                                                  {"Left", KEY_LEFT},
                                                                                  {"A", KEY_PAD_ENTER},
                                                                                  {"B", KEY_BACKSPACE},
                                                                                  {"L", KEY_LEFT_SHIFT},
                                                                                  {"R", KEY_RIGHT_SHIFT}}};
    // Num7 becomes KEY_PAD_0 + 7. An unknown name, such as Num12 with its five characters, gives 0
    // and its line is dropped.
    const auto find_key = [](std::string_view name) {
        const auto key = std::ranges::find(KEYS, name, &std::pair<std::string_view, int32_t>::first);
        if (key != KEYS.end()) return key->second;
        const bool is_digit = name.size() == 4 && name.starts_with("Num") && name[3] >= '0' && name[3] <= '9';
        return is_digit ? KEY_PAD_0 + name[3] - '0' : 0;
    };
    // A file that can't be read counts as empty, which leaves the usual controller layout in
    // force.
    const auto file = GetHost().files->Read("nexa_joystick.ini").value_or(Bytes());
    for (const std::string& line : SplitAll(std::string(file.begin(), file.end()), "\n")) {
        const std::size_t sign = line.find('=');
        if (sign == std::string::npos) continue;
        const std::string_view value = Trim(std::string_view(line).substr(sign + 1));
        const int32_t code = find_key(Trim(std::string_view(line).substr(0, sign)));
        // Stays 0 if from_chars finds no number or one too large, and the test below then drops
        // the line. "A = 1" becomes button index 0 with KEY_PAD_ENTER.
        int32_t button = 0;
        std::from_chars(value.data(), value.data() + value.size(), button);
        if (code != 0 && button > 0 && button <= static_cast<int32_t>(PadButton::Count)) {
            editorPad_.push_back({static_cast<std::size_t>(button - 1), code});
        }
    }
}

void KeyboardReader::ReadEditorPad() {
    for (const EditorButton& entry : editorPad_) {
        if (GetHost().input.State().pad.buttons[entry.button]) padKeys_.set(static_cast<std::size_t>(entry.code));
    }
}

bool KeyboardReader::IsDown(const Row& row) {
    bool is_down = false;
    for (const int32_t code : row.codes) {
        if (code == 0 || is_down) break;
        if (canvas_.IsScreenCursor() && IsCursorKey(code)) continue;
        // A key that is really held skips the wheel test, because a hit there also switches off
        // key repeat and may lock the direction.
        is_down = IsKeyDown(code) || (scrolls_ && !VmInput::GetKey(code) && IsTurned(code));
    }
    // Counts the wheel as well as keys, but not the pad, so a controller alone doesn't make
    // HasKeyboard true.
    if (is_down) ++pressKeyboardCount_;
    return is_down || std::ranges::any_of(row.codes, [this](int32_t code) {
               return code != 0 && padKeys_[static_cast<std::size_t>(code)];
           });
}

bool KeyboardReader::IsKeyDown(int32_t code) {
    if (!VmInput::GetKey(code)) return false;
    // Noted even where the shift rule below refuses the key, since the keyboard was used all the
    // same.
    VmInput::anyKeyboard_ = true;
    canvas_.NoteRealKey();
    // With the control key beside it a shift key is no key of the game.
    if (code == KEY_LEFT_SHIFT) return !VmInput::GetKey(KEY_LEFT_CONTROL);
    if (code == KEY_RIGHT_SHIFT) return !VmInput::GetKey(KEY_RIGHT_CONTROL);
    return true;
}

// A turn of the wheel presses an arrow key: up and down where the form has such keys, else left and right.
bool KeyboardReader::IsTurned(int32_t code) {
    const bool is_up = VmInput::GetMouseWheel() > 0;
    // A wheel of 1 means KEY_UP or KEY_LEFT, -1 means KEY_DOWN or KEY_RIGHT. It isn't 0 here, as
    // scrolls_ was tested before the call.
    const int32_t turned = turns_up_down_ ? (is_up ? KEY_UP : KEY_DOWN) : (is_up ? KEY_LEFT : KEY_RIGHT);
    if (code != turned) return false;
    Keypad::InvalidKeyRepeat = true;
    FormBase* const top = FormManagerBase::FindTopForm();
    // A sideways turn ties the wheel to the top form, so that asked_up_down can't change its
    // direction halfway. A chord turns it sideways only while held and leaves no lock.
    if (!turns_up_down_ && !IsChord() && top) verticalWheelScrollDialog_ = top->weak_from_this();
    return true;
}

void KeyboardReader::Tell(Row& row, bool is_down) {
    // A held row tells one down and later one up; the frames between are silent.
    if (is_down == row.is_down) return;
    row.is_down = is_down;
    const int32_t code = row.codes.front();
    canvas_.BeginPhysicalInput();
    // Runs on leaving the method, even by an exception, so that each BeginPhysicalInput gets its
    // end.
    const ScopeExit end([this] { canvas_.EndPhysicalInput(); });
    Keypad& keypad = canvas_.GetFocusKeypad();
    if (is_down) {
        canvas_.OnKeyDown(code, {KeyEvent::ACTION_DOWN, code}, &keypad);
    } else {
        canvas_.OnKeyUp(code, {KeyEvent::ACTION_UP, code}, &keypad);
    }
}

}  // namespace library
