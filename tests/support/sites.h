// Puts buildings into the town of a test, wherever there is room.
#pragma once

#include <cstdint>

#include "library/types/geometry/location.h"

namespace game {

class Building;

// Finished and free of charge, on bare ground as near to that cell as it fits; without one, to the town's middle.
Building& BuildNear(int32_t modelId, library::Location cell = library::Location::Null);

}  // namespace game
