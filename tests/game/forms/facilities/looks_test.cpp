// Every page is drawn, in a town that has a bit of everything. With MIYAKO_SHOTS these are the pictures to look at.
#include "game/data/character.h"
#include "game/data/combination_data.h"
#include "game/data/item_product_data.h"
#include "game/data/specialty_town_data.h"
#include "game/save/save_data.h"
#include "game/state/screens.h"
#include "tests/game/forms/facilities/facility_test.h"

namespace game {
namespace {

// The checks here are few: that each screen opens and comes to the top. How it looks is left to
// whoever views the pictures.
class Looks : public FacilityTest {
protected:
    // A picture as it opens, and one after each key.
    void Look(const std::string& name, const screens::ScreenPtr& screen, std::initializer_list<Keys> keys = {}) {
        SCOPED_TRACE(name);
        // The screen of the call before is still open, as Look does not close its own.
        CloseScreens();
        Visit(screen);
        EXPECT_EQ(Top(), screen.get());
        int32_t number = 0;
        Shot(name + "0");
        for (const Keys key : keys) {
            Press(key);
            Frames(5);
            Shot(name + std::to_string(++number));
        }
    }

    // Works for any table whose rows have data(), state_ and STATE_FINDED. The state is written
    // directly and not through ChangeState.
    template <class Row>
    static void FindAll() {
        for (Row* const row : Row::data()) row->state_ = Row::STATE_FINDED;
    }

    static void HoldEverything() {
        for (ItemData* const item : ItemData::data()) {
            // Rows without the inventory flag are left alone.
            if (item->Check(ItemData::FLAG_INVENTORY)) item->AddStock(2);
        }
    }
};

TEST_F(Looks, Building) {
    // Taken before everything is found, for the short menu of a new play; the same menu is taken
    // again afterwards, filled. The order cannot be turned round, since nothing here takes the
    // finding back.
    Look("menu", screens::MakeBuildMenu(), {Keys::Left});
    FindAll<ChipModel>();
    FindAll<SpecialtyTownData>();
    Look("menu_all", screens::MakeBuildMenu(), {Keys::Left, Keys::Up});
    Look("menu_street", screens::MakeStreetBuildMenu(SpecialtyTownData::Get(0)));
    Look("streets", screens::MakeSpecialtyDictionary(), {Keys::Right});
    Look("neighbours", screens::MakeDictionary());
    Look("range", screens::MakeReplaceRange(Put(ChipModel::ID_CHAYA).Mapchip()->GetFootprint()));
}

TEST_F(Looks, Buildings) {
    Building& shop = Put(ChipModel::ID_CHAYA);
    Look("shop_info", screens::MakeBuildInfo(*shop.Mapchip()), {Keys::Down, Keys::Down, Keys::Right});
    // Raised between two pictures of the same shop, so that one shows it still learning and the
    // other ready to be renovated.
    shop.exp_ = shop.GetNextExp();
    Look("shop_ready", screens::MakeBuildInfo(*shop.Mapchip()));
    Look("house", screens::MakeBuildInfo(*Put(ChipModel::ID_HOUSE1).Mapchip()));
    Look("garden", screens::MakeBuildInfo(*Put(ChipModel::ID_TOHROH).Mapchip()));
    Look("model", screens::MakeModelInfo(ChipModel::Get(ChipModel::ID_OTERA)));
    Look("kinds", screens::MakeFacilityGroupList(), {Keys::Right});
    Look("list", screens::MakeFacilityList(nullptr), {Keys::Right, Keys::Right});
    Look("upgrades", screens::MakeUpgradeList());
    Look("upkeep", screens::MakeUpkeep());
    // This notice is not opened by Look, so the screens left open have to be closed and the
    // picture taken by hand, after the frames that its animation is given.
    CloseScreens();
    screens::ShowUpgradeFinish(shop);
    Frames(60);
    Shot("upgraded");
}

TEST_F(Looks, Items) {
    Building& shop = Put(ChipModel::ID_CHAYA);
    shop.exp_ = shop.GetNextExp();
    HoldEverything();
    // Three plans are found and the first of them is started, so the laboratory has one at work
    // and others waiting.
    for (int32_t i = 0; i < 3; ++i) library::At(ItemData::researchItems_, i)->Find();
    ItemData::researchItems_.front()->StartResearch();
    ItemData& item = ItemData::Get(ItemData::ID_SPORTSDRINK);
    Character& resident =
        *Character::Select([](const Character& c) { return c.Check(Character::FLAG_RESIDENTS); }).front();
    Look("merchant", screens::MakeShop());
    Look("research", screens::MakeLaboratory());
    Look("stock", screens::MakeStock(), {Keys::Right});
    Look("items", screens::MakeItemList(), {Keys::Right});
    Look("targets", screens::MakeUseItemBuildSelect(item), {Keys::Right});
    Look("for_shop", screens::MakeUseItemSelect(shop));
    for (const auto& [name, effect] : {std::pair("used", screens::MakeUseItemEffect(item, *shop.Model(), &shop)),
                                       std::pair("given", screens::MakeUseItemEffect(item, resident))}) {
        Look(name, effect);
        // Look has taken the picture ending in 0 at the start of the effect. No keys were given,
        // so the number 1 is free for one taken 100 frames later.
        Frames(100);
        Shot(name + std::string("1"));
    }
}

TEST_F(Looks, Hall) {
    // The later lines use the hall without a check, so there has to be one.
    if (!App().GetTownHall()) Put(ChipModel::ID_TOWN_HALL);
    Look("hall", screens::MakeTownHall(), {Keys::Up});
    Look("capital", screens::MakeHotelInfo(), {Keys::Right});
    App().On(SaveData::FLAG_ITEM_PRODUCT);
    Look("hall_upgrade", screens::MakeTownHallUpgrade());
    for (ItemProductData* const product : ItemProductData::data()) {
        product->state_ = ItemProductData::STATE_FINDED;
        // Gives the products different numbers of pieces: an id of 1 has 0 left and an id of 4 has
        // 3.
        product->saleNum_ = product->id_ - 1;
    }
    Look("products", screens::MakeTownHallProduct());
    // Puts the hall to work directly, without the upgrade page and its conditions, so that its
    // page can be seen while it is busy.
    App().GetTownHall()->StartWorking(Building::WorkingModes::Upgrade, 1000, false);
    Look("hall_busy", screens::MakeTownHall());
}

}  // namespace
}  // namespace game
