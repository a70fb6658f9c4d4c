// Mana on its way to the counter, where it can be spent.
#pragma once

#include <cstdint>
#include <vector>

#include "library/types/geometry/point.h"

namespace game {

// Points are on the screen.
struct ManaPointPiece {
    library::Point begin_;
    library::Point to_;                            // from the counter
    library::Point pivot_ = library::Point::Null;  // bends its way; chosen when it starts
    int32_t frame_ = 0;
    int32_t points_ = 0;
    int32_t delay_ = 0;   // ticks until it starts
    int32_t length_ = 0;  // ticks of its flight; 0 until it starts
};

struct ManaFlight {
    std::vector<ManaPointPiece> manaPointList_;
    int32_t mpHealFrame_ = 0;  // the counter flashes from 1 on
};

}  // namespace game
