// The shikigami that the player is about to post, and the cells that can take one.
#pragma once

#include <cstdint>
#include <vector>

#include "game/forms/play/summon_chip.h"
#include "library/types/grid.h"

namespace game {

struct Summoning {
    static constexpr int32_t PICK_UP = -1;  // in place of a shikigami to summon

    int32_t selectSummonId_ = 0;       // a row of the monsters, or PICK_UP
    std::vector<int32_t> summonList_;  // those that the player has; empty while he picks up
    library::Grid<SummonChip> summonMap_;
};

}  // namespace game
