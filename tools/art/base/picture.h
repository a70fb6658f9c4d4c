// The one picture type: palette entries with hard-edged transparency.
//
// A picture has an origin, and all coordinates are counted from it. Interface pieces have it in
// their upper left corner; people have it at their feet, buildings at a corner of their
// ground. So everything can be drawn where it stands, without a table of offsets.
#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "tools/art/base/palette.h"

namespace art {

struct Point {
    int x = 0, y = 0;
    constexpr Point operator+(Point o) const { return {x + o.x, y + o.y}; }
    constexpr Point operator-(Point o) const { return {x - o.x, y - o.y}; }
    constexpr bool operator==(const Point&) const = default;
};

struct Rect {
    int x = 0, y = 0, w = 0, h = 0;
    int Right() const { return x + w; }
    int Bottom() const { return y + h; }
    Rect Inset(int dx, int dy) const { return {x + dx, y + dy, w - 2 * dx, h - 2 * dy}; }
    Rect Inset(int d) const { return Inset(d, d); }
};

using Shader = std::function<Colour(int x, int y)>;  // Clear leaves the pixel alone

class Picture {
public:
    Picture() = default;
    explicit Picture(int width, int height, Point origin = {}, Colour fill = Clear)
        : w_(width), h_(height), origin_(origin), px_(std::size_t(width) * std::size_t(height), fill) {}
    static Picture Typed(std::string_view rows);  // letters are those of the palette

    int Width() const { return w_; }
    int Height() const { return h_; }
    Point Origin() const { return origin_; }
    Rect Area() const { return {-origin_.x, -origin_.y, w_, h_}; }
    bool Inside(int x, int y) const { return Index(x, y) >= 0; }
    Colour At(int x, int y) const {
        const long i = Index(x, y);
        return i < 0 ? Clear : px_[std::size_t(i)];
    }
    void Put(int x, int y, Colour c) {
        if (const long i = Index(x, y); c && i >= 0) px_[std::size_t(i)] = c;
    }
    void Erase(int x, int y) {
        if (const long i = Index(x, y); i >= 0) px_[std::size_t(i)] = Clear;
    }

    void Fill(Rect r, Colour c) {
        Fill(r, [c](int, int) { return c; });
    }
    void Fill(Rect, const Shader&);
    void Hline(int x, int y, int length, Colour c) { Fill(Rect{x, y, length, 1}, c); }
    void Vline(int x, int y, int length, Colour c) { Fill(Rect{x, y, 1, length}, c); }
    void Line(Point from, Point to, Colour);
    void Ellipse(Rect r, Colour c) {
        Ellipse(r, [c](int, int) { return c; });
    }
    void Ellipse(Rect, const Shader&);
    void Disc(double x, double y, double rx, double ry, Colour);
    void Polygon(const std::vector<Point>& corners, Colour);

    void Draw(const Picture& art, Point at = {});         // the origin of `art` comes to lie at `at`
    void DrawFlat(const Picture& art, Point at, Colour);  // its silhouette

    Picture Cropped(Rect) const;  // a piece with its origin in the upper left corner
    Picture Trimmed() const;      // without clear margins; the origin stays where it was
    Picture Padded(int margin) const;
    Picture Mirrored() const;
    Picture WithOrigin(Point) const;
    Picture Recoloured(std::string_view from, std::string_view to) const;  // letters of the palette
    Picture Mapped(const std::function<Colour(Colour)>&) const;

    // The outline of the game: one pixel around everything drawn so far, in the line colour of the
    // material it bounds; where two materials meet, the darker line wins. Never pure black.
    Picture Outlined() const;
    Picture Outlined(Colour, bool corners = false) const;
    Picture OutlinedOver(const Picture& below) const;  // the same, but no line where `below` is filled: for layers

private:
    long Index(int x, int y) const {
        x += origin_.x;
        y += origin_.y;
        return x < 0 || y < 0 || x >= w_ || y >= h_ ? -1 : long(y) * w_ + x;
    }
    int w_ = 0, h_ = 0;
    Point origin_;
    std::vector<Colour> px_;
};

// A small typed picture with its outline, whose upper left corner is the origin.
Picture Sticker(std::string_view rows);

// Calls visit(x, y) for every pixel of the rectangle, row by row.
template <class Visit>
void EachPixel(Rect r, Visit visit) {
    for (int y = r.y; y < r.Bottom(); ++y)
        for (int x = r.x; x < r.Right(); ++x) visit(x, y);
}

}  // namespace art
