// Sorting, searching and reshaping lists. A list is a vector, array, span, Vector or FastVector.
//
// A comparison gives a negative number when its first argument comes first, 0 for equals and a positive one
// otherwise. Without one, numbers are compared by size and texts as a reader expects. `index` and `length`
// pick a part of the list; a length of −1 reaches to its end.
#pragma once

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <functional>
#include <iterator>
#include <optional>
#include <span>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "library/types/errors.h"
#include "library/types/jrandom.h"
#include "library/types/jtool.h"
#include "library/types/geometry/rect.h"
#include "library/types/text/text_order.h"

namespace library {

class ArrayUtil {
public:
    ArrayUtil() = delete;

    template <class T>
    using CompareMethod = std::function<int64_t(const T& x, const T& y)>;
    using ChangeMethod = std::function<void(int32_t x, int32_t y)>;  // exchanges what is at these places
    using CheckTrimMethod = std::function<bool(int32_t xi, int32_t yi)>;

    // The order of elements that have one by themselves; none comes first.
    struct DefaultCompare {
        template <class T>
        int64_t operator()(const T& x, const T& y) const {
            if constexpr (std::convertible_to<const T&, std::string_view>) {
                return CompareTexts(x, y);
            } else if constexpr (requires { x.has_value(); }) {
                return x && y ? (*this)(*x, *y) : x.has_value() - y.has_value();
            } else {
                static_assert(
                    !requires { *x; }, "比較メソッドを指定してください。");  // not by their addresses
                return (y < x) - (x < y);
            }
        }
    };

    // Puts a list into order; equal elements keep theirs. It compares every element with every other: for the
    // short lists of the game. With `change` the sort moves nothing itself, so that other lists can keep step.
    template <class List, class Compare = DefaultCompare>
    requires(!std::integral<Compare>) static void Sort(List&& list, Compare compare = {},
                                                       const ChangeMethod& change = {}) {
        Sort(list, 0, -1, compare, change);
    }
    template <class List, class Compare = DefaultCompare>
    static void Sort(List&& list, int32_t index, int32_t length, Compare compare = {},
                     const ChangeMethod& change = {}) {
        const auto items = Items(list);
        const int32_t last = CheckRange(items.size(), index, length) - 1;
        for (int32_t i = index; i < last; ++i) {
            for (int32_t b = last; b > i; --b) {
                if (compare(std::as_const(items[b - 1]), std::as_const(items[b])) > 0)
                    Exchange(items, b - 1, b, change);
            }
        }
    }

    // The same for long lists. Equal elements may change places, always in the same way.
    template <class List, class Compare = DefaultCompare>
    requires(!std::integral<Compare>) static void QuickSort(List&& list, Compare compare = {},
                                                            const ChangeMethod& change = {}) {
        QuickSort(list, 0, -1, compare, change);
    }
    template <class List, class Compare = DefaultCompare>
    static void QuickSort(List&& list, int32_t index, int32_t length, Compare compare = {},
                          const ChangeMethod& change = {});

    // The first element that the comparison finds equal to the key, or for which the test (x, key) is true. −1 for
    // none.
    template <class List, class Key, class Compare = DefaultCompare>
    requires(!std::integral<Compare>) static int32_t Search(const List& list, const Key& key, Compare compare = {}) {
        return Search(list, key, 0, -1, compare);
    }
    template <class List, class Key, class Compare = DefaultCompare>
    static int32_t Search(const List& list, const Key& key, int32_t index, int32_t length, Compare compare = {}) {
        const auto items = Items(list);
        const int32_t end = CheckRange(items.size(), index, length);
        for (int32_t i = index; i < end; ++i) {
            if constexpr (std::same_as<decltype(compare(items[i], key)), bool>) {
                if (compare(items[i], key)) return i;
            } else {
                if (compare(items[i], key) == 0) return i;
            }
        }
        return -1;
    }

    template <class List>
    static void Shuffle(List&& list) {
        const auto items = Items(list);
        JRandom::SubtractiveRandom random;
        for (std::size_t i = 0; i < items.size(); ++i) std::swap(items[i], items[random.Next() % items.size()]);
    }

    // These answer a new array and leave the old one as it is.
    template <class Array>
    static Array Copy(const Array& array) {
        return array;
    }
    template <class T>
    static std::vector<T> Expand(std::vector<T> array, int32_t newLength) {
        if (newLength < 0) ThrowOutOfRange(newLength, array.size());
        array.resize(static_cast<std::size_t>(newLength));
        return array;
    }
    template <class T>
    static std::vector<T> Insert(std::vector<T> array, int32_t index, std::type_identity_t<T> item) {
        if (index < 0 || static_cast<std::size_t>(index) > array.size()) ThrowOutOfRange(index, array.size());
        array.insert(array.begin() + index, std::move(item));
        return array;
    }
    template <class T>
    static std::vector<T> Add(std::vector<T> array, std::type_identity_t<T> item) {
        array.push_back(std::move(item));
        return array;
    }
    template <class T>
    static std::vector<T> Remove(std::vector<T> array, int32_t index) {
        At(array, index);
        array.erase(array.begin() + index);
        return array;
    }

    template <class Array>
    static bool Equals(const Array& a, const Array& b) {
        return a == b;
    }
    template <class List, class Value>
    static void Init(List&& list, const Value& value) {
        if constexpr (requires { list.List(); }) {
            Init(list.List(), value);
        } else {
            std::fill(std::begin(list), std::end(list), value);  // also for bits, of which there are no spans
        }
    }
    template <class Grid>
    static Grid MakeArray(std::span<const int32_t> counts) {
        return JTool::MakeArray<Grid>(counts);
    }
    template <class List>
    static void Change(List&& list, int32_t index1, int32_t index2) {
        const auto items = Items(list);
        std::swap(At(items, index1), At(items, index2));
    }

    // Of nothing: the smallest number as the highest and the other way round; no place.
    static int32_t GetHigh(std::span<const int32_t> values);
    static int32_t GetLow(std::span<const int32_t> values);
    static int32_t GetHighIndex(std::span<const int32_t> values);  // the first one
    static int32_t GetLowIndex(std::span<const int32_t> values);
    static std::vector<int32_t> GetHighIndices(std::span<const int32_t> values);
    static std::vector<int32_t> GetLowIndices(std::span<const int32_t> values);

    // What is left of a grid without the rows and columns at its sides that `check` finds empty. All empty:
    // (−1, −1, 1, 1).
    static Rect GetTrimArea(int32_t width, int32_t height, const CheckTrimMethod& check);

private:
    template <class List>
    static auto Items(List& list) {
        if constexpr (requires { list.List(); }) {
            return std::span(list.List());
        } else {
            return std::span(std::begin(list), std::end(list));
        }
    }

    // Where the range ends.
    static int32_t CheckRange(std::size_t size, int32_t index, int32_t length) {
        const auto count = static_cast<int32_t>(size);
        if (length == -1) length = count - index;
        if (length < 1) return index;
        if (index < 0 || index > count - length) ThrowOutOfRange(int64_t{index} + length, size);
        return index + length;
    }

    template <class Span>
    static void Exchange(const Span& items, int32_t a, int32_t b, const ChangeMethod& change) {
        if (change) {
            change(a, b);
        } else {
            std::swap(items[a], items[b]);
        }
    }
};

template <class List, class Compare>
void ArrayUtil::QuickSort(List&& list, int32_t index, int32_t length, Compare compare, const ChangeMethod& change) {
    const auto items = Items(list);
    const int32_t end = CheckRange(items.size(), index, length);
    std::vector<std::pair<int32_t, int32_t>> ranges;  // still to be sorted, the next one last
    ranges.reserve(32);
    ranges.emplace_back(index, end - 1);
    while (!ranges.empty()) {
        const auto [left, right] = ranges.back();
        ranges.pop_back();
        int32_t other = left + 1;
        int64_t order = 0;
        while (other <= right && (order = compare(std::as_const(items[left]), std::as_const(items[other]))) == 0)
            ++other;
        if (other > right) continue;  // all equal

        const auto pivot = items[order < 0 ? other : left];  // the larger one: both parts get some
        int32_t l = left, r = right;
        while (l <= r) {
            while (l <= right && compare(std::as_const(items[l]), pivot) < 0) ++l;
            while (r >= left && compare(std::as_const(items[r]), pivot) >= 0) --r;
            if (l <= r) Exchange(items, l++, r--, change);
        }
        if (l == left || l > right) continue;  // a comparison that contradicts itself would never end
        ranges.emplace_back(l, right);
        ranges.emplace_back(left, l - 1);
    }
}

}  // namespace library
