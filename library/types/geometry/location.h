// A cell of the tile map: column, row (growing downward) and level.
#pragma once

#include "library/types/geometry/point.h"

namespace library {

// Calculates by way of Point: both operands are converted, Point does the work, and the result is
// converted back. How an empty operand behaves is therefore decided there.
struct Location : GeometryValue<Location> {
    static constexpr std::array<std::string_view, 3> LABELS = {"Xi", "Yi", "Hi"};
    static const Location Null;

    int32_t Xi = 0, Yi = 0, Hi = 0;

    constexpr Location() = default;
    constexpr Location(int32_t xi, int32_t yi, int32_t hi = 0, bool empty = false)
        : GeometryValue(empty), Xi(xi), Yi(yi), Hi(hi) {}
    // Column, row and level correspond to X, Y and H one to one, without any scaling to the
    // screen. The flag is kept both ways, so Null stays empty on a round trip.
    constexpr Location(const Point& p) : Location(p.X, p.Y, p.H, p.IsEmpty()) {}
    constexpr operator Point() const { return {Xi, Yi, Hi, IsEmpty()}; }

    // Does not touch the flag, so a copy of Null remains empty after it.
    constexpr void Set(int32_t xi, int32_t yi, int32_t hi) { Xi = xi, Yi = yi, Hi = hi; }

    // The Point that comes out turns into a Location through the implicit constructor above.
    friend constexpr Location operator+(const Location& a, const Location& b) { return Point(a) + Point(b); }
    friend constexpr Location operator-(const Location& a, const Location& b) { return Point(a) - Point(b); }
    friend constexpr Location operator*(const Location& a, const Location& b) { return Point(a) * Point(b); }
    friend constexpr Location operator/(const Location& a, const Location& b) { return Point(a) / Point(b); }
    friend constexpr Location operator+(const Location& a, int32_t n) { return Point(a) + n; }
    friend constexpr Location operator-(const Location& a, int32_t n) { return Point(a) - n; }
    friend constexpr Location operator*(const Location& a, int32_t n) { return Point(a) * n; }
    friend constexpr Location operator/(const Location& a, int32_t n) { return Point(a) / n; }
    // A float would lose its fraction: make the location a PointF first.
    friend Location operator+(const Location&, float) = delete;
    // Without the deleted overloads a float would quietly convert to int32_t and pick the integer
    // operators.
    friend Location operator-(const Location&, float) = delete;
    friend Location operator*(const Location&, float) = delete;
    friend Location operator/(const Location&, float) = delete;
    friend constexpr Location operator+(const Location& a) { return +Point(a); }  // no longer empty
    friend constexpr Location operator-(const Location& a) { return -Point(a); }
    // Moves the level as well: (1, 2, 0) becomes (2, 3, 1). It goes through Set and so keeps the
    // flag, whereas += assigns a whole new value, flag included.
    friend constexpr Location& operator++(Location& a) { return a.Set(a.Xi + 1, a.Yi + 1, a.Hi + 1), a; }
    friend constexpr Location& operator--(Location& a) { return a.Set(a.Xi - 1, a.Yi - 1, a.Hi - 1), a; }

    // Must list the fields in the order of LABELS and Fields.
    constexpr std::array<int32_t, 3> Numbers() const { return {Xi, Yi, Hi}; }
    constexpr std::array<int32_t*, 3> Fields() { return {&Xi, &Yi, &Hi}; }
};

// Its numbers are those of the real cell (0, 0), so test for emptiness before using the
// coordinates. Location(0, 0) does not equal Null.
inline constexpr Location Location::Null{0, 0, 0, true};

}  // namespace library
