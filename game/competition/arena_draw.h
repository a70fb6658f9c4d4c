// What all four contests draw in the same way.
#pragma once

#include <cstdint>
#include <string_view>

#include "library/media/balloon.h"
#include "library/types/geometry/point.h"

namespace game {

// Opacities from 0 to 255, so many steps after a fade has begun.
int32_t FadeIn(int32_t steps, int32_t length = 10);
int32_t FadeOut(int32_t steps, int32_t length = 10);

void DrawInArena(library::Graphics& g, library::Seb& seb, const library::PointF& at,
                 int32_t frame);  // enlarged, raised by H
void DrawShout(library::Graphics& g, const library::PointF& at, int32_t height, std::string_view text,
               library::Balloon::Colors color = library::Balloon::Blue);
// Of a font: `size`, or less where the text would be wider than `width`.
int32_t GetFittingSize(library::Graphics& g, std::string_view text, int32_t size, int32_t width);
constexpr int32_t VERSUS_ROOM = 30;  // that the word between two captions of a row takes from each
// Black with a white edge, centred, and no wider than `width`.
void DrawCaption(library::Graphics& g, std::string_view text, float x, float y, int32_t size, int32_t width);
// Centred. It flashes and swells in steps 1 and 2 of `pulse`.
void DrawScore(library::Graphics& g, library::Seb& digits, int32_t score, float x, float y, float scale, int32_t pulse);
// From the top down, as names stand on a board. Returns where it ends.
float DrawVString(library::Graphics& g, std::string_view str, float x, float y, int32_t lineSpace);

}  // namespace game
