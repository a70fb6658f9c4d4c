// The check value of stored data: 32 bits wide, kept in 64.
#pragma once

#include <cstdint>
#include <span>

namespace library {

class CRC64 {
public:
    CRC64() = delete;

    static constexpr int32_t SIZE = 8;  // of a stored check value

    static int64_t GetValue(std::span<const uint8_t> data);
    static int64_t Update(int64_t crc, std::span<const uint8_t> data);  // goes on from a running value
};

}  // namespace library
