#include "tools/art/base/picture.h"

#include <cmath>

#include "tools/art/base/typed.h"

namespace art {
namespace {

constexpr Point NEIGHBOURS[] = {{0, -1}, {-1, 0}, {1, 0}, {0, 1}};
constexpr Point DIAGONALS[] = {{-1, -1}, {1, -1}, {-1, 1}, {1, 1}};

int Brightness(Colour c) {
    const uint32_t rgb = PALETTE[c].rgb;
    return int(rgb >> 16 & 255) * 3 + int(rgb >> 8 & 255) * 6 + int(rgb & 255);
}

}  // namespace

Picture Picture::Typed(std::string_view text) {
    const auto rows = RowsOf(text);
    std::size_t widest = 0;
    for (auto row : rows) widest = std::max(widest, row.size());
    Picture art(int(widest), int(rows.size()));
    for (int y = 0; y < art.h_; ++y)
        for (int x = 0; x < int(rows[std::size_t(y)].size()); ++x)
            art.Put(x, y, ColourOf(rows[std::size_t(y)][std::size_t(x)]));
    return art;
}

void Picture::Fill(Rect r, const Shader& shade) {
    EachPixel(r, [&](int x, int y) {
        if (Inside(x, y)) Put(x, y, shade(x, y));
    });
}

void Picture::Line(Point a, Point b, Colour c) {
    const int n = std::max({std::abs(b.x - a.x), std::abs(b.y - a.y), 1});
    for (int i = 0; i <= n; ++i)
        Put(a.x + int(std::lround(double(b.x - a.x) * i / n)), a.y + int(std::lround(double(b.y - a.y) * i / n)), c);
}

void Picture::Ellipse(Rect r, const Shader& shade) {
    const double rx = r.w / 2.0, ry = r.h / 2.0;
    Fill(r, [&](int x, int y) {
        const double u = (x - r.x + 0.5 - rx) / rx, v = (y - r.y + 0.5 - ry) / ry;
        return u * u + v * v <= 1 ? shade(x, y) : Clear;
    });
}

void Picture::Disc(double cx, double cy, double rx, double ry, Colour c) {
    const int left = int(std::floor(cx - rx)), top = int(std::floor(cy - ry));
    Fill({left, top, int(std::ceil(cx + rx)) - left + 1, int(std::ceil(cy + ry)) - top + 1}, [&](int x, int y) {
        const double u = (x - cx) / rx, v = (y - cy) / ry;
        return u * u + v * v <= 1 ? c : Clear;
    });
}

void Picture::Polygon(const std::vector<Point>& p, Colour c) {
    for (int y = Area().y; y < Area().Bottom(); ++y) {
        std::vector<double> cuts;
        const double middle = y + 0.5;
        for (std::size_t i = 0; i < p.size(); ++i) {
            const Point a = p[i], b = p[(i + 1) % p.size()];
            if ((a.y <= middle) != (b.y <= middle))
                cuts.push_back(a.x + (middle - a.y) * (b.x - a.x) / double(b.y - a.y));
        }
        std::sort(cuts.begin(), cuts.end());
        for (std::size_t i = 0; i + 1 < cuts.size(); i += 2)
            for (int x = int(std::ceil(cuts[i] - 0.5)); x + 0.5 < cuts[i + 1]; ++x) Put(x, y, c);
    }
}

void Picture::Draw(const Picture& art, Point at) {
    EachPixel(art.Area(), [&](int x, int y) { Put(at.x + x, at.y + y, art.At(x, y)); });
}

void Picture::DrawFlat(const Picture& art, Point at, Colour c) {
    EachPixel(art.Area(), [&](int x, int y) {
        if (art.At(x, y)) Put(at.x + x, at.y + y, c);
    });
}

Picture Picture::Cropped(Rect r) const {
    Picture out(r.w, r.h);
    EachPixel(out.Area(), [&](int x, int y) { out.Put(x, y, At(r.x + x, r.y + y)); });
    return out;
}

Picture Picture::Trimmed() const {
    int left = Area().Right(), right = Area().x, top = Area().Bottom(), bottom = Area().y;
    EachPixel(Area(), [&](int x, int y) {
        if (At(x, y)) {
            left = std::min(left, x);
            right = std::max(right, x + 1);
            top = std::min(top, y);
            bottom = std::max(bottom, y + 1);
        }
    });
    if (left >= right) return Picture(1, 1);
    return Cropped({left, top, right - left, bottom - top}).WithOrigin({-left, -top});
}

Picture Picture::Padded(int margin) const {
    return Cropped(Area().Inset(-margin)).WithOrigin(origin_ + Point{margin, margin});
}

Picture Picture::Mirrored() const {
    Picture out(w_, h_, {w_ - 1 - origin_.x, origin_.y});
    EachPixel(Area(), [&](int x, int y) { out.Put(-x, y, At(x, y)); });
    return out;
}

Picture Picture::WithOrigin(Point origin) const {
    Picture out(*this);
    out.origin_ = origin;
    return out;
}

Picture Picture::Recoloured(std::string_view from, std::string_view to) const {
    std::array<Colour, ColourCount> map;
    for (int i = 0; i < ColourCount; ++i) map[std::size_t(i)] = Colour(i);
    for (std::size_t i = 0; i < std::min(from.size(), to.size()); ++i) map[ColourOf(from[i])] = ColourOf(to[i]);
    return Mapped([&](Colour c) { return map[c]; });
}

Picture Picture::Mapped(const std::function<Colour(Colour)>& map) const {
    Picture out(*this);
    for (Colour& c : out.px_)
        if (c) c = map(c);
    return out;
}

Picture Picture::Outlined() const {
    Picture out(*this);
    EachPixel(Area(), [&](int x, int y) {
        if (At(x, y)) return;
        Colour line = Clear;
        for (Point d : NEIGHBOURS)
            if (const Colour c = At(x + d.x, y + d.y); c && (!line || Brightness(LineOf(c)) < Brightness(line)))
                line = LineOf(c);
        out.Put(x, y, line);
    });
    return out;
}

Picture Picture::Outlined(Colour c, bool corners) const {
    Picture out(*this);
    EachPixel(Area(), [&](int x, int y) {
        if (At(x, y)) return;
        bool near = false;
        for (Point d : NEIGHBOURS) near |= At(x + d.x, y + d.y) != Clear;
        if (corners)
            for (Point d : DIAGONALS) near |= At(x + d.x, y + d.y) != Clear;
        if (near) out.Put(x, y, c);
    });
    return out;
}

Picture Picture::OutlinedOver(const Picture& below) const {
    Picture out = Outlined();
    EachPixel(Area(), [&](int x, int y) {
        if (!At(x, y) && below.At(x, y)) out.Erase(x, y);
    });
    return out;
}

Picture Sticker(std::string_view rows) { return Picture::Typed(rows).Padded(1).Outlined().WithOrigin({}); }

}  // namespace art
