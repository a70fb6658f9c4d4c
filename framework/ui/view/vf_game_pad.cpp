// The pad's state, and one of its keys: how it is drawn and what a touch on it does.
#include "framework/ui/view/vf_game_pad.h"

#include <algorithm>
#include <utility>

#include "engine/host.h"
#include "engine/system/preferences.h"
#include "framework/core/forms/form_manager.h"
#include "framework/core/screens/vf_sp_form_engine.h"
#include "framework/ui/r.h"
#include "framework/ui/view/touch_effect_manager.h"
#include "framework/ui/widgets/vf_menu_component.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/io/system/jsystem.h"
#include "library/io/storage/player_prefs.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/types/jnumbers.h"
#include "library/types/text/letters.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::Canvas;
using library::Config;
using library::Graphics;
using library::IApplication;
using library::JSystem;
using library::PlayerPrefs;
using library::Rect;
using library::RectF;
using library::StringUtil;
using library::ToInt;
using library::TouchEvent;
using library::TouchOption;
using Pad = VfGamePad;

namespace {

constexpr int32_t CENTRED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

// How a key looks, and by how much more than its picture it can be touched.
struct KeyKind {
    // A row holds three frames: switched off, at rest, held. SKIP is row 2, so its frames are 6, 7
    // and 8.
    enum Picture : int32_t { SOFT, SMALL, SKIP, PULL };  // rows of the set Button
    int32_t left, right, top, bottom;
    int32_t picture;
    bool is_on_full_pad = false;  // then `picture` is a frame of that set

    library::Seb& Set() const { return is_on_full_pad ? R::System::FullPad() : R::System::Button(); }
    int32_t OffFrame() const { return 3 * picture; }
    // A key of the full pad has a single frame, which serves for both; DrawKey is done with such a
    // key before OffFrame could matter.
    int32_t Frame() const { return is_on_full_pad ? picture : OffFrame() + 1; }
    int32_t HeldFrame() const { return is_on_full_pad ? picture : OffFrame() + 2; }
};

// Positive margins carry the touch area beyond the picture, negative ones draw it in: the left
// soft key reaches 10 out on its outer side and stops 2 short of the edge on its inner one. The
// default takes in ID_PAD_MINI and the developer's keys except ID_SKIP2.
KeyKind KindOf(int32_t id) {
    switch (id) {
    case Pad::ID_SOFT1:
    case Pad::ID_SOFT3:
    case Pad::ID_WEB: return {10, -2, 10, 10, KeyKind::SOFT};
    case Pad::ID_SOFT2:
    case Pad::ID_SOFT4: return {-1, 10, 10, 10, KeyKind::SOFT};
    case Pad::ID_SOFTM: return {10, 10, 10, 10, KeyKind::SOFT};
    case Pad::ID_UP: return {-5, -5, -5, -5, 1, true};
    case Pad::ID_RIGHT: return {-5, -5, -5, -5, 2, true};
    case Pad::ID_DOWN: return {-5, -5, -5, -5, 3, true};
    case Pad::ID_LEFT: return {-5, -5, -5, -5, 4, true};
    case Pad::ID_SELECT: return {-15, -15, -15, -15, 5, true};
    case Pad::ID_PAD: return {0, 0, 0, 0, KeyKind::PULL};
    case Pad::ID_SKIP2: return {5, 5, 5, 5, KeyKind::SKIP};
    default: return {1, 1, 0, 0, KeyKind::SMALL};
    }
}

// "r,g,b" or "r,g,b,a"; else 0.
uint32_t ParseColor(std::string_view text) {
    std::vector<int32_t> parts;
    for (const std::string& part : StringUtil::Split(text, ",")) {
        // A part that is no number counts as 0, so "x,0,0" gives opaque black and not the 0 that
        // stands for no colour.
        parts.push_back(library::JInteger::TryParseInt(part).value_or(0));
    }
    if (parts.size() == 3) parts.push_back(255);
    return parts.size() == 4 ? Graphics::GetColorOfRGB(parts[0], parts[1], parts[2], parts[3]) : 0;
}

// Maps two opposite corners, which is enough for a matrix that scales and moves; under a rotation
// they would no longer span the box.
RectF MapBox(const library::Matrix& matrix, const RectF& box) {
    std::array corners = {box.X, box.Y, box.Right(), box.Bottom()};
    matrix.MapPoints(corners);
    return {corners[0], corners[1], corners[2] - corners[0], corners[3] - corners[1]};
}

}  // namespace

VfGamePad::VfGamePad() {
    instance_ = this;
    font_.SetSize(11, false);
    SetScaleRatio(IApplication::GetCurrentApp().GetScaleRatio());
    LoadSetting();
    // The listener holds this pointer, so the destructor has to take it off again by updatedId_.
    // It overwrites onDebugKey_ at each call, so a press does not outlast the update it came in.
    updatedId_ = IApplication::AddUpdated([this] {
        const engine::InputState& input = engine::GetHost().input.State();
        onDebugKey_ = input.pressed[engine::KEY_F1] || input.mouse_pressed[2];
    });
}

VfGamePad::~VfGamePad() {
    IApplication::RemoveUpdated(updatedId_);
    if (instance_ == this) instance_ = nullptr;
}

VfGamePad& VfGamePad::GetInstance() {
    if (!instance_) throw library::StateError("there is no pad yet");
    return *instance_;
}

void VfGamePad::Load() { R::System::Load(); }

// --- State --------------------------------------------------------------------------------------------------

void VfGamePad::SaveSetting() const {
    PlayerPrefs::SetString(PREF_SETTING, pullFullPad_ ? "1" : "0");
    PlayerPrefs::Save();
}

// Reads the first field and ignores others after it. Anything but 1 there, even text that is no
// number, means the cursor keys are put back; with no field at all the present state stays.
void VfGamePad::LoadSetting() {
    const std::vector<std::string> fields = StringUtil::Split(PlayerPrefs::GetString(PREF_SETTING), ",");
    if (!fields.empty()) pullFullPad_ = library::JInteger::TryParseInt(fields.front()) == 1;
}

// The device that was used last decides, for one player may have several at hand.
KeyModes VfGamePad::GetKeyMode() const {
    // Pulled-out cursor keys count as a keyboard, whatever device was used last, so this comes
    // before the other answers.
    if (FullPad && style_ == Styles::Full) return KeyModes::Keyboard;
    // In the editor the preference can stand in for a device; any other value falls through to the
    // real one.
    if (Config::NEXA_EDITOR) {
        const std::string emulated =
            library::ToLowerCase(engine::GetHost().preferences->GetString("JOYSTICK_EMULATION"));
        if (emulated == "keyboard") return KeyModes::Keyboard;
        if (emulated == "joystick") return KeyModes::Joystick;
    }
    switch (Canvas::GetInstance().GetCurrentInputDevice()) {
    case Canvas::InputDevices::Unknown: return defaultKeyMode;
    case Canvas::InputDevices::Keyboard: return KeyModes::Keyboard;
    case Canvas::InputDevices::Joystick: return KeyModes::Joystick;
    default: return KeyModes::None;
    }
}

bool VfGamePad::IsSoftTouchMinimum() const {
    const auto* const form = dynamic_cast<const VfFormBase*>(FormManager::GetInstance().GetTopForm());
    return form && form->GetComponent<VfMenuComponent>();
}

void VfGamePad::ShowCommand(std::string_view labels, bool show) {
    // The entry stays until the same label is set again, and a label without one is shown.
    // DrawLabelledKey looks it up by the text without its colours, so that is the form to pass
    // here.
    for (std::string& label : StringUtil::Split(labels, ",", true)) commandVisibility_[std::move(label)] = show;
}

// --- Labels -------------------------------------------------------------------------------------------------

bool VfGamePad::IsSiteLabel(const std::optional<std::string>& label) {
    // Compares the whole raw label: one that carries colours after a "|" does not match, nor does
    // a missing one.
    return label == "ｻｲﾄ" || label == "site" || label == "web";
}

const std::optional<std::string>& VfGamePad::GetSoftLabel(int32_t id) {
    // The result is a reference, so the empty label must outlive the call.
    static const Canvas::SoftLabel none;
    const Canvas& canvas = Canvas::GetInstance();
    switch (id) {
    case ID_SOFT1: return canvas.GetSoftLabelL();
    case ID_SOFT2: return canvas.GetSoftLabelR();
    case ID_SOFT3: return canvas.GetSoftLabel(Canvas::SOFT_KEY_3);
    case ID_SOFT4: return canvas.GetSoftLabel(Canvas::SOFT_KEY_4);
    // The middle key stands for the third if that has a label, else for the fourth. DrawKeyName
    // chooses its name by the same test.
    case ID_SOFTM: return GetSoftLabel(GetSoftLabel(ID_SOFT3) ? ID_SOFT3 : ID_SOFT4);
    case ID_WEB:
        // The site may be on any of the four keys; the first match wins, and without one the left
        // label serves.
        for (const int32_t key : {ID_SOFT1, ID_SOFT2, ID_SOFT3, ID_SOFT4}) {
            if (IsSiteLabel(GetSoftLabel(key))) return GetSoftLabel(key);
        }
        return canvas.GetSoftLabelL();
    default: return none;
    }
}

// Splits a raw label once and keeps the result under the full string. Entries of a std::map do not
// move when others are added, so callers may hold on to the reference.
const VfGamePad::Label& VfGamePad::ParseLabel(const std::string& label) {
    const auto [entry, is_new] = dicLabels_.try_emplace(label);
    if (is_new) {
        std::vector<std::string> parts = StringUtil::Split(label, "|");
        // Missing colours become empty strings, which ParseColor turns into 0, so the three
        // indices below are valid for a plain "skip" too. Of the text, what follows a comma is
        // dropped.
        parts.resize(3);
        entry->second = {parts[0].substr(0, parts[0].find(',')), ParseColor(parts[1]), ParseColor(parts[2])};
    }
    return entry->second;
}

// Judges a frame by the pixel in its middle, and keeps the answer so that the pixel is read once
// for each frame.
uint32_t VfGamePad::GetButtonLabelColor(int32_t texId) {
    const auto [entry, is_new] = labelColorTable_.try_emplace(texId);
    if (is_new) {
        const library::Seb& seb = R::System::Button();
        const library::Sprite face = seb.GetSprite(texId, 0);
        const Graphics::ARGB middle = Graphics::GetColorElements(seb.GetPixel(texId, 0, face.W / 2, face.H / 2));
        // Compares the mean of the three channels with 127.5 in whole numbers: 120, 120, 140 gives
        // 760 against 765 and so white letters, 130 three times gives 780 and dark ones.
        entry->second = 2 * (middle.R + middle.G + middle.B) <= 3 * 255 ? Graphics::WHITE : DARK;
    }
    return entry->second;
}

// --- Drawing a key ------------------------------------------------------------------------------------------

struct VfGamePad::Key {
    int32_t id;    // as it was placed
    int32_t acts;  // the same, or ID_WEB
    KeyKind kind;
    RectF picture;  // from its origin
    float x, y;     // of that
    float scale;    // of all keys

    void Draw(Graphics& g, int32_t frame) const { VfGamePad::Draw(g, x, y, kind.Set(), frame); }
};

// GetSideSoftScale is a percentage: at 150 the box is 1.5 * 0.667 times that of the frame, about
// its own size.
RectF VfGamePad::GetBRect(const library::Seb& seb, int32_t frame) {
    return seb.GetBRect(frame) * (static_cast<float>(GetSideSoftScale()) * ART_SCALE / 100);
}

void VfGamePad::Draw(Graphics& g, float x, float y, library::Seb& seb, int32_t frame, int32_t anchor, float scale) {
    const float factor = static_cast<float>(GetSideSoftScale()) * scale / 100;
    g.PushMatrix(library::Matrix::Scale(factor, factor));
    const library::ScopeExit end([&] { g.PopMatrix(); });
    seb.DrawAnchor(g, x, y, frame, anchor);
}

// The way every key takes to the screen: find its look, turn the anchor into a corner, remember
// where it lies, draw it, and add an area if DrawKey says that it can be touched. The area gets
// the id the key acts as, which OnTouchEvent later goes by.
void VfGamePad::AddTouch(Graphics& g, float x, float y, int32_t id, int32_t value, bool enable, TouchOption::Ptr opt,
                         int32_t anchor) {
    if (id < ID_SOFT1 || id > ID_PAD_MINI) throw library::ArgumentError("the pad has no key " + std::to_string(id));
    if ((id == ID_DEBUG || id == ID_SKIP || id == ID_SKIP2) && Config::DEBUG && IsOnFirstScreens()) return;
    // The origin goes into x and y before a zero origin replaces it, so the picture, the
    // remembered rectangles and the touch area share the same coordinates. The ScopeExit restores
    // it on the early return below as well.
    x += g.GetOriginFX(), y += g.GetOriginFY();
    g.PushOrigin(0, 0, false);
    const library::ScopeExit end([&] { g.PopOrigin(); });

    const KeyKind kind = KindOf(id);
    const RectF picture = GetBRect(kind.Set(), kind.Frame());
    const auto [left, top] =
        Graphics::GetAnchorPositionF(x + picture.X, y + picture.Y, picture.Width, picture.Height, anchor);
    // A third, fourth or middle key with the site's label acts as ID_WEB but keeps its own id for
    // its look and its place.
    const bool is_site = ID_SOFT3 <= id && id <= ID_SOFTM && IsSiteLabel(GetSoftLabel(id));
    const Key key{id, is_site ? ID_WEB : id, kind, picture, left, top, static_cast<float>(GetSideSoftScale()) / 100};
    // Drawing goes through the local matrix by itself; the rectangles and areas have to be mapped
    // by hand to end up where the key is seen.
    const auto on_pad = [&](const RectF& box) { return g.CheckLocalMatrix() ? MapBox(g.GetLocalMatrix(), box) : box; };
    const auto place = static_cast<Rect>(on_pad({left, top, picture.Width, picture.Height}));
    // Set before DrawKey, so the place is known even for a key that is then hidden or switched
    // off. Ids above ID_WEB belong to none of the three rectangles.
    if (id == ID_SOFT1 || id == ID_WEB) {
        leftSoftRect_ = place;
    } else if (id <= ID_SOFTM) {
        (id == ID_SOFT2 ? rightSoftRect_ : middleSoftRect_) = place;
    }

    // While a finger slides over the cursor keys, the other keys are still drawn but get no area,
    // so the finger cannot set them off.
    if (!DrawKey(g, key, enable) || (tapCursorKey_ && !IsCursorKey(id))) return;
    // Keeps with the area where the picture lies, without the margins; AddKeyEffect draws there
    // after a click.
    if (auto* const area =
            AddTouch(key.acts, on_pad(GetTouchBox(key)), value, GetTouchOption(key.acts, std::move(opt)))) {
        area->SetPaint(place.X, place.Y);
    }
}

// False: it cannot be touched.
bool VfGamePad::DrawKey(Graphics& g, const Key& key, bool enable) {
    if (key.kind.is_on_full_pad) {  // whose background shows it while it rests
        // Select asks for the first touch; a cursor key lights up under any touch, but only once a
        // slide has begun.
        const bool is_held = key.id == ID_SELECT ? CheckFirstTouch(key.id) : tapCursorKey_ && CheckTouch(key.id);
        if (is_held) key.Draw(g, key.kind.HeldFrame());
        return enable;
    }
    const bool pulls = key.id == ID_PAD || key.id == ID_PAD_MINI;
    if (!enable) {
        // A switched-off soft key without a label leaves its place empty.
        if (pulls || GetSoftLabel(key.acts)) key.Draw(g, key.kind.OffFrame());
        return false;
    }
    if (!pulls) return DrawLabelledKey(g, key);
    key.Draw(g, key.kind.Frame());
    if (CheckFirstTouch(key.id)) key.Draw(g, key.kind.HeldFrame());
    // The sign on the key tells what state the pad is in: frame 1 while the cursor keys are out,
    // frame 0 otherwise.
    Draw(g, key.x + key.picture.Width / 2, key.y + key.picture.Height / 2, R::System::PadOn(),
         style_ == Styles::Full ? 1 : 0, CENTRED);
    return true;
}

// Draws a key in layers: picture, held picture, tint, label, and a hint at the button or key that
// presses it. False means a command hidden by ShowCommand, for which AddTouch then adds no area.
bool VfGamePad::DrawLabelledKey(Graphics& g, const Key& key) {
    const Label* label = nullptr;
    if (IsDebugKey(key.acts)) {
        label = &ParseLabel(GetDebugLabel(key.acts));
    } else if (const auto& text = GetSoftLabel(key.acts)) {
        label = &ParseLabel(*text);
    }
    const auto shown = label ? commandVisibility_.find(label->text) : commandVisibility_.end();
    if (shown != commandVisibility_.end() && !shown->second) return false;

    const bool is_held = CheckFirstTouch(key.acts);
    key.Draw(g, key.kind.Frame());
    if (is_held) key.Draw(g, key.kind.HeldFrame());
    // A key without a label is drawn blank and can still be touched.
    if (!label) return true;
    // The tint is the same frame laid over the first in the label's background colour. It is left
    // out while the key is held, so that the held picture shows.
    if (label->background != 0 && !is_held) {
        g.PushBlendMode(Graphics::BLEND_COLOR, label->background);
        g.PushRenderMode(Graphics::OP_ADD, 128, 128);
        key.Draw(g, key.kind.Frame());
        g.PopRenderMode();
        g.PopBlendMode();
    }
    // The first colour that is not 0 wins: that of a derived class, then the label's own, then the
    // usual one. For keys other than the soft ones the usual one depends on the frame on show,
    // since a held frame may be lighter or darker.
    uint32_t color = GetLabelColor(label->text);
    if (color == 0) color = label->color;
    if (color == 0) {
        color = key.kind.picture == KeyKind::SOFT
                    ? VfSoftLabel::labelColor
                    : GetButtonLabelColor(is_held ? key.kind.HeldFrame() : key.kind.Frame());
    }
    DrawLabel(g, key, label->text, color);
    if (library::Joystick::IsShown()) DrawButtonHint(g, key);
    else if (Canvas::GetInstance().IsRealKeyboard() && style_ != Styles::Full) DrawKeyName(g, key);
    return true;
}

void VfGamePad::DrawLabel(Graphics& g, const Key& key, const std::string& text, uint32_t color) {
    const float k = key.scale, y = key.y + key.picture.Bottom() * 0.5f - k;
    float x = key.x + key.picture.Right() * 0.5f - k, width = 42 * k;
    if (key.acts == ID_WEB) {
        // The filter's state is read here, before the next line changes it, and restored when the
        // function ends.
        const library::ScopeExit end([&g, before = g.IsLinearFilter()] { g.LinearFilter(before); });
        g.LinearFilter(true);
        // Two frames take turns, each for 400 ms.
        Draw(g, x - 20 * k, y - 8 * k, R::System::Velmo(),
             static_cast<int32_t>(JSystem::CurrentTimeMillis() / 400 % 2));
        // Makes room for the picture: at k = 1 the text is fitted into 31 instead of 42, about a
        // point 9 further right.
        x += 9 * k, width -= 11 * k;
    }
    const float size = key.kind.picture == KeyKind::SMALL ? 6 : static_cast<float>(g.GetFont().GetHeight());
    // Small letters follow the scale both ways; those of other keys shrink with it but do not
    // grow: at k = 1.5 a size of 6 becomes 9, while a soft key keeps its font. Both branches push
    // a font, as PopFont below expects.
    key.kind.picture == KeyKind::SMALL || k < 1 ? g.PushFont(ToInt(k * size)) : g.PushFont();
    const library::ScopeExit end([&] { g.PopFont(); });
    g.SetColor(color);
    g.DrawText(library::Language::TranslateSoftLabel(text), x - width / 2, y, width, CENTRED);
}

// The button of the controller that presses it.
void VfGamePad::DrawButtonHint(Graphics& g, const Key& key) const {
    using library::Joystick;
    const float k = key.scale, right = key.x + GetBRect(R::System::Button(), key.kind.OffFrame()).Right();
    const int32_t size = ToInt(scaleRatio_ * k / 5);  // its picture is drawn in pixels of the screen
    const bool overlaps = IsOverlapStyle();
    const float inset = (overlaps ? 8.0f : 6.0f) * k;
    const auto show = [&](Joystick::Buttons button, float x, float y) {
        Joystick::ShowFadeButton(g, button, x, y, -1, size);
    };
    // Goes by the id as placed, so a middle key that acts as the site's still shows ZR.
    if (key.id == ID_SOFT1 || key.id == ID_WEB) show(Joystick::L, key.x + inset, key.y);
    if (key.id == ID_SOFT2) show(Joystick::R, right - inset, key.y);
    if (key.id == ID_SOFTM)
        show(Joystick::ZR, right - (overlaps ? 10.0f : 6.0f) * k, key.y + (overlaps ? 4.0f : 5.0f) * k);
}

// The key of a keyboard that presses it, on a small cap in its corner.
void VfGamePad::DrawKeyName(Graphics& g, const Key& key) const {
    constexpr uint32_t CAP = 0xFFFFF5DC, EDGE = 0xFF2A1A32;
    const bool is_corner = key.id == ID_SOFT1 || key.id == ID_SOFT2 || key.id == ID_WEB;
    if (!is_corner && key.id != ID_SOFTM) return;
    const Canvas& canvas = Canvas::GetInstance();
    const int32_t own = key.id == ID_SOFT2 ? Canvas::KEY_SOFT2 : Canvas::KEY_SOFT1;
    // For a corner key, going back comes before the menu, and Shift is the name when it does
    // neither. The canvas knows these keys by its own codes, hence own.
    const char* const name = !is_corner                           ? (GetSoftLabel(ID_SOFT3) ? "F11" : "C")
                             : canvas.GetShowBackSoftKey() == own ? "Esc"
                             : canvas.GetShowMenuSoftKey() == own ? "M"
                                                                  : "Shift";
    const float k = key.scale;
    g.PushFont(ToInt(7 * k));
    const library::ScopeExit end([&] { g.PopFont(); });
    // Measured after PushFont, for the cap must fit the small letters. A name 14 wide gives a cap
    // of 19 at k = 1, with a rim of 1 around the light inside.
    const float width = static_cast<float>(g.StringWidth(name)) + 5 * k, x = key.x + k, y = key.y - 2 * k;
    g.FillRect(x, y, width, 10 * k, EDGE);
    g.FillRect(x + k, y + k, width - 2 * k, 8 * k, CAP);
    g.DrawString(name, x + width / 2, y + 5 * k, CENTRED, EDGE);
}

// --- Its touch area -----------------------------------------------------------------------------------------

RectF VfGamePad::GetTouchBox(const Key& key) const {
    int32_t left = key.kind.left, right = key.kind.right, top = key.kind.top, bottom = key.kind.bottom;
    // The two keys touch each other here, so the right one reaches up 3 instead of 10 and the
    // middle one ends 4 above its lower edge.
    if (isStacked_ && key.id == ID_SOFT2) top = 3;
    if (isStacked_ && key.id == ID_SOFTM) bottom = -4;
    if (IsSoftTouchMinimum()) {
        top = -4;
        // On top of the view the middle key gives way on all sides, not just upwards.
        if (IsOverlapStyle() && key.id == ID_SOFTM) left = right = top = bottom = -2;
    }
    if (tapCursorKey_) {  // the finger slides from one to the next without a gap; less towards the middle
        // From the usual -5 on each side, the up key comes to 5 at the left, right and top and to
        // 0 below, the side towards the middle.
        left += key.id == ID_RIGHT ? 5 : 10, right += key.id == ID_LEFT ? 5 : 10;
        top += key.id == ID_DOWN ? 5 : 10, bottom += key.id == ID_UP ? 5 : 10;
    }
    const RectF& picture = key.picture;
    // The third and fourth numbers are sums, since the box grows on both sides: 10 at the left and
    // -2 at the right move it 10 to the left and make it 8 wider, so it ends 2 inside the picture.
    const RectF margin = Rect(left, top, left + right, top + bottom);
    return {key.x + picture.X - margin.X, key.y + picture.Y - margin.Y, picture.Width - picture.X + margin.Width,
            picture.Height - picture.Y + margin.Height};
}

// Below the view a key's margin gives way to the view's own areas. Keys that are held let others be touched too.
TouchOption::Ptr VfGamePad::GetTouchOption(int32_t id, TouchOption::Ptr opt) const {
    if (!opt) opt = TouchOption::Create();
    if (style_ != Styles::Overlap && style_ != Styles::Tiny) opt->flag |= TouchOption::FLAG_MIN_PRIORITY;
    const bool skips = (id == ID_SKIP || id == ID_SKIP2) && style_ == Styles::Full;
    // Assigns rather than adds, so the low priority set just above and any flags from the caller
    // are dropped for these keys.
    if (id == ID_DIALOG || IsCursorKey(id) || skips) opt->flag = TouchOption::FLAG_THROUGH;
    return opt;
}

library::TouchComponent* VfGamePad::AddTouch(int32_t id, const RectF& box, int32_t value, TouchOption::Ptr opt) {
    const auto whole = static_cast<Rect>(box);
    auto* const area = AddTouchComponent(id, whole.X, whole.Y, whole.Width, whole.Height, value, std::move(opt));
    if (area) SplitOverlaps(*area, Table());
    return area;
}

// --- Touches ------------------------------------------------------------------------------------------------

void VfGamePad::OnTouchEvent(const TouchEvent& event) {
    if (!event.component) return;
    const library::TouchComponent& area = *event.component;
    if (const auto* const kind = Table().Find(area.id); kind && kind->Method) {
        return kind->Method(nullptr, *this, area.id, event.type, area.value, event);
    }
    Canvas& canvas = Canvas::GetInstance();
    // Brackets all key presses made below; the ScopeExit closes it whichever branch is taken.
    canvas.BeginPhysicalInput();
    const library::ScopeExit end([&] { canvas.EndPhysicalInput(); });
    const bool is_click = event.type == TouchEvent::TYPE_CLICK;
    if (IsDebugKey(area.id)) {
        OnTouchDebugKey(event);
    } else if (IsCursorKey(area.id)) {
        OnTouchCursor(event);
    } else if (is_click && (area.id == ID_PAD || area.id == ID_PAD_MINI)) {
        // Saved at once, so the choice is there for the next LoadSetting.
        pullFullPad_ = !pullFullPad_;
        SaveSetting();
    } else if (is_click) {
        // The device is set before the key is sent, so whoever handles the press and asks
        // GetKeyMode finds the keyboard in use.
        if (area.id == ID_SELECT) canvas.SetCurrentInputDevice(Canvas::InputDevices::Keyboard);
        canvas.KeyClick(area.value);
    } else if (area.id == ID_WEB) {
        OnTouchWeb(event);
    }
    // An area that AddTouch gave no paint position has no picture to animate.
    if (is_click && area.paintX != library::TouchComponent::NOT_PAINTED) AddKeyEffect(area);
}

// Held long on the title screen, it opens the transfer of saves.
void VfGamePad::OnTouchWeb(const TouchEvent& event) {
    constexpr int64_t LONG = 5000;  // ms
    const int64_t now = JSystem::CurrentTimeMillis();
    if (event.type == TouchEvent::TYPE_DOWN) webTouchBegin_ = now;
    if (event.type == TouchEvent::TYPE_LOST || event.type == TouchEvent::TYPE_CANCEL) webTouchBegin_ = 0;
    // The time must have begun with a touch on this key: down at 1000, it is due at the first
    // TYPE_ON after 6000. TYPE_CLICK does not come here; OnTouchEvent turns it into a press.
    if (event.type != TouchEvent::TYPE_ON || webTouchBegin_ < 1 || now - webTouchBegin_ <= LONG) return;
    const auto* const form = dynamic_cast<const VfFormBase*>(FormManager::GetInstance().GetTopForm());
    if (!CheckFirstTouch(ID_WEB) || !form || form->FormStyle() != FormStyles::Title) return;
    // Cleared before the form opens, so one long touch opens it once. The returns above leave it
    // running.
    webTouchBegin_ = 0;
    VfSpFormEngine::Show();
}

// Turns a slide over the cursor keys into presses and releases. The first touch sets
// tapCursorKey_, after which entering a key is enough to press it; leaving one releases it but
// does not end the slide.
void VfGamePad::OnTouchCursor(const TouchEvent& event) {
    Canvas& canvas = Canvas::GetInstance();
    const int32_t type = event.type, key = event.component->value;
    // The four ids follow one another from ID_UP, so up, down, left and right are 0 to 3. New
    // cursor keys would need the same order and a larger array.
    bool& is_held = library::At(tapCursorState_, event.component->id - ID_UP);
    if (type == TouchEvent::TYPE_DOWN || (type == TouchEvent::TYPE_ENTER && tapCursorKey_ && !is_held)) {
        canvas.KeyDown(key, true);
        tapCursorKey_ = is_held = true;
    } else if (type == TouchEvent::TYPE_LEAVE || type == TouchEvent::TYPE_LOST || type == TouchEvent::TYPE_CANCEL) {
        // Tests and clears in one step, so a key gets no KeyUp unless it was down, even if
        // TYPE_LEAVE is followed by TYPE_LOST.
        if (std::exchange(is_held, false)) canvas.KeyUp(key);
    }
    canvas.SetCurrentInputDevice(Canvas::InputDevices::Keyboard);
}

void VfGamePad::AddKeyEffect(const library::TouchComponent& area) {
    // The area may carry ID_WEB in place of the id the key was placed with; that has the same soft
    // picture, so the effect still matches.
    const KeyKind kind = KindOf(area.id);
    const float scale = static_cast<float>(GetSideSoftScale()) * ART_SCALE / 100;
    // In the tiny style the first of the two scales is smaller: at a soft scale of 100 the effect
    // is drawn at about 0.467 by 0.667.
    TouchEffectManager::GetInstance().AddEffect(
        *this, VfTouchEffect::ID_BUTTON, static_cast<float>(area.paintX), static_cast<float>(area.paintY), &area,
        {&kind.Set(), kind.HeldFrame(), style_ == Styles::Tiny ? scale * TINY_SCALE : scale, scale});
}

}  // namespace framework
