/*
 * Draws hints for controller buttons and answers whether such a button is pressed, by way of the
 * canvas and its key codes. Hints that are to vanish after use live in once_buttons, which
 * GetOnceButtons reads from the preferences when first needed. ShowOnceButton enters a hint and
 * notes the frame in which it was drawn; UpdateOnceButtons hides it for good when its form is done
 * with it. New and newly hidden hints are stored at once, so later runs know them.
 */
#include "library/app/input/joystick.h"

#include <algorithm>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/host.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/forms/form_base.h"
#include "library/app/forms/form_manager_base.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/language/language.h"
#include "library/media/dedazive.h"
#include "library/types/jnumbers.h"
#include "library/types/numbers.h"
#include "library/types/text.h"

namespace library {

namespace {

constexpr std::string_view ONCEBUTTON_PREF_KEY = "@ONCE_BUTTONS2";

// A hint that is shown until its form was used once, also in later runs.
struct OnceButton {
    Joystick::Buttons button;
    std::string key;  // the form's class and a word of the caller
    bool visible = true;
    // No value means not shown in this run, while an expired pointer means that the form is gone,
    // which IsDone takes for done.
    std::optional<std::weak_ptr<FormBase>> form = {};  // that showed it in this run
    int32_t lastDrawFrame = 0;
};

std::optional<std::vector<OnceButton>> once_buttons;  // none: not read yet

int32_t GetKey(Joystick::Buttons button) {
    switch (button) {
    case Joystick::A: return Canvas::KEY_A;
    case Joystick::B: return Canvas::KEY_B;
    case Joystick::X: return Canvas::KEY_X;
    case Joystick::Y: return Canvas::KEY_Y;
    case Joystick::L: return Canvas::KEY_L;
    case Joystick::R: return Canvas::KEY_R;
    case Joystick::ZL: return Canvas::KEY_ZL;
    case Joystick::ZR: return Canvas::KEY_ZR;
    default: return static_cast<int32_t>(Keys::None);
    }
}

// "8,TitleForm_start,1"
OnceButton Unpack(std::string_view line) {
    const std::vector<std::string> parts = SplitAll(line, ",");
    const int32_t button = JInteger::ParseInt(At(parts, 0));
    return {static_cast<Joystick::Buttons>(button), At(parts, 1), JInteger::ParseInt(At(parts, 2)) == 1};
}

std::string Pack(const OnceButton& once) {
    // The key may hold neither a comma nor a line break, since the text is split at both when it
    // is read.
    return std::to_string(once.button) + "," + once.key + "," + (once.visible ? "1" : "0");
}

std::vector<OnceButton>& GetOnceButtons() {
    if (once_buttons) return *once_buttons;
    // Makes an empty list before reading, so that preferences without hints are not asked again at
    // each call.
    once_buttons.emplace();
    const std::string text = engine::GetHost().preferences->GetString(ONCEBUTTON_PREF_KEY);
    for (const std::string& line : SplitAll(Trim(text), "\n")) {
        if (line.empty()) continue;
        // Tried line by line, so that a damaged one does not cost the others.
        try {
            once_buttons->push_back(Unpack(line));
        } catch (const Error& error) { Log::Info(line, error); }  // damaged: its hint is shown once more
    }
    return *once_buttons;
}

FormBase* GetCurrentForm() {
    const FormManagerBase* const forms = FormManagerBase::FindInstance();
    return forms ? forms->GetCurrentForm() : nullptr;
}

// The player has seen it and gone on: its form has ended, or no longer shows it.
bool IsDone(const OnceButton& once, const FormManagerBase& forms) {
    // The caller has to make sure that form has a value.
    const std::shared_ptr<FormBase> form = once.form->lock();
    if (!form || !form->IsAlive()) return true;
    // A hint may be missing only because something covers the form or the program waits, so that
    // does not count. One frame without drawing is allowed, too: drawn last in frame 100, it is
    // done from 102 on.
    return form->CheckMainWindow() && form.get() == forms.GetTopForm() && !forms.IsWait() &&
           IApplication::TotalFrames() > once.lastDrawFrame + 1;
}

}  // namespace

bool Joystick::IsShown() {
    using Devices = Canvas::InputDevices;
    const Devices device = Canvas::GetInstance().GetCurrentInputDevice();
    // In the editor the current device does not matter, only what is being imitated.
    if (Config::NEXA_EDITOR) return Config::IsConsole() || Language::IsJoystickEmulation();
    return device == Devices::Joystick || (Config::IsConsole() && device == Devices::Unknown);
}

void Joystick::ShowButton(Graphics& g, Buttons button, float x, float y, int32_t scaleRatio) {
    constexpr int32_t SIZE = 34;  // per cent of the pictures
    if (button == None || !IsShown()) return;
    // A scaleRatio of 150 gives 51 per cent and a scale of 0.51; the division drops any fraction.
    const int32_t percent = scaleRatio * SIZE / 100;
    const float scale = static_cast<float>(percent) / 100;
    if (percent != 100) g.PushMatrix(Matrix::Scale(scale, scale));
    Dedazive::DrawButtons(g, ToInt(x), ToInt(y), button, 0, true);
    if (percent != 100) g.PopMatrix();
}

void Joystick::ShowFadeButton(Graphics& g, Buttons button, float x, float y, int32_t registerID, int32_t scaleRatio) {
    if (button == None || !IsShown()) return;
    // The scale is in per cent: with an origin of 20, a place of 30 and a scale of 200, the result
    // is 100.
    const auto to_screen = [&](float origin, float place) { return ToInt((origin + place) * g.GetScale() / 100); };
    Canvas& canvas = Canvas::GetInstance();
    canvas.SetSteamOffsetEnable(false);  // these are places on the screen already
    canvas.SetJoystickButtonDraw(button, to_screen(g.GetOriginFX(), x), to_screen(g.GetOriginFY(), y), registerID,
                                 scaleRatio);
    canvas.SetSteamOffsetEnable(true);
}

void Joystick::ShowOnceButton(Graphics& g, Buttons button, float x, float y, std::string_view key, int32_t scaleRatio) {
    if (button == None || !IsShown()) return;
    FormBase* const form = GetCurrentForm();
    const std::string full_key = (form ? form->ClassName() : "") + ("_" + std::string(key));
    std::vector<OnceButton>& buttons = GetOnceButtons();
    // The button counts as well as the key, so that ZL and ZR can share one key and still be two
    // hints.
    auto once = std::ranges::find_if(
        buttons, [&](const OnceButton& other) { return other.key == full_key && other.button == button; });
    const bool is_new = once == buttons.end();
    // Inserting may move the whole list, so the old iterator is replaced by the returned one.
    if (is_new) once = buttons.insert(once, {button, full_key});
    // The first form of this run is kept, even if another of the same class shows the hint later.
    // A hint that is hidden already gets its form, too, but is not drawn.
    if (form && !once->form) once->form = form->weak_from_this();
    if (is_new) SaveOnceButtons();
    if (!once->visible) return;
    ShowButton(g, button, x, y, scaleRatio);
    once->lastDrawFrame = IApplication::TotalFrames();
}

void Joystick::ShowOnceButtonZLZR(Graphics& g, float x, float y, float width, std::string_view key,
                                  int32_t scaleRatio) {
    constexpr float GAP = 12;
    // The hints stand 12 outside both edges: for an x of 100 and a width of 200, at 88 and 312.
    ShowOnceButton(g, ZL, x - GAP, y, key, scaleRatio);
    ShowOnceButton(g, ZR, x + width + GAP, y, key, scaleRatio);
}

// Only drops the list; the next use reads it anew. Forms and draw frames are not stored and have
// to be gathered again.
void Joystick::ReadOnceButtons() { once_buttons.reset(); }

void Joystick::SaveOnceButtons() {
    std::string text;
    for (const OnceButton& once : GetOnceButtons()) text += (text.empty() ? "" : "\n") + Pack(once);
    engine::Preferences& preferences = *engine::GetHost().preferences;
    preferences.Set(ONCEBUTTON_PREF_KEY, text);
    preferences.Save();
}

void Joystick::UpdateOnceButtons() {
    const FormManagerBase* const forms = FormManagerBase::FindInstance();
    if (!forms) return;
    bool has_changed = false;
    for (OnceButton& once : GetOnceButtons()) {
        // The form is asked for before IsDone, which relies on it. Hints not shown in this run
        // stay as they are.
        if (!once.visible || !once.form || !IsDone(once, *forms)) continue;
        once.visible = false;
        has_changed = true;
    }
    if (has_changed) SaveOnceButtons();
}

void Joystick::ResetOnceButtons() {
    engine::Preferences& preferences = *engine::GetHost().preferences;
    preferences.Delete(ONCEBUTTON_PREF_KEY);
    preferences.Save();
    // An empty list, not none: nothing needs to be read, and each hint counts as new when it is
    // next shown.
    once_buttons.emplace();
}

bool Joystick::CheckKeyPulse(Buttons button) { return Canvas::GetInstance().CheckKeyPulse(GetKey(button)); }

bool Joystick::CheckKeyState(Buttons button) { return Canvas::GetInstance().CheckKeyState(GetKey(button)); }

bool Joystick::CheckKeyRepeat(Buttons button) { return Canvas::GetInstance().CheckKeyRepeat(GetKey(button)); }

}  // namespace library
