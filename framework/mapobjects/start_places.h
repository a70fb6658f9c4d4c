// The movers of a map by the cell where their last update began. Who has not moved since then still stands there, so
// whoever asks for people that stand in a building need not look at the whole town.
#pragma once

#include <array>
#include <cstdint>

#include "library/types/geometry/location.h"

namespace framework {

class MapObject;

class StartPlaces {
public:
    static constexpr int32_t NOWHERE = -1;

    // A mover's link in the chain of those at its place.
    struct Link {
        MapObject* next = nullptr;
        MapObject* previous = nullptr;
    };

    // Cells that lie 32 columns or rows apart share a place.
    static int32_t Find(const library::Location& cell) { return (cell.Yi & 31) << 5 | (cell.Xi & 31); }
    void Move(MapObject& mover, int32_t from, int32_t to);
    MapObject* GetFirst(int32_t place) const { return first_[place]; }  // the others follow by their links

private:
    std::array<MapObject*, 32 * 32> first_{};
};

}  // namespace framework
