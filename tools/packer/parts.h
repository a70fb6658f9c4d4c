// Pictures cut into the pieces from which the game stretches its bars and frames.
#pragma once

#include "tools/packer/package.h"

namespace pack {

// Left end, middle and right end. The middle is repeated, so a wide one is drawn in fewer pieces.
Frame ThreeParts(const Piece& bar, int left, int right);
inline Frame ThreeParts(const Piece& bar, int ends) { return ThreeParts(bar, ends, ends); }
// Corners, edges and the field, row by row.
Frame NineParts(const Piece& box, int sides, int top, int bottom);
inline Frame NineParts(const Piece& box, int edge) { return NineParts(box, edge, edge, edge); }

Frames OneByOne(const Frame& pieces);  // a frame for each, with its upper left corner at the origin
Frames FramesOf(Sheet& sheet, const std::vector<art::Picture>& pictures);
// A set with one of these in each frame, on the picture named second.
void SetOn(Package& package, std::string_view set, std::string_view image, const std::vector<art::Picture>& pictures,
           const Place& place = Place::Here());
Frame Joined(Frame first, const Frame& second);
Piece Sample(Sheet& sheet, art::Colour colour);  // for the code to read a colour from

}  // namespace pack
