#include "tools/art/people/easel.h"

#include <cmath>

#include "tools/art/base/curve.h"

namespace art {
namespace {

// A smooth curve through all given points.
std::vector<Knot> Smooth(const std::vector<Knot>& p, bool closed) {
    std::vector<Knot> out;
    const int n = int(p.size());
    const auto at = [&](int i) { return p[std::size_t(closed ? (i + n) % n : std::clamp(i, 0, n - 1))]; };
    for (int i = 0; i < (closed ? n : n - 1); ++i) {
        const Knot a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
        for (int k = 0; k < 12; ++k) {
            const float t = float(k) / 12;
            out.push_back({Curve(a.x, b.x, c.x, d.x, t), Curve(a.y, b.y, c.y, d.y, t)});
        }
    }
    if (!closed) out.push_back(p.back());
    return out;
}

bool IsInside(const std::vector<Knot>& p, float x, float y) {
    bool in = false;
    for (std::size_t i = 0, j = p.size() - 1; i < p.size(); j = i++)
        if ((p[i].y > y) != (p[j].y > y) && x < (p[j].x - p[i].x) * (y - p[i].y) / (p[j].y - p[i].y) + p[i].x) in = !in;
    return in;
}

}  // namespace

Easel& Easel::Shape(char material, const std::vector<Knot>& outline, Modelling m) {
    const auto curve = m.sharp ? outline : Smooth(outline, true);
    const Ramp ramp = MaterialOf(material, dyes_);
    const auto has = [&](float x, float y) { return IsInside(curve, x + 0.5f, y + 0.5f); };
    const Picture below = picture_;
    EachPixel(picture_.Area(), [&](int px, int py) {
        const float x = float(px), y = float(py);
        if (has(x, y)) {
            const bool dark = m.shade > 0 && !has(x + m.shade, y + m.shade * 0.5f),
                       lit = m.lit > 0 && !has(x - m.lit * 0.7f, y - m.lit);
            picture_.Put(px, py, ramp[dark ? 2 : lit ? 4 : 3]);
        } else if (below.At(px, py)) {
            if (m.lined && (has(x - 1, y) || has(x + 1, y) || has(x, y - 1) || has(x, y + 1)))
                picture_.Put(px, py, ramp[0]);
            else if (m.cast > 0 && has(x - m.cast * 0.4f, y - m.cast)) Shade(picture_, px, py);
        }
    });
    return *this;
}

Easel& Easel::Line(char letter, const std::vector<Knot>& path) {
    for (Knot s : Smooth(path, false)) picture_.Put(int(std::floor(s.x)), int(std::floor(s.y)), Dyed(letter, dyes_));
    return *this;
}

Easel& Easel::Typed(const Art& art, bool lined) {
    Picture p(picture_.Width(), picture_.Height(), picture_.Origin());
    Stamp(p, art, dyes_, {.casts = false});
    picture_.Draw(lined ? p.Outlined() : p);
    return *this;
}

Picture Easel::Before(Picture backdrop) const {
    backdrop.Draw(picture_.Outlined().Cropped({0, 0, WIDTH, HEIGHT}));
    return backdrop;
}

}  // namespace art
