// How the command at the cursor is shown, and what it has just built.
#pragma once

#include <cstdint>

#include "library/types/geometry/location.h"

namespace game {

struct BuildDisplay {
    int32_t constructBlinkWait_ = 0;  // frames into the blinking of what hangs at the cursor
    int32_t moodCircleFrame_ = 0;     // since the circle around a garden began to close in
    library::Location buildEffectCell_;
    int32_t buildEffectWait_ = 0;  // ticks for which that cell shows only what was built
};

}  // namespace game
