#pragma once

#include <concepts>

#include "library/types/numbers.h"

namespace library {

// Whether a number, plain or masked, is wider than the type or has a fraction. The compiler would cut it
// without a word, and a save or a purse would hold another number.
template <class Number, class Into>
concept LosesDigits = std::floating_point<CommonNumber<Number>> || sizeof(CommonNumber<Number>) > sizeof(Into);

}  // namespace library
