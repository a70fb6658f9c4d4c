/*
 * Makes or finds a button by name, places it by its anchor and reacts to touches and to a shortcut
 * key. Both ways of pressing meet in Press, which runs the callback, shows the flash and then
 * clicks Key. The owner can use the callback, the key or CheckPressed. OnDraw also keeps the
 * drawing origin, which Press needs later for the flash.
 */
#include "framework/ui/widgets/button_component.h"

#include <utility>

#include "framework/ui/view/vf_game_view.h"
#include "library/app/canvas.h"
#include "library/graphics/graphics.h"

namespace framework {

using library::Canvas;
using library::Graphics;
using library::ToInt;

ButtonComponent::ButtonComponent(std::string name, Picture image, Picture pushingImage, const ButtonOptions& options,
                                 PreUpdateDelegate preUpdate, PreDrawDelegate preDraw)
    : ButtonBase(std::move(name), std::move(image), std::move(pushingImage), options.scale, std::move(preUpdate),
                 std::move(preDraw), options.onPress),
      Key(options.key),
      ShortcutKey(options.shortcutKey),
      Flag(options.flag) {
    // The mode is chosen here alone; assigning ShortcutKey later does not change it.
    if (ShortcutKey != NO_KEY) SetKeyInputMode(library::KeyInputModes::Modeless);
}

ButtonComponent& ButtonComponent::Draw(Graphics& g, std::string_view name, const library::Point& at,
                                       const std::shared_ptr<library::Seb>& seb, const ButtonFrames& frames,
                                       const library::TextContents& label, const ButtonOptions& options) {
    // Used for the first draw of a name. Scale, flag, keys and callback stay as they were then;
    // position, anchor and enable are applied anew by DrawAt.
    const auto make = [&] {
        auto button = std::make_shared<ButtonComponent>(std::string(name), MakePicture(seb, frames.plain),
                                                        MakePushingPicture(seb, frames), options);
        button->SetLabel(g, label);
        return button;
    };
    return FindOrAdd<ButtonComponent>(name, make).DrawAt(g, at, options);
}

ButtonComponent& ButtonComponent::Draw(Graphics& g, std::string_view name, const library::Point& at,
                                       const Picture& image, const Picture& pushingImage,
                                       const ButtonOptions& options) {
    const auto make = [&] {
        return std::make_shared<ButtonComponent>(std::string(name), image, pushingImage, options);
    };
    return FindOrAdd<ButtonComponent>(name, make).DrawAt(g, at, options);
}

ButtonComponent& ButtonComponent::DrawAt(Graphics& g, const library::Point& at, const ButtonOptions& options) {
    // The anchor is resolved with the button's own size, so this has to follow its creation.
    const auto [left, top] =
        Graphics::GetAnchorPosition(at.X, at.Y, ToInt(Size().Width), ToInt(Size().Height), options.anchor);
    SetPosition(library::Point(left, top));
    SetEnable(options.enable);
    Draw(g);
    return *this;
}

bool ButtonComponent::CheckPressed(std::string_view name) { return TakePress(FindDrawn<ButtonComponent>(name)); }

void ButtonComponent::Press() {
    // The callback may remove the button from its form. This reference keeps the object alive
    // until Key has been read below.
    const auto living = weak_from_this().lock();
    TellPress((Flag & NotPressedDiffusion) == 0, origin_);
    // The key is clicked even when the callback has dealt with the press.
    Canvas::GetInstance().KeyClick(Key);
}

void ButtonComponent::OnDraw(Graphics& g, float x, float y, float width, float height) {
    // A press arrives outside drawing, when the origin of `g` is no longer at hand.
    origin_ = {g.GetOriginX(), g.GetOriginY()};
    DrawButton(g, {x, y, width, height}, (Flag & NotPushingShrink) == 0, (Flag & NotPushingLight) == 0);
    // Without PressEnable no touch area is added, yet the shortcut still works.
    if (PressEnable) VfGameView::AddTouch(g, VfGameView::ID_BUTTON, x, y, width, height, 0);
}

void ButtonComponent::OnUpdate() {
    // While an earlier press is unclaimed the shortcut is ignored. CheckPressed, or a callback
    // that returns true, frees it again.
    if (!IsPressed && ShortcutKey != NO_KEY && Canvas::GetInstance().CheckKeyPulse(ShortcutKey)) Press();
}

bool ButtonComponent::OnTouchEvent(const library::TouchEvent& event) {
    // True lets an event pass on, false means it was taken. Touches of other areas pass before
    // OnTouch sees them, and the button is pressed on the release, not on the first contact.
    if (!event.component || event.component->id != VfGameView::ID_BUTTON) return true;
    if (OnTouch && !OnTouch(event)) return false;
    if (event.type != library::TouchEvent::TYPE_UP) return true;
    Press();
    return false;
}

}  // namespace framework
