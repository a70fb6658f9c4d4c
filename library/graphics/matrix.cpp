#include "library/graphics/matrix.h"

#include <algorithm>
#include <cmath>

#include "library/types/errors.h"
#include "library/types/fast_math.h"

namespace library {

namespace {

void RequireNumber(float value) {
    if (std::isnan(value)) throw ArgumentError("NaN in a matrix");
}

Matrix Rotation(float angle) {
    RequireNumber(angle);
    const float sin = FastMath::Sin(angle), cos = FastMath::Cos(angle);
    return Matrix().SetValues(Matrix::Values{cos, sin, 0, -sin, cos, 0, 0, 0, 1});
}

Matrix::Values Multiply(const Matrix::Values& left, const Matrix::Values& right) {
    Matrix::Values product;
    for (std::size_t row = 0; row < 9; row += 3) {
        for (std::size_t column = 0; column < 3; ++column) {
            product[row + column] =
                left[row] * right[column] + left[row + 1] * right[3 + column] + left[row + 2] * right[6 + column];
        }
    }
    return product;
}

}  // namespace

Matrix Matrix::Translate(float x, float y) { return Matrix().PostTranslate(x, y); }
Matrix Matrix::Scale(float x, float y, float px, float py) { return Matrix().PostScale(x, y, px, py); }
Matrix Matrix::Rotate(float angle, float px, float py) { return Matrix().PostRotate(angle, px, py); }

Matrix& Matrix::SetValues(std::span<const float> values) {
    if (values.size() > mtx_.size()) ThrowOutOfRange(static_cast<long long>(values.size()), mtx_.size());
    std::copy(values.begin(), values.end(), mtx_.begin());
    return *this;
}

Matrix& Matrix::PostConcat(const Matrix& transform) {
    mtx_ = Multiply(mtx_, transform.mtx_);
    return *this;
}

Matrix& Matrix::PreConcat(const Matrix& transform) {
    mtx_ = Multiply(transform.mtx_, mtx_);
    return *this;
}

Matrix& Matrix::PostTranslate(float x, float y) {
    RequireNumber(x);
    RequireNumber(y);
    for (std::size_t row = 0; row < 9; row += 3) {
        mtx_[row] += x * mtx_[row + 2];
        mtx_[row + 1] += y * mtx_[row + 2];
    }
    return *this;
}

Matrix& Matrix::PreTranslate(float x, float y) {
    RequireNumber(x);
    RequireNumber(y);
    for (std::size_t column = 0; column < 3; ++column) mtx_[6 + column] += x * mtx_[column] + y * mtx_[3 + column];
    return *this;
}

Matrix& Matrix::PostScale(float x, float y, float px, float py) {
    RequireNumber(x);
    RequireNumber(y);
    const bool pivot = px != 0 || py != 0;
    if (pivot) PostTranslate(-px, -py);
    for (std::size_t row = 0; row < 9; row += 3) {
        mtx_[row] *= x;
        mtx_[row + 1] *= y;
    }
    return pivot ? PostTranslate(px, py) : *this;
}

Matrix& Matrix::PreScale(float x, float y, float px, float py) {
    RequireNumber(x);
    RequireNumber(y);
    const bool pivot = px != 0 || py != 0;
    if (pivot) PreTranslate(px, py);
    for (std::size_t column = 0; column < 3; ++column) {
        mtx_[column] *= x;
        mtx_[3 + column] *= y;
    }
    return pivot ? PreTranslate(-px, -py) : *this;
}

Matrix& Matrix::PostRotate(float angle, float px, float py) {
    const Matrix rotation = Rotation(angle);
    if (px == 0 && py == 0) return PostConcat(rotation);
    return PostTranslate(-px, -py).PostConcat(rotation).PostTranslate(px, py);
}

Matrix& Matrix::PreRotate(float angle, float px, float py) {
    const Matrix rotation = Rotation(angle);
    if (px == 0 && py == 0) return PreConcat(rotation);
    return PreTranslate(px, py).PreConcat(rotation).PreTranslate(-px, -py);
}

void Matrix::MapPoints(std::span<float> points) const {
    if (points.size() % 2 != 0) ThrowOutOfRange(static_cast<long long>(points.size()), points.size());
    for (std::size_t i = 0; i < points.size(); i += 2) MapPoints(points[i], points[i + 1]);
}

void Matrix::MapPoints(std::span<const float> from, std::span<float> to) const {
    if (to.size() < from.size()) ThrowOutOfRange(static_cast<long long>(from.size()), to.size());
    std::copy(from.begin(), from.end(), to.begin());
    MapPoints(to.first(from.size()));
}

}  // namespace library
