/*
 * Reads from and writes to bytes in memory. The input stream moves position_ over the view data_,
 * whose bytes belong either to the caller or to kept_; the output stream appends to one growing
 * vector.
 */
#include "library/io/streams/byte_array_stream.h"

#include <limits>

#include "library/types/errors.h"
#include "library/types/text.h"

namespace library {

namespace {

// Both numbers are widened before they are added, so large values cannot overflow int32_t. An
// empty part right at the end is allowed.
std::span<const uint8_t> Part(std::span<const uint8_t> data, int32_t offset, int32_t length) {
    if (offset < 0 || length < 0 || static_cast<std::size_t>(offset) + static_cast<std::size_t>(length) > data.size()) {
        ThrowOutOfRange(static_cast<long long>(offset) + length, data.size());
    }
    return data.subspan(static_cast<std::size_t>(offset), static_cast<std::size_t>(length));
}

}  // namespace

ByteArrayInputStream::ByteArrayInputStream(std::span<const uint8_t> data) : data_(data) {}

ByteArrayInputStream::ByteArrayInputStream(std::span<const uint8_t> data, int32_t offset, int32_t length)
    : data_(Part(data, offset, length)) {}

ByteArrayInputStream::ByteArrayInputStream(Bytes&& data) : kept_(std::move(data)), data_(kept_) {}

int32_t ByteArrayInputStream::Available() {
    return static_cast<int32_t>(std::min<std::size_t>(Left().size(), std::numeric_limits<int32_t>::max()));
}

// position_ stays, but with no data left each read returns −1.
void ByteArrayInputStream::Close() {
    data_ = {};
    kept_ = Bytes();
}

// The limit is ignored, so a mark never expires; without one, Reset goes back to 0.
void ByteArrayInputStream::Mark(int32_t) { mark_ = position_; }

int32_t ByteArrayInputStream::Read() { return position_ < data_.size() ? data_[position_++] : -1; }

int32_t ByteArrayInputStream::Read(std::span<uint8_t> buffer) {
    const std::size_t count = std::min(buffer.size(), static_cast<std::size_t>(Available()));
    // An empty buffer also gets −1, even when bytes are left.
    if (count == 0) return -1;
    std::copy_n(data_.begin() + static_cast<std::ptrdiff_t>(position_), count, buffer.begin());
    position_ += count;
    return static_cast<int32_t>(count);
}

void ByteArrayInputStream::Reset() { position_ = mark_; }

int64_t ByteArrayInputStream::Skip(int64_t count) {
    // A negative count skips nothing; at position 8 of 10, Skip(5) moves by 2.
    const int64_t skipped = std::clamp<int64_t>(count, 0, Available());
    position_ += static_cast<std::size_t>(skipped);
    return skipped;
}

int64_t ByteArrayInputStream::Position() { return static_cast<int64_t>(position_); }

void ByteArrayInputStream::SetPosition(int64_t position) {
    // Only negative positions are refused. One behind the end is kept as it is, and reads there
    // return −1.
    if (position < 0) ThrowOutOfRange(position, data_.size());
    position_ = static_cast<std::size_t>(position);
}

ByteArrayOutputStream::ByteArrayOutputStream(int32_t buffer_size) {
    // The size only reserves room; the stream still starts empty.
    if (buffer_size < 0) ThrowOutOfRange(buffer_size, 0);
    bytes_.reserve(static_cast<std::size_t>(buffer_size));
}

// Keeps the lowest eight bits: 0x1FF is stored as 0xFF.
void ByteArrayOutputStream::Write(int32_t byte) { bytes_.push_back(static_cast<uint8_t>(byte)); }

void ByteArrayOutputStream::Write(std::span<const uint8_t> bytes) {
    bytes_.insert(bytes_.end(), bytes.begin(), bytes.end());
}

std::string ByteArrayOutputStream::ToString() const {
    std::string text(bytes_.begin(), bytes_.end());
    // Bytes that are not valid UTF-8 take the way through UTF-32 and back instead of being
    // returned raw.
    return IsValidUtf8(text) ? text : ToUtf8(ToUtf32(text));
}

}  // namespace library
