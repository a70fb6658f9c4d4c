#pragma once

#include <cstdint>
#include <string_view>

namespace library {

// The order of a dictionary: a and A side by side, the small letter first. Negative when `a` comes first.
int32_t CompareTexts(std::string_view a, std::string_view b);

}  // namespace library
