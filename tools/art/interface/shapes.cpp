#include "tools/art/interface/shapes.h"

#include <cmath>
#include <numbers>

namespace art {
namespace {

// `inside` is asked with coordinates from -1 to 1.
template <class Inside>
Picture Cut(int size, Inside inside) {
    Picture shape(size, size);
    shape.Fill(shape.Area(), [&](int x, int y) {
        return inside((2 * x + 1 - size) / double(size), (2 * y + 1 - size) / double(size)) ? Ink : Clear;
    });
    return Centred(shape);
}

// How far a point is turned from the nearest of five spokes, of which one points up: 0 to 36 degrees, in radians.
double FromSpoke(double u, double v) {
    constexpr double FIFTH = 2 * std::numbers::pi / 5;
    return std::abs(std::remainder(std::atan2(std::abs(u), -v), FIFTH));
}

}  // namespace

Picture Enlarged(const Picture& p, int times) {
    Picture large(p.Width() * times, p.Height() * times, {p.Origin().x * times, p.Origin().y * times});
    EachPixel(p.Area(), [&](int x, int y) { large.Fill({x * times, y * times, times, times}, p.At(x, y)); });
    return large;
}

std::vector<Picture> Enlarged(std::vector<Picture> all) {
    for (Picture& p : all) p = Enlarged(p);
    return all;
}

Picture Pointing(const Picture& to_the_right, Way way) {
    const Picture p = way == Way::Left || way == Way::Up ? to_the_right.Mirrored() : to_the_right;
    if (way == Way::Left || way == Way::Right) return p;
    Picture upright(p.Height(), p.Width(), {p.Origin().y, p.Origin().x});
    EachPixel(p.Area(), [&](int x, int y) { upright.Put(y, x, p.At(x, y)); });
    return upright;
}

Picture Centred(const Picture& p) { return p.WithOrigin({p.Width() / 2, p.Height() / 2}); }
Picture Standing(const Picture& p) { return p.WithOrigin({p.Width() / 2, p.Height()}); }
Picture Cornered(const Picture& p) { return p.Trimmed().WithOrigin({}); }
Picture Moved(const Picture& p, Point by) { return p.WithOrigin(p.Origin() - by); }

Picture Boxed(const Picture& p, int width, int height) {
    Picture box(width, height);
    box.Draw(p.WithOrigin({}), {(width - p.Width()) / 2, (height - p.Height()) / 2});
    return box;
}

Picture Over(const Picture& below, const Picture& above, Point at) {
    const Rect a = below.Area(), b = Moved(above, at).Area();
    const int left = std::min(a.x, b.x), top = std::min(a.y, b.y);
    Picture both(std::max(a.Right(), b.Right()) - left, std::max(a.Bottom(), b.Bottom()) - top, {-left, -top});
    both.Draw(below);
    both.Draw(above, at);
    return both;
}

Picture Embossed(const Picture& shape, const Ramp& ramp, int depth) {
    Picture p = shape.Padded(1);
    const auto ends = [&shape](int x, int y, int step, int within) {
        for (int i = 1; i <= within; ++i)
            if (!shape.At(x + i * step, y) || !shape.At(x, y + i * step)) return true;
        return false;
    };
    EachPixel(shape.Area(), [&](int x, int y) {
        if (!shape.At(x, y)) return;
        const bool lit = ends(x, y, -1, 1), shaded = ends(x, y, 1, depth);
        p.Put(x, y, ramp[lit == shaded ? 3 : lit ? 4 : 2]);
    });
    return p.Outlined(ramp[0]);
}

Picture DiscShape(int size) {
    return Cut(size, [](double u, double v) { return u * u + v * v <= 1; });
}

Picture StarShape(int size) {
    const Picture star = Cut(size + 2, [](double u, double v) {
        const double r = std::hypot(u, v - .08), turn = FromSpoke(u, v - .08);
        return r * std::cos(turn) + 1.85 * r * std::sin(turn) <= 1.02;
    });
    return Centred(star.Trimmed());
}

Picture HeartShape(int size) {
    const Picture heart = Cut(size, [](double u, double v) {
        return std::hypot(std::abs(u) - .48, v + .38) <= .53 || (v > -.15 && std::abs(u) + v <= .92);
    });
    return Centred(heart.Trimmed());
}

Picture BlossomShape(int size) {
    return Cut(size, [](double u, double v) {
        const double r = std::hypot(u, v), turn = FromSpoke(u, v);
        const double along = r * std::cos(turn), across = r * std::sin(turn);
        return (r < .4 || std::hypot((along - .58) / .46, across / .35) <= 1) && along - across * 1.2 < .85;
    });
}

Picture TriangleShape(int length, Way way) {
    Picture shape(length, 2 * length - 1);
    for (int x = 0; x < length; ++x) shape.Vline(x, x, 2 * (length - x) - 1, Ink);
    return Pointing(Centred(shape), way);
}

Picture ArrowShape(int size, Way way) {
    const int head = (size + 1) / 2, shaft = (size * 2 / 5) | 1;
    Picture shape(size, 2 * head - 1);
    shape.Fill({0, head - 1 - shaft / 2, size - head, shaft}, Ink);
    shape.Draw(TriangleShape(head, Way::Right).WithOrigin({}), {size - head, 0});
    return Pointing(Centred(shape), way);
}

Picture StreetArrowShape(int length, Way way) {
    const int east = way == Way::Up || way == Way::Right ? 1 : -1;
    const int south = way == Way::Right || way == Way::Down ? 1 : -1;
    const double reach = length * std::sqrt(5.0) / 2;  // in the measure of `along`
    Picture p(2 * length, 2 * length, {length, length});
    p.Fill(p.Area(), [&](int x, int y) {
        const double dx = east * (x + .5), dy = south * (y + .5);
        const double along = (2 * dx + dy) / reach, across = std::abs(dx - 2 * dy) / reach;
        const bool head = along > .1 && along + 1.2 * across < 1.05;
        return head || (along > -.95 && along <= .1 && across < .3) ? Ink : Clear;
    });
    return Centred(p.Trimmed());
}

Picture CrossShape(int size, int stroke) {
    Picture shape(size, size);
    shape.Fill({0, (size - stroke) / 2, size, stroke}, Ink);
    shape.Fill({(size - stroke) / 2, 0, stroke, size}, Ink);
    return Centred(shape);
}

Picture Sparkle(int reach, Colour rays) {
    Picture p(2 * reach + 1, 2 * reach + 1, {reach, reach});
    p.Fill(p.Area(), [&](int x, int y) {
        const double far = std::sqrt(std::abs(x)) + std::sqrt(std::abs(y));
        const bool on_ray = far <= std::sqrt(reach) + (x && y ? .3 : 0);
        return !on_ray ? Clear : far * far <= reach * .55 ? White : rays;
    });
    return p;
}

Picture Ring(int radius, int thickness, Colour colour) {
    Picture p(2 * radius, 2 * radius, {radius, radius});
    p.Fill(p.Area(), [&](int x, int y) {
        const double far = std::hypot(x + .5, y + .5);
        return far <= radius && far > radius - thickness ? colour : Clear;
    });
    return p;
}

}  // namespace art
