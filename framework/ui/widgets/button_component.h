// A picture button. A form can keep one, or draw it by name and ask in its update:
//
//     ButtonComponent::Draw(g, "build", {200, 20}, seb, {0, 1}, "建築", {.anchor = Graphics::ANCHOR_CENTER});
//     if (ButtonComponent::CheckPressed("build")) …
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "framework/ui/widgets/button_base.h"

namespace framework {

// How a button is made. One that is drawn by name has its `anchor` and `enable` from each draw.
struct ButtonOptions {
    float scale = 1;
    int32_t flag = 0;  // ButtonComponent::Flags
    int32_t anchor = 0;
    int32_t key = -1, shortcutKey = -1;
    bool enable = true;
    ButtonBase::PressedDelegate onPress = nullptr;
};

class ButtonComponent : public ButtonBase {
public:
    enum Flags : int32_t { NotPushingShrink = 1, NotPushingLight = 2, NotPressedDiffusion = 4 };
    static constexpr int32_t NO_KEY = -1;

    ButtonComponent(std::string name, Picture image, Picture pushingImage = {}, const ButtonOptions& options = {},
                    PreUpdateDelegate preUpdate = nullptr, PreDrawDelegate preDraw = nullptr);
    const char* ClassName() const override { return "ButtonComponent"; }

    using UIComponent::Draw;
    // A plain text as the label has the present colour and size.
    static ButtonComponent& Draw(library::Graphics& g, std::string_view name, const library::Point& at,
                                 const std::shared_ptr<library::Seb>& seb, const ButtonFrames& frames,
                                 const library::TextContents& label = {}, const ButtonOptions& options = {});
    static ButtonComponent& Draw(library::Graphics& g, std::string_view name, const library::Point& at,
                                 const Picture& image, const Picture& pushingImage, const ButtonOptions& options = {});
    static bool CheckPressed(std::string_view name);  // once for each press

    void Press();

    std::function<bool(const library::TouchEvent& event)> OnTouch;  // sees its touches first; false: taken
    bool PressEnable = true;                                        // by touch
    int32_t Key;                                                    // that a press clicks
    int32_t ShortcutKey;                                            // that presses it
    int32_t Flag;

protected:
    void OnDraw(library::Graphics& g, float x, float y, float width, float height) override;
    void OnUpdate() override;
    bool OnTouchEvent(const library::TouchEvent& event) override;

private:
    ButtonComponent& DrawAt(library::Graphics& g, const library::Point& at, const ButtonOptions& options);

    library::Point origin_;  // of its last draw
};

}  // namespace framework
