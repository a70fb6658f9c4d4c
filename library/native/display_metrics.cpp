/*
 * Fills one shared set of display values, from the device if it describes a display and otherwise
 * from the host's screen. The first read of a value triggers an update. After that the values
 * stand until Update is called again or a setter overwrites one.
 */
#include "library/native/display_metrics.h"

#include "engine/host.h"
#include "library/native/plugin_call.h"
#include "library/native/velmo_plugin.h"
#include "library/types/text.h"

namespace library {

namespace {

constexpr JavaClassRef DISPLAY{"android.view.Display"};

// 442 for 4.4.2, 1200 for 12.
int32_t GetReleaseAsNumber() {
    int32_t number = 0, weight = 100;
    for (const std::string& part : SplitAll(VelmoPlugin::GetReleaseNumber(), ".")) {
        // 4.4.2 adds up as 400 + 40 + 2. The weight is 0 from the fourth part on, so later parts
        // change nothing.
        number += weight * std::atoi(part.c_str());
        weight /= 10;
    }
    return number;
}

// The device answers in its own pixels, while the sizes kept here are in rendering pixels.
int32_t GetScaled(const JavaObjectRef& object, std::string_view field) {
    return ScaleToRendering(static_cast<float>(PluginBase::Get<int32_t>(object, field)));
}

}  // namespace

DisplayMetrics::Values& DisplayMetrics::Read() {
    if (!values_.is_read) Update();
    return values_;
}

void DisplayMetrics::Update() {
    OnMainThread([] {
        values_.is_read = true;
        // Only a phone's display says anything.
        const auto metrics = PluginBase::CallStatic<JavaObjectRef>(DISPLAY, "getMetrics", {});
        // Without a description the host's screen gives the size, already taken as it is, and the
        // densities are fixed numbers.
        if (!metrics) {
            const engine::Screen& screen = *engine::GetHost().screen;
            values_.density = values_.scaled_density = values_.x_dpi = values_.y_dpi = 1.6f;
            values_.density_dpi = 240;
            values_.height_pixels = screen.Height();
            values_.width_pixels = screen.Width();
            return;
        }
        values_.density = PluginBase::Get<float>(metrics, "density");
        values_.density_dpi = PluginBase::Get<int32_t>(metrics, "densityDpi");
        values_.height_pixels = GetScaled(metrics, "heightPixels");
        values_.width_pixels = GetScaled(metrics, "widthPixels");
        values_.scaled_density = PluginBase::Get<float>(metrics, "scaledDensity");
        values_.x_dpi = PluginBase::Get<float>(metrics, "xdpi");
        values_.y_dpi = PluginBase::Get<float>(metrics, "ydpi");
        // 4.3 gives 430 and stops here, 4.4 gives 440 and goes on if the program is fullscreen.
        // Otherwise the size from getMetrics stands.
        if (GetReleaseAsNumber() < 440 || !VelmoPlugin::IsFullscreen()) return;
        // With the areas of the system bars.
        const auto size = PluginBase::CallStatic<JavaObjectRef>(DISPLAY, "getRealSize", {});
        values_.width_pixels = GetScaled(size, "x");
        values_.height_pixels = GetScaled(size, "y");
    });
}

}  // namespace library
