// The land: its areas, the wall around them, the gates and the bridges.
#include <map>

#include "framework/core/vf_util.h"
#include "game/data/event_data.h"
#include "game/data/monster_data.h"
#include "library/media/seb.h"
#include "library/types/geometry/dir.h"
#include "tests/game/town/town_fixture.h"

namespace game {
namespace {

using library::Dir;
using library::Location;
using library::Rect;

// An area is looked up by any cell inside it. The tests compare cells, states and wall frames as
// numbers and take no pictures.
class LandTest : public TownTest {
protected:
    // The cell must belong to an area, since GetArea returns null outside the map, as it does for
    // (43, 3).
    static LandArea& AreaAt(int32_t xi, int32_t yi) { return *Map().GetArea(xi, yi); }
    static void Develop(int32_t xi, int32_t yi) { Map().OpenArea(AreaAt(xi, yi), /*develop=*/true, /*debug=*/false); }

    // Keyed by cell and holding only ID_WALL chips, so comparing two results checks both where the
    // wall stands and which piece is drawn there.
    static std::map<std::pair<int32_t, int32_t>, int32_t> WallFrames() {
        std::map<std::pair<int32_t, int32_t>, int32_t> frames;
        Map().ForEachChip(Map().WholeArea(), [&](const MapChip& chip) {
            if (chip.ModelId() == ChipModel::ID_WALL) frames[{chip.Xi(), chip.Yi()}] = chip.Frame();
        });
        return frames;
    }

    // Nobody gets from the town to the wild but through a gate, or over a river or a rock.
    static void ExpectWallAroundLot() {
        Map().ForEachChip(Map().WholeArea(), [](const MapChip& chip) {
            bool touches_town = false;
            Map().ForEachChip(GameMap::WithRing({chip.Xi(), chip.Yi(), 1, 1}),
                              [&](const MapChip& next) { touches_town |= Map().CheckLot(next.Xi(), next.Yi()); });
            // A border cell is itself outside the lot but has a lot cell in the ring around it.
            const bool is_border = touches_town && !Map().CheckLot(chip.Xi(), chip.Yi());
            // A leftover that is no rampart may stand on the border or off it. Any other chip must
            // be a rampart exactly when it is a border cell.
            if (!chip.Check(ChipModel::FLAG_LEFTOVER) || chip.IsRampart()) {
                EXPECT_EQ(chip.IsRampart(), is_border) << chip.ToString();
            }
        });
    }
};

TEST_F(LandTest, TheFirstTownIsWhatLiesInsideTheWall) {
    // A Rect is origin and size: 15 plus 16 puts the last town column at 30 and the wall at 31.
    EXPECT_EQ(Map().Lot.Range(), Rect(15, 15, 16, 16));
    EXPECT_EQ(Map().wallRight_, 31);
    EXPECT_EQ(Map().wallBottom_, 31);
    // The first block is 3 cells wide and high, the others 4. Column 39 is 3 + 9 * 4 and so starts
    // block 10, while row 3 starts block 1. Ten blocks of 4 after the first make 43 columns, which
    // is why column 43 has no area.
    EXPECT_EQ(AreaAt(0, 0).GetCells(), Rect(0, 0, 3, 3));
    EXPECT_EQ(AreaAt(42, 3).GetCells(), Rect(39, 3, 4, 4));
    EXPECT_EQ(AreaAt(42, 3).BlockLocation(), Location(10, 1));
    EXPECT_EQ(Map().GetArea(43, 3), nullptr);

    EXPECT_EQ(AreaAt(15, 30).state_, LandArea::STATE_OPEND);
    EXPECT_EQ(AreaAt(14, 14).state_, LandArea::STATE_FINDED);
    EXPECT_EQ(AreaAt(10, 15).state_, LandArea::STATE_UNFINDED);
    EXPECT_EQ(AreaAt(31, 20).state_, LandArea::STATE_LANDSCAPE);
    EXPECT_EQ(AreaAt(22, 42).state_, LandArea::STATE_LANDSCAPE) << "where travellers come in";
    EXPECT_TRUE(AreaAt(14, 20).CanOpen());
    EXPECT_FALSE(AreaAt(14, 14).CanOpen()) << "it touches the town only with a corner";
    EXPECT_FALSE(AreaAt(31, 20).CanOpen());
    // The area's cells are columns 11 to 14, but column 14 carries the town wall and is left out
    // of the rectangle.
    EXPECT_EQ(AreaAt(14, 20).GetRect(), Rect(11, 19, 3, 4)) << "without the wall";
}

TEST_F(LandTest, EveryLandKeepsItsWallWhenThatIsRebuiltAndCanBeOpenedWhole) {
    for (int32_t land = 0; land < 3; ++land) {
        SCOPED_TRACE(land);
        NewGame(land);
        // The walls as the new game has them; UpdateWalls must work out the same pieces in the
        // same places.
        const auto drawn = WallFrames();
        Map().UpdateWalls();
        EXPECT_EQ(WallFrames(), drawn);
        ASSERT_FALSE(Map().entryPoints_.empty());
        for (Building* const gate : Map().GetGates()) EXPECT_TRUE(gate->RoadCheck());

        // Goes from the lower right to the upper left. An area can open only once a neighbour
        // along one of its sides is town, and the land that opens lies to the left of the town and
        // above it, so one pass in this order reaches all of it.
        for (int32_t row = static_cast<int32_t>(Map().areaMap_.size()) - 1; row >= 0; --row) {
            for (auto area = Map().areaMap_[row].rbegin(); area != Map().areaMap_[row].rend(); ++area) {
                if (!area->CanOpen()) continue;
                Map().OpenArea(*area, /*develop=*/true, /*debug=*/true);
                ExpectWallAroundLot();
            }
        }
        // Only the outermost 3 cells on the left and top stay wild. With wallRight_ at 31 the
        // width is 28, so the town spans columns 3 to 30.
        EXPECT_EQ(Map().Lot.Range(), Rect(3, 3, Map().wallRight_ - 3, Map().wallBottom_ - 3));
    }
}

TEST_F(LandTest, OpenedLandIsClearedWalledAndCanBeWalked) {
    Develop(14, 20);
    // Covers column 14 as well, so the old wall between the town and the new land must be gone.
    Map().ForEachChip({11, 19, 4, 4}, [](const MapChip& chip) { EXPECT_EQ(chip.ModelId(), ChipModel::ID_GROUND); });
    // The first step lies within the new land, the second leads from column 14 over the former
    // wall line into the old town.
    EXPECT_TRUE(Cell(12, 20).CheckRoute(Dir::RIGHT));
    EXPECT_TRUE(Cell(14, 20).CheckRoute(Dir::RIGHT));
    auto walls = WallFrames();
    // Rows 18 and 23 of column 14 are where the new wall meets the old one, (10, 18) is the new
    // outer corner and (10, 20) a stretch of its left side. The extra parentheses keep the macro
    // from splitting at the comma inside the braces.
    EXPECT_EQ((walls[{14, 18}]), 8);
    EXPECT_EQ((walls[{14, 23}]), 10);
    EXPECT_EQ((walls[{10, 18}]), 5);
    EXPECT_EQ((walls[{10, 20}]), 3);
    // This area touches the opened one only at a corner. It is the one that is STATE_UNFINDED in a
    // new game.
    EXPECT_EQ(AreaAt(8, 16).state_, LandArea::STATE_FINDED);
    EXPECT_GE(CountEffects(MyEffect::Types::Destruct), 12);
    EXPECT_TRUE(App().CheckAlreadyEvent(EventData::ID_DEVELOP_COMPLDETED));
    EXPECT_FALSE(App().CheckAlreadyEvent(EventData::ID_APPEAR_BRIDGE_PLAN));

    // Two more areas to the left, columns 7 to 10 and then 3 to 6. The river in column 5 is not
    // cleared with the rest, and by then the bridge plan has been announced.
    Develop(8, 20);
    Develop(4, 20);
    EXPECT_EQ(Cell(5, 20).ModelId(), ChipModel::ID_RIVER);
    EXPECT_TRUE(App().CheckAlreadyEvent(EventData::ID_APPEAR_BRIDGE_PLAN));
}

TEST_F(LandTest, DevelopmentsBringRaidsOnceThereIsAShikigami) {
    LandArea& area = AreaAt(14, 20);
    // Fixes the random draw to one value for this single StartDevelop and then empties the table
    // again. All calls restart the same area, and the outcome depends on the calls before, so
    // their order matters.
    const auto brings_raid = [&](int32_t number, int64_t coin) {
        framework::VfUtil::SetRandomTable({coin});
        area.StartDevelop(number);
        framework::VfUtil::SetRandomTable({});
        return area.enemyReserve_;
    };
    const auto& shikigami = MonsterData::GetList(MonsterData::Types::Shikigami);
    // Closes every shikigami first, whatever the new game had opened, so that the first call shows
    // the case without one.
    for (MonsterData* const row : shikigami) row->state_ = 0;
    EXPECT_FALSE(brings_raid(1, 0));
    shikigami[0]->state_ = MonsterData::STATE_OPEN;
    // Development 0 brings no raid even with the coin that favours neither side of the later
    // cases.
    EXPECT_FALSE(brings_raid(0, 0));
    // With coin 1, number 1 brings a raid while 2 and 3 pass without. The following call draws the
    // same coin and brings one all the same.
    EXPECT_TRUE(brings_raid(1, 1));
    EXPECT_FALSE(brings_raid(2, 1));
    EXPECT_FALSE(brings_raid(3, 1));
    EXPECT_TRUE(brings_raid(5, 1)) << "the third safe one in a row";
    // Level and time are those of the last call, number 5.
    EXPECT_EQ(area.enemyLevel_, 7);
    EXPECT_EQ(area.developTime_, 900);
    EXPECT_FALSE(area.CanOpen());
    // The woodcutter's place must be a forest cell of the area that counts as cut, while its left
    // neighbour does not.
    const MapChip& clearing = *Map().GetMapChipFromLocation(area.woodCutterLoc_);
    EXPECT_EQ(clearing.ModelId(), ChipModel::ID_FOREST);
    EXPECT_TRUE(area.IsCut(clearing));
    EXPECT_FALSE(area.IsCut(Cell(area.woodCutterLoc_.Xi - 1, area.woodCutterLoc_.Yi)));
    EXPECT_TRUE(area.GetRect().Contains(area.woodCutterLoc_.Xi, area.woodCutterLoc_.Yi));
}

TEST_F(LandTest, AnAreaSavesItsRaidOnlyWhileThereIsOne) {
    // A copy, so the area on the map stays as it is. `loaded` starts with no raid of its own.
    LandArea area = AreaAt(14, 20), loaded(Map());
    area.enemies_ = {{{3, 2}, {5, 1}}};
    area.enemyBoss_ = 9;
    Load(loaded, Save(area));
    // With occurEnemy_ false the raid is left out of the save, and the boss keeps its initial -1.
    EXPECT_EQ(loaded.enemyBoss_, -1);

    area.occurEnemy_ = true;
    Load(loaded, Save(area));
    EXPECT_EQ(loaded.enemyBoss_, 9);
    EXPECT_EQ(loaded.enemies_, area.enemies_);
    EXPECT_EQ(loaded.enemyTypes_, std::nullopt);

    area.occurEnemy_ = false;
    // In a version 27 save the last byte is absent. Load itself checks that every byte was read,
    // so the reader must follow SavedataVersion; the fixture sets the current version again for
    // the next test.
    library::Bytes without_sleep = Save(area);
    without_sleep.pop_back();
    S::SavedataVersion = 27;
    Load(loaded, without_sleep);
}

TEST_F(LandTest, AGrownTownComesBackFromItsSave) {
    // One area finished and one still being developed, so both states have to survive the save.
    Develop(14, 20);
    AreaAt(20, 14).StartDevelop(0);
    CloseScreens();
    const auto walls = WallFrames();
    SaveAndLoad();
    EXPECT_EQ(WallFrames(), walls);
    EXPECT_TRUE(Map().CheckLot(11, 19));
    // Row 18 holds the wall above the new land and is not part of the lot.
    EXPECT_FALSE(Map().CheckLot(11, 18));
    EXPECT_TRUE(AreaAt(20, 14).developNow_);
    EXPECT_EQ(Map().entryPoints_.size(), 1U);
}

TEST_F(LandTest, EntryPointsFollowTheGatesAndKeepTheirWait) {
    const GameMap::EntryPoint south = Map().GetEntryPoint();
    EXPECT_EQ(south->loc_, Location(22, 42));
    // A monster appears one cell inwards from the entry point; the way in ends at row 30, the last
    // row of the town.
    EXPECT_EQ(south->GetAppearMonster(), Location(22, 41));
    EXPECT_EQ(south->GetInGate(), Location(22, 30));
    south->appearWait_ = 20;
    EXPECT_EQ(Map().GetEntryPoint(), south) << "a busy one, when no other is free";

    const Building& gate = Put(ChipModel::ID_GATE1, 31, 20, Building::TURNED_GATE_FRAME);
    Map().UpdateEntryPoints();
    ASSERT_EQ(Map().entryPoints_.size(), 2U);
    const GameMap::EntryPoint east = Map().entryPoints_[1];
    // The same object as before, so its wait of 20 is still running. That is why the draws below
    // give the east one each time.
    EXPECT_EQ(Map().entryPoints_[0], south);
    EXPECT_EQ(east->loc_, Location(42, 19));
    EXPECT_EQ(east->dir_, Dir::LEFT);
    EXPECT_EQ(Map().GetEntryPoint(&gate, /*random=*/false), east);
    for (int32_t i = 0; i < 20; ++i) {
        EXPECT_EQ(Map().GetEntryPoint(), east);
        // Near the south gate its own entry is chosen even while it waits.
        EXPECT_EQ(Map().GetEntryPoint(Location(22, 40), /*random=*/true), south) << "the other is too far to be drawn";
    }
    // Column 40 lies right of the town, so going up never meets it and the result is the cell one
    // step inwards.
    EXPECT_EQ(EntryPointInfo(Map(), {40, 42}, Dir::UP).GetInGate(), Location(40, 41)) << "no town lies on its line";

    for (Building* const b : Map().GetGates()) Map().Destruct(*b->Mapchip());
    Map().UpdateEntryPoints();
    EXPECT_EQ(Map().GetEntryPoint(), nullptr);
    EXPECT_EQ(Map().GetEntryPoint(ChipModel::ID_HOUSE1, /*random=*/true), nullptr);
}

TEST_F(LandTest, BridgePiecesJoinAlongTheirOwnDirection) {
    constexpr int32_t DOWN = library::Seb::MIRRORED;
    const Building& first = Put(ChipModel::ID_BRIDGE, 24, 20);
    // A piece with no neighbour has frame 1.
    EXPECT_EQ(first.frame_, 1);
    const Building& middle = Put(ChipModel::ID_BRIDGE, 25, 20);
    const Building& last = Put(ChipModel::ID_BRIDGE, 26, 20);
    const Building& across = Put(ChipModel::ID_BRIDGE, 27, 20, DOWN);
    // The references show frames that changed as neighbours were added: 3 and 2 are the two ends,
    // 0 the middle. The mirrored piece stands next to the last one but runs the other way, so it
    // stays single, with the mirror flag added to its 1.
    EXPECT_THAT((std::vector{first.frame_, middle.frame_, last.frame_, across.frame_}),
                testing::ElementsAre(3, 0, 2, DOWN + 1));
    EXPECT_EQ(Put(ChipModel::ID_BRIDGE, 0, 20).frame_, 2) << "the edge of the map continues it";
}

}  // namespace
}  // namespace game
