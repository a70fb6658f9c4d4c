#pragma once

#include <array>
#include <memory>
#include <span>
#include <vector>

#include "library/io/streams/stream.h"
#include "library/types/bytes.h"

namespace library {

// Collects bytes in pieces of a fixed size, so that bytes once written never move.
class ByteListOutputStream : public OutputStream {
public:
    static constexpr int32_t BUFFER_SIZE = 256;

    explicit ByteListOutputStream(int32_t size = 0);  // has room for so many bytes

    void Write(int32_t b) override;
    void Write(std::span<const uint8_t> bytes) override;

    int32_t Size() const { return static_cast<int32_t>(count_); }
    Bytes ToByteArray() const;
    // `length` bytes from `index` on, also from behind what was written; 0 where there is nothing.
    Bytes ToByteArray(int32_t index, int32_t length) const;
    // Into `dst`, which keeps its bytes where there is nothing.
    void ToByteArray(int32_t index, std::span<uint8_t> dst) const;
    void Reset();
    void Close() override;
    void Flush() override {}

private:
    using Chunk = std::array<uint8_t, BUFFER_SIZE>;

    std::vector<std::unique_ptr<Chunk>> list_;
    std::size_t count_ = 0;
};

}  // namespace library
