/*
 * Turns direction numbers into offsets and a pair of cells back into a direction, both by the
 * tables of Dir.
 */
#include "library/types/geometry/dir.h"

#include <algorithm>

#include "library/types/errors.h"

namespace library {

Location Dir::GetCellOffset(int32_t dir) {
    const auto& [x, y] = At(CELL_OFFSET, dir);
    return {x, y, 0};
}

Point Dir::GetIsometricOffset(int32_t dir) {
    const auto& [x, y] = At(ISOMETRIC_OFFSET, dir);
    return {x, y, 0};
}

int32_t Dir::GetDirect(int32_t xi1, int32_t yi1, int32_t xi2, int32_t yi2, bool adjacentOnly) {
    // Pulls a distant target next to the start: from (2, 5) to (2, 9) the row becomes 6, which is
    // DOWN. A target at (3, 9) becomes (3, 6), a diagonal that no direction matches, and so does
    // not count.
    if (!adjacentOnly) {
        xi2 = std::clamp(xi2, xi1 - 1, xi1 + 1);
        yi2 = std::clamp(yi2, yi1 - 1, yi1 + 1);
    }
    for (int32_t dir = 0; dir < END; ++dir) {
        if (xi1 + CELL_OFFSET[dir][0] == xi2 && yi1 + CELL_OFFSET[dir][1] == yi2) return dir;
    }
    return -1;
}

int32_t Dir::GetDirect(const Location& loc1, const Location& loc2, bool adjacentOnly) {
    return GetDirect(loc1.Xi, loc1.Yi, loc2.Xi, loc2.Yi, adjacentOnly);
}

}  // namespace library
