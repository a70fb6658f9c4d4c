#include "tools/art/town/sprite.h"

#include <cmath>

#include "tools/art/base/chance.h"
#include "tools/art/town/film.h"

namespace art {
namespace {

// Everything the model and its shadow can touch, with room for the outline.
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

Footprint FootprintOf(const Model& m) {  // eaves do not count
    Footprint f{1e9, 1e9, -1e9, -1e9};
    const auto grow = [&](V3 p, V3 r) {
        if (p.z - r.z > 6) return;
        f = {std::min(f.x0, p.x - r.x), std::min(f.y0, p.y - r.y), std::max(f.x1, p.x + r.x),
             std::max(f.y1, p.y + r.y)};
    };
    for (const Tri& t : m.tris) {
        grow(t.a, {});
        grow(t.b, {});
        grow(t.c, {});
    }
    for (const Puff& p : m.puffs) grow(p.at, p.r);
    return f;
}

// How strongly the lamps of one kind shine on a place: 0 to 3.
int LampStep(const Model& m, Glow from, V3 at, V3 normal) {
    double sum = 0;
    for (const Lamp& l : m.lamps) {
        const V3 to = l.at - at;
        const double distance = std::sqrt(Dot(to, to));
        if (l.from != from || distance >= l.reach) continue;
        const double facing = (Dot(to, normal) / std::max(distance, 1.) + .35) / 1.35;
        if (facing > 0) sum += (1 - distance / l.reach) * std::min(1., facing * 1.4);
    }
    return sum > .60 ? 3 : sum > .34 ? 2 : sum > .12 ? 1 : 0;
}

// What shines itself takes its full colour; the rest what the lamps throw on it.
Light LightsOf(const Model& m, const Film& film, const Picture& day, Glow kind) {
    const Rect area = film.Area();
    Light out(area.w, area.h, {-area.x, -area.y});
    EachPixel(area, [&](int x, int y) {
        const Spot& s = film.At(x, y);
        const Colour c = day.At(x, y);
        if (s.filled && s.paint.glow == kind) {
            const Colour lit = kind == Glow::Window ? ramp::gold[s.paint.tone] : s.paint.ramp[s.paint.tone];
            out.Set(x, y, RgbOf(lit) - RgbOf(c) * NIGHT);
        } else if (s.filled) {
            out.Set(x, y, UnderLamp(c, LampStep(m, kind, s.at, s.normal)));
        } else if (!c) {
            out.Set(x, y, UnderLamp(LIT_GROUND, LampStep(m, kind, GroundAt(x, y), {0, 0, 1})));
        }
    });
    return out;
}

Picture ShadowOf(const Rays& rays, const Picture& day) {
    Picture out(day.Width(), day.Height(), day.Origin());
    EachPixel(day.Area(), [&](int x, int y) {
        if (!day.At(x, y) && IsShaded(rays, GroundAt(x, y), SUN, 200)) out.Put(x, y, Night);
    });
    return out;
}

// Snow lies on whatever looks at the sky, and leaves a frayed edge of the roof free.
Picture SnowOn(const Film& film) {
    const Rect area = film.Area();
    Picture out(area.w, area.h, {-area.x, -area.y});
    EachPixel(area, [&](int x, int y) {
        const Spot& s = film.At(x, y);
        if (!s.snowy) return;
        const int fringe = s.face == Aspect::Top ? 1 : 2 + int(Scatter(FloorDiv(x, 2), s.part) % 3);
        for (int k = 1; k <= fringe; ++k)
            if (!film.At(x, y + k).snowy) return;
        const bool shaded = s.face == Aspect::Right, groove = s.paint.tone < 3 - shaded;
        out.Put(x, y, shaded ? (groove ? TilePale : Frost) : groove || s.shade ? Frost : White);
    });
    return out;
}

Sprite CutOut(Sprite s, const Film& film, Slice slice) {
    const auto within = [&](V3 p) {
        return (slice.alongY ? p.y : p.x) >= slice.from && (slice.alongY ? p.y : p.x) < slice.to;
    };
    const auto is_mine = [&](int x, int y) {  // a line belongs to what it bounds
        if (film.At(x, y).filled) return within(film.At(x, y).at);
        if (!s.day.At(x, y)) return within(GroundAt(x, y));
        for (Point d : {Point{0, 1}, {0, -1}, {1, 0}, {-1, 0}})
            if (film.At(x + d.x, y + d.y).filled && within(film.At(x + d.x, y + d.y).at)) return true;
        return false;
    };
    std::vector<Point> foreign;
    EachPixel(film.Area(), [&](int x, int y) {
        if (!is_mine(x, y)) foreign.push_back({x, y});
    });
    for (Point p : foreign) {
        for (Picture* picture : {&s.day, &s.before, &s.shadow, &s.snow}) picture->Erase(p.x, p.y);
        for (Light* light : {&s.windows, &s.lamps}) light->Set(p.x, p.y, {});
    }
    const double start = std::max(slice.from, 0.);
    const Point shift{int(slice.alongY ? -start : start), int(start / 2)};
    for (Picture* picture : {&s.day, &s.before, &s.shadow, &s.snow})
        *picture = picture->WithOrigin(picture->Origin() + shift);
    for (Light* light : {&s.windows, &s.lamps}) *light = light->WithOrigin(light->Origin() + shift);
    double &low = slice.alongY ? s.ground.y0 : s.ground.x0, &high = slice.alongY ? s.ground.y1 : s.ground.x1;
    low = std::max(low, slice.from) - start;
    high = std::min(high, slice.to) - start;
    return s;
}

}  // namespace

Rgb UnderLamp(Colour c, int step) {
    constexpr Tint steps[] = {{0, 0, 0}, {.20, .13, 0}, {.44, .32, .02}, {.64, .50, .12}};
    return RgbOf(c) * steps[step];
}

Sprite SpriteOf(const Model& m, Slice slice) {
    const Rays rays(m);
    const Film film(rays, AreaOf(m));
    Sprite s;
    s.day = film.Developed().Outlined();
    s.before = film.Developed(true);
    s.shadow = ShadowOf(rays, s.day);
    s.snow = SnowOn(film);
    s.windows = LightsOf(m, film, s.day, Glow::Window);
    s.lamps = LightsOf(m, film, s.day, Glow::Lamp);
    s.ground = FootprintOf(m);
    return slice.from < -1e6 && slice.to > 1e6 ? s : CutOut(std::move(s), film, slice);
}

Sprite PaintedSprite(const Picture& p, Footprint ground, int reach) {
    Sprite s;
    s.day = p;
    s.ground = ground;
    const double x = ground.x0 + ground.x1, y = ground.y0 + ground.y1;  // twice the middle of the ground
    s.shadow = Picture(4 * reach, 2 * reach + 2, {2 * reach, reach});
    if (reach) s.shadow.Disc(reach * .35, 0, reach, reach * .45, Night);
    s.shadow = s.shadow.WithOrigin(s.shadow.Origin() - Point{int((x - y) / 2), int((x + y) / 4)});
    return s;
}

}  // namespace art
