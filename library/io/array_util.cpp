/*
 * Finds extreme values, their places and the filled part of a grid by plain scans. The index
 * functions go through the list twice, first for the value and then for where it stands. An empty
 * list needs no case of its own: nothing matches in the second pass, which leaves −1 or an empty
 * vector.
 */
#include "library/io/array_util.h"

#include <limits>

namespace library {

namespace {

std::vector<int32_t> IndicesOf(std::span<const int32_t> values, int32_t value) {
    std::vector<int32_t> indices;
    for (std::size_t i = 0; i < values.size(); ++i) {
        if (values[i] == value) indices.push_back(static_cast<int32_t>(i));
    }
    return indices;
}

int32_t FirstIndexOf(std::span<const int32_t> values, int32_t value) {
    const auto found = std::find(values.begin(), values.end(), value);
    return found == values.end() ? -1 : static_cast<int32_t>(found - values.begin());
}

// The first row or column, forwards or backwards, in which a cell is not empty.
template <class IsEmpty>
int32_t FindLine(int32_t lines, int32_t cells, bool backwards, IsEmpty is_empty) {
    for (int32_t i = 0; i < lines; ++i) {
        // Backwards, 5 lines are visited from 4 down to 0; the number returned still counts from
        // the front.
        const int32_t line = backwards ? lines - 1 - i : i;
        for (int32_t cell = 0; cell < cells; ++cell) {
            if (!is_empty(line, cell)) return line;
        }
    }
    return -1;
}

}  // namespace

int32_t ArrayUtil::GetHigh(std::span<const int32_t> values) {
    // Starting from 0 would be wrong for lists of negative numbers only.
    int32_t high = std::numeric_limits<int32_t>::min();
    for (const int32_t value : values) high = std::max(high, value);
    return high;
}

int32_t ArrayUtil::GetLow(std::span<const int32_t> values) {
    int32_t low = std::numeric_limits<int32_t>::max();
    for (const int32_t value : values) low = std::min(low, value);
    return low;
}

int32_t ArrayUtil::GetHighIndex(std::span<const int32_t> values) { return FirstIndexOf(values, GetHigh(values)); }

int32_t ArrayUtil::GetLowIndex(std::span<const int32_t> values) { return FirstIndexOf(values, GetLow(values)); }

std::vector<int32_t> ArrayUtil::GetHighIndices(std::span<const int32_t> values) {
    return IndicesOf(values, GetHigh(values));
}

std::vector<int32_t> ArrayUtil::GetLowIndices(std::span<const int32_t> values) {
    return IndicesOf(values, GetLow(values));
}

Rect ArrayUtil::GetTrimArea(int32_t width, int32_t height, const CheckTrimMethod& check) {
    const auto column_cell = [&](int32_t x, int32_t y) { return check(x, y); };
    // FindLine passes the line first, which is y here, while `check` expects x first.
    const auto row_cell = [&](int32_t y, int32_t x) { return check(x, y); };
    const int32_t left = FindLine(width, height, false, column_cell);
    const int32_t right = FindLine(width, height, true, column_cell);
    const int32_t top = FindLine(height, width, false, row_cell);
    const int32_t bottom = FindLine(height, width, true, row_cell);
    // Both ends belong to the area, hence the 1: columns 2 to 5 are 4 wide.
    return {left, top, right - left + 1, bottom - top + 1};
}

}  // namespace library
