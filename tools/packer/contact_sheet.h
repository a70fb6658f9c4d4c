// Pictures of everything in a package, for its painter to look at.
#pragma once

#include "tools/packer/package.h"

namespace pack {

// Pages of the sprite sets with all their frames, and pages of the pictures, twice enlarged. A red dot is the origin
// of a frame, a green one a marker.
Files ContactSheets(const Package& package);

}  // namespace pack
