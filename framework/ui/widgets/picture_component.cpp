/*
 * Keeps a component's size in step with its picture and scale, and offers its subclasses a clock
 * and centred drawing.
 */
#include "framework/ui/widgets/picture_component.h"

#include <algorithm>
#include <utility>

#include "library/graphics/graphics.h"
#include "library/io/system/jsystem.h"

namespace framework {

using library::Matrix;

void PictureComponent::SetImage(Picture image) {
    image_ = std::move(image);
    UpdateSize();
}

void PictureComponent::SetScale(float scale) {
    scale_ = scale;
    UpdateSize();
}

void PictureComponent::UpdateSize() {
    // Without a picture the former size stays.
    if (!image_) return;
    // Computed from the unscaled picture, so repeated calls do not add up.
    const library::Rect scaled(image_->Rectangle() * scale_);
    SetSize(library::Size(scaled.Width, scaled.Height));
}

int64_t PictureComponent::TakeTime() {
    const int64_t now = library::JSystem::CurrentTimeMillis();
    // The first call returns 100, as lastTime_ starts at 0. A clock set back gives 0.
    return std::clamp<int64_t>(now - std::exchange(lastTime_, now), 0, 100);
}

void PictureComponent::DrawCentred(library::Graphics& g, const Picture& picture, const library::PointF& centre,
                                   float scale) {
    // Leaves before the pushes, so that the two pops below match them.
    if (!picture) return;
    const library::PointF middle = picture->Rectangle().Center();
    g.PushMatrix(Matrix::Scale(scale, scale));
    g.PushMatrix(Matrix::Translate(-middle.X, -middle.Y));
    picture->Draw(g, centre.X, centre.Y);
    g.PopMatrix();
    g.PopMatrix();
}

}  // namespace framework
