/*
 * Pins the results of integer division and of float to integer conversion where plain C++ leaves
 * them undefined. A zero divisor, an overflowing quotient, NaN and values out of range all have a
 * fixed answer.
 */
#include "library/types/numbers.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

namespace library {
namespace {

constexpr int32_t SMALLEST = std::numeric_limits<int32_t>::min();

TEST(Numbers, DivisionNeverFails) {
    EXPECT_EQ(Div(7, 0), 0);
    EXPECT_EQ(Div(-7, 2), -3);
    // The true quotient, 2147483648, does not fit, so the dividend comes back.
    EXPECT_EQ(Div(SMALLEST, -1), SMALLEST);
    EXPECT_EQ(Mod(7, 0), 7);
    EXPECT_EQ(Mod(-7, 2), -1);
    EXPECT_EQ(Mod(SMALLEST, -1), 0);
}

TEST(Numbers, FloatsTruncateAndSaturateToTheSmallest) {
    EXPECT_EQ(ToInt(-0.9), 0);
    EXPECT_EQ(ToInt(2147483647.5), std::numeric_limits<int32_t>::max());
    // Too large gives the smallest value, not the largest.
    EXPECT_EQ(ToInt(2147483648.0), SMALLEST);
    EXPECT_EQ(ToInt(-2147483648.9), SMALLEST);
    EXPECT_EQ(ToInt(std::nan("")), SMALLEST);
    EXPECT_EQ(ToLong(9.3e18), std::numeric_limits<int64_t>::min());
    EXPECT_EQ(ToLong(-4e18), -4'000'000'000'000'000'000);
}

}  // namespace
}  // namespace library
