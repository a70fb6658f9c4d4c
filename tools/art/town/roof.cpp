#include "tools/art/town/roof.h"

namespace art {
namespace {

enum class Side { Left, Right, Back, Far };  // Left and Right are seen

// Builds a roof whose ridge runs along x. A point of a slope is given by its place along the eave
// and its distance inwards from it.
class RoofBuilder {
public:
    RoofBuilder(Model& model, const Footprint& eaves, double height, const RoofShape& shape)
        : m_(model),
          eaves_(eaves),
          z_(height),
          shape_(shape),
          half_((eaves.y1 - eaves.y0) / 2),
          hip_(std::min(shape.hip, half_)),
          knee_(shape.bend * half_),
          gabled_(hip_ < half_ - .01),
          out_(hip_ > 0 && gabled_ ? shape.verge : 0) {
        cuts_ = {0, knee_, half_};
        if (hip_ > 0) cuts_.push_back(hip_);
        for (double d = 2; d < half_; d += 2) cuts_.push_back(d);
        std::sort(cuts_.begin(), cuts_.end());
        cuts_.erase(std::unique(cuts_.begin(), cuts_.end(), [](double a, double b) { return b - a < .01; }),
                    cuts_.end());
    }

    Ridge Build() {
        for (Side side : {Side::Left, Side::Back}) Slope(side, half_);
        if (hip_ > 0)
            for (Side side : {Side::Right, Side::Far}) Slope(side, hip_);
        if (shape_.show_rafters) {
            m_.Part();
            UnderEaves();
            m_.Part();
        }
        Edge(Side::Left);
        if (hip_ > 0) Edge(Side::Right);
        if (gabled_) Gable();
        return Ridges();
    }

private:
    Model& m_;
    Footprint eaves_;
    double z_;
    const RoofShape& shape_;
    double half_, hip_, knee_;
    bool gabled_;
    double out_;                // the upper gable stands out a little over the hip
    std::vector<double> cuts_;  // distances at which the slopes are cut into strips

    double Rise(double d) const { return d < knee_ ? shape_.low * d : shape_.low * knee_ + shape_.high * (d - knee_); }
    double Length(Side s) const {
        return s == Side::Left || s == Side::Back ? eaves_.x1 - eaves_.x0 : eaves_.y1 - eaves_.y0;
    }
    double Height(double along, double length, double d) const {
        const double corner = std::max(0., 1 - std::max(0., std::min(along, length - along)) / shape_.reach);
        return z_ + Rise(d) + shape_.lift * corner * corner * std::max(0., 1 - d / half_);
    }
    V3 Point(Side side, double along, double d) const {
        const double z = Height(along, Length(side), d);
        switch (side) {
        case Side::Left: return {eaves_.x0 + along, eaves_.y1 - d, z};
        case Side::Back: return {eaves_.x0 + along, eaves_.y0 + d, z};
        case Side::Right: return {eaves_.x1 - d, eaves_.y1 - along, z};
        default: return {eaves_.x0 + d, eaves_.y1 - along, z};
        }
    }
    // How far a strip is cut back at its ends, where the next slope begins.
    double Margin(Side side, double d, double other) const {
        const bool end = side == Side::Right || side == Side::Far;
        return !end && gabled_ && std::max(d, other) > hip_ + .01 ? hip_ - out_ : d;
    }

    void Slope(Side side, double up_to) {
        constexpr Aspect faces[] = {Aspect::Left, Aspect::Right, Aspect::BackRight, Aspect::BackLeft};
        const uint32_t surface = m_.AddSurface(shape_.skin.cover, faces[int(side)]);
        const int n = std::max(4, int(Length(side) / 3));
        for (std::size_t i = 0; i + 1 < cuts_.size() && cuts_[i] < up_to - .01; ++i) {
            const double d0 = cuts_[i], d1 = cuts_[i + 1], m0 = Margin(side, d0, d1), m1 = Margin(side, d1, d0);
            const auto along = [&](int k, double m) { return m + (Length(side) - 2 * m) * k / n; };
            for (int k = 0; k < n; ++k) {
                const double uv[8] = {along(k, m0), d0, along(k + 1, m0), d0, along(k + 1, m1), d1, along(k, m1), d1};
                m_.Mesh(Point(side, uv[0], d0), Point(side, uv[2], d0), Point(side, uv[4], d1), Point(side, uv[6], d1),
                        uv, surface);
            }
        }
    }

    // A band that follows the swing of the eaves.
    void Band(Side side, V3 shift, double top, double bottom, const Finish& f, int from = 0) {
        const int n = std::max(4, int(Length(side) / 2));
        for (int k = from; k < n - from; ++k) {
            const double s0 = Length(side) * k / n, s1 = Length(side) * (k + 1) / n;
            const V3 a = Point(side, s0, 0) + shift, b = Point(side, s1, 0) + shift, hi{0, 0, -top}, lo{0, 0, -bottom};
            m_.Quad(a + lo, b + lo, b + hi, a + hi, side == Side::Left ? Aspect::Left : Aspect::Right, f,
                    {s0, 0, s1, bottom - top});
        }
    }
    void Edge(Side side) { Band(side, {}, 0, shape_.thick, shape_.skin.edge); }
    void UnderEaves() {  // the ends of the rafters, a little further in
        Band(Side::Left, {0, -1, 0}, shape_.thick, shape_.thick + 2.5, shape_.skin.rafters, 1);
        if (hip_ > 0) Band(Side::Right, {-1, 0, 0}, shape_.thick, shape_.thick + 2.5, shape_.skin.rafters, 1);
    }

    void Gable() {
        const double x = eaves_.x1 - hip_ + out_, wall = x - shape_.inset, len = Length(Side::Left);
        const double base = hip_ > 0 ? z_ + Rise(std::max(0., hip_ - 2)) : z_ - shape_.thick,
                     gap = hip_ > 0 ? .75 : shape_.thick / 2;
        for (std::size_t i = 0; i + 1 < cuts_.size(); ++i) {
            const double d0 = cuts_[i], d1 = cuts_[i + 1];
            if (d1 <= hip_ + .01) continue;
            const double z0 = Height(hip_ - out_, len, d0), z1 = Height(hip_ - out_, len, d1);
            for (bool far : {false, true}) {
                const double y0 = far ? eaves_.y0 + d0 : eaves_.y1 - d0, y1 = far ? eaves_.y0 + d1 : eaves_.y1 - d1;
                m_.Quad({wall, y0, base}, {wall, y1, base}, {wall, y1, z1 - gap}, {wall, y0, z0 - gap}, Aspect::Right,
                        shape_.skin.gable, {eaves_.y1 - y0, 0, eaves_.y1 - y1, z0 - base});
                m_.Quad({x, y0, z0 - shape_.thick}, {x, y1, z1 - shape_.thick}, {x, y1, z1}, {x, y0, z0}, Aspect::Right,
                        shape_.skin.board, {d0, 0, d1, shape_.thick});
            }
        }
    }

    Ridge Ridges() {
        const double middle = (eaves_.y0 + eaves_.y1) / 2, top = z_ + Rise(half_), xa = eaves_.x0 + hip_ - out_,
                     xb = eaves_.x1 - hip_ + out_;
        const Ridge ends{{xa, middle, top + shape_.ridge_height}, {xb, middle, top + shape_.ridge_height}};
        if (shape_.ridge_height <= 0) return ends;
        if (hip_ > 0)
            for (int corner = 0; corner < 4; ++corner) HipRidge(corner & 1, corner & 2);
        if (xb - xa > 1) {
            const double w = shape_.ridge_width / 2;
            m_.AddBox({xa, middle - w, top - 2, xb, middle + w, top + shape_.ridge_height}, shape_.skin.crest);
            for (double x : {xa, xb}) {
                if (shape_.ridge_height < 2) break;  // small roofs have no end tiles
                m_.Part();
                m_.AddBox({x - 1, middle - w - .5, top - 3, x + 1, middle + w + .5, top + shape_.ridge_height + 1.5},
                          shape_.skin.crest.Up(-1));
            }
        }
        return ends;
    }
    void HipRidge(bool at_x0, bool at_y0) {
        std::vector<V3> path;
        for (double d : cuts_)
            if (d <= hip_ + .01)
                path.push_back({at_x0 ? eaves_.x0 + d : eaves_.x1 - d, at_y0 ? eaves_.y0 + d : eaves_.y1 - d,
                                Height(d, Length(Side::Left), d) - .5});
        m_.Crest(path, shape_.ridge_width * .8, 2, {Grain::Flat, shape_.skin.crest.ramp, shape_.skin.crest.lift});
    }
};

}  // namespace

Ridge AddRoof(Model& m, const Footprint& eaves, double height, const RoofShape& shape) {
    if (shape.ridge == 'x') return RoofBuilder(m, eaves, height, shape).Build();
    Model along;  // built along x, then turned
    const Ridge ends = RoofBuilder(along, {eaves.y0, eaves.x0, eaves.y1, eaves.x1}, height, shape).Build();
    m.Add(along.Turned());
    return {{ends.a.y, ends.a.x, ends.a.z}, {ends.b.y, ends.b.x, ends.b.z}};
}

}  // namespace art
