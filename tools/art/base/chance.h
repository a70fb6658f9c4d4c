// Chance that repeats: the same place always gives the same number, so every picture is drawn the
// same way each time.
#pragma once
#include <cstdint>

namespace art {

constexpr uint32_t Scatter(int x, int y = 0, int seed = 0) {
    uint32_t h = uint32_t(x) * 0x9E3779B1u ^ uint32_t(y) * 0x85EBCA77u ^ uint32_t(seed + 1) * 0xC2B2AE3Du;
    h ^= h >> 15, h *= 0x2C1B3C6Du, h ^= h >> 12, h *= 0x297A2D39u, h ^= h >> 15;
    return h;
}

class Dice {
public:
    explicit constexpr Dice(int seed) : seed_(seed) {}
    constexpr int Roll(int sides) { return int(Scatter(seed_, ++count_, 31) % uint32_t(sides)); }
    constexpr bool OneIn(int sides) { return Roll(sides) == 0; }
    constexpr double Between(double low, double high) { return low + (high - low) * Roll(1000) / 999.0; }
    template <class T, std::size_t N>
    constexpr const T& Pick(const T (&from)[N]) {
        return from[Roll(int(N))];
    }

private:
    int seed_, count_ = 0;
};

// Remainder and quotient that do not change their ways below zero: patterns run on across the origin.
constexpr int Wrap(int a, int n) { return (a % n + n) % n; }
constexpr int FloorDiv(int a, int n) { return (a - Wrap(a, n)) / n; }

}  // namespace art
