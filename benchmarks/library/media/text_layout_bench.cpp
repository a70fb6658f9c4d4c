// Text that has not changed: a screen full of it must cost next to nothing, and no memory.
#include <benchmark/benchmark.h>

#include "benchmarks/allocations.h"
#include "engine/text/freetype_fonts.h"
#include "engine/testing/test_host.h"
#include "library/graphics/graphics.h"
#include "library/media/text_layout.h"

namespace library {
namespace {

// 50 letters on two lines, in four runs.
constexpr std::string_view TEXT =
    "都の名前は<co=c8373c>ほがらか京</co>。お金は 12,480文<br>新しい茶屋を <co=c8373c>三軒</co>建てて みんなで祝おう！";
// 40 texts of 50 letters make the 2000 in the names of the benchmarks.
constexpr int TEXTS = 40;

class TextBench {
public:
    TextBench() {
        host_.gpu.keep_calls = false;
        // The fonts are built on the host's own GPU, so the host must be there first. It is
        // declared before g_ and therefore also outlives it.
        host_.host.fonts = engine::CreateFonts(host_.gpu);
        host_.host.gui.Begin(1280, 720);
    }

    template <class Draw>
    void Run(benchmark::State& state, const Draw& draw) {
        const auto frame = [&] {
            // Advanced by hand, since no program runs here that would count the frames.
            ++host_.host.frame;
            g_.Init();
            g_.ResetRender();
            g_.Scale(300);
            g_.BeginGLRender();
            // 20 rows, 12 apart, are used twice: texts 5 and 25 both lie at y = 60.
            for (int i = 0; i < TEXTS; ++i) draw(g_, i, static_cast<float>(i % 20 * 12));
            g_.EndGLRender(true);
        };
        // Three frames go ahead, so that what is made on first use is not counted as a cost of
        // unchanged text.
        for (int i = 0; i < 3; ++i) frame();
        const std::size_t before = CountAllocations();
        for (auto _ : state) frame();
        // The sum over all timed frames, so even one allocation in a single frame shows.
        state.counters["allocations"] = static_cast<double>(CountAllocations() - before);
    }

private:
    engine::TestHost host_;
    Graphics g_;
};

void DrawLayouts2000Letters(benchmark::State& state) {
    TextBench bench;
    std::vector<TextLayout> layouts(TEXTS, TextLayout(false, false));
    // The layouts are prepared outside Run, which leaves only their drawing in the timed frames.
    for (TextLayout& layout : layouts) {
        layout.SetText(TEXT);
        layout.Flush();
    }
    bench.Run(state, [&](Graphics& g, int i, float y) { layouts[static_cast<std::size_t>(i)].Draw(g, 10, y); });
}
BENCHMARK(DrawLayouts2000Letters)->Unit(benchmark::kMicrosecond);

void DrawMarkedStrings2000Letters(benchmark::State& state) {
    TextBench bench;
    // The raw text with its marks is passed anew for each drawing, with no layout kept by the
    // caller.
    bench.Run(state, [](Graphics& g, int, float y) { g.DrawString2(TEXT, 10, y); });
}
BENCHMARK(DrawMarkedStrings2000Letters)->Unit(benchmark::kMicrosecond);

void DrawStrings2000Letters(benchmark::State& state) {
    TextBench bench;
    bench.Run(state, [](Graphics& g, int, float y) {
        // The same letters without colour marks or line break, to set beside the marked ones.
        g.DrawString("都の名前はほがらか京。お金は 12,480文。新しい茶屋を 三軒建てて みんなで祝おう！", 10, y);
    });
}
BENCHMARK(DrawStrings2000Letters)->Unit(benchmark::kMicrosecond);

void LayOut2000Letters(benchmark::State& state) {
    // Here only for the host and fonts that it sets up; nothing is drawn and Run is not called.
    TextBench bench;
    TextLayout layout(false, false);
    layout.SetSize(300, 100);
    for (auto _ : state) {
        for (int i = 0; i < TEXTS; ++i) layout.SetText(TEXT);
    }
}
BENCHMARK(LayOut2000Letters)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace library
