#pragma once

#include <cstdint>

namespace library {
class Task;
}

namespace game {

// Not those of the model, which a later version may change.
constexpr int32_t MOST_SEATS = 100, LAST_SEAT_GROUP = 1;

// Saves hold a walker's tasks as bare numbers. False: this one could not run with its own.
bool HasSoundArguments(const library::Task& task);

}  // namespace game
