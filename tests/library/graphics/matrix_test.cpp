#include "library/graphics/matrix.h"

#include <gtest/gtest.h>

#include <limits>

#include "library/types/errors.h"

namespace library {
namespace {

TEST(Matrix, MapsPoints) {
    const Matrix doubled = Matrix::Scale(2, 2);
    struct Case {
        const char* name;
        Matrix matrix;
        float x, y, mapped_x, mapped_y;
    };
    const Case cases[] = {
        {"nothing", Matrix(), 3, 4, 3, 4},
        {"about a pivot", Matrix::Scale(2, 2, 10, 10), 11, 10, 12, 10},
        {"the pivot stays", Matrix::Scale(2, 2, 10, 10), 10, 10, 10, 10},
        {"a pivot on one axis only", Matrix::Scale(3, 3, 0, 1), 1, 2, 3, 4},
        {"a quarter turn, clockwise on the screen", Matrix::Rotate(90), 1, 0, 0, 1},
        {"turned about a pivot", Matrix::Rotate(180, 5, 5), 4, 5, 6, 5},
        {"two full turns", Matrix::Rotate(720), 7, 9, 7, 9},
        {"moved after scaling", Matrix(doubled).PostTranslate(5, 0), 1, 0, 7, 0},
        {"moved before scaling", Matrix(doubled).PreTranslate(5, 0), 1, 0, 12, 0},
        {"scaled after moving, about a pivot", Matrix::Translate(5, 0).PostScale(2, 2, 5, 0), 1, 0, 7, 0},
        {"scaled before moving, about a pivot", Matrix::Translate(5, 0).PreScale(2, 2, 1, 0), 2, 0, 8, 0},
        {"turned before moving", Matrix::Translate(5, 0).PreRotate(90, 1, 0), 2, 0, 6, 1},
        {"the right one acts later", Matrix::Translate(5, 0).PostConcat(doubled), 1, 0, 12, 0},
        {"one and then the other", Matrix().SetConcat(Matrix::Translate(5, 0), doubled), 1, 0, 12, 0},
        {"the left one acts first", Matrix::Translate(5, 0).PreConcat(doubled), 1, 0, 7, 0},
    };
    for (const Case& c : cases) {
        const std::array<float, 4> given = {c.x, c.y, c.x, c.y};
        std::array<float, 4> points;
        c.matrix.MapPoints(given, points);
        for (std::size_t i = 0; i < 4; i += 2) {
            EXPECT_NEAR(points[i], c.mapped_x, 1e-5) << c.name;
            EXPECT_NEAR(points[i + 1], c.mapped_y, 1e-5) << c.name;
        }
    }
}

TEST(Matrix, RefusesWhatIsNoNumber) {
    const float nan = std::numeric_limits<float>::quiet_NaN();
    Matrix matrix = Matrix::Translate(1, 2);
    const Matrix::Values before = matrix.GetValues();
    EXPECT_THROW(matrix.PostTranslate(nan, 0), ArgumentError);
    EXPECT_THROW(matrix.PreScale(1, nan, 3, 3), ArgumentError);
    EXPECT_THROW(matrix.PostRotate(nan, 3, 3), ArgumentError);
    EXPECT_THROW(matrix.SetValues(std::array<float, 10>{}), RangeError);
    EXPECT_THROW(matrix.MapPoints(std::span(std::array<float, 3>{}.data(), 3)), RangeError);
    EXPECT_EQ(matrix.GetValues(), before);
    EXPECT_TRUE(matrix.SetValues(std::array{1.0f, 0.0f, 0.0f, 0.0f, 1.0f, 0.0f, 0.0f, 0.0f}).IsIdentity());
}

}  // namespace
}  // namespace library
