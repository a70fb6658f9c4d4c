// What this build is. Config has these values from the start of the program on.
#pragma once

#include <vector>

#include "library/io/config.h"

namespace game {

struct MyConfig {
    static constexpr bool LOAD_ATLAS = false;    // the atlas comes with the package; else it is packed at each start
    static constexpr bool CREATE_ATLAS = false;  // for the developer: a start writes the files of such atlases

    static std::vector<library::ConfigValue> GetValues();
};

}  // namespace game
