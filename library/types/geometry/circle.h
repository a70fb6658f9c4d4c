// A disc that lies in the ground plane at the height H of its centre. The flag of the centre takes no part
// in anything: only the circle's own one counts.
#pragma once

#include "library/types/geometry/point.h"

namespace library {

// Self is the finished type, handed down to GeometryValue so that comparing, hashing and storing
// work on its numbers without virtual calls. T is the number type and Place the point type built
// on it.
template <class Self, class T, class Place>
struct BasicCircle : GeometryValue<Self> {
    static constexpr std::array<std::string_view, 4> LABELS = {"X", "Y", "H", "Radius"};

    Place Position;
    T Radius = 0;

    constexpr BasicCircle() = default;
    // The flag goes to the circle's own base and not into Position.
    constexpr BasicCircle(T x, T y, T h, T radius, bool empty = false)
        : GeometryValue<Self>(empty), Position(x, y, h), Radius(radius) {}
    constexpr BasicCircle(const Place& position, T radius) : Position(position), Radius(radius) {}

    constexpr void Set(T x, T y, T h, T radius) { Set(Place(x, y, h), radius); }
    // Leaves the flag alone: a copy of Null is still empty after Set and still equals Null,
    // whatever its numbers are.
    constexpr void Set(const Place& position, T radius) { Position = position, Radius = radius; }

    constexpr T X() const { return Position.X; }
    constexpr T Y() const { return Position.Y; }
    constexpr T H() const { return Position.H; }
    constexpr void SetX(T x) { Position.X = x; }
    constexpr void SetY(T y) { Position.Y = y; }
    constexpr void SetH(T h) { Position.H = h; }

    // LABELS, Numbers and Fields must keep one order, or values are printed under the wrong name
    // and read back into the wrong field.
    constexpr std::array<T, 4> Numbers() const { return {X(), Y(), H(), Radius}; }
    constexpr std::array<T*, 4> Fields() { return {&Position.X, &Position.Y, &Position.H, &Radius}; }
};

struct Circle : BasicCircle<Circle, int32_t, Point> {
    using BasicCircle::BasicCircle;
    static const Circle Null;
};

struct CircleF : BasicCircle<CircleF, float, PointF> {
    using BasicCircle::BasicCircle;
    // Implicit, and the flag goes along, so Circle::Null arrives as an empty CircleF. Whole
    // numbers beyond 16777216 may be rounded.
    constexpr CircleF(const Circle& c)
        : BasicCircle(static_cast<float>(c.X()), static_cast<float>(c.Y()), static_cast<float>(c.H()),
                      static_cast<float>(c.Radius), c.IsEmpty()) {}
    static const CircleF Null;

    constexpr explicit operator Circle() const {  // cuts the fractions off
        return {ToInt(X()), ToInt(Y()), ToInt(H()), ToInt(Radius), IsEmpty()};
    }
};

// Defined down here because a class is still incomplete inside its own body and cannot hold a
// constant of itself there.
inline constexpr Circle Circle::Null{0, 0, 0, 0, true};
inline constexpr CircleF CircleF::Null{0, 0, 0, 0, true};

}  // namespace library
