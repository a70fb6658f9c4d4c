/*
 * Packs single bits into bytes and takes them out again, lowest bit first. The writer gathers bits
 * in buf_ until len_ reaches 8 and EndByte hands the byte to blos_; the reader walks with a byte
 * index and a bit number.
 */
#include "library/io/streams/bit_array_stream.h"

#include <utility>

#include "library/types/errors.h"

namespace library {

BitArrayInputStream::BitArrayInputStream(Bytes buf, int32_t offset)
    : buf_(std::move(buf)), index_(static_cast<std::size_t>(offset)) {
    if (offset < 0) ThrowOutOfRange(offset, buf_.size());
}

int32_t BitArrayInputStream::Read() {
    if (index_ >= buf_.size()) return -1;
    // The byte 5 yields 1, 0, 1 and then five zeros.
    const int32_t value = buf_[index_] >> bit_ & 1;
    if (++bit_ == 8) {
        bit_ = 0;
        ++index_;
    }
    return value;
}

int64_t BitArrayInputStream::Skip(int64_t n) {
    int64_t skipped = 0;
    while (skipped < n && Read() != -1) ++skipped;
    return skipped;
}

void BitArrayOutputStream::Write(int32_t b) {
    // Writing 1, 0, 1 builds 1 | 0 | 4 = 5.
    buf_ |= (b & 1) << len_;
    ++count_;
    if (++len_ == 8) EndByte();
}

void BitArrayOutputStream::EndByte() {
    blos_.Write(buf_);
    buf_ = 0;
    len_ = 0;
}

Bytes BitArrayOutputStream::ToByteArray() {
    EndByte();
    return blos_.ToByteArray();
}

Bytes BitArrayOutputStream::ToByteArray(int32_t index, int32_t length) {
    EndByte();
    return blos_.ToByteArray(index, length);
}

void BitArrayOutputStream::ToByteArray(int32_t index, std::span<uint8_t> dst) {
    EndByte();
    blos_.ToByteArray(index, dst);
}

}  // namespace library
