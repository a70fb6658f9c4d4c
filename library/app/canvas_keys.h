// The numbers of the canvas's keys, and of a controller's buttons. They are constants of Canvas.
#pragma once

#include <cstdint>

#include "library/app/input/keypad.h"

namespace library {

// Three numberings share the type int32_t, so the compiler accepts one where another is meant.
// KEY_ values are bits to be joined with |, KEYID_ values are bit numbers, and JOYSTICK_INDEX_
// values count buttons from 0. The left direction is KEYID_LEFT 16 but JOYSTICK_INDEX_Left 12, and
// 16 read as a joystick index is JOYSTICK_INDEX_StickLLeft. Values cast from Keys follow that
// enumeration when it changes; the literals do not.
class CanvasKeys {
public:
    // Bits of a set of keys.
    static constexpr int32_t KEY_0 = static_cast<int32_t>(Keys::Num0);
    static constexpr int32_t KEY_1 = static_cast<int32_t>(Keys::Num1);
    static constexpr int32_t KEY_2 = static_cast<int32_t>(Keys::Num2);
    static constexpr int32_t KEY_3 = static_cast<int32_t>(Keys::Num3);
    static constexpr int32_t KEY_4 = static_cast<int32_t>(Keys::Num4);
    static constexpr int32_t KEY_5 = static_cast<int32_t>(Keys::Num5);
    static constexpr int32_t KEY_6 = static_cast<int32_t>(Keys::Num6);
    static constexpr int32_t KEY_7 = static_cast<int32_t>(Keys::Num7);
    static constexpr int32_t KEY_8 = static_cast<int32_t>(Keys::Num8);
    static constexpr int32_t KEY_9 = static_cast<int32_t>(Keys::Num9);
    static constexpr int32_t KEY_ASTERISK = static_cast<int32_t>(Keys::Asterisk);
    static constexpr int32_t KEY_POUND = static_cast<int32_t>(Keys::Pound);
    // A literal, not a value of Keys: 0x1000 is 1 << 12 and 0x2000 below is 1 << 13, which must
    // stay in step with KEYID_GAMEPAD1 and KEYID_GAMEPAD2.
    static constexpr int32_t KEY_GAMEPAD1 = 0x1000;
    static constexpr int32_t KEY_GAMEPAD2 = 0x2000;
    // Two bits, 0x3000. A set masked with it is nonzero when either key is in it; comparing the
    // masked set with KEY_GAMEPAD itself asks for both at once.
    static constexpr int32_t KEY_GAMEPAD = KEY_GAMEPAD1 | KEY_GAMEPAD2;
    static constexpr int32_t KEY_LEFT = static_cast<int32_t>(Keys::Left);
    static constexpr int32_t KEY_UP = static_cast<int32_t>(Keys::Up);
    static constexpr int32_t KEY_RIGHT = static_cast<int32_t>(Keys::Right);
    static constexpr int32_t KEY_DOWN = static_cast<int32_t>(Keys::Down);
    static constexpr int32_t KEY_SELECT = static_cast<int32_t>(Keys::Select);
    static constexpr int32_t KEY_SOFT1 = static_cast<int32_t>(Keys::Soft1);
    static constexpr int32_t KEY_SOFT2 = static_cast<int32_t>(Keys::Soft2);
    static constexpr int32_t KEY_SOFT3 = static_cast<int32_t>(Keys::Soft3);
    static constexpr int32_t KEY_SOFT4 = static_cast<int32_t>(Keys::Soft4);
    static constexpr int32_t KEY_USER1 = static_cast<int32_t>(Keys::User1);
    static constexpr int32_t KEY_USER2 = static_cast<int32_t>(Keys::User2);
    static constexpr int32_t KEY_USER3 = static_cast<int32_t>(Keys::User3);
    static constexpr int32_t KEY_USER4 = static_cast<int32_t>(Keys::User4);
    static constexpr int32_t KEY_USER5 = static_cast<int32_t>(Keys::User5);
    static constexpr int32_t KEY_USER6 = static_cast<int32_t>(Keys::User6);
    // Bit 31 is the sign bit of int32_t, so a set that holds this key is negative. Test sets with
    // != 0, because > 0 would miss it, and convert to uint32_t before shifting right, or the sign
    // is copied down.
    static constexpr int32_t KEY_B_BACK = static_cast<int32_t>(Keys::BBack);
    // From here to KEY_RSTICK_DOWN the keys have no KEYID_ constant, so they can be named only by
    // their KEY_ value.
    static constexpr int32_t KEY_BACK = static_cast<int32_t>(Keys::Back);
    static constexpr int32_t KEY_A = static_cast<int32_t>(Keys::A);
    static constexpr int32_t KEY_B = static_cast<int32_t>(Keys::B);
    static constexpr int32_t KEY_X = static_cast<int32_t>(Keys::X);
    static constexpr int32_t KEY_Y = static_cast<int32_t>(Keys::Y);
    static constexpr int32_t KEY_L = static_cast<int32_t>(Keys::L);
    static constexpr int32_t KEY_R = static_cast<int32_t>(Keys::R);
    static constexpr int32_t KEY_ZL = static_cast<int32_t>(Keys::ZL);
    static constexpr int32_t KEY_ZR = static_cast<int32_t>(Keys::ZR);
    static constexpr int32_t KEY_PLUS = static_cast<int32_t>(Keys::Plus);
    static constexpr int32_t KEY_MINUS = static_cast<int32_t>(Keys::Minus);
    // Both sticks are listed left, right, up, down here, while the JOYSTICK_INDEX_ numbers run
    // left, up, right, down. Match the two by name and not by position.
    static constexpr int32_t KEY_LSTICK_LEFT = static_cast<int32_t>(Keys::LStickLeft);
    static constexpr int32_t KEY_LSTICK_RIGHT = static_cast<int32_t>(Keys::LStickRight);
    static constexpr int32_t KEY_LSTICK_UP = static_cast<int32_t>(Keys::LStickUp);
    static constexpr int32_t KEY_LSTICK_DOWN = static_cast<int32_t>(Keys::LStickDown);
    static constexpr int32_t KEY_RSTICK_LEFT = static_cast<int32_t>(Keys::RStickLeft);
    static constexpr int32_t KEY_RSTICK_RIGHT = static_cast<int32_t>(Keys::RStickRight);
    static constexpr int32_t KEY_RSTICK_UP = static_cast<int32_t>(Keys::RStickUp);
    static constexpr int32_t KEY_RSTICK_DOWN = static_cast<int32_t>(Keys::RStickDown);

    // The same keys by the number of their bit.
    static constexpr int32_t KEYID_0 = 0;
    // For digits the number is the digit itself, so KEYID_0 + 7 is KEYID_7, and 1 << 7 = 0x80 is
    // its bit.
    static constexpr int32_t KEYID_1 = 1;
    static constexpr int32_t KEYID_2 = 2;
    static constexpr int32_t KEYID_3 = 3;
    static constexpr int32_t KEYID_4 = 4;
    static constexpr int32_t KEYID_5 = 5;
    static constexpr int32_t KEYID_6 = 6;
    static constexpr int32_t KEYID_7 = 7;
    static constexpr int32_t KEYID_8 = 8;
    static constexpr int32_t KEYID_9 = 9;
    static constexpr int32_t KEYID_ASTERISK = 10;
    static constexpr int32_t KEYID_POUND = 11;
    static constexpr int32_t KEYID_GAMEPAD1 = 12;
    static constexpr int32_t KEYID_GAMEPAD2 = 13;
    // Numbers 14 and 15 have no name, so a loop over all 32 bits must allow for the gap. The
    // directions run left, up, right, down, as JOYSTICK_INDEX_Left to JOYSTICK_INDEX_Down do,
    // exactly 4 higher.
    static constexpr int32_t KEYID_LEFT = 16;
    static constexpr int32_t KEYID_UP = 17;
    static constexpr int32_t KEYID_RIGHT = 18;
    static constexpr int32_t KEYID_DOWN = 19;
    static constexpr int32_t KEYID_SELECT = 20;
    // The soft keys are consecutive, so a SOFT_KEY_ position can be added to this one: KEYID_SOFT1
    // + SOFT_KEY_3 is 21 + 2 = 23, which is KEYID_SOFT3.
    static constexpr int32_t KEYID_SOFT1 = 21;
    static constexpr int32_t KEYID_SOFT2 = 22;
    static constexpr int32_t KEYID_SOFT3 = 23;
    static constexpr int32_t KEYID_SOFT4 = 24;
    static constexpr int32_t KEYID_USER1 = 25;
    static constexpr int32_t KEYID_USER2 = 26;
    static constexpr int32_t KEYID_USER3 = 27;
    static constexpr int32_t KEYID_USER4 = 28;
    static constexpr int32_t KEYID_USER5 = 29;
    static constexpr int32_t KEYID_USER6 = 30;
    static constexpr int32_t KEYID_B_BACK = 31;

    // Positions from 0, neither bits nor bit numbers. Zero is a real key here, so it cannot stand
    // for "none".
    static constexpr int32_t SOFT_KEY_1 = 0;  // left
    static constexpr int32_t SOFT_KEY_2 = 1;  // right
    static constexpr int32_t SOFT_KEY_3 = 2;
    static constexpr int32_t SOFT_KEY_4 = 3;

    // The numbers 0 to 23 have no gaps and can index a table of JOYSTICK_INDEX_MAX entries. Zero
    // is a real button here too.
    static constexpr int32_t JOYSTICK_INDEX_A = 0;
    static constexpr int32_t JOYSTICK_INDEX_B = 1;
    static constexpr int32_t JOYSTICK_INDEX_X = 2;
    static constexpr int32_t JOYSTICK_INDEX_Y = 3;
    static constexpr int32_t JOYSTICK_INDEX_StickL = 4;
    static constexpr int32_t JOYSTICK_INDEX_StickR = 5;
    static constexpr int32_t JOYSTICK_INDEX_L = 6;
    static constexpr int32_t JOYSTICK_INDEX_R = 7;
    static constexpr int32_t JOYSTICK_INDEX_ZL = 8;
    static constexpr int32_t JOYSTICK_INDEX_ZR = 9;
    static constexpr int32_t JOYSTICK_INDEX_Plus = 10;
    static constexpr int32_t JOYSTICK_INDEX_Minus = 11;
    // Three blocks of four directions follow in one order: the pad from 12, the left stick from
    // 16, the right stick from 20. Adding 4 or 8 to a pad direction gives the same direction on a
    // stick, as up goes 13, 17, 21.
    static constexpr int32_t JOYSTICK_INDEX_Left = 12;
    static constexpr int32_t JOYSTICK_INDEX_Up = 13;
    static constexpr int32_t JOYSTICK_INDEX_Right = 14;
    static constexpr int32_t JOYSTICK_INDEX_Down = 15;
    static constexpr int32_t JOYSTICK_INDEX_StickLLeft = 16;
    static constexpr int32_t JOYSTICK_INDEX_StickLUp = 17;
    static constexpr int32_t JOYSTICK_INDEX_StickLRight = 18;
    static constexpr int32_t JOYSTICK_INDEX_StickLDown = 19;
    static constexpr int32_t JOYSTICK_INDEX_StickRLeft = 20;
    static constexpr int32_t JOYSTICK_INDEX_StickRUp = 21;
    static constexpr int32_t JOYSTICK_INDEX_StickRRight = 22;
    static constexpr int32_t JOYSTICK_INDEX_StickRDown = 23;
    // The count of the buttons 0 to 23, not a button. JOYSTICK_INDEX_LeftSL has the same value, so
    // the two cannot both be cases of one switch, and the indices from LeftSL on lie outside a
    // table of this size.
    static constexpr int32_t JOYSTICK_INDEX_MAX = 24;
    static constexpr int32_t JOYSTICK_INDEX_LeftSL = 24;
    static constexpr int32_t JOYSTICK_INDEX_LeftSR = 25;
    static constexpr int32_t JOYSTICK_INDEX_RightSL = 26;
    static constexpr int32_t JOYSTICK_INDEX_RightSR = 27;
    static constexpr int32_t JOYSTICK_INDEX_Dpad = 28;
    static constexpr int32_t JOYSTICK_INDEX_Lanalog = 29;
    static constexpr int32_t JOYSTICK_INDEX_Ranalog = 30;
    static constexpr int32_t JOYSTICK_INDEX_Home = 31;
    // Groups of four follow, each in the order N, ALL, UD, LR. The group for an index i from 28 to
    // 30 starts at 32 + (i - 28) * 4: Lanalog, 29, gives 36. Home, 31, has no group.
    static constexpr int32_t JOYSTICK_INDEX_DpadN = 32;
    static constexpr int32_t JOYSTICK_INDEX_DpadALL = 33;
    static constexpr int32_t JOYSTICK_INDEX_DpadUD = 34;
    static constexpr int32_t JOYSTICK_INDEX_DpadLR = 35;
    static constexpr int32_t JOYSTICK_INDEX_LanalogN = 36;
    static constexpr int32_t JOYSTICK_INDEX_LanalogALL = 37;
    static constexpr int32_t JOYSTICK_INDEX_LanalogUD = 38;
    static constexpr int32_t JOYSTICK_INDEX_LanalogLR = 39;
    static constexpr int32_t JOYSTICK_INDEX_RanalogN = 40;
    static constexpr int32_t JOYSTICK_INDEX_RanalogALL = 41;
    static constexpr int32_t JOYSTICK_INDEX_RanalogUD = 42;
    static constexpr int32_t JOYSTICK_INDEX_RanalogLR = 43;
};

}  // namespace library
