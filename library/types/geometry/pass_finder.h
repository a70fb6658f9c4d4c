// Finds the cheapest way through a grid, in steps to the four sides. A turn costs one step more, so that
// people walk straight where they can.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "library/types/geometry/location.h"
#include "library/types/geometry/rect.h"
#include "library/types/grid.h"

namespace library {

class PassFinder {
public:
    static constexpr int32_t ONE_STEP_COST = 10;

    Grid<int32_t> graph_;  // [y][x]: what it costs to enter a cell; nobody enters one below 0
    void Init(Grid<int32_t> map) { graph_ = std::move(map); }

    // All cells from the start to the nearest goal, both included; none when there is no way. The first step
    // prefers `priorityDir` (a Dir, or −1). `routeCost` gets the sum of what each cell of the way costs to
    // reach, in steps, or −1. Start and goals must lie inside the grid.
    using Route = std::vector<Location>;
    Route Search(int32_t xi1, int32_t yi1, int32_t xi2, int32_t yi2, int32_t priorityDir,
                 int32_t* routeCost = nullptr) {
        return Search({xi1, yi1}, Rect(xi2, yi2, 1, 1), priorityDir, routeCost);
    }
    Route Search(int32_t xi, int32_t yi, const Rect& goal, int32_t priorityDir, int32_t* routeCost = nullptr) {
        return Search({xi, yi}, goal, priorityDir, routeCost);
    }
    Route Search(const Location& start, const Location& goal, int32_t priorityDir, int32_t* routeCost = nullptr) {
        return Search(start, Rect(goal.Xi, goal.Yi, 1, 1), priorityDir, routeCost);
    }
    Route Search(const Location& start, const Rect& goal, int32_t priorityDir, int32_t* routeCost = nullptr) {
        return Search(start, std::span(&goal, 1), priorityDir, routeCost);
    }
    Route Search(const Location& start, const std::vector<Location>& goals, int32_t priorityDir,
                 int32_t* routeCost = nullptr);

private:
    Route Search(const Location& start, std::span<const Rect> goals, int32_t priorityDir, int32_t* routeCost);
};

}  // namespace library
