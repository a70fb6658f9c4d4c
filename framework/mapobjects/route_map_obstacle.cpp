// The way through the 3 × 3 places of a route's cells.
#include <algorithm>

#include "framework/map/vf_map.h"
#include "framework/mapobjects/route_map.h"
#include "library/types/geometry/pass_finder.h"

namespace framework {

using library::Location;
using library::PassFinder;
using library::PointF;

namespace {

constexpr int32_t PLACES = 3;
constexpr int32_t OFF_ROUTE = -1, FREE = 1, BLOCKED = 100;

// From the place that `corner` names as cell (0, 0).
PassFinder::Grid MakePlaceGrid(const VfMap& map, const RouteMap::Route& route, const Location& corner) {
    const int32_t columns = std::ranges::max(route, {}, &Location::Xi).Xi - corner.Xi + 1;
    const int32_t rows = std::ranges::max(route, {}, &Location::Yi).Yi - corner.Yi + 1;
    PassFinder::Grid grid(rows * PLACES, std::vector<int32_t>(columns * PLACES, OFF_ROUTE));
    for (const Location& cell : route) {
        const auto obstacle = library::Deref(map.GetMapchip(cell.Xi, cell.Yi)).GetObstacle();
        const Location first = (cell - corner) * PLACES;
        for (int32_t y = 0; y < PLACES; ++y) {
            for (int32_t x = 0; x < PLACES; ++x) {
                grid[first.Yi + y][first.Xi + x] = obstacle && (*obstacle)[y][x] ? BLOCKED : FREE;
            }
        }
    }
    return grid;
}

// Nobody stands quite in the middle of a place. The first leg's end is moved aside, so that it runs along the grid.
PointF Straighten(const VfMap& map, const PointF& from, const PointF& to) {
    const auto column = [&](const PointF& point) {
        Location cell, place;
        map.GetGridLocation(point, cell, place);
        return cell.Xi * PLACES + place.Xi;
    };
    const PointF aside = PointF(column(from) == column(to) ? 1.0f : -1.0f, 2).Normalize();
    return to - aside * aside.Dot(to - from);
}

}  // namespace

std::vector<PointF> RouteMap::GetObstacleRoute(MapObject* obj, float x, float y, const Location& goal,
                                               int32_t priorityDir) {
    std::vector<PointF> points = {{x, y}};
    Location cell, place;
    map_.GetGridLocation(points[0], cell, place);
    const Route route = GetRoute(obj, cell.Xi, cell.Yi, goal.Xi, goal.Yi, priorityDir);
    if (route.empty()) return points;

    const Location corner(std::ranges::min(route, {}, &Location::Xi).Xi, std::ranges::min(route, {}, &Location::Yi).Yi);
    const Location end = (goal - corner) * PLACES;
    PassFinder finder;
    finder.Init(MakePlaceGrid(map_, route, corner));
    const PassFinder::Route path =
        finder.Search((cell - corner) * PLACES + place, library::Rect(end.Xi, end.Yi, PLACES, PLACES), priorityDir);

    for (std::size_t i = 1; i < path.size(); ++i) {
        const Location& step = path[i];
        if (i + 1 < path.size() && step - path[i - 1] == path[i + 1] - step) continue;
        points.push_back(map_.GetGridCenter(corner + step / PLACES, {step.Xi % PLACES, step.Yi % PLACES}));
    }
    if (points.size() >= 2) points[1] = Straighten(map_, points[0], points[1]);
    return points;
}

}  // namespace framework
