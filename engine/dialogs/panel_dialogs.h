// The host's own boxes, in the look of the game.
#pragma once

#include <memory>

#include "engine/dialogs/dialogs.h"

namespace engine {

struct Host;

// Keeps `host`, whose other parts are only used when a box is shown.
std::unique_ptr<Dialogs> CreateDialogs(Host& host);

}  // namespace engine
