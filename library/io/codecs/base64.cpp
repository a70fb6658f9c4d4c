#include "library/io/codecs/base64.h"

#include <array>

namespace library {

namespace {

constexpr std::string_view ALPHABET = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr uint8_t NO_DIGIT = 0xFF;

constexpr std::array<uint8_t, 256> MakeDigits() {
    std::array<uint8_t, 256> digits;
    digits.fill(NO_DIGIT);
    for (std::size_t i = 0; i < ALPHABET.size(); ++i) {
        digits[static_cast<uint8_t>(ALPHABET[i])] = static_cast<uint8_t>(i);
    }
    return digits;
}

constexpr std::array<uint8_t, 256> DIGITS = MakeDigits();

bool IsBlank(char c) { return c == ' ' || c == '\t' || c == '\r' || c == '\n'; }

}  // namespace

std::string Base64::Encode(std::span<const uint8_t> bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (std::size_t i = 0; i < bytes.size(); i += 3) {
        const std::size_t count = std::min<std::size_t>(bytes.size() - i, 3);
        uint32_t group = 0;
        for (std::size_t k = 0; k < 3; ++k) group = group << 8 | (k < count ? bytes[i + k] : 0);
        for (std::size_t k = 0; k < 4; ++k) text += k <= count ? ALPHABET[group >> (18 - 6 * k) & 63] : '=';
    }
    return text;
}

std::string Base64::Encode(std::string_view text) {
    return Encode(std::span(reinterpret_cast<const uint8_t*>(text.data()), text.size()));
}

std::optional<Bytes> Base64::Decode(std::string_view text) {
    Bytes bytes;
    bytes.reserve(text.size() / 4 * 3);
    uint32_t group = 0;
    std::size_t digits = 0;
    std::size_t fill = 0;
    for (const char c : text) {
        if (IsBlank(c)) continue;
        if (c == '=') {
            ++fill;
            continue;
        }
        const uint8_t digit = DIGITS[static_cast<uint8_t>(c)];
        if (digit == NO_DIGIT || fill > 0) return std::nullopt;
        group = group << 6 | digit;
        if (++digits % 4 == 0) {
            for (const int shift : {16, 8, 0}) bytes.push_back(static_cast<uint8_t>(group >> shift));
        }
    }
    // The last group of four is filled up: "xx==" is one byte, "xxx=" two.
    if ((digits + fill) % 4 != 0 || fill > 2) return std::nullopt;
    if (fill == 2) bytes.push_back(static_cast<uint8_t>(group >> 4));
    if (fill == 1) {
        for (const int shift : {10, 2}) bytes.push_back(static_cast<uint8_t>(group >> shift));
    }
    return bytes;
}

std::optional<Bytes> Base64::Decode(std::span<const uint8_t> text) {
    return Decode(std::string_view(reinterpret_cast<const char*>(text.data()), text.size()));
}

}  // namespace library
