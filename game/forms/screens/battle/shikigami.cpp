/*
 * Answers questions about shikigami from their data and the level of the town hall, and builds the
 * bare quest that the training and test screens fill before they start a battle.
 */
#include "game/forms/screens/battle/shikigami.h"

#include <algorithm>

#include "game/data/monster_data.h"
#include "game/data/quest_data.h"
#include "game/state/app_data.h"
#include "game/state/town.h"
#include "library/types/graph.h"

namespace game {

using library::Graph;

std::vector<MonsterData*> GetSummonable() {
    auto summonable = MonsterData::Select([](const MonsterData& monster) {
        return monster.summonCost_ > 0 && monster.state_ == MonsterData::STATE_OPEN;
    });
    // Stable, so monsters with the same sort_ keep the order of the data.
    std::ranges::stable_sort(summonable, {}, &MonsterData::sort_);
    return summonable;
}

bool NeedsHigherHall(const MonsterData& shikigami) {
    return shikigami.GetLevelupTownHall() > AppData::GetInstance().town_->GetTownHallLevel();
}

int32_t GetTrainingPercent(const MonsterData& shikigami) {
    return Graph::Easing(0, 100, shikigami.GetUpdateTime(), shikigami.updateTime_, 0);
}

std::shared_ptr<QuestData> MakeDummyBattle(int32_t level) {
    const auto quest = std::make_shared<QuestData>();
    // The quest starts without enemies; the caller adds them or their types.
    quest->id_ = -1;
    quest->type_ = QuestData::Types::Battle;
    quest->battleLevel_ = level;
    return quest;
}

}  // namespace game
