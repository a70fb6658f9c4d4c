// Whoever decides a raid is in view, whatever the player does meanwhile, and in whatever town.
#include <algorithm>

#include "framework/core/vf_util.h"
#include "game/forms/play/raid/raid_flow.h"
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

TEST_F(RaidedTown, AnAmuletIsProposedOnTheRaidersPath) {
    Found();
    StartTraining(3);
    ASSERT_TRUE(TickUntilFighting());
    Ticks(20);
    for (const library::Location& view : {library::Location(14, 14), library::Location(30, 20)}) {
        App().World().SetCursor(library::Point(Map().GetCellCenter(view)));
        Play().BuildMode(&ChipModel::Get(ChipModel::ID_AMULET_FIRE), -1);
        Ticks(10);
        const library::Location corner = Play().GetCursorLocation();
        EXPECT_NE(FindRaidersPath(Map(), Play().raid_)[corner.Yi][corner.Xi], 0) << corner.ToString();
        Play().ChangeBack();
    }
}

// Wherever he looks when he begins to summon.
TEST_F(RaidedTown, ASpiritsPlaceIsProposedInThePresentView) {
    Found();
    StartTraining(3);
    ASSERT_TRUE(TickUntilFighting());
    Ticks(20);
    framework::Camera& camera = App().World().Camera;
    const library::Rect lot = Map().Lot.Range();
    int32_t met = 0;
    for (int32_t yi = lot.Y; yi < lot.Bottom(); yi += 4) {
        for (int32_t xi = lot.X; xi < lot.Right(); xi += 4) {
            SCOPED_TRACE(testing::Message() << xi << ", " << yi);
            Play().Follow(nullptr);
            const library::PointF center = Map().GetCellCenter(xi, yi);
            camera.SetCenter(center.X, center.Y);
            Ticks();
            Play().Follow(FightersOf(Human::TYPE_MONSTER).front());  // the view is about to leave for somebody else
            const library::PointF view = camera.Position();
            Play().SummonMode(&MonsterData::Get(MonsterData::ID_FIGHTER));
            Ticks(10);
            const library::Location post = Play().GetCursorLocation();
            const bool is_on_path =
                Play().GetPathReach() == GameForm::PathReach::On;  // if need be just beside the view
            EXPECT_LT((camera.Position() - view).Length(),
                      is_on_path ? 320 : 10);  // at the edge of the land it settles
            EXPECT_TRUE(Play().CheckSummon(post));
            const library::PointF at = Map().GetCellCenter(post);
            EXPECT_TRUE(camera.CheckHitPoint(at.X, at.Y));

            const library::Grid<int32_t>& path = Play().summoning_.path_;
            bool is_path_near = false;
            Map().ForEachChip({xi - 1, yi - 1, 3, 3}, [&](const MapChip& chip) {
                is_path_near |= path[chip.Yi()][chip.Xi()] != 0 && Play().CheckSummon(CellOf(chip));
            });
            if (is_path_near) { EXPECT_EQ(Play().GetPathReach(), GameForm::PathReach::On); }
            met += is_path_near;
            Play().ChangeBack();
        }
    }
    EXPECT_GT(met, 0);

    // Far outside the town there is none: the view goes to one.
    camera.SetCenter(Map().GetCellCenter(0, 0).X, Map().GetCellCenter(0, 0).Y);
    Play().SummonMode(&MonsterData::Get(MonsterData::ID_FIGHTER));
    Ticks(10);
    EXPECT_TRUE(Play().CheckSummon(Play().GetCursorLocation()));
}

// One tick after the other: where a cell is full, the cursor goes on to the next good one.
TEST_F(RaidedTown, EverySpiritHasAPlaceWithoutASearch) {
    Found();
    StartTraining(3);
    ASSERT_TRUE(TickUntilFighting());
    S::MagicPoint = 90;
    Play().SummonMode(&MonsterData::Get(MonsterData::ID_FIGHTER));
    for (std::size_t summoned = 1; summoned <= 6; ++summoned) {
        Frames(20);
        EXPECT_EQ(Play().GetPathReach(), GameForm::PathReach::On);
        Press(library::Keys::Select);
        EXPECT_EQ(FightersOf(Human::TYPE_SHIKIGAMI).size(), summoned);
    }
    Shot("six_spirits");
}

}  // namespace
}  // namespace game
