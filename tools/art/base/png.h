// Writes picture files. Pictures keep the palette; lights become true colour, black being clear.
#pragma once
#include <string>

#include "tools/art/base/light.h"

namespace art {

void SavePng(const Picture&, const std::string& path, int zoom = 1);
void SavePng(const Light&, const std::string& path, int zoom = 1);

}  // namespace art
