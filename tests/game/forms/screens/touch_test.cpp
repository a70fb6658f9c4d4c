// What a fresh player with an upright phone meets: he has nothing but his fingers.
#include "game/forms/parts/menu_component.h"
#include "tests/game/forms/screens/exhibits.h"
#include "tests/game/forms/screens/grown_town.h"

namespace game {
namespace {

class Phone : public GameTest {
protected:
    Phone() : GameTest({720, 1280, "ja"}) {}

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
    Do("finger 300 200 300 700 5\nwait 5");
    EXPECT_EQ(TopName(), "TYPE_DIALOG");
    Finger("300 700");
    EXPECT_TRUE(IsPlayOnTop());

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
    Do("finger 200 430 340 430 5\nwait 5");  // it may slide from the item into its sub menu
    EXPECT_EQ(TopName(), "TYPE_RESIDENTS_LIST");
}

}  // namespace
}  // namespace game
