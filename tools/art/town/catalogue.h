// All solid things by name, as sprites. They are drawn once, when first asked for.
#pragma once
#include <string>

#include "tools/art/town/models.h"
#include "tools/art/town/sprite.h"

namespace art {

struct Entry {
    std::string name;
    const NamedModel* model;
    Slice slice;
};
const std::vector<Entry>& Catalogue();  // rows appear as name_start, name_middle, name_end

// `turned` faces the street at the lower right, otherwise that at the lower left.
const Sprite& Thing(std::string_view name, bool turned = false);

}  // namespace art
