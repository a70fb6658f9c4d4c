// A cell of the town map.
#pragma once

#include <cstdint>

#include "framework/map/vf_map_chip.h"
#include "library/types/geometry/rect.h"

namespace game {

class Building;
class ChipModel;
class GameMap;

class MapChip : public framework::VfMapChip {
public:
    GameMap* Map() const;
    game::Building* Building() const;  // null: none stands on it
    ChipModel* Model() const;          // of its building, or else of its top layer; null on an empty cell

    // Whether its model has any of these flags of ChipModel. A building's cells all show the building's model, so
    // `all`, which asks the building, changes nothing.
    using VfMapChip::Check;
    bool Check(int64_t flag, bool all = false) const;

    bool IsRampart() const;              // a piece of the wall, or a gate
    library::Rect GetFootprint() const;  // the cells of its building, or else itself

    int32_t GetLightingColor(int32_t emissiveColor) const { return GetSurfaceColor(emissiveColor); }  // −1: no tint

    void DestructEnd(bool dust) override;

    int32_t raidDir_ = 0;  // a bit for each direction in which raiders pass through it
};

}  // namespace game
