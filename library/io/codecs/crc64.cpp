#include "library/io/codecs/crc64.h"

#include <array>

#include "library/io/streams/byte_order.h"

namespace library {

namespace {

constexpr int64_t INITIAL = 0xFFFFFFFF;
constexpr std::size_t SLICE = 16;  // bytes that one step takes

using Table = std::array<uint32_t, 256>;

// Table 0 is the one of the format: it is the usual CRC-32 table with each index complemented, as the
// polynomial is applied for the bits that are 0. Table n takes a byte n places further on. Those are of the
// usual kind, so that the tables of one step can be combined.
struct Tables {
    Table format{};
    std::array<Table, SLICE> usual{};
};

constexpr Tables MakeTables() {
    Tables tables;
    for (uint32_t i = 0; i < 256; ++i) {
        uint32_t value = i;
        for (int bit = 0; bit < 8; ++bit) value = (value & 1) == 0 ? value >> 1 ^ 0xEDB88320 : value >> 1;
        tables.format[i] = value;
        tables.usual[0][i ^ 0xFF] = value;
    }
    for (std::size_t n = 1; n < SLICE; ++n) {
        for (std::size_t i = 0; i < 256; ++i) {
            const uint32_t before = tables.usual[n - 1][i];
            tables.usual[n][i] = tables.usual[0][before & 0xFF] ^ before >> 8;
        }
    }
    return tables;
}

constexpr Tables TABLES = MakeTables();

int64_t Step(int64_t crc, uint8_t byte) { return TABLES.format[(byte ^ crc) & 0xFF] ^ crc >> 8; }

template <std::size_t First>
uint32_t Combine(uint64_t bytes) {
    uint32_t result = 0;
    for (std::size_t i = 0; i < 8; ++i) result ^= TABLES.usual[First - i][bytes >> (8 * i) & 0xFF];
    return result;
}

}  // namespace

int64_t CRC64::Update(int64_t crc, std::span<const uint8_t> data) {
    std::size_t i = 0;
    // Only a running value that GetValue never has is wider than 32 bits.
    while (i < data.size() && (crc < 0 || crc > INITIAL)) crc = Step(crc, data[i++]);
    for (; data.size() - i >= SLICE; i += SLICE) {
        const uint64_t first = ~LoadLittle<uint64_t>(&data[i]) ^ static_cast<uint64_t>(crc);
        const uint64_t second = ~LoadLittle<uint64_t>(&data[i + 8]);
        crc = Combine<SLICE - 1>(first) ^ Combine<SLICE - 9>(second);
    }
    while (i < data.size()) crc = Step(crc, data[i++]);
    return crc;
}

int64_t CRC64::GetValue(std::span<const uint8_t> data) { return Update(INITIAL, data) ^ INITIAL; }

}  // namespace library
