// The faces that Debian installs, drawn by FreeType into an atlas on the GPU.
#pragma once

#include <memory>
#include <string>

#include "engine/text/fonts.h"

namespace engine {

class Gpu;

// Keeps `gpu`. A face that is missing below `folder` or damaged is logged; without any, no text is drawn but
// it measures all the same.
std::unique_ptr<Fonts> CreateFonts(Gpu& gpu, const std::string& folder = "/usr/share/fonts");

}  // namespace engine
