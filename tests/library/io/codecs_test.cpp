/*
 * Holds the codecs to fixed bytes and to simple models written out here, and also checks that what
 * was packed can be restored. Test data comes from a seeded generator, so a failure repeats with
 * the same bytes. The key of Encrypter is shared by the whole program: the tests that change it
 * work through a sequence of states in which each step builds on the one before. Damaged input has
 * to end in a definite error or an empty result.
 */
#include <gtest/gtest.h>

#include <random>

#include "library/io/codecs/base64.h"
#include "library/io/codecs/compressor.h"
#include "library/io/codecs/crc64.h"
#include "library/io/codecs/encode_util.h"
#include "library/io/codecs/encrypter.h"
#include "library/io/codecs/md5.h"
#include "library/types/errors.h"
#include "tests/library/io/hex.h"

namespace library {
namespace {

// The standard fixes the sequence of std::mt19937 for a given seed, so the bytes are the same on
// each platform. The lowest eight bits of each number are kept.
Bytes RandomBytes(std::size_t size, uint32_t seed) {
    std::mt19937 random(seed);
    Bytes bytes(size);
    for (uint8_t& byte : bytes) byte = static_cast<uint8_t>(random());
    return bytes;
}

// Byte by byte, as the format defines it.
int64_t PlainCheckValue(std::span<const uint8_t> data) {
    // Held in 64 bits, so the start value is positive and the shifts below bring in zeros from
    // above.
    int64_t crc = 0xFFFFFFFF;
    for (const uint8_t byte : data) {
        int64_t entry = (byte ^ crc) & 0xFF;
        // A low bit of zero brings in the polynomial, where the common CRC-32 does so for a one.
        // The results therefore differ: "123456789" gives C6DD3518 here and CBF43926 there, and a
        // standard CRC routine can't take its place.
        for (int i = 0; i < 8; ++i) entry = (entry & 1) == 0 ? entry >> 1 ^ 0xEDB88320 : entry >> 1;
        crc = entry ^ crc >> 8;
    }
    return crc ^ 0xFFFFFFFF;
}

TEST(CRC64, GivesTheCheckValueOfTheFormat) {
    EXPECT_EQ(CRC64::GetValue({}), 0);
    EXPECT_EQ(CRC64::GetValue(Ascii("abc")), 0x359A67D0);
    EXPECT_EQ(CRC64::GetValue(Ascii("123456789")), 0xC6DD3518);
    // Running through all lengths below 100 covers the leftover bytes of an implementation that
    // takes several at a time.
    for (std::size_t size = 0; size < 100; ++size) {
        const Bytes data = RandomBytes(size, 1);
        EXPECT_EQ(CRC64::GetValue(data), PlainCheckValue(data)) << size;
    }
}

TEST(CRC64, GoesOnFromAnyRunningValue) {
    const Bytes data = RandomBytes(100, 2);
    // Update works on the raw running value, so the start value and the final inversion are left
    // to the caller. 37 is odd, which makes the second part start off any even boundary.
    const int64_t half = CRC64::Update(0xFFFFFFFF, std::span(data).first(37));
    EXPECT_EQ(CRC64::Update(half, std::span(data).subspan(37)) ^ 0xFFFFFFFF, CRC64::GetValue(data));
    // Wide and negative values shift down byte by byte.
    EXPECT_EQ(CRC64::Update(0x0100000000000000, Bytes(1, 0xFF)), 0x0001000000000000);
    // The lowest byte FF gives an entry of 0, and -1 shifted down with its sign stays -1, so the
    // value survives any number of zero bytes.
    EXPECT_EQ(CRC64::Update(-1, Bytes(100, 0)), -1);
}

TEST(Encrypter, RepeatsTheKeyFromTheFirstByteOn) {
    // The key lengths lie on both sides of 2048 and reach from one byte to more than some of the
    // data, so the key is cut off, fits or repeats many times.
    for (const std::size_t key_size : {1, 3, 16, 2047, 2048, 5000}) {
        const Bytes key = RandomBytes(key_size, 3);
        for (const std::size_t size : {0, 1, 2, 100, 4096, 9999}) {
            Bytes expected = RandomBytes(size, 4);
            Bytes data = expected;
            for (std::size_t i = 0; i < size; ++i) expected[i] ^= key[i % key_size];
            Encrypter::Encode(data, key);
            EXPECT_EQ(data, expected) << key_size << ' ' << size;
        }
    }
    Bytes data = Hex("01");
    // An empty key is an error as soon as there is a byte to change; with no data, as in the last
    // call, it passes.
    EXPECT_THROW(Encrypter::Encode(data, Bytes()), RangeError);
    Encrypter::Encode({}, Bytes());
}

TEST(Encrypter, ChangesBetweenKeys) {
    // Encodes one zero byte. As 0 xor k is k, the result is the first byte of the key in force.
    const auto current = [] {
        Bytes data(1);
        Encrypter::Encode(data);
        return data[0];
    };
    const auto key = [](uint8_t byte) { return std::make_shared<Bytes>(1, byte); };
    EXPECT_EQ(current(), 0);
    // Neither call has anything to bring back yet, and the key stays as it was.
    Encrypter::PopEncryptionKey();
    Encrypter::RestoreKey();
    EXPECT_EQ(current(), 0);

    const auto shared = key(1);
    Encrypter::SetEncryptionKey(shared);
    Encrypter::PushEncryptionKey(key(2));
    EXPECT_EQ(current(), 2);
    Encrypter::PopEncryptionKey();
    EXPECT_EQ(current(), 1);
    // Encrypter holds the key by pointer, so a change made through another owner takes effect at
    // once.
    shared->front() = 5;
    EXPECT_EQ(current(), 5);

    Encrypter::BackupKey();
    Encrypter::PushEncryptionKey(key(3));
    // Setting a key after a push replaces it for good: the pop leaves 4 and does not return to 5.
    // The backup is kept apart from this and still brings back the shared key.
    Encrypter::SetEncryptionKey(key(4));
    Encrypter::PopEncryptionKey();
    EXPECT_EQ(current(), 4);
    Encrypter::RestoreKey();
    EXPECT_EQ(current(), 5);

    // A null key may be set, and the error comes with its first use. The line after it leaves a
    // usable key for later tests.
    Encrypter::SetEncryptionKey(Encrypter::Key());
    EXPECT_THROW(current(), NullError);
    Encrypter::SetEncryptionKey(key(0));
}

TEST(Compressor, WritesTheSharedFormat) {
    // The first four bytes count the bits that follow: hex 24 is 36 bits, which fill five bytes.
    // "a" and "aaaa" share their packed bytes and differ in the count alone, 21 against 24, one
    // bit for each further letter.
    EXPECT_EQ(Compressor::Compress(Ascii("abc")), Hex("00000024 1473CCB008"));
    EXPECT_EQ(Compressor::Compress(Ascii("a")), Hex("00000015 861906"));
    EXPECT_EQ(Compressor::Compress(Ascii("aaaa")), Hex("00000018 861906"));
    EXPECT_TRUE(Compressor::Compress({}).empty());
    EXPECT_TRUE(Compressor::Expand({}).empty());
}

TEST(Compressor, RestoresWhatItPacked) {
    std::vector<Bytes> cases = {Ascii("a"), Ascii("aaaa"), Ascii("abc"), RandomBytes(5000, 5)};
    cases.emplace_back();
    // All 256 values once each, so none is more frequent than another and the tree is as even as
    // it can be.
    for (int i = 0; i < 256; ++i) cases.back().push_back(static_cast<uint8_t>(i));
    // The steepest tree: each value as often as the two before it together.
    cases.emplace_back();
    // The counts run 1, 1, 2, 3, 5 and so on, which makes the codes of the rare values very long.
    // The pair is built from the old a and b before either is assigned.
    for (std::size_t value = 0, a = 1, b = 1; value < 24; ++value, std::tie(a, b) = std::pair(b, a + b)) {
        cases.back().insert(cases.back().end(), a, static_cast<uint8_t>(value));
    }
    for (const Bytes& data : cases) EXPECT_EQ(Compressor::Expand(Compressor::Compress(data)), data);
}

TEST(Compressor, RefusesDamagedData) {
    for (const std::string_view damaged : {
             "00 00",                // no count
             "00000024 1473CCB0",    // fewer bits than it says
             "FFFFFFFF 1473CCB008",  //
             "00000024 FFFFFFFFFF",  // a single leaf
             "00000028 0000000000",  // a tree without leaves
             "0000000C 020C",        // a way to the right where nothing is
         }) {
        EXPECT_THROW(Compressor::Expand(Hex(damaged)), FormatError) << damaged;
    }
    // The first four bytes read 007F0000, or 8323072 bits, and the array has room for that many.
    // The count therefore holds, and the long run of zeros itself has to be refused; a reader that
    // called itself for each bit could run out of stack here.
    EXPECT_THROW(Compressor::Expand([] {
                     Bytes zeros(1 << 20);
                     zeros[1] = 0x7F;
                     return zeros;
                 }()),
                 FormatError);
}

TEST(Base64, FillsTheLastGroup) {
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {"\xFB\xFF", "+/8="}};
    for (const auto& [text, encoded] : cases) {
        EXPECT_EQ(Base64::Encode(text), encoded);
        EXPECT_EQ(Base64::Decode(encoded), Ascii(text));
    }
    EXPECT_EQ(Base64::Decode(" Zm\r\n9v\t"), Ascii("foo"));
    // Covers incomplete groups, filling that is too long, misplaced or followed by more text, the
    // "-" of the URL alphabet and a character outside ASCII.
    for (const std::string_view bad : {"Z", "Zg", "Zg=", "Zg===", "Z===", "====", "=Zg=", "Zg==Zg==", "Zm9-", "あ"}) {
        EXPECT_EQ(Base64::Decode(bad), std::nullopt) << bad;
    }
}

TEST(MD5, GivesTheKnownDigests) {
    EXPECT_EQ(MD5::GetValue({}), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(MD5::GetValue(Ascii("message digest")), "f96b697d7cb7938d525a2f31aaf161d0");
    EXPECT_EQ(MD5::GetValue(Ascii("12345678901234567890123456789012345678901234567890123456789012345678901234567890")),
              "57edf4a22be3c955ac49da2e2107b67a");
    // 56 bytes and the closing mark leave 7 of the 64 in a block, one too few for the 8 bytes of
    // the length.
    EXPECT_EQ(MD5::GetValue(Bytes(56, 'a')), "3b0c8ac703f828b04c6c197006d17218");  // the number of bits needs a block
}

TEST(EncodeUtil, PutsTheMostSignificantByteFirstWhenAsked) {
    EXPECT_EQ(EncodeUtil::IntToByteAry(258, true), Hex("00000102"));
    EXPECT_EQ(EncodeUtil::IntToByteAry(258, false), Hex("02010000"));
    EXPECT_EQ(EncodeUtil::LongToByteAry(-2, true), Hex("FFFFFFFFFFFFFFFE"));
    // Five bytes are given and the first four are read; the FF behind them is ignored. Fewer than
    // four is an error, as checked further down.
    EXPECT_EQ(EncodeUtil::ByteAryToInt(Hex("00000100FF"), true), 256);
    EXPECT_EQ(EncodeUtil::ByteAryToUShort(EncodeUtil::ShortToByteAry(-1, true), true), 65535);
    EXPECT_EQ(EncodeUtil::ByteAryToFloat(EncodeUtil::FloatToByteAry(1.5f, false), false), 1.5f);
    EXPECT_EQ(EncodeUtil::ByteAryToDouble(EncodeUtil::DoubleToByteAry(1.5, true), true), 1.5);
    EXPECT_THROW(EncodeUtil::ByteAryToInt(Hex("000001"), true), ArgumentError);
    Bytes small(3);
    EXPECT_THROW(EncodeUtil::IntToByteAry(1, small, true), RangeError);

    Bytes data = Hex("010203");
    // With a count below the full length the reversed front comes back as a new array and the data
    // keeps its order. With all three bytes, as below, the data itself is turned round.
    EXPECT_EQ(EncodeUtil::ConvertEndian(data, 2), Hex("0201"));
    EXPECT_EQ(data, Hex("010203"));
    EncodeUtil::ConvertEndian(data, 3);
    EXPECT_EQ(data, Hex("030201"));
}

}  // namespace
}  // namespace library
