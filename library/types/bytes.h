#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace library {

using Bytes = std::vector<uint8_t>;  // read through std::span<const uint8_t>

inline Bytes ToBytes(std::string_view text) { return {text.begin(), text.end()}; }

}  // namespace library
