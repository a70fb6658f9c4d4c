// The solid things of the title's street, larger than those of the map (chips/).
// Each function returns a model that stands on its own cells with its
// front towards +y, the street at the lower left; Turned() makes it face the street at the lower right.
#pragma once
#include "tools/art/town/facade.h"
#include "tools/art/town/roof.h"

namespace art {

// Houses (houses.cpp), 2 x 2 cells
Model ClothShop(const Ramp& cloth = ramp::blue);  // a townhouse: shop below, loft above
Model DyerHouse();                                // drying cloths over the roof
Model FanHouse();                                 // a great fan over the roof
Model SakeHouse(const Ramp& cloth = ramp::red);   // gable to the street, ball of cedar twigs
Model TeaHouse();

// Halls (halls.cpp)
Model TownHall();   // 3 x 3
Model Shrine();     // 3 x 3
Model NobleHall();  // 4 x 2

// Walls and ways (works.cpp)
Model RedGate();     // 2 x 1, before the shrine
Model WatchTower();  // 1 x 1

// Small things (street.cpp), on one cell or less
Model Stall(const Ramp& cloth, std::string_view goods);
namespace goods {
extern const std::string_view fruit, fish, dumplings;
}
Model StoneLantern();
Model StreetLantern();
Model PaperLantern(bool red = true);  // hangs from its own top at (0, 0, 0)
Model Barrels(int count);
Model RiceBales();
Model Bench();
Model Parasol(const Ramp& cloth);

}  // namespace art
