// Notices and reports make the change that they announce when the player has read them, and once.
#include "game/forms/screens/reports/review.h"
#include "game/save/save_manager.h"
#include "game/state/town.h"
#include "tests/game/forms/screens/grown_town.h"
#include "tests/support/sites.h"

namespace game {
namespace {

using Notices = ScreenTest;

// Money is an item too, so coins pass through the same notices as goods.
Goods Coins(int32_t amount) { return {.item = &ItemData::Get(ItemData::ID_MONEY), .count = amount}; }

// The index counts only those who have not moved in at the time of the call, so the same index can
// name somebody else later. Too few of them makes at() throw.
Character& ANewcomer(int32_t index = 0) {
    return *Character::Select([](const Character& chara) {
                return chara.Check(Character::FLAG_RESIDENTS) && chara.state_ != Character::STATE_IMMIGRATED;
            }).at(index);
}

TEST_F(Notices, GiftsArriveWhenTheyHaveBeenReadInTheOrderOfTheirGiving) {
    ItemData& card = ItemData::Get(ItemData::ID_SHIKIFUDA);
    const int64_t money = S::Money, cards = card.GetStock();
    // Both gifts are given from within the answer to a question, so they have to queue while its
    // dialog is still closing.
    screens::Ask("?", [&](bool) {
        screens::ShowGift(Coins(700), &AResident());
        screens::ShowGift({.item = &card, .count = 3}, nullptr);
    });
    Answer(0);
    Frames(20);
    EXPECT_TRUE(Shows("700"));
    // The sum is already on the screen here, but nothing has been paid.
    EXPECT_EQ(S::Money, money);
    while (S::Money == money && IsOn(TYPE_GIFT)) Decide();
    // The loop ends with the press that pays the coins, so the cards of the second gift must still
    // be outstanding.
    EXPECT_EQ(card.GetStock(), cards);
    ReadAll(TYPE_GIFT);
    EXPECT_EQ(S::Money, money + 700);
    EXPECT_EQ(card.GetStock(), cards + 3);
}

TEST_F(Notices, ARewardCompletesItsRequest) {
    QuestData& quest = ARequest(QuestData::Types::Battle);
    // The request has to be the one pursued, or the -1 at the end would show nothing.
    S::ChallengeQuest = quest.id_;
    const int64_t money = S::Money;
    screens::ShowQuestAchieve(quest, &AResident(), Coins(900));
    ReadAll(TYPE_QUEST_ACHIEVE);
    EXPECT_EQ(S::Money, money + 900);
    EXPECT_EQ(quest.state_, QuestData::STATE_COMPLETED);
    EXPECT_EQ(S::ChallengeQuest, -1);
}

// Both notices are queued before either is read, while the plot is still free for both. The second
// must notice on its turn that the plot is taken, and neither add a resident nor pay.
TEST_F(Notices, OfTwoNewcomersForOnePlotOneMovesInAndPays) {
    BuildNear(ChipModel::ID_IMMIGRANT);
    const int64_t money = S::Money, residents = App().GetResidentsNum();
    screens::ShowImmigration(ANewcomer(0));
    screens::ShowImmigration(ANewcomer(1));
    ReadAll(TYPE_IMMIGRATION);
    EXPECT_EQ(App().GetResidentsNum(), residents + 1);
    // Without this, a payment of 0 would satisfy the next line.
    EXPECT_GT(S::ImmigrantBest, 0);
    EXPECT_EQ(S::Money, money + S::ImmigrantBest);
}

TEST_F(Notices, AMoveCountsEachResidentOnce) {
    BuildNear(ChipModel::ID_IMMIGRANT);
    for (const bool lived_here : {false, true}) {
        Character& newcomer = ANewcomer(0);
        if (lived_here) newcomer.ChangeState(Character::STATE_IMMIGRATED);
        // The count is taken after the change of state, so it already holds someone who lives
        // here. From 10 residents, a newcomer is announced with 11, but with a count of 11 that
        // includes them it stays 11.
        const int32_t expected = App().GetResidentsNum() + (lived_here ? 0 : 1);
        screens::ShowImmigration(newcomer);
        Frames(60);
        EXPECT_TRUE(Shows("住民数が " + std::to_string(expected) + "人になりました!!")) << lived_here;
        CloseScreens();
    }
}

TEST_F(Notices, TheTaxesArePaidByClosingTheirStatement) {
    const int64_t money = S::Money;
    screens::ShowRentIncome();
    Frames(10);
    EXPECT_EQ(S::Money, money);
    Back();
    // The income is compared only after closing, and must not be 0, or an unpaid tax would pass.
    EXPECT_GT(S::RentIncome, 0);
    EXPECT_EQ(S::Money, money + S::RentIncome);
}

TEST(LandRanking, PlacesAndPrizes) {
    // Each row is a land value, its place and the prize of that place. The values sit on the edges
    // of the steps: 199 gives place 81 and 1200, 200 gives place 80 and 2000. Places 4 and 2 share
    // one prize, and from 750 on the place stays 1.
    const std::vector<std::array<int32_t, 3>> table = {{85, 100, 500},  {199, 81, 1200}, {200, 80, 2000},
                                                       {300, 40, 5000}, {550, 10, 8000}, {600, 4, 11000},
                                                       {749, 2, 11000}, {750, 1, 15000}, {9999, 1, 15000}};
    for (const auto& [value, place, prize] : table) {
        EXPECT_EQ(GetLandPlace(value), place) << value;
        EXPECT_EQ(GetLandPrize(place), prize) << value;
    }
    EXPECT_EQ(GetLandPlace(84), UNRANKED);
}

TEST_F(Notices, AShopWithoutAPlaceWinsNothing) {
    const int64_t money = S::Money;
    // The test means something only while the shop's land is worth less than the last place asks.
    ASSERT_EQ(GetLandPlace(AShop().GetLandValue()), UNRANKED);
    screens::ShowLandRanking(AShop());
    ReadAll(TYPE_LAND_RANKING);
    CloseScreens();
    EXPECT_EQ(S::LandRankingScore, AShop().GetLandValue());
    EXPECT_EQ(S::Money, money);
}

TEST_F(Notices, AReviewKeepsItsScoresAndPaysThePrizeOfItsRank) {
    const int64_t money = S::Money;
    // A record far above what this town can reach shows that a lower score leaves it alone.
    S::GreatestScore = 99999;
    screens::ShowRanking();
    Frames(5);
    CloseScreens();
    EXPECT_EQ(S::RankingPublishCount, 1);
    EXPECT_GT(S::LatestScore, 0);
    EXPECT_EQ(S::GreatestScore, 99999);
    EXPECT_EQ(S::LatestRank, GetReviewRank(S::LatestScore));
    Ticks(5);
    // The town goes on during the ticks and may earn more, so the prize is only a lower bound.
    EXPECT_GE(S::Money, money + Town::RANKING_RANK_PRIZE[S::LatestRank]);
}

TEST_F(Notices, TheFinalScoreCannotBeSkippedAndEntersTheRecordsOfTheDevice) {
    screens::ShowClearPoint();
    Frames(10);
    // Escape must not end the count, so the screen still has to be read to its end.
    Do("key escape");
    ReadAll(TYPE_CLEARPOINT);
    const int64_t score = S::System::Highscore;
    EXPECT_GT(score, 0);
    CloseScreens();

    // Without money the second result is worse than the first.
    S::Money = 0;
    screens::ShowClearPoint();
    ReadAll(TYPE_CLEARPOINT);
    const std::string id = std::to_string(S::DataId.Value());
    // After a restart the records can only come from what was stored. The id stands there once,
    // although the town was finished twice.
    Restart();
    EXPECT_EQ(S::System::Highscore, score) << "A worse score has taken its place";
    EXPECT_EQ(S::System::AreaHighscore(0), score);
    EXPECT_EQ(S::System::strClearIds.Value(), id);
}

// Land that is being cleared can let animals out in the tick of the ending.
TEST_F(Notices, TheFinalScoreSavesNoTownAmidARaid) {
    SaveManager& saves = SaveManager::GetInstance();
    App().StartBattleMode(&ARequest(QuestData::Types::Battle), nullptr, false);
    screens::ShowClearPoint();
    ReadAll(TYPE_CLEARPOINT);
    EXPECT_GT(S::System::Highscore, 0);
    // The raid has to outlast the ending, or the missing save would prove nothing.
    ASSERT_TRUE(App().IsBattleScene());
    saves.HasKeptAutoSave();
    EXPECT_FALSE(saves.ExistsGame(SaveManager::SLOT_AUTO1));

    App().EndBattleMode();
    App().battleInfo_.reset();
    // The save is only put off: it follows once the battle and its data are gone.
    EXPECT_TRUE(RunUntil([&] { return saves.ExistsGame(SaveManager::SLOT_AUTO1); }, 100));
}

}  // namespace
}  // namespace game
