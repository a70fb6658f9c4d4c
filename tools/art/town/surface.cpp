#include "tools/art/town/surface.h"

#include <cmath>

#include "tools/art/base/chance.h"

namespace art {
namespace {

constexpr Paint HOLE{ramp::wood, 0, Glow::None, true};

std::array<Paint, 128> MakeAlphabet() {
    std::array<Paint, 128> all;
    all.fill(HOLE);
    for (int i = 1; i < ColourCount; ++i) {
        const Place p = PlaceOf(Colour(i));
        all[std::size_t(PALETTE[std::size_t(i)].letter)] = {p.ramp, p.tone};
    }
    all['#'] = {ramp::plaster, 5, Glow::Window};
    all['+'] = {ramp::gold, 3, Glow::Window};
    all['*'] = {ramp::gold, 4, Glow::Lamp};
    all['!'] = {ramp::red, 3, Glow::Lamp};
    all['?'] = {ramp::red, 2, Glow::Lamp};
    return all;
}

// How many tones this pixel differs from the body.
int SurfacePattern(Grain g, Aspect face, int u, int v) {
    switch (g) {
    case Grain::Planks: return Wrap(v, 4) == 0 ? -1 : 0;
    case Grain::Boards: return Wrap(u, 4) == 0 ? -1 : 0;
    case Grain::Tiles: return Wrap(u, 4) == 0 ? -1 : Wrap(u, 4) == 1 && Wrap(v, 5) ? 1 : 0;
    case Grain::TileEnds: return v >= 2 ? 1 : v == 1 ? (Wrap(u, 4) < 2 ? -1 : 1) : -2;
    case Grain::Ridge: return face == Aspect::Top ? (Wrap(u, 6) == 0 ? -1 : 0) : v >= 2 ? 0 : -1;
    case Grain::Shingles: return Wrap(v, 4) == 0 ? -1 : Wrap(v, 4) == 3 && Scatter(u / 3, v / 4) % 5 == 0 ? 1 : 0;
    case Grain::Thatch: {
        const uint32_t s = Scatter(u, v / 5);
        return Wrap(v, 8) == 0 || s % 7 == 0 ? -1 : s % 7 == 1 ? 1 : 0;
    }
    case Grain::Blocks: {
        const int row = v / 5, shifted = u + (row & 1) * 5;
        return Wrap(v, 5) == 0 || Wrap(shifted, 10) == 0 ? -1 : Scatter(shifted / 10, row) % 4 == 0 ? 1 : 0;
    }
    case Grain::Lozenge: return Wrap(v, 5) == 4 || Wrap(u + (Wrap(v, 10) < 5 ? 0 : 3), 6) == 0 ? 3 : 0;
    case Grain::Lattice: return Wrap(u, 2) == 0 ? -1 : 0;
    case Grain::Paper: return Wrap(u, 5) == 0 || Wrap(v, 5) == 0 ? -2 : 0;
    case Grain::Bales: return Wrap(u, 5) == 0 ? -1 : 0;
    case Grain::Rope: return Wrap(u + v, 3) == 0 ? -1 : 0;
    case Grain::Rafters: return Wrap(u, 3) == 0 ? -2 : 0;
    case Grain::Flags: return Wrap(u, 10) == 0 || Wrap(v, 10) == 0 ? -1 : 0;
    case Grain::Leaves: return int(Scatter(u / 2, v / 2, 5) % 5) - 3 < -1 ? -1 : Scatter(u / 2, v / 2, 6) % 5 == 0;
    case Grain::Curtain: return Wrap(u, 7) == 6 && v < 6 ? -1 : 0;
    case Grain::Strata: return Wrap(v + int(Scatter(u / 4, 0, 9) % 3), 7) == 0 && Scatter(u / 4, v / 7) % 3 ? -1 : 0;
    case Grain::Logs: return Wrap(v, 3) - 1;
    default: return 0;
    }
}

bool Striped(Grain g, int u) { return (g == Grain::Stripes || g == Grain::Scallops) && Wrap(u, 8) < 4; }

}  // namespace

Paint PaintOf(char letter) {
    static const std::array<Paint, 128> alphabet = MakeAlphabet();
    return alphabet[std::size_t(letter) & 127];
}

Paint PaintAt(const Surface& s, double u, double v) {
    const int iu = int(std::floor(u)), iv = int(std::floor(v));
    if (!s.art.empty()) {
        const int row = int(s.art.size()) - 1 - iv, column = s.mirrored ? int(s.art[0].size()) - 1 - iu : iu;
        if (row < 0 || row >= int(s.art.size()) || column < 0 || column >= int(s.art[std::size_t(row)].size()))
            return HOLE;
        return PaintOf(s.art[std::size_t(row)][std::size_t(column)]);
    }
    const Finish& f = s.finish;
    if (iv == 0 &&
        ((f.grain == Grain::Scallops && Wrap(iu, 4) == 3) || (f.grain == Grain::Curtain && Wrap(iu, 7) == 6)))
        return HOLE;
    if (Striped(f.grain, iu)) return {ramp::white, 3 + std::min(f.lift, 0) + 1};  // awnings: white and one colour
    return {f.ramp, 3 + f.lift + SurfacePattern(f.grain, s.face, iu, iv), f.glow};
}

}  // namespace art
