// The way through the 3 × 3 places of a route's cells.
#include "framework/map/vf_map.h"
#include "framework/mapobjects/place_grid.h"
#include "framework/mapobjects/route_map.h"

namespace framework {

using library::Location;
using library::PointF;

namespace {

// Nobody stands quite in the middle of a place. The first leg's end is moved aside, so that it runs along the grid.
PointF Straighten(const VfMap& map, const PointF& from, const PointF& to) {
    const auto column = [&](const PointF& point) {
        Location cell, place;
        map.GetGridLocation(point, cell, place);
        return cell.Xi * PlaceGrid::PLACES + place.Xi;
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
    if (route.size() < 2) return points;

    PlaceGrid grid(map_, route);
    const Location end = grid.Find(goal);
    const library::Rect ends(end.Xi, end.Yi, PlaceGrid::PLACES, PlaceGrid::PLACES);
    const std::vector<Location> way = grid.FindWay(grid.Find(cell, place), ends, priorityDir);
    for (std::size_t i = 1; i < way.size(); ++i) points.push_back(grid.GetCenter(way[i]));
    if (points.size() >= 2) points[1] = Straighten(map_, points[0], points[1]);
    return points;
}

}  // namespace framework
