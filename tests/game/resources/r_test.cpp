/*
 * Checks that the sets of R::Area can be fetched only while the package is loaded, and that an
 * index below 0 or at the size is refused.
 */
#include "game/resources/r.h"

#include "tests/support/running_game.h"

namespace game {
namespace {

TEST_F(GameTest, APackageServesItsSetsOnlyWhileItIsLoaded) {
    R::Area::Dispose();
    EXPECT_THROW(R::Area::GetSeb(0), library::NullError);
    R::Area::Load();
    EXPECT_EQ(&R::Area::GetSeb(0), R::Area::seb().at(0).get());
    EXPECT_THROW(R::Area::GetSeb(-1), library::RangeError);
    EXPECT_THROW(R::Area::GetSeb(static_cast<int32_t>(R::Area::seb().size())), library::RangeError);
}

}  // namespace
}  // namespace game
