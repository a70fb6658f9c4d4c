// What the player does to a play while its clock stands.
#pragma once

#include <cstdint>

namespace game {

// Check values that change with what he does, and with nothing else while the clock stands.
struct Deeds {
    static Deeds Measure();

    bool operator==(const Deeds&) const = default;

    int64_t dear = 0;  // of what he would miss: all that he builds, moves, buys, orders, names or decides
    int64_t all = 0;   // also of his settings, of what he has read, and the like
};

}  // namespace game
