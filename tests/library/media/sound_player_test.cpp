/*
 * Plays tones of constant level through SoundPlayer and a Mixer and checks how loud it is, which
 * sounds run and which port they hold as time passes. A Tone becomes a SoundOGG in Make, and
 * Listen mixes, moves the test clock and updates the jingle in turn. Its answer is the sum of what
 * sounds at that moment, so expectations are plain arithmetic: level times volume over 255. The
 * player is a single shared instance, which the fixture sets up and disposes for each test.
 */
#include "library/media/sound_player.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/sound/mixer.h"
#include "engine/testing/test_host.h"
#include "library/io/config.h"
#include "library/media/sound_ogg.h"
#include "library/types/errors.h"
#include "tests/swallowed.h"

namespace library {
namespace {

// As loud as it is told to be, for a while.
class Tone : public engine::Clip {
public:
    // Rounded, since a product such as 0.3 times the rate may come out just below a whole frame.
    Tone(double seconds, float level) : length_(std::llround(seconds * engine::Mixer::RATE)), level_(level) {}
    int Rate() const override { return engine::Mixer::RATE; }
    int64_t Length() const override { return length_; }
    std::unique_ptr<engine::ClipReader> Open() const override { return std::make_unique<Reader>(length_, level_); }

private:
    // Carries its own position and copies of length and level, so readers of one Tone do not
    // disturb each other. At the end Read returns fewer frames than asked for, then 0.
    struct Reader : engine::ClipReader {
        Reader(int64_t length, float level) : length(length), level(level) {}
        std::size_t Read(std::span<engine::SoundFrame> frames) override {
            std::size_t count = 0;
            for (; count < frames.size() && next < length; ++next) frames[count++] = {level, level};
            return count;
        }
        void Seek(int64_t frame) override { next = frame; }
        int64_t length, next = 0;
        float level;
    };
    int64_t length_;
    float level_;
};

class SoundPlayerTest : public ::testing::Test {
protected:
    // The raw pointer is taken before the mixer moves into the host, which owns it from then on.
    // The player is set up once the mixer is in place.
    SoundPlayerTest() {
        auto owned = std::make_unique<engine::Mixer>(test.assets);
        mixer = owned.get();
        test.host.sound = std::move(owned);
        SoundPlayer::Init(true);
        player = &SoundPlayer::GetInstance();
    }
    // Runs before the members go, so the player ends while its mixer still exists. One test has
    // already called Dispose itself, so a second call must do no harm.
    ~SoundPlayerTest() override { SoundPlayer::Dispose(); }

    static std::shared_ptr<SoundOGG> Make(int32_t type, int32_t loop, double seconds, float level) {
        return std::make_shared<SoundOGG>(std::make_shared<Tone>(seconds, level), type, loop);
    }
    static std::shared_ptr<SoundOGG> Music(float level = 0.2f) {
        return Make(SoundBase::TYPE_BGM, SoundBase::LOOP_INFINITY, 1, level);
    }
    static std::shared_ptr<SoundOGG> Effect(double seconds = 0.5, float level = 0.1f) {
        return Make(SoundBase::TYPE_SE, SoundBase::LOOP_NONE, seconds, level);
    }

    // Lets time pass, frame by frame as the game does, and answers how loud it is at its end.
    float Listen(int milliseconds) {
        // A twentieth of the rate is 50 milliseconds, the step by which the loop moves the clock.
        // Other lengths are rounded up to whole steps.
        std::vector<engine::SoundFrame> frames(engine::Mixer::RATE / 20);
        for (int passed = 0; passed < milliseconds; passed += 50) {
            mixer->Mix(frames);
            test.clock.Advance(50);
            player->UpdateJingle();
        }
        return frames.back().left;
    }

    engine::TestHost test;
    engine::Mixer* mixer = nullptr;
    SoundPlayer* player = nullptr;
};

constexpr int32_t BGM = SoundBase::TYPE_BGM, SE = SoundBase::TYPE_SE;

TEST_F(SoundPlayerTest, BeginsAtHalfVolume) {
    EXPECT_EQ(player->GetVolume(BGM), 127);
    EXPECT_EQ(player->GetVolume(SE), 127);
    EXPECT_FALSE(player->IsMute(BGM));
    EXPECT_EQ(player->GetPortMax(), 4);
}

TEST_F(SoundPlayerTest, VolumesReachWhatLoops) {
    // The levels differ, 0.2 for music and 0.1 for effects, so a sum shows which of them is heard.
    const auto music = Music(), effect = Effect(5);
    player->Play(music.get());
    player->Play(effect.get());
    EXPECT_NEAR(Listen(100), 0.3f * 127 / 255, 0.001f);
    player->SetVolume(BGM, 255);
    player->SetVolume(SE, 255);  // for the effects that follow
    EXPECT_NEAR(Listen(100), 0.2f + 0.1f * 127 / 255, 0.001f);
    // 51 of 255 is a fifth: 0.2 becomes 0.04. The effect stays at 127, the volume it was started
    // with.
    music->SetBaseVolume(51);
    EXPECT_NEAR(Listen(100), 0.04f + 0.1f * 127 / 255, 0.001f);
    player->SetMute(BGM, true);
    EXPECT_NEAR(Listen(100), 0.1f * 127 / 255, 0.001f);
    player->SetMute(BGM, false);
    player->SetMasterVolume(BGM, 0);
    EXPECT_NEAR(Listen(100), 0.1f * 127 / 255, 0.001f);
    player->SetMasterVolume(BGM, 5);
    effect->Stop();
    EXPECT_NEAR(Listen(100), 0.04f, 0.001f);
    player->StopAll();
    EXPECT_EQ(Listen(100), 0);
    EXPECT_TRUE(player->GetPlayingList().empty());
}

TEST_F(SoundPlayerTest, MutedEffectsDoNotStartButMusicDoes) {
    player->SetMute(SE, true);
    player->SetMute(BGM, true);
    const auto effect = Effect(), music = Music();
    player->Play(effect.get());
    player->Play(music.get());
    // A muted effect is not begun at all, while muted music runs on silently and is heard as soon
    // as the mute is lifted.
    EXPECT_EQ(effect->GetState(), SoundBase::PAUSED);
    EXPECT_EQ(music->GetState(), SoundBase::PLAYING);
    EXPECT_EQ(Listen(100), 0);
    player->SetMute(BGM, false);
    EXPECT_GT(Listen(100), 0);
}

TEST_F(SoundPlayerTest, ASoundThatPlaysStartsAnewOnItsPort) {
    const auto effect = Effect(0.5);
    player->Play(effect.get());
    Listen(400);
    const auto port = effect->Track();
    player->Play(effect.get());
    EXPECT_EQ(effect->Track(), port);
    // 800 milliseconds after the first start a sound of 500 still plays, because the second Play
    // began it anew; the next 200 take it past its end.
    Listen(400);
    EXPECT_EQ(effect->GetState(), SoundBase::PLAYING);
    Listen(200);
    EXPECT_EQ(effect->GetState(), SoundBase::PAUSED);
}

TEST_F(SoundPlayerTest, WithAllPortsTakenOnlyMusicAndJinglesFindRoom) {
    std::vector<std::shared_ptr<SoundOGG>> effects;
    for (int i = 0; i < 5; ++i) {
        effects.push_back(Effect(1));
        player->Play(effects.back().get());
        // Gives the effects different ages, by which the player picks the one that has to yield.
        Listen(50);
    }
    EXPECT_EQ(effects[3]->GetState(), SoundBase::PLAYING);
    EXPECT_EQ(effects[4]->GetState(), SoundBase::PAUSED) << "left out";

    const auto music = Music(), jingle = Effect(1), other_jingle = Effect(1);
    player->Play(music.get());
    EXPECT_EQ(music->GetState(), SoundBase::PLAYING);
    EXPECT_EQ(effects[0]->GetState(), SoundBase::PAUSED) << "the oldest";
    player->PlayJingle(jingle.get());
    EXPECT_EQ(jingle->GetState(), SoundBase::PLAYING);
    EXPECT_EQ(effects[1]->GetState(), SoundBase::PAUSED);
    EXPECT_EQ(effects[2]->GetState(), SoundBase::PLAYING);

    // Longer than the second that the jingle and the remaining effects last; the looping music
    // keeps its port.
    Listen(1100);
    player->Play(effects[4].get());
    EXPECT_EQ(effects[4]->GetState(), SoundBase::PLAYING) << "ended sounds have left their ports";
}

TEST_F(SoundPlayerTest, AJingleSilencesTheMusicUntilASecondAfterItsEnd) {
    const auto music = Music(), jingle = Effect(0.3);
    player->SetVolume(BGM, 255);
    player->SetVolume(SE, 255);
    player->Play(music.get());
    player->PlayJingle(jingle.get());
    EXPECT_NEAR(Listen(200), 0.1f, 0.001f);
    // Were the volume saved again here, it would be the jingle's silence, and the music would come
    // back at 0.
    player->PlayJingle(jingle.get());  // keeps the volume that the first one saved
    player->ReflectVolumeAndMute();    // so does this
    // The restarted jingle takes 300 milliseconds and the pause 1000, so the music returns at
    // about 1300: after this check at 1000 and before the next at 1450.
    EXPECT_EQ(Listen(1000), 0);
    EXPECT_EQ(player->GetJingleState(), SoundPlayer::JingleState::End);
    EXPECT_NEAR(Listen(450), 0.2f, 0.001f);
    EXPECT_EQ(player->GetJingleState(), SoundPlayer::JingleState::None);
    EXPECT_EQ(player->GetVolume(BGM), 255);
}

TEST_F(SoundPlayerTest, TheMusicComesBackWhenTheClockIsSetBack) {
    const auto jingle = Effect(0.3);
    player->PlayJingle(jingle.get());
    Listen(500);
    // An hour back. A wait measured only against the old end time would last that hour longer; one
    // more step has to be enough.
    test.clock.Advance(-3'600'000);
    Listen(50);
    EXPECT_EQ(player->GetVolume(BGM), 127);
}

TEST_F(SoundPlayerTest, AVolumeSetDuringAJingleHolds) {
    const auto music = Music(), jingle = Effect(0.3);
    player->Play(music.get());
    player->PlayJingle(jingle.get());
    // Is heard at once, beside the jingle, and replaces the saved volume: the jingle's end must
    // not bring back 127.
    player->SetVolume(BGM, 80);
    EXPECT_NEAR(Listen(100), 0.2f * 80 / 255 + 0.1f * 127 / 255, 0.001f);
    Listen(2000);
    EXPECT_EQ(player->GetVolume(BGM), 80);

    player->PlayJingle(jingle.get());
    // A null jingle stops the running one and gives the music its volume back without the pause.
    player->PlayJingle(nullptr);
    EXPECT_EQ(jingle->GetState(), SoundBase::PAUSED);
    EXPECT_EQ(player->GetVolume(BGM), 80);
}

TEST_F(SoundPlayerTest, DesktopVolumesFollowACurve) {
    const auto music = Music();
    player->Play(music.get());
    Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
    // 204 is 80 per cent of 255 but sounds at 60; the full volume stays full.
    player->SetVolume(BGM, 204);
    const float at_204 = Listen(100);
    player->SetVolume(BGM, 255);
    const float at_255 = Listen(100);
    // The type is static and outlives this test, so it is changed back before the checks.
    Config::APPLI_TYPE = Config::APPLITYPE_ANDROID;
    EXPECT_NEAR(at_204, 0.2f * 0.6f, 0.001f);
    EXPECT_NEAR(at_255, 0.2f, 0.001f);
}

TEST_F(SoundPlayerTest, SoundsThatAreMissingAreHarmless) {
    const std::size_t count = SoundBase::GetSoundList().size();
    std::shared_ptr<SoundOGG> missing = SoundOGG::Load("Data/none.ogg");
    EXPECT_EQ(missing->GetState(), SoundBase::NO_DATA);
    player->Play(missing.get());
    player->PlayJingle(missing.get());
    player->Play(nullptr);
    player->Stop(nullptr);
    Listen(1200);
    EXPECT_EQ(player->GetJingleState(), SoundPlayer::JingleState::None);
    // A sound without data is still entered in the list, and Dispose takes it out again.
    EXPECT_EQ(SoundBase::GetSoundList().size(), count + 1);
    missing->Dispose();
    EXPECT_EQ(SoundBase::GetSoundList().size(), count);
    EXPECT_THROW(SoundOGG::Load(std::span<const uint8_t>()), Error);
    EXPECT_SWALLOWED("Data/none");
}

TEST_F(SoundPlayerTest, MissingMusicTakesNoEffectsPort) {
    std::vector<std::shared_ptr<SoundOGG>> effects;
    // The vector may move its pointers as it grows, but the sounds themselves stay where they are.
    for (int i = 0; i < 4; ++i) player->Play(effects.emplace_back(Effect(5)).get());
    const auto missing = std::make_shared<SoundOGG>(nullptr, BGM, SoundBase::LOOP_INFINITY);
    // Music that has data would push out the oldest effect here.
    player->Play(missing.get());
    for (const auto& effect : effects) EXPECT_EQ(effect->GetState(), SoundBase::PLAYING);
    EXPECT_TRUE(player->GetPlayingList().empty());
}

TEST_F(SoundPlayerTest, APlayerThatEndsLeavesNothingOnTheDevice) {
    const auto effect = Effect();
    player->Play(effect.get());
    // Asked for before Dispose, so that the mixer can be questioned about this source afterwards.
    const engine::SourceId source = effect->Track().value();
    SoundPlayer::Dispose();
    EXPECT_FALSE(mixer->IsPlaying(source));
}

TEST_F(SoundPlayerTest, FewerPortsCutOffWhatPlayedThere) {
    const auto first = Effect(), second = Effect();
    player->Play(first.get());
    player->Play(second.get());
    player->SetPortMax(1);
    EXPECT_EQ(first->GetState(), SoundBase::PLAYING);
    EXPECT_EQ(second->GetState(), SoundBase::PAUSED);
    // With no ports left even a sound that played before finds no room.
    player->SetPortMax(0);
    player->Play(first.get());
    EXPECT_EQ(first->GetState(), SoundBase::PAUSED);
    player->SetPortMax(2);
    player->Play(first.get());
    EXPECT_EQ(first->GetState(), SoundBase::PLAYING);
}

}  // namespace
}  // namespace library
