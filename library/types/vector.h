// A growable list of texts, numbers, values or shared objects. A Vector is a handle: copies mean the
// same list, and are equal only then. Its owner guards it when threads share it.
//
// Elements come back by value, so that an object stays alive while it takes itself off the list.
#pragma once

#include <algorithm>
#include <cstdint>
#include <initializer_list>
#include <iterator>
#include <memory>
#include <span>
#include <utility>
#include <vector>

#include "library/types/errors.h"

namespace library {

// Keeps the elements and a change counter in one shared block, to which copies of the handle
// point. Insertions meet in Insert and single removals in RemoveElementAt; these raise the
// counter, as do Set, SetSize and RemoveAllElements. An Iterator notes the counter when it is made
// and compares it before each step of a walk. Methods that drop elements take them out of the list
// first and let them end last, because a destructor may come back to the same list.
template <class T>
class Vector {
public:
    Vector() : Vector(0) {}
    explicit Vector(int32_t initialCapacity, int32_t /*capacityIncrement*/ = 0) : list_(std::make_shared<Items>()) {
        EnsureCapacity(initialCapacity);
    }
    Vector(std::initializer_list<T> elements) : Vector() { list_->elements = elements; }

    void AddElement(T element) { Insert(Size(), std::move(element)); }
    void Add(T element) { Insert(Size(), std::move(element)); }
    void Add(int32_t index, T element) { Insert(index, std::move(element)); }
    void InsertElementAt(T element, int32_t index) { Insert(index, std::move(element)); }

    T ElementAt(int32_t index) const { return At(list_->elements, index); }
    T Get(int32_t index) const { return At(list_->elements, index); }
    // An empty list gives a default T, such as 0 or a null pointer, instead of throwing.
    T FirstElement() const { return IsEmpty() ? T{} : list_->elements.front(); }
    T LastElement() const { return IsEmpty() ? T{} : list_->elements.back(); }

    void Set(T element, int32_t index) {
        // The one replaced may end here, and look at the list as it does.
        [[maybe_unused]] const T replaced = std::exchange(At(list_->elements, index), std::move(element));
        // Replacing counts as a change too, so a Set inside a range-for over the same list ends
        // that walk with an error.
        ++list_->changes;
    }
    void SetElementAt(T element, int32_t index) { Set(std::move(element), index); }

    void RemoveElementAt(int32_t index) {
        // Held until the method returns: the element ends when the list is already shorter and the
        // change is counted.
        [[maybe_unused]] const T removed = std::move(At(list_->elements, index));
        list_->elements.erase(list_->elements.begin() + index);
        ++list_->changes;
    }
    // Left out for a list of int32_t, where Remove(5) has to mean the value 5 and not the place 5.
    void Remove(int32_t index) requires(!std::is_same_v<T, int32_t>) { RemoveElementAt(index); }
    // Takes off the first equal element only. After the removal it reads just the index, so
    // element may belong to something that ends with it.
    bool RemoveElement(const T& element) {
        const int32_t index = IndexOf(element);
        if (index >= 0) RemoveElementAt(index);
        return index >= 0;
    }
    bool Remove(const T& element) { return RemoveElement(element); }
    void RemoveAllElements() {
        std::vector<T> removed;  // they end when the list is empty already; it keeps its capacity
        removed.reserve(list_->elements.capacity());
        removed.swap(list_->elements);
        ++list_->changes;
    }
    void Clear() { RemoveAllElements(); }

    bool Contains(const T& element) const { return IndexOf(element) >= 0; }
    // A start equal to Size() is allowed and finds nothing; a greater or negative one throws.
    int32_t IndexOf(const T& element, int32_t from = 0) const {
        CheckPlace(from);
        for (int32_t i = from; i < Size(); ++i) {
            if (list_->elements[static_cast<std::size_t>(i)] == element) return i;
        }
        return -1;
    }
    int32_t LastIndexOf(const T& element) const { return LastIndexOf(element, Size() - 1); }
    int32_t LastIndexOf(const T& element, int32_t from) const {
        // Comes before the range check, since the short form passes Size() - 1, which is -1 for an
        // empty list.
        if (IsEmpty()) return -1;
        if (from < 0 || from >= Size()) ThrowOutOfRange(from, list_->elements.size());
        for (int32_t i = from; i >= 0; --i) {
            if (list_->elements[static_cast<std::size_t>(i)] == element) return i;
        }
        return -1;
    }

    int32_t Size() const { return static_cast<int32_t>(list_->elements.size()); }
    bool IsEmpty() const { return list_->elements.empty(); }
    // Shrinks from the end one element at a time, so that each one ends while the list is in
    // order. Growing fills up with default values.
    void SetSize(int32_t newSize) {
        if (newSize < 0) ThrowOutOfRange(newSize, list_->elements.size());
        while (Size() > newSize) RemoveElementAt(Size() - 1);
        list_->elements.resize(static_cast<std::size_t>(newSize));
        ++list_->changes;
    }
    int32_t Capacity() const { return static_cast<int32_t>(list_->elements.capacity()); }
    // Not counted as a change: an Iterator holds an index and no pointer, so moving the storage
    // does not disturb it.
    void EnsureCapacity(int32_t minCapacity) {
        if (minCapacity < 0) ThrowOutOfRange(minCapacity, list_->elements.size());
        list_->elements.reserve(static_cast<std::size_t>(minCapacity));
    }
    void TrimToSize() { list_->elements.shrink_to_fit(); }

    // Copies as many as fit. With 5 elements and room for 3 the last 2 are left out; with room for
    // 8 the last 3 places stay as they were.
    void CopyInto(std::span<T> array) const {
        std::copy_n(list_->elements.begin(), std::min(array.size(), list_->elements.size()), array.begin());
    }
    std::vector<T> ToArray() const { return list_->elements; }
    // What is changed through this reference does not raise the counter, so a running walk does
    // not notice it.
    std::vector<T>& List() { return list_->elements; }  // for sorting and the like
    const std::vector<T>& List() const { return list_->elements; }

    bool operator==(const Vector& other) const { return list_ == other.list_; }

private:
    struct Items {
        std::vector<T> elements;
        uint32_t changes = 0;
    };

    void CheckPlace(int32_t index) const {
        if (index < 0 || index > Size()) ThrowOutOfRange(index, list_->elements.size());
    }
    void Insert(int32_t index, T element) {
        CheckPlace(index);
        list_->elements.insert(list_->elements.begin() + index, std::move(element));
        ++list_->changes;
    }

    std::shared_ptr<Items> list_;

public:
    // For a range-for. The next step after a change of the list throws a StateError.
    class Iterator {
    public:
        // Shares the block, so a walk over a temporary Vector keeps its elements alive.
        explicit Iterator(std::shared_ptr<Items> list) : list_(std::move(list)), changes_(list_->changes) {}
        T operator*() const { return list_->elements[index_]; }
        Iterator& operator++() {
            ++index_;
            return *this;
        }
        bool operator==(std::default_sentinel_t) const {
            // Checked before the end is, so a change in the last round throws as well. A loop left
            // by break right after its change never gets here.
            if (changes_ != list_->changes) throw StateError("the list has changed while it was walked");
            return index_ >= list_->elements.size();
        }

    private:
        std::shared_ptr<Items> list_;
        uint32_t changes_;
        std::size_t index_ = 0;
    };
    Iterator begin() const { return Iterator(list_); }
    std::default_sentinel_t end() const { return {}; }
};

}  // namespace library
