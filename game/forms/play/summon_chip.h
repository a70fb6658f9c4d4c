// Who stands on a cell while the player summons shikigami or picks them up.
#pragma once

#include <cstdint>
#include <vector>

#include "framework/world/live_ref.h"

namespace game {

class Human;
class MonsterData;

class SummonChip {
public:
    static constexpr int32_t SUMMON_CAPACITY = 2;  // of a cell; each shikigami takes its `space_`

    enum class Refusal : int32_t { None, Full, Ground };

    void AddShikigami(Human& h);
    void AddMonster(Human& h);

    Refusal GetRefusal(const MonsterData& shikigami) const;
    bool CheckSummon(const MonsterData& shikigami) const { return GetRefusal(shikigami) == Refusal::None; }
    bool CheckPickup() const;  // a living one stands here
    std::vector<Human*> GetLivingShikigamis() const;

    int32_t xi_ = 0, yi_ = 0;
    std::vector<framework::LiveRef<Human>> monsters_, shikigamis_;
};

}  // namespace game
