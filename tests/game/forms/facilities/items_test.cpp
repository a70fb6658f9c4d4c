/*
 * Covers the buying, using and researching of items, the town hall's products and its upgrade,
 * each worked by keys or taps on the real screens. The item rows are shared by the shop and the
 * item lists, so SellOnly and HoldOnly first empty all the others; a single Select on a newly
 * opened list then hits the wanted item. Results are read from stock, money and points, taken once
 * before and once after the action. What needs game time is awaited with TickUntil, which has a
 * limit.
 */
#include "game/data/category_data.h"
#include "game/data/character.h"
#include "game/data/item_product_data.h"
#include "game/data/monster_data.h"
#include "game/state/town.h"
#include "tests/game/forms/facilities/facility_test.h"

namespace game {
namespace {

class ItemScreens : public FacilityTest {
protected:
    static ItemData& Rice() { return ItemData::Get(10); }

    // Leaves one item on sale, so that it is the shop's first entry. The endless supply is
    // switched off, or the number of pieces would not bound what can be bought.
    static void SellOnly(ItemData& item, int32_t pieces) {
        for (ItemData* const other : ItemData::data()) other->saleNum_ = 0;
        item.saleNum_ = pieces;
        item.saleInfinity_ = false;
    }

    // Each call undoes the one before: after holding A and then B, only B is in stock. The row is
    // returned so that a test can follow its stock.
    static ItemData& HoldOnly(int32_t id, int32_t pieces) {
        for (ItemData* const other : ItemData::data()) other->stock_ = 0;
        ItemData::Get(id).stock_ = pieces;
        return ItemData::Get(id);
    }
    // Gives the hall that stands, or puts one up, so calling it again does not add a second.
    static Building& Hall() { return App().GetTownHall() ? *App().GetTownHall() : Put(ChipModel::ID_TOWN_HALL); }
};

TEST_F(ItemScreens, TheShopSellsWhatItHasAndNoMore) {
    SellOnly(Rice(), 1);
    Rice().saleNew_ = true;
    const int64_t price = Rice().GetPrice(), held = Rice().GetStock();
    const auto shop = screens::MakeShop();
    Visit(shop);
    CloseScreens();
    EXPECT_TRUE(Rice().saleNew_) << "until it is bought";
    Visit(shop);
    // Two purchases are tried with one piece on sale. The second must change nothing: the stock
    // grows by 1, not 2, and the price is paid once.
    for (int32_t i = 0; i < 2; ++i) {
        Press(Keys::Select);
        ReadOn(*shop);
    }
    EXPECT_FALSE(Rice().saleNew_);
    EXPECT_EQ(Rice().GetStock(), held + 1);
    EXPECT_EQ(S::Money.Value(), FORTUNE - price);
}

// However quick the taps are.
TEST_F(ItemScreens, AListWithMarkersActsAtTheSecondTap) {
    Building& shop = Put(ChipModel::ID_CHAYA);
    Character& resident = *App().GetResidentsList().front();
    // Enough for the whole loop: the shop adds one and the four other lists use one each, so the
    // stock goes 8, 9, 8, 7, 6, 5.
    HoldOnly(Rice().id_, 8);
    SellOnly(Rice(), 8);
    // Each list comes with the change in stock that its second tap makes. The first tap must make
    // none, as it only marks the entry.
    const std::pair<screens::ScreenPtr, int32_t> lists[] = {{screens::MakeShop(), 1},
                                                            {screens::MakeUseItemSelect(shop), -1},
                                                            {screens::MakeUseItemSelect(resident), -1},
                                                            {screens::MakeUseItemBuildSelect(Rice()), -1},
                                                            {screens::MakeUseItemCharaSelect(Rice()), -1}};
    for (const auto& [list, change] : lists) {
        SCOPED_TRACE(list->type_.Name());
        Visit(list);
        const int64_t held = Rice().GetStock();
        TapArea(GameView::ID_SLIST, GameView::VALUE_SELECT);
        EXPECT_EQ(Rice().GetStock(), held);
        TapArea(GameView::ID_SLIST, GameView::VALUE_SELECT);
        EXPECT_EQ(Rice().GetStock(), held + change);
        CloseScreens();
    }
}

TEST_F(ItemScreens, TheShopGivesNoCredit) {
    SellOnly(Rice(), 1);
    // One short of the price, the nearest sum that must still be refused.
    S::Money = Rice().GetPrice() - 1;
    Visit(screens::MakeShop());
    Press(Keys::Select);
    EXPECT_EQ(Rice().saleNum_, 1);
}

TEST_F(ItemScreens, EveryKitThatIsBoughtCanBeBuilt) {
    for (ItemData* const kit :
         ItemData::Select([](const ItemData& item) { return item.category_ == CategoryData::ID_BUILD; })) {
        SCOPED_TRACE(kit->name_);
        // Relies on each kit naming the model that it unlocks; Deref stands for that.
        const ChipModel& model = library::Deref(kit->relativeModel_);
        const bool is_counted = model.Check(ChipModel::FLAG_UNIQUE);
        // Kits of unique models are counted, so two are bought and the stock must rise by 2. For
        // the others one purchase makes building possible while the stock number stays as it was.
        const int32_t pieces = is_counted ? 2 : 1, held = model.GetStockNum();
        SellOnly(*kit, pieces);
        const auto shop = screens::MakeShop();
        Visit(shop);
        for (int32_t i = 0; i < pieces; ++i) {
            Press(Keys::Select);
            ReadOn(*shop);
        }
        CloseScreens();
        EXPECT_TRUE(model.IsBuildPossible());
        EXPECT_EQ(model.GetStockNum(), is_counted ? held + pieces : held);
    }
}

TEST_F(ItemScreens, TheItemListIsInTheItemsOrder) {
    ItemData& tablet = HoldOnly(ItemData::ID_LAND_TICKET, 1);
    Rice().stock_ = 1;
    // After the swap rice comes before the tablet, so Select opens the choice of a building to use
    // it on. The tablet would have led to the map instead.
    std::swap(tablet.sort_, Rice().sort_);
    Visit(screens::MakeItemList());
    Press(Keys::Select);
    EXPECT_EQ(TopName(), "TYPE_USEITEM_BUILD_SELECT");
}

TEST_F(ItemScreens, AnIntroductionBringsOneStrangerAtATime) {
    Hall();
    const ItemData& letter = HoldOnly(ItemData::ID_LETTER, 2);
    Visit(screens::MakeItemList());
    Press(Keys::Select);
    Agree();
    Frames(60);
    Shot("introduction");
    CloseScreens();
    // The value -1 means that nobody is being invited.
    ASSERT_NE(S::UsingLetter.Value(), -1);
    // Kept now, because UsingLetter returns to -1 once the arrival is over and no longer tells who
    // was invited.
    const Character& addressee = Character::Get(S::UsingLetter);

    Visit(screens::MakeItemList());
    Press(Keys::Select);
    CloseScreens();
    // One of the two letters went with the first invitation. The second attempt, made while that
    // one is still open, must not take the other.
    EXPECT_EQ(letter.GetStock(), 1);

    Put(ChipModel::ID_IMMIGRANT);
    EXPECT_TRUE(TickUntil([&] { return addressee.state_ == Character::STATE_IMMIGRATED; }, 3000));
    EXPECT_TRUE(TickUntil([] { return S::UsingLetter == -1; }, 500));
}

TEST_F(ItemScreens, WhatCanBringNobodyAnyMoreIsNotUsedUp) {
    // Opens and finds everyone whom the two tickets could still bring, so that neither has anybody
    // left.
    for (MonsterData* const shikigami : MonsterData::SelectCallable()) shikigami->ChangeState(MonsterData::STATE_OPEN);
    for (Character* const chara : Character::SelectInvitable()) chara->ChangeState(Character::STATE_FINDED);
    for (const int32_t id : {ItemData::ID_SHIKIFUDA, ItemData::ID_LETTER}) {
        const ItemData& ticket = HoldOnly(id, 5);
        const auto list = screens::MakeItemList();
        Visit(list);
        // The ticket must still be listed; with an empty list Select would do nothing and the
        // stock would stay at 5 for the wrong reason.
        EXPECT_TRUE(GameView::GetInstance().GetComponent(GameView::ID_DLGSEL, GameView::VALUE_SELECT));
        Press(Keys::Select);
        Frames(5);
        EXPECT_EQ(Top(), list.get());
        EXPECT_EQ(ticket.GetStock(), 5);
        CloseScreens();
    }
}

TEST_F(ItemScreens, ALandTabletIsTakenWhenItsLandIsChosen) {
    const ItemData& tablet = HoldOnly(ItemData::ID_LAND_TICKET, 1);
    Visit(screens::MakeItemList());
    Press(Keys::Select);
    Frames(20);  // the view glides to such land
    ASSERT_TRUE(IsPlayOnTop());
    ASSERT_EQ(Play().state_, GameForm::STATE_DEVELOP);
    Shot("land_tablet");
    // Choosing land costs nothing yet. The tablet goes only with the yes given below.
    EXPECT_EQ(tablet.GetStock(), 1);

    // Read before the choice is confirmed, while the cursor is still on the cell that the answer
    // will apply to.
    const library::Location cell = Play().GetCursorLocation();
    Press(Keys::Select);
    Agree();
    EXPECT_EQ(tablet.GetStock(), 0);
    EXPECT_TRUE(library::Deref(Map().GetArea(cell.Xi, cell.Yi)).developNow_);
}

TEST_F(ItemScreens, EveryProductIsPaidOnceAndDelivered) {
    Hall();
    // Given once for the whole loop, so the points have to last for one piece of each product.
    App().AddPoint(900);
    for (ItemProductData* const product : ItemProductData::data()) {
        SCOPED_TRACE(product->GetName());
        // A product delivers either an item or a building's kit. Without an item it must have a
        // model, which is used unchecked.
        const auto count = [&]() -> int64_t {
            return product->relativeItem_ ? product->relativeItem_->GetStock() : product->relativeModel_->GetStockNum();
        };
        product->ChangeState(ItemProductData::STATE_FINDED);
        product->saleNum_ = 1;
        CloseScreens();
        // What should be left after one payment: 900 points and a cost of 100 give 800. It is
        // worked out before the order, since paying changes the points.
        const int64_t left = App().GetPoint() - product->GetProductCost(), held = count();
        Visit(screens::MakeTownHallProduct());
        Press(Keys::Select);
        Agree();
        // A second Select after the order: the points checked next must still show a single
        // payment.
        Press(Keys::Select);
        Shot("product");
        EXPECT_EQ(App().GetPoint(), left);
        CloseScreens();
        // Saved and loaded between payment and delivery, so an order under way has to survive in
        // the save.
        SaveAndLoad();
        EXPECT_TRUE(TickUntil([] { return App().GetProductItemNum() == 0; }, 1000));
        CloseScreens();
        EXPECT_EQ(count(), held + 1);
    }
}

TEST_F(ItemScreens, AnItemIsUsedOnceOnABuilding) {
    Building& shop = Put(ChipModel::ID_CHAYA);
    Rice().AddStock(2);
    CloseScreens();
    // Read after the two pieces were added, so the check below sees only the use.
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
    // Adds the exact price to whatever is there already; the check is therefore on the difference.
    App().AddPoint(plans.researchPoint_);
    CloseScreens();
    const int64_t points = App().GetPoint();
    Visit(screens::MakeLaboratory());
    Press(Keys::Select);
    Agree();
    EXPECT_EQ(plans.state_, ItemData::STATE_RESEARCH);
    EXPECT_EQ(App().GetPoint(), points - plans.researchPoint_);
    // The end of the research shows in the model, which can be built from then on.
    EXPECT_TRUE(TickUntil([&] { return plans.GetModel()->IsBuildPossible(); }, 5000));
}

TEST_F(ItemScreens, TheHallGrowsOnlyWithTheTown) {
    const Building& hall = Hall();
    Town& town = *App().town_;
    Visit(screens::MakeTownHallUpgrade());
    // The page is already open when the points are changed, so it has to look at them when Select
    // is pressed. For a threshold of 50, 49 is refused here and 50 is accepted below.
    town.developPoints_ = town.GetTownHallLevelUpDevelop() - 1;
    Press(Keys::Select);
    EXPECT_EQ(TopName(), "TYPE_TOWN_HALL_UPGRADE");

    town.developPoints_ = town.GetTownHallLevelUpDevelop();
    Press(Keys::Select);
    Agree();
    EXPECT_TRUE(hall.IsUpgrading());
    EXPECT_TRUE(TickUntil([&] { return town.GetTownHallLevel() == 2; }, 5000));
}

TEST_F(ItemScreens, AHallThatIsNotThereIsNotUpgraded) {
    // Hall puts one up if need be, so after this there is none, whatever the new town began with.
    Map().Destruct(*Hall().Mapchip());
    Visit(screens::MakeTownHall());
    Press(Keys::Up);
    Press(Keys::Select);
    Frames(5);
    EXPECT_TRUE(Shows("政務殿がありません"));
    // The refusal must not have cost anything.
    EXPECT_EQ(S::Money.Value(), FORTUNE);
}

}  // namespace
}  // namespace game
