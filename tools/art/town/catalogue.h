// What stands in the title's street, by name: solid models, plants, and painted animals and banners.
#pragma once
#include "tools/art/base/season.h"
#include "tools/art/town/sprite.h"

namespace art {

// `turned` faces the street at the lower right, otherwise that at the lower left.
Sprite Thing(std::string_view name, bool turned = false);
Sprite Plant(std::string_view name, Season, int kind = 0);
Sprite Piece(std::string_view name);

}  // namespace art
