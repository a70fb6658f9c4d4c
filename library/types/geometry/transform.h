// A 4 × 4 matrix, row by row, that is applied to columns: elements 3, 7 and 11 move a point. Translate,
// Scale and Rotate act before what the matrix did so far.
#pragma once

#include <array>
#include <cstdint>
#include <span>

#include "library/types/geometry/vector_3d.h"

namespace library {

class Transform {
public:
    static constexpr std::array<float, 16> identityMatrix_ = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
    std::array<float, 16> mtx_ = identityMatrix_;

    void SetIdentity() { mtx_ = identityMatrix_; }
    void Set(const Transform& transform) { *this = transform; }
    void Set(std::span<const float> matrix);  // as many elements as there are
    void Set(int32_t index, float value);
    void Get(std::span<float> matrix) const;
    float Get(int32_t index) const;

    void Multiply(const Transform& transform);
    void Transpose();

    // What is infinite throws an ArgumentError.
    void Translate(float x, float y, float z);
    void Translate(const Vector3D& v) { Translate(v.x_, v.y_, v.z_); }
    void Scale(float x, float y, float z);
    void Scale(const Vector3D& v) { Scale(v.x_, v.y_, v.z_); }
    void Rotate(float x, float y, float z, float angle);  // degrees around an axis of any length but 0
    void Rotate(const Vector3D& v, float angle) { Rotate(v.x_, v.y_, v.z_, angle); }

    // The view from `position` towards `look`. Scales `up` to the length 1.
    void LookAt(const Vector3D& position, const Vector3D& look, Vector3D& up);

    void TransVector(const Vector3D& v, Vector3D& result) const;  // both may be the same
    void TransVector(float& x, float& y, float& z) const;
    void TransVectorXY(float& x, float& y) const;  // on the plane where z is 0
    void TransVectorXZ(float& x, float& z) const;  // on the plane where y is 0

    // These have never had an effect.
    void Invert() {}
    void RotateQuat(float /*x*/, float /*y*/, float /*z*/, float /*w*/) {}
    void RotateQuat(const Vector3D& /*v*/, float /*w*/) {}

    // Whether one of them is infinite.
    static bool _checkArgumentException(float x, float y, float z);
    static bool _checkArgumentException(float v);
};

}  // namespace library
