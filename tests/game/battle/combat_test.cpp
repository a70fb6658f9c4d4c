// Single fights, set up by hand in a raid whose own raiders never come.
#include "game/battle/combat/bullet.h"
#include "game/data/bullet_data.h"
#include "game/people/fighter.h"
#include "game/town/behaviours/amulet.h"
#include "game/town/behaviours/house.h"
#include "game/town/behaviours/velmobosatsu.h"
#include "tests/game/battle/raided_town.h"

namespace game {
namespace {

using library::Location;
using library::PointF;

// Puts a few fighters or buildings on open ground, ticks the game and then checks life, tasks and
// states. The constructor starts a training raid, so that the game is in battle mode, and swaps
// its raiders for one who stands still. Add, AddDummy and SetStatus prepare the two sides. They
// work on the one running game, so whatever a test sets up early is still there for its later
// steps unless it is removed.
class Combat : public RaidedTown {
protected:
    static constexpr int32_t FIGHTER = 0, ARCHER = 1, HEALER = 4, WISP = 27, CURSER = 30;  // rows of the monsters
    static constexpr Location FIELD{27, 19};                                               // open ground

    Combat() {
        Found();
        StartTraining(1);
        // One wisp comes at once and the next is due at INT32_MAX, so the list does not run empty.
        // This has to be set before TickUntilFighting, because the lines below it take the first
        // monster they find.
        Raid().CurrentEntry().taskList_ = {{WISP, 0}, {WISP, INT32_MAX}};
        TickUntilFighting();
        FightersOf(Human::TYPE_MONSTER).at(0)->pauseWait_ = INT32_MAX;  // it keeps the wave open
        StopFighter(*FightersOf(Human::TYPE_MONSTER).at(0));
    }

    // The type in the row decides the side, and one of ours also needs the chip it was summoned
    // on. Life is filled last from GetLifeMax, so a test that wants another value sets it
    // afterwards. x and y pick the place inside the cell; the tests use 0 to 2.
    static Human& Add(int32_t row, const Location& cell, int32_t x = 1, int32_t y = 1) {
        const bool is_ours = MonsterData::Get(row).type_ == MonsterData::Types::Shikigami;
        const auto h = std::make_shared<Human>(&Map(), is_ours ? Human::TYPE_SHIKIGAMI : Human::TYPE_MONSTER, row);
        h->Position = Place::In(cell, x, y).Center(Map());
        h->routeGroup_ = {0};
        if (is_ours) h->fighter_->summonChip_ = Map().GetMapChipFromLocation(cell);
        h->fighter_->life_ = h->GetLifeMax();
        return *App().World().Add(h);
    }
    // One that stands still and takes a lot.
    static Human& AddDummy(const Location& cell) {
        Human& dummy = Add(WISP, cell);
        dummy.pauseWait_ = INT32_MAX;
        dummy.fighter_->life_ = 1000;
        return dummy;
    }
    // Writes to the shared row, so fighters of that kind who already stand there change too. Both
    // numbers of the pair are made equal, so it does not matter which of them is read.
    static void SetStatus(int32_t row, MonsterData::Status status, int32_t value) {
        library::At(MonsterData::Get(row).status_, static_cast<int32_t>(status)) = {value, value};
    }
};

TEST_F(Combat, ABlowTakesHalfTheOffenceLessAThirdOfTheDefence) {
    Human& raider = AddDummy(FIELD);
    SetStatus(WISP, MonsterData::Status::Defense, 30);
    // Half of 10 is 5 and a third of 30 is 10, which would leave -5; a blow still takes 1. With an
    // offence of 40 it is 20 - 10 = 10.
    EXPECT_EQ(raider.GetDamage(10, 100), 1);
    EXPECT_EQ(raider.GetDamage(40, 100), 10);
    raider.fighter_->curseValue_ = raider.paralysis_ = 1;
    // Cursed and numbed, the raider loses 16 to the same blow, and 21 once the defence is 0. So 30
    // points of defence save 5 here, where they saved 10 before.
    EXPECT_EQ(raider.GetDamage(40, 100), 16);
    SetStatus(WISP, MonsterData::Status::Defense, 0);
    EXPECT_EQ(raider.GetDamage(40, 100), 21);

    raider.fighter_->curseValue_ = raider.paralysis_ = 0;
    int32_t sum = 0;
    // Half of 11 is 5.5, and the fraction is settled by chance: 1000 blows come to about 5500,
    // where rounding down each time would give 5000. The margin of 60 allows for luck.
    for (int32_t i = 0; i < 1000; ++i) sum += raider.GetDamage(11, 100);
    EXPECT_NEAR(sum, 5500, 60);
}

TEST_F(Combat, AGuardHalvesABlowButGivesWayThreeTimesToItsOwnSwing) {
    Human& fighter = Add(FIGHTER, FIELD, 0, 1);
    Human& guard = AddDummy(FIELD);
    MonsterData::Get(WISP).guardRatio_ = 100;
    SetStatus(WISP, MonsterData::Status::Defense, 0);
    SetStatus(FIGHTER, MonsterData::Status::Offense, 20);
    // The guard starts in the middle of its own swing. With offence 20 and no defence a blow takes
    // 10, so the first three land in full; the fourth is halved to 5, and by then the guard has
    // become the first task.
    guard.task_->AddAttack(fighter, 0);
    guard.task_->First()->Frame = 8;
    IntList losses;
    for (int32_t i = 0; i < 4; ++i) {
        const int32_t before = guard.fighter_->life_;
        guard.DoDamage(&fighter, nullptr, nullptr, false, 0);
        losses.push_back(before - guard.fighter_->life_);
    }
    EXPECT_EQ(losses, (IntList{10, 10, 10, 5}));
    EXPECT_EQ(guard.task_->FirstId(), HumanTask::ID_GUARD);
}

TEST_F(Combat, ARaiderTurnsOnAnArcherNextDoorAtTheSecondHit) {
    Human& raider = AddDummy(FIELD);
    Human& archer = Add(ARCHER, FIELD + Location(1, 0));
    raider.AddHate(&archer);
    EXPECT_FALSE(raider.DoAttackTarget());
    raider.AddHate(&archer);
    EXPECT_TRUE(raider.DoAttackTarget());
    EXPECT_EQ(raider.fighter_->attackTargetObject_.get(), &archer);
}

TEST_F(Combat, TwoOnOneCellMeetFaceToFaceAndFightToTheEnd) {
    const Human& fighter = Add(FIGHTER, FIELD, 0, 0);
    // The raider leaves the world when it is beaten, and the test waits for just that, so it holds
    // a LiveRef that turns empty and not a plain reference.
    const framework::LiveRef<Human> raider = &Add(WISP, FIELD, 2, 2);
    ASSERT_TRUE(TickUntil([&] { return fighter.fighter_->life_ < fighter.GetLifeMax(); }, 100));
    EXPECT_EQ(Place::Of(fighter).DistanceTo(Place::Of(*raider)), 1);
    EXPECT_EQ(fighter.dir_, Opposite(raider->dir_));
    EXPECT_TRUE(TickUntil([&] { return !raider; }, 300));
    EXPECT_EQ(MonsterData::Get(WISP).state_, MonsterData::STATE_FINDED);
}

TEST_F(Combat, AnArcherReachesAsFarAsItsRangeAndHurtsNoFriend) {
    Add(ARCHER, FIELD);
    const Human& friend_between = Add(HEALER, FIELD + Location(0, 1));
    // Three cells away is within reach and four is not. The healer stands on the line to the near
    // one, so a shot that hurt friends would show on it.
    const Human& near = AddDummy(FIELD + Location(0, 3));
    const Human& far = AddDummy(FIELD + Location(-4, 0));
    Ticks(200);
    EXPECT_LT(near.fighter_->life_, 1000);
    EXPECT_EQ(far.fighter_->life_, 1000);
    EXPECT_EQ(friend_between.fighter_->life_, friend_between.GetLifeMax());
}

TEST_F(Combat, HealersHealAndCursersCurse) {
    Human& fighter = Add(FIGHTER, FIELD, 0, 0);
    Add(HEALER, FIELD + Location(0, -2));
    fighter.fighter_->life_ = 1;
    EXPECT_TRUE(TickUntil([&] { return fighter.fighter_->life_ == fighter.GetLifeMax(); }, 400));
    Add(CURSER, FIELD + Location(1, 0));
    EXPECT_TRUE(TickUntil([&] { return fighter.fighter_->curseValue_ > 0; }, 50));
}

// Else a boss whose second attack shoots would hardly do anything else once it was overdue.
TEST_F(Combat, ASecondAttackThatShootsIsDueAgainOnlyAfterBlows) {
    Human& boss = Add(CURSER, FIELD);
    Add(FIGHTER, FIELD + Location(1, 0)).fighter_->life_ = 1000;
    // The second attack is long overdue from the start, and the count has to return to 0 within
    // 100 ticks. The fighter beside the boss has 1000 life so that it lasts that long.
    boss.fighter_->attackMainCount_ = 100;
    EXPECT_TRUE(TickUntil([&] { return boss.fighter_->attackMainCount_ == 0; }, 100));
}

TEST_F(Combat, EveryKindOfShotComesDownOnItsTargetAndThenEnds) {
    Human& archer = Add(ARCHER, FIELD);
    // Shots of the archer's own would hurt the target as well and keep the world from running out
    // of bullets.
    archer.fighter_->attackWait_[0] = INT32_MAX;
    for (const BulletData* const kind : BulletData::data()) {
        for (const int32_t cells : {0, 1, 3}) {
            Human& target = AddDummy(FIELD + Location(0, cells));
            App().ShotBullet(&archer, &target, archer.Position + PointF(0, 0, 10), *kind).attackRange_ = 3;
            EXPECT_TRUE(TickUntil([] { return App().World().GetObjects<Bullet>().empty(); }, 250)) << kind->name_;
            EXPECT_LT(target.fighter_->life_, 1000) << kind->name_ << " over " << cells;
            // Gone before the next shot, so that one target's loss cannot come from a shot meant
            // for another.
            target.Dispose();
        }
    }
}

TEST_F(Combat, ATowerShootsWhileItStandsAndTheStatueThrowsFourTimesAndRests) {
    Building& tower = BuildNear(ChipModel::ID_ARCHER, FIELD);
    const Human& raider = AddDummy(FIELD + Location(0, 4));
    Ticks(100);
    EXPECT_LT(raider.fighter_->life_, 1000);
    // Takes all the life the tower has. The 40 ticks after it let shots already in the air come
    // down before the raider's life is noted.
    tower.Damage(tower.life_);
    Ticks(40);
    const int32_t life = raider.fighter_->life_;
    Ticks(100);
    EXPECT_EQ(raider.fighter_->life_, life);

    Velmobosatsu& statue = *BuildNear(ChipModel::ID_VELMO_BOSATSU, FIELD).GetExtension<Velmobosatsu>();
    statue.Init();
    ASSERT_TRUE(TickUntil([&] { return statue.state_ == Velmobosatsu::STATE_CHARGE; }, 500));
    // The tower is silent since life was noted, so the whole loss is the statue's four throws.
    EXPECT_EQ(life - raider.fighter_->life_, 4 * raider.GetDamage(16, 100));
    EXPECT_TRUE(TickUntil([&] { return statue.state_ == Velmobosatsu::STATE_INIT; }, 200));
}

TEST_F(Combat, CharmsSpendThemselvesOnTheLivingOnly) {
    Building& healing = BuildNear(ChipModel::ID_AMULET_HEAL, FIELD);
    Human& ally = Add(FIGHTER, healing.RightBottom());
    Amulet& charm = *healing.GetExtension<Amulet>();
    ASSERT_EQ(charm.num_, 30);
    // Healing these 20 points costs the charm 20 of its 30, which leaves the 10 checked at the
    // end.
    ally.fighter_->life_ = ally.GetLifeMax() - 20;
    Ticks(12);
    EXPECT_EQ(ally.fighter_->life_, ally.GetLifeMax());
    ally.fighter_->life_ = 1;
    ASSERT_TRUE(TickUntil([&] { return charm.frame_ > 0; }, 30));
    // Dies while the charm is already at work on it. The count must stay at 10, so nothing is
    // spent on the dead.
    ally.Damage(1, false, nullptr, nullptr);
    Ticks(12);
    EXPECT_EQ(charm.num_, 10);

    const Human& burnt = AddDummy(BuildNear(ChipModel::ID_AMULET_FIRE, FIELD).RightBottom());
    const Human& numbed = AddDummy(BuildNear(ChipModel::ID_AMULET_PARALYZE, FIELD).RightBottom());
    Ticks(12);
    EXPECT_EQ(burnt.fighter_->life_, 997);
    EXPECT_GT(numbed.paralysis_, 190);
}

TEST_F(Combat, AShikigamiCanBeSummonedOntoACharm) {
    const Location charm = BuildNear(ChipModel::ID_AMULET_HEAL, FIELD).RightBottom();
    Play().SummonMode(&MonsterData::Get(FIGHTER));
    EXPECT_TRUE(Play().CheckSummon(charm));
}

TEST_F(Combat, AWreckerPassesAHouseThatARoadGodProtects) {
    Building& house = *Map().BuildingsOf(ChipModel::ID_HOUSE1)[0];
    MonsterData::Get(WISP).flag_ |= MonsterData::FLAG_DETOUR;
    Human& wrecker = Add(WISP, house.RightBottom() + Location(-1, 0));
    EXPECT_TRUE(wrecker.DoAttackBonfire());
    // Each blow shows in the house's life; a loss of exactly 3 proves that the wrecker got to work
    // before the road god is built.
    EXPECT_TRUE(TickUntil([&] { return house.life_ == house.GetLifeMax() - 3; }, 30));

    App().DoDosojin(BuildNear(ChipModel::ID_DOSOJIN, house.RightBottom() + Location(0, -1)));
    Ticks(1);
    // The protection must do two things: end the attack already under way and refuse a new one.
    EXPECT_FALSE(HasTask(wrecker, HumanTask::ID_ATTACK_BUILD));
    EXPECT_FALSE(wrecker.DoAttackBonfire());
}

TEST_F(Combat, ABombTakesAFifthOfTheHallAndNothingWhereNothingStands) {
    const framework::LiveRef<Human> bomber = &AddDummy(FIELD), blunderer = &AddDummy(FIELD);
    bomber->task_->AddBuildBomb(Hall().xi_, Hall().yi_);
    blunderer->task_->AddBuildBomb(FIELD.Xi, FIELD.Yi);
    Ticks(6);
    EXPECT_FALSE(bomber || blunderer);
    // The division is in whole numbers and one more point goes: a hall of 104 would keep 104 - 20
    // - 1 = 83. The blunderer's bomb must vanish without adding to that.
    EXPECT_EQ(Hall().life_, Hall().GetLifeMax() - Hall().GetLifeMax() / 5 - 1);
}

TEST_F(Combat, DefendersKeepToTheFarSideOfTheirCell) {
    Map().GetMapChipFromLocation(FIELD)->raidDir_ = 1 << library::Dir::UP | 1 << library::Dir::LEFT;
    // The ranks fall from 3 by 0, 1 or 11 along each of the two axes, as a raid is expected from
    // two directions: 3 - 1 - 11 = -9, and 3 - 11 - 11 = -19 in the worst corner.
    EXPECT_EQ(App().GetBattleFormation(FIELD.Xi, FIELD.Yi),
              (AppData::Formation{{{3, 2, -8}, {2, 1, -9}, {-8, -9, -19}}}));
    EXPECT_EQ(App().GetBattleFormationList(FIELD.Xi, FIELD.Yi).front().rank, 3);
}

TEST_F(Combat, ManaComesBackAPointInAHundredTicksUpToItsLimit) {
    S::MagicPoint = BattleInfo::GetMPMax() - 2;
    S::MagicPointGague = 0;
    // 100 of the 130 ticks make one point. The next 300 would bring more than the one still
    // wanting, so they show that mana stops at the limit and that the gauge stays empty there.
    Ticks(130);
    EXPECT_EQ(S::MagicPoint, BattleInfo::GetMPMax() - 1);
    Ticks(300);
    EXPECT_EQ(App().GetNextMp(), BattleInfo::GetMPMax());
    EXPECT_EQ(S::MagicPointGague, 0);
}

}  // namespace
}  // namespace game
