// Curves over a number of frames.
#pragma once

#include <array>
#include <cstdint>

namespace library {

class Graph {
public:
    Graph() = delete;

    // The value on the way from v0, which it is before frame 0, to v1, which it is from frame `length` on.
    // `edging` bends the straight ramp: its speed is (100 + edging) % at the start and (100 − edging) % at the
    // end, so 80 starts fast and arrives gently. The value never leaves the range.
    static int32_t Easing(int32_t v0, int32_t v1, int32_t length, int32_t frame, int32_t edging);
    static int64_t Easing(int64_t v0, int64_t v1, int64_t length, int64_t frame, int32_t edging);
    static float Easing(float v0, float v1, float length, float frame, float edging);

    // A ramp in steps that grow shorter, each by the same amount. It stops one last short step before v2.
    static int32_t Lerp(int32_t v1, int32_t v2, int32_t length, int32_t frame);

    // The point of a curve from 1 to 3 that 2 pulls towards itself; t counts from 0 to 4096.
    static std::array<int32_t, 2> Bezier(int32_t x1, int32_t y1, int32_t x2, int32_t y2, int32_t x3, int32_t y3,
                                         int32_t t);
    static std::array<float, 2> BezierF(float x1, float y1, float x2, float y2, float x3, float y3, int32_t t);
};

}  // namespace library
