// Fractions in parts and as texts.
#pragma once

#include <cmath>
#include <cstdint>
#include <string>

namespace library {

class Extensions {
public:
    Extensions() = delete;

    static float GetDecimals(float v) { return v - std::trunc(v); }
    static double GetDecimals(double v) { return v - std::trunc(v); }

    // "  3.14": the whole part fills so many figures, and digits that have no place are cut off.
    static std::string ToString(double v, int32_t figures, int32_t decimals);
};

}  // namespace library
