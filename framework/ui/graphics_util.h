// Numbers made of pictures, gradients and the shine of a prize. The game's own class derives from it.
//
// A sprite set of numbers has the digits as its first ten frames and then whatever the letters a to z stand for: a
// comma, a coin, a plus. Its frame 45 is the minus; without one a minus is written.
#pragma once

#include <array>
#include <cstdint>
#include <string_view>

#include "library/types/geometry/rect.h"

namespace library {
class Graphics;
class Seb;
}  // namespace library

namespace framework {

// A band of light.
struct Shine {
    float width = 1;        // in steps
    int32_t interval = 40;  // steps from one to the next
    float speed = 1;
    int32_t step = -1;       // −1: it runs by itself
    int32_t layerBits = -1;  // of the frame's layers that it touches
};

class GraphicsUtil {
public:
    GraphicsUtil() = delete;

    static constexpr int32_t NO_COMMA = -1;

    // `header` and `footer` are such letters; a blank in them is one pixel wide.
    struct Number {
        std::string_view header = "";
        int64_t value;
        std::string_view footer = "";
        float padding = 0;  // between the digits
        int32_t commaFrame = NO_COMMA;
    };
    static void DrawNumImage(library::Graphics& g, library::Seb& seb, const Number& number, float x, float y,
                             int32_t anchor = 0);
    static void DrawNumImage(library::Graphics& g, library::Seb& seb, int64_t value, float x, float y,
                             int32_t anchor = 0) {
        DrawNumImage(g, seb, {.value = value}, x, y, anchor);
    }
    static float GetNumWidth(library::Graphics& g, const library::Seb& seb, const Number& number);

    // Digits and letters as they come; a blank is as wide as a 0. Returns the width.
    static int32_t DrawNumImage(library::Graphics& g, library::Seb& seb, std::string_view value, float x, float y,
                                float padding, int32_t anchor);

    // The colours of the corners, clockwise from the upper left one.
    static void FillGradientRect(library::Graphics& g, const library::Rect& area,
                                 const std::array<uint32_t, 4>& corners);

    // A frame over which a shine runs.
    static void DrawShine(library::Graphics& g, float x, float y, library::Seb& seb, int32_t frame,
                          const Shine& shine = {});
};

class VfMacro {
public:
    VfMacro() = delete;

    static uint32_t RGB(int32_t r, int32_t g, int32_t b, int32_t a = 255);
};

}  // namespace framework
