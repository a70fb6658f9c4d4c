// What the play screen keeps of a raid for its own use.
#pragma once

#include <cstdint>

#include "framework/world/live_ref.h"
#include "library/types/geometry/point.h"
#include "library/types/grid.h"

namespace game {

class Building;

struct RaidState {
    enum class BattleModes : int32_t { StartOnmyoji, StartBoss, Start, Battle, Result, Wave, ResultOnmyoji };
    enum class BattleResult : int32_t { Lose, Win };

    static constexpr int32_t BAIT_FRAME = 30;  // of the onmyoji: the bait appears

    BattleModes mode_ = BattleModes::StartOnmyoji;
    BattleResult battleResult_ = BattleResult::Lose;
    int32_t battleProcess_ = 0, battleFrame_ = 0;  // ticks; the start of a raid resets them
    int32_t battleTimeFrame_ = 0;                  // ticks of fighting
    bool battlePause_ = false;

    library::PointF beginCam_;          // the camera's middle when it began to glide to the raiders
    int32_t onmyojiFrame_ = 0;          // ticks since she appeared
    int32_t onmyojiFadeFrame_ = 0;      // 0: she is not leaving
    library::Grid<int32_t> raidRoute_;  // ticks for which a cell stays marked; empty: no marks

    framework::LiveRef<Building> brokenHouse_;  // the last one that fell
    int32_t brokenHouseFrame_ = 0;              // ticks since then, until its resident speaks; 0: he need not
};

}  // namespace game
