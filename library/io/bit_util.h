// Flags in integers, and integers joined of two halves.
#pragma once

#include <array>
#include <cstdint>
#include <span>

#include "library/types/numbers.h"

namespace library {

class BitUtil {
public:
    BitUtil() = delete;

    // `bit` may hold several flags: Check asks for any of them.
    template <class Value, class Bit>
    static constexpr bool Check(const Value& value, const Bit& bit) {
        using Number = CommonNumber<Value, Bit>;
        return (Number{value} & Number{bit}) != 0;
    }
    template <class Value, class Bit>
    static constexpr auto On(const Value& value, const Bit& bit) {
        using Number = CommonNumber<Value, Bit>;
        return Number{value} | Number{bit};
    }
    template <class Value, class Bit>
    static constexpr auto Off(const Value& value, const Bit& bit) {
        using Number = CommonNumber<Value, Bit>;
        return Number{value} & ~Number{bit};
    }

    // A number of twice the width.
    static constexpr int16_t Join(int8_t high, int8_t low) {
        return static_cast<int16_t>(high << 8 | static_cast<uint8_t>(low));
    }
    static constexpr int16_t Join(uint8_t high, uint8_t low) { return static_cast<int16_t>(high << 8 | low); }
    static constexpr int32_t Join(int16_t high, int16_t low) { return high << 16 | static_cast<uint16_t>(low); }
    static constexpr int64_t Join(int32_t high, int32_t low) {
        return int64_t{high} << 32 | static_cast<uint32_t>(low);
    }

    // The high half, then the low one.
    static constexpr std::array<int8_t, 2> Split(int16_t value) {
        return {static_cast<int8_t>(value >> 8), static_cast<int8_t>(value)};
    }
    static constexpr std::array<int16_t, 2> Split(int32_t value) {
        return {static_cast<int16_t>(value >> 16), static_cast<int16_t>(value)};
    }
    static constexpr std::array<int32_t, 2> Split(int64_t value) {
        return {static_cast<int32_t>(value >> 32), static_cast<int32_t>(value)};
    }

    static constexpr int32_t EncodeInt(std::span<const int32_t> /*values*/) { return 0; }
};

}  // namespace library
