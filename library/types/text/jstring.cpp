#include "library/types/text/jstring.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <iterator>

#include "library/types/text/encodings.h"
#include "library/types/errors.h"
#include "library/types/text/letters.h"
#include "library/types/text.h"

namespace library {

namespace {

struct SjisRange {
    uint16_t first, last, begin;
};

#include "library/types/text/shift_jis.inc"

using ByteSpan = JString::ByteSpan;

bool IsShiftJis(std::string_view encoding) { return ToLowerCase(encoding) == "shift_jis"; }

template <class List>
List Part(List list, int32_t offset, int32_t length) {
    const auto size = static_cast<int64_t>(list.size());
    if (offset < 0 || length < 0 || int64_t{offset} + length > size) ThrowOutOfRange(offset, list.size());
    if constexpr (requires { list.subspan(0); }) {
        return list.subspan(static_cast<std::size_t>(offset), static_cast<std::size_t>(length));
    } else {
        return list.substr(static_cast<std::size_t>(offset), static_cast<std::size_t>(length));
    }
}

template <class Number>
std::string ToText(Number number, int digits) {
    if (std::isnan(number)) return "NaN";
    if (std::isinf(number)) return number > 0 ? "Infinity" : "-Infinity";
    char text[32];
    const auto end = std::to_chars(std::begin(text), std::end(text), number, std::chars_format::general, digits).ptr;
    return std::string(text, end);
}

}  // namespace

std::string JString::New(ByteSpan bytes) { return DecodeText(WithoutByteOrderMark(bytes), Encoding::Utf8); }

std::string JString::New(ByteSpan bytes, std::string_view encoding) {
    if (IsShiftJis(encoding)) return GetSJIS(bytes, 0, static_cast<int32_t>(bytes.size()));
    return DecodeText(WithoutByteOrderMark(bytes), FindEncoding(encoding));
}

std::string JString::New(ByteSpan bytes, int32_t offset, int32_t length) {
    return DecodeText(Part(bytes, offset, length), Encoding::Utf8);
}

std::string JString::New(ByteSpan bytes, int32_t offset, int32_t length, std::string_view encoding) {
    if (IsShiftJis(encoding)) return GetSJIS(bytes, offset, length);
    return DecodeText(Part(bytes, offset, length), FindEncoding(encoding));
}

std::string JString::GetSJIS(ByteSpan bytes, int32_t offset, int32_t length) {
    const ByteSpan part = Part(bytes, offset, length);
    std::string text;
    for (std::size_t i = 0; i < part.size(); ++i) {
        uint16_t code = part[i];
        if (IsSJISLead(part[i])) code = static_cast<uint16_t>(code << 8 | At(part, ++i));
        AppendCharacter(text, GetUnicode(code));
    }
    return text;
}

char16_t JString::GetUnicode(uint16_t sjis) {
    const auto range = std::lower_bound(std::begin(SJIS_RANGES), std::end(SJIS_RANGES), sjis,
                                        [](const SjisRange& r, uint16_t code) { return r.last < code; });
    if (range == std::end(SJIS_RANGES) || sjis < range->first) return 0;
    return SJIS_CHARACTERS[range->begin + sjis - range->first];
}

std::string JString::ValueOf(char32_t character) { return ToUtf8({&character, 1}); }

std::string JString::ValueOf(std::u32string_view characters) { return ToUtf8(characters); }

std::string JString::ValueOf(std::u32string_view characters, int32_t offset, int32_t count) {
    return ToUtf8(Part(characters, offset, count));
}

std::string JString::ValueOf(float number) { return ToText(number, 7); }

std::string JString::ValueOf(double number) { return ToText(number, 15); }

}  // namespace library
