// What points, sizes, rectangles and their kin share. Each type can also stand for no value at all: its
// Null is empty, a value counts as true unless it is empty, and all empty values are equal.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "library/types/numbers.h"

namespace library {

class InputStream;
class OutputStream;

// The bodies behind the templates below, once for whole numbers and once for floats.
class GeometryNumbers {
public:
    static std::string Describe(std::span<const std::string_view> labels, std::span<const int32_t> numbers);
    static std::string Describe(std::span<const std::string_view> labels, std::span<const float> numbers);
    static std::size_t Hash(std::span<const int32_t> numbers, bool empty);
    static std::size_t Hash(std::span<const float> numbers, bool empty);
    static void Write(OutputStream& stream, std::span<const int32_t> numbers, bool empty);
    static void Write(OutputStream& stream, std::span<const float> numbers, bool empty);
    static void Read(InputStream& stream, std::span<int32_t* const> fields);
    static void Read(InputStream& stream, std::span<float* const> fields);
};

// Self has LABELS, Numbers() with its fields in their stored order, and Fields() with where they are.
template <class Self>
class GeometryValue {
public:
    constexpr bool IsEmpty() const { return empty_; }
    constexpr explicit operator bool() const { return !empty_; }

    friend constexpr bool operator==(const Self& a, const Self& b) {
        return a.IsEmpty() || b.IsEmpty() ? a.IsEmpty() == b.IsEmpty() : a.HasNumbersOf(b);
    }
    friend constexpr bool operator==(const Self& a, std::nullptr_t) { return a.IsEmpty(); }

    friend constexpr Self& operator+=(Self& a, const auto& b) { return a = a + b; }
    friend constexpr Self& operator-=(Self& a, const auto& b) { return a = a - b; }
    friend constexpr Self& operator*=(Self& a, const auto& b) { return a = a * b; }
    friend constexpr Self& operator/=(Self& a, const auto& b) { return a = a / b; }

    // As a key of a container every field counts, the flag too. See KeyHash.
    constexpr bool Equals(const Self& other) const { return empty_ == other.IsEmpty() && HasNumbersOf(other); }
    std::size_t GetHashCode() const { return GeometryNumbers::Hash(This().Numbers(), empty_); }

    std::string ToString() const { return empty_ ? "null" : GeometryNumbers::Describe(Self::LABELS, This().Numbers()); }

    // The flag is not stored: an empty value cannot be written (a NullError), and reading leaves it as it is.
    void Serialize(OutputStream& stream) const { GeometryNumbers::Write(stream, This().Numbers(), empty_); }
    void Deserialize(InputStream& stream) { GeometryNumbers::Read(stream, static_cast<Self*>(this)->Fields()); }

protected:
    constexpr GeometryValue() = default;
    constexpr explicit GeometryValue(bool empty) : empty_(empty) {}

private:
    constexpr const Self& This() const { return *static_cast<const Self*>(this); }
    constexpr bool HasNumbersOf(const Self& other) const {
        const auto own = This().Numbers(), others = other.Numbers();
        for (std::size_t i = 0; i < own.size(); ++i) {  // arrays of integers would be compared in memory
            if (own[i] != others[i]) return false;
        }
        return true;
    }

    bool empty_ = false;
};

// For values as keys: std::unordered_map<Location, Building*, KeyHash, KeyEqual>.
struct KeyHash {
    std::size_t operator()(const auto& key) const { return key.GetHashCode(); }
};
struct KeyEqual {
    bool operator()(const auto& a, const auto& b) const { return a.Equals(b); }
};

}  // namespace library
