/*
 * Keeps written bytes in chunks of 256 and copies them out on request. count_ alone decides where
 * the next byte goes: count_ / 256 is the chunk and count_ % 256 the place in it. The list holds
 * pointers, so its growth moves those and not the bytes.
 */
#include "library/io/streams/byte_list_output_stream.h"

#include <algorithm>

#include "library/types/errors.h"

namespace library {

// The loop runs at least once: 0 gives one chunk, 300 gives two.
ByteListOutputStream::ByteListOutputStream(int32_t size) {
    do {
        list_.push_back(std::make_unique<Chunk>());
        size -= BUFFER_SIZE;
    } while (size > 0);
}

void ByteListOutputStream::Write(int32_t b) {
    const auto byte = static_cast<uint8_t>(b);
    Write(std::span(&byte, 1));
}

void ByteListOutputStream::Write(std::span<const uint8_t> bytes) {
    while (!bytes.empty()) {
        const std::size_t chunk = count_ / BUFFER_SIZE;
        const std::size_t place = count_ % BUFFER_SIZE;
        // Needed when the last chunk is full, and also after Close, which leaves no chunk.
        if (chunk == list_.size()) list_.push_back(std::make_unique<Chunk>());
        // With count_ at 200, 300 bytes go in as 56 and then 244.
        const std::size_t taken = std::min(bytes.size(), BUFFER_SIZE - place);
        std::copy_n(bytes.begin(), taken, list_[chunk]->begin() + place);
        bytes = bytes.subspan(taken);
        count_ += taken;
    }
}

Bytes ByteListOutputStream::ToByteArray() const { return ToByteArray(0, Size()); }

Bytes ByteListOutputStream::ToByteArray(int32_t index, int32_t length) const {
    // Checked before the cast, which would turn a negative length into a huge size.
    if (length < 0) ThrowOutOfRange(length, count_);
    Bytes bytes(static_cast<std::size_t>(length));
    ToByteArray(index, bytes);
    return bytes;
}

void ByteListOutputStream::ToByteArray(int32_t index, std::span<uint8_t> dst) const {
    if (index < 0) ThrowOutOfRange(index, count_);
    auto from = static_cast<std::size_t>(index);
    while (!dst.empty() && from / BUFFER_SIZE < list_.size()) {
        const std::size_t place = from % BUFFER_SIZE;
        const std::size_t taken = std::min(dst.size(), BUFFER_SIZE - place);
        std::copy_n(list_[from / BUFFER_SIZE]->begin() + place, taken, dst.begin());
        dst = dst.subspan(taken);
        from += taken;
    }
}

void ByteListOutputStream::Reset() {
    // Keeps the first chunk for reuse; after Close there is none to keep.
    list_.resize(std::min<std::size_t>(list_.size(), 1));
    count_ = 0;
}

void ByteListOutputStream::Close() {
    list_.clear();
    count_ = 0;
}

}  // namespace library
