// Every place that the game proposes for a building.
#include <cstdio>
#include <fstream>
#include <iterator>
#include <stdexcept>

#include "game/data/chip_model.h"
#include "tests/play/ordeal/ordeals.h"
#include "tests/support/proposals.h"
#include "tests/support/running_game.h"

namespace ordeal {

namespace {

library::Bytes ReadFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw std::runtime_error(path + " cannot be read");
    return {std::istreambuf_iterator<char>(file), {}};
}

}  // namespace

bool TryProposals(int32_t pitch, const std::vector<std::string>& files) {
    game::RunningGame game({.seed = 1});
    game::ProposalTrial trial(game);
    std::vector<library::Bytes> towns;
    for (const std::string& file : files) towns.push_back(ReadFile(file));
    if (towns.empty()) towns = FoundTowns(game);
    std::size_t faults = 0;
    for (const library::Bytes& town : towns) {
        LoadTown(game, town);
        game.SetPainting(false);
        const int32_t before = trial.tried_;
        for (game::ChipModel* const model : game::ProposalTrial::GetModels()) {
            const std::vector<std::string> found = trial.Try(*model, pitch);
            for (const std::string& fault : found) std::printf("%s\n", fault.c_str());
            faults += found.size();
        }
        std::printf("%d proposals in a town\n", trial.tried_ - before);
    }
    std::printf("%d proposals: %zu faults\n", trial.tried_, faults);
    return faults == 0;
}

}  // namespace ordeal
