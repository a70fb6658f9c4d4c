// Numbers in memory by a stated byte order, whatever the machine's own.
#pragma once

#include <array>
#include <bit>
#include <concepts>
#include <cstdint>

namespace library {

// Each step moves the earlier bytes up by eight bits: 1, 2 as uint16_t gives 1 << 8 | 2 = 258.
template <std::unsigned_integral T>
constexpr T LoadBig(const uint8_t* bytes) {
    T value = 0;
    for (std::size_t i = 0; i < sizeof(T); ++i) value = static_cast<T>(uint64_t{value} << 8 | bytes[i]);
    return value;
}

// The byte is widened to T before the shift, which reaches 56 for eight bytes. Here 1, 2 gives 1 |
// 2 << 8 = 513.
template <std::unsigned_integral T>
constexpr T LoadLittle(const uint8_t* bytes) {
    T value = 0;
    for (std::size_t i = 0; i < sizeof(T); ++i) value = static_cast<T>(value | T{bytes[i]} << (8 * i));
    return value;
}

// The shift falls from the top byte to 0, so 258 is stored as 1, 2.
template <std::unsigned_integral T>
constexpr void StoreBig(uint8_t* bytes, T value) {
    for (std::size_t i = 0; i < sizeof(T); ++i) bytes[i] = static_cast<uint8_t>(value >> (8 * (sizeof(T) - 1 - i)));
}

template <std::unsigned_integral T>
constexpr void StoreLittle(uint8_t* bytes, T value) {
    for (std::size_t i = 0; i < sizeof(T); ++i) bytes[i] = static_cast<uint8_t>(value >> (8 * i));
}

// StoreBig accepts unsigned types only, so callers cast first.
template <class Stream, class T>
void WriteBig(Stream& stream, T value) {
    std::array<uint8_t, sizeof(T)> bytes;
    StoreBig(bytes.data(), value);
    stream.Write(bytes);
}

}  // namespace library
