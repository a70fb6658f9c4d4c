// The movers of a map by the cell where their last update began. Who has not moved since then still stands there, so
// whoever asks for people that stand in a building need not look at the whole town.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "library/types/geometry/location.h"

namespace framework {

class MapObject;

class StartPlaces {
public:
    static constexpr int32_t NOWHERE = -1;

    // Cells that lie 32 columns or rows apart share a place.
    static int32_t Find(const library::Location& cell) { return (cell.Yi & 31) << 5 | (cell.Xi & 31); }
    void Move(MapObject& mover, int32_t from, int32_t to);
    const std::vector<MapObject*>& At(int32_t place) const { return movers_[place]; }

private:
    std::array<std::vector<MapObject*>, 32 * 32> movers_;
};

}  // namespace framework
