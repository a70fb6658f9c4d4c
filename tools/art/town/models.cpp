#include "tools/art/town/models.h"

namespace art {

std::span<const NamedModel> AllModels() {
    static constexpr NamedModel all[] = {
        {"town_hall", TownHall, Kind::Building},
        {"shrine", Shrine, Kind::Building},
        {"noble_hall", NobleHall, Kind::Building},
        {"cloth_shop", [] { return ClothShop(); }, Kind::Building},
        {"cloth_shop_green", [] { return ClothShop(ramp::green); }, Kind::Building},
        {"dyer", DyerHouse, Kind::Building},
        {"fan_maker", FanHouse, Kind::Building},
        {"sake_house", [] { return SakeHouse(); }, Kind::Building},
        {"sake_house_blue", [] { return SakeHouse(ramp::indigo); }, Kind::Building},
        {"storehouse", Storehouse, Kind::Building},
        {"tea_house", TeaHouse, Kind::Building},
        {"watch_tower", WatchTower, Kind::Building},
        {"town_gate", TownGate, Kind::Building},
        {"red_gate", RedGate, Kind::Building},
        {"town_wall", [] { return TownWall(60); }, Kind::Row},
        {"garden_wall", [] { return GardenWall(60); }, Kind::Row},
        {"bridge", [] { return Bridge(56); }, Kind::Thing},
        {"stall_fruit", [] { return Stall(ramp::red, goods::fruit); }, Kind::Thing},
        {"stall_fish", [] { return Stall(ramp::blue, goods::fish); }, Kind::Thing},
        {"stall_dumplings", [] { return Stall(ramp::pink, goods::dumplings); }, Kind::Thing},
        {"stall_toys", [] { return Stall(ramp::gold, goods::toys); }, Kind::Thing},
        {"well", Well, Kind::Thing},
        {"stone_lantern", StoneLantern, Kind::Thing},
        {"street_lantern", StreetLantern, Kind::Thing},
        {"lantern_line", [] { return LanternLine(60); }, Kind::Thing},
        {"lantern_rack", LanternRack, Kind::Thing},
        {"barrels", [] { return Barrels(3); }, Kind::Thing},
        {"rice_bales", RiceBales, Kind::Thing},
        {"bench", Bench, Kind::Thing},
        {"parasol", [] { return Parasol(ramp::red); }, Kind::Thing},
        {"boat", [] { return Boat(true); }, Kind::Thing},
        {"carriage", Carriage, Kind::Thing},
        {"field", [] { return Field(0); }, Kind::Thing},
        {"hedge", [] { return Hedge(60); }, Kind::Row},
    };
    return all;
}

}  // namespace art
