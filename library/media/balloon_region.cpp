/*
 * Works out which part of a balloon stays visible. Each clip or mask narrows what the calls before
 * it have left, so box and view only shrink, and is_hidden is not reset once it is set.
 */
#include "library/media/balloon_region.h"

#include <algorithm>

#include "library/types/geometry/velmo_math.h"

namespace library {

namespace {

// Leaves room for what is drawn beyond the box, until a clip or mask takes it away.
constexpr float AROUND = 200;

bool IsWithin(float value, float from, float to) { return from <= value && value <= to; }

RectangleF Intersect(const RectangleF& a, const RectangleF& b) {
    return {std::max(a.left, b.left), std::max(a.top, b.top), std::min(a.right, b.right), std::min(a.bottom, b.bottom)};
}

}  // namespace

BalloonRegion::BalloonRegion(const RectangleF& balloon)
    : box(balloon),
      view(balloon.left - AROUND, balloon.top - AROUND, balloon.right + AROUND, balloon.bottom + AROUND) {}

void BalloonRegion::ClipTo(const RectangleF& clip) {
    view = Intersect(view, clip);
    view.left = std::min(view.left, view.right);  // nothing is left
    view.top = std::min(view.top, view.bottom);
    box = Intersect(box, view);
}

void BalloonRegion::Avoid(const RectangleF& mask) {
    if (VelmoMath::CheckHitRect(box.left, box.top, box.Width(), box.Height(), mask.left, mask.top, mask.Width(),
                                mask.Height())) {
        const bool left = IsWithin(box.left, mask.left, mask.right), right = IsWithin(box.right, mask.left, mask.right);
        const bool top = IsWithin(box.top, mask.top, mask.bottom), bottom = IsWithin(box.bottom, mask.top, mask.bottom);
        // Three edges inside the mask mean that it covers one whole end. With a box from 0 to 100
        // and a mask from 80 to 120 that is taller, only the left edge is free, so the box now
        // ends at 80.
        if (left + right + top + bottom != 3) is_hidden = true;
        else if (!bottom) box.top = view.top = mask.bottom;
        else if (!top) box.bottom = view.bottom = mask.top;
        else if (!left) box.right = view.right = mask.left;
        else box.left = view.left = mask.right;
        return;
    }
    const bool above = mask.bottom < box.top, below = box.bottom < mask.top;
    const bool before = mask.right < box.left, behind = box.right < mask.left;
    // A mask at a diagonal counts twice and changes nothing.
    if (above + below + before + behind != 1) return;
    if (above) view.top = std::max(view.top, mask.bottom);
    if (below) view.bottom = std::min(view.bottom, mask.top);
    if (before) view.left = std::max(view.left, mask.right);
    if (behind) view.right = std::min(view.right, mask.left);
}

}  // namespace library
