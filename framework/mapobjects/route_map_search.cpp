// The cheapest route to the nearest of some goals: best first, by the cost so far and ten for each cell that is left.
#include <algorithm>
#include <cstdlib>

#include "framework/map/vf_map.h"
#include "framework/mapobjects/map_object.h"
#include "framework/mapobjects/route_map.h"
#include "framework/mapobjects/route_queue.h"
#include "framework/mapobjects/start_places.h"
#include "framework/mapobjects/vf_building.h"
#include "framework/ui/debug.h"
#include "framework/world/world_component.h"
#include "library/io/config.h"
#include "library/io/log.h"

namespace framework {

using library::Deref;
using library::Dir;
using library::Grid;
using library::Location;
using library::PointF;
using library::Rect;
using std::to_string;

namespace {

// From leads from each cell back to the one before it and is null at the start, so the cells come
// out goal first and have to be turned round. A null goal gives an empty route.
RouteMap::Route ReadRoute(const RouteNode* goal) {
    RouteMap::Route route;
    // Dist is a signed 16-bit count, so a way of 40000 steps is stored as −25536; read unsigned,
    // it is 40000 again. One more is reserved for the start, which is a cell but no step.
    if (goal) route.reserve(static_cast<uint16_t>(goal->Dist) + 1);
    for (const RouteNode* node = goal; node; node = node->From) route.emplace_back(node->Xi, node->Yi);
    std::ranges::reverse(route);
    return route;
}

// A Search holds just a span of these cells, so the caller has to keep the vector alive until the
// search is over.
std::vector<Rect> ToCells(const std::vector<Location>& goals) {
    std::vector<Rect> cells;
    for (const Location& goal : goals) cells.emplace_back(goal.Xi, goal.Yi, 1, 1);
    return cells;
}

// The span points at the caller's own rectangle, which must outlive the search. A rectangle
// without width or height becomes no goal at all: the search then runs until its queue is empty
// and ends with null.
std::span<const Rect> ToSpan(const Rect& goal) { return {&goal, goal.Width > 0 && goal.Height > 0 ? 1u : 0u}; }

}  // namespace

// One object serves one search, but nodes, queue and cached steps belong to the RouteMap and are
// used again by the next. Two searches of one RouteMap must therefore not overlap, nor may a
// CheckRouteMethod start another on it.
class RouteMap::Search {
public:
    Search(RouteMap& routes, const MapObject* obj, const Location& start, std::span<const Rect> goals,
           int32_t priorityDir)
        : routes_(routes), start_(start), goals_(goals), group_(GetGroup(obj)), priorityDir_(priorityDir) {}

    const RouteNode* Run();
    Route FindRoute();

private:
    static constexpr int32_t CROWD_FACTOR = 2;    // onto somebody who stands still in the start or goal building
    static constexpr int32_t THROUGH_FACTOR = 5;  // from one building straight into another
    static constexpr int16_t END_BUILDINGS = RouteNode::FLAG_GOAL_GROUP | RouteNode::FLAG_START_GROUP;
    static constexpr int32_t WALL = VfMapChip::BLOCKED_COST;
    // Among Steps, in place of a cost.
    static constexpr int16_t UNKNOWN = -1, OFF_MAP = -2, DEPENDS = -3;

    void CheckStart() const;
    bool HasOneExit() const;
    KnownRoutes::Key MakeKey(int32_t dir) const;
    RouteNode& Mark(int32_t xi, int32_t yi, int16_t flags);
    void MarkEnds();
    void MarkBuilding(const VfBuilding& building, int16_t flags);
    bool IsInEndBuilding(const Location& cell) const;
    const MapObject* FindStanding(const Location& cell) const;
    bool IsCrowded(int32_t index, int32_t dir) const;
    const RouteNode* FindGoal(bool throughWalls);
    const RouteNode* Explore(bool throughWalls);
    bool IsCorrected(int32_t index) const;
    Steps FindSteps(const RouteNode& node, bool isUsual) const;
    int32_t GetStepCost(const RouteNode& from, int32_t dir, const RouteNode& to);
    void MeasureRest();
    int32_t GetRest(const RouteNode& node) const;

    RouteMap& routes_;
    const Location start_;
    const std::span<const Rect> goals_;
    const RouteGroup group_;
    const int32_t priorityDir_;
    // Each question about a crowd is noted with its answer, also when the answer is no. A stored
    // route is kept together with them, because it holds only as long as they come out the same.
    std::vector<KnownRoutes::Step> asked_;  // into the buildings at its ends
};

// A start outside the map has to be thrown out before anything else, since it is turned into an
// index of the nodes and chips later.
void RouteMap::Search::CheckStart() const {
    const VfMap& map = routes_.map_;
    if (map.CheckDataRange(start_.Xi, start_.Yi)) return;
    throw library::RangeError("開始地点が範囲外:" + to_string(start_.Xi) + "," + to_string(start_.Yi) + " / " +
                              to_string(map.Width()) + "," + to_string(map.Height()));
}

// The full search, walls included. The goal it returns is one of the map's own nodes, and From
// leads on through the others; the next search clears them, so a caller must copy what he wants to
// keep.
const RouteNode* RouteMap::Search::Run() {
    CheckStart();
    routes_.FitToMap();
    const RouteNode* const goal = FindGoal(true);

    // Nothing that still waits can lead to a cheaper goal.
    routes_.routeQueue_->ForEachPushed(
        [](RouteNode& node) { node.Flag = (node.Flag & ~RouteNode::FLAG_QUEUE) | RouteNode::FLAG_FIX; });
    if (Debug::Route && library::Config::PRINT) routes_.LogSearch(start_.Xi, start_.Yi, goal);
    return goal;
}

RouteMap::Route RouteMap::Search::FindRoute() {
    const auto is_here = [this](const Rect& goal) { return goal.Contains(start_.Xi, start_.Yi); };
    if (std::ranges::any_of(goals_, is_here)) return {start_};  // the next place in a line is often that near
    // The key of a known route has room for one goal and says nothing of a CheckRouteMethod or of
    // corrections, so with these a stored route could be wrong. Such searches go the long way and
    // store nothing.
    if (goals_.size() != 1 || routes_.CheckRouteMethod || routes_.HasCorrections() || Debug::Route) {
        return ReadRoute(Run());
    }
    CheckStart();
    routes_.FitToMap();
    // Who has one way out takes the same route whichever way he looks, unless that is as dear as a wall.
    const bool has_one_exit = HasOneExit();
    // The shared key has −1 in place of the direction, so that all who start from a cell with one
    // exit find the same entry. The own key is tried after it, as dear routes from such a cell are
    // stored there.
    const KnownRoutes::Key own = MakeKey(priorityDir_), shared = MakeKey(-1);
    const auto is_crowded = [this](int32_t index, int32_t dir) { return IsCrowded(index, dir); };
    std::optional<Route> known;
    if (has_one_exit) known = routes_.known_.Find(shared, is_crowded);
    if (!known) known = routes_.known_.Find(own, is_crowded);
    if (known) return *std::move(known);
    // Nearly all routes are cheaper than a single wall, and found sooner without a look at one.
    const RouteNode* goal = FindGoal(false);
    // The first search leaves out usual steps of WALL or more, each of which would cost over WALL
    // * ONE_STEP_COST. A goal below that sum can't be beaten by a way through one of them; at or
    // above it, or without a goal, all is searched again with walls.
    const bool is_dear = !goal || goal->Cost >= WALL * ONE_STEP_COST;
    if (is_dear) goal = FindGoal(true);
    Route route = ReadRoute(goal);
    // A dear route may leave through a wall instead of the one exit, and then the direction counts
    // again, so it goes under the own key. FindGoal empties asked_ at its start, so only the
    // questions of the last search are stored.
    routes_.known_.Add(has_one_exit && !is_dear ? shared : own, asked_, route);
    return route;
}

bool RouteMap::Search::HasOneExit() const {
    const VfMapChip& chip = Deref(routes_.map_.GetMapchip(start_.Xi, start_.Yi));
    return std::ranges::count_if(chip.Neighbor, &VfMapChip::RouteCost::OK) == 1;
}

KnownRoutes::Key RouteMap::Search::MakeKey(int32_t dir) const {
    const VfMapChip& chip = Deref(routes_.map_.GetMapchip(start_.Xi, start_.Yi));
    const Rect& goal = goals_[0];
    KnownRoutes::Key key = {start_.Xi, start_.Yi, goal.X, goal.Y, goal.Width, goal.Height, dir, group_.ToInt()};
    const auto cost = [](const VfMapChip::RouteCost& link) { return link.OK ? link.Cost : -1; };
    // The last places of the key, one for each direction, hold the costs out of the start cell,
    // with −1 for a closed link. If one of them changes, the key no longer matches and the route
    // is searched anew.
    std::ranges::transform(chip.Neighbor, key.end() - Dir::END, cost);  // a mover may open his own cell
    return key;
}

// --- The buildings at its ends ------------------------------------------------------------------------------

RouteNode& RouteMap::Search::Mark(int32_t xi, int32_t yi, int16_t flags) {
    RouteNode& node = routes_.nodes_[routes_.IndexOf(xi, yi)];
    node.Flag |= flags;
    // A cell may be noted more than once, for example as a goal and again as part of its building.
    // The start is noted too, although it gets no flag.
    routes_.marked_.push_back(&node);
    return node;
}

void RouteMap::Search::MarkEnds() {
    const VfMap& map = routes_.map_;
    // The goals come first, because MarkBuilding looks at FLAG_GOAL to keep them out of the goal
    // group.
    for (const Rect& goal : goals_) {
        for (int32_t y = goal.Y; y < goal.Bottom(); ++y) {
            for (int32_t x = goal.X; x < goal.Right(); ++x) Mark(x, y, RouteNode::FLAG_GOAL);
        }
    }
    const VfBuilding* last = nullptr;
    for (const Rect& goal : goals_) {
        map.ForEachCell(goal, [&](const VfMapChip& chip) {
            // Neighbouring chips mostly share a building, and this spares marking it for each. If
            // one turns up again later it is merely marked twice, which changes nothing, as the
            // flags are only added.
            if (!chip.Building() || chip.Building() == last) return;
            last = chip.Building();
            const bool priority = Deref(Deref(last->Core()).Structure()).InPriority;
            MarkBuilding(*last, RouteNode::FLAG_GOAL_GROUP | (priority ? RouteNode::FLAG_PRIORITY : 0));
        });
    }
    if (const VfBuilding* const start = map.GetBuildingFromLocation(start_.Xi, start_.Yi)) {
        MarkBuilding(*start, RouteNode::FLAG_START_GROUP);
    }
}

void RouteMap::Search::MarkBuilding(const VfBuilding& building, int16_t flags) {
    routes_.map_.ForEachCell(building.GetFootprint(), [&](const VfMapChip& part) {
        RouteNode& node = Mark(part.Xi(), part.Yi(), flags);
        // A goal is no longer something to pass through, so it doesn't count as part of its
        // building's group. In the start's building it still gets FLAG_START_GROUP and with it
        // remains among END_BUILDINGS.
        if (node.IsGoal()) node.Flag &= ~RouteNode::FLAG_GOAL_GROUP;
    });
}

// Whether MarkEnds marks the cell as END_BUILDINGS, also before it has run.
bool RouteMap::Search::IsInEndBuilding(const Location& cell) const {
    // This works from footprints and not from flags, since the known routes ask about crowds
    // before the nodes are marked for this search. It has to agree with MarkEnds and MarkBuilding;
    // whoever changes one must change the other.
    const VfBuilding* const building = routes_.map_.GetBuildingFromLocation(cell.Xi, cell.Yi);
    if (!building) return false;
    const Rect area = building->GetFootprint();
    if (area.Contains(start_.Xi, start_.Yi)) return true;
    const auto is_inside = [&](const Rect& goal) { return goal.Contains(cell.Xi, cell.Yi); };
    const auto meets = [&](const Rect& goal) {
        // Right and Bottom lie just outside. A footprint over columns 4 and 5 has Right 6, so a
        // goal that begins at column 6 only touches it and doesn't meet it.
        return goal.X < area.Right() && area.X < goal.Right() && goal.Y < area.Bottom() && area.Y < goal.Bottom();
    };
    return std::ranges::any_of(goals_, meets) && std::ranges::none_of(goals_, is_inside);
}

// Who stands still there, in a building at either end; the first of them in the world's order.
const MapObject* RouteMap::Search::FindStanding(const Location& cell) const {
    const MapObject* first = nullptr;
    const MapObject* mover = routes_.map_.Places->GetFirst(StartPlaces::Find(cell));
    for (; mover; mover = mover->StartLink().next) {
        // The list is that of the start places, so whoever is in it may be elsewhere by now; his
        // present cell is compared as well. Whoever has moved since his last position doesn't
        // stand.
        const bool stands = mover->Position == mover->LastPosition && mover->GetLocation() == cell;
        if (!stands || !mover->Visible() || !mover->IsInWorld()) continue;
        if (!first || mover->WorldOrder() < first->WorldOrder()) first = mover;
    }
    return first && IsInEndBuilding(cell) ? first : nullptr;
}

// A cell beside several of them minds only the first.
bool RouteMap::Search::IsCrowded(int32_t index, int32_t dir) const {
    // Cells are numbered row by row: with a width of 10, index 23 is column 3 of row 2.
    const Location from(index % routes_.width_, index / routes_.width_);
    const MapObject* const standing = FindStanding(from + Dir::GetCellOffset(dir));
    if (!standing) return false;
    for (int32_t side = 0; side < Dir::END; ++side) {
        const MapObject* const other = side == dir ? nullptr : FindStanding(from + Dir::GetCellOffset(side));
        // With somebody of order 5 above and somebody of order 8 to the right, the step up is
        // crowded and the step to the right is not.
        if (other && other->WorldOrder() < standing->WorldOrder()) return false;
    }
    return true;
}

// --- The search itself --------------------------------------------------------------------------------------

const RouteNode* RouteMap::Search::FindGoal(bool throughWalls) {
    // The old questions and flags must be gone before the ends are marked, and the ends must be
    // marked before the first step is priced.
    asked_.clear();
    routes_.ClearNodes();
    MarkEnds();
    // The usual steps depend on the mover's group, so they outlive a search only while the group
    // stays the same.
    if (std::exchange(routes_.stepsGroup_, group_) != group_) routes_.steps_.clear();
    // After a clear this fills all cells with UNKNOWN, otherwise just those that are new. Only the
    // first of the four numbers is set to it, and Explore asks only for that one.
    routes_.steps_.resize(routes_.nodes_.size(), Steps{UNKNOWN});
    RouteNode& start = Mark(start_.Xi, start_.Yi, 0);
    start.Cost = start.Hcost = 0;
    start.Dir = static_cast<int16_t>(priorityDir_);
    routes_.routeQueue_->Push(start);
    if (goals_.size() == 1) MeasureRest();
    return Explore(throughWalls);
}

// Ten for each column and row that is left to the goal. Where there is one goal only, both are known beforehand.
void RouteMap::Search::MeasureRest() {
    const auto measure = [](std::vector<int32_t>& rest, int32_t size, int32_t first, int32_t last) {
        rest.resize(size);
        for (int32_t at = 0; at < size; ++at) {
            // With a goal over columns 4 to 6, column 2 has two cells left and gets 20, column 5
            // gets 0 and column 9 gets 30.
            rest[at] = ONE_STEP_COST * std::max(std::max(first - at, at - last), 0);
        }
    };
    measure(routes_.columnsLeft_, routes_.width_, goals_[0].X, goals_[0].Right() - 1);
    measure(routes_.rowsLeft_, routes_.height_, goals_[0].Y, goals_[0].Bottom() - 1);
}

int32_t RouteMap::Search::GetRest(const RouteNode& node) const {
    // Without a goal there is nothing to estimate, and the search spreads by cost alone.
    int32_t cells = goals_.empty() ? 0 : std::numeric_limits<int32_t>::max();
    for (const Rect& goal : goals_) {
        // Right is one past the goal, hence the one that is added. For a single goal cell at 4,4
        // and a node at 2,7 these are 2 columns and 3 rows, thus 50.
        const int32_t columns = std::max({goal.X - node.Xi, node.Xi - goal.Right() + 1, 0});
        const int32_t rows = std::max({goal.Y - node.Yi, node.Yi - goal.Bottom() + 1, 0});
        cells = std::min(cells, columns + rows);
    }
    return ONE_STEP_COST * cells;
}

const RouteNode* RouteMap::Search::Explore(bool throughWalls) {
    // The limit holds for cached costs only. Steps that go through GetStepCost are taken at any
    // price, also in the search without walls.
    const int32_t dearest = throughWalls ? std::numeric_limits<int16_t>::max() : WALL - 1;  // of the usual steps
    const std::array<int32_t, Dir::END> offsets = {-routes_.width_, 1, routes_.width_, -1};
    const bool corrected = routes_.HasCorrections(), restricted = routes_.CheckRouteMethod != nullptr;
    const bool has_one_goal = goals_.size() == 1;
    const int32_t *const columns_left = routes_.columnsLeft_.data(), *const rows_left = routes_.rowsLeft_.data();
    RouteQueue& queue = *routes_.routeQueue_;
    while (RouteNode* const from = queue.Pop()) {
        if (from->IsGoal()) return from;
        const auto index = static_cast<int32_t>(from - routes_.nodes_.data());
        // The start has no From and a corrected cell has its own rules, so neither reads the cache
        // nor writes to it. FindSteps then answers DEPENDS for each neighbour on the map.
        const bool is_usual = from->From && !(corrected && IsCorrected(index));  // a mover may open his own cell
        Steps steps = routes_.steps_[index];
        if (!is_usual) steps = FindSteps(*from, false);
        else if (steps[0] == UNKNOWN) steps = routes_.steps_[index] = FindSteps(*from, true);

        const int32_t turned = from->Cost + (from->Dir != -1);  // among routes of one cost, the straight ones win
        for (int32_t dir = 0; dir < Dir::END; ++dir) {
            const int32_t usual = steps[dir];
            // This must come before the node is addressed: with a width of 10, the index left of
            // cell 20 is 19, which is the far end of the row above.
            if (usual == OFF_MAP) continue;
            RouteNode& to = from[offsets[dir]];
            // The one on top matches what GetStepCost adds for a cell without priority, so that
            // cached and asked steps can be compared.
            int32_t step = usual * ONE_STEP_COST + 1;
            // The cache outlives the search and knows nothing of its ends, so a goal or a cell in
            // an end building is priced anew whatever the cache says.
            const bool depends = usual == DEPENDS || (to.Flag & (RouteNode::FLAG_GOAL | END_BUILDINGS));
            // A neighbour that was reached more cheaply than this cell can't gain from it. Leaving
            // it out here also keeps needless questions out of asked_.
            if (depends) step = to.Cost < from->Cost ? -1 : GetStepCost(*from, dir, to);
            else if (usual > dearest) continue;
            if (step < 0) continue;
            const int64_t cost = int64_t{dir == from->Dir ? from->Cost : turned} + step;
            // An equal cost passes, so of two ways that cost the same the later one takes the
            // cell. A cell that was popped before may be queued again.
            if (cost > to.Cost) continue;
            const int64_t total = cost + (has_one_goal ? columns_left[to.Xi] + rows_left[to.Yi] : GetRest(to));
            // The sum is made in 64 bits, and anything that would reach UNREACHED is dropped, so
            // Hcost fits into its 32 bits and isn't mistaken for a cell never reached.
            if (total >= RouteNode::UNREACHED) continue;
            if (restricted && !routes_.CheckRouteMethod(*routes_.chips_[index + offsets[dir]])) continue;

            to.From = from;
            to.Cost = static_cast<int32_t>(cost);
            to.Hcost = static_cast<int32_t>(total);
            to.Dist = static_cast<int16_t>(from->Dist + 1);
            to.Dir = static_cast<int16_t>(dir);
            queue.Push(to);
        }
    }
    return nullptr;
}

bool RouteMap::Search::IsCorrected(int32_t index) const {
    const auto changes = [](const Correction& step) { return step.pass != CorrectPass::None || step.ratio != 100; };
    // A layer counts only while it is active, and a step in it only if it opens or closes
    // something or has a ratio other than 100. One such step out of the cell is enough to keep it
    // from the cache.
    return std::ranges::any_of(routes_.corrections_, [&](const Corrections& layer) {
        return layer.IsActive() &&
               std::ranges::any_of(std::span(layer.steps).subspan(index * Dir::END, Dir::END), changes);
    });
}

RouteMap::Steps RouteMap::Search::FindSteps(const RouteNode& node, bool isUsual) const {
    const VfMapChip* const chip = routes_.chips_[node.Yi * routes_.width_ + node.Xi];
    Steps steps{OFF_MAP, OFF_MAP, OFF_MAP, OFF_MAP};
    for (int32_t dir = 0; chip && dir < Dir::END; ++dir) {
        const int32_t xi = node.Xi + Dir::CELL_OFFSET[dir][0], yi = node.Yi + Dir::CELL_OFFSET[dir][1];
        if (xi < 0 || yi < 0 || xi >= routes_.width_ || yi >= routes_.height_) continue;
        const VfMapChip* const next = routes_.chips_[yi * routes_.width_ + xi];
        if (!next) continue;
        const VfMapChip::RouteCost& link = chip->Neighbor[dir];
        // A negative cost is no price, so it is never cached as one; DEPENDS hands the step to
        // GetStepCost.
        const bool is_plain = isUsual && link.Cost >= 0 && link.ProhibitCost >= 0;
        // This choice must give the same price as GetStepCost does without a correction: Cost for
        // a walkable cell that is open to the group, ProhibitCost for any other. With 3 and 40, a
        // walker pays 3 on his own path and 40 on the grass.
        const bool is_way = next->GetFooting().Walkable, is_open = is_way && group_.Contains(link.Groups);
        const int16_t cost = is_open ? link.Cost : link.ProhibitCost;
        // As DEPENDS, a fence escapes the limit that Explore sets on usual steps, so it is found
        // even by the search without walls.
        steps[dir] = is_plain && !(is_way && cost >= WALL) ? cost : DEPENDS;  // a fence between ways is no wall
    }
    return steps;
}

// Negative: the step cannot be taken.
int32_t RouteMap::Search::GetStepCost(const RouteNode& from, int32_t dir, const RouteNode& to) {
    const auto index = static_cast<int32_t>(&from - routes_.nodes_.data());
    const VfMapChip &chip = *routes_.chips_[index], &next = *routes_.chips_[&to - routes_.nodes_.data()];
    const auto [pass, ratio] = routes_.GetCorrection(index, dir);
    const auto scale = [](int32_t cost, int32_t percent) { return percent == 100 ? cost : percent * cost / 100; };
    const VfMapChip::RouteCost& link = chip.Neighbor[dir];
    const bool walkable = next.GetFooting().Walkable;

    int32_t weight = ratio;
    if (to.Flag & END_BUILDINGS) {
        // The answer is noted before it is used, so that a stored route can be checked against the
        // crowd of a later moment.
        asked_.push_back({index, dir, IsCrowded(index, dir)});
        if (asked_.back().is_crowded) weight *= CROWD_FACTOR;
    }
    // Neither cell may be walkable and the buildings must differ. A ratio of 100 becomes 500, or
    // 1000 if the step is crowded as well; where ProhibitCost is charged further down, both
    // factors are lost.
    if (chip.Building() && !walkable && next.Building() && next.Building() != chip.Building() &&
        !chip.GetFooting().Walkable) {
        weight *= THROUGH_FACTOR;
    }
    // An open step takes the ratio twice, and the ratios of the game are tuned to that.
    int32_t cost = scale(link.Cost, ratio);
    if (pass == CorrectPass::OK && !link.OK) cost = scale(link.PermitCost, weight);
    if (pass == CorrectPass::None && link.OK) cost = scale(cost, weight);
    if (pass == CorrectPass::NG && link.OK) cost = scale(link.ProhibitCost, ratio);
    cost *= ONE_STEP_COST;
    const bool off_the_way = !walkable && !(to.Flag & (RouteNode::FLAG_GOAL | END_BUILDINGS));
    const bool for_others = !group_.Contains(link.Groups) && !to.IsStartGroup();
    // A cost below zero is left as it is, and a step that a correction permits is not charged
    // again. For the rest, ProhibitCost replaces the price, and if that is negative the step is
    // barred.
    if (cost >= 0 && pass != CorrectPass::OK && (off_the_way || for_others)) {
        cost = scale(link.ProhibitCost * ONE_STEP_COST, ratio);
    }
    // A negative result must pass unchanged, because Explore takes anything from zero up as a
    // price.
    return cost < 0 ? cost : cost + !to.IsPriority();  // among routes of one cost, through a building that people like
}

// --- The kinds of goals -------------------------------------------------------------------------------------

const RouteNode* RouteMap::Update(MapObject* obj, int32_t xi, int32_t yi, const std::vector<Location>& goals,
                                  int32_t priorityDir) {
    const std::vector<Rect> cells = ToCells(goals);
    return Search(*this, obj, {xi, yi}, cells, priorityDir).Run();
}

const RouteNode* RouteMap::Update(MapObject* obj, int32_t xi, int32_t yi, const Rect& goal, int32_t priorityDir) {
    return Search(*this, obj, {xi, yi}, ToSpan(goal), priorityDir).Run();
}

const RouteNode* RouteMap::Update(MapObject* obj, int32_t xi1, int32_t yi1, int32_t xi2, int32_t yi2,
                                  int32_t priorityDir) {
    return Update(obj, xi1, yi1, Rect(xi2, yi2, 1, 1), priorityDir);
}

const RouteNode* RouteMap::Update(MapObject* obj, int32_t xi, int32_t yi, const VfBuilding& b, int32_t priorityDir) {
    return Update(obj, xi, yi, b.GetFootprint(), priorityDir);
}

RouteMap::Route RouteMap::GetRoute(MapObject* obj, int32_t xi, int32_t yi, const std::vector<Location>& goals,
                                   int32_t priorityDir) {
    const std::vector<Rect> cells = ToCells(goals);
    return Search(*this, obj, {xi, yi}, cells, priorityDir).FindRoute();
}

RouteMap::Route RouteMap::GetRoute(MapObject* obj, int32_t xi, int32_t yi, const Rect& goal, int32_t priorityDir) {
    return Search(*this, obj, {xi, yi}, ToSpan(goal), priorityDir).FindRoute();
}

RouteMap::Route RouteMap::GetRoute(MapObject* obj, int32_t xi1, int32_t yi1, int32_t xi2, int32_t yi2,
                                   int32_t priorityDir) {
    return GetRoute(obj, xi1, yi1, Rect(xi2, yi2, 1, 1), priorityDir);
}

RouteMap::Route RouteMap::GetRoute(MapObject* obj, int32_t xi, int32_t yi, const VfBuilding& b, int32_t priorityDir) {
    return GetRoute(obj, xi, yi, b.GetFootprint(), priorityDir);
}

VfMapChip* RouteMap::GetNearMapchip(MapObject& obj, const VfBuilding& building) {
    const Location cell = map_.GetCellLocation(obj.Position);
    return GetNearMapchip(&obj, cell.Xi, cell.Yi, building);
}

VfMapChip* RouteMap::GetNearMapchip(MapObject* obj, int32_t xi, int32_t yi, const VfBuilding& building) {
    // The nearest cell of the building is the goal that the search reaches first by cost, which
    // need not be the closest as the crow flies. Without a mover no direction is preferred.
    const RouteNode* const goal = Update(obj, xi, yi, building, obj ? obj->dir_ : -1);
    return goal ? map_.GetMapchip(goal->Xi, goal->Yi) : nullptr;
}

VfMapChip* RouteMap::GetNeighborMapchip(MapObject& obj, const VfBuilding& building) {
    const Location cell = map_.GetCellLocation(obj.Position);
    return GetNeighborMapchip(&obj, cell.Xi, cell.Yi, building);
}

VfMapChip* RouteMap::GetNeighborMapchip(MapObject* obj, int32_t xi, int32_t yi, const VfBuilding& building) {
    const RouteNode* const goal = Update(obj, xi, yi, building, obj ? obj->dir_ : -1);
    // This is the last cell before the building. Null means either that there is no way or that
    // the start already lies inside, where the goal has no From.
    return goal && goal->From ? map_.GetMapchip(goal->From->Xi, goal->From->Yi) : nullptr;
}

// --- The developer's picture --------------------------------------------------------------------------------

void RouteMap::LogSearch(int32_t xi, int32_t yi, const RouteNode* goal) const {
    Grid<std::string> symbols(height_, width_);
    const Route route = ReadRoute(goal);
    // Steps get two digits, so 7 is written as 07, and from 99 on they all show 99. The start and
    // the goal are overwritten with stars below.
    for (std::size_t step = 0; step < route.size(); ++step) {
        symbols[route[step].Yi][route[step].Xi] = (step < 10 ? "0" : "") + to_string(std::min<std::size_t>(step, 99));
    }
    Location last_goal(-1, -1), first(xi, yi), last(xi, yi);
    for (const RouteNode& node : nodes_) {
        std::string& symbol = symbols[node.Yi][node.Xi];
        const bool built = map_.GetBuildingFromLocation(node.Xi, node.Yi);
        if (node.Xi == xi && node.Yi == yi) {
            symbol = "☆";
        } else if (node.IsGoal()) {
            symbol = "★";
            last_goal = {node.Xi, node.Yi};
        } else if (!node.IsFix()) {
            symbol = built ? "●" : "■";
            // Cells that were not reached don't widen the picture, which would otherwise be the
            // whole map.
            continue;
        } else if (symbol.empty()) {
            symbol = built ? "○" : "□";
        }
        first = {std::min<int32_t>(first.Xi, node.Xi), std::min<int32_t>(first.Yi, node.Yi)};
        last = {std::max<int32_t>(last.Xi, node.Xi), std::max<int32_t>(last.Yi, node.Yi)};
    }

    std::string text;
    for (int32_t y = std::max(first.Yi - 1, 0); y <= std::min(last.Yi + 1, height_ - 1); ++y) {
        for (int32_t x = std::max(first.Xi - 1, 0); x <= std::min(last.Xi + 1, width_ - 1); ++x) text += symbols[y][x];
        text += "\n";
    }
    const auto describe = [this](const Location& cell) {
        const VfMapChip* const chip = map_.GetChipFromLocation(cell.Xi, cell.Yi);
        return "(" + to_string(cell.Xi) + "," + to_string(cell.Yi) + ")" +
               (chip && chip->Core() ? chip->Core()->Name() : "-");
    };
    library::Log::Info(text + describe({xi, yi}) + " => " + describe(last_goal) + "\n");
}

}  // namespace framework
