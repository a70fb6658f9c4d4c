#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "library/types/bytes.h"

namespace library {

// Bytes that are masked in memory, such as keys. Its owner guards it.
class SecureByteArray {
public:
    SecureByteArray() = default;
    explicit SecureByteArray(std::span<const uint8_t> bytes) { Set(bytes); }
    SecureByteArray& Set(std::span<const uint8_t> bytes);  // with a new mask

    // The plain bytes, in a buffer that every call fills anew.
    const Bytes& Get() const;
    const Bytes& ToArray() const { return Get(); }
    uint8_t operator[](int32_t index) const;
    // Masks bytes as these are masked now, or unmasks them.
    uint8_t Generate(uint8_t byte) const { return byte ^ mask_; }
    void Generate(std::span<const uint8_t> from, std::span<uint8_t> to) const;
    int32_t Length() const { return static_cast<int32_t>(masked_.size()); }

    static std::optional<SecureByteArray> ValueOf(std::optional<std::span<const uint8_t>> bytes);
    // Both may be the same array, and the ranges may overlap.
    static void Arraycopy(const SecureByteArray& src, int32_t src_index, SecureByteArray& dst, int32_t dst_index,
                          int32_t length);

private:
    Bytes masked_;
    uint8_t mask_ = 0;
    mutable Bytes buffer_;
};

}  // namespace library
