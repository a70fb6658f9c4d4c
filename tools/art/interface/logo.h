// The name of the game, and the clouds of gold leaf it floats on.
#pragma once
#include "tools/art/base/picture.h"

namespace art {

Picture Logo();  // 212 x 104

// A bank of cloud, as on old painted screens: streaks laid over each other, with one common edge.
Picture GoldCloud(int width, int height, const std::vector<Rect>& streaks);

}  // namespace art
