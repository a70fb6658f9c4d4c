// What a fresh player with an upright phone meets: he has nothing but his fingers.
#include <set>

#include "framework/ui/window.h"
#include "game/data/monster_data.h"
#include "game/forms/parts/menu_component.h"
#include "game/forms/screens/build/facilities.h"
#include "tests/game/forms/screens/exhibits.h"
#include "tests/game/forms/screens/grown_town.h"

namespace game {
namespace {

using framework::Window;

class Phone : public GameTest {
protected:
    Phone() : GameTest({720, 1280, "ja"}) {}

    std::string Find(std::string_view name) const {
        const auto drawn = std::ranges::find(Texts(), name, &engine::DrawnText::text);
        if (drawn == Texts().end()) throw std::runtime_error(std::string(name) + " is not on the screen");
        return std::to_string(static_cast<int>(drawn->x)) + " " + std::to_string(static_cast<int>(drawn->y));
    }
    void Finger(const std::string& place) { Do("finger " + place + " " + place + " 2\nwait 3"); }
    bool HasKeyNames() const {
        return std::ranges::any_of(Texts(), [](const engine::DrawnText& drawn) {
            return drawn.text == "Shift" || drawn.text == "Esc" || drawn.text == "M" || drawn.text == "C";
        });
    }
};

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

TEST_F(Phone, ADragPressesNothingWhereItEnds) {
    GrowTown(*this);
    Open(SubForm::MakeDialog("周回データを使いますか？", "はい\tいいえ"));
    Do("finger 300 200 300 700 5\nwait 12");
    EXPECT_EQ(TopName(), "TYPE_DIALOG");
    Finger("300 700");
    EXPECT_TRUE(IsPlayOnTop());

    Open(SubForm::Make(ScreenType::TYPE_CONFIG));
    const int32_t volume = S::System::BgmLevel;
    Do("finger 290 700 290 465 5\nwait 5");  // onto the minus
    Shot("config_dragged");
    EXPECT_EQ(S::System::BgmLevel, volume);
    CloseScreens();

    Open(screens::MakeMainMenu());
    Frames(20);
    const auto& menu = *Top()->GetComponent<MenuComponent>();
    Do("finger 500 500 200 400 5\nwait 5");
    Shot("menu_dragged");
    EXPECT_FALSE(menu.IsExpand());
    Finger("200 430");
    Shot("menu_tapped");
    EXPECT_TRUE(menu.IsExpand());
    Do("finger 500 800 340 430 5\nwait 5");
    Shot("menu_sub_dragged");
    EXPECT_EQ(TopName(), "TYPE_MAIN_MENU");
    Do("finger 200 430 340 430 5\nwait 5");
    EXPECT_EQ(TopName(), "TYPE_MAIN_MENU");
    Finger("340 430");
    EXPECT_EQ(TopName(), "TYPE_RESIDENTS_LIST");
}

TEST_F(Phone, ATapOnTheChosenBuildingTakesIt) {
    GrowTown(*this);
    ChipModel& tea_house = ChipModel::Get(ChipModel::ID_CHAYA);
    Open(screens::MakeBuildMenuOn(&tea_house, nullptr));
    Frames(10);
    const std::string chosen = Find("茶屋"), other = Find("米蔵");
    Finger(other);
    EXPECT_EQ(TopName(), "TYPE_BUILD") << "it chooses another one";
    Finger(chosen);
    EXPECT_EQ(TopName(), "TYPE_BUILD");
    Finger(chosen);
    EXPECT_EQ(Play().state_, GameForm::STATE_BUILD);
    EXPECT_EQ(Play().command_.buildModel_, &tea_house);

    Press(Soft::MODORU);
    Frames(10);
    ASSERT_EQ(TopName(), "TYPE_BUILD");
    Finger(chosen);
    EXPECT_EQ(Play().state_, GameForm::STATE_BUILD) << "it was in hand, and is proposed";
}

TEST_F(Phone, TheChosenRowOpensAtATapAndOnlyWhatSpendsTakesTwoAndSaysSo) {
    GrowTown(*this);
    ItemData& rice = ItemData::Get(10);
    for (ItemData* const item : ItemData::data()) item->stock_ = 0;
    rice.AddStock(8);
    CloseScreens();
    Open(screens::MakeItemList());
    Frames(30);
    Finger(Find(rice.name_));
    EXPECT_EQ(TopName(), "TYPE_USEITEM_BUILD_SELECT");

    Character& resident = *App().GetResidentsList().front();
    const struct {
        screens::ScreenPtr list;
        std::string row;
        std::string_view hint;
    } uses[] = {
        {screens::MakeUseItemBuildSelect(rice), "茶屋", "もう一度押すと使います"},
        {screens::MakeUseItemCharaSelect(rice), resident.name_, "もう一度押すと贈ります"},
        {screens::MakeUseItemSelect(AShop()), rice.name_, "もう一度押すと使います"},
        {screens::MakeUseItemSelect(resident), rice.name_, "もう一度押すと贈ります"},
    };
    for (const auto& use : uses) {
        CloseScreens();
        Open(use.list);
        Frames(30);
        const std::string row = Find(use.row);
        const int64_t held = rice.GetStock();
        EXPECT_FALSE(Shows(use.hint));
        Finger(row);
        EXPECT_EQ(rice.GetStock(), held) << use.row;
        Frames(30);
        EXPECT_TRUE(Shows(use.hint)) << use.row;
        Finger(row);
        EXPECT_EQ(rice.GetStock(), held - 1) << use.row;
    }
}

TEST_F(Phone, TheShopSaysThatASecondTapBuys) {
    GrowTown(*this);
    ItemData& rice = ItemData::Get(10);
    for (ItemData* const item : ItemData::data()) item->saleNum_ = item == &rice ? 2 : 0;
    Open(screens::MakeShop());
    Frames(30);
    EXPECT_FALSE(Shows("もう一度押すと購入します"));
    Finger(Find(rice.name_));
    const int64_t held = rice.GetStock();
    EXPECT_TRUE(Shows("もう一度押すと購入します"));
    Frames(30);
    Finger(Find(rice.name_));
    EXPECT_GT(rice.GetStock(), held);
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
    for (int32_t xi = 17; xi < 21; ++xi) {
        StartRenovation(*Map().Build(ChipModel::ID_CHAYA, xi, 17, true)->Building());
    }
    MonsterData::Get(MonsterData::ID_FIGHTER).StartUpdate();
    CloseScreens();
    Open(screens::MakeMainMenu());
    Frames(20);
    Shot("works");
    const auto find_row = [this](std::string_view part) {
        std::vector<float> rows;
        for (const engine::DrawnText& drawn : Texts()) {
            if (drawn.text.find(part) != std::string::npos) rows.push_back(static_cast<float>(drawn.y));
        }
        std::ranges::sort(rows);
        return rows;
    };
    const std::vector<float> jobs = find_row("の改装"), training = find_row("の育成"), title = find_row("の文化度");
    ASSERT_EQ(jobs.size(), 4u);
    ASSERT_EQ(training.size(), 1u);
    ASSERT_EQ(title.size(), 1u);
    EXPECT_LT(training[0], jobs.front());
    EXPECT_GT(title[0] - jobs.back(), (jobs[1] - jobs[0]) * 0.8F);
}

// Wherever in the window it comes down.
TEST_F(Phone, ASwipeMovesEveryListAndDecidesNothing) {
    SetPainting(false);
    GrowTown(*this);
    const auto& view = GameView::GetInstance();
    const auto is_long = [](const auto& area) {
        return area->id == GameView::ID_VSCROLLBAR && area->option->args[1] < area->option->args[0];
    };
    int32_t lists = 0;
    for (const Exhibit& exhibit : GetExhibits()) {
        if (exhibit.is_in_raid) continue;
        exhibit.open();
        for (const std::string& steps : exhibit.views) {
            Do(steps);
            const std::string name = TopName();
            if (std::ranges::none_of(view.GetComponents(), is_long)) continue;
            ++lists;
            for (const int32_t x : {200, 520}) {
                for (const int32_t y : {440, 700}) {
                    // The four corners take turns, so that each list is moved by both.
                    const std::string hand = (x == 200) == (y == 440) ? "finger " : "drag ";
                    const auto swipe = [&](int32_t way) {
                        const std::string at = std::to_string(x) + " ";
                        Do(hand + at + std::to_string(y) + " " + at + std::to_string(y + way) + " 4\nwait 3");
                        return GameView::Get(GameView::VALUE_SCROLL);
                    };
                    swipe(300);
                    const int32_t before = swipe(300), after = swipe(-150);
                    EXPECT_GT(after, before) << name << ", " << hand << "at " << x << ", " << y;
                    ASSERT_EQ(TopName(), name) << hand << x << ", " << y;
                }
            }
        }
        CloseScreens();
    }
    EXPECT_GT(lists, 15);
}

// How far beside a window a thumb may miss what lies at its edge, in units of the view.
constexpr int32_t THUMB = 40;

class Beside : public GameTest, public testing::WithParamInterface<RunningGame::Device> {
protected:
    Beside() : GameTest(GetParam()) {}

    // Of the window that the exhibit shows; empty when it has none, or one that wants an answer.
    static library::Rect FindWindow(const Exhibit& exhibit) {
        if (exhibit.type == ScreenType::TYPE_DIALOG || !Soft::MODORU.IsShow()) return {};
        if (exhibit.type != ScreenType::TYPE_BUILD && exhibit.type != ScreenType::TYPE_QUEST_LIST)
            return Window::LastFrame;
        int32_t left = INT32_MAX, top = INT32_MAX, right = 0, bottom = 0;
        for (const auto& area : GameView::GetInstance().GetComponents()) {
            if (area->id != GameView::ID_SLIST && area->id != GameView::ID_BUILDTAB) continue;
            left = std::min(left, area->x), right = std::max(right, area->x + area->width);
            top = std::min(top, area->y), bottom = std::max(bottom, area->y + area->height);
        }
        const int32_t height = GameView::GetInstance().GetGameHeight();
        if (bottom + 2 * THUMB > height) bottom = height;  // a bar fills the rest
        return {left, top, right - left, bottom - top};
    }
};

TEST_P(Beside, ATapLeavesEveryWindow) {
    constexpr int32_t RIM = 6;
    SetPainting(false);
    GrowTown(*this);
    std::set<std::string> left;
    for (const Exhibit& exhibit : GetExhibits()) {
        if (exhibit.is_in_raid || exhibit.views.empty()) continue;
        for (int32_t side = 0; side < 4; ++side) {
            if (IsPlayOnTop()) {
                Window::LastFrame = {};
                exhibit.open();
                Do(exhibit.views.front());
            }
            const std::string name = TopName();
            const GameView& view = GameView::GetInstance();
            const library::Rect window = FindWindow(exhibit);
            const int32_t width = view.GetGameWidth(), height = view.GetGameHeight();
            const int32_t beside_arrow = window.Y > THUMB ? window.X + 20 : window.Center().X;
            const library::Point places[] = {{beside_arrow, std::max(window.Y - THUMB, RIM)},
                                             {window.Center().X, std::min(window.Bottom() + THUMB, height - RIM)},
                                             {std::max(window.X - THUMB, RIM), window.Center().Y},
                                             {std::min(window.Right() + THUMB, width - RIM), window.Center().Y}};
            const library::Point& place = places[side];
            const bool has_room = side < 2 || window.X > THUMB / 2;  // else the rows and their scroll bar need it
            if (window.Width <= 0 || window.Contains(place.X, place.Y) || !has_room) continue;
            left.insert(name);
            const auto [x, y] = view.LocalTouchToScreen(place.X, place.Y);
            const std::string at = std::to_string(x) + " " + std::to_string(y);
            Do("finger " + at + " " + at + " 2\nwait 3");
            EXPECT_NE(TopName(), name) << "side " << side << ", " << place.X << ", " << place.Y;
            CloseScreens();
        }
        CloseScreens();
    }
    EXPECT_GT(left.size(), 35U);
}

INSTANTIATE_TEST_SUITE_P(, Beside,
                         testing::Values(RunningGame::Device{720, 1280, "ja"}, RunningGame::Device{1280, 720, "ja"}),
                         [](const auto& info) { return info.param.width > 720 ? "wide" : "upright"; });

TEST_F(Phone, ATapOnTheBarOfABuildingLeavesItsListOpen) {
    NewGame();
    Open(screens::MakeBuildMenu());
    Finger("300 1050");
    EXPECT_EQ(TopName(), "TYPE_BUILD");
}

TEST_F(Phone, ATapLeavesTheWindowsOfTheTitle) {
    NewGame();
    App().SaveGame(false);
    Restart();
    Frames(10);
    const std::string start = "180 1030", records = "540 1030", slot = "360 500", globe = "660 60";
    const struct {
        std::string place, then;
    } taps[] = {{"360 600", "TitleForm"}, {records, "RankForm"},    {"360 150", "TitleForm"},
                {records, "RankForm"},    {"100 150", "TitleForm"}, {records, "RankForm"},
                {"360 950", "TitleForm"}, {start, "SaveForm"},      {slot, "MenuForm"},
                {"360 150", "SaveForm"},  {"360 150", "TitleForm"}, {globe, "LanguageSelectForm"},
                {"360 30", "TitleForm"}};
    int32_t count = 0;
    for (const auto& [place, then] : taps) {
        Finger(place);
        Frames(15);
        Shot("title_" + std::to_string(10 + ++count));
        EXPECT_EQ(TopName(), then) << place;
    }
}

TEST_F(Phone, ASwipeTurnsThePagesOfAWindow) {
    GrowTown(*this);
    Open(screens::MakeCharaInfo(AResident()));
    const auto count_views = [this] { return Shows("移動距離") ? 0 : Shows("所有している乗り物です") ? 2 : 1; };
    const struct {
        std::string steps;
        int32_t view;
    } swipes[] = {{"finger 300 650 300 500 4", 1}, {"finger 200 790 210 740 1", 2}, {"finger 300 500 300 420 2", 2},
                  {"finger 300 450 300 650 4", 1}, {"finger 500 790 500 900 3", 0}, {"finger 300 600 500 600 3", 0}};
    for (const auto& [steps, view] : swipes) {
        Do(steps + "\nwait 5");
        EXPECT_EQ(count_views(), view) << steps;
        EXPECT_EQ(TopName(), "TYPE_CHARA_INFO") << steps;
        Shot("profile_" + steps.substr(7, 3) + steps.substr(11, 3) + steps.substr(19, 3));
    }
}

}  // namespace
}  // namespace game
