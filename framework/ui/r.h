// The framework's own pictures by their names: R::Component::Finger().Draw(…). The surface manager loads both
// packages. Without its package every sprite set is empty, and screens work without their ornaments.
#pragma once

#include <cstdint>
#include <memory>

#include "library/media/resource_manager.h"

namespace framework {

struct R {
    // Of windows, menus and the other parts of a screen.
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
        static void Load();  // unless it is loaded
        static library::Seb& Find(SebIndex index);

        static library::Seb& PopupMsg() { return Find(POPUP_MSG); }
        static library::Seb& PopupBtn() { return Find(POPUP_BTN); }
        static library::Seb& Window() { return Find(WINDOW); }
        static library::Seb& Box() { return Find(BOX); }
        static library::Seb& Finger() { return Find(FINGER); }
        static library::Seb& Scroll() { return Find(SCROLL); }
        static library::Seb& Talk() { return Find(TALK); }
        static library::Seb& Push() { return Find(PUSH); }
        static library::Seb& TouchGuide() { return Find(TOUCH_GUIDE); }
        static library::Seb& Menu() { return Find(MENU); }
        static library::Seb& Confetti() { return Find(CONFETTI); }
        static library::Seb& NoticeBg() { return Find(NOTICE_BG); }
        static library::Seb& NoticeEffect() { return Find(NOTICE_EFFECT); }
        static library::Seb& Get() { return Find(GET); }
        static library::Seb& Chara1() { return Find(CHARA1); }
        static library::Seb& CharaShadow() { return Find(CHARA_SHADOW); }
        static library::Seb& InfoBar() { return Find(INFO_BAR); }
        static library::Seb& BillingCommand() { return Find(BILLING_COMMAND); }
        static library::Seb& SideFukidashi() { return Find(SIDE_FUKIDASHI); }

        static void DrawFinger(library::Graphics& g, int32_t x, int32_t y, int32_t dir);  // it pokes that way
        static void DrawPush(library::Graphics& g, int32_t x, int32_t y);                 // it moves in every frame
    };

    // Of the pad and of the view's own controls. Most are drawn at two thirds of their size.
    struct System {
        enum SebIndex : int32_t {
            ARROW,   // left, left held, right, right held, up, down
            BUTTON,  // rows of three: switched off, plain, held
            COPYRIGHT,
            VELMO,   // on the key that opens the makers' site
            KEYPAD,  // above the view, below it
            MARKER,  // four corners clockwise; the left, right, upper and lower edge
            PLUS_MINUS,
            SOFT,  // behind the left and the right key where they lie on the view
            TRACK,
            FULLPAD,  // all of it; up, right, down, left and select while they are held
            PAD_ON,
            BATTERY,  // from empty to full, then charging
            WATCH     // digits and colon
        };

        static inline std::shared_ptr<library::ResourceManager> resource;
        static void Load();  // unless it is loaded
        static library::Seb& Find(SebIndex index);

        static library::Seb& Arrow() { return Find(ARROW); }
        static library::Seb& Button() { return Find(BUTTON); }
        static library::Seb& Copyright() { return Find(COPYRIGHT); }
        static library::Seb& Velmo() { return Find(VELMO); }
        static library::Seb& Keypad() { return Find(KEYPAD); }
        static library::Seb& Marker() { return Find(MARKER); }
        static library::Seb& PlusMinus() { return Find(PLUS_MINUS); }
        static library::Seb& Soft() { return Find(SOFT); }
        static library::Seb& Track() { return Find(TRACK); }
        static library::Seb& FullPad() { return Find(FULLPAD); }
        static library::Seb& PadOn() { return Find(PAD_ON); }
        static library::Seb& Battery() { return Find(BATTERY); }
        static library::Seb& Watch() { return Find(WATCH); }

        // Centred there; with `animation` it steps outwards.
        static void DrawArrow(library::Graphics& g, float cx, float cy, int32_t dir, bool animation);
    };
};

}  // namespace framework
