// The play screen, by its keys and by touches.
#include "game/forms/play/game_form.h"

#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/data/job_data.h"
#include "game/data/monster_data.h"
#include "game/data/quest_data.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/town_tick.h"
#include "game/forms/screens/openers.h"
#include "game/forms/screens/sub_form.h"
#include "game/people/human.h"
#include "game/save/s.h"
#include "game/shared/popup_message.h"
#include "game/state/app_data.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"
#include "tests/support/running_game.h"

namespace game {
namespace {

using library::Keys;
using library::Location;
using library::Point;

// Puts the play screen through what a player does with it, by taps, drags and keys, and compares
// the form's state, the map and the counters of the save afterwards. The fixture starts a new game
// for each test and closes the opening screens, so the fixed cells in the tests refer to the town
// as a new game lays it out. Modes are entered by calls on the form, while the decisions within
// them go through real input. Input and cursor moves take effect as frames run, which is why
// frames pass between a step and the check that reads its result.
class PlayScreen : public GameTest {
protected:
    PlayScreen() {
        NewGame();
        Frames(12);
        CloseScreens();
    }

    // The result of the lookup is dereferenced unchecked, so the cell must lie on the map.
    static MapChip& At(int32_t xi, int32_t yi) { return *Map().GetMapchip(xi, yi); }
    // Goes through the camera as it stands now; a point kept from before the view moved no longer
    // matches its place.
    static Point OnScreen(const library::PointF& place) {
        return Point(App().World().GetScreenPosition(place.X, place.Y));
    }
    // The steps that Do reads want touches in real screen pixels, while Tap takes the units that
    // OnScreen returns. This does the second conversion and joins both numbers with a space, ready
    // to be put into a step.
    static std::string InPixels(const Location& cell) {
        const Point unit = OnScreen(Map().GetCellCenter(cell));
        const auto [x, y] = GameView::GetInstance().LocalTouchToScreen(unit.X, unit.Y);
        return std::to_string(x) + " " + std::to_string(y);
    }
    void TapCell(const Location& cell) {
        Do("tap " + InPixels(cell));
        Frames(8);
    }
    // Moves the cursor in world coordinates, without a touch. The frame afterwards lets the form
    // take over the new cell before anyone asks for it.
    void PutCursor(const Location& cell) {
        const Point center = Map().GetCellCenter(cell);
        App().World().SetCursor(center.X, center.Y);
        Frames();
    }
    // The way of the keys: the cursor comes first, then one press decides there. Unlike TapCell it
    // needs no earlier tap to bring the ghost.
    void DecideAt(const Location& cell) {
        PutCursor(cell);
        Press(Keys::Select);
    }
    // Measures by the clock of the hotel and not by frames, so it shows both a halted town and one
    // that runs several ticks a frame.
    int64_t CountTicks(int32_t frames) {
        const int64_t before = HotelTime::Time();
        Frames(frames);
        return (HotelTime::Time() - before) / AppData::FRAME_TIME;
    }
};

TEST_F(PlayScreen, TheTownRunsOnlyWhileThePlayerWatchesIt) {
    EXPECT_EQ(CountTicks(5), 5);
    // At this speed a frame carries two ticks, so 5 frames make 10.
    S::GameSpeed = 1;
    EXPECT_EQ(CountTicks(5), 10);
    Play().DestructMode();
    EXPECT_EQ(CountTicks(5), 0);
    // Leaving the mode starts the clock again at the speed set before, hence 10 and not 5.
    Press(Soft::MODORU);
    EXPECT_EQ(CountTicks(5), 10);
    Press(Soft::MENU);
    EXPECT_EQ(CountTicks(5), 0);
}

TEST_F(PlayScreen, ATapBesideTheGhostBringsItThereAndATapOnItBuilds) {
    Play().BuildMode(&ChipModel::Get(ChipModel::ID_CHAYA), -1);
    Frames();
    // The ghost is elsewhere, so this tap only moves it and the cell stays empty.
    TapCell({21, 21});
    EXPECT_EQ(Play().GetCursorLocation(), Location(21, 21));
    EXPECT_EQ(At(21, 21).Building(), nullptr);
    Shot("build");
    // The same tap now meets the ghost and counts as the decision.
    TapCell({21, 21});
    EXPECT_EQ(At(21, 21).ModelId(), ChipModel::ID_CHAYA);
    EXPECT_TRUE(Shows("建築中です"));
    // The mode outlives the building, so that the player can go on with the next one.
    EXPECT_EQ(Play().state_, GameForm::STATE_BUILD);
}

TEST_F(PlayScreen, TheStoryMayBeginToShowGoodPlacesWhileABuildingIsInHand) {
    Play().BuildMode(&ChipModel::Get(ChipModel::ID_CHAYA), -1);
    Frames();
    // The flag comes on when BuildMode has already run, so the form has to notice it later by
    // itself. The marks are expected once the screen on top is closed and a frame has passed.
    App().On(SaveData::FLAG_BUILDGUIDE);
    Open(screens::MakeHotelInfo());
    EXPECT_FALSE(Play().ShowsGoodPlaces());
    CloseScreens();
    Frames();
    EXPECT_TRUE(Play().ShowsGoodPlaces());
}

TEST_F(PlayScreen, SettingUpPostsEndsWithTheLastAmulet) {
    // One piece in stock is just enough for one post. Where a tea house leaves the form in
    // STATE_BUILD, using up the stock takes it back to STATE_MAIN.
    ItemData::Get(ItemData::ID_AMULET_FIRE).AddStock(1);
    Play().BuildMode(&ChipModel::Get(ChipModel::ID_AMULET_FIRE), -1);
    Frames(8);
    DecideAt({22, 24});
    EXPECT_EQ(At(22, 24).ModelId(), ChipModel::ID_AMULET_FIRE);
    EXPECT_EQ(Play().state_, GameForm::STATE_MAIN);
}

TEST_F(PlayScreen, AMouseBuildsOnTheCellThatItPointsAt) {
    Play().BuildMode(&ChipModel::Get(ChipModel::ID_CHAYA), -1);
    Frames();
    TapCell({21, 21});
    TapCell({21, 21});
    // Read after the tea house is paid for, so that a second building set up by one of the taps
    // below would show as a difference.
    const int64_t money = S::Money;
    for (const Location& next : {Location(22, 21), Location(21, 22), Location(20, 21), Location(21, 20)}) {
        // A few pixels within the edge that it shares with the cell before.
        const Point from = Map().GetCellCenter({21, 21}), to = Map().GetCellCenter(next);
        // The shared edge lies at 50 percent of the way between the centers, so 60 percent is just
        // past it, in the next cell. The product comes first because 60 / 100 alone would be 0 in
        // whole numbers.
        const Point place = OnScreen(from + (to - from) * 60 / 100);
        Tap(place.X, place.Y);
        Frames(8);
        EXPECT_EQ(Play().GetCursorLocation(), next);
        // Brings the ghost back to the middle, so that the four directions are tried from the same
        // start.
        PutCursor({21, 21});
    }
    EXPECT_EQ(S::Money, money);
}

TEST_F(PlayScreen, EscapeClosesASubMenuOfTheKeysBeforeItsMenu) {
    Press(Soft::MENU);
    Do("key up\nkey return");
    Frames(6);
    ASSERT_TRUE(Shows("設定変更"));
    // The first escape may take away the sub menu only; the main menu must still be there for the
    // second one.
    Do("key escape");
    Frames(4);
    EXPECT_EQ(TopName(), "TYPE_MAIN_MENU");
    Do("key escape");
    Frames(4);
    EXPECT_TRUE(IsPlayOnTop());
}

TEST_F(PlayScreen, TheGhostIsDraggedAndItsButtonBuilds) {
    Play().BuildMode(&ChipModel::Get(ChipModel::ID_CHAYA), -1);
    PutCursor({23, 22});
    // The finger goes down on the ghost itself, so the ghost travels with it instead of the view.
    // Letting go builds nothing, which the empty cell confirms.
    Do("finger " + InPixels({23, 22}) + " " + InPixels({21, 22}) + " 5");
    EXPECT_EQ(Play().GetCursorLocation(), Location(21, 22));
    EXPECT_EQ(At(21, 22).Building(), nullptr);
    TapArea(GameView::ID_BUILDCMD, GameForm::BUILDCMD_OK);
    EXPECT_EQ(At(21, 22).ModelId(), ChipModel::ID_CHAYA);
    // Building has kept the mode open, so the back button is still there to tap; it leads to the
    // list of buildings while the form below returns to STATE_MAIN.
    TapArea(GameView::ID_BUILDCMD, GameForm::BUILDCMD_BACK);
    EXPECT_EQ(TopName(), "TYPE_BUILD");
    EXPECT_EQ(Play().state_, GameForm::STATE_MAIN);
}

TEST_F(PlayScreen, TheButtonsOfAGhostAtTheBottomStayAboveTheBar) {
    Play().BuildMode(&ChipModel::Get(ChipModel::ID_CHAYA), -1);
    PutCursor({23, 22});
    // Pulls the ghost to the lower part of the screen, where buttons placed beneath it would run
    // into the bar.
    Do("finger " + InPixels({23, 22}) + " 850 590 3");
    Shot("low");
    const GameView& view = GameView::GetInstance();
    const library::TouchComponent* const button = view.GetComponent(GameView::ID_BUILDCMD, GameForm::BUILDCMD_OK);
    ASSERT_NE(button, nullptr);
    // The whole button counts, so its lower edge is compared, and the last 18 units of the height
    // are left to the bar.
    EXPECT_LT(button->y + button->height, view.GetGameHeight() - 18);
}

TEST_F(PlayScreen, ARefusalSaysWhyAndChangesNothing) {
    Play().BuildMode(&ChipModel::Get(ChipModel::ID_CHAYA), -1);
    S::Money = 1;
    // The place itself is fit here, so the price is what refuses.
    DecideAt({23, 22});
    EXPECT_TRUE(Shows("資金が足りません"));
    // The money is still too little, yet the message speaks of the place: the place is judged
    // before the price.
    DecideAt({18, 23});
    EXPECT_TRUE(Shows("そこには建てられません"));
    EXPECT_EQ(S::Money, 1);
    EXPECT_TRUE(Map().BuildingsOf(ChipModel::ID_CHAYA).empty());
}

TEST_F(PlayScreen, OnlyAButtonThatDoesSomethingTakesTouches) {
    // For each mode, a cell and whether OK has something to do there. Removing is tried on both
    // 23,22 and 22,22, as the answer depends on the cell; summoning with no monster chosen offers
    // nothing to confirm.
    const struct {
        std::function<bool()> begin;
        Location cell;
        bool takes_ok;
    } cases[] = {
        {[] { return Play().BuildMode(&ChipModel::Get(ChipModel::ID_IMMIGRANT), -1); }, {20, 23}, true},
        {[] { return Play().DestructMode(); }, {23, 22}, false},
        {[] { return Play().DestructMode(); }, {22, 22}, true},
        {[] { return Play().DevelopMode(); }, {23, 22}, false},
        {[] { return Play().SummonMode(nullptr); }, {23, 22}, false},
        {[] { return Play().SummonMode(&MonsterData::Get(MonsterData::ID_FIGHTER)); }, {22, 22}, true},
    };
    const auto has_button = [](int32_t command) {
        return GameView::GetInstance().GetComponent(GameView::ID_BUILDCMD, command) != nullptr;
    };
    for (const auto& c : cases) {
        c.begin();
        SCOPED_TRACE(testing::Message() << Play().state_.Name() << c.cell.ToString());
        PutCursor(c.cell);
        Frames(2);
        EXPECT_EQ(has_button(GameForm::BUILDCMD_OK), c.takes_ok);
        EXPECT_TRUE(has_button(GameForm::BUILDCMD_BACK));
        // A command that does nothing must not exist as a touch area either, or it would swallow
        // touches meant for the town.
        EXPECT_FALSE(has_button(GameForm::BUILDCMD_NONE));
        // Back to the main state, so that the next mode does not begin inside this one.
        Play().ChangeBack();
        Frames();
    }
}

TEST_F(PlayScreen, TheTopBarHidesTheTownBehindIt) {
    // The time of the last touch changes when the form takes one, so comparing it before and after
    // tells whether the steps reached the town.
    const auto town_hears = [&](std::string_view steps) {
        const int64_t before = Play().pointing_.onTouchTime_;
        Do(steps);
        return Play().pointing_.onTouchTime_ != before;
    };
    EXPECT_FALSE(town_hears("tap 600 25"));
    EXPECT_TRUE(town_hears("tap 600 200"));
    const library::PointF view = App().World().Camera.Position();
    // The finger goes down in the town at 100 and ends at 5, over the bar. Only where a touch
    // begins decides who gets it, so the view has to follow.
    Do("drag 600 100 600 5 4");
    EXPECT_GT(App().World().Camera.Position().Y, view.Y + 20) << "a drag goes on over it";
}

TEST_F(PlayScreen, RoadsAreLaidAndRemovedFromCornerToCorner) {
    Play().BuildMode(&ChipModel::Get(ChipModel::ID_ROAD), -1);
    // The first decision only fixes one corner; nothing is laid until the second.
    DecideAt({23, 20});
    PutCursor({26, 20});
    // The price is shown before anything is decided: from 23 to 26 are four cells, corners
    // included.
    EXPECT_TRUE(Shows("40文"));
    Shot("road");
    Press(Keys::Select);
    EXPECT_EQ(At(25, 20).ModelId(), ChipModel::ID_ROAD);

    Play().DestructMode();
    // Again just the first corner, so the road is still there.
    DecideAt({26, 20});
    EXPECT_EQ(At(26, 20).ModelId(), ChipModel::ID_ROAD);
    Shot("remove");
    // Takes away 26 and 25, both corners included, and leaves 24, which lies outside the stretch.
    DecideAt({25, 20});
    EXPECT_EQ(At(25, 20).ModelId(), ChipModel::ID_GROUND);
    EXPECT_EQ(At(24, 20).ModelId(), ChipModel::ID_ROAD);

    // Begins another stretch and drops it: back must forget the corner, or a later stretch would
    // start from it.
    DecideAt({24, 20});
    Press(Soft::MODORU);
    EXPECT_TRUE(Play().command_.buildRoadStart_.IsEmpty());
}

TEST_F(PlayScreen, AFillStopsAtWhatIsFilledAlready) {
    library::Grid<uint8_t> map(4, 4);
    for (int32_t i = 0; i < 4; ++i) map[i][3 - i] = 1;  // cells that meet at a corner still part the rest
    // The ones run from one corner of the grid to the opposite one. From 1,0 the fill reaches the
    // six cells on its own side; passing between two diagonal neighbours would also fill the six
    // beyond.
    GameForm::Fill(map, 1, 0, true);
    EXPECT_EQ(std::vector<int32_t>(map.begin(), map.end()), (std::vector<int32_t>{1, 1, 1, 1,  //
                                                                                  1, 1, 1, 0,  //
                                                                                  1, 1, 0, 0,  //
                                                                                  1, 0, 0, 0}));
}

TEST_F(PlayScreen, BackLetsGoOfAMovedBuildingBeforeItLeaves) {
    // Kept to compare identity: a move has to carry over this very object, not set up a new one of
    // the same kind.
    const Building* const house = At(20, 23).Building();
    Play().ReplaceMode(nullptr);
    // With nothing handed to ReplaceMode, the first decision picks the building up and the next
    // one puts it down.
    DecideAt({20, 23});
    PutCursor({21, 21});
    Shot("move");
    // With a house in hand, back gives up the move only: the house stays at its old cell and the
    // mode goes on. The second back below finds empty hands and leaves the mode.
    Press(Soft::MODORU);
    EXPECT_EQ(At(20, 23).Building(), house);
    EXPECT_EQ(Play().state_, GameForm::STATE_REPLACE);

    DecideAt({20, 23});
    DecideAt({21, 21});
    EXPECT_EQ(At(21, 21).Building(), house);
    Press(Soft::MODORU);
    EXPECT_EQ(Play().state_, GameForm::STATE_MAIN);
}

TEST_F(PlayScreen, ADearBuildingGoesOnlyAfterAYesAndAPlantAtOnce) {
    const Location shop(21, 21), plant(24, 21);
    Map().Build(ChipModel::ID_CHAYA, shop.Xi, shop.Yi, true);
    Map().Build(ChipModel::gardens_.front()->id_, plant.Xi, plant.Yi, true);
    Play().DestructMode();
    DecideAt(plant);
    EXPECT_EQ(At(24, 21).Building(), nullptr);

    DecideAt(shop);
    Frames(5);
    Shot("remove_dear");
    EXPECT_TRUE(Shows("を撤去しますか？"));
    // Answers the question with the choice already marked, which is No.
    Press(Keys::Select);
    ASSERT_TRUE(IsPlayOnTop());
    EXPECT_EQ(At(21, 21).ModelId(), ChipModel::ID_CHAYA) << "No is what it proposes";

    // The cursor has not left the shop, so the same key asks again; this time Yes is tapped, since
    // a press would repeat the No.
    Press(Keys::Select);
    Frames(5);
    TapArea(GameView::ID_DLGCMD, GameView::VALUE_SELECT | MyFormBase::YES);
    EXPECT_EQ(At(21, 21).Building(), nullptr);
}

TEST_F(PlayScreen, LandIsOpenedForATicketAfterAQuestion) {
    ItemData& ticket = ItemData::LandTicket();
    Play().DevelopMode();
    Frames(10);
    Shot("develop");
    // The mode chooses a cell by itself. The check below makes sure that it can be opened, as the
    // presses that follow all act on it.
    const Location cell = Play().GetCursorLocation();
    ASSERT_TRUE(CanDevelop(Map(), cell));
    // Without a ticket the press brings a refusal instead of the question.
    Press(Keys::Select);
    EXPECT_TRUE(Shows("が足りません"));

    ticket.stock_ = 1;
    S::DevelopCount = 5;
    Press(Keys::Select);
    Frames(5);
    Shot("develop_question");
    ASSERT_FALSE(IsPlayOnTop());
    Press(Keys::Select);  // Yes is what it proposes
    // The Yes has three effects that belong together: the clearing starts, the ticket is used up
    // and the mode ends.
    EXPECT_TRUE(Map().GetArea(cell.Xi, cell.Yi)->developNow_);
    EXPECT_EQ(ticket.GetStock(), 0);
    EXPECT_EQ(Play().state_, GameForm::STATE_MAIN);
    Frames(20);
    Shot("developing");
}

TEST_F(PlayScreen, AClearingIsResumedOnce) {
    Play().DevelopMode();
    Frames(10);
    const Location cell = Play().GetCursorLocation();
    LandArea& area = *Map().GetArea(cell.Xi, cell.Yi);
    // Starts a clearing and then sets the fields by hand to the state of one that was broken off
    // at 300.
    area.StartDevelop(0);
    area.progress_ = 300;
    area.occurEnemy_ = true;  // raiders came and won
    area.developNow_ = false;
    // In the first round the cell brings up the question and Yes resumes the work. In the second
    // the clearing is already running, so the decision opens nothing.
    for (int32_t i = 0; i < 2; ++i) {
        Play().DevelopMode();
        Frames(10);
        DecideAt(cell);
        Frames(5);
        EXPECT_EQ(IsPlayOnTop(), i == 1);
        if (!IsPlayOnTop()) TapArea(GameView::ID_DLGCMD, GameView::VALUE_SELECT | MyFormBase::YES);
    }
    // Resuming may cost some of the 300, but it must not start again from nothing.
    EXPECT_GE(area.progress_, 240);
}

TEST_F(PlayScreen, ATapOnAWalkerFollowsHimAndTheNextOpensHisScreen) {
    Human& walker = *App().SearchHuman(*App().GetResidentsList().front());
    // A tap could otherwise land on a house or on somebody else. The test looks 10 above the feet,
    // the height that is tapped below.
    const auto is_alone_on_a_road = [&] {
        const Point chest(walker.Position - library::PointF(0, 10));
        return walker.Visible() && !Play().GetTouchCell(chest.X, chest.Y)->Building() &&
               Play().GetHumans(chest.X, chest.Y).size() == 1;
    };
    ASSERT_TRUE(TickUntil(is_alone_on_a_road, 3000));
    for (int32_t taps = 0; taps < 2; ++taps) {
        Frames();
        // Worked out anew each round, since both the walker and the view that follows him have
        // moved.
        const Point chest = OnScreen(walker.Position) - Point(0, 10);
        Tap(chest.X, chest.Y);
        EXPECT_EQ(Play().GetFollowedHuman(), &walker);
        Frames(8);
        if (taps == 0) Shot("follow");
    }
    EXPECT_EQ(TopName(), "TYPE_CHARA_INFO");
}

TEST_F(PlayScreen, AMastersBonusIsGivenOnceWheneverHisNoticeIsTapped) {
    Character& master = *App().GetResidentsList().front();
    const JobData& job = *master.GetJob();
    // Entry 0 names the status and entry 1 how much it grows.
    const IntList& bonus = job.statusBonus_.at(0);
    EventData::Get(EventData::ID_JOB_MASTER).Kill();
    // Early, late and three neighbouring frames: skipping ahead must neither jump over the gift
    // nor bring it twice.
    for (const int32_t tapped_at : {5, 30, 58, 59, 60, 120}) {
        // Read again in every round, as the master keeps the bonus of the rounds before.
        const int32_t before = library::At(master.status_, bonus[0]);
        App().jobMasterTask_ = {{master.id_, job.id_, 0}};
        // Waits for the notice's own frame counter, so the tap comes at exactly that moment of it.
        TickUntil([&] { return App().jobMasterTask_.front().frame == tapped_at; });
        Play().SkipJobMaster();
        Frames();
        if (tapped_at == 60) Shot("master");
        ASSERT_TRUE(TickUntil([] { return App().jobMasterTask_.empty(); }, 140));
        EXPECT_EQ(library::At(master.status_, bonus[0]), before + bonus[1]) << tapped_at;
    }
}

TEST_F(PlayScreen, HelpComesAfterAHundredPoorTicksInARow) {
    // Calls the watch directly, so no other part of the town can change the money between two
    // ticks.
    const auto be_poor = [](int32_t ticks, int64_t money) {
        S::Money = money;
        for (int32_t i = 0; i < ticks; ++i) town_tick::WatchPoverty(App());
        return App().CheckAlreadyEvent(EventData::ID_SECRET_MONEY1);
    };
    EXPECT_FALSE(be_poor(99, 999));
    // One tick at 1000 is not poor and sets the count back. So the next 99 are not enough, and
    // only the one after them is the hundredth in a row.
    EXPECT_FALSE(be_poor(1, 1000));
    EXPECT_FALSE(be_poor(99, 999));
    EXPECT_TRUE(be_poor(1, 999));
}

TEST_F(PlayScreen, AnUpgradeIsAnnouncedAndEndsOnce) {
    Building& shop = *Map().Build(ChipModel::ID_CHAYA, 23, 22, true)->Building();
    shop.StartWorking(Building::WorkingModes::Upgrade, 100, false);
    // Closes screens before each look, so that no popup keeps the town from running until the news
    // appears.
    ASSERT_TRUE(RunUntil([&] { return CloseScreens(), Shows("改装完了"); }, 400));
    // The news comes while the level is still the old one. After 200 more ticks it must be 2 and
    // not 3, which a second ending would give.
    EXPECT_EQ(shop.level_, 1);
    Ticks(200);
    EXPECT_FALSE(shop.IsWorking());
    EXPECT_EQ(shop.level_, 2);
}

TEST_F(PlayScreen, ATapOnARoofOpensThatHouseAndLeavesItMarked) {
    constexpr int32_t ROOF = 16;  // pixels above the floor, where the next house of the row has its own
    for (const Location& cell : {Location(20, 20), Location(21, 21)})
        Map().Build(ChipModel::ID_CHAYA, cell.Xi, cell.Yi, true);
    Frames(2);
    // A smaller Y is higher on the screen. Read as a point on the floor, this place would belong
    // to the house behind.
    const Point place = OnScreen(Map().GetCellCenter({21, 21}) - Point(0, ROOF));
    Tap(place.X, place.Y);
    ASSERT_TRUE(RunUntil([] { return TopName() == "TYPE_BUILD_INFO"; }, 20));
    CloseScreens();
    Frames();
    // Tells which of the two houses was opened, and that closing its screen does not take the mark
    // away.
    EXPECT_EQ(Play().GetFocusChip(), &At(21, 21));
}

}  // namespace
}  // namespace game
