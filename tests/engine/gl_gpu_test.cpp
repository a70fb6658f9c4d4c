// The pixels that the real GPU back end makes, drawn off screen.

#include "engine/gpu/gl_gpu.h"

#include <gtest/gtest.h>

#include <array>
#include <memory>
#include <stdexcept>

#include "engine/headless_screen.h"

namespace engine {
namespace {

constexpr int SIDE = 16;
// Red is the lowest byte and alpha the highest, the order in which PixelAt puts its bytes
// together.
constexpr uint32_t RED = 0xFF0000FF, GREEN = 0xFF00FF00, BLUE = 0xFFFF0000;

uint32_t WithAlpha(uint32_t rgba, uint32_t alpha) { return (rgba & 0xFFFFFF) | alpha << 24; }

class GlGpuTest : public testing::Test {
protected:
    // One screen and one GPU serve the whole suite. The screen comes first, as GL calls need a
    // current context, and goes last.
    static void SetUpTestSuite() {
        screen = std::make_unique<HeadlessScreen>(SIDE, SIDE);
        gpu = std::make_unique<GlGpu>(false);
    }
    static void TearDownTestSuite() {
        gpu.reset();
        screen.reset();
    }
    // A target of its own keeps the pictures of the tests apart, but scissor and view live on in
    // the shared GPU and are set afresh. One unit is one pixel, y goes up, and z from 0 to 100
    // leads away from the viewer.
    GlGpuTest() {
        target_ = gpu->CreateTarget(SIDE, SIDE, PixelFormat::Argb32);
        gpu->SetTarget(target_);
        gpu->SetScissor(std::nullopt);
        gpu->SetView(Matrix4::Orthographic(0, SIDE, 0, SIDE, 0, 100), {0, 0, SIDE, SIDE});
    }
    ~GlGpuTest() override { gpu->DeleteTexture(target_); }

    // Two triangles over a rectangle, from the lower left corner round. The whole texture is
    // stretched over the area, whatever its size.
    static void Fill(const PassState& state, uint32_t rgba, PixelArea area = {0, 0, SIDE, SIDE}, float z = 0) {
        const float right = float(area.x + area.width), top = float(area.y + area.height);
        const std::array<Vertex, 4> corners = {{{float(area.x), float(area.y), z, 0, 0, rgba},
                                                {right, float(area.y), z, 1, 0, rgba},
                                                {right, top, z, 1, 1, rgba},
                                                {float(area.x), top, z, 0, 1, rgba}}};
        gpu->Draw(state, corners, std::array<uint32_t, 6>{0, 1, 2, 0, 2, 3}, Matrix4::Identity());
    }
    // Texture 0 stands for the picture of the screen.
    uint32_t PixelAt(int x, int y, TextureId texture) {
        const std::vector<uint8_t> p = gpu->ReadPixels(texture, {x, y, 1, 1});
        return p[0] | uint32_t{p[1]} << 8 | uint32_t{p[2]} << 16 | uint32_t{p[3]} << 24;
    }
    uint32_t PixelAt(int x, int y) { return PixelAt(x, y, target_); }

    static std::unique_ptr<HeadlessScreen> screen;
    static std::unique_ptr<GlGpu> gpu;
    TextureId target_ = 0;
};
std::unique_ptr<HeadlessScreen> GlGpuTest::screen;
std::unique_ptr<GlGpu> GlGpuTest::gpu;

TEST_F(GlGpuTest, EveryBlendMeetsThePictureBelowAsDefined) {
    struct Case {
        Blend blend;
        uint32_t result;
    };
    // Half of (200, 40, 0) meets (100, 100, 100) with alpha 128.
    const uint32_t below = 0x80646464, above = 0x800028C8;
    // Each round lays the lower colour down anew. With alpha 128 as a half, red under Over is 100
    // + 50 = 150 = 0x96, under Subtract 100 - 100 = 0, and under Sum 300, held at 255. Alpha under
    // Over is 128 + 64 = 192 = 0xC0.
    for (const Case& c : {Case{Blend::Off, 0x800028C8}, Case{Blend::Over, 0xC0324696}, Case{Blend::Add, 0xC06478C8},
                          Case{Blend::Subtract, 0x80645000}, Case{Blend::FadeDestination, 0xC0323232},
                          Case{Blend::KeepDestination, below}, Case{Blend::Sum, 0xFF648CFF},
                          Case{Blend::MultiplyByAlpha, 0x80323232}}) {
        Fill({.blend = Blend::Off}, below);
        Fill({.blend = c.blend}, above);
        const uint32_t pixel = PixelAt(3, 3);
        // Channel by channel, as 128 of 255 is not quite a half and rounding may differ by one.
        for (int shift = 0; shift < 32; shift += 8) {
            EXPECT_NEAR(int(pixel >> shift & 255), int(c.result >> shift & 255), 1)
                << "blend " << int(c.blend) << ", bit " << shift;
        }
    }
}

TEST_F(GlGpuTest, AlphaTestsSplitAPictureInTwoParts) {
    struct Case {
        AlphaTest test;
        uint32_t alpha;
        bool is_drawn;
    };
    // Opaque begins at 253 and Translucent ends at 252, so a picture drawn once with either test
    // has no pixel left out or drawn twice.
    for (const Case& c : {Case{AlphaTest::Visible, 2, false}, Case{AlphaTest::Visible, 3, true},
                          Case{AlphaTest::Opaque, 252, false}, Case{AlphaTest::Opaque, 253, true},
                          Case{AlphaTest::Translucent, 252, true}, Case{AlphaTest::Translucent, 253, false}}) {
        gpu->Clear({.colour = Colour{}});
        // Blending is off, so even an alpha of 2 would leave a mark if it were drawn.
        Fill({.blend = Blend::Off, .alpha_test = c.test}, WithAlpha(RED, c.alpha));
        EXPECT_EQ(PixelAt(5, 5) != 0, c.is_drawn) << "test " << int(c.test) << ", alpha " << c.alpha;
    }
}

TEST_F(GlGpuTest, DepthKeepsTheNearerAndNothingIsCutOffAtThePlanes) {
    const PassState solid = {.blend = Blend::Off, .depth_write = true};
    Fill(solid, RED, {0, 0, 8, 8}, 50);
    Fill(solid, GREEN, {0, 0, 4, 8}, 60);
    // At equal depth the later one wins; the green at 60 lies behind the red at 50 and is not
    // seen.
    Fill(solid, BLUE, {0, 0, 8, 4}, 50);
    EXPECT_EQ(PixelAt(2, 6), RED);
    EXPECT_EQ(PixelAt(2, 2), BLUE);
    Fill(solid, GREEN, {8, 0, 8, 16}, -1000);  // in front of the near plane
    Fill(solid, BLUE, {0, 8, 8, 8}, 1000);     // behind the far plane
    EXPECT_EQ(PixelAt(12, 12), GREEN);
    EXPECT_EQ(PixelAt(4, 12), BLUE);
    // Only the depth goes: green at 90 is now drawn over the red that stood at 50.
    gpu->Clear({.depth = true});
    Fill(solid, GREEN, {0, 0, 16, 16}, 90);
    EXPECT_EQ(PixelAt(2, 6), GREEN);
}

TEST_F(GlGpuTest, AnEnlargedCutOutLeavesNoChinkInWhatIsDrawnBehindItLater) {
    const std::array<uint8_t, 8> dots = {255, 0, 0, 255, 0, 0, 0, 0};
    const TextureId figure = gpu->CreateTexture(2, 1, PixelFormat::Argb32, dots);
    gpu->SetSampling(figure, TextureFilter::Point, TextureWrap::Clamp);
    gpu->BeginFrame(SIDE, SIDE);
    Fill({}, GREEN);
    // Two dots over 15 pixels meet at 7.5, the very centre of pixel 7. A pixel there that wrote
    // its depth but only part of its colour would keep the blue off and let the green ground show.
    Fill({.texture = figure, .alpha_test = AlphaTest::Visible, .depth_write = true}, 0xFFFFFFFF, {0, 0, 15, SIDE}, 10);
    Fill({.depth_write = true}, BLUE, {0, 0, SIDE, SIDE}, 20);
    for (int x = 0; x < SIDE; ++x) EXPECT_TRUE(PixelAt(x, 5, 0) == RED || PixelAt(x, 5, 0) == BLUE) << x;
    gpu->DeleteTexture(figure);
}

TEST_F(GlGpuTest, TheStencilCutsOutAFigure) {
    gpu->Clear({.colour = Colour{}, .stencil = true});
    // Colour is off for the first two, which only mark: a square from 4 to 11 with a hole at 6 and
    // 7. Green then fills what is marked.
    Fill({.stencil = StencilUse::WriteOne, .colour_write = false}, RED, {4, 4, 8, 8});
    Fill({.stencil = StencilUse::WriteZero, .colour_write = false}, RED, {6, 6, 2, 2});
    Fill({.stencil = StencilUse::InsideOnly}, GREEN);
    EXPECT_EQ(PixelAt(5, 5), GREEN);
    EXPECT_EQ(PixelAt(7, 7), 0u);
    EXPECT_EQ(PixelAt(1, 1), 0u);
}

TEST_F(GlGpuTest, AMeshAndTrianglesOfOneTimeLandTheSameWay) {
    const std::array<Vertex, 3> corners = {{{0, 0, 0, 0, 0, GREEN}, {4, 0, 0, 0, 0, GREEN}, {0, 4, 0, 0, 0, GREEN}}};
    const std::array<uint32_t, 3> indices = {0, 1, 2};
    const MeshId mesh = gpu->CreateMesh();
    gpu->UpdateMesh(mesh, corners, indices);
    Fill({}, RED);  // must come before the mesh
    gpu->DrawMesh({}, mesh, Matrix4::Translation(8, 8, 0));
    gpu->Draw({}, corners, indices, Matrix4::Translation(2, 2, 0));
    EXPECT_EQ(PixelAt(9, 9), GREEN);
    EXPECT_EQ(PixelAt(3, 3), GREEN);
    // Lies between the two triangles, whose legs of 4 start at (2, 2) and (8, 8).
    EXPECT_EQ(PixelAt(7, 7), RED);
    gpu->DeleteMesh(mesh);
    EXPECT_THROW(gpu->Draw({}, corners, std::array<uint32_t, 3>{0, 1, 3}, Matrix4::Identity()), std::out_of_range);
}

TEST_F(GlGpuTest, TexturesOfEveryFormatKeepTheirPicture) {
    // Lower left red, lower right green, upper left blue, upper right half-seen white.
    const std::array<uint8_t, 16> rgba = {255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 255, 255, 255, 136};
    for (const PixelFormat format :
         {PixelFormat::Argb32, PixelFormat::Rgb24, PixelFormat::Rgb565, PixelFormat::Argb4444}) {
        // Alpha 136 is 8 * 17, so four bits hold it exactly, as they do 0 and 255. Formats without
        // alpha give 255.
        const bool has_alpha = format == PixelFormat::Argb32 || format == PixelFormat::Argb4444;
        const TextureId texture = gpu->CreateTexture(2, 2, format, rgba);
        Fill({.texture = texture, .blend = Blend::Off}, 0xFFFFFFFF);
        EXPECT_EQ(PixelAt(3, 3), RED);
        EXPECT_EQ(PixelAt(12, 3), GREEN);
        EXPECT_EQ(PixelAt(3, 12), BLUE);
        EXPECT_EQ(PixelAt(12, 12), has_alpha ? 0x88FFFFFF : 0xFFFFFFFF);
        EXPECT_EQ(PixelAt(1, 0, texture), GREEN);
        gpu->UpdateTexture(texture, {0, 0, 1, 1}, std::array<uint8_t, 4>{0, 0, 255, 255});
        EXPECT_EQ(PixelAt(3, 3), RED);  // drawn before the change
        Fill({.texture = texture, .blend = Blend::Off}, 0xFFFFFFFF);
        EXPECT_EQ(PixelAt(3, 3), BLUE);
        gpu->DeleteTexture(texture);
    }
    EXPECT_THROW(gpu->CreateTexture(2, 2, PixelFormat::Argb32, std::array<uint8_t, 4>{}), std::invalid_argument);
}

TEST_F(GlGpuTest, TintMovesTheColourAndLeavesTheAlpha) {
    const TextureId texture = gpu->CreateTexture(1, 1, PixelFormat::Argb32, std::array<uint8_t, 4>{0, 0, 255, 100});
    // Tint mixes by its alpha: red is 0.6 * 255 = 153 = 0x99, blue 0.4 * 255 = 102 = 0x66. The
    // texture's alpha 100 = 0x64 stays, and the green of the corners is not used.
    Fill({.texture = texture, .blend = Blend::Off, .vertex_colour = false, .tint = Colour{1, 0, 0, 0.6f}}, GREEN);
    EXPECT_EQ(PixelAt(3, 3), 0x64660099u);
    // Without a tint, the colours are multiplied: 255 * 127 / 255 = 127 = 0x7F.
    Fill({.texture = texture, .blend = Blend::Off}, 0xFF7F7F7F);
    EXPECT_EQ(PixelAt(3, 3), 0x647F0000u);
    gpu->DeleteTexture(texture);
}

TEST_F(GlGpuTest, TheScissorCutsTrianglesButNotClears) {
    gpu->SetScissor(PixelArea{4, 4, 4, 4});
    Fill({}, RED);
    EXPECT_EQ(PixelAt(5, 5), RED);
    EXPECT_EQ(PixelAt(9, 5), 0u);
    // glClear itself obeys the scissor test, so the back end has to lift it for a clear.
    gpu->Clear({.colour = Colour{0, 1, 0, 1}});
    EXPECT_EQ(PixelAt(12, 12), GREEN);
}

TEST_F(GlGpuTest, AnOverlayLeavesThePictureOfTheScreenAsItWas) {
    gpu->BeginFrame(SIDE, SIDE);
    Fill({}, RED);
    gpu->BeginOverlay(SIDE, SIDE);
    Fill({}, GREEN, {0, 0, 8, 8});
    EXPECT_EQ(PixelAt(2, 2, 0), GREEN);
    EXPECT_EQ(PixelAt(12, 12, 0), RED);
    // The red that the overlay covered is back, so the overlay may not be drawn into the only copy
    // of the frame.
    gpu->EndOverlay();
    EXPECT_EQ(PixelAt(2, 2, 0), RED);
}

}  // namespace
}  // namespace engine
