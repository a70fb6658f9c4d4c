/*
 * Pins a decimal number held as a whole count of hundredths. Most rules are proven by
 * static_assert during the build; the tests cover changing parts, text and the eight-byte stream
 * form.
 */
#include "library/types/fixed_float.h"

#include <gtest/gtest.h>

#include <cmath>

#include "library/io/streams/byte_array_stream.h"
#include "library/types/errors.h"

namespace library {
namespace {

// Passing the argument converts it implicitly, which may round differently from the explicit
// constructor: 1.05f gives 105 here but 104 there.
constexpr int64_t Convert(FixedFloat value) { return value.Value(); }  // of what becomes one by itself

// The second argument counts hundredths, so (1, 5) is 1.05, and a negative whole part makes both
// parts negative.
static_assert(FixedFloat(1, 5).Value() == 105 && FixedFloat(-1, 50).Value() == -150);
// With a whole part of 0 the sign comes from the hundredths. Hundredths past 99 wrap without a
// carry: 150 leaves 50.
static_assert(FixedFloat(0, -50).Value() == -50 && FixedFloat(2, 150).Value() == 250);
static_assert(FixedFloat(1.05f).Value() == 104 && Convert(1.05f) == 105);
static_assert(Convert(0.999f) == 0 && Convert(-1.5f) == -150 && Convert(-0.5f) == -50 && Convert(3) == 300);

static_assert(FixedFloat(1, 50) * FixedFloat(1, 50) == FixedFloat(2, 25));
static_assert(FixedFloat(1) / 3 == FixedFloat(0, 33) && FixedFloat(3) / FixedFloat(2) == FixedFloat(1, 50));
// Division by zero yields 0 instead of failing.
static_assert(FixedFloat(1, 50) / FixedFloat(0) == 0 && FixedFloat(1, 50) / 0 == 0);
// In sums -0.5f counts as -49 hundredths, not the -50 of Convert: 100 - 49 = 51.
static_assert(FixedFloat(1) + -0.5f == FixedFloat(0, 51) && FixedFloat(1) - -0.5f == FixedFloat(1, 49));
static_assert(FixedFloat(2, 50) * 0.5f == FixedFloat(1, 25) && FixedFloat(2) * int64_t{3} == 6);
// With an integer on the left the result is an integer. The product uses the fraction, 10.5 cut to
// 10, but the difference drops it first: 7 - 1 = 6.
static_assert(7 / FixedFloat(2) == 3 && 7 * FixedFloat(1, 50) == 10 && 7 - FixedFloat(1, 50) == 6);
static_assert(int64_t{7} / FixedFloat(2) == 3 && 1.5f - FixedFloat(0, 50) == 1.0f && 3.0f / FixedFloat(2) == 1.5f);

static_assert(FixedFloat(1, 5) != 1.05f && FixedFloat(1, 5) > 1.05f && FixedFloat(2, 50) == 2.5f);
static_assert(FixedFloat(3).Equals(3) && FixedFloat(3).CompareTo(4) == -1 && FixedFloat(3).CompareTo(2.5f) == 1);

TEST(FixedFloat, SetsItsPartsApart) {
    FixedFloat value(-3, 25);
    EXPECT_EQ(value.Integer(), -3);
    EXPECT_EQ(value.Decimal(), -25);
    value.SetInteger(5);
    EXPECT_EQ(value, FixedFloat(5, 25));
    value = FixedFloat(3, 25);
    // Unlike the constructor, SetDecimal carries: 300 + 150 = 450.
    value.SetDecimal(150);
    EXPECT_EQ(value, FixedFloat(4, 50));
    value = FixedFloat(-3, 25);
    // The minus sign is not kept here: -3.25 becomes 3.10.
    value.SetDecimal(10);
    EXPECT_EQ(value, FixedFloat(3, 10));
    EXPECT_EQ(++value, FixedFloat(4, 10));
    EXPECT_FALSE(value > std::nanf("") || value < std::nanf(""));
}

TEST(FixedFloat, ReadsBackItsText) {
    for (const int64_t hundredths : {0, -5, 5, 105, 150, -150, 1250, 2147483600}) {
        FixedFloat value;
        value.SetValue(hundredths);
        EXPECT_EQ(FixedFloat::Parse(value.ToString()), value) << value.ToString();
    }
    EXPECT_EQ(FixedFloat(0, -5).ToString(), "-0.05");
    EXPECT_EQ(FixedFloat(1, 50).ToString(), "1.50");
    struct Case {
        const char* text;
        int64_t hundredths;
    };
    // Digits after the point are read as a count, so "1.5" is 1.05, and "1.234" keeps 234 % 100 =
    // 34. ToString writes two digits, which is why its text reads back unchanged.
    for (const auto& [text, hundredths] :
         {Case{"7", 700}, {"1.5", 105}, {"1.234", 134}, {"1.2.3", 102}, {" +1 . 5 ", 105}, {"-1.05", -105}}) {
        EXPECT_EQ(FixedFloat::Parse(text).Value(), hundredths) << text;
    }
    for (const char* text : {"", "1.", ".5", "abc", "1.x", "- 1", "+-1", "2147483648"}) {
        // Starts at 1 to show that a failed TryParse overwrites the result with 0.
        FixedFloat result = 1;
        EXPECT_FALSE(FixedFloat::TryParse(text, result)) << text;
        EXPECT_EQ(result, 0);
        EXPECT_THROW(FixedFloat::Parse(text), FormatError) << text;
    }
}

// These would be cut to whole numbers or to their low bits.
static_assert(!std::is_convertible_v<double, FixedFloat> && !std::is_convertible_v<int64_t, FixedFloat>);
static_assert(std::is_convertible_v<float, FixedFloat> && std::is_convertible_v<int32_t, FixedFloat>);

TEST(FixedFloat, IsStoredAsALong) {
    ByteArrayOutputStream out;
    FixedFloat(1, 25).Serialize(out);
    EXPECT_EQ(out.ToByteArray(), (Bytes{0, 0, 0, 0, 0, 0, 0, 125}));
    ByteArrayInputStream in(out.ToByteArray());
    FixedFloat read;
    read.Deserialize(in);
    EXPECT_EQ(read, FixedFloat(1, 25));
}

}  // namespace
}  // namespace library
