// The four directions of the grid, clockwise on the screen.
#pragma once

#include "library/types/geometry/location.h"

namespace library {

class Dir {
public:
    Dir() = delete;

    static constexpr int32_t UP = 0;
    static constexpr int32_t RIGHT = 1;
    static constexpr int32_t DOWN = 2;
    static constexpr int32_t LEFT = 3;
    static constexpr int32_t END = 4;

    using Table = std::array<std::array<int32_t, 2>, END>;
    static constexpr Table VECTOR = {{{0, -1}, {1, 0}, {0, 1}, {-1, 0}}};              // on the screen
    static constexpr Table CELL_OFFSET = {{{0, -1}, {1, 0}, {0, 1}, {-1, 0}}};         // of one step, in cells
    static constexpr Table ISOMETRIC_OFFSET = {{{2, -1}, {2, 1}, {-2, 1}, {-2, -1}}};  // of one step, on the screen

    // Throw a RangeError for a number that is no direction.
    static Location GetCellOffset(int32_t dir);
    static Point GetIsometricOffset(int32_t dir);

    // The direction from the first cell to the second; −1 unless they share a column or a row. With
    // `adjacentOnly` they must also be neighbours.
    static int32_t GetDirect(int32_t xi1, int32_t yi1, int32_t xi2, int32_t yi2, bool adjacentOnly);
    static int32_t GetDirect(const Location& loc1, const Location& loc2, bool adjacentOnly);
};

}  // namespace library
