// A row of buttons that only shows: it draws nothing on them, and none can be decided.
#pragma once

#include <any>
#include <string>
#include <utility>

#include "framework/ui/widgets/popup_button_component.h"

namespace game {

class PopupPanel : public framework::PopupButtonComponent {
public:
    explicit PopupPanel(std::string name, std::any option = {})
        : PopupButtonComponent(std::move(name), std::move(option)) {
        TextOffset.X -= 2;
    }
    const char* ClassName() const override { return "PopupPanel"; }
};

}  // namespace game
