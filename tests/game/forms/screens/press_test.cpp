// A press decides only where it began and ended, on what one could see when it began.

#include "framework/ui/view/vf_game_view.h"
#include "game/data/item_data.h"
#include "tests/game/forms/screens/exhibits.h"
#include "tests/game/forms/screens/grown_town.h"

namespace game {
namespace {

// Drags across the exhibited screens and expects the same screen on top and the same money
// afterwards, then taps a shop row in bursts and counts the purchases. The fixture grows a town
// before a case begins. Places are taken from the components in layout units and become screen
// units just before they go into a script for Do.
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
        // The wait gives a screen that the drag might have opened time to come up before the
        // caller asks for TopName.
        Do(std::string(device) + " " + std::to_string(x1) + " " + std::to_string(y1) + " " + std::to_string(x2) + " " +
           std::to_string(y2) + " 4\nwait 3");
    }
};

TEST_P(Presses, AMovementDecidesNothingInAnyWindow) {
    constexpr int32_t WAY = 60;
    const GameView& view = GameView::GetInstance();
    int32_t drags = 0;
    for (const Exhibit& exhibit : GetExhibits()) {
        // A screen that goes away unaided would change TopName without a drag, and the two could
        // not be told apart.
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
            // A place at X 200 goes left to 140, one at X 50 goes right to 110, so the end does
            // not fall off the left edge. The modulo pairs the last place with the first.
            const library::Point along(from.X > WAY + 10 ? -WAY : WAY, 0), next = places[(i + 1) % places.size()];
            for (const char* const device : {"finger", "drag"}) {
                Drag(device, from, from + along);
                EXPECT_EQ(TopName(), name) << device << " along, from " << from.X << ", " << from.Y;
                // Squares are compared: 30 across and 20 down make 1300, less than 1600, and are
                // skipped as too near. A lone place is its own neighbour at length 0 and drops out
                // too.
                if ((next - from).Length2() < 40 * 40) continue;
                Drag(device, from, next);
                EXPECT_EQ(TopName(), name) << device << " from " << from.X << ", " << from.Y << " to the next";
                ++drags;
            }
        }
        EXPECT_EQ(S::Money, money) << name;
        CloseScreens();
    }
    // Without this, a run that found no places would pass.
    EXPECT_GT(drags, 100);
}

INSTANTIATE_TEST_SUITE_P(, Presses,
                         testing::Values(RunningGame::Device{720, 1280, "ja"}, RunningGame::Device{1024, 768, "en"}),
                         [](const auto& info) { return "of" + std::to_string(info.param.width); });

class Reading : public ScreenTest {};

// Three taps at once buy nothing, four after a pause of 20 frames buy one, a single tap after
// another pause buys one more. So the pauses count, not the number of taps.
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

}  // namespace
}  // namespace game
