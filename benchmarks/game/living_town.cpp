// A tick of the world of a town with 80 buildings, on the real content: its people decide, walk, queue, stay and pay.
#include <benchmark/benchmark.h>

#include <chrono>

#include "framework/core/boot/vf_main.h"
#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/people/human.h"
#include "game/state/app_data.h"
#include "game/state/game_calender.h"
#include "game/town/map/game_map.h"
#include "tests/support/running_game.h"
#include "tests/support/town_plan.h"

namespace game {
namespace {

// Fills a new game with buildings and lodgers, lets them live for 2,000 ticks and then times the
// world's update alone. The benchmark's argument is the number of walkers, while the plan for the
// buildings stays the same, so the runs show how the cost grows with the people. The time is taken
// by hand, because each tick also needs work around it that is not the world's.
constexpr int32_t BUILDINGS = 80;

// There are fewer characters than walkers, so several of each share a house.
void BuildBusyTown(int32_t walkers) {
    GameMap& map = RunningGame::Map();
    TownPlan plan(map);
    plan.LayOut();
    std::vector<int32_t> models{ChipModel::ID_TOWN_HALL, ChipModel::ID_YASHIKI, ChipModel::ID_WAREHOUSE,
                                ChipModel::ID_PARK};
    for (int32_t i = 0; i < 2; ++i) models.insert(models.end(), {ChipModel::ID_FARM, ChipModel::ID_FIELD});
    for (const ChipModel* const model : ChipModel::visitBuilds_) models.push_back(model->id_);
    std::vector<Building*> homes;
    map.ChangeAtOnce([&] {
        for (const int32_t model : models) {
            plan.Place(model);
            // Counts all models, placed or not, plus the homes so far. A home follows a model with
            // an even id, which spreads homes among the other buildings, until the sum reaches 80:
            // with 60 models that is after 20 homes. The loop below adds those still lacking.
            const bool needs_home = std::ssize(models) + std::ssize(homes) < BUILDINGS;
            if (needs_home && model % 2 == 0) homes.push_back(&plan.Place(ChipModel::houses_.back()->id_));
        }
        while (map.AllBuildings().size() < BUILDINGS) homes.push_back(&plan.Place(ChipModel::houses_.back()->id_));
    });
    const std::vector<Character*> people = TownPlan::GetSettlers();
    // Both lists are gone through in circles: with 40 characters and 30 homes, walker 45 is
    // character 5 in home 15. Neither list may be empty, as the remainder is taken by its size.
    for (std::size_t i = 0; i < static_cast<std::size_t>(walkers); ++i) {
        Human& lodger = plan.AddLodger(*people[i % people.size()], *homes[i % homes.size()]);
        lodger.money_ = 100'000;  // or all would stand in line at the fields
        // A different value for each, so that the lodgers do not all begin in step.
        lodger.visitTime_ = static_cast<int32_t>(i);
    }
}

void TownTick(benchmark::State& state) {
    constexpr int32_t SETTLING_IN = 2000;
    constexpr int32_t TICKS_A_FRAME = 20;  // none is drawn, and some effects end only by that
    RunningGame game({.has_pixels = false});
    game.NewGame();
    TownPlan::SkipStory();
    BuildBusyTown(static_cast<int32_t>(state.range(0)));
    framework::WorldComponent& world = game.App().World();
    int32_t ticks = 0;
    // One tick, which returns the seconds spent in OnUpdate. The game's clock is moved on before
    // the first reading, and the frame count and the effects are seen to after the second, so
    // neither is in the result.
    const auto tick = [&] {
        HotelTime::SetTime(HotelTime::Time() + AppData::FRAME_TIME);
        const auto begin = std::chrono::steady_clock::now();
        world.OnUpdate();
        const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - begin;
        if (++ticks % TICKS_A_FRAME == 0) {
            framework::VfMain::GetInstance()->CountFrame();
            TownPlan::DropEffects();
        }
        return taken.count();
    };
    while (ticks < SETTLING_IN) tick();
    // UseManualTime makes the library take this value, in seconds, in place of its own clock.
    for (auto _ : state) state.SetIterationTime(tick());

    // Counted once after the last tick, so it is a sample and not a mean.
    const auto is_out = [](const Human* human) { return human->state_ != Human::STATE_HOME; };
    state.counters["out_of_doors"] = static_cast<double>(std::ranges::count_if(world.GetObjects<Human>(), is_out));
    // One item is one walker for one tick: 250 walkers over 10,000 iterations are 2.5 million.
    state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(TownTick)->Arg(60)->Arg(125)->Arg(250)->Arg(500)->Iterations(10000)->UseManualTime()->Unit(
    benchmark::kMicrosecond);

}  // namespace
}  // namespace game
