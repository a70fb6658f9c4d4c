// Pictures that the game puts in each other's place, such as all clothes: whatever is added lies at the same place
// in each of them.
#pragma once

#include <vector>

#include "tools/packer/sheet.h"

namespace pack {

// A mirrored frame moves a piece of odd width by one pixel against those of even width. This makes the width even.
Rect Mirrorable(Rect area);
Bitmap Mirrorable(const Bitmap& bitmap);

class Family {
public:
    void Join(Sheet& sheet) { sheets_.push_back(&sheet); }

    // A bitmap for each sheet in the order of joining, with one origin. The piece is of the first sheet.
    Piece Add(const std::vector<Bitmap>& bitmaps);

private:
    std::vector<Sheet*> sheets_;
    Sheet plan_{0};  // finds the places
    uint32_t cells_ = 0;
};

}  // namespace pack
