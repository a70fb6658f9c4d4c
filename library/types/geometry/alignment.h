#pragma once

#include <cstdint>

namespace library {

// A side of the screen; also where the notch sits.
enum class Alignment : int32_t { None, Left, Top, Right, Bottom };

}  // namespace library
