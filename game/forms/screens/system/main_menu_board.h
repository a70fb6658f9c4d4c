// What the main menu shows of the town beside its entries.
#pragma once

#include "library/types/geometry/rect.h"

namespace library {
class Graphics;
}

namespace game {

class MenuComponent;

// In the coordinates of the view. A touch on a bar or on the item box opens its screen in the menu's place.
void DrawCultureBox(library::Graphics& g);
void DrawWorkBars(library::Graphics& g, const MenuComponent& menu);  // training, research and renovations under way
void DrawMenuBottomBar(library::Graphics& g);

}  // namespace game
