// Tools and splashes, drawn around the feet of somebody in the typed view.
#pragma once
#include "tools/art/people/layer.h"

namespace art {

class Sketch {
public:
    Sketch& Stick(Point from, Point to, Ramp ramp, float radius = 0.5f);  // lit from the upper left when thick
    // Handles and rods are too thin for an outline: a light line lies on a dark one.
    Sketch& Rod(Point from, Point bend, Point to, Ramp ramp);
    Sketch& Rod(Point from, Point to, Ramp ramp) {
        return Rod(from, {(from.x + to.x) / 2, (from.y + to.y) / 2}, to, ramp);
    }
    Sketch& Below(const Sketch& other);
    Sketch& Typed(Point at, std::string_view rows, const Dyes& dyes = {});
    Sketch& Curve(Point from, Point bend, Point to, Colour colour);
    Sketch& Outline();         // around all so far
    Sketch& Hand(Point grip);  // over what it holds

    operator Picture() const { return picture.Trimmed(); }
    Picture picture{96, 80, {48, 56}};
};

}  // namespace art
