/*
 * Follows the pointers with ids 0 and 1 and adds up how their distance changes. Follow measures
 * the distance before and after each event, so a change counts only if both are down before and
 * after it. Take hands out the sum in whole units and carries the remainder over to the next call.
 */
#include "library/app/touch/pinch.h"

#include <cmath>

#include "library/app/input/motion_event.h"
#include "library/types/numbers.h"

namespace library {

void Pinch::Follow(const MotionEvent& event, int32_t offset) {
    const int32_t kind = event.GetAction() & 0xFF;
    if (kind == MotionEvent::ACTION_CANCEL || kind == MotionEvent::ACTION_OUTSIDE) {
        fingers_ = {};
        distance_ = 0;
        return;
    }
    const std::optional<int32_t> before = Distance();
    // A mouse tells all its pointers each time, fingers only those that did something.
    if (event.IsMousePointer()) fingers_ = {};
    const bool lifted = kind == MotionEvent::ACTION_UP || kind == MotionEvent::ACTION_POINTER_UP;
    for (const MotionEvent::Pointer& pointer : event.Pointers()) {
        if (pointer.id != 0 && pointer.id != 1) continue;
        std::optional<Place>& finger = fingers_[static_cast<std::size_t>(pointer.id)];
        finger.reset();
        if (!lifted) finger = {ToInt(pointer.x), ToInt(pointer.y) + (event.IsMousePointer() ? 0 : offset)};
    }

    const std::optional<int32_t> now = Distance();
    if (now && before) {
        distance_ += *now - *before;
        return;
    }
    // The pair has just formed or is not complete, so there is no change to count. Only a new pair
    // sets the starting points and drops the old rest.
    distance_ = 0;
    if (!now) return;
    begin_ = Now();
    rest_ = 0;
    has_started_ = true;
}

int32_t Pinch::Take(double scale) {
    const double way = distance_ + rest_;
    const int32_t units = ToInt(way / scale);
    // With a scale of 20, a change of 45 gives 2 units and leaves 5; a further 16 makes 21, which
    // gives 1 unit and leaves 1.
    rest_ = way - units * scale;
    distance_ = 0;
    return units;
}

TouchEvent::PinchPoints Pinch::Now() const { return {fingers_[0].value_or(Place{}), fingers_[1].value_or(Place{})}; }

std::optional<int32_t> Pinch::Distance() const {
    if (!fingers_[0] || !fingers_[1]) return std::nullopt;
    const double dx = (*fingers_[1])[0] - (*fingers_[0])[0], dy = (*fingers_[1])[1] - (*fingers_[0])[1];
    return ToInt(std::sqrt(dx * dx + dy * dy));
}

}  // namespace library
