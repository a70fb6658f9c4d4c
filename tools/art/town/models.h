// The solid things of the town. Each function returns a model that stands on its own cells with its
// front towards +y, the street at the lower left; turned() makes it face the street at the lower right.
#pragma once
#include <span>

#include "tools/art/town/facade.h"
#include "tools/art/town/roof.h"

namespace art {

// Houses (houses.cpp), 2 x 2 cells
Model ClothShop(const Ramp& cloth = ramp::blue);  // a townhouse: shop below, loft above
Model DyerHouse();                                // drying cloths over the roof
Model FanHouse();                                 // a great fan over the roof
Model SakeHouse(const Ramp& cloth = ramp::red);   // gable to the street, ball of cedar twigs
Model Storehouse();
Model TeaHouse();

// Halls (halls.cpp)
Model TownHall();   // 3 x 3
Model Shrine();     // 3 x 3
Model NobleHall();  // 4 x 2

// Walls and ways (works.cpp)
Model TownWall(double length);  // along x
Model TownGate();               // 3 x 2, the street passes through
Model GardenWall(double length);
Model RedGate();            // 2 x 1, before the shrine
Model Bridge(double span);  // 2 cells wide, along y
Model WatchTower();         // 1 x 1

// Small things (street.cpp), on one cell or less
Model Stall(const Ramp& cloth, std::string_view goods);
namespace goods {
extern const std::string_view fruit, fish, dumplings, toys;
}
Model Well();
Model StoneLantern();
Model StreetLantern();
Model PaperLantern(bool red = true);  // hangs from its own top at (0, 0, 0)
Model LanternLine(double length);     // a rope full of lanterns between two poles
Model LanternRack();                  // rows of lanterns given to a shrine, 2 x 1
Model Barrels(int count);
Model RiceBales();
Model Bench();
Model Parasol(const Ramp& cloth);
Model Boat(bool loaded);
Model Carriage();       // of a courtier; the ox goes before it at +x
Model Field(int seed);  // 2 x 2, rows of vegetables
Model Hedge(double length);

// A building under construction (stages.cpp).
enum class Stage { Scaffold, HalfBuilt, Done };
Model AtStage(const Model&, Stage);

// Everything above by name, for the sheet and for the sprites of the game.
enum class Kind : uint8_t {  // a row is three cells long: its start, middle and end are pieces
    Building,
    Thing,
    Row
};
struct NamedModel {
    std::string_view name;
    Model (*build)();
    Kind kind;
};
std::span<const NamedModel> AllModels();

}  // namespace art
