#include "library/app/surface_base.h"
#include "library/app/touch_component.h"
#include "library/graphics/image.h"
#include "library/types/numbers.h"

namespace library {

TouchTask::TouchTask(const std::shared_ptr<SurfaceBase>& surface, std::shared_ptr<TouchComponent> component)
    : Surface(surface), Component(std::move(component)) {
    const float scale = surface->scaleRatio_ / 100;
    for (int32_t* side : {&Component->x, &Component->y, &Component->width, &Component->height}) {
        *side = ToInt(static_cast<float>(*side) * scale + 0.01f);
    }
}

}  // namespace library
