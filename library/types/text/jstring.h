// Texts out of bytes and out of values.
#pragma once

#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace library {

class JString {
public:
    JString() = delete;
    using ByteSpan = std::span<const uint8_t>;

    static std::string New() { return {}; }
    // UTF-8, without its byte-order mark. Bytes that are none become U+FFFD.
    static std::string New(ByteSpan bytes);
    // `encoding` is UTF-8, Shift_JIS, UTF-16, UTF-16BE, ASCII or ISO-8859-1 in any case; others are an
    // ArgumentError. A Shift_JIS text that ends within a character is a RangeError.
    static std::string New(ByteSpan bytes, std::string_view encoding);
    // A part, in which a byte-order mark is a character like others.
    static std::string New(ByteSpan bytes, int32_t offset, int32_t length);
    static std::string New(ByteSpan bytes, int32_t offset, int32_t length, std::string_view encoding);

    // Codes without a character become U+0000.
    static std::string GetSJIS(ByteSpan bytes, int32_t offset, int32_t length);
    static char16_t GetUnicode(uint16_t sjis);
    static bool IsSJISLead(uint8_t byte) { return (byte >= 0x81 && byte <= 0x9F) || (byte >= 0xE0 && byte <= 0xEA); }

    static std::string ValueOf(std::integral auto number) {
        if constexpr (std::same_as<decltype(number), bool>) {
            return number ? "True" : "False";
        } else {
            return std::to_string(number);
        }
    }
    static std::string ValueOf(char character) { return std::string(1, character); }
    static std::string ValueOf(char16_t character) { return ValueOf(char32_t{character}); }
    static std::string ValueOf(char32_t character);
    static std::string ValueOf(std::u32string_view characters);
    static std::string ValueOf(std::u32string_view characters, int32_t offset, int32_t count);
    static std::string ValueOf(float number);   // 7 digits at most
    static std::string ValueOf(double number);  // 15 digits at most
    // Of an object: its own text, "null" for none.
    template <class Object>
    requires requires(const Object& object) { object->ToString(); }
    static std::string ValueOf(const Object& object) { return object ? std::string(object->ToString()) : "null"; }
};

}  // namespace library
