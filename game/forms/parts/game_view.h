// The view with the game's own kinds of touch areas and of touch values.
#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "framework/ui/view/vf_game_view.h"

namespace game {

class GameView : public framework::VfGameView {
public:
    static constexpr int32_t ID_BUILDTAB = 200;  // only sets its value
    static constexpr int32_t ID_MAINMENU = 201;  // opens that
    // These set their value, and click select or the key of their option.
    static constexpr int32_t ID_SUBMENU = 202;
    static constexpr int32_t ID_BUTTON = 203;
    static constexpr int32_t ID_QUEST = 204;
    static constexpr int32_t ID_STAMINA = 205;
    static constexpr int32_t ID_AMENITY = 206;
    static constexpr int32_t ID_BUILDCMD = 207;
    // These do nothing by themselves: the form or the area's option hears of them.
    static constexpr int32_t ID_CHOICE = 208;
    static constexpr int32_t ID_CARD = 209;
    static constexpr int32_t ID_TARGET = 210;
    static constexpr int32_t ID_TARGET_RANGE = 211;
    static constexpr int32_t ID_SKILL = 212;
    static constexpr int32_t ID_FORMATION = 213;
    static constexpr int32_t ID_EQUIP = 214;
    static constexpr int32_t ID_CUSTOMER = 215;
    static constexpr int32_t ID_PHOTO = 216;
    static constexpr int32_t ID_MEDAL = 217;
    static constexpr int32_t ID_POINT = 218;
    static constexpr int32_t ID_SUMMON = 219;
    static constexpr int32_t ID_TIMED_BUTTON = 220;  // see TakeTimedPresses
    static constexpr int32_t ID_TOP_BAR = 221;       // hides the town behind it

    static constexpr int32_t VALUE_SELECT2 = 0x100000;  // another one than the framework's
    static constexpr int32_t VALUE_FOCUS = 0x110000;
    static constexpr int32_t VALUE_HAT = 0x120000;

    static void RegistTouchKinds();
    static GameView& GetInstance() { return static_cast<GameView&>(VfGameView::GetInstance()); }

    const char* ClassName() const override { return "GameView"; }
    int32_t GetMouseWheelMode() const override;
    void OnReceiveTouchEvent(const library::MotionEvent& event) override;

    // Other areas follow one pointer. A game of timing is played with two thumbs, so its buttons count every finger
    // that comes down on them, whatever the others do. Returns the values of their areas.
    std::vector<int32_t> TakeTimedPresses() { return std::exchange(timedPresses_, {}); }

private:
    std::vector<int32_t> timedPresses_;
};

}  // namespace game
