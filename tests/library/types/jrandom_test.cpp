/*
 * Pins the exact numbers that seeded generators draw, how they are reduced to a range, and how the
 * process-wide choice of generator acts on existing objects. That choice and the fixed-seed switch
 * are static, so the fixture puts both back after each test.
 */
#include "library/types/jrandom.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/testing/test_host.h"
#include "library/types/errors.h"

namespace library {
namespace {

using testing::ElementsAre;

std::vector<int32_t> Draw(JRandom& random, int32_t count = 5) {
    std::vector<int32_t> draws;
    while (count-- > 0) draws.push_back(random.NextInt());
    return draws;
}
std::vector<int32_t> Draw(int64_t seed) {
    JRandom random(seed);
    return Draw(random);
}

class JRandomTest : public testing::Test {
protected:
    ~JRandomTest() override {
        JRandom::SetLogic(JRandom::Logics::Default);
        JRandom::fix_ = false;
    }
};

TEST_F(JRandomTest, RepeatsItsSequences) {
    EXPECT_THAT(Draw(0), ElementsAre(1559595546, 1755192844, 1649316166, 1198642031, 442452829));
    // The low 32 bits of the seed decide, so adding 2^32 changes nothing. The sign is dropped too,
    // and the smallest int, which has no positive twin, counts as 2147483647.
    EXPECT_EQ(Draw(5), Draw(5 + (int64_t{1} << 32)));
    EXPECT_EQ(Draw(-2147483648), Draw(2147483647));
    EXPECT_EQ(Draw(-5), Draw(5));
    JRandom random(3);
    Draw(random, 200);
    random.SetSeed(0);
    EXPECT_EQ(Draw(random), Draw(0));
    EXPECT_NE(Draw(random, 1000).back(), Draw(0).back());
}

TEST_F(JRandomTest, AsksTheGeneratorThatIsChosen) {
    JRandom random(0);
    const std::vector<int32_t> before = Draw(random, 2);
    JRandom::SetLogic(JRandom::Logics::Xorshift128);
    constexpr uint32_t w = 88675123;
    // Seed 0 leaves the first state word zero, so its shifted terms vanish and w alone makes the
    // first draw.
    EXPECT_EQ(random.NextInt(), static_cast<int32_t>(w ^ w >> 19));
    JRandom::SetLogic(JRandom::Logics::Nexa2018);
    EXPECT_NE(random.NextInt(), before[0]);
    JRandom::SetLogic(JRandom::Logics::Default);
    EXPECT_EQ(random.NextInt(), 1649316166);  // where it stopped
}

TEST_F(JRandomTest, GoesOnBeyondItsTable) {
    JRandom random(0);
    EXPECT_EQ(Draw(random, 200).back(), 2089259456);
    JRandom::SetLogic(JRandom::Logics::Nexa2018);
    EXPECT_EQ(Draw(random, 200).back(), 1896579743);
}

TEST_F(JRandomTest, ReducesADraw) {
    JRandom random(0);
    EXPECT_EQ(random.NextInt(0), 1559595546);
    // A negative bound gives 0 but still spends a draw: the next result, 66, comes from the third
    // number, 1649316166, not from the second.
    EXPECT_EQ(random.NextInt(-1), 0);
    EXPECT_EQ(random.NextInt(100), 66);
    EXPECT_EQ(random.NextLong(), 1198642031);
}

TEST_F(JRandomTest, BeginsFromTheSeedOfTheRun) {
    const auto run = [](uint64_t seed) {
        engine::TestHost host;
        host.host.seed = seed;
        JRandom first, second;
        EXPECT_NE(Draw(first), Draw(second));
        return Draw(second);
    };
    EXPECT_EQ(run(1), run(1));
    EXPECT_NE(run(1), run(2));
    JRandom::fix_ = true;
    JRandom random;
    EXPECT_EQ(Draw(random), Draw(0));
    // The switch overrides even an explicit seed.
    EXPECT_EQ(Draw(77), Draw(0));
}

TEST_F(JRandomTest, Xorshift128NeedsAState) {
    JRandom::Xorshift128 random(0);
    // An all-zero state would yield zeros for ever. The refused call leaves the old state, as the
    // next draw shows.
    EXPECT_THROW(random.SetSeed(0, 0, 0, 0), ArgumentError);
    EXPECT_EQ(random.Next(), 88675123 ^ 88675123 >> 19);
}

}  // namespace
}  // namespace library
