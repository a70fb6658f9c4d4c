// What the canvas knows of the device: sizes, the browser, banners, and pictures of a controller's buttons.
#include <algorithm>
#include <cmath>

#include "engine/host.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/forms/form_base.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/input/game_pad.h"
#include "library/app/online_services.h"
#include "library/app/platforms/steam_input_manager.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/nexa_util.h"
#include "library/language/language.h"
#include "library/media/dedazive.h"
#include "library/native/velmo_plugin.h"
#include "library/types/graph.h"
#include "library/types/jnumbers.h"
#include "library/types/numbers.h"
#include "library/types/scope_exit.h"
#include "library/types/text.h"

namespace library {

namespace {

// New pictures and RaiseJoystickButtonDraw start from this value, and DrawJoystickButtons gives it
// to the easing as the full length, so the three must share it.
constexpr int32_t LIFE_MAX = 4;  // of a button's picture

// Compares with explicit ranges, so the locale has no say. An & is refused, which is what ends the
// name when further parameters follow it.
bool IsPackageCharacter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '.' || c == '_' ||
           c == '<' || c == '>';
}

// The application that a link to the shop on the phone means; empty for other links.
std::string_view FindPackage(std::string_view url) {
    constexpr std::string_view LINK = "market://details?id=";
    const std::size_t place = url.find(LINK);
    if (place == std::string_view::npos) return {};
    url.remove_prefix(place + LINK.size());
    return url.substr(0, static_cast<std::size_t>(std::ranges::find_if_not(url, IsPackageCharacter) - url.begin()));
}

// The parameter goes before a fragment, since what follows # is not sent to the server. With the
// code "ja", "page?x=1#top" becomes "page?x=1&_lh=ja#top". Without a #, rfind gives npos, and min
// turns that into the end of the string.
std::string AddLanguage(std::string url) {
    const std::string language = (url.find('?') == std::string::npos ? "?_lh=" : "&_lh=") + Language::GetLanguageCode();
    return url.insert(std::min(url.rfind('#'), url.size()), language);
}

// For the log: a query may hold the key of an account, or a one-time code.
std::string WithoutQuery(const std::string& address) { return address.substr(0, address.find('?')); }

}  // namespace

// --- Sizes --------------------------------------------------------------------------------------------------

int32_t Canvas::GetWidth() const { return VelmoPlugin::GetWidth(); }

// The ratio is the height in percent of the width, and NaN means that none is set. For 1920 by
// 1080 it is 56.25, and a width of 1920 gives 1080 again. The added 0.01 makes up for a float
// error that leaves the product just below a whole number.
int32_t Canvas::GetHeight() const {
    if (std::isnan(aspectRatio_)) return VelmoPlugin::GetHeight();
    return ToInt(aspectRatio_ * static_cast<float>(GetWidth()) / 100 + 0.01f);
}

// Takes only the proportion, so 16 and 9 do the same as 1920 and 1080. The width must not be zero.
void Canvas::SetAspectRatio(int32_t width, int32_t height) {
    aspectRatio_ = static_cast<float>(height) * 100 / static_cast<float>(width);
}

// Back to the height of the device. NaN is unequal even to itself, so the mark can be tested only
// with std::isnan.
void Canvas::SetAspectRatio() { aspectRatio_ = std::numeric_limits<float>::quiet_NaN(); }

int32_t Canvas::GetStatusBarHeight() const { return VelmoPlugin::GetStatusBarHeight(); }

int32_t Canvas::GetStatusBarPosition() const { return VelmoPlugin::GetStatusBarPosition(); }

bool Canvas::IsFullscreen() const { return VelmoPlugin::IsFullscreen(); }

// While the forms are capturing the request is dropped, not kept for later.
void Canvas::Fullscreen(bool enable) {
    const FormManagerBase* const forms = FormManagerBase::FindInstance();
    if (!forms || !forms->IsCapturing()) VelmoPlugin::Fullscreen(enable);
}

// --- Browser ------------------------------------------------------------------------------------------------

bool Canvas::OpenBrowser(const std::string& url) {
    try {
        // The lambda may hold references to locals because its result is returned from here, so it
        // has finished by then.
        return IApplication::RunOnUiThread([&] {
            // Listeners hear of the address first and as the caller gave it, before the shop page,
            // the language or the package changes it.
            FormManagerBase::ProcessEvent(AppEventType::Browser, {url});
            lastOpenBrowserFrame_ = IApplication::TotalFrames();
            std::string address = AddLanguage(OnlineServices::Get().GetStorePage(url).value_or(url));
            // AddLanguage has run already, but its "&_lh=" does not get into the package name,
            // because FindPackage stops at the &.
            if (const std::string_view package = FindPackage(address); !package.empty()) {
                // The view points into address itself; the new string is complete before it is
                // assigned, so the name is still readable. %3D and %26 are an escaped = and &,
                // which keep the utm values inside the one referrer parameter. A PID of 12 ends it
                // with "gm12".
                address = StoreAddress + "/store/apps/details?id=" + std::string(package) +
                          "&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad%26utm_campaign%3Dgm" +
                          std::to_string(Config::PID);
            }
            Log::Info("[OpenURL] " + WithoutQuery(address));
            return engine::GetHost().network->OpenAddress(address);
        });
    } catch (const std::exception& error) {
        // A std::exception from any step, a listener's included, ends here as false, so callers
        // need only check the result.
        Log::Info("ブラウザの起動に失敗しました。" + WithoutQuery(url), error);
        return false;
    }
}

bool Canvas::JumpReview() {
    return OpenBrowser(ReviewAddress + "/?gid=" + std::to_string(Config::PID) +
                       "&lh=" + (Language::Japanese() ? "ja" : "en") + "&action=write-review");
}

// --- Device -------------------------------------------------------------------------------------------------

void Canvas::Vibrator(bool flag) {
    // False does not stop a vibration that is running. The int64_t is needed: a plain 100 converts
    // equally well to bool and to int64_t, and the call would be ambiguous.
    if (flag) Vibrator(int64_t{100});
}

void Canvas::Vibrator(int64_t ms) { Vibrator({0, ms}); }

void Canvas::Vibrator(const std::vector<int64_t>& pattern) { VelmoPlugin::Vibrator(pattern); }

std::string Canvas::ImeOnBlock(const std::string& text, int32_t displayMode, int32_t inputMode) {
    return VelmoPlugin::ImeOnBlock(text, displayMode, inputMode);
}

// --- Banner -------------------------------------------------------------------------------------------------

// True when it came or went.
bool Canvas::UpdateAdMobView() {
    if (!IApplication::GetReadyAd() || Config::NEXA_EDITOR) return false;
    return IApplication::RunOnUiThread([this] {
        if (!Config::ADMOB_ENABLE) {
            // Read before the removal, which clears the flag.
            const bool had_banner = hasBanner_;
            RemoveAdMobView();
            return had_banner;
        }
        // It is made for one height of the screen.
        const std::string made_for = VelmoPlugin::GetParam("ADMOB_SCREEN_HEIGHT");
        // After a change of height the old banner goes and, with the flag now cleared, the same
        // call goes on to ask for a new one. An empty parameter means there is no height to
        // compare.
        if (!made_for.empty() && made_for != std::to_string(engine::GetHost().screen->Height())) RemoveAdMobView();
        if (hasBanner_) return false;
        hasBanner_ = OnlineServices::Get().ShowBanner(Config::AD_SIZE, Config::AD_UNIT_ID, Config::AD_LOCATION);
        return true;
    });
}

void Canvas::RemoveAdMobView() {
    // The flag is cleared in the same step as it is read, so a second call removes nothing.
    if (std::exchange(hasBanner_, false)) OnlineServices::Get().RemoveBanner();
}

// --- Buttons of a controller --------------------------------------------------------------------------------

bool Canvas::HasButtonPictures() const {
    return Config::IsConsole() || GamePad::IsConnected() || (Config::NEXA_EDITOR && Language::IsJoystickEmulation());
}

// Keeps one entry for each pair of button and registerID. Callers hide all with
// ResetJoystickButtonDraw, name those wanted again through here, and DrawJoystickButtons then
// paints the shown ones.
void Canvas::SetJoystickButtonDraw(int32_t button, int32_t x, int32_t y, int32_t registerID, int32_t scale) {
    if (!HasButtonPictures()) return;
    if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM) {
        const SoftLabel& label = GetSoftLabelR();
        const bool is_back = label == "戻る" || label == "メニュー" || label == "ﾒﾆｭｰ";
        // On Steam without a controller only X and Y get through, and R while the right soft key
        // is labelled as back or menu.
        const bool is_shown =
            button == JOYSTICK_INDEX_X || button == JOYSTICK_INDEX_Y || (button == JOYSTICK_INDEX_R && is_back);
        if (!SteamInputManager::HasController() && !is_shown) return;
        if (steamOffsetEnable_) {
            const engine::Screen& screen = *engine::GetHost().screen;
            const IApplication& application = IApplication::GetCurrentApp();
            // Half of what the screen has beyond the application: a screen of 1920 and an
            // application of 1280 move x by 320.
            x += (screen.Width() - application.GetWidth()) / 2;
            y += (screen.Height() - application.GetHeight()) / 2;
        }
    }
    const auto same = std::ranges::find_if(joystickButtonDraw_, [&](const ButtonPicture& picture) {
        return picture.button == button && picture.registerId == registerID;
    });
    // The life of a known picture is left alone, so naming it again does not restart its fade.
    if (same != joystickButtonDraw_.end()) {
        same->isShown = true;
        same->x = x, same->y = y;
        same->scale = scale;  // the window may have another size by now
        return;
    }
    joystickButtonDraw_.push_back({button, registerID, x, y, scale, LIFE_MAX, true});
    // Reached only for a new pair, so the top form is told once and not at each repeated call.
    const FormManagerBase* const forms = FormManagerBase::FindInstance();
    if (FormBase* const top = forms ? forms->GetTopForm() : nullptr) top->SetAutoCancelJoystick(button);
}

// Hides without erasing: the entries keep their life, and naming one again shows it as it was.
void Canvas::ResetJoystickButtonDraw() {
    for (ButtonPicture& picture : joystickButtonDraw_) picture.isShown = false;
}

void Canvas::RaiseJoystickButtonDraw() {
    for (ButtonPicture& picture : joystickButtonDraw_) picture.life = LIFE_MAX;
}

void Canvas::DrawJoystickButtons(Graphics& g) {
    constexpr int32_t PULSE = 168;  // the frame of the cursor from which they are larger
    if (joystickButtonDraw_.empty()) return;
    float scale = 1;
    if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM) {
        // The ratio is in percent: 900 gives 9 * 240 / 1080 = 2.
        scale = IApplication::GetCurrentApp().GetScaleRatio() / 100 * 240 / 1080;
    }
    if (screenCursorDrawFrame_ >= PULSE) scale *= 1.1f;
    g.PushMatrix(Matrix::Scale(scale, scale));
    // Takes the outer matrix off again even when a drawing call throws.
    const ScopeExit end([&] { g.PopMatrix(); });
    for (const ButtonPicture& picture : joystickButtonDraw_) {
        if (!picture.isShown || picture.life <= 0) continue;
        // The picture's own scale is in percent too, so 150 enlarges by 1.5, on top of the scale
        // set before the loop.
        const float size = static_cast<float>(picture.scale) / 100;
        const int32_t alpha = Graph::Easing(0, 255, LIFE_MAX, picture.life, 0);
        g.PushMatrix(Matrix::Scale(size, size));
        // The two weights add up to 255, as 200 and 55 do, so what the picture loses the
        // background gains.
        g.SetRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
        Dedazive::DrawButtons(g, picture.x, picture.y, picture.button, 0, true);
        g.SetRenderMode();
        g.PopMatrix();
    }
}

// Steps through the types and returns to 0 after JOYSTICK_BUTTON_MAX - 1.
void Canvas::ChangeJoystickButtonType() { joystickButtonType_ = (joystickButtonType_ + 1) % JOYSTICK_BUTTON_MAX; }

// --- For the developer --------------------------------------------------------------------------------------

void Canvas::DrawStringBG(Graphics& g, std::string_view text, int32_t x, int32_t y, int32_t fontSize,
                          uint32_t textColor, uint32_t bgColor, int32_t anchor) {
    if (!Config::DEBUG) return;
    const int32_t width = g.StringWidth(text);
    // FillRect wants the left edge, while DrawString applies the anchor itself and so gets the
    // untouched x. Text 200 wide, anchored right at 1272, has its box from 1072.
    const int32_t left = anchor & Graphics::ANCHOR_RIGHT ? x - width : x;
    g.FillRect(static_cast<float>(left), static_cast<float>(y + 1), static_cast<float>(width),
               static_cast<float>(fontSize), bgColor);
    g.DrawString(text, static_cast<float>(x), static_cast<float>(y), anchor, textColor);
}

void Canvas::DrawDebugInfo(Graphics& g) {
    constexpr int32_t SIZE = 36, MARGIN = 8;
    // Indexed by the CONTROLLER_TYPE_ constants, so the names must stand in the order of those
    // numbers.
    constexpr std::array<std::string_view, CONTROLLER_TYPE_MAX> NAMES = {"JoyStick", "RemoteController",
                                                                         "ScreenCusror"};
    const engine::Screen& screen = *engine::GetHost().screen;
    const std::string size = "Screen(" + std::to_string(screen.Width()) + "," + std::to_string(screen.Height()) + ")";
    const uint32_t shade = Graphics::GetColorOfRGB(0, 0, 0, 128);
    const int32_t right = GetWidth() - MARGIN;
    const int32_t type = IsJoystick() ? CONTROLLER_TYPE_JOYSTICK : CONTROLLER_TYPE_SCREENCURSOR;
    g.PushFont(SIZE);
    DrawStringBG(g, size, right, 112, SIZE, Graphics::WHITE, shade, Graphics::ANCHOR_RIGHT);
    DrawStringBG(g, At(NAMES, type), right, 150, SIZE, Graphics::WHITE, shade, Graphics::ANCHOR_RIGHT);
    g.PopFont();
}

void Canvas::DrawDebugForm(Graphics& g) {
    const FormManagerBase* const forms = FormManagerBase::FindInstance();
    if (!forms) return;
    const int32_t size = ToInt(IApplication::GetCurrentApp().GetScaleRatio() * 12 / 100);
    const uint32_t shade = Graphics::GetColorOfRGB(0, 0, 0, 128);
    g.PushFont(size);
    int32_t y = 112;
    for (int32_t i = 0; i < forms->GetFormsNum(); ++i, y += size + 2) {
        const FormBase& form = *forms->GetForm(i);
        const std::string text = form.ToString() + "    SoftKey(" + form.GetLeftSoftLabel().value_or("") + "," +
                                 form.GetRightSoftLabel().value_or("") + ")";
        DrawStringBG(g, text, 8, y, size, Graphics::WHITE, shade, Graphics::ANCHOR_LEFT);
    }
    g.PopFont();
}

}  // namespace library
