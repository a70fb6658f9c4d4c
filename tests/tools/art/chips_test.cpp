// The chips of the town against what the game's code reads from them.
#include <gtest/gtest.h>

#include <set>

#include "tools/art/town/chips/models.h"
#include "tools/art/town/chips/terrain.h"
#include "tools/packer/chip_frames.h"

namespace art {
namespace {

// Checks the chip models and their packed frames against the numbers that the game relies on:
// merge keys, frame ranges, place counts and the order of points. Model finds an entry by its
// number and must be given one that exists, since the result of the search is dereferenced at
// once. Packed turns the summer frames of a model into pack frames, while the plot tests ask the
// model for its plot directly. The tables in the tests hold the game's side of the bargain, so a
// chip that changes has to keep within them.
const chip::Entry& Model(int id) { return *std::ranges::find(chip::Entries(), id, &chip::Entry::model); }

pack::Frames Packed(int id) {
    pack::Sheet sheet(0);
    const ChipSet set = Model(id).FramesIn(Season::Summer);
    return pack::ChipFrames(sheet, {&set, 1});
}

// Gives a neighbour its bit in a merge key, with dx and dy from -1 to 1. Rows lie 5 bits apart:
// the upper left is bit 0, the centre bit 6 (64) and the lower right bit 12 (4096).
int Bit(int dx, int dy) { return 1 << (5 * (dy + 1) + dx + 1); }

TEST(Chips, EveryNeighbourhoodThatLooksDifferentHasAFrameOrFallsBackToItsSides) {
    const std::set<int> keys(chip::MergeKeys().begin(), chip::MergeKeys().end());
    // The set drops duplicates, so equal sizes mean that no key is listed twice.
    EXPECT_EQ(keys.size(), chip::MergeKeys().size());
    // In clockwise order, so that two successive sides add up to the corner between them: (0, -1)
    // and (1, 0) give (1, -1).
    constexpr Point SIDES[] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};
    for (int sides = 0; sides < 16; ++sides) {
        int key = Bit(0, 0), filled = key;
        for (int i = 0; i < 4; ++i) {
            const Point a = SIDES[i], b = SIDES[(i + 1) % 4];
            if (sides >> i & 1) key |= Bit(a.x, a.y);
            // A corner counts as filled only when both sides next to it are present. For sides =
            // 3, up and right, key is 64 + 2 + 128 = 194, and the corner bit 4 makes it 198; both
            // must be listed.
            if (sides >> i & sides >> (i + 1) % 4 & 1) filled |= Bit(a.x + b.x, a.y + b.y);
        }
        EXPECT_TRUE(keys.contains(key)) << key;
        EXPECT_TRUE(keys.contains(key | filled)) << (key | filled);
    }
}

TEST(Chips, TheRiverCornersThatTheGameSwapsDifferOnlyInTheDiagonalsThatItAsks) {
    const int diagonals[] = {Bit(1, 1),
                             Bit(-1, -1),
                             Bit(1, -1),
                             Bit(-1, 1),
                             Bit(1, -1) | Bit(1, 1),
                             Bit(-1, 1) | Bit(1, 1),
                             Bit(-1, -1) | Bit(1, -1),
                             Bit(-1, -1) | Bit(-1, 1)};
    // Compares keys 12 to 19 with keys 4 to 11, so their order in the list matters. Pair 0 must
    // differ by 4096, and pair 4 by 4 + 4096 = 4100.
    for (std::size_t i = 0; i < 8; ++i)
        EXPECT_EQ(chip::MergeKeys()[12 + i] - chip::MergeKeys()[4 + i], diagonals[i]) << i;
}

TEST(Chips, FlatChipsAreOneWholeBoxAtTheOrigin) {
    for (int id : {1, 2, 3, 4, 29, 93})
        for (const pack::Frame& frame : Packed(id)) {
            // Has to stop the test here, because the next line reads the first piece.
            ASSERT_EQ(frame.size(), 1u) << id;
            const Rect area = frame[0].Area();
            EXPECT_EQ(std::tuple(area.x, area.y, area.w, area.h), std::tuple(0, 0, CHIP_WIDTH, CHIP_HEIGHT)) << id;
        }
}

TEST(Chips, BuildingsCoverTheirCellsInBothRotations) {
    for (int id : {6, 11, 60, 66, 71, 23}) {
        const Plot plot = *Model(id).PlotIn(Season::Winter);
        const ChipSet set = plot.Develop(Season::Winter);
        for (bool turned : {false, true}) {
            const Picture& picture = set[std::size_t(turned ? plot.TurnedFrame() : 0)].strata[0].picture;
            // The turned picture swaps the two measures, so a plot 3 wide and 2 deep is searched
            // as 2 by 3 cells.
            EachPixel({0, 0, turned ? plot.deep : plot.wide, turned ? plot.wide : plot.deep}, [&](int x, int y) {
                // Probes four points near the tips of the cell's diamond. A step in x moves them
                // 20 left and 10 up, a step in y 20 right and 10 up: in cell (1, 0) the point (20,
                // 1) becomes (0, -9).
                for (Point in : {Point{20, 1}, {2, 10}, {37, 10}, {20, 18}})
                    EXPECT_NE(picture.At(in.x + (y - x) * 20, in.y - (x + y) * 10), Clear) << id << " " << turned;
            });
        }
    }
}

TEST(Chips, ObjectsHaveTheFramesThatTheStaysShow) {
    struct Need {
        int model;
        std::size_t object;
        // Both ends are included, and they count frames of the whole set, not of the object.
        int first, last;
        bool shown;
    };
    constexpr Need needs[] = {
        {8, 0, 1, 3, true},     {14, 0, 1, 2, false}, {60, 0, 1, 2, true},  {70, 0, 2, 5, true},
        {68, 0, 1, 4, true},    {68, 1, 6, 9, false}, {69, 1, 3, 5, true},  {69, 2, 10, 22, false},
        {38, 0, 1, 5, true},    {71, 2, 5, 6, true},  {86, 0, 2, 8, true},  {86, 1, 11, 13, false},
        {81, 1, 11, 14, true},  {76, 0, 2, 3, true},  {73, 0, 9, 9, false}, {77, 0, 1, 7, true},
        {77, 1, 10, 11, false}, {91, 0, 1, 5, true},  {34, 0, 1, 3, true},  {21, 0, 1, 3, true},
        {62, 0, 1, 2, false},   {40, 0, 1, 2, false}, {11, 0, 1, 2, false}, {58, 0, 1, 2, false},
        {61, 0, 1, 2, true},    {63, 0, 1, 2, true},  {71, 0, 1, 2, true},  {71, 1, 3, 4, true},
        {73, 1, 0, 9, false}};
    for (const Need& need : needs) {
        const Plot::Object object = Model(need.model).PlotIn(Season::Summer)->objects.at(need.object);
        EXPECT_LE(object.first, need.first) << need.model;
        // For {71, 2, 5, 6, true} the object must start at frame 5 or before and reach past 6, so
        // 5 with a count of 2 just suffices.
        EXPECT_GT(object.first + object.count, need.last) << need.model;
        EXPECT_EQ(object.manner.shown, need.shown) << need.model;
    }
}

// Other stays count from an object's first frame.
TEST(Chips, ObjectsHaveAsManyFramesAsTheStaysStepThrough) {
    // Least counts by object: model 66 needs 1, 2 and 4 frames in its objects 0, 1 and 2. More are
    // allowed.
    const std::map<int, std::vector<int>> needs = {
        {39, {1}}, {48, {1}}, {66, {1, 2, 4}}, {72, {2, 2}}, {64, {3, 3, 3, 3, 4, 3, 2, 2, 2}}};
    for (const auto& [model, counts] : needs) {
        const Plot plot = *Model(model).PlotIn(Season::Summer);
        for (std::size_t i = 0; i < counts.size(); ++i)
            EXPECT_GE(plot.objects.at(i).count, counts[i]) << model << " " << i;
    }
}

// A place too many would index a stay's tables beyond their end.
TEST(Chips, EachGroupHasThePlacesThatItsStayKnows) {
    const std::map<int, std::vector<int>> needs = {{22, {1, 1}}, {70, {1, 1}}, {39, {1, 4}}, {68, {1, 2}}, {60, {1, 2}},
                                                   {72, {2}},    {73, {2}},    {64, {2}},    {67, {2}},    {65, {1}}};
    for (const auto& [model, counts] : needs) {
        const Plot plot = *Model(model).PlotIn(Season::Summer);
        std::vector<int> places(counts.size());
        // A group beyond the table makes at() throw, so an unexpected group fails the test instead
        // of going uncounted.
        for (const Plot::Place& place : plot.places) ++places.at(std::size_t(place.group));
        EXPECT_EQ(places, counts) << model;
    }
}

TEST(Chips, PointsStandWhereTheGameReadsThem) {
    const pack::Frame hall = Packed(23)[0];
    // The hall's frame has a fixed order: four fire points, then a picture, and the lamp point at
    // the very end.
    for (std::size_t i = 0; i < 4; ++i) EXPECT_EQ(hall[i].image, pack::FIRE_POINT);
    EXPECT_GE(hall[4].image, 0);
    EXPECT_EQ(hall.back().image, pack::LAMP_POINT);

    const pack::Frame aiming = Packed(89)[33];
    ASSERT_EQ(aiming.size(), 3u);
    EXPECT_LT(aiming[1].at.y, aiming[2].at.y) << "his hand is above his eyes";
}

}  // namespace
}  // namespace art
