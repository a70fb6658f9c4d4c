#include "game/data/item_product_data.h"
#include "game/state/town.h"
#include "tests/game/forms/facilities/facility_test.h"

namespace game {
namespace {

class ItemScreens : public FacilityTest {
protected:
    static ItemData& Rice() { return ItemData::Get(10); }

    static void SellOnly(ItemData& item, int32_t pieces) {
        for (ItemData* const other : ItemData::data()) other->saleNum_ = 0;
        item.saleNum_ = pieces;
        item.saleInfinity_ = false;
    }
};

TEST_F(ItemScreens, TheShopSellsWhatItHasAndNoMore) {
    SellOnly(Rice(), 1);
    const int64_t price = Rice().GetPrice(), held = Rice().GetStock();
    const auto shop = screens::MakeShop();
    Visit(shop);
    for (int32_t i = 0; i < 2; ++i) {
        Press(Keys::Select);
        ReadOn(*shop);
    }
    EXPECT_EQ(Rice().GetStock(), held + 1);
    EXPECT_EQ(S::Money.Value(), FORTUNE - price);
}

TEST_F(ItemScreens, TheShopGivesNoCredit) {
    SellOnly(Rice(), 1);
    S::Money = Rice().GetPrice() - 1;
    Visit(screens::MakeShop());
    Press(Keys::Select);
    EXPECT_EQ(Rice().saleNum_, 1);
}

TEST_F(ItemScreens, AnItemIsUsedOnceOnABuilding) {
    Building& shop = Put(ChipModel::ID_CHAYA);
    Rice().AddStock(2);
    CloseScreens();
    const int64_t held = Rice().GetStock();
    const auto list = screens::MakeUseItemSelect(shop);
    Visit(list);
    Press(Keys::Select);
    ReadOn(*list);
    EXPECT_EQ(Rice().GetStock(), held - 1);
    EXPECT_EQ(shop.Model()->GetItemUseNum(Rice()), 1);
}

TEST_F(ItemScreens, ResearchCostsItsPointsAndEndsWithTheBuilding) {
    ItemData& plans = *ItemData::researchItems_.front();
    plans.Find();
    App().AddPoint(plans.researchPoint_);
    CloseScreens();
    const int64_t points = App().GetPoint();
    Visit(screens::MakeLaboratory());
    Press(Keys::Select);
    Agree();
    EXPECT_EQ(plans.state_, ItemData::STATE_RESEARCH);
    EXPECT_EQ(App().GetPoint(), points - plans.researchPoint_);
    EXPECT_TRUE(TickUntil([&] { return plans.GetModel()->IsBuildPossible(); }, 5000));
}

TEST_F(ItemScreens, TheHallGrowsOnlyWithTheTown) {
    const Building& hall = App().GetTownHall() ? *App().GetTownHall() : Put(ChipModel::ID_TOWN_HALL);
    Town& town = *App().town_;
    Visit(screens::MakeTownHallUpgrade());
    town.developPoints_ = town.GetTownHallLevelUpDevelop() - 1;
    Press(Keys::Select);
    EXPECT_EQ(TopName(), "TYPE_TOWN_HALL_UPGRADE");

    town.developPoints_ = town.GetTownHallLevelUpDevelop();
    Press(Keys::Select);
    Agree();
    EXPECT_TRUE(hall.IsUpgrading());
    EXPECT_TRUE(TickUntil([&] { return town.GetTownHallLevel() == 2; }, 5000));
}

}  // namespace
}  // namespace game
