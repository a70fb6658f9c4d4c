// Feeds damaged bytes to what reads bytes from outside. Such a reader may refuse them with an Error and
// nothing else; the sanitizers see to the rest.
//
//     TEST(Archive, SurvivesDamage) {
//         Fuzz({archive_bytes}, [](std::span<const uint8_t> bytes) { JarInflater(bytes).GetData("a"); });
//     }
//
// Each run begins with the same bytes, for a moment; MIYAKO_FUZZ_SECONDS=60 goes on for longer.
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <cstdint>
#include <cstdlib>
#include <random>
#include <span>
#include <vector>

#include "library/types/errors.h"

namespace library {

class Damage {
public:
    using Bytes = std::vector<uint8_t>;

    // A sample with some changes, or bytes without any sense.
    Bytes Make(const std::vector<Bytes>& samples) {
        Bytes bytes = samples.empty() || Below(16) == 0 ? Noise(Below(64)) : samples[Below(samples.size())];
        for (std::size_t changes = Below(6); changes > 0; --changes) Change(bytes);
        return bytes;
    }

private:
    std::size_t Below(std::size_t limit) { return limit == 0 ? 0 : random_() % limit; }

    Bytes Noise(std::size_t size) {
        Bytes bytes(size);
        for (uint8_t& byte : bytes) byte = static_cast<uint8_t>(Below(4) == 0 ? 0 : random_());
        return bytes;
    }

    void Change(Bytes& bytes) {
        const std::size_t place = Below(bytes.size());
        const std::size_t length = std::min(bytes.size() - place, Below(9));
        const auto begin = bytes.begin() + static_cast<std::ptrdiff_t>(place);
        const auto end = begin + static_cast<std::ptrdiff_t>(length);
        switch (Below(6)) {
        case 0: bytes.resize(place); break;
        case 1: bytes.erase(begin, end); break;
        case 2: {
            const Bytes noise = Noise(Below(9));
            bytes.insert(begin, noise.begin(), noise.end());
            break;
        }
        case 3: {  // the same again
            const Bytes part(begin, end);
            bytes.insert(begin, part.begin(), part.end());
            break;
        }
        case 4: {  // a count or a length
            constexpr uint32_t numbers[] = {0, 1, 0xFFFFFFFF, 0xFFFFFFFE, 0x7FFFFFFF, 0x80000000, 0x10000, 0x1000000};
            const uint32_t number = numbers[Below(std::size(numbers))] + static_cast<uint32_t>(Below(3)) - 1;
            for (std::size_t i = 0; i < std::min<std::size_t>(bytes.size() - place, 4); ++i) {
                bytes[place + i] = static_cast<uint8_t>(number >> (24 - 8 * i));
            }
            break;
        }
        default:
            if (!bytes.empty()) bytes[place] ^= static_cast<uint8_t>(1 << Below(8));
        }
    }

    std::mt19937 random_{1};
};

template <class Read>
void Fuzz(const std::vector<std::vector<uint8_t>>& samples, Read read) {
    using Clock = std::chrono::steady_clock;
    const char* const seconds = std::getenv("MIYAKO_FUZZ_SECONDS");
    const auto end = Clock::now() + std::chrono::milliseconds(seconds ? 1000 * std::atoi(seconds) : 100);
    Damage damage;
    int count = 0;
    for (auto begin = Clock::now(); begin < end; ++count) {
        const std::vector<uint8_t> bytes = damage.Make(samples);
        try {
            read(std::span<const uint8_t>(bytes));
        } catch (const Error&) {}
        const auto now = Clock::now();
        ASSERT_LT(now - begin, std::chrono::seconds(5)) << "input " << count << " takes too long";
        begin = now;
    }
    EXPECT_GT(count, 0);
}

}  // namespace library
