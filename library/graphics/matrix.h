// The affine transform of everything drawn. Points are rows: (x, y) goes to (a·x + c·y + tx, b·x + d·y + ty),
// and what is multiplied on the right acts later. Angles are degrees; positive ones turn clockwise on the
// screen, whose y grows downwards.
#pragma once

#include <array>
#include <span>

namespace library {

class Matrix {
public:
    using Values = std::array<float, 9>;  // a, b, 0, c, d, 0, tx, ty, 1

    static Matrix Translate(float x, float y);
    static Matrix Scale(float x, float y, float px = 0, float py = 0);  // about (px, py)
    static Matrix Rotate(float angle, float px = 0, float py = 0);

    Matrix& Reset() { return SetValues(IDENTITY); }
    Matrix& SetValues(std::span<const float> values);  // at most nine; the rest stays
    const Values& GetValues() const { return mtx_; }
    Matrix& SetTranslate(float x, float y) { return *this = Translate(x, y); }
    Matrix& SetScale(float x, float y, float px = 0, float py = 0) { return *this = Scale(x, y, px, py); }
    Matrix& SetRotate(float angle, float px = 0, float py = 0) { return *this = Rotate(angle, px, py); }
    Matrix& SetConcat(const Matrix& a, const Matrix& b) { return *this = Matrix(a).PostConcat(b); }  // first a, then b
    bool IsIdentity() const { return mtx_ == IDENTITY; }

    // Post: the new transform acts after this one. Pre: before it. None of the numbers may be NaN.
    Matrix& PostConcat(const Matrix& transform);
    Matrix& PreConcat(const Matrix& transform);
    Matrix& PostTranslate(float x, float y);
    Matrix& PreTranslate(float x, float y);
    Matrix& PostScale(float x, float y, float px = 0, float py = 0);
    Matrix& PreScale(float x, float y, float px = 0, float py = 0);
    Matrix& PostRotate(float angle, float px = 0, float py = 0);
    Matrix& PreRotate(float angle, float px = 0, float py = 0);

    void MapPoints(float& x, float& y) const {
        const float mapped = mtx_[0] * x + mtx_[3] * y + mtx_[6];
        y = mtx_[1] * x + mtx_[4] * y + mtx_[7];
        x = mapped;
    }
    void MapPoints(std::span<float> points) const;  // x0, y0, x1, y1, …
    void MapPoints(std::span<const float> from, std::span<float> to) const;

private:
    static constexpr Values IDENTITY{1, 0, 0, 0, 1, 0, 0, 0, 1};

    Values mtx_ = IDENTITY;
};

}  // namespace library
