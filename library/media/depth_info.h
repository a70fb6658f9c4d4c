// A run of consecutive layers of a frame that is drawn at one depth, so that parts of one picture go
// behind and before the things around it.
#pragma once

#include <array>
#include <cstdint>
#include <span>

#include "library/types/geometry/rect.h"

namespace library {

struct DepthInfo {
    struct Line {
        int32_t x1 = 0, y1 = 0, x2 = 0, y2 = 0;
        constexpr bool operator==(const Line&) const = default;
    };

    int32_t depth = 0;     // already multiplied by the scale
    int32_t x = 0, y = 0;  // where the depth is taken, from the origin of the set
    int32_t scale = 1;
    int32_t start = 0, length = 0;  // layers
    bool isDefaultDepth = false;    // it has no depth of its own
    Rect bound;                     // of what is drawn, one pixel wider and higher
    std::array<Line, 2> depthLines{};
    int32_t depthLineCount = 0;

    int32_t GetLast() const { return start + length - 1; }
    Rect GetBoundingRect(int32_t dx, int32_t dy) const {
        return {bound.X + dx, bound.Y + dy, bound.Width, bound.Height};
    }
};

}  // namespace library
