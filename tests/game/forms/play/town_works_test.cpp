// What the player's commands do to the town of the first land, with no screen between. Its streets cross at (22, 24),
// and its walls stand in the columns 14 and 31 and the rows 14 and 31.
#include "game/forms/play/building/town_works.h"

#include "game/data/area_data.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/forms/screens/build/facilities.h"
#include "game/people/human.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/town.h"
#include "game/town/behaviours/house.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"
#include "tests/support/running_game.h"

namespace game {
namespace {

using library::Dir;
using library::Location;
using Refusal = Quote::Refusal;

// Each test here starts from NewGame and a purse of 100000, so the sums expected below are counted
// from that figure. The usual path is to hold a model, ask TownWorks for a quote, carry the work
// out, and then read the map's cells, S::Money or the stock.
class Works : public GameTest {
protected:
    Works() {
        NewGame();
        S::Money = 100000;
    }

    // Made anew from Map() at each call, so no test carries one over into a second NewGame.
    static TownWorks Town() { return TownWorks(Map()); }
    // The pointer from GetMapchip is dereferenced unchecked, so the cell must lie on the map.
    static MapChip& At(int32_t xi, int32_t yi) { return *Map().GetMapchip(xi, yi); }
    // Marks the model as found before it is used and leaves `from` out. A placement that is to be
    // moved needs `from` as well, which Lift fills in.
    static Placement Hold(int32_t modelId) {
        ChipModel& model = ChipModel::Get(modelId);
        model.ChangeState(ChipModel::STATE_FINDED);
        return {model, model.frame_};
    }
    // A standing building as if the player had picked it up: it keeps its own frame, and `from` is
    // its right bottom cell. Anchors in these tests are that same corner, so a model of two by two
    // cells reaches one column left and one row up from its anchor.
    static Placement Lift(const Building& building) {
        return {*building.Model(), building.frame_, building.RightBottom()};
    }
    // Switches on the flag for building gates, and it stays on for the rest of the test. What must
    // be checked without the flag has to come before the first call.
    static Placement HoldGate(int32_t facing) {
        App().On(SaveData::FLAG_BUILD_GATE);
        Placement gate = Hold(ChipModel::ID_GATE1);
        gate.frame = gate.model.Core()->GetRotationFrame(facing);
        return gate;
    }
    // Quotes first and then builds even if the quote was refused, since EXPECT goes on after a
    // failure. It suits models that leave a building on the anchor cell, not roads, because the
    // result is read from there.
    static Building& Put(const Placement& placement, const Location& anchor) {
        EXPECT_EQ(Town().QuoteBuild(placement, anchor).refusal, Refusal::None) << anchor.ToString();
        Town().Build(placement, anchor);
        return library::Deref(At(anchor.Xi, anchor.Yi).Building());
    }
    // Walks from the cell in one direction until it leaves the map. A bridge counts as road; a
    // start that is already off the map gives true without looking at a cell.
    static bool IsRoadToTheEdge(Location cell, int32_t dir) {
        for (; Map().CheckDataRange(cell.Xi, cell.Yi); cell = cell + Dir::GetCellOffset(dir)) {
            const MapChip& chip = At(cell.Xi, cell.Yi);
            if (!chip.Check(ChipModel::FLAG_ROAD) && chip.ModelId() != ChipModel::ID_BRIDGE) return false;
        }
        return true;
    }
};

TEST_F(Works, SaysWhereAModelMayStand) {
    struct Case {
        const char* what;
        int32_t model;
        Location anchor;
        bool is_allowed;
    };
    // Without an amulet in stock the crossing would be refused with Refusal::Amulet, and the case
    // that is allowed would fail.
    ItemData::Get(ItemData::ID_AMULET_FIRE).AddStock(1);
    // Anchors are right bottom cells. The farm at (26, 24) covers the columns 25 and 26 and the
    // rows 23 and 24, so it meets the house at (25, 23); at (26, 15) its upper row is 14, the
    // wall.
    for (const Case& c :
         {Case{"bare ground", ChipModel::ID_CHAYA, {27, 20}, true},
          Case{"a road gives way", ChipModel::ID_CHAYA, {22, 20}, true},
          Case{"a house", ChipModel::ID_CHAYA, {18, 23}, false}, Case{"the wall", ChipModel::ID_CHAYA, {31, 20}, false},
          Case{"closed land", ChipModel::ID_CHAYA, {5, 5}, false},
          Case{"off the map", ChipModel::ID_CHAYA, {-1, 20}, false},
          Case{"all four cells are free", ChipModel::ID_FARM, {26, 20}, true},
          Case{"its back corner is a house", ChipModel::ID_FARM, {26, 24}, false},
          Case{"its back row is the wall", ChipModel::ID_FARM, {26, 15}, false},
          Case{"a bridge needs a river", ChipModel::ID_BRIDGE, {27, 20}, false},
          Case{"an amulet on a crossing", ChipModel::ID_AMULET_FIRE, {22, 24}, true},
          Case{"an amulet on a straight road", ChipModel::ID_AMULET_FIRE, {22, 21}, false},
          Case{"an amulet beside the road", ChipModel::ID_AMULET_FIRE, {23, 23}, false}}) {
        // The refusal must be Place itself, so a case turned down for want of money or an amulet
        // would not pass.
        EXPECT_EQ(Town().QuoteBuild(Hold(c.model), c.anchor).refusal, c.is_allowed ? Refusal::None : Refusal::Place)
            << c.what;
    }
}

TEST_F(Works, NothingIsPlacedInTheGateway) {
    const Placement tea_house = Hold(ChipModel::ID_CHAYA);
    const Location inside = Map().entryPoints_.at(0)->GetInGate();
    ASSERT_EQ(Map().entryPoints_.size(), 1U);
    EXPECT_EQ(Town().QuoteBuild(tea_house, inside).refusal, Refusal::Place);
    EXPECT_EQ(Town().QuoteMove(Lift(*At(18, 23).Building()), inside).refusal, Refusal::Place);

    Placement ward_gate = Hold(ChipModel::ID_KIDO);
    // The way through the gateway runs down the map. A ward gate turned along it leaves the way
    // open and is let in; one turned across it is not.
    for (const auto& [facing, lets_in] : {std::pair(Dir::RIGHT, false), std::pair(Dir::DOWN, true)}) {
        ward_gate.frame = ward_gate.model.Core()->GetRotationFrame(facing);
        EXPECT_EQ(Town().QuoteBuild(ward_gate, inside).refusal == Refusal::None, lets_in) << facing;
    }
    Put(ward_gate, inside);
    // With `from` set to its own cell the placement counts as picked up from there, so the next
    // quote is for turning the gate on the spot. It must be refused, or turning would get round
    // the rule just checked for building.
    ward_gate.from = inside;
    ward_gate.frame = ward_gate.model.Core()->GetRotationFrame(Dir::RIGHT);
    EXPECT_NE(Town().QuoteMove(ward_gate, inside).refusal, Refusal::None) << "turned where it stands";

    // A gate is three cells wide, so this one covers the columns 26 to 28 and its way leads
    // through column 27. The tea house at (27, 30) then stands right behind that opening, and the
    // same quote is refused.
    ASSERT_EQ(Town().QuoteBuild(HoldGate(Dir::DOWN), {28, 31}).refusal, Refusal::None);
    Put(tea_house, {27, 30});
    EXPECT_NE(Town().QuoteBuild(HoldGate(Dir::DOWN), {28, 31}).refusal, Refusal::None);
}

TEST_F(Works, TakesWhatItQuotedAndNothingForAQuote) {
    const Placement tea_house = Hold(ChipModel::ID_CHAYA);
    const int64_t price = tea_house.model.GetBuildPrice();
    // One coin short is refused, the exact price is enough. The quotes leave the cell empty, and
    // the purse comes to 0 once the house is really built.
    S::Money = price - 1;
    EXPECT_EQ(Town().QuoteBuild(tea_house, {23, 22}).refusal, Refusal::Money);
    S::Money = price;
    EXPECT_EQ(Town().QuoteBuild(tea_house, {23, 22}).price, price);
    EXPECT_EQ(At(23, 22).Building(), nullptr);

    const Building& built = Put(tea_house, {23, 22});
    EXPECT_EQ(S::Money, 0);
    // A new building is still under construction but already has its full life.
    EXPECT_TRUE(built.IsConstructing());
    EXPECT_EQ(built.life_, built.GetLifeMax());
}

TEST_F(Works, EachPostTakesAnAmulet) {
    const Placement post = Hold(ChipModel::ID_AMULET_FIRE);
    // The crossing is a proper place for the post, so the missing amulet is what stops it.
    // Building then takes the one amulet out of the stock.
    EXPECT_EQ(Town().QuoteBuild(post, {22, 24}).refusal, Refusal::Amulet);
    ItemData& amulet = ItemData::Get(ItemData::ID_AMULET_FIRE);
    amulet.AddStock(1);
    Put(post, {22, 24});
    EXPECT_EQ(amulet.GetStock(), 0);
}

TEST_F(Works, ARebuildingThatCannotBeFinishedIsPaidBack) {
    // Both rounds use the same cell, which the pulling down at the end of the first one frees for
    // the second.
    for (const bool falls : {false, true}) {
        Building& shop = Put(Hold(ChipModel::ID_CHAYA), {23, 22});
        shop.CompleteWorking();
        // Read after the shop is built and finished, so that the renovation's cost alone is
        // compared.
        const int64_t money = S::Money;
        StartRenovation(shop);
        EXPECT_LT(S::Money, money);
        // Taking the whole life away makes the shop fall during the renovation. The fall and the
        // pulling down together must pay the cost back once, not twice.
        if (falls) shop.Damage(shop.life_);
        Town().DestructRun(At(23, 22));
        EXPECT_EQ(S::Money, money) << (falls ? "fallen, and then" : "") << " pulled down";
    }
}

TEST_F(Works, ARoadIsPaidOnlyWhereItIsNew) {
    const Placement road = Hold(ChipModel::ID_ROAD);
    // The range is 6 by 2 cells, given from its right corner to its left. Of the 12 cells, 6 are
    // street in row 24, (22, 23) is avenue and (25, 23) is a house, which leaves 4 to pay for.
    const library::Rect range = GetRange(road, {26, 23}, {21, 24});  // six of the street, one of the avenue, a house
    const int64_t price = 4 * road.model.GetBuildPrice();
    EXPECT_EQ(Town().QuoteLay(road, range).price, price);
    Town().Lay(road, range);
    EXPECT_EQ(S::Money, 100000 - price);
    EXPECT_EQ(At(26, 23).ModelId(), ChipModel::ID_ROAD);
    EXPECT_TRUE(At(25, 23).Check(ChipModel::FLAG_HOUSE));
    // The four new cells are road by now, so laying the same range again costs nothing.
    EXPECT_EQ(Town().QuoteLay(road, range).price, 0);

    // Removal also takes up the old street at (22, 24), spares the house and pays nothing back.
    Town().RemoveRange(ChipModel::ID_ROAD, range);
    EXPECT_EQ(At(22, 24).ModelId(), ChipModel::ID_GROUND);
    EXPECT_TRUE(At(25, 23).Check(ChipModel::FLAG_HOUSE));
    EXPECT_EQ(S::Money, 100000 - price);
}

TEST_F(Works, ARemovedShopComesBackAsItWas) {
    Building& shop = Put(Hold(ChipModel::ID_CHAYA), {23, 22});
    shop.level_ = 4;
    shop.name_ = "梅の茶屋";
    // Copied out beforehand, because `shop` is not read again after its removal.
    const int32_t number = shop.number_;
    // A second tea house has a number of its own while the first one stands.
    EXPECT_NE(Put(Hold(ChipModel::ID_CHAYA), {23, 21}).number_, number);
    Town().Remove(At(23, 22));
    EXPECT_EQ(At(23, 22).ModelId(), ChipModel::ID_GROUND);

    // The next tea house takes over the level, name and number of the removed one, though it
    // stands on another cell.
    const Building& again = Put(Hold(ChipModel::ID_CHAYA), {21, 22});
    EXPECT_EQ(std::tuple(again.level_, again.name_, again.number_), std::tuple(4, "梅の茶屋", number));
}

TEST_F(Works, AHallPulledDownGivesBackItsUpgradeAndTheTipsThatLieThere) {
    Building& hall = Put(Hold(ChipModel::ID_TOWN_HALL), {20, 20});
    hall.CompleteWorking();
    hall.level_ = 8;
    ItemData& rice = ItemData::Get(10);
    // Tips lie in the building and are not in the stock until the hall is removed.
    hall.AddTip(rice, 2);
    const int64_t money = S::Money, bales = rice.GetStock();
    // The upgrade costs more than 30000 and is still running when the hall is removed. The purse
    // must then be back at `money`: the cost is returned and the removal itself is free.
    StartUpgrade(hall, App().town_->GetTownHallLevelUpCost(), "");
    EXPECT_LT(S::Money, money - 30000);
    Town().Remove(At(20, 20));
    EXPECT_EQ(S::Money, money);
    EXPECT_EQ(rice.GetStock(), bales + 2);
    // The rebuilt hall has level 8 and not 9, since the upgrade was never finished.
    EXPECT_EQ(Put(Hold(ChipModel::ID_TOWN_HALL), {20, 20}).level_, 8);
}

TEST_F(Works, NumbersOfOtherBuildingsFillTheirGaps) {
    // The plots get 1, 2 and 3. When the middle one goes, the next plot takes the free 2, and the
    // one after it, finding no gap, takes 4.
    for (const int32_t xi : {24, 25, 26}) Put(Hold(ChipModel::ID_IMMIGRANT), {xi, 20});
    Map().Destruct(At(25, 20));
    EXPECT_EQ(Put(Hold(ChipModel::ID_IMMIGRANT), {27, 20}).number_, 2);
    EXPECT_EQ(Put(Hold(ChipModel::ID_IMMIGRANT), {28, 20}).number_, 4);
}

TEST_F(Works, ABuildingMovesForNothingAlsoOntoItsOwnCells) {
    // The store covers the columns 24 and 25 and the rows 25 and 26. Moved to the anchor (26, 26)
    // it overlaps its old place in column 25, so its own cells must not count as taken.
    const Building& store = *At(25, 26).Building();
    EXPECT_EQ(Town().QuoteMove(Lift(store), {20, 26}).refusal, Refusal::Place);
    ASSERT_EQ(Town().QuoteMove(Lift(store), {26, 26}).refusal, Refusal::None);
    Town().Move(Lift(store), {26, 26});
    // It is the same Building object as before the move, not a copy built anew.
    EXPECT_EQ(At(26, 25).Building(), &store);
    EXPECT_EQ(At(24, 26).Building(), nullptr);
    EXPECT_EQ(At(24, 26).ModelId(), ChipModel::ID_GROUND);
    EXPECT_EQ(S::Money, 100000);
}

TEST_F(Works, ABuildingThatChangedWhileItWasMovedLeavesARoad) {
    // The tea house claims to come from the store's place, as if the building there had become
    // another one while it was held. The move still sets the tea house down, and the old cells in
    // row 26 turn into road instead of ground.
    Placement tea = Hold(ChipModel::ID_CHAYA);
    tea.from = At(25, 26).Building()->RightBottom();
    Town().Move(tea, {20, 20});
    EXPECT_EQ(At(20, 20).ModelId(), ChipModel::ID_CHAYA);
    for (const int32_t xi : {24, 25}) EXPECT_EQ(At(xi, 26).ModelId(), ChipModel::ID_ROAD);
    EXPECT_EQ(At(25, 26).Building(), nullptr);
}

TEST_F(Works, WhoseHouseIsRemovedStandsInTheStreet) {
    Human& resident = *At(18, 23).Building()->GetExtension<House>()->GetResidents();
    // The resident has to be indoors when the house goes, or the test would prove nothing; 3000
    // ticks is the longest it waits for that.
    ASSERT_TRUE(TickUntil([&] { return resident.state_ == Human::STATE_HOME; }, 3000));
    Town().DestructRun(At(18, 23));
    EXPECT_EQ(resident.state_, Human::STATE_NORMAL);
    EXPECT_EQ(resident.GetLocation(), Location(18, 23));
    // Nothing is expected of these ticks but that the game runs on with a resident whose house is
    // gone.
    Ticks(300);
}

TEST_F(Works, GatesStandOnlyInTheFrontWallThatTheyFace) {
    // These two must come before the first HoldGate, which switches the flag on. The last line of
    // the test shows the same gate becoming replaceable through it.
    EXPECT_FALSE(CanReplace(&At(22, 31)));
    EXPECT_FALSE(CanDestruct(&At(22, 31)));
    EXPECT_EQ(Town().QuoteBuild(HoldGate(Dir::DOWN), {28, 31}).refusal, Refusal::None);
    EXPECT_EQ(Town().QuoteBuild(HoldGate(Dir::RIGHT), {31, 25}).refusal, Refusal::None);
    // For a gate that faces down, (31, 25) is in the right wall, (28, 14) in the back wall and
    // (28, 28) in no wall. At (24, 31) it would cover the columns 22 to 24 and run into the gate
    // standing on 21 to 23.
    for (const Location& anchor : {Location(31, 25), Location(28, 14), Location(28, 28), Location(24, 31)})
        EXPECT_EQ(Town().QuoteBuild(HoldGate(Dir::DOWN), anchor).refusal, Refusal::Place) << anchor.ToString();
    EXPECT_TRUE(CanReplace(&At(22, 31)));
}

TEST_F(Works, AGateBringsItsRoadAndTakesItAway) {
    const Placement gate = HoldGate(Dir::RIGHT);
    // The town must keep a way in: its one gate cannot be removed until a second stands, and then
    // the second becomes the last.
    EXPECT_EQ(Town().QuoteRemove(At(22, 31)).refusal, Refusal::LastGate);
    Put(gate, {31, 25});
    EXPECT_TRUE(At(30, 24).Check(ChipModel::FLAG_ROAD));
    // The gate covers the rows 23 to 25 of the right wall, so its road leaves through the middle
    // one, row 24.
    EXPECT_TRUE(IsRoadToTheEdge({32, 24}, Dir::RIGHT));
    EXPECT_EQ(At(36, 25).ModelId(), ChipModel::ID_GROUND);

    ASSERT_EQ(Town().QuoteRemove(At(22, 31)).refusal, Refusal::None);
    Town().Remove(At(22, 31));
    // The three cells of the gate close up as wall, and the road outside goes back to wasteland as
    // far as the map's edge.
    for (const int32_t xi : {21, 22, 23}) EXPECT_EQ(At(xi, 31).ModelId(), ChipModel::ID_WALL);
    for (int32_t yi = 32; yi < Map().Height(); ++yi) EXPECT_EQ(At(22, yi).ModelId(), ChipModel::ID_WASTELAND) << yi;
    EXPECT_EQ(Town().QuoteRemove(At(31, 24)).refusal, Refusal::LastGate);
}

TEST_F(Works, AGateMovedByOneCellCanStillBePassed) {
    // Set by hand, because this test lifts the standing gate and does not go through HoldGate.
    App().On(SaveData::FLAG_BUILD_GATE);
    const Building& gate = *At(22, 31).Building();
    ASSERT_EQ(Town().QuoteMove(Lift(gate), {24, 31}).refusal, Refusal::None);
    // The gate goes from the columns 21 to 23 to the columns 22 to 24. Column 21 closes as wall,
    // and the road outside shifts from column 22 to 23.
    Town().Move(Lift(gate), {24, 31});
    EXPECT_EQ(At(21, 31).ModelId(), ChipModel::ID_WALL);
    EXPECT_TRUE(IsRoadToTheEdge({23, 32}, Dir::DOWN));
    EXPECT_FALSE(At(22, 35).Check(ChipModel::FLAG_ROAD));
    // Being road is not enough: the first cell outside and the gate's middle cell must both let
    // people go up into the town.
    EXPECT_TRUE(At(23, 32).CheckRoute(Dir::UP));
    EXPECT_TRUE(At(23, 31).CheckRoute(Dir::UP));
}

TEST_F(Works, AGatesRoadBridgesRiversAndIsNarrowInTheMountains) {
    NewGame(AreaData::ID_MOUNTAIN);
    S::Money = 100000;
    // The river lies in column 27, where the road of a gate anchored at (28, 31) will run, so the
    // road has to cross it.
    Map().Build(ChipModel::ID_RIVER, 27, 34, true);
    // Read before the gate is built, to show afterwards that the cell next to the road was left as
    // it was.
    const int32_t beside = At(26, 33).ModelId();
    Put(HoldGate(Dir::DOWN), {28, 31});
    EXPECT_EQ(At(27, 34).ModelId(), ChipModel::ID_BRIDGE);
    EXPECT_TRUE(IsRoadToTheEdge({27, 32}, Dir::DOWN));
    EXPECT_EQ(At(26, 33).ModelId(), beside);
}

TEST_F(Works, MarksThePartnersInAStreetThatThePlayerKnows) {
    // The result is indexed by row first, then by column.
    const auto rate = [](int32_t modelId, const Location& cell) {
        return FindGoodPlaces(Map(), ChipModel::Get(modelId))[cell.Yi][cell.Xi];
    };
    const Location tea_house(23, 22), greengrocer(24, 21);
    Put(Hold(ChipModel::ID_CHAYA), tea_house);
    // The mark lies on the cell of the partner that already stands. A tea house alone makes a pair
    // with the fish store; once the greengrocer is there too, both are marked as a street.
    EXPECT_EQ(rate(ChipModel::ID_FISH_STORE, tea_house), GOOD_PAIR);
    EXPECT_EQ(rate(ChipModel::ID_FISH_STORE, greengrocer), 0);
    EXPECT_EQ(rate(ChipModel::ID_SOBA, tea_house), 0) << "nobody knows of that street yet";
    Put(Hold(ChipModel::ID_VEGETABLE_STORE), greengrocer);
    EXPECT_EQ(rate(ChipModel::ID_FISH_STORE, tea_house), GOOD_STREET);
    EXPECT_EQ(rate(ChipModel::ID_FISH_STORE, greengrocer), GOOD_STREET);
    // The standing tea house is not marked for another of its own kind.
    EXPECT_EQ(rate(ChipModel::ID_CHAYA, tea_house), 0);
}

// Frame numbers and routes must agree for both facings, so that a frame chosen for the plot also
// fits the house and leaves the same sides open.
TEST_F(Works, APlotTurnsLikeTheHouseThatWillStandThere) {
    const framework::ModelCore& plot = library::Deref(ChipModel::Get(ChipModel::ID_IMMIGRANT).Core());
    const framework::ModelCore& house = library::Deref(ChipModel::Get(ChipModel::ID_HOUSE1).Core());
    for (const int32_t facing : {Dir::RIGHT, Dir::DOWN}) {
        const int32_t frame = plot.GetRotationFrame(facing);
        // Without a frame for this facing, the look-up of its frame set below would have nothing
        // to work on.
        ASSERT_NE(frame, -1);
        EXPECT_EQ(frame, house.GetRotationFrame(facing));
        EXPECT_TRUE(plot.GetFrameSet(frame)->Route == house.GetFrameSet(frame)->Route);
    }
}

}  // namespace
}  // namespace game
