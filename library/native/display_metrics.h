// The display's density and size, read about once a second and after changes. Readers on any thread.
#pragma once

#include <atomic>
#include <cstdint>

namespace library {

class DisplayMetrics {
public:
    DisplayMetrics() = delete;

    static void Update();

    static float Density() { return Read().density; }  // 1 at 160 dots per inch
    static int32_t DensityDPI() { return Read().density_dpi; }
    static int32_t HeightPixels() { return Read().height_pixels; }  // both in the program's rendering pixels
    static int32_t WidthPixels() { return Read().width_pixels; }
    static float ScaledDensity() { return Read().scaled_density; }  // for texts
    static float XDPI() { return Read().x_dpi; }
    static float YDPI() { return Read().y_dpi; }

    static void SetDensity(float value) { Read().density = value; }
    static void SetDensityDPI(int32_t value) { Read().density_dpi = value; }
    static void SetHeightPixels(int32_t value) { Read().height_pixels = value; }
    static void SetWidthPixels(int32_t value) { Read().width_pixels = value; }
    static void SetScaledDensity(float value) { Read().scaled_density = value; }
    static void SetXDPI(float value) { Read().x_dpi = value; }
    static void SetYDPI(float value) { Read().y_dpi = value; }

private:
    struct Values {
        std::atomic<float> density;
        std::atomic<int32_t> density_dpi, height_pixels, width_pixels;
        std::atomic<float> scaled_density, x_dpi, y_dpi;
        std::atomic<bool> is_read;
    };
    static Values& Read();  // updates them at the first use

    static inline Values values_;
};

}  // namespace library
