/*
 * Drives the build menu, a building's info page and the moving or clearing of a range of cells by
 * keys, taps and wheel, and then checks the town. Each test starts from the new play that the
 * fixture makes, brings a screen to the top with Visit, and reads the outcome from Play(), Map(),
 * S::Money or the screen itself. For a menu, GetTouchValue with VALUE_PAGE gives the open tab and
 * with VALUE_SELECT the marked cell, both counted from 0. A choice can leave further screens on
 * top, so tests call CloseScreens before they look at the command that it began.
 */
#include "game/data/specialty_town_data.h"
#include "game/forms/parts/game_pad.h"
#include "game/forms/screens/build/range_move.h"
#include "library/types/geometry/dir.h"
#include "tests/game/forms/facilities/facility_test.h"

namespace game {
namespace {

using BuildScreens = FacilityTest;

TEST_F(BuildScreens, TheFirstEntryOfTheMenuIsTheRoad) {
    Visit(screens::MakeBuildMenu());
    Press(Keys::Select);
    CloseScreens();
    ASSERT_TRUE(Play().command_.buildModel_);
    EXPECT_TRUE(Play().command_.buildModel_->Check(ChipModel::FLAG_ROAD));
}

TEST_F(BuildScreens, TheMenuRefusesWhatCannotBePaid) {
    // Comes after the fixture has granted its money, so that Select falls on an entry that cannot
    // be paid. The menu staying on top and the play staying in STATE_MAIN show that no command
    // began.
    S::Money = 0;
    Visit(screens::MakeBuildMenu());
    Press(Keys::Select);
    EXPECT_EQ(TopName(), "TYPE_BUILD");
    EXPECT_EQ(Play().state_, GameForm::STATE_MAIN);
}

TEST_F(BuildScreens, RemovalIsMarkedByOneTapAndChosenByTheNext) {
    Visit(screens::MakeBuildMenu());
    // The area's value is its kind joined by OR with an index, so VALUE_SELECT | 1 is the second
    // cell. The menu opens with cell 0 marked, hence this tap only moves the mark.
    TapArea(GameView::ID_SLIST, GameView::VALUE_SELECT | 1);
    EXPECT_EQ(TopName(), "TYPE_BUILD");
    TapArea(GameView::ID_SLIST, GameView::VALUE_SELECT | 1);
    EXPECT_EQ(Play().state_, GameForm::STATE_DESTRUCT);
}

TEST_F(BuildScreens, ATapOnATabChoosesNothing) {
    Visit(screens::MakeBuildMenu());
    const std::string road = Macro::LT(ChipModel::Get(ChipModel::ID_ROAD).name_);
    // The road has to be seen before the tab changes; otherwise the last check would also pass for
    // a name that is not drawn at all.
    EXPECT_TRUE(Shows(road));
    TapArea(GameView::ID_BUILDTAB, GameView::VALUE_PAGE | 1);
    EXPECT_EQ(TopName(), "TYPE_BUILD");
    EXPECT_FALSE(Shows(road));
}

TEST_F(BuildScreens, TheMenuOpensOnItsFirstCellAndForAStreetOnItsBuildings) {
    Visit(screens::MakeBuildMenu());
    // A choice is made on tab 1 first, so that the loop below would notice a menu that reopens on
    // the tab used last: the plain menu must still open on tab 0.
    TapArea(GameView::ID_BUILDTAB, GameView::VALUE_PAGE | 1);
    Press(Keys::Select);
    CloseScreens();  // lessons
    ASSERT_EQ(Play().state_, GameForm::STATE_BUILD);
    Play().ChangeBack();
    SpecialtyTownData& street = SpecialtyTownData::Get(0);
    // Each menu is paired with the tab it should open on: a street's menu on 1, but on 0 when the
    // environment tab is asked for.
    for (const auto& [menu, tab] : {std::pair(screens::MakeBuildMenu(), 0),
                                    {screens::MakeStreetBuildMenu(street), 1},
                                    {screens::MakeStreetBuildMenu(street, /*onEnvironmentTab=*/true), 0}}) {
        Visit(menu);
        EXPECT_EQ(menu->GetTouchValue(GameView::VALUE_PAGE, 0), tab);
        EXPECT_EQ(menu->GetTouchValue(GameView::VALUE_SELECT, 0), 0);
        CloseScreens();
    }
}

TEST_F(BuildScreens, TheArrowsBesideTheTabsAreTheKeysLeftAndRight) {
    // With all models found, the first row has a cell in each column for the arrows to step
    // through.
    for (ChipModel* const model : ChipModel::data()) model->ChangeState(ChipModel::STATE_FINDED);
    const auto menu = screens::MakeBuildMenu();
    Visit(menu);
    const auto expect = [&](int32_t tab, int32_t cell) {
        EXPECT_EQ(menu->GetTouchValue(GameView::VALUE_PAGE, 0), tab);
        EXPECT_EQ(menu->GetTouchValue(GameView::VALUE_SELECT, 0), cell);
    };
    Shot("tabs");
    // The index of the last column, 2 in the overlap style and 1 otherwise. With 2, the right
    // arrow goes from cell 0 to 1 and 2, then to cell 0 of tab 1, and the left arrow from there
    // returns to cell 2 of tab 0.
    const int32_t last = GamePad::GetInstance().IsOverlapStyle() ? 2 : 1;
    for (int32_t column = 1; column <= last; ++column) {
        TapArea(GameView::ID_ARROW, GameView::KEYID_RIGHT);
        expect(0, column);
    }
    TapArea(GameView::ID_ARROW, GameView::KEYID_RIGHT);
    expect(1, 0);
    TapArea(GameView::ID_ARROW, GameView::KEYID_LEFT);
    expect(0, last);
}

TEST_F(BuildScreens, TheWheelStopsAtTheEndsOfTheMenu) {
    const auto menu = screens::MakeBuildMenu();
    Visit(menu);
    const auto get_entry = [&] { return menu->GetTouchValue(GameView::VALUE_SELECT, 0); };
    // Positive notches go towards the first cell. Three of them at cell 0 must neither go round to
    // the end nor change the tab.
    Do("wheel 1\nwheel 1\nwheel 1");
    Frames(3);
    EXPECT_EQ(get_entry(), 0);
    EXPECT_EQ(menu->GetTouchValue(GameView::VALUE_PAGE, 0), 0);
    Do("wheel -1");
    Frames(3);
    EXPECT_GT(get_entry(), 0);
    Do("wheel 1");
    Frames(3);
    EXPECT_EQ(get_entry(), 0);
    Press(Keys::Up);
    EXPECT_GT(get_entry(), 0) << "keys go round";
}

TEST_F(BuildScreens, ABuildingIsRenamed) {
    Building& shop = Put(ChipModel::ID_CHAYA);
    Visit(screens::MakeBuildInfo(*shop.Mapchip()));
    Press(Soft::KAIMEI);
    EnterText("Moon");
    EXPECT_EQ(shop.GetModelName(), "Moon\b");  // with the mark that keeps a typed name from being translated
}

TEST_F(BuildScreens, AnExperiencedBuildingIsRenovatedForItsCost) {
    Building& shop = Put(ChipModel::ID_CHAYA);
    // Exactly the experience that the next level asks for. The cost and the money are read before
    // the renovation starts, since both may differ afterwards.
    shop.exp_ = shop.GetNextExp();
    const int64_t cost = shop.GetUpgradeCost(), before = S::Money.Value();
    Visit(screens::MakeBuildInfo(*shop.Mapchip()));
    Press(Keys::Up);
    Press(Keys::Select);
    Agree();
    EXPECT_TRUE(shop.IsUpgrading());
    EXPECT_EQ(S::Money.Value(), before - cost);
    EXPECT_TRUE(TickUntil([&] { return shop.level_ == 2; }, 2000));
}

TEST_F(BuildScreens, ARangeMovesItsBuildingAndStopsAtTheWall) {
    const framework::LiveRef<Building> shop = &Put(ChipModel::ID_CHAYA);
    const library::Location start(shop->xi_, shop->yi_);
    RangeMove range(Map(), shop->Mapchip()->GetFootprint());
    // A plan only tells what a step would meet; Move carries it out. Put searches from the top row
    // down, so it has already turned down the cell above its pick, and a plan upwards must report
    // the edge of the lots or an obstacle.
    const RangeMove::Plan outwards = range.MakePlan(library::Dir::UP);
    EXPECT_TRUE(outwards.leavesLots || outwards.obstacle);

    range.Move(range.MakePlan(library::Dir::DOWN));
    // Down is one more in yi: a shop at (5, 4) ends at (5, 5). The range travels with it, so its
    // cells must equal the new footprint.
    EXPECT_EQ(library::Location(shop->xi_, shop->yi_), library::Location(start.Xi, start.Yi + 1));
    EXPECT_EQ(range.Cells(), shop->Mapchip()->GetFootprint());

    const library::Location gateway = Map().entryPoints_.at(0)->GetInGate();
    // The shop stands directly left of the gate's inner cell, so a range of that one cell runs
    // into the gate when it goes right.
    Map().Build(ChipModel::ID_CHAYA, gateway.Xi - 1, gateway.Yi, true);
    EXPECT_TRUE(RangeMove(Map(), {gateway.Xi - 1, gateway.Yi, 1, 1}).MakePlan(library::Dir::RIGHT).obstacle);
}

TEST_F(BuildScreens, ARangeDestroysWhatIsInItsWayOnlyAfterAYes) {
    const framework::LiveRef<Building> shop = &Put(ChipModel::ID_CHAYA);
    const library::Location below(shop->xi_, shop->yi_ + 1);
    const framework::LiveRef<Building> other = Map().Build(ChipModel::ID_CHAYA, below.Xi, below.Yi, true)->Building();
    // An unusual level, by which this building can be recognised in the stock once it has been
    // cleared away.
    other->level_ = 3;
    Play().ReplaceMode(nullptr);
    const auto bar = screens::MakeReplaceRange(shop->Mapchip()->GetFootprint());
    Visit(bar);
    Press(Keys::Select);  // downwards
    Frames(5);
    Shot("range_destroys");
    TapArea(GameView::ID_DLGCMD, GameView::VALUE_SELECT | MyFormBase::NO);
    // Asserted, since the rest of the test needs the other building to have outlived the refusal.
    ASSERT_TRUE(other);
    EXPECT_NE(shop->yi_, below.Yi);

    ReadOn(*bar);
    Press(Keys::Select);
    Agree();
    // The reference turns false when its building is gone, so it can be asked without touching
    // freed memory. The cleared building is kept in the model's stock with its level 3.
    EXPECT_FALSE(other);
    EXPECT_EQ(Map().GetBuildingFromLocation(below.Xi, below.Yi), shop.get());
    EXPECT_THAT(shop->Model()->stocks_, testing::ElementsAre(testing::Field(&ChipModel::Stock::Level, 3)));
    CloseScreens();
    Play().ChangeBack();
    Ticks(50);
    SaveAndLoad();
    // Of the two shops one is left standing, and the one in stock does not count as a building.
    // The map is asked afresh, as references from before the loading should not be relied on.
    EXPECT_EQ(Map().BuildingsOf(ChipModel::ID_CHAYA).size(), 1u);
}

TEST_F(BuildScreens, RemovingEverythingLeavesAGate) {
    Put(ChipModel::ID_CHAYA);
    // The size is one more than the wall's index, because cells count from 0: a wallRight_ of 30
    // needs 31 columns to take in column 30.
    RangeMove(Map(), {0, 0, Map().wallRight_ + 1, Map().wallBottom_ + 1}).RemoveAll();
    Ticks(10);
    EXPECT_TRUE(Map().BuildingsOf(ChipModel::ID_CHAYA).empty());
    EXPECT_EQ(Map().GetGates().size(), 1u);
}

TEST_F(BuildScreens, EveryModelHasItsPages) {
    // Nothing is compared here. The test is that the page of each selectable model opens, turns
    // and closes without a failure, and the trace names the model if one does not.
    for (ChipModel* const model :
         ChipModel::Select([](const ChipModel& m) { return m.Check(ChipModel::FLAG_SELECT); })) {
        SCOPED_TRACE(model->name_);
        Open(screens::MakeModelInfo(*model));
        Press(Keys::Right);
        CloseScreens();
    }
}

}  // namespace
}  // namespace game
