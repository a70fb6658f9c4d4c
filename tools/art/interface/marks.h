// Small things that point, count and praise, and the town's cat, who stands for the game itself.
#pragma once
#include "tools/art/base/season.h"
#include "tools/art/interface/shapes.h"

namespace art {

Picture Finger(Way);                 // the origin lies just behind the tip
Picture GrabbingHand();              // from above; the origin is where it holds
Picture LargeFinger(bool pressing);  // points up, half as large again; the origin is the tip
std::vector<Picture> MoreMark();     // "there is more to read": a loop about the origin

// The next four have their origin in the middle.
Picture DrumCrest(int size);                                // three commas chase each other round a drum head
Picture SeasonBadge(Season);                                // 22 x 22
Picture KemariBall(int size, int step);                     // rolls in steps 0 to 3
std::vector<Picture> Burst(int reach, int frames, Colour);  // a ring that scatters into sparks

Picture BeckoningCat(bool paw_up);  // 22 x 24, the origin under its middle
Picture CatFace(bool winking);      // 15 x 13

}  // namespace art
