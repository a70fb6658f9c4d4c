/*
 * Drives the mixer by hand with clips whose samples follow from a formula, so that output can be
 * compared frame by frame with what the sources should add up to. Time in these tests passes only
 * through Mix, and its output lags by LOOK_AHEAD frames, which is why several tests throw that
 * many away first. Further tests encode Ogg data, decode it again and damage it. The last one runs
 * the whole of Sound, with an audio device and without.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <functional>
#include <numeric>
#include <random>
#include <thread>

#include "engine/system/log.h"
#include "engine/sound/mixer.h"
#include "engine/testing/doubles.h"
#include "tests/engine/ogg_file.h"
#include "tests/swallowed.h"

namespace engine {
namespace {

// A clip whose every sample is known.
class ExactClip : public Clip {
public:
    ExactClip(int64_t length, std::function<float(int64_t)> left, int rate = Mixer::RATE)
        : length_(length), left_(std::move(left)), rate_(rate) {}
    int Rate() const override { return rate_; }
    int64_t Length() const override { return length_; }
    // Each reader has its own position and its own copy of the function, so several sources can
    // play one clip at once.
    std::unique_ptr<ClipReader> Open() const override { return std::make_unique<Reader>(length_, left_); }

private:
    struct Reader : ClipReader {
        Reader(int64_t length, std::function<float(int64_t)> left) : length(length), left(std::move(left)) {}
        // Fills only the left channel. Near the end it returns fewer frames than asked for, and 0
        // once next has reached the length.
        std::size_t Read(std::span<SoundFrame> frames) override {
            std::size_t count = 0;
            for (; count < frames.size() && next < length; ++next) frames[count++].left = left(next);
            return count;
        }
        void Seek(int64_t frame) override { next = frame; }
        int64_t length, next = 0;
        std::function<float(int64_t)> left;
    };
    int64_t length_;
    std::function<float(int64_t)> left_;
    int rate_;
};

class MixerTest : public ::testing::Test {
protected:
    // Leaves the source stopped, so that a test can still set its loop or look at it before Play.
    SourceId Add(std::shared_ptr<const Clip> clip, float volume = 1, float pitch = 1) {
        const SourceId source = mixer.CreateSource();
        mixer.SetClip(source, std::move(clip));
        mixer.SetVolume(source, volume);
        mixer.SetPitch(source, pitch);
        return source;
    }
    // Moves the mixer on by count frames and returns their left channel. Tests that only want time
    // to pass ignore the result.
    std::vector<float> Mix(std::size_t count) {
        std::vector<SoundFrame> frames(count);
        mixer.Mix(frames);
        std::vector<float> left;
        for (const SoundFrame& frame : frames) left.push_back(frame.left);
        return left;
    }
    // A click is a jump between neighbouring samples, so the largest difference tells whether
    // there was one. Fewer than two samples give 0.
    static float LargestStep(const std::vector<float>& samples) {
        float largest = 0;
        for (std::size_t i = 1; i < samples.size(); ++i) {
            largest = std::max(largest, std::abs(samples[i] - samples[i - 1]));
        }
        return largest;
    }

    MemoryAssets assets;
    Mixer mixer{assets};
};

// Dividing by a power of two keeps the values exact, and on a straight line a position between two
// frames has a known value too.
float Ramp(int64_t i) { return static_cast<float>(i) / 4096; }
// One period is 100 frames and the peak 0.5, so neighbours differ by at most about 0.031. The
// remainder keeps the angle small and precise however long the clip is.
float Wave(int64_t i) { return 0.5f * std::sin(static_cast<float>(i % 100) * 6.2831853f / 100); }

TEST_F(MixerTest, SourcesAddUpAtTheirVolumeAndPitch) {
    const auto clip = std::make_shared<ExactClip>(1000, Ramp);
    mixer.Play(Add(clip, 0.5f));
    mixer.Play(Add(clip, 0.25f, 2));
    mixer.Play(Add(std::make_shared<ExactClip>(1000, Ramp, Mixer::RATE / 2)));
    // Drops the delay, so that mixed[i] below belongs to frame i of the clip.
    Mix(Mixer::LOOK_AHEAD);
    const std::vector<float> mixed = Mix(400);
    for (std::size_t i = 2; i < mixed.size(); ++i) {
        const auto at = static_cast<float>(i) / 4096;
        // The second source is at frame 2i, and the third, at half the rate, at frame i/2.
        // Together that is 1.5 times the ramp, about 0.146 for i = 399. The fastest source gets to
        // frame 798 of 1000, so none ends during the comparison.
        ASSERT_NEAR(mixed[i], 0.5f * at + 0.25f * 2 * at + 0.5f * at, 1e-5f) << i;
    }
}

TEST_F(MixerTest, AClipEndsInItsTime) {
    const SourceId source = Add(std::make_shared<ExactClip>(Mixer::RATE / 10, Wave));
    EXPECT_FALSE(mixer.IsPlaying(source));
    mixer.Play(source);
    EXPECT_TRUE(mixer.IsPlaying(source));
    Mix(Mixer::RATE / 20);
    EXPECT_TRUE(mixer.IsPlaying(source));
    EXPECT_NEAR(mixer.GetPosition(source), 0.05f, 0.002f);
    // The second half of the clip, and LOOK_AHEAD more for the delay before the end counts.
    Mix(Mixer::RATE / 20 + Mixer::LOOK_AHEAD);
    EXPECT_FALSE(mixer.IsPlaying(source));
    // At its end a clip goes back to the start, ready to be played again.
    EXPECT_EQ(mixer.GetPosition(source), 0);
    mixer.Play(source);
    EXPECT_TRUE(mixer.IsPlaying(source));
}

TEST_F(MixerTest, ALoopHasNoGap) {
    for (const float pitch : {1.0f, 1.37f}) {
        // 700 frames are seven whole periods, so the end joins the start and one endless sine can
        // be expected below. With pitch 1.37 the seam falls between frames and has to be
        // interpolated across.
        const SourceId source = Add(std::make_shared<ExactClip>(700, Wave), 1, pitch);
        mixer.SetLoop(source, true);
        mixer.Play(source);
        Mix(Mixer::LOOK_AHEAD);
        const std::vector<float> mixed = Mix(80 * Mixer::LOOK_AHEAD);
        for (std::size_t i = 2; i < mixed.size(); ++i) {
            const float expected = 0.5f * std::sin(static_cast<float>(i) * pitch * 6.2831853f / 100);
            ASSERT_NEAR(mixed[i], expected, 0.003f) << i;
        }
        // Without the loop the clip runs out and stops. It has to be over before the next round,
        // or both sources would be heard together.
        mixer.SetLoop(source, false);
        Mix(20 * Mixer::LOOK_AHEAD);
        EXPECT_FALSE(mixer.IsPlaying(source));
    }
}

TEST_F(MixerTest, NoChangeClicks) {
    // On a constant level any step comes from the change and not from the clip.
    const auto level = std::make_shared<ExactClip>(100000, [](int64_t) { return 0.8f; });
    const SourceId source = Add(level);
    mixer.Play(source);
    Mix(500);
    // Run in this order on the same source, each starting from what the one before has left.
    const std::vector<std::function<void()>> changes = {
        [&] { mixer.SetVolume(source, 0.2f); },
        [&] { mixer.SetPosition(source, 1); },
        [&] { mixer.Stop(source); },
        [&] { mixer.SetVolume(source, 0); },
    };
    for (std::size_t i = 0; i < changes.size(); ++i) {
        changes[i]();
        // Going from 0.8 to 0.2 at once would be a step of 0.6. Under 0.01 a frame, the change has
        // to be spread over at least 60 frames.
        EXPECT_LT(LargestStep(Mix(1000)), 0.01f) << "change " << i;
    }
    EXPECT_EQ(Mix(10).back(), 0);
}

TEST_F(MixerTest, ManyLoudSourcesAreHeldDownWithoutClipping) {
    // Each source peaks at 1.9 * 0.5 = 0.95, so four of them add up to 3.8.
    const auto clip = std::make_shared<ExactClip>(20000, [](int64_t i) { return 1.9f * Wave(i); });
    for (int i = 0; i < 4; ++i) mixer.Play(Add(clip));
    const std::vector<float> mixed = Mix(10000);
    EXPECT_LE(*std::max_element(mixed.begin(), mixed.end()), 1.0f);
    EXPECT_GT(*std::max_element(mixed.begin(), mixed.end()), 0.9f);
    // A sine of peak 1 has steps of about 0.063. The sum of 3.8 merely cut off at 1 would still
    // climb by up to 0.24 a frame.
    EXPECT_LT(LargestStep(mixed), 0.08f) << "still a round wave";
}

TEST_F(MixerTest, OddRequestsAreHarmless) {
    const SourceId source = Add(nullptr, std::nanf(""), std::nanf(""));
    mixer.Play(source);
    EXPECT_FALSE(mixer.IsPlaying(source));
    mixer.SetPosition(source, -5);
    EXPECT_THROW(mixer.Play(99), std::out_of_range);
    EXPECT_THROW(mixer.Play(0), std::out_of_range);
    // A loop over no frames must not keep Mix looking for the next one forever.
    const SourceId empty = Add(std::make_shared<ExactClip>(0, Wave));
    mixer.SetLoop(empty, true);
    mixer.Play(empty);
    for (int i = 0; i < 200; ++i) mixer.Play(source);
    // This also shows that no NaN from the volume or pitch reached the output, since NaN does not
    // equal 0.
    EXPECT_EQ(Mix(100).back(), 0);
}

TEST(OggClip, PlaysWhatWasEncoded) {
    const std::shared_ptr<const Clip> clip = OpenOggClip(EncodeOgg(22050, 2205, [](int i) { return Wave(i); }));
    ASSERT_TRUE(clip);
    EXPECT_EQ(clip->Rate(), 22050);
    EXPECT_EQ(clip->Length(), 2205);
    const std::unique_ptr<ClipReader> reader = clip->Open();
    std::vector<SoundFrame> frames(2205);
    for (std::size_t filled = 0; filled < frames.size();) {
        const std::size_t count = reader->Read(std::span(frames).subspan(filled));
        // A reader may give less than asked for, hence the loop; a count of 0 would make it
        // endless.
        ASSERT_GT(count, 0u);
        filled += count;
    }
    // Vorbis is lossy, so values are only near, and about 100 frames at each end are left out.
    for (int i = 100; i < 2100; ++i) ASSERT_NEAR(frames[static_cast<std::size_t>(i)].left, Wave(i), 0.06f) << i;
    reader->Seek(0);
    SoundFrame first;
    EXPECT_EQ(reader->Read({&first, 1}), 1u);
    EXPECT_EQ(first, frames[0]);
}

TEST(OggClip, DamagedFilesGiveNone) {
    const std::vector<uint8_t> good = EncodeOgg(22050, 8000, [](int i) { return Wave(i); });
    ASSERT_TRUE(OpenOggClip(good));
    EXPECT_FALSE(OpenOggClip({}));
    EXPECT_FALSE(OpenOggClip({'O', 'g', 'g', 'S'}));
    EXPECT_FALSE(OpenOggClip({good.begin(), good.end() - 10})) << "cut off";
    // Flips one bit in every 97th byte. Ogg pages carry a checksum, so damage to the sound data
    // shows as well as damage to a header.
    for (std::size_t i = 0; i < good.size(); i += 97) {
        std::vector<uint8_t> bad = good;
        bad[i] ^= 0x10;
        EXPECT_FALSE(OpenOggClip(bad)) << "byte " << i;
    }
}

TEST(LoadClip, ReadsMusicWhenItPlays) {
    MemoryAssets assets;
    // The fixed seed gives the same file on each run. Noise compresses badly, which makes the file
    // large enough for the check below.
    std::mt19937 noise(1);
    std::vector<uint8_t>& file = assets.files["song.ogg"];
    file = EncodeOgg(44100, 44100 * 20, [&](int) { return static_cast<float>(noise() % 1000) / 1000 - 0.5f; });
    ASSERT_GT(file.size(), 1u << 18);
    const std::shared_ptr<const Clip> clip = LoadClip(assets, "song");
    ASSERT_TRUE(clip);
    EXPECT_EQ(clip->Length(), 44100 * 20);

    std::array<SoundFrame, 64> frames;
    EXPECT_GT(clip->Open()->Read(frames), 0u);
    // Empties the map, so the reference called file must not be used from here on. The clip is
    // still there, but a new reader finds no data: it gives 0 frames and a report instead of an
    // exception.
    assets.files.clear();
    EXPECT_EQ(clip->Open()->Read(frames), 0u) << "silence, when it is gone";
    EXPECT_SWALLOWED("song.ogg");
}

// The same behaviour with a device, whose thread runs beside the test, and without one, by the clock.
class SoundTest : public ::testing::TestWithParam<bool> {};

TEST_P(SoundTest, PlaysAnAssetToItsEnd) {
    const bool use_device = GetParam();
    ::setenv("SDL_AUDIODRIVER", "dummy", 1);
    MemoryAssets assets;
    assets.files["Data/sound/bell.ogg"] = EncodeOgg(44100, 44100, [](int i) { return Wave(i); });
    assets.files["Data/sound/bad.ogg"] = {1, 2, 3};
    TestClock clock;
    std::vector<std::string> lines;
    // The sink writes into lines, so the old one must be back before lines goes away. Each failed
    // Load is to log one line, and CreateSound none.
    const LogSink before = SetLogSink([&](std::string_view line) { lines.emplace_back(line); });
    const std::unique_ptr<Sound> sound = CreateSound(assets, clock, use_device);
    EXPECT_FALSE(sound->Load("Data/sound/bad"));
    EXPECT_FALSE(sound->Load("Data/sound/none"));
    SetLogSink(before);
    EXPECT_EQ(lines.size(), 2u);

    // With a device its own thread needs real time to play; without one, moving the clock is
    // enough.
    const auto pass = [&](int milliseconds) {
        if (use_device) std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
        clock.Advance(milliseconds);
    };
    const SourceId source = sound->CreateSource(), loop = sound->CreateSource();
    const std::shared_ptr<const Clip> clip = sound->Load("Data/sound/bell");
    ASSERT_TRUE(clip);
    for (const SourceId id : {source, loop}) sound->SetClip(id, clip);
    sound->SetLoop(loop, true);
    sound->Play(source);
    sound->Play(loop);
    EXPECT_TRUE(sound->IsPlaying(source));
    pass(30);
    EXPECT_TRUE(sound->IsPlaying(source));
    // The bell lasts one second. Up to 100 waits of 50 ms leave a slow machine room, and the loop
    // ends as soon as the sound does.
    for (int i = 0; i < 100 && sound->IsPlaying(source); ++i) pass(50);
    EXPECT_FALSE(sound->IsPlaying(source));
    EXPECT_TRUE(sound->IsPlaying(loop));
    EXPECT_LE(sound->GetPosition(loop), 1);
    sound->SuspendAll(true);
    // Stopping has to count at once, even while everything is suspended.
    sound->Stop(loop);
    EXPECT_FALSE(sound->IsPlaying(loop));
}

// Runs the test twice, with false and with true for use_device.
INSTANTIATE_TEST_SUITE_P(Engine, SoundTest, ::testing::Bool());

}  // namespace
}  // namespace engine
