/*
 * Lets rectangles be drawn, reshaped and deleted with the mouse while shift is held, and shows the
 * place and size of each. Update turns the mouse into the surface's units and gives a press to
 * Press, which takes a nearby handle or begins a rectangle; as long as the button is held, that
 * corner then follows the mouse. A rectangle is stored as two opposite corners in either order,
 * and GetPaintRect puts them in order for both drawing and picking. current_ is an index into
 * rectangles_ and is set only during a drag, so whatever removes a rectangle must clear it.
 */
#include "library/app/screens/measuring_tool.h"

#include <algorithm>
#include <string>

#include "engine/host.h"
#include "library/app/touch/surface_base.h"
#include "library/graphics/graphics.h"
#include "library/types/numbers.h"

namespace library {

namespace {

constexpr float REACH = 6;  // of a handle, in the surface's units
constexpr uint32_t PINK = 0xFFFF96FF, SHADE = 0x96000000;

bool IsShiftHeld() {
    const engine::InputState& input = engine::GetHost().input.State();
    return input.held[engine::KEY_LEFT_SHIFT] || input.held[engine::KEY_RIGHT_SHIFT];
}

// The mouse counts its height from the bottom and the surface from the top, hence the subtraction.
// At a ratio of 200, 50 pixels right of the surface's left edge are 25 units.
PointF GetMouse(const SurfaceBase& surface) {
    const engine::Host& host = engine::GetHost();
    const engine::InputState& input = host.input.State();
    const float scale = 100 / surface.GetScaleRatio();
    return {(input.mouse_x - static_cast<float>(surface.GetX())) * scale,
            (static_cast<float>(host.screen->Height() - surface.GetY()) - input.mouse_y) * scale};
}

}  // namespace

void MeasuringTool::Update(const SurfaceBase& surface) {
    const engine::InputState& input = engine::GetHost().input.State();
    const bool is_at_work = input.mouse_pressed[0] || input.mouse_pressed[1] || input.mouse_held[0];
    // Letting go of shift or of the button ends the drag; the rectangle stays as it is.
    if (!IsShiftHeld() || !is_at_work) {
        current_.reset();
        return;
    }
    const PointF mouse = GetMouse(surface);
    // Handles are sought with the free position, because they may lie just outside the surface,
    // but corners are set only within it. The inner max keeps the upper bound from falling below
    // 0, which std::clamp doesn't allow.
    const PointF held = {std::clamp(mouse.X, 0.0f, static_cast<float>(std::max(surface.GetGameWidth(), 0))),
                         std::clamp(mouse.Y, 0.0f, static_cast<float>(std::max(surface.GetGameHeight(), 0)))};
    if (input.mouse_pressed[0]) Press(mouse, held);
    // The second button deletes the rectangle being dragged, or else the newest. current_ is
    // cleared before the next step, which would otherwise write through an index that is no longer
    // valid.
    if (input.mouse_pressed[1] && !rectangles_.empty()) {
        rectangles_.erase(rectangles_.begin() + static_cast<std::ptrdiff_t>(current_.value_or(rectangles_.size() - 1)));
        current_.reset();
    }
    if (input.mouse_held[0] && current_) rectangles_[*current_][corner_] = held;
}

// Takes a handle, or begins a new rectangle.
void MeasuringTool::Press(const PointF& mouse, const PointF& held) {
    const std::optional<Handle> handle = GetSelectPaintPoint(mouse.X, mouse.Y);
    if (!handle) {
        // The index is taken before push_back, so it is that of the new rectangle. Both corners
        // start at the mouse; corner 0 stays and corner 1 moves.
        current_ = rectangles_.size();
        corner_ = 1;
        rectangles_.push_back({held, held});
        return;
    }
    const RectF r = GetPaintRect(rectangles_[handle->rectangle]);
    const float right = r.X + r.Width, bottom = r.Y + r.Height;
    const bool is_rising = handle->index == 1 || handle->index == 3;  // from the lower left to the upper right
    // The corners are stored anew so that the handle taken is one of the two, with the opposite
    // one fixed. Handle 3, the lower left, gives the lower left and upper right corners, and
    // corner 0 follows the mouse.
    rectangles_[handle->rectangle] =
        is_rising ? Corners{PointF(r.X, bottom), PointF(right, r.Y)} : Corners{PointF(r.X, r.Y), PointF(right, bottom)};
    current_ = handle->rectangle;
    corner_ = handle->index == 1 || handle->index == 2 ? 1 : 0;
}

// The size is the difference of the converted edges, so x plus width is exactly the converted
// right edge. Corners (30, 40) and (10, 15) give 10, 15 with a size of 20 by 25.
Rect MeasuringTool::GetPaintRect(const Corners& corners) {
    const auto [left, right] = std::minmax({corners[0].X, corners[1].X});
    const auto [top, bottom] = std::minmax({corners[0].Y, corners[1].Y});
    const int32_t x = ToInt(left + 0.1f), y = ToInt(top + 0.1f);
    return {x, y, ToInt(right + 0.1f) - x, ToInt(bottom + 0.1f) - y};
}

std::array<PointF, 4> MeasuringTool::GetPaintHandlePoint(const Corners& corners) {
    const RectF r = GetPaintRect(corners);
    const float right = r.X + r.Width, bottom = r.Y + r.Height;
    return {PointF(r.X - 1, r.Y - 1), PointF(right, r.Y - 1), PointF(right, bottom), PointF(r.X - 1, bottom)};
}

std::optional<MeasuringTool::Handle> MeasuringTool::GetSelectPaintPoint(float x, float y) const {
    std::optional<Handle> nearest;
    float least = REACH * REACH;
    for (std::size_t i = 0; i < rectangles_.size(); ++i) {
        const std::array<PointF, 4> handles = GetPaintHandlePoint(rectangles_[i]);
        for (std::size_t h = 0; h < handles.size(); ++h) {
            // Squares are compared, so no root is needed: 3 across and 4 down is 25, within 36. At
            // equal distance the later rectangle wins, which is also the one drawn on top.
            const float distance = (handles[h] - PointF(x, y)).Length2();
            if (distance > least) continue;
            least = distance;
            nearest = {i, h};
        }
    }
    return nearest;
}

void MeasuringTool::Draw(Graphics& g, const SurfaceBase& surface) const {
    if (rectangles_.empty()) return;
    g.SetRenderRect(surface.GetX(), surface.GetY(), surface.GetWidth(), surface.GetHeight());
    g.Scale(surface.GetScaleRatio());
    const bool with_handles = IsShiftHeld();
    for (std::size_t i = 0; i < rectangles_.size(); ++i) DrawRectangle(g, surface, i, with_handles);
    // Scale and render rectangle are put back for whatever is drawn next.
    g.Scale(100);
    g.ClearRenderRect();
}

void MeasuringTool::DrawRectangle(Graphics& g, const SurfaceBase& surface, std::size_t index, bool with_handles) const {
    const Corners& corners = rectangles_[index];
    const RectF r = GetPaintRect(corners);
    g.DrawRect(r.X - 1, r.Y - 1, r.Width + 2, r.Height + 2, Graphics::RED);
    // An empty current_ differs from every index, so without a drag each rectangle shows its
    // handles; during one, only the others do, and none is highlighted.
    if (with_handles && current_ != index) {
        const PointF mouse = GetMouse(surface);
        const std::optional<Handle> nearest = current_ ? std::nullopt : GetSelectPaintPoint(mouse.X, mouse.Y);
        const std::array<PointF, 4> handles = GetPaintHandlePoint(corners);
        for (std::size_t h = 0; h < handles.size(); ++h) {
            const bool is_nearest = nearest && nearest->rectangle == index && nearest->index == h;
            g.FillRect(handles[h].X - 1, handles[h].Y - 1, 2, 2, is_nearest ? Graphics::WHITE : PINK);
        }
    }

    constexpr int FONT_SIZE = 6;
    constexpr auto FONT_HEIGHT = static_cast<float>(FONT_SIZE);
    g.PushFont(FONT_SIZE);
    const auto write = [&](const std::string& text, float x, float y, bool to_right) {
        const auto width = static_cast<float>(g.StringWidth(text));
        // Here x is the right end of the text, so it moves left by the width.
        if (to_right) x -= width;
        g.FillRect(x - 1, y - 1, width + 2, FONT_HEIGHT + 2, SHADE);
        g.DrawString(text, x, y, Graphics::ANCHOR_DEFAULT, Graphics::WHITE);
    };
    const Rect whole = GetPaintRect(corners);
    // The place stands above the upper left corner and the size below the lower right one, both
    // kept on the surface. For a top edge at 3, 3 - 6 - 1 is -4, so the text goes to 0.
    write(std::to_string(whole.X) + "," + std::to_string(whole.Y), r.X, std::max(r.Y - FONT_HEIGHT - 1, 0.0f), false);
    write(std::to_string(whole.Width) + "x" + std::to_string(whole.Height), r.X + r.Width,
          std::min(r.Y + r.Height + 1, static_cast<float>(surface.GetGameHeight()) - FONT_HEIGHT), true);
    g.PopFont();
}

}  // namespace library
