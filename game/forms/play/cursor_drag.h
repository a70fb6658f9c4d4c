// The finger that drags the cursor, or the view past it.
#pragma once

#include <cstdint>

#include "library/types/geometry/point.h"

namespace game {

struct CursorDrag {
    bool touchBuildDrag_ = false;
    int32_t touchBuildDragFrame_ = 0;  // frames for which it has been dragged
    // The world's cursor, while it rests where the drag ended.
    library::Point touchBuildDragEnd_ = library::Point::Null;
    library::Point buildDragOffset_;  // from the finger to the building
    bool forceTouch_ = false;         // it slid off a button and moves the view
    int32_t touchDisableWait_ = 0;    // frames for which a new touch is ignored
};

}  // namespace game
