// The ways that a model can face. A table holds it in one cell.
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace framework {

struct ChipRotation {
    std::array<int32_t, 4> Frames{-1, -1, -1, -1};  // the first frame for each direction; −1: it cannot face there
    int32_t Priority = -1;                          // the direction in which the model's size is given; −1: not said

    // Directions; −1: none. `usualFrame` is the one with which the model is built.
    int32_t GetRotation(int32_t frame) const;
    int32_t GetBase(int32_t usualFrame) const;
    bool IsTurned(int32_t frame, int32_t usualFrame) const { return GetRotation(frame) % 2 != GetBase(usualFrame) % 2; }

    std::string Pack() const;
    void UnPack(std::string_view text);

    bool operator==(const ChipRotation&) const = default;
};

}  // namespace framework
