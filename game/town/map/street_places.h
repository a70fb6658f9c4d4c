// Where one more building would complete a specialty street that the player knows.
//
// It looks at the town as it is when it is made, and counts on what is still being built.
#pragma once

#include <cstdint>
#include <vector>

#include "library/types/geometry/rect.h"
#include "library/types/grid.h"

namespace game {

class ChipModel;
class GameMap;

class StreetPlaces {
public:
    // `lifted`: where the building still stands that is being moved.
    StreetPlaces(const GameMap& map, const ChipModel& model, const library::Rect& lifted = library::Rect::Null);

    bool Complete(const library::Rect& site) const;

private:
    bool HasPartners(const library::Rect& cells) const;  // all those of one street

    const GameMap& map_;
    const library::Rect lifted_;
    std::vector<std::vector<int32_t>> partners_;  // by street: the models that it takes besides
    library::Grid<uint8_t> near_;                 // cells beside something that has all partners beside it
};

}  // namespace game
