// Edits, and all that must follow them: notices, derived data, what is drawn, saves.
#include <gmock/gmock.h>

#include <random>
#include <sstream>

#include "engine/testing/test_host.h"
#include "framework/core/vf_util.h"
#include "library/graphics/graphics.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "tests/fixtures/village.h"

namespace framework {
namespace {

using fixture::BATH;
using fixture::DECK;
using fixture::FOLDER;
using fixture::GROUND;
using fixture::HUT;
using fixture::LAMP;
using fixture::MANOR;
using fixture::MODELS;
using fixture::POST;
using fixture::ROAD;
using fixture::SHOP;
using fixture::TREE;
using fixture::Village;
using fixture::VillageBuilding;
using fixture::VillageMap;
using fixture::WALL;
using library::ByteArrayInputStream;
using library::ByteArrayOutputStream;
using library::Bytes;
using library::Deref;
using library::Dir;
using library::Error;
using library::FormatError;
using library::Graphics;
using library::RangeError;
using library::Rect;
using library::StateError;
using library::StreamUtil;
using testing::ElementsAre;
using testing::IsEmpty;
using Lines = std::vector<std::string>;

// Joins the parts with single spaces. The gap is empty for the first part and a space from then
// on; the comma fold runs from left to right, which keeps the parts in order. No parts give an
// empty text.
template <class... Parts>
std::string Words(const Parts&... parts) {
    std::ostringstream text;
    const char* gap = "";
    ((text << std::exchange(gap, " ") << parts), ...);
    return text.str();
}

class Neighbour : public VillageBuilding {
public:
    // Influences and updates are counted separately, since a change nearby and a tick of the map
    // are different events. The tests reset the counts themselves.
    void UpdateAroundInfluence() override { ++influences; }
    void OnUpdate() override {
        ++updates;
        // The hook runs after the count, so a building that destroys itself in it has already been
        // counted.
        if (onUpdate) onUpdate();
    }
    int32_t influences = 0, updates = 0;
    std::function<void()> onUpdate;
};

// Notes its notices and its items.
class Witness : public VillageMap {
public:
    // Empties the list as it returns it, so an expectation sees only the notices since the last
    // call.
    Lines TakeNotices() { return std::exchange(notices_, {}); }
    Lines List(bool statics) {
        Graphics g;
        // Rendering goes through the two hooks below, which write down items instead of drawing.
        // The flag chooses the static or the dynamic pass, so an item's presence in a list tells
        // in which pass it is drawn.
        RenderMapchips(g, statics);
        return std::exchange(items_, {});
    }
    // The cell must have a building, because the pointer is followed unchecked. The cast holds
    // since MakeBuilding gives a Neighbour for this map.
    Neighbour& House(int32_t xi, int32_t yi) { return dynamic_cast<Neighbour&>(*GetBuildingFromLocation(xi, yi)); }
    std::shared_ptr<VfBuilding> MakeBuilding() override { return std::make_shared<Neighbour>(); }

    bool fails = false;
    int32_t passes = 0;

private:
    void OnMapChanged(const Rect& area) override {
        // Throws before anything is noted, so a failed notice leaves no trace in the list.
        if (fails) throw StateError();
        std::string text = Words(area.X, area.Y, area.Width, area.Height);
        // The change info exists only while a notice is being given; afterwards GetMapChangeInfo
        // returns nothing.
        for (const int32_t id : GetMapChangeInfo()->AddModels) text += " +" + GetModel(id).Name();
        for (const int32_t id : GetMapChangeInfo()->RemoveModels) text += " -" + GetModel(id).Name();
        notices_.push_back(text);
    }
    void OnStaticRenderMapChip(Graphics& g, VfMapChip& chip, IChipModel& model, int32_t frame, int32_t ground,
                               int32_t floor, VfBuilding*) override {
        if (fails) throw StateError();
        // An item reads as column, row, name, frame, ground, floor and depth offset. The expected
        // texts below depend on this order.
        items_.push_back(Words(chip.Xi(), chip.Yi(), model.name_, frame, ground, floor, g.GetDepthOffset()));
    }
    void OnDynamicRenderMapChip(Graphics& g, VfMapChip& chip, IChipModel& model, int32_t frame, int32_t ground,
                                int32_t floor, VfBuilding* building) override {
        OnStaticRenderMapChip(g, chip, model, frame, ground, floor, building);
    }
    void OnPostStaticRender(Graphics&) override { ++passes; }

    Lines notices_, items_;
};

class MapEditTest : public testing::Test {
protected:
    static Bytes Save(const VfMap& map) {
        ByteArrayOutputStream stream;
        map.Serialize(stream);
        return stream.ToByteArray();
    }
    static std::shared_ptr<Witness> Restore(const Bytes& save) {
        // A read that failed halfway can leave final steps waiting for a map that is gone, so they
        // are dropped before the next one starts.
        StreamUtil::ClearFinalDeserialize();
        const auto map = std::make_shared<Witness>();
        ByteArrayInputStream stream(save);
        map->Deserialize(stream);
        // Reading has two phases. Deserialize only takes in the bytes; links and derived data need
        // the whole map and wait for ExecuteFinalDeserialize, so the map must not count as set up
        // in between.
        EXPECT_FALSE(map->IsSetuped);
        StreamUtil::ExecuteFinalDeserialize();
        return map;
    }

    engine::TestHost host;
    Village village;
    // Declared last, because its initialiser uses the village, which in turn needs the host.
    std::shared_ptr<Witness> map = village.Load<Witness>(Village::Plain(8, 8));
};

// --- Notices ------------------------------------------------------------------------------------------------

TEST_F(MapEditTest, EachEditTellsItsArea) {
    EXPECT_THAT(map->TakeNotices(), IsEmpty());
    map->Build(HUT, 2, 2, true);
    // A building is placed by its lower right cell: the 2 by 2 bath at (3, 3) starts at 3 - 2 + 1
    // = 2 and so covers the hut, which is removed with a notice of its own first.
    map->Build(BATH, 3, 3, true);
    EXPECT_THAT(map->TakeNotices(), ElementsAre("2 2 1 1", "2 2 1 1 +hut", "2 2 1 1 -hut", "2 2 2 2", "2 2 2 2 +bath"));
    // Moving names the bath as both added and removed in the old area; the new area, from 6 - 2 +
    // 1 = 5, follows without models.
    map->Replace(2, 2, 6, 6, -1);
    EXPECT_THAT(map->TakeNotices(), ElementsAre("2 2 2 2 +bath -bath", "5 5 2 2"));
    map->Build(ROAD, 0, 0, true);
    map->Destruct(*map->GetMapchip(0, 0));
    EXPECT_THAT(map->TakeNotices(), ElementsAre("0 0 1 1 +road", "0 0 1 1 +ground", "0 0 1 1 -road"));
    EXPECT_FALSE(map->GetMapChangeInfo());
}

TEST_F(MapEditTest, ABracketTellsOnce) {
    map->BeginUpdate();
    map->Build(ROAD, 2, 3, true);
    map->BeginUpdate();
    map->Build(BATH, 6, 2, true);
    // The inner end only closes its own level. Until the outer one, neither the notice nor the
    // count of models is brought up to date.
    map->EndUpdate();
    map->Build(ROAD, 3, 3, true);
    EXPECT_THAT(map->TakeNotices(), IsEmpty());
    EXPECT_EQ(map->GetModelNum(BATH, false), 0);
    map->EndUpdate();
    EXPECT_EQ(map->GetModelNum(BATH, false), 1);
    map->BeginUpdate();
    map->EndUpdate();
    // The area encloses all three edits: the roads at (2, 3) and (3, 3) and the bath over columns
    // 5 to 6 and rows 1 to 2 give columns 2 to 6 and rows 1 to 3. Models are listed once per edit,
    // and an empty bracket still tells, with an empty area.
    EXPECT_THAT(map->TakeNotices(), ElementsAre("2 1 5 3 +road +bath +road", "0 0 0 0"));
}

TEST_F(MapEditTest, AnErrorInTheHookDoesNotSilenceTheMap) {
    map->fails = true;
    EXPECT_THROW(map->Build(ROAD, 1, 1, true), StateError);
    map->fails = false;
    map->Build(ROAD, 5, 5, true);
    // Only the second road is named. The area and models of the failed notice must be dropped, and
    // the map must not stay in the state of giving one.
    EXPECT_THAT(map->TakeNotices(), ElementsAre("5 5 1 1 +road"));
}

TEST_F(MapEditTest, BuildingsWithinTwoCellsAreInfluenced) {
    map->Build(LAMP, 2, 2, true);
    map->Build(LAMP, 7, 7, true);
    Neighbour &near = map->House(2, 2), &far = map->House(7, 7);
    // Building the lamps may itself have influenced them, so counting starts here. The bath covers
    // cells 3 to 4: the first lamp is one cell away from it, the second three.
    near.influences = far.influences = 0;
    map->Build(BATH, 4, 4, true);
    EXPECT_EQ(std::tie(near.influences, far.influences), std::tuple(1, 0));
}

// --- Edits --------------------------------------------------------------------------------------------------

TEST_F(MapEditTest, RoadsJoinAndPart) {
    const auto frames = [&] { return std::array{map->GetMapchip(2, 2)->Frame(), map->GetMapchip(3, 2)->Frame()}; };
    map->Build(ROAD, 2, 2, true);
    map->Build(ROAD, 3, 2, true);
    map->Build(ROAD, 3, 3, true);
    // The sides add up as 1 up, 2 right, 4 down and 8 left. The corner road at (3, 2) joins the
    // one on its left and the one below, 8 + 4.
    EXPECT_THAT(frames(), ElementsAre(2, 8 + 4));
    map->Replace(3, 3, 2, 1, -1);
    // Both ends of a move need new frames: (2, 2) gains a neighbour above, while (3, 2) loses the
    // one below.
    EXPECT_THAT(frames(), ElementsAre(2 + 1, 8));
    EXPECT_EQ(map->GetMapchip(3, 3)->ModelId(), GROUND);
}

TEST_F(MapEditTest, FramesAreDrawnByTheirWeightsAndStayMirrored) {
    // Frame 0 has weight 1 and frame 1 weight 3, so of the draws 0 to 3 only 0 gives frame 0.
    Village::Core(TREE).random_ = {{0, 1}, {1, 3}};
    VfUtil::SetRandomTable({3, 0, 1});
    EXPECT_EQ(map->Build(TREE, 1, 1, true)->Frame(), 0);  // the second draw counts
    // The 10000 of a mirrored frame is kept and the drawn frame is added to it.
    EXPECT_EQ(map->Build(TREE, 2, 1, 10000, true)->Frame(), 10001);
    // The random table is shared by all code that draws, so it is emptied again for the tests that
    // follow.
    VfUtil::SetRandomTable({});
}

TEST_F(MapEditTest, WhatLeavesTheMapIsRefusedAndChangesNothing) {
    map->Build(BATH, 1, 1, true);
    map->Build(ROAD, 4, 4, true);
    const Bytes before = Save(*map);
    map->TakeNotices();
    // The bath would start at column -1. The refusals below cover the first id past the models, a
    // move whose upper row would be -1, a column past the 8 by 8 map, and the same for ReplaceAll.
    EXPECT_THROW(map->Build(BATH, 0, 0, true), RangeError);
    EXPECT_THROW(map->Build(MODELS, 3, 3, true), RangeError);
    EXPECT_THROW(map->Replace(1, 1, 4, 0, -1), RangeError);
    EXPECT_THROW(map->Replace(4, 4, 8, 4, -1), RangeError);
    EXPECT_THROW(map->ReplaceAll(1, 1, 0, 4), RangeError);
    EXPECT_EQ(Save(*map), before);
    // One notice for the whole map shows that the refused edits left behind neither a notice nor
    // an open bracket, which would have kept the map silent.
    map->MapChanged();
    EXPECT_THAT(map->TakeNotices(), ElementsAre("0 0 8 8"));
}

TEST_F(MapEditTest, ReplaceAllTakesEveryLayerAndTheBuilding) {
    map->Build(ROAD, 1, 1, true);
    map->Build(DECK, 1, 1, true);
    // Moving a cell onto itself must lose nothing; the next move still finds both layers, the deck
    // on top of the road.
    map->ReplaceAll(1, 1, 1, 1);
    using Pair = std::array<int32_t, 2>;
    EXPECT_THAT(map->ReplaceAll(1, 1, 4, 4)->GetOverlapChips(), ElementsAre(Pair{DECK, 0}, Pair{ROAD, 0}));
    EXPECT_THAT(map->GetMapchip(1, 1)->GetOverlapChips(), ElementsAre(Pair{GROUND, 0}));

    const VfBuilding* const bath = map->Build(BATH, 4, 4, true)->Building();
    // Old and new footprint overlap in column 3, so the bath must be lifted before it is set down,
    // or it would clear itself away. It stays the same object.
    EXPECT_EQ(map->ReplaceAll(4, 4, 3, 4)->Building(), bath);  // onto one of its own cells
    EXPECT_EQ(bath->GetFootprint(), Rect(2, 3, 2, 2));
    EXPECT_EQ(map->GetMapchip(3, 4)->Length(), 2);
    EXPECT_FALSE(map->GetBuildingFromLocation(4, 4));
}

TEST_F(MapEditTest, ABuildingMayDestroyAnotherInItsUpdate) {
    for (const int32_t xi : {1, 3, 5, 7}) map->Build(LAMP, xi, 1, true);
    map->House(3, 1).onUpdate = [&] {
        // The second lamp removes the first, itself and the third while the map goes through its
        // buildings. The loop must keep the running one alive and skip those already gone.
        for (const int32_t xi : {1, 3, 5}) map->Destruct(*map->GetMapchip(xi, 1));
    };
    // A shared pointer, so that the lamp's count can still be read once the map has let go of it.
    // It has to be taken before the update.
    const auto third = std::static_pointer_cast<Neighbour>(map->GetBuilding(2));
    map->OnUpdate();
    EXPECT_EQ(std::tuple(third->updates, map->House(7, 1).updates, map->buildings_.size()), std::tuple(0, 1, 1u));
}

// --- What is drawn ------------------------------------------------------------------------------------------

TEST_F(MapEditTest, ItemsGoDownToTheFirstSolidOne) {
    map = village.Load<Witness>({"_bb", "tbb"});
    // Going down a cell stops at the first solid item, and each step down takes 0.1 more depth.
    // The deck lets the ground show through, the tea house does not, and the bath is listed once
    // for its four cells.
    EXPECT_THAT(map->List(true), ElementsAre("0 0 deck 0 0 5 -0.1", "0 0 ground 0 0 0 -0.2", "0 1 tea house 0 0 0 -0.1",
                                             "2 1 bath 0 0 0 -0.1"));
    map->House(0, 1).SetFrame(10000, false);
    EXPECT_THAT(map->List(false), ElementsAre("0 1 tea house 10000 0 0 -0.1"));  // it has objects

    map->Build(MANOR, 2, 1, true);
    // The manor covers all six cells without being solid: the manor itself, the deck and six
    // grounds make eight items. Deck and ground each move one step deeper.
    EXPECT_THAT(map->List(true), testing::AllOf(testing::SizeIs(8), testing::Contains("0 0 deck 0 0 5 -0.2"),
                                                testing::Contains("0 0 ground 0 0 0 -0.3")));
}

TEST_F(MapEditTest, ASiteIsDrawnInEveryFrameUntilItIsFinished) {
    map = village.Load<Witness>({"...", "..."});
    map->Build(HUT, 0, 0, false);
    map->Build(BATH, 2, 1, false);
    EXPECT_THAT(map->List(false), ElementsAre("0 0 hut 0 0 0 -0.1", "2 1 bath 0 0 0 -0.1"));
    // Six cells less the hut's own give five grounds; an unfinished bath does not hide the ground
    // below it.
    EXPECT_EQ(map->List(true).size(), 5u);  // the ground, but not the hut's
    for (int32_t tick = 0; tick < 25; ++tick) map->OnUpdate();
    EXPECT_THAT(map->List(false), IsEmpty());
    // Finished, both buildings change to the static list. The bath now hides its four cells, which
    // leaves hut, bath and the ground at (0, 1).
    EXPECT_EQ(map->List(true).size(), 3u);
}

TEST_F(MapEditTest, AnErrorInTheDrawingEndsItsPass) {
    Graphics g;
    map->fails = true;
    EXPECT_THROW(map->OnStaticRender(g), StateError);
    // The offset must be back at 0 and the closing hook must have run once even though an item
    // threw, or whatever is drawn next would start at a wrong depth.
    EXPECT_EQ(std::tuple(g.GetDepthOffset(), map->passes), std::tuple(0, 1));
}

// --- Saves --------------------------------------------------------------------------------------------------

TEST_F(MapEditTest, ASaveKeepsDoorsSitesAndLists) {
    map->Build(LAMP, 0, 0, true);
    map->Build(BATH, 3, 3, false);
    map->AddDoor(&map->House(3, 3), {1, 2}, {5, 4}, 3, "暖簾");
    map->GetUpdateBuildings().push_back(map->GetBuilding(1));
    map->StageNo = 2;

    const auto read = Restore(Save(*map));
    // Comparing the bytes of a second save covers all that is saved, without a check for every
    // field. The lines below look at links, which must point into the new map and not only have
    // equal values.
    EXPECT_EQ(Save(*read), Save(*map));
    EXPECT_TRUE(read->IsSetuped && read->House(2, 2).IsConstructing());
    EXPECT_EQ(read->House(2, 2).mapchips_[0][1], read->GetMapchip(3, 2));
    EXPECT_EQ(read->GetDoor(0)->build_.lock(), read->GetBuilding(1));
    // The restored door holds id 0, so the next one has to get 1.
    EXPECT_EQ(read->AddDoor(nullptr, {}, {1, 1}, 1, ""), 1);
}

TEST_F(MapEditTest, ASaveFromBeforeTheDoorsLoads) {
    map->Build(HUT, 1, 1, true);
    // Four different bytes in a row, so that the stage number can be found in the save by
    // searching. Both searches must succeed, since the result is used unchecked.
    map->StageNo = 0x0A0B0C0D;
    Bytes save = Save(*map);
    const auto find = [&](const Bytes& bytes) {
        return std::search(save.begin(), save.end(), bytes.begin(), bytes.end());
    };
    const auto stage = find({10, 11, 12, 13}) + 4;
    save.erase(stage, stage + 12);
    // Searched anew, because erasing has made the earlier position invalid. The mark is three
    // letters followed by four more bytes, 7 in all.
    const auto version = find({'V', 'E', 'R'});
    save.erase(version, version + 7);
    EXPECT_EQ(Save(*Restore(save)), Save(*map));
}

TEST_F(MapEditTest, ADamagedSaveIsAnErrorOrAMap) {
    map = village.Load<Witness>({"=bb", "tbb"});
    map->AddDoor(&map->House(0, 1), {1, 2}, {5, 4}, 3, "");
    const Bytes save = Save(*map);
    for (std::size_t i = 0; i < save.size(); ++i) {
        // No shorter beginning of a save may pass as a whole one.
        EXPECT_THROW(Restore(Bytes(save.begin(), save.begin() + i)), Error) << i;
        // The three masks change the lowest bit, all bits but the highest, and all bits of a byte,
        // which gives both small and large wrong values.
        for (const uint8_t flip : {0x01, 0x7F, 0xFF}) {
            Bytes damaged = save;
            damaged[i] ^= flip;
            try {
                const auto read = Restore(damaged);
                // A damaged save may still load. Then drawing, routing, removing and updating must
                // work on it or end in an Error; anything else escapes the catch and fails the
                // test.
                read->List(true);
                read->Route->GetRoute(nullptr, 0, 0, 2, 1, -1);
                read->Destruct(Deref(read->GetMapchip(2, 1)));
                read->OnUpdate();
                read->List(true);
            } catch (const Error&) {}
        }
    }
    // The last read may have failed with final steps still waiting, and these must not run in a
    // later test.
    StreamUtil::ClearFinalDeserialize();
}

TEST_F(MapEditTest, ASaveWithACellOutOfPlaceIsRefused) {
    VfBuilding* const site = map->Build(HUT, 2, 2, false)->Building();
    VfMapChip& far = *map->GetMapchip(6, 6);
    // The cell at (6, 6) now claims a building whose footprint is only (2, 2). The second case
    // gives the cell a column other than its place in the grid. Both are undone, and the last read
    // proves that nothing else was wrong.
    far.SetBuilding(site);
    EXPECT_THROW(Restore(Save(*map)), FormatError);
    far.SetBuilding(nullptr);
    far.SetXi(5);
    EXPECT_THROW(Restore(Save(*map)), FormatError);
    far.SetXi(6);
    EXPECT_NO_THROW(Restore(Save(*map)));
}

TEST_F(MapEditTest, AnAddedItemIsDrawnLastUntilTheNextChange) {
    const Lines before = map->List(true);
    // Without clearing, the lists would be filled already; the next List has to rebuild them and
    // still keep the item added in between, in the static list only.
    map->ClearRenderChips();
    map->AddRenderChip(true, *map->GetMapchip(1, 1), Village::Core(POST).ChipModel(), 0, 0, 0, nullptr, 0);
    Lines items = map->List(true);
    EXPECT_THAT(items.back(), testing::HasSubstr("post"));
    items.pop_back();
    EXPECT_EQ(items, before);
    EXPECT_THAT(map->List(false), IsEmpty());
    map->MapChanged();
    EXPECT_EQ(map->List(true), before);
}

// All that the map derives, cell by cell.
Lines Describe(Witness& map) {
    // What is drawn comes first, then one line per cell with its floor, depth, borders, footing
    // and the steps to its neighbours, so a failed comparison points to the cell.
    Lines lines = map.List(true);
    map.ForEachCell(map.WholeArea(), [&](const VfMapChip& chip) {
        std::string text = Words(chip.ToString(), chip.GetFloorHeight(), chip.Depth.Left, chip.Depth.Right,
                                 chip.GetBorder(Dir::LEFT), chip.GetBorder(Dir::UP), chip.GetFooting().Walkable);
        for (const auto& step : chip.Neighbor) text += Words(",", step.OK, step.Cost, step.Groups.ToInt());
        lines.push_back(text);
    });
    return lines;
}

// A restored map derives everything anew, while an edited one has only looked at its areas.
TEST_F(MapEditTest, AfterAnyEditsTheMapIsAsIfItWereSetUpAnew) {
    for (const int32_t id : {WALL, SHOP}) {  // borders on all sides, so that neighbours share them
        // A cell holds only its left and upper border, so the grid has one more row and column for
        // the lower and right sides. In that last row left borders would stick out, and in the
        // last column upper ones, so the two loops take them away.
        for (auto& edges : ChipStructure::Data(FOLDER)[id]->Frames[0].Borders) edges = {true, true};
        auto& borders = ChipStructure::Data(FOLDER)[id]->Frames[0].Borders;
        for (int32_t x = 0; x < borders.Columns(); ++x) borders[borders.Rows() - 1][x][0] = false;
        for (int32_t y = 0; y < borders.Rows(); ++y) borders[y][borders.Columns() - 1][1] = false;
    }
    // A fixed seed repeats the same edits on each run. The remainder is taken directly because the
    // results of the standard distributions differ between libraries.
    std::mt19937 random(7);
    const auto draw = [&](uint32_t n) { return static_cast<int32_t>(random() % n); };
    for (int32_t round = 0; round < 400; ++round) {
        const bool gathered = draw(3) == 0;
        if (gathered) map->BeginUpdate();
        for (int32_t edits = 1 + draw(3); edits > 0; --edits) {
            const std::array cells{draw(8), draw(8), draw(8), draw(8)};
            const auto [xi, yi, toXi, toYi] = cells;
            // Of ten kinds, 0 to 4 build, the first three finished and the other two as sites; 5
            // and 6 move, and 7 to 9 destroy.
            const int32_t model = draw(MODELS), kind = draw(10), frame = model >= LAMP && draw(2) ? 10000 : 0;
            // Caught inside the bracket, so that an edit off the map does not skip the EndUpdate
            // below and leave the map silent for good.
            try {
                if (kind < 5) map->Build(model, xi, yi, frame, kind < 3);
                if (kind == 5) map->Replace(xi, yi, toXi, toYi, -1);
                if (kind == 6) map->ReplaceAll(xi, yi, toXi, toYi);
                if (kind > 6) map->Destruct(*map->GetMapchip(xi, yi));
            } catch (const RangeError&) {}  // off the map
        }
        if (gathered) map->EndUpdate();
        map->OnUpdate();
        // An assertion, so the test stops at the first round that differs; later rounds would
        // build on the same wrong state.
        ASSERT_THAT(Describe(*map), testing::ContainerEq(Describe(*Restore(Save(*map))))) << "round " << round;
    }
}

}  // namespace
}  // namespace framework
