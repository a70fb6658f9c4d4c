// Saves that the robot made with the first version of the game. Every later version must load them.
#pragma once

#include <cstdint>
#include <string>

#include "library/types/bytes.h"

namespace game {

class RunningGame;

enum class KeptSave { SecondYear, TwelfthYear };

// These need a running game, and return the record without its check value and cipher.
library::Bytes ReadKeptSave(RunningGame& game, KeptSave save);
library::Bytes ReadSaveFile(RunningGame& game, const std::string& path);

void LoadKeptSave(RunningGame& game, KeptSave save);  // through the first slot, to the play screen
void ReturnToTitle(RunningGame& game);

}  // namespace game
