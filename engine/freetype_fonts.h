// The faces that Debian installs, drawn by FreeType into an atlas on the GPU.
#pragma once

#include <memory>

#include "engine/fonts.h"

namespace engine {

class Gpu;

// Keeps `gpu`. Logs what is missing; a host without any face draws no text and measures it all the same.
std::unique_ptr<Fonts> CreateFonts(Gpu& gpu);

}  // namespace engine
