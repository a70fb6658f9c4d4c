// What a building is worth, alone and among its neighbours, and what happens to it.
#include "game/battle/battle_info.h"
#include "game/data/combination_data.h"
#include "game/data/event_data.h"
#include "game/data/gyoji_data.h"
#include "game/data/gyoji_effect_data.h"
#include "game/data/item_data.h"
#include "game/data/specialty_town_data.h"
#include "game/forms/play/game_form.h"
#include "game/shared/fukidashi.h"
#include "game/shared/popup_message.h"
#include "tests/game/town/town_fixture.h"

namespace game {
namespace {

constexpr int32_t TEA = ChipModel::ID_CHAYA, FISH = ChipModel::ID_FISH_STORE, RICE = ChipModel::ID_RICE;
constexpr int32_t DRINK = 17;  // an item

// With round numbers in place of the tables' own, and no effects of neighbours but those that a test sets.
class BuildingTest : public TownTest {
protected:
    // The rows are shared by the whole game, so the links between buildings are emptied here and a
    // test adds back just those it needs. UpdateMapChanged comes last because the map has to work
    // out its values from the changed rows.
    BuildingTest() {
        for (ChipModel* const model : ChipModel::data()) {
            model->landValueEffect_ = model->landValue_ = 0;
            model->landValueSeason_.assign(4, -1);
            model->combinations_.clear();
        }
        for (SpecialtyTownData* const street : SpecialtyTownData::data()) street->combination_.clear();
        tea_.chargeHigh_ = tea_.pointHigh_ = tea_.quality_ = 100;
        tea_.levelMax_ = 9;
        Map().UpdateMapChanged();
    }

    // Links the tea house to a partner, with one percentage for both the charge and the land. The
    // row starts as not found, so that the first pairing counts as a discovery. The link is added
    // to the tea house's model alone.
    CombinationData& Combine(int32_t id, int32_t partner, int32_t percent) {
        CombinationData& row = CombinationData::Get(id);
        row.state_ = CombinationData::STATE_UNFINDED;
        row.aroundFacility_ = {partner};
        row.goodsPriceUp_ = row.landValueUp_ = percent;
        tea_.combinations_.push_back({id, false});
        return row;
    }

    // Writes the street from both sides: the row lists its models, and each model points back to
    // the row. A model listed twice, like FISH in the street test, means that two such buildings
    // are needed.
    static SpecialtyTownData& MakeStreet(const IntList& models) {
        SpecialtyTownData& street = SpecialtyTownData::Get(1);
        street.combination_ = models;
        street.chargeBonus_ = street.landBonus_ = 50;
        for (const int32_t model : models) ChipModel::Get(model).relativeSpecialtyTowns_ = {&street};
        return street;
    }

    ChipModel& tea_ = ChipModel::Get(TEA);
};

TEST_F(BuildingTest, LevelsRaiseItsValuesEvenlyUpToTheHighest) {
    Building& tea = Put(TEA, 25, 20);
    const auto values = [&](int32_t level) {
        tea.level_ = level;
        return std::vector{tea.GetCharge(), tea.GetPoints(), tea.GetLandValue(), tea.GetQuality(), tea.GetNextExp()};
    };
    // From level 1 to 5 to 9 the steps are equal: 18 on the charge, 54 on the points, 40 on the
    // land and 34 on the quality. The experience needed is not evenly spaced; it goes 10, 105,
    // 230.
    EXPECT_THAT(values(1), testing::ElementsAre(100, 100, 53, 100, 10));
    EXPECT_THAT(values(5), testing::ElementsAre(118, 154, 93, 134, 105));
    EXPECT_THAT(values(9), testing::ElementsAre(136, 208, 133, 168, 230));
    EXPECT_EQ(tea.GetUpgradeCost(), -1);
    // With a highest level of 1 there is nothing to climb, so a level of 5 gives the base values
    // and -1 for the next experience.
    tea_.levelMax_ = 1;
    EXPECT_THAT(values(5), testing::ElementsAre(100, 100, 53, 100, -1));
}

TEST_F(BuildingTest, CombinationsCompoundOnTheChargeAndAddUpOnTheLand) {
    const CombinationData& with_fish = Combine(1, FISH, 10);
    Combine(2, RICE, 10);
    const Building& tea = Put(TEA, 25, 20);
    // Putting up the tea house may have left messages; they are cleared so that the one counted
    // below belongs to the pairing.
    PopupMessage::ClearMessages();
    const Building& fish = Put(FISH, 27, 20);
    EXPECT_EQ(tea.GetFukidashiId(), Fukidashi::AFFINITY_UP);
    EXPECT_EQ(PopupMessage::Count(), 1);
    EXPECT_TRUE(App().CheckAlreadyEvent(EventData::ID_AFFINITY_UP));
    Put(RICE, 28, 20);
    EXPECT_EQ(tea.GetCharge(), 110) << "three cells away is too far";
    Put(RICE, 24, 19);
    // Two bonuses of 10 percent compound on the charge: 100 becomes 110, then 121. On the land
    // they add up to 20 percent, and 53 becomes 63.6, which is given as 64.
    EXPECT_EQ(tea.GetCharge(), 121);
    EXPECT_EQ(tea.GetLandValue(), 64);

    GyojiData& rite = *GyojiEffectData::Get(GyojiEffectData::ID_PRICE).rites_.front();
    rite.effectAdd_ = 9, rite.effectPer_ = 10;
    rite.state_ = GyojiData::STATE_FINDED;
    // The fixed part is added before the percentage: 121 + 9 is 130, and 10 percent more is 143.
    // The other order would give 142.
    EXPECT_EQ(tea.GetCharge(), 143);

    Map().Destruct(*fish.Mapchip());
    // The count of standing pairs falls back to 0, but a discovery, once made, stays.
    EXPECT_EQ(Map().combinations_[1], 0);
    EXPECT_EQ(with_fish.state_, CombinationData::STATE_FINDED);
}

TEST_F(BuildingTest, NeighboursRaiseItsLandALargeOneOnlyOnce) {
    ChipModel::Get(FISH).landValueEffect_ = 4;
    ChipModel::Get(ChipModel::ID_WAREHOUSE).landValueEffect_ = 100;
    const Building& tea = Put(TEA, 25, 20);
    for (const int32_t xi : {24, 25, 26}) Put(PINE, xi, 21);
    EXPECT_EQ(tea.landValueBonus_, 5 + 7 + 6);

    // Begin and End bracket the changes, so that values before and after can be compared for
    // buildings that stood at the start.
    Map().BeginLandValue();
    Put(FISH, 24, 19);
    Put(FISH, 24, 20);
    // The warehouse covers two by two cells and touches the tea house with two of them, yet its
    // 100 counts once. The two fish stores are separate buildings and give 4 each.
    Put(ChipModel::ID_WAREHOUSE, 27, 20);
    EXPECT_EQ(tea.landValueBonus_, 18 + 4 + 4 + 100);
    Map().EndLandValue(/*ignoreDown=*/true);
    EXPECT_EQ(tea.GetFukidashiId(), Fukidashi::LANDVALUE_UP);
    EXPECT_EQ(CountEffects(MyEffect::Types::Kirakira), 1) << "those that came meanwhile have nothing to compare";
    EXPECT_EQ(Put(ChipModel::ID_TOWN_HALL, 30, 21).landValueBonus_, 0);
}

TEST_F(BuildingTest, AStreetFormsWhereAllItsMembersTouchOneCell) {
    const SpecialtyTownData& street = MakeStreet({TEA, FISH, FISH});
    const Building& tea = Put(TEA, 24, 20);
    const Building& house = Put(ChipModel::ID_HOUSE1, 23, 19);
    Put(FISH, 25, 20);
    Put(FISH, 27, 20);
    // With cells 24, 25 and 27 filled in this row, no cell touches the tea house and both fish
    // stores. Cell 26 closes the gap, since one at 25 then reaches from 24 to 26, but a building
    // under construction does not count yet.
    Building& site = library::Deref(Map().Build(FISH, 26, 20, 0, /*skip=*/false)->Building());
    ASSERT_TRUE(site.IsConstructing());
    EXPECT_FALSE(street.appeard_);

    site.CompleteWorking();
    EXPECT_TRUE(street.appeard_);
    EXPECT_TRUE(App().CheckAlreadyEvent(EventData::ID_SPECIALITY_APPEAR));
    EXPECT_THAT(house.specialtyTowns_, testing::ElementsAre(street.id_)) << "it touches a member";
    EXPECT_EQ(house.GetFukidashiId(), Fukidashi::SPECIALTY_TOWN);
    EXPECT_EQ(tea.GetCharge(), 150);

    std::vector<library::PointF> balloons;
    for (const Building* const member : Map().AllBuildings()) {
        if (member->GetFukidashiId() != Fukidashi::SPECIALTY_TOWN) continue;
        const library::PointF at = library::Deref(member->FukidashiObject()).Position;
        for (const library::PointF& other : balloons) {
            // Y less H is the height on the screen once the lift is taken off. Two balloons are
            // apart if they differ by more than 50 across or more than 12 in that height.
            const bool is_free = std::abs(at.X - other.X) > 50 || std::abs(at.Y - at.H - other.Y + other.H) > 12;
            EXPECT_TRUE(is_free) << "one lies over another's words";
        }
        balloons.push_back(at);
    }
    // With too few balloons the comparison above would pass without having compared anything.
    EXPECT_GT(balloons.size(), 3U);

    const int64_t lights = CountEffects(MyEffect::Types::Specailty);
    // A change elsewhere makes the map look for streets again; those already known must not light
    // up a second time.
    Put(PINE, 29, 28);
    EXPECT_EQ(CountEffects(MyEffect::Types::Specailty), lights) << "nobody has gained a street";
    // One fish store is left within reach of the tea house, so the street falls apart, and the
    // neighbour loses it too.
    Map().Destruct(Cell(25, 20));
    EXPECT_EQ(house.specialtyTownBits_, 0U);
}

TEST_F(BuildingTest, ItSaysWhenNoWayLeadsToItsDoor) {
    Building& tea = Put(TEA, 25, 20);
    Put(FISH, 25, 21);
    EXPECT_FALSE(tea.RoadCheck());
    EXPECT_EQ(tea.GetFukidashiId(), Fukidashi::MICHIGANAI);
    Map().Destruct(Cell(25, 21));
    Map().Build(ChipModel::ID_ROAD, 25, 21, /*skip=*/true);
    EXPECT_TRUE(tea.RoadCheck());
    EXPECT_EQ(tea.GetFukidashiId(), -1);
}

TEST_F(BuildingTest, ExperienceIsAnnouncedOnceAndTipsAreHandedOutInTurn) {
    Building& tea = Put(TEA, 25, 20);
    PopupMessage::ClearMessages();
    // Experience stops at the 10 that level 1 needs, so the last five visits add nothing and bring
    // no second message.
    for (int32_t visit = 0; visit < 15; ++visit) tea.AddExp();
    EXPECT_EQ(tea.exp_, 10);
    EXPECT_TRUE(tea.CanUpgrade() && tea.upgradeNew_);
    EXPECT_EQ(PopupMessage::Count(), 1);

    ItemData &drink = ItemData::Get(DRINK), &charm = ItemData::Get(ItemData::ID_AMULET_FIRE);
    const int64_t drinks = drink.GetStock();
    // Tips of the same item are gathered in one entry, so the first pick hands out 1 + 2 drinks,
    // the second the charm, and the third finds nothing.
    tea.AddTip(drink, 1);
    tea.AddTip(charm, 1);
    tea.AddTip(drink, 2);
    EXPECT_TRUE(tea.PickTip());
    EXPECT_EQ(drink.GetStock(), drinks + 3);
    EXPECT_TRUE(tea.PickTip());
    EXPECT_FALSE(tea.PickTip());
}

TEST_F(BuildingTest, AHouseFallsOnce) {
    Building& house = *Map().BuildingsOf(ChipModel::ID_HOUSE1)[0];
    // The second pointer keeps the raid's counts readable after battleInfo_ has been reset.
    const auto raid = App().battleInfo_ = std::make_shared<BattleInfo>();
    house.Damage(19);
    EXPECT_FALSE(house.IsBroken());
    house.Damage(50);
    // Hitting a fallen house must change nothing: its life stays at 0, and the counts and the
    // explosion stay at one.
    house.Damage(50);
    App().battleInfo_.reset();
    EXPECT_EQ(house.life_, 0);
    EXPECT_EQ(raid->brokens_, 1);
    EXPECT_EQ(raid->destructHouseNum_, 1);
    EXPECT_EQ(Play().raid_.brokenHouse_, &house);
    EXPECT_EQ(CountEffects(MyEffect::Types::Explosion), 1);
}

TEST_F(BuildingTest, RemovingItRaisesDustAndLeavesPlainGround) {
    // The ground is changed first, so that finding ID_GROUND at the end shows that removal put it
    // there.
    Map().ForEachChip({24, 19, 2, 2}, [](MapChip& chip) { chip.SetModelId(ChipModel::ID_BUILD_GROUND, 0); });
    // Holding a share keeps the building alive after the map lets go of it, so that IsDisposed can
    // still be read.
    const std::shared_ptr<Building> store = Put(ChipModel::ID_WAREHOUSE, 25, 20).Shared();
    // Naming a corner other than the one it was put by removes the whole building, with one cloud
    // of dust for each of its four cells.
    Map().Destruct(Cell(24, 19), /*destructDust=*/true);
    EXPECT_TRUE(store->IsDisposed);
    EXPECT_EQ(Map().IndexOf(store.get()), -1);
    EXPECT_EQ(CountEffects(MyEffect::Types::Destruct), 4);
    Map().ForEachChip({24, 19, 2, 2}, [](MapChip& chip) { EXPECT_EQ(chip.ModelId(), ChipModel::ID_GROUND); });
}

TEST_F(BuildingTest, ItsRecordComesBackAndDropsWhatTheTablesLack) {
    Building& tea = Put(TEA, 25, 20);
    tea.number_ = 3, tea.level_ = 4, tea.thisMonthProfit_ = 70, tea.life_ = 7;
    tea.RegistSpecialtyTown(1);
    tea.AddTip(ItemData::Get(DRINK), 2);
    const library::Bytes record = Save(tea);

    const auto reload = [](const library::Bytes& bytes) {
        const auto loaded = std::make_shared<Building>();
        loaded->Init(&Map(), 0, 0);
        Load(*loaded, bytes);
        return loaded;
    };
    EXPECT_EQ(Save(*reload(record)), record);
    EXPECT_EQ(reload(record)->thisMonthProfit_, 70);
    EXPECT_THAT(reload(record)->GetModelName(),
                testing::AllOf(testing::StartsWith(tea_.name_), testing::HasSubstr("3")));

    // Neither the street nor the item exists. Loading drops both entries, so saving again gives
    // the same bytes as before they were added.
    tea.specialtyTowns_.push_back(9999);
    tea.tip_->push_back({-5, 1});
    EXPECT_EQ(Save(*reload(Save(tea))), record);

    library::Bytes countless = record;
    // The place is counted from the end of the record and depends on there being one tip; a change
    // to what follows the count must move it. The huge count makes the reading run out of bytes.
    countless[countless.size() - 12] = 0x7F;  // the count of its tips
    EXPECT_THROW(reload(countless), library::EOFException);
}

TEST_F(BuildingTest, ADoorTurnsWithItsPicture) {
    constexpr int32_t DRAPER = 41;  // two cells wide, with the door in the one further back
    // Blocks one cell for a moment and tells whether that shuts the door; the cell is cleared
    // again so that the next probe starts afresh.
    const auto is_blocked_at = [](Building& shop, int32_t xi, int32_t yi) {
        Put(ChipModel::ID_CHAYA, xi, yi);
        const bool is_blocked = !shop.RoadCheck();
        Map().Destruct(Cell(xi, yi));
        return is_blocked;
    };
    Building& plain = Put(DRAPER, 26, 19);
    // The shop covers 25 and 26 along the row, and its door is in 25, facing the next row. Turned,
    // it covers rows 19 and 20 with the door in 19, facing the next column, so (19, 19) is the
    // cell that shuts it.
    EXPECT_TRUE(is_blocked_at(plain, 25, 20));
    EXPECT_FALSE(is_blocked_at(plain, 26, 20));
    Building& turned = Put(DRAPER, 18, 20, /*frame=*/1);
    EXPECT_TRUE(is_blocked_at(turned, 19, 19));
    EXPECT_FALSE(is_blocked_at(turned, 19, 20));
}

}  // namespace
}  // namespace game
