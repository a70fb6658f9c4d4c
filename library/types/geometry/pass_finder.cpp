#include "library/types/geometry/pass_finder.h"

#include <algorithm>
#include <functional>
#include <limits>

#include "library/types/geometry/dir.h"
#include "library/types/errors.h"

namespace library {

namespace {

constexpr int32_t UNREACHED = std::numeric_limits<int32_t>::max();

// What the search knows about a cell.
struct PassNode {
    int32_t Cost = UNREACHED;   // from the start
    int32_t Hcost = UNREACHED;  // the least that a way through this cell can cost
    int8_t from = -1;           // the direction in which it was entered
    bool is_goal = false;
    bool is_open = false;
};

class RouteSearch {
public:
    RouteSearch(const Grid<int32_t>& graph, std::span<const Rect> goals, int32_t priorityDir)
        : graph_(graph), goals_(goals), priority_dir_(priorityDir), nodes_(graph.Rows(), graph.Columns()) {
        open_.reserve(32);  // many grids are so small that to grow the list would be half the search
        for (const Rect& goal : goals) {
            for (int32_t y = goal.Y; y < goal.Bottom(); ++y) {
                for (int32_t x = goal.X; x < goal.Right(); ++x) nodes_[y][x].is_goal = true;
            }
        }
    }

    // The goal that is reached first is also the cheapest: whatever is still open costs no less.
    const PassNode* FindGoal(const Location& start) {
        PassNode& first = nodes_[start.Yi][start.Xi];
        first.Cost = first.Hcost = 0;
        open_.push_back(&first);
        while (!open_.empty()) {
            PassNode* const node = open_.back();
            open_.pop_back();
            node->is_open = false;
            if (node->is_goal) return node;
            const Location at = GetLocation(*node);
            for (int32_t dir = 0; dir < Dir::END; ++dir) {
                const int32_t x = at.Xi + Dir::CELL_OFFSET[dir][0], y = at.Yi + Dir::CELL_OFFSET[dir][1];
                if (x >= 0 && x < graph_.Columns() && y >= 0 && y < graph_.Rows()) Step(*node, dir, x, y);
            }
        }
        return nullptr;
    }

    Location GetLocation(const PassNode& node) const {
        const auto index = static_cast<int32_t>(&node - &*nodes_.begin());
        return {index % nodes_.Columns(), index / nodes_.Columns()};
    }
    const PassNode* GetPrevious(const PassNode& node) const {
        if (node.from < 0) return nullptr;
        const auto [dx, dy] = Dir::CELL_OFFSET[node.from];
        return &node - (dy * nodes_.Columns() + dx);
    }

private:
    void Step(const PassNode& node, int32_t dir, int32_t x, int32_t y) {
        PassNode& next = nodes_[y][x];
        const int32_t weight = graph_[y][x];
        if (weight < 0 || next.Cost < node.Cost) return;  // many steps lead back
        const int64_t cost = node.Cost + (int64_t{weight} + GetTurnCost(node, dir)) * PassFinder::ONE_STEP_COST;
        const int64_t total = cost + (next.Cost == UNREACHED ? GetRest(x, y) : next.Hcost - next.Cost);
        if (total > next.Hcost || total >= UNREACHED) return;

        if (next.is_open) std::erase(open_, &next);
        next.from = static_cast<int8_t>(dir);
        next.Cost = static_cast<int32_t>(cost);
        next.Hcost = static_cast<int32_t>(total);
        // Among equals a new cell comes last, and one that was moved first: that decides between ways of one cost.
        open_.insert(next.is_open ? std::ranges::upper_bound(open_, next.Hcost, std::greater(), &PassNode::Hcost)
                                  : std::ranges::lower_bound(open_, next.Hcost, std::greater(), &PassNode::Hcost),
                     &next);
        next.is_open = true;
    }

    int32_t GetTurnCost(const PassNode& node, int32_t dir) const {
        if (node.from >= 0) return dir != node.from;
        if (priority_dir_ == -1 || dir == priority_dir_) return 0;
        return dir % 2 == priority_dir_ % 2 ? 2 : 1;
    }

    // What the way to the nearest goal costs at least.
    int64_t GetRest(int32_t xi, int32_t yi) const {
        int32_t steps = UNREACHED;
        for (const Rect& goal : goals_) {
            const int32_t x = std::max({goal.X - xi, xi - goal.Right() + 1, 0});
            const int32_t y = std::max({goal.Y - yi, yi - goal.Bottom() + 1, 0});
            steps = std::min(steps, x + y);
        }
        return int64_t{steps} * PassFinder::ONE_STEP_COST;
    }

    const Grid<int32_t>& graph_;
    const std::span<const Rect> goals_;
    const int32_t priority_dir_;
    Grid<PassNode> nodes_;
    std::vector<PassNode*> open_;  // the cells that are still to be looked at, the cheapest last
};

}  // namespace

PassFinder::Route PassFinder::Search(const Location& start, const std::vector<Location>& goals, int32_t priorityDir,
                                     int32_t* routeCost) {
    std::vector<Rect> cells;
    cells.reserve(goals.size());
    for (const Location& goal : goals) cells.emplace_back(goal.Xi, goal.Yi, 1, 1);
    return Search(start, cells, priorityDir, routeCost);
}

PassFinder::Route PassFinder::Search(const Location& start, std::span<const Rect> goals, int32_t priorityDir,
                                     int32_t* routeCost) {
    if (routeCost) *routeCost = -1;
    if (graph_.IsEmpty()) throw Error("グラフが設定されていません");
    RouteSearch search(graph_, goals, priorityDir);
    const PassNode* const goal = search.FindGoal(start);
    Route route;
    if (goal) route.reserve(graph_.Rows() + graph_.Columns());  // most ways are no longer
    int32_t cost = 0;
    for (const PassNode* node = goal; node; node = search.GetPrevious(*node)) {
        route.push_back(search.GetLocation(*node));
        cost += node->Cost / ONE_STEP_COST;
    }
    if (goal && routeCost) *routeCost = cost;
    std::reverse(route.begin(), route.end());
    return route;
}

}  // namespace library
