// What a list cannot say of a packed archive: pictures that stand in each other's place, and which way things face.
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "engine/testing/test_host.h"
#include "library/graphics/image.h"
#include "library/media/resource_manager.h"
#include "tests/tools/art/packed.h"

namespace art {
namespace {

using library::ResourceManager;
using library::Sprite;

// What the last layer of a frame cuts from a picture.
std::vector<uint32_t> Pixels(const ResourceManager& package, int set, int frame, int image = -1) {
    // A frame may have several layers; only the last is read. With image at -1 its own picture is
    // used, otherwise the same rectangle is cut from the picture given, which is how one set
    // serves many characters.
    const Sprite s = package.seb.at(set)->GetSprites(frame).back();
    library::Image& picture = *package.img.at(image < 0 ? s.TexId : image);
    picture.Use();
    return picture.GetARGBPixels(s.U, s.V, s.W, s.H);
}

// Each picture shows somebody of its own in each frame.
void ExpectAllWhole(const ResourceManager& package, int first_set, int last_set, const std::vector<int>& images) {
    // The last set is included.
    for (int set = first_set; set <= last_set; ++set) {
        for (int frame = 0; frame < package.seb.at(set)->GetMaxFrame(); ++frame) {
            // Starts anew for each frame: the same pixels may come back in another frame, but not
            // for two pictures in one.
            std::set<std::vector<uint32_t>> seen;
            for (int image : images) {
                const std::vector<uint32_t> pixels = Pixels(package, set, frame, image);
                // At least 61 fully opaque pixels are required, so an empty or nearly empty cut
                // fails even if it differs from the others.
                ASSERT_GT(std::ranges::count_if(pixels, [](uint32_t argb) { return argb >> 24 == 255; }), 60)
                    << "set " << set << ", frame " << frame << ", picture " << image;
                seen.insert(pixels);
            }
            // Equal cuts fall together in the set, so a smaller size means that two pictures look
            // the same here.
            EXPECT_EQ(seen.size(), images.size()) << "set " << set << ", frame " << frame;
        }
    }
}

class PackagesTest : public testing::Test {
    engine::TestHost host_{64, 64};
};

TEST_F(PackagesTest, EveryMonsterIsInEveryFrameOfItsSize) {
    const auto monsters = LoadPacked("monster");
    std::vector<int> small, big;
    // Numbers without a picture are skipped. Pictures 80 to 86 are the big monsters, and they use
    // sets 50 to 91 where the small ones use 0 to 41.
    for (int image = 0; image < std::ssize(monsters->img); ++image)
        if (monsters->img[image]) (image >= 80 && image <= 86 ? big : small).push_back(image);
    // With a single picture in a list, the comparison within a frame could never fail.
    ASSERT_GT(std::min(small.size(), big.size()), 1u);
    ExpectAllWhole(*monsters, 0, 41, small);
    ExpectAllWhole(*monsters, 50, 91, big);
}

TEST_F(PackagesTest, AShotUpTheScreenShowsTheMonstersBack) {
    enum { ATTACK_U = 8, ATTACK_D = 10, SPECIAL_U = 20, SPECIAL_D = 22, ATTACK_FRONT = 36, ATTACK_BACK = 37 };
    const auto monsters = LoadPacked("monster");
    for (int frame : {0, 1}) {
        const auto back = Pixels(*monsters, ATTACK_U, frame), face = Pixels(*monsters, ATTACK_D, frame);
        // Were the two views alike, the comparisons below would hold whichever way the monsters
        // faced.
        ASSERT_TRUE(back != face);
        // The set called ATTACK_FRONT must show the back, as ATTACK_U does, and ATTACK_BACK the
        // face. Frames 8 and 9 of the special sets repeat frames 0 and 1 of the attack.
        EXPECT_TRUE(Pixels(*monsters, ATTACK_FRONT, frame) == back && Pixels(*monsters, SPECIAL_U, 8 + frame) == back);
        EXPECT_TRUE(Pixels(*monsters, ATTACK_BACK, frame) == face && Pixels(*monsters, SPECIAL_D, 8 + frame) == face);
    }
}

TEST_F(PackagesTest, EverySpeakerHasEveryGestureAndMovesWhileTalking) {
    constexpr int TALK = 1, PORTRAITS = 8;
    const auto speakers = LoadPacked("resident");
    std::vector<int> images;
    for (int image = 0; image < std::ssize(speakers->img); ++image) {
        // Slot 8 is no speaker for this test and is left out along with the empty slots.
        if (!speakers->img[image] || image == PORTRAITS) continue;
        images.push_back(image);
        EXPECT_TRUE(Pixels(*speakers, TALK, 0, image) != Pixels(*speakers, TALK, 1, image)) << image;
    }
    ASSERT_GT(images.size(), 1u);
    ExpectAllWhole(*speakers, 0, 8, images);
}

TEST_F(PackagesTest, NoTwoPlansShareAnIcon) {
    constexpr int ICON = 15, FIRST_PLAN = 310, PLANS = 55;
    const auto com = LoadPacked("com");
    std::set<std::vector<uint32_t>> icons;
    for (int plan = 0; plan < PLANS; ++plan) icons.insert(Pixels(*com, ICON, FIRST_PLAN + plan));
    // Frames 310 to 364 are read, and equal icons would count once, so 55 is reached only if all
    // differ.
    EXPECT_EQ(std::ssize(icons), PLANS);
}

}  // namespace
}  // namespace art
