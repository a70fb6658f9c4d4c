// Masked numbers beside the plain ones that they replace.
#include <benchmark/benchmark.h>

#include <atomic>

#include "library/types/masked/x_int.h"

namespace library {
namespace {

template <class Number>
void ReadAndWrite(benchmark::State& state) {
    Number numbers[64] = {};
    for (auto _ : state) {
        // Spelled as a read and a separate write. For std::atomic that is a load and a store, not
        // one indivisible addition as ++ would be.
        for (Number& number : numbers) number = number + 1;
        benchmark::ClobberMemory();
    }
    // 64 numbers per iteration, so the rate is for a single number.
    state.SetItemsProcessed(state.iterations() * 64);
}
BENCHMARK(ReadAndWrite<std::atomic<int32_t>>);
BENCHMARK(ReadAndWrite<XInt>);
BENCHMARK(ReadAndWrite<std::atomic<int64_t>>);
BENCHMARK(ReadAndWrite<XLong>);

template <class Number>
void Read(benchmark::State& state) {
    Number numbers[64] = {};
    for (auto _ : state) {
        // 64 bits wide for each type, so the adding is alike and the reads make the difference.
        int64_t sum = 0;
        for (const Number& number : numbers) sum += number;
        benchmark::DoNotOptimize(sum);
    }
    state.SetItemsProcessed(state.iterations() * 64);
}
BENCHMARK(Read<std::atomic<int32_t>>);
BENCHMARK(Read<XInt>);
BENCHMARK(Read<std::atomic<int64_t>>);
BENCHMARK(Read<XLong>);

}  // namespace
}  // namespace library
