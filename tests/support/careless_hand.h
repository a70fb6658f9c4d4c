// Presses, drags and keys by chance, in a town that lives on. The hand never reads: it opens things, decides what lies
// under it, and takes the answer that a question proposes.
//
// What the town is worth (its money, and the price of all that stands or lies in store) may fall only by the running
// costs that the accounts book, or when a question was answered with Yes on purpose. Nor is a fight begun otherwise.
#pragma once

#include <cstdint>
#include <memory>
#include <random>
#include <string>
#include <vector>

#include "tests/support/running_game.h"

namespace game {

class SubForm;

class CarelessHand {
public:
    CarelessHand(RunningGame& game, uint32_t seed) : game_(game), random_(seed) {}

    void Play(int32_t steps);
    const std::vector<std::string>& Losses() const { return losses_; }  // each with the steps that led to it

private:
    int32_t Draw(int32_t count) { return static_cast<int32_t>(random_() % static_cast<uint32_t>(count)); }
    void Begin();              // one of the things that a player begins in the town
    std::string ChooseStep();  // a line of an input file
    std::string TapSomewhere();
    void Watch(const std::string& step);

    RunningGame& game_;
    std::mt19937 random_;
    std::vector<std::string> steps_, losses_;
    bool has_moved_ = false;             // the cursor of the question on top
    std::shared_ptr<SubForm> question_;  // on top; null: there is none
};

}  // namespace game
