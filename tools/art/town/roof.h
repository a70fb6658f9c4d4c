// Roofs. One shape covers gables, hips, pyramids and the proud roofs of halls, where a gable sits on
// a hipped skirt; only the numbers differ.
#pragma once
#include "tools/art/town/solid.h"

namespace art {

struct RoofSkin {
    Finish cover{Grain::Tiles, ramp::slate}, edge{Grain::TileEnds, ramp::slate}, board{Grain::Flat, ramp::wood},
        gable{Grain::Flat, ramp::plaster, 1}, crest{Grain::Ridge, ramp::slate}, rafters{Grain::Rafters, ramp::wood};
};

struct RoofShape {
    char ridge = 'x';                        // runs along x or y
    double hip = 0;                          // 0 gabled, half the depth = hipped, between = gable on hip
    double low = .5, high = 1, bend = .4;    // pitch near the eaves, near the ridge, where it changes
    double lift = 3, reach = 16;             // how far the corners of the eaves swing up
    double thick = 3, inset = 4, verge = 3;  // of the eaves; of the gable wall; of its boards
    double ridge_height = 3, ridge_width = 4;
    bool show_rafters = true;
    RoofSkin skin{};
};

struct Ridge {  // its two upper ends, for ornaments
    V3 a, b;
};

// `eaves` is the outer edge of the roof, which lies at this height.
Ridge AddRoof(Model&, const Footprint& eaves, double height, const RoofShape& = {});

}  // namespace art
