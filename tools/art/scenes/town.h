// The trial town: a quarter of the capital with its people. The same map is used for every view.
#pragma once
#include "tools/art/scenes/diorama.h"

namespace art {

Diorama TrialTown(int width, int height, Point corner, Season);

}  // namespace art
