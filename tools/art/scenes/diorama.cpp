#include "tools/art/scenes/diorama.h"

#include <cmath>

#include "tools/art/town/solid.h"

namespace art {
namespace {

// In winter the snow becomes part of the picture.
Sprite InSeason(Sprite s, Season season) {
    if (season != Season::Winter) return s;
    EachPixel(s.snow.Area(), [&](int x, int y) {
        s.day.Put(x, y, s.snow.At(x, y));
        if (s.before.At(x, y)) s.before.Put(x, y, s.snow.At(x, y));
    });
    return s;
}

Sprite FigureSprite(const Picture& p) {
    Sprite s = PaintedSprite(p, {-2, -2, 2, 2}, 8);
    s.shadow = s.shadow.WithOrigin(s.shadow.Origin() + Point{0, 1});
    return s;
}

Colour InShadow(Colour c, Season season) {  // shadows on snow are blue
    if (season == Season::Winter && c == White) return Frost;
    return season == Season::Winter && c == Frost ? TilePale : Darker(c);
}

// One thing lies behind another when it ends before the other begins, on either axis.
bool Behind(const Footprint& a, const Footprint& b) { return a.x1 <= b.x0 || a.y1 <= b.y0; }

}  // namespace

Diorama::Diorama(int width, int height, Point corner, Season season)
    : ground(season), season(season), width_(width), height_(height), corner_(corner) {}

Point Diorama::Project(double x, double y, double z) const {
    return corner_ + Point{int(std::lround((x - y) * CELL)), int(std::lround((x + y) * CELL / 2 - z))};
}

int Diorama::Put(const Sprite& s, double x, double y, double z) {
    const Footprint& g = s.ground;
    placed_.push_back(
        {InSeason(s, season), Project(x, y, z), {g.x0 + x * CELL, g.y0 + y * CELL, g.x1 + x * CELL, g.y1 + y * CELL}});
    return int(placed_.size()) - 1;
}

void Diorama::Stand(const Picture& figure, double x, double y, double z, int inside) {
    const int me = Put(FigureSprite(figure), x, y, z);
    placed_[std::size_t(me)].figure = true;
    placed_[std::size_t(me)].guest = inside >= 0;
    if (inside >= 0) placed_[std::size_t(inside)].guests.push_back(me);
}

std::vector<int> Diorama::BackToFront() const {
    std::vector<int> free, order;
    for (int i = 0; i < int(placed_.size()); ++i)
        if (!placed_[std::size_t(i)].guest) free.push_back(i);
    const auto ground = [&](int i) -> const Footprint& { return placed_[std::size_t(i)].ground; };
    const auto must_wait = [&](int a) {  // for something that is still to be drawn behind it
        return std::any_of(free.begin(), free.end(), [&](int b) {
            return a != b && Behind(ground(b), ground(a)) && !Behind(ground(a), ground(b));
        });
    };
    std::sort(free.begin(), free.end(),
              [&](int a, int b) { return ground(a).x1 + ground(a).y1 < ground(b).x1 + ground(b).y1; });
    while (!free.empty()) {
        auto next = std::find_if(free.begin(), free.end(), [&](int a) { return !must_wait(a); });
        if (next == free.end()) next = free.begin();
        order.push_back(*next);
        free.erase(next);
    }
    return order;
}

template <class Visit>
void Diorama::EachPart(Visit visit) const {
    for (int i : BackToFront()) {
        const Placed& p = placed_[std::size_t(i)];
        visit(p, p.sprite.day);
        for (int guest : p.guests) visit(placed_[std::size_t(guest)], placed_[std::size_t(guest)].sprite.day);
        if (!p.guests.empty()) visit(p, p.sprite.before);
    }
}

Picture Diorama::Day() const {
    Picture out(width_, height_, corner_);
    ground.Paint(out);
    out = out.WithOrigin({});
    for (const Placed& p : placed_) out.Draw(p.sprite.floor, p.at);
    Picture shadow(width_, height_);  // every pixel darkens only once
    for (const Placed& p : placed_) shadow.Draw(p.sprite.shadow, p.at);
    EachPixel(out.Area(), [&](int x, int y) {
        if (shadow.At(x, y)) out.Put(x, y, InShadow(out.At(x, y), season));
    });
    EachPart([&](const Placed& p, const Picture& part) { out.Draw(part, p.at); });
    return out;
}

Light Diorama::GroundLight() const {  // the pools: the lights beside the pictures
    Light out(width_, height_);
    for (const Placed& p : placed_)
        for (const Light* light : {&p.sprite.windows, &p.sprite.lamps}) {
            Light pool = *light;
            EachPixel(p.sprite.day.Area(), [&](int x, int y) {
                if (p.sprite.day.At(x, y)) pool.Set(x, y, {});
            });
            out.Add(pool, p.at);
        }
    return out;
}

namespace {

// How the lamps light somebody: by the brightest ground around his feet, but never glaringly.
Tint LightAround(const Light& pools, Point foot, int reach) {
    Rgb best;
    EachPixel({foot.x - reach, foot.y - reach / 2, 2 * reach + 1, reach + 1}, [&](int x, int y) {
        if (pools.At(x, y).r > best.r) best = pools.At(x, y);
    });
    const Rgb ground = RgbOf(LIT_GROUND), most = UnderLamp(LIT_GROUND, 2);
    const double dim = best.r > most.r ? double(most.r) / best.r : 1;
    return {dim * best.r / ground.r, dim * best.g / ground.g, dim * best.b / ground.b};
}

}  // namespace

Light Diorama::Lamplight() const {
    const Light pools = GroundLight();
    Light out = pools;
    EachPart([&](const Placed& p, const Picture& part) {
        // A figure shines by the light at its feet, a thing by its own lamps; both hide what shines behind them.
        const Tint at_foot = p.figure ? LightAround(pools, p.at, p.guest ? 24 : 4) : Tint{};
        EachPixel(part.Area(), [&](int x, int y) {
            if (const Colour c = part.At(x, y))
                out.Set(p.at.x + x, p.at.y + y,
                        p.figure ? RgbOf(c) * at_foot : p.sprite.windows.At(x, y) + p.sprite.lamps.At(x, y));
        });
    });
    return out;
}

Light Diorama::At(Hour hour) const {
    Light out(Day(), hour.tint);
    out.Add(Lamplight(), {}, hour.lamps);
    return out;
}

}  // namespace art
