#pragma once

namespace game {

// Tells the framework of the game's tables, scripts, saves and classes. After InitFramework.
void InitGame();

}  // namespace game
