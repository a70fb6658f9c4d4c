// A model seen by the eye, pixel by pixel: what is there, how it faces the light, which lines and
// shades lie on it. Pictures are developed from it in plot.cpp and sprite.cpp.
#pragma once
#include "tools/art/base/picture.h"
#include "tools/art/town/rays.h"
#include "tools/art/town/surface.h"

namespace art {

inline constexpr V3 SUN{-.45, .2, 1};  // shadows on the ground are short and fall to the right

struct Spot {  // all that is known about one pixel
    bool filled = false, before = false, typed = false, snowy = false;
    Paint paint;
    Aspect face = Aspect::Top;
    uint16_t part = 0;
    int shade = 0;  // tones lost to shadows and lines
    V3 at, normal;
    double Depth() const { return at.x + at.y + at.z; }  // larger is nearer to the eye
};

class Film {
public:
    Film(const Rays&, Rect area);

    Rect Area() const { return area_; }
    const Spot& At(int x, int y) const;  // an empty spot outside
    Picture Developed() const;           // without outline
    Picture Snow() const;

private:
    Rect area_;
    std::vector<Spot> spots_;
    Spot& SpotAt(int x, int y) {
        return spots_[std::size_t(y - area_.y) * std::size_t(area_.w) + std::size_t(x - area_.x)];
    }
    void Tidy();  // removes pixels that stand alone
    void Ink();   // lines between parts, contact shade, edge light
};

// The point of the ground (z = 0) under the middle of a pixel.
constexpr V3 GroundAt(int x, int y) {
    const double sx = x + .503, sy = y + .502;
    return {sy + sx / 2, sy - sx / 2, 0};
}
Rect AreaOf(const Model&);  // everything the model and its shadow can touch, with room for the outline
bool IsShaded(const Rays&, V3 at, V3 towards_light, double far);

}  // namespace art
