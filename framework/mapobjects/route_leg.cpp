/*
 * Cuts a route of cells into legs at its turns, and later turns a leg into the points on the
 * screen that the mover walks through. `Cut` shows its legs one by one to a visitor;
 * `GetWaypoints` starts from where the mover stands by then and chooses between a straight walk,
 * one corner, and a search through the places of the cells when something stands in them.
 */
#include "framework/mapobjects/route_leg.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "framework/map/vf_map.h"
#include "framework/map/vf_map_chip.h"
#include "framework/mapobjects/place_grid.h"
#include "library/types/geometry/dir.h"
#include "library/types/geometry/velmo_math.h"

namespace framework {

using library::At;
using library::Dir;
using library::Location;
using library::Point;
using library::PointF;
using library::VelmoMath;

namespace {

using Cells = std::vector<Location>;
using Waypoints = std::vector<PointF>;

std::optional<VfMapChip::Obstacle> GetObstacle(const VfMap& map, const Location& cell) {
    const VfMapChip* const chip = map.GetChipFromLocation(cell.Xi, cell.Yi);
    return chip ? chip->GetObstacle() : std::nullopt;
}

// Decides both where `Cut` ends a leg and how `GetWaypoints` walks it. A cell without a chip
// counts as open.
bool IsBlocked(const VfMap& map, std::span<const Location> cells) {
    return std::ranges::any_of(cells, [&](const Location& cell) {
        const VfMapChip* const chip = map.GetChipFromLocation(cell.Xi, cell.Yi);
        return chip && chip->GetFooting().HasObstacle;
    });
}

// Just inside the last cell: the middle place, unless that is blocked in the cell `end`.
void AddEntryPlaces(const VfMap& map, std::span<const Location> cells, const Location& end, Cells& places) {
    static constexpr std::array<std::array<Location, 3>, Dir::END> SIDES = {{
        {{{0, 2}, {1, 2}, {2, 2}}},
        {{{0, 0}, {0, 1}, {0, 2}}},
        {{{0, 0}, {1, 0}, {2, 0}}},
        {{{2, 0}, {2, 1}, {2, 2}}},
    }};
    // Needs two cells, which `Cut` provides by dropping stretches that end where they begin. A
    // direction below Dir::UP is raised to it, to keep the index inside the table.
    const auto& side = At(SIDES, std::max(Dir::GetDirect(cells[cells.size() - 2], cells.back(), true), Dir::UP));
    const auto obstacle = GetObstacle(map, end);
    const auto is_open = [&](const Location& place) { return !obstacle || !At(At(*obstacle, place.Yi), place.Xi); };
    if (is_open(side[1])) places.push_back(side[1]);
    else std::ranges::copy_if(side, std::back_inserter(places), is_open);
    // With all three blocked, all three are offered, so a leg has a goal in any case;
    // `GoAroundObstacles` opens them in its grid.
    if (places.empty()) places.assign(side.begin(), side.end());
}

// --- Over open cells ----------------------------------------------------------------------------------------

Waypoints GoStraight(const VfMap& map, const RouteLeg& leg, const PointF& from) {
    const PointF end = map.GetCellCenter(leg.cells.back()), goal = leg.goal;
    const PointF along = end - PointF(map.GetCellCenter(leg.cells.front()));
    const PointF across = PointF(-along.Y, along.X).Normalize();
    // The last cell's middle, moved sideways by as much as the mover is off the line, so that he
    // keeps his lane. If the leg runs along (1,0) and he is 3 off to the side, the point is `end`
    // + (0,3).
    const PointF abreast = end + across * across.Dot(from - end);
    if (!leg.IsLast()) return {abreast};
    // A positive product means that mover and goal lie on the same side of `abreast`. From 0 with
    // `abreast` at 10 and the goal at 8, going to 10 first would mean turning back.
    if ((from - abreast).Normalize().Dot((goal - abreast).Normalize()) > 0) return {goal};  // it comes first
    if ((goal - abreast).Length2() > 1) return {abreast, goal};
    return {abreast};
}

Waypoints GoRoundCorner(const VfMap& map, const RouteLeg& leg, const PointF& from) {
    const std::span cells = leg.cells;
    const PointF end = map.GetCellCenter(cells.back());
    // The last leg has its final cell twice, so the way into it is taken from the nearest cell
    // that differs. There is one, as the caller has checked that the first and last cells differ.
    const auto before =
        std::find_if(cells.rbegin(), cells.rend(), [&](const Location& c) { return c != cells.back(); });
    const PointF first_way = map.GetCellCenter(cells[1]) - map.GetCellCenter(cells[0]);
    const PointF last_way = end - PointF(map.GetCellCenter(*before));
    const PointF target = leg.IsLast() ? PointF(leg.goal) : end;
    // Where the line from the mover along the first way meets the line into the target along the
    // last. From (0,0) along (2,1) to (0,20) along (−2,1), that is (20,10).
    const PointF corner = VelmoMath::GetCrossLine(from, from + first_way, target, target - last_way);
    if (!std::isfinite(corner.X) || !std::isfinite(corner.Y)) return {target};
    return {corner, target};
}

// --- Around obstacles ---------------------------------------------------------------------------------------

// Beginning in the preferred direction, unless keeping the present one saves a turn.
Cells FindWay(PlaceGrid& grid, const Location& start, const Cells& goals, int32_t preferred, int32_t present) {
    Cells way = grid.FindWay(start, goals, preferred);
    if (preferred == present || way.size() <= 2) return way;
    Cells other = grid.FindWay(start, goals, present);
    // Fewer points mean fewer turns. The lower limit keeps a search that found nothing from
    // replacing a good way.
    return other.size() >= 2 && other.size() < way.size() ? other : way;
}

int32_t GetMainDirection(const Location& way) {
    if (std::abs(way.Yi) > std::abs(way.Xi)) return way.Yi < 0 ? Dir::UP : Dir::DOWN;
    return way.Xi < 0 ? Dir::LEFT : Dir::RIGHT;
}

// Shifts the stretch from `end` to `next` sideways, towards a point.
void Align(PointF& end, PointF& next, bool keepsColumn, const PointF& point) {
    // The direction of the other axis of cells on the screen. Both ends get the same shift, so the
    // stretch keeps its direction and length: a point 5 to the right of `end` moves a stretch that
    // keeps its column by (4,2).
    const PointF side = PointF(keepsColumn ? 2 : -2, 1).Normalize();
    const PointF shift = side * side.Dot(point - end);
    end += shift;
    next += shift;
}

Waypoints GoAroundObstacles(const VfMap& map, const RouteLeg& leg, const PointF& from, int32_t dir) {
    Location cell, place;
    map.GetGridLocation(from, cell, place);
    Cells cells(leg.cells.begin(), leg.cells.end());
    cells.push_back(cell);  // one who keeps to the very edge of a street may stand just beside the leg
    PlaceGrid grid(map, cells);

    Cells goals;
    for (const Location& goal : leg.grids) {
        goals.push_back(grid.Find(leg.cells.back(), goal));
        // The goal may be a blocked place; opened, it costs no more than free ground.
        grid.Open(goals.back());
    }
    const Location way = leg.cells.back() - leg.cells.front();
    const bool sets_out = leg.index == 0 || (way.Xi != 0 && way.Yi != 0);
    const Cells path = FindWay(grid, grid.Find(cell, place), goals, sets_out ? GetMainDirection(way) : dir, dir);
    // A single point means that the mover is already in a goal place. Only the last leg still has
    // an exact spot to reach.
    if (path.size() == 1 && leg.IsLast()) return {leg.goal};
    if (path.size() < 2) return {};

    Waypoints points;
    for (const Location& at : path) points.push_back(grid.GetCenter(at));
    Align(points[0], points[1], path[0].Xi == path[1].Xi, from);
    if (leg.IsLast()) {
        const std::size_t last = path.size() - 1;
        Align(points[last], points[last - 1], path[last].Xi == path[last - 1].Xi, leg.goal);
        // `Align` moves the end only sideways, so the exact goal is put in afterwards.
        points[last] = leg.goal;
    }
    const PointF first = points[0] - from;
    // 16 is a squared distance, so a first point nearer than 4 is dropped too. The path has at
    // least two points here, so one remains.
    if (first.Length2() < 16 || first.Dot(points[1] - from) < 0) points.erase(points.begin());  // no step backwards
    return points;
}

}  // namespace

void RouteLeg::Cut(const VfMap& map, Cells route, const Point& goal, const Visitor& visit) {
    if (route.empty()) return;
    struct Stretch {
        std::size_t first, last;  // of its cells
        Location end;             // the cell behind its corner
    };
    std::vector<Stretch> stretches;
    stretches.reserve(route.size());
    std::size_t first = 0;
    for (std::size_t i = 2; i < route.size(); ++i) {
        if (route[i] - route[i - 1] == route[i - 1] - route[i - 2]) continue;
        // Among obstacles a leg takes its corner along; in the open it ends there.
        const std::size_t last = IsBlocked(map, std::span(route).subspan(first, i + 1 - first)) ? i : i - 1;
        stretches.push_back({first, last, route[i]});
        first = last;
    }
    // A route without turns becomes one stretch from cell 0, whose end is set next.
    if (stretches.empty()) stretches.emplace_back();
    stretches.back().last = route.size();  // the last corner is chosen with the goal in view
    // Such a stretch arises when a leg among obstacles took its corner along to cell i and the
    // next turn, at i + 1, is in the open and so ends at i. It must go before the legs are
    // counted; the last stretch reaches past the route and stays.
    std::erase_if(stretches, [](const Stretch& stretch) { return stretch.first == stretch.last; });
    route.push_back(route.back());  // the last leg has the goal's cell twice

    RouteLeg leg{{}, {}, goal, 0, static_cast<int32_t>(stretches.size())};
    Location goal_cell;
    Cells places;
    for (const Stretch& stretch : stretches) {
        // Neighbouring legs share a cell. In the open, (0,0), (1,0), (2,0), (2,1), (2,2), (3,2)
        // gives one leg over cells 0 to 2 and one from 2 to the end, with the last turn inside it.
        leg.cells = std::span(route).subspan(stretch.first, stretch.last + 1 - stretch.first);
        places.clear();
        if (leg.IsLast()) map.GetGridLocation(goal, goal_cell, places.emplace_back());
        else AddEntryPlaces(map, leg.cells, stretch.end, places);
        leg.grids = places;
        // Cells and places are views of this function's own lists, and `places` is refilled for
        // the next leg, so a visitor must copy what it keeps.
        visit(leg);
        ++leg.index;
    }
}

Waypoints RouteLeg::GetWaypoints(const VfMap& map, const PointF& from, int32_t dir) const {
    if (cells.empty()) return {};
    // Comes before the tests of shape, because the search copes with straight legs and corners
    // alike. Obstacles are looked up anew here, so a leg that was cut as open may still be
    // searched.
    if (IsBlocked(map, cells)) return GoAroundObstacles(map, *this, from, dir);
    const Location way = cells.back() - cells.front();
    if (way.Xi != 0 && way.Yi != 0) return GoRoundCorner(map, *this, from);
    if (way != Location()) return GoStraight(map, *this, from);
    // The leg begins and ends in the same cell, so only an exact goal is worth a move.
    return IsLast() ? Waypoints{goal} : Waypoints();
}

}  // namespace framework
