/*
 * Computes values along eased ramps, slowing ramps and curves with one control point, without
 * keeping any state. The Easing overloads share one template that reckons in float and converts
 * back to the caller's type at the end. Lerp and the integer Bezier stay in integers and widen to
 * 64 bits for their large products.
 */
#include "library/types/graph.h"

#include <algorithm>
#include <concepts>

#include "library/types/fast_math.h"
#include "library/types/numbers.h"

namespace library {

namespace {

// Every step is in single precision and in this order; another order gives other values.
template <class T>
T Ease(T v0, T v1, T length, T frame, float edging) {
    if (frame < 0) return v0;
    // Also catches a length of 0 or less, so the division below never sees one.
    if (frame >= length) return v1;
    float progress = static_cast<float>(frame) / static_cast<float>(length);
    if (edging != 0) {
        constexpr float pi = 3.1415927f;
        // The divisor is 100 pi, which makes the slope of this term edging / 100 at the start.
        // Edging 80 lifts a progress of 0.5 to about 0.75.
        progress += edging / 314.15927f * FastMath::Sin(progress * pi * 180 / pi);
    }
    const float value = progress * static_cast<float>(v1 - v0) + static_cast<float>(v0);
    T result;
    if constexpr (std::integral<T>) result = Truncate<T>(value);
    else result = value;
    // An edging beyond 100 either way would leave the range; a falling ramp needs the bounds
    // swapped.
    return v0 < v1 ? std::min(std::max(result, v0), v1) : std::max(std::min(result, v0), v1);
}

}  // namespace

int32_t Graph::Easing(int32_t v0, int32_t v1, int32_t length, int32_t frame, int32_t edging) {
    return Ease(v0, v1, length, frame, static_cast<float>(edging));
}

int64_t Graph::Easing(int64_t v0, int64_t v1, int64_t length, int64_t frame, int32_t edging) {
    return Ease(v0, v1, length, frame, static_cast<float>(edging));
}

float Graph::Easing(float v0, float v1, float length, float frame, float edging) {
    return Ease(v0, v1, length, frame, edging);
}

int32_t Graph::Lerp(int32_t v1, int32_t v2, int32_t length, int32_t frame) {
    const int64_t f = std::min(frame, length - 1);
    // Also covers a length of 1 or less.
    if (f <= 0) return v1;
    constexpr int64_t scale = 100'000'000;
    const int64_t unit = Div((int64_t{v2} - v1) * scale, length * (length + 1) / 2);
    // The steps weigh length, length - 1 and so on. From 0 to 100 in length 4 the values are 40,
    // 70 and 90, and 90 remains.
    const int64_t weights = (length - 1) * (f - 1) + length - (f - 1) * (f - 2) / 2;
    return static_cast<int32_t>((v1 * scale + unit * weights) / scale);
}

std::array<int32_t, 2> Graph::Bezier(int32_t x1, int32_t y1, int32_t x2, int32_t y2, int32_t x3, int32_t y3,
                                     int32_t t) {
    const int64_t d = 4096 - t;
    const int64_t u = t;
    const auto at = [&](int64_t a, int64_t b, int64_t c) {
        // The weights add up to 4096 * 4096, so a coordinate of 128 would already overflow 32
        // bits.
        return static_cast<int32_t>((d * d * a + 2 * d * u * b + u * u * c) / (4096 * 4096));
    };
    return {at(x1, x2, x3), at(y1, y2, y3)};
}

std::array<float, 2> Graph::BezierF(float x1, float y1, float x2, float y2, float x3, float y3, int32_t t) {
    const auto u = static_cast<float>(t);
    const auto d = static_cast<float>(4096 - t);
    const auto at = [&](float a, float b, float c) {
        return (c * u * u + ((b + b) * u * d + a * d * d)) / (4096 * 4096);
    };
    return {at(x1, x2, x3), at(y1, y2, y3)};
}

}  // namespace library
