// The game as a program that the host can run.
#pragma once

#include <memory>

#include "engine/host.h"

namespace game {

// One at a time. When it has ended, nothing of the game is left, and another may be made.
std::unique_ptr<engine::Program> MakeProgram();

}  // namespace game
