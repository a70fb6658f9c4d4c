// What a finger on the map means, on each size of screen.
#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/data/monster_data.h"
#include "game/data/quest_data.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/openers.h"
#include "game/forms/screens/sub_form.h"
#include "game/people/human.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/town/behaviours/hunaasobi.h"
#include "game/town/behaviours/kagura.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"
#include "tests/support/running_game.h"

namespace game {
namespace {

using library::Location;
using library::Point;

// Each test runs once for each device listed at the end, since the size of the view decides what
// lies under a finger.
class Fingers : public GameTest, public testing::WithParamInterface<RunningGame::Device> {
protected:
    Fingers() : GameTest(GetParam()) {
        NewGame();
        // Gives the new game time to bring up its opening notices, so that they can be closed and
        // the play is on top.
        Frames(12);
        CloseScreens();
        S::Money = 100'000;
    }

    // Takes a place in the world and turns it first into a point of the view and then into one of
    // the device's screen. Start and end are the same point, so nothing is dragged. The device is
    // the script's command word, "finger" or "drag".
    void Tap(const Point& place, const std::string& device = "finger") {
        const Point unit(App().World().GetScreenPosition(place.X, place.Y));
        const auto [x, y] = GameView::GetInstance().LocalTouchToScreen(unit.X, unit.Y);
        const std::string at = std::to_string(x) + " " + std::to_string(y);
        Do(device + " " + at + " " + at + " 2\nwait 8");
    }
    // Sends a single phase of a touch, so that a test can do something between the finger's coming
    // down and its lifting. Unlike Tap it expects a point of the view, not of the world.
    void Hold(std::string_view device, engine::TouchPhase phase, const Point& unit) {
        const auto [x, y] = GameView::GetInstance().LocalTouchToScreen(unit.X, unit.Y);
        engine::Input& input = Host().host.input;
        // The input counts its height from the bottom: on a screen 720 high, a y of 100 becomes
        // 620.
        const auto left = static_cast<float>(x), up = static_cast<float>(Host().host.screen->Height() - y);
        if (device == "finger") return input.OnTouch(0, phase, left, up);
        // A mouse reports its place and its button separately. The place goes first, so that the
        // button changes where the pointer now is; a mere move leaves the button alone.
        input.OnMouseMove(left, up);
        if (phase != engine::TouchPhase::Moved) input.OnMouseButton(0, phase == engine::TouchPhase::Began);
    }
    // The cursor is moved by centring the camera on the cell, and needs a frame to follow.
    void PutCursor(const Location& cell) {
        const Point center = Map().GetCellCenter(cell);
        App().World().Camera.SetCenter(center.X, center.Y);
        Frames();
    }
};

TEST_P(Fingers, ATapMeansTheTileThatItHits) {
    const struct {
        const char* name;
        std::function<bool()> begin;
    } commands[] = {
        {"building", [] { return Play().BuildMode(&ChipModel::Get(ChipModel::ID_CHAYA), -1); }},
        {"a road", [] { return Play().BuildMode(&ChipModel::Get(ChipModel::ID_ROAD), -1); }},
        {"moving", [] { return Play().ReplaceMode(nullptr); }},
        {"removing", [] { return Play().DestructMode(); }},
        {"land", [] { return Play().DevelopMode(); }},
        {"a spirit", [] { return Play().SummonMode(&MonsterData::Get(MonsterData::ID_FIGHTER)); }},
    };
    const Location cursor(21, 21);
    for (const auto& command : commands) {
        for (const int32_t zoom : {60, 100, 200}) {
            // The four cells that share an edge with the cursor's.
            for (const Location& next : {Location(22, 21), Location(21, 22), Location(20, 21), Location(21, 20)}) {
                SCOPED_TRACE(std::string(command.name) + " at " + std::to_string(zoom) + " %");
                command.begin();
                // Zoom before cursor: the camera is centred only after the new zoom has had its
                // frames, and the assertion below makes sure that the cursor is where the tap is
                // reckoned from.
                App().World().Camera.SetZoom(zoom);
                Frames(8);
                PutCursor(cursor);
                ASSERT_EQ(Play().GetCursorLocation(), cursor);
                const auto buildings = Map().AllBuildings().size();
                const Point from = Map().GetCellCenter(cursor), to = Map().GetCellCenter(next);
                // Four fifths of the way to the neighbour's centre: with centres 40 apart the tap
                // is at 32, beyond the shared edge at 20. It is multiplied before it is divided,
                // as 80 / 100 by itself would be 0 in whole numbers.
                Tap(from + (to - from) * 80 / 100);  // a thumb would hit both
                EXPECT_EQ(Play().GetCursorLocation(), next);
                // The tap may only move the cursor. No building appears or goes, no money is spent
                // and no question opens.
                EXPECT_EQ(Map().AllBuildings().size(), buildings);
                EXPECT_EQ(S::Money, 100'000);
                EXPECT_TRUE(IsPlayOnTop());
                Play().ChangeBack();
                Frames();
            }
        }
    }
}

TEST_P(Fingers, ATapOnAnyCellOfTheGhostBuildsWhereItHangs) {
    ChipModel& paddy = ChipModel::Get(ChipModel::ID_FARM);
    paddy.ChangeState(ChipModel::STATE_FINDED);
    const Location cursor(26, 28);
    for (const char* const device : {"drag", "finger"}) {
        // The cursor is the paddy's right bottom cell, and the other two are further cells of the
        // same ghost. A tap on (25, 27) must still build with the corner at (26, 28).
        for (const Location& cell : {cursor, Location(25, 28), Location(25, 27)}) {
            Play().BuildMode(&paddy, -1);
            Frames(8);
            PutCursor(cursor);
            Tap(Map().GetCellCenter(cell), device);
            const Building* const built = Map().GetBuildingFromLocation(cursor.Xi, cursor.Yi);
            ASSERT_TRUE(built) << device << cell.ToString();
            EXPECT_EQ(built->RightBottom(), cursor);
            // Clears the ground, or the next round would find its place taken.
            Map().Destruct(*Map().GetMapchip(cursor.Xi, cursor.Yi), false);
        }
    }
}

TEST_P(Fingers, AChoiceWaitsThreeSecondsForTheFingerToBeLifted) {
    struct Wait {
        int32_t frames;
        int64_t set_back;  // milliseconds of the device's clock
        bool is_late;
    };
    const GameView& view = GameView::GetInstance();
    Human& walker = *App().SearchHuman(*App().GetResidentsList().front());
    // The balloon is to offer a choice, so the tap must hit both the walker and something
    // selectable behind him. Exactly one person may be there, so that it is clear who is meant.
    const auto is_before_a_house = [&] {
        // Smaller y is higher up, so this is 10 above the point that he stands on.
        const Point chest(walker.Position - library::PointF(0, 10));
        const MapChip* const chip = Play().GetTouchCell(chest.X, chest.Y);
        return walker.Visible() && chip && chip->Check(ChipModel::FLAG_SELECT) &&
               Play().GetHumans(chest.X, chest.Y).size() == 1;
    };
    // 30 frames are still within the wait and 60 are past it. In the last case the clock goes back
    // an hour, 3'600'000 milliseconds, and the balloon must go after a single frame instead of
    // waiting for the clock to catch up.
    for (const auto& [frames, set_back, is_late] : {Wait{30, 0, false}, Wait{60, 0, true}, Wait{1, 3'600'000, true}}) {
        ASSERT_TRUE(TickUntil(is_before_a_house, 20000));
        Frames();
        Tap(Point(walker.Position - library::PointF(0, 10)));
        ASSERT_TRUE(view.GetComponentId(GameView::ID_CHOICE));
        Host().clock.utc_milliseconds -= set_back;
        Frames(frames);
        // Looked up again after the frames, because the balloon seen before may be gone by now.
        const library::TouchComponent* const balloon = view.GetComponentId(GameView::ID_CHOICE);
        EXPECT_EQ(balloon != nullptr, !is_late);
        if (balloon) TapArea(balloon->id, balloon->value);
        // A balloon that was still there has been tapped and has opened something; a late one
        // leaves the play on top.
        EXPECT_EQ(IsPlayOnTop(), is_late);
        CloseScreens();
        // A choice may have set the view to follow him, which must not carry over into the next
        // case.
        Play().Follow(nullptr);
    }
}

TEST_P(Fingers, ATapOnTheArcherMeansHisTower) {
    // A neighbour at the corner of the tower, for which a tap on the archer could be mistaken.
    Map().Build(ChipModel::ID_CHAYA, 21, 21, true);
    const MapChip* const tower = Map().Build(ChipModel::ID_ARCHER, 22, 22, true);
    PutCursor({22, 22});
    // The width is part of the name, so the devices do not overwrite each other's picture.
    Shot("archer_" + std::to_string(GetParam().width));
    int32_t seen = 0;
    for (int32_t rise = 0; rise < 80; ++rise) {
        // Goes up from the tower's centre one step at a time and tests just the points where the
        // building says that it has its figure.
        const Point place = tower->GetCenter() - Point(0, rise);
        if (!tower->Building()->HasObjectAt(place)) continue;
        ++seen;
        EXPECT_EQ(Play().GetTouchCell(place.X, place.Y), tower) << rise;
    }
    // Without this the loop would pass even if no point had been tested.
    EXPECT_GT(seen, 10) << "He is not where he is drawn.";
}

TEST_P(Fingers, ATapOnADancerMeansHerStageAndOneOnTheBoatItsPond) {
    const auto expect_taps = [](const MapChip& anchor, std::span<const Point> figures, int32_t height) {
        for (const Point& foot : figures) {
            for (const int32_t aside : {-3, 0, 3}) {
                for (int32_t rise = 2; rise < height; ++rise) {
                    // The figure's own height H and the rise are both taken off: a foot at Y 200
                    // with H 5 and a rise of 2 is tapped at 193.
                    const MapChip* const touched = Play().GetTouchCell(foot.X + aside, foot.Y - foot.H - rise);
                    // Compares buildings and not cells, since a large building covers several
                    // cells and any of them will do. An empty place counts as no building and
                    // fails.
                    EXPECT_EQ(touched ? touched->Building() : nullptr, anchor.Building()) << aside << ", " << rise;
                }
            }
        }
    };
    for (const int32_t frame : {0, 1}) {  // turned each way
        MapChip& stage = library::Deref(Map().Build(ChipModel::ID_KAGURA, 23, 20, frame, true));
        expect_taps(stage, library::Deref(stage.Building()->GetExtension<Kagura>()).GetDancerPositions(), 25);
        // The pond goes to the same cells, so the stage must be cleared first.
        Map().Destruct(stage, false);
        MapChip& pond = library::Deref(Map().Build(ChipModel::ID_HUNAASOBI, 23, 20, frame, true));
        const Point boat = library::Deref(pond.Building()->GetExtension<Hunaasobi>()).GetShipPoints()[0];
        // The boat is passed as a list of one point, and tried to a height of 8 where the dancers
        // are tried to 25.
        expect_taps(pond, {{boat}}, 8);
        Map().Destruct(pond, false);
    }
}

// Whole, and not behind the bar, what stands on it, or the keys at its ends.
TEST_P(Fingers, ACommandsButtonsAreInViewWhereverItsCursorIs) {
    // Lengths in units of the view: the strip at the bottom to be kept free, the height of the
    // keys before scaling, the room that a portrait takes on the left while summoning, and the
    // least width of a whole button.
    constexpr int32_t BARS = 18, KEYS = 40, PORTRAIT = 40, WHOLE = 30;
    const GameView& view = GameView::GetInstance();
    const int32_t width = view.GetGameWidth(), height = view.GetGameHeight();
    int32_t left = 0, free = 0;
    // Fills in where the free stretch of the bottom begins and how wide it is.
    view.GetBottomSize(left, free);
    const std::function<bool()> commands[] = {
        [] { return Play().BuildMode(&ChipModel::Get(ChipModel::ID_CHAYA), -1); },
        [] { return Play().DestructMode(); },
        [] { return Play().SummonMode(&MonsterData::Get(MonsterData::ID_FIGHTER)); },
    };
    for (const auto& begin : commands) {
        begin();
        Frames(8);
        const int32_t portrait = Play().state_ == GameForm::STATE_SUMMON ? PORTRAIT : 0;
        // Tries cursors in a grid over the view, 30 apart, so that the buttons are also pushed
        // towards each edge.
        for (int32_t y = 25; y < height; y += 30) {
            for (int32_t x = 5; x < width; x += 30) {
                SCOPED_TRACE(testing::Message() << Play().state_.Name() << " " << x << ", " << y);
                // The camera's position turns a point of the view into one of the world, so the
                // grid stays on the view wherever the camera is.
                App().World().SetCursor(Point(App().World().Camera.Position()) + Point(x, y));
                Frames();
                int32_t count = 0;
                for (const auto& area : view.GetComponents()) {
                    if (area->id != GameView::ID_BUILDCMD) continue;
                    ++count;
                    const int32_t bottom = area->y + area->height;
                    // The scale is in percent: 40 at 150 makes 60, so in a view 360 high a button
                    // reaching below 300 is low. Low buttons must fit between the keys, while
                    // higher ones have the whole width.
                    const bool is_low = bottom > height - KEYS * GameView::GetSideSoftScale() / 100;
                    EXPECT_GE(area->x, is_low ? left + portrait : 0);
                    EXPECT_LE(area->x + area->width, is_low ? left + free : width);
                    EXPECT_LE(bottom, height - BARS);
                    // An area is cut off at the edge of the view, so a button that is half outside
                    // would pass the checks above and shows only by being narrow.
                    EXPECT_GE(area->width, WHOLE) << "areas end at the edge";
                }
                // Guards against a pass with no button found.
                EXPECT_GT(count, 0);
            }
        }
        Play().ChangeBack();
        Frames();
    }
}

// A touch begins on something in the town, a screen opens before it ends, and it is lifted while
// that screen is on top. Afterwards the map must answer to a new drag as usual.
TEST_P(Fingers, ATouchCountsAlsoAfterANoticeThatOpenedUnderTheLastOne) {
    const Location cursor(24, 24);
    Building& house = *library::Deref(Map().Build(ChipModel::ID_CHAYA, 22, 21, true)).Building();
    // Hold takes points of the view, so places in the town are converted here.
    const auto on_view = [](const Point& place) { return Point(App().World().GetScreenPosition(place.X, place.Y)); };
    const auto find_ghost = [&] { return on_view(Map().GetCellCenter(cursor)); };
    const auto build = [] { Play().BuildMode(&ChipModel::Get(ChipModel::ID_CHAYA), -1); };
    // What the touch can begin on. The place is looked up only after begin has run and frames have
    // passed, since the button and the tip are not there before.
    const struct {
        const char* name;
        std::function<void()> begin;
        std::function<Point()> find;
    } cases[] = {
        {"tips", [&] { house.AddTip(ItemData::Get(0), 1); },
         [&] { return on_view(Point(house.GetFukidashiPosition())); }},
        {"a building", build, find_ghost},
        {"a shikigami", [] { Play().SummonMode(&MonsterData::Get(MonsterData::ID_FIGHTER)); }, find_ghost},
        {"off a button", build,
         [] {
             const auto* const button =
                 GameView::GetInstance().GetComponent(GameView::ID_BUILDCMD, GameForm::BUILDCMD_OK);
             return Point(library::Deref(button).x + button->width / 2, button->y + button->height / 2);
         }},
    };
    const framework::Camera& camera = App().World().Camera;
    for (const auto& c : cases) {
        for (const std::string device : {"finger", "drag"}) {
            // Each move goes 12 further down, so the touch has travelled 24 or 48 when the screen
            // opens.
            for (const int32_t moves : {2, 4}) {
                SCOPED_TRACE(testing::Message() << c.name << ", " << device << ", " << moves);
                c.begin();
                Frames(8);
                PutCursor(cursor);
                const Point from = c.find();
                for (int32_t i = 0; i <= moves; ++i) {
                    Hold(device, i == 0 ? engine::TouchPhase::Began : engine::TouchPhase::Moved,
                         from + Point(0, 12 * i));
                    Frames();
                }
                // Opened while the finger is still down, so its lifting arrives when the play is
                // no longer on top.
                Open(screens::MakeHotelInfo());
                Hold(device, engine::TouchPhase::Ended, from);
                Frames(2);
                CloseScreens();
                // Clicking must be possible again once the screen is closed.
                EXPECT_TRUE(camera.ClickEnable);
                const library::PointF view = camera.Position();
                // A complete new drag, from (200, 200) to (260, 240). The camera moves only if
                // nothing is left of the interrupted touch.
                Do(device + " 200 200 260 240 6");
                EXPECT_NE(camera.Position(), view);
                Play().ChangeBack();
                Frames();
            }
        }
    }
}

// A wide screen, a squarer one and an upright one. The suffix is made from the width, such as
// of1280, so a device added here needs a width of its own: test names must differ.
INSTANTIATE_TEST_SUITE_P(, Fingers,
                         testing::Values(RunningGame::Device{1280, 720, "ja"}, RunningGame::Device{1024, 768, "en"},
                                         RunningGame::Device{720, 1280, "ja"}),
                         [](const auto& info) { return "of" + std::to_string(info.param.width); });

}  // namespace
}  // namespace game
