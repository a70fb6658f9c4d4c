#pragma once

namespace game {

// Tells the framework of the game's tables, scripts, saves and classes. Once, after InitFramework.
void InitGame();

}  // namespace game
