#include "library/io/codecs/encode_util.h"

#include <algorithm>
#include <bit>

#include "library/io/streams/byte_order.h"
#include "library/types/errors.h"

namespace library {

namespace {

template <std::unsigned_integral T>
std::span<uint8_t> Store(T value, std::span<uint8_t> buffer, bool endian) {
    if (buffer.size() < sizeof(T)) ThrowOutOfRange(sizeof(T) - 1, buffer.size());
    endian ? StoreBig(buffer.data(), value) : StoreLittle(buffer.data(), value);
    return buffer;
}

template <std::unsigned_integral T>
Bytes Store(T value, bool endian) {
    Bytes bytes(sizeof(T));
    Store(value, bytes, endian);
    return bytes;
}

template <std::unsigned_integral T>
T Load(std::span<const uint8_t> data, bool endian) {
    if (data.size() < sizeof(T)) {
        throw ArgumentError(std::to_string(sizeof(T)) + " bytes needed, not " + std::to_string(data.size()));
    }
    return endian ? LoadBig<T>(data.data()) : LoadLittle<T>(data.data());
}

}  // namespace

Bytes EncodeUtil::DoubleToByteAry(double data, bool endian) { return Store(std::bit_cast<uint64_t>(data), endian); }
Bytes EncodeUtil::FloatToByteAry(float data, bool endian) { return Store(std::bit_cast<uint32_t>(data), endian); }
Bytes EncodeUtil::LongToByteAry(int64_t data, bool endian) { return Store(static_cast<uint64_t>(data), endian); }
Bytes EncodeUtil::IntToByteAry(int32_t data, bool endian) { return Store(static_cast<uint32_t>(data), endian); }
Bytes EncodeUtil::ShortToByteAry(int16_t data, bool endian) { return Store(static_cast<uint16_t>(data), endian); }

std::span<uint8_t> EncodeUtil::DoubleToByteAry(double data, std::span<uint8_t> buffer, bool endian) {
    return Store(std::bit_cast<uint64_t>(data), buffer, endian);
}
std::span<uint8_t> EncodeUtil::FloatToByteAry(float data, std::span<uint8_t> buffer, bool endian) {
    return Store(std::bit_cast<uint32_t>(data), buffer, endian);
}
std::span<uint8_t> EncodeUtil::LongToByteAry(int64_t data, std::span<uint8_t> buffer, bool endian) {
    return Store(static_cast<uint64_t>(data), buffer, endian);
}
std::span<uint8_t> EncodeUtil::IntToByteAry(int32_t data, std::span<uint8_t> buffer, bool endian) {
    return Store(static_cast<uint32_t>(data), buffer, endian);
}
std::span<uint8_t> EncodeUtil::ShortToByteAry(int16_t data, std::span<uint8_t> buffer, bool endian) {
    return Store(static_cast<uint16_t>(data), buffer, endian);
}

double EncodeUtil::ByteAryToDouble(std::span<const uint8_t> data, bool endian) {
    return std::bit_cast<double>(Load<uint64_t>(data, endian));
}
float EncodeUtil::ByteAryToFloat(std::span<const uint8_t> data, bool endian) {
    return std::bit_cast<float>(Load<uint32_t>(data, endian));
}
int64_t EncodeUtil::ByteAryToLong(std::span<const uint8_t> data, bool endian) {
    return static_cast<int64_t>(Load<uint64_t>(data, endian));
}
uint64_t EncodeUtil::ByteAryToULong(std::span<const uint8_t> data, bool endian) { return Load<uint64_t>(data, endian); }
int32_t EncodeUtil::ByteAryToInt(std::span<const uint8_t> data, bool endian) {
    return static_cast<int32_t>(Load<uint32_t>(data, endian));
}
uint32_t EncodeUtil::ByteAryToUInt(std::span<const uint8_t> data, bool endian) { return Load<uint32_t>(data, endian); }
int16_t EncodeUtil::ByteAryToShort(std::span<const uint8_t> data, bool endian) {
    return static_cast<int16_t>(Load<uint16_t>(data, endian));
}
uint16_t EncodeUtil::ByteAryToUShort(std::span<const uint8_t> data, bool endian) {
    return Load<uint16_t>(data, endian);
}

Bytes EncodeUtil::ConvertEndian(Bytes& data, int32_t length) {
    if (length < 0 || static_cast<std::size_t>(length) > data.size()) {
        throw ArgumentError(std::to_string(length) + " bytes needed, not " + std::to_string(data.size()));
    }
    if (static_cast<std::size_t>(length) == data.size()) {
        std::ranges::reverse(data);
        return data;
    }
    return Bytes(data.rend() - length, data.rend());
}

}  // namespace library
