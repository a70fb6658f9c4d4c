/*
 * Checks the figures that MonsterData works out from its fields: life and cost by level, the frame
 * of an attack and the place a shot starts from. The monsters are made by hand, so the tests need
 * no running game and no tables.
 */
#include "game/data/monster_data.h"

#include <gtest/gtest.h>

#include <array>

#include "library/types/geometry/dir.h"

namespace game {
namespace {

TEST(MonsterData, GrowsStrongerAndDearerUpToItsLastLevel) {
    MonsterData spirit;
    spirit.levelMax_ = 10;
    spirit.status_ = {{100, 280}};
    spirit.lvupCost_ = 100;
    // Life rises evenly from 100 to 280 over nine steps, 20 a level. At the last level there is
    // nothing left to buy, so the cost is -1.
    for (const auto& [level, life, cost] : {std::array{1, 100, 100}, {2, 120, 175}, {3, 140, 265}, {10, 280, -1}}) {
        spirit.level_ = level;
        EXPECT_EQ(spirit.GetStatus(MonsterData::Status::Life), life) << level;
        EXPECT_EQ(spirit.GetLevelupCost(), cost) << level;
    }
    spirit.levelMax_ = -1;
    EXPECT_EQ(spirit.GetStatus(MonsterData::Status::Life), 100);
    EXPECT_EQ(spirit.GetLevelupTownHall(), -1);
}

TEST(MonsterData, HoldsTheLastPoseOfAnAttack) {
    MonsterData raider;
    // Frame 5 lasts 3 ticks and frame 6 lasts 4, 7 in all. Tick 2 is the last of frame 5, tick 3
    // the first of frame 6, and later ticks stay on 6.
    raider.attackMotion_ = {{{3, 5}, {4, 6}}};
    EXPECT_EQ(raider.GetAttackMotionLength(0), 7);
    for (const auto& [tick, frame] : {std::pair(2, 5), {3, 6}, {99, 6}})
        EXPECT_EQ(raider.GetAttackMotion(0, tick), frame) << tick;
    EXPECT_EQ(raider.GetAttackMotion(1, 0), -1);
}

TEST(MonsterData, ShootsFromWhereItsWeaponIsSeen) {
    using library::Dir;
    using library::Point;
    const IntList shot = {0, 0, MonsterData::CMDID_SHOT, 4, 5};
    MonsterData archer;
    EXPECT_EQ(archer.GetAttackOffset(shot, Dir::DOWN, 0), Point(4, 5, 0));
    EXPECT_EQ(archer.GetAttackOffset(shot, Dir::RIGHT, 0), Point(-4, 5, 0));

    // LEFT with 7, which begins no row, gives the place of UP with X negated. LEFT with 3 gives
    // the row that begins with 3 as it stands.
    archer.transforms_ = {{{0, 4, 5, 0}, {1, 7, 8, 9}, {3, 1, 2, 3}}};
    EXPECT_EQ(archer.GetAttackOffset(shot, Dir::UP, 0), Point(7, 8, 9));
    EXPECT_EQ(archer.GetAttackOffset(shot, Dir::LEFT, 7), Point(-7, 8, 9));
    EXPECT_EQ(archer.GetAttackOffset(shot, Dir::LEFT, 3), Point(1, 2, 3));
}

}  // namespace
}  // namespace game
