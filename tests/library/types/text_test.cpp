/*
 * Checks the text helpers, which take UTF-8 strings but count positions and lengths in whole
 * characters, and which turn bytes that are no UTF-8 into replacement characters.
 */
#include "library/types/text.h"

#include <gtest/gtest.h>

#include "library/types/errors.h"

namespace library {
namespace {

TEST(Text, PositionsCountCharacters) {
    // 3 + 1 + 3 + 4 bytes, yet four positions; the last character would take two units in UTF-16.
    const std::string text = "都aみ😀";
    EXPECT_EQ(Length(text), 4);
    EXPECT_EQ(CharacterAt(text, 3), U'😀');
    EXPECT_EQ(Substring(text, 1, 3), "aみ");
    // A start equal to the length is still inside and gives nothing; one further throws, as below.
    EXPECT_EQ(Substring(text, 4), "");
    EXPECT_EQ(IndexOf(text, "み"), 2);
    EXPECT_EQ(IndexOf(text, "都", 1), -1);
    EXPECT_EQ(LastIndexOf("abab", "ab"), 2);
}

TEST(Text, PositionsOutsideAreErrors) {
    EXPECT_THROW(CharacterAt("あ", 1), RangeError);
    EXPECT_THROW(CharacterAt("あ", -1), RangeError);
    EXPECT_THROW(Substring("あい", 3), RangeError);
    EXPECT_THROW(Substring("あい", 2, 1), RangeError);
    EXPECT_THROW(Substring("", 1), RangeError);
}

TEST(Text, InvalidBytesBecomeOneReplacementEach) {
    // A stray continuation, an overlong slash, a surrogate half, a character cut off at the end.
    for (const std::string bytes : {"\x80", "\xC0\xAF", "\xED\xA0\x80", "\xE3\x81"}) {
        EXPECT_FALSE(IsValidUtf8(bytes));
        EXPECT_EQ(ToUtf32(bytes), std::u32string(bytes.size(), U'\uFFFD'));
    }
    // The replacement character itself is valid input, so finding one in a result proves no error.
    EXPECT_TRUE(IsValidUtf8("\xEF\xBF\xBD"));
    EXPECT_EQ(ToUtf8(ToUtf32("é都😀")), "é都😀");
}

TEST(Text, SplittingKeepsEmptyPieces) {
    EXPECT_EQ(SplitAll(",a,,b,", ","), (std::vector<std::string>{"", "a", "", "b", ""}));
    EXPECT_EQ(SplitAll("", ","), std::vector<std::string>{""});
    // Matches are taken from the left and do not overlap.
    EXPECT_EQ(ReplaceAll("aaa", "aa", "b"), "ba");
    EXPECT_EQ(Trim(" \t都 \n"), "都");
}

}  // namespace
}  // namespace library
