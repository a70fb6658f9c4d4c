// What the play screen draws in every frame shares one texture, so that it goes to the GPU in few batches.
#pragma once

namespace game {

void LoadPackedAtlas();  // that of the package, before the pictures in it are loaded
void PackAtlas();        // of the pictures that are loaded; with MyConfig::CREATE_ATLAS the files are written too

}  // namespace game
