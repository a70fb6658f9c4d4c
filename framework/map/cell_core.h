// The inner part of a cell, where no rounding leads to a neighbour: a rhombus, `slope` times as wide as high.
#pragma once

#include <cmath>

#include "library/types/geometry/point.h"

namespace framework {

struct CellCore {
    float x = 0, y = 0, slope = 1;
    float reach = 0;  // from the middle to either side, in pixels

    bool Contains(const library::PointF& place) const {
        return std::abs(place.X - x) + slope * std::abs(place.Y - y) < reach;
    }
};

}  // namespace framework
