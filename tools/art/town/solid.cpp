#include "tools/art/town/solid.h"

#include <cmath>
#include <numbers>

namespace art {

uint32_t Model::AddSurface(const Finish& f, Aspect face, std::vector<std::string_view> art) {
    const auto same = [&](const Surface& s) {
        return art.empty() && s.art.empty() && s.face == face && s.part == part_ && s.finish == f &&
               s.before == before_;
    };
    if (surfaces.empty() || !same(surfaces.back()))
        surfaces.push_back({f, face, part_, std::move(art), false, before_});
    return uint32_t(surfaces.size() - 1);
}

void Model::Mesh(V3 a, V3 b, V3 c, V3 d, const double t[8], uint32_t s) {
    tris.push_back({a, b, c, {t[0], t[2], t[4]}, {t[1], t[3], t[5]}, s});
    tris.push_back({a, c, d, {t[0], t[4], t[6]}, {t[1], t[5], t[7]}, s});
}

void Model::Quad(V3 a, V3 b, V3 c, V3 d, Aspect face, const Finish& f, const Cut& cut) {
    const auto [u0, v0, u1, v1] = cut;
    const double uv[8] = {u0, v0, u1, v0, u1, v1, u0, v1};
    Mesh(a, b, c, d, uv, AddSurface(f, face));
}

Box Model::AddBox(Box b, const Finish& side, const Finish& top) {
    const double w = b.x1 - b.x0, d = b.y1 - b.y0, h = b.z1 - b.z0;
    const auto wall = [&](Aspect face, double xa, double ya, double xb, double yb) {
        const double length = face == Aspect::Left || face == Aspect::BackRight ? w : d;
        Quad({xa, ya, b.z0}, {xb, yb, b.z0}, {xb, yb, b.z1}, {xa, ya, b.z1}, face, side, {0, 0, length, h});
    };
    wall(Aspect::Left, b.x0, b.y1, b.x1, b.y1);
    wall(Aspect::Right, b.x1, b.y1, b.x1, b.y0);
    Quad({b.x0, b.y0, b.z1}, {b.x1, b.y0, b.z1}, {b.x1, b.y1, b.z1}, {b.x0, b.y1, b.z1}, Aspect::Top, top,
         {0, 0, w, d});
    wall(Aspect::BackLeft, b.x0, b.y0, b.x0, b.y1);
    wall(Aspect::BackRight, b.x1, b.y0, b.x0, b.y0);
    return b;
}

void Model::Pole(double x, double y, double z0, double z1, double w, const Finish& f) {
    AddBox({x - w / 2, y - w / 2, z0, x + w / 2, y + w / 2, z1}, f);
}

void Model::Stake(V3 a, V3 b, double w, const Finish& f) {
    const int n = std::max(1, int(std::ceil(std::fabs(b.z - a.z))));
    for (int i = 0; i < n; ++i) {
        const V3 p = a + (b - a) * ((i + .5) / n);
        const double z = a.z + (b.z - a.z) * i / n, t = z + (b.z - a.z) / n;
        const double x0 = p.x - w / 2, x1 = p.x + w / 2, y0 = p.y - w / 2, y1 = p.y + w / 2;
        if (i == n - 1) {
            AddBox({x0, y0, z, x1, y1, t}, f);
            break;
        }
        // The small steps between the slices count as wall, or they would glitter.
        Quad({x0, y1, z}, {x1, y1, z}, {x1, y1, t}, {x0, y1, t}, Aspect::Left, f, {0, z, w, t});
        Quad({x0, y0, t}, {x1, y0, t}, {x1, y1, t}, {x0, y1, t}, Aspect::Left, f, {0, z, w, t});
        Quad({x1, y1, z}, {x1, y0, z}, {x1, y0, t}, {x1, y1, t}, Aspect::Right, f, {0, z, w, t});
    }
}

void Model::Beam(const std::vector<V3>& path, double width, double height, const Finish& f) {
    double run = 0;
    for (std::size_t i = 0; i + 1 < path.size(); ++i) {
        const V3 a = path[i], b = path[i + 1], d = b - a;
        const double len = std::hypot(d.x, d.y);
        if (len < 1e-6) {
            Pole(a.x, a.y, std::min(a.z, b.z), std::max(a.z, b.z) + height, width, f);
            continue;
        }
        const V3 side{-d.y / len * width / 2, d.x / len * width / 2, 0}, up{0, 0, height};
        const V3 a0 = a - side, a1 = a + side, b0 = b - side, b1 = b + side;
        Quad(a0 + up, b0 + up, b1 + up, a1 + up, Aspect::Top, f, {run, 0, run + len, width});
        // Only sides that look at the eye are needed; each gets the nearer of the two visible directions.
        const auto wall = [&](V3 p, V3 q, V3 normal, double u0, double u1) {
            if (normal.x + normal.y > 1e-9)
                Quad(p, q, q + up, p + up, normal.y >= normal.x ? Aspect::Left : Aspect::Right, f, {u0, 0, u1, height});
        };
        wall(a0, b0, side * -1, run, run + len);
        wall(a1, b1, side, run, run + len);
        if (i + 2 == path.size()) wall(b0, b1, d, 0, width);
        if (i == 0) wall(a0, a1, d * -1, 0, width);
        run += len;
    }
}

void Model::Crest(const std::vector<V3>& path, double width, double height, const Finish& f) {
    double run = 0;
    for (std::size_t i = 0; i + 1 < path.size(); ++i) {
        const V3 a = path[i], b = path[i + 1], d = b - a, up{0, 0, height};
        const double len = std::hypot(d.x, d.y);
        if (len < 1e-6) continue;
        for (double s : {-1., 1.}) {
            const V3 n{-d.y / len * s, d.x / len * s, 0}, off = n * (width / 2);
            const Aspect face = n.y - n.x > -.1 ? Aspect::Left : Aspect::Right;
            Quad(a + off, b + off, b + up, a + up, face, f, {run, 0, run + len, height});
        }
        run += len;
    }
}

void Model::Cone(double x, double y, double z0, double z1, double r0, double r1, const Finish& f) {
    constexpr int n = 16;
    for (int i = 0; i < n; ++i) {
        const double a = 2 * std::numbers::pi * i / n, b = 2 * std::numbers::pi * (i + 1) / n, middle = (a + b) / 2;
        const V3 p{x + r0 * std::cos(a), y + r0 * std::sin(a), z0}, q{x + r0 * std::cos(b), y + r0 * std::sin(b), z0};
        const V3 s{x + r1 * std::cos(b), y + r1 * std::sin(b), z1}, t{x + r1 * std::cos(a), y + r1 * std::sin(a), z1};
        // From left to right on the screen the shell goes from light to shade.
        const double side = std::cos(middle) - std::sin(middle);
        const Aspect face = side < -.9 ? Aspect::BackLeft : side < .35 ? Aspect::Left : Aspect::Right;
        Quad(p, q, s, t, face, f, {r0 * a, 0, r0 * b, z1 - z0});
    }
}

void Model::Drum(double x, double y, double z0, double z1, double r, const Finish& side, const Finish& top) {
    Cone(x, y, z0, z1, r, r, side);
    const std::size_t lid = tris.size();
    Cone(x, y, z1, z1 + .01, r, 0, top);
    for (std::size_t i = lid; i < tris.size(); ++i) tris[i].surface = AddSurface(top, Aspect::Top);
}

void Model::AddPuff(V3 at, V3 radii, const Finish& f) { puffs.push_back({at, radii, AddSurface(f, Aspect::Round)}); }

void Model::Add(const Model& m, V3 at) {
    const auto base = uint32_t(surfaces.size());
    uint16_t last = part_;
    for (Surface s : m.surfaces) {
        s.part = uint16_t(s.part + part_);
        s.before |= before_;
        last = std::max(last, s.part);
        surfaces.push_back(s);
    }
    part_ = uint16_t(last + 1);
    for (Tri t : m.tris) {
        t.a = t.a + at;
        t.b = t.b + at;
        t.c = t.c + at;
        t.surface += base;
        tris.push_back(t);
    }
    for (Puff p : m.puffs) {
        p.at = p.at + at;
        p.surface += base;
        puffs.push_back(p);
    }
    for (Lamp l : m.lamps) {
        l.at = l.at + at;
        lamps.push_back(l);
    }
}

Model Model::Turned() const {
    Model m = *this;
    const auto swapped = [](V3 p) { return V3{p.y, p.x, p.z}; };
    for (Tri& t : m.tris) {
        t.a = swapped(t.a);
        t.b = swapped(t.b);
        t.c = swapped(t.c);
    }
    for (Puff& p : m.puffs) {
        p.at = swapped(p.at);
        p.r = swapped(p.r);
    }
    for (Lamp& l : m.lamps) l.at = swapped(l.at);
    constexpr Aspect other[] = {Aspect::Top,       Aspect::Right,    Aspect::Left,
                                Aspect::BackRight, Aspect::BackLeft, Aspect::Round};
    for (Surface& s : m.surfaces) {
        s.face = other[int(s.face)];
        s.mirrored = !s.mirrored;  // signs stay readable
    }
    return m;
}

double Model::Top() const {
    double z = 0;
    for (const Tri& t : tris) z = std::max({z, t.a.z, t.b.z, t.c.z});
    for (const Puff& p : puffs) z = std::max(z, p.at.z + p.r.z);
    return z;
}

}  // namespace art
