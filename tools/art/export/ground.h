// The ground as the game gets it: cells of 40 x 20 pixels, one sheet for each season.
//   rows 0 to 5    a floor that borders on another (see BORDERS); the column is the sum of
//                  1 other floor at x - 1, 2 at x + 1, 4 at y - 1, 8 at y + 1
//   rows 6 to 10   sixteen variants of plain grass, earth, flagstones, garden and gravel
#pragma once
#include <string>

#include "tools/art/town/ground.h"

namespace art {

Picture GroundSheet(Season);
void ExportGround(const std::string& folder);

}  // namespace art
