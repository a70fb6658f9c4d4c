// Screen and application area.
#include <algorithm>
#include <atomic>

#include "engine/host.h"
#include "library/native/fep_panel.h"
#include "library/native/plugin_call.h"
#include "library/native/velmo_plugin.h"
#include "library/types/geometry/alignment.h"
#include "library/types/numbers.h"
#include "library/types/geometry/size.h"

namespace library {

namespace {

// The last scale ratio and what it was worked out for.
struct ScaleRatio {
    int32_t request_width = 0, request_height = 0;
    int32_t app_width = 0, app_height = 0;
    int32_t frame = 0;
    float ratio = 0;
    float base = 0;  // game pixels along the side that is kept while a text-entry panel is up
};

struct ScreenAnswers {
    CachedAnswer<bool> is_tablet;
    CachedAnswer<int32_t> system_bar_height, status_bar_position;
    CachedAnswer<int32_t> app_width, app_height;
    CachedAnswer<ScaleRatio> scale_ratio;
    std::atomic<int32_t> last_width = 0, last_height = 0;
    std::atomic<bool> is_fullscreen = false;  // the wish; the window of a desktop stays as the player has it
};

ScreenAnswers& KnownScreen() {
    static ScreenAnswers answers;
    return answers;
}

// While a panel covers the screen, its size is what it was before.
int32_t ReadScreen(int32_t (*read)(const engine::Screen&), std::atomic<int32_t>& last) {
    return OnMainThread([&] {
        if (!FepPanel::Current()) last = read(*engine::GetHost().screen);
        return last.load();
    });
}

bool HasNoStatusBar() {
    return Config::APPLI_TYPE == Config::APPLITYPE_STEAM ||
           (Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && VelmoPlugin::GetSDK() > 25);
}

int32_t ReadAppSide(std::string_view method, int32_t screen_side) {
    if (!IsAndroidRun()) return screen_side;
    return ScaleToRendering(static_cast<float>(PluginBase::CallStatic<int32_t>(PLUGIN_UTILITY, method, {})));
}

int32_t ReadAppWidth() { return ReadAppSide("getAppWidth", VelmoPlugin::GetWidth()); }

int32_t ReadAppHeight() {
    constexpr int32_t BUILDTYPE_SUBSCRIPTION = 3;
    const int32_t height = VelmoPlugin::GetHeight();
    if (Config::BUILD_TYPE == BUILDTYPE_SUBSCRIPTION && VelmoPlugin::GetSDK() >= 26) return height;
    return ReadAppSide("getAppHeight", height);
}

float ReadScaleRatio(const ScaleRatio& scale) {
    if (IsAndroidRun()) {
        const int32_t banner = Config::ADMOB_ENABLE ? -GetBridgeApplication().GetBannerHeight() : 0;
        const auto ratio = PluginBase::CallStatic<float>(PLUGIN_UTILITY, "getScaleRatio",
                                                         {scale.request_width, scale.request_height, 0, banner});
        return ratio * GetBridgeApplication().GetResolutionScaleRatio() / 100;
    }
    return std::min(static_cast<float>(scale.app_width) * 100 / static_cast<float>(scale.request_width),
                    static_cast<float>(scale.app_height) * 100 / static_cast<float>(scale.request_height));
}

bool IsPortrait() { return VelmoPlugin::GetWidth() < VelmoPlugin::GetHeight(); }

}  // namespace

Alignment VelmoPlugin::sensorHousingAlignment_ = Alignment::Left;

int32_t ScaleToRendering(float pixels) {
    return ToInt(GetBridgeApplication().GetResolutionScaleRatio() * pixels / 100 + 0.01f);
}

int32_t VelmoPlugin::GetWidth() {
    return ReadScreen([](const engine::Screen& screen) { return screen.Width(); }, KnownScreen().last_width);
}

int32_t VelmoPlugin::GetHeight() {
    return ReadScreen([](const engine::Screen& screen) { return screen.Height(); }, KnownScreen().last_height);
}

int32_t VelmoPlugin::GetAppWidth() {
    return Config::NEXA_EDITOR ? ReadAppWidth() : KnownScreen().app_width.Get(ReadAppWidth);
}

int32_t VelmoPlugin::GetAppHeight() {
    return Config::NEXA_EDITOR ? ReadAppHeight() : KnownScreen().app_height.Get(ReadAppHeight);
}

void VelmoPlugin::UpdateAppSize() {
    const std::optional<int32_t> width = KnownScreen().app_width.Peek(), height = KnownScreen().app_height.Peek();
    if (!width || !height || IsPortrait() == (*width < *height)) return;
    KnownScreen().app_width.Set(height);
    KnownScreen().app_height.Set(width);
}

void VelmoPlugin::ResetAppSize() {
    ResetResolution();
    GetAppWidth();
    GetAppHeight();
}

void VelmoPlugin::ResetResolution() {
    KnownScreen().app_width.Set(std::nullopt);
    KnownScreen().app_height.Set(std::nullopt);
}

float VelmoPlugin::GetScaleRatio(int32_t width, int32_t height) {
    ScaleRatio scale = KnownScreen().scale_ratio.Peek().value_or(ScaleRatio());
    const int32_t frame = GetBridgeApplication().GetTotalFrames();
    const int32_t app_width = GetAppWidth(), app_height = GetAppHeight();
    if (scale.ratio != 0 && scale.request_width == width && scale.request_height == height &&
        scale.app_width == app_width && scale.app_height == app_height && scale.frame == frame) {
        return scale.ratio;
    }
    scale.frame = frame;
    const auto side = static_cast<float>(Config::LANDSCAPE_GAME ? height : width);
    if (FepPanel::Current() && scale.base > 0) {
        KnownScreen().scale_ratio.Set(scale);
        return side * 100 / scale.base;
    }
    scale.request_width = width;
    scale.request_height = height;
    scale.app_width = app_width;
    scale.app_height = app_height;
    scale.ratio = ReadScaleRatio(scale);
    scale.base = side * 100 / scale.ratio;
    KnownScreen().scale_ratio.Set(scale);
    return scale.ratio;
}

Size VelmoPlugin::GetSteamScreenSize() {
    const int32_t screen_width = GetWidth();
    int32_t width = GetHeight() * 250 / 100, height = GetHeight();
    if (width >= screen_width || !GetBridgeApplication().IsScreenLimited()) {
        width = screen_width;
        if (width < height * 100 / 75) height = width * 75 / 100;
    }
    return Size(width, height);
}

void VelmoPlugin::Fullscreen(bool enable) {
    if (Config::FULLSCREEN) return;
    KnownScreen().is_fullscreen = enable;
    TellUtility("fullscreen", {enable});
}

bool VelmoPlugin::IsFullscreen() { return KnownScreen().is_fullscreen; }

bool VelmoPlugin::IsTablet() {
    return KnownScreen().is_tablet.Get([] { return AskUtility("isTablet", {}, false); });
}

int32_t VelmoPlugin::GetSystemBarHeight() {
    return KnownScreen().system_bar_height.Get(
        [] { return ScaleToRendering(static_cast<float>(AskUtility("getSystemBarHeight", {}, 0))); });
}

int32_t VelmoPlugin::GetStatusBarHeight() {
    if (HasNoStatusBar() || GetNexaVarsion() <= 529) return 0;
    return std::max(0, ScaleToRendering(static_cast<float>(AskUtility("getStatusBarHeight", {}, 0))));
}

int32_t VelmoPlugin::GetStatusBarPosition() {
    if (HasNoStatusBar()) return 0;
    return KnownScreen().status_bar_position.Get([] { return AskUtility("getStatusBarPosition", {}, 0); });
}

bool VelmoPlugin::IsBezelless() {
    if (GetModel() == "CPH1851") return true;
    return Config::NEXA_EDITOR && GetWidth() * GetHeight() == 2740500 && !GetBridgeApplication().IsCapturing();
}

std::optional<std::array<int32_t, VelmoPlugin::SAFEAREA_MAX>> VelmoPlugin::GetSafeArea(bool /*asymmetrical*/) {
    if (!IsBezelless()) return std::nullopt;
    if (IsPortrait()) return {{0, 44, 0, 34}};
    return {{44, 0, 44, 21}};
}

Alignment VelmoPlugin::GetSensorHousing() {
    if (!IsBezelless()) return Alignment::None;
    if (IsPortrait()) return Alignment::Top;
    if (Config::NEXA_EDITOR) return sensorHousingAlignment_;
    const auto orientation = OnMainThread([] { return engine::GetHost().screen->GetOrientation(); });
    return orientation == engine::Orientation::LandscapeLeft ? Alignment::Left : Alignment::Right;
}

void ForgetScreenAnswers() {
    ScreenAnswers& answers = KnownScreen();
    answers.is_tablet.Set(std::nullopt);
    answers.system_bar_height.Set(std::nullopt);
    answers.status_bar_position.Set(std::nullopt);
    answers.app_width.Set(std::nullopt);
    answers.app_height.Set(std::nullopt);
    answers.scale_ratio.Set(std::nullopt);
    answers.is_fullscreen = false;
}

}  // namespace library
