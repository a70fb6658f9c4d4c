#pragma once

#include "library/types/masked/x_string.h"

namespace library {

using SecureString = XString;

}  // namespace library
