// Damaged bytes for every reader of stored or received data.
#include "tests/fuzz.h"

#include "engine/testing/test_host.h"
#include "library/io/codecs/base64.h"
#include "library/io/streams/bit_array_stream.h"
#include "library/io/codecs/compressor.h"
#include "library/io/config.h"
#include "library/io/streams/data_stream.h"
#include "library/io/enum_array.h"
#include "library/io/codecs/jar_deflater.h"
#include "library/io/codecs/jar_inflater.h"
#include "library/io/property.h"
#include "library/io/storage/record_store.h"
#include "library/io/storage/storage.h"
#include "library/io/version_code.h"
#include "library/types/geometry/point.h"
#include "library/types/scope_exit.h"
#include "library/types/masked/x_int.h"
#include "tests/library/io/hex.h"

namespace library {
namespace {

enum class Kind { First, Second, END };

class Damaged : public testing::Test {
protected:
    // Thousands of refusals need no line each.
    Damaged() { Config::PRINT = false; }
    // PRINT is static and outlives the fixture, so it is switched on again for the tests that
    // follow.
    ~Damaged() override { Config::PRINT = true; }

    engine::TestHost host;
};

TEST_F(Damaged, Streams) {
    // A well-formed stream with one piece for each reader below. The reads follow the order of the
    // writes; otherwise even undamaged bytes would be refused early and the later readers would
    // hardly be reached.
    const Bytes sample = Written([](OutputStream& stream) {
        StreamUtil::WriteVersion(stream, 1);
        StreamUtil::WriteString(stream, "京都");
        StreamUtil::WriteObject(stream, std::vector<std::vector<std::string>>{{"a", "b"}, {}});
        StreamUtil::WriteObject(stream, std::vector<Point>{{1, 2}});
        // The trailing 2 has to be the same in WriteArray and ReadArray, or the two sides disagree
        // about the layout.
        StreamUtil::WriteArray(stream, std::vector<XLong>(3), 2);
        EnumStrs<Kind>().Serialize(stream);
        StreamUtil::WriteBoolean(stream, true);
        StreamUtil::Write(stream, Hex("0102"), true);
    });
    Fuzz({sample}, [](std::span<const uint8_t> bytes) {
        ByteArrayInputStream stream(bytes);
        const auto version = StreamUtil::ReadVersion(stream);
        StreamUtil::ReadString(stream);
        StreamUtil::ReadObject<std::vector<std::vector<std::string>>>(stream);
        StreamUtil::ReadObject<std::vector<Point>>(stream);
        StreamUtil::ReadArray<std::vector<XLong>>(stream, 2);
        EnumStrs<Kind>().Deserialize(stream);
        StreamUtil::ReadBoolean(stream);
        StreamUtil::Read(stream, true);
    });
}

TEST_F(Damaged, DataStreams) {
    const Bytes sample = Written([](OutputStream& target) {
        DataOutputStream stream(target);
        stream.WriteUTF("京都");
        stream.WriteDouble(1);
        stream.WriteInt(5);
    });
    Fuzz({sample}, [](std::span<const uint8_t> bytes) {
        ByteArrayInputStream source(bytes);
        DataInputStream stream(source);
        stream.ReadUTF();
        stream.ReadDouble();
        // The length to skip comes from the data itself: 5 in the intact sample, but possibly huge
        // or negative in a damaged one.
        stream.SkipBytes(stream.ReadInt());
        BitArrayInputStream(Bytes(bytes.begin(), bytes.end())).Skip(100);
    });
}

TEST_F(Damaged, SaveTrees) {
    Property child;
    child.ints = {1, 2, 3};
    child.strs = {"京都", "", "a"};
    // The block starts as a copy of the child and then gets two children of its own and a missing
    // entry in bins, so the saved bytes hold nesting as well as an absent value.
    Property block = child;
    block.lngs = {5};
    block.pros = {child, child};
    block.bins = {Hex("0102"), std::nullopt};
    Fuzz({block.ToByteArray(), child.ToByteArray()}, [&](std::span<const uint8_t> bytes) {
        Property().Load(bytes);
        // The old format is read into a filled Property, not an empty one. The copy is made anew
        // in each run, so that what one damaged input leaves behind cannot affect the next.
        Property shaped = block;
        shaped.Load_iOS_OLD(bytes);
    });
}

TEST_F(Damaged, Archives) {
    JarDeflater archive;
    archive.Add("a.txt", Ascii("hi"));
    archive.Add("Img/京.png", Hex("00000001"));
    Fuzz({archive.ToByteArray()}, [](std::span<const uint8_t> bytes) {
        JarInflater jar(Bytes(bytes.begin(), bytes.end()));
        // The names come from the damaged archive, so opening each of them also tests entries
        // whose listing was readable but whose content may not be.
        for (const std::string& name : jar.GetFiles()) {
            VersionCode code(1);
            code.OpenRead(jar, name);
        }
    });
}

TEST_F(Damaged, CompressedData) {
    Fuzz({Compressor::Compress(Ascii("abc")), Compressor::Compress(Ascii("いろはにほへと"))},
         [](std::span<const uint8_t> bytes) {
             const Bytes data = Compressor::Expand(bytes);
             // Whatever Expand accepts must survive a round trip: compressing the result and
             // expanding it again has to give the same bytes.
             if (Compressor::Expand(Compressor::Compress(data)) != data) ADD_FAILURE();
             Base64::Decode(bytes);
         });
}

TEST_F(Damaged, Records) {
    const auto store = RecordStore::OpenRecordStore(0);
    store->WriteRecord(0, Ascii("payload"));
    store->WriteRecord(1, Ascii("another"));
    // The file behind store 0, taken after both records are in it, so that damage can hit either
    // record or what surrounds them.
    const Bytes record = host.files.files["rs/0000"];
    const std::vector<Bytes> samples = {record, RecordStore::ReadAllRecords({}, false),
                                        RecordStore::ReadAllRecords({}, true)};
    Fuzz(samples, [&](std::span<const uint8_t> bytes) {
        // Replaces the store's file with the damaged bytes behind the back of the open store.
        Storage::Write(Storage::MEDIA_RECORDSTORE, true, "0000", bytes);
        // Caught here because an error that left the lambda would keep these bytes from
        // WriteAllRecords below.
        try {
            store->ReadRecord(0);
        } catch (const Error&) {}
        // The store lives through all runs, and accepted input can add records to it. Emptying it
        // above 20 keeps the runs from getting slower and slower.
        if (store->GetNumRecords() > 20) store->RemoveAllRecord();
        RecordStore::WriteAllRecords(bytes);
    });
}

}  // namespace
}  // namespace library
