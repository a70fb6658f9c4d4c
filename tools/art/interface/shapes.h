// Plain shapes and what is done to them: the raw material of marks, keys and effects.
#pragma once
#include "tools/art/base/picture.h"

namespace art {

enum class Way { Up, Right, Down, Left };  // in the order of the game's directions
inline constexpr Way WAYS[] = {Way::Up, Way::Right, Way::Down, Way::Left};

// Every pixel becomes a square: for art that the game draws at half size, which then stays clean at every view scale.
Picture Enlarged(const Picture&, int times = 2);
std::vector<Picture> Enlarged(std::vector<Picture>);
Picture Pointing(const Picture& to_the_right, Way);    // about its origin; what was on top stays on top or to the left
Picture Centred(const Picture&);                       // the origin in the middle
Picture Standing(const Picture&);                      // the origin under the middle
Picture Cornered(const Picture&);                      // without clear margins, the origin in the upper left corner
Picture Boxed(const Picture&, int width, int height);  // in the middle of a clear box
Picture Moved(const Picture&, Point by);               // seen from the origin
Picture Over(const Picture& below, const Picture& above, Point at = {});  // as large as both need

// A silhouette as a thing of this material: lit from the upper left, with its outline.
Picture Embossed(const Picture& shape, const Ramp&, int depth = 1);

// Silhouettes, with the origin in the middle.
Picture DiscShape(int size);
Picture StarShape(int size);
Picture HeartShape(int size);
Picture BlossomShape(int size);  // five notched petals
Picture TriangleShape(int length, Way);
Picture ArrowShape(int size, Way);
Picture StreetArrowShape(int length, Way);  // along the streets of the map, whose Up is to the upper right
Picture CrossShape(int size, int stroke);

Picture Sparkle(int reach, Colour rays = GoldLight);  // four rays about a white heart
Picture Ring(int radius, int thickness, Colour);

}  // namespace art
