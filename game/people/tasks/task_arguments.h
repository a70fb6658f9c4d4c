#pragma once

#include <cstdint>

namespace library {
class Task;
}

namespace game {

// Limits for the numbers of seats in a save. The models' own would refuse saves from before a model was changed.
constexpr int32_t MOST_SEATS = 100, LAST_SEAT_GROUP = 1;

// Whether a task from a save has the arguments of its kind, with values that it can run with.
bool HasValidArguments(const library::Task& task);

}  // namespace game
