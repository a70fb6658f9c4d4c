/*
 * Does the matrix work of Transform. Translate, Scale and Rotate each build a matrix of their own
 * and hand it to Multiply, which puts it to the right of mtx_, so that the step called last acts
 * on a point first. These three refuse infinite arguments before they touch mtx_. LookAt replaces
 * the whole matrix, and the TransVector methods only read it.
 */
#include "library/types/geometry/transform.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "library/types/errors.h"

namespace library {

namespace {

Transform MakeTransform(const std::array<float, 16>& matrix) {
    Transform transform;
    transform.mtx_ = matrix;
    return transform;
}

}  // namespace

void Transform::Set(std::span<const float> matrix) {
    // The shorter side sets the count: from 12 numbers the first three rows are replaced and the
    // last row stays as it was.
    std::copy_n(matrix.begin(), std::min(matrix.size(), mtx_.size()), mtx_.begin());
}

void Transform::Set(int32_t index, float value) { At(mtx_, index) = value; }

void Transform::Get(std::span<float> matrix) const {
    std::copy_n(mtx_.begin(), std::min(matrix.size(), mtx_.size()), matrix.begin());
}

float Transform::Get(int32_t index) const { return At(mtx_, index); }

void Transform::Multiply(const Transform& transform) {
    // The product needs an array of its own, because mtx_ is read until the last element is done,
    // and `transform` may be this very matrix. For i = 6 the row starts at element 4 and the
    // column at element 2.
    std::array<float, 16> product;
    for (std::size_t i = 0; i < 16; ++i) {
        const float* row = &mtx_[i / 4 * 4];
        const float* column = &transform.mtx_[i % 4];
        product[i] = row[0] * column[0] + row[1] * column[4] + row[2] * column[8] + row[3] * column[12];
    }
    mtx_ = product;
}

void Transform::Transpose() {
    for (std::size_t row = 0; row < 4; ++row) {
        // Visits only the elements below the diagonal. Going over all of them would swap each pair
        // twice and leave the matrix unchanged.
        for (std::size_t column = 0; column < row; ++column) std::swap(mtx_[row * 4 + column], mtx_[column * 4 + row]);
    }
}

void Transform::Translate(float x, float y, float z) {
    if (_checkArgumentException(x, y, z)) throw ArgumentError("moved without end");
    Multiply(MakeTransform({1, 0, 0, x, 0, 1, 0, y, 0, 0, 1, z, 0, 0, 0, 1}));
}

void Transform::Scale(float x, float y, float z) {
    if (_checkArgumentException(x, y, z)) throw ArgumentError("scaled without end");
    Multiply(MakeTransform({x, 0, 0, 0, 0, y, 0, 0, 0, 0, z, 0, 0, 0, 0, 1}));
}

void Transform::Rotate(float x, float y, float z, float angle) {
    const bool has_axis = x != 0 || y != 0 || z != 0;
    if (_checkArgumentException(x, y, z) || _checkArgumentException(angle) || (!has_axis && angle != 0)) {
        throw ArgumentError("no axis or angle to turn by");
    }
    // The matrix below is a rotation only for an axis of length 1.
    Vector3D axis(x, y, z);
    axis.Normalize();
    x = axis.x_, y = axis.y_, z = axis.z_;
    const float c = FastMath::Cos(angle);
    const float s = FastMath::Sin(angle);
    const float t = 1 - c;
    // Around (0, 0, 1) by 90 degrees c is 0 and both s and t are 1, so the upper rows begin 0, −1,
    // 0 and 1, 0, 0: the point (1, 0, 0) goes to (0, 1, 0).
    Multiply(MakeTransform({c + x * x * t, x * y * t - s * z, x * z * t + s * y, 0,  //
                            x * y * t + s * z, c + y * y * t, y * z * t - s * x, 0,  //
                            x * z * t - s * y, y * z * t + s * x, c + z * z * t, 0,  //
                            0, 0, 0, 1}));
}

void Transform::LookAt(const Vector3D& position, const Vector3D& look, Vector3D& up) {
    Vector3D f = look - position;
    f.Normalize();
    up.Normalize();
    Vector3D s, u;
    s.Cross(f, up);
    u.Cross(s, f);
    // The rows are the axes of the view. As u is negated, what lies higher gets a smaller y, and
    // what lies ahead gets a positive z. Translate must follow, since it then acts first: the
    // position moves to the origin before the axes turn.
    mtx_ = {s.x_, s.y_, s.z_, 0, -u.x_, -u.y_, -u.z_, 0, f.x_, f.y_, f.z_, 0, 0, 0, 0, 1};
    Translate(-position.x_, -position.y_, -position.z_);
}

void Transform::TransVector(const Vector3D& v, Vector3D& result) const {
    // Copying first and then working in place is what lets `v` and `result` be the same vector.
    result = v;
    TransVector(result.x_, result.y_, result.z_);
}

void Transform::TransVector(float& x, float& y, float& z) const {
    // Captures copies of x, y and z, because the parameters are references and x is overwritten
    // before the rows for y and z are worked out.
    const auto row = [&, x = x, y = y, z = z](std::size_t i) {
        return mtx_[i] * x + mtx_[i + 1] * y + mtx_[i + 2] * z + mtx_[i + 3];
    };
    x = row(0), y = row(4), z = row(8);
}

void Transform::TransVectorXY(float& x, float& y) const {
    // Only x needs saving: y is still unchanged when its own row reads it.
    const float old_x = x;
    x = mtx_[0] * old_x + mtx_[1] * y + mtx_[3];
    y = mtx_[4] * old_x + mtx_[5] * y + mtx_[7];
}

void Transform::TransVectorXZ(float& x, float& z) const {
    const float old_x = x;
    x = mtx_[0] * old_x + mtx_[2] * z + mtx_[3];
    z = mtx_[8] * old_x + mtx_[10] * z + mtx_[11];
}

bool Transform::_checkArgumentException(float x, float y, float z) {
    return _checkArgumentException(x) || _checkArgumentException(y) || _checkArgumentException(z);
}

// Tests for infinity alone, of either sign; a NaN gives false.
bool Transform::_checkArgumentException(float v) { return std::isinf(v); }

}  // namespace library
