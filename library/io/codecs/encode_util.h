// Numbers as bytes. `endian` true puts the most significant byte first, false the least significant one.
#pragma once

#include <cstdint>
#include <span>

#include "library/types/bytes.h"

namespace library {

class EncodeUtil {
public:
    EncodeUtil() = delete;

    static Bytes DoubleToByteAry(double data, bool endian);
    static Bytes FloatToByteAry(float data, bool endian);
    static Bytes LongToByteAry(int64_t data, bool endian);
    static Bytes IntToByteAry(int32_t data, bool endian);
    static Bytes ShortToByteAry(int16_t data, bool endian);

    // Into the first bytes of `buffer`, which they return.
    static std::span<uint8_t> DoubleToByteAry(double data, std::span<uint8_t> buffer, bool endian);
    static std::span<uint8_t> FloatToByteAry(float data, std::span<uint8_t> buffer, bool endian);
    static std::span<uint8_t> LongToByteAry(int64_t data, std::span<uint8_t> buffer, bool endian);
    static std::span<uint8_t> IntToByteAry(int32_t data, std::span<uint8_t> buffer, bool endian);
    static std::span<uint8_t> ShortToByteAry(int16_t data, std::span<uint8_t> buffer, bool endian);

    // From the first bytes of `data`.
    static double ByteAryToDouble(std::span<const uint8_t> data, bool endian);
    static float ByteAryToFloat(std::span<const uint8_t> data, bool endian);
    static int64_t ByteAryToLong(std::span<const uint8_t> data, bool endian);
    static uint64_t ByteAryToULong(std::span<const uint8_t> data, bool endian);
    static int32_t ByteAryToInt(std::span<const uint8_t> data, bool endian);
    static uint32_t ByteAryToUInt(std::span<const uint8_t> data, bool endian);
    static int16_t ByteAryToShort(std::span<const uint8_t> data, bool endian);
    static uint16_t ByteAryToUShort(std::span<const uint8_t> data, bool endian);

    // The first `length` bytes turned round: in place when there are no others, else in a new array.
    static Bytes ConvertEndian(Bytes& data, int32_t length);
};

}  // namespace library
