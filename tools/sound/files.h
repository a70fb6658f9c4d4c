// Writes finished sounds.
#pragma once

#include <filesystem>

#include "tools/sound/mixer.h"

namespace soundkit {

void WriteOgg(const std::filesystem::path& file, const Stereo& sound, double quality);
void WriteWav(const std::filesystem::path& file, const Stereo& sound);

}  // namespace soundkit
