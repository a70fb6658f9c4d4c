/*
 * Holds StreamUtil to exact bytes: values are written to memory and compared with hex texts, and
 * fixed hex is read back into values. ReadFrom covers reading alone, while ExpectObject makes a
 * round trip that must also use up the stream. Other tests feed cut or impossible input and expect
 * an exception with the right type or text. The list of final steps outlives a call, so the tests
 * that fill it also run it empty. The last part checks, at compile time, which numbers WriteInt
 * accepts, and then arrays indexed by an enum.
 */
#include "library/io/streams/stream_util.h"

#include <gtest/gtest.h>

#include "library/io/enum_array.h"
#include "library/io/property.h"
#include "library/io/streams/system_stream.h"
#include "library/types/geometry/cylinder.h"
#include "library/types/errors.h"
#include "library/types/geometry/location.h"
#include "library/types/geometry/rect.h"
#include "library/types/geometry/size.h"
#include "library/types/masked/x_int.h"
#include "tests/library/io/hex.h"

namespace library {
namespace {

// The stream ends with this call, so read has to return something that owns its data. A plain
// function such as StreamUtil::ReadBoolean serves as well as a lambda.
template <class Read>
auto ReadFrom(std::string_view hex, Read read) {
    ByteArrayInputStream stream(Hex(hex));
    return read(stream);
}

// T is spelled out by callers whose literal would deduce another type: ExpectObject(-1, "FF")
// would test int32_t and expect four bytes.
template <class T>
void ExpectObject(const T& value, std::string_view hex) {
    EXPECT_EQ(Written([&](OutputStream& stream) { StreamUtil::WriteObject(stream, value); }), Hex(hex));
    ByteArrayInputStream stream(Hex(hex));
    EXPECT_EQ(StreamUtil::ReadObject<T>(stream), value) << hex;
    // A reader that stops early or late would shift every field behind this one, even if the value
    // itself came out right.
    EXPECT_EQ(stream.Available(), 0) << hex;
}

// Gives the message of the EOFException, or an empty text if the read succeeds. Other exceptions
// pass through and fail the test.
std::string EofText(std::string_view hex, int32_t size) {
    try {
        ReadFrom(hex, [&](InputStream& stream) { return StreamUtil::Read(stream, size); });
    } catch (const EOFException& error) { return error.what(); }
    return "";
}

// Has a single field of four bytes, so that the presence byte in front of it is easy to see in the
// hex.
struct Walker : ISerializable {
    int32_t id = 0;
    void Serialize(OutputStream& stream) override { StreamUtil::WriteInt(stream, id); }
    void Deserialize(InputStream& stream) override { id = StreamUtil::ReadInt(stream); }
};

// The gap leaves 2 without a name, yet it still takes a place in an EnumArray. END follows Winter
// and so is 4, the length that the array reports.
enum class Season { Spring, Summer, Winter = 3, END };
std::string_view EnumName(Season season) { return season == Season::Winter ? "Winter" : "Other"; }

TEST(StreamUtil, StoresEachKindOfValue) {
    ExpectObject(true, "01");
    ExpectObject<int8_t>(-1, "FF");
    ExpectObject<uint8_t>(255, "FF");
    ExpectObject<int16_t>(-2, "FFFE");
    ExpectObject<uint16_t>(0xFFFE, "FFFE");
    ExpectObject<int32_t>(1, "00000001");
    ExpectObject<uint32_t>(0xFFFFFFFF, "FFFFFFFF");
    ExpectObject<int64_t>(1, "0000000000000001");
    ExpectObject(1.0f, "3F800000");
    ExpectObject(1.0, "3FF0000000000000");
    // An enum goes out as its number in four bytes, high byte first.
    ExpectObject(Season::Winter, "00000003");
    // Texts carry their length in bytes, not in characters. A length of -1 marks an absent text,
    // which keeps it apart from an empty one with length 0.
    ExpectObject(std::string("abc"), "00000003 616263");
    ExpectObject(std::optional<std::string>(), "FFFFFFFF");
    ExpectObject(std::optional<std::string>(""), "00000000");
    ExpectObject(XInt(7), "00000007");
    ExpectObject(XLong(-1), "FFFFFFFFFFFFFFFF");
    // Points and arrays start with a presence byte instead, 01 here; an absent array is the single
    // byte 00.
    ExpectObject(Point(1, 2, 3), "01 00000001 00000002 00000003");
    ExpectObject(std::vector<int32_t>{7}, "01 00000001 00000007");
    ExpectObject(std::vector<bool>{true, false}, "01 00000002 01 00");
    ExpectObject(std::optional<std::vector<int16_t>>(), "00");
    // The texts inside an array get no presence byte of their own, since the length FFFFFFFF
    // already says that one is absent.
    ExpectObject(std::vector<std::optional<std::string>>{"a", std::nullopt}, "01 00000002 00000001 61 FFFFFFFF");
}

TEST(StreamUtil, ReadsOtherFormsOfNumbers) {
    // Only a check for exactly 1 gives this answer; a check for "not zero" would turn 02 into
    // true.
    EXPECT_FALSE(ReadFrom("02", StreamUtil::ReadBoolean));
    EXPECT_EQ(ReadFrom("0100", StreamUtil::ReadShortLE), 1);
    EXPECT_EQ(ReadFrom("01000000", StreamUtil::ReadIntLE), 1);
    EXPECT_EQ(ReadFrom("FEFFFFFFFFFFFFFF", StreamUtil::ReadLongLE), -2);
    // 0x3A98 is 15000 and comes back as 1.5, so this form is an integer that counts
    // ten-thousandths, not the bits of a float.
    EXPECT_EQ(ReadFrom("00003A98", StreamUtil::ReadFloat_iOS_OLD), 1.5f);
}

TEST(StreamUtil, TellsAbsentBytesFromEmptyOnes) {
    const auto write = [](std::optional<Bytes> data) {
        // The last argument asks for a length in front of the bytes, and with it absent data can
        // be stored at all.
        return Written([&](OutputStream& stream) { StreamUtil::Write(stream, data, true); });
    };
    EXPECT_EQ(write(std::nullopt), Hex("FFFFFFFF"));
    EXPECT_EQ(write(Bytes()), Hex("00000000"));
    const auto read = [](InputStream& stream) { return StreamUtil::Read(stream, true); };
    EXPECT_EQ(ReadFrom("FFFFFFFF", read), std::nullopt);
    EXPECT_EQ(ReadFrom("00000000", read), Bytes());
    EXPECT_EQ(ReadFrom("00000002 0102 03", read), Hex("0102"));
    // Without the flag there is no length to read, so everything left in the stream is the answer.
    // With it, the line above leaves the 03 behind.
    EXPECT_EQ(ReadFrom("0102 03", [](InputStream& stream) { return StreamUtil::Read(stream); }), Hex("010203"));
}

TEST(StreamUtil, TellsWhereDamagedDataEnds) {
    EXPECT_EQ(EofText("00 00 01", 4), "request[4] read[3]");
    EXPECT_EQ(EofText("", 1), "request[1] read[0]");
    EXPECT_EQ(EofText("00 00 01", 0x7FFFFFFF), "request[2147483647] read[3]");  // and takes no memory for it
    // The length is -2. Only -1 stands for an absent text, so other negative lengths count as a
    // broken format and not as a missing end.
    EXPECT_THROW(ReadFrom("FFFFFFFE 00", StreamUtil::ReadString), FormatError);
    // The count promises 2147483647 elements of eight bytes, but one byte follows: the read has to
    // end in EOFException.
    EXPECT_THROW(ReadFrom("7FFFFFFF 00",
                          [](InputStream& stream) { return StreamUtil::ReadArray<std::vector<int64_t>>(stream, 4); }),
                 EOFException);
    // With a count one byte wide, FE is -2 as well and is refused like the negative length of a
    // text.
    EXPECT_THROW(
        ReadFrom("FE", [](InputStream& stream) { return StreamUtil::ReadArray<std::vector<bool>>(stream, 1); }),
        FormatError);
}

TEST(StreamUtil, ReadsRecordsWithAndWithoutAVersion) {
    EXPECT_EQ(Written([](OutputStream& stream) { StreamUtil::WriteVersion(stream, 2); }), Hex("564552 00000002"));
    // An accepted header is consumed, a refused one is given back whole, which left shows. The
    // count 0x3E8 is 1000 and passes with one byte still to come; 0x3E9 is 1001, so the version
    // becomes 0 and all 7 bytes remain. Negative versions, other leading bytes and a header cut
    // short end the same way.
    const struct {
        std::string_view bytes;
        int32_t version;
        int32_t left;
    } cases[] = {
        {"564552 00000002", 2, 0}, {"564552 000003E8 07", 1000, 1}, {"564552 000003E9", 0, 7},
        {"564552 FFFFFFFF", 0, 7}, {"564558 00000002", 0, 7},       {"564552 000000", 0, 6},
    };
    for (const auto& one : cases) {
        ByteArrayInputStream stream(Hex(one.bytes));
        // An outer version that is not 0 shows that a record without a header really sets 0
        // instead of leaving the old value.
        stream.PushVersion(9);
        {
            // The result holds the version on the stream for as long as it lives, and the 9
            // returns when the block ends. Without a variable it would be gone before the next
            // line.
            const auto version = StreamUtil::ReadVersion(stream);
            EXPECT_EQ(stream.Version(), one.version) << one.bytes;
            EXPECT_EQ(stream.Available(), one.left) << one.bytes;
        }
        EXPECT_EQ(stream.Version(), 9);
    }
}

TEST(StreamUtil, LeavesAnObjectAloneAtTheEndOfTheData) {
    Walker walker;
    walker.id = 5;
    ByteArrayInputStream stream(Hex("01 00000007 00"));
    EXPECT_TRUE(StreamUtil::ReadObject(stream, walker));
    EXPECT_EQ(walker.id, 7);
    // This takes the stored 00, which means that no object was written.
    EXPECT_FALSE(StreamUtil::ReadObject(stream, walker));
    // Now nothing is left to read. That counts as true and leaves the id at 7, unlike the stored
    // absence before it.
    EXPECT_TRUE(StreamUtil::ReadObject(stream, walker));
    EXPECT_EQ(walker.id, 7);
    // An array at the end of the data falls back to the default that the caller passes.
    EXPECT_EQ(StreamUtil::ReadArray(stream, 4, std::vector{1, 2}), (std::vector{1, 2}));
}

TEST(StreamUtil, StoresSharedObjectsWithTheirPresence) {
    auto walkers = std::vector{std::make_shared<Walker>(), std::shared_ptr<Walker>()};
    walkers[0]->id = 3;
    // WriteArray starts with the bare count, four bytes wide here, without the presence byte that
    // WriteObject puts before an array. Each pointer then has its own: 01 and the fields, or 00
    // for null.
    const Bytes bytes = Written([&](OutputStream& stream) { StreamUtil::WriteArray(stream, walkers, 4); });
    EXPECT_EQ(bytes, Hex("00000002 01 00000003 00"));
    ByteArrayInputStream stream(bytes);
    const auto read = StreamUtil::ReadArray<decltype(walkers)>(stream, 4);
    // Ends the test on a wrong size, because the next lines index into the array.
    ASSERT_EQ(read.size(), 2u);
    EXPECT_EQ(read[0]->id, 3);
    EXPECT_EQ(read[1], nullptr);
}

TEST(StreamUtil, HoldsArraysToTheWidthOfTheirCount) {
    using Rows = std::vector<std::optional<std::vector<int32_t>>>;
    const Rows rows = {std::vector{7}, std::nullopt};
    // The width holds for the inner arrays too: 0002 rows, then 0001 element with the value 7,
    // then FFFF, the two-byte -1 for the absent row.
    const Bytes bytes = Written([&](OutputStream& stream) { StreamUtil::WriteArray(stream, rows, 2); });
    EXPECT_EQ(bytes, Hex("0002 0001 00000007 FFFF"));
    ByteArrayInputStream stream(bytes);
    EXPECT_EQ(StreamUtil::ReadArray<Rows>(stream, 2), rows);

    ByteArrayOutputStream narrow;
    // One byte of count and 126 of elements make 127. A count of 127 is already refused, although
    // a signed byte could hold it.
    StreamUtil::WriteArray(narrow, std::vector<bool>(126), 1);
    EXPECT_EQ(narrow.Size(), 127);
    try {
        StreamUtil::WriteArray(narrow, std::vector<bool>(127), 1);
        FAIL();
    } catch (const ArgumentError& error) {
        EXPECT_STREQ(error.what(), "StreamUtil.WriteArray : out of range 127 >= 127");
    }
    // The size has not moved, so the count is checked before the first byte goes out and a refused
    // array leaves no half record.
    EXPECT_EQ(narrow.Size(), 127);
}

TEST(StreamUtil, WritesSomeFormsThatNobodyReads) {
    // Here the name from EnumName is stored as a text, six bytes long, where WriteObject stores
    // the number 3.
    EXPECT_EQ(Written([](OutputStream& stream) { StreamUtil::WriteEnum(stream, Season::Winter); }),
              Hex("00000006 57696E746572"));
    // The leading byte is turned round in this form: 01 means absent and 00 means that counts and
    // values follow.
    EXPECT_EQ(Written([](OutputStream& stream) { StreamUtil::WriteDoubleIntArray(stream, std::nullopt); }), Hex("01"));
    EXPECT_EQ(Written([](OutputStream& stream) { StreamUtil::WriteDoubleIntArray(stream, {{{5}}}); }),
              Hex("00 00000001 00000001 00000005"));
}

TEST(StreamUtil, WritesTheFieldsOfEmptyValuesToo) {
    const Bytes bytes = Written([](OutputStream& stream) { StreamUtil::WritePoint(stream, Point::Null); });
    // Three ints of zero and no presence byte. Nothing in them says that the point was empty, so
    // it is read back as an ordinary one.
    EXPECT_EQ(bytes, Bytes(12));
    ByteArrayInputStream stream(bytes);
    EXPECT_FALSE(StreamUtil::ReadPoint(stream).IsEmpty());

    const CylinderF cylinder(1, 2, 3, 4, 5);
    const Bytes floats = Written([&](OutputStream& out) { StreamUtil::WriteCylinderF(out, cylinder); });
    EXPECT_EQ(floats, Hex("3F800000 40000000 40400000 40800000 40A00000"));
    ByteArrayInputStream float_stream(floats);
    EXPECT_EQ(StreamUtil::ReadCylinderF(float_stream), cylinder);
}

// Offers the ToId and FromId that WriteId and ReadId work with. The rows are static, so a row read
// back can be compared by address. FromId takes 0 and 1 only; the stored -1 has to become nullptr
// before it gets there.
struct Row {
    int32_t id;
    int32_t ToId() const { return id; }
    static Row* FromId(int32_t id) {
        static Row rows[] = {{0}, {1}};
        return &rows[id];
    }
};

TEST(StreamUtil, StoresRowsOfTablesByTheirId) {
    const Bytes bytes = Written([](OutputStream& stream) {
        StreamUtil::WriteId(stream, Row::FromId(1));
        // The type has to be named, since nullptr tells nothing about the table.
        StreamUtil::WriteId<Row>(stream, nullptr);
    });
    EXPECT_EQ(bytes, Hex("00000001 FFFFFFFF"));
    ByteArrayInputStream stream(bytes);
    EXPECT_EQ(StreamUtil::ReadId<Row>(stream), Row::FromId(1));
    EXPECT_EQ(StreamUtil::ReadId<Row>(stream), nullptr);
}

TEST(StreamUtil, RunsTheFinalStepsInTheirOrder) {
    std::string order;
    StreamUtil::AddFinalDeserialize([&] { order += 'x'; });
    StreamUtil::ClearFinalDeserialize();
    // This step adds twenty more while the list is being run. They must run in the same pass, but
    // behind b, which was there before them.
    StreamUtil::AddFinalDeserialize([&] {
        order += 'a';
        for (int i = 0; i < 20; ++i) StreamUtil::AddFinalDeserialize([&] { order += 'c'; });
    });
    StreamUtil::AddFinalDeserialize([&] { order += 'b'; });

    // Opens a list of its own for a nested graph. The matching Pop runs that list alone, hence
    // "1", and the outer steps go on waiting.
    StreamUtil::PushFinalDeserialize();
    StreamUtil::AddFinalDeserialize([&] { order += '1'; });
    StreamUtil::PopFinalDeserialize();
    EXPECT_EQ(order, "1");
    StreamUtil::ExecuteFinalDeserialize();
    EXPECT_EQ(order, "1ab" + std::string(20, 'c'));
    // A step runs once: with both lists used up, neither call adds to the 1 + 2 + 20 letters.
    StreamUtil::ExecuteFinalDeserialize();
    StreamUtil::PopFinalDeserialize();
    EXPECT_EQ(order.size(), 23u);
}

TEST(StreamUtil, RunsTheStepsAroundAGraphThatFailed) {
    bool ran = false;
    StreamUtil::AddFinalDeserialize([&] { ran = true; });
    StreamUtil::PushFinalDeserialize();
    StreamUtil::AddFinalDeserialize([] { throw FormatError("no such building"); });
    // The exception comes through, but the inner list has to be gone by then, or the call below
    // would not reach the outer step.
    EXPECT_THROW(StreamUtil::PopFinalDeserialize(), FormatError);
    StreamUtil::ExecuteFinalDeserialize();
    EXPECT_TRUE(ran);
}

TEST(StreamUtil, KeepsATextWithABrokenCharacter) {
    // Six characters of three bytes make 18, so 17 leave two bytes of the last one. Each of the
    // two becomes its own U+FFFD.
    const std::string cut = std::string("平安京の山田").substr(0, 17);  // one byte is missing
    const std::string kept = "平安京の山\uFFFD\uFFFD";
    ByteArrayInputStream text(Written([&](OutputStream& stream) { StreamUtil::WriteString(stream, cut); }));
    EXPECT_EQ(StreamUtil::ReadString(text), kept);

    // A Property goes through bytes as well and has to mend the text in the same way.
    Property saved, loaded;
    saved.strs = {cut};
    loaded.Load(saved.ToByteArray());
    EXPECT_EQ(loaded.strs, std::vector{kept});
}

// True if WriteInt can be called with this type. Refusals are errors of the compiler, so they can
// only be tested by asking like this.
template <class Number>
concept FitsInt = requires(OutputStream& stream, const Number& number) {
    StreamUtil::WriteInt(stream, number);
};
static_assert(FitsInt<int32_t> && FitsInt<uint32_t> && FitsInt<uint8_t> && FitsInt<XInt>);
// A wider or fractional number would lose part of its value without a word; callers have to
// convert a size themselves.
static_assert(!FitsInt<int64_t> && !FitsInt<std::size_t> && !FitsInt<float> && !FitsInt<XLong>);

TEST(EnumArray, HasAPlaceForEachValue) {
    // Only two values are given, so the places 2 and 3 start at zero. The vector is gone after
    // this line, and the array must have its own copy.
    EnumInts<Season> scores(std::span<const int32_t>(std::vector{1, 2}));
    EXPECT_EQ(scores.Length(), 4);
    scores[Season::Winter] = 9;
    EXPECT_EQ(scores[3], 9);
    EXPECT_THROW(scores[4], RangeError);
    EXPECT_EQ(Written([&](OutputStream& stream) { scores.Serialize(stream); }),
              Hex("00000004 00000001 00000002 00000000 00000009"));

    // Five numbers for four places: the fifth is read and dropped, so that the stream stands right
    // at the FF.
    ByteArrayInputStream longer(Hex("00000005 00000005 00000006 00000007 00000008 00000009 FF"));
    scores.Deserialize(longer);
    EXPECT_EQ(longer.Available(), 1);
    EXPECT_EQ(scores[Season::Winter], 8);
    // A single number replaces place 0 only, and place 1 keeps the 6 from the longer data.
    ByteArrayInputStream shorter(Hex("00000001 00000001"));
    scores.Deserialize(shorter);
    EXPECT_EQ(scores[0], 1);
    EXPECT_EQ(scores[1], 6);

    EnumStrs<Season> names;
    EXPECT_EQ(Written([&](OutputStream& stream) { names.Serialize(stream); }),
              Hex("00000004 FFFFFFFF FFFFFFFF FFFFFFFF FFFFFFFF"));
}

}  // namespace
}  // namespace library
