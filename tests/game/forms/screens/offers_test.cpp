// Whatever is offered can be done, or says at once why not.
#include "game/data/category_data.h"
#include "game/forms/screens/build/facilities.h"
#include "tests/game/forms/screens/grown_town.h"

namespace game {
namespace {

using Offers = ScreenTest;

TEST_F(Offers, WhatResearchHasFoundIsInTheMenuAfterItsNotice) {
    // Only plans whose model has a place in the build menu and is not unique can be followed from
    // research to that menu.
    const std::vector<ItemData*> plans = ItemData::Select([](const ItemData& item) {
        const ChipModel* const model = item.GetModel();
        return item.category_ == CategoryData::ID_RESEARCH && model && model->buildCategory_ != -1 &&
               !model->Check(ChipModel::FLAG_UNIQUE);
    });
    ASSERT_FALSE(plans.empty());
    ItemData& plan = *plans.front();
    ChipModel& model = *plan.GetModel();
    // The model is hidden again, so that only this research can bring it back.
    model.state_ = ChipModel::STATE_UNFINDED;
    // With the others at 0 and this plan one step short, no other research finishes during the
    // wait.
    for (ItemData* const item : ItemData::researchItems_) item->researchProgress_ = 0;
    plan.state_ = ItemData::STATE_RESEARCH;
    plan.researchProgress_ = plan.GetResearchTime() - 1;
    ASSERT_TRUE(TickUntil([&] { return plan.state_ == ItemData::STATE_COMPLETE; }, 200));
    ASSERT_TRUE(IsPlayOnTop());
    // The research is complete, but the model waits for its notice to be read.
    EXPECT_FALSE(model.IsBuildPossible());
    EXPECT_TRUE(TickUntil([] { return !IsPlayOnTop(); }, 100));
    EXPECT_EQ(TopName(), "TYPE_NEW_BUILD");
    CloseScreens();
    EXPECT_TRUE(model.IsBuildPossible());
}

TEST_F(Offers, TheBuildingsLeadToOneButForTheirProfits) {
    Building& shop = AShop();
    for (int32_t page = 0; page < 3; ++page) {
        Open(screens::MakeFacilityList(shop.Model()));
        for (int32_t i = 0; i < page; ++i) Press(Keys::Right);
        Decide();
        Frames(5);
        // On pages 0 and 1 a decision leads to the building in town; on page 2, the profits, the
        // list stays.
        EXPECT_EQ(IsPlayOnTop(), page < 2) << page;
        EXPECT_FALSE(Shows("その施設は工事中のため変更できません"));
        if (page < 2) Play().ChangeBack();
    }
    // The list is still open on its last page from the loop. With each building of this model
    // under renovation, the same press now has to give the reason for its refusal.
    for (Building* const building : Map().BuildingsOf(shop.Model()->id_)) StartRenovation(*building);
    Decide();
    Frames(5);
    EXPECT_TRUE(Shows("その施設は工事中のため変更できません"));
}

TEST_F(Offers, AListOfKindsCanLeadToTheProfitsOfTheirBuildings) {
    Open(screens::MakeProfitGroupList());
    Decide();
    Frames(5);
    EXPECT_TRUE(IsOn(TYPE_FACILITY_LIST));
    EXPECT_TRUE(Shows("年間利用"));
}

// --- Lists ------------------------------------------------------------------------------------------------------

TEST_F(Offers, OnlyTheFirstPageOfAModelClosesWhenItIsDecided) {
    Open(screens::MakeModelInfo(*AShop().Model()));
    // On the second page a decision leaves the screen open; another turn comes round to the first
    // page, where it closes.
    Press(Keys::Right);
    Decide();
    ASSERT_TRUE(IsOn(TYPE_BUILD_INFO));
    Press(Keys::Right);
    Decide();
    EXPECT_FALSE(IsOn(TYPE_BUILD_INFO));
}

}  // namespace
}  // namespace game
