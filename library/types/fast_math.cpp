#include "library/types/fast_math.h"

#include <cmath>
#include <limits>
#include <numbers>

#include "library/types/errors.h"
#include "library/types/numbers.h"

namespace library {

namespace {

double ToRadians(double degrees) { return degrees * std::numbers::pi / 180.0; }
double ToDegrees(double radians) { return radians * 180.0 / std::numbers::pi; }

}  // namespace

float FastMath::Sin(float a) { return static_cast<float>(std::sin(ToRadians(a))); }

float FastMath::Cos(float a) { return static_cast<float>(std::cos(ToRadians(a))); }

float FastMath::Tan(float a) { return std::isfinite(a) ? static_cast<float>(std::tan(ToRadians(a))) : 0; }

float FastMath::Asin(float a) {
    if (std::isnan(a)) throw ArgumentError("asin of no number");
    if (a < -1 || a > 1) throw ArithmeticError("asin OutOfRange:" + std::to_string(a) + " / [-1, 1]");
    return static_cast<float>(ToDegrees(std::asin(double{a})));
}

float FastMath::Acos(float a) { return static_cast<float>(ToDegrees(std::acos(double{a}))); }

float FastMath::Atan(float a) { return static_cast<float>(ToDegrees(std::atan(double{a}))); }

float FastMath::Atan2(float a, float b) {
    const auto angle = static_cast<float>(ToDegrees(std::atan2(double{b}, double{a})));
    return b < 0 ? angle + 180 : angle;
}

float FastMath::Sqrt(float x) { return std::sqrt(x); }

int32_t FastMath::FloatToInnerInt(float v) {
    const float scaled = v * 4096;
    if (std::abs(scaled) > 2147483648.0f) throw ArgumentError("no room for " + std::to_string(v));
    return std::isnan(v) ? 0 : ToInt(scaled);
}

}  // namespace library
