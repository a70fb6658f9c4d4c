/*
 * Checks how numbers are written out in each language and how arrays of integers are read back
 * from bytes.
 */
#include "game/shared/macro.h"
#include "game/shared/util.h"
#include "library/types/errors.h"
#include "tests/support/running_game.h"

namespace game {
namespace {

TEST(Numbers, AreGroupedInThrees) {
    EXPECT_EQ(Macro::Comma(999), "999");
    EXPECT_EQ(Macro::Comma(-100000), "-100,000");
    // The smallest value has no positive counterpart in 64 bits, so simply turning its sign would
    // overflow.
    EXPECT_EQ(Macro::Comma(INT64_MIN), "-9,223,372,036,854,775,808");
}

TEST(Numbers, FollowTheLanguage) {
    {
        const RunningGame game({.language = "ja"});
        EXPECT_EQ(Macro::YEN(1500), "1,500文");
        // Cut and not rounded: .567 becomes .56.
        EXPECT_EQ(Macro::FIXED(-1234.567, 2), "-1,234.56");
    }
    const RunningGame game({.language = "en"});
    EXPECT_EQ(Macro::YEN(1500), "1,500 mon");
    // The whole part is 0 and carries no sign, yet the minus must appear.
    EXPECT_EQ(Macro::FIXED(-0.5, 1), "-0.5");
}

TEST(StoredArrays, TakeTheSizeThatIsAskedFor) {
    const library::Bytes stored = Util::IntToByteArray(std::vector{1, -2, 3});
    EXPECT_EQ(Util::ByteArrayToInt(stored), (std::vector{1, -2, 3}));
    EXPECT_EQ(Util::ByteArrayToInt(stored, 2), (std::vector{1, -2}));
    EXPECT_EQ(Util::ByteArrayToInt(stored, 4), (std::vector{1, -2, 3, 0}));
    // Asking for too many numbers gives zeros, but a broken last number is refused.
    EXPECT_THROW(Util::ByteArrayToInt(std::span(stored).first(stored.size() - 1)), library::Error);
}

}  // namespace
}  // namespace game
