#include "tools/art/town/film.h"

#include <cmath>

#include "tools/art/base/chance.h"

namespace art {
namespace {

constexpr V3 FROM_EYE{-1, -1, -1};
constexpr double HIGH = 300;  // above everything

bool Solid(const Rays& rays, const Hit& h) { return !PaintAt(rays.SurfaceOf(h), h.u, h.v).hole; }

// Balls are lit by their roundness, in whole tones.
Paint RoundPaint(const Finish& f, V3 n) {
    const double light = -.55 * n.x + .12 * n.y + .75 * n.z;
    const bool rope = f.grain == Grain::Bales && ((std::fabs(n.x) > .18 && std::fabs(n.x) < .4) || std::fabs(n.x) > .8);
    return {f.ramp, std::clamp(int(std::floor(2.9 + light * 1.5)) + f.lift - rope, 1, 5), f.glow};
}

// Left faces are lit, right faces a tone darker, tops a tone lighter; each is shaded by what stands
// between it and its own light, so that eaves throw a short shadow on every wall.
void Illuminate(Spot& s, const Rays& rays) {
    switch (s.face) {
    case Aspect::Top:
    case Aspect::BackLeft:
        ++s.paint.tone;
        s.shade = IsShaded(rays, s.at, SUN, 200);
        break;
    case Aspect::Left: s.shade = IsShaded(rays, s.at, {-.2, .75, 1}, 12); break;
    case Aspect::Right:
        --s.paint.tone;
        s.shade = IsShaded(rays, s.at, {.75, -.1, 1}, 12);
        break;
    case Aspect::BackRight: --s.paint.tone; break;
    case Aspect::Round: s.shade = s.paint.tone > 2 && IsShaded(rays, s.at, SUN, 60); break;
    }
    s.snowy = s.normal.z > .35 && !IsShaded(rays, s.at, {.001, .002, 1}, 200);
}

Spot FilmLook(const Rays& rays, int x, int y) {
    const V3 eye = GroundAt(x, y) + V3{HIGH, HIGH, HIGH};
    Hit hit;
    if (!rays.Cast(eye, FROM_EYE, 2 * HIGH, hit, [&](const Hit& h) { return Solid(rays, h); })) return {};
    const Surface& surface = rays.SurfaceOf(hit);
    Spot s;
    s.filled = true;
    s.before = surface.before;
    s.typed = !surface.art.empty();
    s.paint = surface.face == Aspect::Round ? RoundPaint(surface.finish, hit.normal) : PaintAt(surface, hit.u, hit.v);
    s.face = surface.face;
    s.part = surface.part;
    s.at = eye + FROM_EYE * hit.distance;
    s.normal = hit.normal;
    Illuminate(s, rays);
    return s;
}

}  // namespace

Rect AreaOf(const Model& m) {
    double left = 0, right = 0, top = 0, bottom = 0;
    const auto grow = [&](V3 p, double r) {
        const double x = p.x - p.y, y = (p.x + p.y) / 2 - p.z;
        left = std::min(left, x - r);
        right = std::max(right, x + r);
        top = std::min(top, y - r);
        bottom = std::max(bottom, y + r);
    };
    const auto both = [&](V3 p, double r) {
        grow(p, r);
        grow({p.x - SUN.x * p.z, p.y - SUN.y * p.z, 0}, r);
    };
    for (const Tri& t : m.tris) {
        both(t.a, 0);
        both(t.b, 0);
        both(t.c, 0);
    }
    for (const Puff& p : m.puffs) both(p.at, std::max({p.r.x, p.r.y, p.r.z}) * 1.5);
    constexpr double wider = 1.42;  // a circle on the ground, in the picture
    for (const Lamp& l : m.lamps) grow({l.at.x, l.at.y, 0}, l.reach * wider);
    const int x = int(std::floor(left)) - 2, y = int(std::floor(top)) - 2;
    return {x, y, int(std::ceil(right)) + 2 - x, int(std::ceil(bottom)) + 2 - y};
}

bool IsShaded(const Rays& rays, V3 at, V3 to, double far) {
    Hit h;
    return rays.Cast(at + to * .35, to, far, h, [&](const Hit& found) { return Solid(rays, found); });
}

Film::Film(const Rays& rays, Rect area) : area_(area), spots_(std::size_t(area.w) * std::size_t(area.h)) {
    EachPixel(area, [&](int x, int y) { SpotAt(x, y) = FilmLook(rays, x, y); });
    Tidy();
    Ink();
}

const Spot& Film::At(int x, int y) const {
    static const Spot empty;
    const bool inside = x >= area_.x && y >= area_.y && x < area_.Right() && y < area_.Bottom();
    return inside ? spots_[std::size_t(y - area_.y) * std::size_t(area_.w) + std::size_t(x - area_.x)] : empty;
}

void Film::Tidy() {
    const Film was = *this;
    EachPixel(area_, [&](int x, int y) {
        const Spot& me = was.At(x, y);
        if (!me.filled || me.typed) return;
        bool alone = true;
        EachPixel({x - 1, y - 1, 3, 3}, [&](int i, int j) {
            const Spot& other = was.At(i, j);
            alone &= (i == x && j == y) || !other.filled || other.paint.ramp != me.paint.ramp;
        });
        if (alone) SpotAt(x, y) = was.At(x - 1, y).filled ? was.At(x - 1, y) : was.At(x + 1, y);
    });
}

void Film::Ink() {
    const Film was = *this;
    // On walls it counts how far the neighbour stands out of the wall: this gives unbroken lines.
    const auto stands_before = [](const Spot& other, const Spot& me) {
        if (!other.filled || other.part == me.part) return false;
        const double nearer = other.Depth() - me.Depth();
        const bool wall = me.face == Aspect::Left || me.face == Aspect::Right;
        return wall ? nearer > 0 && Dot(other.at - me.at, me.normal) > .8 : nearer > 2.5;
    };
    EachPixel(area_, [&](int x, int y) {
        const Spot& me = was.At(x, y);
        if (!me.filled) return;
        Spot& s = SpotAt(x, y);
        const Spot &up = was.At(x, y - 1), &down = was.At(x, y + 1);
        const bool line = stands_before(up, me) || stands_before(down, me) || stands_before(was.At(x - 1, y), me) ||
                          stands_before(was.At(x + 1, y), me);
        if (line && me.paint.tone > 1) ++s.shade;
        if (me.face != Aspect::Top) return;
        // Floors darken where a wall stands on them; the rim of a lit top catches the sun.
        const bool wall_above = up.filled && up.face != Aspect::Top && up.face != Aspect::Round;
        if (wall_above && std::fabs(up.Depth() - me.Depth()) < 4 && up.at.z < me.at.z + 2.5) ++s.shade;
        if (!me.shade && down.filled && down.part == me.part && down.face != Aspect::Top &&
            std::fabs(down.Depth() - me.Depth()) < 3)
            ++s.paint.tone;
    });
}

Picture Film::Developed() const {
    Picture out(area_.w, area_.h, {-area_.x, -area_.y});
    EachPixel(area_, [&](int x, int y) {
        const Spot& s = At(x, y);
        if (s.filled) out.Put(x, y, s.paint.ramp[std::max(s.paint.tone - s.shade, s.paint.tone > 0 ? 1 : 0)]);
    });
    return out;
}

// Snow lies on whatever looks at the sky, and leaves a frayed edge of the roof free.
Picture Film::Snow() const {
    Picture out(area_.w, area_.h, {-area_.x, -area_.y});
    EachPixel(area_, [&](int x, int y) {
        const Spot& s = At(x, y);
        if (!s.snowy) return;
        const int fringe = s.face == Aspect::Top ? 1 : 2 + int(Scatter(FloorDiv(x, 2), s.part) % 3);
        for (int k = 1; k <= fringe; ++k)
            if (!At(x, y + k).snowy) return;
        const bool shaded = s.face == Aspect::Right, groove = s.paint.tone < 3 - shaded;
        out.Put(x, y, shaded ? (groove ? TilePale : Frost) : groove || s.shade ? Frost : White);
    });
    return out;
}

}  // namespace art
