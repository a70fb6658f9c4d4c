#include "library/types/text/string_ex.h"

#include <algorithm>

#include "library/types/text/encodings.h"
#include "library/types/errors.h"

namespace library {

int32_t StringEx::IndexOf(std::string_view text, char32_t character, int32_t from) {
    return library::IndexOf(text, ToUtf8({&character, 1}), from);
}

int32_t StringEx::LastIndexOf(std::string_view text, char32_t character) {
    return library::LastIndexOf(text, ToUtf8({&character, 1}));
}

int32_t StringEx::LastIndexOf(std::string_view text, char32_t character, int32_t from) {
    if (text.empty()) return -1;
    return LastIndexOf(Substring(text, 0, from + 1), character);
}

bool StringEx::StartsWith(std::string_view text, std::string_view prefix, int32_t offset) {
    if (prefix.empty()) return true;
    if (offset < 0) ThrowOutOfRange(offset, text.size());
    std::size_t begin = 0;
    for (int32_t i = 0; i < offset; ++i) {
        if (begin == text.size()) return false;
        NextCharacter(text, begin);
    }
    return text.substr(begin).starts_with(prefix);
}

bool StringEx::EqualsIgnoreCase(std::optional<std::string_view> a, std::optional<std::string_view> b) {
    if (!a || !b) return !a && !b;
    std::size_t i = 0, j = 0;
    while (i < a->size() && j < b->size()) {
        const char32_t first = NextCharacter(*a, i);
        const char32_t second = NextCharacter(*b, j);
        if (first != second && library::ToLowerCase(first) != library::ToLowerCase(second)) return false;
    }
    return i == a->size() && j == b->size();
}

std::vector<uint8_t> StringEx::GetBytes(std::string_view text) { return EncodeText(text, Encoding::Utf8); }

std::vector<uint8_t> StringEx::GetBytes(std::string_view text, std::string_view encoding) {
    return EncodeText(text, FindEncoding(encoding));
}

}  // namespace library
