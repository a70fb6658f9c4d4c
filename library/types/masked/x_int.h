// Masked numbers: XInt, XLong and their kin hold every number that is saved or worth money, so that nobody
// finds it in the memory. They are used like the plain number that they convert to and may be read and
// written from any thread. One that was never written is 0.
//
//     XInt money_{100};
//     money_ += 50;
//     const int32_t money = money_;  // `auto` would keep it masked
#pragma once

#include <atomic>
#include <bit>
#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>

#include "library/types/loses_digits.h"
#include "library/types/masked/masked_lists.h"
#include "library/types/numbers.h"
#include "library/types/masked/x_config.h"

namespace library {

class JLocale;

// Up to 32 bits and their mask, in one word that is read and written as a whole.
class MaskedWord {
public:
    using Bits = uint32_t;

    constexpr MaskedWord() = default;
    MaskedWord(const MaskedWord& other) : word_(other.word_.load(std::memory_order_acquire)) {}
    MaskedWord& operator=(const MaskedWord& other) {
        word_.store(other.word_.load(std::memory_order_acquire), std::memory_order_release);
        return *this;
    }

    Bits Get() const {
        const uint64_t word = word_.load(std::memory_order_acquire);
        return static_cast<Bits>(word) ^ static_cast<Bits>(word >> 32);
    }
    Bits Mask() const { return static_cast<Bits>(word_.load(std::memory_order_acquire) >> 32); }
    void Set(Bits bits) {
        const uint64_t mask = XConfig::NextMask();
        word_.store(mask << 32 | (static_cast<Bits>(mask) ^ bits), std::memory_order_release);
    }

private:
    std::atomic<uint64_t> word_{0};
};

// 64 bits beside their mask. As no mask comes twice, a reader knows by it whether both belong together.
class MaskedPair {
public:
    using Bits = uint64_t;

    constexpr MaskedPair() = default;
    MaskedPair(const MaskedPair& other) { Set(other.Get()); }
    MaskedPair& operator=(const MaskedPair& other) {
        Set(other.Get());
        return *this;
    }

    Bits Get() const {
        for (;; XConfig::Yield()) {
            const uint64_t mask = mask_.load(std::memory_order_acquire);
            const uint64_t masked = masked_.load(std::memory_order_acquire);
            if (mask != BEING_WRITTEN && mask == mask_.load(std::memory_order_relaxed)) return masked ^ mask;
        }
    }
    Bits Mask() const {
        for (;; XConfig::Yield()) {
            if (const uint64_t mask = mask_.load(std::memory_order_acquire); mask != BEING_WRITTEN) return mask;
        }
    }
    void Set(Bits bits) {
        const uint64_t mask = XConfig::NextMask();
        while (mask_.exchange(BEING_WRITTEN, std::memory_order_acquire) == BEING_WRITTEN) XConfig::Yield();
        masked_.store(mask ^ bits, std::memory_order_release);
        mask_.store(mask, std::memory_order_release);
    }

private:
    static constexpr uint64_t BEING_WRITTEN = 2;  // no mask

    std::atomic<uint64_t> mask_{0};
    std::atomic<uint64_t> masked_{0};
};

template <class T>
class XNumber;

template <class N>
struct PlainNumber {
    using Type = N;
};
template <class T>
struct PlainNumber<XNumber<T>> {
    using Type = T;
};

// A plain or masked number that may become a T by itself: neither a float nor an int64 becomes an XInt. As every
// sum is an int32 at least, bytes and shorts take the low bits of one.
template <class N, class T>
concept FitsNumber = std::convertible_to<N, T> &&
    !(std::integral<T> && LosesDigits<N, std::conditional_t<sizeof(T) == 8, int64_t, int32_t>>);

template <class T>
class XNumber {
public:
    constexpr XNumber() = default;
    template <FitsNumber<T> N>
    explicit XNumber(const N& value) {
        *this = value;
    }
    template <std::floating_point F>
    requires std::integral<T>
    explicit XNumber(const XNumber<F>& value) {  // cuts the fraction off
        *this = Truncate<std::conditional_t<sizeof(T) == 8, int64_t, int32_t>>(value.Value());
    }

    template <FitsNumber<T> N>
    XNumber& operator=(const N& value) {
        SetValue(static_cast<T>(value));
        return *this;
    }

    operator T() const { return Value(); }
    T Value() const {
        if constexpr (std::integral<T>) return static_cast<T>(store_.Get());
        else return std::bit_cast<T>(store_.Get());
    }
    void SetValue(T value) {
        if constexpr (std::integral<T>) store_.Set(static_cast<Bits>(value));
        else store_.Set(std::bit_cast<Bits>(value));
    }

    XNumber& operator++() { return *this += 1; }
    XNumber& operator--() { return *this -= 1; }
    T operator++(int) {
        const T before = Value();
        *this = before + 1;
        return before;
    }
    T operator--(int) {
        const T before = Value();
        *this = before - 1;
        return before;
    }
    XNumber& operator+=(const auto& n) { return *this = Value() + n; }
    XNumber& operator-=(const auto& n) { return *this = Value() - n; }
    XNumber& operator*=(const auto& n) { return *this = Value() * n; }
    XNumber& operator|=(const auto& n) { return *this = Value() | n; }
    XNumber& operator&=(const auto& n) { return *this = Value() & n; }

    // A number of another type is never equal. What is no number sorts lowest and equals itself.
    template <class N>
    bool Equals(const N& other) const {
        if constexpr (std::same_as<typename PlainNumber<N>::Type, T>) return CompareTo(other) == 0;
        return false;
    }
    // Bytes and shorts give the difference, the others −1, 0 or 1.
    template <class N>
    requires std::same_as<typename PlainNumber<N>::Type, T> int32_t CompareTo(const N& other)
    const {
        const T a = Value(), b = other;
        if constexpr (sizeof(T) < 4) return a - b;
        if (a < b) return -1;
        if (a > b) return 1;
        return a == b ? 0 : (b != b) - (a != a);
    }
    std::size_t GetHashCode() const { return std::hash<T>()(Value()); }
    uint64_t Mask() const { return store_.Mask(); }  // of the last write
    std::string ToString() const;
    // By a pattern such as "#,##0.00", with the signs of a country; without one, those of the device's.
    std::string ToString(std::string_view format) const;
    std::string ToString(const JLocale& provider) const;
    std::string ToString(std::string_view format, const JLocale& provider) const;

    // See MaskedLists.
    static auto ToArray(const auto& list) { return MaskedLists<XNumber, T>::Convert(list); }

private:
    using Store = std::conditional_t<sizeof(T) == 8, MaskedPair, MaskedWord>;
    using Bits = typename Store::Bits;

    Store store_;
};

using XByte = XNumber<int8_t>;
using XShort = XNumber<int16_t>;
using XInt = XNumber<int32_t>;
using XLong = XNumber<int64_t>;
using XFloat = XNumber<float>;
using XDouble = XNumber<double>;

}  // namespace library
