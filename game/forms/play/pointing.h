// Whom and what the player points at while the town runs: with the cursor, or with a finger.
#pragma once

#include <cstdint>

#include "framework/world/live_ref.h"
#include "library/types/geometry/point.h"

namespace game {

class Human;
class MapChip;

struct Pointing {
    framework::LiveRef<Human> focus_;  // under the cursor
    framework::LiveRef<Human> onTouchHuman_;
    MapChip* onTouchChip_ = nullptr;  // null: no finger has chosen a place since the cursor moved
    int64_t onTouchTime_ = 0;         // milliseconds
    bool drawSelectFrame_ = false;
    library::PointF selectTouchCamera_;  // the frame goes when the camera leaves this position
    int32_t cursorHideWait_ = 0;         // ticks for which the cursor of the keys is still shown
};

}  // namespace game
