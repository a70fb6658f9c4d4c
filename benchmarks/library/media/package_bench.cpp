// Loading a package, and finding and drawing the pieces of sprite sets.
#include <benchmark/benchmark.h>

#include "engine/gpu/picture_codec.h"
#include "engine/testing/test_host.h"
#include "library/graphics/graphics.h"
#include "library/media/package_writer.h"
#include "library/media/resource_manager.h"

namespace library {
namespace {

constexpr int PICTURES = 200;

// 128 x 128 pixels of pixel art: some colours in small areas.
std::vector<uint8_t> MakePng(int seed) {
    engine::Pixels pixels{128, 128, {}};
    for (int y = 0; y < 128; ++y) {
        for (int x = 0; x < 128; ++x) {
            // Patches of 5 x 3 pixels share one of 13 colours. At (12, 7) with seed 0 this is (14
            // + 22) % 13 = 10, which gives the channels 190, 160, 145 and 255. Colour 0 is fully
            // transparent. No channel leaves the range of a byte.
            const int colour = (x / 5 * 7 + y / 3 * 11 + seed) % 13;
            for (const int channel : {colour * 19, colour * 7 + 90, 255 - colour * 11, colour == 0 ? 0 : 255}) {
                pixels.rgba.push_back(static_cast<uint8_t>(channel));
            }
        }
    }
    return engine::EncodePng(pixels);
}

// Six layers over 20 frames, with keys at 0, 4, 8, 12 and 16. Layer 5 takes its piece at U = 80,
// well inside a picture 128 wide.
SebData::Source MakeFigure(int picture) {
    SebData::Source source{20, {}, {}};
    for (int layer = 0; layer < 6; ++layer) {
        std::vector<Sprite> keys;
        for (int frame = 0; frame < 20; frame += 4) {
            keys.push_back({.FrameNo = frame, .TexId = picture, .U = 16 * layer, .W = 16, .H = 16, .X = frame, .Y = 0});
        }
        source.layers.push_back(std::move(keys));
    }
    return source;
}

std::vector<uint8_t> MakePackage(bool bin) {
    PackageWriter writer;
    for (int i = 0; i < PICTURES; ++i) {
        ImageEntry image;
        image.file = std::to_string(i) + ".png";
        image.bin = bin;
        writer.AddFile(image.file, MakePng(i));
        // Picture and figure share the number i, and MakeFigure(i) refers to that picture by it,
        // so the two must stay in step.
        writer.AddImage(i, image);
        const SebEntry seb{.file = std::to_string(i) + ".seb"};
        writer.AddFile(seb.file, MakeFigure(i));
        writer.AddSeb(i, seb);
    }
    return writer.ToByteArray();
}

void LoadPackage(benchmark::State& state) {
    const engine::TestHost host;
    const std::vector<uint8_t> data = MakePackage(state.range(0) != 0);
    for (auto _ : state) {
        // A new manager in each round, so nothing loaded earlier can be reused. Letting go of it
        // is timed too.
        const std::shared_ptr<ResourceManager> package = ResourceManager::Create();
        package->Load(data);
        benchmark::DoNotOptimize(package->img.data());
    }
}
BENCHMARK(LoadPackage)->ArgName("bin")->Arg(1)->Arg(0)->Unit(benchmark::kMillisecond);

void FindPieces(benchmark::State& state) {
    // Goes through the stored form and back, as a figure from a package would.
    const Seb seb(SebData::Read(SebData::Write(MakeFigure(0))));
    int32_t frame = 0;
    for (auto _ : state) {
        benchmark::DoNotOptimize(seb.GetSprite(frame, 3));
        // Runs from 0 to 16, the last key. Most of these frames, such as 5, lie between two keys.
        frame = (frame + 1) % 17;
    }
}
BENCHMARK(FindPieces);

// A crowd: 1,000 figures of 6 pieces each.
void DrawFigures(benchmark::State& state) {
    engine::TestHost host;
    host.gpu.keep_calls = false;
    const std::shared_ptr<ResourceManager> package = ResourceManager::Create();
    package->Load(MakePackage(true));
    Graphics g;
    g.ResetRender();
    for (auto _ : state) {
        g.BeginGLRender();
        // Figures take turns with the first 20 sets, so the picture changes from one to the next,
        // and the frame differs as well.
        for (int i = 0; i < 1000; ++i) {
            package->seb[static_cast<std::size_t>(i % 20)]->Draw(g, static_cast<float>(i), 50, i % 17, -1);
        }
        g.EndGLRender();
    }
    // 1,000 figures times 6 layers. It must follow both numbers if either changes.
    state.SetItemsProcessed(state.iterations() * 6000);
}
BENCHMARK(DrawFigures)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace library
