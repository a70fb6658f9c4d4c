// Single bits in bytes, the first one lowest: the flags of the tile map.
#pragma once

#include "library/io/streams/byte_list_output_stream.h"
#include "library/types/bytes.h"

namespace library {

class BitArrayInputStream {
public:
    explicit BitArrayInputStream(Bytes buf, int32_t offset = 0);  // from the first bit of that byte

    int32_t Read();  // 0 or 1; −1 at the end
    int64_t Skip(int64_t n);
    void Close() { buf_ = {}; }

private:
    Bytes buf_;
    std::size_t index_;
    int32_t bit_ = 0;
};

class BitArrayOutputStream {
public:
    void Write(int32_t b);  // its lowest bit

    // Each call ends the byte that was begun, also one without a bit: eight bits give two bytes. Saved maps
    // are like that.
    Bytes ToByteArray();
    Bytes ToByteArray(int32_t index, int32_t length);
    void ToByteArray(int32_t index, std::span<uint8_t> dst);

    int32_t Size() const { return blos_.Size(); }  // whole bytes so far
    int32_t BitCount() const { return count_; }
    void Reset() { blos_.Reset(); }  // the bits of the byte that was begun stay
    void Close() { blos_.Close(); }
    void Flush() {}

private:
    void EndByte();

    ByteListOutputStream blos_;
    int32_t buf_ = 0;
    int32_t len_ = 0;
    int32_t count_ = 0;
};

}  // namespace library
