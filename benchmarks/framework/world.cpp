// What a tick of the world costs: for those who idle, for those who walk, and for a whole town that queues.
#include <benchmark/benchmark.h>

#include "benchmarks/allocations.h"
#include "tests/fixtures/townsfolk.h"
#include "tests/fixtures/world_stage.h"

namespace framework {
namespace {

void CountPer(benchmark::State& state, const char* name, int count) {
    using Counter = benchmark::Counter;
    state.counters[name] = Counter(count, Counter::kIsIterationInvariantRate | Counter::kInvert);
}

// Aim: under 20 µs.
void World_600IdleObjects(benchmark::State& state) {
    fixture::WorldStage stage;
    for (int i = 0; i < 600; ++i) stage.world->Add(std::make_shared<WorldObject>());
    stage.Ticks();
    const std::size_t before = CountAllocations();
    for (auto _ : state) stage.Ticks();
    state.counters["allocations"] = static_cast<double>(CountAllocations() - before);
}
BENCHMARK(World_600IdleObjects)->Unit(benchmark::kMicrosecond);

// Up and down streets of 60 cells, with the search for each route, past 20 doors. Aim: under 100 ns for each.
void World_300Walkers(benchmark::State& state) {
    struct Pacer : fixture::Walker {
        using Walker::Walker;
        void OnControl() override {
            if (!task_->Empty()) return;
            const library::Location at = GetLocation();
            task_->AddRoute(Map->GetCellCenter(at.Xi < 30 ? 59 : 0, at.Yi), true);
        }
    };
    fixture::WorldStage stage;
    fixture::Village village;
    fixture::Village::Rows rows = fixture::Village::Plain(60, 60, '=');
    for (std::size_t y = 1; y < rows.size(); y += 2) rows[y].assign(60, '~');
    const auto map = stage.world->Add(std::make_shared<fixture::VillageMap>());
    village.Load(*map, rows);
    for (int i = 0; i < 20; ++i)
        map->AddDoor(nullptr, map->GetCellCenter(i * 3, i * 2 + 1), map->GetCellCenter(i * 3 + 1, i * 2 + 1), 4, "");
    for (int i = 0; i < 300; ++i) fixture::Walker::Add<Pacer>(*map, i * 7 % 60, i % 30 * 2);
    for (auto _ : state) stage.Ticks();
    CountPer(state, "walker", 300);
}
BENCHMARK(World_300Walkers)->Unit(benchmark::kMicrosecond);

void World_BusyTown(benchmark::State& state) {
    fixture::WorldStage stage;
    fixture::Village village;
    fixture::BusyTown town(village, 1);
    for (auto _ : state) town.Tick();
    CountPer(state, "person", fixture::BusyTown::PEOPLE);
}
BENCHMARK(World_BusyTown)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace framework
