// A place: X grows to the right, Y downward, and H is the height above their plane.
#pragma once

#include "library/types/fast_math.h"
#include "library/types/geometry/geometry_value.h"

namespace library {

struct PointF;

template <class Self, class T>
struct BasicPoint : GeometryValue<Self> {
    static constexpr std::array<std::string_view, 3> LABELS = {"X", "Y", "H"};

    T X = 0, Y = 0, H = 0;

    constexpr BasicPoint() = default;
    constexpr BasicPoint(T x, T y, T h = 0, bool empty = false) : GeometryValue<Self>(empty), X(x), Y(y), H(h) {}

    constexpr void Set(T x, T y, T h) { X = x, Y = y, H = h; }

    // These measure in the plane; H takes no part.
    float Length() const { return FastMath::Sqrt(Length2()); }
    constexpr float Length2() const { return static_cast<float>(X * X + Y * Y); }
    constexpr T Cross(const Self& v) const { return X * v.Y - Y * v.X; }
    constexpr T Dot(const Self& v) const { return X * v.X + Y * v.Y; }
    PointF Normalize() const;  // H stays as it is, and so does a point without length

    friend constexpr Self operator+(const Self& a, const Self& b) { return {a.X + b.X, a.Y + b.Y, a.H + b.H}; }
    friend constexpr Self operator-(const Self& a, const Self& b) { return {a.X - b.X, a.Y - b.Y, a.H - b.H}; }
    friend constexpr Self operator*(const Self& a, const Self& b) { return {a.X * b.X, a.Y * b.Y, a.H * b.H}; }
    friend constexpr Self operator/(const Self& a, const Self& b) {
        return {Div(a.X, b.X), Div(a.Y, b.Y), Div(a.H, b.H)};
    }
    friend constexpr Self operator+(const Self& a, T n) { return a + Self(n, n, n); }
    friend constexpr Self operator-(const Self& a, T n) { return a - Self(n, n, n); }
    friend constexpr Self operator*(const Self& a, T n) { return a * Self(n, n, n); }
    friend constexpr Self operator/(const Self& a, T n) { return a / Self(n, n, n); }
    friend constexpr Self operator+(const Self& a) { return {a.X, a.Y, a.H}; }  // no longer empty
    friend constexpr Self operator-(const Self& a) { return {-a.X, -a.Y, -a.H}; }
    friend constexpr Self& operator++(Self& a) { return a.Set(a.X + 1, a.Y + 1, a.H + 1), a; }
    friend constexpr Self& operator--(Self& a) { return a.Set(a.X - 1, a.Y - 1, a.H - 1), a; }

    constexpr std::array<T, 3> Numbers() const { return {X, Y, H}; }
    constexpr std::array<T*, 3> Fields() { return {&X, &Y, &H}; }
};

struct Point : BasicPoint<Point, int32_t> {
    using BasicPoint::BasicPoint;
    static const Point Null;

    // A float would lose its fraction: make the point a PointF first.
    friend Point operator+(const Point&, float) = delete;
    friend Point operator-(const Point&, float) = delete;
    friend Point operator*(const Point&, float) = delete;
    friend Point operator/(const Point&, float) = delete;
};

struct PointF : BasicPoint<PointF, float> {
    using BasicPoint::BasicPoint;
    constexpr PointF(const Point& p)
        : BasicPoint(static_cast<float>(p.X), static_cast<float>(p.Y), static_cast<float>(p.H), p.IsEmpty()) {}
    static const PointF Null;

    // Cuts the fractions off. The result is never empty.
    constexpr explicit operator Point() const { return {ToInt(X), ToInt(Y), ToInt(H)}; }

    void SetLength(float length) { *this = Normalize() * length; }  // scales H by the same number
};

inline constexpr Point Point::Null{0, 0, 0, true};
inline constexpr PointF PointF::Null{0, 0, 0, true};

template <class Self, class T>
PointF BasicPoint<Self, T>::Normalize() const {
    const PointF point = *static_cast<const Self*>(this);
    const float length = Length();
    return length > 0 ? PointF(point.X / length, point.Y / length, point.H) : point;
}

}  // namespace library
