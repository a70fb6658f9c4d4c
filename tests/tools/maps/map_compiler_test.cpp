/*
 * Compiles map descriptions and judges the outcome at three levels: the raw bytes of the files,
 * the structures and maps that the framework loads back from them, and the words of a complaint.
 * The loading tests pack the files into an archive in memory and read it with the framework's
 * loaders. GetComplaint turns a refusal into a string, so that long lists of wrong lines and wrong
 * table rows can be checked for both place and reason.
 */
#include "tools/maps/map_compiler.h"

#include <gmock/gmock.h>

#include "engine/testing/test_host.h"
#include "framework/map/merge_chip_set.h"
#include "framework/map/vf_map_chip.h"
#include "library/io/codecs/jar_deflater.h"
#include "library/io/codecs/jar_inflater.h"
#include "tests/fixtures/village.h"
#include "tests/fuzz.h"

namespace pack {
namespace {

using fixture::BATH;
using fixture::FOLDER;
using fixture::GROUND;
using fixture::Village;
using framework::ChipStructure;
using library::Dir;
using library::Point;
using testing::ElementsAre;
using Costs = ChipStructure::Costs;
using enum ChipStructure::Cost;

// Load returns nothing: both LoadAll calls are static, and the tests fetch the results afterwards
// through Village::Core and MergeChipSet::Data.
class MapCompilerTest : public testing::Test {
protected:
    // The models of the village, described anew.
    static void Load(const std::string& source) {
        library::JarDeflater archive;
        // The setting stands in a second source, so a test's text can begin with its models.
        for (const auto& [name, bytes] : CompileMaps({{"a", source}, {"b", "setting 40x20"}})) archive.Add(name, bytes);
        const library::JarInflater jar(archive.ToByteArray());
        ChipStructure::LoadAll(FOLDER, jar);
        framework::MergeChipSet::LoadAll(FOLDER, jar);
    }

    // Declared before the village, so the host exists while the village is built and outlives it.
    engine::TestHost host_;
    Village village_;
};

// Each row carries the place that a complaint about it has to name. The second can be turned once:
// its rotation gives frame 2 for the turn, and -1 fills the unused entries.
const std::vector<ModelRow> ROWS = {
    {.place = {"chips.txt", 2}, .id = 0, .frames = 4, .frame = 2},
    {.place = {"chips.txt", 3}, .id = 1, .width = 2, .frames = 4, .rotation = {{{0, 2, -1, -1}, -1}}},
};
constexpr char TWO_MODELS[] = "setting 40x20\nmodel 0 A open\nmodel 1 B 2x1\n";

// Only a SourceError becomes an answer. Another exception passes through and fails the test, which
// the fuzzing at the end relies on.
std::string GetComplaint(const std::string& source, std::span<const ModelRow> rows = {}) {
    try {
        CompileMaps({{"town.txt", source}}, rows);
    } catch (const SourceError& error) { return error.what(); }
    return "none";
}

TEST(MapCompiler, WritesTheSettingAndAMapByteByByte) {
    // The map uses A and B before their lines, and the setting comes last: the order must not
    // matter. The map's own legend for # replaces A:1 by a plain A, which takes frame 2 from its
    // row.
    const Files files = CompileMaps({{"a", R"(
legend # A:1   # the map has its own
legend ・
map m.mab
    legend # A
    legend b B A:3
    grid
    #b
    ・b

model 0 A open
model 1 B 2x1
setting 64x31 queue 5 delux padding 1 ignore -9)"}},
                                    ROWS);
    // Numbers take four bytes, highest first: 64 and 31 are the given size, and 255, 255, 255, 247
    // is -9 in two's complement.
    EXPECT_THAT(files.at("setting.sys"), ElementsAre(0, 0, 0, 3, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 64, 0, 0, 0, 31, 0, 0,
                                                     0, 1, 255, 255, 255, 247, 0, 0, 0, 5, 0, 0, 0, 5));
    // After 13 bytes each cell has a count of layers, then two bytes each for model and frame. The
    // # gives 1, model 0, frame 2. The two b form an upright block, so B is turned: the upper b
    // holds only its ground A:3, the ・ has 0 layers, and the lower b has 2, B in frame 2 and A in
    // frame 3.
    EXPECT_THAT(files.at("m.mab"), ElementsAre(0, 0, 0, 3, 0, 0, 0, 2, 0, 0, 0, 2, 0,  //
                                               1, 0, 0, 0, 2, 1, 0, 0, 0, 3,           //
                                               0, 2, 0, 1, 0, 2, 0, 0, 0, 3));
    EXPECT_EQ(files.size(), 4u);
}

TEST(MapCompiler, ScattersRandomFramesByTheirWeights) {
    std::vector<ModelRow> rows = ROWS;
    // Pairs of a frame and a weight: frame 0 with weight 0 must not turn up, while 1 and 3 share
    // the cells three to one.
    rows[0].random = {{0, 0}, {1, 3}, {3, 1}};
    const std::string source = std::string(TWO_MODELS) + "map m\n legend . A\n grid\n" + std::string(400, '.');
    const std::vector<uint8_t> file = CompileMaps({{"a", source}}, rows).at("m");
    std::array<int, 4> counts{};
    // A cell with one layer takes five bytes. The first begins at 13, so the low byte of its frame
    // is at 17.
    for (std::size_t frame = 17; frame < file.size(); frame += 5) ++counts.at(file[frame]);
    EXPECT_EQ(counts[1] + counts[3], 400);
    // Weight 1 out of 4 makes 100 of 400 cells. Independent draws would stray by about 9, so 30
    // leaves ample room.
    EXPECT_NEAR(counts[3], 100, 30);
    EXPECT_EQ(CompileMaps({{"a", source}}, rows).at("m"), file);
}

// A building is listed at the lower right cell of its block: the gate over 1,0 to 3,0 appears at
// 3,0. Touching blocks of one letter are split by the model's size, so the eight b make two baths
// of 2x2, and three G in a column make a turned gate.
TEST_F(MapCompilerTest, BlocksOfLettersBecomeBuildings) {
    const auto map = village_.Load({"#GGG#.", "bbbb.G", "bbbb.G", "hh..sG", "....s."});
    std::vector<std::string> buildings;
    for (const auto& b : map->GetBuildings()) buildings.push_back(b->ToString() + (b->frame_ ? " turned" : ""));
    EXPECT_THAT(buildings, ElementsAre("(3,0) [14]gate", "(1,2) [12]bath", "(3,2) [12]bath", "(0,3) [9]hut",
                                       "(1,3) [9]hut", "(5,3) [14]gate turned", "(4,4) [11]shop turned"));
    EXPECT_EQ(map->GetMapchip(0, 1)->GetLayer(0).ModelId(), GROUND);
    EXPECT_EQ(map->GetMapchip(0, 0)->Length(), 2);
    // Through the middle of the turned gate only.
    EXPECT_TRUE(map->GetMapchip(4, 2)->CheckRoute(Dir::RIGHT));
    EXPECT_FALSE(map->GetMapchip(4, 1)->CheckRoute(Dir::RIGHT));
}

// The lines before the first "frames" describe frame 0. Other frames start from them and replace
// only what their own lines name.
TEST_F(MapCompilerTest, DescribesAWholeBuilding) {
    Load(R"(
model 12 BATH 2x2 capacity 1 priority
    queue interval 3 straight left   # before its seats
    place 3,4 down
    route 0,2 up weak
    door down 0
    door right
    seat
    seat cell 0,1 height 2 right
    height 3
    height 5 at 1,0
    groups 1,4 at 0,1
    border down
    border right at 0,0
    blind 10,20,30,40
    object frame 2 hidden back
    object set 1004 frame 1 play to 5 wait 2
    frames 1,4-7
    solid
    object frame 3
    object frame 4
    frames 2
    seat 9,9)");
    const ChipStructure& bath = *Village::Core(BATH).Structure();
    EXPECT_TRUE(bath.InPriority && !bath.Passing && bath.UsageCapacity == 1 && bath.BlindY == 20 && bath.BlindW == 30);
    const ChipStructure::FrameSet& set = *bath.GetFrameSet(0);
    // Route has a rim of one cell around the building, so cell x,y is at [y + 1][x + 1], with
    // costs for up, right, down and left. Cell 0,1 has the lower door. A door without a number
    // opens its whole side, so 1,1 leads right but has Stop below.
    EXPECT_EQ(set.Route[2][1], (Costs{Harf, Harf, Move, Stop}));
    EXPECT_EQ(set.Route[2][2], (Costs{Harf, Move, Stop, Harf}));
    // These cells lie in the rim: "route 0,2 up" becomes [3][1], and the right door can also be
    // entered from 2,0, which is [1][3]. Nothing names 1,2, so it keeps the default costs.
    EXPECT_TRUE(set.Route[3][1][Dir::UP] == Weak && set.Route[1][3][Dir::LEFT] == Move && set.Route[3][2] == Costs{});
    // Row by row; the later line wins, so the 5 at 1,0 replaces the general 3.
    EXPECT_THAT(std::vector(set.Height.begin(), set.Height.end()), ElementsAre(3, 5, 3, 3));
    EXPECT_THAT(set.Groups[1][0], ElementsAre(1, 4));
    // The last index is 0 for a cell's left edge and 1 for its upper edge. The lower side of row 1
    // is therefore kept in row 2, and the right edge of 0,0 as the left edge of 1,0.
    EXPECT_TRUE(set.Borders[2][0][1] && set.Borders[2][1][1] && set.Borders[0][1][0] && !set.Borders[1][1][0]);
    EXPECT_EQ(set.UsageNodes()[0][0].Pos, Point(20, 0));
    EXPECT_EQ(set.UsageNodes()[0][1].Pos, Point(0, 0, 2));
    EXPECT_TRUE(set.UsageNodes()[0][1].Dir == Dir::RIGHT && set.QueueNodes()[0][0].Pos == Point(3, 4));
    EXPECT_TRUE(set.Queue[0].Point == ChipStructure::QueuePoints::Node && set.Queue[0].Interval == 3 &&
                set.Queue[0].Logic == ChipStructure::QueueLogics::Straight && set.Queue[0].PriorityDir == Dir::LEFT);
    EXPECT_TRUE(!set.Objects[0].Show && set.Objects[0].Layer == framework::ChipObject::Layers::Back);
    EXPECT_TRUE(set.Objects[1].Id == 1 && set.Objects[1].Seb == 1004 && set.Objects[1].PlayEnd == 5 &&
                set.Objects[1].PlayWait == 2);

    // Frame 6 comes from the range 4-7. Its routes are gone, the heights are inherited, and its
    // own objects replace the earlier list, so the first shows frame 3 instead of 2.
    const ChipStructure::FrameSet& shut = *bath.GetFrameSet(6);
    EXPECT_TRUE(shut.GetMoveRouteNum() == 0 && shut.Height == set.Height && shut.Objects[0].Frame == 3);
    EXPECT_EQ(bath.GetFrameSet(2)->Route, set.Route);
    // The seat at 9,9 replaces both inherited seats instead of joining them.
    EXPECT_EQ(bath.GetFrameSet(2)->UsageNodes()[0].size(), 1u);
}

TEST_F(MapCompilerTest, NamesThePatternsOfAMergeSet) {
    Load("merge B A\n sides 10\n frame 3 up right up-right\n keys 4 64 7399\nmodel 1 A\nmodel 2 B");
    const framework::MergeChipSet& set = framework::MergeChipSet::Data(FOLDER).at(0);
    EXPECT_THAT(set.modelIds_, ElementsAre(2, 1));
    // "sides 10" hands the frames 10 to 25 to sixteen patterns, "frame 3" names a single one, and
    // "keys 4" counts on from 4: key 64 gets 4 and key 7399 gets 5.
    EXPECT_TRUE(set.frames_[0] == 4 && set.frames_[19] == 3 && set.frames_[13] == 15 && set.frames_[23] == 25);
    // Sixteen, one and two would be 19, but one pattern is named twice, so 18 are filled and the
    // others stay at -1.
    EXPECT_EQ(std::ranges::count(set.frames_, -1), 49 - 18);
    EXPECT_EQ(set.frames_[48], 5);
}

// The last line of each is the wrong one.
TEST(MapCompiler, SaysWhichLineIsWrong) {
    // B has the cells 0,0 and 1,0 and, by its row, the frames 0 to 3. The limits in the complaints
    // follow from this: door cell 2 and frame 4 are each the first beyond the end.
    const std::pair<std::string, const char*> cases[] = {
        {"door down", "a line at the margin begins with"},
        {"setting 40x20", "there is a setting already"},
        {"model 1 C", "model 1 B is there already"},
        {"model 5 C", "the table has no model 5"},
        {"model 40000 C", "an id must be a whole number from 0 to 32767"},
        {" door", "door needs a side"},
        {" door down 2", "the door's cell must be a whole number from 0 to 1"},
        {" door down left", "\"left\" has no meaning here"},
        {" open\n solid", "only one of"},
        {" clear", "B has no space frames"},
        {" window", "a model has no line \"window\""},
        {" route -1,-1 down move", "neither begins nor ends"},
        {" height 2 at 0,1", "B has no cell 0,1"},
        {" groups 32", "from 0 to 31"},
        {" obstacle xxx/xxx/xxx", "3 rows of 6"},
        {" seat\n seat group 2", "group 1 has no seat"},
        {" seat cell 1", "a cell is written like"},
        {" place 1,2", "group 0 has no seat to wait for"},
        {" seat\n queue\n queue", "has its queue already"},
        {" blind 1,2,3", "blind needs"},
        {" object frame 4", "B has no frame 4"},
        {" object frame 2 play to 1", "from 2 to"},
        {" frames 1-2\n frames 2", "described already"},
        {" frames 3-1", "no range"},
        {"merge A", "never merges"},
        {"merge A C", "there is no model \"C\""},
        {"merge A\n sides 0", "A has no frame"},
        {"merge A\n frame 0 up down-left", "no such pattern"},
        {"merge A\n keys 0 64 72", "no pattern has the key 72"},
        {"map chip.sys", "there is a file \"chip.sys\" already"},
        {"map m", "needs a line \"grid\""},
        {"map m\n legend b B", "name the ground below it"},
        {"map m\n legend b A B A", "it must come first"},
        {"map m\n legend b B:0:1 A", "lie the same way"},
        {"map m\n legend . A\n legend . A", "has a legend already"},
        {"map m\n legend . A\n grid\n ..\n .", "this row has 1 letters, the first one 2"},
        {"map m\n legend . A\n grid\n ..\n .x", "\"x\" in column 2 has no legend"},
        {"map m\n legend b B A\n grid\n bbb", "\"b\" in column 3 begins B, which needs a block of 2x1"},
    };
    for (const auto& [lines, complaint] : cases) {
        const std::string place = "town.txt:" + std::to_string(4 + std::ranges::count(lines, '\n')) + ": ";
        EXPECT_THAT(GetComplaint(TWO_MODELS + lines, ROWS),
                    AllOf(testing::StartsWith(place), testing::HasSubstr(complaint)));
    }
    EXPECT_THAT(GetComplaint(""), testing::HasSubstr("\"setting 40x20\" is missing"));
    EXPECT_THAT(GetComplaint("setting 40x24"), testing::HasSubstr("half as high"));
    EXPECT_THAT(GetComplaint("setting 40x20\nmodel 0 A 2x2", ROWS), testing::HasSubstr(":2: A is 1x1 in the table"));
    EXPECT_THAT(GetComplaint("setting 40x20\nmodel 0 A capacity 2\n seat\n seat group 1"),
                testing::HasSubstr(":4: a capacity"));
    EXPECT_THAT(GetComplaint("setting 40x20\nmodel 0 A\n frames 1\n object frame 1"),
                testing::HasSubstr(":3: all frames need"));
    // No line of the text is at fault here, so the complaint points to the row that is never
    // described.
    EXPECT_THAT(GetComplaint("setting 40x20\nmodel 0 A", ROWS),
                testing::StartsWith("chips.txt:3: model 1 has no line"));
}

TEST(MapCompiler, SaysWhichRowOfTheTableIsWrong) {
    // Each entry spoils a fresh copy of the second row. With four frames, for instance, 4 is no
    // longer a frame, though 0 beside it is fine.
    const std::pair<void (*)(ModelRow&), const char*> cases[] = {
        {[](ModelRow& row) { row.cost_ok = 1639; }, "cost of a step"},
        {[](ModelRow& row) { row.cost_ng = 32768; }, "cost of a closed step"},
        {[](ModelRow& row) {
             row.spaces = {0, 4};
         },
         "the space frame 4"},
        {[](ModelRow& row) { row.random = {{1}}; }, "pairs of a frame and a weight"},
        {[](ModelRow& row) { row.rotation->Frames[1] = 1000; }, "a mirrored rotation begins at 10000"},
        {[](ModelRow& row) { row.rotation->Frames[2] = 3; }, "two rotations at most"},
    };
    EXPECT_EQ(GetComplaint(TWO_MODELS, ROWS), "none");
    for (const auto& [spoil, complaint] : cases) {
        std::vector<ModelRow> rows = ROWS;
        spoil(rows[1]);
        EXPECT_THAT(GetComplaint(TWO_MODELS, rows),
                    AllOf(testing::StartsWith("chips.txt:3: "), testing::HasSubstr(complaint)));
    }
}

TEST(MapCompiler, AnswersAnyTextWithFilesOrAComplaint) {
    // A valid text with many kinds of lines, so that altered copies can get past the first checks.
    // The ASSERT makes sure that it stays valid.
    const std::string source =
        std::string(TWO_MODELS) +
        " door down 1\n route 0,1 up weak\n seat cell 0.5,0 group 0\n place 1,2\n"
        " frames 1-2\n border up at 1,0\nmerge A\n frame 0\nmap m\n legend b B A\n grid\n bb\n bb";
    ASSERT_EQ(GetComplaint(source), "none");
    library::Fuzz({{source.begin(), source.end()}}, [](std::span<const uint8_t> bytes) {
        EXPECT_NO_THROW(GetComplaint({bytes.begin(), bytes.end()}));
    });
}

}  // namespace
}  // namespace pack
