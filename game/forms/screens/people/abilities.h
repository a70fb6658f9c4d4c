// How the screens of people show what somebody can do.
#pragma once

#include <cstdint>

#include "library/types/geometry/rect.h"

namespace library {
class Graphics;
}

namespace game {

class Character;
class JobData;

// Centred on x: the mark of a master, or the gauge on the way there.
void DrawMastery(library::Graphics& g, const Character& chara, const JobData& job, int32_t x, int32_t y, int32_t width);
void DrawStatusBox(library::Graphics& g, const Character& chara, int32_t status, const library::Rect& box);

}  // namespace game
