// A press decides only where it began and ended, on what one could see when it began. Closing keys are everywhere the
// same.
#include <algorithm>
#include <set>

#include "framework/ui/view/vf_game_view.h"
#include "game/data/category_data.h"
#include "game/data/item_data.h"
#include "game/data/talk_data.h"
#include "game/forms/screens/screen_table.h"
#include "tests/game/forms/screens/exhibits.h"
#include "tests/game/forms/screens/grown_town.h"

namespace game {
namespace {

class Presses : public GameTest, public testing::WithParamInterface<RunningGame::Device> {
protected:
    Presses() : GameTest(GetParam()) {
        SetPainting(false);
        GrowTown(*this);
    }

    // Also what only a window shows: its page, its row, its answer.
    std::string Read() const {
        std::string words = TopName();
        for (const engine::DrawnText& drawn : Texts()) words += "|" + drawn.text;
        return words;
    }
    void Drag(const char* device, const library::Point& from, const library::Point& to) {
        const auto [x1, y1] = GameView::GetInstance().LocalTouchToScreen(from.X, from.Y);
        const auto [x2, y2] = GameView::GetInstance().LocalTouchToScreen(to.X, to.Y);
        Do(std::string(device) + " " + std::to_string(x1) + " " + std::to_string(y1) + " " + std::to_string(x2) + " " +
           std::to_string(y2) + " 4\nwait 3");
    }
};

TEST_P(Presses, AMovementDecidesNothingInAnyWindow) {
    constexpr int32_t WAY = 60;
    const GameView& view = GameView::GetInstance();
    int32_t drags = 0;
    for (const Exhibit& exhibit : GetExhibits()) {
        const bool closes_itself =
            exhibit.type == ScreenType::TYPE_METHOD_LOADER || exhibit.type == ScreenType::TYPE_WAIT;
        if (exhibit.is_in_raid || closes_itself) continue;
        exhibit.open();
        Do("wait 25");
        const std::string name = TopName();
        std::vector<library::Point> places;
        for (const auto& area : view.GetComponents()) {
            if (area->Check(library::TouchOption::FLAG_THROUGH) || area->id == GameView::ID_TRACKBAR) continue;
            places.push_back(library::Rect(area->x, area->y, area->width, area->height).Center());
        }
        if (places.size() > 12) places.resize(12);
        const int64_t money = S::Money;
        for (std::size_t i = 0; i < places.size() && TopName() == name; ++i) {
            const library::Point& from = places[i];
            const library::Point along(from.X > WAY + 10 ? -WAY : WAY, 0), next = places[(i + 1) % places.size()];
            for (const char* const device : {"finger", "drag"}) {
                Drag(device, from, from + along);
                EXPECT_EQ(TopName(), name) << device << " along, from " << from.X << ", " << from.Y;
                if ((next - from).Length2() < 40 * 40) continue;
                Drag(device, from, next);
                EXPECT_EQ(TopName(), name) << device << " from " << from.X << ", " << from.Y << " to the next";
                ++drags;
            }
        }
        EXPECT_EQ(S::Money, money) << name;
        CloseScreens();
    }
    EXPECT_GT(drags, 100);
}

INSTANTIATE_TEST_SUITE_P(, Presses,
                         testing::Values(RunningGame::Device{720, 1280, "ja"}, RunningGame::Device{1024, 768, "en"}),
                         [](const auto& info) { return "of" + std::to_string(info.param.width); });

class ClosingKeys : public ScreenTest {};

// Both go on from a notice, and leave a window in which there is nothing to decide.
TEST_F(ClosingKeys, AreTheSameInAllWindows) {
    const std::set only_read = {TYPE_RENT_INCOME,      TYPE_RANKING_DETAIL,      TYPE_HOTEL_INFO,
                                TYPE_GYOJI_DICTIONARY, TYPE_SPECIALTY_DICTONARY, TYPE_DICTIONARY};
    for (const Exhibit& exhibit : GetExhibits()) {
        if (exhibit.is_in_raid || exhibit.type == TYPE_METHOD_LOADER || exhibit.type == TYPE_WAIT) continue;
        const bool is_notice = ScreenEntry::Of(exhibit.type).keys.right == Soft::NONE;
        for (const char* const key : {"escape", "return"}) {
            if (key == std::string_view("return") && !is_notice && !only_read.contains(exhibit.type)) continue;
            exhibit.open();
            Frames(20);
            const std::string name = TopName();
            for (int32_t press = 0; press < 20 && TopName() == name; ++press)
                Do("key " + std::string(key) + "\nwait 12");
            EXPECT_NE(TopName(), name) << "does not hear " << key;
            CloseScreens();
        }
    }
}

class Reading : public ScreenTest {};

TEST_F(Reading, OnlyAPressOnAPageThatOneHasSeenTurnsIt) {
    const std::string tap = "finger 600 300 600 300 2\n";
    Frames(50);  // the last notice is long gone
    framework::FormManager::GetInstance().Push(
        SubForm::MakeTalkForm(Character::Advisor().id_, {"お金が足りません", "在庫切れです"}, ""));
    for (int32_t i = 0; i < 3; ++i) Do("wait 16\n" + tap);
    EXPECT_TRUE(Shows("お金が足りません")) << "those were meant for the town";
    for (const char* const beside : {"1200 680", "60 680", "100 300", "1200 300", "640 20"}) {
        Do(std::string("wait 25\nfinger ") + beside + " " + beside + " 2\nwait 14\n" + tap + "wait 25");
        EXPECT_TRUE(Shows("お金が足りません")) << beside << " was meant for the town, and the next press too";
    }
    Do("drag 500 300 800 300 4\nfinger 500 300 800 300 4\nfinger 600 400 600 200 2\nwait 5");
    EXPECT_TRUE(Shows("お金が足りません")) << "a swipe reads nothing";
    Do(tap + "wait 40");
    EXPECT_TRUE(Shows("在庫切れです"));
    Do(tap + "wait 5");
    EXPECT_TRUE(IsPlayOnTop());
}

TEST_F(Reading, APressTooManyForATalkBuildsNothing) {
    Play().BuildMode(&ChipModel::Get(ChipModel::ID_CHAYA), -1);
    Frames(20);
    const int32_t before = Map().AllBuildings().size();
    framework::FormManager::GetInstance().Push(
        SubForm::MakeTalkForm(Character::Advisor().id_, {"お金が足りません"}, ""));
    Frames(40);
    Do("key return\nkey return\nkey return\nwait 5");
    ASSERT_TRUE(IsPlayOnTop());
    EXPECT_EQ(Map().AllBuildings().size(), before);
    Frames(20);
    Do("key return\nwait 5");
    EXPECT_EQ(Map().AllBuildings().size(), before + 1);
}

TEST_F(Reading, ADoubleClickBuysNothing) {
    S::Money = 100'000;
    Open(screens::MakeShop());
    Frames(20);
    const auto& view = GameView::GetInstance();
    const library::TouchComponent* const row = view.GetComponent(GameView::ID_SLIST, GameView::VALUE_SELECT | 1);
    ASSERT_NE(row, nullptr);
    const auto [x, y] = view.LocalTouchToScreen(row->x + row->width / 2, row->y + row->height / 2);
    const std::string click = "tap " + std::to_string(x) + " " + std::to_string(y) + "\n";
    const int32_t before = S::BuyCount;
    Do(click + click + click);
    EXPECT_EQ(S::BuyCount, before);
    Frames(20);
    Do(click + click + click + click);
    EXPECT_EQ(S::BuyCount, before + 1) << "the others came before one could read that it was bought";
    Frames(20);
    Do(click);
    EXPECT_EQ(S::BuyCount, before + 2);
}

TEST_F(Reading, AHammeredKeyAnswersNoQuestionAndBuysNothingDear) {
    const auto hammer = [&] {
        for (int32_t i = 0; i < 7; ++i) Do("key return\nwait 3");
    };
    const auto question = SubForm::MakeDialog("改装しますか？", "はい\tいいえ");
    framework::FormManager::GetInstance().Push(question);
    hammer();
    EXPECT_EQ(TopName(), "TYPE_DIALOG");
    Frames(12);
    Do("key return\nwait 3");
    EXPECT_TRUE(IsPlayOnTop());

    const std::vector<ItemData*> gifts =
        ItemData::Select([](const ItemData& item) { return item.category_ == CategoryData::ID_ITEM; });
    ItemData& dear = **std::ranges::max_element(gifts, {}, &ItemData::GetPrice);
    for (ItemData* const item : ItemData::data()) item->saleNum_ = item == &dear ? 5 : 0;
    const int64_t money = S::Money = dear.GetPrice() + 100;
    Open(screens::MakeShop());
    Frames(30);
    hammer();
    EXPECT_EQ(S::Money, money);
    Frames(12);
    EXPECT_TRUE(Shows("買いますか"));
}

}  // namespace
}  // namespace game
