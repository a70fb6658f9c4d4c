#pragma once

#include <concepts>
#include <limits>

#include "library/types/geometry/point.h"

namespace library {

// Whether, where and when something was hit.
struct Hit {
    PointF CrossPoint;
    float DeltaTime = 0;   // along the movement that was tested; no number for a miss
    bool assign_ = false;  // by a test, even if it missed

    constexpr Hit() = default;
    constexpr Hit(std::same_as<bool> auto isHit) : Hit(NO_NUMBER, NO_NUMBER, NO_NUMBER, isHit ? 1 : NO_NUMBER) {}
    constexpr Hit(const PointF& cross, float deltaTime) : CrossPoint(cross), DeltaTime(deltaTime), assign_(true) {}
    constexpr Hit(float x, float y, float h, float deltaTime) : Hit(PointF(x, y, h), deltaTime) {}

    constexpr bool IsHit() const { return assign_ && DeltaTime == DeltaTime; }
    constexpr explicit operator bool() const { return IsHit(); }

private:
    static constexpr float NO_NUMBER = std::numeric_limits<float>::quiet_NaN();
};

}  // namespace library
