// What the screens of shikigami and of their fights have in common.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

namespace game {

class MonsterData;
class QuestData;

std::vector<MonsterData*> GetSummonable();           // that the player has, in their order
bool NeedsHigherHall(const MonsterData& shikigami);  // for its next level
int32_t GetTrainingPercent(const MonsterData& shikigami);

std::shared_ptr<QuestData> MakeDummyBattle(int32_t level);  // for a raid that nobody has asked for

}  // namespace game
