/*
 * Checks the plane and space geometry of the game: hits between points, boxes, circles and lines,
 * then angles, circles of triangles, throws, whole-number maths, sorting and lines of cells. Many
 * functions come both with PointF and with Vector3D; the latter has its height in y, so the ground
 * is x and z there. The borders matter most here, because touching counts as a hit in some
 * functions and not in others, and callers may depend on either.
 */
#include "library/types/geometry/velmo_math.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "library/types/errors.h"

namespace library {
namespace {

using testing::ElementsAre;
using testing::FloatNear;
using testing::Optional;

constexpr PointF SQUARE[] = {{0, 0}, {10, 0}, {10, 10}, {0, 10}};

// Matches a circle given as centre x, centre y and radius.
auto Near(float x, float y, float r) {
    return ElementsAre(FloatNear(x, 1e-4f), FloatNear(y, 1e-4f), FloatNear(r, 1e-4f));
}

TEST(VelmoMath, TouchingIsAHitOrNot) {
    EXPECT_TRUE(VelmoMath::CheckHitPointRect(1, 1, 0, 0, 2, 2));
    // A point on any of the four edges is outside, unlike rectangles and circles below, which hit
    // as soon as they touch.
    for (const Point& edge : {Point(0, 1), Point(2, 1), Point(1, 0), Point(1, 2)}) {
        EXPECT_FALSE(VelmoMath::CheckHitPointRect(edge, Rect(0, 0, 2, 2))) << edge.ToString();
    }
    EXPECT_TRUE(VelmoMath::CheckHitRect(0, 0, 2, 2, 2, 0, 2, 2));
    EXPECT_FALSE(VelmoMath::CheckHitRect(0, 0, 2, 2, 3, 0, 2, 2));
    EXPECT_TRUE(VelmoMath::CheckHitRect(Rect(0, 0, 2, 2), Rect(-2, -2, 2, 2)));
    EXPECT_TRUE(VelmoMath::CheckHitPointCircle(PointF(3, 4), CircleF(0, 0, 0, 5)));
    // The heights 99 and 0 are ignored. On the ground the centres are 5 apart, just the sum of the
    // radii 2 + 3; with 2 + 2.9 on the next line they miss.
    EXPECT_TRUE(VelmoMath::CheckHitCircle(Vector3D(0, 99, 0), 2, Vector3D(3, 0, 4), 3));
    EXPECT_FALSE(VelmoMath::CheckHitCircle(CircleF(0, 0, 0, 2), CircleF(3, 4, 0, 2.9f)));
    EXPECT_TRUE(VelmoMath::CheckHitPointBox(Vector3D(1, 2, 3), Vector3D(1, 0, 0), Vector3D(1, 2, 3)));
    EXPECT_FALSE(VelmoMath::CheckHitPointBox(PointF(1, 2, 4), PointF(), PointF(5, 5, 3)));
}

TEST(VelmoMath, FindsPointsInPolygons) {
    const PointF corner(0, 0), right(10, 0), below(0, 10);
    // The long side runs along x + y = 10, so (5, 5) lies on it and counts, while (6, 6) is
    // beyond. Both orders of the corners must agree, whichever way they turn.
    for (const auto& [p, inside] : {std::pair(PointF(2, 2), true), {PointF(5, 5), true}, {PointF(6, 6), false}}) {
        EXPECT_EQ(VelmoMath::CheckHitPointTriangle(p, corner, right, below), inside) << p.ToString();
        EXPECT_EQ(VelmoMath::CheckHitPointTriangle(p, corner, below, right), inside) << p.ToString();
    }
    EXPECT_TRUE(VelmoMath::IsContainPoint(SQUARE, 5, 5));
    EXPECT_FALSE(VelmoMath::IsContainPoint(SQUARE, 11, 5));
    EXPECT_FALSE(VelmoMath::IsContainPoint(SQUARE, 5, 0)) << "on the first edge";
    // Not all edges are alike: a point on this one is inside, on the first edge it is not.
    EXPECT_TRUE(VelmoMath::IsContainPoint(SQUARE, 10, 5));
    // Without corners there is no edge that could shut the point out.
    EXPECT_TRUE(VelmoMath::IsContainPoint(std::span<const Vector3D>(), 5, 5));
}

TEST(VelmoMath, FindsCrossings) {
    EXPECT_THAT(VelmoMath::CheckHitLine(0, 0, 10, 0, 5, -5, 5, 5), Optional(ElementsAre(5, 0)));
    // The lines meet near (-4.29, -2.14). Rounding down would give (-5, -3).
    EXPECT_THAT(VelmoMath::CheckHitLine(0, 0, -10, -5, -5, 5, -4, -5), Optional(ElementsAre(-4, -2)))
        << "cut, not rounded down";
    EXPECT_FALSE(VelmoMath::CheckHitLine(0, 0, 10, 0, 11, -5, 11, 5));
    const Hit hit = VelmoMath::CheckHitLine(PointF(0, 0, 7), PointF(10, 0), PointF(5, -5), PointF(5, 5));
    // The height 7 is that of the first point. DeltaTime is 1 in this function, although the
    // crossing lies halfway.
    EXPECT_EQ(hit.CrossPoint, PointF(5, 0, 7));
    EXPECT_EQ(hit.DeltaTime, 1);

    // Along each other.
    EXPECT_FALSE(VelmoMath::CheckHitLine(0, 0, 10, 0, 5, 0, 15, 0));
    // Unlike CheckHitLine, this one reports lines that lie on each other, provided they share a
    // stretch: 5 to 10 here, none on the next line.
    EXPECT_TRUE(VelmoMath::CheckHitLinePlane(0, 0, 10, 0, 5, 0, 15, 0));
    EXPECT_FALSE(VelmoMath::CheckHitLinePlane(0, 0, 10, 0, 11, 0, 15, 0));

    // Lines are endless here: y = x and x + y = 4 meet at (2, 2), beyond the ends of both pairs.
    EXPECT_EQ(VelmoMath::GetCrossLine(PointF(0, 0), PointF(1, 1), PointF(4, 0), PointF(3, 1)), PointF(2, 2));
    EXPECT_EQ(VelmoMath::GetCrossLine(Vector3D(0, 5, 3), Vector3D(1, 5, 3), Vector3D(4, 0, 0), Vector3D(4, 0, 1)).x_,
              4);
    // The point's foot on the line is (5, 0), halfway along, so the height is half of 20. A line
    // that only rises, as below, has no direction on the ground and misses.
    EXPECT_EQ(VelmoMath::GetCrossPlane(PointF(0, 0, 0), PointF(10, 0, 20), PointF(5, 9)).CrossPoint, PointF(5, 0, 10));
    EXPECT_FALSE(VelmoMath::GetCrossPlane(Vector3D(1, 2, 3), Vector3D(1, 9, 3), Vector3D()));
}

TEST(VelmoMath, EntersCirclesAndRectangles) {
    const CircleF circle(10, 0, 0, 2);
    // The line enters at 10 - 2 = 8, half of its 16. So DeltaTime is 0.5 and the height half of 4.
    const Hit hit = VelmoMath::CheckHitLineCircle(PointF(0, 0, 0), PointF(16, 0, 4), circle);
    EXPECT_EQ(hit.CrossPoint, PointF(8, 0, 2));
    EXPECT_EQ(hit.DeltaTime, 0.5f);
    EXPECT_FALSE(VelmoMath::CheckHitLineCircle(PointF(10, 0), PointF(20, 0), circle)) << "from inside";
    EXPECT_FALSE(VelmoMath::CheckHitLineCircle(PointF(0, 3), PointF(20, 3), circle));
    EXPECT_FALSE(VelmoMath::CheckHitLineCircle(PointF(8, 0), PointF(8, 0), circle));
    Vector3D cross;
    EXPECT_TRUE(VelmoMath::CheckHitLineCircle(Vector3D(0, 9, 0), Vector3D(16, 9, 0), Vector3D(10, 9, 0), 2, &cross));
    EXPECT_EQ(cross.x_, 8);
    // The height of the crossing is 0, although everything given lies at 9.
    EXPECT_EQ(cross.y_, 0);

    EXPECT_TRUE(VelmoMath::CheckHitLineRect(PointF(-5, 5), PointF(15, 5), 0, 0, 10, 10));
    // A line wholly inside counts although it crosses no edge, and so does one along an edge.
    EXPECT_TRUE(VelmoMath::CheckHitLineRect(PointF(4, 4), PointF(5, 5), 0, 0, 10, 10));
    EXPECT_TRUE(VelmoMath::CheckHitLineRect(PointF(-5, 0), PointF(15, 0), 0, 0, 10, 10));
    EXPECT_FALSE(VelmoMath::CheckHitLineRect(PointF(-5, -1), PointF(15, -1), 0, 0, 10, 10));
}

TEST(Hit, IsWhatWasAssigned) {
    EXPECT_FALSE(Hit());
    EXPECT_TRUE(Hit(true));
    const Hit miss = false;
    EXPECT_FALSE(miss);
    // A miss that was assigned differs from an empty Hit: assign_ is set, and the cross point is
    // NaN instead of empty.
    EXPECT_TRUE(miss.assign_ && !miss.CrossPoint.IsEmpty() && std::isnan(miss.CrossPoint.X));
    EXPECT_TRUE(Hit(PointF(), std::numeric_limits<float>::infinity()));
}

TEST(VelmoMath, MeasuresAngles) {
    struct Case {
        float x, z, angle;
    };
    // Angles start at the z axis and grow towards x, up to below 360. Negative zero must not turn
    // 180 into -180, and no direction at all counts as 0.
    for (const auto& [x, z, angle] : {Case{0, 1, 0},
                                      {1, 1, 45},
                                      {1, 0, 90},
                                      {0, -1, 180},
                                      {-0.0f, -1, 180},
                                      {-1, -1, 225},
                                      {-1, 0, 270},
                                      {0, 0, 0}}) {
        EXPECT_FLOAT_EQ(VelmoMath::VecToAngle(x, z), angle) << x << ", " << z;
    }
    // Takes two directions and gives the angle of the first minus that of the second: 0 - 90
    // becomes 270. Lengths play no part, but a direction of length 0 gives NaN, not 0 as above.
    EXPECT_FLOAT_EQ(VelmoMath::VecToAngle(0, 1, 5, 0), 270);
    EXPECT_FLOAT_EQ(VelmoMath::VecToAngle(5, 0, 0, 1), 90);
    EXPECT_TRUE(std::isnan(VelmoMath::VecToAngle(0, 0, 0, 1)));
    EXPECT_EQ(VelmoMath::GetDifferenceAngle(350, 10), 20);
    // The shorter way round, 20 and not 340, whichever angle comes first.
    EXPECT_EQ(VelmoMath::GetDifferenceAngle(10, 350), 20);
    EXPECT_EQ(VelmoMath::GetDifferenceAngle(10, 60), 50);
    EXPECT_EQ(VelmoMath::GetLineSide(5, 5, 0, 0, 10, 0), -VelmoMath::GetLineSide(5, -5, 0, 0, 10, 0));
    EXPECT_EQ(VelmoMath::GetLineSide(5, 0, 0, 0, 10, 0), 0);
    EXPECT_THAT(VelmoMath::GetNormalVector2D(0, 0, 3, 4), ElementsAre(FloatNear(0.8f, 1e-6f), FloatNear(-0.6f, 1e-6f)));
    // Two equal points give a zero normal, whereas three points in one line throw in the version
    // for space below.
    EXPECT_THAT(VelmoMath::GetNormalVector2D(1, 1, 1, 1), ElementsAre(0, 0));
    EXPECT_EQ(VelmoMath::GetNormalVector({0, 0, 0}, {0, 0, 2}, {2, 0, 0}).y_, 1);
    EXPECT_THROW(VelmoMath::GetNormalVector({0, 0, 0}, {1, 0, 0}, {2, 0, 0}), ArithmeticError);
    // The first pair is the corner from which both others are measured: (3 - 1) * (5 - 1) + (4 -
    // 1) * (6 - 1) = 23.
    EXPECT_EQ(VelmoMath::DotProduct(1, 1, 3, 4, 5, 6), 2 * 4 + 3 * 5);
}

TEST(VelmoMath, DrawsCirclesAroundAndInTriangles) {
    // Sides 3, 4 and 5: the inner radius is (3 + 4 - 5) / 2 = 1, and the outer circle is centred
    // in the middle of the longest side.
    EXPECT_THAT(VelmoMath::GetInscribedCircle(0, 0, 4, 0, 0, 3), Near(1, 1, 1));
    EXPECT_THAT(VelmoMath::GetCircumscribedCircle(0, 0, 4, 0, 0, 3), Near(2, 1.5f, 2.5f));
    // The last argument picks the side beyond which the circle lies: 0 the first, from (0, 0) to
    // (4, 0), 1 the second, 2 the third. With 3 the inscribed circle comes out.
    EXPECT_THAT(VelmoMath::GetEscribedCircle(0, 0, 4, 0, 0, 3), Near(3, -3, 3));
    EXPECT_THAT(VelmoMath::GetEscribedCircle(0, 0, 4, 0, 0, 3, 1), Near(6, 6, 6));
    EXPECT_THAT(VelmoMath::GetEscribedCircle(0, 0, 4, 0, 0, 3, 2), Near(-2, 2, 2));
    EXPECT_THAT(VelmoMath::GetEscribedCircle(0, 0, 4, 0, 0, 3, 3), Near(1, 1, 1));
}

TEST(VelmoMath, ShootsAsFarAsItMeant) {
    const float distance = VelmoMath::GetArrivalDistance(10, 2, 30);
    EXPECT_NEAR(VelmoMath::GetArrivalAngle(10, 2, distance), 30, 1e-3);
    EXPECT_NEAR(VelmoMath::GetArrivalSpeed(2, 30, distance), 10, 1e-4);
    // At 45 degrees the throw reaches farthest, 10 * 10 / 2 = 50, so no angle reaches 51.
    EXPECT_TRUE(std::isnan(VelmoMath::GetArrivalAngle(10, 2, 51)));
}

TEST(VelmoMath, ReckonsWithWholeNumbers) {
    // Small roots go to the nearest whole number: 3 gives 2 and 8 gives 3. The root of the largest
    // number is about 3037000499.98 but must come out cut.
    for (const auto& [square, root] : {std::pair<int64_t, int64_t>{0, 0},
                                       {1, 1},
                                       {2, 1},
                                       {3, 2},
                                       {8, 3},
                                       {10, 3},
                                       {15, 4},
                                       {16, 4},
                                       {1'000'000'000'000, 1'000'000},
                                       {std::numeric_limits<int64_t>::max(), 3037000499}}) {
        EXPECT_EQ(VelmoMath::Sqrt(square), root) << square;
    }
    EXPECT_EQ(VelmoMath::Pow(2, 0), 1);
    EXPECT_EQ(VelmoMath::Pow(2, 10), 1024);
    // 3 to the 25th is too big for 32 bits; the low 32 bits remain, 1180052131.
    EXPECT_EQ(VelmoMath::Pow(3, 25), static_cast<int32_t>(847288609443));
    EXPECT_FLOAT_EQ(VelmoMath::Cbrt(27), 3);
    EXPECT_FLOAT_EQ(VelmoMath::Cbrt(1e30f), 1e10f);
}

TEST(VelmoMath, SortsRows) {
    VelmoMath::Rows rows = {{1, 30}, {2, 10}, {3, 20}, {4, 10}};
    const VelmoMath::Rows down = VelmoMath::QSort(rows, 1, false);
    // The list itself is sorted upward by column 1 even though false was given, which turns only
    // the returned copy around. Rows with equal keys do not keep their order: 4 now stands before
    // 2.
    EXPECT_THAT(rows, ElementsAre(ElementsAre(4, 10), ElementsAre(2, 10), ElementsAre(3, 20), ElementsAre(1, 30)));
    EXPECT_EQ(down, VelmoMath::Rows(rows.rbegin(), rows.rend()));
    EXPECT_EQ(VelmoMath::QSort(rows, 1, true), rows);
}

TEST(VelmoMath, DrawsLinesOfCells) {
    bool is_flat = false;
    // Both ends are included, one cell for each step along the longer direction. is_flat tells
    // whether that was x, and may be left out.
    EXPECT_THAT(VelmoMath::GetLine(0, 0, 3, 1, &is_flat),
                ElementsAre(Point(0, 0), Point(1, 0), Point(2, 1), Point(3, 1)));
    EXPECT_TRUE(is_flat);
    EXPECT_THAT(VelmoMath::GetLine(0, 0, -1, -2, &is_flat), ElementsAre(Point(0, 0), Point(-1, -1), Point(-1, -2)));
    EXPECT_FALSE(is_flat);
    EXPECT_THAT(VelmoMath::GetLine(2, 2, 2, 2), ElementsAre(Point(2, 2)));
}

TEST(VelmoMath, ProjectsAPlace) {
    Transform view;
    EXPECT_THAT(VelmoMath::TransPoint(10, -20, 100, view, 90), Near(132, 96, 100));
    // The caller's view is overwritten: the x of the place is now its shift.
    EXPECT_EQ(view.Get(3), 10);
}

}  // namespace
}  // namespace library
