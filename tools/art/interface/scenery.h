// Things in the distance, painted as on a folding screen. A layer repeats across the view, so its two sides fit.
#pragma once
#include <initializer_list>
#include <utility>

#include "tools/art/base/picture.h"

namespace art {

// Draws it so that what runs out of the layer at one side comes in at the other.
void DrawAround(Picture& layer, const Picture& thing, Point at = {});
// A bank of gold cloud across a layer, silver by night.
Picture Clouds(bool night, Rect area, const std::vector<Rect>& streaks);
// Bands of colour from these heights down, each of which reaches into the one above in long strokes.
Picture BandedSky(int width, int height, std::initializer_list<std::pair<int, Colour>> bands);
void PaintStars(Picture& sky, int count, int depth);
// Round, with a crown of colour that fades into the mist at its foot, and so many groves in blossom.
void PaintHill(Picture& layer, Point peak, int half_width, int foot, std::initializer_list<Colour> from_the_top,
               int blossom);

Picture FullMoon();  // the origin is in its middle
Picture FlyingCrane(bool wings_up);
// Seen from the front; the origin is under its middle. With more than two storeys it is a pagoda.
Picture FarHall(int half_width, int storeys, const Ramp& tiles);

}  // namespace art
