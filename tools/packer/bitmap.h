// Pixels as they go into a file: true colour with alpha. Like a picture of the kit it has an origin, from which all
// coordinates are counted.
#pragma once

#include <cstdint>
#include <vector>

#include "tools/art/base/light.h"

namespace pack {

using art::Point;
using art::Rect;

class Bitmap {
public:
    Bitmap() = default;
    explicit Bitmap(Rect area, uint32_t argb = 0);
    Bitmap(const art::Picture& picture, uint8_t alpha = 255);
    Bitmap(const art::Light& light);  // black is clear

    Rect Area() const { return area_; }
    uint32_t At(int x, int y) const { return Contains(x, y) ? argb_[Index(x, y)] : 0; }  // 0xAARRGGBB
    void Set(int x, int y, uint32_t argb) {
        if (Contains(x, y)) argb_[Index(x, y)] = argb;
    }
    void Blend(int x, int y, uint32_t argb);        // lays it over what is there
    void Draw(const Bitmap& above, Point at = {});  // the origin of `above` comes to lie at `at`

    Bitmap Enlarged(int times) const;
    Bitmap Within(Rect area) const;  // cut or filled up to that; the origin stays
    bool HasPixelsOf(const Bitmap& other) const { return area_.w == other.area_.w && argb_ == other.argb_; }
    std::vector<uint8_t> ToPng() const;

private:
    bool Contains(int x, int y) const {
        return x >= area_.x && y >= area_.y && x < area_.Right() && y < area_.Bottom();
    }
    std::size_t Index(int x, int y) const { return static_cast<std::size_t>((y - area_.y) * area_.w + x - area_.x); }

    Rect area_;
    std::vector<uint32_t> argb_;
};

uint32_t Argb(art::Colour colour, uint8_t alpha = 255);  // 0 for Clear
Rect Union(Rect a, Rect b);                              // an empty one adds nothing

}  // namespace pack
