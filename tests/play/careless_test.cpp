#include "tests/support/careless_hand.h"
#include "tests/support/kept_saves.h"

namespace game {
namespace {

// `ordeal careless` tries this for longer, and in more towns.
TEST(CarelessPlay, LosesNothingDear) {
    constexpr uint32_t SEED = 26;  // with which both towns had lost their Hall, when no question was asked
    RunningGame game({.seed = 1});
    for (const KeptSave save : {KeptSave::SecondYear, KeptSave::TwelfthYear}) {
        if (game.Host().host.quit_requested) game.Restart();  // which the hand may do, too
        LoadKeptSave(game, save);
        CarelessHand hand(game, SEED);
        hand.Play(200);
        EXPECT_THAT(hand.Losses(), testing::IsEmpty());
    }
}

}  // namespace
}  // namespace game
