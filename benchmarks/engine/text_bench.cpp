// Text that has not changed: a screen full of it must cost next to nothing.
#include <benchmark/benchmark.h>

#include <string>

#include "engine/text/freetype_fonts.h"
#include "engine/testing/recording_gpu.h"

namespace {

// Draws and measures the same 80 lines of 25 characters, 2,000 in all, in each iteration, against
// a recording GPU in place of a real one. Drawing and measuring are timed apart, each with fonts
// of its own.
constexpr const char* LINE = "都の名前は ほがらか京。12,480文で 茶屋を建てた";  // 25 characters
constexpr int LINES = 80;

void DrawText2000Characters(benchmark::State& state) {
    engine::RecordingGpu gpu;
    gpu.keep_calls = false;
    const auto fonts = engine::CreateFonts(gpu);
    for (auto _ : state) {
        // Only `i` differs between the calls, so each iteration repeats the same 80.
        for (int i = 0; i < LINES; ++i) fonts->Draw(1, LINE, 36, engine::FONT_NORMAL, 0, static_cast<float>(i), ~0u);
    }
}
BENCHMARK(DrawText2000Characters)->Unit(benchmark::kMicrosecond);

void MeasureText2000Characters(benchmark::State& state) {
    engine::RecordingGpu gpu;
    const auto fonts = engine::CreateFonts(gpu);
    for (auto _ : state) {
        // Nothing else uses the result, so without DoNotOptimize the compiler might drop the work.
        for (int i = 0; i < LINES; ++i) benchmark::DoNotOptimize(fonts->Measure(1, LINE, 36, engine::FONT_NORMAL));
    }
}
BENCHMARK(MeasureText2000Characters)->Unit(benchmark::kMicrosecond);

}  // namespace
