#include "tools/art/town/ground.h"

#include <cmath>

#include "tools/art/base/chance.h"

namespace art {
namespace {

bool IsNatural(Floor f) { return f == Floor::Grass || f == Floor::Garden || f == Floor::Earth; }

double Smooth(double x, double y, int seed) {  // soft hills between -1 and 1
    const int ix = int(std::floor(x)), iy = int(std::floor(y));
    double fx = x - ix, fy = y - iy;
    const auto corner = [&](int a, int b) { return Scatter(ix + a, iy + b, seed) % 1001 / 500. - 1; };
    fx = fx * fx * (3 - 2 * fx);
    fy = fy * fy * (3 - 2 * fy);
    return (corner(0, 0) * (1 - fx) + corner(1, 0) * fx) * (1 - fy) +
           (corner(0, 1) * (1 - fx) + corner(1, 1) * fx) * fy;
}

struct Tones {
    Colour grass, patch, shade, garden, earth, earthShade, flags, joint;
};
const Tones& TonesOf(Season s) {
    static constexpr Tones green{Grass, GrassLight, Leaf, Grass, Earth, Sand, StoneLight, Stone},
        white{White, Frost, Frost, White, StoneLight, Stone, Stone, StoneDark};
    return s == Season::Winter ? white : green;
}

}  // namespace

void Ground::Lay(Floor floor, int x, int y, int wide, int deep) {
    EachPixel({x, y, wide, deep}, [&](int i, int j) {
        if (std::abs(i) <= REACH && std::abs(j) <= REACH)
            cells_[std::size_t((j + REACH) * (2 * REACH + 1) + i + REACH)] = floor;
    });
}

Floor Ground::At(int x, int y) const {
    if (std::abs(x) > REACH || std::abs(y) > REACH) return Floor::Grass;
    return cells_[std::size_t((y + REACH) * (2 * REACH + 1) + x + REACH)];
}

Ground::Spot Ground::SpotAt(int x, int y) {
    const int u = 2 * y + x, v = 2 * y - x - 1;
    return {FloorDiv(u, 40), FloorDiv(v, 40), Wrap(u, 40), Wrap(v, 40)};
}

Floor Ground::Under(int x, int y) const {
    const Spot here = SpotAt(x, y);
    const Floor floor = At(here.cellX, here.cellY);
    if (!IsNatural(floor)) return floor;
    const uint32_t h = Scatter(FloorDiv(x, 4), FloorDiv(y, 2), 11);  // a clump of pixels looks aside together
    const Spot aside = SpotAt(x + int(h % 7) - 3, y + int(h / 7 % 3) - 1);
    const Floor there = At(aside.cellX, aside.cellY);
    return IsNatural(there) ? there : floor;
}

bool Ground::OnBank(const Spot& s) const {
    const int dx = s.u < 6 ? -1 : s.u >= 34, dy = s.v < 6 ? -1 : s.v >= 34;
    const auto wet = [&](int x, int y) { return At(s.cellX + x, s.cellY + y) == Floor::Water; };
    return (dx && wet(dx, 0)) || (dy && wet(0, dy)) || (dx && dy && wet(dx, dy));
}

Colour Ground::Grass(int x, int y) const {  // lighter patches, frayed in small staggered tufts
    const Tones& t = TonesOf(season_);
    const int row = FloorDiv(y, 2), column = FloorDiv(x + (row & 1), 3);
    const double growth = Smooth(column / 8., row / 7., 3) + Scatter(column, row, 8) % 100 / 160.;
    return growth > (season_ == Season::Winter ? 1.2 : 1) ? t.patch : t.grass;
}

Colour Ground::WaterAt(int x, int y) const {
    int drop = 1;  // how far below the bank this pixel lies
    while (drop < WATER_DEPTH + 5 && Under(x, y - drop) == Floor::Water) ++drop;
    if (drop <= WATER_DEPTH) {  // the wall of the bank: a rim and two courses of blocks
        const Spot edge = SpotAt(x, y - drop), in = SpotAt(x, y - drop + 1), s = SpotAt(x, y);
        const bool sunny = edge.cellY != in.cellY;
        const int along = (sunny ? s.u : s.v) / 2 + (drop <= 4 ? 0 : 6);
        const bool joint = along % 12 == 0 || drop == 5 || drop == WATER_DEPTH;
        const Colour c = drop == 1 ? StoneLight : joint ? StoneDark : Stone;
        return sunny ? c : Darker(c);
    }
    if (drop <= WATER_DEPTH + 4) return WaterDark;  // the bank's shade
    const int column = x + y * 2, dash = Wrap(column, 14);
    const uint32_t h = Scatter(FloorDiv(column, 14), FloorDiv(y, 3), 5);
    if (Wrap(y, 3) == 0 && h % 16 == 0 && dash > 4 && dash < 8) return Frost;
    return Wrap(y, 3) == 0 && h % 4 == 0 && dash > 2 && dash < 3 + int(h / 8 % 8) ? WaterLight : Water;
}

Colour Ground::ColourAt(int x, int y) const {
    const Tones& t = TonesOf(season_);
    const Floor floor = Under(x, y), above = Under(x, y - 1);
    const Spot s = SpotAt(x, y);
    if (floor == Floor::Water) return WaterAt(x, y);
    if (OnBank(s)) {
        const bool along_y = At(s.cellX - 1, s.cellY) == Floor::Water || At(s.cellX + 1, s.cellY) == Floor::Water;
        return (along_y ? s.v : s.u) % 20 < 2 ? Stone : StoneLight;
    }
    switch (floor) {
    case Floor::Grass:
        return IsNatural(above) && above != Floor::Grass && above != Floor::Garden ? t.patch : Grass(x, y);
    case Floor::Garden: return t.garden;
    case Floor::Earth: return above == Floor::Grass || above == Floor::Garden ? t.earthShade : t.earth;
    case Floor::Gravel: return s.v % 10 < 2 ? Plaster : Silk;
    default: {  // flagstones, two rows a cell
        const int row = s.v / 20, shifted = s.u + row * 10;
        if (s.v % 20 < 2 || shifted % 20 < 2) return t.joint;
        return Scatter(s.cellX * 2 + shifted / 20, s.cellY * 2 + row, 3) % 7 == 0 ? Lighter(t.flags) : t.flags;
    }
    }
}

const Picture* Ground::Litter(Floor floor, int chance) const {
    static const Picture tuft = Picture::Typed("h.h.h\n.hhh."), light = Picture::Typed("j.j\n.j."),
                         daisy = Picture::Typed(".W.\nW8W\n.W."), clover = Picture::Typed("B.\nhB"),
                         pebble = Picture::Typed("PP.\nqqq"), crumbs = Picture::Typed("q...\n..qq"),
                         leaf = Picture::Typed("4o\n.4"), petals = Picture::Typed("C..\n..D"),
                         twig = Picture::Typed("O.O\n.O.");
    const bool autumn = season_ == Season::Autumn;
    if (season_ == Season::Winter) return floor == Floor::Grass && chance < 3 ? &twig : nullptr;
    if (floor == Floor::Garden) return chance < 6 ? &light : nullptr;
    if (floor == Floor::Grass) {
        if (chance < 5) return &tuft;
        if (chance < 9) return &light;
        if (chance < 11) return autumn ? &leaf : chance == 9 ? &daisy : &clover;
    }
    if (floor == Floor::Earth) {
        if (chance < 2) return &pebble;
        if (chance < 5) return &crumbs;
        if (chance == 5 && season_ != Season::Summer) return autumn ? &leaf : &petals;
    }
    return nullptr;
}

// One chance for every little block of ground. Nothing lies across a border.
void Ground::Strew(Picture& p) const {
    constexpr int wide = 11, high = 7;
    const Rect r = p.Area();
    for (int y = FloorDiv(r.y, high) * high; y < r.Bottom(); y += high)
        for (int x = FloorDiv(r.x, wide) * wide; x < r.Right(); x += wide) {
            const uint32_t h = Scatter(x, y, 21);
            const Point at{x + int(h % 8), y + int(h / 8 % 5)};
            const Floor floor = Under(at.x, at.y);
            bool whole = true;
            for (Point corner : {Point{0, 0}, {5, 0}, {0, 2}, {5, 2}})
                whole &= Under(at.x + corner.x, at.y + corner.y) == floor &&
                         !OnBank(SpotAt(at.x + corner.x, at.y + corner.y));
            if (const Picture* art = whole ? Litter(floor, int(h / 64 % 24)) : nullptr) p.Draw(*art, at);
        }
}

void Ground::Paint(Picture& p) const {
    p.Fill(p.Area(), [this](int x, int y) { return ColourAt(x, y); });
    Strew(p);
}

}  // namespace art
