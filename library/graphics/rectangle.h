// Rectangles by their four edges. Nothing keeps right ≥ left or bottom ≥ top.
#pragma once

#include <cstdint>

namespace library {

// Stores edges instead of a position and size, so width and height are differences: edges 10 and
// 25 give 15, swapped ones −15. Equality compares edges, so two empty rectangles at different
// places differ.
struct Rectangle {
    int32_t left = 0, top = 0, right = 0, bottom = 0;

    constexpr int32_t Width() const { return right - left; }
    constexpr int32_t Height() const { return bottom - top; }
    constexpr bool operator==(const Rectangle&) const = default;
};

struct RectangleF {
    float left = 0, top = 0, right = 0, bottom = 0;

    constexpr RectangleF() = default;
    constexpr RectangleF(float l, float t, float r, float b) : left(l), top(t), right(r), bottom(b) {}
    // Explicit because it can round: float holds whole numbers exactly only up to 2^24, so
    // 16777217 becomes 16777216.
    explicit constexpr RectangleF(const Rectangle& rc)
        : RectangleF(static_cast<float>(rc.left), static_cast<float>(rc.top), static_cast<float>(rc.right),
                     static_cast<float>(rc.bottom)) {}

    constexpr float Width() const { return right - left; }
    constexpr float Height() const { return bottom - top; }
    constexpr bool operator==(const RectangleF&) const = default;
};

}  // namespace library
