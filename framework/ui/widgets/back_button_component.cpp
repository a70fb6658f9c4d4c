/*
 * Draws a button by name, adding it to the current container at its first draw, and lets the owner
 * ask whether it was pressed. A press comes in through the key check in OnUpdate, passes to
 * TellPress in the base and waits in IsPressed until CheckPressed takes it. The class has no touch
 * handler of its own; OnDraw merely registers the area.
 */
#include "framework/ui/widgets/back_button_component.h"

#include <utility>

#include "framework/ui/view/vf_game_view.h"
#include "library/app/canvas.h"

namespace framework {

using library::Canvas;

BackButtonComponent::BackButtonComponent(std::string name, Picture image, Picture pushingImage, float scale,
                                         int32_t flag, PreUpdateDelegate preUpdate, PreDrawDelegate preDraw,
                                         PressedDelegate press)
    : ButtonBase(std::move(name), std::move(image), std::move(pushingImage), scale, std::move(preUpdate),
                 std::move(preDraw), std::move(press)),
      Flag(flag) {}

void BackButtonComponent::Draw(library::Graphics& g, std::string_view name, const library::Point& corner,
                               const std::shared_ptr<library::Seb>& seb, const ButtonFrames& frames,
                               const library::TextContents& label, float scale, int32_t flag) {
    // The lambda runs when no button of this name exists yet. Later draws therefore ignore their
    // sprites, label, scale and flag, while the corner counts each time.
    auto& button = FindOrAdd<BackButtonComponent>(name, [&] {
        auto made = std::make_shared<BackButtonComponent>(std::string(name), MakePicture(seb, frames.plain),
                                                          MakePushingPicture(seb, frames), scale, flag);
        made->SetLabel(g, label);
        return made;
    });
    button.SetPosition(corner);
    button.Draw(g);
}

bool BackButtonComponent::CheckPressed(std::string_view name) {
    return TakePress(FindDrawn<BackButtonComponent>(name));
}

void BackButtonComponent::OnDraw(library::Graphics& g, float x, float y, float width, float height) {
    // The bits of Flag switch effects off: 1 stops the sinking, 2 the flash in OnUpdate, 3 both.
    DrawButton(g, {x, y, width, height}, (Flag & NotPushingShrink) == 0, false);
    VfGameView::AddTouch(g, VfGameView::ID_BUTTON, x, y, width, height, 0);
}

void BackButtonComponent::OnUpdate() {
    if (Canvas::GetInstance().CheckKeyPulse(Canvas::KEY_SELECT)) TellPress((Flag & NotPressedDiffusion) == 0, {0, 0});
}

}  // namespace framework
