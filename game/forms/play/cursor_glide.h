// How the cursor glides to what the game wants to show: to a walker, or else to a cell.
#pragma once

#include <cstdint>

#include "framework/world/live_ref.h"
#include "library/types/geometry/point.h"

namespace game {

class Human;
class MapChip;

struct CursorGlide {
    framework::LiveRef<Human> catchHuman_;
    MapChip* catchMapChip_ = nullptr;
    framework::LiveRef<Human> arrivedHuman_;  // a newcomer, who is shown for longer
    library::Point catchStartCursor_;
    int32_t catchFrame_ = 0;                 // frames since it left there
    bool isBuildTrack_ = false;              // it glides within the present state
    framework::LiveRef<Human> cursorHuman_;  // whom the camera has just begun to follow
    int32_t cursorHumanFrame_ = 0;           // ticks since then
};

}  // namespace game
