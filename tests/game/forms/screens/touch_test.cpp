// What a fresh player with an upright phone meets: he has nothing but his fingers.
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

}  // namespace
}  // namespace game
