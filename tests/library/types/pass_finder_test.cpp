/*
 * Checks the grid path search against a slow model of its rules and against small grids worked out
 * by hand. The model and the finder get the same random grids and must agree on the exact route
 * and cost, ties included. The random seed is fixed, so a failing round can be repeated. The
 * remaining tests cover costs, unreachable goals, bad arguments and rectangular goals.
 */
#include "library/types/geometry/pass_finder.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <limits>

#include "library/types/geometry/dir.h"
#include "library/types/errors.h"
#include "library/types/jrandom.h"

namespace library {
namespace {

using Route = PassFinder::Route;

// The rules of the search step by step, with a sorted list and without any short cut.
struct Reference {
    struct Node {
        // The cost is what the way so far has taken; the total adds the estimate to the goal. The
        // maximum marks a cell not reached yet.
        int32_t cost = std::numeric_limits<int32_t>::max();
        int32_t total = std::numeric_limits<int32_t>::max();
        int32_t x = 0, y = 0;
        Node* from = nullptr;
        bool queued = false;
    };

    static int32_t GetDir(const Node& from, const Node& to) { return Dir::GetDirect(from.x, from.y, to.x, to.y, true); }

    static Route Search(const Grid<int32_t>& graph, const Location& start, const std::vector<Location>& goals,
                        int32_t priority, int32_t& route_cost) {
        Grid<Node> nodes(graph.Rows(), graph.Columns());
        for (int32_t y = 0; y < nodes.Rows(); ++y) {
            for (int32_t x = 0; x < nodes.Columns(); ++x) {
                nodes[y][x].x = x;
                nodes[y][x].y = y;
            }
        }
        Node* first = &nodes[start.Yi][start.Xi];
        // A total of 0 also keeps the start from getting a predecessor: a way back to it costs at
        // least 10 unless it is a goal. So the chain of from pointers ends here.
        first->cost = first->total = 0;
        std::vector<Node*> queue = {first};
        const Node* best = nullptr;
        while (!queue.empty()) {
            Node* node = queue.front();
            queue.erase(queue.begin());
            node->queued = false;
            if (std::find(goals.begin(), goals.end(), Location(node->x, node->y)) != goals.end()) {
                // A goal is not expanded, but the search goes on, since another goal may be
                // cheaper. On equal cost the first one found stays.
                if (!best || node->cost < best->cost) best = node;
                continue;
            }
            if (best && node->total >= best->total) continue;
            for (int32_t dir = 0; dir < Dir::END; ++dir) {
                const int32_t x = node->x + Dir::CELL_OFFSET[dir][0], y = node->y + Dir::CELL_OFFSET[dir][1];
                if (y < 0 || y >= graph.Rows() || x < 0 || x >= graph.Columns() || graph[y][x] < 0) continue;
                int32_t k = graph[y][x];
                if (node->from) {
                    // Each turn costs 1 extra. The first step has no earlier direction, so the
                    // priority is used instead: another direction of the same parity costs 2 more,
                    // the others 1.
                    k += GetDir(*node->from, *node) != dir;
                } else if (priority != -1 && dir != priority) {
                    k += dir % 2 == priority % 2 ? 2 : 1;
                }
                int32_t h = std::numeric_limits<int32_t>::max();
                // The distance to the nearest goal assumes a weight of at least 1 per cell. Cells
                // of weight 0 make it too high, so the route found need not be the cheapest; the
                // test asks for the same route, not the best one.
                for (const Location& goal : goals) h = std::min(h, std::abs(x - goal.Xi) + std::abs(y - goal.Yi));
                const int32_t cost = node->cost + k * 10, total = cost + h * 10;
                Node* next = &nodes[y][x];
                // An equal total still replaces the predecessor, so the later way wins. Refusing
                // equals here would change routes.
                if (total > next->total) continue;
                next->from = node;
                next->cost = cost;
                next->total = total;
                if (next->queued) {
                    queue.erase(std::find(queue.begin(), queue.end(), next));
                    // A cell already queued goes before its equals, a new one behind them. With
                    // totals 20, 30, 30, 40 a 30 lands at index 1 or at index 3, and this order
                    // decides between equal routes.
                    queue.insert(std::find_if(queue.begin(), queue.end(), [&](Node* n) { return n->total >= total; }),
                                 next);
                } else {
                    auto place = queue.end();
                    while (place != queue.begin() && place[-1]->total > total) --place;
                    queue.insert(place, next);
                    next->queued = true;
                }
            }
        }
        Route route;
        route_cost = best ? 0 : -1;
        for (; best; best = best->from) {
            route.insert(route.begin(), Location(best->x, best->y));
            // The running cost of each cell is summed, not just that of the last: reaching three
            // cells at 0, 10 and 20 gives 0 + 1 + 2 = 3.
            route_cost += best->cost / 10;
        }
        return route;
    }
};

TEST(PassFinder, TakesTheSameWayAsItsRules) {
    JRandom random(7);
    // A round draws from the first few entries, so up to four kinds give an even grid, and walls
    // need at least nine.
    const int32_t weights[] = {1, 1, 1, 1, 100, 100, 0, 5, -1, -1};
    int32_t found = 0;
    for (int32_t round = 0; round < 3000; ++round) {
        const int32_t width = 1 + random.NextInt(12), height = 1 + random.NextInt(12);
        const int32_t kinds = 1 + random.NextInt(10);
        PassFinder finder;
        finder.Init({height, width});
        for (int32_t& weight : finder.graph_) weight = weights[random.NextInt(kinds)];
        const auto place = [&] {
            // Drawn in its own statement, because C++ does not fix the order in which arguments
            // are evaluated.
            const int32_t x = random.NextInt(width);
            return Location(x, random.NextInt(height));
        };
        const Location start = place();
        std::vector<Location> goals;
        // One to four goals, which may repeat, lie on walls or be the start.
        for (int32_t i = random.NextInt(4); i >= 0; --i) goals.push_back(place());
        const int32_t priority = random.NextInt(5) - 1;

        int32_t cost = 0, expected_cost = 0;
        const Route expected = Reference::Search(finder.graph_, start, goals, priority, expected_cost);
        ASSERT_EQ(finder.Search(start, goals, priority, &cost), expected) << round;
        ASSERT_EQ(cost, expected_cost) << round;
        found += !expected.empty();
    }
    // Two empty routes also agree, so enough rounds must really find a way.
    EXPECT_GT(found, 1000);
}

TEST(PassFinder, CountsWhatEachCellCostsToReach) {
    PassFinder finder;
    finder.Init({3, 3, 1});
    int32_t cost = 0;
    EXPECT_THAT(finder.Search(0, 0, 2, 0, -1, &cost),
                testing::ElementsAre(Location(0, 0), Location(1, 0), Location(2, 0)));
    EXPECT_EQ(cost, 3);
    EXPECT_THAT(finder.Search(1, 1, 1, 1, -1, &cost), testing::ElementsAre(Location(1, 1)));
    EXPECT_EQ(cost, 0);
    // Both ways have one turn, so the priority decides which leg comes first.
    EXPECT_EQ(finder.Search(0, 0, 1, 1, Dir::DOWN)[1], Location(0, 1));
    EXPECT_EQ(finder.Search(0, 0, 1, 1, Dir::RIGHT)[1], Location(1, 0));
}

TEST(PassFinder, HandlesWhatCannotBeReached) {
    PassFinder finder;
    int32_t cost = 0;
    EXPECT_THROW(finder.Search(0, 0, 1, 1, -1, &cost), Error);
    // The cost is set even when the search throws.
    EXPECT_EQ(cost, -1);
    finder.Init({2, 3, 1});
    finder.graph_[0][1] = finder.graph_[1][1] = -1;
    cost = 0;
    EXPECT_THAT(finder.Search(0, 0, 2, 0, -1, &cost), testing::IsEmpty());
    EXPECT_EQ(cost, -1);
    // A rectangle without height holds no cell, so there is nothing to reach and nothing to throw.
    EXPECT_THAT(finder.Search(0, 0, Rect(0, 0, 2, 0), -1), testing::IsEmpty());
    EXPECT_THROW(finder.Search(0, 2, 0, 0, -1), RangeError);
    EXPECT_THROW(finder.Search(0, 0, Rect(2, 0, 2, 1), -1), RangeError);
    // Costs that no number holds end the way.
    finder.Init({1, 3, 1});
    // Times 10 this is 2,500,000,000, above the largest int. Such a step must count as blocked,
    // not wrap to a cheap negative cost.
    finder.graph_[0][1] = 250'000'000;
    EXPECT_THAT(finder.Search(0, 0, 2, 0, -1), testing::IsEmpty());
}

TEST(PassFinder, GoesToTheNearestCellOfARectangle) {
    PassFinder finder;
    finder.Init({40, 40, 1});
    EXPECT_EQ(finder.Search(0, 20, Rect(30, 18, 3, 3), -1).back(), Location(30, 20));
    // The nearest cell is (32, 20): 7 + 19 = 26 steps, and the start makes 27.
    EXPECT_EQ(finder.Search(39, 39, Rect(30, 18, 3, 3), -1).size(), 27u);
}

}  // namespace
}  // namespace library
