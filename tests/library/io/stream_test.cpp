/*
 * Feeds fixed bytes to the input streams and compares what the output streams collect, down to
 * single bits. Data streams wrap another stream and convert numbers and texts, highest byte first.
 * Two adapters join the library's InputStream with the platform's SystemStream, in either
 * direction. The end of the data shows in different ways: -1 from InputStream, 0 from a block read
 * of SystemStream, and an exception from typed reads such as ReadShort.
 */
#include "library/io/streams/stream.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "library/io/streams/bit_array_stream.h"
#include "library/io/streams/data_stream.h"
#include "library/io/streams/system_stream.h"
#include "library/types/errors.h"
#include "tests/library/io/hex.h"

namespace library {
namespace {

// A stream of the platform: it does not tell how much is left.
class FileLikeStream : public SystemStream {
public:
    explicit FileLikeStream(Bytes data) : data(std::move(data)) {}
    bool CanRead() const override { return true; }
    bool CanSeek() const override { return true; }
    bool CanWrite() const override { return true; }
    int64_t Length() override { return static_cast<int64_t>(data.size()); }
    void SetLength(int64_t length) override { data.resize(static_cast<std::size_t>(length)); }
    int64_t Position() override { return position; }
    void SetPosition(int64_t to) override { position = to; }
    // The origin is not used here: an offset counts from the start.
    int64_t Seek(int64_t offset, Origin) override { return position = offset; }
    int32_t Read(std::span<uint8_t> buffer) override {
        std::size_t count = 0;
        // The room in the buffer is tested before a byte is read, so a full buffer does not cost
        // the stream a byte.
        for (int32_t byte; count < buffer.size() && (byte = ReadByte()) != -1;) {
            buffer[count++] = static_cast<uint8_t>(byte);
        }
        return static_cast<int32_t>(count);
    }
    int32_t ReadByte() override { return position < Length() ? data[static_cast<std::size_t>(position++)] : -1; }
    // Appends at the end wherever the read position is.
    void Write(std::span<const uint8_t> bytes) override { data.insert(data.end(), bytes.begin(), bytes.end()); }
    void WriteByte(uint8_t byte) override { data.push_back(byte); }
    void Flush() override {}
    void Close() override { ++closed; }

    Bytes data;
    int64_t position = 0;
    int closed = 0;
};

// Brings only the one operation that every stream must.
class CountingStream : public InputStream {
public:
    using InputStream::Read;
    // Yields 0, 1, 2, 3 and then the end. Overriding this function alone would hide the overload
    // that takes a buffer, hence the using declaration.
    int32_t Read() override { return next_ < 4 ? next_++ : -1; }

private:
    int32_t next_ = 0;
};

TEST(ByteArrayInputStream, EndsWithMinusOne) {
    ByteArrayInputStream stream{Bytes()};
    Bytes buffer(4);
    EXPECT_EQ(stream.Available(), 0);
    EXPECT_EQ(stream.Read(), -1);
    EXPECT_EQ(stream.Read(buffer), -1);
    EXPECT_EQ(stream.Skip(10), 0);

    ByteArrayInputStream three(Hex("01 02 03"));
    // An empty buffer gets -1 although three bytes are waiting, so this answer alone does not
    // prove the end.
    EXPECT_EQ(three.Read({}), -1);
    EXPECT_EQ(three.Read(buffer), 3);
    EXPECT_EQ(buffer, Hex("01 02 03 00"));
}

TEST(ByteArrayInputStream, ReturnsToTheMarkHoweverMuchWasRead) {
    ByteArrayInputStream stream(Bytes(200, 7));
    stream.Skip(50);
    // The limit given to Mark does not bind a stream over memory: 100 bytes later Reset still
    // returns to offset 50, with 150 of 200 bytes ahead.
    stream.Mark(1);
    EXPECT_EQ(stream.Skip(100), 100);
    stream.Reset();
    EXPECT_EQ(stream.Available(), 150);
}

TEST(ByteArrayInputStream, ReadsTheCallersBytesAsTheyAreNow) {
    Bytes data = Hex("01 02 03 04");
    // The stream reads the caller's array in place, from index 1 and for two bytes. The array must
    // therefore outlive it, and the change to data[1] is seen. Positions count from that start,
    // not from the array's.
    ByteArrayInputStream stream(data, 1, 2);
    data[1] = 9;
    EXPECT_EQ(stream.Position(), 0);
    EXPECT_EQ(stream.Read(), 9);
    EXPECT_EQ(stream.Available(), 1);
    // Offset 3 and length 2 would end at 5 in an array of 4.
    EXPECT_THROW(ByteArrayInputStream(data, 3, 2), RangeError);
    // A position past the end is accepted and behaves like the end.
    stream.SetPosition(100);
    EXPECT_EQ(stream.Available(), 0);
    EXPECT_EQ(stream.Read(), -1);
}

TEST(ByteArrayOutputStream, KeepsItsBytesAfterClose) {
    ByteArrayOutputStream stream(16);
    // Only the low byte is kept: 0x1E3 becomes E3, the first of the three UTF-8 bytes of the
    // expected text.
    stream.Write(0x1E3);
    stream.Write(Hex("81 82"));
    stream.Close();
    EXPECT_EQ(stream.Size(), 3);
    EXPECT_EQ(stream.ToString(), "あ"[0] == '\xE3' ? "\xE3\x81\x82" : "");
    stream.Reset();
    EXPECT_TRUE(stream.ToByteArray().empty());
}

TEST(InputStream, WithoutItsOwnReadHasNothing) {
    InputStream stream;
    EXPECT_EQ(stream.Available(), 0);
    EXPECT_FALSE(stream.CanSeek());
    EXPECT_FALSE(stream.MarkSupported());
    // The base class can be created, but reading needs an override. Closing it does nothing
    // harmful.
    EXPECT_THROW(stream.Read(), StateError);
    EXPECT_THROW(stream.Reset(), IoError);
    EXPECT_THROW(stream.Position(), StateError);
    stream.Close();
}

TEST(InputStream, GathersSingleBytes) {
    CountingStream stream;
    Bytes buffer(3);
    // The base class fills a buffer by repeated single reads. When the data ends before the buffer
    // is full it answers -1, where the streams over memory and files return a short count.
    EXPECT_EQ(stream.Read(buffer), 3);
    EXPECT_EQ(buffer, Hex("00 01 02"));
    EXPECT_EQ(stream.Read(buffer), -1);  // one byte was left
}

TEST(InputStream, ReadsAStreamOfThePlatform) {
    const auto file = std::make_shared<FileLikeStream>(Hex("01 02 03 04"));
    const std::unique_ptr<InputStream> stream = InputStream::Wrap(file);
    // Zero does not mean the end here, so a caller must not use Available to decide whether to
    // read on.
    EXPECT_EQ(stream->Available(), 0);  // nobody knows
    EXPECT_EQ(stream->Skip(1), 1);
    stream->Mark(1);
    Bytes buffer(8);
    EXPECT_EQ(stream->Read(buffer), 3);
    EXPECT_EQ(stream->Read(buffer), -1);
    // The mark was set after one byte, so the next read gives the second byte, 2.
    stream->Reset();
    EXPECT_EQ(stream->Read(), 2);
    stream->Close();
    EXPECT_EQ(file->closed, 1);
}

TEST(InputStream, KeepsTheVersionsOfNestedRecords) {
    InputStream stream;
    // Popping with nothing pushed is allowed and leaves version 0. Otherwise each pop uncovers the
    // version of the enclosing record.
    stream.PopVersion();
    EXPECT_EQ(stream.Version(), 0);
    stream.PushVersion(2);
    stream.PushVersion(5);
    EXPECT_EQ(stream.Version(), 5);
    stream.PopVersion();
    EXPECT_EQ(stream.Version(), 2);
    stream.PopVersion();
    EXPECT_EQ(stream.Version(), 0);
}

TEST(WrappedSystemStream, ShowsOurStreamsToThePlatform) {
    ByteArrayInputStream bytes(Hex("01 02 03 04"));
    // The wrapper reads from the stream itself and shares its position, so bytes must stay alive
    // while it is used.
    const std::shared_ptr<SystemStream> system = bytes.GetWrappedStream();
    EXPECT_TRUE(system->CanRead());
    EXPECT_FALSE(system->CanWrite());
    EXPECT_EQ(system->ReadByte(), 1);
    // One byte has been read, so two further on is position 3, where the last byte waits.
    EXPECT_EQ(system->Seek(2, SystemStream::Origin::Current), 3);
    EXPECT_EQ(system->ReadByte(), 4);
    Bytes buffer(2);
    // The platform's convention for the end of a block read is 0, where InputStream would return
    // -1.
    EXPECT_EQ(system->Read(buffer), 0);
    EXPECT_THROW(system->Seek(0, SystemStream::Origin::End), StateError);

    // A stream that cannot go everywhere returns to its mark only.
    CountingStream counting;
    WrappedSystemStream narrow(counting);
    narrow.ReadByte();
    EXPECT_EQ(narrow.Position(), 1);
    EXPECT_THROW(narrow.SetPosition(3), StateError);
    // Going back to 0 is tried through Reset, which CountingStream inherits and which throws
    // IoError. Position 3 is refused as a StateError.
    EXPECT_THROW(narrow.SetPosition(0), IoError);
}

TEST(DataInputStream, ReadsNumbers) {
    ByteArrayInputStream bytes(
        Hex("02 FF FF 3042 FFFE FFFE 00000001 00000001 FFFFFFFFFFFFFFFE 3F800000 3FF0000000000000 0002 C3A9 07"));
    DataInputStream stream(bytes);
    // The byte is 02: a value other than 1 also counts as true.
    EXPECT_TRUE(stream.ReadBoolean());
    EXPECT_EQ(stream.ReadByte(), -1);
    EXPECT_EQ(stream.ReadUnsignedByte(), 255);
    EXPECT_EQ(stream.ReadChar(), u'あ');
    EXPECT_EQ(stream.ReadShort(), -2);
    EXPECT_EQ(stream.ReadUnsignedShort(), 0xFFFE);
    EXPECT_EQ(stream.ReadInt(), 1);
    // The same four bytes as before, 00 00 00 01, read lowest byte first: 0x01000000 is 16777216.
    EXPECT_EQ(stream.ReadIntLE(), 16777216);
    EXPECT_EQ(stream.ReadLong(), -2);
    EXPECT_EQ(stream.ReadFloat(), 1.0f);
    EXPECT_EQ(stream.ReadDouble(), 1.0);
    // The two bytes in front give the length in bytes, not characters.
    EXPECT_EQ(stream.ReadUTF(), "é");
    EXPECT_EQ(stream.Available(), 1);
    // One byte is left and a short needs two.
    EXPECT_THROW(stream.ReadShort(), EOFException);
}

TEST(DataInputStream, FillsShortFloatsAndTextsWithZeros) {
    ByteArrayInputStream half_float(Hex("3F 80"));
    // The missing bytes count as zeros, so 3F 80 becomes 3F800000, which is 1.0.
    EXPECT_EQ(DataInputStream(half_float).ReadFloat(), 1.0f);
    ByteArrayInputStream half_text(Hex("00 03 61"));
    // Three bytes are announced and one is there. The explicit length keeps the two zeros in the
    // expected string, which would otherwise end at the first.
    EXPECT_EQ(DataInputStream(half_text).ReadUTF(), std::string("a\0\0", 3));
}

TEST(DataOutputStream, WritesWhatTheInputReads) {
    const Bytes bytes = Written([](OutputStream& target) {
        DataOutputStream stream(target);
        stream.WriteBoolean(true);
        stream.WriteByte(0x1FF);
        stream.WriteChar(0x3042);
        stream.WriteShort(-2);
        stream.WriteUnsignedShort(0xFFFE);
        stream.WriteInt(1);
        stream.WriteLong(-2);
        stream.WriteFloat(1);
        stream.WriteDouble(1);
        stream.WriteUTF("");
        stream.WriteUTF("é");
        // The length has to fit two bytes, so 65535 is the limit. The refusal comes before
        // anything is written, as the expected bytes end with the text before it.
        EXPECT_THROW(stream.WriteUTF(std::string(65536, 'a')), ArgumentError);
    });
    EXPECT_EQ(bytes, Hex("01 FF 3042 FFFE FFFE 00000001 FFFFFFFFFFFFFFFE 3F800000 3FF0000000000000 0000 0002 C3A9"));
}

TEST(BitArrayOutputStream, PutsTheFirstBitLowest) {
    BitArrayOutputStream three;
    // The first bit has the value 1 and the third the value 4, which makes 05.
    for (const int bit : {1, 0, 1}) three.Write(bit);
    EXPECT_EQ(three.BitCount(), 3);
    EXPECT_EQ(three.ToByteArray(), Hex("05"));

    BitArrayOutputStream eight;
    for (const int bit : {1, 0, 0, 0, 0, 0, 0, 0}) eight.Write(bit);
    EXPECT_EQ(eight.Size(), 1);
    // ToByteArray also puts out the byte being filled, even when it has no bits yet, and that byte
    // stays in the stream. A second call therefore returns one byte more.
    EXPECT_EQ(eight.ToByteArray(), Hex("01 00"));
    EXPECT_EQ(eight.ToByteArray(), Hex("01 00 00"));
}

TEST(BitArrayInputStream, ReadsToTheEnd) {
    // The second argument skips whole bytes, so reading begins at 80. Its only set bit is the
    // highest and comes last, after seven zeros.
    BitArrayInputStream stream(Hex("00 80"), 1);
    EXPECT_EQ(stream.Skip(7), 7);
    EXPECT_EQ(stream.Read(), 1);
    EXPECT_EQ(stream.Read(), -1);
    BitArrayInputStream whole(Hex("00 80"));
    // Two bytes hold 16 bits, and Skip returns how many it really passed.
    EXPECT_EQ(whole.Skip(20), 16);
    EXPECT_EQ(whole.Read(), -1);
}

TEST(ByteListOutputStream, CrossesItsPieces) {
    Bytes data(300);
    // The values wrap from 255 to 0, so neighbouring bytes differ and a wrong offset shows in the
    // comparison.
    for (std::size_t i = 0; i < data.size(); ++i) data[i] = static_cast<uint8_t>(i + 1);
    ByteListOutputStream stream;
    stream.Write(std::span(data).first(100));
    stream.Write(std::span(data).subspan(100));
    EXPECT_EQ(stream.Size(), 300);
    EXPECT_EQ(stream.ToByteArray(), data);
    EXPECT_EQ(stream.ToByteArray(250, 10), Bytes(data.begin() + 250, data.begin() + 260));
    Bytes longer = data;
    longer.resize(600);
    // A range longer than the content is filled up with zeros.
    EXPECT_EQ(stream.ToByteArray(0, 600), longer);
    stream.Reset();
    EXPECT_EQ(stream.Size(), 0);
    // After Reset the stream can be written again, and none of the earlier bytes come back.
    stream.Write(5);
    EXPECT_EQ(stream.ToByteArray(), Hex("05"));
}

}  // namespace
}  // namespace library
