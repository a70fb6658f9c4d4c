// The panels of the game: a name of up to seven full-width characters, and an entry of any kind.
#pragma once

#include <string>

#include "framework/service/main_panel.h"

namespace game {

class MainPanel : public framework::MainPanel {
public:
    MainPanel(const std::string& label, const std::string& defaultText, int32_t maxLength = 14)
        : framework::MainPanel(label, defaultText, maxLength) {}
};

using InputPanel = framework::MainPanel;

}  // namespace game
