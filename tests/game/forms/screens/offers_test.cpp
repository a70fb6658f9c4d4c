// Whatever is offered can be done, or says at once why not.
#include "framework/world/world_component.h"
#include "game/data/category_data.h"
#include "game/data/specialty_town_data.h"
#include "game/forms/screens/build/facilities.h"
#include "game/shared/popup_message.h"
#include "game/shared/touch_guide.h"
#include "game/state/settlers.h"
#include "game/state/tickets.h"
#include "game/state/town.h"
#include "tests/game/forms/screens/grown_town.h"
#include "tests/support/sites.h"

namespace game {
namespace {

using Offers = ScreenTest;

TEST_F(Offers, WhatResearchHasFoundIsInTheMenuBeforeItsNotice) {
    const std::vector<ItemData*> plans = ItemData::Select([](const ItemData& item) {
        const ChipModel* const model = item.GetModel();
        return item.category_ == CategoryData::ID_RESEARCH && model && model->buildCategory_ != -1 &&
               !model->Check(ChipModel::FLAG_UNIQUE);
    });
    ASSERT_FALSE(plans.empty());
    ItemData& plan = *plans.front();
    ChipModel& model = *plan.GetModel();
    model.state_ = ChipModel::STATE_UNFINDED;
    for (ItemData* const item : ItemData::researchItems_) item->researchProgress_ = 0;
    plan.state_ = ItemData::STATE_RESEARCH;
    plan.researchProgress_ = plan.GetResearchTime() - 1;
    ASSERT_TRUE(TickUntil([&] { return plan.state_ == ItemData::STATE_COMPLETE; }, 200));
    ASSERT_TRUE(IsPlayOnTop());
    EXPECT_TRUE(model.IsBuildPossible());
    EXPECT_TRUE(TickUntil([] { return !IsPlayOnTop(); }, 100)) << "and then its notice comes";
    EXPECT_EQ(TopName(), "TYPE_NEW_BUILD");

    CloseScreens();
    model.builded_ = true;
    App().ExecuteScript(plan.execsScript_);
    EXPECT_TRUE(IsPlayOnTop()) << "who has built one knows it";
}

TEST_F(Offers, TheBuildingsLeadToOneButForTheirProfits) {
    Building& shop = AShop();
    for (int32_t page = 0; page < 3; ++page) {
        Open(screens::MakeFacilityList(shop.Model()));
        for (int32_t i = 0; i < page; ++i) Press(Keys::Right);
        Decide();
        Frames(5);
        EXPECT_EQ(IsPlayOnTop(), page < 2) << page;
        EXPECT_FALSE(Shows("その施設は工事中のため変更できません"));
        if (page < 2) Play().ChangeBack();
    }
    for (Building* const building : Map().BuildingsOf(shop.Model()->id_)) StartRenovation(*building);
    Decide();
    Frames(5);
    EXPECT_TRUE(Shows("その施設は工事中のため変更できません"));
}

TEST_F(Offers, WhoWillComeThroughARequestNeedsAPlotAndThePlayerHearsOfIt) {
    const auto hears = [] {
        PopupMessage::Remove("settlers");
        settlers::AskForPlot();
        return PopupMessage::Get("settlers") != nullptr;
    };
    while (!Map().BuildingsOf(ChipModel::ID_IMMIGRANT).empty())
        Map().Destruct(*Map().BuildingsOf(ChipModel::ID_IMMIGRANT)[0]->Mapchip(), false);
    S::ImmigrantStop = 1;
    EXPECT_FALSE(hears());
    QuestData& quest = *QuestData::Select([](const QuestData& row) { return row.BringsResident(); }).front();
    quest.Start();
    EXPECT_TRUE(hears());
    EXPECT_EQ(settlers::GetPlotWarning(), "");
    BuildNear(ChipModel::ID_IMMIGRANT);
    EXPECT_FALSE(hears());
}

// --- Lists ------------------------------------------------------------------------------------------------------

TEST_F(Offers, ResidentsShowTheFiguresByWhichTheyAreSorted) {
    const char* const HEADINGS[] = {"体力", "知力", "器用", "感性", "俸祿"};
    Open(screens::MakeResidentsList());
    for (int32_t key = 0; key < std::ssize(HEADINGS); ++key) {
        Press(Soft::SORT);
        for (int32_t i = 0; i <= key; ++i) Press(Keys::Down);
        Decide();
        Back();
        Frames(5);
        Shot("sorted_" + std::to_string(key));
        EXPECT_TRUE(Shows(HEADINGS[key])) << HEADINGS[key];
    }
}

TEST_F(Offers, TheRitesStandInTheOrderOfTheYear) {
    Open(screens::MakeGyojiDictionary());
    int32_t month = 1;
    const auto count =
        GyojiData::Select([](const GyojiData& rite) { return !rite.Check(GyojiData::FLAG_REMOVE); }).size();
    for (std::size_t i = 0; i < count; ++i) {
        while (month < 12 && !Shows(Macro::LT("<0>月", month))) ++month;
        EXPECT_TRUE(Shows(Macro::LT("<0>月", month))) << "rite " << i;
        Press(Keys::Right);
    }
}

TEST_F(Offers, NewsOfAnOfferGoesWhenThePlayerHasTakenIt) {
    const auto expect_taken_back = [](const std::string& key, const std::function<void()>& take) {
        EXPECT_TRUE(PopupMessage::Get(key)) << key;
        take();
        EXPECT_FALSE(PopupMessage::Get(key)) << key;
    };
    Building& shop = AShop();
    shop.level_ = 1;
    shop.exp_ = 0;
    while (!shop.CanUpgrade()) shop.AddExp();
    expect_taken_back(shop.GetUpgradeKey(), [&] { StartRenovation(shop); });

    ItemData& plans = *ItemData::researchItems_.front();
    plans.state_ = ItemData::STATE_UNFINDED;
    plans.ChangeState(ItemData::STATE_FINDED);
    expect_taken_back(plans.GetOfferKey(), [&] { plans.StartResearch(); });

    QuestData& request = ARequest(QuestData::Types::Invest);
    request.Appear(/*notice=*/true);
    expect_taken_back(request.GetOfferKey(), [&] { request.Start(); });
}

TEST_F(Offers, WhatThePlayerHasSeenIsNotNew) {
    const auto count_new = [] {
        return QuestData::Select([](const QuestData& quest) { return quest.IsOpen() && quest.new_; }).size();
    };
    for (QuestData* const quest : QuestData::data()) quest->new_ = quest->IsOpen();
    const std::size_t all = count_new();
    Open(screens::MakeQuestList());
    Frames(10);
    Decide();
    Frames(5);
    ASSERT_TRUE(IsOn(TYPE_QUEST));
    Press(Keys::Right);
    Back();
    Frames(5);
    ASSERT_TRUE(IsOn(TYPE_QUEST_LIST));
    EXPECT_EQ(count_new(), all - 2) << "the two that were read, in the list that is still open";
    CloseScreens();
}

TEST_F(Offers, OnlyTheFirstPageOfAModelClosesWhenItIsDecided) {
    Open(screens::MakeModelInfo(*AShop().Model()));
    Press(Keys::Right);
    Decide();
    ASSERT_TRUE(IsOn(TYPE_BUILD_INFO));
    Press(Keys::Right);
    Decide();
    EXPECT_FALSE(IsOn(TYPE_BUILD_INFO));
}

}  // namespace
}  // namespace game
