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

    // One of `max` equal parts of a span, with `padding` between them.
    struct DivisionArea {
        int32_t Left, Width;
    };
    static DivisionArea GetDivisionArea(int32_t left, int32_t right, int32_t padding, int32_t index, int32_t max);
};

}  // namespace framework
