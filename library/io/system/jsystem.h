// The device's clock, array copies and the way out.
#pragma once

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <optional>
#include <string>
#include <string_view>

#include "library/types/errors.h"

namespace library {

class JSystem {
public:
    JSystem() = delete;

    static int64_t CurrentTimeMillis();  // since 1970, UTC
    // How long that is ago. When the clock has been set back behind it, that counts as very long: nothing waits for it.
    static int64_t MillisecondsSince(int64_t time);

    // Both may be the same list, and the ranges may overlap. Masked numbers are copied by value.
    template <class Source, class Target>
    static void Arraycopy(const Source& src, int32_t src_position, Target&& dst, int32_t dst_position, int32_t length) {
        CheckRange(src_position, length, std::size(src));
        CheckRange(dst_position, length, std::size(dst));
        const auto first = std::begin(src) + src_position;
        const auto target = std::begin(dst) + dst_position;
        if (src_position >= dst_position) {
            std::copy(first, first + length, target);
        } else {
            std::copy_backward(first, first + length, target + length);
        }
    }

    static void Exit(int32_t status);
    static void Gc();  // see JRuntime

    // "Platform" or "microedition.platform": the device's model. None for other keys.
    static std::optional<std::string> GetProperty(std::string_view key);

private:
    static void CheckRange(int32_t position, int32_t length, std::size_t size) {
        if (position < 0 || length < 0 ||
            static_cast<std::size_t>(position) + static_cast<std::size_t>(length) > size) {
            ThrowOutOfRange(static_cast<long long>(position) + length, size);
        }
    }
};

}  // namespace library
