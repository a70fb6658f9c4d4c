// An upright strip of a mover's picture with a depth of its own, so that a wall can hide a part of it.
#pragma once

#include "library/types/geometry/rect.h"

namespace framework {

struct RenderPartition {
    RenderPartition(float depth, float left, float top, float right, float bottom)
        : Depth(depth), Clip(left, top, right - left, bottom - top) {}

    float Depth;
    library::RectF Clip;  // pixels of the world
};

}  // namespace framework
