// One or a few movers: their ways, doors and queues. Cells are 40 × 20 pixels.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "framework/core/class_table.h"
#include "framework/map/vf_map_chip.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "tests/fixtures/townsfolk.h"
#include "tests/fixtures/world_stage.h"

namespace framework {
namespace {

using fixture::Village;
using fixture::Walker;
using library::Dir;
using library::Location;
using library::Point;
using library::PointF;
using testing::ElementsAre;
using testing::IsEmpty;

// A map that writes down the frame number of each report about a door, so a test can see how long
// a passage lasted and whether it went on or began anew.
class DoorMap : public fixture::VillageMap {
public:
    void OnDoorEnter(MapObject&, int64_t, VfBuilding*, const std::string&, const PointF&, const PointF&,
                     int32_t frame) override {
        frames.push_back(frame);
    }
    std::vector<int32_t> frames;
};

class Mover : public testing::Test {
protected:
    // The map joins the world before the village fills it, so movers and buildings find it in its
    // place. The world keeps it alive; the member and the reference returned here only point to
    // it. A test gives its own map class to override the map's events.
    template <class Map = fixture::VillageMap>
    Map& Load(const Village::Rows& rows) {
        const auto loaded = stage.world->Add(std::make_shared<Map>());
        village.Load(*loaded, rows);
        map = loaded.get();
        return *loaded;
    }

    std::shared_ptr<Walker> Add(int32_t xi, int32_t yi) { return Walker::Add(*map, xi, yi); }
    Point Center(int32_t xi, int32_t yi) const { return map->GetCellCenter(xi, yi); }

    // Returns the cells that it came through.
    std::vector<Location> Finish(const MapObject& mover) {
        std::vector<Location> cells{mover.GetLocation()};
        // The limit ends the loop for a mover that never arrives. The count stays in the member,
        // so a test can check the time or run a second world for just as long.
        for (ticks = 0; !mover.task_->Empty() && ticks < 2000; ++ticks) {
            stage.Ticks();
            // Only changes are noted. A cell that is entered twice is therefore listed twice, and
            // the first entry is the cell where the mover stood.
            if (mover.GetLocation() != cells.back()) cells.push_back(mover.GetLocation());
        }
        return cells;
    }

    fixture::WorldStage stage;
    Village village;
    VfMap* map = nullptr;
    int ticks = 0;
};

// --- Ways ---------------------------------------------------------------------------------------------------

TEST_F(Mover, KeepsToTheRoadAndLosesNoTimeAtCorners) {
    Load({"====~", "~~~=~", "====~", "=~~~~", "====="});
    const auto mover = Add(0, 0);
    // The goal is a little off the middle of its cell, which a strict route has to reach exactly.
    const Point goal = Center(4, 4) + Point(2, 1);
    mover->task_->AddRoute(goal, true);
    EXPECT_EQ(mover->GetTargetPoint(), PointF(goal));
    const std::vector<Location> cells = Finish(*mover);
    // The road winds through all of its cells: 4 in the first row, 1, 4, 1 and then 5. Fewer would
    // mean a short cut over the water.
    EXPECT_EQ(cells.size(), 15u);
    for (const Location& cell : cells) EXPECT_EQ(map->GetMapchip(cell.Xi, cell.Yi)->ModelId(), fixture::ROAD);
    EXPECT_EQ(mover->Position, PointF(goal));
    EXPECT_EQ(mover->dir_, Dir::RIGHT);
    // The way is 14 × 22.36 + 2.24 ≈ 315.3 pixels, or 141.4 ticks, rounded up. If the rest of a
    // step were lost at each of the four corners, the number would be higher.
    EXPECT_EQ(ticks, 142);  // 14.1 cells of 22.36 pixels, at 2.23 a tick
}

TEST_F(Mover, HasARoutePointInEachCellAlsoBesideTheOrigin) {
    Load({"=", "=", "=", "="});
    const auto mover = Add(0, 0);
    // The goal is added after the middle of its own cell, so the last point appears twice when the
    // goal is that middle. The middle of (0, 1) is (0, 20): an x of 0 is a place like any other
    // and must not be read as no place.
    EXPECT_THAT(mover->GetRoute(*map->GetMapchip(0, 3)),
                ElementsAre(Center(0, 0), Center(0, 1), Center(0, 2), Center(0, 3), Center(0, 3)));
    // Start and goal share a cell here, and its middle still comes first.
    EXPECT_THAT(mover->GetRoute(22, 11), ElementsAre(Center(0, 0), Point(22, 11)));
    EXPECT_NEAR(mover->GetRouteDistance(Center(0, 2).X, Center(0, 2).Y), 44.72, 0.01);

    // There is no way to this goal. The task has to end by itself and leave the mover where it
    // was.
    mover->task_->AddRoute(500, 500, true);  // outside the map
    Finish(*mover);
    EXPECT_EQ(mover->Position, PointF(Center(0, 0)));
}

TEST_F(Mover, StaysOnItsSideOfTheStreetAndStopsInTheGoalsCellUnlessStrict) {
    Load({"~~~~~", "====="});
    for (const bool strict : {false, true}) {
        const auto mover = Add(0, 1);
        // The mover starts 2 to the right of the middle of its cell and 4 above it. Without strict
        // it keeps this distance along the street and ends with it; with strict it ends at the
        // goal's own offset of (4, 4).
        mover->Position += PointF(2, -4);
        mover->task_->AddRoute(Center(4, 1) + Point(4, 4), strict);
        Finish(*mover);
        const PointF expected = Center(4, 1) + (strict ? Point(4, 4) : Point(2, -4));
        // The position is a sum of many small steps, so it is compared with a tolerance.
        EXPECT_LT((mover->Position - expected).Length(), 0.01f) << mover->Position.ToString();
    }
}

TEST_F(Mover, WalksAroundAPost) {
    Load({"~~~~~", "==i==", "~~~~~"});
    const auto mover = Add(0, 1);
    mover->task_->AddRoute(Center(4, 1), true);
    // The straight way would take about 40 ticks (4 × 22.36 / 2.23), so 100 leave room for the
    // detour.
    for (int i = 0; i < 100; ++i) {
        stage.Ticks();
        Location cell, place;
        map->GetGridLocation(mover->Position, cell, place);
        EXPECT_EQ(cell.Yi, 1);
        // The post fills only the middle one of the nine places in its cell. The mover may cross
        // the cell but not that place, and with water on both sides it cannot leave the row
        // either.
        EXPECT_FALSE(cell == Location(2, 1) && place == Location(1, 1));
    }
    EXPECT_EQ(mover->Position, PointF(Center(4, 1)));
}

TEST_F(Mover, EntersABuildingByItsDoor) {
    Load({".ss", "==="});
    VfBuilding* const shop = map->GetBuildingFromLocation(1, 0);
    const auto mover = Add(0, 0);
    mover->task_->AddRoute(shop);
    // The shop's nearer cell (1, 0) is right beside the start, yet the way leads along the street
    // to (2, 0), where the door is.
    EXPECT_THAT(Finish(*mover),
                ElementsAre(Location(0, 0), Location(0, 1), Location(1, 1), Location(2, 1), Location(2, 0)));
    EXPECT_EQ(mover->GetBuilding(), shop);

    // Holding the building keeps the pointer good after it is pulled down, so the call below tests
    // how a removed building is refused and does not read freed memory.
    const auto kept = shop->shared_from_this();
    map->Destruct(*shop->Mapchip());
    EXPECT_THROW(mover->task_->AddRoute(shop), library::ArgumentError);
    EXPECT_THROW(mover->task_->AddQueue(nullptr, 0, -1), library::ArgumentError);
}

TEST_F(Mover, HooksFireAfterTheirDelayAndGoWithTheTasks) {
    struct Hooked : Walker {
        using Walker::Walker;
        void OnPassageHook(const std::vector<int32_t>& args) override {
            fired.push_back(args[0]);
            // Clearing the tasks takes the waiting hooks with it. The hook with a delay of 4 was
            // due one tick later and must not fire any more.
            if (args[0] == 3) task_->Clear();
        }
        std::vector<int32_t> fired;
    };
    Load({"==="});
    const auto mover = Walker::Add<Hooked>(*map, 0, 0);
    // The delay is also passed as the argument, so the list of fired hooks tells which ones came
    // and in what order.
    for (const int32_t delay : {0, 3, 4}) mover->AddPassageHook({map->GetMapchip(1, 0)}, delay, {delay});
    stage.Ticks(5);
    EXPECT_THAT(mover->fired, IsEmpty());
    mover->Position = Center(1, 0);
    stage.Ticks();
    // The mover leaves the cell after a single tick there. The delays run on all the same, counted
    // from the tick in which it stood in the cell.
    mover->Position = Center(2, 0);
    stage.Ticks(2);
    EXPECT_THAT(mover->fired, ElementsAre(0));
    stage.Ticks();
    EXPECT_THAT(mover->fired, ElementsAre(0, 3));
    stage.Ticks(5);
    EXPECT_THAT(mover->fired, ElementsAre(0, 3));
}

TEST_F(Mover, FollowsInTheStepsOfItsLeaderWhileThatLives) {
    Load({"=========="});
    const auto leader = Add(0, 0), follower = Add(0, 0);
    // The follower repeats the leader's places five ticks late, which is 5 × 2.23 ≈ 11 pixels on a
    // straight road.
    follower->task_->AddTrace(leader.get(), 5);
    leader->task_->AddRoute(Center(9, 0), true);
    // The leader needs about 90 ticks for its nine cells, so it is still walking when the distance
    // is measured.
    stage.Ticks(50);
    EXPECT_EQ(leader->GetTracer(), follower.get());
    EXPECT_NEAR((leader->Position - follower->Position).Length(), 5 * 2.23, 0.1);

    // Put back to the start, the follower would jump to the leader's trail if the trace still
    // worked.
    follower->Position = Center(0, 0);
    leader->Dispose();
    stage.Ticks(3);
    EXPECT_EQ(follower->Position, PointF(Center(0, 0)));
}

TEST_F(Mover, TellsTheMapOfADoorThatItGoesThrough) {
    DoorMap& doors = Load<DoorMap>({"=======", "======="});
    const auto mover = Add(0, 0), passer = Add(3, 1);
    mover->task_->AddRoute(Center(6, 0), true);
    stage.Ticks(3);  // it has found no door around
    const PointF middle = Center(3, 0);
    // The sill lies across the street in cell (3, 0) and is added while the mover is on its way.
    // The search for doors therefore cannot be done once at the start.
    map->AddDoor(nullptr, middle + PointF(10, -5), middle + PointF(-10, 5), 4, "gate");
    // The map must hear nothing of this one. His reports would mix with the mover's and break the
    // count from 0 upwards that is checked below.
    passer->Position = middle;  // stands in it, and means to go nowhere
    Finish(*mover);
    ASSERT_GE(doors.frames.size(), 3u);
    for (std::size_t i = 0; i < doors.frames.size(); ++i) EXPECT_EQ(doors.frames[i], i);

    doors.frames.clear();
    mover->task_->AddRoute(Center(0, 0), true);
    while (doors.frames.empty() && !mover->task_->Empty()) stage.Ticks();
    // The door disappears in the middle of the passage, after the first report. No further frame
    // may follow for a door that is gone.
    map->ClearDoors();
    Finish(*mover);
    EXPECT_THAT(doors.frames, ElementsAre(0));
}

TEST_F(Mover, GoesOnThroughADoorAfterALoad) {
    fixture::RegistTownsfolk();
    // A saved world names its classes, so the map's class must be in the table before it can be
    // loaded again. The table outlives a single test, hence the question whether the name is
    // already there.
    if (ClassTable<WorldObject>::GetName(typeid(DoorMap)).empty()) ClassTable<WorldObject>::Regist<DoorMap>("DoorMap");
    DoorMap& doors = Load<DoorMap>({"======="});
    const PointF middle = Center(3, 0);
    map->AddDoor(nullptr, middle + PointF(10, -5), middle + PointF(-10, 5), 8, "gate");
    const auto mover = Add(0, 0);
    mover->task_->AddRoute(Center(6, 0), true);
    while (mover->Position.X <= middle.X) stage.Ticks();  // over the sill: no move that is left crosses it
    library::ByteArrayOutputStream save;
    stage.world->Serialize(save);
    // The second world is made from the state just after the sill was crossed. From here on both
    // run separately.
    fixture::BusyTown loaded(save.ToByteArray());

    doors.frames.clear();
    Finish(*mover);
    // Both worlds run for the same number of ticks, those that Finish has counted.
    for (int i = 0; i < ticks; ++i) loaded.Tick();
    ASSERT_FALSE(doors.frames.empty());
    // The first frame after the save is above 0, so the passage was still under way. If the loaded
    // mover began it anew, its list would start with 0 and differ from the other.
    EXPECT_GT(doors.frames[0], 0);
    EXPECT_EQ(dynamic_cast<DoorMap&>(loaded.Map()).frames, doors.frames);
}

TEST_F(Mover, IsCutIntoStripsAtAWall) {
    Load(Village::Plain(5, 5));
    const auto mover = Add(2, 2);
    // Each strip is reduced to its left edge, right edge and depth.
    const auto edges = [&] {
        std::vector<std::array<float, 3>> strips;
        for (const RenderPartition& strip : mover->GetRenderPartition(24)) {
            strips.push_back({strip.Clip.X, strip.Clip.Right(), strip.Depth});
        }
        return strips;
    };
    using Strip = std::array<float, 3>;
    // Behind a wall a strip takes the depth just below the normal layer of the mover's cell, so
    // the wall is drawn over it.
    const float own = mover->GetDepth(), behind = mover->GetMapchip()->GetDepth(DepthLayer::Normal) - 1;
    // Without walls there is one strip around the mover's middle at x = 20, with 124 pixels to
    // each side.
    EXPECT_THAT(edges(), ElementsAre(Strip{-104, 144, own}));
    map->GetMapchip(1, 3)->SetBorder(Dir::UP, true);
    map->GetMapchip(3, 1)->SetBorder(Dir::LEFT, true);
    // Cell (2, 2) reaches from x = 0 to 40. The walls stand at its two neighbours in front, so
    // what sticks out on either side goes behind them, and only the part above the own cell keeps
    // its depth. That part comes last.
    EXPECT_THAT(edges(), ElementsAre(Strip{-104, 0, behind}, Strip{40, 144, behind}, Strip{0, 40, own}));
    EXPECT_EQ(mover->GetRenderPartition(24)[0].Clip.Height, 250);
    mover->Position = Center(0, 0);
    EXPECT_EQ(edges().size(), 1u);
}

// --- Queues -------------------------------------------------------------------------------------------------

class Queue : public Mover {
protected:
    // A street along the fronts of a tea house, a shop, a bath and a manor.
    void SetUp() override {
        // Rows 2 and 3 are the street. Each building is fetched by its last cell in row 1, which
        // also is the cell that the tests count from.
        Load({"...............bb.mmm", "......t...ss...bb.mmm", "=====================", "....................."});
        tea = map->GetBuildingFromLocation(6, 1);
        shop = map->GetBuildingFromLocation(11, 1);
        bath = map->GetBuildingFromLocation(16, 1);
        manor = map->GetBuildingFromLocation(20, 1);
    }
    // Sets a new walker on the street in row 2 and lets him queue at once. The −1 asks for no
    // particular seat.
    std::shared_ptr<Walker> Send(VfBuilding* building, int32_t fromXi, int32_t group = 0, bool forceHead = false) {
        const auto mover = Add(fromXi, 2);
        mover->StartQueue(building, group, -1, forceHead);
        return mover;
    }
    // Both calls are needed: the first gives up the place in the building's line, and the second
    // stops the walk that was leading there.
    static void Leave(MapObject& mover) {
        mover.ClearQueue();
        mover.task_->Clear();
    }
    // This is the data of the model, not of one building, so a change acts on each building of
    // that kind. The tests make it before they send anyone.
    static ChipStructure& Structure(int32_t model) { return *ChipStructure::Data(fixture::FOLDER)[model]; }

    VfBuilding *tea = nullptr, *shop = nullptr, *bath = nullptr, *manor = nullptr;
};

TEST_F(Queue, TheFirstTakesTheSeatAndTheOthersStandInLineFacingForward) {
    std::vector<std::shared_ptr<Walker>> people;
    for (int i = 0; i < 6; ++i) {
        people.push_back(Send(tea, 0));
        // The way to the tea house takes about 60 ticks, so each one has arrived before the next
        // sets out.
        stage.Ticks(100);
    }
    EXPECT_TRUE(people[0]->targetNodeArrived_ && people[0]->task_->Empty());
    EXPECT_EQ(people[0]->Position, PointF(tea->GetUsagePosition(0, 0)));
    EXPECT_EQ(people[1]->GetLocation(), Location(6, 2));
    EXPECT_EQ(people[1]->dir_, Dir::UP);
    for (int i = 2; i < 6; ++i) {
        const PointF ahead = people[i - 1]->Position - people[i]->Position;
        // The first is in the seat and not in the line, so the second has queue index 0 and
        // everyone after him is one below his number.
        EXPECT_EQ(people[i]->targetQueueIndex_, i - 1);
        EXPECT_EQ(people[i]->GetLocation().Yi, 2);
        EXPECT_NEAR(ahead.Length(), 11, 4.5) << i;
        // Each one looks to the person before him, also where the line bends.
        EXPECT_EQ(people[i]->dir_, map->GetDirect(ahead.X, ahead.Y));
    }
    EXPECT_EQ(tea->GetLastQueueIndex(0), 5);
    EXPECT_EQ(tea->GetQueueObject(0), people[0].get());
    EXPECT_EQ(tea->GetQueueArrivedNum(false, false, false), 5);

    const PointF second = people[2]->Position;
    people[0]->Dispose();  // one who vanishes gives up his seat too
    stage.Ticks(30);
    EXPECT_EQ(tea->GetStayObject(0, 0, true), people[1].get());
    // The line moves up by one: the fourth now stands exactly where the third stood before.
    EXPECT_EQ(people[3]->Position, second);
    EXPECT_EQ(tea->GetQueueNum(false, false, false), 4);
}

TEST_F(Queue, OneAtTheDoorTakesTheSeatOfOneFarAway) {
    // The one far away asked first and holds the seat, so the one at the door has to wait to begin
    // with.
    const auto far = Send(tea, 20), near = Send(tea, 6);
    EXPECT_TRUE(near->IsWaiting());
    stage.Ticks(25);
    EXPECT_TRUE(near->targetNodeArrived_);
    // Whoever loses the seat on the way is not sent off but becomes the head of the line.
    EXPECT_EQ(far->targetQueueIndex_, 0);
    stage.Ticks(150);
    EXPECT_EQ(far->GetLocation(), Location(6, 2));
    EXPECT_TRUE(far->targetQueueArrived_);
}

TEST_F(Queue, WhoIsCalledFromFurtherBackGoesInByTheDoor) {
    const auto called = Add(18, 2);  // along the manor's front wall
    called->StartQueue(manor, 0, 0, false);
    // This is set by hand, as if he had already stood in the line when his seat was called.
    called->targetQueueArrived_ = true;
    // His seat at (18, 1) is right behind the wall, but he has to go along to the door at (19, 1)
    // and then back inside.
    EXPECT_THAT(Finish(*called), ElementsAre(Location(18, 2), Location(19, 2), Location(19, 1), Location(18, 1)));
}

TEST_F(Queue, WhoIsCalledAtACounterStepsOverIt) {
    // The first place of the line is moved out to the street before the shop's other cell, away
    // from the door at (11, 1). Positions in the model count from the building's cell, so that is
    // subtracted.
    Structure(fixture::SHOP).Frames[0].Nodes[1][0][0].Pos = Center(10, 2) - map->GetCellPosition(11, 1);
    const auto first = Add(0, 2), second = Add(0, 2);
    // Both seats are taken, which keeps the third one at the counter until one of them leaves.
    first->SetStay(shop, 0, 0);
    second->SetStay(shop, 0, 1);
    const auto called = Send(shop, 8);
    stage.Ticks(60);
    // This is a copy. The step over the counter uses a side that is closed to ordinary walking,
    // and the loop at the end checks that the links of the cell are the same afterwards.
    const auto links = map->GetMapchip(10, 2)->Neighbor;
    Leave(*second);
    EXPECT_THAT(Finish(*called), ElementsAre(Location(10, 2), Location(10, 1)));
    for (int32_t dir = 0; dir < Dir::END; ++dir) {
        const VfMapChip::RouteCost& link = map->GetMapchip(10, 2)->Neighbor[dir];
        EXPECT_EQ(std::pair(link.OK, link.Cost), std::pair(links[dir].OK, links[dir].Cost));
    }
}

TEST_F(Queue, ALineThatWasLoadedStillBeginsAtTheDoor) {
    Add(0, 2)->SetStay(tea, 0);
    const auto first = Send(tea, 3), second = Send(tea, 2);
    stage.Ticks(100);
    const auto door = tea->queuePositions_[0][0];
    fixture::RegistTownsfolk();
    library::ByteArrayOutputStream save;
    stage.world->Serialize(save);

    const fixture::BusyTown loaded(save.ToByteArray());
    VfBuilding* const house = loaded.Map().GetBuildingFromLocation(6, 1);
    // A newcomer joins after the load, so the line has to grow from what was restored. It must
    // have three places, and the first must still be the one at the door.
    Walker::Add(loaded.Map(), 0, 2)->StartQueue(house, 0, -1, false);
    ASSERT_EQ(house->queuePositions_[0].size(), 3u);
    EXPECT_EQ(house->queuePositions_[0][0], door);
}

TEST_F(Queue, VisitorsAreInTheWorldsOrderHoweverTheyBooked) {
    const auto oldest = Add(0, 2), older = std::make_shared<Walker>(map), newest = std::make_shared<Walker>(map);
    // They book in the reverse of their age, and two of them are not in the world yet. These do
    // not count as visitors until they are added, and then the order of the world decides.
    for (const auto& mover : {newest, older, oldest}) mover->SetStay(manor, 0, 0);
    EXPECT_THAT(manor->GetStayObjects(0, true), ElementsAre(oldest.get()));
    for (const auto& mover : {older, newest}) stage.world->Add(mover);
    EXPECT_THAT(manor->GetStayObjects(0, true), ElementsAre(oldest.get(), older.get(), newest.get()));
}

TEST_F(Queue, ALateComerIsOvertakenAndSentToThePlaceThatHeNowHas) {
    const auto seated = Add(0, 2);
    ASSERT_TRUE(seated->SetStay(tea, 0));
    // The line begins as gone, late, early. The last of them has only two cells to walk, while the
    // one before him comes from far away.
    const auto gone = Send(tea, 4), late = Send(tea, 20), early = Send(tea, 4);
    EXPECT_FALSE(Add(0, 2)->SetStay(tea, 0));
    while (!early->task_->First()->Childs.empty() && early->targetQueueIndex_ == 2) stage.Ticks();
    // Whoever reaches the line first moves ahead of one who is still walking, and the two change
    // places.
    EXPECT_EQ(early->targetQueueIndex_, 1);
    EXPECT_EQ(late->targetQueueIndex_, 2);
    Leave(*gone);
    stage.Ticks(200);
    // After the first has left, the late one is second in the line. He was already on his way to
    // another place, so his walk has to be turned to the new one.
    EXPECT_EQ(late->Position, PointF(Point(tea->queuePositions_[0][1][0], tea->queuePositions_[0][1][1])));
}

TEST_F(Queue, GoesOnStraightBehindTheModelsPlaces) {
    Structure(fixture::SHOP).Frames[0].Queue[0].Point = ChipStructure::QueuePoints::Node;
    Structure(fixture::SHOP).Frames[0].Queue[0].Interval = 4;
    Point before, at;
    int32_t dir = -1;
    shop->GetQueuePosition(nullptr, Center(0, 2), 0, 1, before, dir);
    for (int32_t place = 2; place < 6; ++place, before = at) {
        // The asker now stands at the other end of the street. This must not matter: the line goes
        // on from the place before, 8 to the left and 4 up each time, and faces back towards its
        // head.
        shop->GetQueuePosition(nullptr, Center(20, 2), 0, place, at, dir);
        EXPECT_EQ(at - before, Point(-8, -4));
        EXPECT_EQ(dir, Dir::RIGHT);
    }
    // This cuts the line down to three places. The next call names no group and must change
    // nothing.
    shop->RemoveQueuePositions(0, 3);
    shop->RemoveQueuePositions(-1, 0);
    EXPECT_EQ(shop->queuePositions_[0].size(), 3u);
}

TEST_F(Queue, WhoFindsNoPlaceWaitsBesideTheBuildingAndMovesUpFromThere) {
    // The shop now has few places of its own for a line, so the fifth visitor finds both seats and
    // the line full.
    Structure(fixture::SHOP).Frames[0].Queue[0].Point = ChipStructure::QueuePoints::Outside;
    std::vector<std::shared_ptr<Walker>> people;
    for (int i = 0; i < 5; ++i) {
        people.push_back(Send(shop, 8));
        stage.Ticks(60);
    }
    EXPECT_NE(people[0]->targetNodeId_, people[1]->targetNodeId_);
    // A value of −1 means that he waits in the ordinary line or in none; any other names the spot
    // beside the building.
    ASSERT_NE(people[4]->targetOuterQueueLocation_, -1);
    EXPECT_EQ(shop->GetOuterQueueNum(0, people[4]->targetOuterQueueLocation_), 1);
    const PointF last_place = people[3]->Position;
    Leave(*people[1]);
    stage.Ticks(60);
    // One seat became free, so everyone moves up by one and the last place of the line falls to
    // the one who waited outside.
    EXPECT_EQ(people[4]->targetOuterQueueLocation_, -1);
    EXPECT_EQ(people[4]->Position, last_place);
}

TEST_F(Queue, AFullBuildingMakesTheFirstOfAnEmptyGroupWait) {
    // Both places are taken by group 1. The third one is alone in group 0 and at the head of its
    // line, yet the capacity counts for the whole building and holds him back.
    Structure(fixture::BATH).UsageCapacity = 2;
    const auto first = Send(bath, 15, 1), second = Send(bath, 15, 1);
    stage.Ticks(80);
    const auto third = Send(bath, 15, 0);
    EXPECT_EQ(third->targetQueueIndex_, 0);
    stage.Ticks(80);
    EXPECT_TRUE(third->IsWaiting());
    Leave(*first);
    stage.Ticks(80);
    EXPECT_TRUE(third->targetNodeArrived_);
}

TEST_F(Queue, CountsSeatsAndLetsAGuestOfHonourPassThoseWhoWait) {
    // A visitor who takes two seats. The two single guests before him leave too few, so he has to
    // wait.
    struct Cart : Walker {
        using Walker::Walker;
        int32_t GetRequiredSeats(const VfBuilding&, int32_t) const override { return 2; }
    };
    const auto one = Send(manor, 19), two = Send(manor, 19);
    const auto cart = Walker::Add<Cart>(*map, 19, 2), later = Walker::Add<Cart>(*map, 0, 2);
    cart->StartQueue(manor, 0, -1, false);
    later->task_->AddWait(99);
    // This queue comes after a wait of 99 ticks, so it is planned but not begun. The counts below
    // differ by it.
    later->task_->AddQueue(manor, 0, -1);
    EXPECT_TRUE(cart->IsWaiting());
    // The two guests and the cart need 1 + 1 + 2 = 4 seats, and the planned cart makes it 6. The
    // last count leaves out those who are seated and takes each cart as one, which gives 2.
    EXPECT_EQ(manor->GetQueueNum(0, true, false, true), 4);
    EXPECT_EQ(manor->GetQueueNum(0, true, true, true), 6);
    EXPECT_EQ(manor->GetQueueNum(0, false, true, false), 2);
    EXPECT_EQ(later->GetQueue().Target, manor);
    EXPECT_FALSE(later->GetQueue(manor, {1}));
    // A single guest must not slip past the waiting cart, even where one seat would be enough for
    // him. Only the forced head may do that.
    EXPECT_TRUE(Send(manor, 19)->IsWaiting());
    EXPECT_FALSE(Send(manor, 19, 0, true)->IsWaiting());
}

TEST_F(Queue, ItsPeopleAreSentAwayWhenTheBuildingGoesEvenAcrossASave) {
    const auto seated = Add(0, 2), coming = Add(0, 2);
    seated->SetStay(tea, 0, 0);
    seated->task_->AddWait(500);
    const auto waiting = Send(tea, 0);
    map->Destruct(*tea->Mapchip());
    // The hut stands where the tea house stood. A visitor whose target was looked up again by its
    // place would be sent to the wrong building.
    map->Build(fixture::HUT, 6, 1, true);
    EXPECT_TRUE(waiting->task_->Empty());

    fixture::RegistTownsfolk();
    library::ByteArrayOutputStream save;
    stage.world->Serialize(save);
    const fixture::BusyTown loaded(save.ToByteArray());
    stage.Ticks();
    // The walker is found in the loaded world by his id, which the save keeps.
    for (const MapObject* const mover : {seated.get(), loaded.world->GetObject<Walker>(seated->Id)}) {
        EXPECT_EQ(mover->TargetBuild(), nullptr);
        EXPECT_TRUE(mover->task_->Empty());
    }
}

TEST_F(Queue, ABuildingHidesWhatItsStyleSays) {
    const auto hides = [&](const VfBuilding* building, int32_t xi, int32_t yi) {
        const PointF at = Center(xi, yi);
        return building->CheckBlindArea(at.X, at.Y);
    };
    EXPECT_FALSE(hides(tea, 6, 1));
    EXPECT_TRUE(hides(bath, 15, 0) && hides(bath, 16, 1));
    EXPECT_FALSE(hides(bath, 17, 1));
    EXPECT_TRUE(hides(manor, 18, 0));
    EXPECT_FALSE(hides(manor, 20, 1));

    ChipStructure& structure = Structure(fixture::MANOR);
    structure.BlindStyle = ChipStructure::BlindStyles::Custom;
    // The custom area is a rectangle in pixels. The middles of (20, 0) and (19, 1) both lie at y =
    // 210, so only x can tell them apart: 420 is inside, 380 is not. Cell (18, 0) has x = 380 as
    // well.
    structure.BlindX = 34, structure.BlindW = 100, structure.BlindY = 0, structure.BlindH = 50;
    EXPECT_TRUE(hides(manor, 19, 0) && hides(manor, 20, 0));
    EXPECT_FALSE(hides(manor, 18, 0) || hides(manor, 19, 1));
}

}  // namespace
}  // namespace framework
