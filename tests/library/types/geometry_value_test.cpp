// Points, sizes, rectangles, paddings, cells, circles and cylinders.
#include <gtest/gtest.h>

#include <cmath>
#include <limits>
#include <unordered_set>

#include "library/io/streams/byte_array_stream.h"
#include "library/types/geometry/cylinder.h"
#include "library/types/geometry/dir.h"
#include "library/types/errors.h"
#include "library/types/geometry/padding.h"
#include "library/types/geometry/rect.h"

namespace library {
namespace {

// What is known at compile time is proven there; a wrong one stops the build.
static_assert(std::is_trivially_copyable_v<Point> && sizeof(Point) == 16);

// No value.
static_assert(Point::Null == nullptr && !Point::Null && Point(0, 0, 0) != nullptr && Point(0, 0, 0));
// The fourth argument marks a value as empty. Any two empty points are equal under ==, whatever
// their numbers, while Equals also compares the numbers.
static_assert(Point(5, 5, 5, true) == Point::Null && !Point(5, 5, 5, true).Equals(Point::Null));
static_assert(Point(0, 0, 0) != Point::Null && Location(0, 0, 0) != Location::Null);
static_assert(Point::Null + Point(1, 2, 3) == Point(1, 2, 3));
// Operators work on the numbers and return a value that is not empty, so even +Null is a plain
// zero point.
static_assert(+Point::Null == Point(0, 0, 0) && -Point(1, 2, 3) == Point(-1, -2, -3));
// Conversions between types, unlike the operators, carry the empty mark along.
static_assert(PointF(Point::Null).IsEmpty() && !Point(PointF::Null).IsEmpty());
static_assert(Rect(RectF::Null).IsEmpty() && Padding(PaddingF::Null).IsEmpty());
static_assert(Point(Location::Null).IsEmpty() && Location(Point(3, 4, 0)) == Location(3, 4, 0));

// Arithmetic.
static_assert(Point(7, -7, 3) / 2 == Point(3, -3, 1) && Point(7, -7, 3) / 0 == Point(0, 0, 0));
// A zero divisor gives 0 for its own coordinate and leaves the others alone.
static_assert(Point(6, 6, 6) / Point(2, 0, 3) == Point(3, 0, 2));
static_assert(Point(PointF(-1.7f, 2.9f, 0)) == Point(-1, 2, 0));
// Cross and Dot ignore H: 2 * 5 - 3 * 4 = -2 and 2 * 4 + 3 * 5 = 23.
static_assert(Point(2, 3, 9).Cross(Point(4, 5, 9)) == -2 && Point(2, 3, 9).Dot(Point(4, 5, 9)) == 23);
static_assert(Location(2, 3, 0) + Location(-1, 0, 0) == Location(1, 3, 0));
static_assert(Padding(2).Size() == Size(4, 4));

// A place in whole numbers takes no fraction, rather than to cut it.
template <class Place>
concept TakesFractions = requires(Place place) {
    place * 0.5f;
};
static_assert(TakesFractions<PointF> && !TakesFractions<Point> && !TakesFractions<Location>);

// Left and top edges belong to the rectangle, right and bottom do not, so a size of 10 covers 0 to
// 9 and a width of 0 covers nothing.
static_assert(Rect(0, 0, 10, 10).Contains(0, 0) && Rect(0, 0, 10, 10).Contains(9, 9));
static_assert(!Rect(0, 0, 10, 10).Contains(10, 5) && !Rect(0, 0, 10, 10).Contains(5, 10));
static_assert(!Rect(0, 0, 10, 10).Contains(-1, 0) && !Rect(0, 0, 0, 10).Contains(0, 0));
static_assert(!Rect(0, 0, 10, 10, true).Contains(1, 1));
// A whole factor keeps a Rect; a float factor returns a RectF, so the halves survive.
static_assert(Rect(1, 1, 3, 3) * 2 == Rect(2, 2, 6, 6) && Rect(1, 1, 3, 3) * 0.5f == RectF(0.5f, 0.5f, 1.5f, 1.5f));
// Halves are cut towards zero on both sides: 2.5 to 2 and -2.5 to -2.
static_assert(Rect(0, 0, 5, 5).Center() == Point(2, 2, 0) && Rect(0, 0, -5, -5).Center() == Point(-2, -2, 0));
static_assert(RectF(0, 0, 5, 5).Center() == PointF(2.5f, 2.5f, 0));

// A circle takes only the numbers of its centre, not the mark, so one around Point::Null is not
// empty.
static_assert(Circle(1, 2, 3, 4) == Circle(Point(1, 2, 3, true), 4) && !Circle(Point::Null, 5).IsEmpty());
static_assert(Cylinder(CylinderF(1.5f, 2.5f, -0.5f, 3.9f, 10.2f)) == Cylinder(1, 2, 0, 3, 10));
static_assert(Cylinder(1, 2, 3, 4, 5) != Cylinder(1, 2, 3, 4, 6) && Cylinder(1, 2, 3, 4, 5, true) == Cylinder::Null);

TEST(GeometryValue, ChangesKeepTheFlag) {
    Point point = Point::Null;
    // Increment and Set change the numbers but leave the point empty. The += below clears the
    // mark, as + does.
    ++point;
    EXPECT_TRUE(point.IsEmpty());
    EXPECT_EQ(point.X, 1);
    point.Set(1, 2, 3);
    EXPECT_TRUE(point.IsEmpty());
    point += 1;
    EXPECT_EQ(point, Point(2, 3, 4));
}

TEST(GeometryValue, MeasuresInThePlane) {
    EXPECT_EQ(Point(3, 4, 9).Length(), 5);
    // Only X and Y are divided by the length 5, and H stays 9. A point with no length in the plane
    // comes back unchanged, without a division by zero.
    EXPECT_EQ(Point(3, 4, 9).Normalize(), PointF(0.6f, 0.8f, 9));
    EXPECT_EQ(Point(0, 0, 5).Normalize(), PointF(0, 0, 5));
    EXPECT_TRUE(Point::Null.Normalize().IsEmpty());
    PointF point(3, 4, 1);
    // X and Y double, but H goes from 1 to 10: normalizing leaves it at 1, and then all three are
    // multiplied by 10.
    point.SetLength(10);
    EXPECT_EQ(point, PointF(6, 8, 10));
    const float nan = std::nanf("");
    EXPECT_NE(PointF(nan, 0, 0), PointF(nan, 0, 0));
}

TEST(GeometryValue, RectanglesMoveOrStretch) {
    Rect rect(10, 0, 5, 5);
    // SetRight stretches, so the width becomes 12 - 10 = 2, while SetLeft moves the rectangle and
    // keeps its width.
    rect.SetRight(12);
    EXPECT_EQ(rect, Rect(10, 0, 2, 5));
    rect.SetLeft(0);
    EXPECT_EQ(rect, Rect(0, 0, 2, 5));
}

TEST(GeometryValue, ServesAsAKey) {
    std::unordered_set<PointF, KeyHash, KeyEqual> places = {PointF(0, 1, 2), PointF(5, 5, 5, true)};
    // -0.0f equals 0, so both must have the same hash. As keys, empty points are told apart by
    // their numbers, unlike under ==.
    EXPECT_TRUE(places.contains(PointF(-0.0f, 1, 2)));
    EXPECT_FALSE(places.contains(PointF::Null));
}

// Checks text and bytes, then reads a new value from the expected bytes. The final comparison uses
// Equals because == would accept two empty values with different numbers.
template <class Value>
void ExpectForms(const Value& value, const std::string& text, const Bytes& bytes) {
    EXPECT_EQ(value.ToString(), text);
    ByteArrayOutputStream out;
    value.Serialize(out);
    EXPECT_EQ(out.ToByteArray(), bytes);
    ByteArrayInputStream in(bytes);
    Value read;
    read.Deserialize(in);
    EXPECT_TRUE(read.Equals(value)) << read.ToString();
}

TEST(GeometryValue, WritesItsNumbersInOrder) {
    ExpectForms(Point(3, -1, 0), "( X:3 Y:-1 H:0 )", {0, 0, 0, 3, 255, 255, 255, 255, 0, 0, 0, 0});
    ExpectForms(SizeF(1, -2.5f), "( Width:1 Height:-2.5 )", {0x3F, 0x80, 0, 0, 0xC0, 0x20, 0, 0});
    ExpectForms(Location(12, 7, 0), "( Xi:12 Yi:7 Hi:0 )", {0, 0, 0, 12, 0, 0, 0, 7, 0, 0, 0, 0});
    // The text puts Height before Radius, but the bytes hold the radius 3 first, as the
    // constructor does.
    ExpectForms(Cylinder(1, 2, 0, 3, 10), "( X:1 Y:2 H:0 Height:10 Radius:3 )",
                {0, 0, 0, 1, 0, 0, 0, 2, 0, 0, 0, 0, 0, 0, 0, 3, 0, 0, 0, 10});
    ByteArrayOutputStream out;
    EXPECT_EQ(Rect::Null.ToString(), "null");
    // The error comes before anything is written, so the stream stays empty.
    EXPECT_THROW(Rect::Null.Serialize(out), NullError);
    EXPECT_EQ(out.Size(), 0);
    EXPECT_NO_THROW(Circle(Point::Null, 5).Serialize(out));
}

TEST(Dir, FindsTheWayToACell) {
    // With true only a neighbouring cell counts; with false any distance along a row or column
    // does. Diagonals, and cells differing in height alone, give -1. UP is towards smaller y.
    EXPECT_EQ(Dir::GetDirect(5, 5, 5, 4, true), Dir::UP);
    EXPECT_EQ(Dir::GetDirect(5, 5, 6, 5, true), Dir::RIGHT);
    EXPECT_EQ(Dir::GetDirect(5, 5, 7, 5, true), -1);
    EXPECT_EQ(Dir::GetDirect(5, 5, 9, 5, false), Dir::RIGHT);
    EXPECT_EQ(Dir::GetDirect(5, 5, 5, 0, false), Dir::UP);
    EXPECT_EQ(Dir::GetDirect(5, 5, 7, 7, false), -1);
    EXPECT_EQ(Dir::GetDirect(Location(5, 5, 0), Location(5, 5, 1), false), -1);
    EXPECT_EQ(Dir::GetCellOffset(Dir::DOWN), Location(0, 1, 0));
    EXPECT_EQ(Dir::GetIsometricOffset(Dir::LEFT), Point(-2, -1, 0));
    EXPECT_THROW(Dir::GetCellOffset(4), RangeError);
    EXPECT_THROW(Dir::GetIsometricOffset(-1), RangeError);
}

}  // namespace
}  // namespace library
