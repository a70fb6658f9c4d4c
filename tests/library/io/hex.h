// Bytes as a test writes them: Hex("00 01 FF").
#pragma once

#include <charconv>
#include <span>
#include <string>
#include <string_view>

#include "library/io/streams/byte_array_stream.h"

namespace library {

inline Bytes Hex(std::string_view digits) {
    Bytes bytes;
    for (std::size_t i = 0; i + 1 < digits.size(); ++i) {
        if (digits[i] == ' ') continue;
        uint8_t byte = 0;
        std::from_chars(&digits[i], &digits[i] + 2, byte, 16);
        bytes.push_back(byte);
        ++i;
    }
    return bytes;
}

inline Bytes Ascii(std::string_view text) { return Bytes(text.begin(), text.end()); }

// What `write` puts into a stream.
template <class Write>
Bytes Written(Write write) {
    ByteArrayOutputStream stream;
    write(stream);
    return stream.ToByteArray();
}

}  // namespace library
