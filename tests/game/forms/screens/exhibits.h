// Every sub-screen, with the way to open it in a grown town and to the other things that it shows.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "game/forms/screens/screen_type.h"

namespace game {

struct Exhibit {
    ScreenType type;
    std::function<void()> open;
    // Lines of an input file. Each text leads to one view that is looked at.
    std::vector<std::string> views = {"wait 30"};
    bool is_in_raid = false;
};

const std::vector<Exhibit>& GetExhibits();

}  // namespace game
