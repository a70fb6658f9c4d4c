/*
 * Converts between degrees and radians around the standard functions, and floats into 4096ths.
 */
#include "library/types/fast_math.h"

#include <cmath>

#include "library/types/errors.h"
#include "library/types/jmath.h"
#include "library/types/numbers.h"

namespace library {

float FastMath::Sin(float a) { return static_cast<float>(std::sin(JMath::ToRadians(a))); }

float FastMath::Cos(float a) { return static_cast<float>(std::cos(JMath::ToRadians(a))); }

float FastMath::Tan(float a) { return std::isfinite(a) ? static_cast<float>(std::tan(JMath::ToRadians(a))) : 0; }

float FastMath::Asin(float a) {
    // NaN would pass both comparisons below, so it is caught on its own.
    if (std::isnan(a)) throw ArgumentError("asin of no number");
    if (a < -1 || a > 1) throw ArithmeticError("asin OutOfRange:" + std::to_string(a) + " / [-1, 1]");
    return static_cast<float>(JMath::ToDegrees(std::asin(double{a})));
}

float FastMath::Acos(float a) { return static_cast<float>(JMath::ToDegrees(std::acos(double{a}))); }

float FastMath::Atan(float a) { return static_cast<float>(JMath::ToDegrees(std::atan(double{a}))); }

float FastMath::Atan2(float a, float b) {
    // b is the vertical part and a the horizontal one. For a = 0, b = -1 the angle is -90 and
    // comes back as 90, the same as for b = 1.
    const auto angle = static_cast<float>(JMath::ToDegrees(std::atan2(double{b}, double{a})));
    return b < 0 ? angle + 180 : angle;
}

float FastMath::Sqrt(float x) { return std::sqrt(x); }

int32_t FastMath::FloatToInnerInt(float v) {
    const float scaled = v * 4096;
    // NaN makes this comparison false and is turned into 0 below. An ordinary value such as 1.5
    // becomes 6144.
    if (std::abs(scaled) > 2147483648.0f) throw ArgumentError("no room for " + std::to_string(v));
    return std::isnan(v) ? 0 : ToInt(scaled);
}

}  // namespace library
