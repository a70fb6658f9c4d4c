// Damaged texts for every reader of texts from outside.
#include "tests/fuzz.h"

#include "library/io/config.h"
#include "library/io/string_util.h"
#include "library/types/jnumbers.h"
#include "library/types/text/string_ex.h"
#include "library/types/text.h"
#include "library/types/text/url_encoder.h"

namespace library {
namespace {

// Only a view: the bytes have to outlive it. They need not be valid UTF-8.
std::string_view AsText(std::span<const uint8_t> bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

// An Error is an allowed answer to damaged text. Exceptions of other types get through and fail
// the test.
template <class Read>
void ReadOrRefuse(Read read) {
    try {
        read();
    } catch (const Error&) {}
}

TEST(DamagedTexts, BytesOfAnyEncodingBecomeText) {
    // The first sample has a byte order mark and a character beyond 16 bits, which is four bytes
    // in UTF-8 and a pair in UTF-16.
    const std::vector<std::vector<uint8_t>> samples = {StringEx::GetBytes("\uFEFF平安京 é😀\uFFFD"),
                                                       StringEx::GetBytes("平安京", "UTF-16"),
                                                       {0x95, 0xBD, 0x88, 0xC0, 0x8B, 0x9E, 'a', 0xB1},
                                                       {0x1B, '$', 'B', 'J', '?', 0x1B, '(', 'B'}};
    Fuzz(samples, [](std::span<const uint8_t> bytes) {
        // Stands outside ReadOrRefuse on purpose: GetString has to answer for every input, while a
        // decoder with a named encoding may refuse.
        EXPECT_TRUE(IsValidUtf8(StringUtil::GetString(bytes)));
        for (const char* encoding : {"UTF-8", "Shift_JIS", "UTF-16", "UTF-16BE", "ASCII", "ISO-8859-1"}) {
            ReadOrRefuse([&] { EXPECT_TRUE(IsValidUtf8(JString::New(bytes, encoding))) << encoding; });
        }
    });
}

TEST(DamagedTexts, ReadersOfTextRefuseOrAnswer) {
    const std::vector<std::vector<uint8_t>> samples = {
        StringEx::GetBytes("name = value1\r\n  other=2\n"), StringEx::GetBytes(R"(a\,b\\,c\t,さん</co>さん<0><1>)"),
        StringEx::GetBytes("%E5%B9%B3+%61"), StringEx::GetBytes(" -1,234.5 "), StringEx::GetBytes("7fffffff")};
    Fuzz(samples, [](std::span<const uint8_t> bytes) {
        const std::string_view text = AsText(bytes);
        // The answer does not matter here; the call just has to come back.
        Config::FindConfigValue(text, "name");
        const auto commas = static_cast<std::size_t>(std::count(text.begin(), text.end(), ','));
        // Empty pieces are kept, so two commas always give three pieces, and only an empty text
        // gives none.
        EXPECT_EQ(StringUtil::Split(text, ",").size(), text.empty() ? 0 : commas + 1);
        StringUtil::Split(text, ",", true, true, true);
        // The damaged text serves as the arguments here, with its tabs and places, not as the
        // template.
        StringUtil::Replace("<0>さん<1>", text);
        ReadOrRefuse([&] { URLDecoder::Decode(text); });
        ReadOrRefuse([&] { JDouble::ParseDouble(text); });
        ReadOrRefuse([&] { JInteger::ParseInt(text); });
        ReadOrRefuse([&] { JLong::ParseLong(text, 16); });
        const std::string address = URLEncoder::Encode(text);
        // Compares the encoded forms, because broken bytes in the text need not survive the way
        // through Decode. What Encode has written must decode without an Error, so nothing catches
        // one here.
        EXPECT_EQ(URLEncoder::Encode(URLDecoder::Decode(address)), address);
    });
}

}  // namespace
}  // namespace library
