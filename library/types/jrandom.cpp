/*
 * Derives default seeds and runs the generators that JRandom chooses between. DefaultSeed numbers
 * its calls and mixes that count with the host's seed. The subtractive generator fills a table
 * from its seed and renews it as a whole once it is used up, while Xorshift128 carries four words
 * from draw to draw. Results depend on the exact order of the integer steps, so reordering them
 * changes recorded sequences.
 */
#include "library/types/jrandom.h"

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <limits>

#include "engine/host.h"
#include "library/types/errors.h"
#include "library/types/numbers.h"

namespace library {

namespace {

// The modulus of the subtractive generator, and, as a mask with 31 bits set, what removes the sign
// from a Xorshift128 seed.
constexpr int32_t LARGEST = std::numeric_limits<int32_t>::max();

}  // namespace

int64_t JRandom::DefaultSeed() {
    static std::atomic<uint64_t> sources_without_host = 0;
    const bool has_host = engine::HasHost();
    const uint64_t source = has_host ? ++engine::GetHost().chance_sources : ++sources_without_host;
    // Neighbouring seeds begin with similar draws, so they are spread out.
    uint64_t seed = (has_host ? engine::GetHost().seed : 0) + source * 0x9E3779B97F4A7C15;
    seed = (seed ^ seed >> 32) * 0xD6E8FEB86659FD93;
    return static_cast<int64_t>(seed ^ seed >> 32);
}

int32_t JRandom::NextInt(int32_t n) { return Mod(NextInt(), n); }

JRandom::SubtractiveRandom::SubtractiveRandom(int32_t seed) {
    constexpr std::size_t SIZE = std::tuple_size_v<decltype(table_)>;
    // The absolute value of the smallest int does not fit, so LARGEST replaces it. Seeds that
    // differ only in sign give the same sequence.
    int32_t mj = 161803398 - (seed == std::numeric_limits<int32_t>::min() ? LARGEST : std::abs(seed));
    int32_t mk = 1;
    table_.back() = mj;
    for (std::size_t i = 1; i < SIZE; ++i) {
        // 21 and 55 share no factor, so the steps reach slots 20, 41, 7 and so on, each of the
        // first 54 once. The last slot was filled before.
        int32_t& number = table_[21 * i % SIZE - 1];
        number = mk;
        mk = mj - mk;
        if (mk < 0) mk += LARGEST;
        mj = number;
    }
    for (int32_t round = 0; round < 4; ++round) {
        for (std::size_t i = 0; i < SIZE; ++i) {
            table_[i] -= table_[(i + 31) % SIZE];
            if (table_[i] < 0) table_[i] += LARGEST;
        }
    }
}

// Each number makes way for its difference to the one `lag_` places further on, in a ring.
void JRandom::SubtractiveRandom::Renew() {
    const auto subtract = [](int32_t a, int32_t b) {
        const int32_t difference = a - b;
        // Keeps the result within 0 to LARGEST - 1: a difference of -1 becomes 2147483646.
        return difference < 0 ? difference + LARGEST : std::min(difference, LARGEST - 1);
    };
    const auto seam = table_.end() - lag_;
    std::transform(table_.begin(), seam, table_.begin() + lag_, table_.begin(), subtract);
    // Must come second: the last `lag_` numbers pair with the front of the table, which the line
    // above has already renewed.
    std::transform(seam, table_.end(), table_.begin(), seam, subtract);
    next_ = 0;
}

void JRandom::Xorshift128::SetSeed(int32_t seed) {
    // The three fixed words are not 0, so this call passes the check below even for seed 0.
    SetSeed(static_cast<uint32_t>(seed & LARGEST), 362436069, 521288629, 88675123);
}

void JRandom::Xorshift128::SetSeed(uint32_t seedX, uint32_t seedY, uint32_t seedZ, uint32_t seedW) {
    // From a state of zeros, Next would give 0 forever.
    if ((seedX | seedY | seedZ | seedW) == 0) throw ArgumentError();
    x_ = seedX, y_ = seedY, z_ = seedZ, w_ = seedW;
}

int32_t JRandom::Xorshift128::Next() {
    const uint32_t t = x_ ^ x_ << 11;
    x_ = y_, y_ = z_, z_ = w_;
    w_ = w_ ^ w_ >> 19 ^ t ^ t >> 8;
    return static_cast<int32_t>(w_);
}

}  // namespace library
