// Presses, drags and keys by chance, in a town that lives on: they look for errors. The hand never reads: it opens things,
// decides what lies under it, and takes the answer that a question proposes.
#pragma once

#include <cstdint>
#include <random>
#include <string>

#include "tests/support/running_game.h"

namespace game {

class CarelessHand {
public:
    CarelessHand(RunningGame& game, uint32_t seed) : game_(game), random_(seed) {}

    void Play(int32_t steps);

private:
    int32_t Draw(int32_t count) { return static_cast<int32_t>(random_() % static_cast<uint32_t>(count)); }
    void Begin();              // one of the things that a player begins in the town
    std::string ChooseStep();  // a line of an input file
    std::string TapSomewhere();

    RunningGame& game_;
    std::mt19937 random_;
};

}  // namespace game
