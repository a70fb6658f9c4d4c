#include "tools/art/people/clay.h"

#include <cmath>

namespace art {
namespace {

struct Seen {  // picture right, picture down, towards the viewer
    float x, y, depth;
};

Seen See(const Ball& b, Facing facing) {  // the camera of the map looks down at 30 degrees
    constexpr float k = 0.7071f;
    const float east = facing == Facing::Right || facing == Facing::Up ? k : -k;  // where "ahead" leads
    const float south = IsFront(facing) ? k : -k;
    const float x = b.ahead * east + b.left * south, y = b.ahead * south - b.left * east;
    return {x, y * 0.5f - b.up * 0.866f, y * 0.866f + b.up * 0.5f};
}

struct Sample {
    float depth = -1e9f, light = 0;
    int lump = -1;
};

Ball Between(const Ball& a, const Ball& b, float t) {
    const float u = 1 - t;
    return {a.ahead * u + b.ahead * t, a.left * u + b.left * t, a.up * u + b.up * t, a.radius * u + b.radius * t};
}

}  // namespace

Point Clay::Project(const Ball& place) const {
    const Seen s = See(place, facing_);
    return {int(std::lround(s.x)), int(std::lround(s.y))};
}

void Clay::Draw(Picture& picture, bool fore) const {
    const Rect area = picture.Area();
    std::vector<Sample> field(std::size_t(area.w) * std::size_t(area.h));
    const auto sample = [&](int x, int y) -> Sample& {
        return field[std::size_t(std::clamp(y - area.y, 0, area.h - 1)) * std::size_t(area.w) +
                     std::size_t(std::clamp(x - area.x, 0, area.w - 1))];
    };
    const auto press = [&](const Ball& ball, int lump) {  // marks where this ball is the nearest thing
        const Seen s = See(ball, facing_);
        const int left = int(std::floor(s.x - ball.radius)), top = int(std::floor(s.y - ball.radius)),
                  size = int(2 * ball.radius) + 3;
        EachPixel({left, top, size, size}, [&](int x, int y) {
            const float dx = (float(x) - s.x) / ball.radius, dy = (float(y) - s.y) / ball.radius,
                        rest = 1 - dx * dx - dy * dy;
            if (rest <= 0) return;
            const float dz = std::sqrt(rest), depth = s.depth + dz * ball.radius;
            if (ball.up + ball.radius * (0.5f * dz - 0.866f * dy) < lumps_[std::size_t(lump)].cut) return;
            if (Sample& to = sample(x, y); depth > to.depth) to = {depth, -0.5f * dx - 0.72f * dy + 0.48f * dz, lump};
        });
    };
    for (int n = 0; n < int(lumps_.size()); ++n) {
        const Lump& lump = lumps_[std::size_t(n)];
        if (lump.fore != fore) continue;
        const int steps =
            int(std::hypot(lump.to.ahead - lump.from.ahead, lump.to.left - lump.from.left, lump.to.up - lump.from.up) *
                2) +
            1;
        for (int i = 0; i <= steps; ++i) press(Between(lump.from, lump.to, float(i) / float(steps)), n);
    }
    EachPixel(area.Inset(1), [&](int x, int y) {
        const Sample& s = sample(x, y);
        if (s.lump < 0) return;
        int tone = s.light > 0.70f ? 4 : s.light > 0.10f ? 3 : 2;
        for (Point d : {Point{-1, 0}, {0, -1}, {-1, -1}})  // a nearer part throws its shade to the lower right
            if (const Sample& n = sample(x + d.x, y + d.y); n.lump >= 0 && n.lump != s.lump && n.depth > s.depth + 2.5f)
                tone = 2;
        picture.Put(x, y, lumps_[std::size_t(s.lump)].ramp[tone]);
    });
}

}  // namespace art
