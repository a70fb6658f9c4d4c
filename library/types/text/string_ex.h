// Operations on texts with the arguments of the old runtime. Positions count characters.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "library/types/text/letters.h"
#include "library/types/text.h"

namespace library {

class StringEx {
public:
    StringEx() = delete;

    static char32_t CharAt(std::string_view text, int32_t index) { return CharacterAt(text, index); }
    static int32_t Length(std::string_view text) { return library::Length(text); }
    // `end` is not included.
    static std::string SubstringJ(std::string_view text, int32_t begin, int32_t end) {
        return Substring(text, begin, end);
    }
    static std::string SubstringJ(std::string_view text, int32_t begin) { return Substring(text, begin); }

    // −1 when it is absent.
    static int32_t IndexOf(std::string_view text, char32_t character, int32_t from = 0);
    static int32_t LastIndexOf(std::string_view text, char32_t character);
    static int32_t LastIndexOf(std::string_view text, char32_t character, int32_t from);  // backwards from there
    static bool StartsWith(std::string_view text, std::string_view prefix, int32_t offset);

    // Two absent texts are equal.
    static bool EqualsIgnoreCase(std::optional<std::string_view> a, std::optional<std::string_view> b);
    static std::string ToLowerCase(std::string_view text) { return library::ToLowerCase(text); }
    static std::string ToUpperCase(std::string_view text) { return library::ToUpperCase(text); }

    static std::vector<uint8_t> GetBytes(std::string_view text);  // UTF-8, also of a text with broken characters
    // The names of JString::New without Shift_JIS; a character that the encoding lacks becomes "?".
    static std::vector<uint8_t> GetBytes(std::string_view text, std::string_view encoding);
};

}  // namespace library
