// A walk is cut into legs at its corners. Over open cells a leg is a straight line, on which the walker keeps to his
// side of the street; where cells have obstacles he finds his way over their 3 × 3 places.
#pragma once

#include <functional>
#include <span>
#include <vector>

#include "library/types/geometry/location.h"

namespace framework {

class VfMap;

struct RouteLeg {
    // Visits the legs of the cells from a walker to the one with the goal; none when there is no way.
    using Visitor = std::function<void(const RouteLeg& leg)>;
    static void Cut(const VfMap& map, std::vector<library::Location> route, const library::Point& goal,
                    const Visitor& visit);

    // The points to walk to, for somebody who stands at `from` and faces `dir`.
    std::vector<library::PointF> GetWaypoints(const VfMap& map, const library::PointF& from, int32_t dir) const;
    bool IsLast() const { return index + 1 == length; }

    std::span<const library::Location> cells;
    std::span<const library::Location> grids;  // the places of the last cell at which it may end
    library::Point goal;                       // of the whole walk
    int32_t index = 0, length = 0;             // among the legs
};

}  // namespace framework
