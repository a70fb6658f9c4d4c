// One of the four sections of the capital's review, as a band with a picture and a gauge.
#pragma once

#include <cstdint>

#include "library/types/geometry/rect.h"

namespace library {
class Graphics;
}

namespace game {

library::Rect GetExamBand(const library::Rect& box, int32_t exam);  // they fill the box of a window
// A part of the score that the last review has `known` already is shaded.
void DrawExamGauge(library::Graphics& g, const library::Rect& band, int32_t exam, int32_t score, int32_t known = 0);

}  // namespace game
