#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace framework {

class VfUtil {
public:
    VfUtil() = delete;

    // Zero bytes are added until the text ends with "==". Readers leave them unread.
    static std::string Base64EncodePadding(std::span<const uint8_t> bytes);
};

}  // namespace framework
