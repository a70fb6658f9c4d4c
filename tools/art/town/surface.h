// How surfaces look: patterns in whole pixels, one tone up or down from the body.
#pragma once
#include "tools/art/town/solid.h"

namespace art {

struct Paint {  // one painted pixel before light falls on it
    Ramp ramp = ramp::wood;
    int tone = 3;
    Glow glow = Glow::None;
    bool hole = false;
};

// Typed pictures on solids use the letters of the palette, and these, which shine by night:
//   # paper window   + golden window   * pale lantern   ! red lantern   ? its shaded side
Paint PaintOf(char letter);
Paint PaintAt(const Surface&, double u, double v);

}  // namespace art
