/*
 * Checks how a request gets its cost and its client, and how it appears, starts, is cancelled,
 * completes and is saved. Plain brings a row of the table to a known state; the tests then change
 * that row and call its methods, with Appear before Start and time passing only after both. The
 * list of investments, the residents, the reservers and the values in S are shared with the game
 * code, so a test first sets those that its result rests on.
 */
#include "game/data/quest_data.h"

#include "game/data/competition_data.h"
#include "game/forms/screens/openers.h"
#include "game/forms/screens/sub_form.h"
#include "game/state/reserver.h"
#include "tests/game/state/quiet_town.h"

namespace game {
namespace {

class QuestDataTest : public QuietTown {
protected:
    // The first of the table, with nothing but its type left of what the content gives it.
    static QuestData& Plain(QuestData::Types type) {
        // This refers to the row itself, so the game code sees what a test changes. With no row of
        // the type, at(0) throws.
        QuestData& quest = *QuestData::Select([=](const QuestData& row) { return row.type_ == type; }).at(0);
        quest.flag_ = 0;
        quest.cost_ = quest.investTime_ = quest.rewardItem_ = quest.firstClient_ = quest.client_ = -1;
        quest.clientAuto_ = {100, 100, 100, 100, 100, 0};
        quest.findScript_ = quest.reportScript_ = quest.completeScript_ = nullptr;
        return quest;
    }
};

TEST_F(QuestDataTest, AnInvestmentCostsTheMoreTheLaterItIsFound) {
    QuestData& quest = Plain(QuestData::Types::Invest);
    EXPECT_EQ(quest.GetCost(), 1000);
    quest.findInvestNo_ = static_cast<int32_t>(QuestData::invests.size()) - 1;
    EXPECT_EQ(quest.GetCost(), 17000);
    quest.flag_ = QuestData::FLAG_IMPORTANT;
    quest.costRatio_ = 200;
    EXPECT_EQ(quest.GetCost(), 71000);

    // findInvestNo_ still holds its old number, too high for a list of one, yet the price is that
    // of a first investment. It is 4000 and not 1000 because the flag and the ratio of 200 are
    // still set.
    QuestData::invests = {&quest};
    EXPECT_EQ(quest.GetCost(), 4000) << "the only one is the first";
}

TEST_F(QuestDataTest, CostsVaryFromTheEleventhMonthOnAndAlikeInEveryPlay) {
    // Every draw begins a new play and sets the date before Appear, which is where the ratio is
    // drawn. Month 10 leaves it at 0, while seed 1 in month 11 and seed 2 in month 12 must agree.
    const auto drawRatio = [this](int64_t seed, int32_t month) {
        NewGame(0, seed);
        HotelTime::SetTime(AppData::GetGameTime(1, month, 1));
        QuestData& quest = Plain(QuestData::Types::Invest);
        quest.Appear(/*notice=*/false);
        return quest.costRatio_;
    };
    EXPECT_EQ(drawRatio(1, 10), 0);
    const int32_t ratio = drawRatio(1, 11);
    EXPECT_GE(ratio, 50);
    EXPECT_EQ(drawRatio(2, 12), ratio);
}

TEST_F(QuestDataTest, TheClientIsWhoHasBeenLeastBusy) {
    const std::vector<Character*> residents = App().GetResidentsList();
    ASSERT_GE(residents.size(), 2);
    for (QuestData* quest : QuestData::data()) quest->client_ = -1;
    const QuestData& quest = Plain(QuestData::Types::Battle);
    // Everyone but the first resident gets one investment, which leaves him the only one who has
    // asked for nothing.
    for (std::size_t i = 1; i < residents.size(); ++i) QuestData::invests.at(i)->client_ = residents[i]->id_;
    EXPECT_EQ(quest.CalcClientId(), residents[0]->id_) << "all others have asked for something before";

    CompetitionData& contest = CompetitionData::Get(0);
    // A contest that is ready takes its members out of the choice, even the one who would come
    // first.
    contest.state_ = CompetitionData::STATE_READY;
    contest.member_ = {residents[0]->id_};
    EXPECT_NE(quest.CalcClientId(), residents[0]->id_) << "he is away";
}

TEST_F(QuestDataTest, AnInvestmentGoesOnThroughASaveAndPaysOnce) {
    QuestData& quest = Plain(QuestData::Types::Invest);
    ItemData& drink = ItemData::Get(ItemData::ID_SPORTSDRINK);
    quest.rewardItem_ = drink.id_;
    quest.rewardNum_ = 3;
    quest.Appear(/*notice=*/false);
    quest.Start();
    Pass(600);
    EXPECT_EQ(quest.GetProgressText(), " 50%");

    SaveAndLoad();
    // Read after the load, so that only the reward can change it. Both references are used across
    // the load, which must therefore fill the rows in place.
    const int64_t before = drink.GetStock();
    Ticks(800);
    EXPECT_EQ(quest.state_, QuestData::STATE_COMPLETED);
    EXPECT_EQ(quest.completeCount_, 1);
    EXPECT_EQ(drink.GetStock(), before + 3);
}

TEST_F(QuestDataTest, ARequestThatNobodyBringsIsShownAndCompletedAllTheSame) {
    App().On(SaveData::FLAG_QUEST);
    for (const QuestData::Types type : {QuestData::Types::Invest, QuestData::Types::Battle}) {
        QuestData& quest = Plain(type);
        // Plain took the script away, so another request lends one for the notice to show.
        quest.findScript_ = QuestData::invests.at(1)->findScript_;
        quest.rewardItem_ = ItemData::ID_SPORTSDRINK;
        quest.rewardNum_ = 1;
        const std::vector<Character*> residents = App().GetResidentsList();
        // With no resident settled, Appear finds no client and leaves -1. The list was taken
        // beforehand because the loop after Appear must bring back the same people.
        for (Character* resident : residents) resident->state_ = Character::STATE_FINDED;
        quest.Appear(/*notice=*/true);
        for (Character* resident : residents) resident->state_ = Character::STATE_IMMIGRATED;
        ASSERT_EQ(quest.client_, -1);

        CloseScreens();
        // Nothing is checked between these screens: the test is that they open and close for a
        // request without a client.
        Open(screens::MakeQuestList());
        CloseScreens();
        Open(screens::MakeQuest({&quest}));
        CloseScreens();
        quest.Complete();
        Frames();
        CloseScreens();
        EXPECT_EQ(quest.state_, QuestData::STATE_COMPLETED);
    }
}

TEST_F(QuestDataTest, ACancelledInvitationTakesOnlyItsOwnGuestOffTheWay) {
    QuestData& quest = Plain(QuestData::Types::Invite);
    // One reserver belongs to the request and the other to none. The first Cancel must leave both,
    // as the request has not started, and the second must remove only the first of them.
    App().reservers_.assign(2, Reserver());
    App().reservers_[0].questId_ = quest.id_;
    S::ChallengeQuest = quest.id_;
    quest.Appear(/*notice=*/false);
    quest.Cancel(/*popup=*/true);
    EXPECT_EQ(App().reservers_.size(), 2) << "it has not begun";

    quest.Start();
    quest.Cancel(/*popup=*/true);
    EXPECT_EQ(quest.state_, QuestData::STATE_FINDED);
    EXPECT_EQ(App().reservers_.size(), 1);
    EXPECT_EQ(S::ChallengeQuest, -1);
}

TEST_F(QuestDataTest, ARequestThatAPlayAddsComesBackWithItsSaveAndReachesNoOtherPlay) {
    const std::size_t slots = QuestData::data().size();
    QuestData& added = QuestData::AddRandomQuest();
    added.name_ = "おつかい";
    // The id is kept because the row is looked up anew after the restart.
    const int32_t id = added.id_;
    App().SaveGame(false);

    Restart();
    LoadGame();
    EXPECT_EQ(QuestData::Get(id).name_, "おつかい");
    EXPECT_EQ(QuestData::Get(id).groupId_, -1);
    // A new play drops the added row, so the table is back at the size it had before.
    NewGame();
    EXPECT_EQ(QuestData::data().size(), slots);
}

}  // namespace
}  // namespace game
