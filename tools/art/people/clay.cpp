#include "tools/art/people/clay.h"

#include <cmath>
#include <numbers>

namespace art {
namespace {

constexpr Rect FIELD{-48, -60, 96, 88};
constexpr float LEVEL = 0.866f;  // the camera of the map looks down at 30 degrees

struct Seen {  // picture right, picture down, towards the viewer
    float x, y, depth;
};

float Nearness(Spot s, Heading h) { return s.ahead * h.south - s.left * h.east; }  // along the ground

Seen See(Spot s, Heading h) {
    const float near = Nearness(s, h);
    return {s.ahead * h.east + s.left * h.south, near * 0.5f - s.up * LEVEL, near * LEVEL + s.up * 0.5f};
}

Spot Unsee(Seen s, Heading h) {
    const float near = s.y * 0.5f + s.depth * LEVEL;
    return {s.x * h.east + near * h.south, s.x * h.south - near * h.east, s.depth * 0.5f - s.y * LEVEL};
}

float LightOn(Seen normal) { return -0.5f * normal.x - 0.72f * normal.y + 0.48f * normal.depth; }

std::size_t IndexOf(int x, int y) {
    return std::size_t(std::clamp(y - FIELD.y, 0, FIELD.h - 1) * FIELD.w + std::clamp(x - FIELD.x, 0, FIELD.w - 1));
}

void Turn(float& from, float& to, float angle) {
    const float before = from;
    from = before * std::cos(angle) - to * std::sin(angle);
    to = before * std::sin(angle) + to * std::cos(angle);
}

Picture Empty() { return Picture(FIELD.w, FIELD.h, {-FIELD.x, -FIELD.y}); }

}  // namespace

Heading Heading::Of(Facing facing) {
    constexpr float K = 0.7071f;
    return {facing == Facing::Right || facing == Facing::Up ? K : -K, IsFront(facing) ? K : -K};
}

Heading Heading::Flank(Facing facing) {
    const Heading street = Of(facing);
    return {std::copysign(0.83f, street.east), std::copysign(0.558f, street.south)};
}

Clay::Clay(Heading heading, Bearing bearing)
    : heading_(heading), bearing_(bearing), field_(std::size_t(FIELD.w * FIELD.h)) {}

const Clay::Sample& Clay::At(int x, int y) const { return field_[IndexOf(x, y)]; }

Spot Clay::Held(Spot s) const {
    s = {s.ahead * bearing_.scale, s.left * bearing_.scale, (s.up + lift_) * bearing_.scale};
    Turn(s.up, s.left, bearing_.roll);
    Turn(s.ahead, s.up, bearing_.pitch);
    return {s.ahead, s.left, s.up + bearing_.up};
}

Spot Clay::InModel(Spot s) const {
    s.up -= bearing_.up;
    Turn(s.ahead, s.up, -bearing_.pitch);
    Turn(s.up, s.left, -bearing_.roll);
    return {s.ahead / bearing_.scale, s.left / bearing_.scale, s.up / bearing_.scale - lift_};
}

void Clay::Press(Point pixel, float depth, float light, const Coat& coat) {
    Sample& sample = field_[IndexOf(pixel.x, pixel.y)];
    if (depth <= sample.depth) return;
    const Spot spot = InModel(Unsee({float(pixel.x), float(pixel.y), depth}, heading_));
    sample = {depth, light, parts_, covers_, spot, coat.at(spot)};
}

void Clay::Lump(Ball from, Ball to, const Coat& coat, std::optional<float> floor) {
    ++parts_;
    const int steps = int(std::hypot(to.ahead - from.ahead, to.left - from.left, to.up - from.up) * 3) + 1;
    for (int i = 0; i <= steps; ++i) {
        const auto mix = [&](float Ball::*m) { return std::lerp(from.*m, to.*m, float(i) / float(steps)); };
        const float radius = mix(&Ball::radius) * bearing_.scale;
        const Seen s = See(Held({mix(&Ball::ahead), mix(&Ball::left), mix(&Ball::up)}), heading_);
        const int size = int(2 * radius) + 3;
        EachPixel({int(std::floor(s.x - radius)), int(std::floor(s.y - radius)), size, size}, [&](int x, int y) {
            const float dx = (float(x) - s.x) / radius, dy = (float(y) - s.y) / radius, rest = 1 - dx * dx - dy * dy;
            if (rest <= 0) return;
            const float dz = std::sqrt(rest);
            if (floor && InModel(Unsee({float(x), float(y), s.depth + dz * radius}, heading_)).up < *floor) return;
            // What is only a pixel thick has no sides.
            Press({x, y}, s.depth + dz * radius, radius < 0.95f ? 0.5f : LightOn({dx, dy, dz}), coat);
        });
    }
}

void Clay::Wall(const std::function<Spot(float u, float v)>& shape, const Coat& coat) {
    constexpr int STEPS = 24;
    ++parts_;
    const auto seen = [&](int i, int j) {
        return See(Held(shape(2 * float(i) / STEPS - 1, 2 * float(j) / STEPS - 1)), heading_);
    };
    const auto triangle = [&](Seen a, Seen b, Seen c) {
        const Seen u{b.x - a.x, b.y - a.y, b.depth - a.depth}, v{c.x - a.x, c.y - a.y, c.depth - a.depth};
        const Seen n{u.y * v.depth - u.depth * v.y, u.depth * v.x - u.x * v.depth, u.x * v.y - u.y * v.x};
        if (std::abs(n.depth) < 1e-6f) return;
        const float scale = std::copysign(1 / std::hypot(n.x, n.y, n.depth), n.depth);
        const int left = int(std::floor(std::min({a.x, b.x, c.x}))), top = int(std::floor(std::min({a.y, b.y, c.y})));
        EachPixel({left, top, int(std::max({a.x, b.x, c.x}) - float(left)) + 1,
                   int(std::max({a.y, b.y, c.y}) - float(top)) + 1},
                  [&](int x, int y) {
                      const float dx = float(x) - a.x, dy = float(y) - a.y;
                      const float s = (dx * v.y - dy * v.x) / n.depth, t = (u.x * dy - u.y * dx) / n.depth;
                      if (s < -1e-3f || t < -1e-3f || s + t > 1.001f) return;
                      Press({x, y}, a.depth + s * u.depth + t * v.depth,
                            LightOn({n.x * scale, n.y * scale, n.depth * scale}), coat);
                  });
    };
    EachPixel({0, 0, STEPS, STEPS}, [&](int i, int j) {
        triangle(seen(i, j), seen(i + 1, j), seen(i, j + 1));
        triangle(seen(i + 1, j + 1), seen(i + 1, j), seen(i, j + 1));
    });
}

void Clay::Box(Spot low, Spot high, const Coat& coat) {
    const auto at = [&](float ahead, float left, float up) {
        return Spot{std::lerp(low.ahead, high.ahead, (ahead + 1) / 2), std::lerp(low.left, high.left, (left + 1) / 2),
                    std::lerp(low.up, high.up, (up + 1) / 2)};
    };
    Wall([&](float u, float v) { return at(heading_.south > 0 ? 1 : -1, u, v); }, coat);
    Wall([&](float u, float v) { return at(u, heading_.east > 0 ? -1 : 1, v); }, coat);
    Wall([&](float u, float v) { return at(u, v, 1); }, coat);
}

void Clay::Wheel(Spot hub, float radius, float turn, Ramp rim, Ramp spokes) {
    constexpr float FULL = 2 * std::numbers::pi_v<float>;
    const auto on_rim = [&](float share, float thick) {
        return Ball{hub.ahead + radius * std::sin(share * FULL), hub.left, hub.up + radius * std::cos(share * FULL),
                    thick};
    };
    const bool large = radius > 6;
    const int count = large ? 8 : 4, pieces = 16;
    for (int i = 0; i < count; ++i)
        Lump({hub.ahead, hub.left, hub.up, 0.55f}, on_rim((float(i) + turn) / float(count), 0.55f), spokes);
    for (int i = 0; i < pieces; ++i, --parts_)  // one part
        Lump(on_rim(float(i) / pieces, large ? 1.3f : 0.9f), on_rim(float(i + 1) / pieces, large ? 1.3f : 0.9f), rim);
    ++parts_;
    const Ball boss{hub.ahead, hub.left, hub.up, large ? 2.f : 1.2f};
    Blob(boss, ramp::gold);
}

void Clay::Mark(Spot spot, const Picture& picture) { marks_.push_back({Held(spot), picture}); }

Point Clay::Project(Spot spot) const {
    const Seen s = See(Held(spot), heading_);
    return {int(std::lround(s.x)), int(std::lround(s.y))};
}

Picture Clay::Fill() const {
    Picture picture = Empty();
    EachPixel(FIELD.Inset(1), [&](int x, int y) {
        const Sample& s = At(x, y);
        if (s.part < 0) return;
        int tone = s.light > 0.72f ? 4 : s.light > 0.10f ? 3 : 2;
        for (Point d : {Point{-1, 0}, {0, -1}})  // a nearer part throws its shade to the lower right
            if (const Sample& n = At(x + d.x, y + d.y); n.part != s.part && n.depth > s.depth + 2.5f) tone = 2;
        picture.Put(x, y, s.ramp[tone]);
    });
    for (const Marked& mark : marks_) {
        const Seen s = See(mark.spot, heading_);
        const Point at{int(std::lround(s.x)), int(std::lround(s.y))};
        if (const Sample& there = At(at.x, at.y); there.part >= 0 && there.depth < s.depth + 1.2f)
            picture.Draw(mark.picture, at);
    }
    return picture;
}

Picture Clay::Whole() const { return Fill().Outlined().Trimmed(); }

Picture Clay::Before(Spot rider) const {
    const Picture all = Fill();
    Picture before = Empty();
    EachPixel(FIELD, [&](int x, int y) {
        const Sample& s = At(x, y);
        if (s.covers && Nearness(s.spot, heading_) > Nearness(rider, heading_) + 1) before.Put(x, y, all.At(x, y));
    });
    return before.OutlinedOver(all).Trimmed();
}

}  // namespace art
