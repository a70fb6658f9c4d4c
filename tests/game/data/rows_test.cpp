/*
 * Checks the rules that rows of several tables apply: the worth of an item, the chance of a job,
 * the fondness of a guest, stock, research and prizes. It first makes sure that the tables have
 * equally many rows in both languages. The other tests start a new play, change rows of the live
 * tables or make their own, and ask the same method again after a change, so the order of the
 * steps within a test matters.
 */
#include "framework/core/data/data_manager.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/competition_data.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/data/job_data.h"
#include "game/shared/macro.h"
#include "game/state/app_data.h"
#include "tests/support/running_game.h"

namespace game {
namespace {

using testing::ElementsAre;

TEST(Tables, HaveTheSameRowsInBothLanguages) {
    // By table, the number of rows in Japanese and then in English. The game of one language ends
    // with its turn of the loop, before the next begins.
    std::map<std::string, std::vector<std::size_t>> sizes;
    std::vector<std::string> names;
    for (const char* language : {"ja", "en"}) {
        const RunningGame game({.language = language});
        for (const framework::DataTable* table : framework::DataManager::GetTables())
            sizes[table->ClassName()].push_back(table->GetRows().size());
        names.push_back(Macro::LT(ChipModel::Get(ChipModel::ID_CHAYA).name_));
    }
    EXPECT_FALSE(sizes.empty());
    for (const auto& [table, rows] : sizes) EXPECT_TRUE(rows[0] > 0 && rows[0] == rows[1]) << table;
    // The same name twice would mean that the language never changed, and the equal sizes would
    // then prove nothing.
    EXPECT_NE(names[0], names[1]);
}

class RowsTest : public GameTest {
protected:
    RowsTest() { NewGame(); }
    static Character& Resident() { return *App().GetResidentsList().at(0); }
};

TEST_F(RowsTest, AnItemDoesAPersonLessGoodEachTime) {
    ItemData tonic;
    tonic.id_ = ItemData::ID_SPORTSDRINK;
    tonic.useEffect_ = {{ItemData::CMDID_VIT, 10}};
    std::vector<int32_t> gains;
    std::vector<ItemUseEffects> effects;
    for (int32_t use = 0; use < 5; ++use) {
        std::vector<Character::ItemGain> values;
        // The effect is asked for before the use is counted, so the first gain is the full 10. It
        // then falls to 5 and 2, and from the fourth use on there is none.
        effects.push_back(Resident().GetItemUseEffect(tonic, &values));
        gains.push_back(values.at(0).value);
        Resident().AddItemUseNum(tonic, 1);
    }
    using enum ItemUseEffects;
    EXPECT_THAT(gains, ElementsAre(10, 5, 2, 0, 0));
    EXPECT_THAT(effects, ElementsAre(Good, Good, Weak, None, None));
}

TEST_F(RowsTest, TheChanceOfAJobRisesFromFourFifthsOfWhatItAsks) {
    JobData job;
    job.id_ = 3;
    job.changeStatus_ = {50, 50, 50, 50};
    Resident().jobRank_.at(job.id_) = Character::JobRanks::None;
    // For the 50 that the job asks, the chance begins above 40 and gains 5 percent a point: 50
    // gives 50, 60 gives 100, and more adds nothing.
    for (const auto& [status, chance] : {std::pair(0, 0), {40, 0}, {50, 50}, {60, 100}, {200, 100}}) {
        Resident().status_.assign(Character::STATUS_END, status);
        EXPECT_EQ(Resident().GetJobChangeRatio(job), chance) << status;
    }
    Resident().status_.assign(Character::STATUS_END, 0);
    // A rank in the job outweighs the status, which is 0 here.
    Resident().jobRank_[job.id_] = Character::JobRanks::Beginner;
    EXPECT_EQ(Resident().GetJobChangeRatio(job), 100) << "who has done it before";
}

TEST_F(RowsTest, ARegularGrowsFonderUpToALimit) {
    Character& guest = *Character::travellers_.at(0);
    guest.repeater_ = 1;
    // One point short of the limit, so nothing rises yet. The next 3 points pass it by 2, which
    // stay as satisfaction_ while repeater_ goes up by 5 to 7.
    guest.AddSatisfaction(guest.GetSatisfactionMax() - 1);
    EXPECT_EQ(guest.repeater_, 1);
    guest.AddSatisfaction(3);
    EXPECT_THAT(guest.repeater_, testing::AnyOf(6, 7, 8));
    EXPECT_EQ(guest.satisfaction_, 2);
    for (int32_t visit = 0; visit < 100; ++visit) guest.AddSatisfaction(100000);
    EXPECT_EQ(guest.repeater_, Character::REPEATER_MAX);
}

TEST_F(RowsTest, AUniqueBuildingIsBuiltFromStockTheOldestFirst) {
    ChipModel& statue = ChipModel::Get(ChipModel::ID_VELMO_BOSATSU);
    EXPECT_FALSE(statue.IsBuildPossible());
    statue.PushNewStock();
    statue.PushNewStock();
    EXPECT_TRUE(statue.IsBuildPossible());
    // Stock is numbered from 1 as it is pushed and comes out in that order. When it is used up,
    // PopStock gives an empty optional and building is refused again.
    EXPECT_EQ(statue.PopStock().value().Number, 1);
    EXPECT_EQ(statue.PopStock().value().Number, 2);
    EXPECT_FALSE(statue.PopStock());
    EXPECT_FALSE(statue.IsBuildPossible());
}

TEST_F(RowsTest, AResearchEndsAndUnlocksItsBuilding) {
    // Chosen by what the test needs, a research that takes time and whose building is still
    // unfound, so no id is fixed here. The null check must come before the model's state is read.
    ItemData& research = *ItemData::Select([](const ItemData& item) {
                              return item.researchTime_ > 0 && item.relativeModel_ &&
                                     item.relativeModel_->state_ == ChipModel::STATE_UNFINDED;
                          }).at(0);
    research.StartResearch();
    EXPECT_EQ(research.state_, ItemData::STATE_RESEARCH);
    EXPECT_TRUE(TickUntil([&] { return research.relativeModel_->state_ == ChipModel::STATE_FINDED; }, 10000));
    EXPECT_EQ(research.state_, ItemData::STATE_COMPLETE);
}

TEST_F(RowsTest, AContestPaysItsGreatPrizeOnceAtEachLevel) {
    CompetitionData& contest = CompetitionData::Get(0);
    contest.prize_ = 3000;
    contest.partPrize_ = 400;
    const auto prizes = [&] { return IntList{contest.GetPrize(1), contest.GetPrize(2), contest.GetPrize(9)}; };
    // The first gets the prize, the second twice the part prize and the ninth the part prize
    // alone.
    EXPECT_THAT(prizes(), ElementsAre(3000, 800, 400));
    contest.acquiredPrize_ = true;
    EXPECT_THAT(prizes(), ElementsAre(1000, 800, 400));
    contest.LevelUp();
    // The level raises the amounts by half, 3000 to 4500 and 400 to 600, and the first prize is
    // whole again although it was won before.
    EXPECT_THAT(prizes(), ElementsAre(4500, 1200, 600));
    for (const CompetitionData* row : CompetitionData::data()) EXPECT_GT(row->GetPower(2), row->GetPower(1));
}

TEST_F(RowsTest, TheOnlyContestOfItsKindGetsNoHarder) {
    CompetitionData& contest = CompetitionData::Get(0);
    for (CompetitionData* other : CompetitionData::data()) {
        // Moving all the others to one type leaves this contest alone in its own, which holds only
        // while row 0 is not of type Keiba itself.
        if (other != &contest) other->type_ = CompetitionData::Types::Keiba;
    }
    EXPECT_EQ(contest.GetPower(2), contest.power_);
}

TEST_F(RowsTest, APlayMayBeginWithAJoblessSettlerAndWithGoodsThatAreExplainedLater) {
    Character& settler = *Character::Select([](const Character& chara) {
                              return chara.Check(Character::FLAG_RESIDENTS) && !chara.Check(Character::FLAG_INIT_FIND);
                          }).at(0);
    // Both rows are changed before NewGame, which hands out the first jobs and stock from them.
    settler.firstJob_ = -1;
    ItemData& letter = ItemData::Get(ItemData::ID_LETTER);
    letter.firstStock_ = 2;
    NewGame();
    EXPECT_THAT(settler.jobRank_, testing::Each(Character::JobRanks::None));
    EXPECT_EQ(letter.GetStock(), 2);
    // Having the letter from the start must not count as having seen its event, or its explanation
    // would not come later.
    EXPECT_FALSE(App().CheckAlreadyEvent(EventData::ID_GET_LETTER));
}

}  // namespace
}  // namespace game
