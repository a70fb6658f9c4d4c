/*
 * Lights a small map and reads the colours back from its cells. An update starts at BeginUpdate
 * with a base colour, collects lamps and colours set by hand, and ends with EndUpdate, after which
 * the tests look at the cells. A cell's PointColor is the light at its top corner, and its
 * SurfaceColor is the mean of its four corners, with those outside the map left out.
 */
#include "framework/map/light_map.h"

#include <gtest/gtest.h>

#include "engine/testing/test_host.h"
#include "framework/map/vf_map_chip.h"
#include "tests/fixtures/village.h"

namespace framework {
namespace {

using library::Color;
using library::Point;

class LightMapTest : public testing::Test {
protected:
    static constexpr Color DUSK{64, 64, 96};

    Point Corner(int32_t x, int32_t y) const { return map_->GetCellPosition(x, y) + Point(20, 0); }
    int32_t Lamplight(int32_t x, int32_t y) const { return map_->GetMapchip(x, y)->PointColor.R() - DUSK.R(); }
    Color Surface(int32_t x, int32_t y) const { return map_->GetMapchip(x, y)->SurfaceColor; }

    engine::TestHost host_;
    fixture::Village village_;
    // The wall has borders on the left and the upper sides of its cells.
    const std::shared_ptr<VfMap> map_ =
        village_.Load({"........", ".....#..", ".....#..", ".....#..", ".....#..", "........", "........"});
    LightMap& light_ = *map_->Light;
};

TEST_F(LightMapTest, FadesFromALampToItsRadius) {
    light_.BeginUpdate(DUSK);
    // The corners read below lie 40 pixels apart on one line. With the lamp 10 pixels to the right
    // of the middle one, they are 10, 30 and 50 pixels away from it. Its red of 0x64 is 100.
    light_.AddPointLight(Corner(2, 2) + Point(10, 0), 0x640000, 50);
    light_.AddPointLight(Corner(6, 6), 0xFFFFFF, 0);
    light_.EndUpdate();
    EXPECT_EQ(Lamplight(2, 2), 100);  // within half a step
    EXPECT_EQ(Lamplight(3, 1), 37);   // half way; it falls fast at first
    EXPECT_EQ(Lamplight(1, 3), 0);    // at the radius
    EXPECT_EQ(Surface(2, 2), Color(64 + (100 + Lamplight(3, 2) + Lamplight(2, 3) + Lamplight(3, 3)) / 4, 64, 96));
    EXPECT_EQ(Surface(6, 6), DUSK);
    EXPECT_EQ(map_->GetMapchip(6, 6)->PointColor, DUSK);

    light_.BeginUpdate(DUSK);
    light_.EndUpdate();
    EXPECT_EQ(Surface(2, 2), DUSK);
}

TEST_F(LightMapTest, AddsUpBeforeItLimits) {
    light_.BeginUpdate(Color(0, 0, 0));
    for (int i = 0; i < 3; ++i) light_.AddPointLight(Corner(2, 2), 200, 10, 0, 12);
    light_.SetPointColor(7, 6, 0x102030);  // the last cell has one corner on the map
    light_.SetSurfaceColor(0, 0, 0xFFFFFF);
    light_.EndUpdate();
    EXPECT_EQ(map_->GetMapchip(2, 2)->PointColor, Color(255, 30, 0));
    // The sum is shared among four corners before it is cut at 255: 3*200/4 is 150, and with the
    // limit first it would be 63.
    EXPECT_EQ(Surface(2, 2), Color(150, 7, 0));
    EXPECT_EQ(Surface(7, 6), Color(0x10, 0x20, 0x30));
    EXPECT_EQ(Surface(7, 5), Color(0x08, 0x10, 0x18));
    EXPECT_EQ(Surface(0, 0), Color(255, 255, 255));
}

TEST_F(LightMapTest, WallsOfTheNamedModelsCastShadows) {
    const auto shine = [&](std::vector<int32_t> walls) {
        light_.BeginUpdate(DUSK);
        light_.AddBorderLines(walls);
        light_.AddPointLight(map_->GetCellCenter(3, 2), 0x800000, 150);
        light_.EndUpdate();
    };
    shine({fixture::TREE, -1, 500});
    EXPECT_GT(Lamplight(6, 3), 0);
    const int32_t before = Lamplight(4, 3), past_its_end = Lamplight(5, 6);
    // The wall's left line ends at the corner (5, 5). Corner (5, 3) lies on the line and is dark
    // as well, while (5, 6) is past its end and keeps its light.
    shine({fixture::WALL});
    EXPECT_EQ(Lamplight(6, 3), 0);
    EXPECT_EQ(Lamplight(5, 3), 0);
    EXPECT_EQ(Lamplight(4, 3), before);
    EXPECT_EQ(Lamplight(5, 6), past_its_end);
}

TEST_F(LightMapTest, ChangesOnlyTheCellsOfAnOpenUpdate) {
    EXPECT_THROW(light_.AddPointLight({}, 0xFFFFFF, 50), library::StateError);
    light_.BeginUpdate({6, 5, 9, 9}, DUSK);
    // The row comes first, so this is the cell (7, 6). The area may reach past the map, which is 8
    // by 7 cells.
    light_.UpdatingSurfaceColor()[6][7].Add(1, 2, 3);
    light_.AddPointLight({-5000, 90000}, 0xFFFFFF, 50);
    EXPECT_THROW(light_.SetSurfaceColor(8, 0, 0), library::RangeError);
    light_.EndUpdate();
    EXPECT_EQ(Surface(7, 6), Color(65, 66, 99));
    EXPECT_EQ(Surface(5, 5), -1);
    EXPECT_THROW(light_.UpdatingPointColor(), library::StateError);
}

}  // namespace
}  // namespace framework
