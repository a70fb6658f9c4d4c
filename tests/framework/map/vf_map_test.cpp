// The map's geometry, its cells, and what it answers about them.
#include "framework/map/vf_map.h"

#include <gmock/gmock.h>

#include "engine/testing/test_host.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/config.h"
#include "library/io/codecs/jar_deflater.h"
#include "library/io/streams/stream_util.h"
#include "tests/fixtures/village.h"

namespace framework {
namespace {

using fixture::DECK;
using fixture::FLAG_VISIT;
using fixture::GROUND;
using fixture::HUT;
using fixture::LAMP;
using fixture::ROAD;
using fixture::SHOP;
using fixture::TREE;
using fixture::Village;
using library::ByteArrayInputStream;
using library::ByteArrayOutputStream;
using library::Bytes;
using library::Color;
using library::Config;
using library::Dir;
using library::Error;
using library::FormatError;
using library::IoError;
using library::JarDeflater;
using library::Location;
using library::Point;
using library::PointF;
using library::RangeError;
using library::Rect;
using library::Size;
using library::StreamUtil;
using testing::ElementsAre;

// --- Geometry -----------------------------------------------------------------------------------------------

struct Projection : VfMap {
    // A map with a setting but no cells, so the geometry methods can be asked without loading a
    // file. What they answer then comes from the view and the depth mode alone.
    explicit Projection(const ViewMode& view = ViewMode::MakeIsometricView({64, 32}, 0),
                        DepthModes depth = DepthModes::Plain) {
        Setting = std::make_unique<MapSetting>();
        Setting->ViewMode = view;
        Setting->DepthMode = depth;
    }
};

TEST(ViewMode, StepsFollowFromTheChipsSize) {
    // The expected isometric steps are half the chip's size, with the width rounded down and the
    // height rounded up: 63 × 33 gives 31 and 17. A second argument of 2 adds 4 across and 2 down,
    // so 64 × 31 gives 32 + 4 = 36 and 16 + 2 = 18.
    const struct {
        ViewMode view;
        Point xStep, yStep, offset;
    } cases[] = {
        {ViewMode::MakeIsometricView({64, 31}, 2), {36, 18}, {-36, 18}, {}},
        {ViewMode::MakeIsometricView({63, 33}, 0), {31, 17}, {-31, 17}, {}},
        {ViewMode::MakeDiagonalView({48, 24}, 0, 32), {32, 0}, {16, 24}, {}},
        {ViewMode::MakeDiagonalView({48, 24}, 8, 32), {32, 0}, {-8, 24}, {-8, 0}},
        {ViewMode::MakeTopView({32, 32}), {32, 0}, {0, 32}, {}},
    };
    for (const auto& [view, xStep, yStep, offset] : cases) {
        ByteArrayOutputStream out;
        view.Serialize(out);
        // The size is the same for every kind of view in the table.
        EXPECT_EQ(out.ToByteArray().size(), 56u);
        ByteArrayInputStream in(out.ToByteArray());
        ViewMode read;
        read.Deserialize(in);
        // Steps and offset of the view that was read are held against the table, not against the
        // view that was written. A wrong value that survives the round trip unchanged still fails.
        EXPECT_EQ(std::tie(read.Mode, read.ChipSize, read.XStep, read.YStep, read.offset_),
                  std::tie(view.Mode, view.ChipSize, xStep, yStep, offset));
    }
}

TEST(MapGeometry, PlacesAndCells) {
    const Projection map;
    // In this view x is (2 − 3) × 32 = −32 and y is (2 + 3) × 16 = 80. The position is the upper
    // left corner of the cell's box, so the middle of cell (0, 0) lies at (32, 16).
    EXPECT_EQ(map.GetCellPosition(2, 3), Point(-32, 80));
    EXPECT_EQ(map.GetCellPositionF(0.5f, 0), PointF(16, 8));
    EXPECT_EQ(map.GetCellLocation(32, 16), Location(0, 0));
    EXPECT_EQ(map.GetCellLocation(64, 32), Location(1, 0));
    EXPECT_EQ(map.GetCellLocation(0, 32), Location(0, 1));
    // This is the middle of the cell before the origin in both directions, so negative places have
    // to give negative cells instead of being drawn to 0.
    EXPECT_EQ(map.GetCellLocation(32, -16), Location(-1, -1));
    EXPECT_EQ(map.GetCellLocationF(31, 15), PointF(0.5f, 0.5f));

    const Projection top(ViewMode::MakeTopView({32, 32}));
    // The top view gives row 0 for −31, unlike the isometric case above, which gives −1. Code that
    // looks for places off the map by a negative cell has to allow for this.
    EXPECT_EQ(top.GetCellLocation(70, -31), Location(2, 0));
    EXPECT_EQ(top.GetCellLocationF(70, 40), PointF(2, 1));
    EXPECT_EQ(top.GetCellCenter(1, 2), Point(48, 80));
}

TEST(MapGeometry, TheMiddleOfEveryPlaceLeadsBackToIt) {
    for (const Size chip : {Size(64, 32), Size(40, 20)}) {
        const Projection map(ViewMode::MakeIsometricView(chip, 0));
        for (const Location cell : {Location(0, 0), Location(7, 2), Location(3, 129), Location(129, 129)}) {
            // The nine places of a cell are counted row by row: i % 3 is the column and i / 3 the
            // row, so 5 stands for (2, 1). With chips of 40 × 20 a third is no whole number of
            // pixels, and the far cells would show a rounding error that grows with the distance.
            for (int32_t i = 0; i < 9; ++i) {
                Location loc, grid;
                map.GetGridLocation(map.GetGridCenter(cell, {i % 3, i / 3}), loc, grid);
                EXPECT_EQ(std::tie(loc, grid), std::tuple(cell, Location(i % 3, i / 3)));
            }
        }
    }
}

TEST(MapGeometry, Depths) {
    const Projection plain, delux(ViewMode::MakeIsometricView({64, 32}, 0), DepthModes::Delux);
    EXPECT_EQ(plain.GetDepthOffset(DepthLayer::Top), 31);
    // The plain depth grows with the sum of both indexes: (3 + 4) × 16 + 16 = 128. It is a matter
    // of screen height, which is why the position below simply returns its y of 77.
    EXPECT_EQ(plain.GetDepthLocation(3, 4, DepthLayer::Normal), 7 * 16 + 16);
    EXPECT_EQ(plain.GetDepthPosition(5, 77, 9), 77);
    EXPECT_EQ(delux.GetDepthLocation(3, 4, DepthLayer::Normal), 100);
    EXPECT_EQ(delux.GetDepthLocation(3, 4, DepthLayer::Top), 110);
    EXPECT_EQ(delux.GetDepthLocation(3, 4, DepthLayer::Under), -2);
    // Something that stands in the middle of the cell gets 105, between the cell's normal layer at
    // 100 and its top layer at 110. It is thus drawn over the one and under the other.
    EXPECT_EQ(delux.GetDepthPosition(delux.GetCellCenter(3, 4)), 105);
    EXPECT_EQ(delux.GetDepthPosition(delux.GetCellCenter(3, 4), 40), 105);  // no cell, no wall
}

TEST(MapGeometry, Walking) {
    const Projection map;
    // The arguments are a movement on the screen, and the four directions run along the cell's
    // axes: UP leads to the upper right and RIGHT to the lower right. No movement has no
    // direction, which is −1 and must not be used as an index.
    EXPECT_THAT((std::array{map.GetDirect(2, -1), map.GetDirect(2, 1), map.GetDirect(-2, 1), map.GetDirect(-2, -1),
                            map.GetDirect(0, 0)}),
                ElementsAre(Dir::UP, Dir::RIGHT, Dir::DOWN, Dir::LEFT, -1));
    // One cell is √(32² + 16²) ≈ 35.78 pixels long, so ten cells at 2 pixels a frame take 178.9
    // frames, cut to 178.
    EXPECT_EQ(map.GetMoveFrames(10, 2), 178);
}

TEST(MapDoors, HaveAZoneAndIdsThatAreNotUsedAgain) {
    VfMap map;
    const auto house = std::make_shared<VfBuilding>();
    EXPECT_EQ(map.AddDoor(nullptr, {0, 0}, {6, 8}, 5, "front"), 0);
    EXPECT_EQ(map.AddDoor(house.get(), {0, 0}, {1, 0}, 1, ""), 1);
    const auto door = map.GetDoor(0);
    EXPECT_EQ(door->center_, PointF(3, 4));
    EXPECT_EQ(door->radius_, 15);
    // The corners are the two ends of the sill, each moved by (8, −1.5) to both sides: (0, 0)
    // gives the first two, and (6, 8) gives (−2, 9.5) and (14, 6.5). Their order runs around the
    // outline.
    EXPECT_THAT(door->area_, ElementsAre(PointF(8, -1.5f), PointF(-8, 1.5f), PointF(-2, 9.5f), PointF(14, 6.5f)));
    EXPECT_EQ(map.GetDoor(1)->radius_, 10);

    map.RemoveDoor(0);
    EXPECT_TRUE(door->IsDispose);
    // Door 0 is gone, but its number stays used, so an id that someone still holds cannot come to
    // mean another door.
    EXPECT_EQ(map.AddDoor(nullptr, {0, 0}, {1, 0}, 1, ""), 2);
    // This takes away the doors of one building only. Door 2 was added without a building and has
    // to stay.
    map.RemoveDoors(house.get());
    EXPECT_FALSE(map.GetDoor(1));
    EXPECT_TRUE(map.GetDoor(2));
}

TEST(MapCell, KeepsItsPlaceLayersAndLight) {
    VfMapChip chip;
    chip.Init(nullptr, 255, 5, 7);
    EXPECT_EQ(chip.ToString(), "(5,7) [-1]");
    EXPECT_EQ(chip.Floor(), -1);
    // The index keeps 12 bits: 4097 is 4096 + 1, so 1 is left, and the other index is not touched
    // by what falls off.
    chip.SetXi(4097);
    EXPECT_EQ(std::tuple(chip.Xi(), chip.Yi()), std::tuple(1, 7));
    EXPECT_EQ(chip.Neighbor[Dir::LEFT].Cost, 1000);

    chip.SetModelId(7, 0);
    // The cell answers for its topmost layer. Model 9 therefore covers model 7 until it is popped,
    // and the length counts both.
    chip.PushLayer(9, 2);
    EXPECT_EQ(std::tuple(chip.ModelId(), chip.Frame(), chip.Length()), std::tuple(9, 2, 2));
    chip.PopLayer();
    EXPECT_EQ(chip.ModelId(), 7);

    // As long as the cell has no surface colour of its own, the result is −1 whatever is added.
    EXPECT_EQ(chip.GetSurfaceColor(0x640000), -1);
    chip.SurfaceColor = Color(200, 100, 50);
    // The red of 0x64 is 100, and 200 + 100 stops at 255 instead of running over into the next
    // channel.
    EXPECT_EQ(chip.GetSurfaceColor(0x640000), Color(255, 100, 50).GetArgb());
}

// --- In the village -----------------------------------------------------------------------------------------

class VillageTest : public testing::Test {
protected:
    // Declared before the village, so it is set up first and still stands when the village is
    // taken down.
    engine::TestHost host;
    Village village;
};

TEST_F(VillageTest, AMapFileBecomesCellsAndFinishedBuildings) {
    const auto map = village.Load({"bb.h.", "bb.h.", ".===.", "ss..."});
    EXPECT_TRUE(map->IsLoaded && map->IsSetuped && !map->IsLoading && !map->IsUpdating);
    const VfBuilding& bath = *map->GetBuildingFromLocation(0, 0);
    EXPECT_EQ(bath.GetFootprint(), Rect(0, 0, 2, 2));
    EXPECT_FALSE(bath.IsConstructing());
    EXPECT_EQ(map->GetMapchip(1, 1)->ToString(), "(1,1) [12]bath");
    EXPECT_EQ(map->GetMapchip(1, 1)->GetLayer(0).ModelId(), GROUND);
    // The frame of a road is a sum of bits for the neighbours that are roads too. This one has a
    // road to its left and one to its right, and none above or below.
    EXPECT_EQ(map->GetMapchip(2, 2)->Frame(), 2 + 8);
    // Index 1 and not 0 fits an order row by row in which the bath counts at its last cell, (1,
    // 1): the hut at (3, 0) comes before it.
    EXPECT_EQ(map->IndexOf(&bath), 1);
    EXPECT_EQ(map->GetBuilding(20.9f, 10.9f), &bath);

    map->Build(HUT, 4, 0, false);
    // The new hut is still being built. It is counted with the two from the file when the flag is
    // false and left out when it is true.
    EXPECT_EQ(std::tuple(map->GetModelNum(HUT, false), map->GetModelNum(HUT, true)), std::tuple(3, 2));
    EXPECT_EQ(map->GetModelList(HUT, true).size(), 2u);
    // A road is no building, and the answer −1 sets that apart from a building of which there are
    // none.
    EXPECT_EQ(map->GetModelNum(ROAD, false), -1);
    EXPECT_EQ(map->GetTypeMapChips(0).size(), 5u);
    EXPECT_THAT(map->GetBuildings(FLAG_VISIT), ElementsAre(map->GetBuilding(3), map->GetBuilding(1)));  // by model
    map->Destruct(*map->GetMapchip(0, 3));
    EXPECT_EQ(map->GetBuildings(FLAG_VISIT).size(), 1u);
}

TEST_F(VillageTest, HeightsAddUpThroughSpaces) {
    const auto map = village.Load({"...", "._.", "..."});
    VfMapChip& deck = *map->GetMapchip(1, 1);
    map->Build(DECK, 1, 1, true);
    EXPECT_EQ(std::tuple(deck.GetFloorHeight(), deck.GetGroundHeight()), std::tuple(10, 10));
    EXPECT_EQ(deck.GetOverlapChips().size(), 3u);

    // A touch on the raised deck lies over the cell behind it.
    const PointF onTop = map->GetCellCenter(1, 1) - Point(0, 13);
    // Cells are 20 pixels high, so a point 13 above the middle is 3 pixels past the deck's own
    // cell. With the deck's height of 10 taken off, it is 3 above the middle and inside again.
    EXPECT_EQ(map->GetCellLocation(onTop, false), Location(0, 0));
    EXPECT_EQ(map->GetCellLocation(onTop, true), Location(1, 1));
    // Once a cell is set, the lot holds only what was set. The deck is now outside it, so the
    // touch falls through to the cell behind.
    map->Lot.Set(0, 0, true);
    EXPECT_EQ(map->GetCellLocation(onTop, true), Location(0, 0));

    map->Build(LAMP, 1, 1, true);
    EXPECT_EQ(std::tuple(deck.GetFloorHeight(), deck.GetGroundHeight()), std::tuple(0, 0));
    EXPECT_EQ(deck.GetOverlapChips().size(), 1u);
    EXPECT_EQ(map->GetFloorHeight(-500, 0), 0);
}

TEST_F(VillageTest, WhoTouchesAWallStaysBehindIt) {
    const auto map = village.Load({".#", ".."});
    const VfMapChip& beside = *map->GetMapchip(0, 0);
    EXPECT_TRUE(beside.GetBorder(Dir::RIGHT));
    EXPECT_FALSE(beside.GetBorder(Dir::DOWN));
    EXPECT_FALSE(map->GetMapchip(1, 1)->GetBorder(Dir::DOWN));
    // The same point is asked about with two widths. The narrow one stays clear of the wall and
    // keeps its depth, while the wide one touches it and drops to −4, to be drawn behind it.
    EXPECT_EQ(map->GetDepthPosition(beside.GetCenter() + Point(0, 4), 2), 9);
    EXPECT_EQ(map->GetDepthPosition(beside.GetCenter() + Point(0, 4), 14), -4);
}

TEST_F(VillageTest, AStepCostsWhatBothItsCellsSay) {
    const auto map = village.Load({"==.=~=*h=.", "...GGG.=.."});
    const auto step = [&](int32_t xi, int32_t yi, int32_t dir) {
        const VfMapChip::RouteCost& cost = map->GetMapchip(xi, yi)->Neighbor[dir];
        return std::tuple<bool, int, int, int>(cost.OK, cost.Cost, cost.ProhibitCost, cost.PermitCost);
    };
    EXPECT_EQ(step(0, 0, Dir::RIGHT), std::tuple(true, 10, 1000, 10));
    EXPECT_EQ(step(1, 0, Dir::RIGHT), std::tuple(true, 30, 1000, 10));     // the dearer side
    EXPECT_EQ(step(0, 0, Dir::UP), std::tuple(false, 1000, 0, 0));         // off the map
    EXPECT_EQ(step(3, 0, Dir::RIGHT), std::tuple(false, 1000, 1000, 10));  // into water
    EXPECT_EQ(step(5, 0, Dir::RIGHT), std::tuple(true, 30, 1000, 10));     // the ground below the flowers
    EXPECT_FALSE(map->GetMapchip(8, 0)->CheckRoute(Dir::LEFT));            // the hut's side
    EXPECT_TRUE(map->GetMapchip(7, 1)->CheckRoute(Dir::UP));               // its door

    map->Build(ROAD, 4, 0, true);
    const VfMapChip& beforeGate = *map->GetMapchip(4, 0);
    // The gate belongs to route group 0. A step through it is allowed to a list that contains 0
    // and also to an empty list; only a list that names other groups is turned away.
    EXPECT_THAT(map->GetRouteGroup(4, 1), ElementsAre(0));
    EXPECT_TRUE(beforeGate.CheckRoute(Dir::DOWN, {0, 5}));
    EXPECT_TRUE(beforeGate.CheckRoute(Dir::DOWN, RouteGroup()));
    EXPECT_FALSE(beforeGate.CheckRoute(Dir::DOWN, {5}));

    map->Build(HUT, 7, 0, false);
    // The permit cost stays 10 although the step is closed, as with the water above, so the cost
    // of a permitted step is still known.
    EXPECT_EQ(step(7, 1, Dir::UP), std::tuple(false, 1000, 1000, 10));  // a building site
}

TEST_F(VillageTest, EachCellKnowsItsPartOfAnObstacle) {
    const auto map = village.Load({"mmmi", "mmm."});
    EXPECT_TRUE((*map->GetMapchip(2, 0)->GetObstacle())[2][2]);
    // An obstacle with no blocked place differs from no obstacle. The manor's front cell has the
    // empty grid, while the bare ground at (3, 1) further down has none at all.
    EXPECT_EQ(map->GetMapchip(2, 1)->GetObstacle(), VfMapChip::Obstacle());
    EXPECT_EQ(map->GetMapchip(3, 0)->GetObstacle(), (VfMapChip::Obstacle{{{}, {false, true, false}, {}}}));
    EXPECT_FALSE(map->GetMapchip(3, 1)->GetObstacle());
}

TEST_F(VillageTest, QuestionsAboutItsSurroundings) {
    const auto map = village.Load(Village::Plain(10, 10));
    // The roads at [0][1] and [1][2] share a side with the middle and give 1 + 2. The one in the
    // corner [2][0] adds nothing, and −1 stands for a neighbour off the map.
    EXPECT_EQ(map->GetMerge(ROAD, {{{GROUND, ROAD, GROUND}, {GROUND, GROUND, ROAD}, {ROAD, GROUND, -1}}}), 1 + 2);
    EXPECT_EQ(map->GetMerge(TREE, {}), -1);
    const IChipModel& shop = Village::Core(SHOP).ChipModel();
    // The shop is two cells wide and ends at (5, 1), so it covers columns 4 and 5. Two cells more
    // on each side give columns 2 to 7, and rows −1 to 3, which are cut to 0 to 3 at the map's
    // edge.
    EXPECT_EQ(map->GetAroundRect(shop, 0, 5, 1, 2), Rect(2, 0, 6, 4));
    EXPECT_EQ(map->GetAroundRect(shop, 0, 9, 9, 1), Rect(7, 8, 2, 1));
    EXPECT_EQ(map->ViewRange(), Rect(-180, 0, 400, 200));
    // The two getters differ off the map: this one returns nothing, while the next one throws.
    EXPECT_FALSE(map->GetChipFromLocation(10, 0));
    EXPECT_THROW(map->GetMapchip(-1, 0), RangeError);
}

TEST_F(VillageTest, TheLotIsAllUntilACellIsSet) {
    const auto map = village.Load(Village::Plain(8, 16));
    MapLot& lot = map->Lot;
    // A cell off the map is ignored and does not count as the first one set, so the lot still
    // means the whole map afterwards.
    lot.Set(-1, 0, true);
    EXPECT_TRUE(lot.Get(3, 4));
    EXPECT_FALSE(lot.Get(8, 0));
    EXPECT_EQ(lot.Range(), Rect(0, 0, 8, 16));
    lot.Set(5, 2, true);
    lot.Set(2, 7, false);
    EXPECT_EQ(std::tuple(lot.Get(5, 2), lot.Get(2, 7), lot.Get(0, 0)), std::tuple(true, false, false));
    // The range covers each cell that was touched, also (2, 7), which was set to false: columns 2
    // to 5 and rows 2 to 7.
    EXPECT_EQ(lot.Range(), Rect(2, 2, 4, 6));

    lot.Set(0, 9, true);
    ByteArrayOutputStream out;
    lot.Serialize(out);
    // Numbers are written with the high byte first: the map's size of 8 × 16, a byte of 1, then
    // the range 0, 2, 6, 8. The rest holds the cells.
    EXPECT_THAT(out.ToByteArray(), ElementsAre(0, 0, 0, 8, 0, 0, 0, 16, 1, 0, 0, 0, 0, 0, 0, 0, 2, 0, 0, 0, 6, 0, 0, 0,
                                               8, 0, 0, 0, 0, 3, 0, 2, 0));
    ByteArrayInputStream in(out.ToByteArray());
    MapLot read(*map);
    read.Deserialize(in);
    EXPECT_EQ(std::tuple(read.Get(0, 9), read.Get(5, 2), read.Range()), std::tuple(true, false, lot.Range()));
}

// --- Files --------------------------------------------------------------------------------------------------

class MapFileTest : public VillageTest {
protected:
    // A folder without models.
    void Put(const Bytes& map, int32_t view = 0) {
        ByteArrayOutputStream setting;
        // The second number chooses the kind of view, and 64 and 32 are the chip's size.
        for (const int32_t number : {3, view, 0, 64, 32, 0, 0}) StreamUtil::WriteInt(setting, number);
        JarDeflater archive;
        archive.Add("setting.sys", setting.ToByteArray());
        archive.Add("file", map);
        host.assets.files[Config::ROOT_FOLDER + Config::ConvertExtension("bare.dat")] = archive.ToByteArray();
    }
    void Put(std::string_view text) { Put(Bytes(text.begin(), text.end())); }
    // The models are kept under the folder's name outside this fixture, so they are dropped here
    // and the next test begins with its own archive.
    ~MapFileTest() override { ModelCore::Unload("bare"); }

    VfMap map;
};

TEST_F(MapFileTest, StagesAreKept) {
    // After version, width and height come one stage with one chip at (4, 5), and its one layer as
    // two 16-bit numbers, 6 and −1. The last two zeros are the map's two cells, each without
    // layers.
    Put(Bytes{0, 0, 0, 3, 0, 0, 0, 2, 0, 0, 0, 1, 1, 0, 0, 0, 1, 0, 4, 0, 5, 1, 0, 6, 0xFF, 0xFF, 0, 0});
    map.Load("bare", "file");
    EXPECT_EQ(map.WholeArea(), Rect(0, 0, 2, 1));
    const VfStage::Chip& chip = map.stages_.at(0)->chipList_.at(0);
    // The chip lies outside the 2 × 1 map and is kept all the same.
    EXPECT_EQ(std::tie(chip.xi_, chip.yi_, chip.layers_), std::tuple(4, 5, std::vector{6, -1}));
    EXPECT_EQ(map.GetMapchip(0, 0)->Neighbor[Dir::RIGHT].PermitCost, 1);
}

TEST_F(MapFileTest, DamagedFilesAreRefused) {
    // The layout is three 32-bit numbers for version, width and height, then a signed byte for the
    // stages, and a signed byte of layers for each cell.
    const Bytes damaged[] = {
        {0, 0, 0, 4, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0},                          // of a newer editor
        {0, 0, 0, 3, 0, 0, 16, 0, 0, 0, 16, 0, 0, 0},                        // more cells than bytes
        {0, 0, 0, 3, 0, 1, 0, 0, 0, 1, 0, 0, 0, 0},                          // whose number wraps to 0
        {0, 0, 0, 3, 0, 0, 0, 1, 0, 0, 0, 1, 0xFF, 0},                       // −1 stages
        {0, 0, 0, 3, 0, 0, 0, 1, 0, 0, 0, 1, 1, 0x7F, 0xFF, 0xFF, 0xFF, 0},  // a huge one
        {0, 0, 0, 3, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0x80},                       // −128 layers
        {0, 0, 0, 3, 0, 0, 0, 1, 0, 0, 0, 1, 0, 1, 0, 9, 0, 0},              // an unknown model
    };
    for (const Bytes& file : damaged) {
        Put(file);
        EXPECT_THROW(map.Load("bare", "file"), Error);
        // A load that throws has to leave no flag behind. The same map object is used for the next
        // file, as a caller might do after an error.
        EXPECT_FALSE(map.IsLoaded || map.IsLoading || map.IsUpdating);
    }
    EXPECT_THROW(map.Load("bare", "other"), IoError);
    // The map's bytes are good here; only the view in the setting is at fault, so the error comes
    // from there.
    Put(Bytes{0, 0, 0, 3, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0}, 1);  // a view whose columns have no width
    EXPECT_THROW(map.Load("bare", "file"), FormatError);
}

TEST_F(MapFileTest, TextMaps) {
    Put("\uFEFF1,2&3,4@5,6\n7,8");
    // A mark at the start of the text is skipped. A new line begins a row, @ separates cells, &
    // separates items in a cell, and a comma the two numbers of an item.
    const VfMap::TextMap text = VfMap::LoadText("bare", "file").value();
    using Items = std::vector<std::array<int32_t, 2>>;
    EXPECT_THAT(text, ElementsAre(ElementsAre(Items{{1, 2}, {3, 4}}, Items{{5, 6}}), ElementsAre(Items{{7, 8}})));
    EXPECT_FALSE(VfMap::LoadText("bare", "other"));
    // The second item has only one number. The whole text is refused, not just that item.
    Put("1,2&3");
    EXPECT_FALSE(VfMap::LoadText("bare", "file"));
}

}  // namespace
}  // namespace framework
