/*
 * Checks a grid that files objects by the cells their rectangles cover. Thing hands the map a
 * rectangle and keeps the key given back, so a test moves it by changing place and then calling
 * Update.
 */
#include "library/types/geometry/bsp_map.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace library {
namespace {

using testing::ElementsAre;

struct Thing : IBspObject {
    explicit Thing(const RectF& place) : place(place) {}
    bool GetBspRect(RectF& rect) const override {
        rect = place;
        return !place.IsEmpty();
    }
    BspKey GetBspKey() const override { return key; }
    void SetBspKey(const BspKey& new_key) override { key = new_key; }

    RectF place;
    BspKey key;
};

// The far edge is exclusive: width 10 ends at 9, in cell 0, and width 11 reaches cell 1. Below
// zero, -10 gives -10 / 10 - 1 = -2.
TEST(BspMap, NumbersCellsOnBothSidesOfZero) {
    const BspMap<Thing> map(10, 10);
    EXPECT_EQ(map.GetBspPoints({0, 0, 10, 10}), (BspRange{0, 0, 0, 0}));
    EXPECT_EQ(map.GetBspPoints({0, 0, 11, 10}), (BspRange{0, 0, 1, 0}));
    EXPECT_EQ(map.GetBspPoints({-10, -1, 1, 1}), (BspRange{-2, -1, -2, -1}));
}

TEST(BspMap, FindsWhatIsNear) {
    BspMap<Thing> map(10, 10);
    const auto house = std::make_shared<Thing>(RectF(0, 0, 25, 25));
    const auto tree = std::make_shared<Thing>(RectF(5, 5, 1, 1));
    const auto ghost = std::make_shared<Thing>(RectF::Null);
    // ghost reports no rectangle, so it is not counted.
    for (const auto& thing : {house, tree, ghost}) map.Add(thing);
    EXPECT_EQ(map.Count(), 2);
    EXPECT_EQ(map[1], tree);
    EXPECT_THAT(map.GetRange(-100, -100, 500, 500), ElementsAre(house, tree));
    EXPECT_THAT(map.GetRange(20, 20, 1, 1), ElementsAre(house));

    tree->place = RectF(-35, 5, 20, 1);
    map.Update(tree);
    EXPECT_THAT(map.GetRange(0, 0, 10, 10), ElementsAre(house));
    EXPECT_THAT(map.GetRange(-20, 0, 30, 10), ElementsAre(tree, house));
    tree->place = RectF::Null;
    map.Update(tree);
    // An Update without a rectangle leaves the tree in its old cells; x -20 is in cell -3, within
    // its -4 to -2.
    EXPECT_THAT(map.GetRange(-20, 0, 1, 10), ElementsAre(tree));

    map.Remove(house);
    EXPECT_THAT(map.GetRange(-100, -100, 500, 500), ElementsAre(tree));
    EXPECT_EQ(map.Count(), 1);
}

}  // namespace
}  // namespace library
