#include "tools/art/people/sketch.h"

#include <cmath>

namespace art {

Sketch& Sketch::Stick(Point from, Point to, Ramp ramp, float radius) {
    if (radius <= 0.5f) {
        picture.Line(from, to, ramp[3]);
        return *this;
    }
    const float dx = float(to.x - from.x), dy = float(to.y - from.y), square = std::max(dx * dx + dy * dy, 1.f);
    const auto has = [&](int px, int py) {
        const float x = float(px - from.x), y = float(py - from.y),
                    t = std::clamp((x * dx + y * dy) / square, 0.f, 1.f);
        return std::hypot(x - t * dx, y - t * dy) <= radius;
    };
    const int lit = int(radius * 0.8f) + 1;
    picture.Fill(picture.Area(), [&](int x, int y) {
        if (!has(x, y)) return Clear;
        return ramp[!has(x, y + 1) || (radius > 1.5f && !has(x + 1, y)) ? 2 : !has(x - lit, y - lit) ? 4 : 3];
    });
    return *this;
}

Sketch& Sketch::Typed(Point at, std::string_view rows, const Dyes& dyes) {
    Stamp(picture, {at.x, at.y, rows}, dyes, {.casts = false});
    return *this;
}

Sketch& Sketch::Curve(Point from, Point bend, Point to, Colour colour) {
    const Point off = bend + bend - from - to;
    const int steps = std::abs(off.x) + std::abs(off.y) <= 2 ? 1 : 4;
    Point last = from;
    for (int i = 1; i <= steps; ++i) {
        const float t = float(i) / float(steps);
        const auto mix = [&](int Point::*m) {
            return int(std::lround(std::lerp(std::lerp(from.*m, bend.*m, t), std::lerp(bend.*m, to.*m, t), t)));
        };
        const Point next{mix(&Point::x), mix(&Point::y)};
        picture.Line(last, next, colour);
        last = next;
    }
    return *this;
}

Sketch& Sketch::Rod(Point from, Point bend, Point to, Ramp ramp) {
    const Point aside = std::abs(to.x - from.x) > std::abs(to.y - from.y) ? Point{0, 1} : Point{1, 0};
    return Curve(from + aside, bend + aside, to + aside, ramp[0]).Curve(from, bend, to, ramp[3]);
}

Sketch& Sketch::Below(const Sketch& other) {
    picture.Draw(other.picture);
    return *this;
}

Sketch& Sketch::Outline() {
    picture = picture.Outlined();
    return *this;
}

Sketch& Sketch::Hand(Point grip) { return Typed(grip - Point{1, 1}, "SS\nss"); }

}  // namespace art
