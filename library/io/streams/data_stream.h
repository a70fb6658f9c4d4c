// Numbers and texts as the sprite sets hold them, over another stream.
#pragma once

#include <string>
#include <string_view>

#include "library/io/streams/stream.h"

namespace library {

// The data may end inside a float, a double or a text: what is missing counts as 0. Elsewhere that is an
// EOFException.
class DataInputStream : public InputStream {
public:
    explicit DataInputStream(InputStream& stream);  // which must outlive it

    bool ReadBoolean();  // anything but 0 is true
    int8_t ReadByte();
    uint8_t ReadUnsignedByte();
    char16_t ReadChar();
    int16_t ReadShort();
    int32_t ReadUnsignedShort();
    int32_t ReadInt();
    int32_t ReadIntLE();
    int64_t ReadLong();
    float ReadFloat();
    double ReadDouble();
    std::string ReadUTF();
    int64_t SkipBytes(int64_t count) { return Skip(count); }
    void ReadFully(std::span<uint8_t> buffer) { Read(buffer); }  // one read; fewer bytes may come
};

class DataOutputStream : public OutputStream {
public:
    explicit DataOutputStream(OutputStream& stream);  // which must outlive it

    void WriteBoolean(bool value);
    void WriteByte(int32_t value);
    void WriteChar(int32_t value);
    void WriteShort(int32_t value);
    void WriteUnsignedShort(int32_t value);
    void WriteInt(int32_t value);
    void WriteLong(int64_t value);
    void WriteFloat(float value);
    void WriteDouble(double value);
    void WriteUTF(std::string_view text);  // up to 65,535 bytes
};

}  // namespace library
