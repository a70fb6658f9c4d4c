// What a fresh player with an upright phone meets: he has nothing but his fingers.
#include "game/data/monster_data.h"
#include "game/forms/parts/menu_component.h"
#include "game/forms/screens/build/facilities.h"
#include "tests/game/forms/screens/exhibits.h"
#include "tests/game/forms/screens/grown_town.h"

namespace game {
namespace {

// Plays by touch on an upright screen, and on a wide one for the menu's layout. The helpers write
// gestures as scripts for Do, and the tests then read the drawn texts, the name of the top screen
// or the view's scroll and selection values. Finger takes places already in screen units, while
// Drag starts from a component in layout units and converts them. Components are looked up again
// after a gesture, because their places may have changed.
class Phone : public GameTest {
protected:
    Phone() : GameTest({720, 1280, "ja"}) {}

    void Finger(const std::string& place) { Do("finger " + place + " " + place + " 2\nwait 3"); }
    // More frames over the same way make a slower finger, on which the slide over the cells
    // depends.
    void Drag(const library::TouchComponent& from, const library::Point& to, int32_t frames) {
        const auto& view = GameView::GetInstance();
        const auto [x1, y1] = view.LocalTouchToScreen(from.x + from.width / 2, from.y + from.height / 2);
        const auto [x2, y2] = view.LocalTouchToScreen(to.X, to.Y);
        std::string step = "finger";
        for (const int32_t number : {x1, y1, x2, y2, frames}) step += " " + std::to_string(number);
        Do(step + "\nwait 3");
    }
    // Compares whole texts, so a word that merely contains an M or a C does not count.
    bool HasKeyNames() const {
        return std::ranges::any_of(Texts(), [](const engine::DrawnText& drawn) {
            return drawn.text == "Shift" || drawn.text == "Esc" || drawn.text == "M" || drawn.text == "C";
        });
    }
};

// Touches must leave the key names hidden, one real key brings them out, and the next touch hides
// them again. So the last device used decides, not the kind of screen.
TEST_F(Phone, ThePadOnTheScreenIsNoKeyboard) {
    const std::string pull = "360 1232", lower = "62 1238", right = "510 1105";
    Finger(pull);
    Shot("pad_pulled");
    Finger(lower);
    Shot("pad_closed");
    EXPECT_FALSE(HasKeyNames());
    NewGame();
    Finger(pull);
    Finger(right);
    Finger(lower);
    Shot("pad_town");
    EXPECT_FALSE(HasKeyNames());
    Do("key right");
    Shot("pad_key");
    EXPECT_TRUE(HasKeyNames());
    Finger("360 600");
    EXPECT_FALSE(HasKeyNames());
}

TEST_F(Phone, AFingerSlidesThroughTheMenuAndDecidesWhereItIsLifted) {
    GrowTown(*this);
    Open(screens::MakeMainMenu());
    Frames(20);
    // Belongs to the open menu, so it is read before the slide below puts another screen on top.
    const auto& menu = *Top()->GetComponent<MenuComponent>();
    Finger("200 430");
    EXPECT_TRUE(menu.IsExpand());
    EXPECT_EQ(TopName(), "TYPE_MAIN_MENU");
    // A touch that stays in place has opened the menu; this one moves, and the entry under its end
    // is the one chosen.
    Do("finger 200 340 340 430 9\nwait 5");  // over the opened menu's other entries
    EXPECT_EQ(TopName(), "TYPE_RESIDENTS_LIST");
}

class Tablet : public GameTest {
protected:
    Tablet() : GameTest({1024, 768, "ja"}) {}
};

TEST_F(Tablet, WorkUnderWayCoversNoneOfTheMenusFigures) {
    NewGame();
    CloseScreens();
    S::Money = 1'000'000;
    Map().Build(ChipModel::ID_TOWN_HALL, 26, 26, true);
    // Four buildings side by side, x 17 to 20, give the four lines of work that are counted below.
    for (int32_t xi = 17; xi < 21; ++xi) {
        StartRenovation(*Map().Build(ChipModel::ID_CHAYA, xi, 17, true)->Building());
    }
    MonsterData::Get(MonsterData::ID_FIGHTER).StartUpdate();
    CloseScreens();
    Open(screens::MakeMainMenu());
    Frames(20);
    Shot("works");
    // Gives the heights of the texts that contain the part, sorted from top to bottom, so front is
    // the highest line and back the lowest.
    const auto find_row = [this](std::string_view part) {
        std::vector<float> rows;
        for (const engine::DrawnText& drawn : Texts()) {
            if (drawn.text.find(part) != std::string::npos) rows.push_back(static_cast<float>(drawn.y));
        }
        std::ranges::sort(rows);
        return rows;
    };
    const std::vector<float> jobs = find_row("の改装"), training = find_row("の育成"), title = find_row("の文化度");
    // The sizes must hold before front, back and the indices below are used.
    ASSERT_EQ(jobs.size(), 4u);
    ASSERT_EQ(training.size(), 1u);
    ASSERT_EQ(title.size(), 1u);
    EXPECT_LT(training[0], jobs.front());
    // With jobs 20 apart and the last at 160, the title must lie below 176: nearly a full line of
    // room, so the two do not overlap.
    EXPECT_GT(title[0] - jobs.back(), (jobs[1] - jobs[0]) * 0.8F);
}

TEST_F(Phone, EveryListIsMovedByItsBar) {
    SetPainting(false);
    GrowTown(*this);
    const auto& view = GameView::GetInstance();
    int32_t lists = 0;
    for (const Exhibit& exhibit : GetExhibits()) {
        // On the makers' own screen for trying battles arrows lie upon the bar.
        if (exhibit.is_in_raid || exhibit.type == ScreenType::TYPE_BATTLE_TEST) continue;
        exhibit.open();
        // The screen is opened once, so each view's steps go on from where the former left it.
        for (const std::string& steps : exhibit.views) {
            Do(steps);
            const std::string name = TopName();
            const library::TouchComponent* const bar = view.GetScrollBarComponent();
            // Compares the visible rows with all rows; a list that fits has nothing to move. With
            // 30 rows and 8 visible, the last position is 22.
            if (!bar || bar->option->args[1] >= bar->option->args[0]) continue;
            ++lists;
            SCOPED_TRACE(name);
            const int32_t x = bar->x + bar->width / 2, last = bar->option->args[0] - bar->option->args[1];
            const auto pull = [&](int32_t y) {
                // Fetches the bar anew, since the thumb has moved after each pull.
                Drag(*view.GetScrollBarComponent(), {x, y}, 2);
                return GameView::Get(GameView::VALUE_SCROLL);
            };
            const auto tap = [&](int32_t y) {
                Tap(x, y);
                return GameView::Get(GameView::VALUE_SCROLL);
            };
            // The order matters: the list is first brought to 0, where a tap on the thumb must
            // change nothing, then to its end, so that the last tap has somewhere to go back to.
            EXPECT_EQ(pull(0), 0);
            const library::TouchComponent& top = *view.GetScrollBarComponent();
            EXPECT_EQ(tap(top.y + top.height / 2), 0) << "a tap on the thumb";
            EXPECT_EQ(pull(view.GetGameHeight() - 1), last);
            // Halfway between the top of the track and the top of the thumb, so the tap falls
            // above the thumb and must move the list back.
            EXPECT_LT(tap((view.GetScrollBgComponent()->y + view.GetScrollBarComponent()->y) / 2), last);
            ASSERT_EQ(TopName(), name);
        }
        CloseScreens();
    }
    // Lists without a working bar are skipped above, so this keeps the test from passing on hardly
    // any.
    EXPECT_GT(lists, 15);
}

TEST_F(Phone, AFingerThatLeavesTheCellsMovesThem) {
    GrowTown(*this);
    Open(SubForm::Make(ScreenType::TYPE_BUILD));
    const auto slide = [this](int32_t cell, int32_t way, int32_t frames) {
        // The cell is named by its number in the whole list, not by its place on the screen, and
        // must be on display to be found.
        const library::TouchComponent& area =
            library::Deref(GameView::GetInstance().GetComponent(GameView::ID_SLIST, GameView::VALUE_SELECT | cell));
        Drag(area, {area.x + area.width / 2, area.y + area.height / 2 + way}, frames);
        return std::pair(GameView::Get(GameView::VALUE_SCROLL), GameView::Get(GameView::VALUE_SELECT));
    };
    constexpr int32_t COLUMNS = 2, ROWS = 4;
    // Starts on the lower right cell, (4 - 1) * 2 + 1 = 7, and goes down slowly. Scroll counts
    // rows: at 5 the selection must be (5 + 3) * 2 + 1 = 17, again the lower right one.
    const auto [scrolled, last] = slide((ROWS - 1) * COLUMNS + 1, 70, 60);
    EXPECT_GT(scrolled, ROWS);
    EXPECT_EQ(last, (scrolled + ROWS - 1) * COLUMNS + 1);
    // Now from the upper left cell, number 10 when scroll is 5, and upwards. The list must go back
    // and the selection stay in the top row's first cell.
    const auto [back, first] = slide(scrolled * COLUMNS, -120, 3);  // a slow finger would turn the tabs on its way
    EXPECT_LT(back, scrolled);
    EXPECT_EQ(first, back * COLUMNS);
    EXPECT_EQ(GameView::Get(GameView::VALUE_PAGE), 0);
}

}  // namespace
}  // namespace game
