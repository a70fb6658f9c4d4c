// The lesson of the first raid.
#pragma once

#include <cstdint>

#include "library/types/geometry/location.h"

namespace game {

struct RaidLesson {
    static constexpr int32_t TUTORIAL_NONE = 0;
    static constexpr int32_t TUTORIAL_BEGUN = 1;
    static constexpr int32_t TUTORIAL_SUMMON = 2;    // the raid waits for the first shikigami
    static constexpr int32_t TUTORIAL_SUMMONED = 3;  // the tutor is about to speak
    static constexpr int32_t TUTORIAL_LEAVE = 4;     // it ends with the summon state

    int32_t battleTutorial_ = TUTORIAL_NONE;
    library::Location battleTutorialSummon_ = library::Location::Null;  // the cell that it proposes
};

}  // namespace game
