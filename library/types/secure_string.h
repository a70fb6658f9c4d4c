#pragma once

#include "library/types/x_string.h"

namespace library {

using SecureString = XString;

}  // namespace library
