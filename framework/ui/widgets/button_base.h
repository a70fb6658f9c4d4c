// A picture with a label that sinks while it is held. What presses it is the business of its two kinds.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "framework/ui/widgets/picture_component.h"
#include "library/media/text_contents.h"
#include "library/types/geometry/rect.h"

namespace framework {

// Those of a sprite set.
struct ButtonFrames {
    int32_t plain = 0;
    int32_t held = -1;  // −1: the same
};

class ButtonBase : public PictureComponent {
public:
    using PressedDelegate = std::function<bool(UIComponent& c)>;  // true: the press is dealt with

    const Picture& PushingImage() const { return pushingImage_; }  // none: the usual one
    void SetPushingImage(Picture image);

    library::TextContents Text;
    library::TextContents PushingText;  // for the owner; it is not drawn
    PressedDelegate OnPressed;
    bool IsPressed = false;  // until the owner has asked
    bool IsPushing = false;  // held in this frame

protected:
    ButtonBase(std::string name, Picture image, Picture pushingImage, float scale, PreUpdateDelegate preUpdate,
               PreDrawDelegate preDraw, PressedDelegate press);

    static Picture MakePicture(const std::shared_ptr<library::Seb>& seb, int32_t frame);
    static Picture MakePushingPicture(const std::shared_ptr<library::Seb>& seb, const ButtonFrames& frames);
    void SetLabel(const library::Graphics& g, library::TextContents label);  // what it leaves open is as in `g`
    static bool TakePress(ButtonBase* button);

    void OnPreDraw(library::Graphics& g, library::SurfaceBase* surface) override;
    void DrawButton(library::Graphics& g, const library::RectF& area, bool shrink, bool light);
    void TellPress(bool flash, const library::PointF& origin);

private:
    static constexpr int64_t LENGTH = 300;  // of the way down, ms

    const Picture& GetPressedImage() const { return pushingImage_ ? pushingImage_ : Image(); }

    Picture pushingImage_;
    int64_t touchTime_ = 0;
};

}  // namespace framework
