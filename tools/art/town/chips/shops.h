// Where people eat and buy. Each shows one large sign of its trade.
#pragma once
#include "tools/art/town/plot.h"

namespace art::chip {

// Food (eateries.cpp)
Plot TeaStall();
Plot Greengrocer();
Plot Fishmonger();
Plot RiceKitchen();
Plot BunShop();
Plot SobaShop();
Plot UdonShop();
Plot SakeStall();
Plot IceShop();
Plot HoneyShop();
Plot CourtSweets();

// Goods and services (shops.cpp)
Plot TownWell();
Plot FlowerShop();
Plot OilSeller();
Plot PaperMaker();
Plot Draper();
Plot Smithy();
Plot BathHouse();
Plot Infirmary(Season);
Plot IncenseHouse();
Plot MakeUpHouse();
Plot CurioHouse();
Plot HotSpring(Season);

// On a plot of one cell: the seller behind a counter, and the place of the buyer before it.
void AddSeller(Plot&, std::string_view trade, V3 foot);

}  // namespace art::chip
