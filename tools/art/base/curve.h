// A smooth curve through given points: the place t (0 to 1) of the way from b to c, where a and d are
// the points before and after them. Taken for each coordinate by itself.
#pragma once

namespace art {

template <class Number>
constexpr Number Curve(Number a, Number b, Number c, Number d, Number t) {
    return (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t) / 2;
}

}  // namespace art
