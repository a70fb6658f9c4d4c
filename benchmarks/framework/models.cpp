// What the models on a full screen cost before the GPU has their triangles.
#include <benchmark/benchmark.h>

#include "benchmarks/allocations.h"
#include "engine/testing/test_host.h"
#include "framework/map/light_map.h"
#include "framework/map/vf_map_chip.h"
#include "library/graphics/graphics.h"
#include "tests/fixtures/village.h"

namespace framework {
namespace {

// Over 2,000 things to draw, all on the screen: ground, roads, trees and 324 buildings of up to six cells.
fixture::Village::Rows MakeTown() {
    // A block is 13 cells wide and 3 high. Three side by side and 18 below each other make 39 × 54
    // cells, and 54 blocks with six buildings each give the 324.
    const fixture::Village::Rows block = {"mmm.bb=ss.hT=", "mmm.bb=t.*L.=", "============="};
    fixture::Village::Rows rows;
    for (int y = 0; y < 54; ++y) rows.push_back(block[y % 3] + block[y % 3] + block[y % 3]);
    return rows;
}

void Light(VfMap& map) {
    // The lamps must be added between BeginUpdate, which takes the light that is there without
    // them, and EndUpdate.
    map.Light->BeginUpdate(0x404060);
    for (const auto& lamp : map.GetModelList(fixture::LAMP, false))
        map.Light->AddPointLight(lamp->GetCenter(), 0xFFB060, 80);
    map.Light->EndUpdate();
}

void DrawTown(benchmark::State& state, bool night) {
    engine::TestHost host(2000, 1100);
    host.gpu.keep_calls = false;
    fixture::Village village;
    const auto map = village.Load(MakeTown());
    // The light is worked out once, before the first frame, so day and night differ in what
    // drawing costs and not in this.
    if (night) Light(*map);
    library::Graphics g;
    const auto frame = [&] {
        g.Init();
        g.ResetRender();
        g.BeginGLRender();
        g.SetOrigin(1100, 50);
        map->RenderMapchips(g, true);
        map->RenderMapchips(g, false);
        g.EndGLRender(true);
    };
    // One frame outside the measurement, so that what is set up only once counts neither as time
    // nor as allocations.
    frame();
    const std::size_t before = CountAllocations();
    for (auto _ : state) frame();
    // A sum over all iterations, not a mean for each frame.
    state.counters["allocations"] = static_cast<double>(CountAllocations() - before);
}

void ModelsByDay(benchmark::State& state) { DrawTown(state, false); }
void ModelsByLamplight(benchmark::State& state) { DrawTown(state, true); }
BENCHMARK(ModelsByDay)->Unit(benchmark::kMillisecond);
BENCHMARK(ModelsByLamplight)->Unit(benchmark::kMillisecond);

// Times what the drawing benchmarks leave out: working out the light of all lamps anew.
void LightOfATown(benchmark::State& state) {
    engine::TestHost host;
    fixture::Village village;
    const auto map = village.Load(MakeTown());
    for (auto _ : state) Light(*map);
}
BENCHMARK(LightOfATown)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace framework
