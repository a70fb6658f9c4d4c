// Arithmetic whose odd cases have one answer. Overflow wraps everywhere (a compiler setting).
#pragma once

#include <concepts>
#include <cstdint>
#include <limits>
#include <type_traits>
#include <utility>

namespace library {

// A division by 0 gives 0; the smallest number by −1 wraps to itself.
template <std::integral T>
constexpr T Div(T dividend, std::type_identity_t<T> divisor) {
    if (divisor == 0) return 0;
    if constexpr (std::signed_integral<T>) {
        if (divisor == T(-1)) return static_cast<T>(-dividend);
    }
    return static_cast<T>(dividend / divisor);
}

template <std::floating_point T>
constexpr T Div(T dividend, std::type_identity_t<T> divisor) {
    return dividend / divisor;
}

// The remainder by 0 is the dividend.
template <std::integral T>
constexpr T Mod(T dividend, std::type_identity_t<T> divisor) {
    if (divisor == 0) return dividend;
    if constexpr (std::signed_integral<T>) {
        if (divisor == T(-1)) return 0;
    }
    return static_cast<T>(dividend % divisor);
}

// Cuts the fraction off. What is no number or out of range becomes the smallest one.
template <std::signed_integral To, std::floating_point From>
constexpr To Truncate(From value) {
    constexpr From limit = -static_cast<From>(std::numeric_limits<To>::min());  // one more than the largest
    constexpr To smallest = std::numeric_limits<To>::min();
    if (!(value > -limit - 1 && value < limit)) return smallest;
    return static_cast<To>(value);
}

// The plain type in which these count together. A masked or small number counts as what it converts to.
template <class... Numbers>
using CommonNumber = std::common_type_t<decltype(+std::declval<const Numbers&>())...>;

constexpr int32_t ToInt(double value) { return Truncate<int32_t>(value); }
constexpr int32_t ToInt(std::same_as<float> auto value) { return Truncate<int32_t>(value); }
constexpr int64_t ToLong(double value) { return Truncate<int64_t>(value); }

}  // namespace library
