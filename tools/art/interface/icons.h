// The icons: 14 x 14 pixels typed as text, to which the kit adds the outline,
// so that each fills a square of 16. To add one, add a row to the table.
#pragma once
#include <string_view>
#include "tools/art/base/picture.h"

namespace art {

const Picture& Icon(std::string_view name);  // outlined, 16 x 16

}  // namespace art
