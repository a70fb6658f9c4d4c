// How figures meet the picture below them: blends, alpha tests, the stencil, depth, off-screen targets.

#include <algorithm>
#include <array>
#include <cmath>
#include <string>
#include <vector>

#include "engine/host.h"
#include "examples/showroom/page.h"
#include "examples/showroom/palette.h"

namespace showroom {

namespace {

using engine::GetHost;
using engine::PassState;

void DrawQuad(const PassState& state, Box box, uint32_t rgba, float left_z = 0, float right_z = 0) {
    const float right = box.x + box.width, bottom = box.y + box.height;
    const std::array<engine::Vertex, 4> corners = {{{box.x, box.y, left_z, 0, 1, rgba},
                                                    {right, box.y, right_z, 1, 1, rgba},
                                                    {right, bottom, right_z, 1, 0, rgba},
                                                    {box.x, bottom, left_z, 0, 0, rgba}}};
    GetHost().gpu->Draw(state, corners, std::array<uint32_t, 6>{0, 1, 2, 0, 2, 3}, engine::Matrix4::Identity());
}

// White, fading from its centre to the edge.
engine::TextureId MakeGlow() {
    constexpr int SIDE = 64;
    std::vector<uint8_t> rgba;
    for (int y = 0; y < SIDE; ++y) {
        for (int x = 0; x < SIDE; ++x) {
            const float distance = std::hypot(static_cast<float>(x) - 31.5f, static_cast<float>(y) - 31.5f) / 31.5f;
            rgba.insert(rgba.end(), 3, 255);
            rgba.push_back(static_cast<uint8_t>(255 * std::clamp(1.6f * (1 - distance), 0.0f, 1.0f)));
        }
    }
    return GetHost().gpu->CreateTexture(SIDE, SIDE, engine::PixelFormat::Argb32, rgba);
}

class BlendingPage : public Page {
public:
    ~BlendingPage() override {
        for (const engine::TextureId texture : {flower_, glow_, target_}) GetHost().gpu->DeleteTexture(texture);
    }

    void Draw(Sheet& sheet, Box) override {
        DrawBlends(sheet);
        DrawAlphaTests(sheet);
        DrawStencil(sheet);
        DrawDepth(sheet);
        DrawTarget(sheet);
    }

private:
    void DrawBlends(Sheet& sheet) const {
        static constexpr std::array<std::pair<engine::Blend, const char*>, 6> BLENDS = {{
            {engine::Blend::Off, "off"},
            {engine::Blend::Over, "over"},
            {engine::Blend::Add, "add"},
            {engine::Blend::Subtract, "subtract"},
            {engine::Blend::FadeDestination, "fade"},
            {engine::Blend::KeepDestination, "keep"},
        }};
        sheet.Label("混ぜ方  Blends", 10, 6, RED_DARK);
        for (std::size_t i = 0; i < BLENDS.size(); ++i) {
            const Box box = {10 + 65 * static_cast<float>(i), 22, 58, 44};
            sheet.Fill(box, LEAF);
            sheet.Fill({box.x, box.y + 22, box.width, 22}, WOOD);
            sheet.UseGpu(box);
            PassState state;
            state.texture = glow_;
            state.blend = BLENDS[i].first;
            DrawQuad(state, {9, 2, 40, 40}, 0xFF4060E0);
            sheet.LabelCentred(BLENDS[i].second, {box.x, 67, box.width, 12}, INK);
        }
    }

    void DrawAlphaTests(Sheet& sheet) const {
        sheet.Label("透明度  Alpha tests", 10, 88, RED_DARK);
        static constexpr std::array TESTS = {engine::AlphaTest::Visible, engine::AlphaTest::Opaque,
                                             engine::AlphaTest::Translucent};
        static constexpr std::array LABELS = {"visible", "solid", "the rest"};
        for (std::size_t i = 0; i < TESTS.size(); ++i) {
            const Box box = {10 + 54 * static_cast<float>(i), 104, 48, 48};
            sheet.Fill(box, TILE);
            sheet.UseGpu(box);
            PassState state;
            state.texture = glow_;
            state.alpha_test = TESTS[i];
            DrawQuad(state, {2, 2, 44, 44}, 0xFFFFFFFF);
            sheet.LabelCentred(LABELS[i], {box.x, 153, box.width, 12}, INK);
        }
    }

    static void DrawTitle(Sheet& sheet, Box box, const char* title, const char* label) {
        sheet.Label(title, box.x, 88, RED_DARK);
        sheet.LabelCentred(label, {box.x, 153, box.width, 12}, INK);
    }

    // Stripes that only show inside a flower with a hole.
    void DrawStencil(Sheet& sheet) const {
        const Box box = {184, 104, 56, 48};
        DrawTitle(sheet, box, "型抜き", "stencil");
        sheet.Fill(box, SILK);
        sheet.UseGpu(box);
        PassState shape;
        shape.texture = flower_;
        shape.alpha_test = engine::AlphaTest::Visible;
        shape.colour_write = false;
        shape.stencil = engine::StencilUse::WriteOne;
        DrawQuad(shape, {7, 4, 42, 39}, 0xFFFFFFFF);
        shape.texture = 0;
        shape.stencil = engine::StencilUse::WriteZero;
        DrawQuad(shape, {24, 19, 8, 8}, 0xFFFFFFFF);
        PassState inside;
        inside.stencil = engine::StencilUse::InsideOnly;
        for (int i = 0; i < 14; ++i)
            DrawQuad(inside, {0, static_cast<float>(4 * i), 56, 4}, i % 2 ? 0xFF9B75E0 : 0xFF402A8A);
    }

    // Two boards that pass through each other.
    static void DrawDepth(Sheet& sheet) {
        const Box box = {252, 104, 56, 48};
        DrawTitle(sheet, box, "奥行き", "depth");
        sheet.Fill(box, SILK);
        sheet.UseGpu(box);
        PassState board;
        board.depth_write = true;
        DrawQuad(board, {4, 7, 48, 20}, 0xFF40B8F0, 10, 50);
        DrawQuad(board, {4, 19, 48, 20}, 0xFFBF943F, 50, 10);
    }

    // Drawn once into a texture of its own, then shown twice.
    void DrawTarget(Sheet& sheet) {
        const Box box = {320, 104, 73, 48};
        DrawTitle(sheet, box, "別の紙", "off screen");
        sheet.Fill(box, SILK);
        engine::Gpu& gpu = *GetHost().gpu;
        gpu.SetTarget(target_);
        gpu.SetView(engine::Matrix4::Orthographic(0, 64, 64, 0, 0, 100), {0, 0, 64, 64});
        gpu.SetScissor(std::nullopt);
        gpu.Clear({engine::Colour{0.1f, 0.13f, 0.28f, 1}, true, true});
        PassState picture;
        picture.texture = flower_;
        DrawQuad(picture, {4, 6, 56, 52}, 0xFFFFFFFF);  // 4 pixels to a dot
        sheet.UseGpu(box);
        picture.texture = target_;
        DrawQuad(picture, {3, 3, 42, 42}, 0xFFFFFFFF);
        DrawQuad(picture, {49, 24, 21, 21}, 0xFFFFFFFF);
    }

    engine::TextureId flower_ = MakePicture(FLOWER), glow_ = MakeGlow();
    engine::TextureId target_ = GetHost().gpu->CreateTarget(64, 64, engine::PixelFormat::Argb32);
};

}  // namespace

std::unique_ptr<Page> MakeBlendingPage() { return std::make_unique<BlendingPage>(); }

}  // namespace showroom
