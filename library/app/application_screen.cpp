// What the application says about the screen and the device.
#include <algorithm>
#include <cmath>
#include <fstream>
#include <iterator>
#include <utility>

#include "engine/host.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/touch/surface_manager_base.h"
#include "library/io/config.h"
#include "library/io/system/jsystem.h"
#include "library/io/storage/player_prefs.h"
#include "library/media/dedazive.h"
#include "library/native/display_metrics.h"
#include "library/native/velmo_plugin.h"
#include "library/types/numbers.h"
#include "library/types/text.h"

namespace library {

namespace {

constexpr int32_t FRAMES_TO_REACH = 30;  // a window that has not taken its new size by then keeps the old one
constexpr int32_t BLACK_FRAMES = 10;     // after a change of the resolution

// Outside the editor the preferences are not read and the usual value holds. Inside it only the
// exact text "on" switches on, and any other stored text counts as off.
bool IsSwitchedOn(std::string_view key, bool usual) {
    if (!Config::NEXA_EDITOR) return usual;
    return engine::GetHost().preferences->GetString(key, usual ? "on" : "off") == "on";
}

// Blanks part the arguments, unless they are between quotes.
std::vector<std::string> SplitArguments(std::string_view text) {
    std::vector<std::string> arguments;
    std::u32string part;
    bool is_quoted = false;
    // Ends the part gathered so far. Only a closing quote keeps a blank one, so a "b c" "" gives
    // three arguments: a, b c and an empty one.
    const auto end_part = [&](bool keep_blank) {
        const std::string argument = ToUtf8(part);
        if (keep_blank || !TrimWhiteSpace(argument).empty()) arguments.push_back(argument);
        part.clear();
    };
    for (const char32_t c : ToUtf32(text)) {
        if (c == U'"') {
            // A quote also ends what stands right before it: x"y" gives x and y. The flag is
            // passed before it flips, so it tells whether this quote closes.
            end_part(is_quoted);
            is_quoted = !is_quoted;
        } else if (!is_quoted && (c == U' ' || c == U'\u3000')) {
            end_part(false);
        } else {
            part += c;
        }
    }
    // The last part has no blank behind it. Text after a quote that is never closed ends here too.
    end_part(false);
    return arguments;
}

}  // namespace

// --- Scale and resolution -----------------------------------------------------------------------------------

float IApplication::GetScaleRatio(bool forceAuto) const {
    // NaN in fixedScaleRatio_ means that no ratio was fixed, and the plugin works one out for a
    // 240 by 240 picture.
    if (forceAuto || std::isnan(fixedScaleRatio_)) return VelmoPlugin::GetScaleRatio(240, 240);
    // The resolution is a percentage: a fixed ratio of 2 at 50 gives 1.
    return fixedScaleRatio_ * resolutionScaleRatio_ / 100;
}

void IApplication::SetResolutionScaleRatio(float scaleRatio) {
    RunOnUiThread([&] {
        // Compared with the change under way, if there is one. Asking again for the same ratio
        // does not start the frame count anew, while going back to the old ratio in the middle of
        // a change still counts as a change.
        if (scaleRatio == (changeResolution_ ? changeResolution_->scaleRatio : resolutionScaleRatio_)) return;
        engine::Screen& screen = *engine::GetHost().screen;
        const auto scale = [&](int side) {
            // Goes back to the full size first, then to the new ratio: 540 pixels at 50 are 1080
            // in full and 810 at 75. The 0.01 lifts a result that rounding left just under a whole
            // number.
            return ToInt(static_cast<float>(side) * 100 / resolutionScaleRatio_ * scaleRatio / 100 + 0.01f);
        };
        changeResolution_ = {scale(screen.Width()), scale(screen.Height()), scaleRatio, 0};
        screen.SetSize(changeResolution_->width, changeResolution_->height);
        // Called at once, so a screen that takes its size immediately is done within this call.
        // Otherwise this is the first of the tries that are counted.
        UpdateResolution();
    });
}

void IApplication::UpdateResolution() {
    VelmoPlugin::UpdateAppSize();
    const engine::Screen& screen = *engine::GetHost().screen;
    const std::array<int32_t, 2> size = {screen.Width(), screen.Height()};
    // Stores the new size and compares the old one, so a window resized without any request resets
    // the resolution too.
    if (std::exchange(screenSize_, size) != size) VelmoPlugin::ResetResolution();
    if (!changeResolution_) return;
    const bool is_reached = screen.Width() == changeResolution_->width && screen.Height() == changeResolution_->height;
    // Only a try that misses the size is counted. The 30th miss goes on below and gives the change
    // up, with resolutionScaleRatio_ left as it was.
    if (!is_reached && ++changeResolution_->frames < FRAMES_TO_REACH) return;
    // Otherwise the window goes its own way, and what it shows is drawn in its own pixels.
    if (is_reached) resolutionScaleRatio_ = changeResolution_->scaleRatio;
    // From here both outcomes are alike: the request is dropped, the black frames start and the
    // metrics are read anew.
    changeResolution_.reset();
    resolutionChangedWait_ = BLACK_FRAMES;
    DisplayMetrics::Update();
    VelmoPlugin::ResetResolution();
}

// The shorter side becomes a multiple of 240 pixels, one for each 480 that it takes.
float IApplication::GetHalfResolutionScaleRatio() const {
    const int32_t side = std::min(GetWidth2(), GetHeight2());
    // In hundredths, so that a part of a step rounds up: 720 gives 150 and 2 steps, thus 480
    // pixels or about 66.7 percent; 480 gives exactly 100, 1 step and 50 percent.
    const int32_t ratio = Div(side * 100, 480);
    const int32_t steps = ratio % 100 == 0 ? ratio / 100 : ratio / 100 + 1;
    // A side of 200 would need 120 percent and is held at 100. A side of 0 gives 100 without
    // dividing.
    return side > 0 ? std::min(static_cast<float>(steps) * 240 * 100 / static_cast<float>(side), 100.0f) : 100;
}

int32_t IApplication::GetWidth() const { return VelmoPlugin::GetAppWidth(); }

int32_t IApplication::GetHeight() const { return VelmoPlugin::GetAppHeight(); }

int32_t IApplication::GetWidth2() const {
    // Undoes the resolution's scale: 540 at 50 percent is 1080.
    return ToInt(static_cast<float>(GetWidth()) * 100 / resolutionScaleRatio_ + 0.01f);
}

int32_t IApplication::GetHeight2() const {
    return ToInt(static_cast<float>(GetHeight()) * 100 / resolutionScaleRatio_ + 0.01f);
}

void IApplication::SetScreenLimit(bool enable) {
    screenLimit_ = enable;
    const Canvas* const canvas = Canvas::FindInstance();
    // FindInstance makes no canvas, so before there is one only the flag changes.
    if (canvas && canvas->GetSurfaceManager()) canvas->GetSurfaceManager()->DoAdjustSurfaceLayout();
}

Point IApplication::GetMouseCursor() const {
    // The position counts only while the mouse is the device in use; otherwise the answer is
    // Point::Null.
    const bool is_used = Canvas::GetInstance().GetCurrentInputDevice() == Canvas::InputDevices::Mouse;
    return is_used ? mouseCursor_ : Point::Null;
}

// --- Orientation --------------------------------------------------------------------------------------------

int32_t IApplication::GetOrientation() const {
    // The result counts quarter turns from 0 to 3, with portrait as 0. On Steam it is 1 whatever
    // the screen says.
    if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM) return 1;
    switch (engine::GetHost().screen->GetOrientation()) {
    case engine::Orientation::LandscapeRight: return 1;
    case engine::Orientation::PortraitUpsideDown: return 2;
    case engine::Orientation::LandscapeLeft: return 3;
    default: return 0;
    }
}

void IApplication::SetOrientation(int32_t orientation) {
    engine::Screen& screen = *engine::GetHost().screen;
    // Takes quarter turns or degrees, so 1 and 90 mean the same. Any other number, such as -1,
    // leaves the choice to the device.
    switch (orientation) {
    case 0: return screen.SetOrientation(engine::Orientation::Portrait);
    case 1:
    case 90: return screen.SetOrientation(engine::Orientation::LandscapeRight);
    case 2:
    case 180: return screen.SetOrientation(engine::Orientation::PortraitUpsideDown);
    case 3:
    case 270: return screen.SetOrientation(engine::Orientation::LandscapeLeft);
    default: return screen.SetOrientation(engine::Orientation::Automatic);
    }
}

void IApplication::ResetOrientation() { engine::GetHost().screen->SetOrientation(defaultOrientation_); }

bool IApplication::IsSide() const {
    const engine::Orientation orientation = engine::GetHost().screen->GetOrientation();
    return Config::NEXA_EDITOR || Config::APPLI_TYPE == Config::APPLITYPE_STEAM ||
           orientation == engine::Orientation::LandscapeLeft || orientation == engine::Orientation::LandscapeRight;
}

// --- Device -------------------------------------------------------------------------------------------------

bool IApplication::IsTablet() { return VelmoPlugin::IsTablet(); }

int32_t IApplication::GetSystemBarHeight() { return VelmoPlugin::GetSystemBarHeight(); }

std::string IApplication::GetPackageName() const { return VelmoPlugin::GetPackageName(); }

int32_t IApplication::GetBattery() const { return VelmoPlugin::GetBatteryInfo()[1]; }

bool IApplication::IsBatteryCharging() const { return VelmoPlugin::GetBatteryInfo()[0] == 2; }

std::optional<std::string> IApplication::GetProperty(std::string_view key) { return JSystem::GetProperty(key); }

const std::vector<std::string>& IApplication::GetLaunchArguments() {
    // Split on the first call and kept; later calls return the same list without asking the
    // plugin.
    if (!launchArguments_) launchArguments_ = SplitArguments(VelmoPlugin::GetLaunchArguments());
    return *launchArguments_;
}

Bytes IApplication::LoadBytes(const std::string& path) const {
    std::ifstream file(path, std::ios::binary);
    // A file that cannot be opened throws, while an empty one gives no bytes and no error.
    if (!file) throw IoError("cannot read " + path);
    return Bytes(std::istreambuf_iterator<char>(file), {});
}

// The caller shares ownership, so a manager it still holds outlives the reset in
// ApplicationProgram::OnQuit.
std::shared_ptr<ResourceManager> IApplication::GetResource() const { return Dedazive::resource; }

bool IApplication::IsPaintModeEnable() { return IsSwitchedOn("DEVCMD_PAINTMODE", false); }

bool IApplication::IsMetaKeyEnable() { return IsSwitchedOn("DEVCMD_METAKEY", true); }

// The usual value here is true, so without the test for the editor time skipping would be on
// everywhere else.
bool IApplication::IsTimeSkipEnable() { return Config::NEXA_EDITOR && IsSwitchedOn("DEVCMD_TIMESKIP", true); }

}  // namespace library
