// The things of the town as the game gets them. For every thing and both streets it can face:
//   name_left.png            the picture (left: towards the lower left street)
//   name_left_before.png     what hides people inside        name_left_shadow.png   darkens the ground
//   name_left_snow.png       lies on it in winter            name_left_floor.png    lies on the ground
//   name_left_windows.png, name_left_lamps.png               added by night, after the tint
//   name_left_scaffold.png, name_left_half_built.png         while it is being built
// All pictures of one thing have the same size and the same origin; both are in things.csv.
#pragma once
#include <string>

namespace art {

void ExportThings(const std::string& folder);

}  // namespace art
