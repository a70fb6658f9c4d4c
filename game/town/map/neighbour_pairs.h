// Who would begin to help or hurt whom if one more building stood there.
//
// It counts on what is still being built.
#pragma once

#include <vector>

#include "library/types/geometry/location.h"
#include "library/types/geometry/rect.h"

namespace game {

class ChipModel;
class CombinationData;
class GameMap;

struct NeighbourPair {
    const CombinationData* row;
    const ChipModel* neighbour;
};

// `lifted`: where the building still stands that is being moved. `anchor` is the new one's cell with the largest column
// and row.
std::vector<NeighbourPair> FindNewPairs(const GameMap& map, const ChipModel& model, int32_t frame,
                                        const library::Location& anchor,
                                        const library::Rect& lifted = library::Rect::Null);

}  // namespace game
