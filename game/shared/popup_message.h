// The notices that rise from the bottom of the town. They wait while the player does anything but watch.
#pragma once

#include <any>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

#include "framework/ui/widgets/popup_button_component.h"
#include "framework/ui/widgets/vf_popup_message_component.h"

namespace game {

class PopupMessage : public framework::VfPopupMessageComponent {
public:
    // Kinds, and what their option holds.
    static constexpr int32_t ID_LVUP = 0;
    static constexpr int32_t ID_REPEATER = 1;   // how fond of the town its speaker has grown
    static constexpr int32_t ID_MONEYUP = 2;    // the amount
    static constexpr int32_t ID_JOBMASTER = 3;  // the job
    static constexpr int32_t ID_HAPPINESS = 4;
    static constexpr int32_t ID_PRIZE = 5;

    static void RegistKinds();

    PopupMessage() : VfPopupMessageComponent("popup", PopupStyles::BottomUp) {}
    const char* ClassName() const override { return "PopupMessage"; }

protected:
    void OnPreDraw(library::Graphics& g, library::SurfaceBase* surface) override;
    void DrawChara(library::Graphics& g, int32_t x, int32_t y, framework::VfDataPack& chara,
                   const Message* message) override;
    void DrawText(library::Graphics& g, std::string_view text, const library::Rect& textArea,
                  const Message* message) override;
};

// A row of buttons that only shows: it draws nothing on them, and none can be decided. For whoever builds on this: the
// game itself has none.
class PopupPanel : public framework::PopupButtonComponent {
public:
    explicit PopupPanel(std::string name, std::any option = {})
        : PopupButtonComponent(std::move(name), std::move(option)) {
        TextOffset.X -= 2;
    }
    const char* ClassName() const override { return "PopupPanel"; }
};

}  // namespace game
