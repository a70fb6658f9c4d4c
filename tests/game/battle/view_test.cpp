// Whoever decides a raid is in view, whatever the player does meanwhile, and in whatever town.
#include <algorithm>

#include "framework/core/vf_util.h"
#include "tests/game/battle/raided_town.h"
#include "tests/support/kept_saves.h"

namespace game {
namespace {

class RaidView : public RaidedTown, public testing::WithParamInterface<int> {
protected:
    static constexpr int32_t SECOND = 20;  // ticks

    // The longest time for which raiders beat down the hall out of view. −1: they never reached it.
    int32_t FightOut(Player player) {
        int32_t unseen = 0, longest = -1;
        PlayOut(player, [&] {
            const framework::Camera& camera = App().World().Camera;
            bool is_struck = false, is_seen = false;
            for (const Human* const raider : FightersOf(Human::TYPE_MONSTER)) {
                const Building* const struck = IsInAction(*raider) ? GetStruckBuilding(*raider) : nullptr;
                if (!struck || !Raid().IsTarget(*struck)) continue;
                is_struck = true;
                is_seen |= camera.CheckHitPoint(raider->Position.X, raider->Position.Y);
            }
            unseen = is_struck && !is_seen ? unseen + 1 : 0;
            if (is_struck) longest = std::max(longest, unseen);
        });
        return longest;
    }
};

TEST_P(RaidView, TheHallIsNotBeatenDownUnseenInALargeTown) {
    constexpr int32_t GHOST_CARRIAGE = 40;
    LoadKeptSave(*this, KeptSave::TwelfthYear);
    for (EventData* const event : EventData::data()) event->Kill();
    framework::VfUtil::SetRandomSeed(GetParam());
    ASSERT_TRUE(TickUntil([] { return !App().DoCheckBattleMode(nullptr, nullptr); }, 5000));
    StartRequest(GHOST_CARRIAGE);
    const int32_t longest = FightOut(Player::Idle);
    EXPECT_GE(longest, 0);
    EXPECT_LE(longest, SECOND);
}

// Each summoning moves the view to where the player points.
TEST_P(RaidView, NorWhileThePlayerSummonsElsewhere) {
    Found(0, GetParam());
    StartTraining(14);
    const int32_t longest = FightOut(Player::Defending);
    EXPECT_GE(longest, 0);
    EXPECT_LE(longest, 3 * SECOND);
}

INSTANTIATE_TEST_SUITE_P(Seeds, RaidView, testing::Range(1, 4));

}  // namespace
}  // namespace game
