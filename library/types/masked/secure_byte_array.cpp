/*
 * Holds bytes XORed with a one-byte mask, so the same Generate masks and unmasks. Set draws a mask
 * and stores the masked bytes; Get restores them into a buffer kept in the object.
 */
#include "library/types/masked/secure_byte_array.h"

#include "library/io/system/jsystem.h"
#include "library/types/errors.h"
#include "library/types/masked/x_config.h"

namespace library {

SecureByteArray& SecureByteArray::Set(std::span<const uint8_t> bytes) {
    // Has to precede Generate, which reads the mask.
    mask_ = static_cast<uint8_t>(XConfig::NextMask());
    masked_.resize(bytes.size());
    Generate(bytes, masked_);
    return *this;
}

void SecureByteArray::Generate(std::span<const uint8_t> from, std::span<uint8_t> to) const {
    for (std::size_t i = 0; i < from.size(); ++i) At(to, i) = Generate(from[i]);
}

const Bytes& SecureByteArray::Get() const {
    // Overwrites what an earlier call returned, since both results refer to this buffer.
    buffer_.resize(masked_.size());
    Generate(masked_, buffer_);
    return buffer_;
}

uint8_t SecureByteArray::operator[](int32_t index) const { return Generate(At(masked_, index)); }

std::optional<SecureByteArray> SecureByteArray::ValueOf(std::optional<std::span<const uint8_t>> bytes) {
    return bytes ? std::optional(SecureByteArray(*bytes)) : std::nullopt;
}

void SecureByteArray::Arraycopy(const SecureByteArray& src, int32_t src_index, SecureByteArray& dst, int32_t dst_index,
                                int32_t length) {
    // A copy of its own, because src.Get() refills the same buffer when both are one array. It
    // also lets ranges overlap.
    Bytes bytes = dst.Get();
    JSystem::Arraycopy(src.Get(), src_index, bytes, dst_index, length);
    dst.Set(bytes);
}

}  // namespace library
