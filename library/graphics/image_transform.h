// How a picture is placed: moved, scaled and turned around an offset of its own.
#pragma once

#include <array>
#include <cstdint>

namespace library {

struct ImageTransform {
    int32_t x = 0, y = 0;
    float scaleX = 1, scaleY = 1;
    float rotate = 0;  // degrees
    int32_t localX = 0, localY = 0;
    int32_t imageTransX = 0, imageTransY = 0;  // in the picture, moves with it
    float imageScaleX = 1, imageScaleY = 1;    // of the picture alone

    // x' = (m0 x + m1 y + m2) / 4096, y' = (m3 x + m4 y + m5) / 4096
    std::array<int32_t, 6> GetTransform() const;
    std::array<int32_t, 2> GetPoint() const;  // where the picture's origin goes
};

}  // namespace library
