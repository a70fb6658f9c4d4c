// What the map tells about the building in hand, cell by cell: where it may stand, and who would make a street with it.
// It is found anew after each change of the town.
#pragma once

#include <cstdint>
#include <vector>

#include "library/types/geometry/point.h"
#include "library/types/grid.h"

namespace game {

struct BuildHints {
    struct GoodMarker {
        library::Point position;  // in the world
        int32_t value = 0;
    };

    library::Grid<uint8_t> buildPermissions_;
    library::Grid<int32_t> buildGoodMap_;       // see FindGoodPlaces; empty until the story shows them
    std::vector<GoodMarker> buildGoodMarkers_;  // from the top down
};

}  // namespace game
