#include "tools/art/interface/logo.h"

#include <cmath>

#include "tools/art/base/curve.h"
#include "tools/art/interface/frames.h"

namespace art {
namespace {

constexpr int WIDTH = 212, HEIGHT = 104;

struct Knot {  // a point of a brush stroke and its thickness
    double x, y, r;
};
using Stroke = std::vector<Knot>;

// One letter: its strokes, in the order of writing, and how far along each the lacquer shines.
struct Letter {
    double x, y, scale;
    std::vector<Stroke> strokes;
    std::vector<double> shine;
};
// clang-format off
const std::vector<Letter>& Letters() {
    static const std::vector<Letter> all = {
        {14, 36, 1.2,
         {{{9, 9, 4.2}, {17, 9, 3.8}, {25, 8, 4.4}, {21, 19, 4}, {14, 33, 3.8}, {7, 37, 3.8}, {5, 31, 3.6},
           {11, 26, 3.6}, {24, 28, 3.8}, {35, 32, 4}, {43, 37, 3.6}},
          {{36, 19, 4.4}, {35, 29, 4}, {31, 37, 3.6}, {25, 43, 2.8}}},
         {1.5, 1.5}},
        {75, 29, 1.34,
         {{{4, 21, 4}, {14, 17, 4}, {27, 11, 4}, {37, 10, 4.2}, {42, 16, 4.2}, {38, 23, 4}, {29, 25, 3.4}},
          {{23, 3, 3.8}, {28, 9, 3.4}},
          {{13, 8, 4.4}, {17, 20, 4.2}, {22, 32, 4.2}, {27, 44, 4}}},
         {0, 1, .8}},
        {143, 36, 1.2,
         {{{10, 10, 4.4}, {20, 10, 3.8}, {30, 9, 4}, {37, 11, 4.2}, {31, 16, 3}},
          {{10, 26, 3.6}, {6, 33, 4.2}, {12, 39, 4.4}, {24, 40, 4.2}, {35, 39, 4.2}, {42, 35, 3.8}}},
         {1.5, 1.5}},
    };
    return all;
}
// clang-format on

// Visits the points of a stroke: visit(x, y, thickness, distance along the stroke in knots).
template <class Visit>
void Follow(const Letter& l, const Stroke& s, Visit visit) {
    const auto knot = [&s](int i) { return s[std::size_t(std::clamp(i, 0, int(s.size()) - 1))]; };
    for (int i = 0; i + 1 < int(s.size()); ++i) {
        const Knot a = knot(i - 1), b = knot(i), c = knot(i + 1), d = knot(i + 2);
        for (double t = 0; t <= 1; t += .02)
            visit(l.x + l.scale * Curve(a.x, b.x, c.x, d.x, t), l.y + l.scale * Curve(a.y, b.y, c.y, d.y, t),
                  l.scale * (b.r + (c.r - b.r) * t), i + t);
    }
}

void Dab(Picture& p, double x, double y, double r) {
    EachPixel({int(x - r), int(y - r), int(2 * r) + 2, int(2 * r) + 2}, [&](int px, int py) {
        if (std::hypot(px + .5 - x, py + .5 - y) <= r) p.Put(px, py, Ink);
    });
}

Picture Written() {
    Picture p(WIDTH, HEIGHT);
    for (const Letter& l : Letters())
        for (const Stroke& s : l.strokes) Follow(l, s, [&](double x, double y, double r, double) { Dab(p, x, y, r); });
    return p;
}

Picture Glints() {  // a thin line along the first part of some strokes, broken once
    Picture p(WIDTH, HEIGHT);
    for (const Letter& l : Letters())
        for (std::size_t i = 0; i < l.strokes.size(); ++i)
            Follow(l, l.strokes[i], [&](double x, double y, double r, double along) {
                const double end = l.shine[i];
                if (along >= .1 && along <= end && (along <= end - .35 || along >= end - .2))
                    Dab(p, x - r * .32, y - r * .38, 1);
            });
    return p;
}

// Seen from the front: sweeps up to a ridge and turns up at the tips.
void PalaceRoof(Picture& p, int middle, int eaves, int half, int ridge_half, int rise) {
    for (int dx = -half; dx < half; ++dx) {
        const double a = std::abs(dx + .5), slope = std::clamp((a - ridge_half) / (half - ridge_half), 0., 1.);
        const int tip = int(std::lround(7 * std::pow(a / half, 5))),
                  top = eaves - tip - int(std::lround(rise * std::pow(1 - slope, 1.7))), bottom = eaves - tip + 1;
        for (int y = top; y <= bottom; ++y) {
            const bool rib = int(a * (1 + .15 * (bottom - y) / rise) + 2) % 4 == 0;
            p.Put(middle + dx, y, y <= top + 1 ? JadePale : y >= bottom - 1 ? GoldLight : rib ? Jade : JadeLight);
        }
        p.Put(middle + dx, bottom + 1, GoldDeep);
    }
}

Picture Shelter() {  // a palace roof on gilded brackets
    Picture p(WIDTH, HEIGHT);
    p.Fill({30, 21, 152, 12}, RedDeep);
    p.Fill({30, 27, 152, 4}, Red);
    p.Hline(30, 27, 152, Coral);
    p.Hline(30, 31, 152, RedDark);
    for (int x = 34; x < 180; x += 12) {
        p.Fill({x, 22, 4, 9}, Gold);
        p.Vline(x + 3, 24, 7, GoldDark);
        p.Fill({x - 2, 22, 8, 2}, GoldLight);
        p.Put(x + 5, 23, GoldDark);
    }
    PalaceRoof(p, 106, 20, 94, 44, 16);
    p.Fill({58, 2, 96, 3}, Jade);
    p.Hline(58, 2, 96, JadePale);
    const Picture fin = Picture::Typed(".990\n99..\n989.\n9988\n.888\n.777");
    p.Draw(fin, {57, 0});
    p.Draw(fin.Mirrored().WithOrigin({}), {151, 0});
    return p.Outlined(Ink);
}

}  // namespace

Picture Logo() {
    Picture p = Shelter();
    const Picture shape = Written(), inner = shape.Outlined(Ink), white = inner.Outlined(Ink, true).Outlined(Ink),
                  rim = white.Outlined(Ink, true);
    for (int depth : {3, 2}) p.DrawFlat(rim, {0, depth}, RedDeep);
    p.DrawFlat(rim, {}, Ink);
    p.DrawFlat(white, {0, 1}, Sand);
    p.DrawFlat(white, {}, White);
    p.DrawFlat(inner, {}, RedDark);
    EachPixel(shape.Area(), [&](int x, int y) {  // lacquer letters, lit from the upper left
        if (!shape.At(x, y)) return;
        const bool lit = !shape.At(x - 1, y - 1) || !shape.At(x, y - 1),
                   shade = !shape.At(x + 1, y + 1) || !shape.At(x, y + 1) || !shape.At(x, y + 2);
        p.Put(x, y, lit ? Coral : shade ? Red : Vermilion);
    });
    p.DrawFlat(Glints(), {}, RosePale);
    return p;
}

Picture GoldCloud(int width, int height, const std::vector<Rect>& streaks) {
    Picture mass(width, height);
    for (const Rect& r : streaks) Plate(mass, r, GoldLight, std::min(r.h / 2, 6));
    // Is the edge further away than this? Clouds run on outside the picture.
    const auto is_deep = [&mass](int x, int y, int by) {
        x = std::clamp(x, by, mass.Width() - by - 1);
        y = std::clamp(y, by, mass.Height() - by - 1);
        bool deep = true;
        EachPixel({x - by, y - by, 2 * by + 1, 2 * by + 1},
                  [&](int i, int j) { deep &= std::abs(i - x) + std::abs(j - y) > by + 1 || mass.At(i, j); });
        return deep;
    };
    Picture p = mass;
    EachPixel(p.Area(), [&](int x, int y) {
        if (!mass.At(x, y)) return;
        if (const int u = x % 24, v = y % 24; (u == 12 && std::abs(v - 12) < 3) || (v == 12 && std::abs(u - 12) < 3))
            p.Put(x, y, GoldPale);  // where squares of leaf meet
        if (y > 0 && !mass.At(x, y - 1)) p.Put(x, y, GoldPale);
        else if (y + 2 < height && (!mass.At(x, y + 1) || !mass.At(x, y + 2))) p.Put(x, y, Gold);
        else if (is_deep(x, y, 3) && !is_deep(x, y, 4)) p.Put(x, y, Gold);
    });
    return p.Outlined(GoldDeep);
}

}  // namespace art
