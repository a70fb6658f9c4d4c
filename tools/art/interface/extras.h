// People who act in the interface's own pictures. Their feet are at the origin.
#pragma once
#include "tools/art/people/figure.h"

namespace art {

const Look& LookOfTrade(std::string_view name);

Picture Storyteller(int beat);  // 0 at rest, 1 and 2 playing his lute

enum class Kick { Wait, Kick, Hold };
Picture KemariPlayer(int side, Kick);  // 0 stands on the left and faces right, 1 faces him

}  // namespace art
