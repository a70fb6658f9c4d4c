// The only button of a screen: a tap on it clicks the decide key, and that key presses it.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "framework/ui/widgets/button_base.h"

namespace framework {

class BackButtonComponent : public ButtonBase {
public:
    enum Flags : int32_t { NotPushingShrink = 1, NotPressedDiffusion = 2 };

    BackButtonComponent(std::string name, Picture image, Picture pushingImage = {}, float scale = 1, int32_t flag = 0,
                        PreUpdateDelegate preUpdate = nullptr, PreDrawDelegate preDraw = nullptr,
                        PressedDelegate press = nullptr);
    const char* ClassName() const override { return "BackButtonComponent"; }

    using UIComponent::Draw;
    // By name.
    static void Draw(library::Graphics& g, std::string_view name, const library::Point& corner,
                     const std::shared_ptr<library::Seb>& seb, const ButtonFrames& frames,
                     const library::TextContents& label = {}, float scale = 1, int32_t flag = 0);
    static bool CheckPressed(std::string_view name);  // once for each press

    int32_t Flag;

protected:
    void OnDraw(library::Graphics& g, float x, float y, float width, float height) override;
    void OnUpdate() override;
};

}  // namespace framework
