// Streams over bytes in memory.
#pragma once

#include <algorithm>
#include <span>
#include <string>
#include <utility>

#include "library/io/streams/stream.h"
#include "library/types/bytes.h"

namespace library {

// Reads through a view, so the same code serves borrowed and kept bytes. Positions count from the
// start of the view: with an offset of 4, position 0 is the fifth byte of the caller's data.
class ByteArrayInputStream : public InputStream {
public:
    explicit ByteArrayInputStream(std::span<const uint8_t> data);  // not copied: the bytes must outlive the stream
    ByteArrayInputStream(std::span<const uint8_t> data, int32_t offset, int32_t length);
    explicit ByteArrayInputStream(Bytes&& data);  // keeps the bytes

    int32_t Available() override;
    void Close() override;
    void Mark(int32_t readlimit) override;
    bool MarkSupported() override { return true; }
    int32_t Read() override;
    int32_t Read(std::span<uint8_t> buffer) override;
    void Reset() override;
    int64_t Skip(int64_t count) override;
    bool CanSeek() override { return true; }
    int64_t Position() override;
    void SetPosition(int64_t position) override;

private:
    // SetPosition may leave position_ behind the end, where subspan would be undefined; the
    // minimum makes that an empty rest.
    std::span<const uint8_t> Left() const { return data_.subspan(std::min(position_, data_.size())); }

    // Has to stay declared before data_: members are initialized in this order, and data_ is made
    // from kept_.
    Bytes kept_;
    std::span<const uint8_t> data_;
    std::size_t position_ = 0;
    std::size_t mark_ = 0;
};

// Appends at the end only; there is no position to move.
class ByteArrayOutputStream : public OutputStream {
public:
    ByteArrayOutputStream() = default;
    explicit ByteArrayOutputStream(int32_t buffer_size);

    void Close() override {}  // the bytes stay
    void Flush() override {}
    void Write(int32_t byte) override;
    void Write(std::span<const uint8_t> bytes) override;

    int64_t Size() const { return static_cast<int64_t>(bytes_.size()); }
    Bytes ToByteArray() const& { return bytes_; }
    Bytes ToByteArray() && { return std::move(bytes_); }  // std::move(stream).ToByteArray() copies nothing
    std::string ToString() const;                         // the bytes as UTF-8
    // Clearing a vector keeps its capacity, so refilling to the same size allocates nothing.
    void Reset() { bytes_.clear(); }

private:
    Bytes bytes_;
};

}  // namespace library
