// What may be seen of a balloon between clips and masks.
#pragma once

#include "library/graphics/rectangle.h"

namespace library {

struct BalloonRegion {
    explicit BalloonRegion(const RectangleF& balloon);

    void ClipTo(const RectangleF& clip);
    void Avoid(const RectangleF& mask);  // a mask over one end cuts that off, over more it hides the balloon

    RectangleF box;   // what is left of the balloon
    RectangleF view;  // where it, and what stands out of it, may be drawn
    bool is_hidden = false;
};

}  // namespace library
