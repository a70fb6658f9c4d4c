// Plain arithmetic. Where numbers compare with nothing, as NaN does, the order of the arguments decides.
#pragma once

#include <cmath>

#include "library/types/numbers.h"

namespace library {

// Arguments of different types are first converted to one CommonNumber, and both the comparison
// and the result are in that type.
class JMath {
public:
    JMath() = delete;

    static constexpr double E = 2.718281828459045;
    static constexpr double PI = 3.141592653589793;

    template <class T>
    static constexpr CommonNumber<T> Abs(const T& number) {
        const CommonNumber<T> a = number;
        // Minus zero passes the test and comes back as minus zero. NaN fails it and is negated,
        // which is still NaN.
        return a >= 0 ? a : -a;  // the smallest integer stays as it is
    }
    template <class A, class B>
    static constexpr CommonNumber<A, B> Max(const A& first, const B& second) {
        const CommonNumber<A, B> a = first, b = second;
        // A NaN on either side makes the comparison false, so the second argument comes back:
        // Max(NaN, 1.0) is 1.0, but Max(1.0, NaN) is NaN.
        return a >= b ? a : b;
    }
    template <class A, class B>
    static constexpr CommonNumber<A, B> Min(const A& first, const B& second) {
        const CommonNumber<A, B> a = first, b = second;
        return a <= b ? a : b;
    }
    // The lower limit wins when the limits cross.
    template <class V, class A, class B>
    static constexpr CommonNumber<V, A, B> Clamp(const V& value, const A& min, const B& max) {
        const CommonNumber<V, A, B> a = value, low = min, high = max;
        const CommonNumber<V, A, B> cut = a > high ? high : a;
        // The lower limit is applied last, to the value already cut: Clamp(5, 8, 3) first becomes
        // 3 and then 8. A NaN value fails both comparisons and passes through.
        return cut < low ? low : cut;
    }

    static double Ceil(double a) { return std::ceil(a); }
    static double Floor(double a) { return std::floor(a); }
    static double Sqrt(double a) { return std::sqrt(a); }
    static double Cos(double radians) { return std::cos(radians); }
    static double Sin(double radians) { return std::sin(radians); }
    static double Tan(double radians) { return std::tan(radians); }
    static constexpr double ToDegrees(double radians) { return radians * 180.0 / PI; }
    static constexpr double ToRadians(double degrees) { return degrees * PI / 180.0; }
};

}  // namespace library
