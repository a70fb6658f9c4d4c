// The 3 × 3 places of some cells as one grid, to find a way through. An obstacle is dear but no wall, so that nobody is
// shut in.
#pragma once

#include <span>
#include <vector>

#include "library/types/geometry/location.h"
#include "library/types/geometry/pass_finder.h"

namespace framework {

class VfMap;

class PlaceGrid {
public:
    static constexpr int32_t PLACES = 3;  // in a row or column of a cell

    PlaceGrid(const VfMap& map, std::span<const library::Location> cells);

    // Where the grid has a place of a cell, and the place's middle on the screen.
    library::Location Find(const library::Location& cell, const library::Location& place = {}) const {
        return (cell - corner_) * PLACES + place;
    }
    library::PointF GetCenter(const library::Location& at) const;

    void Open(const library::Location& at);  // whatever stands there

    // From a place to the nearest goal (a Rect, or a list of places): the start, each corner and the end.
    template <class Goals>
    std::vector<library::Location> FindWay(const library::Location& start, const Goals& goals, int32_t priorityDir) {
        return KeepCorners(finder_.Search(start, goals, priorityDir));
    }

private:
    static std::vector<library::Location> KeepCorners(const library::PassFinder::Route& path);

    const VfMap& map_;
    library::Location corner_;  // the cell with the grid's first place
    library::PassFinder finder_;
};

}  // namespace framework
