/*
 * Reads and writes numbers and texts over another stream, highest byte first except in ReadIntLE.
 * Readers fetch their bytes with ReadWhole or ReadWhatIsThere and join them with LoadBig; writers
 * wider than a byte go through WriteBig. Nothing in the data tells the type of a value, so it must
 * be read back in the order and widths in which it was written.
 */
#include "library/io/streams/data_stream.h"

#include <array>
#include <bit>
#include <limits>

#include "library/io/streams/byte_order.h"
#include "library/io/config.h"
#include "library/io/streams/stream_util.h"
#include "library/io/streams/system_stream.h"
#include "library/types/errors.h"
#include "library/types/text/jstring.h"
#include "library/types/text/string_ex.h"

namespace library {

namespace {

// The array starts uninitialized, so StreamUtil::Read has to fill it or throw before LoadBig looks
// at it.
template <class T>
T ReadWhole(InputStream& stream) {
    std::array<uint8_t, sizeof(T)> bytes;
    StreamUtil::Read(stream, bytes);
    return LoadBig<T>(bytes.data());
}

// One read; what does not come is 0.
template <class T>
T ReadWhatIsThere(InputStream& stream) {
    // The zeros matter on a short read: if only 0x12 arrives for a uint16_t, the result is 0x1200.
    std::array<uint8_t, sizeof(T)> bytes{};
    stream.Read(bytes);
    return LoadBig<T>(bytes.data());
}

}  // namespace

DataInputStream::DataInputStream(InputStream& stream) : InputStream(std::make_shared<WrappedSystemStream>(stream)) {}

// Any byte but 0 counts as true, though WriteBoolean writes only 1 or 0.
bool DataInputStream::ReadBoolean() { return ReadWhole<uint8_t>(*this) != 0; }
// The byte 0xFF is −1 here and 255 in ReadUnsignedByte; ReadShort and ReadUnsignedShort differ in
// the same way.
int8_t DataInputStream::ReadByte() { return static_cast<int8_t>(ReadWhole<uint8_t>(*this)); }
uint8_t DataInputStream::ReadUnsignedByte() { return ReadWhole<uint8_t>(*this); }
char16_t DataInputStream::ReadChar() { return ReadWhole<uint16_t>(*this); }
int16_t DataInputStream::ReadShort() { return static_cast<int16_t>(ReadWhole<uint16_t>(*this)); }
int32_t DataInputStream::ReadUnsignedShort() { return ReadWhole<uint16_t>(*this); }
int32_t DataInputStream::ReadInt() { return static_cast<int32_t>(ReadWhole<uint32_t>(*this)); }
int32_t DataInputStream::ReadIntLE() { return StreamUtil::ReadIntLE(*this); }
int64_t DataInputStream::ReadLong() { return static_cast<int64_t>(ReadWhole<uint64_t>(*this)); }
float DataInputStream::ReadFloat() { return std::bit_cast<float>(ReadWhatIsThere<uint32_t>(*this)); }
double DataInputStream::ReadDouble() { return std::bit_cast<double>(ReadWhatIsThere<uint64_t>(*this)); }

std::string DataInputStream::ReadUTF() {
    // The first two bytes give the length in bytes. At the end of the stream it comes out as 0 and
    // the text is empty.
    Bytes bytes(ReadWhatIsThere<uint16_t>(*this));
    Read(bytes);
    std::string text = JString::New(bytes, 0, static_cast<int32_t>(bytes.size()));
    return Config::SAVEDATA_LOCALIZE ? *StreamUtil::ReadTranslate(std::move(text)) : text;
}

DataOutputStream::DataOutputStream(OutputStream& stream)
    : OutputStream(std::make_shared<WrappedSystemStream>(stream)) {}

void DataOutputStream::WriteBoolean(bool value) { Write(value ? 1 : 0); }
void DataOutputStream::WriteByte(int32_t value) { Write(value); }
// The cast keeps the low 16 bits, so −1 goes out as FF FF, and signed and unsigned shorts give the
// same bytes.
void DataOutputStream::WriteChar(int32_t value) { WriteBig(*this, static_cast<uint16_t>(value)); }
void DataOutputStream::WriteShort(int32_t value) { WriteBig(*this, static_cast<uint16_t>(value)); }
void DataOutputStream::WriteUnsignedShort(int32_t value) { WriteBig(*this, static_cast<uint16_t>(value)); }
void DataOutputStream::WriteInt(int32_t value) { WriteBig(*this, static_cast<uint32_t>(value)); }
void DataOutputStream::WriteLong(int64_t value) { WriteBig(*this, static_cast<uint64_t>(value)); }
// Writes the bit pattern, not a rounded number: 1.0f becomes 3F 80 00 00.
void DataOutputStream::WriteFloat(float value) { WriteBig(*this, std::bit_cast<uint32_t>(value)); }
void DataOutputStream::WriteDouble(double value) { WriteBig(*this, std::bit_cast<uint64_t>(value)); }

void DataOutputStream::WriteUTF(std::string_view text) {
    const Bytes bytes = StringEx::GetBytes(text);
    // 65535 is the most the two length bytes can hold. The test comes before the first write, so a
    // refused text leaves the stream as it was.
    if (bytes.size() > std::numeric_limits<uint16_t>::max()) {
        throw ArgumentError("a text of " + std::to_string(bytes.size()) + " bytes is too long");
    }
    // The result does not reach the stream: the bytes written below were taken from the text as
    // given.
    if (Config::SAVEDATA_LOCALIZE) StreamUtil::WriteTranslate(text);
    WriteShort(static_cast<int32_t>(bytes.size()));
    Write(bytes);
}

}  // namespace library
