// Grids: JTool::MakeArray<std::vector<std::vector<bool>>>({height, width}) holds false everywhere.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <type_traits>

#include "library/types/errors.h"

namespace library {

class JTool {
public:
    JTool() = delete;

    // One count for each level from the outside; levels without one stay empty.
    template <class Grid>
    static Grid MakeArray(std::span<const int32_t> counts) {
        Grid grid;
        // Ends the recursion where the counts run out: {3} for a grid of two levels gives three
        // empty rows.
        if (counts.empty()) return grid;
        if (counts[0] < 0) ThrowOutOfRange(counts[0], 0);
        grid.resize(static_cast<std::size_t>(counts[0]));
        // A level goes deeper when its elements can be resized. std::string can be too, but counts
        // as a value and not as a further level.
        if constexpr (requires(typename Grid::value_type row) { row.resize(0); } &&
                      !std::is_same_v<typename Grid::value_type, std::string>) {
            // {2, 3} makes two rows here and hands {3} to each of them.
            for (auto& row : grid) row = MakeArray<typename Grid::value_type>(counts.subspan(1));
        } else if (counts.size() > 1) {
            throw CastError("more counts than levels");
        }
        return grid;
    }
    template <class Grid>
    static Grid MakeArray(std::initializer_list<int32_t> counts) {
        return MakeArray<Grid>(std::span(counts.begin(), counts.size()));
    }
};

}  // namespace library
