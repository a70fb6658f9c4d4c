// How the command at the cursor is shown, and what it has just built.
#pragma once

#include <cstdint>

#include "library/types/geometry/location.h"

namespace game {

struct BuildDisplay {
    int32_t constructBlinkWait_ = 0;  // frames into the blinking of what hangs at the cursor
    int32_t moodCircleFrame_ = 0;     // since the circle around a garden began to close in
    library::Location buildEffectCell_;
    int32_t buildEffectWait_ = 0;                            // ticks for which that cell shows only what was built
    library::Location builtCell_ = library::Location::Null;  // of the last building, until the cursor leaves it
    // Where the cursor stayed when a click elsewhere was refused. What it holds is put away until the next press.
    library::Location refusedCell_ = library::Location::Null;

    bool IsPutAway(const library::Location& cursor) const { return cursor == builtCell_ || cursor == refusedCell_; }
};

}  // namespace game
