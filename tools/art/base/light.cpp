#include "tools/art/base/light.h"

namespace art {
namespace {

uint8_t Channel(double v) { return uint8_t(std::clamp(v, 0.0, 255.0) + 0.5); }

}  // namespace

Rgb RgbOf(Colour c) {
    const uint32_t v = PALETTE[c].rgb;
    return {uint8_t(v >> 16), uint8_t(v >> 8), uint8_t(v)};
}
Rgb operator*(Rgb c, Tint t) { return {Channel(c.r * t.r), Channel(c.g * t.g), Channel(c.b * t.b)}; }
Rgb operator+(Rgb a, Rgb b) { return {Channel(a.r + b.r), Channel(a.g + b.g), Channel(a.b + b.b)}; }
Rgb operator-(Rgb a, Rgb b) { return {Channel(a.r - b.r), Channel(a.g - b.g), Channel(a.b - b.b)}; }

Light::Light(const Picture& p, Tint tint) : Light(p.Width(), p.Height(), p.Origin()) { Draw(p, {}, tint); }

void Light::Add(const Light& other, Point at, double strength) {
    EachPixel(other.Area(), [&](int x, int y) {
        if (const Rgb more = other.At(x, y); !more.Dark())
            Set(at.x + x, at.y + y, this->At(at.x + x, at.y + y) + more * Tint{strength, strength, strength});
    });
}

void Light::Draw(const Picture& p, Point at, Tint tint) {
    EachPixel(p.Area(), [&](int x, int y) {
        if (const Colour c = p.At(x, y)) Set(at.x + x, at.y + y, RgbOf(c) * tint);
    });
}

}  // namespace art
