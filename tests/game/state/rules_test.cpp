/*
 * Tries the rules of AppData, the town and its shop one at a time, in a play where nothing happens
 * by itself. A test sets the fields that a rule starts from, moves the calendar with Pass or Reach
 * or calls a single update as often as the rule needs, and then looks at money, states and waiting
 * screens. Ticks and Frames run the game itself and are used where something has to be handed out
 * or shown. The expected figures are exact borders in many places: one tick fewer, and the thing
 * must not have happened yet.
 */
#include "engine/system/swallowed_errors.h"
#include "game/battle/challenge_battle.h"
#include "game/data/competition_data.h"
#include "game/data/item_product_data.h"
#include "game/data/monster_data.h"
#include "game/data/quest_data.h"
#include "game/people/human.h"
#include "game/save/save_manager.h"
#include "game/shared/macro.h"
#include "game/state/clearpoint.h"
#include "game/state/store.h"
#include "game/town/behaviours/house.h"
#include "library/io/streams/byte_array_stream.h"
#include "tests/game/state/quiet_town.h"

namespace game {
namespace {

using testing::Contains;
using testing::IsEmpty;

// --- Money ------------------------------------------------------------------------------------------------------

TEST_F(QuietTown, MoneyIsBookedForTheMonthAndTheYearAndSetsTheRecordUntilTheEnding) {
    const int64_t start = S::Money;
    App().AddMoney(500, AppData::REPORT_FACILITY);
    // Takes 100 more than there is, so the money ends at -100 while the record keeps its highest
    // point, start + 500.
    App().SubMoney(start + 600, AppData::REPORT_SHOP);
    for (const auto& term : App().recordReports_) {
        EXPECT_EQ(term[AppData::REPORTTYPE_IN][AppData::REPORT_FACILITY], 500);
        EXPECT_EQ(term[AppData::REPORTTYPE_OUT][AppData::REPORT_SHOP], start + 600);
    }
    EXPECT_EQ(S::Money, -100);
    // What costs nothing can be paid even in debt.
    EXPECT_TRUE(App().CheckMoney(0));
    EXPECT_FALSE(App().CheckMoney(1));
    EXPECT_EQ(S::System::MoneyHighscore, start + 500);

    S::Ending = 1;
    // From -100 this comes to 100 below the largest value, and the next 1000 would overflow. The
    // sum has to stop at the limit instead, and after the ending the record no longer follows.
    App().AddMoney(INT64_MAX, AppData::REPORT_ETC);
    EXPECT_EQ(App().AddMoney(1000, AppData::REPORT_ETC), INT64_MAX);
    EXPECT_EQ(S::System::MoneyHighscore, start + 500);
}

TEST_F(QuietTown, TheNewYearClearsTheAccountsBeforeItsFirstUpkeep) {
    Building& shop = BuildNear(ChipModel::ID_CHAYA);
    shop.profit_ = shop.thisMonthProfit_ = 1000;
    App().AddMoney(70, AppData::REPORT_FACILITY);
    const int64_t money = S::Money;
    // Read before the year turns, and with the shop already standing, so that it is the sum that
    // will be charged.
    const int32_t upkeep = App().GetTotalUpkeep();
    // Without any upkeep the order of clearing and charging could not be told apart.
    ASSERT_GT(shop.GetUpkeep(), 0);

    Reach(2, 1, 1);
    AppData::Reports expected{};
    // The 70 of the old year is gone and the new upkeep is there, in the month as in the year.
    // Charging first and clearing afterwards would leave nothing.
    for (auto& term : expected) term[AppData::REPORTTYPE_OUT][AppData::REPORT_MAINTENANCE] = upkeep;
    EXPECT_EQ(App().recordReports_, expected);
    EXPECT_EQ(S::Money, money - upkeep);
    EXPECT_EQ(shop.profit_, -shop.GetUpkeep());
    // The month is charged before it is moved to the last one, so 1000 less the upkeep arrives
    // there and the new month starts at 0.
    EXPECT_EQ(shop.lastMonthProfit_, 1000 - shop.GetUpkeep());
    EXPECT_EQ(shop.thisMonthProfit_, 0);
    CloseScreens();
    EXPECT_TRUE(RunUntil([&] { return Shows("維持費が " + Macro::YEN(upkeep) + "ひかれました"); }, 20));
}

// --- The calendar -----------------------------------------------------------------------------------------------

TEST_F(QuietTown, TheYearHasItsDates) {
    BuildNear(ChipModel::ID_CHAYA);
    App().requestAutoSave_ = false;
    // One hour before the autosave is due, to show that it is the fifth hour that asks for it.
    Reach(1, 5, 2, 4);
    EXPECT_FALSE(App().requestAutoSave_);
    Reach(1, 5, 2, 5);
    EXPECT_TRUE(App().requestAutoSave_);

    Reach(1, 10, 4);
    EXPECT_THAT(ReadScreens(), Contains("TYPE_LAND_RANKING"));
    Reach(2, 3, 4);
    EXPECT_TRUE(App().CheckAlreadyEvent(EventData::ID_YEAR_EVALUATION));
    // Clears away the screens of this date, so that the next reading shows only those of the next.
    ReadScreens();
    Reach(2, 4, 1);
    EXPECT_THAT(ReadScreens(), Contains("TYPE_RENT_INCOME"));
}

TEST_F(QuietTown, ThePlayEndsOnceInTheLastHourOfTheTwelfthSpring) {
    // Here the clock already stands on the hour and the tick leads away from it, which does not
    // end the play. Reach below sets it one millisecond earlier, so that the tick crosses over.
    HotelTime::SetTime(AppData::GetGameTime(12, 3, 4, 23));
    Pass();
    EXPECT_EQ(S::Ending, 0);
    Reach(12, 3, 4, 23);
    EXPECT_EQ(S::Ending, 1);
    EXPECT_EQ(S::System::OpenHighspeed, 1);
    EXPECT_THAT(ReadScreens(), Contains("TYPE_CLEARPOINT"));
    // The same hour comes again, but S::Ending is already set and nothing more is shown.
    Reach(12, 3, 4, 23);
    EXPECT_THAT(ReadScreens(), IsEmpty());
}

TEST_F(QuietTown, AFullDiskDoesNotTakeTheEndingAway) {
    HotelTime::SetTime(AppData::GetGameTime(12, 3, 4, 23) - 1);
    // From here on each write is refused, so the saving that goes with the ending fails in the
    // middle of that tick.
    Host().files.refusal = engine::FileError::Reason::NoSpace;
    Pass();
    EXPECT_FALSE(engine::SwallowedErrors::Take().empty());
    EXPECT_THAT(ReadScreens(), Contains("TYPE_CLEARPOINT"));  // closed without a look at it
    Host().files.refusal.reset();

    S::IsClear = 0;  // as in a town that an older version saved after the error
    // The hour is past and S::Ending is set, so it is S::IsClear at 0 that has to bring the ending
    // back.
    Pass();
    CloseScreens();
    const int64_t score = S::System::Highscore;
    EXPECT_GT(score, 0);
    Restart();
    // The restart wrote the autosave, which shows whether the score and the mark of the ending
    // reached the files.
    LoadGame(SaveManager::SLOT_AUTO1);
    EXPECT_EQ(S::System::Highscore, score);
    EXPECT_GT(S::IsClear, 0) << "the ending has to be seen again";
}

TEST_F(QuietTown, RemindersOfCombatTrainingComeEverMoreRarely) {
    S::CombatRemindWait = S::CombatRemindCount = 0;
    std::vector<int32_t> reminded;
    for (int32_t week = 1; week <= 150; ++week) {
        const int32_t before = S::CombatRemindCount;
        // Sets the calendar back to the same week each time, so the round of the loop is the
        // number of weeks gone by.
        Reach(1, 5, 2);
        if (S::CombatRemindCount > before) reminded.push_back(week);
    }
    // The gaps are 16, 32, 48 and 48: each is longer by 16 until it stays at 48.
    EXPECT_EQ(reminded, (std::vector{16, 48, 96, 144}));
}

// --- Newcomers --------------------------------------------------------------------------------------------------

TEST_F(QuietTown, ASettlerWaitsForAPlotAndThenBuildsAHouseOnIt) {
    // Someone who can settle but has not yet, and who waits for neither a letter nor a request.
    Character& settler = *Character::Select([](const Character& c) {
                              return c.Check(Character::FLAG_RESIDENTS) && c.state_ != Character::STATE_IMMIGRATED &&
                                     !c.migLetter_ && !c.migQuest_;
                          }).at(0);
    settler.state_ = Character::STATE_FINDED;
    // The loop walks a copy because Destruct takes buildings out of the map while it runs.
    for (const Building* const plot : Map().BuildingsOf(ChipModel::ID_IMMIGRANT).Copy())
        Map().Destruct(*plot->Mapchip());
    EventData::Get(EventData::ID_FIRST_IMMIGRATION).Kill();
    // QuietTown has stopped the settlers; this lets them come again and starts the waits from 0.
    S::ImmigrantStop = S::ImmigrantWait = S::LackHouseNotice = 0;

    // With no plot to build on, the notice comes with the 400th tick and not before.
    Pass(399);
    EXPECT_EQ(PopupMessage::Get("house"), nullptr);
    Pass();
    EXPECT_NE(PopupMessage::Get("house"), nullptr);
    CloseScreens();

    // The place is kept as a location, since the plot gives way to a house and the building itself
    // cannot be used to find it again.
    const library::Location site = BuildNear(ChipModel::ID_IMMIGRANT).RightBottom();
    const int32_t residents = App().GetResidentsNum();
    Pass();
    // With two residents the wait is at least 100, with three at least 3 * 40 + 80 = 200.
    EXPECT_GE(S::ImmigrantWait, residents < 3 ? 100 : 40 * residents + 80);
    Pass(S::ImmigrantWait);
    Frames(2);
    EXPECT_EQ(TopName(), "TYPE_IMMIGRATION");
    CloseScreens();

    const Building& house = *Map().GetBuildingFromLocation(site.Xi, site.Yi);
    EXPECT_TRUE(house.IsConstructing());
    EXPECT_EQ(App().GetResidentsNum(), residents + 1);
    const Character& owner = Character::Get(house.GetExtension<House>()->charaId_);
    EXPECT_EQ(App().SearchHuman(owner)->home_.get(), &house);
    // S::ResidentsNo is the number for the next resident, so the newest has one less.
    EXPECT_EQ(owner.residentsNo_, S::ResidentsNo - 1);
}

// Built on GameTest because QuietTown starts with ImmigrantStop at 1, which is the very thing to
// wait for here.
TEST_F(GameTest, WithFiveHouseholdsTheSettlersStopComing) {
    NewGame();
    for (const int32_t xi : {18, 20}) Map().Build(ChipModel::ID_IMMIGRANT, xi, 20, true);
    ASSERT_TRUE(TickUntil([] { return S::ImmigrantStop == 1; }));
    EXPECT_EQ(App().GetResidentsNum(), AppData::PALACE_POPULATION);
}

TEST_F(QuietTown, NoTravellerComesToATownWithoutAGate) {
    Character& traveller = *Character::travellers_.at(0);
    ASSERT_NE(App().AppearCustomer(traveller), nullptr);
    EXPECT_TRUE(App().CheckAlreadyEvent(EventData::ID_APPEAR_TRAVELLER));
    EXPECT_EQ(S::TalkHuman, -1);
    // The gate itself stays standing; travellers depend on the entry points.
    Map().entryPoints_.clear();
    EXPECT_EQ(App().AppearCustomer(traveller), nullptr);
}

// --- Requests and contests --------------------------------------------------------------------------------------

TEST_F(QuietTown, TheRequestsOfAGroupComeOneAtATimeAndWaitForTheTicker) {
    std::vector<QuestData*> quests = QuestData::invests;
    std::ranges::sort(quests, {}, &QuestData::sort_);
    QuestData &first = *quests.at(0), &second = *quests.at(1);
    for (QuestData* const quest : {&first, &second}) {
        // Both get a group of their own, and the other conditions are taken off, so that only the
        // group and the ticker can hold them back.
        quest->groupId_ = 999;
        quest->termsDevelop_ = quest->appearWait_ = 0;
        quest->termsCulture_.assign(4, -1);
        quest->termsScript_ = quest->findScript_ = nullptr;
    }
    // With equal sort_ values it would not be settled which of the two comes first.
    ASSERT_LT(first.sort_, second.sort_);
    App().On(SaveData::FLAG_QUEST);
    const auto update = [](int32_t ticks) {
        for (int32_t i = 0; i < ticks; ++i) App().UpdateQuest();
    };

    App().Announce("…");
    // A hundred updates bring nothing while the announcement waits, though 20 are enough once it
    // is gone.
    update(100);
    EXPECT_EQ(first.state_, QuestData::STATE_UNFINDED);
    PopupMessage::ClearMessages();
    update(20);
    EXPECT_EQ(first.state_, QuestData::STATE_FINDED);
    // The second has not even begun to wait while the first is open. Only its completion sets the
    // 40.
    EXPECT_EQ(second.delayAppear_, 0);
    first.state_ = QuestData::STATE_COMPLETED;
    update(1);
    EXPECT_EQ(second.delayAppear_, 40);
}

TEST_F(QuietTown, TwoContestsAreNotAnnouncedAtOnce) {
    const auto contests =
        CompetitionData::Select([](const CompetitionData& c) { return c.state_ == CompetitionData::STATE_UNFINDED; });
    // Both are due at the same moment. The first to be announced makes the other wait, and by the
    // end of the loop that wait has all but run out.
    contests.at(0)->delayFindTime_ = contests.at(1)->delayFindTime_ = 0;
    for (int32_t i = 0; i < CompetitionData::DELAYFINDTIME; ++i) App().UpdateCompetition();
    EXPECT_EQ(contests[0]->state_, CompetitionData::STATE_FINDED);
    EXPECT_EQ(contests[1]->state_, CompetitionData::STATE_UNFINDED);
    EXPECT_LE(contests[1]->delayFindTime_, 1);
}

// --- The town's standing ----------------------------------------------------------------------------------------

TEST_F(QuietTown, ALeapInDevelopmentPaysEveryBonusOnTheWayOnce) {
    const int64_t money = S::Money;
    // At 75 points the bonuses up to 70 are due together. The second call finds them already paid
    // and must add nothing.
    App().town_->developPoints_ = 75;
    App().DoTownDevelopBonus();
    App().DoTownDevelopBonus();
    // Prizes wait in townDevelopPrize_ and are handed out as the game runs, so the list has to be
    // empty afterwards.
    Ticks(300);
    EXPECT_EQ(S::TowndevelopBonus, 70);
    EXPECT_EQ(App().recordReports_[0][AppData::REPORTTYPE_IN][AppData::REPORT_ETC], 1500 + 2500 + 3500);
    EXPECT_GT(S::Money, money);
    EXPECT_EQ(ItemData::Get(ItemData::ID_SPORTSDRINK).GetStock(), 2);
    EXPECT_THAT(App().townDevelopPrize_, IsEmpty());
}

TEST_F(QuietTown, AnExamCountsCopiesAndFurtherKindsLessAndStopsAt500) {
    // No other model may add to the exam, or the lists below would hold more than these two.
    for (ChipModel* const model : ChipModel::data()) model->culture_.assign(4, 0);
    const auto build_two = [](int32_t id) {
        ChipModel& model = ChipModel::Get(id);
        model.culture_[Town::Food] = 2;
        for (int32_t i = 0; i < 2; ++i) BuildNear(id);
        return &model;
    };
    const auto set_land_value = [](ChipModel* model, int32_t value) {
        // The bonus is shifted by the difference, so that GetLandValue comes out at the wanted
        // value whatever the surroundings give.
        for (Building* const b : Map().BuildingsOf(model->id_)) b->landValueBonus_ += value - b->GetLandValue();
    };
    ChipModel* const fish = build_two(ChipModel::ID_FISH_STORE);
    ChipModel* const tea = build_two(ChipModel::ID_CHAYA);
    set_land_value(fish, 400);
    set_land_value(tea, 400);
    Town::ExamResult result = App().town_->GetExamPoints();
    // Both kinds have the same value and two buildings, yet the second brings 102, which is 85
    // percent of 120.
    EXPECT_EQ(result.examList[Town::Food], (std::vector<Town::ModelPoints>{{fish->id_, 120}, {tea->id_, 102}}));
    EXPECT_EQ(result.totalPoints, 222);

    set_land_value(tea, 4000);
    result = App().town_->GetExamPoints();
    // The dearer kind now leads and reaches the limit of 500 alone, so the other is no longer
    // listed.
    EXPECT_EQ(result.examList[Town::Food], (std::vector<Town::ModelPoints>{{tea->id_, 500}}));
}

TEST_F(QuietTown, EachLevelOfTheTownHallAsksMore) {
    Building& hall = BuildNear(ChipModel::ID_TOWN_HALL);
    // Level, cost and development. At level 9 there is nothing further to ask, which both methods
    // tell with -1.
    const std::array<int32_t, 3> cases[] = {{1, 6000, 30}, {3, 12000, 150}, {8, 31000, 625}, {9, -1, -1}};
    for (const auto& [level, cost, develop] : cases) {
        hall.level_ = level;
        EXPECT_EQ(App().town_->GetTownHallLevelUpCost(), cost);
        EXPECT_EQ(App().town_->GetTownHallLevelUpDevelop(), develop);
    }
}

TEST_F(QuietTown, ANewGradeRebuildsTheGatesWhereTheyStand) {
    // Copied beforehand, since the gate it is read from is replaced.
    const library::Location site = Map().GetGates().at(0)->RightBottom();
    App().SetTownGrade(2);
    ASSERT_EQ(Map().GetGates().size(), 1U);
    EXPECT_EQ(Map().GetGates()[0]->ModelId(), ChipModel::ID_GATE3);
    EXPECT_EQ(Map().GetGates()[0]->RightBottom(), site);
    // New gates must also give a new entry point, without which no traveller could come.
    EXPECT_NE(Map().GetEntryPoint(), nullptr);

    BuildNear(ChipModel::ID_TOWN_HALL);
    Frames(2);
    EXPECT_EQ(S::TownGrade, 2) << "a town hall that is built anew leaves it as it is";
}

TEST_F(QuietTown, TheScoreAddsBothPagesAndCountsOnlyContestsThatWereWon) {
    S::Money = 100000;
    CompetitionData& won_twice = CompetitionData::Get(0);
    won_twice.level_ = 2;
    won_twice.highRank_ = 1;
    // A second place is not a win, so the text below counts only the two of the other contest.
    CompetitionData::Get(1).highRank_ = 2;
    Clearpoint score;
    score.Init();
    const auto& points = score.edPoints_;
    EXPECT_EQ(points[Clearpoint::POINT_MONEY], 3000);
    EXPECT_EQ(score.edItems_[Clearpoint::POINT_COMPETITION][1], "2回");
    int64_t sum = 0;
    for (int32_t row = 0; row < Clearpoint::POINT_TOTAL2; ++row) {
        // The first total is compared and not added, so the second is the sum of the rows of both
        // pages without counting the first page twice.
        if (row == Clearpoint::POINT_TOTAL1) EXPECT_EQ(points[Clearpoint::POINT_TOTAL1], sum);
        else sum += library::At(points, row);
    }
    EXPECT_EQ(points[Clearpoint::POINT_TOTAL2], sum);
}

// --- The town hall and the shop ---------------------------------------------------------------------------------

TEST_F(QuietTown, TheTownHallMakesWhatIsOrderedUnlessItLiesInRuins) {
    Building& hall = BuildNear(ChipModel::ID_TOWN_HALL);
    CloseScreens();
    ItemProductData& product =
        *ItemProductData::Select([](const ItemProductData& p) {
             return p.relativeItem_ && !p.relativeModel_ && p.relativeItem_->Check(ItemData::FLAG_USE_RESIDENTS);
         }).at(0);
    const int64_t stock = product.relativeItem_->GetStock();
    App().StartItemProduct(product);
    App().StartItemProduct(product);
    // The second order is given a time of its own, 660, while the first is still in the list.
    EXPECT_EQ(App().productItems_[1].timeMax_, 660);
    const auto work = [](int32_t ticks) {
        for (int32_t i = 0; i < ticks; ++i) App().UpdateTownHall();
    };

    // A thousand ticks would finish the first order, but a hall without life does no work and they
    // must not count.
    hall.life_ = 0;
    work(1000);
    hall.life_ = 1;
    // Once the hall has life again, 623 ticks are not enough and the 624th delivers. After 36 more
    // the second order is still open.
    work(623);
    EXPECT_EQ(product.relativeItem_->GetStock(), stock);
    work(1);
    EXPECT_EQ(product.relativeItem_->GetStock(), stock + 1);
    work(36);
    EXPECT_EQ(App().GetProductItemNum(), 1);
}

TEST_F(QuietTown, ADeliveryBringsAFewUnitsOfWhatIsSoldOutAndAmuletsComeBackInTheEnd) {
    App().On(SaveData::FLAG_SHOP);
    S::ArrivalMax = 1;
    const auto goods = ItemData::Select([](const ItemData& item) {
        return item.saleAutoArrival_ && item.arrivalCategory_ == 0 && !item.saleInfinity_ &&
               item.id_ < ItemData::ID_AMULET_FIRE;
    });
    // Empties the shop, so that the units counted below come from the deliveries alone.
    for (ItemData* const item : ItemData::data()) item->sales_ = false, item->saleNum_ = item->outOfStock_ = 0;
    ItemData& amulet = ItemData::Get(ItemData::ID_AMULET_FIRE);
    amulet.sales_ = true;
    amulet.arrivalCategory_ = -1;
    amulet.saleNum_ = 0;
    for (int32_t month = 1; month <= 8; ++month) {
        // Sold out again before each delivery, so each month is counted from 0.
        for (ItemData* const item : goods) item->sales_ = true, item->saleNum_ = 0;
        App().UpdateShopArrival();
        int32_t units = 0;
        for (const ItemData* const item : goods) units += item->saleNum_;
        EXPECT_THAT(units, testing::AllOf(testing::Ge(3), testing::Le(5)));
        // The first delivery must not bring the amulet yet, and after the eighth there must be
        // exactly one.
        EXPECT_TRUE(month > 1 || amulet.saleNum_ == 0);
    }
    EXPECT_EQ(amulet.saleNum_, 1);
    EXPECT_GT(S::ShopArrival, 0);
}

TEST_F(QuietTown, NoDeliveryBringsWhatHasNoPrice) {
    // A single delivery brings only part of the goods, so a year of them is looked at.
    for (int32_t month = 0; month < 12; ++month) App().UpdateShopArrival();
    for (const ItemData* const item : ItemData::data()) {
        EXPECT_TRUE(item->saleNum_ < 1 || item->GetPrice() > 0) << item->name_;
    }
}

TEST_F(QuietTown, TheShopSellsAmuletsOnceTwoRaidsAreWon) {
    const std::array amulets = {ItemData::ID_AMULET_FIRE, ItemData::ID_AMULET_PARALYZE, ItemData::ID_AMULET_HEAL};
    App().On(SaveData::FLAG_SHOP);
    for (int32_t month = 0; month < 12; ++month) App().UpdateShopArrival();
    // Twelve deliveries without the event bring none, so the amulets found below come from the
    // event.
    for (const int32_t id : amulets) EXPECT_EQ(ItemData::Get(id).saleNum_, 0);

    App().ExecEvent(EventData::ID_SHIKIGAMI_UP);
    CloseScreens();
    for (const int32_t id : amulets) {
        ItemData& amulet = ItemData::Get(id);
        EXPECT_EQ(amulet.saleNum_, 1);
        amulet.acquired_ = true;
        amulet.saleNum_ = 0;  // the player has bought it
    }
    for (int32_t month = 0; month < 8; ++month) App().UpdateShopArrival();
    // All three have been bought, but eight deliveries bring back only one of them.
    EXPECT_EQ(std::ranges::count_if(amulets, [](int32_t id) { return ItemData::Get(id).saleNum_ > 0; }), 1);
}

// --- Saves ------------------------------------------------------------------------------------------------------

TEST_F(QuietTown, TheListsSurviveASaveAndDoNotReachTheNextPlay) {
    App().AddMoney(12, AppData::REPORT_PRIZE);
    App().townDevelopPrize_ = {{ItemData::ID_SPORTSDRINK, 2}};
    App().productItems_ = {{.itemId_ = 0, .time_ = 5, .timeMax_ = 600}};
    // One reserver without a list of characters and one with the list {7}. The save has to keep
    // having no list apart from having one.
    App().reservers_ = {Reserver(), Reserver(7)};
    App().town_->greatestSectionScore_ = {1, 2, 3, 4};
    App().challengeBattle_ = std::make_shared<ChallengeBattle>();
    App().challengeBattle_->Init(12);
    // A copy of the battle itself, since the pointer in App is replaced when the play is loaded.
    const ChallengeBattle offered = *App().challengeBattle_;

    SaveAndLoad();
    EXPECT_EQ(App().recordReports_[AppData::REPORTTERM_YEAR][AppData::REPORTTYPE_IN][AppData::REPORT_PRIZE], 12);
    EXPECT_EQ(App().townDevelopPrize_.at(0).count, 2);
    EXPECT_EQ(App().productItems_.at(0).timeMax_, 600);
    EXPECT_EQ(App().reservers_.at(0).charas_, std::nullopt);
    EXPECT_EQ(App().reservers_.at(1).charas_, std::vector{7});
    EXPECT_EQ(App().town_->greatestSectionScore_[Town::Culture], 4);
    EXPECT_EQ(App().challengeBattle_->monsters_, offered.monsters_);
    EXPECT_EQ(App().challengeBattle_->prizeList_, offered.prizeList_);

    NewGame();
    EXPECT_TRUE(App().townDevelopPrize_.empty() && App().productItems_.empty() && App().reservers_.empty());
    // Lists left over from the play before would otherwise turn up in the new one.
    EXPECT_EQ(App().challengeBattle_, nullptr);
}

TEST_F(QuietTown, WhatASaveQueuesOfRowsThatAreNotThereIsLeftOut) {
    constexpr int32_t NO_ROW = 9999;
    BuildNear(ChipModel::ID_TOWN_HALL);
    // The second order names an item that exists, which shows that only the unknown entry is
    // dropped and not the whole list.
    App().productItems_ = {{.itemId_ = NO_ROW, .timeMax_ = 600}, {.itemId_ = 0, .timeMax_ = 600}};
    // One task has an unknown character and the other an unknown job; either is enough to leave it
    // out.
    App().jobMasterTask_ = {{.charaId = NO_ROW}, {.jobId = NO_ROW}};
    App().townDevelopPrize_ = {{NO_ROW, 1}};
    SaveAndLoad();
    // Lets the game run over the loaded lists, so that an id left in them would be looked up here.
    Frames(2);
    EXPECT_EQ(App().productItems_.size(), 1U);
    EXPECT_TRUE(App().jobMasterTask_.empty() && App().townDevelopPrize_.empty());
}

TEST_F(QuietTown, ADamagedBlockCostsNoMemoryAndOnlyTheListsRefuseIt) {
    const auto read = [](int32_t slot) {
        // Any integer read from these bytes is 0x7F7F7F7F, about 2.1 billion. Space set aside for
        // that many entries would run to gigabytes, so the end of the stream has to be met first.
        library::ByteArrayInputStream stream(library::Bytes(12, 0x7F));
        App().ReadBlock(slot, stream);
    };
    EXPECT_THROW(read(SaveData::SAVEB_PRODUCT_TASK), library::EOFException);
    EXPECT_THROW(read(SaveData::SAVEB_RESERVERS), library::EOFException);
    // These two blocks are read without an error: there is no battle afterwards, and the accounts
    // hold 0.
    read(SaveData::SAVEB_CHALLENGE_BATTLE);
    EXPECT_EQ(App().challengeBattle_, nullptr);
    read(SaveData::SAVEB_RECORD);
    EXPECT_EQ(App().recordReports_[0][0][1], 0);
}

}  // namespace
}  // namespace game
