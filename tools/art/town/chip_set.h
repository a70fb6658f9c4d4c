// The frames of a chip model as the map draws them. All pictures and points have their origin in the upper left
// corner of the 40 x 20 box of the anchor cell, the frontmost cell of the model.
#pragma once
#include <optional>
#include <vector>

#include "tools/art/base/light.h"

namespace art {

constexpr int CHIP_WIDTH = 40, CHIP_HEIGHT = 20;

// Light is drawn in colours of the palette and added through this tint: blue would turn it pink in the blue night.
constexpr Tint LAMPLIGHT{1, .95, .1};

// One picture of a frame.
struct Stratum {
    enum class Kind : uint8_t {
        Solid,
        Shadow,  // translucent
        Light    // added to what lies below
    };
    Picture picture;
    Kind kind = Kind::Solid;
    // It sorts like somebody who stands here; without a point, like the model itself. Those without come first.
    std::optional<Point> depth = {};
};

struct ChipFrame {
    std::vector<Stratum> strata;
    std::vector<Point> lamps = {};   // where the game adds a glow by night
    std::vector<Point> fires = {};   // where it lights a fire in a night raid
    std::vector<Point> points = {};  // that the game reads by their place, right after the first stratum
};

// The four seasons of a set have the same frames and strata; a stratum may be empty in some of them.
using ChipSet = std::vector<ChipFrame>;

}  // namespace art
