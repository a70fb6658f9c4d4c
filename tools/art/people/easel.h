// For portraits: big shapes are smooth closed curves, modelled with a lit edge at the upper left and
// a shaded edge at the lower right; eyes, mouths and ornaments are typed. The letters are those of
// the people's layers.
#pragma once
#include "tools/art/people/layer.h"

namespace art {

struct Knot {
    float x, y;
};

struct Modelling {
    float lit = 0, shade = 0;  // width of the light and of the shade along the edge
    bool lined = true;         // draws its own outline over what lies below
    float cast = 0;            // length of the shade it throws on what lies below
    bool sharp = false;        // straight edges between the points, as folded paper has
};

class Easel {
public:
    static constexpr int WIDTH = 48, HEIGHT = 56;
    explicit Easel(const Dyes& dyes)
        : dyes_(dyes), picture_(WIDTH + 2 * MARGIN, HEIGHT + 2 * MARGIN, {MARGIN, MARGIN}) {}

    Easel& Shape(char material, const std::vector<Knot>& outline, Modelling = {});
    Easel& Line(char letter, const std::vector<Knot>& path);  // the letter also gives the tone
    Easel& Typed(const Art&, bool lined = false);
    Picture Before(Picture backdrop) const;

private:
    static constexpr int MARGIN = 8;  // shapes may run out of the picture
    Dyes dyes_;
    Picture picture_;
};

}  // namespace art
