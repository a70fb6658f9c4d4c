// Lettering: Japanese in a 16-dot face through FreeType, and capitals and digits that are drawn in this kit.
#pragma once
#include <string_view>

#include "tools/art/base/picture.h"

namespace art {

// Tiny capitals, six pixels high.
int CaptionWidth(std::string_view ascii);
void Caption(Picture&, int x, int y, std::string_view ascii, Colour);

// 6, 7, 9 and 13 pixels high. The first two have capitals. Signs: , + - / x, and $ for a coin and @ for the mon.
enum class DigitSize { Small, Short, Medium, Large };
struct DigitTone {
    Colour top, bottom, outline;
};
inline constexpr DigitTone GOLD_DIGITS{GoldPale, GoldLight, RedDeep};
inline constexpr DigitTone WHITE_DIGITS{White, Paper, Ink};
inline constexpr DigitTone INK_DIGITS{WoodDeep, Ink, Clear};
inline constexpr DigitTone GAIN_DIGITS{GrassPale, GrassLight, JadeDeep};
inline constexpr DigitTone LOSS_DIGITS{Coral, Vermilion, RedDeep};
inline constexpr DigitTone POINT_DIGITS{White, JadePale, JadeDeep};
inline constexpr DigitTone BLUE_DIGITS{White, WaterLight, TileDeep};
inline constexpr DigitTone ENERGY_DIGITS{White, PurpleLight, Night};

// All have a pixel of room for the outline on every side, and their origin in the upper left corner.
Picture Inked(const Picture& shape, DigitTone);
Picture Lettered(std::string_view ascii, DigitSize, DigitTone);
Picture Japanese(std::string_view utf8, DigitTone);
Picture Headline(std::string_view utf8, int size, DigitTone);  // in a heavy face; all of one size have one height

// The frames of a number font: ten digits of one width, then these signs; a blank leaves its frame empty. The game
// sets each at the right edge of the last, so they begin a pixel to the left and share their outlines.
std::vector<Picture> Numerals(DigitSize, DigitTone, std::string_view signs = {});

}  // namespace art
