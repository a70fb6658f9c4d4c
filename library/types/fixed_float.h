// A decimal number with two places behind the point, exact to the hundredth.
//
// Where it meets whole numbers they are multiplied by 100 in their own width, so 21,474,836 is the largest
// int32 that fits. A division by 0 gives 0.
#pragma once

#include <compare>
#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

#include "library/types/numbers.h"

namespace library {

class InputStream;
class OutputStream;

struct FixedFloat {
    int64_t value_ = 0;  // hundredths

    constexpr FixedFloat() = default;
    constexpr FixedFloat(int32_t value) : value_(value * 100) {}
    // The hundredths count on their own: (1, 5) is 1.05. Either number makes it negative.
    constexpr FixedFloat(int32_t intValue, int32_t decimalValue)
        : value_(Signed(Abs(intValue) * 100 + Abs(decimalValue) % 100, intValue < 0 || decimalValue < 0)) {}
    // FixedFloat(1.05f) cuts 104.99999 hundredths down to 1.04. What becomes a FixedFloat by itself, as in
    // `FixedFloat price = 1.05f`, is 1.05.
    constexpr explicit FixedFloat(float value) : value_(ToLong(value * 100)) {}
    constexpr FixedFloat(std::same_as<float> auto value)
        : FixedFloat(ToInt(value), value < 0 ? -GetHundredths(-value) : GetHundredths(value)) {}
    FixedFloat(double) = delete;  // 1.5 would become 1: write 1.5f

    constexpr operator float() const { return static_cast<float>(value_) / 100; }
    constexpr explicit operator int32_t() const { return Integer(); }

    constexpr int64_t Value() const { return value_; }
    constexpr void SetValue(int64_t value) { value_ = value; }
    // Setting one part keeps the digits of the other; the sign is that of the new one.
    constexpr int32_t Integer() const { return static_cast<int32_t>(value_ / 100); }
    constexpr int32_t Decimal() const { return static_cast<int32_t>(value_ % 100); }
    constexpr void SetInteger(int32_t v) { value_ = Signed(Abs(value_) % 100 + Abs(int64_t{v}) * 100, v < 0); }
    constexpr void SetDecimal(int32_t d) { value_ = Signed(Abs(value_) / 100 * 100 + Abs(int64_t{d}), d < 0); }

    friend constexpr FixedFloat operator+(FixedFloat a, int32_t b) { return Raw(a.value_ + b * 100); }
    friend constexpr FixedFloat operator-(FixedFloat a, int32_t b) { return Raw(a.value_ - b * 100); }
    friend constexpr FixedFloat operator*(FixedFloat a, int32_t b) { return Raw(a.value_ * b); }
    friend constexpr FixedFloat operator/(FixedFloat a, int32_t b) { return Raw(Div(a.value_, b)); }
    friend constexpr FixedFloat operator+(FixedFloat a, int64_t b) { return Raw(a.value_ + b * 100); }
    friend constexpr FixedFloat operator-(FixedFloat a, int64_t b) { return Raw(a.value_ - b * 100); }
    friend constexpr FixedFloat operator*(FixedFloat a, int64_t b) { return Raw(a.value_ * b); }
    friend constexpr FixedFloat operator/(FixedFloat a, int64_t b) { return Raw(Div(a.value_, b)); }
    friend constexpr FixedFloat operator+(FixedFloat a, float b) { return Raw(a.value_ + ToLong(b * 100 + 0.1f)); }
    friend constexpr FixedFloat operator-(FixedFloat a, float b) { return Raw(a.value_ - ToLong(b * 100 + 0.1f)); }
    friend constexpr FixedFloat operator*(FixedFloat a, float b) { return Raw(ToLong(ToFloat(a) * b)); }
    friend constexpr FixedFloat operator/(FixedFloat a, float b) { return Raw(ToLong(ToFloat(a) / b)); }
    friend constexpr FixedFloat operator+(FixedFloat a, FixedFloat b) { return Raw(a.value_ + b.value_); }
    friend constexpr FixedFloat operator-(FixedFloat a, FixedFloat b) { return Raw(a.value_ - b.value_); }
    friend constexpr FixedFloat operator*(FixedFloat a, FixedFloat b) { return Raw(a.value_ * b.value_ / 100); }
    friend constexpr FixedFloat operator/(FixedFloat a, FixedFloat b) { return Raw(Div(a.value_ * 100, b.value_)); }

    // With the other number in front the result is of its type.
    friend constexpr int32_t operator+(int32_t a, FixedFloat b) { return a + b.Integer(); }
    friend constexpr int32_t operator-(int32_t a, FixedFloat b) { return a - b.Integer(); }
    friend constexpr int32_t operator*(int32_t a, FixedFloat b) { return static_cast<int32_t>(a * b.value_ / 100); }
    friend constexpr int32_t operator/(int32_t a, FixedFloat b) {
        return static_cast<int32_t>(Div(int64_t{a * 100}, b.value_));
    }
    friend constexpr int64_t operator+(int64_t a, FixedFloat b) { return a + b.Integer(); }
    friend constexpr int64_t operator-(int64_t a, FixedFloat b) { return a - b.Integer(); }
    friend constexpr int64_t operator*(int64_t a, FixedFloat b) { return a * b.value_ / 100; }
    friend constexpr int64_t operator/(int64_t a, FixedFloat b) { return Div(a * 100, b.value_); }
    friend constexpr float operator+(float a, FixedFloat b) { return ToFloat(b) / 100 + a; }
    friend constexpr float operator-(float a, FixedFloat b) { return a + ToFloat(b) / -100; }
    friend constexpr float operator*(float a, FixedFloat b) { return ToFloat(b) * a / 100; }
    friend constexpr float operator/(float a, FixedFloat b) { return a * 100 / ToFloat(b); }

    constexpr FixedFloat& operator+=(const auto& b) { return *this = *this + b; }
    constexpr FixedFloat& operator-=(const auto& b) { return *this = *this - b; }
    constexpr FixedFloat& operator*=(const auto& b) { return *this = *this * b; }
    constexpr FixedFloat& operator/=(const auto& b) { return *this = *this / b; }
    constexpr FixedFloat& operator++() { return *this += 1; }
    constexpr FixedFloat& operator--() { return *this -= 1; }

    // A float equals when its hundredths do after cutting; it is larger or smaller with all its digits. So 1.05
    // is larger than 1.05f and differs from it.
    constexpr bool operator==(int32_t b) const { return value_ == b * 100; }
    constexpr bool operator==(int64_t b) const { return value_ == b * 100; }
    constexpr bool operator==(float b) const { return value_ == ToLong(b * 100); }
    constexpr bool operator==(FixedFloat b) const { return value_ == b.value_; }
    constexpr std::strong_ordering operator<=>(int32_t b) const { return value_ <=> b * 100; }
    constexpr std::strong_ordering operator<=>(int64_t b) const { return value_ <=> b * 100; }
    constexpr std::partial_ordering operator<=>(float b) const { return ToFloat(*this) <=> b * 100; }
    constexpr std::strong_ordering operator<=>(FixedFloat b) const { return value_ <=> b.value_; }

    constexpr bool Equals(const auto& other) const { return *this == other; }
    constexpr int32_t CompareTo(const auto& other) const { return (*this > other) - (*this < other); }
    constexpr int32_t GetHashCode() const { return static_cast<int32_t>(value_ ^ value_ >> 32); }

    std::string ToString() const;  // always two places

    // Reads what ToString writes. Behind the point stands a number of hundredths: "1.5" is 1.05.
    static FixedFloat Parse(std::string_view s);  // throws a FormatError
    static bool TryParse(std::string_view s, FixedFloat& result);

    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);

private:
    static constexpr int32_t Abs(int32_t value) { return value < 0 ? -value : value; }
    static constexpr int64_t Abs(int64_t value) { return value < 0 ? -value : value; }
    static constexpr int64_t Signed(int64_t value, bool negative) { return negative ? -value : value; }
    static constexpr int32_t GetHundredths(float value) { return ToInt(value * 100 + 0.1f) % 100; }
    static constexpr float ToFloat(FixedFloat a) { return static_cast<float>(a.value_); }
    static constexpr FixedFloat Raw(int64_t value) {
        FixedFloat result;
        result.value_ = value;
        return result;
    }
};

}  // namespace library
