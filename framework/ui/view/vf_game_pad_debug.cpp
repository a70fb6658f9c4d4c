// The developer's keys on the pad of a debug build. Below an upright view they are always there; above a wide one
// three fingers, F1 or the middle mouse button pull them in.
#include <algorithm>
#include <span>
#include <utility>

#include "engine/host.h"
#include "framework/core/forms/form_manager.h"
#include "framework/ui/view/surface_manager.h"
#include "framework/ui/view/touch_effect_manager.h"
#include "framework/ui/view/vf_game_pad.h"
#include "framework/ui/view/vf_game_view.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/io/system/jsystem.h"
#include "library/io/system/profiler.h"
#include "library/language/language.h"
#include "library/types/graph.h"

namespace framework {

using library::Canvas;
using library::Config;
using library::Graphics;
using library::JSystem;
using library::Rect;
using library::RectF;
using library::TouchEvent;
using library::TouchOption;
using Pad = VfGamePad;

namespace {

// Puts the developer's keys where the pad's style has room for them, slides the panel above the
// view in and out, and carries out what the keys ask for. UpdateDebugPanel settles the panel's
// state first; DrawDebugKeys then picks a layout by style_, hide_ and panelState_, and the layouts
// register their touch areas through AddDebugKey. OnTouchDebugKey answers the events and changes
// hide_, optionPage_ and the like, so a touch shows its effect when the keys are next drawn. The
// build stamp and the notes on the top form are drawn from the same state.
constexpr float DEBUGPANEL_HEIGHT = 22;
constexpr int64_t PANELTIMELENGTH = 200;  // ms in which it slides
constexpr int32_t NOTE_SIZE = 7;
// One more than a Strip holds. DrawDebugStrip uses the spare first cell for the key of the full
// pad, while DrawDebugPanel leaves its last cell empty.
constexpr int32_t CELLS = 7;  // of a strip of keys
// Takes up a cell but adds no key, so the keys after it keep their places. It must differ from
// every real key id.
constexpr int32_t GAP = -1;   // in one

constexpr bool IS_TV_CONSOLE =
    Config::Platform() == Config::Platforms::NSwitch || Config::Platform() == Config::Platforms::PS4;

using Strip = std::array<int32_t, CELLS - 1>;
// Indexed by optionPage_. ID_OPTION closes every page, in the same cell, because it is the key
// that turns to the next one; a page without it could not be left from the strip.
constexpr std::array<Strip, 3> PAGES = {{
    {Pad::ID_HITTEST, Pad::ID_DEBUG, Pad::ID_SKIP, Pad::ID_INFO, Pad::ID_HIDE, Pad::ID_OPTION},
    {Pad::ID_CAPTCHA, Pad::ID_PAUSE, Pad::ID_SLOW, Pad::ID_PROFILE, Pad::ID_TRANSLATE, Pad::ID_OPTION},
    {Pad::ID_LAYOUT, GAP, GAP, GAP, GAP, Pad::ID_OPTION},
}};
constexpr auto PAGE_COUNT = static_cast<int32_t>(PAGES.size());
constexpr Strip TESTERS_STRIP = {GAP, Pad::ID_DEBUG, GAP, Pad::ID_SKIP, Pad::ID_TRANSLATE, GAP};  // with Config::PTW
constexpr Strip CONSOLE_STRIP = {Pad::ID_HITTEST, Pad::ID_PAUSE, Pad::ID_SLOW, Pad::ID_PROFILE, Pad::ID_HIDE, GAP};
constexpr std::array TINY_STRIP = {Pad::ID_CAPTCHA, Pad::ID_DEBUG,     Pad::ID_HIDE,    Pad::ID_LAYOUT,  Pad::ID_PAUSE,
                                   Pad::ID_INFO,    Pad::ID_TRANSLATE, Pad::ID_HITTEST, Pad::ID_PROFILE, Pad::ID_SKIP};

// Of the full pad.
struct CornerKey {
    int32_t page, id;
    float x, y;
};
constexpr CornerKey CORNER_KEYS[] = {
    {0, Pad::ID_DEBUG, 1, 50},    {0, Pad::ID_HITTEST, 30, 50}, {0, Pad::ID_HIDE, 1, 72},   {1, Pad::ID_INFO, 0, 50},
    {1, Pad::ID_CAPTCHA, 30, 50}, {1, Pad::ID_PROFILE, 0, 72},  {2, Pad::ID_LAYOUT, 0, 50},
};

// Reads the host's raw touches, so fingers that lie on no key count too. A touch that has ended or
// was cancelled is left out, even if it is still listed.
int32_t CountFingers() {
    return static_cast<int32_t>(std::ranges::count_if(engine::GetHost().input.State().touches, [](const auto& touch) {
        return touch.phase != engine::TouchPhase::Ended && touch.phase != engine::TouchPhase::Canceled;
    }));
}

void CaptureView() {
    VfGameView& view = VfGameView::GetInstance();
    if (Config::ADMOB_ENABLE) return FormManager::GetInstance().CaptureWithoutAdvertisement(view);
    const library::IApplication& application = library::IApplication::GetCurrentApp();
    std::optional<FormManager::CaptureTables> sizes;
    // The table of sizes goes along only in the editor at exactly 1280 by 720; otherwise the
    // optional stays empty.
    if (Config::NEXA_EDITOR && application.GetWidth() == 1280 && application.GetHeight() == 720) {
        sizes = {{"1280:720,_1280_720_switch"}};
    }
    FormManager::GetInstance().Capture(view, std::move(sizes), {}, false, true);
}

}  // namespace

void VfGamePad::SetLayoutMode(int32_t mode) {
    // Other values are dropped without a change. ID_LAYOUT switches with 1 - layoutMode_, which
    // only works while the field is 0 or 1.
    if (mode != 0 && mode != 1) return;
    layoutMode_ = mode;
    SurfaceManager::GetInstance().SetLayoutMode(mode == 1);
    // Going back to mode 0 also gives up the application's scale ratio, so that none set in the
    // meantime stays in force.
    if (mode == 0) library::IApplication::GetCurrentApp().SetScaleRatio(Graphics::NOT_SET);
}

// Bars part the text from the colours behind it, and an empty part, as in "skip||", leaves the
// first colour out. The slow, pause and page labels are built from the present state on each call.
// ID_SKIP2 has no case of its own and gets the plain "skip" of the default.
std::string VfGamePad::GetDebugLabel(int32_t id) const {
    const FormManager& forms = FormManager::GetInstance();
    switch (id) {
    case ID_DEBUG: return "debug|200,0,0";
    case ID_SKIP: return "skip||0,255,0,64";
    case ID_DIALOG: return "dialog||0,255,0,64";
    case ID_HITTEST: return "hittest";
    case ID_SLOW: return forms.IsSlow() ? "<slow>|128,0,128|0,255,0,64" : "slow|128,0,128|0,255,0,64";
    case ID_OPTION:
        // The page counts from 0 inside and from 1 on the key: page 0 of three reads "1 / 3".
        return std::to_string(optionPage_ + 1) + " / " + std::to_string(PAGE_COUNT) + "|255,255,255|200,0,0,128";
    case ID_LAYOUT: return "viewport";
    case ID_PAUSE: return forms.IsPause() ? "play" : "pause";
    case ID_CAPTCHA: return "captcha";
    case ID_HIDE: return "hide";
    case ID_INFO: return "info";
    case ID_TRANSLATE: return "localize";
    case ID_PROFILE: return "profiler";
    default: return "skip";
    }
}

// Moves the panel round the ring Hide, Pull, Show, Return and back to Hide. A request counts only
// in the two resting states, so one that comes during a slide is ignored, and the slide always
// runs to its end.
void VfGamePad::UpdateDebugPanel() {
    constexpr int64_t HEAD_START = 50;  // ms
    const int64_t now = JSystem::CurrentTimeMillis();
    // onDebugKey_ asks only when it turns from false to true. mouseDown_ still holds its value
    // from the last call here, so it must be updated after this line; otherwise the key would
    // never ask.
    const bool is_asked = CountFingers() >= 3 || (onDebugKey_ && !mouseDown_);
    mouseDown_ = onDebugKey_;
    if (is_asked && (panelState_ == PanelStates::Show || panelState_ == PanelStates::Hide)) {
        panelState_ = panelState_ == PanelStates::Show ? PanelStates::Return : PanelStates::Pull;
        // The start is set 50 ms back, so the first picture already shows some movement and the
        // slide is over after 150 ms instead of 200.
        panelBeginTime_ = now - HEAD_START;
    }
    if (now - panelBeginTime_ < PANELTIMELENGTH) return;
    if (panelState_ == PanelStates::Pull) panelState_ = PanelStates::Show;
    if (panelState_ == PanelStates::Return) panelState_ = PanelStates::Hide;
}

// --- Where they lie -----------------------------------------------------------------------------------------

void VfGamePad::AddDebugKey(Graphics& g, float x, float y, int32_t id, int32_t anchor, int32_t flag) {
    if (id == GAP) return;
    // OnTouchDebugKey holds down the key code of the skip keys and clicks that of the debug key.
    // The others are told apart by id alone and carry 0.
    const int32_t key = id == ID_DEBUG ? Canvas::KEY_0 : id == ID_SKIP || id == ID_SKIP2 ? Canvas::KEY_4 : 0;
    AddTouch(g, x, y, id, key, true, TouchOption::Create(flag), anchor);
}

// While they are hidden, a touch where they would be brings them back.
void VfGamePad::DrawDebugKeys(Graphics& g, const Rect& rect, const Rect& area) {
    const FormManager& forms = FormManager::GetInstance();
    // Comes before the other cases, so under PTW the overlapping pad has just these two keys,
    // without a panel or hiding, and only while a single form is open.
    if (style_ == Styles::Overlap && Config::PTW) {
        if (forms.GetFormsNum() != 1) return;
        const auto y = static_cast<float>(GetGameHeight() - 55);
        AddDebugKey(g, 5, y, ID_DEBUG, Graphics::ANCHOR_LEFT);
        AddDebugKey(g, static_cast<float>(GetGameWidth() - 5), y, ID_SKIP, Graphics::ANCHOR_RIGHT);
    } else if (style_ == Styles::Plain && hide_) {
        // One box covers everything below the view, the other a strip that starts 30 above the
        // pad's lower edge. The lowest priority lets the pad's ordinary keys win where they
        // overlap.
        for (const Rect& box : {area, Rect(0, rect.Bottom() - 30, GetGameWidth(), 35)}) {
            AddTouch(ID_HIDE, box, 0, TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
        }
    } else if (forms.IsCapturing() || forms.IsFormChanging()) {
        return;
    } else if (style_ == Styles::Plain) {
        if (plainSize_ != PlainSize::Mini) DrawDebugStrip(g, area);
    } else if (style_ == Styles::Full) {
        DrawDebugCorner(g, rect);
    } else if (panelState_ != PanelStates::Hide) {
        // Overlap and Tiny end up here, since Draw has already returned for Styles::Hide.
        DrawDebugPanel(g);
    }
}

void VfGamePad::DrawDebugStrip(Graphics& g, const Rect& area) {
    const RectF box = area;
    const auto add = [&](int32_t cell, int32_t id) {
        // Index 2 of the result is the middle of the cell, which is what the centred anchor needs.
        const float x = GetDivisionArea(box.X + 3, box.Right() - 3, 0, cell, CELLS)[2];
        AddDebugKey(g, x, box.Bottom() - 19, id, Graphics::ANCHOR_CENTER);
    };
    int32_t cell = 0;
    add(cell, FullPad && fullPadCapacity_ ? ID_PAD_MINI : GAP);
    // The counter goes up before use, because cell 0 is already taken; the six ids fill cells 1 to
    // 6.
    for (const int32_t id : Config::PTW ? TESTERS_STRIP : library::At(PAGES, optionPage_)) add(++cell, id);
}

void VfGamePad::DrawDebugPanel(Graphics& g) {
    constexpr int32_t CENTRED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
    const int32_t width = GetGameWidth();
    // The panel's background and keys are gone while hidden, but a strip of 32 along the top still
    // takes the touch that brings them back.
    if (hide_) {
        AddTouch(ID_HIDE, Rect(0, 0, width, 32), 0);
        return;
    }
    const auto age = static_cast<float>(JSystem::CurrentTimeMillis() - panelBeginTime_);
    const float way = library::Graph::Easing(0.0f, 1.0f, static_cast<float>(PANELTIMELENGTH), age, 0.0f);
    // The share of the panel that is out of sight. Pull runs it from 1 to 0 and Return from 0 to
    // 1: at 1 the top is at -22, just above the screen, at 0 it is at 0 and the keys are centred
    // on 11. Show needs its own case, as the age keeps growing after the slide.
    const float hidden = panelState_ == PanelStates::Show ? 0 : panelState_ == PanelStates::Pull ? 1 - way : way;
    const float top = -DEBUGPANEL_HEIGHT * hidden, y = top + DEBUGPANEL_HEIGHT / 2;
    g.FillRect(0, top, static_cast<float>(width), DEBUGPANEL_HEIGHT, Graphics::GetColorOfRGB(0, 0, 0, 64));
    int32_t cell = 0;
    if (style_ == Styles::Tiny) {
        for (const int32_t id : TINY_STRIP) {
            const auto x = static_cast<float>(width / 18 + cell++ * (width / 9));
            AddDebugKey(g, x, y, id, CENTRED, TouchOption::FLAG_TOP_PRIORITY);
        }
        return;
    }
    // Consoles get one fixed strip without a page key. The editor keeps the pages even when its
    // platform is a console.
    const bool is_console = !Config::NEXA_EDITOR && (IS_TV_CONSOLE || Config::IsXboxConsole());
    const auto middle = static_cast<float>(width / 2);
    for (const int32_t id : is_console ? CONSOLE_STRIP : library::At(PAGES, optionPage_)) {
        const float x = GetDivisionArea(middle - 97, middle + 137, 0, cell++, CELLS)[2];
        // The cell was counted in the line above, so leaving out the captcha key on x86 makes a
        // gap and does not move the keys after it.
        if (id != ID_CAPTCHA || Config::Platform() != Config::Platforms::x86) AddDebugKey(g, x, y, id, CENTRED);
    }
}

void VfGamePad::DrawDebugCorner(Graphics& g, const Rect& rect) {
    if (hide_) {
        AddTouch(ID_HIDE, Rect(1, rect.Y + 50, 55, 40), 0);
        return;
    }
    const auto top = static_cast<float>(rect.Y);
    for (const CornerKey& key : CORNER_KEYS) {
        // Under PTW the debug key is there whatever the page; otherwise only the keys of the
        // present page are.
        if (Config::PTW ? key.id == ID_DEBUG : key.page == optionPage_) AddDebugKey(g, key.x, top + key.y, key.id, 0);
    }
    // No entry of CORNER_KEYS uses this place, so the page key stays put while the pages change
    // around it.
    if (!Config::PTW) AddDebugKey(g, 30, top + 72, ID_OPTION, 0);
    AddDebugKey(g, 188, top + 53, ID_SKIP2, 0);
}

// --- Notes --------------------------------------------------------------------------------------------------

void VfGamePad::DrawBuildStamp(Graphics& g, const Rect& rect) const {
    const FormManager& forms = FormManager::GetInstance();
    // Captured pictures must not carry the stamp, and it is shown only while the boot or title
    // form lies at the bottom.
    if (Config::NEXA_EDITOR || forms.IsCapturing() || !IsOnFirstScreens()) return;
    const RectF box = rect;
    const std::string stamp = "BUILD TIME  " + Config::BUILD_TIMESTAMP;
    if (style_ == Styles::Full) {
        DrawNote(g, "BUILD TIME", box.Right() - 32, box.Y + 78, NOTE_SIZE, Graphics::ANCHOR_CENTER);
        DrawNote(g, Config::BUILD_TIMESTAMP, box.Right() - 32, box.Y + 88, NOTE_SIZE, Graphics::ANCHOR_CENTER);
    } else if (style_ == Styles::Overlap && IS_TV_CONSOLE) {
        const auto* const top = dynamic_cast<const VfFormBase*>(forms.GetTopForm());
        if (!top || top->FormStyle() != FormStyles::Title) return;
        const std::string held = std::to_string(Canvas::GetInstance().GetJoystickPressCount(library::Joystick::ZL));
        g.PushFont(NOTE_SIZE);
        g.SetColor(Graphics::BLACK);
        g.DrawStringBold(stamp, 2, 8, Graphics::WHITE, Graphics::ANCHOR_LEFT);
        g.DrawStringBold("<btn=8,0> : セーブデータ受信(" + held + ")", 2, 25, Graphics::WHITE, Graphics::ANCHOR_LEFT);
        g.PopFont();
    } else {
        // Plain style with the keys in sight needs 22 to clear their strip. With them hidden, a
        // pad that can be pulled up needs 24.5.
        float above = 2.5f;  // the lower edge, or the keys that lie there
        if (style_ == Styles::Plain && !hide_) above = 22;
        if (style_ == Styles::Plain && hide_ && FullPad && fullPadCapacity_) above = 24.5f;
        DrawNote(g, stamp, static_cast<float>(rect.Center().X), box.Bottom() - above, NOTE_SIZE,
                 Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM);
    }
}

// The kind and state of the top form, and what the wheel does.
void VfGamePad::DrawInformation(Graphics& g) const {
    const FormManager& forms = FormManager::GetInstance();
    const auto* const form = dynamic_cast<const VfFormBase*>(forms.GetTopForm());
    if (hide_ || !form || forms.IsCapturing()) return;
    std::string text;
    for (const VfFormBase::Setting* setting : {form->TypeSetting(), form->StateSetting()}) {
        // Either setting may be null and is then passed over; with both, a colon joins them.
        if (setting) text += (text.empty() ? "" : ":") + setting->ToString();
    }
    DrawNote(g, text, 30, 0.5f, NOTE_SIZE, Graphics::ANCHOR_DEFAULT);
    DrawNote(g, Canvas::GetInstance().GetMouseWheelMode() == 1 ? "WheelMode [十字]" : "WheelMode [ｽﾞｰﾑ]", 30, 8.5f,
             NOTE_SIZE, Graphics::ANCHOR_DEFAULT);
}

// --- What they do -------------------------------------------------------------------------------------------

void VfGamePad::OnTouchDebugKey(const TouchEvent& event) {
    constexpr int64_t LONG = 500;  // ms
    Canvas& canvas = Canvas::GetInstance();
    FormManager& forms = FormManager::GetInstance();
    const int32_t id = event.component->id, key = event.component->value, type = event.type;
    const int64_t now = JSystem::CurrentTimeMillis();

    if (id == ID_SKIP || id == ID_SKIP2 || id == ID_DIALOG) {
        // A new form lets go of all keys; this one is held again.
        const bool is_dropped = type == TouchEvent::TYPE_ON && !canvas.CheckKeyState(key) && CheckFirstTouch(id);
        if (type == TouchEvent::TYPE_DOWN || is_dropped) canvas.KeyDown(key, true);
        // Being held from down to lost or cancel lets a long press go on skipping. Both endings
        // must release the key, or it would stay down after the finger is gone.
        if (type == TouchEvent::TYPE_LOST || type == TouchEvent::TYPE_CANCEL) canvas.KeyUp(key);
    } else if (type == TouchEvent::TYPE_DOWN) {
        switch (id) {
        case ID_PAUSE:
            forms.SetPause(!forms.IsPause());
            TouchEffectManager::GetInstance().Clear();
            break;
        // Only remembered here; the click below measures how long the press lasted.
        case ID_HIDE: hideOnTime_ = now; break;
        case ID_TRANSLATE: library::Language::SetTranslateEnable(!library::Language::TranslateEnable()); break;
        case ID_PROFILE: library::Profiler::ChangePattern(); break;
        default: break;
        }
    } else if (type == TouchEvent::TYPE_CLICK) {
        switch (id) {
        case ID_DEBUG: canvas.KeyClick(key); break;
        case ID_HITTEST: visibleTouchRange_ = !visibleTouchRange_; break;
        case ID_SLOW: forms.SetSlow(!forms.IsSlow()); break;
        case ID_OPTION: optionPage_ = (optionPage_ + 1) % PAGE_COUNT; break;
        case ID_LAYOUT: SetLayoutMode(1 - layoutMode_); break;
        case ID_CAPTCHA: CaptureView(); break;
        case ID_HIDE:  // a long press keeps the frame rate
            hide_ = !hide_;
            // Pressed at 1000 and let go at 1600, the key hides the others but leaves SHOW_FPS on,
            // since 600 is more than 500; let go at 1400 it turns it off. Bringing the keys back
            // always turns it on.
            Config::SHOW_FPS = !hide_ || (hideOnTime_ != 0 && now - hideOnTime_ > LONG);
            break;
        case ID_INFO: infomation_ = !infomation_; break;
        default: break;
        }
    }
}

}  // namespace framework
