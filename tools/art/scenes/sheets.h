// Sheets of everything in the kit, by name.
#pragma once
#include "tools/art/base/light.h"

namespace art {

Picture PeopleSheet();
Light BuildingsSheet();
Picture InterfaceSheet();

}  // namespace art
