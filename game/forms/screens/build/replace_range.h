// The screen that moves a rectangle of the town draws only its buttons. The play screen shows the rest.
#pragma once

#include <cstdint>
#include <optional>

#include "library/types/geometry/rect.h"

namespace game::screens {

struct ReplaceRange {
    library::Rect cells;
    int32_t direction = -1;  // of the chosen button: a Dir, or −1 to remove it all
};

std::optional<ReplaceRange> FindReplaceRange();  // none: that screen is not open

}  // namespace game::screens
