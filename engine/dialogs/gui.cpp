/*
 * Draws rectangles and labels on the screen through the host's Gpu and Fonts. Begin sets the size
 * and empties the stack of groups; each BeginGroup then narrows the visible part and moves the
 * origin until its EndGroup. Every figure passes through ApplyView first, which turns the
 * innermost group into a view and a scissor.
 */
#include "engine/dialogs/gui.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <stdexcept>

#include "engine/host.h"

namespace engine {

namespace {

// Rectangles that do not meet give a size of zero, never a negative one: 0 to 100 against 120 to
// 150 yields x = 120, width 0.
GuiRect Overlap(GuiRect a, GuiRect b) {
    const float left = std::max(a.x, b.x), top = std::max(a.y, b.y);
    const float right = std::min(a.x + a.width, b.x + b.width);
    const float bottom = std::min(a.y + a.height, b.y + b.height);
    return {left, top, std::max(0.0f, right - left), std::max(0.0f, bottom - top)};
}

void DrawQuad(const PassState& state, GuiRect area, GuiRect source, uint32_t argb) {
    const uint32_t rgba = RgbaFromArgb(argb);
    const float right = area.x + area.width, bottom = area.y + area.height;
    // Texture coordinates grow upwards while the screen's y grows downwards, so the upper corners
    // take the higher source edge.
    const float source_right = source.x + source.width, source_top = source.y + source.height;
    const std::array<Vertex, 4> corners = {{
        {area.x, area.y, 0, source.x, source_top, rgba},
        {right, area.y, 0, source_right, source_top, rgba},
        {right, bottom, 0, source_right, source.y, rgba},
        {area.x, bottom, 0, source.x, source.y, rgba},
    }};
    static constexpr std::array<uint32_t, 6> INDICES = {0, 1, 2, 0, 2, 3};
    GetHost().gpu->Draw(state, corners, INDICES, Matrix4::Identity());
}

}  // namespace

void Gui::Begin(int width, int height) {
    width_ = width;
    height_ = height;
    groups_.clear();
    ApplyView();
}

void Gui::BeginGroup(GuiRect area) {
    // A copy, since push_back may move the stored groups.
    const Group outer = groups_.empty() ? Group{{0, 0, float(width_), float(height_)}, 0, 0} : groups_.back();
    const GuiRect on_screen = {outer.x + area.x, outer.y + area.y, area.width, area.height};
    // The visible part is cut by the outer group, but the origin is not: a group at x = -10 inside
    // one at 100 counts from 90, though it shows only from 100 on.
    groups_.push_back({Overlap(outer.visible, on_screen), on_screen.x, on_screen.y});
    ApplyView();
}

void Gui::EndGroup() {
    if (groups_.empty()) throw std::logic_error("EndGroup without BeginGroup");
    groups_.pop_back();
    ApplyView();
}

void Gui::DrawTexture(TextureId texture, GuiRect area, GuiRect source, bool blend, uint32_t argb) {
    if (texture == 0) return;
    ApplyView();
    PassState state;
    state.texture = texture;
    state.blend = blend ? Blend::Over : Blend::Off;
    state.depth_test = DepthTest::Always;
    DrawQuad(state, area, source, argb);
}

void Gui::FillRect(GuiRect area, uint32_t argb) {
    ApplyView();
    PassState state;
    state.depth_test = DepthTest::Always;
    DrawQuad(state, area, {}, argb);
}

void Gui::DrawLabel(FaceId face, std::string_view text, int size, int style, float x, float y, uint32_t argb) {
    // Asks for an origin on whole pixels.
    ApplyView(true);
    GetHost().fonts->Draw(face, text, size, style, x, y, argb);
}

// Repeated before every figure, since others draw with their own view in between.
void Gui::ApplyView(bool whole_pixels) const {
    Gpu& gpu = *GetHost().gpu;
    const Matrix4 pixels = Matrix4::Orthographic(0, float(width_), float(height_), 0, -1, 1);
    gpu.SetTarget(0);
    if (groups_.empty()) {
        gpu.SetView(pixels, {0, 0, width_, height_});
        // The scissor of an earlier group would otherwise still cut off what follows.
        gpu.SetScissor(std::nullopt);
        return;
    }
    const Group& group = groups_.back();
    const float x = whole_pixels ? std::round(group.x) : group.x, y = whole_pixels ? std::round(group.y) : group.y;
    gpu.SetView(pixels * Matrix4::Translation(x, y, 0), {0, 0, width_, height_});
    // Edges are rounded, not sizes, so adjoining groups meet without a gap: 10.4 with width 20.4
    // covers 10 to 31.
    const int left = int(std::lround(group.visible.x)), top = int(std::lround(group.visible.y));
    const int right = int(std::lround(group.visible.x + group.visible.width));
    const int bottom = int(std::lround(group.visible.y + group.visible.height));
    // The scissor counts from the lower edge: on a screen 480 high, 100 to 150 becomes 330 with
    // height 50.
    gpu.SetScissor(PixelArea{left, height_ - bottom, right - left, bottom - top});
}

}  // namespace engine
