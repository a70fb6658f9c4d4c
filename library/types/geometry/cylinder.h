// The solid that stands on a circle and is Height high. Only its own flag counts, not those inside.
#pragma once

#include "library/types/geometry/circle.h"

namespace library {

// Base is the circle type. Within the struct the member Circle hides the type of that name, so the
// code says Base wherever it means the type.
template <class Self, class T, class Base>
struct BasicCylinder : GeometryValue<Self> {
    Base Circle;
    T Height = 0;

    constexpr BasicCylinder() = default;
    constexpr BasicCylinder(T x, T y, T h, T radius, T height, bool empty = false)
        : GeometryValue<Self>(empty), Circle(x, y, h, radius), Height(height) {}
    // The result is not empty even if the circle passed in is.
    constexpr BasicCylinder(const Base& circle, T height) : Circle(circle), Height(height) {}

    constexpr void Set(T x, T y, T h, T radius, T height) { Set(Base(x, y, h, radius), height); }
    // Replaces the numbers only; an empty cylinder stays empty.
    constexpr void Set(const Base& circle, T height) { Circle = circle, Height = height; }

    constexpr T X() const { return Circle.X(); }
    constexpr T Y() const { return Circle.Y(); }
    constexpr T H() const { return Circle.H(); }
    constexpr T Radius() const { return Circle.Radius; }
    constexpr void SetX(T x) { Circle.SetX(x); }
    constexpr void SetY(T y) { Circle.SetY(y); }
    constexpr void SetH(T h) { Circle.SetH(h); }
    constexpr void SetRadius(T radius) { Circle.Radius = radius; }

    // The height comes before the radius here, and after it in the stored form.
    std::string ToString() const {
        // This hides the ToString of GeometryValue, which would need a LABELS that cylinders do
        // not have. Labels and values must be reordered together: Cylinder(1, 2, 3, 4, 5) has
        // radius 4 and height 5 and gives "( X:1 Y:2 H:3 Height:5 Radius:4 )".
        static constexpr std::array<std::string_view, 5> labels = {"X", "Y", "H", "Height", "Radius"};
        // The base depends on a template parameter, so its members are found only through this->.
        if (this->IsEmpty()) return "null";
        return GeometryNumbers::Describe(labels, std::array{X(), Y(), H(), Height, Radius()});
    }

    // The stored order, which Fields has to match: Serialize writes from here and Deserialize
    // fills through those pointers.
    constexpr std::array<T, 5> Numbers() const { return {X(), Y(), H(), Radius(), Height}; }
    constexpr std::array<T*, 5> Fields() {
        // Points into this very object, so the pointers must not outlive it.
        return {&Circle.Position.X, &Circle.Position.Y, &Circle.Position.H, &Circle.Radius, &Height};
    }
};

struct Cylinder : BasicCylinder<Cylinder, int32_t, Circle> {
    using BasicCylinder::BasicCylinder;
    static const Cylinder Null;
};

struct CylinderF : BasicCylinder<CylinderF, float, CircleF> {
    using BasicCylinder::BasicCylinder;
    // Passes the flag on, so Cylinder::Null becomes an empty CylinderF.
    constexpr CylinderF(const Cylinder& c)
        : BasicCylinder(static_cast<float>(c.X()), static_cast<float>(c.Y()), static_cast<float>(c.H()),
                        static_cast<float>(c.Radius()), static_cast<float>(c.Height), c.IsEmpty()) {}

    constexpr explicit operator Cylinder() const {  // cuts the fractions off
        return {ToInt(X()), ToInt(Y()), ToInt(H()), ToInt(Radius()), ToInt(Height), IsEmpty()};
    }
};

inline constexpr Cylinder Cylinder::Null{0, 0, 0, 0, 0, true};

}  // namespace library
