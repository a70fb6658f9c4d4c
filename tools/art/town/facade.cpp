#include "tools/art/town/facade.h"

#include <cmath>

#include "tools/art/base/typed.h"

namespace art {

Facade Left(Model& m, const Box& b) { return {m, {b.x0, b.y1, b.z0}, Aspect::Left, b.x1 - b.x0}; }
Facade Right(Model& m, const Box& b) { return {m, {b.x1, b.y1, b.z0}, Aspect::Right, b.y1 - b.y0}; }

V3 Facade::Point(double u, double v, double off) const {
    if (face_ == Aspect::Left) return {corner_.x + u, corner_.y + off, corner_.z + v};
    return {corner_.x + off, corner_.y - u, corner_.z + v};
}

V3 Facade::NextLayer() {  // towards the eye, which does not shift it in the picture
    const double e = m_->NextCoat();
    return {e, e, e};
}

void Facade::Panel(double u, double v, double w, double h, const Finish& f) {
    const V3 eye = NextLayer();
    m_->Quad(Point(u, v) + eye, Point(u + w, v) + eye, Point(u + w, v + h) + eye, Point(u, v + h) + eye, face_, f,
             {0, 0, w, h});
    if (f.glow == Glow::Window && w * h > 20)
        m_->AddLamp(Point(u + w / 2, v + h / 2, 7), 24, Glow::Window);  // light falls out of it
}

void Facade::Art(double u, double v, std::string_view text) {
    const V3 eye = NextLayer();
    const auto rows = RowsOf(text);
    double w = 0, h = double(rows.size());
    for (auto row : rows) w = std::max(w, double(row.size()));
    const double uv[8] = {0, 0, w, 0, w, h, 0, h};
    m_->Mesh(Point(u, v) + eye, Point(u + w, v) + eye, Point(u + w, v + h) + eye, Point(u, v + h) + eye, uv,
             m_->AddSurface({}, face_, rows));
}

void Facade::Block(double u, double v, double w, double h, double depth, const Finish& f) {
    const V3 a = Point(u, v), b = Point(u + w, v + h, depth);
    m_->AddBox({std::min(a.x, b.x), std::min(a.y, b.y), a.z, std::max(a.x, b.x), std::max(a.y, b.y), b.z}, f);
}

void Facade::Awning(double u, double v, double w, double depth, double drop, const Finish& cover, const Finish& edge) {
    m_->Part();
    const V3 a = Point(u, v), b = Point(u + w, v), c = Point(u + w, v - drop, depth), d = Point(u, v - drop, depth),
             low{0, 0, -2};
    m_->Quad(d, c, b, a, face_, cover, {0, 0, w, depth});
    m_->Quad(d + low, c + low, c, d, face_, edge, {0, 0, w, 2});
    if (face_ == Aspect::Left) m_->Quad(c + low, b + low, b, c, Aspect::Right, edge, {0, 0, depth, 2});
    else m_->Quad(a + low, d + low, d, a, Aspect::Left, edge, {0, 0, depth, 2});
}

void Facade::Frame(double height, std::initializer_list<double> posts, std::initializer_list<double> rails,
                   const Finish& f) {
    for (double v : rails) Panel(0, v, width, 2, f);
    for (double u : posts) Panel(u, 0, 2, height, f);
}

Facade Facade::Bay(double u, double v, double w, double off) const {
    Facade f = *this;
    f.corner_ = Point(u, v, off);
    f.width = w;
    return f;
}

void Facade::Curtain(double u, double v, double w, double h, double off, const Ramp& cloth, std::string_view crest) {
    m_->Part();
    Facade hanging = Bay(u, v, w, off);
    hanging.Panel(0, 0, w, h - 1, {Grain::Curtain, cloth});
    hanging.Panel(0, h - 1, w, 1, {Grain::Flat, cloth, -1});
    const auto rows = RowsOf(crest);
    if (!rows.empty())
        hanging.Art(std::floor((w - double(rows[0].size())) / 2), std::floor((h - double(rows.size())) / 2) + 1, crest);
}

void Standee(Model& m, V3 foot, std::string_view text) {
    const auto rows = RowsOf(text);
    const double w = double(rows[0].size()), h = double(rows.size());
    const V3 along{.5 * w, -.5 * w, 0}, up{0, 0, h}, from = foot - along * .5;
    const double uv[8] = {0, 0, w, 0, w, h, 0, h};
    m.Part();
    m.Mesh(from, from + along, from + along + up, from + up, uv, m.AddSurface({}, Aspect::Left, rows));
}

void Railing(Model& m, const Box& b, double z, double h, const Finish& f, double gap) {
    m.Part();
    const auto run = [&](double x0, double y0, double x1, double y1) {
        const int n = std::max(1, int((std::fabs(x1 - x0) + std::fabs(y1 - y0)) / gap + .5));
        for (int i = 0; i <= n; ++i) m.Pole(x0 + (x1 - x0) * i / n, y0 + (y1 - y0) * i / n, z, z + h, 1, f);
        m.Beam({{x0, y0, z + h - 1}, {x1, y1, z + h - 1}}, 1.2, 1.2, f.Up(1));
    };
    run(b.x0, b.y1, b.x1, b.y1);
    run(b.x1, b.y0, b.x1, b.y1);
}

void Stairs(Model& m, double x0, double x1, double y, double z, int steps, double tread, const Finish& f) {
    for (int i = 0; i < steps; ++i) {
        m.Part();
        m.AddBox({x0, y - 1, 0, x1, y + (i + 1) * tread, z * (steps - i) / (steps + 1)}, f);
    }
}

}  // namespace art
