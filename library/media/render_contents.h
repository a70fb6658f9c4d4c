// Something to draw with a known size: a frame of a sprite set, a function, or both.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "library/media/seb.h"
#include "library/types/geometry/rect.h"

namespace library {

class RenderContents {
public:
    using RenderMethodDelegate = std::function<void(Graphics& g, const RectF& area)>;

    RenderContents(std::shared_ptr<library::Seb> seb) : RenderContents(std::move(seb), 0, 0, 0) {}
    RenderContents(std::shared_ptr<library::Seb> seb, int32_t frame, int32_t blendMode, uint32_t blendColor);
    RenderContents(RenderMethodDelegate method, Rect rectangle, int32_t blendMode, uint32_t blendColor);
    RenderContents(std::shared_ptr<library::Seb> seb, int32_t frame, RenderMethodDelegate method, int32_t blendMode,
                   uint32_t blendColor);

    void Draw(Graphics& g, float x, float y) const;
    const Rect& Rectangle() const { return rectangle_; }  // from the point where it is drawn
    std::string ToString() const;

    std::shared_ptr<library::Seb> Seb;
    int32_t Frame = 0;
    int32_t BlendMode = 0;
    uint32_t BlendColor = 0;
    RenderMethodDelegate RenderMethod;

private:
    Rect rectangle_;
};

}  // namespace library
