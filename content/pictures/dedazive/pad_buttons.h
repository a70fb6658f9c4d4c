// The buttons of a controller, as they stand in a line of text.
#pragma once

#include "tools/art/base/picture.h"

namespace art::content {

enum class Legend { Letters, Places, Triggers };  // how a family of controllers names its buttons

// In the order of the canvas's button indexes, each about its origin and as large as it appears.
std::vector<art::Picture> PadButtons(Legend legend);

}  // namespace art::content
