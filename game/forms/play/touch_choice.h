// A touch has hit several things, and balloons ask which the player means.
#pragma once

#include <cstdint>
#include <variant>
#include <vector>

#include "framework/world/live_ref.h"
#include "library/types/geometry/point.h"

namespace game {

class Human;
class MapChip;

struct TouchChoice {
    using Target = std::variant<MapChip*, framework::LiveRef<Human>>;
    static constexpr int64_t SHOWN = 3000;  // milliseconds since the touch

    bool touchChoiceOn_ = false;
    std::vector<Target> touchChoiceTargets_;  // from left to right
    int32_t touchChoiceFrame_ = 0;            // frames for which the balloons have been shown
    library::Point touchChoicePoint_;         // on the screen
};

}  // namespace game
