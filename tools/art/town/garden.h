// Painted small things: gardens, animals, banners.
#pragma once
#include "tools/art/town/sprite.h"

namespace art {

Sprite Pond();            // 3 x 2 cells, lies on the ground
Sprite SteppingStones();  // 3 x 1, lies on the ground
Sprite Rocks(int kind = 0);
Sprite Irises();
Sprite Crane();
Sprite Ducks();  // on water
Sprite Cat();
Sprite Banner(const Ramp& cloth);
Sprite CarpStreamers();

}  // namespace art
