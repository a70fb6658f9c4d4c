/*
 * Builds affine transforms, multiplies them and applies them to points, with the translation in
 * cells 12 to 14.
 */
#include "engine/gpu/matrix4.h"

namespace engine {

Matrix4 Matrix4::Identity() { return Scaling(1, 1, 1); }

Matrix4 Matrix4::Translation(float x, float y, float z) {
    Matrix4 matrix = Identity();
    matrix.cells[12] = x;
    matrix.cells[13] = y;
    matrix.cells[14] = z;
    return matrix;
}

Matrix4 Matrix4::Scaling(float x, float y, float z) {
    Matrix4 matrix;
    matrix.cells[0] = x;
    matrix.cells[5] = y;
    matrix.cells[10] = z;
    matrix.cells[15] = 1;
    return matrix;
}

// Each pair of limits must differ, as their difference is a divisor. With left 0 and right 200, x
// is scaled by 0.01 and moved by -1, so 0 lands on -1 and 200 on 1.
Matrix4 Matrix4::Orthographic(float left, float right, float bottom, float top, float near, float far) {
    Matrix4 matrix = Scaling(2 / (right - left), 2 / (top - bottom), 2 / (far - near));
    matrix.cells[12] = -(right + left) / (right - left);
    matrix.cells[13] = -(top + bottom) / (top - bottom);
    matrix.cells[14] = -(far + near) / (far - near);
    return matrix;
}

// Order matters: Translation(5, 0, 0) * Scaling(2, 2, 2) takes x = 3 to 11, the other way round to
// 16.
Matrix4 Matrix4::operator*(const Matrix4& first) const {
    Matrix4 product;
    for (int column = 0; column < 4; ++column) {
        for (int row = 0; row < 4; ++row) {
            float sum = 0;
            for (int k = 0; k < 4; ++k) sum += At(row, k) * first.At(k, column);
            product.cells[static_cast<std::size_t>(column * 4 + row)] = sum;
        }
    }
    return product;
}

// Takes w as 1 and ignores the bottom row, so it suits only transforms without perspective.
Vector3 Matrix4::Apply(Vector3 p) const {
    const auto row = [&](int r) { return At(r, 0) * p.x + At(r, 1) * p.y + At(r, 2) * p.z + At(r, 3); };
    return {row(0), row(1), row(2)};
}

}  // namespace engine
