#include "tests/support/careless_hand.h"
#include "tests/support/kept_saves.h"

namespace game {
namespace {

// `ordeal careless` tries this for longer, and in more towns.
TEST(CarelessPlay, BringsNoError) {
    constexpr uint32_t SEED = 26;
    RunningGame game({.seed = 1});
    for (const KeptSave save : {KeptSave::SecondYear, KeptSave::TwelfthYear}) {
        if (game.Host().host.quit_requested) game.Restart();  // which the hand may do, too
        LoadKeptSave(game, save);
        CarelessHand(game, SEED).Play(200);
    }
}

}  // namespace
}  // namespace game
