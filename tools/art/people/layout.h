// The pictures that the game puts into the slots of a body's frame. All pictures of one kind have one layout, so
// that a frame can name a place without knowing the picture.
#pragma once
#include "tools/art/people/figure.h"

namespace art {

// The cells, seen from the foot point of their layer; a dish's from the middle of its bottom.
inline constexpr Rect HEAD_CELL{-16, -32, 32, 32}, HAT_CELL{-12, -33, 26, 25}, PACK_CELL{-16, -28, 32, 32},
    DISH_CELL{-6, -12, 14, 14};

// A row for the turned and one for the unturned directions: the face, the four things that the game lays over it
// (open mouth; wide, smiling and closed eyes), the hair behind the body, and the head from behind.
Picture HeadSheet(const Look&);
Rect HeadSource(Facing);
Rect FallSource(Facing);

Picture HatSheet(const Look&);
Rect HatSource(Facing);

// Luggage is two pictures. One lies behind somebody seen from the front. The other is drawn over him: straps in the
// rows at 0, 64 and 96, and at 32 the whole pack on a turned back.
Picture BehindSheet(const Look&);
Picture OverSheet(const Look& first, const Look& second, const Look& third);
Rect BehindSource(Facing);
Rect OverSource(Facing);

// What people eat and drink. In the first row it is full, begun and finished, or one piece whole and bitten; in the
// second row a plate of them grows empty.
enum class Dish : uint8_t { Rice, Udon, Ice, Tea, Sake, Buns, Soba, Sweets };
inline constexpr int DISHES = 8, PLATES = 4;
Picture DishSheet(Dish);
Rect DishSource(int state);
Rect PlateSource(int eaten);

}  // namespace art
