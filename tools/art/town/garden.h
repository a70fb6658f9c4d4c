// Painted small things: gardens, animals, banners.
#pragma once
#include "tools/art/town/sprite.h"

namespace art {

Sprite Crane();
Sprite Ducks();  // on water
Sprite Cat();
Sprite Banner(const Ramp& cloth);
Sprite CarpStreamers();

}  // namespace art
