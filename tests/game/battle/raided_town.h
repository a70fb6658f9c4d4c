// A young town with its hall, and the ways to bring a raid on it.
#pragma once

#include "game/battle/battle_info.h"
#include "game/battle/challenge_battle.h"
#include "game/battle/combat/field.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/monster_data.h"
#include "game/data/quest_data.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/battle/shikigami.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "tests/support/raid_defender.h"
#include "tests/support/running_game.h"
#include "tests/support/sites.h"

namespace game {

class RaidedTown : public GameTest {
protected:
    static constexpr int32_t FIRST_REQUEST = 30, BOSS_REQUEST = 36;
    enum class Player { Idle, Defending };

    // The lessons of raids are over, unless a test takes that back.
    void Found(int32_t land = 0, int64_t seed = 1) {
        NewGame(land, seed);
        for (EventData* const event : EventData::data()) event->Kill();
        S::ImmigrantStop = 1;
        BuildNear(ChipModel::ID_TOWN_HALL);
        Ticks();  // with it the town gets finer gates
    }

    static BattleInfo& Raid() { return library::Deref(App().battleInfo_); }
    static Building& Hall() { return library::Deref(App().GetTownHall()); }

    // As the request's screen does it.
    static void StartRequest(int32_t id) {
        QuestData& quest = QuestData::Get(id);
        quest.Appear(false);
        ASSERT_EQ(App().DoCheckBattleMode(&quest, nullptr), std::nullopt);
        quest.Start();
        S::ChallengeQuest = id;
        App().StartBattleMode(&quest, nullptr, false);
    }

    static void StartTraining(int32_t level) {
        S::CombatLevel = level;
        App().challengeBattle_ = std::make_shared<ChallengeBattle>();
        App().challengeBattle_->Init(level);
        const auto quest = MakeDummyBattle(level - 1);
        quest->monsterTypes_ = {2, 1, 3};
        App().StartBattleMode(quest, false);
    }

    // Until the raid has begun. `number` developments came before.
    static std::vector<LandArea*> ListClearable() {
        std::vector<LandArea*> areas;
        for (auto& row : Map().areaMap_) {
            for (LandArea& area : row) {
                if (area.state_ == LandArea::STATE_FINDED && area.CanOpen()) areas.push_back(&area);
            }
        }
        return areas;
    }

    LandArea& StartClearing(int32_t number, std::size_t which = 0) {
        LandArea* const area = ListClearable().at(which);
        while (!area->enemyReserve_) area->StartDevelop(number);
        area->progress_ = area->developTime_ / 2;
        EXPECT_TRUE(TickUntil([] { return App().IsBattleScene(); }, 10));
        return *area;
    }

    // Until the play screen shows the town again. `watch` sees every tick. True: it was won.
    bool PlayOut(Player player, const std::function<void()>& watch = {}) {
        constexpr int32_t LONGEST = 20000;  // ticks
        RaidDefender defender;
        for (int32_t tick = 0; App().IsBattleScene(); ++tick) {
            if (tick == LONGEST) {
                ADD_FAILURE() << "The raid does not end";
                Play().Retire();
            }
            if (player == Player::Defending) defender.Act();
            Ticks();
            if (watch && App().IsBattleScene()) watch();
        }
        return Play().raid_.battleResult_ == GameForm::BattleResult::Win;
    }

    bool TickUntilFighting() {
        return TickUntil([] { return Play().raid_.mode_ == GameForm::BattleModes::Battle && !Raid().isCountUp_; },
                         1000);
    }
};

}  // namespace game
