// A rectangle by its top left corner and its extent.
#pragma once

#include "library/types/geometry/point.h"

namespace library {

// Holds the code that Rect and RectF share. Self is the derived type, so that the operators return
// a Rect or RectF and not the base; Place is the point type that Center returns.
template <class Self, class T, class Place>
struct BasicRect : GeometryValue<Self> {
    static constexpr std::array<std::string_view, 4> LABELS = {"X", "Y", "Width", "Height"};

    T X = 0, Y = 0, Width = 0, Height = 0;

    constexpr BasicRect() = default;
    constexpr BasicRect(T x, T y, T width, T height, bool empty = false)
        : GeometryValue<Self>(empty), X(x), Y(y), Width(width), Height(height) {}

    // Writes the four numbers only and does not touch the empty mark that the constructor hands to
    // the base.
    constexpr void Set(T x, T y, T width, T height) { X = x, Y = y, Width = width, Height = height; }

    // Setting the left or top side moves the rectangle, setting the right or bottom side stretches it.
    constexpr T Left() const { return X; }
    constexpr T Top() const { return Y; }
    constexpr T Right() const { return X + Width; }
    constexpr T Bottom() const { return Y + Height; }
    constexpr void SetLeft(T left) { X = left; }
    constexpr void SetTop(T top) { Y = top; }
    // X stays, so with X = 10 a right side of 25 gives the width 15. A side left of X gives a
    // negative width, and Contains is then false for every x.
    constexpr void SetRight(T right) { Width = right - X; }
    constexpr void SetBottom(T bottom) { Height = bottom - Y; }
    // Whole numbers lose the half: a Rect of 5 × 3 at (0, 0) has its centre at (2, 1).
    constexpr Place Center() const { return {X + Width / 2, Y + Height / 2, 0}; }

    // The right and bottom sides lie outside; an empty rectangle contains nothing.
    constexpr bool Contains(T x, T y) const {
        return !this->IsEmpty() && X <= x && x < Right() && Y <= y && y < Bottom();
    }

    // Scales the place as well as the extent. The result is built without the empty mark, so an
    // empty rectangle comes out as one that is not empty.
    friend constexpr Self operator*(const Self& r, T n) { return {r.X * n, r.Y * n, r.Width * n, r.Height * n}; }
    friend constexpr Self operator/(const Self& r, T n) {
        return {Div(r.X, n), Div(r.Y, n), Div(r.Width, n), Div(r.Height, n)};
    }

    constexpr std::array<T, 4> Numbers() const { return {X, Y, Width, Height}; }
    constexpr std::array<T*, 4> Fields() { return {&X, &Y, &Width, &Height}; }
};

struct Rect : BasicRect<Rect, int32_t, Point> {
    using BasicRect::BasicRect;
    static const Rect Null;
};

struct RectF : BasicRect<RectF, float, PointF> {
    using BasicRect::BasicRect;
    constexpr RectF(const Rect& r)
        : BasicRect(static_cast<float>(r.X), static_cast<float>(r.Y), static_cast<float>(r.Width),
                    static_cast<float>(r.Height), r.IsEmpty()) {}
    static const RectF Null;

    constexpr explicit operator Rect() const {  // cuts the fractions off
        // Unlike the operators above, this keeps the empty mark. Each number is cut on its own: X
        // = 0.6 and Width = 1.6 become 0 and 1, so the right side goes from 2.2 to 1.
        return {ToInt(X), ToInt(Y), ToInt(Width), ToInt(Height), IsEmpty()};
    }
};

// Turning r into a RectF first keeps the fraction of f. The operator of Rect takes a whole number,
// so 0.5 would reach it as 0.
constexpr RectF operator*(const Rect& r, float f) { return RectF(r) * f; }
constexpr RectF operator/(const Rect& r, float f) { return RectF(r) / f; }

inline constexpr Rect Rect::Null{0, 0, 0, 0, true};
inline constexpr RectF RectF::Null{0, 0, 0, 0, true};

}  // namespace library
