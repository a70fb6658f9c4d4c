#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "library/types/bytes.h"

namespace library {

class Base64 {
public:
    Base64() = delete;

    static std::string Encode(std::span<const uint8_t> bytes);
    static std::string Encode(std::string_view text);           // its UTF-8 bytes
    static std::optional<Bytes> Decode(std::string_view text);  // none when it is no Base64
    static std::optional<Bytes> Decode(std::span<const uint8_t> text);
};

}  // namespace library
