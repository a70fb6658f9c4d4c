#pragma once

namespace game {

// Puts the game's view, pad, menus, balloons, guides, packs and form engines in the place of the framework's, and
// registers their kinds. InitGame calls it.
void InitFormParts();

}  // namespace game
