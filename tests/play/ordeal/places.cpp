// Every place that the game proposes for a building, and every place to which the view can be brought.
#include <cstdio>
#include <fstream>
#include <iterator>
#include <stdexcept>

#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/state/app_data.h"
#include "tests/play/ordeal/ordeals.h"
#include "tests/support/proposals.h"
#include "tests/support/running_game.h"
#include "tests/support/view_trial.h"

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

bool LookEverywhere() {
    constexpr library::Size WINDOWS[] = {{1280, 720}, {1024, 768}, {720, 1280}, {2560, 1080}};
    constexpr int32_t LANDS = 3;
    std::size_t faults = 0;
    for (const library::Size& window : WINDOWS) {
        game::RunningGame game({.width = window.Width, .height = window.Height});
        for (int32_t land = 0; land < LANDS; ++land) {
            game.NewGame(land);
            for (const float opened : {0.f, 0.4f, 1.f}) {
                game::OpenLand(opened);
                for (const int32_t zoom : {50, 75, 100, 200}) {
                    game::RunningGame::App().World().Camera.SetZoom(zoom);
                    const std::vector<std::string> found = game::FindBadViews(/*pitch=*/1);
                    std::printf("%d x %d, land %d, %.1f opened, %d %%: %zu bad views\n", window.Width, window.Height,
                                land, opened, zoom, found.size());
                    for (const std::string& fault : found) std::printf("    %s\n", fault.c_str());
                    faults += found.size();
                }
            }
        }
    }
    return faults == 0;
}

}  // namespace ordeal
