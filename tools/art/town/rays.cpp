#include "tools/art/town/rays.h"

#include <cmath>

namespace art {

Rays::Rays(const Model& m) : model_(m), triangles_(int(m.tris.size())) {
    for (int i = 0; i < int(m.tris.size() + m.puffs.size()); ++i) {
        order_.push_back(i);
        bounds_.push_back(BoundsOf(i));
    }
    if (!order_.empty()) Build(0, int(order_.size()));
}

const Surface& Rays::SurfaceOf(const Hit& h) const {
    return model_.surfaces[h.shape < triangles_ ? model_.tris[std::size_t(h.shape)].surface
                                                : model_.puffs[std::size_t(h.shape - triangles_)].surface];
}

Rays::Bounds Rays::BoundsOf(int shape) const {
    if (shape >= triangles_) {
        const Puff& p = model_.puffs[std::size_t(shape - triangles_)];
        return {p.at - p.r, p.at + p.r};
    }
    const Tri& t = model_.tris[std::size_t(shape)];
    constexpr V3 margin{1e-6, 1e-6, 1e-6};
    const V3 low{std::min({t.a.x, t.b.x, t.c.x}), std::min({t.a.y, t.b.y, t.c.y}), std::min({t.a.z, t.b.z, t.c.z})};
    const V3 high{std::max({t.a.x, t.b.x, t.c.x}), std::max({t.a.y, t.b.y, t.c.y}), std::max({t.a.z, t.b.z, t.c.z})};
    return {low - margin, high + margin};
}

int Rays::Build(int from, int to) {
    const int at = int(nodes_.size());
    nodes_.emplace_back();
    Bounds all{{1e18, 1e18, 1e18}, {-1e18, -1e18, -1e18}};
    for (int i = from; i < to; ++i) {
        const Bounds& b = bounds_[std::size_t(order_[std::size_t(i)])];
        all.low = {std::min(all.low.x, b.low.x), std::min(all.low.y, b.low.y), std::min(all.low.z, b.low.z)};
        all.high = {std::max(all.high.x, b.high.x), std::max(all.high.y, b.high.y), std::max(all.high.z, b.high.z)};
    }
    if (to - from <= 4) {
        nodes_[std::size_t(at)] = {all, from, 0, to - from};
        return at;
    }
    const V3 size = all.high - all.low;
    const auto key = [&, this](int i) {
        const Bounds& b = bounds_[std::size_t(i)];
        const V3 middle = b.low + b.high;
        return size.x > size.y && size.x > size.z ? middle.x : size.y > size.z ? middle.y : middle.z;
    };
    const int half = (from + to) / 2;
    std::nth_element(order_.begin() + from, order_.begin() + half, order_.begin() + to,
                     [&](int a, int b) { return key(a) < key(b); });
    const int first = Build(from, half), second = Build(half, to);
    nodes_[std::size_t(at)] = {all, first, second, 0};
    return at;
}

bool Rays::Crosses(const Node& n, V3 o, V3 d, double far) {
    double in = 0, out = far;
    const auto slab = [&](double low, double high, double from, double along) {
        const double a = (low - from) / along, b = (high - from) / along;
        in = std::max(in, std::min(a, b));
        out = std::min(out, std::max(a, b));
    };
    slab(n.bounds.low.x, n.bounds.high.x, o.x, d.x);
    slab(n.bounds.low.y, n.bounds.high.y, o.y, d.y);
    slab(n.bounds.low.z, n.bounds.high.z, o.z, d.z);
    return in <= out;
}

bool Rays::Meets(int shape, V3 o, V3 d, Hit& h) const {
    h.shape = shape;
    return shape >= triangles_ ? MeetsBall(model_.puffs[std::size_t(shape - triangles_)], o, d, h)
                               : MeetsTriangle(model_.tris[std::size_t(shape)], o, d, h);
}

bool Rays::MeetsBall(const Puff& p, V3 o, V3 d, Hit& h) const {
    const V3 q{(o.x - p.at.x) / p.r.x, (o.y - p.at.y) / p.r.y, (o.z - p.at.z) / p.r.z},
        e{d.x / p.r.x, d.y / p.r.y, d.z / p.r.z};
    const double a = Dot(e, e), b = Dot(q, e), root = b * b - a * (Dot(q, q) - 1);
    if (root < 0) return false;
    h.distance = (-b - std::sqrt(root)) / a;
    const V3 s = q + e * h.distance, n{s.x / p.r.x, s.y / p.r.y, s.z / p.r.z};
    h.normal = n * (1 / std::sqrt(Dot(n, n)));
    return h.distance > 1e-6;
}

bool Rays::MeetsTriangle(const Tri& t, V3 o, V3 d, Hit& h) const {
    const V3 e1 = t.b - t.a, e2 = t.c - t.a, p = Cross(d, e2), s = o - t.a, q = Cross(s, e1);
    const double det = Dot(e1, p);
    if (std::fabs(det) < 1e-12) return false;
    const double b1 = Dot(s, p) / det, b2 = Dot(d, q) / det, b0 = 1 - b1 - b2;
    h.distance = Dot(e2, q) / det;
    if (b1 < -1e-9 || b2 < -1e-9 || b0 < -1e-9 || h.distance < 1e-6) return false;
    h.u = b0 * t.u[0] + b1 * t.u[1] + b2 * t.u[2];
    h.v = b0 * t.v[0] + b1 * t.v[1] + b2 * t.v[2];
    const V3 n = Cross(e1, e2);
    h.normal = n * ((n.x + n.y + n.z < 0 ? -1 : 1) / std::sqrt(Dot(n, n)));
    return true;
}

}  // namespace art
