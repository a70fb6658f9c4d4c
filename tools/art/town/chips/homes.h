// Where people sleep. All stand on one cell.
#pragma once
#include "tools/art/town/plot.h"

namespace art::chip {

Plot SettlersPlot();
Plot ThatchedHut(Season);
Plot PlankHouse(Season);
Plot TiledHouse(Season);
Plot StorehouseHome(Season);
Plot LittlePalace(Season);
Plot MoonCottage(Season);
Plot TravellersInn();
Plot GreatInn();

}  // namespace art::chip
