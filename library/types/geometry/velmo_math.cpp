// Whole numbers, sorting, lines of cells and the projection.
#include "library/types/geometry/velmo_math.h"

#include <algorithm>
#include <cmath>

#include "library/io/array_util.h"

namespace library {

// Squares x once for each binary digit of y and multiplies it in where the digit is 1. For 3 to
// the power 5 the result goes 1, 3, 3, 243 while x goes 3, 9, 81.
int32_t VelmoMath::Pow(int32_t x, int32_t y) {
    int32_t result = 1;
    for (; y > 0; y >>= 1, x *= x) {
        if (y & 1) result *= x;
    }
    return result;
}

int64_t VelmoMath::Sqrt(int64_t c) {
    if (c <= 0) return 0;
    // Unsigned, because the square of the rounded-up root can exceed the largest int64_t.
    const auto square = static_cast<uint64_t>(c);
    // The smallest number whose square is no less.
    auto root = static_cast<uint64_t>(std::sqrt(static_cast<double>(c)));
    while (root * root < square) ++root;
    while ((root - 1) * (root - 1) >= square) --root;
    // The even number of rounds matters for a square less 1, where the value swings: with c = 8 it
    // goes 3, 2, 3 and so on, ending at 3. For 10 it goes from 4 to 3 and rests there.
    for (int32_t i = 0; i < 10; ++i) root = (root + square / root) / 2;
    return static_cast<int64_t>(root);
}

float VelmoMath::Cbrt(float c) {
    double x = 1, change = 1;
    for (int32_t i = 0; i < 500 && std::abs(change) > 1e-11; ++i) {  // large roots never come to rest
        // Newton's step towards the root: for c = 8 the first one leads from 1 to 10 / 3, and
        // later ones close in on 2.
        const double next = (2 * x + c / (x * x)) / 3;
        change = next - x;
        x = next;
    }
    return static_cast<float>(x);
}

void VelmoMath::Sort(std::span<int32_t> list) { std::sort(list.begin(), list.end()); }

VelmoMath::Rows VelmoMath::QSort(Rows& data, int32_t target, bool upOrDown) {
    QuickSort(data, 0, static_cast<int32_t>(data.size()) - 1, target);
    // `data` itself ends up in ascending order either way; only the returned copy is reversed.
    return upOrDown ? data : Rows(data.rbegin(), data.rend());
}

void VelmoMath::QuickSort(Rows& data, int32_t first, int32_t last, int32_t target) {
    // ArrayUtil takes a start and a count, so `last` is included. The difference is formed in 64
    // bits, as that of two far-apart int32_t values would overflow.
    ArrayUtil::QuickSort(data, first, last - first + 1,
                         [target](const auto& x, const auto& y) { return int64_t{At(x, target)} - At(y, target); });
}

std::vector<Point> VelmoMath::GetLine(int32_t x1, int32_t y1, int32_t x2, int32_t y2, bool* isXInc) {
    const int32_t dx = std::abs(x2 - x1), dy = std::abs(y2 - y1);
    const Point along_x(x1 > x2 ? -1 : 1, 0), along_y(0, y1 > y2 ? -1 : 1);
    const bool is_flat = dx >= dy;
    if (isXInc) *isXInc = is_flat;
    const int32_t length = std::max(dx, dy), width = std::min(dx, dy);
    std::vector<Point> line;
    line.reserve(static_cast<std::size_t>(length) + 1);
    Point cell(x1, y1);
    // Decides when to step sideways as well. From (0, 0) to (4, 2) it starts at 0, and the cells
    // are (0, 0), (1, 1), (2, 1), (3, 2) and (4, 2).
    int32_t error = 2 * width - length;
    for (int32_t i = 0; i <= length; ++i) {
        line.push_back(cell);
        cell += is_flat ? along_x : along_y;
        if (error >= 0) {
            cell += is_flat ? along_y : along_x;
            error -= 2 * length;
        }
        error += 2 * width;
    }
    return line;
}

std::array<float, 3> VelmoMath::TransPoint(float x, float y, float z, Transform& viewMatrix, int32_t viewAngle) {
    const float scale = 120 / FastMath::Tan(static_cast<float>(viewAngle / 2));
    viewMatrix.Translate(x, y, z);
    Vector3D place;
    // `place` is the origin, which the translated view carries to where the old view shows (x, y,
    // z).
    viewMatrix.TransVector(place, place);
    return {place.x_ * scale / place.z_ + 120, place.y_ * scale / place.z_ + 120, place.z_};
}

}  // namespace library
