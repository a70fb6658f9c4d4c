// Every text of every frame asks for its translation.
#include <benchmark/benchmark.h>

#include "benchmarks/allocations.h"
#include "engine/testing/test_host.h"
#include "library/io/config.h"
#include "library/language/builtin_tables.h"
#include "library/language/language.h"

namespace library {
namespace {

constexpr std::string_view TEXT = "画面をスクロールしながら建てる場所を選びます。";

// A game in English, with the texts of a full screen in use.
class Screen {
public:
    // The language has to be set before the static fields are built anew. The host is a member, so
    // it exists before this body runs and until the destructor's body is done.
    Screen() {
        Config::PRINT = false;
        Config::LANGUAGE = Language::ENGLISH;
        Language::InitStaticFields();
        for (const BuiltInText& text : BUILTIN_TRANSLATE_TABLE) Language::LT(text.japanese);
    }
    // Language state is static, so it is reset here for the next benchmark. Config::PRINT stays
    // off.
    ~Screen() {
        Config::LANGUAGE = -1;
        Language::InitStaticFields();
    }

private:
    engine::TestHost host_;
};

// Has the name of the global counter and hides it within this namespace, which is why the global
// one is called with a leading `::`.
void CountAllocations(benchmark::State& state, std::size_t before) {
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(::CountAllocations() - before), benchmark::Counter::kAvgIterations);
}

void KnownText(benchmark::State& state) {
    const Screen screen;
    // The first call comes before the count starts, so what it allocates is left out.
    Language::LT(TEXT);
    const std::size_t before = ::CountAllocations();
    for (auto _ : state) benchmark::DoNotOptimize(&Language::LT(TEXT));
    CountAllocations(state, before);
}
BENCHMARK(KnownText);

void KnownTextWithANumber(benchmark::State& state) {
    const Screen screen;
    // No call goes ahead as in KnownText, so what the first one allocates is spread over the
    // iterations.
    const std::size_t before = ::CountAllocations();
    for (auto _ : state) benchmark::DoNotOptimize(&Language::LT("<0>個 完了", 1234));
    CountAllocations(state, before);
}
BENCHMARK(KnownTextWithANumber);

void NewText(benchmark::State& state) {
    const Screen screen;
    for (auto _ : state) {
        benchmark::DoNotOptimize(&Language::LT("はい"));
        // Emptying the cache in each round keeps the next one from finding the text there. The
        // time of both clean-up calls is included.
        Language::ClearCache();
        Language::RemoveExpiredTranslateCache();
    }
}
BENCHMARK(NewText);

void TextThatNoTableHas(benchmark::State& state) {
    const Screen screen;
    for (auto _ : state) {
        benchmark::DoNotOptimize(&Language::TranslateText(TEXT));
        Language::ClearCache();
        Language::RemoveExpiredTranslateCache();
    }
}
BENCHMARK(TextThatNoTableHas);

void EndOfFrame(benchmark::State& state) {
    const Screen screen;
    for (auto _ : state) {
        // The whole table is gone through before the clean-up, so the clean-up meets texts that
        // were used in this very round.
        for (const BuiltInText& text : BUILTIN_TRANSLATE_TABLE) Language::LT(text.japanese);
        Language::RemoveExpiredTranslateCache();
    }
}
BENCHMARK(EndOfFrame)->Unit(benchmark::kMicrosecond);

void SoftLabel(benchmark::State& state) {
    const Screen screen;
    for (auto _ : state) benchmark::DoNotOptimize(Language::TranslateSoftLabel("戻る"));
}
BENCHMARK(SoftLabel);

void Start(benchmark::State& state) {
    // A bare host instead of a Screen, whose constructor would already do part of what is timed.
    // The language stays as it was left, which is -1 once a Screen has gone.
    engine::TestHost host;
    Config::PRINT = false;
    for (auto _ : state) {
        Language::InitStaticFields();
        Language::Init();
    }
}
BENCHMARK(Start)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace library
