// Masked numbers as objects: whoever copies a SecureInt holds the same number, and sees what Set makes of it.
// An assignment and ++ take a new one instead.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "library/types/errors.h"
#include "library/types/masked/x_int.h"

namespace library {

template <class T>
class SecureNumber {
public:
    SecureNumber() : number_(std::make_shared<XNumber<T>>()) {}
    template <FitsNumber<T> N>
    explicit SecureNumber(const N& value) : number_(std::make_shared<XNumber<T>>(value)) {}
    SecureNumber(const SecureNumber&) = default;  // there is no move: a number is always there
    SecureNumber& operator=(const SecureNumber&) = default;
    template <FitsNumber<T> N>
    SecureNumber& operator=(const N& value) {
        return *this = SecureNumber(value);
    }

    operator T() const { return Get(); }
    T Get() const { return number_->Value(); }
    T Value() const { return Get(); }
    template <FitsNumber<T> N>
    SecureNumber& Set(const N& value) {
        *number_ = value;
        return *this;
    }

    // The same number by its bits in other widths.
    int64_t GetLong() const { return Get(); }
    int32_t GetInt() const { return static_cast<int32_t>(Get()); }
    int16_t GetShort() const { return static_cast<int16_t>(Get()); }
    uint8_t GetByte() const { return static_cast<uint8_t>(Get()); }
    SecureNumber& SetLong(int64_t value) { return Set(static_cast<T>(value)); }
    // Masks a value as this number is masked now, or unmasks it.
    int64_t Generate(int64_t value) const { return value ^ static_cast<int64_t>(number_->Mask()); }

    SecureNumber& operator++() { return *this = static_cast<T>(Get() + 1); }
    SecureNumber& operator--() { return *this = static_cast<T>(Get() - 1); }

    bool Equals(const SecureNumber& other) const { return Get() == other.Get(); }
    int32_t GetHashCode() const { return static_cast<int32_t>(GetLong() ^ GetLong() >> 32); }
    std::string ToString() const { return std::to_string(GetLong()); }

    // Numbers of their own, all 0.
    static std::vector<SecureNumber> Array(int32_t n) {
        if (n < 0) ThrowOutOfRange(n, 0);
        return std::vector<SecureNumber>(static_cast<std::size_t>(n));
    }
    static std::vector<std::vector<SecureNumber>> Array(int32_t n1, int32_t n2) {
        if (n1 < 0) ThrowOutOfRange(n1, 0);
        std::vector<std::vector<SecureNumber>> rows;
        for (int32_t i = 0; i < n1; ++i) rows.push_back(Array(n2));
        return rows;
    }
    // Copies what the numbers are; none is shared afterwards.
    static void Arraycopy(const std::vector<SecureNumber>& src, int32_t src_index, std::vector<SecureNumber>& dst,
                          int32_t dst_index, int32_t length) {
        for (int32_t i = 0; i < length; ++i) At(dst, dst_index + i).Set(At(src, src_index + i).Get());
    }
    static auto ToArray(const auto& list) { return MaskedLists<SecureNumber, T>::Convert(list); }

private:
    std::shared_ptr<XNumber<T>> number_;
};

using SecureByte = SecureNumber<int8_t>;
using SecureShort = SecureNumber<int16_t>;
using SecureInt = SecureNumber<int32_t>;
using SecureLong = SecureNumber<int64_t>;
using SecureChar = SecureNumber<char16_t>;

}  // namespace library
