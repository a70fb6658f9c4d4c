/*
 * Fits the view, the pad and the banner to the screen and draws them with the touch effects on
 * top. Setup hands the manager to Canvas; AdjustSurfaceLayout then works in a fixed order:
 * orientation and full screen, the measuring, the pad's style, its height, and last the places. A
 * Room carries the measured pixels between these steps, while the style and the pad's capacity are
 * kept in the pad itself. MeasureRoom also leaves showSafeArea_ for Draw. The player's choice of
 * orientation is kept in PlayerPrefs and applied again by UpdateOrientation.
 */
#include "framework/ui/view/surface_manager.h"

#include <algorithm>
#include <utility>

#include "framework/core/forms/form_manager.h"
#include "framework/core/types.h"
#include "framework/ui/r.h"
#include "framework/ui/view/touch_effect_manager.h"
#include "framework/ui/view/vf_game_banner.h"
#include "framework/ui/view/vf_game_view.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/storage/player_prefs.h"
#include "library/media/dedazive.h"
#include "library/native/velmo_plugin.h"
#include "library/types/graph.h"

namespace framework {

using library::Canvas;
using library::Config;
using library::IApplication;
using library::PlayerPrefs;
using library::ToInt;
using library::VelmoPlugin;
using PadStyles = VfGamePad::Styles;

namespace {

constexpr int32_t VIEW_WIDTH = 240;  // units, on an upright screen
constexpr int32_t AUTOMATIC = -1;    // orientation
constexpr bool IS_ANDROID = Config::Platform() == Config::Platforms::Android;

IApplication& App() { return IApplication::GetCurrentApp(); }

bool IsUpright(int32_t orientation) { return orientation == 0 || orientation == 2; }

// That one if it is upright, else the present one, else the plain one.
int32_t ChooseUpright(int32_t wanted) {
    // AUTOMATIC is not upright either, so it leads to the present orientation, or to 0 while the
    // device lies on its side.
    if (IsUpright(wanted)) return wanted;
    return IsUpright(App().GetOrientation()) ? App().GetOrientation() : 0;
}

// On its side a device has width and height exchanged, so the test is reversed: 1280 by 800 held
// sideways is not a wide device. A square one never is.
bool IsWideDevice(int32_t width, int32_t height) { return App().IsSide() ? width < height : width > height; }

bool CanTurn() { return Config::SCREEN_ROTATION && !Config::ADMOB_ENABLE; }

// The topmost form that fills the screen decides, even with smaller forms above it. Null if there
// is none.
const VfFormBase* FindFullScreenForm() {
    const FormManager& forms = FormManager::GetInstance();
    for (int32_t i = forms.GetFormsNum() - 1; i >= 0; --i) {
        const auto* const form = dynamic_cast<const VfFormBase*>(forms.GetForm(i));
        if (form && form->IsFilledScreen()) return form;
    }
    return nullptr;
}

// A form may have other labels in another style.
void RefreshSoftLabels() {
    auto* const form = dynamic_cast<VfFormBase*>(FormManager::GetInstance().GetTopForm());
    if (!form) return;
    try {
        // The form renews its labels before Canvas takes them up. An error here is only logged, so
        // that the layout can go on.
        form->UpdateSoftLabel();
        Canvas::GetInstance().UpdateSoftLabel();
    } catch (const std::exception& error) { library::Log::Swallowed("UpdateSoftLabel", error); }
}

}  // namespace

// --- Start and end ------------------------------------------------------------------------------------------

void SurfaceManager::Setup() {
    if (instance_) return;
    // instance_ is a bare pointer that does not keep the manager alive; the destructor clears it.
    const std::shared_ptr<SurfaceManager> manager(new SurfaceManager);
    Canvas::GetInstance().SetSurfaceManager(manager);
}

SurfaceManager::SurfaceManager() : wide_(IsWideDevice(App().GetWidth(), App().GetHeight())) {
    LoadOrientation();
    R::Component::Load();
    VfGameView::Load();
    view_ = Types::GameView.Create();
    gpad_ = Types::GamePad.Create();
    gban_ = Types::GameBanner.Create();
    surfaceList_ = {view_, gpad_, gban_};
    // Set last: if anything above throws, instance_ stays null and Setup can be tried again. Until
    // then GetInstance throws, also for the surfaces being created.
    instance_ = this;
}

SurfaceManager::~SurfaceManager() {
    instance_ = nullptr;
    // Effects point to their surfaces, so they are released here, while the members view_, gpad_
    // and gban_ still exist.
    TouchEffectManager::Release();
    R::Component::resource.reset();
    R::System::resource.reset();
}

SurfaceManager& SurfaceManager::GetInstance() {
    if (!instance_) throw library::StateError("the screen is not set up yet");
    return *instance_;
}

// --- How the device is held ---------------------------------------------------------------------------------

void SurfaceManager::LoadOrientation() {
    autoRotation_ = PlayerPrefs::GetInt(PREF_AUTO_ROTATION, 1) == 1;
    screenOrientation_ = PlayerPrefs::GetInt(PREF_SCREEN_ORIENTATION, AUTOMATIC);
    // Nothing is stored on the first start, so the present orientation is taken and written down
    // as the one to keep.
    if (screenOrientation_ == AUTOMATIC) {
        screenOrientation_ = App().GetOrientation();
        PlayerPrefs::SetInt(PREF_SCREEN_ORIENTATION, screenOrientation_);
        PlayerPrefs::Save();
    }
    if (Config::SCREEN_ROTATION) App().SetOrientation(autoRotation_ ? AUTOMATIC : ChooseUpright(screenOrientation_));
}

void SurfaceManager::SetAutoRotation(bool enable) {
    if (!CanTurn()) return;
    SurfaceManager& manager = GetInstance();
    manager.autoRotation_ = enable;
    // Switching off freezes the orientation of this moment; switching on leaves the older one
    // stored. The screen itself follows at the next UpdateOrientation.
    if (!enable) manager.screenOrientation_ = App().GetOrientation();
    PlayerPrefs::SetInt(PREF_AUTO_ROTATION, enable ? 1 : 0);
    PlayerPrefs::SetInt(PREF_SCREEN_ORIENTATION, manager.screenOrientation_);
    PlayerPrefs::Save();
}

bool SurfaceManager::IsAutoRotation() { return CanTurn() && instance_ && instance_->autoRotation_; }

void SurfaceManager::UpdateOrientation() const {
    // Without a form that fills the screen, or in a landscape game, the orientation stays as it
    // is.
    const VfFormBase* const form = Config::SCREEN_ROTATION && !Config::LANDSCAPE_GAME ? FindFullScreenForm() : nullptr;
    if (!form) return;
    const int32_t wanted = autoRotation_ ? AUTOMATIC : screenOrientation_;
    // With automatic turning, a form that can rotate passes on AUTOMATIC. One that cannot, on a
    // device held at 1, gets 0.
    App().SetOrientation(form->CanRotatateScreen() && !Config::ADMOB_ENABLE ? wanted : ChooseUpright(wanted));
}

void SurfaceManager::UpdateFullscreen() const {
    constexpr int32_t FIRST_SDK_WITH_BAR = 24;
    constexpr int64_t SETTLE = 100;  // ms until the device knows its new size
    const bool is_full = App().GetHeight() < App().GetWidth() || !StatusBar || Config::LANDSCAPE_GAME ||
                         (IS_ANDROID && VelmoPlugin::GetSDK() < FIRST_SDK_WITH_BAR);
    Canvas& canvas = Canvas::GetInstance();
    // Leaving here when nothing changes also avoids the wait below on each layout.
    if (is_full == canvas.IsFullscreen()) return;
    canvas.Fullscreen(is_full);
    // A pad without height has not been placed yet. Waiting then lets MeasureRoom, which comes
    // later, read the settled size.
    if (gpad_->GetHeight() == 0) library::JThread::Sleep(SETTLE);
}

// --- Layout -------------------------------------------------------------------------------------------------

// In pixels. The heights are without the advertisement or the device's own strip.
struct SurfaceManager::Room {
    int32_t width, height;                // of the application
    int32_t canvas_width, canvas_height;  // of what is drawn on
    int32_t banner = 0;
    float scale = 100;

    // The scale is in percent: 240 units at 150 are 360 pixels. The 0.01 lifts a product that
    // float arithmetic leaves just under a whole number.
    int32_t ToPixels(int32_t units) const { return ToInt(scale * static_cast<float>(units) / 100 + 0.01f); }
    int32_t ViewportHeight() const { return ToInt(scale * static_cast<float>(App().GetViewport()[1]) / 100); }
};

int32_t SurfaceManager::GetSafeAreaBottom() {
    // This goes by the style the pad has now; during a layout MeasureRoom asks before ChooseStyle
    // has run.
    if (VfGamePad::GetInstance().IsOverlapStyle()) return 0;
    const auto insets = VelmoPlugin::GetSafeArea();
    return insets ? 3 * (*insets)[VelmoPlugin::SAFEAREA_BOTTOM] : 0;
}

void SurfaceManager::UpdateAdMobView() {
    if (FormManager::GetInstance().IsCapturing()) return;
    Canvas::GetInstance().UpdateAdMobView();
    VfGamePad::SIZE_PLAIN = VfGamePad::SIZE_PLAIN_DEFAULT;
}

void SurfaceManager::AdjustSurfaceLayout() {
    if (FormManager::GetInstance().GetFormsNum() == 0) return;
    // These three come before MeasureRoom because they can change the sizes it reads.
    UpdateOrientation();
    UpdateFullscreen();
    UpdateAdMobView();
    const Room room = MeasureRoom();
    view_->SetScaleRatio(room.scale);
    gpad_->SetScaleRatio(room.scale);

    const Canvas& canvas = Canvas::GetInstance();
    const int32_t status_bar = StatusBar && !canvas.IsFullscreen() ? canvas.GetStatusBarHeight() : 0;
    // Whether the full pad fits below the viewport and the status bar: with 1280, 480 and 50
    // pixels, 750 are left for it. ChooseStyle and FitPlainPad read the result, so it must be set
    // before them.
    gpad_->fullPadCapacity_ = room.height - room.ViewportHeight() - status_bar >= room.ToPixels(VfGamePad::SIZE_FULL);
    const PadStyles style = ChooseStyle();
    // The exchange stands first so that the new style is stored in any case. The first layout does
    // not count as a change.
    const bool has_changed = std::exchange(gpad_->style_, style) != style && adjusted_;
    if (has_changed) RefreshSoftLabels();

    // Only these two styles take height from the view; the others give 0.
    const int32_t pad_height = style == PadStyles::Full    ? room.ToPixels(VfGamePad::SIZE_FULL)
                               : style == PadStyles::Plain ? FitPlainPad(room)
                                                           : 0;
    // Back from pixels to units: 300 pixels at scale 150 are 200.
    gpad_->padHeight_ = ToInt(static_cast<float>(pad_height) * 100 / room.scale);
    PlaceSurfaces(room, pad_height);

    const bool is_tv = Config::Platform() == Config::Platforms::NSwitch || Config::IsPS4();
    if (Config::DEBUG && has_changed && gpad_->IsOverlapStyle() && !is_tv) gpad_->ShowDebugPanel();
    adjusted_ = true;
}

SurfaceManager::Room SurfaceManager::MeasureRoom() {
    constexpr int32_t AD_SIZE_ALWAYS = 4;  // also on a wide screen
    const Canvas& canvas = Canvas::GetInstance();
    Room room{App().GetWidth(), App().GetHeight(), canvas.GetWidth2(), canvas.GetHeight2()};
    // While a device turns, it tells its new orientation and its new size at different times.
    if (IS_ANDROID && !Config::NEXA_EDITOR && room.width != room.height &&
        IsWideDevice(room.width, room.height) != wide_) {
        // An upright phone that still reports 1280 by 720 looks wide while wide_ is false, so both
        // pairs are exchanged, to 720 by 1280 for the application.
        std::swap(room.width, room.height);
        std::swap(room.canvas_width, room.canvas_height);
    }
    const bool has_banner = Config::ADMOB_ENABLE && (room.height > room.width || Config::AD_SIZE == AD_SIZE_ALWAYS);
    // Either the banner or the device's strip is taken off, never both.
    const int32_t taken = has_banner ? App().GetBannerHeight() : GetSafeAreaBottom();
    showSafeArea_ = !has_banner && taken > 0;
    room.banner = has_banner ? taken : 0;
    room.height -= taken;
    room.canvas_height -= taken;
    room.scale = App().GetScaleRatio();
    return room;
}

PadStyles SurfaceManager::ChooseStyle() const {
    // The player's wish counts only while cursor keys exist and the full pad fits.
    const bool is_pulled = VfGamePad::FullPad && gpad_->fullPadCapacity_ && gpad_->PullFullPad();
    const PadStyles style = is_pulled ? PadStyles::Full : VfGamePad::DefaultStyle;
    // A wide or square screen overrides even a pulled pad. A landscape game does so on an upright
    // screen too, unless the style is Tiny.
    const bool is_wide = App().GetWidth() >= App().GetHeight() || (Config::LANDSCAPE_GAME && style != PadStyles::Tiny);
    return gpad_->OnUpdateStyle(is_wide ? PadStyles::Overlap : style);
}

// Its whole height is for the developer's keys, or for the key that pulls it out on a tall screen.
int32_t SurfaceManager::FitPlainPad(const Room& room) {
    using PlainSize = VfGamePad::PlainSize;
    const int32_t plain = room.ToPixels(VfGamePad::SIZE_PLAIN), smart = room.ToPixels(VfGamePad::SIZE_PLAIN_SMART);
    // What is left below a square view of full width and the status bar.
    const int32_t free = room.height - room.ToPixels(VIEW_WIDTH) - Canvas::GetInstance().GetStatusBarHeight();
    int32_t height = plain;
    // The plain height is kept only if debug keys are shown, there is room for them and no picture
    // is being captured.
    if (!Config::DEBUG || !gpad_->ShowDebug() || free < plain || FormManager::GetInstance().IsCapturing()) {
        // Width as a percentage of height: 720 by 1280 gives 56, so Easing gets 1 beside the plain
        // and smart heights.
        const int32_t aspect = library::Div(room.canvas_width * 100, room.canvas_height);
        height = VfGamePad::FullPad && gpad_->fullPadCapacity_
                     ? library::Graph::Easing(plain, smart, 10, aspect - 55, 0)
                     : room.ToPixels(VfGamePad::SIZE_PLAIN_MIN);
    }
    // Named after the height that came out, not after the branch taken. The larger limit is tested
    // first.
    gpad_->plainSize_ = height >= plain ? PlainSize::Full : height >= smart ? PlainSize::Smart : PlainSize::Mini;
    return height;
}

void SurfaceManager::PlaceSurfaces(const Room& room, int32_t pad_height) {
    const auto place = [](library::SurfaceBase& surface, int32_t x, int32_t y, int32_t width, int32_t height) {
        // Effects belong to the old size, so a resize removes them; a mere move keeps them.
        if (width != surface.GetWidth() || height != surface.GetHeight()) {
            TouchEffectManager::GetInstance().RemoveSurface(surface);
        }
        surface.SetLocation(x, y);
        surface.SetSize(width, height);
    };
    const bool banner_is_above = Config::AD_LOCATION == 0;
    const int32_t top = banner_is_above ? room.banner : 0;
    // The pad covers the whole canvas, also behind the view; pad_height only says how much the
    // view must leave free.
    place(*gpad_, 0, top, room.canvas_width, room.canvas_height);

    if (Config::LANDSCAPE_GAME || gpad_->Style() == PadStyles::Overlap || gpad_->Style() == PadStyles::Tiny) {
        place(*view_, 0, top, room.canvas_width, room.canvas_height);
    } else {
        const int32_t width = room.ToPixels(VIEW_WIDTH), above_pad = room.canvas_height - pad_height;
        const bool under_bar =
            Config::APPLI_TYPE == Config::APPLITYPE_IPHONE && !FormManager::GetInstance().IsCapturing();
        int32_t height = above_pad - (under_bar ? Canvas::GetInstance().GetStatusBarHeight() : 0);
        if (layoutMode_) height = std::min(height, room.ViewportHeight());
        // The lower edge stays on the pad whatever the height. With 980 pixels above the pad and a
        // bar of 60, the view is 920 high and starts at 60 below top; if layout mode cuts it to
        // 720, it starts at 260.
        place(*view_, (room.canvas_width - width) / 2, top + above_pad - height, width, height);
    }

    if (Config::ADMOB_ENABLE) {
        // canvas_height is already less by the banner, so below the canvas is just where its room
        // begins.
        place(*gban_, 0, banner_is_above ? 0 : room.canvas_height, room.width, room.banner);
    } else {
        gban_->SetLocation(0, App().GetHeight());  // off the screen
    }
}

// --- Drawing ------------------------------------------------------------------------------------------------

void SurfaceManager::Draw(library::Graphics& g) {
    constexpr int32_t IMG_SAFE_AREA = 8;
    const int32_t strip = showSafeArea_ ? GetSafeAreaBottom() : 0;
    if (library::Image* const image = strip > 0 ? library::Dedazive::GetImage(IMG_SAFE_AREA) : nullptr) {
        const library::RectF box = library::Rect(0, gpad_->GetY() + gpad_->GetHeight(), gpad_->GetWidth(), strip);
        // No more rows are read than the image has; a strip higher than that stretches them.
        g.DrawScaledImage(image, box, {0, 0, image->GetWidth(), std::min(strip, image->GetHeight())});
    }
    SurfaceManagerBase::Draw(g);
    TouchEffectManager& effects = TouchEffectManager::GetInstance();
    effects.Draw(g);
    // The effects advance once per picture and after drawing, so a new one is seen before Frame
    // can end it.
    effects.Frame();
}

void SurfaceManager::DrawComponents(library::Graphics& g) {
    // The touch areas are drawn only while they are switched on and the pad or the view is being
    // touched.
    if (gpad_->IsTouchRangeVisible() && (gpad_->IsTouch() || view_->IsTouch())) SurfaceManagerBase::DrawComponents(g);
}

}  // namespace framework
