/*
 * Turns bytes in several encodings into UTF-8 text and back, writes values as text, and checks the
 * string helpers and URL escaping. Positions and lengths of texts count characters, those of byte
 * arrays count bytes. Undecodable input is replaced in some encodings and refused in others, so
 * the expected results differ by encoding.
 */
#include "library/types/text/jstring.h"

#include <gtest/gtest.h>

#include <memory>

#include "library/types/bytes.h"
#include "library/types/text/encodings.h"
#include "library/types/errors.h"
#include "library/types/text/string_ex.h"
#include "library/types/text/url_encoder.h"

namespace library {
namespace {

using std::string_literals::operator""s;

TEST(JString, SkipsTheByteOrderMark) {
    EXPECT_EQ(JString::New(Bytes{0xEF, 0xBB, 0xBF, 0x41}), "A");
    EXPECT_EQ(JString::New(Bytes{0xEF, 0xBB, 0xBF}, "utf-8"), "");
    // With an explicit range the mark is kept as a character; reading the whole array skips it.
    EXPECT_EQ(JString::New(Bytes{0xEF, 0xBB, 0xBF, 0x41}, 0, 4), "\uFEFFA");
    EXPECT_TRUE(JString::New(Bytes{0xEF, 0xBB}).starts_with("\uFFFD"));
}

TEST(JString, ReadsShiftJis) {
    // The text ends in a NUL, for the unmapped byte 0x80, so the s suffix is needed to keep it in
    // the literal.
    EXPECT_EQ(JString::New(Bytes{0x82, 0xA0, 0x41, 0xB1, 0x81, 0x40, 0x80}, "shift_jis"), "あAｱ\u3000\0"s);
    EXPECT_EQ(JString::GetSJIS(Bytes{0xED, 0x40}, 0, 2), "\0@"s);
    EXPECT_THROW(JString::New(Bytes{0x41, 0x82}, "Shift_JIS"), RangeError);
    EXPECT_EQ(JString::GetUnicode(0xED40), 0x7E8A);
    EXPECT_EQ(JString::GetUnicode(0x815F), 0xFF3C);
    EXPECT_EQ(JString::GetUnicode(0x8160), 0xFF5E);
    EXPECT_EQ(JString::GetUnicode(0xFC4B), 0x9ED1);

    int codes = 0;
    // Zero stands for a code without a character. The counter is an int because a 16-bit one would
    // wrap at 0xFFFF and loop for ever.
    for (int code = 0; code <= 0xFFFF; ++code) codes += JString::GetUnicode(static_cast<uint16_t>(code)) != 0;
    EXPECT_EQ(codes, 7914);
}

TEST(JString, KnowsOtherEncodings) {
    const std::string text = "é都😀";
    for (const char* encoding : {"UTF-8", "utf-16", "UTF-16BE"}) {
        EXPECT_EQ(JString::New(StringEx::GetBytes(text, encoding), encoding), text) << encoding;
    }
    EXPECT_EQ(StringEx::GetBytes("é都", "ISO-8859-1"), (Bytes{0xE9, '?'}));
    EXPECT_EQ(JString::New(Bytes{0x41, 0xE9}, "ASCII"), "A?");
    // The first two bytes are a lone high surrogate, 0xD83D, and the third is half a unit. Each
    // becomes one replacement character.
    EXPECT_EQ(DecodeText(Bytes{0x3D, 0xD8, 0x41}, Encoding::Utf16), "\uFFFD\uFFFD");
    EXPECT_THROW(JString::New(Bytes{0x41}, "EBCDIC"), ArgumentError);
}

TEST(JString, PartsMustLieInside) {
    const Bytes bytes = {0x41, 0x42, 0x43};
    EXPECT_EQ(JString::New(bytes, 1, 2), "BC");
    EXPECT_THROW(JString::New(bytes, 2, 2), RangeError);
    EXPECT_THROW(JString::New(bytes, -1, 1), RangeError);
    // Offset plus length overflows an int here, so a bounds check that adds them first could let
    // it pass.
    EXPECT_THROW(JString::New(bytes, 1, 2147483647, "Shift_JIS"), RangeError);
}

struct Named {
    std::string ToString() const { return "a name"; }
};

TEST(JString, WritesValues) {
    EXPECT_EQ(JString::ValueOf(true), "True");
    EXPECT_EQ(JString::ValueOf(-5), "-5");
    EXPECT_EQ(JString::ValueOf(U'都'), "都");
    EXPECT_EQ(JString::ValueOf(U"都市", 1, 1), "市");
    EXPECT_EQ(JString::ValueOf(std::shared_ptr<Named>()), "null");
    EXPECT_EQ(JString::ValueOf(std::make_shared<Named>()), "a name");
}

TEST(StringEx, ArgumentsAreThoseOfTheOldRuntime) {
    EXPECT_EQ(StringEx::SubstringJ("abcdef", 2, 4), "cd");
    // The search runs backwards from index 1, so the match at index 2 is not seen.
    EXPECT_EQ(StringEx::LastIndexOf("都あ都", U'都', 1), 0);
    EXPECT_TRUE(StringEx::StartsWith("abc", "bc", 1));
    EXPECT_FALSE(StringEx::StartsWith("abc", "bcd", 1));
    EXPECT_TRUE(StringEx::StartsWith("abc", "", 9));
    EXPECT_FALSE(StringEx::StartsWith("abc", "a", 9));
    EXPECT_TRUE(StringEx::EqualsIgnoreCase(std::nullopt, std::nullopt));
    EXPECT_FALSE(StringEx::EqualsIgnoreCase("a", std::nullopt));
    EXPECT_TRUE(StringEx::EqualsIgnoreCase("ÀBc", "àbC"));
    EXPECT_FALSE(StringEx::EqualsIgnoreCase("ab", "a"));
}

TEST(UrlEncoding, EscapesAllButFiveCharacters) {
    EXPECT_EQ(URLEncoder::Encode("a b"), "%61+%62");
    EXPECT_EQ(URLEncoder::Encode("A-1_.*"), "%41-%31_.*");
    EXPECT_EQ(URLEncoder::Encode("日"), "%E6%97%A5");
    // The two surrogate halves are escaped separately, each as U+FFFD, so this text cannot be
    // decoded back.
    EXPECT_EQ(URLEncoder::Encode("😀"), "%EF%BF%BD%EF%BF%BD");
}

TEST(UrlEncoding, IsReadBack) {
    EXPECT_EQ(URLDecoder::Decode("%61+%62"), "a b");
    EXPECT_EQ(URLDecoder::Decode("a+b%2B"), "a b+");
    EXPECT_EQ(URLDecoder::Decode("%e6%97%a5本"), "日本");
    // A space is accepted as the first of the two digits, leaving 9, the tab. A plus sign there is
    // refused below.
    EXPECT_EQ(URLDecoder::Decode("% 9"), "\t");
    EXPECT_EQ(URLDecoder::Decode("%FF"), "\uFFFD");
    // Two characters, not bytes, must follow the percent sign: one kanji is too short, while two
    // are long enough but no hex digits.
    for (const char* text : {"%", "a%4", "%日"}) EXPECT_THROW(URLDecoder::Decode(text), RangeError) << text;
    for (const char* text : {"%G1", "%+1", "%日本"}) EXPECT_THROW(URLDecoder::Decode(text), FormatError) << text;
}

}  // namespace
}  // namespace library
