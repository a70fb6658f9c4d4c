// What the player's command puts on the map, among its buildings and people: outlines, the cursor, the ghost of what
// is being placed, and the fences around land that is being cleared.
#pragma once

#include <cstdint>

#include "library/types/geometry/rect.h"

namespace library {
class Graphics;
class Seb;
}  // namespace library

namespace game {

class GameForm;

void RenderMapOverlay(const GameForm& form, library::Graphics& g);  // once in each drawn frame

// An outline around those of the cells on which the form's command can work, lifted by `height`.
void DrawMapChipRange(const GameForm& form, library::Graphics& g, const library::Rect& cells, int32_t height,
                      library::Seb& seb);

}  // namespace game
