#include "tools/art/town/sprite.h"

#include <cmath>

#include "tools/art/town/film.h"

namespace art {
namespace {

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

}  // namespace

Rgb UnderLamp(Colour c, int step) {
    constexpr Tint steps[] = {{0, 0, 0}, {.20, .13, 0}, {.44, .32, .02}, {.64, .50, .12}};
    return RgbOf(c) * steps[step];
}

Sprite SpriteOf(const Model& m) {
    const Rays rays(m);
    const Film film(rays, AreaOf(m));
    Sprite s;
    s.day = film.Developed().Outlined();
    s.shadow = ShadowOf(rays, s.day);
    s.windows = LightsOf(m, film, s.day, Glow::Window);
    s.lamps = LightsOf(m, film, s.day, Glow::Lamp);
    s.ground = FootprintOf(m);
    return s;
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
