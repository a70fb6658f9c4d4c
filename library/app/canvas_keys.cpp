// Keys: what is pressed and held in a frame, keys pressed on the screen, and the texts of the soft keys.
#include <algorithm>
#include <utility>

#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/input/finger_reader.h"
#include "library/app/forms/form_base.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/input/game_pad.h"
#include "library/app/input/joystick.h"
#include "library/app/input/keyboard_reader.h"
#include "library/app/input/mouse_reader.h"
#include "library/app/touch/surface_base.h"
#include "library/app/touch/surface_manager_base.h"
#include "library/app/forms/ui_component.h"
#include "library/app/input/vm_input.h"
#include "library/io/config.h"
#include "library/language/language.h"
#include "library/types/errors.h"
#include "library/types/text/letters.h"

namespace library {

namespace {

// Collects key presses as bits in keypads and answers what is held, pulsed, repeated or pressed
// twice. KeyDown, KeyUp and OnKeyDown write to work fields of a keypad; once a frame
// DecideKeyState has the devices read and the current keypad settle its state, which the questions
// then look at. Ask sends a question on to the gamepad or the keypad, depending on the key. Soft
// labels have a set copy and a shown copy, and the shown one decides which soft key stands for
// back or menu and how the triggers behave.
constexpr int32_t NO_KEY = static_cast<int32_t>(Keys::None);

// Of all forms, the bottom one first; false for those that lie below others.
template <class Method>
void ForEachComponent(Method method) {
    // Without a form manager nothing is visited. The number of forms is taken once, so the method
    // must not open or close forms or change their component lists.
    const FormManagerBase* const forms = FormManagerBase::FindInstance();
    const int32_t count = forms ? forms->GetFormsNum() : 0;
    for (int32_t i = 0; i < count; ++i) {
        for (const auto& component : forms->GetForm(i)->Components()) method(*component, i == count - 1);
    }
}

// 0 for none.
int32_t GetKeyBit(int32_t keyCode) {
    const int32_t id = Canvas::GetKeyID(keyCode);
    // Key id 3 gives bit 8. The shift is done unsigned so that id 31 is still defined, and -1 has
    // to be sorted out before, since a negative shift is not.
    return id == -1 ? 0 : static_cast<int32_t>(uint32_t{1} << id);
}

// A form made with the form editor reads digits and signs itself.
bool IsReadByFormEditor(int32_t keyCode) {
    // In the editor itself these keys go the normal way.
    if (!Config::USE_FORMEDITOR || Config::NEXA_EDITOR) return false;
    const bool is_sign = (keyCode >= engine::KEY_0 && keyCode < engine::KEY_0 + 10) ||
                         (keyCode >= engine::KEY_PAD_0 && keyCode < engine::KEY_PAD_0 + 10) ||
                         keyCode == engine::KEY_HASH || keyCode == engine::KEY_ASTERISK ||
                         keyCode == engine::KEY_PAD_DIVIDE || keyCode == engine::KEY_PAD_MULTIPLY;
    const FormManagerBase* const forms = FormManagerBase::FindInstance();
    const FormBase* const top = forms ? forms->GetTopForm() : nullptr;
    return is_sign && top && top->IsSubFormEx();
}

}  // namespace

// --- A frame ------------------------------------------------------------------------------------------------

void Canvas::DecideKeyState() {
    // Copied once here, so that the device stays the same until the next call, however often the
    // work field changes in between.
    lastInputDevice_ = lastInputDeviceWork_;
    Language::SetInputDevice(static_cast<int32_t>(lastInputDevice_), Joystick::IsShown());
    IApplication::RunOnUiThread([this] { DecideInput(); });
    checkUpDownKeyCount_ = 0;
}

void Canvas::DecideInput() {
    Keypad::InvalidKeyRepeat = false;
    fingers_->Update();
    // Asked once, so that keyboard and mouse work with the same mode in this frame.
    const int32_t wheel_mode = GetMouseWheelMode();
    // The second argument tells whether anyone has asked for up or down since the count was last
    // cleared in DecideKeyState.
    keyboard_->Read(wheel_mode, checkUpDownKeyCount_ > 0);
    if (Config::NEXA_EDITOR && VmInput::GetKeyUp(engine::KEY_F6)) ChangeJoystickButtonType();
    mouse_->Read(wheel_mode);
    // Comes after fingers, keyboard and mouse have been read, so that the keypad decides with what
    // they brought in this frame.
    CurrentKeypad().DecideKeyState();
    IApplication* const application = IApplication::FindCurrentApp();
    // Input from any device but the mouse takes the cursor position away.
    if (application && (VmInput::AnyKeyboard() || VmInput::AnyJoystick() || FingerReader::IsAnyDown())) {
        application->SetMouseCursor(Point::Null);
    }
}

// Drops the keys of the current keypad along with touches waiting in the surfaces and those the
// finger and mouse readers are following, so that a press begun earlier does not go on afterwards.
void Canvas::ClearKeyBuffer() {
    IApplication::RunOnUiThread([this] {
        CurrentKeypad().ClearKeyBuffer();
        if (surfaceManager_) {
            for (const auto& surface : surfaceManager_->GetSurfaceList()) {
                surface->ClearTouchEvent();
                surface->ClearTouch();
            }
        }
        fingers_->Cancel();
        mouse_->Cancel();
    });
}

// --- Questions ----------------------------------------------------------------------------------------------

// While input is guarded nobody hears of a key.
bool Canvas::IsUnheard(int32_t key) {
    // Counted before the guard is looked at, so a question for up or down is noted even while it
    // gets no answer. Only the single keys count, not a mixture of bits. CheckKeyState does not
    // come through here and leaves the count alone.
    if (key == KEY_UP || key == KEY_DOWN) ++checkUpDownKeyCount_;
    return key == NO_KEY || CheckInputGuard();
}

template <class AskPad, class AskKeypad>
bool Canvas::Ask(int32_t key, AskPad askPad, AskKeypad askKeypad) {
    // An index of -1 means that the key is not on the pad, and the last line then asks the keypad.
    // The triggers are handled before that because they have several sources; the first one that
    // says yes ends the search, and the later ones are not asked.
    const int32_t index = GetJoystickIndex(key);
    // A keyboard has the third and the fourth soft key for the triggers, where these show no text.
    if (key == KEY_ZL) return (!ShowsText(SOFT_KEY_3) && askKeypad(KEY_SOFT3)) || askKeypad(key) || askPad(index);
    if (key == KEY_ZR) {
        // While the third or fourth soft key shows a text, the right trigger of the pad no longer
        // answers as KEY_ZR, though the keypad still can.
        const bool is_taken = GetMiddleSoftKey() != NO_KEY;
        return (!ShowsText(SOFT_KEY_4) && askKeypad(KEY_SOFT4)) || askKeypad(key) || (!is_taken && askPad(index));
    }
    return index != -1 ? askPad(index) : askKeypad(key);
}

bool Canvas::CheckKeyState(int32_t key) {
    if (key == NO_KEY || CheckInputGuard()) return false;
    // The select key also listens to the confirming button of the pad, A or, when reversed, B. The
    // call goes only one level deep, as neither of them is KEY_SELECT.
    if (key == KEY_SELECT && (Config::USE_FORMEDITOR || Config::FRAMEWORK) &&
        CheckKeyState(joystickKeyReverse_ ? KEY_B : KEY_A)) {
        return true;
    }
    return Ask(
        key, [this](int32_t index) { return GetJoystickPress(index); },
        [this](int32_t bits) { return CurrentKeypad().CheckKeyState(bits); });
}

// On the pad a pulse comes when the button is let go, not when it goes down. UseUp is called as
// soon as the release is reported, so asking here has an effect on the pad; a release held back by
// a guard is not passed to UseUp.
bool Canvas::CheckKeyPulse(int32_t key) {
    if (IsUnheard(key)) return false;
    const auto ask_pad = [this](int32_t index) {
        const bool went_up = GetJoystickUp(index);
        if (went_up) GamePad::UseUp(index);
        return went_up;
    };
    return Ask(key, ask_pad, [this](int32_t bits) { return CurrentKeypad().CheckKeyPulse(bits); });
}

// Asks the keypad alone, without the pad and without the soft keys that stand in for the triggers.
bool Canvas::GetKeyPulse(int32_t key) { return !IsUnheard(key) && CurrentKeypad().GetKeyPulse(key); }

// An interval of -1 stands for the default. It matters only to the keypad: a pad button answers
// when it goes down and does not repeat here.
bool Canvas::CheckKeyRepeat(int32_t key, int32_t interval) {
    if (IsUnheard(key)) return false;
    if (interval == -1) interval = defaultKeyRepeatInterval_;
    return Ask(
        key, [this](int32_t index) { return GetJoystickDown(index); },
        [&](int32_t bits) { return CurrentKeypad().CheckKeyRepeat(bits, interval); });
}

bool Canvas::CheckKeyDouble(int32_t key, int32_t interval) {
    if (IsUnheard(key)) return false;
    return CurrentKeypad().CheckKeyDouble(key, interval == -1 ? defaultKeyDoubleInterval_ : interval);
}

// --- Keypads ------------------------------------------------------------------------------------------------

Keypad* Canvas::SetCurrentKeypad(Keypad* keypad) { return std::exchange(currentKeypad_, keypad); }

// That of the highest component which wants all keys. Below the top form only floating ones count.
Keypad& Canvas::GetFocusKeypad() {
    constexpr int32_t FLOATING = 1000;
    // The canvas's own keypad serves when no component qualifies.
    Keypad* focus = keypad_.get();
    std::optional<int32_t> highest;
    ForEachComponent([&](UIComponent& component, bool is_on_top) {
        const bool is_floating = component.DisplayMode() == DisplayModes::Float;
        if (!component.Keypad() || !component.Visible() || !component.Enable() || (!is_on_top && !is_floating)) return;
        const int32_t rank = component.Layer() + (is_floating ? FLOATING : 0);
        // Equal ranks pass, so of two the later visited wins, which is the one in the higher form
        // or further back in its list. A floating component on layer 2 ranks 1002 and beats a
        // normal one on layer 50.
        if (highest && rank < *highest) return;
        highest = rank;
        focus = component.Keypad();
    });
    return *focus;
}

// Marks the key twice: keyStateWork_ says that it is held and is cleared by Release, while
// keyEventState_ keeps the press even if the key is let go right away. With pulse false the key is
// also noted in keyPulseInvalid_, and a later press with true takes that back.
void Canvas::KeyDown(int32_t key, bool pulse) {
    if (key == NO_KEY) return;
    Keypad& keypad = GetFocusKeypad();
    keypad.keyEventState_ |= key;
    keypad.keyStateWork_ |= key;
    if (pulse) {
        keypad.keyPulseInvalid_ &= ~key;
    } else {
        keypad.keyPulseInvalid_ |= key;
    }
    keypad.physicalInputWork_ = beginPhysicalInput_;
    if (surfaceManager_) surfaceManager_->OnKeyDown(key);
}

void Canvas::KeyUp(int32_t key) {
    if (key == NO_KEY) return;
    Release(key);
    GetFocusKeypad().physicalInputWork_ = beginPhysicalInput_;
    if (surfaceManager_) surfaceManager_->OnKeyUp(key);
}

// Everywhere: another component may have had the keys when it was pressed.
void Canvas::Release(int32_t key) {
    keypad_->keyStateWork_ &= ~key;
    ForEachComponent([&](UIComponent& component, bool /*is_on_top*/) {
        if (Keypad* const keypad = component.Keypad()) keypad->keyStateWork_ &= ~key;
    });
}

// Sets only the event and not the held state, so no KeyUp is needed. The surfaces still hear both
// a press and a release.
void Canvas::KeyClick(int32_t key) {
    if (key == NO_KEY) return;
    Keypad& keypad = GetFocusKeypad();
    keypad.keyEventState_ |= key;
    keypad.physicalInputWork_ = beginPhysicalInput_;
    if (!surfaceManager_) return;
    surfaceManager_->OnKeyDown(key);
    surfaceManager_->OnKeyUp(key);
}

// Writes straight to keyPulse_ and physicalInput_ instead of the work fields, so the pulse is
// there without waiting for the next DecideKeyState.
void Canvas::KeyClickImmediate(int32_t key) {
    if (key == NO_KEY) return;
    Keypad& keypad = GetFocusKeypad();
    keypad.keyPulse_ |= key;
    keypad.physicalInput_ = beginPhysicalInput_;
    if (!surfaceManager_) return;
    surfaceManager_->OnKeyDown(key);
    surfaceManager_->OnKeyUp(key);
}

// --- Keys of the keyboard -----------------------------------------------------------------------------------

bool Canvas::HasKeyboard() const { return keyboard_->HasKeyboard(); }

// Returns -1 for a key that has no id. The digits of the number pad are counted on from KEYID_0:
// KEY_PAD_0 + 7 gives KEYID_0 + 7.
int32_t Canvas::GetKeyID(int32_t keyCode) {
    using namespace engine;
    if (keyCode >= KEY_PAD_0 && keyCode < KEY_PAD_0 + 10) return KEYID_0 + keyCode - KEY_PAD_0;
    const bool has_soft_keys = IApplication::IsMetaKeyEnable();
    const bool is_painting = IApplication::IsPaintModeEnable();
    switch (keyCode) {
    case engine::KEY_ASTERISK:
    case KEY_PAD_MULTIPLY: return KEYID_ASTERISK;
    case KEY_HASH:
    case KEY_PAD_DIVIDE: return KEYID_POUND;
    // Canvas has keys of the same name, and inside a member those are found before the ones from
    // the using directive. Without engine:: the case would compare with the wrong value.
    case engine::KEY_LEFT: return KEYID_LEFT;
    case engine::KEY_UP: return KEYID_UP;
    case engine::KEY_RIGHT: return KEYID_RIGHT;
    case engine::KEY_DOWN: return KEYID_DOWN;
    case KEY_RETURN:
    case KEY_SPACE:
    case KEY_PAD_ENTER: return KEYID_SELECT;
    // The shift keys need only the meta keys to be enabled, the control keys also need paint mode.
    case KEY_LEFT_SHIFT: return has_soft_keys ? KEYID_SOFT1 : -1;
    case KEY_LEFT_CONTROL: return has_soft_keys && is_painting ? KEYID_SOFT1 : -1;
    case KEY_RIGHT_SHIFT: return has_soft_keys ? KEYID_SOFT2 : -1;
    case KEY_RIGHT_CONTROL: return has_soft_keys && is_painting ? KEYID_SOFT2 : -1;
    case engine::KEY_Z:
    case KEY_F11: return KEYID_SOFT3;
    case 'c':
    case KEY_F12: return KEYID_SOFT4;
    case KEY_BACKSPACE: return Config::USE_FORMEDITOR ? -1 : KEYID_B_BACK;
    default: return -1;
    }
}

// Surfaces can hear of one press twice: first with the raw key code, even if it has no key bit,
// then with the bit unless it is disabled. A key that the form editor reads stops before both. The
// bit goes to the given keypad or the canvas's own one, not to the one in focus.
bool Canvas::OnKeyDown(int32_t keyCode, const KeyEvent& event, Keypad* keypad) {
    if (IsReadByFormEditor(keyCode)) return true;
    if (surfaceManager_) surfaceManager_->OnKeyDown(keyCode, event);
    if (const int32_t key = GetKeyBit(keyCode) & ~disableKeyBits_) {
        Keypad& receiver = keypad ? *keypad : *keypad_;
        receiver.keyStateWork_ |= key;
        receiver.physicalInputWork_ = beginPhysicalInput_;
        if (surfaceManager_) surfaceManager_->OnKeyDown(key);
    }
    // Handled apart from the key bits, so backspace still goes back when GetKeyID gives it none.
    // During termination these keys do nothing more.
    const bool is_special = keyCode == engine::KEY_BACKSPACE || keyCode == 'm' || keyCode == engine::KEY_ESCAPE;
    const IApplication* const application = IApplication::FindCurrentApp();
    if (is_special && !(application && application->IsTermination())) PressBackOrMenu(keyCode);
    return true;
}

// Also of a key that may no longer be pressed: it may have been held since before.
bool Canvas::OnKeyUp(int32_t keyCode, const KeyEvent& /*event*/, Keypad* /*keypad*/) {
    if (const int32_t key = GetKeyBit(keyCode)) {
        Release(key);
        if (surfaceManager_) surfaceManager_->OnKeyUp(key);
    }
    return true;
}

// They press the soft key that means the same. Without one the forms go back by themselves.
void Canvas::PressBackOrMenu(int32_t keyCode) {
    const bool is_menu = keyCode == 'm';
    // Set whether or not a soft key is found below.
    if (!is_menu) GetFocusKeypad().keyBackWork_ = true;
    // Looks at all soft keys, while GetShowBackSoftKey and GetShowMenuSoftKey look only at the
    // first two.
    const int32_t soft_key = FindSoftKey(is_menu ? menuSoftLabels_ : backSoftLabels_, showSoftLabel_.size());
    if (soft_key != NO_KEY) {
        // The press outlives the Release that follows, since that clears keyStateWork_ but not
        // keyEventState_.
        KeyDown(soft_key, true);
        Release(soft_key);  // a click: nobody tells when it is let go
        return;
    }
    IApplication* const application = IApplication::FindCurrentApp();
    FormManagerBase* const forms = application ? application->GetFormManager() : nullptr;
    if (!is_menu && forms && !CheckInputGuard()) forms->ProcessBackKey(keyCode == engine::KEY_ESCAPE);
}

// --- Soft keys ----------------------------------------------------------------------------------------------

void Canvas::SetSoftLabel(SoftLabel left, SoftLabel right, SoftLabel soft3, SoftLabel soft4) {
    // Changes only the set labels. The shown ones, which the questions use, follow at the next
    // UpdateSoftLabel.
    softLabel_ = {std::move(left), std::move(right), std::move(soft3), std::move(soft4)};
}

void Canvas::SetSoftLabels(const SoftLabels& labels) { softLabel_ = labels; }

void Canvas::SetSoftLabel(int32_t type, SoftLabel label) {
    At(softLabel_, type) = std::move(label);
    // Shows the change at once, and with it any labels set earlier that were still waiting.
    UpdateSoftLabel();
}

void Canvas::UpdateSoftLabel() {
    if (showSoftLabel_ != softLabel_) showSoftLabel_ = softLabel_;
}

const Canvas::SoftLabel& Canvas::GetSoftLabel(int32_t id) const { return At(showSoftLabel_, id); }

// Stored in lower case and only once, so "Back" and "BACK" are the same entry. New ones go to the
// end, which gives them the lowest rank in FindSoftKey. The Unregist methods lower the case too
// and do nothing for an unknown label.
void Canvas::Regist(std::vector<std::string>& labels, std::string_view label) {
    std::string text = ToLowerCase(label);
    if (std::ranges::find(labels, text) == labels.end()) labels.push_back(std::move(text));
}

void Canvas::RegistBackSoftLabel(std::string_view label) { Regist(backSoftLabels_, label); }

void Canvas::RegistMenuSoftLabel(std::string_view label) { Regist(menuSoftLabels_, label); }

void Canvas::UnregistBackSoftLabel(std::string_view label) { std::erase(backSoftLabels_, ToLowerCase(label)); }

void Canvas::UnregistMenuSoftLabel(std::string_view label) { std::erase(menuSoftLabels_, ToLowerCase(label)); }

// Among the first `keys` ones. The order of the labels decides.
int32_t Canvas::FindSoftKey(const std::vector<std::string>& labels, std::size_t keys) const {
    constexpr std::array<int32_t, 4> SOFT_KEYS = {KEY_SOFT1, KEY_SOFT2, KEY_SOFT3, KEY_SOFT4};
    for (const std::string& label : labels) {
        for (std::size_t i = 0; i < keys; ++i) {
            if (showSoftLabel_[i] && ToLowerCase(*showSoftLabel_[i]) == label) return SOFT_KEYS[i];
        }
    }
    return NO_KEY;
}

// A missing label and an empty one both count as no text.
bool Canvas::ShowsText(int32_t id) const { return !GetSoftLabel(id).value_or("").empty(); }

int32_t Canvas::GetMiddleSoftKey() const {
    // The fourth key goes before the third when both show a text.
    return ShowsText(SOFT_KEY_4) ? KEY_SOFT4 : ShowsText(SOFT_KEY_3) ? KEY_SOFT3 : NO_KEY;
}

int32_t Canvas::GetShowBackSoftKey() const { return FindSoftKey(backSoftLabels_, 2); }

int32_t Canvas::GetShowMenuSoftKey() const { return FindSoftKey(menuSoftLabels_, 2); }

}  // namespace library
