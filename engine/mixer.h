// The one mixer behind all sources. With a sound device its samples are played as they are mixed; without
// one, sources advance by the clock, so that each clip still ends in its time.
#pragma once

#include <memory>

#include "engine/sound.h"

namespace engine {

class Assets;
class Clock;

// Keeps `assets` and `clock`. Without `use_device`, or when there is none, all stays silent.
std::unique_ptr<Sound> CreateSound(Assets& assets, Clock& clock, bool use_device);

}  // namespace engine
