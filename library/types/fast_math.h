// Arithmetic on floats, angles in degrees.
#pragma once

#include <cstdint>

namespace library {

class FastMath {
public:
    FastMath() = delete;

    static float Sin(float a);
    static float Cos(float a);
    static float Tan(float a);   // 0 when the angle is infinite or no number
    static float Asin(float a);  // throws outside −1 to 1
    static float Acos(float a);
    static float Atan(float a);
    // The direction of the vector (b, a) folded into 0 to 180: opposite vectors give the same angle.
    static float Atan2(float a, float b);
    static float Sqrt(float x);

    static constexpr float Abs(float a) { return a < 0 ? -a : a; }
    static constexpr float Add(float x, float y) { return x + y; }
    static constexpr float Sub(float x, float y) { return x - y; }
    static constexpr float Mul(float x, float y) { return x * y; }
    static constexpr float Div(float x, float y) { return x / y; }

    // Whole numbers that count in 4096ths.
    static int32_t FloatToInnerInt(float v);
    static constexpr float InnerIntToFloat(int32_t v) { return static_cast<float>(v) / 4096; }
};

}  // namespace library
