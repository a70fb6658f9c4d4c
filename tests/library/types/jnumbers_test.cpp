/*
 * Reads text into boxed numeric types, writes numbers back as text, and checks the odd corners of
 * comparison, math helpers and letter case. The calls take literals and the tests share no state,
 * so they can run in any order. Reading fails in two distinct ways: FormatError for text that is
 * no number, OverflowError for a number its type cannot hold.
 */
#include "library/types/jnumbers.h"

#include <gtest/gtest.h>

#include "library/types/jmath.h"

namespace library {
namespace {

TEST(JNumbers, ReadIntegers) {
    EXPECT_EQ(JInteger::ParseInt(" 42 "), 42);
    EXPECT_EQ(JInteger::ParseInt("+7"), 7);
    EXPECT_EQ(JInteger::ParseInt("-2147483648"), JInteger::MIN_VALUE);
    EXPECT_EQ(JLong::ParseLong("9223372036854775807"), JLong::MAX_VALUE);
    EXPECT_EQ(JInteger::ParseInt("7fffffff", 16), JInteger::MAX_VALUE);
    EXPECT_EQ(JInteger::ParseInt("80000000", 16), JInteger::MIN_VALUE);
    // Radix 16 reads a bit pattern, not a magnitude: FFFF fills the 16 bits of a short and gives
    // -1, while 100 below needs nine bits and overflows a byte.
    EXPECT_EQ(JShort::ParseShort("FFFF", 16), -1);
    EXPECT_EQ(JByte::ParseByte("80", 16), -128);
    EXPECT_EQ(JLong::ParseLong("0ffffffffffffffff", 16), -1);

    // The last but one entry is both too large and malformed. FormatError wins, so overflow may
    // not be reported before the whole text is read.
    for (const char* text : {"", " ", "+", "-", "+-1", "--1", "1 2", "4x", "99999999999x", "１"}) {
        EXPECT_THROW(JInteger::ParseInt(text), FormatError) << text;
    }
    for (const char* text : {"", "0x1F", " 1", "-1", "+1", "g"}) {
        EXPECT_THROW(JInteger::ParseInt(text, 16), FormatError) << text;
    }
    EXPECT_THROW(JByte::ParseByte("128"), OverflowError);
    EXPECT_THROW(JByte::ParseByte("100", 16), OverflowError);
    EXPECT_THROW(JInteger::ParseInt("-2147483649"), OverflowError);
}

TEST(JNumbers, ReadFractions) {
    const std::pair<const char*, double> cases[] = {
        {"1,234.5", 1234.5}, {"2.5-", -2.5},
        {" +3 ", 3},         {".5", 0.5},
        {"5.", 5},           {"1,,2", 12},
        {"-0.1", -0.1},      {"0.00000000000000000000000000000000000000000000000001", 1e-50}};
    for (const auto& [text, number] : cases) EXPECT_EQ(JDouble::ParseDouble(text), number) << text;
    for (const char* text : {"", ".", "-", "1e3", "-5-", ",5", "1.2.3", "1.2,3", "1 2", "nan", "infinity", "0x1"}) {
        EXPECT_THROW(JDouble::ParseDouble(text), FormatError) << text;
    }
    // Forty nines exceed the largest float, about 3.4e38. The tiny value below lies under the
    // smallest one and becomes zero without an error.
    EXPECT_THROW(JFloat::ParseFloat(std::string(40, '9')), OverflowError);
    EXPECT_EQ(JFloat::ParseFloat("0." + std::string(60, '0') + "1"), 0);
}

TEST(JNumbers, WriteDigits) {
    EXPECT_EQ(JInteger::ToHexString(255), "ff");
    EXPECT_EQ(JInteger::ToHexString(0), "0");
    EXPECT_EQ(JInteger::ToOctalString(8), "10");
    EXPECT_EQ(JInteger::ToBinaryString(-1), std::string(32, '1'));
    EXPECT_EQ(JInteger::ToString(-255, 16), "-ff");
    // A sign and a magnitude are written here, unlike ToHexString. The magnitude 80000000 does not
    // fit a signed int, so plain negation would not do.
    EXPECT_EQ(JInteger::ToString(JInteger::MIN_VALUE, 16), "-80000000");
    EXPECT_EQ(JLong::ToString(JLong::MIN_VALUE, 16), "-8000000000000000");
    EXPECT_EQ(JDouble::ToString(0.1 + 0.2), "0.3");
    EXPECT_EQ(JFloat::ToString(1.5f), "1.5");
}

TEST(JNumbers, BoxesCompareByValue) {
    EXPECT_FALSE(JDouble(JDouble::NaN) == JDouble(JDouble::NaN));
    EXPECT_TRUE(JFloat(0.0f) == JFloat(-0.0f));
    EXPECT_EQ(JFloat(0.0f).GetHashCode(), JFloat(-0.0f).GetHashCode());
    EXPECT_EQ(JInteger(5) + 1, 6);
}

TEST(JMath, OddCasesHaveTheirAnswer) {
    EXPECT_EQ(JMath::Clamp(5, 10, 0), 10);
    EXPECT_EQ(JMath::Clamp(5, 0, 10), 5);
    EXPECT_TRUE(std::isnan(JMath::Clamp(JFloat::NaN, 0.0f, 1.0f)));
    EXPECT_EQ(JMath::Abs(JInteger::MIN_VALUE), JInteger::MIN_VALUE);
    EXPECT_TRUE(std::signbit(JMath::Abs(-0.0)));
    // A comparison with NaN is false, and the second argument is then the answer: 1.0 here, NaN in
    // the Min below.
    EXPECT_EQ(JMath::Max(JDouble::NaN, 1.0), 1.0);
    EXPECT_TRUE(std::isnan(JMath::Min(1.0, JDouble::NaN)));
    EXPECT_EQ(JMath::Max(1, 2.5), 2.5);
    EXPECT_EQ(JMath::ToRadians(180.0), JMath::PI);
    EXPECT_EQ(JMath::ToDegrees(JMath::PI), 180.0);
}

TEST(Letters, AreKnownInEveryScript) {
    EXPECT_TRUE(IsDigit(U'７'));
    EXPECT_FALSE(IsDigit(U'七'));
    EXPECT_TRUE(IsUpperCase(U'Ж') && IsLowerCase(U'ж') && IsLowerCase(U'ｚ'));
    EXPECT_FALSE(IsUpperCase(U'あ') || IsLowerCase(U'あ'));
    EXPECT_EQ(ToLowerCase("ÀĀŸΣЖＡZ都"), "àāÿσжａz都");
    EXPECT_EQ(ToUpperCase("àāÿσжａzß都"), "ÀĀŸΣЖＡZß都");
}

}  // namespace
}  // namespace library
