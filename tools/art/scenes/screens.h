// Mock screens: what the player sees.
#pragma once
#include "tools/art/base/light.h"

namespace art {

Picture PlayScreen(int width, int height);  // any size, landscape or upright
Light TitleScreen();                        // 426 x 240

}  // namespace art
