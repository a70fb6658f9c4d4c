// For the developer: rectangles drawn on the screen with the mouse and a shift key tell their place and size in
// the units of the first surface.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <vector>

#include "library/types/geometry/point.h"
#include "library/types/geometry/rect.h"

namespace library {

class Graphics;
class SurfaceBase;

class MeasuringTool {
public:
    void Update(const SurfaceBase& surface);  // once a frame
    void Draw(Graphics& g, const SurfaceBase& surface) const;

private:
    using Corners = std::array<PointF, 2>;
    struct Handle {
        std::size_t rectangle, index;
    };

    static Rect GetPaintRect(const Corners& corners);
    static std::array<PointF, 4> GetPaintHandlePoint(const Corners& corners);  // clockwise from the upper left
    std::optional<Handle> GetSelectPaintPoint(float x, float y) const;         // near the place
    void Press(const PointF& mouse, const PointF& held);
    void DrawRectangle(Graphics& g, const SurfaceBase& surface, std::size_t index, bool with_handles) const;

    std::vector<Corners> rectangles_;
    std::optional<std::size_t> current_;  // that is being drawn
    std::size_t corner_ = 0;              // its corner that follows the mouse
};

}  // namespace library
