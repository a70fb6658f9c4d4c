#include "library/types/geometry/pass_finder.h"

#include <algorithm>
#include <limits>

#include "library/types/geometry/dir.h"
#include "library/types/errors.h"

namespace library {

namespace {

constexpr int32_t UNREACHED = std::numeric_limits<int32_t>::max();

// A cell and what the search knows about it.
struct PassNode {
    int32_t weight = -1;
    int32_t Cost = UNREACHED;   // from the start
    int32_t Hcost = UNREACHED;  // the least that a way through this cell can cost
    int32_t Xi = 0, Yi = 0;
    int8_t from = -1;  // the direction in which it was entered
    bool is_goal = false;
    bool is_open = false;
    PassNode* previous = nullptr;  // in the open list, among those with the same Hcost
    PassNode* next = nullptr;
};

// The cells that are still to be looked at, by Hcost. Their order decides between ways of the same cost.
class OpenList {
public:
    OpenList() { levels_.reserve(16); }  // many grids are so small that to grow the list would be half the search
    void AddBehindEquals(PassNode& node) {
        Level& level = FindLevel(node.Hcost);
        Link(level, level.last, node, nullptr);
    }
    void AddBeforeEquals(PassNode& node) {
        Level& level = FindLevel(node.Hcost);
        Link(level, nullptr, node, level.first);
    }
    void Remove(PassNode& node) {
        Level& level = FindLevel(node.Hcost);
        (node.previous ? node.previous->next : level.first) = node.next;
        (node.next ? node.next->previous : level.last) = node.previous;
        node.is_open = false;
    }
    PassNode* TakeFirst() {  // null when nothing is left
        while (!levels_.empty() && !levels_.back().first) levels_.pop_back();
        if (levels_.empty()) return nullptr;
        PassNode* const first = levels_.back().first;
        Remove(*first);
        return first;
    }

private:
    struct Level {
        int32_t Hcost;
        PassNode* first;
        PassNode* last;
    };

    Level& FindLevel(int32_t Hcost) {
        auto level = std::lower_bound(levels_.begin(), levels_.end(), Hcost,
                                      [](const Level& a, int32_t b) { return a.Hcost > b; });
        if (level == levels_.end() || level->Hcost != Hcost) level = levels_.insert(level, {Hcost, nullptr, nullptr});
        return *level;
    }
    static void Link(Level& level, PassNode* previous, PassNode& node, PassNode* next) {
        node.previous = previous;
        node.next = next;
        (previous ? previous->next : level.first) = &node;
        (next ? next->previous : level.last) = &node;
        node.is_open = true;
    }

    std::vector<Level> levels_;  // the cheapest last
};

class RouteSearch {
public:
    RouteSearch(const PassFinder::Grid& graph, std::span<const Rect> goals, int32_t priorityDir)
        : height_(static_cast<int32_t>(graph.size())),
          width_(static_cast<int32_t>(graph[0].size())),
          goals_(goals),
          priority_dir_(priorityDir),
          nodes_(static_cast<std::size_t>(width_ + 2) * static_cast<std::size_t>(height_ + 2)) {
        for (int32_t y = 0; y < height_; ++y) SetRow(y, graph[static_cast<std::size_t>(y)]);
        for (const Rect& goal : goals) {
            for (int32_t y = goal.Y; y < goal.Bottom(); ++y) {
                for (int32_t x = goal.X; x < goal.Right(); ++x) GetNode(x, y).is_goal = true;
            }
        }
    }

    // The goal that is reached first is also the cheapest: whatever is still open costs no less.
    const PassNode* FindGoal(const Location& start) {
        PassNode& first = GetNode(start.Xi, start.Yi);
        first.Cost = first.Hcost = 0;
        open_.AddBehindEquals(first);
        while (PassNode* const node = open_.TakeFirst()) {
            if (node->is_goal) return node;
            for (int32_t dir = 0; dir < Dir::END; ++dir) Step(*node, dir);
        }
        return nullptr;
    }

    const PassNode* GetPrevious(const PassNode& node) const {
        return node.from < 0 ? nullptr : &node - GetOffset(node.from);
    }

private:
    void SetRow(int32_t y, const std::vector<int32_t>& weights) {
        if (weights.size() < static_cast<std::size_t>(width_)) ThrowOutOfRange(width_ - 1, weights.size());
        for (int32_t x = 0; x < width_; ++x) {
            PassNode& node = GetNode(x, y);
            node.weight = weights[static_cast<std::size_t>(x)];
            node.Xi = x;
            node.Yi = y;
        }
    }

    PassNode& GetNode(int32_t x, int32_t y) {
        if (x < 0 || x >= width_) ThrowOutOfRange(x, static_cast<std::size_t>(width_));
        if (y < 0 || y >= height_) ThrowOutOfRange(y, static_cast<std::size_t>(height_));
        return nodes_[static_cast<std::size_t>(y + 1) * static_cast<std::size_t>(width_ + 2) +
                      static_cast<std::size_t>(x + 1)];
    }
    std::ptrdiff_t GetOffset(int32_t dir) const {
        return Dir::CELL_OFFSET[dir][1] * std::ptrdiff_t{width_ + 2} + Dir::CELL_OFFSET[dir][0];
    }

    void Step(PassNode& node, int32_t dir) {
        PassNode& next = (&node)[GetOffset(dir)];
        if (next.weight < 0) return;
        const int64_t cost = node.Cost + (int64_t{next.weight} + GetTurnCost(node, dir)) * PassFinder::ONE_STEP_COST;
        const int64_t total = cost + GetRest(next);
        if (total > next.Hcost || total >= UNREACHED) return;

        const bool was_open = next.is_open;
        if (was_open) open_.Remove(next);
        next.from = static_cast<int8_t>(dir);
        next.Cost = static_cast<int32_t>(cost);
        next.Hcost = static_cast<int32_t>(total);
        if (was_open) {
            open_.AddBeforeEquals(next);
        } else {
            open_.AddBehindEquals(next);
        }
    }

    int32_t GetTurnCost(const PassNode& node, int32_t dir) const {
        if (node.from >= 0) return dir != node.from;
        if (priority_dir_ == -1 || dir == priority_dir_) return 0;
        return dir % 2 == priority_dir_ % 2 ? 2 : 1;
    }

    // What the way to the nearest goal costs at least.
    int64_t GetRest(const PassNode& node) const {
        if (node.Cost != UNREACHED) return node.Hcost - node.Cost;
        int32_t steps = UNREACHED;
        for (const Rect& goal : goals_) {
            const int32_t x = std::max({goal.X - node.Xi, node.Xi - goal.Right() + 1, 0});
            const int32_t y = std::max({goal.Y - node.Yi, node.Yi - goal.Bottom() + 1, 0});
            steps = std::min(steps, x + y);
        }
        return int64_t{steps} * PassFinder::ONE_STEP_COST;
    }

    int32_t height_, width_;
    std::span<const Rect> goals_;
    int32_t priority_dir_;
    std::vector<PassNode> nodes_;  // row by row, with a wall around them
    OpenList open_;
};

}  // namespace

PassFinder::Route PassFinder::Search(const Location& start, const std::vector<Location>& goals, int32_t priorityDir,
                                     int32_t* routeCost) {
    std::vector<Rect> cells;
    for (const Location& goal : goals) cells.emplace_back(goal.Xi, goal.Yi, 1, 1);
    return Search(start, cells, priorityDir, routeCost);
}

PassFinder::Route PassFinder::Search(const Location& start, std::span<const Rect> goals, int32_t priorityDir,
                                     int32_t* routeCost) {
    if (routeCost) *routeCost = -1;
    if (graph_.empty()) throw Error("グラフが設定されていません");
    RouteSearch search(graph_, goals, priorityDir);
    const PassNode* const goal = search.FindGoal(start);
    Route route;
    int32_t cost = 0;
    for (const PassNode* node = goal; node; node = search.GetPrevious(*node)) {
        route.emplace_back(node->Xi, node->Yi);
        cost += node->Cost / ONE_STEP_COST;
    }
    if (goal && routeCost) *routeCost = cost;
    std::reverse(route.begin(), route.end());
    return route;
}

}  // namespace library
