// 300 people queue at 40 buildings while the town is rebuilt around them. MIYAKO_TOWN_TICKS=50000 is the long run.
#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>
#include <map>
#include <set>

#include "framework/map/vf_map_chip.h"
#include "framework/core/vf_util.h"
#include "framework/mapobjects/start_places.h"
#include "tests/fixtures/townsfolk.h"
#include "tests/fixtures/world_stage.h"

namespace framework {
namespace {

using fixture::BusyTown;
using fixture::Visitor;

// Text without a leading number counts as 0 ticks.
int GetTicks() {
    const char* const ticks = std::getenv("MIYAKO_TOWN_TICKS");
    return ticks ? std::atoi(ticks) : 1500;
}

// Looks at the town after each tick. The first thing that is wrong ends the test.
class Watch {
public:
    // Keeps a reference, so the town must outlive the watch.
    explicit Watch(const BusyTown& town) : town_(town) {}

    // Call it once after each tick, because the counters count calls. The sum at the end compares
    // the entries in all lists with the people who have booked, which shows someone listed twice
    // or missing from every list.
    void Look() {
        for (const Visitor* const person : town_.world->GetObjects<Visitor>()) LookAt(*person);
        std::size_t listed = 0;
        for (const auto& building : town_.Map().buildings_) {
            for (int32_t group = 0; group < building->GetNodeGroupNum(); ++group) listed += LookAt(*building, group);
        }
        const auto has_booked = [](const Visitor* person) { return person->TargetBuild() != nullptr; };
        ASSERT_EQ(listed, std::ranges::count_if(town_.world->GetObjects<Visitor>(), has_booked));
        CheckKnownRoutes();
    }

    bool knows_places = true;  // those of a line are not saved, and may be laid out differently afterwards
    int longest_wait = 0;
    std::size_t longest_line = 0;

private:
    struct Person {
        int idle = 0, seated = 0, waiting = 0, visits = 0;
    };
    struct Line {
        int with_gap = 0, with_room = 0;
    };
    // Length of the current unbroken run: one more while it goes on, 0 at the first miss.
    static int Count(int& ticks, bool goes_on) { return ticks = goes_on ? ticks + 1 : 0; }

    // FAIL leaves only this function, and Look carries on. Live notices the failure afterwards and
    // stops the run.
    void LookAt(const Visitor& person) {
        Person& seen = people_.at(static_cast<std::size_t>(person.Id));
        const bool stands = person.Position == person.LastPosition;
        // Follows the chain of those who start from his cell until he is found or it ends. Only
        // someone standing still must be in it.
        const MapObject* known = town_.Map().Places->GetFirst(StartPlaces::Find(person.GetLocation()));
        while (known && known != &person) known = known->StartLink().next;
        if (stands && !known) FAIL() << person.Id << " is not known to stand there";
        if (!person.GetMapchip()) FAIL() << person.Id << " left the map";
        if ((person.Position - person.LastPosition).Length() > 2.24f) FAIL() << person.Id << " jumped";
        // Standing without waiting in a line or having arrived is allowed for four ticks in a row;
        // the fifth fails.
        if (Count(seen.idle, stands && !person.IsWaiting() && !person.targetNodeArrived_) > 4)
            FAIL() << person.ToString();
        // The reset must come before the count below, or two stays in a row would add up to one
        // that is too long.
        if (std::exchange(seen.visits, person.visits) != person.visits) seen.seated = 0;  // he may book the same again
        if (Count(seen.seated, person.targetNodeArrived_) > Visitor::LONGEST_STAY) FAIL() << person.Id << " sits on";
        longest_wait = std::max(longest_wait, Count(seen.waiting, person.IsWaiting()));

        VfBuilding* const building = person.TargetBuild();
        // Only someone at rest, whose task has a first child without children of its own, is held
        // to his exact place.
        if (!knows_places || !building || !stands || !person.task_->First() || !person.task_->First()->Childs.empty())
            return;
        // This is the place for one who is inside. For one who waits, the place in his line is
        // asked for below.
        library::Point spot = building->GetUsagePosition(person.targetNodeGroup_, person.targetNodeId_);
        int32_t dir = 0;
        if (person.IsWaiting()) {
            building->GetOuterQueuePosition(nullptr, library::Point(person.Position), person.targetNodeGroup_,
                                            person.targetOuterQueueLocation_, person.targetOuterQueueIndex_, spot, dir);
        }
        if ((person.Position - library::PointF(spot)).Length() > 1.5f) {
            FAIL() << person.Id << " stands at " << person.Position.ToString() << " for " << spot.ToString();
        }
    }

    // Returns the number of people listed. With a return value it cannot use FAIL, so it reports
    // by ADD_FAILURE and goes on.
    std::size_t LookAt(const VfBuilding& building, int32_t group) {
        const std::vector<MapObject*> all = building.GetQueueObjects(group, true);
        std::set<int32_t> seats, places;
        std::set<std::pair<int32_t, int32_t>> slots;
        for (const MapObject* const person : all) {
            // insert tells whether the value was new, so the second person at the same seat gives
            // false. In a line both the index and the pair of outer line and outer index must be
            // unique.
            const bool is_alone =
                !person->IsWaiting()
                    ? seats.insert(person->targetNodeId_).second
                    : places.insert(person->targetQueueIndex_).second &&
                          slots.emplace(person->targetOuterQueueLocation_, person->targetOuterQueueIndex_).second;
            if (!is_alone) ADD_FAILURE() << person->Id << " shares a place at " << building.ToString();
        }
        if (group == 0 && building.GetVisitorNum() != std::ssize(all))
            ADD_FAILURE() << building.ToString() << " miscounts";
        const int32_t capacity = building.GetUsageCapacity(group);
        if (std::ssize(seats) > capacity) ADD_FAILURE() << building.ToString() << " is too full";

        // A gap moves back by one place a tick at the least, but the next may open before it has reached the end.
        Line& line = lines_[{building.xi_ * 100 + building.yi_, group}];
        // The indices are unique, so without a gap the highest is one less than their number. With
        // 0, 1 and 3 the highest is 3 for three people: place 2 is empty.
        const bool has_gap = !places.empty() && *places.rbegin() >= std::ssize(places);
        if (Count(line.with_gap, has_gap) > 100) ADD_FAILURE() << "a place is lost at " << building.ToString();
        // Somebody waits although a seat is free. Twelve ticks in a row are allowed for moving up.
        if (Count(line.with_room, !places.empty() && std::ssize(seats) < capacity) > 12) {
            ADD_FAILURE() << "nobody goes into " << building.ToString();
        }
        longest_line = std::max(longest_line, places.size());
        return all.size();
    }

    // From building to building, by the crowds in them. What is remembered of earlier ticks must still hold.
    void CheckKnownRoutes() {
        RouteMap& routes = *town_.Map().Route;
        const auto find_routes = [&] {
            std::vector<RouteMap::Route> found;
            for (std::size_t i = 1; i < town_.Map().buildings_.size(); ++i) {
                const VfBuilding &from = *town_.Map().buildings_[i - 1], &to = *town_.Map().buildings_[i];
                found.push_back(routes.GetRoute(nullptr, from.xi_, from.yi_, to.xi_, to.yi_, -1));
            }
            return found;
        };
        // Asked in every look, so that routes are remembered from tick to tick. In each 40th look
        // ForgetSteps clears that memory, and the new search must give the same routes, as nothing
        // has moved in between.
        const auto known = find_routes();
        if (++looks_ % 40 != 0) return;
        routes.ForgetSteps();
        ASSERT_EQ(known, find_routes());
    }

    const BusyTown& town_;
    int32_t looks_ = 0;
    // The braces give a size here, since a Person cannot be made from a number. One extra entry
    // lets the id serve as the index.
    std::vector<Person> people_{BusyTown::PEOPLE + 1};  // by id
    // The key is xi_ * 100 + yi_ with the group: (3,12) gives 312, which is unique while yi_ stays
    // below 100. A new building on the same corner takes over the old counts.
    std::map<std::pair<int32_t, int32_t>, Line> lines_;
};

class Town : public testing::Test {
protected:
    // Every 50th tick starts with a rebuild, so people meet the changed town in that same tick.
    // FAIL ends only this loop; the checks that follow Live in a test still run.
    static void Live(BusyTown& town, int ticks, const std::function<void()>& look = {}) {
        for (int tick = 1; tick <= ticks; ++tick) {
            if (tick % 50 == 0) town.Rebuild();
            town.Tick();
            // Calling an empty std::function would throw.
            if (look) look();
            if (HasFailure()) FAIL() << "in tick " << tick;
        }
    }

    fixture::WorldStage stage;
    fixture::Village village;
};

TEST_F(Town, NobodyIsStuckAndNoPlaceIsLostWhileItIsRebuilt) {
    BusyTown town(village, 1);
    Watch watch(town);
    Live(town, GetTicks(), [&] { watch.Look(); });

    int visits = 0, fewest = INT32_MAX;
    for (const Visitor* const person : town.world->GetObjects<Visitor>()) {
        visits += person->visits;
        fewest = std::min(fewest, person->visits);
    }
    // A rebuild must keep the number of buildings.
    EXPECT_EQ(town.Map().buildings_.size(), BusyTown::BUILDINGS);
    // 1500 ticks ask for more than 375 visits in all. The fewest per person need only be 0 then,
    // but 10 in a run of 50000.
    EXPECT_GT(visits, GetTicks() / 4);
    EXPECT_GE(fewest, GetTicks() / 5000);
    EXPECT_GE(watch.longest_line, 6u);
    // No wait can last 3000 ticks in a run of 1500, so this limit matters in longer runs.
    EXPECT_LT(watch.longest_wait, 3000);
    RecordProperty("visits", visits);
    RecordProperty("longest_wait", watch.longest_wait);
    RecordProperty("longest_line", static_cast<int>(watch.longest_line));
}

// Beyond its two places a shop has no line: the others wait at its walls.
TEST_F(Town, NoPlaceIsLostBetweenTheOuterLinesAndTheInnerOne) {
    BusyTown town(village, 7);
    // Changes the structure data of the shop itself, for all its frame sets, before the first
    // tick.
    for (ChipStructure::FrameSet& set : ChipStructure::Data(fixture::FOLDER)[fixture::SHOP]->Frames) {
        set.Queue[0].Point = ChipStructure::QueuePoints::Outside;
    }
    Watch watch(town);
    // A set of ids, so someone who waits outside several times counts once.
    std::set<int64_t> outside;
    Live(town, GetTicks(), [&] {
        watch.Look();
        for (const Visitor* const person : town.world->GetObjects<Visitor>()) {
            if (person->targetOuterQueueLocation_ != -1) outside.insert(person->Id);
        }
    });
    EXPECT_GT(outside.size(), 5u);
    EXPECT_LT(watch.longest_wait, 3000);
}

// A step across a corner passes one of the two cells beside it.
bool CanStep(const VfMapChip& from, const VfMapChip& to) {
    // Cells in one row or column are asked directly. Otherwise both halves of the way over the
    // same corner must be open: from (2,3) to (3,4) over (2,4) or over (3,3). Those inner calls
    // are straight, so the recursion ends there.
    if (from.Xi() == to.Xi() || from.Yi() == to.Yi()) {
        return from.CheckRoute(library::Dir::GetDirect(from.Xi(), from.Yi(), to.Xi(), to.Yi(), true));
    }
    const auto over = [&](const VfMapChip* corner) { return CanStep(from, *corner) && CanStep(*corner, to); };
    return over(from.Map()->GetMapchip(from.Xi(), to.Yi())) || over(from.Map()->GetMapchip(to.Xi(), from.Yi()));
}

// A sleeve may brush one.
TEST_F(Town, NobodyWalksThroughAWall) {
    BusyTown town(village, 2);
    // By id: the cell of the tick before, and the cell he entered by a forbidden step, null if
    // there is none.
    std::vector<const VfMapChip*> last(BusyTown::PEOPLE + 1), forbidden(last.size());
    // There is no rebuild in this loop, so a wall cannot appear around somebody.
    for (int tick = 0; tick < GetTicks() / 2; ++tick) {
        town.Tick();
        for (const Visitor* const person : town.world->GetObjects<Visitor>()) {
            const VfMapChip* const to = person->GetMapchip();
            // Null in the first tick, when there is no step to judge yet.
            const VfMapChip* const from = std::exchange(last[person->Id], to);
            // Kept while he stays in the cell, because at first he is only at its edge. The next
            // allowed step clears it.
            if (from && from != to) forbidden[person->Id] = CanStep(*from, *to) ? nullptr : to;
            const library::PointF at = town.Map().GetCellLocationF(person->Position);
            // True if the fraction lies between 0.1 and 0.9: 7.05 is not deep, 7.2 is. It must
            // hold on both axes, so the rim of a cell does not count.
            const auto is_deep = [](float cells) { return std::abs(cells - std::floor(cells) - 0.5f) < 0.4f; };
            ASSERT_FALSE(forbidden[person->Id] && is_deep(at.X) && is_deep(at.Y))
                << person->Id << " is in " << to->ToString() << " in tick " << tick;
        }
    }
}

TEST_F(Town, ThoseInALineSeldomStandOnEachOther) {
    BusyTown town(village, 6);
    int places = 0, shared = 0;
    for (int tick = 1; tick <= 1000; ++tick) {
        town.Tick();
        if (tick % 100 != 0) continue;
        for (const auto& building : town.Map().buildings_) {
            for (const auto& line : building->queuePositions_) {
                for (auto place = line.begin(); place != line.end(); ++place, ++places) {
                    // Compares a place with those before it in its line and counts it once at
                    // most, however many are near. The first has none before it.
                    shared += std::any_of(line.begin(), place, [&](const auto& other) {
                        return std::hypot(other[0] - (*place)[0], other[1] - (*place)[1]) < 4;
                    });
                }
            }
        }
    }
    // Makes sure that the share below rests on enough places. With 1500 of them, at most 14 may be
    // shared.
    EXPECT_GT(places, 1000);
    EXPECT_LT(shared, places / 100);
}

TEST_F(Town, TheSameSeedGivesTheSameTown) {
    // Each call builds a town of its own and lets it live through the same rebuild ticks, so the
    // seed is what differs between calls.
    const auto after = [&](int64_t seed) {
        BusyTown town(village, seed);
        Live(town, GetTicks() / 5);
        std::vector<std::string> people;
        for (const Visitor* const person : town.world->GetObjects<Visitor>()) {
            people.push_back(person->Position.ToString() + person->task_->ToString() +
                             std::to_string(person->targetQueueIndex_));
        }
        return people;
    };
    const auto first = after(3);
    EXPECT_TRUE(first == after(3));
    // Another seed must give another town, or the equality above would prove little.
    EXPECT_FALSE(first == after(4));
}

TEST_F(Town, GoesOnAfterItWasSavedAndLoaded) {
    BusyTown town(village, 5);
    // Stops just before the rebuild due at tick 400; the last one was at 350.
    Live(town, 399);
    const std::vector<uint8_t> save = town.Save();
    BusyTown loaded(save);
    // Compared byte by byte before either town ticks again, so loading may not change anything
    // that is saved.
    EXPECT_TRUE(loaded.Save() == save);
    for (const Visitor* const person : town.world->GetObjects<Visitor>()) {
        // People are matched by id and their targets by text, as the two worlds hold separate
        // objects. No target gives an empty text on both sides.
        const VfBuilding* const target = loaded.world->GetObject<Visitor>(person->Id)->TargetBuild();
        EXPECT_EQ(target ? target->ToString() : "", person->TargetBuild() ? person->TargetBuild()->ToString() : "");
    }
    Watch watch(loaded);
    watch.knows_places = false;
    // Ticks count from 1 again, so the loaded town is first rebuilt at 50. The watch is new too,
    // and its counters start at 0.
    Live(loaded, 400, [&] { watch.Look(); });
}

}  // namespace
}  // namespace framework
