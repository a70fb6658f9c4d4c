// What the play screen keeps of a raid for its own use.
#pragma once

#include <cstdint>

#include "library/types/geometry/point.h"
#include "library/types/grid.h"

namespace game {

struct RaidState {
    static constexpr int32_t BAIT_FRAME = 30;  // of the onmyoji: the bait appears

    library::PointF beginCam_;          // the camera's middle when it began to glide to the raiders
    int32_t onmyojiFrame_ = 0;          // ticks since she appeared
    int32_t onmyojiFadeFrame_ = 0;      // 0: she is not leaving
    library::Grid<int32_t> raidRoute_;  // ticks for which a cell stays marked; empty: no marks
    library::PointF lastView_;          // where the camera was a tick ago
    int32_t lookWait_ = 0;              // ticks until it turns to a raider, should none come into view
};

}  // namespace game
