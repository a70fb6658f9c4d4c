// The title screen: an ox cart rolls along the main street of the capital, by day or by night.
#pragma once

#include "tools/art/interface/scenery.h"
#include "tools/packer/parts.h"

namespace art::content {

// The three layers of the scene slide past at different speeds, and each repeats after this many pixels.
inline constexpr int SCENE_WIDTH = 960;
// A little darker than what the game does to the people in the street by night.
inline constexpr art::Tint MOONLIGHT{0.36, 0.43, 0.70};

pack::Bitmap Sky(bool night);
pack::Bitmap Hills(bool night);
pack::Bitmap Street(bool night);
void PaintProcession(pack::Package& package);

// The layer under the moon, with these lamps; clear where it is clear.
pack::Bitmap ByNight(const art::Picture& layer, const art::Light& lamps = {});

}  // namespace art::content
