// A full town: what an edit costs, what a frame pays for the map's items, and how long its ways take to find.
#include <benchmark/benchmark.h>

#include "benchmarks/allocations.h"
#include "engine/testing/test_host.h"
#include "framework/map/light_map.h"
#include "library/graphics/graphics.h"
#include "library/graphics/offscreen.h"
#include "tests/fixtures/village.h"

namespace framework {
namespace {

using fixture::Village;
using fixture::VillageMap;

// Blocks of 4 × 4 cells between streets, with five buildings each.
Village::Rows MakeTown(int32_t side) {
    // The first row and the first column are street, so the repeated block gives a grid with a
    // street at each multiple of five. The benchmarks rely on this: (35, 35) and (65, 65) are
    // crossings, while (63, 61) falls on row 1, column 3 of the block, a '.' cell.
    constexpr std::string_view BLOCK[] = {"=====", "=bb.T", "=bbT.", "=*L~~", "=ssth"};
    Village::Rows rows = Village::Plain(side, side);
    for (int32_t y = 0; y < side; ++y) {
        for (int32_t x = 0; x < side; ++x) rows[y][x] = BLOCK[y % 5][x % 5];
    }
    return rows;
}

// Counts the items in place of drawing them, so what remains is the cost of going through the
// map's lists and calling the hooks.
class CountingMap : public VillageMap {
public:
    int64_t items = 0;

private:
    void OnStaticRenderMapChip(library::Graphics&, VfMapChip&, IChipModel&, int32_t, int32_t, int32_t,
                               VfBuilding*) override {
        ++items;
    }
    void OnDynamicRenderMapChip(library::Graphics&, VfMapChip&, IChipModel&, int32_t, int32_t, int32_t,
                                VfBuilding*) override {
        ++items;
    }
};

// The map is loaded through `village` in the constructor, so `village` has to stay declared before
// `map`.
struct Town {
    explicit Town(const Village::Rows& rows) : map(village.Load<CountingMap>(rows)) {}

    engine::TestHost host;
    Village village;
    std::shared_ptr<CountingMap> map;
};

// With `true` also the lists of all items, which the next drawing makes anew.
void MapChangeOfACell(benchmark::State& state, bool lists) {
    Town town(MakeTown(130));
    library::Graphics g;
    bool road = false;
    for (auto _ : state) {
        // Road and ground take turns, starting with road. Building the same thing twice would
        // leave the cell as it was, and the iteration would measure no change.
        town.map->Build((road = !road) ? fixture::ROAD : fixture::GROUND, 63, 61, true);
        if (lists) town.map->RenderMapchips(g, false);
    }
}
BENCHMARK_CAPTURE(MapChangeOfACell, notice, false)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(MapChangeOfACell, with_lists, true)->Unit(benchmark::kMicrosecond);

void MapBuildAndDestroyAHouse(benchmark::State& state) {
    Town town(MakeTown(130));
    // The house goes in the iteration that built it, so the cell is free for the next. Build's
    // result is used without a check, so the chosen cell has to be one that takes a hut.
    for (auto _ : state) town.map->Destruct(*town.map->Build(fixture::HUT, 63, 61, true));
}
BENCHMARK(MapBuildAndDestroyAHouse)->Unit(benchmark::kMicrosecond);

// 2,200 items, only handed to the hook, or drawn there in the light of their cells.
template <class Map, int32_t ambient>
void MapItemsOfAFrame(benchmark::State& state) {
    engine::TestHost host;
    Village village;
    const auto map = village.Load<Map>(MakeTown(50));
    host.gpu.keep_calls = false;
    // No lamp is added, so `ambient` alone decides the light.
    map->Light->BeginUpdate(ambient);
    map->Light->EndUpdate();
    std::size_t allocations = 0;
    // Runs inside `picture->Render()`, which supplies the Graphics. `allocations` is overwritten
    // each time, so the counter shows the last drawing alone, when earlier ones have already made
    // what is kept.
    const auto draw = [&](library::Graphics& g, library::Offscreen&) {
        const std::size_t before = CountAllocations();
        map->OnStaticRender(g);
        map->OnDynamicRender(g);
        allocations = CountAllocations() - before;
        return true;
    };
    const auto picture = library::Offscreen::CreateOffscreen(
        draw, nullptr,
        [] {
            return library::Offscreen::Layout{2000, 1000};
        },
        0, 1);
    for (auto _ : state) { picture->Render(); }
    picture->Dispose();
    state.counters["allocations"] = static_cast<double>(allocations);
}
BENCHMARK(MapItemsOfAFrame<CountingMap, 0xFFFFFF>)->Name("MapItemsOfAFrame/listed")->Unit(benchmark::kMicrosecond);
BENCHMARK(MapItemsOfAFrame<VillageMap, 0xFFFFFF>)->Name("MapItemsOfAFrame/by_day")->Unit(benchmark::kMicrosecond);
BENCHMARK(MapItemsOfAFrame<VillageMap, 0x6060A0>)->Name("MapItemsOfAFrame/by_night")->Unit(benchmark::kMicrosecond);

void MapRouteOf60Cells(benchmark::State& state, bool streets) {
    Town town(streets ? MakeTown(100) : Village::Plain(100, 100, '='));
    for (auto _ : state) {
        // 30 cells across and 30 down are 60 steps, and with the starting cell the route has 61
        // entries. Streets meet at both ends, so the town allows the same length as the open
        // field.
        const RouteMap::Route route = town.map->Route->GetRoute(nullptr, 35, 35, 65, 65, -1);
        if (route.size() != 61) state.SkipWithError("another route");
    }
}
BENCHMARK_CAPTURE(MapRouteOf60Cells, town, true)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(MapRouteOf60Cells, open_field, false)->Unit(benchmark::kMicrosecond);

void MapFlood(benchmark::State& state, bool streets) {
    Town town(streets ? MakeTown(100) : Village::Plain(100, 100, '='));
    // Starts from one cell with no goal, unlike the search for a route above.
    for (auto _ : state) town.map->Route->Update(35, 35);
    // (95, 95) is 120 steps away and a crossing in the town as well, so it must have been reached
    // on either map. The check comes after the loop and costs the measurement nothing.
    if (!town.map->Route->Get(95, 95).IsFix()) state.SkipWithError("it did not get far");
}
BENCHMARK_CAPTURE(MapFlood, town, true)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(MapFlood, open_field, false)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace framework
