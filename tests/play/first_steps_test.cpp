// The first minutes of a new player, who has only one thing in his hands. ./check plays four of the 32 combinations of
// device, language and size; the command `first_steps` beside this file plays them all.
#include <algorithm>
#include <map>
#include <sstream>

#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/game_form.h"
#include "game/save/s.h"
#include "game/shared/macro.h"
#include "game/state/app_data.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"
#include "library/language/language.h"
#include "tests/play/robot/hands.h"
#include "tests/play/robot/town_plan.h"

namespace game {
namespace {

using library::Location;
using library::Point;

// Name() uses these as indices into NAMES, so both need the same order.
enum class Means { Mouse, Touch, Keys, Controller };

struct Player {
    Means means;
    const char* language;
    int32_t width, height;

    // Serves as test name and as the start of picture names, such as Mouse_ja_1280x720. GoogleTest
    // takes only letters, digits and underscores there.
    std::string Name() const {
        constexpr const char* NAMES[] = {"Mouse", "Touch", "Keys", "Controller"};
        return std::string(NAMES[int(means)]) + "_" + language + "_" + std::to_string(width) + "x" +
               std::to_string(height);
    }
};

class FirstSteps : public GameTest, public testing::WithParamInterface<Player> {
protected:
    // GoogleTest sets the parameter before it makes the fixture, so the device can start with its
    // size and language.
    FirstSteps()
        : GameTest(Device{
              .width = GetParam().width, .height = GetParam().height, .language = GetParam().language, .seed = 1}) {}

    // Decides between the two ways to play: touching a pixel, or moving a selection with buttons.
    static bool Points() { return GetParam().means == Means::Mouse || GetParam().means == Means::Touch; }

    void Touch(const Point& pixel) {
        const std::string place = std::to_string(pixel.X) + " " + std::to_string(pixel.Y);
        // The finger goes down and up at the same pixel, so it drags nothing.
        hands_.Step(GetParam().means == Means::Mouse ? "tap " + place : "finger " + place + " " + place + " 2");
    }
    // They are named as on the controller.
    void Push(const std::string& buttons) {
        // Buttons without an entry, such as the directions, have the same name as their keys.
        static const std::map<std::string, std::string> KEYS = {{"a", "return"}, {"b", "escape"}, {"r", "m"}};
        // Several buttons, as in "up a", are pushed one after another.
        std::istringstream names(buttons);
        for (std::string name; names >> name;) {
            if (GetParam().means == Means::Controller) hands_.Step("pad " + name);
            else hands_.Step("key " + (KEYS.contains(name) ? KEYS.at(name) : name));
        }
    }

    // What says `text` is touched, or else reached and decided with the buttons.
    void Take(std::string_view text, const std::string& buttons) {
        hands_.Wait(10);
        const std::optional<Point> place = hands_.Find(text);
        // Players with buttons must see the text too, though they do not aim at it. Whether
        // `buttons` really lead to it is not checked here.
        if (!place) hands_.Fail("sees no " + std::string(text));
        if (!Points()) return Push(buttons);
        const std::string before = TopName();
        Touch(*place);
        hands_.Wait(4);
        // A first touch may only have selected the entry. If the same screen is still on top and
        // still shows the text, it is touched once more; otherwise a second touch could hit
        // something on the next screen.
        if (before == TopName() && hands_.Sees(text)) Touch(*place);
    }
    void PushTowards(const Point& way) {
        // One push along the longer distance: (30, -10) goes right. Callers measure again after
        // each push.
        if (std::abs(way.X) > std::abs(way.Y)) Push(way.X > 0 ? "right" : "left");
        else Push(way.Y > 0 ? "down" : "up");
    }

    void TakeFromBuildMenu(std::string_view tab, std::string_view entry) {
        OpenBuildMenu();
        if (Points()) Take(tab, "");
        for (int32_t i = 0; !hands_.Sees(entry); ++i) {
            if (i == 20) hands_.Fail("finds no " + std::string(entry));
            Push("right");
        }
        Look("build");
        // The bar below the menu names what is selected as well, but takes no touch.
        const engine::DrawnText& text =
            *std::ranges::find(Texts(), std::string(Macro::LT(entry)), &engine::DrawnText::text);
        const Point place(library::ToInt(text.x) + text.size, library::ToInt(text.y) + text.size / 2);
        if (Points()) {
            // The second touch is for a first one that only selected; once the menu has gone, it
            // would land in the town.
            for (int32_t i = 0; i < 2 && TopName() == "TYPE_BUILD"; ++i) Touch(place);
            return;
        }
        // Moves the selection until its cell surrounds the entry's text. The cell is looked up
        // anew each time, as every push can move it.
        for (int32_t i = 0; !GetSelectedCell().Contains(place.X, place.Y); ++i) {
            if (i == 20) hands_.Fail("does not get to " + std::string(entry));
            PushTowards(place - GetSelectedCell().Center());
        }
        Push("a");
    }
    // Of the build menu, in pixels.
    static library::Rect GetSelectedCell() {
        const GameView& view = GameView::GetInstance();
        // The list's cells are found by their index joined with this flag; the index is that of
        // the current selection.
        const int32_t value = GameView::VALUE_SELECT | GameView::Get(GameView::VALUE_SELECT);
        const library::TouchComponent& cell = library::Deref(view.GetComponent(GameView::ID_SLIST, value));
        const auto [left, top] = view.LocalTouchToScreen(cell.x, cell.y);
        // Both corners are converted, so that the size comes out in pixels as well.
        const auto [right, bottom] = view.LocalTouchToScreen(cell.x + cell.width, cell.y + cell.height);
        return {left, top, right - left, bottom - top};
    }

    void GoOn() {
        if (Points()) Touch({Host().host.screen->Width() / 2, Host().host.screen->Height() / 2});
        else Push("a");
    }
    void ReadUntil(const std::function<bool()>& condition) {
        // The condition is looked at before anything is done, so nothing is touched if it already
        // holds. Otherwise each round either lets the town run or answers the screen on top of it,
        // and 3000 rounds without success fail the test.
        for (int32_t i = 0; !condition(); ++i) {
            if (i == 3000) hands_.Fail("waits in vain");
            SetPainting(!IsPlayOnTop());  // nobody looks at a town that only waits
            if (IsPlayOnTop()) hands_.Wait();
            else GoOn();
        }
        SetPainting(true);
        // The town went on unpainted, so its picture must be made afresh before the next shot.
        if (App().FindMap()) Map().Redraw();
    }
    void ReadAll() { ReadUntil(IsPlayOnTop); }
    void Look(const std::string& name) {
        hands_.Wait(8);
        // Counting from 10 keeps the pictures in the order of play when sorted by name, as in
        // Mouse_ja_1280x720-10-title.
        Shot(GetParam().Name() + "-" + std::to_string(10 + looks_++) + "-" + name);
    }

    void OpenBuildMenu() {
        ReadAll();
        Take("メニュー", "r");
        Look("menu");
        Take("建築", "a");
        ReadUntil([] { return TopName() == "TYPE_BUILD"; });
    }
    void DecideAt(const Location& cell) {
        ReadAll();
        hands_.Wait(10);
        // Measures the way again each round, since the cursor moves. A pointing player touches the
        // cell itself, the others go one push at a time.
        for (int32_t i = 0; Play().GetCursorLocation() != cell; ++i) {
            if (i == 100) hands_.Fail("does not get the cursor to " + cell.ToString());
            const Point way = Map().GetCellCenter(cell) - App().World().Cursor();
            if (Points()) Touch(robot::Hands::ToPixel(Map().GetCellCenter(cell)));
            else PushTowards(way);
            hands_.Wait(Points() ? 8 : 1);
        }
        Look("cursor");
        // The touches above only brought the cursor here; this one decides.
        if (Points()) Touch(robot::Hands::ToPixel(Map().GetCellCenter(cell)));
        else Push("a");
    }
    void BackToTown() {
        // Being on top is not enough: while a place is still being chosen, the town is on top as
        // well.
        for (int32_t i = 0; !IsPlayOnTop() || Play().IsCursorState(); ++i) {
            if (i == 300) hands_.Fail("finds no way back");
            hands_.Wait(10);
            const std::optional<Point> back = hands_.Find("戻る");
            if (!back) GoOn();
            else if (Points()) Touch(*back);
            else Push("b");
        }
    }
    // Beside the street, and in sight of the cursor.
    static Location FindSite(int32_t model) {
        // The plan is made from the map as it is now, so a site found earlier is no longer offered
        // once it is built on. Without any site, value() throws and the test fails.
        return robot::TownPlan(Map()).FindSite(ChipModel::Get(model)).value().anchor;
    }

    robot::Hands hands_{*this};
    int32_t looks_ = 0;
};

TEST_P(FirstSteps, LeadFromTheTitleToTheFirstIncomeAndBackIntoTheSavedTown) {
    // Needed twice, for the new game and after the restart.
    const auto open_slots = [this] {
        hands_.WaitFor([this] { return hands_.Sees("開始"); }, "the title", 1000);
        Look("title");
        Take("開始", "a");
    };
    open_slots();
    Look("slots");
    Take("空きスロット", "a");
    Look("lands");
    Take("都の盆地", "a");
    Look("name");
    Take(library::Language::Japanese() ? "決" : "C", "a");  // its button is set letter by letter
    ReadUntil([] { return App().FindMap() && Play().IsAlive(); });
    hands_.Wait(30);
    Look("greeting");
    // The player may not build at first; being able to build roads shows that the greeting has got
    // that far.
    ReadUntil([] { return ChipModel::Get(ChipModel::ID_ROAD).IsBuildPossible() && IsPlayOnTop(); });
    Look("town");

    // Noted before building, as only a growing number proves that somebody has moved in.
    const int32_t people = App().GetResidentsNum();
    TakeFromBuildMenu("庭と道", "住民募集");
    DecideAt(FindSite(ChipModel::ID_IMMIGRANT));
    BackToTown();
    ReadUntil([&] { return App().GetResidentsNum() > people; });
    Look("newcomer");
    ReadUntil([] { return ChipModel::Get(ChipModel::ID_CHAYA).IsBuildPossible(); });
    BackToTown();

    TakeFromBuildMenu("くらし", "茶屋");
    // Kept to the end, where the loaded town must have the teahouse at this very place.
    const Location site = FindSite(ChipModel::ID_CHAYA);
    DecideAt(site);
    BackToTown();
    // Stops here on failure, since the income awaited below is to come from this building.
    ASSERT_EQ(Map().GetMapChipFromLocation(site)->ModelId(), ChipModel::ID_CHAYA);

    TakeFromBuildMenu("庭と道", "土の道");
    const Location road = FindSite(ChipModel::ID_CHAYA);
    DecideAt(road);
    // A road takes two decisions where the teahouse took one; both at the same cell give a single
    // piece.
    DecideAt(road);
    BackToTown();
    EXPECT_EQ(Map().GetMapChipFromLocation(road)->ModelId(), ChipModel::ID_ROAD);

    ReadUntil([] { return App().recordReports_[0][AppData::REPORTTYPE_IN][AppData::REPORT_FACILITY] > 0; });
    Look("income");
    ReadAll();
    Take("メニュー", "r");
    // Buttons reach this entry by going up once, so a new order of the menu breaks only the
    // players with buttons.
    Take("ｼｽﾃﾑ", "up a");
    Take("セーブ", "a");
    Look("saved");
    // Read before going back to the town, where time runs on and could change the money.
    const int64_t money = S::Money;
    const std::string name = S::strName;
    BackToTown();

    Restart();
    open_slots();
    // The list of slots shows the saved name, which leads to the right one.
    Take(name, "a");
    Take("続きから", "a");
    ReadUntil([] { return App().FindMap() && Play().IsAlive(); });
    EXPECT_EQ(S::Money, money);
    EXPECT_EQ(Map().GetMapChipFromLocation(site)->ModelId(), ChipModel::ID_CHAYA);
    Look("again");
}

std::vector<Player> ListEverybody() {
    std::vector<Player> players;
    // Four sizes, two languages and four means make the 32.
    for (const auto& [width, height] : {std::pair(1280, 720), {1920, 1080}, {720, 1280}, {2048, 1536}}) {
        for (const char* const language : {"ja", "en"}) {
            for (const Means means : {Means::Mouse, Means::Touch, Means::Keys, Means::Controller})
                players.push_back({means, language, width, height});
        }
    }
    return players;
}

std::string NamePlayer(const testing::TestParamInfo<Player>& test) { return test.param.Name(); }

// Each means once and each language twice; of the sizes, 1920x1080 is played only in the full set.
INSTANTIATE_TEST_SUITE_P(By, FirstSteps,
                         testing::Values(Player{Means::Mouse, "ja", 1280, 720}, Player{Means::Touch, "en", 720, 1280},
                                         Player{Means::Keys, "en", 2048, 1536},
                                         Player{Means::Controller, "ja", 720, 1280}),
                         NamePlayer);
// GoogleTest skips what begins with DISABLED_ unless told to run disabled tests too.
INSTANTIATE_TEST_SUITE_P(DISABLED_Everybody, FirstSteps, testing::ValuesIn(ListEverybody()), NamePlayer);

}  // namespace
}  // namespace game
