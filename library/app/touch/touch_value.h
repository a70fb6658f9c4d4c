// Values that touch areas read and write on what they belong to: a kind in the high 16 bits of a number and
// an index in the low ones.
#pragma once

#include <concepts>
#include <cstdint>
#include <string>

namespace library {

// A number that may be missing. From an int it is there, from a bool it has no number.
struct TouchValue {
    int32_t Value = 0;
    bool Active = false;

    static const TouchValue Empty;

    constexpr TouchValue() = default;
    constexpr TouchValue(std::same_as<int32_t> auto value) : Value(value), Active(true) {}
    constexpr TouchValue(std::same_as<bool> auto active) : Active(active) {}

    constexpr explicit operator bool() const { return Active; }
    constexpr explicit operator int32_t() const { return Value; }
    std::string ToString() const { return std::to_string(Value); }
};

inline constexpr TouchValue TouchValue::Empty{};

class TouchValueAccessor {
public:
    virtual ~TouchValueAccessor() = default;
    virtual int32_t GetTouchValue(int32_t type, int32_t index) = 0;
    virtual void SetTouchValue(int32_t type, int32_t value) = 0;
};

}  // namespace library
