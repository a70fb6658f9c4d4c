// A colour as the drawing calls take it: one number with a byte each for alpha, red, green and blue.
#pragma once

#include <algorithm>
#include <cstdint>
#include <string>

namespace engine {
// Only declared, so that users of Color do not pull in the engine's headers.
struct Colour;
}

namespace library {

class InputStream;
class OutputStream;

struct Color {
    constexpr Color() = default;
    constexpr Color(int32_t argb) : color_(argb) {}
    // A literal with high alpha, such as 0xFF00FF00, is unsigned and comes here; the cast keeps
    // its bits.
    constexpr Color(uint32_t argb) : color_(static_cast<int32_t>(argb)) {}
    constexpr Color(int32_t r, int32_t g, int32_t b, int32_t a = 255) { Set(r, g, b, a); }
    Color(const engine::Colour& color);

    constexpr operator int32_t() const { return color_; }
    operator engine::Colour() const;
    constexpr int32_t GetArgb() const { return color_; }
    engine::Colour GetColor() const;

    // Each channel is held within 0 to 255.
    constexpr void Set(int32_t r, int32_t g, int32_t b, int32_t a = 255) {
        // Clamped first, because SetA alone would turn 300 into 44.
        SetA(std::clamp(a, 0, 255));
        SetR(std::clamp(r, 0, 255));
        SetG(std::clamp(g, 0, 255));
        SetB(std::clamp(b, 0, 255));
    }

    constexpr int32_t A() const { return Channel(24); }
    constexpr int32_t R() const { return Channel(16); }
    constexpr int32_t G() const { return Channel(8); }
    constexpr int32_t B() const { return Channel(0); }
    // These take the low 8 bits.
    constexpr void SetA(int32_t value) { SetChannel(24, value); }
    constexpr void SetR(int32_t value) { SetChannel(16, value); }
    constexpr void SetG(int32_t value) { SetChannel(8, value); }
    constexpr void SetB(int32_t value) { SetChannel(0, value); }

    std::string ToString() const;
    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);

private:
    // Shifting a negative number, as with alpha above 127, fills in ones from the left; the mask
    // leaves the channel's 8 bits.
    constexpr int32_t Channel(int shift) const { return color_ >> shift & 0xFF; }
    constexpr void SetChannel(int shift, int32_t value) {
        // Clears the channel's byte, then puts in the new one: SetG(0x12) on 0xFF000000 gives
        // 0xFF001200. The mask keeps a larger value from spilling into its neighbours.
        color_ = (color_ & ~(0xFF << shift)) | (value & 0xFF) << shift;
    }

    // 0 is black with alpha 0, so a default colour is fully transparent.
    int32_t color_ = 0;
};

}  // namespace library
