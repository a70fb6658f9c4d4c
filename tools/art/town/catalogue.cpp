#include "tools/art/town/catalogue.h"

#include <stdexcept>
#include <string>

#include "tools/art/town/garden.h"
#include "tools/art/town/models.h"
#include "tools/art/town/plants.h"

namespace art {
namespace {

template <class Maker>
struct Named {
    std::string_view name;
    Maker* make;
};

constexpr Named<Model()> MODELS[] = {
    {"town_hall", TownHall},
    {"shrine", Shrine},
    {"noble_hall", NobleHall},
    {"cloth_shop_green", [] { return ClothShop(ramp::green); }},
    {"dyer", DyerHouse},
    {"fan_maker", FanHouse},
    {"sake_house", [] { return SakeHouse(); }},
    {"tea_house", TeaHouse},
    {"watch_tower", WatchTower},
    {"red_gate", RedGate},
    {"stall_fruit", [] { return Stall(ramp::red, goods::fruit); }},
    {"stall_fish", [] { return Stall(ramp::blue, goods::fish); }},
    {"stall_dumplings", [] { return Stall(ramp::pink, goods::dumplings); }},
    {"stone_lantern", StoneLantern},
    {"street_lantern", StreetLantern},
    {"barrels", [] { return Barrels(3); }},
    {"rice_bales", RiceBales},
    {"bench", Bench},
    {"parasol", [] { return Parasol(ramp::red); }},
};
constexpr Named<Sprite(Season, int)> PLANTS[] = {
    {"cherry", CherryTree}, {"maple", MapleTree}, {"pine", PineTree},
    {"bamboo", Bamboo},     {"bush", Bush},       {"willow", [](Season season, int) { return Willow(season); }},
};
constexpr Named<Sprite()> PIECES[] = {
    {"crane", Crane},
    {"ducks", Ducks},
    {"cat", Cat},
    {"banner_purple", [] { return Banner(ramp::purple); }},
    {"banner_red", [] { return Banner(ramp::red); }},
    {"carp_streamers", CarpStreamers},
};

auto Find(const auto& table, std::string_view name) {
    for (const auto& row : table)
        if (row.name == name) return row.make;
    throw std::runtime_error("nothing is called " + std::string(name));
}

}  // namespace

Sprite Thing(std::string_view name, bool turned) {
    const Model model = Find(MODELS, name)();
    return SpriteOf(turned ? model.Turned() : model);
}

Sprite Plant(std::string_view name, Season season, int kind) { return Find(PLANTS, name)(season, kind); }

Sprite Piece(std::string_view name) { return Find(PIECES, name)(); }

}  // namespace art
