// From the kit's chip sets to the frames of a sprite set.
#pragma once

#include <span>

#include "tools/art/town/chip_set.h"
#include "tools/packer/sheet.h"

namespace pack {

// Markers that the game looks for in the frame of a chip model.
inline constexpr int FIRE_POINT = -10, LAMP_POINT = -20;

// `looks` is the set alone, or the set in each of the four seasons.
Frames ChipFrames(Sheet& sheet, std::span<const art::ChipSet> looks);

}  // namespace pack
