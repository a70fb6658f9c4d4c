// The game's sounds as the program loads them: each number that the code plays, whole and of a sane length.

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/sound/clip.h"
#include "engine/sound/mixer.h"
#include "engine/testing/test_host.h"
#include "library/media/resource_manager.h"
#include "library/media/sound_base.h"
#include "tests/folders.h"

namespace library {
namespace {

// The three lists differ in the length that is allowed. A number in none of them is not checked.
constexpr std::array MUSIC = {0, 18, 19, 20, 64, 66, 71};
constexpr std::array JINGLES = {4, 5, 33, 72};
constexpr std::array EFFECTS = {1,  2,  6,  7,  9,  10, 13, 14, 15, 17, 24, 25, 27, 28, 29, 30, 31,
                                32, 35, 36, 37, 38, 39, 40, 41, 45, 46, 49, 50, 51, 52, 53, 55, 59,
                                61, 62, 69, 70, 73, 74, 75, 76, 77, 78, 79, 80, 81, 82, 83, 84};

// Gives the largest amplitude of either channel, or 0 for a clip without frames.
float Peak(const engine::Clip& clip) {
    const auto reader = clip.Open();
    std::array<engine::SoundFrame, 4096> frames;
    float peak = 0;
    // Read returns 0 at the end. Only the first count frames are fresh; after a short block the
    // rest of the array may still hold older ones.
    while (const std::size_t count = reader->Read(frames)) {
        for (std::size_t i = 0; i < count; ++i) {
            peak = std::max({peak, std::abs(frames[i].left), std::abs(frames[i].right)});
        }
    }
    return peak;
}

class SoundsTest : public testing::Test {
protected:
    // The order matters: CreateSound takes the assets, and both must be in the host before the
    // package loads its sounds.
    SoundsTest() {
        host_.host.assets = engine::OpenAssets(tests::BuildPath("assets"));
        host_.host.sound = engine::CreateSound(*host_.host.assets, *host_.host.clock, false);
        package_->Load("sound");
    }

    template <std::size_t N>
    void ExpectSounds(const std::array<int, N>& numbers, double shortest, double longest) {
        for (const int number : numbers) {
            SCOPED_TRACE(number);
            const std::shared_ptr<SoundBase> sound = package_->GetSound(number);
            // A failed ASSERT leaves only this method, so the rest of this list is skipped while
            // the other lists still run.
            ASSERT_TRUE(sound && sound->GetData());
            EXPECT_GE(sound->GetData()->Seconds(), shortest);
            EXPECT_LE(sound->GetData()->Seconds(), longest);
            const float peak = Peak(*sound->GetData());
            // Above 0.1 the clip is audible, and below 1 no sample reaches full scale.
            EXPECT_GT(peak, 0.1f);
            EXPECT_LT(peak, 1.0f);
        }
    }

    engine::TestHost host_;
    std::shared_ptr<ResourceManager> package_ = ResourceManager::Create();
};

TEST_F(SoundsTest, AllAreThere) {
    // The limits are in seconds.
    ExpectSounds(MUSIC, 60, 100);
    ExpectSounds(JINGLES, 1, 12);
    ExpectSounds(EFFECTS, 0.05, 6);
}

}  // namespace
}  // namespace library
