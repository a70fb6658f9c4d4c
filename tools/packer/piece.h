// What sprite sets are put together of: a set is frames, a frame is pieces from the back to the front.
#pragma once

#include <cstdint>
#include <vector>

#include "tools/packer/bitmap.h"

namespace pack {

enum class Blend : uint8_t { Plain, Translucent, Light, Shadow };

struct Piece {
    static constexpr int NONE = -1, DEPTH = -9;

    int image = NONE;  // number of a picture of the package, or what the piece is instead
    Rect source = {};  // in that picture
    Point at = {};     // of its upper left corner, from the origin of the set
    bool flip_x = false, flip_y = false;
    Blend blend = Blend::Plain;
    uint32_t argb = 0xFFFFFFFF;  // counts when blended

    // Never drawn: it tells the code a depth, or where a flame or a lamp is.
    static Piece Marker(int kind, Rect area) { return {kind, {0, 0, area.w, area.h}, {area.x, area.y}}; }

    Rect Area() const { return {at.x, at.y, source.w, source.h}; }
    Piece Moved(Point by) const;
    Piece Mirrored(int axis = 0) const;  // about the vertical line at that x
    Piece Part(Rect area) const;         // what lies there, counted from the origin of the set; it stays in its place
    Piece Blended(Blend how, uint8_t alpha = 255) const;
};

using Frame = std::vector<Piece>;  // its layers; `Piece{}` leaves one empty
using Frames = std::vector<Frame>;

}  // namespace pack
