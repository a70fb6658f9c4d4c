// Lettering: Japanese text (a 16-dot face through FreeType), a tiny Latin
// face for captions, and three sizes of digits, both drawn in this kit.
#pragma once
#include <string_view>
#include "tools/art/base/picture.h"

namespace art {

struct TextStyle {
    Colour fill = Ink;
    Colour shadow = Clear;   // one pixel below
    Colour outline = Clear;  // all round, for text on busy pictures
    bool bold = false;
};

// Japanese text. y is the top of a line 16 pixels high.
int TextWidth(std::string_view utf8, bool bold = false);
void Text(Picture&, int x, int y, std::string_view utf8, TextStyle = {});
void TextCentred(Picture&, Rect, std::string_view utf8, TextStyle = {});

// Tiny capitals, six pixels high.
int CaptionWidth(std::string_view ascii);
void Caption(Picture&, int x, int y, std::string_view ascii, TextStyle = {});

enum class DigitSize { Small, Medium, Large };  // 6, 9 and 13 pixels high
struct DigitTone {
    Colour top, bottom, outline;
};
inline constexpr DigitTone GOLD_DIGITS{GoldPale, GoldLight, RedDeep};
inline constexpr DigitTone WHITE_DIGITS{White, Paper, Ink};
inline constexpr DigitTone INK_DIGITS{WoodDeep, Ink, Clear};
inline constexpr DigitTone GAIN_DIGITS{GrassLight, Grass, JadeDeep};
inline constexpr DigitTone LOSS_DIGITS{Coral, Vermilion, RedDeep};
inline constexpr DigitTone POINT_DIGITS{White, JadePale, JadeDeep};

int DigitsWidth(std::string_view, DigitSize);
void Digits(Picture&, int x, int y, std::string_view, DigitSize, DigitTone);  // 0-9 , . + - / x % :

}  // namespace art
