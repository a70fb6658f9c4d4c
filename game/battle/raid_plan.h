// What the raiders mean to do, decided when a raid starts.
#pragma once

#include "game/state/app_data.h"

namespace game {

// Draws the buildings that they are after, near each other: `wanted` of a model, or with −1 the town hall.
void ChooseRaidTargets(BattleInfo& raid, int32_t modelId, int32_t wanted);

// Where each wave comes in and when each of its monsters does, the boss last. The targets must have been chosen.
void PlanRaidWaves(BattleInfo& raid, const AppData::Waves& waves, const MonsterData* boss);

}  // namespace game
