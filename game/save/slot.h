// The name of a slot of the current save of class `Save`: it reads as the slot's value and takes a new one.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "library/types/bytes.h"
#include "library/types/errors.h"

namespace game {

// Holds an index and no value. Each access asks for the save that is current at that moment, so a
// slot object goes on working when another save takes its place.
template <class Save>
class Slot {
public:
    constexpr explicit Slot(int32_t index) : index_(index) {}
    Slot(const Slot&) = delete;  // `auto before = S::Money` would follow the slot

protected:
    static Save& Current() { return library::Deref(Save::Current()); }

    int32_t index_;
};

// Reading and writing both go through Masked(). The operators are const because they change the
// save and not the slot object.
template <class Save, class T>
class NumberSlot : public Slot<Save> {
public:
    using Slot<Save>::Slot;

    T Value() const { return Masked(); }
    operator T() const { return Value(); }

    // Returns the plain value and not the slot, so a chained assignment passes on a number.
    T operator=(T value) const { return Masked() = value, value; }
    // Without this, assigning one slot to another would use the implicit assignment, which copies
    // index_ and not the number.
    T operator=(const NumberSlot& other) const { return *this = other.Value(); }
    T operator+=(T n) const { return *this = Value() + n; }
    T operator-=(T n) const { return *this = Value() - n; }
    T operator|=(T bits) const { return *this = Value() | bits; }
    T operator&=(T bits) const { return *this = Value() & bits; }
    T operator++() const { return *this += 1; }
    T operator--() const { return *this -= 1; }
    // Undoes the step for the result: at 7 it stores 8 and returns 7.
    T operator++(int) const { return ++*this - 1; }
    T operator--(int) const { return --*this + 1; }

private:
    auto& Masked() const {
        // The type of the number picks the list, and the result has to stay a reference, or
        // assignments would be lost.
        if constexpr (std::is_same_v<T, int32_t>) return library::At(this->Current().ints(), this->index_);
        else return library::At(this->Current().lngs(), this->index_);
    }
};

template <class Save>
using IntSlot = NumberSlot<Save, int32_t>;
template <class Save>
using LongSlot = NumberSlot<Save, int64_t>;

template <class Save>
class TextSlot : public Slot<Save> {
public:
    using Slot<Save>::Slot;

    // Returns a string of its own, which later changes to the slot do not touch.
    std::string Value() const { return Masked().Value(); }
    operator std::string() const { return Value(); }
    void operator=(std::string_view text) const { Masked() = text; }

private:
    auto& Masked() const { return library::At(this->Current().strs(), this->index_); }
};

template <class Save>
class BinSlot : public Slot<Save> {
public:
    using Slot<Save>::Slot;

    // Empty: nothing is stored.
    library::Bytes& Value() const {
        auto& block = library::At(this->Current().bins(), this->index_);
        // A block that is absent is created empty even by a mere read. So there is a reference to
        // return in either case, and callers may clear or fill the block in place.
        return block ? *block : block.emplace();
    }
    void operator=(library::Bytes bytes) const { Value() = std::move(bytes); }
};

}  // namespace game
