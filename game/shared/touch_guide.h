// The kinds of guides that lead a new player. They stay until the player has done what they ask. The hand of the one
// that is shown lies beside its target, whose words the player has to read.
#pragma once

#include <cstdint>

#include "framework/ui/view/vf_touch_guide.h"
#include "library/types/geometry/point.h"
#include "library/types/geometry/rect.h"

namespace game {

class TouchGuide : public framework::VfTouchGuide {
public:
    // Saves hold these numbers.
    static constexpr int32_t ID_BUILD = 0;  // its argument is the model
    static constexpr int32_t ID_BUILD_AREA = 1;
    static constexpr int32_t ID_ITEM = 2;
    static constexpr int32_t ID_SHOP = 3;
    static constexpr int32_t ID_QUEST = 4;
    static constexpr int32_t ID_SHIKIGAMI = 5;
    static constexpr int32_t ID_SHIKIGAMI_UP = 6;
    static constexpr int32_t ID_COMPETITION = 7;
    static constexpr int32_t ID_DEVELOP = 8;
    static constexpr int32_t ID_COMBAT_TRAINING = 9;
    static constexpr int32_t ID_USE_LETTER = 10;
    static constexpr int32_t ID_USE_SHIKIFUDA = 11;
    static constexpr int32_t ID_ITEM_PRODUCT = 12;

    static constexpr int32_t FLAG_MENU = 1;  // of a kind: it leads through the menu

    // The finger touches `tip`; the rest is right of that and below, or on the other sides.
    struct Hand {
        library::Point tip = library::Point::Null;
        bool isLeft = false, isAbove = false;
    };
    static Hand RightOf(const library::Rect& target);
    static Hand LeftOf(const library::Rect& target);
    static Hand Above(const library::Rect& target);
    static void Draw(library::Graphics& g, const Hand& hand);
};

}  // namespace game
