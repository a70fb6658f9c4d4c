// How the things on a map are sorted and lit.
#pragma once

#include <cstdint>

namespace framework {

enum class DepthModes : int32_t {
    Plain,  // by their y on the screen
    Delux,  // by their cell, and within it by layer and y
};

// Within one cell, from back to front.
enum class DepthLayer : int32_t { Under, Back, Normal, Top };

enum class ShadeStyles : int32_t {
    None,
    Surface,  // all in the colour of its cell
    Point,    // a flat diamond with the light of the cell's four corners
    Point2,   // the same, with what rises above the diamond
};

}  // namespace framework
