/*
 * Computes the MD5 digest of bytes in memory and returns it as hexadecimal text. GetValue feeds
 * the full 64-byte blocks to AddBlock straight from the input, then a padded copy of the rest, and
 * one State carries the result from block to block.
 */
#include "library/io/codecs/md5.h"

#include <array>
#include <bit>

#include "library/io/streams/byte_order.h"
#include "library/types/bytes.h"

namespace library {

namespace {

using State = std::array<uint32_t, 4>;
constexpr std::size_t BLOCK = 64;

// One row for each round of 16 steps; within a round the four shifts repeat.
constexpr std::array<std::array<int, 4>, 4> SHIFTS = {
    {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}}};

// The first 32 bits behind the point of |sin(i + 1)|.
constexpr std::array<uint32_t, 64> SINES = {
    0xD76AA478, 0xE8C7B756, 0x242070DB, 0xC1BDCEEE, 0xF57C0FAF, 0x4787C62A, 0xA8304613, 0xFD469501,
    0x698098D8, 0x8B44F7AF, 0xFFFF5BB1, 0x895CD7BE, 0x6B901122, 0xFD987193, 0xA679438E, 0x49B40821,
    0xF61E2562, 0xC040B340, 0x265E5A51, 0xE9B6C7AA, 0xD62F105D, 0x02441453, 0xD8A1E681, 0xE7D3FBC8,
    0x21E1CDE6, 0xC33707D6, 0xF4D50D87, 0x455A14ED, 0xA9E3E905, 0xFCEFA3F8, 0x676F02D9, 0x8D2A4C8A,
    0xFFFA3942, 0x8771F681, 0x6D9D6122, 0xFDE5380C, 0xA4BEEA44, 0x4BDECFA9, 0xF6BB4B60, 0xBEBFBC70,
    0x289B7EC6, 0xEAA127FA, 0xD4EF3085, 0x04881D05, 0xD9D4D039, 0xE6DB99E5, 0x1FA27CF8, 0xC4AC5665,
    0xF4292244, 0x432AFF97, 0xAB9423A7, 0xFC93A039, 0x655B59C3, 0x8F0CCC92, 0xFFEFF47D, 0x85845DD1,
    0x6FA87E4F, 0xFE2CE6E0, 0xA3014314, 0x4E0811A1, 0xF7537E82, 0xBD3AF235, 0x2AD7D2BB, 0xEB86D391};

void AddBlock(State& state, const uint8_t* block) {
    // These are copies. state keeps its values from before the block, which are added back at the
    // end.
    auto [a, b, c, d] = state;
    for (std::size_t i = 0; i < 64; ++i) {
        const std::size_t round = i / 16;
        uint32_t mixed = 0;
        std::size_t word = 0;
        switch (round) {
        case 0: mixed = (b & c) | (~b & d), word = i; break;
        case 1: mixed = (d & b) | (~d & c), word = 5 * i + 1; break;
        case 2: mixed = b ^ c ^ d, word = 3 * i + 5; break;
        default: mixed = c ^ (b | ~d), word = 7 * i; break;
        }
        // The word number wraps at 16: step 20 gives 5 * 20 + 1 = 101, so word 5, which starts at
        // byte 20.
        const uint32_t sum = a + mixed + SINES[i] + LoadLittle<uint32_t>(block + word % 16 * 4);
        // The order matters: each variable takes the old value of its neighbour, and b changes
        // last because c needs it first.
        a = d;
        d = c;
        c = b;
        b += std::rotl(sum, SHIFTS[round][i % 4]);
    }
    state = {state[0] + a, state[1] + b, state[2] + c, state[3] + d};
}

}  // namespace

std::string MD5::GetValue(std::span<const uint8_t> data) {
    State state = {0x67452301, 0xEFCDAB89, 0x98BADCFE, 0x10325476};
    // Must be taken before the loop, which shortens data.
    const uint64_t bits = static_cast<uint64_t>(data.size()) * 8;
    for (; data.size() >= BLOCK; data = data.subspan(BLOCK)) AddBlock(state, data.data());

    // The rest, one bit that is set, zeros, and the number of bits.
    Bytes last(data.begin(), data.end());
    last.push_back(0x80);
    // The bit count needs the last 8 bytes. A rest of 55 bytes is 56 with the 0x80 and fills one
    // block exactly; a rest of 56 needs two.
    last.resize(last.size() + 8 <= BLOCK ? BLOCK : 2 * BLOCK);
    StoreLittle(&last[last.size() - 8], bits);
    for (std::size_t i = 0; i < last.size(); i += BLOCK) AddBlock(state, &last[i]);

    std::string text;
    for (const uint32_t word : state) {
        // Prints the low byte of each word first, so 0x67452301 would read "01234567".
        for (int shift = 0; shift < 32; shift += 8) {
            const uint32_t byte = word >> shift & 0xFF;
            text += "0123456789abcdef"[byte >> 4];
            text += "0123456789abcdef"[byte & 15];
        }
    }
    return text;
}

}  // namespace library
