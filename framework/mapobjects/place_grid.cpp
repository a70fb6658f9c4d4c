/*
 * Lays the places of some cells out as a table of costs for the path finder, and thins the path
 * found to its corners. The table spans the rectangle around the cells; goals are opened after
 * construction and before the search.
 */
#include "framework/mapobjects/place_grid.h"

#include <algorithm>

#include "framework/map/vf_map.h"
#include "framework/map/vf_map_chip.h"

namespace framework {

using library::Location;
using library::PointF;

namespace {

constexpr int32_t OUTSIDE = -1, FREE = 1, BLOCKED = 100;  // what a place costs

}  // namespace

PlaceGrid::PlaceGrid(const VfMap& map, std::span<const Location> cells) : map_(map) {
    // There must be at least one cell, as minmax has no answer for an empty range.
    const auto [left, right] = std::ranges::minmax(cells, {}, &Location::Xi);
    const auto [top, bottom] = std::ranges::minmax(cells, {}, &Location::Yi);
    corner_ = {left.Xi, top.Yi};
    // Rows come before columns. Cells (4,7), (5,7) and (5,8) give 6 × 6 places, and those of the
    // missing cell (4,8) stay OUTSIDE.
    finder_.Init({(bottom.Yi - top.Yi + 1) * PLACES, (right.Xi - left.Xi + 1) * PLACES, OUTSIDE});
    for (const Location& cell : cells) {
        const VfMapChip* const chip = map.GetChipFromLocation(cell.Xi, cell.Yi);
        const auto obstacle = chip ? chip->GetObstacle() : std::nullopt;
        const Location first = Find(cell);
        for (int32_t y = 0; y < PLACES; ++y) {
            for (int32_t x = 0; x < PLACES; ++x) {
                finder_.graph_[first.Yi + y][first.Xi + x] = obstacle && (*obstacle)[y][x] ? BLOCKED : FREE;
            }
        }
    }
}

PointF PlaceGrid::GetCenter(const Location& at) const {
    // Place (5,4) lies in the cell at `corner_` + (1,1), there at (2,1).
    return map_.GetGridCenter(corner_ + at / PLACES, {at.Xi % PLACES, at.Yi % PLACES});
}

void PlaceGrid::Open(const Location& at) { finder_.graph_[at.Yi][at.Xi] = FREE; }

std::vector<Location> PlaceGrid::KeepCorners(const library::PassFinder::Route& path) {
    std::vector<Location> corners;
    corners.reserve(path.size());
    for (std::size_t i = 0; i < path.size(); ++i) {
        const bool is_end = i == 0 || i + 1 == path.size();
        // Equal steps before and after mean no turn: (0,0), (1,0), (2,0), (2,1) loses only (1,0).
        // `is_end` is tested first, so neither neighbour is read past the path.
        if (is_end || path[i] - path[i - 1] != path[i + 1] - path[i]) corners.push_back(path[i]);
    }
    return corners;
}

}  // namespace framework
