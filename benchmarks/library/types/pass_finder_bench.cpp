#include <benchmark/benchmark.h>

#include "library/types/geometry/pass_finder.h"

namespace library {
namespace {

// A town of 20 × 20 map cells in thirds: streets around blocks of 3 × 3 cells, houses that nobody likes to cross.
Grid<int32_t> MakeTown() {
    Grid<int32_t> town(60, 60, 100);
    for (int32_t y = 0; y < 60; ++y) {
        for (int32_t x = 0; x < 60; ++x) {
            if (x / 3 % 4 == 0 || y / 3 % 4 == 0) town[y][x] = 1;
        }
    }
    return town;
}

void FindRoute(benchmark::State& state, const Location& goal) {
    const Grid<int32_t> town = MakeTown();
    for (auto _ : state) {
        PassFinder finder;
        finder.Init(town);
        benchmark::DoNotOptimize(finder.Search(Location(1, 1), goal, -1));
    }
}
BENCHMARK_CAPTURE(FindRoute, along_streets, Location(58, 50));
BENCHMARK_CAPTURE(FindRoute, into_a_block, Location(6, 54));  // every street is tried first

}  // namespace
}  // namespace library
