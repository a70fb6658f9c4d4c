/*
 * Checks route finding on small maps drawn as rows of characters, comparing routes, costs and
 * flood distances with expected text. Two plain models, a sorted list for the open queue and a
 * search without short cuts, run beside the real classes on seeded random input and must agree
 * with them down to the order of equals. RouteTest holds the loaded map, so the reference that
 * Load returns is meant for use until the next Load. A search or flood leaves its results in the
 * nodes of the map's Route, so they are read before the next one starts.
 */
#include "framework/mapobjects/route_map.h"

#include <gmock/gmock.h>

#include <list>
#include <random>

#include "engine/testing/test_host.h"
#include "framework/mapobjects/route_queue.h"
#include "framework/ui/debug.h"
#include "library/io/config.h"
#include "library/types/scope_exit.h"
#include "tests/fixtures/village.h"

namespace framework {
namespace {

using fixture::HUT;
using fixture::MODELS;
using fixture::TEA_HOUSE;
using fixture::Village;
using fixture::WATER;
using library::At;
using library::Config;
using library::Dir;
using library::Error;
using library::Location;
using library::PointF;
using library::RangeError;
using library::ScopeExit;
using testing::ElementsAre;
using Pass = RouteMap::CorrectPass;
constexpr auto GLOBAL = RouteMap::CorrectLayer::Global, LOCAL = RouteMap::CorrectLayer::Local;

TEST(RouteGroup, IsASetOfBits) {
    // One -1 in the list makes the group All(), whatever else is in it.
    EXPECT_EQ(RouteGroup({3, -1, 9}), RouteGroup::All());
    EXPECT_FALSE(RouteGroup::All().Contains(8));
    EXPECT_TRUE(RouteGroup().Contains(-1));
    EXPECT_TRUE(RouteGroup().Contains(std::vector<int32_t>()));
    // 33 comes out as 1, as if taken modulo 32.
    RouteGroup group{31, 33, 4};
    EXPECT_EQ(group.ToString(), "1,4,31");
    // Here -1 does not mean everything: it takes out 31, so with 4 gone too, 1 is left.
    group.Remove(std::vector{-1, 4});
    EXPECT_EQ(group.ToString(), "1");
}

// The order of the open list, in its plainest form.
struct PlainQueue {
    // Hcost must be set before the call. A new node goes behind its equals, a node that was
    // already listed goes before them, because moved lowers the limit by one. With 5, 7, 7, 9 in
    // the list, a new 7 lands before the 9, a moved 7 before the first 7.
    void Push(RouteNode* node) {
        // Taken out first, since its Hcost may have changed and it would now stand out of order.
        const bool moved = std::erase(list, node) > 0;
        const auto behind = [&](const RouteNode* other) { return other->Hcost > node->Hcost - moved; };
        list.insert(std::ranges::find_if(list, behind), node);
    }
    // Null for an empty list ends the loop in PlainSearch::Run.
    RouteNode* Pop() {
        if (list.empty()) return nullptr;
        RouteNode* const head = list.front();
        list.pop_front();
        return head;
    }
    std::list<RouteNode*> list;
};

TEST(RouteQueue, KeepsTheOrderAcrossItsPages) {
    std::mt19937 random(1);
    // The queues are compared by pointers into this vector, so it must not grow. With 40 nodes,
    // many pushes meet one that is already queued.
    std::vector<RouteNode> nodes(40, RouteNode(0, 0));
    RouteQueue queue;
    PlainQueue plain;
    for (int32_t step = 0; step < 20000; ++step) {
        // About a third of the steps take a node out. The same pointer is expected, so the order
        // among equal Hcost counts too, and both must give null when empty.
        if (random() % 3 == 0) {
            ASSERT_EQ(queue.Pop(), plain.Pop()) << step;
            continue;
        }
        RouteNode& node = nodes[random() % nodes.size()];
        const auto page = static_cast<int32_t>(random() % 4);
        // Four values around a multiple of 4096: page 0 yields 4094 to 4097, page 3 yields 16382
        // to 16385.
        const int32_t hcost = page * 4096 + 4094 + static_cast<int32_t>(random() % 4);
        // A queued node may only get cheaper, a free one may take any value. IsQueue has to be
        // read before the push.
        node.Hcost = node.IsQueue() ? std::min(hcost, node.Hcost) : hcost;
        queue.Push(node);
        plain.Push(&node);
    }
}

class RouteTest : public testing::Test {
protected:
    RouteMap& Load(const Village::Rows& rows) {
        map = village.Load(rows);
        return *map->Route;
    }
    // A route of n cells gives n - 1 letters; an empty route and one of a single cell both give an
    // empty text.
    static std::string Steps(const RouteMap::Route& route) {
        std::string steps;
        for (std::size_t i = 1; i < route.size(); ++i)
            steps += At("URDL", Dir::GetDirect(route[i - 1], route[i], true));
        return steps;
    }
    std::string Steps(Location from, Location to, int32_t priorityDir = -1) {
        return Steps(map->Route->GetRoute(nullptr, from.Xi, from.Yi, to.Xi, to.Yi, priorityDir));
    }
    // As GetRoute, without its short cuts.
    RouteMap::Route Search(Location from, Location to, int32_t priorityDir) {
        RouteMap::Route route;
        const RouteNode* node = map->Route->Update(nullptr, from.Xi, from.Yi, to.Xi, to.Yi, priorityDir);
        // From leads from the goal back to the start, so each cell is put in front. Null from
        // Update leaves the route empty.
        for (; node; node = node->From) route.emplace(route.begin(), node->Xi, node->Yi);
        return route;
    }
    // The Dist of each cell that is fixed, a dash for the others. Dist must stay below 10 to come
    // out as a digit.
    std::string Reached() const {
        std::string text;
        map->ForEachCell(map->WholeArea(), [&](const VfMapChip& chip) {
            const RouteNode& node = map->Route->Get(chip.Xi(), chip.Yi());
            if (chip.Xi() == 0 && chip.Yi() > 0) text += '/';
            text += node.IsFix() ? static_cast<char>('0' + node.Dist) : '-';
        });
        return text;
    }

    // Members go in reverse order: the hold on the map first, the host last.
    engine::TestHost host;
    Village village;
    std::shared_ptr<VfMap> map;
};

// --- The search ---------------------------------------------------------------------------------------------

TEST_F(RouteTest, GoesStraightAndStartsAsItIsAsked) {
    RouteMap& routes = Load(Village::Plain(4, 4, '='));
    // Both ways have five steps and one turn. The asked direction decides, because starting in
    // another one costs 1, like a turn.
    EXPECT_EQ(Steps({0, 0}, {3, 2}, Dir::RIGHT), "RRRDD");
    EXPECT_EQ(Steps({0, 0}, {3, 2}, Dir::DOWN), "DDRRR");
    // Five road steps at 101 and one turn make 506.
    EXPECT_EQ(routes.Update(nullptr, 0, 0, 3, 2, Dir::DOWN)->Cost, 5 * 101 + 1);
    EXPECT_EQ(routes.GetRoute(nullptr, 1, 1, 1, 1, -1).size(), 1u);
    // Of several goals the nearest wins: (2,0) is two steps away.
    EXPECT_EQ(Steps(routes.GetRoute(nullptr, 0, 0, {{3, 3}, {2, 0}, {3, 0}}, -1)), "RR");
    // Without goals there is nothing to return, yet the search runs on as far as the opposite
    // corner.
    EXPECT_FALSE(routes.Update(nullptr, 0, 0, std::vector<Location>(), -1));
    EXPECT_TRUE(routes.Get(3, 3).IsFix());
    EXPECT_THAT([&] { Steps({4, -1}, {0, 0}); }, testing::ThrowsMessage<Error>("開始地点が範囲外:4,-1 / 4,4"));
    EXPECT_THROW(Steps({0, 0}, {0, 4}), RangeError);
}

TEST_F(RouteTest, TakesTheRoadAndWadesOnlyWhenItMust) {
    RouteMap& routes = Load({"=...=~=", "=====~="});
    // Six steps by road are cheaper than four straight across.
    EXPECT_EQ(Steps({0, 0}, {4, 0}), "DRRRRU");
    // Water fills column 5 in both rows. It is dear but not closed, so the route wades.
    EXPECT_EQ(Steps({4, 0}, {6, 0}), "RR");
    // A cell refused here is closed at any price, and the route stays empty.
    routes.CheckRouteMethod = [](const VfMapChip& chip) { return chip.ModelId() != WATER; };
    EXPECT_THAT(routes.GetRoute(nullptr, 4, 0, 6, 0, -1), testing::IsEmpty());
}

TEST_F(RouteTest, EntersABuildingByItsDoor) {
    RouteMap& routes = Load({"=ss=", "===="});
    const VfBuilding& shop = *map->GetBuildingFromLocation(1, 0);
    // The start touches the shop at (1,0), but the way goes round below and enters at (2,0).
    EXPECT_EQ(Steps(routes.GetRoute(nullptr, 0, 0, shop, -1)), "DRRU");
    EXPECT_EQ(routes.GetNearMapchip(nullptr, 0, 0, shop), map->GetMapchip(2, 0));
    // The cell from which the shop is entered, one step before the one above. From inside the shop
    // there is none.
    EXPECT_EQ(routes.GetNeighborMapchip(nullptr, 0, 0, shop), map->GetMapchip(2, 1));
    EXPECT_FALSE(routes.GetNeighborMapchip(nullptr, 1, 0, shop));
}

TEST_F(RouteTest, CorrectionsChangeTheCostOfAStep) {
    RouteMap& routes = Load({"==~"});
    // One step without a turn. Taking off the 1 that is added to the step leaves ten times the
    // corrected link cost.
    const auto cost = [&](int32_t xi) { return routes.Update(nullptr, xi, 0, xi + 1, 0, -1)->Cost - 1; };
    routes.SetCollectCost(GLOBAL, 1, 0, Pass::None, 200);
    // The ratio counts twice on an open link: 10 becomes 20, then 40, and times ten that is 400.
    EXPECT_EQ(cost(0), 400);
    routes.SetCollectCost(LOCAL, 0, 0, Dir::RIGHT, Pass::NG, 100);
    EXPECT_EQ(cost(0), 20000);  // the pass of one layer, the ratio of the other
    EXPECT_FALSE(routes.CheckPassNeighbor(0, 0, 1, 0));
    routes.SetCollectEnable(LOCAL, false);
    EXPECT_EQ(cost(0), 400);
    routes.ResetCollectCost(GLOBAL, {0, 0, 1, 1});
    EXPECT_EQ(cost(0), 100);

    // Water costs a hundred times a road step, until Pass::OK on its cell makes it as cheap as
    // road.
    EXPECT_EQ(cost(1), 10000);
    routes.SetCollectCost(GLOBAL, 2, 0, Pass::OK, 100);
    EXPECT_EQ(cost(1), 100);
    // Reset drops the corrections, but a layer that was switched off stays off.
    routes.Reset();
    EXPECT_EQ(cost(1), 10000);
    EXPECT_FALSE(routes.IsCollectEnable(LOCAL));
    EXPECT_THAT([&] { routes.CheckPassNeighbor(0, 0, 1, 1); },
                testing::ThrowsMessage<Error>("(0,0) と (1,1) は隣接していません"));
}

// The rules of the search without any of its short cuts, on a map without movers.
class PlainSearch {
public:
    // Node() computes the index from row and column, so the cells must be visited row by row.
    // Costs remain after a Run, so each search needs a new object.
    explicit PlainSearch(const VfMap& map) : map_(map) {
        map.ForEachCell(map.WholeArea(), [&](const VfMapChip& chip) { nodes_.emplace_back(chip.Xi(), chip.Yi()); });
    }

    // Takes the node with the lowest Hcost and queues each neighbour whose estimate does not get
    // worse, even one that was taken out before. With ratio 0 a step costs at most 1 and a turn,
    // less than the 10 per cell in the estimate, so a better way may turn up late. Returns the
    // goal's node, or null if it was not reached.
    const RouteNode* Run(const Location& start, const Location& goal, int32_t priorityDir) {
        first_ = map_.GetBuildingFromLocation(start.Xi, start.Yi);
        last_ = map_.GetBuildingFromLocation(goal.Xi, goal.Yi);
        PlainQueue open;
        // With Hcost 0 the start keeps its empty From against any way back whose estimate is above
        // 0, so the chain ends here.
        Node(start).Cost = Node(start).Hcost = 0;
        open.Push(&Node(start));
        const RouteNode* best = nullptr;
        while (RouteNode* const node = open.Pop()) {
            const Location here(node->Xi, node->Yi);
            if (here == goal && (!best || node->Cost < best->Cost)) best = node;
            // Once the goal is found, only nodes with a lower estimate than the goal's go on. The
            // goal itself is never expanded.
            for (int32_t dir = 0; dir < Dir::END && (!best || node->Hcost < best->Hcost); ++dir) {
                const Location there = here + Dir::GetCellOffset(dir);
                if (!map_.CheckDataRange(there.Xi, there.Yi)) continue;
                // A change of direction costs 1. The first step has no From, so it is compared
                // with priorityDir, where -1 asks for nothing.
                const bool turns = node->From ? there - here != here - Location(node->From->Xi, node->From->Yi)
                                              : priorityDir != -1 && dir != priorityDir;
                const int32_t g = node->Cost + Step(here, dir, there, there == goal) + turns;
                const int32_t f = g + 10 * (std::abs(there.Xi - goal.Xi) + std::abs(there.Yi - goal.Yi));
                RouteNode& next = Node(there);
                // An equal estimate passes, so the later of two equal ways wins. RouteMap must
                // decide such ties alike.
                if (f > next.Hcost) continue;
                next.From = node, next.Cost = g, next.Hcost = f;
                open.Push(&next);
            }
        }
        return best;
    }

private:
    RouteNode& Node(const Location& cell) { return nodes_[cell.Yi * map_.Width() + cell.Xi]; }

    // Each division drops its fraction, so the order matters. With ratio 50 and a link cost of 10,
    // base goes from 5 to 2, and the step costs 2 * 10 + 1 = 21.
    int32_t Step(const Location& here, int32_t dir, const Location& there, bool isGoal) const {
        const VfMapChip &from = *map_.GetMapchip(here.Xi, here.Yi), &to = *map_.GetMapchip(there.Xi, there.Yi);
        const VfMapChip::RouteCost& link = from.Neighbor[dir];
        Pass pass;
        int32_t ratio;
        map_.Route->GetCollectCost(GLOBAL, here.Xi, here.Yi, dir, pass, ratio);
        // Going straight from one building into another, with neither cell walkable, weighs five
        // times as much wherever weight is used.
        const bool through = from.Building() && to.Building() && from.Building() != to.Building() &&
                             !from.GetFooting().Walkable && !to.GetFooting().Walkable;
        const int32_t weight = through ? 5 * ratio : ratio;
        int32_t base = ratio * link.Cost / 100;
        // A pass matters where it contradicts the link: OK opens a closed one at PermitCost, NG
        // charges ProhibitCost on an open one. None applies the weight to an open link, and in the
        // remaining cases base stays as it is.
        if (pass == Pass::OK && !link.OK) base = weight * link.PermitCost / 100;
        if (pass == Pass::None && link.OK) base = base * weight / 100;
        if (pass == Pass::NG && link.OK) base = ratio * link.ProhibitCost / 100;
        const bool inFirst = first_ && to.Building() == first_, inLast = last_ && to.Building() == last_;
        // A cell that is not walkable may be entered at the normal price if the pass is OK, if it
        // is the goal, or if it belongs to the building at either end.
        const bool prohibited = pass != Pass::OK && !isGoal && !inFirst && !inLast && !to.GetFooting().Walkable;
        // The extra 1 is left out only inside the goal's building, when its structure has
        // InPriority.
        return (prohibited ? ratio * link.ProhibitCost * 10 / 100 : base * 10) +
               !(inLast && last_->Core()->Structure()->InPriority);
    }

    const VfMap& map_;
    std::vector<RouteNode> nodes_;
    const VfBuilding *first_ = nullptr, *last_ = nullptr;
};

TEST_F(RouteTest, FindsTheVeryRoutesOfThePlainRules) {
    std::mt19937 random(3);
    const auto draw = [&](uint32_t n) { return static_cast<int32_t>(random() % n); };
    RouteMap& routes = Load(Village::Plain(16, 16, '='));
    for (int32_t round = 0; round < 600; ++round) {
        // Braces draw from left to right, so the seed gives the same rounds everywhere.
        const std::array place{2 + draw(14), 1 + draw(15)};
        if (round % 5 == 0) map->Build(draw(MODELS), place[0], place[1], true);
        // Up to round 300 only buildings change; then corrections join in, with ratios from 0 to
        // 200 in steps of 50.
        if (round > 300 && round % 5 == 1) {
            const auto pass = static_cast<Pass>(draw(3) - 1);
            routes.SetCollectCost(GLOBAL, place[0], place[1], pass, draw(5) * 50);
        }
        const Location start{draw(16), draw(16)}, goal{draw(16), draw(16)};
        const int32_t dir = draw(5) - 1;
        PlainSearch plain(*map);
        const RouteNode* expected = plain.Run(start, goal, dir);
        const RouteNode* found = routes.Update(nullptr, start.Xi, start.Yi, goal.Xi, goal.Yi, dir);
        // Compares cell and summed cost at each node from the goal back. The check after the loop
        // makes sure that both chains end together.
        for (; expected && found; expected = expected->From, found = found->From) {
            ASSERT_EQ(std::tie(found->Xi, found->Yi, found->Cost), std::tie(expected->Xi, expected->Yi, expected->Cost))
                << "round " << round;
        }
        ASSERT_TRUE(!expected && !found) << "round " << round;
        if (round % 7 == 0) routes.Update(goal.Xi, goal.Yi);  // a flood leaves nothing behind either

        // A way that is asked for again and again follows each change.
        ASSERT_EQ(routes.GetRoute(nullptr, 0, 0, 15, 15, -1), Search({0, 0}, {15, 15}, -1)) << "round " << round;
    }
}

// Around a house there are often two ways of the same cost. The last hut's door leads off the map.
TEST_F(RouteTest, GetRouteFindsWhatTheWholeSearchFinds) {
    Load({"=====", "=h===", "===h=", "=====", "===h="});
    // One counter holds five digits to base 5: direction, start column and row, goal column and
    // row. i = 1000 gives direction -1, start (0,0) and goal (3,1).
    for (int32_t i = 0; i < 25 * 25 * 5; ++i) {
        const Location start(i / 5 % 5, i / 25 % 5), goal(i / 125 % 5, i / 625);
        const int32_t dir = i % 5 - 1;
        if (start == goal) continue;
        ASSERT_EQ(Steps(start, goal, dir), Steps(Search(start, goal, dir)))
            << start.Xi << "," << start.Yi << " to " << goal.Xi << "," << goal.Yi << " by " << dir;
    }
}

TEST_F(RouteTest, DrawsWhatItHasSeenForTheDeveloper) {
    Load({"====h=", "~~~~~~", "~~~~~~", "~~~~~~"});
    // These switches outlive the test, so they are put back even if it fails. The old PRINT is
    // captured before the next line changes it.
    const ScopeExit restore([print = bool{Config::PRINT}] { Debug::Route = false, Config::PRINT = print; });
    Debug::Route = Config::PRINT = true;
    testing::internal::CaptureStderr();
    Steps({0, 0}, {3, 0});
    // Three rows of five cells are drawn, not the whole map of four rows of six.
    EXPECT_THAT(testing::internal::GetCapturedStderr(),
                testing::HasSubstr("☆0102★●\n□□□■■\n■■■■■\n(0,0)road => (3,0)road\n"));
}

// --- The flood ----------------------------------------------------------------------------------------------

TEST_F(RouteTest, TheFloodKeepsToOpenWays) {
    RouteMap& routes = Load({"==~ss", "GGG==", "====="});
    routes.Update(0, 0);
    // (0,1) lies right below the start but gets 3, since the way leads through the middle of G.
    // (3,1) gets 6, since it is reached from below and not from the side of G.
    EXPECT_EQ(Reached(), "01---/32367/43456");
    routes.Update(0, 0, RouteGroup{1});
    EXPECT_EQ(Reached(), "01---/-----/-----");
    // Dist 2 is still reached, 3 is not. The limit stays for the floods below.
    routes.SeekMax = 2;
    routes.Update(3, 0);
    EXPECT_EQ(Reached(), "---01/----2/-----");  // out of the building where it began

    routes.SetCollectCost(LOCAL, 2, 0, Pass::OK, 100);
    routes.SetCollectCost(LOCAL, 1, 1, Pass::NG, 100);
    // With the water opened and the middle of G closed, the flood goes right instead of down. The
    // answer is true for the three cells reached and false for the shop.
    EXPECT_THAT(routes.GetWay(0, 0, {{false, false, false, true}}), ElementsAre(ElementsAre(true, true, true, false)));
    EXPECT_EQ(Reached(), "012--/-----/-----");
    EXPECT_THROW(routes.Update(9, 9), RangeError);
}

TEST_F(RouteTest, FindsTheNearestBuildingAndThenTheNext) {
    RouteMap& routes = Load({"~t~h~t", "======", "h~~~~~"});
    // Distance counts the steps to the cell before the door, here from (0,1) to (1,1).
    const auto first = routes.GetPassableBuilding(nullptr, 0, 1, TEA_HOUSE, 9);
    EXPECT_EQ(std::tuple(first->Building->xi_, first->Distance), std::tuple(1, 1));
    const auto second = first->Next();
    EXPECT_EQ(std::tuple(second.value().Building->xi_, second->Distance), std::tuple(5, 5));
    EXPECT_FALSE(second->Next());

    EXPECT_EQ(routes.GetPassableBuilding(nullptr, 0, 1, HUT, 9)->Distance,
              3);  // the nearer one has its back to the road
    EXPECT_FALSE(routes.GetPassableBuilding(nullptr, 0, 1, HUT, 2));
    // Without a model any building will do, and limit 0 still finds one whose door is at the
    // start.
    EXPECT_EQ(routes.GetPassableBuilding(nullptr, 3, 1, std::nullopt, 0)->Building->ModelId(), HUT);
}

TEST_F(RouteTest, SortsTargetsByTheirDistance) {
    RouteMap& routes = Load({"t~bb=", "=~bb=", "=====", "~h~~~"});
    VfMap::Buildings buildings = map->GetBuildings();  // tea house, bath, hut
    // This building has no place on the map, so its target has no Chip and the highest distance.
    buildings.push_back(std::make_shared<VfBuilding>());
    const auto describe = [](const RouteMap::Targets& targets) {
        std::vector<std::string> lines;
        for (const auto& t : targets) {
            lines.push_back((t.Chip ? t.Chip->ToString() : "none") + " " + std::to_string(t.Distance) +
                            (t.Pass ? std::string(" ") + At("URDL", t.Dir) : ""));
        }
        return lines;
    };
    // Targets with a way come first. The hut is only 1 away but has no Pass, so it follows the tea
    // house at 2.
    EXPECT_THAT(describe(routes.GetNearBuildings(nullptr, 1, 2, buildings, 99)),
                ElementsAre("(2,1) [12]bath 1 U", "(0,0) [10]tea house 2 U", "(1,3) [9]hut 1", "none 2147483647"));
    // The tea house would be 7 steps away, beyond the limit of 3.
    EXPECT_THAT(describe(routes.GetPassableBuildings(nullptr, 4, 0, buildings, 3)), ElementsAre("(3,0) [12]bath 0 L"));

    // The water at (1,1) is missing from the result.
    const std::vector cells{map->GetMapchip(0, 2), map->GetMapchip(1, 1), map->GetMapchip(4, 2)};
    EXPECT_THAT(describe(routes.GetPassableMapchips(nullptr, 2, 2, cells, 1)),
                ElementsAre("(4,2) [1]road 1 R", "(0,2) [1]road 1 L"));  // equals: the later first
}

TEST_F(RouteTest, MeasuresAnewWhatHasChanged) {
    RouteMap& routes = Load({"~~~~t", "====="});
    const auto measure = [&](int32_t seekMax) {
        const auto within_reach = routes.GetPassableBuildings(nullptr, 0, 1, map->GetBuildings(), seekMax);
        return within_reach.empty() ? -1 : within_reach[0].Distance;
    };
    EXPECT_EQ(measure(3), -1);
    EXPECT_EQ(measure(4), 4) << "further than was sought before";
    // The 4 is known by now, but the smaller limit must still hide it.
    EXPECT_EQ(measure(3), -1);
    // From here on, each change to the map or its corrections must void the distances measured
    // before.
    map->Build(WATER, 2, 1, true);
    EXPECT_EQ(measure(4), -1);
    for (const int32_t xi : {2, 3}) routes.SetCollectCost(LOCAL, xi, 1, Pass::OK, 100);
    EXPECT_EQ(measure(4), 4);
    routes.SetCollectEnable(LOCAL, false);
    EXPECT_EQ(measure(4), -1);
}

// --- Within the cells ---------------------------------------------------------------------------------------

TEST_F(RouteTest, WalksAroundAPost) {
    RouteMap& routes = Load({".i."});
    const PointF start = map->GetGridCenter({0, 0}, {1, 1});
    EXPECT_THAT(routes.GetObstacleRoute(nullptr, start.X, start.Y, {0, 0}, -1), ElementsAre(start));

    std::vector<Location> places;
    for (const PointF& point : routes.GetObstacleRoute(nullptr, start.X, start.Y, {2, 0}, Dir::DOWN)) {
        Location cell, place;
        map->GetGridLocation(point, cell, place);
        // Numbers the places across the map, three to a cell: place (0,2) of cell (2,0) becomes
        // (6,2).
        places.push_back(cell * 3 + place);
    }
    // Only the start, the turn and the end are listed: one place down, then straight past the
    // post.
    EXPECT_THAT(places, ElementsAre(Location(1, 1), Location(1, 2), Location(6, 2)));

    // From beside the middle of its place, the first leg still runs along the grid.
    const auto points = routes.GetObstacleRoute(nullptr, start.X + 1, start.Y - 1, {1, 0}, -1);
    ASSERT_EQ(points.size(), 2u);
    // Along this axis of the grid, X changes twice as much as Y.
    EXPECT_NEAR((points[1] - points[0]).X, 2 * (points[1] - points[0]).Y, 1e-3);

    routes.CheckRouteMethod = [](const VfMapChip&) { return false; };
    EXPECT_THAT(routes.GetObstacleRoute(nullptr, start.X, start.Y, {2, 0}, -1), ElementsAre(start));
}

}  // namespace
}  // namespace framework
