// Two fingers on a surface, and how far they move apart.
#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "library/app/touch/touch_event.h"

namespace library {

class MotionEvent;

class Pinch {
public:
    // `offset` is added to the y of fingers.
    void Follow(const MotionEvent& event, int32_t offset);

    // Both fingers are down and their distance has changed since the last Take.
    bool HasMoved() const { return distance_ != 0; }
    // The change of their distance in units of `scale` pixels. What is left of a unit counts next time.
    int32_t Take(double scale);

    // Since the last frame.
    bool HasStarted() const { return has_started_; }
    void EndFrame() { has_started_ = false; }

    // In pixels of the screen.
    const TouchEvent::PinchPoints& Begin() const { return begin_; }
    TouchEvent::PinchPoints Now() const;

private:
    std::optional<int32_t> Distance() const;

    using Place = std::array<int32_t, 2>;
    std::array<std::optional<Place>, 2> fingers_;  // by their ids
    TouchEvent::PinchPoints begin_{};
    int32_t distance_ = 0;  // its change since the last Take
    double rest_ = 0;       // of it, less than a unit
    bool has_started_ = false;
};

}  // namespace library
