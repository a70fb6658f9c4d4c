// Nothing dear is lost by accident.
#include "tests/support/careless_hand.h"

#include "tests/support/kept_saves.h"

namespace game {
namespace {

TEST_F(GameTest, ACarelessHandLosesNothingDear) {
    for (const KeptSave save : {KeptSave::SecondYear, KeptSave::TwelfthYear}) {
        for (uint32_t seed = 1; seed <= 3; ++seed) {
            if (Host().host.quit_requested) Restart();  // which the hand may do, too
            LoadKeptSave(*this, save);
            CarelessHand hand(*this, seed);
            hand.Play(200);
            EXPECT_THAT(hand.Losses(), testing::IsEmpty()) << seed;
        }
    }
}

}  // namespace
}  // namespace game
