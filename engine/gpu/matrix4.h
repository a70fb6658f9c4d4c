// A 4 x 4 transform of column vectors, stored by columns as the GPU wants it.
#pragma once

#include <array>

namespace engine {

struct Vector3 {
    float x = 0, y = 0, z = 0;
    constexpr bool operator==(const Vector3&) const = default;
};

struct Matrix4 {
    std::array<float, 16> cells{};

    static Matrix4 Identity();
    static Matrix4 Translation(float x, float y, float z);
    static Matrix4 Scaling(float x, float y, float z);
    // Maps left..right, bottom..top and near..far to the GPU's cube; near is drawn in front.
    static Matrix4 Orthographic(float left, float right, float bottom, float top, float near, float far);

    float At(int row, int column) const { return cells[static_cast<std::size_t>(column * 4 + row)]; }
    Matrix4 operator*(const Matrix4& first) const;  // `first` acts first
    Vector3 Apply(Vector3 point) const;
    bool operator==(const Matrix4&) const = default;
};

}  // namespace engine
