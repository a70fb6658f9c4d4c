// What buttons and their flashes have in common: a picture that gives the size, and a clock for its movement.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "framework/ui/widgets/component_base.h"
#include "library/media/render_contents.h"

namespace framework {

class PictureComponent : public ComponentBase {
public:
    using Picture = std::optional<library::RenderContents>;
    using ComponentBase::ComponentBase;

    const Picture& Image() const { return image_; }
    void SetImage(Picture image);
    float Scale() const { return scale_; }
    void SetScale(float scale);
    void UpdateSize();  // to the picture's, when there is one

protected:
    int64_t TakeTime();  // ms since the last call; at most 100, so that a stall skips nothing
    static void DrawCentred(library::Graphics& g, const Picture& picture, const library::PointF& centre, float scale);

private:
    Picture image_;
    float scale_ = 1;
    int64_t lastTime_ = 0;
};

}  // namespace framework
