// Trees and garden things. They are painted, not built: leaves want a brush, not a model.
#pragma once
#include "tools/art/base/season.h"
#include "tools/art/town/sprite.h"

namespace art {

Sprite CherryTree(Season, int kind = 0);
Sprite MapleTree(Season, int kind = 0);
Sprite PineTree(Season, int kind = 0);
Sprite Willow(Season);
Sprite Bamboo(Season, int kind = 0);
Sprite Bush(Season, int kind = 0);

// These stand on their origin.
Picture Upright(const Sprite& tree);
Picture Plum(Season);
Picture Camellia(Season);
Picture Azalea(Season);
Picture Hydrangea(Season);
Picture Chrysanthemum(Season);
Picture Bellflower(Season);
Picture Pampas(Season);
Picture Cedar(Season, int height);
Picture WildTree(Season, int height, int seed);
Picture Shrub(Season, int radius);
Picture DwarfPine(Season);
Picture Reeds(Season);

}  // namespace art
