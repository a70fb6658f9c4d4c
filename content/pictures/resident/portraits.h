#pragma once

#include <vector>

#include "tools/art/base/picture.h"

namespace art::content {

// Of the characters 0 to 9, each in a gilded mount. The origin is the middle of its upper edge.
std::vector<art::Picture> Portraits();

}  // namespace art::content
