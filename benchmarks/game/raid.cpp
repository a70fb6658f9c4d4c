// A tick of the play screen in the largest raid: the last wave of a high step of the ladder, all of it on the field at
// once, against a full guard of shikigami with towers and the statue.
#include <benchmark/benchmark.h>

#include "game/battle/battle_info.h"
#include "game/battle/challenge_battle.h"
#include "game/battle/combat/field.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/battle/shikigami.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "tests/support/raid_defender.h"
#include "tests/support/running_game.h"
#include "tests/support/sites.h"

namespace game {
namespace {

// Sets up a raid in which the whole last wave and a guard of shikigami are on the field together,
// then times the play screen's update. Everyone's life is filled up again and again, as the fight
// would otherwise thin out and later ticks would cost less than the first. Filling up and drawing
// happen while the timer is stopped.
constexpr int32_t LEVEL = 60;
constexpr std::size_t GUARD = 20;

// Works on both sides alike. Walkers without a fighter are passed over, and those whose life has
// run out stay down.
void KeepAllStanding() {
    for (Human* const h : AllWalkers()) {
        if (h->fighter_ && h->fighter_->life_ > 0) h->fighter_->life_ = 1000;
    }
    RunningGame::App().GetTownHall()->life_ = 1000;
}

void StartLargestRaid(RunningGame& game) {
    game.NewGame();
    for (EventData* const event : EventData::data()) event->Kill();
    BuildNear(ChipModel::ID_TOWN_HALL);
    BuildNear(ChipModel::ID_VELMO_BOSATSU);
    for (int32_t i = 0; i < 6; ++i) BuildNear(ChipModel::ID_ARCHER);
    for (int32_t i = 0; i < 60; ++i) BuildNear(ChipModel::ID_FISH_STORE, {0, 0});
    game.Ticks();
    RaidDefender::TrainFor(LEVEL);

    AppData& apdat = game.App();
    apdat.challengeBattle_ = std::make_shared<ChallengeBattle>();
    apdat.challengeBattle_->Init(LEVEL);
    // The list on the right is built before the old waves are replaced, so `back()` can still be
    // read. There has to be at least one wave.
    apdat.challengeBattle_->monsters_ = {apdat.challengeBattle_->monsters_.back()};
    apdat.StartBattleMode(MakeDummyBattle(LEVEL), /*test=*/false);
    // StartBattleMode has to come first, since the entry is read from the running battle. A tenth
    // of the time brings the raiders on close together: 600 becomes 60.
    for (BattleInfo::Task& task : apdat.battleInfo_->CurrentEntry().taskList_) task.time_ /= 10;

    RaidDefender defender;
    // Ends when the guard has 20 shikigami, or after 1,000 ticks if it never gets there. The magic
    // points are filled up before each act, so their cost does not hold the defender back.
    for (int32_t tick = 0; tick < 1000 && FightersOf(Human::TYPE_SHIKIGAMI).size() < GUARD; ++tick) {
        S::MagicPoint = BattleInfo::GetMPMax();
        KeepAllStanding();
        defender.Act();
        game.Ticks();
    }
}

void RaidTick(benchmark::State& state) {
    RunningGame game({.has_pixels = false});
    StartLargestRaid(game);
    game.SetPainting(false);
    int32_t tick = 0;
    for (auto _ : state) {
        game.Play().DoUpdate();
        // Every second update is followed by a frame outside the timing, so 1,000 iterations draw
        // 500.
        if (++tick % 2 != 0) continue;

        state.PauseTiming();  // effects end as they are drawn
        KeepAllStanding();
        game.Frames();
        state.ResumeTiming();
    }
    // Had the battle ended on the way, the remaining ticks would have measured a quiet town, so
    // the result is refused.
    if (!game.App().IsBattleScene()) state.SkipWithError("The raid was over too soon");
    state.counters["raiders"] = static_cast<double>(FightersOf(Human::TYPE_MONSTER).size());
    state.counters["shikigami"] = static_cast<double>(FightersOf(Human::TYPE_SHIKIGAMI).size());
}
BENCHMARK(RaidTick)->Iterations(1000)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace game
