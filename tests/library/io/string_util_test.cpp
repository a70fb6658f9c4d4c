/*
 * Pins the rules for texts with literal inputs and answers: filling places, splitting and joining,
 * padding, and telling the encoding of raw bytes. Short tests of bit halves and of cutting
 * decimals follow. SetSanSanRemove changes how later calls of Replace answer, so the test that
 * turns it on turns it off again.
 */
#include "library/io/string_util.h"

#include <gtest/gtest.h>

#include "library/io/bit_util.h"
#include "library/io/extensions.h"
#include "library/types/bytes.h"
#include "library/types/errors.h"
#include "library/types/text/string_ex.h"

namespace library {
namespace {

using Texts = std::vector<std::string>;

TEST(StringUtil, FillsPlaces) {
    // Tabs separate the arguments. A place without an argument stays as it is.
    EXPECT_EQ(StringUtil::Replace("<0>と<1>と<2>", "A\tB"), "AとBと<2>");
    // One tab means two empty arguments, so both places vanish, while the empty text below means
    // no argument at all.
    EXPECT_EQ(StringUtil::Replace("<0>と<1>", "\t"), "と");
    EXPECT_EQ(StringUtil::Replace("<0>", ""), "<0>");
    // The first argument brings in a new place, which the second one then fills.
    EXPECT_EQ(StringUtil::Replace("<0>", "<1>\t x "), " x ");
    // Inserted text is not searched again; otherwise the a in "ba" would be replaced without end.
    EXPECT_EQ(StringUtil::Replace("aaa", "a", "ba"), "bababa");
}

TEST(StringUtil, WritesOneSan) {
    EXPECT_EQ(StringUtil::Replace("<0>さん", "店長さん"), "店長さんさん");
    StringUtil::SetSanSanRemove(true);
    EXPECT_EQ(StringUtil::Replace("<0>さん", "店長さん"), "店長さん");
    // The second さん is also found behind a closing tag. In the next case, where the template
    // itself starts with a doubled さん, nothing is taken away.
    EXPECT_EQ(StringUtil::Replace("<co=1><0></co>さん!", "店長さん"), "<co=1>店長さん</co>!");
    EXPECT_EQ(StringUtil::Replace("さんさん<0>さん", "店長さん"), "さんさん店長さんさん");
    StringUtil::SetSanSanRemove(false);
}

TEST(StringUtil, Splits) {
    EXPECT_EQ(StringUtil::Split("a,,b", ","), (Texts{"a", "", "b"}));
    EXPECT_EQ(StringUtil::Split("a,,b,", ",", true), (Texts{"a", "b"}));
    // Pieces are trimmed by default, of control characters too. The fourth argument turns this
    // off.
    EXPECT_EQ(StringUtil::Split(" a , \t\x01,b ", ","), (Texts{"a", "", "b"}));
    EXPECT_EQ(StringUtil::Split(" a , b", ",", false, false, false), (Texts{" a ", " b"}));
    EXPECT_EQ(StringUtil::Split(",", ","), (Texts{"", ""}));
    // An empty text has no pieces, though a lone separator has two.
    EXPECT_TRUE(StringUtil::Split("", ",").empty());
    EXPECT_EQ(StringUtil::SplitIntegers("1, -2,,3", ","), (std::vector<int32_t>{1, -2, 3}));
    EXPECT_THROW(StringUtil::SplitIntegers("1,x", ","), FormatError);
    EXPECT_THROW(StringUtil::Split("a", ""), ArgumentError);
}

TEST(StringUtil, EscapedSeparatorsDoNotSplit) {
    // The last argument turns on the backslash before a separator.
    const auto split = [](const char* text) { return StringUtil::Split(text, ",", false, false, true); };
    EXPECT_EQ(split(R"(a\,b,c)"), (Texts{"a,b", "c"}));
    // Two backslashes make one and leave the comma free to split; the third one in the next case
    // protects it.
    EXPECT_EQ(split(R"(a\\,b,c)"), (Texts{R"(a\)", "b", "c"}));
    EXPECT_EQ(split(R"(a\\\,b,c)"), (Texts{R"(a\,b)", "c"}));
    EXPECT_EQ(split(R"(\,\,,\)"), (Texts{",,", ""}));
    // Unknown escapes vanish together with their character, even one of three bytes such as 都, and
    // so does a backslash at the end.
    EXPECT_EQ(StringUtil::Escape(R"(a\tb\nc\\d\xe\都f\)"), "a\tb\nc\\def");
}

struct Named {
    std::string ToString() const { return "name"; }
};

TEST(StringUtil, Joins) {
    const std::optional<std::string> none;
    // The absent value in front brings no separator, as no text stands before it; the one in the
    // middle leaves an empty piece.
    EXPECT_EQ(StringUtil::Join(",", none, "a", nullptr, "b"), "a,,b");
    EXPECT_EQ(StringUtil::Join("-", std::vector<Texts>{{"a", "b"}, {"c"}}, 1, true, Named()), "a-b-c-1-True-name");
    std::string text = "x";
    StringUtil::Join(&text, ",", 1.5);
    EXPECT_EQ(text, "x,1.5");
}

TEST(StringUtil, FillsWidthsInBytes) {
    EXPECT_EQ(StringUtil::Format(7, 3, '0'), "007");
    EXPECT_EQ(StringUtil::Format(7, 3, '0', true), "700");
    // 都 takes three bytes, so one blank fills it up to 4. The wide blank below has three bytes
    // itself, and a single one passes the width of 3.
    EXPECT_EQ(StringUtil::FormatString("都", 4), " 都");
    EXPECT_EQ(StringUtil::FormatString("a", 3, U'　'), "　a");
    EXPECT_EQ(StringUtil::FormatString("abcd", 2), "abcd");
    EXPECT_EQ(StringUtil::ToWideString("A1 ~都"), "Ａ１ ～都");
}

TEST(StringUtil, TellsTheEncodingOfStoredTexts) {
    const auto code = [](const Bytes& bytes) { return StringUtil::GetCode(bytes); };
    EXPECT_EQ(code({}), "UTF-8");
    EXPECT_EQ(code({0x8E, 0x52, 0x93, 0x63}), "Shift_JIS");
    EXPECT_EQ(code({0x41, 0x00, 0x42, 0x82}), "UTF-16");
    // An empty answer means that no encoding fits. GetString then keeps the readable bytes and
    // puts U+FFFD for the others.
    EXPECT_EQ(code({0x01, 0x82}), "");
    EXPECT_EQ(code({0x1B, '$', 'B', 0x82}), "JIS");
    EXPECT_EQ(code({'a', 0x82}), "");
    EXPECT_EQ(StringUtil::GetString(Bytes{0x8E, 0x52, 0x93, 0x63}), "山田");
    EXPECT_EQ(StringUtil::GetString(Bytes{'a', 0x82}), "a\uFFFD");
    EXPECT_EQ(StringUtil::GetString(Bytes{0x1B, '$', 'B', 0x82}), "\x1B$B\uFFFD");
}

// Half a character, cut by a limit, is stored as U+FFFD.
TEST(StringUtil, StoredReplacementCharactersAreText) {
    // These bytes are valid UTF-8 and must not be taken for another encoding because of the U+FFFD
    // in them.
    for (const char* text : {"山田\uFFFD", "\uFFFDあ", "\uFFFD"}) {
        EXPECT_EQ(StringUtil::GetString(StringEx::GetBytes(text)), text);
    }
}

TEST(BitUtil, FlagsAndHalves) {
    EXPECT_TRUE(BitUtil::Check(6, 2));
    EXPECT_FALSE(BitUtil::Check(6, 9));
    EXPECT_TRUE(BitUtil::Check(int64_t{1} << 40, int64_t{1} << 40));
    EXPECT_EQ(BitUtil::Off(6, 2), 4);
    EXPECT_EQ(BitUtil::On(uint8_t{0x80}, uint8_t{1}), 129);
    EXPECT_EQ(BitUtil::On(int8_t{-128}, int8_t{1}), -127);
    // The lower half counts as unsigned: 18 * 256 + 255 is 4863. Extending the sign of -1 would
    // wipe out the upper half.
    EXPECT_EQ(BitUtil::Join(int8_t{18}, int8_t{-1}), 4863);
    EXPECT_EQ(BitUtil::Join(int16_t{3}, int16_t{-1}), 262143);
    EXPECT_EQ(BitUtil::Join(1, -1), (int64_t{1} << 33) - 1);
    EXPECT_EQ(BitUtil::Split(262143), (std::array<int16_t, 2>{3, -1}));
    EXPECT_EQ(BitUtil::Split((int64_t{1} << 33) - 1), (std::array<int32_t, 2>{1, -1}));
}

TEST(Extensions, CutDigits) {
    // The sign stays with the decimals.
    EXPECT_EQ(Extensions::GetDecimals(-2.75), -0.75);
    // The first number is the width of the whole part, so the 3 gets three blanks, and the second
    // is the number of decimals.
    EXPECT_EQ(Extensions::ToString(3.14159, 4, 2), "   3.14");
    // Digits are cut, not rounded: 0.29 * 100 is a little under 29 as a double, which leaves 28.
    EXPECT_EQ(Extensions::ToString(0.29, 1, 2), "0.28");
    EXPECT_EQ(Extensions::ToString(12.05, 1, 2), "12.05");
    EXPECT_EQ(Extensions::ToString(7.9, 3, 0), "  7");
}

}  // namespace
}  // namespace library
