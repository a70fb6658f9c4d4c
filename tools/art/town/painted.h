// Everything painted by name: plants in every season, gardens, animals, banners.
#pragma once
#include <span>

#include "tools/art/town/garden.h"
#include "tools/art/town/plants.h"

namespace art {

struct NamedPlant {
    std::string_view name;
    Sprite (*grow)(Season, int kind);
    int kinds;
};
struct NamedPiece {
    std::string_view name;
    Sprite (*paint)();
};
std::span<const NamedPlant> AllPlants();
std::span<const NamedPiece> AllPieces();

Sprite Plant(std::string_view name, Season, int kind = 0);
Sprite Piece(std::string_view name);

}  // namespace art
