#include "tools/art/town/painted.h"

#include <stdexcept>
#include <string>

namespace art {

std::span<const NamedPlant> AllPlants() {
    static constexpr NamedPlant all[] = {
        {"cherry", CherryTree, 3}, {"maple", MapleTree, 3},
        {"pine", PineTree, 2},     {"willow", [](Season s, int) { return Willow(s); }, 1},
        {"bamboo", Bamboo, 2},     {"bush", Bush, 2}};
    return all;
}

std::span<const NamedPiece> AllPieces() {
    static constexpr NamedPiece all[] = {
        {"crane", Crane},
        {"ducks", Ducks},
        {"cat", Cat},
        {"banner_purple", [] { return Banner(ramp::purple); }},
        {"banner_red", [] { return Banner(ramp::red); }},
        {"carp_streamers", CarpStreamers},
    };
    return all;
}

Sprite Plant(std::string_view name, Season season, int kind) {
    for (const NamedPlant& p : AllPlants())
        if (p.name == name) return p.grow(season, kind);
    throw std::runtime_error("no plant is called " + std::string(name));
}

Sprite Piece(std::string_view name) {
    for (const NamedPiece& p : AllPieces())
        if (p.name == name) return p.paint();
    throw std::runtime_error("no piece is called " + std::string(name));
}

}  // namespace art
