// A direction or place in space: x and z span the ground, y is the height.
#pragma once

#include "library/types/geometry/point.h"

namespace library {

// Unlike BasicPoint, it has no empty mark, and its Dot counts the height too.
struct Vector3D {
    float x_ = 0, y_ = 0, z_ = 0;

    constexpr Vector3D() = default;
    constexpr Vector3D(float x, float y, float z) : x_(x), y_(y), z_(z) {}
    // Swaps the last two axes, since a point keeps its height in H: (1, 2, 3) becomes X = 1, Y =
    // 3, H = 2.
    constexpr explicit operator PointF() const { return {x_, z_, y_}; }

    constexpr void Set(float x, float y, float z) { x_ = x, y_ = y, z_ = z; }
    constexpr void Set(const Vector3D& v) { *this = v; }
    constexpr void Add(float x, float y, float z) { x_ += x, y_ += y, z_ += z; }
    // Passes the parts by value, so adding a vector to itself doubles it.
    constexpr void Add(const Vector3D& v) { Add(v.x_, v.y_, v.z_); }

    constexpr float GetX() const { return x_; }
    constexpr float GetY() const { return y_; }
    constexpr float GetZ() const { return z_; }
    constexpr void SetX(float x) { x_ = x; }
    constexpr void SetY(float y) { y_ = y; }
    constexpr void SetZ(float z) { z_ = z; }

    // Becomes u × v, or this × v. It may be one of them.
    constexpr void Cross(const Vector3D& u, const Vector3D& v) {
        // All three arguments are worked out before Set writes the first part, so u or v may be
        // this vector. The order of the factors matters: (1, 0, 0) × (0, 1, 0) is (0, 0, 1), and
        // the other way round it is (0, 0, −1).
        Set(u.y_ * v.z_ - u.z_ * v.y_, u.z_ * v.x_ - u.x_ * v.z_, u.x_ * v.y_ - u.y_ * v.x_);
    }
    constexpr void Cross(const Vector3D& v) { Cross(*this, v); }
    // A vector's product with itself is its squared length, from which Normalize takes the root.
    constexpr float Dot(const Vector3D& v) const { return x_ * v.x_ + y_ * v.y_ + z_ * v.z_; }
    static constexpr float Dot(const Vector3D& v1, const Vector3D& v2) { return v1.Dot(v2); }

    void Normalize();  // the zero vector throws an ArithmeticError

    // The height comes second here, whereas the Numbers of a PointF put it last.
    constexpr std::array<float, 3> Numbers() const { return {x_, y_, z_}; }
    constexpr std::array<float*, 3> Fields() { return {&x_, &y_, &z_}; }
    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);

    friend constexpr Vector3D operator+(const Vector3D& a, const Vector3D& b) {
        return {a.x_ + b.x_, a.y_ + b.y_, a.z_ + b.z_};
    }
    friend constexpr Vector3D operator-(const Vector3D& a, const Vector3D& b) {
        return {a.x_ - b.x_, a.y_ - b.y_, a.z_ - b.z_};
    }
    friend constexpr Vector3D operator*(const Vector3D& a, float f) { return {a.x_ * f, a.y_ * f, a.z_ * f}; }
    // Does not test f: dividing by 0 gives infinite parts or NaN, which is why Normalize checks
    // the length first.
    friend constexpr Vector3D operator/(const Vector3D& a, float f) { return {a.x_ / f, a.y_ / f, a.z_ / f}; }
};

}  // namespace library
