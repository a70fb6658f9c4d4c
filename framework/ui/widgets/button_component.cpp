#include "framework/ui/widgets/button_component.h"

#include <utility>

#include "framework/ui/view/vf_game_view.h"
#include "library/app/canvas.h"
#include "library/graphics/graphics.h"

namespace framework {

using library::Canvas;
using library::Graphics;
using library::ToInt;

ButtonComponent::ButtonComponent(std::string name, Picture image, Picture pushingImage, float scale, int32_t flag,
                                 PreUpdateDelegate preUpdate, PreDrawDelegate preDraw, PressedDelegate press,
                                 int32_t key, int32_t shortcutKey)
    : ButtonBase(std::move(name), std::move(image), std::move(pushingImage), scale, std::move(preUpdate),
                 std::move(preDraw), std::move(press)),
      Key(key),
      ShortcutKey(shortcutKey),
      Flag(flag) {
    if (shortcutKey != NO_KEY) SetKeyInputMode(library::KeyInputModes::Modeless);
}

std::shared_ptr<ButtonComponent> ButtonComponent::Make(std::string_view name, Picture image, Picture pushingImage,
                                                       const ButtonOptions& options) {
    return std::make_shared<ButtonComponent>(std::string(name), std::move(image), std::move(pushingImage),
                                             options.scale, options.flag, nullptr, nullptr, options.onPress,
                                             options.key, options.shortcutKey);
}

ButtonComponent& ButtonComponent::Draw(Graphics& g, std::string_view name, int32_t x, int32_t y,
                                       const std::shared_ptr<library::Seb>& seb, int32_t frame, int32_t pushingFrame,
                                       const library::TextContents& label, const ButtonOptions& options) {
    const auto make = [&] {
        auto button = Make(name, MakePicture(seb, frame), MakePushingPicture(seb, frame, pushingFrame), options);
        button->SetLabel(g, label);
        return button;
    };
    return FindOrAdd<ButtonComponent>(name, make).DrawAt(g, x, y, options);
}

ButtonComponent& ButtonComponent::Draw(Graphics& g, std::string_view name, int32_t x, int32_t y, const Picture& image,
                                       const Picture& pushingImage, const ButtonOptions& options) {
    const auto make = [&] { return Make(name, image, pushingImage, options); };
    return FindOrAdd<ButtonComponent>(name, make).DrawAt(g, x, y, options);
}

ButtonComponent& ButtonComponent::DrawAt(Graphics& g, int32_t x, int32_t y, const ButtonOptions& options) {
    const auto [left, top] =
        Graphics::GetAnchorPosition(x, y, ToInt(Size().Width), ToInt(Size().Height), options.anchor);
    SetPosition(library::Point(left, top));
    SetEnable(options.enable);
    Draw(g);
    return *this;
}

bool ButtonComponent::CheckPressed(std::string_view name) { return TakePress(FindDrawn<ButtonComponent>(name)); }

void ButtonComponent::Press() {
    const auto living = weak_from_this().lock();
    TellPress((Flag & NotPressedDiffusion) == 0, origin_);
    Canvas::GetInstance().KeyClick(Key);
}

void ButtonComponent::OnDraw(Graphics& g, float x, float y, float width, float height) {
    origin_ = {g.GetOriginX(), g.GetOriginY()};
    DrawButton(g, {x, y, width, height}, (Flag & NotPushingShrink) == 0, (Flag & NotPushingLight) == 0);
    if (PressEnable) VfGameView::AddTouch(g, VfGameView::ID_BUTTON, x, y, width, height, 0);
}

void ButtonComponent::OnUpdate() {
    if (!IsPressed && ShortcutKey != NO_KEY && Canvas::GetInstance().CheckKeyPulse(ShortcutKey)) Press();
}

bool ButtonComponent::OnTouchEvent(const library::TouchEvent& event) {
    if (!event.component || event.component->id != VfGameView::ID_BUTTON) return true;
    if (OnTouch && !OnTouch(event)) return false;
    if (event.type != library::TouchEvent::TYPE_UP) return true;
    Press();
    return false;
}

}  // namespace framework
