// Light: colours that are added. By night the game multiplies the whole picture by a tint and then
// adds lights; only here do colours leave the palette. A black pixel adds nothing.
#pragma once
#include "tools/art/base/picture.h"

namespace art {

struct Rgb {
    uint8_t r = 0, g = 0, b = 0;
    bool Dark() const { return !(r | g | b); }
};
struct Tint {
    double r = 1, g = 1, b = 1;
};

inline constexpr Tint DAYLIGHT{1, 1, 1}, NIGHT{0.31, 0.38, 0.66};

Rgb RgbOf(Colour);
Rgb operator*(Rgb, Tint);
Rgb operator+(Rgb, Rgb);  // never brighter than white
Rgb operator-(Rgb, Rgb);  // never darker than black

class Light {
public:
    Light() = default;
    explicit Light(int width, int height, Point origin = {})
        : w_(width), h_(height), origin_(origin), px_(std::size_t(width) * std::size_t(height)) {}
    Light(const Picture&, Tint);  // the picture as it looks under this tint

    int Width() const { return w_; }
    int Height() const { return h_; }
    Point Origin() const { return origin_; }
    Rect Area() const { return {-origin_.x, -origin_.y, w_, h_}; }
    Rgb At(int x, int y) const {
        const long i = Index(x, y);
        return i < 0 ? Rgb{} : px_[std::size_t(i)];
    }
    void Set(int x, int y, Rgb c) {
        if (const long i = Index(x, y); i >= 0) px_[std::size_t(i)] = c;
    }

    Light WithOrigin(Point origin) const {
        Light l(*this);
        l.origin_ = origin;
        return l;
    }

    void Add(const Light&, Point at = {}, double strength = 1);
    void Draw(const Picture&, Point at = {}, Tint = DAYLIGHT);  // covers what is below

private:
    long Index(int x, int y) const {
        x += origin_.x;
        y += origin_.y;
        return x < 0 || y < 0 || x >= w_ || y >= h_ ? -1 : long(y) * w_ + x;
    }
    int w_ = 0, h_ = 0;
    Point origin_;
    std::vector<Rgb> px_;
};

}  // namespace art
