// Hears what happens to the application and to its buildings. The game puts its own in place.
#pragma once

#include "library/app/common_control.h"

namespace framework {

class VfCommonControl : public library::CommonControl {};

}  // namespace framework
