// What the player hears of a raid.
#include "game/resources/r.h"
#include "library/media/sound_base.h"
#include "library/media/sound_player.h"
#include "tests/game/battle/raided_town.h"

namespace game {
namespace {

using testing::ElementsAre;

TEST_F(RaidedTown, ASummoningIsHeardOverTheDinOfAFight) {
    Found();
    using Sound = R::Sound;
    // These five are started first, so that the summoning has to be heard while they may still be
    // sounding.
    for (const int32_t effect : {Sound::BOMB, Sound::DAMAGE, Sound::DAMAGE2, Sound::ARROW, Sound::SE_MAGIC})
        App().PlaySe(effect);
    App().PlaySe(Sound::SE_ATTACK01_MF);
    EXPECT_EQ(Sound::GetSound(Sound::SE_ATTACK01_MF)->GetState(), library::SoundBase::PLAYING);
}

TEST_F(RaidedTown, OneTunePlaysAtATimeAndTheTownsComesBack) {
    // A reference to the player's own list: the checks below see it change without asking again.
    const auto& loops = library::SoundPlayer::GetInstance().GetPlayingList();
    Found();
    StartRequest(FIRST_REQUEST);
    ASSERT_TRUE(TickUntilFighting());
    EXPECT_THAT(loops, ElementsAre(R::Sound::GetSound(R::Sound::BATTLE)));
    // Checked all through the fight. An empty list passes too, as there may be a gap between two
    // tunes.
    PlayOut(Player::Defending, [&] { ASSERT_LE(loops.size(), 1u); });
    Ticks(5);
    EXPECT_THAT(loops, ElementsAre(R::Sound::GetSound(App().GetMainBGM())));
    EXPECT_GT(library::SoundPlayer::GetInstance().GetVolume(library::SoundBase::TYPE_BGM), 0);
}

}  // namespace
}  // namespace game
