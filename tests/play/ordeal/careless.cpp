// Random presses, drags and keys in whole towns of the first, the fifth and the twelfth year.
#include <cstdio>

#include "engine/system/swallowed_errors.h"
#include "tests/play/ordeal/ordeals.h"
#include "tests/support/careless_hand.h"
#include "tests/support/running_game.h"

namespace ordeal {

bool PlayCarelessly(int32_t count, uint32_t first_seed) {
    constexpr int32_t STEPS = 400;
    game::RunningGame game({.seed = 1});
    const std::vector<library::Bytes> towns = FoundTowns(game);
    int32_t errors = 0;
    for (int32_t i = 0; i < count; ++i) {
        const uint32_t seed = first_seed + static_cast<uint32_t>(i);
        if (game.Host().host.quit_requested) game.Restart();
        LoadTown(game, towns[seed % towns.size()]);
        game::CarelessHand(game, seed).Play(STEPS);
        for (const std::string& error : engine::SwallowedErrors::Take())
            std::printf("ERROR with seed %u: %s\n", seed, error.c_str()), ++errors;
    }
    std::printf("%d plays of %d steps: %d errors\n", count, STEPS, errors);
    return errors == 0;
}

}  // namespace ordeal
