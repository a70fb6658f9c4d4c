// Whatever is seen and can be tapped takes the taps on all of its own picture.
#pragma once

#include <set>
#include <string>

#include "tests/support/running_game.h"

namespace game {

// Where that fails in the last frame, and with its list at the end: the kinds and values of touch areas, a line each.
std::set<std::string> FindLostTaps(RunningGame& game);

}  // namespace game
