#include "library/types/jrandom.h"

#include <atomic>
#include <cstdlib>
#include <limits>

#include "engine/host.h"
#include "library/types/errors.h"
#include "library/types/numbers.h"

namespace library {

namespace {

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

int32_t JRandom::NextInt() {
    switch (logic_) {
    case Logics::Nexa2018: return random2018_.Next();
    case Logics::Xorshift128: return randomXor_.Next();
    default: return random_.Next();
    }
}

int32_t JRandom::NextInt(int32_t n) { return Mod(NextInt(), n); }

JRandom::SubtractiveRandom::SubtractiveRandom(int32_t seed) {
    int32_t mj = 161803398 - (seed == std::numeric_limits<int32_t>::min() ? LARGEST : std::abs(seed));
    int32_t mk = 1;
    table_[55] = mj;
    for (int32_t i = 1, ii = 0; i < 55; ++i) {
        ii = (ii + 21) % 55;
        table_[ii] = mk;
        mk = mj - mk;
        if (mk < 0) mk += LARGEST;
        mj = table_[ii];
    }
    for (int32_t round = 0; round < 4; ++round) {
        for (int32_t i = 1; i <= 55; ++i) {
            table_[i] -= table_[1 + (i + 30) % 55];
            if (table_[i] < 0) table_[i] += LARGEST;
        }
    }
}

int32_t JRandom::SubtractiveRandom::Next() {
    if (++first_ == 56) first_ = 1;
    if (++second_ == 56) second_ = 1;
    int32_t result = table_[first_] - table_[second_];
    if (result == LARGEST) {
        --result;
    } else if (result < 0) {
        result += LARGEST;
    }
    return table_[first_] = result;
}

void JRandom::Xorshift128::SetSeed(int32_t seed) {
    SetSeed(static_cast<uint32_t>(seed & LARGEST), 362436069, 521288629, 88675123);
}

void JRandom::Xorshift128::SetSeed(uint32_t seedX, uint32_t seedY, uint32_t seedZ, uint32_t seedW) {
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
