#pragma once

#include <cstdint>

namespace game {

// For a counter that rests at 0, is set to 1 when something begins, and is back at 0 after `length` steps. True: it has
// just come back.
constexpr bool CountOnce(int32_t& counter, int32_t length) {
    if (counter == 0) return false;
    counter = (counter + 1) % length;
    return counter == 0;
}

}  // namespace game
