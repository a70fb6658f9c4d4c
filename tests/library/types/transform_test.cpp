/*
 * Checks the degree-based maths, the vectors and the matrix transform that the geometry code rests
 * on. Vectors and transforms are changed in place, so the tests apply a transform to a copy and
 * compare with a small tolerance, while exact comparisons are kept for results that must come out
 * whole.
 */
#include "library/types/geometry/transform.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "library/types/errors.h"

namespace library {
namespace {

constexpr float INFINITE = std::numeric_limits<float>::infinity();

void ExpectNear(const Vector3D& actual, const Vector3D& expected) {
    EXPECT_NEAR(actual.x_, expected.x_, 1e-6);
    EXPECT_NEAR(actual.y_, expected.y_, 1e-6);
    EXPECT_NEAR(actual.z_, expected.z_, 1e-6);
}

// Hands over the same vector as source and target, so TransVector must have read all three
// coordinates before it writes the first.
Vector3D Apply(const Transform& transform, Vector3D v) {
    transform.TransVector(v, v);
    return v;
}

TEST(FastMath, CountsInDegrees) {
    EXPECT_EQ(FastMath::Sin(90), 1);
    EXPECT_EQ(FastMath::Cos(180), -1);
    EXPECT_EQ(FastMath::Tan(INFINITE), 0);
    EXPECT_EQ(FastMath::Asin(1), 90);
    EXPECT_EQ(FastMath::Atan2(1, -1), 135);
    // Arguments of opposite sign give one angle here; std::atan2 would give -45 degrees, half a
    // turn away.
    EXPECT_EQ(FastMath::Atan2(-1, 1), 135);
    try {
        FastMath::Asin(1.5f);
        FAIL();
    } catch (const ArithmeticError& error) { EXPECT_THAT(error.what(), testing::StartsWith("asin OutOfRange:")); }
    EXPECT_THROW(FastMath::Asin(std::nanf("")), ArgumentError);
}

TEST(FastMath, KeepsNumbersIn4096ths) {
    // 1.5 * 4096 = 6144. Below, 600'000 * 4096 is about 2.46 billion, more than a signed 32-bit
    // number holds.
    EXPECT_EQ(FastMath::FloatToInnerInt(1.5f), 6144);
    EXPECT_EQ(FastMath::FloatToInnerInt(std::nanf("")), 0);
    EXPECT_EQ(FastMath::InnerIntToFloat(2048), 0.5f);
    EXPECT_THROW(FastMath::FloatToInnerInt(600'000), ArgumentError);
    EXPECT_THROW(FastMath::FloatToInnerInt(-INFINITE), ArgumentError);
}

TEST(Vector3D, Multiplies) {
    Vector3D v(1, 0, 0);
    v.Cross(Vector3D(0, 1, 0));
    ExpectNear(v, {0, 0, 1});
    v.Set(3, 0, 4);
    v.Normalize();
    ExpectNear(v, {0.6f, 0, 0.8f});
    EXPECT_THROW(Vector3D().Normalize(), ArithmeticError);
    EXPECT_EQ(PointF(Vector3D(1, 2, 3)), PointF(1, 3, 2));  // y is the height
}

TEST(Transform, ActsBeforeWhatItDidSoFar) {
    Transform transform;
    transform.Translate(1, 2, 3);
    ExpectNear(Apply(transform, {0, 0, 0}), {1, 2, 3});
    // The later call acts on the point first: 1 * 2 + 1 = 3, 1 * 2 + 2 = 4, 1 * 2 + 3 = 5. The
    // other order would give 4, 6, 8.
    transform.Scale(2, 2, 2);
    ExpectNear(Apply(transform, {1, 1, 1}), {3, 4, 5});
    float x = 1, y = 1, z = 1;
    transform.TransVectorXY(x, y);
    EXPECT_THAT((std::array{x, y}), testing::ElementsAre(3, 4));
    // The call above has overwritten x; z is still 1.
    x = 1;
    transform.TransVectorXZ(x, z);
    EXPECT_THAT((std::array{x, z}), testing::ElementsAre(3, 5));
    const auto before = transform.mtx_;
    transform.Transpose();
    // Transposing brings the x shift from index 3 to index 12.
    EXPECT_EQ(transform.Get(12), 1);
    transform.Transpose();
    EXPECT_EQ(transform.mtx_, before);
}

TEST(Transform, TurnsAroundAnAxis) {
    Transform transform, longer;
    transform.Rotate(0, 0, 1, 90);
    // The length of the axis must not matter, only its direction.
    longer.Rotate(0, 0, 2, 90);
    ExpectNear(Apply(transform, {1, 0, 0}), {0, 1, 0});
    EXPECT_EQ(transform.mtx_, longer.mtx_);
    EXPECT_THROW(transform.Rotate(0, 0, 0, 90), ArgumentError);
    EXPECT_THROW(transform.Rotate(0, 0, 0, 0), ArithmeticError);
    EXPECT_THROW(transform.Rotate(0, 1, 0, INFINITE), ArgumentError);
    EXPECT_THROW(transform.Translate(0, -INFINITE, 0), ArgumentError);
}

TEST(Transform, LooksAtAPoint) {
    Transform view;
    Vector3D up(0, 2, 0);
    view.LookAt({0, 0, -5}, {0, 0, 0}, up);
    // LookAt normalizes the caller's own up vector, from length 2 to 1.
    EXPECT_EQ(up.y_, 1);
    ExpectNear(Apply(view, {0, 0, 0}), {0, 0, 5});
    ExpectNear(Apply(view, {0, 1, 0}), {0, -1, 5});  // the screen's y grows downward
    EXPECT_THROW(view.LookAt({1, 1, 1}, {1, 1, 1}, up), ArithmeticError);
}

}  // namespace
}  // namespace library
