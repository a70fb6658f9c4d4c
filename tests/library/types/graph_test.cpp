/*
 * Pins three ways to move between values over a number of frames: an eased line, a slowing
 * approach and a curve with one control point. Expected numbers are exact, since cutting to whole
 * numbers is part of the result.
 */
#include "library/types/graph.h"

#include <gtest/gtest.h>

#include <limits>

namespace library {
namespace {

using IntPair = std::array<int32_t, 2>;
using FloatPair = std::array<float, 2>;

TEST(Graph, EasesBetweenItsEnds) {
    struct Case {
        int32_t v0, v1, length, frame, edging, expected;
    };
    // Frames outside 0 to length stop at the ends, and length 0 gives the end value. Positive
    // edging runs ahead of the straight line (75 rather than 50 halfway), negative lags behind,
    // and even 500 stays within the ends.
    const Case cases[] = {
        {0, 255, 10, -1, 0, 0},   {0, 255, 10, 0, 0, 0},   {0, 255, 10, 5, 0, 127}, {0, 255, 10, 10, 0, 255},
        {0, 255, 10, 99, 0, 255}, {255, 0, 10, 3, 0, 178}, {0, 100, 10, 5, 80, 75}, {0, 100, 10, 5, -80, 24},
        {0, 100, 10, 1, 80, 17},  {0, 100, 10, 9, 80, 97}, {0, 100, 10, 1, -80, 2}, {0, 100, 10, 9, -80, 82},
        {5, 5, 10, 3, 80, 5},     {3, 8, 0, 0, 0, 8},      {10, 0, 5, 3, 0, 4},     {0, 100, 10, 9, 500, 100},
        {0, 100, 10, 1, -500, 0}, {100, 0, 10, 9, 500, 0},
    };
    for (const auto& [v0, v1, length, frame, edging, expected] : cases) {
        SCOPED_TRACE(testing::Message() << v0 << ", " << v1 << ", " << length << ", " << frame << ", " << edging);
        EXPECT_EQ(Graph::Easing(v0, v1, length, frame, edging), expected);
        EXPECT_EQ(Graph::Easing(int64_t{v0}, int64_t{v1}, int64_t{length}, int64_t{frame}, edging), expected);
    }
    EXPECT_FLOAT_EQ(Graph::Easing(0.0f, 1.0f, 8.0f, 2.0f, 0.0f), 0.25f);
    // Too much for a float to turn back into a number of the type.
    constexpr int64_t most = std::numeric_limits<int64_t>::max();
    EXPECT_EQ(Graph::Easing(most - 1, most, int64_t{2}, int64_t{1}, 0), most - 1);
}

TEST(Graph, LerpStopsOneStepShort) {
    // 55 is 10 + 9 + ... + 1, and each frame adds one less. The frame is held at 9, so the last 1
    // is never added.
    const int32_t expected[] = {0, 10, 19, 27, 34, 40, 45, 49, 52, 54, 54, 54};
    for (int32_t frame = 0; frame < 12; ++frame) EXPECT_EQ(Graph::Lerp(0, 55, 10, frame), expected[frame]) << frame;
    EXPECT_EQ(Graph::Lerp(7, 55, 0, 5), 7);
}

TEST(Graph, BezierBendsTowardsTheMiddlePoint) {
    EXPECT_EQ(Graph::Bezier(0, 0, 2048, 4096, 4096, 0, 2048), (IntPair{2048, 2048}));
    EXPECT_EQ(Graph::Bezier(3, 4, 2048, 4096, 5, 6, 0), (IntPair{3, 4}));
    EXPECT_EQ(Graph::Bezier(3, 4, 2048, 4096, 5, 6, 4096), (IntPair{5, 6}));
    // A quarter of -1 is cut to 0; a right shift would give -1.
    EXPECT_EQ(Graph::Bezier(-1, 0, 0, 0, 0, 0, 2048), (IntPair{0, 0}));
    EXPECT_EQ(Graph::BezierF(0, 0, 2048, 4096, 4096, 0, 2048), (FloatPair{2048, 2048}));
}

}  // namespace
}  // namespace library
