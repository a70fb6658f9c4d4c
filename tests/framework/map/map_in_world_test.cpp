// What the map does with its world: the camera's range, touches, the cursor, and routes among movers.
#include <gmock/gmock.h>

#include <cmath>

#include "library/app/application.h"
#include "library/app/canvas.h"
#include "tests/fixtures/townsfolk.h"
#include "tests/fixtures/world_stage.h"
#include "tests/library/io/kept_config.h"

namespace framework {
namespace {

using namespace fixture;
using namespace library;
using testing::ElementsAre;

class MapInWorldTest : public testing::Test {
protected:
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
    EXPECT_THAT(Border(), ElementsAre(-60 - 40, -40, 120 + 40, 90 + 40));
    stage.world->Camera.SetZoom(200);
    stage.Ticks();
    EXPECT_THAT(Border(), ElementsAre(-60 - 20, -20, 120 + 20, 90 + 20));
    map->SetViewRange(0, 0, 1000, 800);
    EXPECT_THAT(Border(), ElementsAre(0, 0, 1000, 800));
}

TEST_F(MapInWorldTest, AFingerMayMissACell) {
    const PointF middle = map->GetCellCenter(4, 0), deck = map->GetCellCenter(2, 2);
    EXPECT_TRUE(map->CheckCellTouch(4, 0, 1, 1, middle.X + 35, middle.Y));
    stage.world->Camera.SetZoom(200);
    EXPECT_FALSE(map->CheckCellTouch(4, 0, 1, 1, middle.X + 35, middle.Y));
    EXPECT_TRUE(map->CheckCellTouch(3, 0, 2, 1, middle.X + 25, middle.Y));
    EXPECT_FALSE(map->CheckCellTouch(4, 0, 1, 0, middle.X, middle.Y));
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
    const KeptConfig config;
    Config::APPLI_TYPE = Config::APPLITYPE_STEAM;  // only there the mouse is seen
    Canvas::GetInstance().SetCurrentInputDevice(Canvas::InputDevices::Mouse);
    stage.Frames(2);
    IApplication::GetCurrentApp().SetMouseCursor({10, 10});
    tick(walker);
    EXPECT_FALSE(tick(nullptr));  // a finger keeps nothing

    cursor.MouseEnable = true;
    tick(walker);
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

TEST_F(MapInWorldTest, ARouteMindsWhoStandsInItsGoal) {
    const auto cost = [&] { return map->Route->Update(nullptr, 1, 2, 1, 0, -1)->Cost; };
    EXPECT_EQ(cost(), 1100);
    const auto walker = Walker::Add(*map, 1, 1);
    EXPECT_EQ(cost(), 1100);  // it has just come
    stage.Ticks();
    EXPECT_EQ(cost(), 1200);
    walker->SetVisible(false);
    EXPECT_EQ(cost(), 1100);
}

TEST_F(MapInWorldTest, AMoverGoesRoundAGateThatIsNotForIt) {
    village.Load(*map, {"====", "GGG=", "===="});
    const auto walker = Walker::Add(*map, 1, 0);
    walker->routeGroup_ = {0};
    EXPECT_EQ(map->Route->GetRoute(walker.get(), 1, 0, 1, 2, -1).size(), 3u);
    walker->routeGroup_ = {1};
    EXPECT_EQ(map->Route->GetRoute(walker.get(), 1, 0, 1, 2, -1).size(), 7u);
    EXPECT_EQ(map->GetNearBuildings(walker.get(), map->GetBuildings(), 9).at(0).Building, map->GetBuilding(0).get());
    EXPECT_EQ(map->GetObject<Walker>(walker->Id), walker.get());
    EXPECT_THROW(map->GetObject<Walker>(map->Id), CastError);
}

}  // namespace
}  // namespace framework
