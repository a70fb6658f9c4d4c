/*
 * Holds what both kinds of button share: the sinking picture with its label, and the report of a
 * press. OnPreDraw finds out whether the button is held, and DrawButton turns that into a position
 * in the movement and a scale. TellPress records a press, offers it to the callback and leaves a
 * flash on the form; TakePress then hands an unclaimed press to the owner.
 */
#include "framework/ui/widgets/button_base.h"

#include <algorithm>
#include <utility>

#include "framework/ui/widgets/effect_component.h"
#include "framework/ui/view/vf_game_view.h"
#include "library/app/forms/form_base.h"
#include "library/graphics/graphics.h"
#include "library/types/graph.h"

namespace framework {

using library::Graphics;
using library::PointF;

ButtonBase::ButtonBase(std::string name, Picture image, Picture pushingImage, float scale, PreUpdateDelegate preUpdate,
                       PreDrawDelegate preDraw, PressedDelegate press)
    : PictureComponent(std::move(name)), OnPressed(std::move(press)), pushingImage_(std::move(pushingImage)) {
    PreUpdate = std::move(preUpdate);
    PreDraw = std::move(preDraw);
    SetScale(scale);
    SetImage(std::move(image));
}

void ButtonBase::SetPushingImage(Picture image) {
    pushingImage_ = std::move(image);
    UpdateSize();
}

ButtonBase::Picture ButtonBase::MakePicture(const std::shared_ptr<library::Seb>& seb, int32_t frame) {
    return library::RenderContents(seb, frame, Graphics::BLEND_NONE, 0);
}

ButtonBase::Picture ButtonBase::MakePushingPicture(const std::shared_ptr<library::Seb>& seb,
                                                   const ButtonFrames& frames) {
    // Frames {0, 1} give frame 1, while {0, 0} and {0, -1} give no picture, and GetPressedImage
    // falls back to the usual one.
    return frames.held == frames.plain || frames.held == -1 ? std::nullopt : MakePicture(seb, frames.held);
}

void ButtonBase::SetLabel(const Graphics& g, library::TextContents label) {
    // Size and colour are fixed here, from the state of `g` at this call; a later change of its
    // font or colour does not reach the label.
    if (label.IsSizeDefault()) label.SetFontSize(g.GetFont().GetSize());
    if (label.IsColorDefault()) label.SetColor(g.GetColor());
    Text = std::move(label);
}

// Reading clears the mark, so a second question about the same press gets false. A null button
// counts as not pressed.
bool ButtonBase::TakePress(ButtonBase* button) { return button && std::exchange(button->IsPressed, false); }

void ButtonBase::OnPreDraw(Graphics& /*g*/, library::SurfaceBase* surface) {
    IsPushing = Enable() && surface && surface->CheckTouch(VfGameView::ID_BUTTON);
}

// It sinks by 3 units, quickly at first, and springs back.
void ButtonBase::DrawButton(Graphics& g, const library::RectF& area, bool shrink, bool light) {
    const int64_t elapsed = TakeTime();
    // One counter serves both directions, so a release halfway turns back from where the button
    // is: 100 ms down and 40 ms up leave 60. The clamp keeps a long hold from delaying the way
    // back.
    touchTime_ = std::clamp<int64_t>(touchTime_ + (IsPushing ? elapsed : -elapsed), 0, LENGTH);
    const float extent = (area.Width + area.Height) / 2;
    float scale = Scale();
    if (shrink && extent > 0) {
        // For an area of 100 by 60 the extent is 80 and the final scale 77/80 = 0.9625, which
        // takes 3.75 off the width and 2.25 off the height, 3 on average. The check for a positive
        // extent avoids a division by zero.
        scale *= library::Graph::Easing(1.0F, (extent - 3) / extent, float{LENGTH}, static_cast<float>(touchTime_),
                                        IsPushing ? 80.0F : -80.0F);
    }

    const Picture& picture = IsPushing ? GetPressedImage() : Image();
    const PointF centre = area.Center();
    // The pop below tests Enable() again, so nothing between the two may change it, or the blend
    // stack loses its balance.
    if (!Enable()) g.PushBlendMode(Graphics::BLEND_LIGHT, 255, 255, 255, 128);
    DrawCentred(g, picture, centre, scale);
    g.PushMatrix(library::Matrix::Scale(scale, scale));
    Text.Draw(g, centre.X, centre.Y, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    g.PopMatrix();
    if (!Enable()) g.PopBlendMode();

    if (!light || !IsPushing) return;
    // The same picture is added on top of itself at the same place and scale, which brightens the
    // held button.
    g.PushRenderMode(Graphics::OP_ADD, 128, 255);
    DrawCentred(g, picture, centre, scale);
    g.PopRenderMode();
}

void ButtonBase::TellPress(bool flash, const PointF& origin) {
    IsPressed = true;
    // IsPressed is set first, so the callback sees it; true from the callback clears it, and
    // CheckPressed then reports nothing. The callback runs from a copy, so it may replace
    // OnPressed meanwhile.
    if (const PressedDelegate method = OnPressed; method && method(*this)) IsPressed = false;
    if (!flash || !Form()) return;  // the callback may have ended the button
    // The effect is placed by its centre, hence half the size. At (200, 20) with size 60 by 24 and
    // origin (5, 0) it lands on (235, 32).
    const PointF centre = Position() + PointF(Size().Width / 2, Size().Height / 2) + origin;
    Form()->AddComponent(EffectComponent::MakeDiffusion("", centre, GetPressedImage(), Scale(), 10),
                         library::DisplayModes::Float);
}

}  // namespace framework
