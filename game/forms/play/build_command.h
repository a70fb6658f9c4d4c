// What the player is doing to the town: the command that he chose, and how far he has come with it.
#pragma once

#include <cstdint>

#include "library/types/geometry/location.h"

namespace game {

class ChipModel;
class SpecialtyTownData;

struct BuildCommand {
    ChipModel* buildModel_ = nullptr;                                // being placed or moved; null: nothing is in hand
    int32_t buildFrame_ = 0;                                         // of the model: says its rotation
    SpecialtyTownData* buildSpecialty_ = nullptr;                    // the street that the build menu showed
    library::Location buildRoadStart_ = library::Location::Null;     // first corner of what is laid or removed
    library::Location replaceFrom_ = library::Location::Null;        // anchor of the building that was picked up
    bool replaceRangeMode_ = false;                                  // a whole rectangle is moved
    library::Location replaceRangeBegin_ = library::Location::Null;  // its first corner
};

}  // namespace game
