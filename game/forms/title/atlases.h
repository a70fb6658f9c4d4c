// What the play screen draws in every frame shares one texture, so that it goes to the GPU in few batches.
#pragma once

namespace game {

void LoadPackedAtlas();  // that of the package, before the pictures in it are loaded
void OpenAtlas();        // for pictures that are loaded: each goes there when it is first drawn

}  // namespace game
