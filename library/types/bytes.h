#pragma once

#include <cstdint>
#include <vector>

namespace library {

using Bytes = std::vector<uint8_t>;  // read through std::span<const uint8_t>

}  // namespace library
