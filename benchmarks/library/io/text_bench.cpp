// What runs for each text that is stored or shown, and the samples in the drawing code.
#include <benchmark/benchmark.h>

#include "engine/testing/test_host.h"
#include "library/io/system/profiler.h"
#include "library/io/string_util.h"
#include "library/io/system/time_util.h"
#include "library/types/text/string_ex.h"

namespace library {
namespace {

void CopyText(benchmark::State& state) {
    // Eight characters of three UTF-8 bytes are 24 bytes, more than the common standard libraries
    // keep inside the string itself, so a copy allocates too.
    const std::string text = "平安京の都づくり";
    for (auto _ : state) benchmark::DoNotOptimize(std::string(text));
}
BENCHMARK(CopyText);

void ReadStoredText(benchmark::State& state) {
    const std::vector<uint8_t> bytes = StringEx::GetBytes("平安京の都づくり");
    for (auto _ : state) benchmark::DoNotOptimize(StringUtil::GetString(bytes));
}
BENCHMARK(ReadStoredText);

void FillPlaces(benchmark::State& state) {
    // Both fillings travel in one string, parted by a tab.
    for (auto _ : state) benchmark::DoNotOptimize(StringUtil::Replace("<0>さんが<1>を建てました", "晴明\t陰陽寮"));
}
BENCHMARK(FillPlaces);

void RemainingTime(benchmark::State& state) {
    // As milliseconds this is 1 day, 2 hours, 3 minutes and 4 seconds, so none of the units is
    // zero.
    for (auto _ : state) benchmark::DoNotOptimize(TimeUtil::GetTimeTextUnit(93'784'000, true, 2, true, U'0'));
}
BENCHMARK(RemainingTime);

void SampleWhileOff(benchmark::State& state) {
    for (auto _ : state) {
        const SampleScope sample("DrawImage");
        benchmark::ClobberMemory();
    }
}
BENCHMARK(SampleWhileOff);

void SampleWhileOn(benchmark::State& state) {
    const engine::TestHost host;
    Profiler::SetEnabled(true);
    for (auto _ : state) const SampleScope sample("DrawImage");
    // The switch is static and would stay on for the benchmarks that run later, SampleWhileOff
    // among them if it is repeated.
    Profiler::SetEnabled(false);
}
BENCHMARK(SampleWhileOn);

}  // namespace
}  // namespace library
