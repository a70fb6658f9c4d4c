// Models, their structures and the files that they come from.
#include <gmock/gmock.h>

#include "engine/testing/test_host.h"
#include "framework/core/boot/tool_versions.h"
#include "framework/map/merge_chip_set.h"
#include "framework/map/vf_map_chip.h"
#include "library/io/codecs/jar_deflater.h"
#include "library/io/codecs/jar_inflater.h"
#include "library/io/streams/stream_util.h"
#include "library/media/resource_manager.h"
#include "tests/fixtures/village.h"
#include "tests/fuzz.h"
#include "tools/maps/map_compiler.h"

namespace framework {
namespace {

using fixture::BATH;
using fixture::ChipModel;
using fixture::FOLDER;
using fixture::HUT;
using fixture::LAMP;
using fixture::MANOR;
using fixture::ROAD;
using fixture::SHOP;
using fixture::Village;
using library::ByteArrayInputStream;
using library::ByteArrayOutputStream;
using library::Bytes;
using library::Dir;
using library::Grid;
using library::Location;
using library::Point;
using library::Size;
using library::StreamUtil;
using testing::ElementsAre;
using Costs = ChipStructure::Costs;
using enum ChipStructure::Cost;

// Numbers only. Fields of a single byte, such as the flags in ReadsAnOldFile, have to be appended
// as plain Bytes between two calls.
Bytes Ints(const std::vector<int32_t>& numbers) {
    ByteArrayOutputStream stream;
    for (const int32_t number : numbers) StreamUtil::WriteInt(stream, number);
    return stream.ToByteArray();
}

// The archive is packed and opened again in memory, so the loaders read through the same inflater
// as with a real jar. An empty map of files gives an archive without entries, which is how a
// missing file is tested.
library::JarInflater Archive(const pack::Files& files) {
    library::JarDeflater archive;
    for (const auto& [name, bytes] : files) archive.Add(name, bytes);
    return library::JarInflater(archive.ToByteArray());
}

class ModelTest : public testing::Test {
protected:
    // The setting line has to stand in front of the models. Its 40 also enters the expected seat
    // positions, as in MirrorsAFrameSet.
    static pack::Files Compile(const std::string& source) {
        return pack::CompileMaps({{"", "setting 40x20\n" + source}});
    }

    // Loads the table of the whole folder, not just one model: models that the source leaves out
    // have no entry afterwards. The id must belong to a core that has a structure, since the
    // pointer is followed unchecked.
    static const ChipStructure& Load(int32_t id, const std::string& source) {
        ChipStructure::LoadAll(FOLDER, Archive(Compile(source)));
        return *Village::Core(id).Structure();
    }

    // Members are built in this order and destroyed in reverse, so the host is there for the whole
    // life of the village.
    engine::TestHost host_;
    Village village_;
};

TEST(ChipRotationTest, IsSixteenLettersInATable) {
    const ChipRotation rotation{{0, 1000, -1, -1}, -1};
    EXPECT_EQ(rotation.Pack(), "AAAD6P//////AA==");
    // The target starts with other values in all its fields, so the comparison shows that UnPack
    // overwrites them and does not merely leave them as they were.
    ChipRotation read{{1, 2, 3, 4}, 2};
    read.UnPack(rotation.Pack());
    EXPECT_EQ(read, rotation);
    EXPECT_THROW(read.UnPack("AAAD6A=="), library::EOFException);
}

TEST_F(ModelTest, TurnsWithItsFrames) {
    ModelCore& core = Village::Core(MANOR);
    // Rotation 0 starts at frame 0 and rotation 1 at frame 10, so frame 5 is still unturned and
    // frame 15 is turned once, which swaps the 3 by 2 footprint to 2 by 3. The two starts of -1
    // are not counted, hence two rotations.
    core.rotation_ = {{0, 10, -1, -1}, -1};
    EXPECT_EQ(core.GetRotationBase(), 0);
    EXPECT_EQ(core.GetRotation(5), 0);
    EXPECT_EQ(core.GetRotation(15), 1);
    EXPECT_EQ(core.GetSize(5), Size(3, 2));
    EXPECT_EQ(core.GetSize(15), Size(2, 3));
    EXPECT_EQ(core.GetRotationNum(), 2);

    core.rotation_ = {{-1, 10, 20, 1000}, -1};  // a missing rotation begins at −1
    EXPECT_EQ(core.GetRotation(5), 0);
    EXPECT_TRUE(core.GetRotationFlip(3));
    EXPECT_FALSE(core.GetRotationFlip(2));
    // Frame 0 lies before all four starts, so it has no rotation. The base is still found: 20 is
    // the lowest start, rotations 2 and 3 share it, and the earlier one is the answer.
    core.rotation_ = {{40, 30, 20, 20}, -1};  // its usual frame is in none
    EXPECT_EQ(core.GetRotation(0), -1);
    EXPECT_EQ(core.GetRotationBase(), 2);

    core.rotation_.reset();
    EXPECT_EQ(core.GetRotationBase(), -1);
    // Without a rotation table frame 15 no longer turns the model, but adding 10000, the mark of a
    // mirrored frame, still swaps its sides.
    EXPECT_EQ(core.GetSize(15), Size(3, 2));
    EXPECT_EQ(core.GetSize(10000), Size(2, 3));
}

TEST_F(ModelTest, KnowsItsSpaceFrames) {
    ChipModel& row = *ChipModel::data()[ROAD];
    // Builds a core from the road's row with the given list and asks it about five frames: two
    // ordinary ones, a mirrored one (10003 is answered like 3), the first frame beyond the
    // sixteen, and a negative one.
    const auto spaces = [&](int32_t seb, std::vector<int32_t> list) {
        const ModelCore core(FOLDER, row, 0, seb, {}, {1, 1}, std::move(list), {});
        std::vector<bool> answers;
        for (const int32_t frame : {0, 3, 10003, 16, -1}) answers.push_back(core.CheckSpace(frame));
        return answers;
    };
    EXPECT_THAT(spaces(ROAD, {3}), ElementsAre(false, true, true, false, false));
    // A list of -1 stands for the whole range of frames, but not for those outside it: 16 and -1
    // are still refused. Only with -1 in place of the sprite set does the next line get true for
    // all five.
    EXPECT_THAT(spaces(1000 + ROAD, {-1}), ElementsAre(true, true, true, false, false));
    EXPECT_THAT(spaces(-1, {}), testing::Each(true));
    // A bad list is caught when the core is made, not when it is first asked. Frame 16 is one past
    // the last.
    EXPECT_THROW(spaces(ROAD, {16}), library::RangeError);
    EXPECT_THROW(spaces(999, {}), library::RangeError);
}

TEST_F(ModelTest, OutlivesItsTableBeingLoadedAgain) {
    // The map is held in a variable so that its building, made from the first table, is still
    // alive when the table is replaced.
    const auto map = village_.Load({"ss"});
    const ModelCore* const before = &Village::Core(SHOP);
    ModelCore::LoadAll(ChipModel::Table());
    // Reloading makes new cores, so a pointer kept from before must not be compared with the
    // current ones. The building still knows its size, and the new core answers for its seats
    // although the test loads no structures after the table.
    EXPECT_NE(&Village::Core(SHOP), before);
    EXPECT_EQ(ModelCore::GetCore(ChipModel::data()[SHOP]), &Village::Core(SHOP));
    EXPECT_EQ(map->GetBuildingFromLocation(0, 0)->GetSize(), Size(2, 1));
    EXPECT_EQ(Village::Core(SHOP).GetUsageNodeNum(0, 0), 2);
}

TEST_F(ModelTest, AnswersOfSeatsAndQueues) {
    const ModelCore& bath = Village::Core(BATH);
    EXPECT_EQ(bath.GetNodeGroupNum(0), 0);  // no map has been loaded
    EXPECT_FALSE(Village::Core(ROAD).Passing());
    village_.Load({"."});
    EXPECT_TRUE(Village::Core(ROAD).Passing());
    EXPECT_EQ(bath.GetNodeGroupNum(0), 2);
    EXPECT_EQ(bath.GetUsageCapacity(0, 1), 2);
    EXPECT_EQ(bath.GetUsageNode(0, 1, 1)->Pos, Point(20, -10));
    EXPECT_EQ(bath.GetUsageNode(0, 1, 2), nullptr);
    // Three counts in one check: a group past the end, a negative group, and a queue without
    // nodes. As counts are not negative, a sum of 0 means that all three are 0.
    EXPECT_EQ(bath.GetUsageNodeNum(0, 2) + bath.GetUsageNodeNum(0, -1) + bath.GetQueueNodeNum(0, 0), 0);
    EXPECT_EQ(bath.GetQueueData(0, 1)->Group, 1);
    EXPECT_EQ(bath.GetQueueData(0, 2), nullptr);
    EXPECT_EQ(Village::Core(MANOR).GetUsageNodeNum(0, 0), 4);
    // The capacity is not simply the number of seats: the manor has four nodes but takes three
    // users.
    EXPECT_EQ(Village::Core(MANOR).GetUsageCapacity(0, 0), 3);
}

TEST_F(ModelTest, PresetsOpenTheRingInwardsOnly) {
    // The shop is 2 by 1, and its route grid has a ring of one cell around that, so cell (0, 0) is
    // Route[1][1] and the grid is 3 rows by 4 columns. The four costs go up, right, down, left,
    // which is why the two inner cells have Harf towards each other, at index 1 and at index 3.
    ChipStructure structure(&Village::Core(SHOP), nullptr);
    const ChipStructure::FrameSet& set = structure.Frames[0];
    EXPECT_EQ(set.GetMoveRouteNum(), 0);
    structure.SetType(ChipStructure::RouteType::Stop);
    EXPECT_EQ(set.Route[1][1], (Costs{Move, Harf, Move, Move}));
    EXPECT_EQ(set.Route[1][2], (Costs{Move, Move, Move, Harf}));
    EXPECT_EQ(set.Route[0][1], (Costs{Stop, Stop, None, Stop}));
    EXPECT_EQ(set.Route[0][0], Costs{});
    // Two cells with four open directions make 8; Harf counts as a way too. The ring adds nothing
    // yet, because its inward direction is None.
    EXPECT_EQ(set.GetMoveRouteNum(), 8);
    structure.SetType(ChipStructure::RouteType::Move);
    EXPECT_EQ(set.Route[1][3], (Costs{Stop, Stop, Stop, Move}));
    // The ring has six cells that touch the shop: two above, two below and one at either end. Each
    // now opens its one inward direction, so 8 + 6 = 14.
    EXPECT_EQ(set.GetMoveRouteNum(), 14);
}

TEST_F(ModelTest, ChoosesTheFrameSet) {
    // The heights 0, 1 and 2 serve only as labels that tell which set was chosen. The ranges are
    // then put in by hand, through the table, because Load returns a const structure.
    Load(ROAD, "model 1 A\n height 0\n frames 1\n height 1\n frames 2\n height 2");
    ChipStructure& structure = *ChipStructure::Data(FOLDER)[ROAD];
    structure.Frames[1].Frame = {{5, 8}};
    structure.Frames[2].Frame = {{6, 6}, {7, 9}};
    const auto set = [&](int32_t frame) { return structure.GetFrameSet(frame)->Height[0][0]; };
    // Frames 4 and 1200 lie in no range, so they fall back to the first set.
    EXPECT_EQ(set(4), 0);
    EXPECT_EQ(set(1200), 0);
    EXPECT_EQ(set(6), 2);  // a single frame wins
    EXPECT_EQ(set(7), 1);  // of ranges the first
    EXPECT_EQ(set(9), 2);
    EXPECT_EQ(set(10009), 2);
    // The mirrored set is an object of its own, made from set 2. It has to be kept after the first
    // request, so that callers get the same pointer each time.
    EXPECT_NE(structure.GetFrameSet(10009), structure.GetFrameSet(9));
    EXPECT_EQ(structure.GetFrameSet(10009), structure.GetFrameSet(10009));
}

// Nothing here is symmetrical: the door, height, group, border, obstacles and seat each sit on one
// side, so a wrong turn or a missed swap shows up in the expected values of the two tests below.
constexpr char UNEVEN_SHOP[] = R"(model 11 A 2x1
    door down 1
    height 4 at 1,0
    groups 2 at 0,0
    border left
    obstacle x...../....../.....x
    seat 30,7 height 2 up
    object frame 3)";

TEST_F(ModelTest, MirrorsAFrameSet) {
    // The table has to be set before the structure is asked, since frame 5 counts as mirrored only
    // because rotation 1 starts there.
    Village::Core(SHOP).rotation_ = {{0, 5, -1, -1}, -1};
    const ChipStructure& structure = Load(SHOP, UNEVEN_SHOP);
    EXPECT_FALSE(structure.IsFlip(4));
    EXPECT_TRUE(structure.IsFlip(5));  // its own picture, but a mirrored structure
    const ChipStructure::FrameSet& set = *structure.GetFrameSet(10000);
    EXPECT_EQ(&set, structure.GetFrameSet(5));
    // Mirroring swaps x and y, and with them up with left and right with down. The door cell (1,
    // 0) becomes (0, 1), which is Route[2][1]; its way left to the other cell now leads up, and
    // its door down now leads right.
    EXPECT_EQ(set.Route[2][1], (Costs{Harf, Move, Stop, Stop}));
    EXPECT_EQ(set.Route[2][2], (Costs{Stop, Stop, Stop, Move}));
    EXPECT_EQ(set.Height[1][0], 4);
    EXPECT_THAT(set.Groups[0][0], ElementsAre(2));
    // The obstacle grid has three points to a cell along both sides. The mark at column 5 of row 2
    // moves to row 5, column 2, while the one in the corner (0, 0) stays.
    EXPECT_TRUE(set.Obstacle[5][2] && !set.Obstacle[0][2]);
    EXPECT_EQ(set.Borders[0][0], (std::array{false, true}));
    // The seat's x is reflected within the 40 of the setting line, 40 - 30 = 10, while its y and
    // height stay. Up becomes left.
    EXPECT_EQ(set.UsageNodes()[0][0].Pos, Point(10, 7, 2));
    EXPECT_EQ(set.UsageNodes()[0][0].Dir, Dir::LEFT);
    EXPECT_EQ(set.Objects.size(), 1u);
}

TEST_F(ModelTest, RotatesAFrameSet) {
    Village::Core(SHOP).rotation_ = {{0, 10, 20, 30}, -1};
    const ChipStructure& structure = Load(SHOP, UNEVEN_SHOP);
    // One turn is clockwise: left becomes up and down becomes left. The door cell (1, 0) goes to
    // (0, 1), so Harf is now first and the door's Move last. Two and three turns bring the same
    // cell to (0, 0).
    EXPECT_EQ(structure.GetFrameSet(10)->Route[2][1], (Costs{Harf, Stop, Stop, Move}));
    EXPECT_EQ(structure.GetFrameSet(20)->Route[1][1], (Costs{Move, Harf, Stop, Stop}));
    EXPECT_EQ(structure.GetFrameSet(30)->Route[1][1], (Costs{Stop, Move, Harf, Stop}));
    EXPECT_EQ(structure.GetFrameSet(30)->Height[0][0], 4);
    EXPECT_TRUE(structure.GetFrameSet(10)->Obstacle[0][2]);
    // Turned sets drop their objects, unlike the mirrored set above, which keeps its one.
    EXPECT_TRUE(structure.GetFrameSet(10)->Objects.empty());
    // A negative turn goes counterclockwise and takes the width before turning: (0, 0) in 4 by 2
    // goes to x = 0 and y = 4 - 1 - 0 = 3.
    EXPECT_EQ(ChipStructure::GetRotateLocation(-1, {0, 0}, 4, 2), Location(0, 3));
}

TEST_F(ModelTest, ReadsPastEntriesThatDoNotFit) {
    // An unknown id and a wrong size must still be read to their ends, or the road's entry after
    // them would start at the wrong byte. The 3 by 3 entry loses its height grid, as the shop is 2
    // by 1, but keeps its seat, which depends on no grid.
    const ChipStructure& shop =
        Load(SHOP, "model 900 A 2x2\n seat\nmodel 11 B 3x3\n height 9\n seat 1,2\nmodel 1 C open");
    EXPECT_EQ(shop.Frames[0].Height, Grid<int32_t>(1, 2));
    EXPECT_EQ(shop.Frames[0].UsageNodes()[0][0].Pos, Point(1, 2));
    EXPECT_TRUE(Village::Core(ROAD).Passing());
    EXPECT_TRUE(Village::Core(ROAD).GetFrameSet(0)->Obstacle.IsEmpty());
    EXPECT_EQ(Village::Core(BATH).GetFrameSet(0)->GetMoveRouteNum(), 0);  // it has no entry
}

// Written by hand, as the first version had it: a node that leaves a gap, and an object without its layer.
TEST_F(ModelTest, ReadsAnOldFile) {
    Bytes file = Ints({1, 1, HUT, 1});
    // Order and width of the fields are the whole point here: a number added or left out shifts
    // everything that follows it.
    const auto add = [&](const Bytes& bytes) { file.insert(file.end(), bytes.begin(), bytes.end()); };
    add({2, 0});
    add(Ints({5, 3, 10, 20, 30, 40, 1, 1, 3, 3, 1, 1, 0, 999}));
    // A model of one cell has a route grid of 3 by 3 with its ring, and four costs to a cell: 9 *
    // 4 = 36 numbers.
    add(Ints(std::vector(36, 4)));
    add(Ints({7, 1, 6}));
    add(Bytes(9 + 8));
    add(Ints({1, 1, 0, 1, 11, 12, 13, 2, 8, 1, 0, 1, 2, 3, -1, 1, 9, 1004, 2}));
    add({0, 1});
    add(Ints({6, 3}));
    ChipStructure::LoadAll(FOLDER, Archive({{"chip.sys", file}, {"setting.sys", Ints({3, 0, 0, 40, 20, 0, 0})}}));

    const ChipStructure& hut = *Village::Core(HUT).Structure();
    EXPECT_TRUE(hut.Passing && !hut.InPriority && hut.UsageCapacity == 5 && hut.BlindX == 10 && hut.BlindH == 40);
    const ChipStructure::FrameSet& set = hut.Frames[0];
    EXPECT_TRUE(set.Route[2][2][3] == Weak && set.Height[0][0] == 7 && set.Groups[0][0] == std::vector{6});
    // Only the node with index 1 is in the file, yet the list has two, because the gap before it
    // is filled. The assertion must stop the test here if it fails, since the next line reads
    // element 1.
    ASSERT_EQ(set.QueueNodes()[0].size(), 2u);
    EXPECT_TRUE(set.QueueNodes()[0][1].Pos == Point(11, 12, 13) && set.QueueNodes()[0][1].Chara == 8);
    EXPECT_TRUE(set.Queue[0].Logic == ChipStructure::QueueLogics::Straight && set.Queue[0].Interval == 3);
    const ChipObject& object = set.Objects[0];
    EXPECT_TRUE(object.Id == 9 && object.Seb == 1004 && !object.Show && object.Play && object.PlayWait == 3);
}

TEST_F(ModelTest, KeepsNothingOfAFileThatCannotBeRead) {
    const pack::Files whole = Compile(std::string(UNEVEN_SHOP) + "\nmerge A\n frame 0\nmerge A\n sides 0");
    pack::Files files = whole;
    files["chip.sys"].pop_back();
    files["merge.sys"].pop_back();
    EXPECT_THROW(ChipStructure::LoadAll(FOLDER, Archive(files)), library::EOFException);
    EXPECT_THROW(MergeChipSet::LoadAll(FOLDER, Archive(files)), library::EOFException);
    // Both tables were begun before the last byte was found missing. They must end up empty rather
    // than half filled.
    EXPECT_TRUE(ChipStructure::Data(FOLDER).empty() && MergeChipSet::Data(FOLDER).empty());
    // The first number is the version of the file, and 4 is one above the 3 that the loop below
    // expects.
    files["chip.sys"] = Ints({4, 0});
    EXPECT_THROW(ChipStructure::LoadAll(FOLDER, Archive(files)), library::FormatError);
    EXPECT_THROW(ChipStructure::LoadAll(FOLDER, Archive({})), library::IoError);

    // The same damaged bytes serve as both files. An error from the merge sets is caught on the
    // spot so that the structures are still tried, while an error from these leaves the lambda.
    library::Fuzz({whole.at("chip.sys"), whole.at("merge.sys")}, [&](std::span<const uint8_t> bytes) {
        files["chip.sys"] = files["merge.sys"] = Bytes(bytes.begin(), bytes.end());
        // Checked at the start of a run, this shows that the file read in the run before has not
        // left its own version behind.
        EXPECT_EQ(ToolVersions::MapEditor.Version(), 3);
        try {
            MergeChipSet::LoadAll(FOLDER, Archive(files));
        } catch (const library::Error&) {}
        ChipStructure::LoadAll(FOLDER, Archive(files));
        // Asking with a mirrored frame makes the loaded structure derive a set, so that damage
        // which passed the reader can show itself there.
        Village::Core(SHOP).GetUsageCapacity(10000, 0);
    });
}

TEST(MapSettingTest, ReadsItsFileAndItsSave) {
    engine::TestHost host;
    MapSetting setting;
    setting.Load(Archive({{"setting.sys", Ints({3, 0, 1, 64, 31, 2, -1000})}}));
    EXPECT_EQ(setting.ViewMode.XStep, Point(36, 18));
    EXPECT_TRUE(setting.DepthMode == DepthModes::Delux && setting.IgnoreDepth == -999 && setting.QStriahgt == 4);

    MapSetting other;
    other.Load(Archive({{"setting.sys", Ints({3, 3, 0, 64, 32, 0, 0, 7, 8})}}));
    // This one starts without steps and with another depth mode, so what is checked at the end
    // must have come from the save.
    EXPECT_FALSE(other.ViewMode.HasSteps());
    ByteArrayOutputStream saved;
    setting.Serialize(saved);
    EXPECT_EQ(saved.Size(), 64);
    ByteArrayInputStream stream(saved.ToByteArray());
    other.Deserialize(stream);
    EXPECT_EQ(other.ViewMode.YStep, Point(-36, 18));
    // The 8 is the last number of its own file and is still there after Deserialize, which
    // therefore must not reset what it does not read.
    EXPECT_TRUE(other.DepthMode == DepthModes::Delux && other.IgnoreDepth == -999 && other.QMeandering == 8);
}

// --- Merge sets ---------------------------------------------------------------------------------------------

// The middle of a map with these three rows of water inside a rim of ground.
int32_t GetWaterFrame(Village& village, const MergeChipSet::Pattern& pattern) {
    // The pattern is laid over rows and columns 1 to 3, so its middle, cell 4, falls on (2, 2),
    // and the outer rim stays ground. The rim matters because the edge of the map would count as
    // joined.
    Village::Rows rows = Village::Plain(5, 5);
    for (std::size_t cell = 0; cell < 9; ++cell) {
        if (pattern[cell / 3][cell % 3]) rows[1 + cell / 3][1 + cell % 3] = '~';
    }
    return village.Load(rows)->GetMapchip(2, 2)->Frame();
}

TEST_F(ModelTest, EachPatternFindsItsOwnFrame) {
    for (int32_t id = 0; id < MergeChipSet::PATTERNS; id += 3) {
        // The frame equals the pattern's id because the fixture numbers them alike. Steps of three
        // keep the number of maps down.
        EXPECT_EQ(GetWaterFrame(village_, MergeChipSet::GetPatterns()[id]), id);
    }
    EXPECT_EQ(MergeChipSet::GetPatterns()[25], (MergeChipSet::Pattern{{{0, 1, 1}, {0, 1, 1}, {0, 1, 0}}}));
    // 2114 is 2048 + 64 + 2. A further bit of 8 does not hinder the match, but without the 64 no
    // pattern is found.
    EXPECT_EQ(MergeChipSet::GetIdFromKey(2114 | 8), 13);
    EXPECT_EQ(MergeChipSet::GetIdFromKey(2114 - 64), -1);
}

TEST_F(ModelTest, APatternWithoutAFrameGivesWayToASimplerOne) {
    const MergeChipSet::Pattern line = MergeChipSet::GetPatterns()[13];
    // The tables must be loaded before the reference is taken. The loads inside GetWaterFrame keep
    // the changed frames, otherwise the steps below would all give 13.
    village_.Load({"."});
    auto& frames = MergeChipSet::Data(FOLDER)[1].frames_;
    frames[13] = 49;  // beyond the sprite set
    EXPECT_EQ(GetWaterFrame(village_, line), 1);
    frames[1] = -1;
    EXPECT_EQ(GetWaterFrame(village_, line), 3);
    frames[0] = -1;
    EXPECT_EQ(GetWaterFrame(village_, line), 0);  // as the file has it
}

TEST_F(ModelTest, TheEdgeOfTheMapAndOtherMembersJoin) {
    // Frame numbers of roads add up the joined sides: 1 up, 2 right, 4 down, 8 left. At the top
    // row only the edge of the map is above, and it counts as joined, so the frame is 1.
    EXPECT_EQ(village_.Load({".=.", "...", "..."})->GetMapchip(1, 0)->Frame(), 1);
    // Membership is looked up when the next map is loaded, so adding the lamp here is enough for
    // the road to join it on its right.
    MergeChipSet::Data(FOLDER)[0].modelIds_.push_back(LAMP);
    EXPECT_EQ(village_.Load({"...", ".=L", "..."})->GetMapchip(1, 1)->Frame(), 2);
}

}  // namespace
}  // namespace framework
