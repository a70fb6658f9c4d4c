// Texts as bytes of another encoding than the program's own.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "library/types/bytes.h"

namespace library {

enum class Encoding { Utf8, Utf16, Utf16BigEndian, Ascii, Latin1 };

// By its usual name, in any case; an unknown one is an ArgumentError.
Encoding FindEncoding(std::string_view name);

std::span<const uint8_t> WithoutByteOrderMark(std::span<const uint8_t> bytes);  // of UTF-8

// What is no character of the encoding becomes U+FFFD, in Ascii "?".
std::string DecodeText(std::span<const uint8_t> bytes, Encoding encoding);
// A character that the encoding lacks becomes "?".
Bytes EncodeText(std::string_view text, Encoding encoding);

}  // namespace library
