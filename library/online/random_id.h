#pragma once

#include <cstddef>
#include <string>

namespace library {

// Hexadecimal digits that nobody can guess. They come from the system, never from the seed of a play.
std::string MakeRandomId(std::size_t digits);

}  // namespace library
