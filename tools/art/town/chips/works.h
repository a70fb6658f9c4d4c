// Where people work, and building sites.
#pragma once
#include "tools/art/town/plot.h"

namespace art::chip {

ChipSet DryField(Season);   // a frame for each stage of growth
ChipSet RicePaddy(Season);  // the same
Plot RiceStore();
Plot Granary();
Plot HallOfState();
Plot CraftManor();
Plot NobleManor();

// One cell of a site in three stages. The game's carpenters stand on the ground, then 13 and 19 pixels above it.
ChipSet BuildingSite();
ChipSet Ruins();

}  // namespace art::chip
