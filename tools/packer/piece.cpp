#include "tools/packer/piece.h"

namespace pack {

Piece Piece::Moved(Point by) const {
    Piece piece = *this;
    piece.at = at + by;
    return piece;
}

Piece Piece::Mirrored(int axis) const {
    Piece piece = *this;
    piece.at.x = 2 * axis - at.x - source.w;
    piece.flip_x = !flip_x;
    return piece;
}

Piece Piece::Part(Rect area) const {
    Piece piece = *this;
    piece.at = {area.x, area.y};
    piece.source = {source.x + (flip_x ? Area().Right() - area.Right() : area.x - at.x),
                    source.y + (flip_y ? Area().Bottom() - area.Bottom() : area.y - at.y), area.w, area.h};
    return piece;
}

Piece Piece::Blended(Blend how, uint8_t alpha) const {
    Piece piece = *this;
    piece.blend = how;
    piece.argb = uint32_t{alpha} << 24 | (argb & 0xFFFFFF);
    return piece;
}

}  // namespace pack
