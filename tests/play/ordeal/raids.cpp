// Raids as they are offered. A careful robot plays; on the day on which a request for a raid appears, copies of the
// process fight it with the town and the shikigami that the robot has by then, each with a chance of its own. They fight
// plainly, and without the towers and statues that a player may not have thought of. What they seldom win is tried at
// lower levels, and again every second month until its time has come: so one sees by how much to tune it.
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <set>
#include <thread>
#include <vector>

#include "framework/core/vf_util.h"
#include "game/data/chip_model.h"
#include "game/data/monster_data.h"
#include "game/data/quest_data.h"
#include "game/forms/play/game_form.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/game_calender.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"
#include "tests/play/ordeal/ordeals.h"
#include "tests/play/robot/robot.h"
#include "tests/support/raid_defender.h"
#include "tests/support/running_game.h"

namespace ordeal {

using game::HotelTime;
using game::MonsterData;
using game::QuestData;
using game::RunningGame;
namespace S = game::S;

namespace {

constexpr int32_t LEAST_WON = 40;  // of 100

struct Fights {
    std::atomic<int32_t> next = 0, fought = 0, won = 0;
};

void RemoveDefences(game::GameMap& map) {
    for (const int32_t model : {game::ChipModel::ID_ARCHER, game::ChipModel::ID_VELMO_BOSATSU}) {
        for (const game::Building* const b : map.BuildingsOf(model).Copy()) map.Destruct(*b->Mapchip());
    }
}

// True: it was won.
bool Fight(RunningGame& game, QuestData& quest, int32_t number) {
    constexpr int32_t LONGEST = 20000;  // ticks
    framework::VfUtil::SetRandomSeed(number + 1);
    game::AppData& app = RunningGame::App();
    RemoveDefences(RunningGame::Map());
    if (!game.TickUntil([&] { return !app.DoCheckBattleMode(&quest, nullptr); }, LONGEST)) return false;
    quest.Start();
    S::ChallengeQuest = quest.id_;
    app.StartBattleMode(&quest, nullptr, /*test=*/false);
    game::RaidDefender defender;
    for (int32_t tick = 0; tick < LONGEST && app.IsBattleScene(); ++tick) {
        defender.Act();
        game.Ticks();
    }
    return !app.IsBattleScene() && RunningGame::Play().raid_.battleResult_ == game::GameForm::BattleResult::Win;
}

class OfferedRaids {
public:
    OfferedRaids(RunningGame& game, int32_t count) : game_(game), count_(count) {}

    bool IsAnythingDue() const { return FindNew() || (!unfair_.empty() && HotelTime::Time() >= next_try_); }

    void Try() {
        constexpr int64_t LATER = 2 * game::GameCalender::TIME_MONTH;
        game_.Frames(2);  // no worker may be left: a fork has only this thread
        if (QuestData* const quest = FindNew()) {
            seen_.insert(quest);
            if (Measure(*quest) >= LEAST_WON) return;
            ++seldom_won_;
            if (unfair_.empty()) next_try_ = HotelTime::Time() + LATER;
            unfair_.insert(quest);
            TryWeaker(*quest);
        } else {
            next_try_ = HotelTime::Time() + LATER;
            std::erase_if(unfair_, [this](QuestData* late) { return Measure(*late) >= LEAST_WON; });
        }
    }

    int32_t CountSeldomWon() const { return seldom_won_; }

private:
    QuestData* FindNew() const {
        for (QuestData* const quest : QuestData::data()) {
            const bool has_appeared = quest->state_ != QuestData::STATE_UNFINDED;
            if (quest->type_ == QuestData::Types::Battle && has_appeared && !seen_.contains(quest)) return quest;
        }
        return nullptr;
    }

    void TryWeaker(QuestData& quest) const {
        const int32_t own = std::exchange(quest.battleLevel_, quest.GetBattleLevel());
        while (--quest.battleLevel_ > 0 && Measure(quest) < LEAST_WON) continue;
        quest.battleLevel_ = own;
    }

    // How many of 100 are won. Each fight has a process, and leaves the play as it was.
    int32_t Measure(QuestData& quest) const {
        Fights& fights = MakeShared<Fights>();
        std::vector<pid_t> workers;
        for (uint32_t i = 0; i < std::max(std::thread::hardware_concurrency(), 1U); ++i) {
            if (const pid_t worker = fork(); worker != 0) workers.push_back(worker);
            else FightInTurn(quest, fights);
        }
        for (const pid_t worker : workers) waitpid(worker, nullptr, 0);
        const int32_t won = fights.fought == 0 ? 0 : 100 * fights.won / fights.fought;
        const game::GameCalender now = HotelTime::Calender();
        std::printf("%2d/%-2d  request %d  level %-2d  %3d of 100 ", now.Year(), now.Month(), quest.id_,
                    quest.GetBattleLevel(), won);
        for (const MonsterData* const one : MonsterData::GetList(MonsterData::Types::Shikigami)) {
            if (one->state_ == MonsterData::STATE_OPEN) std::printf(" %s%d", one->name_.c_str(), one->level_);
        }
        std::puts("");
        return won;
    }

    [[noreturn]] void FightInTurn(QuestData& quest, Fights& fights) const {
        for (int32_t number = 0; (number = fights.next++) < count_;) {
            const pid_t fighter = fork();
            if (fighter != 0) {
                waitpid(fighter, nullptr, 0);
                continue;
            }
            try {
                const bool is_won = Fight(game_, quest, number);
                ++fights.fought;
                fights.won += is_won;
            } catch (const std::exception& error) { std::printf("FAILED %s\n", error.what()); }
            _exit(0);
        }
        _exit(0);
    }

    RunningGame& game_;
    const int32_t count_;
    std::set<const QuestData*> seen_;
    std::set<QuestData*> unfair_;
    int64_t next_try_ = 0;
    int32_t seldom_won_ = 0;
};

}  // namespace

bool FightOfferedRaids(int32_t count, uint32_t seed, int32_t plays) {
    RunningGame game({.seed = seed});
    robot::Robot player(game, robot::Temper::Careful, seed);
    int32_t seldom_won = 0;
    for (int32_t play = 1; play <= plays; ++play) {
        if (play > 1) game.Restart();
        player.BeginPlay(/*land=*/0);
        std::printf("Play %d\n", play);
        OfferedRaids raids(game, count);
        while (!robot::Robot::HasEnded()) {
            player.PlayUntil([&] { return raids.IsAnythingDue() || robot::Robot::HasEnded(); });
            if (!robot::Robot::HasEnded()) raids.Try();
        }
        seldom_won += raids.CountSeldomWon();
    }
    std::printf("%d requests are won fewer than %d times of 100\n", seldom_won, LEAST_WON);
    return seldom_won == 0;
}

}  // namespace ordeal
