// Makes small Ogg Vorbis files for tests.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

namespace engine {

// One channel.
std::vector<uint8_t> EncodeOgg(int rate, int length, const std::function<float(int)>& sample);

}  // namespace engine
