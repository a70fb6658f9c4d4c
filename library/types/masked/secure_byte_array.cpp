#include "library/types/masked/secure_byte_array.h"

#include "library/io/system/jsystem.h"
#include "library/types/errors.h"
#include "library/types/masked/x_config.h"

namespace library {

SecureByteArray& SecureByteArray::Set(std::span<const uint8_t> bytes) {
    const auto mask = static_cast<uint8_t>(XConfig::NextMask());
    Bytes masked(bytes.begin(), bytes.end());
    for (uint8_t& byte : masked) byte ^= mask;
    masked_ = std::move(masked);
    mask_ = mask;
    return *this;
}

const Bytes& SecureByteArray::Get() const {
    buffer_ = masked_;
    for (uint8_t& byte : buffer_) byte ^= mask_;
    return buffer_;
}

uint8_t SecureByteArray::operator[](int32_t index) const { return At(masked_, index) ^ mask_; }

std::optional<SecureByteArray> SecureByteArray::ValueOf(std::optional<std::span<const uint8_t>> bytes) {
    return bytes ? std::optional(SecureByteArray(*bytes)) : std::nullopt;
}

void SecureByteArray::Arraycopy(const SecureByteArray& src, int32_t src_index, SecureByteArray& dst, int32_t dst_index,
                                int32_t length) {
    Bytes bytes = dst.Get();
    JSystem::Arraycopy(src.Get(), src_index, bytes, dst_index, length);
    dst.Set(bytes);
}

}  // namespace library
