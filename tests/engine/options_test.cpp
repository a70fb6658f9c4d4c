/*
 * Checks that ParseOptions turns command line words into Options, and throws std::invalid_argument
 * for anything it cannot take in full.
 */
#include "engine/options.h"

#include <gtest/gtest.h>

#include <vector>

namespace engine {
namespace {

using Words = std::vector<const char*>;

TEST(Options, AreReadFromTheCommandLine) {
    const Options options =
        ParseOptions(Words{"--size", "640x480", "--data", "d", "--seed", "18446744073709551615", "--clock", "fixed",
                           "--headless", "--unpainted", "--frames", "40", "--input", "i", "--shot", "s.png"});
    EXPECT_EQ(options.width, 640);
    EXPECT_EQ(options.height, 480);
    EXPECT_EQ(options.data_folder, "d");
    EXPECT_EQ(options.seed, UINT64_MAX);
    EXPECT_TRUE(options.fixed_clock);
    EXPECT_TRUE(options.headless);
    EXPECT_TRUE(options.unpainted);
    EXPECT_EQ(options.frames, 40);
    EXPECT_EQ(options.input_file, "i");
    EXPECT_EQ(options.shot_file, "s.png");
}

TEST(Options, WrongOnesAreRefused) {
    // Covers a missing value, a size without its second number, a width of zero, and letters left
    // over after a number. The seed has no sign, so -1 must not wrap around to the largest one,
    // and 99999999999 is too much for a 32-bit int.
    for (const Words& words : {Words{"--size"}, Words{"--size", "640"}, Words{"--size", "0x480"},
                               Words{"--size", "640x480x"}, Words{"--seed", "-1"}, Words{"--frames", "99999999999"},
                               Words{"--clock", "fast"}, Words{"--what"}, Words{"file"}}) {
        EXPECT_THROW(ParseOptions(words), std::invalid_argument) << words.back();
    }
}

}  // namespace
}  // namespace engine
