// A plain list under the names of a Vector. Unlike that it is copied with its elements.
#pragma once

#include <algorithm>
#include <cstdint>
#include <utility>
#include <vector>

#include "library/types/errors.h"

namespace library {

// Adds the method names of Vector to a std::vector, from which it takes storage, copying and
// iteration. Access by index goes through At, and Elements hands it the object as its plain base.
// There is no change counter, so the usual rules for stale vector iterators and references hold.
template <class T>
class VList : public std::vector<T> {
public:
    VList() = default;
    explicit VList(int32_t initialCapacity, int32_t /*capacityIncrement*/ = 0) {
        if (initialCapacity < 0) ThrowOutOfRange(initialCapacity, 0);
        this->reserve(static_cast<std::size_t>(initialCapacity));
    }
    template <class List>
    requires requires(const List& list) { std::begin(list); }
    // Takes whatever std::begin accepts, a Vector included, and copies the elements into a list of
    // its own.
    explicit VList(const List& list) {
        for (const auto& element : list) this->push_back(element);
    }

    void AddElement(T element) { this->push_back(std::move(element)); }
    void InsertElementAt(T element, int32_t index) {
        if (index < 0 || index > Size()) ThrowOutOfRange(index, this->size());
        this->insert(this->begin() + index, std::move(element));
    }
    // A reference into the list: inserting or removing may leave it dangling, unlike the copy that
    // a Vector returns.
    const T& ElementAt(int32_t index) const { return At(Elements(), index); }
    const T& Get(int32_t index) const { return At(Elements(), index); }
    // An empty list gets no default value here; index 0, or -1 for LastElement, goes to At.
    const T& FirstElement() const { return At(Elements(), 0); }
    const T& LastElement() const { return At(Elements(), Size() - 1); }
    void Set(T element, int32_t index) { At(Elements(), index) = std::move(element); }
    void SetElementAt(T element, int32_t index) { Set(std::move(element), index); }

    void RemoveElementAt(int32_t index) {
        // Called for the index alone, since erase does not check its iterator.
        At(Elements(), index);
        this->erase(this->begin() + index);
    }
    void Remove(int32_t index) { RemoveElementAt(index); }
    bool RemoveElement(const T& element) {
        const auto found = std::find(this->begin(), this->end(), element);
        if (found == this->end()) return false;
        this->erase(found);
        return true;
    }
    void RemoveAllElements() { this->clear(); }

    int32_t Size() const { return static_cast<int32_t>(this->size()); }
    bool IsEmpty() const { return this->empty(); }

private:
    std::vector<T>& Elements() { return *this; }
    const std::vector<T>& Elements() const { return *this; }
};

}  // namespace library
