// What the map tells about the building in hand, cell by cell: where it may stand, and where it would help to make a
// street. It is found anew after each change of the town.
#pragma once

#include <cstdint>
#include <vector>

#include "library/types/geometry/point.h"
#include "library/types/grid.h"

namespace game {

struct BuildHints {
    static constexpr int32_t GOOD_STREET = 2;  // the building would complete a street there

    // Hangs over a good place.
    struct GoodMarker {
        library::Point position;  // in the world
        int32_t value = 0;
    };

    library::Grid<uint8_t> buildPermissions_;
    library::Grid<int32_t> buildGoodMap_;       // empty until the story shows good places
    std::vector<GoodMarker> buildGoodMarkers_;  // from the top down
    bool lacksPlace_ = false;                   // the player was led to it, and is yet to hear that no place is good
};

}  // namespace game
