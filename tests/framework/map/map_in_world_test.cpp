// What the map does with its world: the camera's range, touches, the cursor, and routes among movers.
#include <gmock/gmock.h>

#include <cmath>

#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/graphics/graphics.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/types/scope_exit.h"
#include "tests/fixtures/townsfolk.h"
#include "tests/fixtures/world_stage.h"
#include "tests/fuzz.h"

namespace framework {
namespace {

using fixture::BusyTown;
using fixture::HUT;
using fixture::RegistTownsfolk;
using fixture::Village;
using fixture::Visitor;
using fixture::Walker;
using fixture::WorldStage;
using library::ByteArrayOutputStream;
using library::Bytes;
using library::Canvas;
using library::CastError;
using library::Deref;
using library::FormatError;
using library::Fuzz;
using library::Graphics;
using library::IApplication;
using library::Location;
using library::Padding;
using library::Point;
using library::PointF;
using library::RangeError;
using library::RectangleF;
using library::ScopeExit;
using library::StreamUtil;
using testing::ElementsAre;

class MapInWorldTest : public testing::Test {
protected:
    // The map joins the world here and leaves it in the destructor's body, while both still exist;
    // the members are destroyed after that, in the reverse of their order.
    MapInWorldTest() { stage.world->Add(map); }
    ~MapInWorldTest() override { stage.world->Remove(*map); }

    std::array<float, 4> Border() const {
        const RectangleF& border = stage.world->GetBorder();
        return {border.left, border.top, border.right, border.bottom};
    }

    WorldStage stage;
    Village village;
    std::shared_ptr<VfMap> map = village.Load({"=bb==", "=bb==", "==_==", "t===="});
};

TEST_F(MapInWorldTest, ThePaddingOfTheViewIsAsWideOnTheScreenAtAnyZoom) {
    stage.Ticks();
    EXPECT_TRUE(std::isnan(Border()[0]));
    map->SetViewRange(map->Lot, Padding(40));
    // The lot runs from -60 to 120 and from 0 to 90. At the first zoom 40 pixels of padding are 40
    // units of the world, and at 200 they are 20.
    EXPECT_THAT(Border(), ElementsAre(-60 - 40, -40, 120 + 40, 90 + 40));
    stage.world->Camera.SetZoom(200);
    stage.Ticks();
    EXPECT_THAT(Border(), ElementsAre(-60 - 20, -20, 120 + 20, 90 + 20));
    map->SetViewRange(0, 0, 1000, 800);
    EXPECT_THAT(Border(), ElementsAre(0, 0, 1000, 800));
}

TEST_F(MapInWorldTest, AFingerMayMissACellAndAMouseNot) {
    const PointF middle = map->GetCellCenter(4, 0), deck = map->GetCellCenter(2, 2);
    Canvas& canvas = Canvas::GetInstance();
    canvas.SetCurrentInputDevice(Canvas::InputDevices::Mouse);
    stage.Frames();
    // A cell is 40 pixels wide, so 15 from its middle is inside and 25 is outside; a mouse gets no
    // slack.
    EXPECT_TRUE(map->CheckCellTouch(4, 0, 1, 1, middle.X + 15, middle.Y));
    EXPECT_FALSE(map->CheckCellTouch(4, 0, 1, 1, middle.X + 25, middle.Y));

    canvas.SetCurrentInputDevice(Canvas::InputDevices::Touch);
    stage.Frames();
    EXPECT_TRUE(map->CheckCellTouch(4, 0, 1, 1, middle.X + 35, middle.Y));
    stage.world->Camera.SetZoom(200);
    // The slack of a finger shrinks in the world as the zoom grows, so the 35 that hit before now
    // misses.
    EXPECT_FALSE(map->CheckCellTouch(4, 0, 1, 1, middle.X + 35, middle.Y));
    // Two cells count as one area here, and an area 0 cells high is not hit even in its middle.
    EXPECT_TRUE(map->CheckCellTouch(3, 0, 2, 1, middle.X + 25, middle.Y));
    EXPECT_FALSE(map->CheckCellTouch(4, 0, 1, 0, middle.X, middle.Y));
    // The deck is raised, so the same 23 pixels hit above the middle and miss below it.
    EXPECT_TRUE(map->CheckCellTouch(2, 2, 1, 1, deck.X, deck.Y - 23));  // it is 5 pixels high
    EXPECT_FALSE(map->CheckCellTouch(2, 2, 1, 1, deck.X, deck.Y + 23));

    stage.world->SetCursor(map->GetCellCenter(4, 0));
    EXPECT_EQ(map->Cursor->Location(), Location(4, 0));
    stage.world->SetCursor(map->GetCellCenter(5, 0));
    EXPECT_FALSE(map->Cursor->IsValid());
}

TEST_F(MapInWorldTest, TheMouseKeepsItsFocusForAWhile) {
    Cursor& cursor = *map->Cursor;
    const auto walker = Walker::Add(*map, 0, 0);
    const auto tick = [&](const std::shared_ptr<WorldObject>& under) {
        cursor.BeginMouse();
        cursor.SetFocusObject(under);
        cursor.EndMouse();
        return cursor.FocusObject() == walker;
    };
    Canvas::GetInstance().SetCurrentInputDevice(Canvas::InputDevices::Mouse);
    stage.Frames(2);
    IApplication::GetCurrentApp().SetMouseCursor({10, 10});
    cursor.MouseEnable = false;
    tick(walker);
    EXPECT_FALSE(tick(nullptr));

    cursor.MouseEnable = true;
    tick(walker);
    // The 50th round without a target drops the focus, so 49 are counted. The limit of 100 ends
    // the loop if the focus were kept for good.
    int32_t kept = 0;
    while (kept < 100 && tick(nullptr)) ++kept;
    EXPECT_EQ(kept, 49);

    tick(walker);
    cursor.MouseDrag();
    EXPECT_FALSE(tick(nullptr));
    tick(walker);
    walker->SetVisible(false);
    EXPECT_FALSE(tick(nullptr));
}

TEST_F(MapInWorldTest, TheCursorIsUnderTheMouseUnlessTheCameraIsOnItsWay) {
    Canvas::GetInstance().SetCurrentInputDevice(Canvas::InputDevices::Mouse);
    WorldComponent& world = *stage.world;
    Cursor& cursor = *map->Cursor;
    world.Camera.SetZoom(200);
    world.Camera.SetPosition(30, 10);
    const Point middle = world.Cursor();
    // EndMouse closes the round before, and a frame goes by before the mouse is moved. The result
    // tells whether MoveCursor took it for a move, which is why the first call below just sets the
    // starting place.
    const auto point = [&](int32_t x, int32_t y) {
        cursor.EndMouse();
        stage.Frames();
        IApplication::GetCurrentApp().SetMouseCursor({x, y});
        cursor.BeginMouse();
        return world.Camera.MoveCursor(world.Camera.Viewport, true).IsMove();
    };
    point(20, 20);
    EXPECT_FALSE(point(20, 20));
    EXPECT_TRUE(point(140, 80));
    // The camera's position is the upper left of the view: (30, 10) plus (140, 80) halved by the
    // zoom is (100, 50), the middle of the cell (4, 0).
    EXPECT_EQ(world.Cursor(), Point(100, 50));
    EXPECT_EQ(cursor.Location(), Location(4, 0));
    cursor.EndMouse();
    // The place under the mouse lasts as long as the round; EndMouse gives the cursor its old
    // place back.
    EXPECT_EQ(world.Cursor(), middle);

    world.Camera.SetTrackPoint(float(middle.X), float(middle.Y), 9, 0);
    EXPECT_FALSE(point(10, 10));
    EXPECT_EQ(world.Cursor(), middle);
}

TEST_F(MapInWorldTest, ADamagedWorldIsAnErrorOrCanBePlayed) {
    RegistTownsfolk();
    map->Build(HUT, 4, 0, false);
    map->AddDoor(map->GetBuilding(0).get(), {1, 2}, {5, 4}, 3, "");
    for (int32_t xi = 1; xi < 4; ++xi) Walker::Add<Visitor>(*map, xi, 3);
    std::vector<Bytes> saves;
    const auto save = [&] {
        ByteArrayOutputStream stream;
        stage.world->Serialize(stream);
        return stream.ToByteArray();
    };
    // One save is taken just after the start, the other 40 ticks later, at tick 41.
    for (const int ticks : {1, 40}) {
        stage.Ticks(ticks);
        saves.push_back(save());
    }
    const auto play = [](std::span<const uint8_t> bytes) {
        // It is declared before the town, so it runs after the town is gone, and it also runs when
        // reading throws.
        const ScopeExit end([] { StreamUtil::ClearFinalDeserialize(); });
        BusyTown town(Bytes(bytes.begin(), bytes.end()));
        for (int32_t xi = 0; xi < 5; ++xi) {
            town.Tick();
            VfMap& read = Deref(town.world->GetMap());
            Graphics g;
            read.OnStaticRender(g);
            read.OnDynamicRender(g);
            // The cells (4, 0), (2, 0) and (0, 0) are torn down between the ticks, so the later
            // ticks and the save work on a changed map.
            if (xi % 2 == 0) read.Destruct(Deref(read.GetMapchip(4 - xi, 0)));
        }
        town.Save();
    };
    for (const Bytes& whole : saves) EXPECT_NO_THROW(play(whole));
    Fuzz(saves, play);

    // A place far back in a line would take minutes to reach.
    stage.world->GetObject<Visitor>()->targetQueueIndex_ = 0x7FFFFFFF;
    // Saving takes the number as it is; the reader refuses it.
    EXPECT_THROW(play(save()), FormatError);
    Point place;
    int32_t dir = 0;
    VfBuilding& house = Deref(map->GetBuildingFromLocation(0, 3));
    EXPECT_THROW(house.GetQueuePosition(nullptr, {}, 0, 0x1000000, place, dir), RangeError);
    EXPECT_THROW(house.GetQueuePosition(nullptr, {}, 0x7FFFFFFF, 0, place, dir), RangeError);
}

TEST_F(MapInWorldTest, ARouteMindsWhoStandsInItsGoal) {
    const auto cost = [&] { return map->Route->Update(nullptr, 1, 2, 1, 0, -1)->Cost; };
    EXPECT_EQ(cost(), 1100);
    const auto walker = Walker::Add(*map, 1, 1);
    EXPECT_EQ(cost(), 1100);  // it has just come
    stage.Ticks();
    // A visible walker on (1, 1) adds 100 once a tick has passed.
    EXPECT_EQ(cost(), 1200);
    walker->SetVisible(false);
    EXPECT_EQ(cost(), 1100);
}

TEST_F(MapInWorldTest, AMoverGoesRoundAGateThatIsNotForIt) {
    village.Load(*map, {"====", "GGG=", "===="});
    const auto walker = Walker::Add(*map, 1, 0);
    walker->routeGroup_ = {0};
    // The straight way is (1, 0), (1, 1), (1, 2). With the other group the way leads round by
    // column 3, which makes 7 cells.
    EXPECT_EQ(map->Route->GetRoute(walker.get(), 1, 0, 1, 2, -1).size(), 3u);
    walker->routeGroup_ = {1};
    EXPECT_EQ(map->Route->GetRoute(walker.get(), 1, 0, 1, 2, -1).size(), 7u);
    EXPECT_EQ(map->GetNearBuildings(walker.get(), map->GetBuildings(), 9).at(0).Building, map->GetBuilding(0).get());
    EXPECT_EQ(map->GetObject<Walker>(walker->Id), walker.get());
    // The map's own id belongs to something that is not a Walker, and that is an error rather than
    // a null result.
    EXPECT_THROW(map->GetObject<Walker>(map->Id), CastError);
}

}  // namespace
}  // namespace framework
