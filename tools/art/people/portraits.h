// Portraits for dialogs, 48 x 56.
#pragma once
#include <span>

#include "tools/art/base/picture.h"

namespace art {

struct Sitter {
    std::string_view name;
    Picture (*paint)();
};
std::span<const Sitter> Sitters();

}  // namespace art
