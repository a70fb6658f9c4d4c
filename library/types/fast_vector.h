// A growable array for code that runs for every frame or character. It grows by a fixed step, and
// places between its size and its capacity can be reached.
#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "library/types/errors.h"

namespace library {

// The vector's size is the capacity, so the places behind elementCount hold live objects too, and
// T needs a default constructor. Element access is checked against the capacity, inserting and
// removing by index against elementCount. Whatever resizes the vector can invalidate references
// and iterators into it.
template <class T>
class FastVector {
public:
    FastVector() = default;
    explicit FastVector(int32_t initialCapacity, int32_t increment = 2)
        : capacityIncrement(std::max(increment, 1)),
          elementData(static_cast<std::size_t>(std::max(initialCapacity, 0))) {}

    int32_t capacityIncrement = 2;
    int32_t elementCount = 0;
    std::vector<T> elementData;  // as long as the capacity

    // Taken by value, so that an element of this same list can be added although Grow may move the
    // buffer.
    void AddElement(T element) {
        Grow();
        elementData[static_cast<std::size_t>(elementCount++)] = std::move(element);
    }
    void Add(T element) { AddElement(std::move(element)); }
    void InsertElementAt(T element, int32_t index) {
        // An index equal to elementCount is allowed and appends.
        if (index < 0 || index > elementCount) ThrowOutOfRange(index, static_cast<std::size_t>(elementCount));
        Grow();
        // Taken after Grow, whose resize may invalidate iterators.
        const auto first = elementData.begin();
        // Backward, so that no element is overwritten before it has moved: inserting x at 1 in a,
        // b, c moves c, then b, and gives a, x, b, c.
        std::move_backward(first + index, first + elementCount, first + elementCount + 1);
        elementData[static_cast<std::size_t>(index)] = std::move(element);
        ++elementCount;
    }

    T& ElementAt(int32_t index) { return At(elementData, index); }
    const T& ElementAt(int32_t index) const { return At(elementData, index); }
    // Leaves elementCount alone: a value set behind the end is not seen by Size or by iteration.
    void SetElementAt(T element, int32_t index) { At(elementData, index) = std::move(element); }
    T& FirstElement() { return At(elementData, 0); }
    const T& FirstElement() const { return At(elementData, 0); }
    // On an empty list the index is -1 and this throws, whereas FirstElement throws only when
    // there is no capacity either.
    T& LastElement() { return At(elementData, elementCount - 1); }
    const T& LastElement() const { return At(elementData, elementCount - 1); }

    bool Contains(const T& element) const { return IndexOf(element) >= 0; }
    int32_t IndexOf(const T& element, int32_t from = 0) const {
        return Search(from, elementCount, 1, [&](const T& other) { return other == element; });
    }
    int32_t LastIndexOf(const T& element) const { return LastIndexOf(element, elementCount - 1); }
    int32_t LastIndexOf(const T& element, int32_t from) const {
        return Search(from, -1, -1, [&](const T& other) { return other == element; });
    }

    // The same object only. Values are in one place each, so that for them it is the address.
    bool ContainsFast(const T& element) const { return IndexOfFast(element) >= 0; }
    int32_t IndexOfFast(const T& element, int32_t from = 0) const {
        return Search(from, elementCount, 1, [&](const T& other) { return IsSame(other, element); });
    }
    int32_t LastIndexOfFast(const T& element) const { return LastIndexOfFast(element, elementCount - 1); }
    int32_t LastIndexOfFast(const T& element, int32_t from) const {
        return Search(from, -1, -1, [&](const T& other) { return IsSame(other, element); });
    }

    bool RemoveElement(const T& element) { return RemoveFound(IndexOf(element)); }
    bool Remove(const T& element) { return RemoveFound(IndexOf(element)); }
    bool RemoveElementFast(const T& element) { return RemoveFound(IndexOfFast(element)); }
    void RemoveElementAt(int32_t index) {
        if (index < 0 || index >= elementCount) ThrowOutOfRange(index, static_cast<std::size_t>(elementCount));
        const auto place = elementData.begin() + index;
        [[maybe_unused]] const T removed = std::move(*place);  // may end here, when the list is whole again
        std::move(place + 1, elementData.begin() + elementCount, place);
        // Replaces the moved-from last place, so that nothing of the old element lingers behind
        // the end.
        elementData[static_cast<std::size_t>(--elementCount)] = T{};
    }
    // Absent for lists of int32_t, where Remove(5) could mean the index or the element and the
    // call would be ambiguous.
    void Remove(int32_t index) requires(!std::is_same_v<T, int32_t>) { RemoveElementAt(index); }
    void RemoveAllElements() {
        elementCount = 0;
        // The swap gives up the buffer, which clear() would keep. The capacity is 0 afterwards.
        std::vector<T>().swap(elementData);
    }
    void RemoveAll() { RemoveAllElements(); }
    void Clear() { RemoveAllElements(); }
    void RemoveAllElementsKeep() { elementCount = 0; }  // keeps the buffer, and what is in it

    void SetSize(int32_t newSize) {
        if (newSize < 0) ThrowOutOfRange(newSize, static_cast<std::size_t>(elementCount));
        // With 2 elements and a capacity of 6, SetSize(8) trims to 2 and then adds six fresh
        // places. SetSize(4) only moves the count and uncovers what lies in places 2 and 3.
        if (newSize > Capacity()) TrimToSize();  // so that the new places are empty
        // Shrinking cuts the capacity as well, which destroys the elements behind the new end.
        if (newSize > Capacity() || newSize < elementCount) elementData.resize(static_cast<std::size_t>(newSize));
        elementCount = newSize;
    }
    void TrimToSize() {
        elementData.resize(static_cast<std::size_t>(elementCount));
        elementData.shrink_to_fit();
    }
    void EnsureCapacity(int32_t /*minCapacity*/) {}

    int32_t Size() const { return elementCount; }
    int32_t Capacity() const { return static_cast<int32_t>(elementData.size()); }
    bool IsEmpty() const { return elementCount == 0; }
    void CopyInto(std::vector<T>& array) const {
        // The target is not enlarged; it must already have room. Its places after the copied ones
        // keep their values.
        if (array.size() < static_cast<std::size_t>(elementCount)) ThrowOutOfRange(elementCount, array.size());
        std::copy(begin(), end(), array.begin());
    }
    std::string ToString() const { return "FastVector:size=" + std::to_string(Capacity()); }

    T* begin() { return elementData.data(); }
    T* end() { return elementData.data() + elementCount; }
    const T* begin() const { return elementData.data(); }
    const T* end() const { return elementData.data() + elementCount; }

private:
    void Grow() {
        if (elementCount < Capacity()) return;
        // A capacity of 4 with a step of 2 becomes 6; the new places are value-initialised.
        elementData.resize(elementData.size() + static_cast<std::size_t>(capacityIncrement));
    }

    template <class Test>
    int32_t Search(int32_t from, int32_t end, int32_t step, Test test) const {
        // Forward, `end` is the count; backward it is -1, so that place 0 is still tested. An
        // empty list gives -1 without a test.
        for (int32_t i = from; step > 0 ? i < end : i > end; i += step) {
            // At throws for a start below 0 going forward, or at the capacity or beyond going
            // backward.
            if (test(At(elementData, i))) return i;
        }
        return -1;
    }

    static bool IsSame(const T& a, const T& b) {
        // Numbers, raw pointers and types with a get(), such as smart pointers, are compared with
        // ==. For the rest an equal copy is not the same: the argument must refer to the element
        // in the list.
        if constexpr (std::is_scalar_v<T> || requires { a.get(); }) {
            return a == b;
        } else {
            return std::addressof(a) == std::addressof(b);
        }
    }

    // Takes the result of a search: -1 removes nothing and gives false.
    bool RemoveFound(int32_t index) {
        if (index >= 0) RemoveElementAt(index);
        return index >= 0;
    }
};

}  // namespace library
