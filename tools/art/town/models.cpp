#include "tools/art/town/models.h"

namespace art {

std::span<const NamedModel> AllModels() {
    static constexpr NamedModel all[] = {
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
    return all;
}

}  // namespace art
