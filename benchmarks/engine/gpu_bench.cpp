// What the game pays for drawing before the GPU itself has anything to do.

#include <benchmark/benchmark.h>

#include <array>
#include <vector>

#include "engine/gpu/gl_gpu.h"
#include "engine/headless_screen.h"

namespace engine {
namespace {

constexpr int QUADS = 10000;

// 10,000 quads of 20 pictures, so many to a call.
void DrawQuads(benchmark::State& state) {
    HeadlessScreen screen(64, 64);
    GlGpu gpu(false);
    gpu.BeginFrame(64, 64);
    gpu.SetView(Matrix4::Orthographic(0, 64, 0, 64, 0, 100), {0, 0, 64, 64});
    std::array<PassState, 20> passes;
    for (PassState& pass : passes) pass.texture = gpu.CreateTexture(8, 8, PixelFormat::Argb32, {});

    const int quads_a_call = static_cast<int>(state.range(0));
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
    for (uint32_t quad = 0; quad < static_cast<uint32_t>(quads_a_call); ++quad) {
        vertices.insert(vertices.end(), {{0, 0}, {0.1f, 0}, {0.1f, 0.1f}, {0, 0.1f}});
        for (const uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) indices.push_back(4 * quad + corner);
    }
    const int calls = QUADS / quads_a_call;
    const auto draw = [&] {
        for (int call = 0; call < calls; ++call) {
            const PassState& pass =
                passes[static_cast<std::size_t>(call) * passes.size() / static_cast<std::size_t>(calls)];
            gpu.Draw(pass, vertices, indices, Matrix4::Translation(float(call % 64), 0, 0));
        }
    };
    draw();
    gpu.ReadPixels(0, {0, 0, 1, 1});
    for (auto _ : state) {
        draw();
        state.PauseTiming();
        gpu.ReadPixels(0, {0, 0, 1, 1});  // the GPU's own work, here the processor's
        state.ResumeTiming();
    }
}
BENCHMARK(DrawQuads)->Arg(1)->Arg(500)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
