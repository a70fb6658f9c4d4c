// Somebody who taps and presses at random goes through the menus of a grown town. MIYAKO_STEPS and MIYAKO_SEED in the
// environment choose a longer or another walk.
#include <cstdlib>
#include <map>
#include <random>

#include "engine/system/swallowed_errors.h"
#include "game/forms/screens/screen_table.h"
#include "tests/game/forms/screens/grown_town.h"

namespace game {
namespace {

// Walks through the menus by chance and checks after each step that nothing broke and nothing came
// free. The test notes the screen, the time and a Wealth, lets Step act once, and compares with a
// second Wealth. Step looks first at what is on top, since the town, a text entry and the question
// about quitting need answers of their own, and otherwise draws a key, a pause, a tap or a drag.
// The draws come from one seeded generator, so an added or dropped draw changes the rest of the
// walk.
int32_t GetNumber(const char* variable, int32_t otherwise) {
    const char* const value = std::getenv(variable);
    return value ? std::atoi(value) : otherwise;
}

// The initializers read the game's state at the moment of construction, so an object is a
// snapshot: one made before a step and one made after it can be compared.
struct Wealth {
    int64_t money = S::Money, points = S::Point;
    int64_t goods = CountGoods();

    static int64_t CountGoods() {
        int64_t goods = 0;
        // Items with ids up to ID_POINT add nothing here; money and points are compared through
        // fields of their own.
        for (const ItemData* item : ItemData::data()) goods += item->id_ > ItemData::ID_POINT ? item->GetStock() : 0;
        for (const ChipModel* model : ChipModel::data()) goods += std::ssize(model->stocks_);
        return goods;
    }
};

class RandomPlayer : public GameTest {
protected:
    // Gives 0 to count - 1. The count must be above zero, for the modulo would divide by it. The
    // standard fixes the numbers of mt19937 but not those of its distributions, so a plain modulo
    // keeps a seed's draws the same with another library.
    int32_t Draw(int32_t count) { return static_cast<int32_t>(chance_() % static_cast<uint32_t>(count)); }

    void Step() {
        constexpr std::array KEYS = {"up", "down", "down", "left", "right", "return", "return", "return"};
        const int32_t kind = Draw(100);
        if (IsPlayOnTop()) return LeaveTheTown();
        if (Host().dialogs.IsTextEntryOpen()) return EnterText("京\t都");
        // Escape declines, so that the walk goes on; the test fails as soon as a quit is
        // requested.
        if (IsAboutToQuit()) return Do("key escape");
        if (kind < 50) return Do("key " + std::string(KEYS[Draw(KEYS.size())]));
        if (kind < 56) return Do("key escape");
        if (kind < 60) return Press(Draw(2) == 0 ? library::Keys::Soft1 : library::Keys::Soft3);
        if (kind < 63) return Frames(Draw(30));

        const auto& areas = GameView::GetInstance().GetComponents();
        if (areas.empty()) return Frames();
        const library::TouchComponent& area = *areas[Draw(areas.size())];
        // An area without width or height counts as one unit, since Draw cannot take 0. With x 40
        // and width 100 the tap falls on 40 to 139.
        const int32_t x = area.x + Draw(std::max(area.width, 1)), y = area.y + Draw(std::max(area.height, 1));
        kind < 95 ? Tap(x, y) : Drag(x, y);
    }

    void Drag(int32_t x, int32_t y) {
        const auto [from_x, from_y] = GameView::GetInstance().LocalTouchToScreen(x, y);
        // Ends between 200 above and 199 below the start. From 120, a draw of 50 gives -30, which
        // is raised to 0.
        const int32_t to_y = from_y + Draw(400) - 200;
        Do("drag " + std::to_string(from_x) + " " + std::to_string(from_y) + " " + std::to_string(from_x) + " " +
           std::to_string(std::max(to_y, 0)) + " 3");
    }

    // Into some screen. Now and then time passes first, so that work ends and has its notice.
    void LeaveTheTown() {
        if (Play().state_ == GameForm::STATE_BATTLE && Play().raid_.mode_ == GameForm::BattleModes::Battle &&
            Draw(4) == 0) {
            Play().Retire();
        }
        if (!Soft::MENU.IsShow()) return Soft::MODORU.IsShow() ? Press(Soft::MODORU) : Frames(10);
        if (Draw(8) == 0) S::Money = S::Point = Draw(2) == 0 ? Draw(300) : 9999;  // lean times and fat ones
        // A battle gives -1 and so takes the default, the menu key. Elsewhere 7 to 11 take it too,
        // five draws in twelve.
        switch (App().IsBattleScene() ? -1 : Draw(12)) {
        case 0: return Frames(100);
        case 1: return Press(Soft::ITEM);
        case 2:
            Play().SelectChip(*Map().AllBuildings()[Draw(Map().AllBuildings().size())]->Mapchip());
            return Frames(2);
        case 3: return Open(screens::MakeTownHall());
        case 4: return Open(screens::MakeResidentsList());
        case 5:
        case 6: return OpenAnyScreen();
        default: return Press(Soft::MENU);
        }
    }

    // Also those that lie too deep in the menus for chance.
    void OpenAnyScreen() {
        using enum ScreenType;
        const ScreenEntry& entry = ScreenEntry::Of(ScreenType{Draw(SCREEN_TYPES)});
        const bool is_out_of_place = entry.type == TYPE_AREA_SELECT || entry.type == TYPE_SUMMON;
        const SubForm::Ptr screen = entry.make && !is_out_of_place ? entry.make() : nullptr;
        if (screen) Open(screen);
    }

    // The question is known by its words alone. Should they change, Step would treat it like other
    // screens and might confirm it.
    bool IsAboutToQuit() const { return Shows("ゲームを終了します") || Shows("終了すると最後の"); }

    // Screens in which the player only looks, chooses and pays.
    static bool HandsNothingOut() {
        const auto* const screen = dynamic_cast<const SubForm*>(Top());
        if (!screen || screen->GetLeftSoftLabel() == screen->GetRightSoftLabel()) return false;  // a notice or a talk
        return screen->Type() != SubForm::TYPE_RENT_INCOME;
    }

    std::mt19937 chance_{static_cast<uint32_t>(GetNumber("MIYAKO_SEED", 1))};
};

TEST_F(RandomPlayer, BreaksNothingAndGetsNothingForFree) {
    constexpr int32_t STEPS_BETWEEN_WAYS_OUT = 300;
    GrowTown(*this);
    std::map<std::string, int32_t> visits;
    for (int32_t step = 0; step < GetNumber("MIYAKO_STEPS", 800) && !HasFailure(); ++step) {
        const std::string screen = TopName();
        SCOPED_TRACE("step " + std::to_string(step) + " on " + screen);
        ++visits[screen];
        // Must be asked before Step, which may put another screen on top.
        const bool only_takes = HandsNothingOut();
        const int64_t time = S::Gametime;
        const Wealth before;
        Step();
        ASSERT_FALSE(Host().host.quit_requested);
        ASSERT_THAT(engine::SwallowedErrors::Take(), testing::IsEmpty());

        const Wealth after;
        // When the game's time has moved on, income may have come in as well, so gains prove
        // nothing and the step is not judged.
        if (only_takes && S::Gametime == time && !IsPlayOnTop()) {
            EXPECT_LE(after.money, before.money) << "now on " << TopName();
            EXPECT_LE(after.points, before.points);
            // More goods are accepted if money fell; points spent do not count as payment here.
            EXPECT_TRUE(after.goods <= before.goods || after.money < before.money) << "goods without payment";
            // A debt that was there before may stay: -50 to -50 passes, 30 to -20 fails.
            EXPECT_TRUE(after.money >= 0 || after.money == before.money) << "paid more than there was";
            EXPECT_TRUE(after.points >= 0 || after.points == before.points) << "paid more than there was";
        }
        // With 800 steps this falls on steps 0, 300 and 600, and frees a walk that is stuck deep
        // in the menus.
        if (step % STEPS_BETWEEN_WAYS_OUT == 0 && !IsAboutToQuit()) CloseScreens();
    }
    // A step adds at most one name, so a walk of fewer than 15 steps fails here whatever it does.
    EXPECT_GE(visits.size(), 15U) << "The walk has hardly left the town";
    if (std::getenv("MIYAKO_STEPS")) std::cout << testing::PrintToString(visits) << "\n";
}

}  // namespace
}  // namespace game
