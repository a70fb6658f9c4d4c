#include "tools/art/base/palette.h"

namespace art {
namespace {

struct Steps {
    Colour darker, lighter, line;
};

constexpr std::array<Steps, ColourCount> STEPS = [] {
    std::array<Steps, ColourCount> all{};
    for (int i = 1; i < ColourCount; ++i) {
        const Place p = PlaceOf(Colour(i));
        all[std::size_t(i)] = {p.tone ? p.ramp[p.tone - 1] : Ink, p.ramp[p.tone + 1], p.ramp[0]};
    }
    return all;
}();

}  // namespace

Colour Darker(Colour c, int steps) {
    while (steps-- > 0) c = STEPS[c].darker;
    return c;
}
Colour Lighter(Colour c) { return STEPS[c].lighter; }
Colour LineOf(Colour c) { return STEPS[c].line; }

}  // namespace art
