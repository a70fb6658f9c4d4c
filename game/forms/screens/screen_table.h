// The one table of the sub-screens.
#pragma once

#include <memory>
#include <string_view>

#include "framework/ui/view/vf_soft_label.h"
#include "game/forms/screens/screen_type.h"

namespace game {

class SubForm;

struct ScreenEntry {
    struct SoftKeys {
        framework::SoftButton left, right;
    };

    ScreenType type;
    std::string_view name;
    SoftKeys keys;                                 // unless the screen has others at the moment
    std::shared_ptr<SubForm> (*make)() = nullptr;  // null: it is about something, which its opener is told

    static const ScreenEntry& Of(ScreenType type);
};

}  // namespace game
