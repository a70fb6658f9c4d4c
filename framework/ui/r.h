// The framework's own pictures by their names. A game says where they lie:
//
//     module.packages = {{"component", &R::Component::resource}};
//
// Without the package every sprite set is empty, and screens work without their ornaments.
#pragma once

#include <cstdint>
#include <memory>

#include "library/media/resource_manager.h"

namespace framework {

struct R {
    struct Component {
        enum SebIndex : int32_t {
            POPUP_MSG,
            POPUP_BTN,
            WINDOW,
            BOX,
            FINGER,  // a frame for each direction
            SCROLL,
            TALK,
            PUSH,  // the player may go on
            TOUCH_GUIDE,
            MENU,
            CONFETTI,
            NOTICE_BG,
            NOTICE_EFFECT,
            GET,
            CHARA1,
            CHARA_SHADOW,
            INFO_BAR,
            BILLING_COMMAND,
            SIDE_FUKIDASHI
        };

        static inline std::shared_ptr<library::ResourceManager> resource;
        static library::Seb& Find(SebIndex index);

        static library::Seb& Finger() { return Find(FINGER); }
        static library::Seb& Push() { return Find(PUSH); }
        static library::Seb& NoticeBg() { return Find(NOTICE_BG); }
        static library::Seb& NoticeEffect() { return Find(NOTICE_EFFECT); }
        static library::Seb& Get() { return Find(GET); }
        static library::Seb& Chara1() { return Find(CHARA1); }
        static library::Seb& CharaShadow() { return Find(CHARA_SHADOW); }
        static library::Seb& BillingCommand() { return Find(BILLING_COMMAND); }

        static void DrawFinger(library::Graphics& g, int32_t x, int32_t y, int32_t dir);  // it pokes that way
        static void DrawPush(library::Graphics& g, int32_t x, int32_t y);                 // it moves in every frame
    };
};

}  // namespace framework
