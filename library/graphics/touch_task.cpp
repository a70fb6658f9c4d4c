/*
 * Makes the touch areas attached to a picture follow it to where it is drawn. The constructor
 * scales a component from the units of its surface to pixels. AddTouchAreas maps these with the
 * stretch from `from` to `to` and the transform of `g`, converts the result back to surface units
 * and adds it as a new component.
 */
#include "library/graphics/touch_task.h"

#include <algorithm>
#include <cmath>

#include "library/app/touch/surface_base.h"
#include "library/app/touch/touch_component.h"
#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/types/numbers.h"
#include "library/types/scope_exit.h"

namespace library {

TouchTask::TouchTask(const std::shared_ptr<SurfaceBase>& surface, std::shared_ptr<TouchComponent> component)
    : Surface(surface), Component(std::move(component)) {
    const float scale = surface->scaleRatio_ / 100;
    // Changes the component that was passed in, not a copy: at a ratio of 150, a width of 40
    // becomes 60.
    for (int32_t* side : {&Component->x, &Component->y, &Component->width, &Component->height}) {
        *side = ToInt(static_cast<float>(*side) * scale + 0.01f);
    }
}

void AddTouchAreas(Graphics& g, const Image& image, const RectangleF& to, const RectangleF& from) {
    if (!g.IsGUI() || image.touchTasks_.empty()) return;
    const float scale_x = to.Width() / from.Width(), scale_y = to.Height() / from.Height();
    float x = to.left, y = to.top;
    const bool has_matrix = g.CheckLocalMatrix();
    if (has_matrix) g.BeginLocalCoordination(x, y);
    // Runs on every way out, exceptions included, so that local coordinates begun here are also
    // ended.
    const ScopeExit end([&g, has_matrix] {
        if (has_matrix) g.EndLocalCoordination();
    });
    for (const TouchTask& task : image.touchTasks_) {
        const std::shared_ptr<SurfaceBase> surface = task.Surface.lock();
        // The surface may be gone by now, and an area it already has is not added again.
        if (!surface || surface->ExistTouchComponent(*task.Component)) continue;
        const auto area = std::make_shared<TouchComponent>(*task.Component);
        const RectangleF inside(Rectangle{area->x, area->y, area->x + area->width, area->y + area->height});
        const RectangleF shown =
            g.GetTransRect({x + scale_x * (inside.left - from.left), y + scale_y * (inside.top - from.top),
                            x + scale_x * (inside.right - from.left), y + scale_y * (inside.bottom - from.top)});
        const auto to_surface = [&](float pixels) { return ToInt(pixels * 100 / surface->scaleRatio_ + 0.01f); };
        area->surface_ = surface.get();
        // A mirrored drawing swaps the sides, hence the smaller one here and absolute lengths
        // below.
        area->x = to_surface(std::min(shown.left, shown.right) - static_cast<float>(surface->x_));
        area->y = to_surface(std::min(shown.top, shown.bottom) - static_cast<float>(surface->y_));
        area->width = to_surface(std::abs(shown.Width()));
        area->height = to_surface(std::abs(shown.Height()));
        surface->AddTouchComponent(area);
    }
}

}  // namespace library
