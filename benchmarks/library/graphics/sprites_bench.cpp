// What a frame full of sprites costs before the GPU has its triangles.
#include <benchmark/benchmark.h>

#include "benchmarks/allocations.h"
#include "engine/testing/test_host.h"
#include "library/graphics/graphics.h"
#include "library/graphics/image.h"

namespace library {
namespace {

constexpr int SPRITES = 10000, PICTURES = 20;

// `run`: how many sprites in a row show the same picture.
void Batch(benchmark::State& state, int run, int flip, bool matrix) {
    engine::TestHost host;
    // With calls kept, the host would hoard those of 10,000 sprites for each frame.
    host.gpu.keep_calls = false;
    Graphics g;
    ImageList images;
    for (int i = 0; i < PICTURES; ++i) {
        images.push_back(Image::CreateImage(64, 64, Image::Format::ARGB32, Image::Filter::Point));
        images.back()->SetAlphaType(Image::ALPHATYPE_ALPHATEST);
    }
    const auto frame = [&] {
        g.Init();
        g.ResetRender();
        g.BeginGLRender();
        g.SetFlipMode(flip);
        // The push and the pop below hang on the same flag, so the matrix stack is level again at
        // the end of each frame.
        if (matrix) g.PushMatrix(Matrix::Scale(2, 2));
        for (int i = 0; i < SPRITES; ++i) {
            // With a run of 10, sprites 0 to 9 show picture 0 and sprite 200 starts again at
            // picture 0. With a run of 1 the picture changes at each sprite.
            Image* image = images[static_cast<std::size_t>(i / run % PICTURES)].get();
            // Sprite 250 goes to x = 50 * 12 = 600, y = 2 * 7 = 14 and takes the 16 x 16 piece at
            // 32, 0.
            g.DrawImage(image, static_cast<float>(i % 100 * 12), static_cast<float>(i / 100 * 7), i % 4 * 16, 0, 16,
                        16);
        }
        if (matrix) g.PopMatrix();
        g.EndGLRender(true);
    };
    // One frame goes ahead of the count, so that what is only allocated on first use stays out of
    // it.
    frame();
    const std::size_t before = CountAllocations();
    for (auto _ : state) frame();
    // A total over the whole run, not an average per frame.
    state.counters["allocations"] = static_cast<double>(CountAllocations() - before);
}

void SpritesInRuns(benchmark::State& state) { Batch(state, 10, Graphics::FLIP_NONE, false); }
void SpritesOfChangingPictures(benchmark::State& state) { Batch(state, 1, Graphics::FLIP_NONE, false); }
void MirroredSprites(benchmark::State& state) { Batch(state, 1, Graphics::FLIP_HORIZONTAL, false); }
void SpritesUnderAMatrix(benchmark::State& state) { Batch(state, 1, Graphics::FLIP_NONE, true); }
BENCHMARK(SpritesInRuns)->Unit(benchmark::kMillisecond);
BENCHMARK(SpritesOfChangingPictures)->Unit(benchmark::kMillisecond);
BENCHMARK(MirroredSprites)->Unit(benchmark::kMillisecond);
BENCHMARK(SpritesUnderAMatrix)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace library
