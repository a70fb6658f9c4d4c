// The masks of all masked values.
#pragma once

#include <cstdint>

namespace library {

class XConfig {
public:
    XConfig() = delete;

    // From one generator that all threads share.
    static int32_t NextInt();
    static int64_t NextLong();

    // A new mask for each write. Its low 8, 16 and 32 bits are never all zero. Every thread counts through
    // masks of its own, from a place that the shared generator gave it: a write must cost next to nothing.
    static uint64_t NextMask() {
        if (thread_mask_ == 0) BeginThread();
        thread_mask_ += STEP;
        return thread_mask_ | PATTERN;
    }

    static void Yield();  // another thread holds the value for an instant

private:
    static constexpr uint64_t STEP = 0x9E3779B97F4A7C15;  // odd: all numbers come before one returns
    static constexpr uint64_t PATTERN = 0x15;

    static void BeginThread();

    static inline constinit thread_local uint64_t thread_mask_ = 0;
};

}  // namespace library
