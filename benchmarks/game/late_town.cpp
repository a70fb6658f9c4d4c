// What the robot's capital of the twelfth year costs, on the recording GPU.
#include <benchmark/benchmark.h>

#include "game/save/save_manager.h"
#include "game/state/app_data.h"
#include "tests/support/kept_saves.h"
#include "tests/support/running_game.h"

namespace game {
namespace {

constexpr double TICKS_OF_A_PLAY = 147'829;

benchmark::Counter SecondsOfAPlay() {
    using Counter = benchmark::Counter;
    return {1 / TICKS_OF_A_PLAY, Counter::kIsIterationInvariantRate | Counter::kInvert};
}

// Aim: a play under 20 s.
void LateTown_Tick(benchmark::State& state) {
    RunningGame game({.has_pixels = false});
    LoadKeptSave(game, KeptSave::TwelfthYear);
    for (auto _ : state) game.Ticks();
    state.counters["play"] = SecondsOfAPlay();
}
BENCHMARK(LateTown_Tick)->Unit(benchmark::kMicrosecond)->Iterations(5000);

// Aim: a play under 180 s.
void LateTown_Frame(benchmark::State& state) {
    RunningGame game({.has_pixels = false});
    LoadKeptSave(game, KeptSave::TwelfthYear);
    for (auto _ : state) {
        game.Frames();
        game.CloseScreens();
    }
    state.counters["play"] = SecondsOfAPlay();
}
BENCHMARK(LateTown_Frame)->Unit(benchmark::kMicrosecond)->Iterations(3000);

void LateTown_Save(benchmark::State& state) {
    RunningGame game({.has_pixels = false});
    LoadKeptSave(game, KeptSave::TwelfthYear);
    for (auto _ : state) game.App().SaveGame(false);
}
BENCHMARK(LateTown_Save)->Unit(benchmark::kMillisecond);

// With the first frame.
void LateTown_Load(benchmark::State& state) {
    RunningGame game({.has_pixels = false});
    ReadKeptSave(game, KeptSave::TwelfthYear);
    for (auto _ : state) game.LoadGame(SaveManager::SLOT_SAVE1);
}
BENCHMARK(LateTown_Load)->Unit(benchmark::kMillisecond);

// All threads: the packages are read by a worker.
void StartToTitle(benchmark::State& state) {
    for (auto _ : state) {
        RunningGame game({.has_pixels = false});
        state.counters["frames"] = static_cast<double>(game.Host().host.frame);
    }
}
BENCHMARK(StartToTitle)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(3);

}  // namespace
}  // namespace game
