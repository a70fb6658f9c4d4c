// The solid things of models.h by name, as sprites.
#pragma once
#include "tools/art/town/sprite.h"

namespace art {

// `turned` faces the street at the lower right, otherwise that at the lower left.
Sprite Thing(std::string_view name, bool turned = false);

}  // namespace art
