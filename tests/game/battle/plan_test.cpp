// What is decided before a raid: whether it may start, who comes, when and where.
#include <numeric>

#include "game/data/character.h"
#include "game/data/item_data.h"
#include "game/town/behaviours/house.h"
#include "tests/game/battle/raided_town.h"

namespace game {
namespace {

using testing::HasSubstr;
using Types = MonsterData::Types;

// Checks the decisions taken before anybody fights: the make-up of the waves, the prizes, the
// reasons to refuse a raid, its targets, and the points and times of entry. Make asks for waves
// directly, without a raid, while other tests start one and look into Raid(). Each test begins
// with a newly founded town and bends its data, such as ranks or a building's life, to bring about
// the case it wants.
class RaidPlan : public RaidedTown {
protected:
    RaidPlan() { Found(); }

    static AppData::Waves Make(int32_t level, Types type, const IntTable& enemies = {}, bool test = false) {
        return AppData::MakeMonsters(nullptr, level, IntList{static_cast<int32_t>(type)}, nullptr, enemies, test);
    }
    // An empty string stands for no obstacle, so a test can compare the answer or search it for
    // part of the message.
    static std::string Obstacle(const QuestData* quest = nullptr) {
        return App().DoCheckBattleMode(quest, nullptr).value_or("");
    }
};

TEST_F(RaidPlan, WavesGrowWithTheLevelWithinItsBudgetAndRanks) {
    for (int32_t level = 1; level <= 60; ++level) {
        for (const Types type : {Types::Animal, Types::Ghost, Types::Yokai, Types::Bandit}) {
            // Limits count from 0 while levels count from 1. At level 1 a wave may cost 50 and
            // hold ranks up to 2; at level 60 it may cost 59 * 10 + 50 = 640 and hold ranks up to
            // 59 / 5 + 2 = 13.
            const int32_t grade = level - 1;
            const AppData::Waves waves = Make(level, type);
            ASSERT_EQ(waves.size(), level < 5 ? 1U : level < 11 ? 2U : level < 22 ? 3U : 4U) << level;
            for (const IntList& wave : waves) {
                int32_t cost = 0;
                for (const int32_t id : wave) {
                    const MonsterData& monster = MonsterData::Get(id);
                    cost += monster.GetCost();
                    EXPECT_TRUE(monster.type_ == type && !monster.Check(MonsterData::FLAG_BOSS) &&
                                monster.CheckAutoAppearance());
                    EXPECT_LE(monster.rank_, grade / 5 + 2);
                    // Up to level 6 a wave is made of fighters alone; other roles may join from
                    // level 7.
                    EXPECT_TRUE(grade > 5 || monster.role_ == MonsterData::Roles::Fighter);
                }
                EXPECT_LE(cost, grade * 10 + 50);
            }
        }
    }
    EXPECT_EQ(Make(1, Types::Ghost)[0].size(), 3U);
    EXPECT_EQ(Make(1, Types::Animal)[0].size(), 4U);
}

TEST_F(RaidPlan, NamedEnemiesComeInTheLastWaveWhateverTheyCost) {
    // With test set, the named enemies are the whole raid, though level 30 has four waves
    // otherwise. Without it they fill the last wave, and the budget of level 1 does not hold them
    // back.
    EXPECT_EQ(Make(30, Types::Ghost, {{21, 2}, {14, 1}}, /*test=*/true), (AppData::Waves{{21, 21, 14}}));
    EXPECT_EQ(Make(1, Types::Ghost, {{MonsterData::ID_ENBAN, 2}}).back(), IntList(2, MonsterData::ID_ENBAN));
}

TEST_F(RaidPlan, TheCheapestOfAKindComesWhenNoneSuitsTheLevel) {
    // Level 1 takes ranks up to 2, so three more put the ghosts out of reach. The raid must not
    // come out empty: the first of the list comes alone.
    for (MonsterData* const ghost : MonsterData::GetList(Types::Ghost)) ghost->rank_ += 3;
    EXPECT_EQ(Make(1, Types::Ghost), (AppData::Waves{{MonsterData::GetList(Types::Ghost)[0]->id_}}));
}

TEST_F(RaidPlan, TheLadderPaysMoneyAndSomethingElse) {
    using Prizes = std::vector<ChallengeBattle::Prize>;
    const auto prizes = [](int32_t level) {
        ChallengeBattle battle;
        battle.Init(level);
        return battle.prizeList_;
    };
    EXPECT_EQ(prizes(1), (Prizes{{ItemData::ID_MONEY, 1000}, {ItemData::ID_POINT, 30}}));
    EXPECT_EQ(prizes(3), (Prizes{{ItemData::ID_MONEY, 1400}, {ItemData::ID_LAND_TICKET, 1}}));
    EXPECT_EQ(prizes(43)[1], (ChallengeBattle::Prize{ItemData::ID_POINT, 280}));
    // The same level now pays a ticket in place of 280 points, so the second prize hangs on the
    // tickets bought so far as well as on the level.
    ItemData::LandTicket().buyNum_ = 15;
    EXPECT_EQ(prizes(43)[1], (ChallengeBattle::Prize{ItemData::ID_LAND_TICKET, 1}));
}

TEST_F(RaidPlan, TheTownSaysWhyItCannotFight) {
    QuestData& quest = QuestData::Get(FIRST_REQUEST);
    EXPECT_EQ(Obstacle(&quest), "");
    // The obstacles pile up from here and are not cleared away again. The order of the steps
    // therefore also shows which message wins: the hall's works are reported although a house is
    // still broken.
    quest.battleTarget_ = ChipModel::ID_SOBA;
    EXPECT_THAT(Obstacle(&quest), HasSubstr("がありません"));

    Map().BuildingsOf(ChipModel::ID_HOUSE1)[0]->life_ = 0;
    EXPECT_THAT(Obstacle(), HasSubstr("修理中"));
    EXPECT_EQ(App().DoCheckBattleMode(nullptr, &Map().areaMap_[0][0]), std::nullopt);  // beasts do not wait for that
    Hall().StartWorking(Building::WorkingModes::Upgrade, 100, false);
    EXPECT_THAT(Obstacle(), HasSubstr("工事中"));
    Map().Destruct(*Hall().Mapchip());
    EXPECT_THAT(Obstacle(), HasSubstr("を建ててください"));
}

TEST_F(RaidPlan, ARaidOnOneHouseIsOnItsClients) {
    const Building& house = *Map().BuildingsOf(ChipModel::ID_HOUSE1)[1];
    QuestData& quest = QuestData::Get(FIRST_REQUEST);
    quest.battleTarget_ = ChipModel::ID_HOUSE1;
    // There are several houses of this model. The client picks out the one where that character
    // lives, which is why a single target is expected.
    quest.firstClient_ = house.GetExtension<House>()->charaId_;
    StartRequest(FIRST_REQUEST);
    ASSERT_EQ(Raid().targets_.size(), 1U);
    EXPECT_TRUE(Raid().IsTarget(house));

    // Its resident mends it afterwards.
    EXPECT_FALSE(PlayOut(Player::Idle));
    EXPECT_TRUE(house.IsBroken());
    // Mending takes between 590 and 620 ticks after the raid; the check in the middle catches a
    // house that is whole too soon.
    Ticks(590);
    EXPECT_TRUE(house.IsBroken());
    EXPECT_TRUE(TickUntil([&] { return !house.IsBroken(); }, 30));
}

TEST_F(RaidPlan, EarlyWavesBreakTheWallAndTheLastComesUpTheRoadInThrees) {
    const auto quest = MakeDummyBattle(50);
    App().challengeBattle_ = std::make_shared<ChallengeBattle>();
    App().challengeBattle_->monsters_ = {IntList(3, 14), IntList(3, 14), IntList(7, 14)};
    App().StartBattleMode(quest, false);

    const auto entry = [](std::size_t wave) { return Raid().waveList_.at(wave).entries_.at(0); };
    for (const std::size_t wave : {0U, 1U}) {
        // The wall to be broken and the next cell in the raiders' direction: that one must belong
        // to the lot, or the breach would lead nowhere.
        const library::Location wall = entry(wave).destrcutWalls_.at(0),
                                inside = wall + library::Dir::GetCellOffset(entry(wave).dir_);
        EXPECT_EQ(Map().GetMapChipFromLocation(wall)->ModelId(), ChipModel::ID_WALL);
        EXPECT_TRUE(Map().CheckLot(inside.Xi, inside.Yi));
    }
    EXPECT_NE(entry(0).enterPoint_, entry(1).enterPoint_);
    EXPECT_EQ(entry(2).enterPoint_, Map().GetEntryPoint()->GetAppearMonster());
    IntList times;
    for (const BattleInfo::Task& task : entry(2).taskList_) times.push_back(task.time_);
    // Seven raiders make groups of three, three and one, 100 ticks apart. From the fourth on each
    // comes one tick later still: the fifth at 100 + 1, the seventh at 200 + 3.
    EXPECT_EQ(times, (IntList{0, 0, 0, 100, 101, 102, 203}));
}

TEST_F(RaidPlan, TheResultWeighsWhatIsLeftByTheLevel) {
    StartTraining(11);
    S::MagicPoint = 20;
    Raid().brokens_ = 2;
    Raid().MakeResult();
    // The sum is 1080. The two broken buildings cost 160 of it, 80 apiece.
    EXPECT_EQ(Raid().resultScore_, 800 + 440 - 160);
    EXPECT_EQ(Raid().resultRecords_.at(3).GetValue(), "2個");
    EXPECT_EQ(Raid().resultPrize_.size(), App().challengeBattle_->prizeList_.size() + 1);

    ASSERT_TRUE(TickUntilFighting());
    // Nobody defends, so the win has to come from here. It needs a fight that has begun, hence the
    // wait before it.
    Raid().DebugResult(/*win=*/true);
    EXPECT_TRUE(PlayOut(Player::Idle));
}

}  // namespace
}  // namespace game
