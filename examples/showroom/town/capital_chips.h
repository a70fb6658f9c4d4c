// The game's chip models with no more of a table than the map needs (tools/maps/pack_maps_main.cpp writes it), and
// their pictures in the four seasons. One at a time; its maps must end before it does.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

namespace library {
class ResourceManager;
}

namespace showroom {

class CapitalChips {
public:
    static constexpr char FOLDER[] = "map";

    // clang-format off
    enum Id : int32_t {
        ROAD = 1, CLEARED_PLOT = 2, GROUND = 3, WASTELAND = 4, WALL = 9, PINE = 10, TEA_HOUSE = 11, TILED_HOUSE = 15,
        HALL_OF_STATE = 23, STREET_LAMP = 24, CHERRY = 27, RIVER = 29, STONE_LANTERN = 33, BUN_SHOP = 60, PAGODA = 78,
        AVENUE = 93, BRIDGE = 95,
    };
    // clang-format on
    static constexpr std::array<int32_t, 6> FLAT = {ROAD, CLEARED_PLOT, GROUND, WASTELAND, RIVER, AVENUE};

    CapitalChips();
    ~CapitalChips();
    CapitalChips(const CapitalChips&) = delete;
    CapitalChips& operator=(const CapitalChips&) = delete;

    void NextSeason();
    library::ResourceManager* GetPackage(int32_t set) const;  // that has the sprite set of that number

private:
    void LoadSeason();

    std::shared_ptr<library::ResourceManager> chips_;
    std::array<std::shared_ptr<library::ResourceManager>, 4> seasons_;  // from spring on, loaded when they come
    std::size_t season_ = 0;
};

}  // namespace showroom
