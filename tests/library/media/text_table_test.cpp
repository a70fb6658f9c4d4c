#include "library/media/text_table.h"

#include <gtest/gtest.h>

#include "engine/testing/test_host.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/codecs/jar_deflater.h"
#include "library/io/codecs/jar_inflater.h"
#include "library/io/streams/stream_util.h"
#include "library/types/errors.h"

namespace library {
namespace {

constexpr int32_t HEAD = TextTable::USERHEAD;

class TextTableTest : public ::testing::Test {
protected:
    TextTableTest() { Read({}); }
    ~TextTableTest() override {
        Read({});
        TextTable::SetTag("");
    }

    static void Read(const Bytes& bytes) {
        ByteArrayInputStream stream(bytes);
        TextTable::Deserialize(stream);
    }
    static Bytes Write() {
        ByteArrayOutputStream stream;
        TextTable::Serialize(stream);
        return stream.ToByteArray();
    }

    const engine::TestHost host;  // archives ask it for the language
};

TEST_F(TextTableTest, OneNumberForATextAndItsTag) {
    TextTable::SetTag("save");
    EXPECT_EQ(TextTable::Regist("京"), HEAD);
    EXPECT_EQ(TextTable::Regist("茶屋"), HEAD + 1);
    EXPECT_EQ(TextTable::Regist("京"), HEAD);
    TextTable::SetTag("other");
    EXPECT_EQ(TextTable::Regist("京"), HEAD + 2);
    EXPECT_EQ(TextTable::Get(HEAD + 1), "茶屋");
    EXPECT_EQ(TextTable::Get(HEAD + 3), std::nullopt);
    EXPECT_EQ(TextTable::Get(-1), std::nullopt);

    TextTable::SetTag("save");
    TextTable::Clear();
    EXPECT_EQ(TextTable::Get(HEAD), std::nullopt);
    EXPECT_EQ(TextTable::Get(HEAD + 2), "京");
    EXPECT_EQ(TextTable::Regist("橋"), HEAD) << "the lowest free one";
    EXPECT_EQ(TextTable::Regist("川"), HEAD + 1);
    EXPECT_EQ(TextTable::Regist("山"), HEAD + 3);
}

TEST_F(TextTableTest, NumbersOutliveASave) {
    TextTable::SetTag("old");
    for (const char* text : {"a", "b", "c"}) TextTable::Regist(text);
    TextTable::SetTag("save");
    TextTable::Regist("都\n");
    TextTable::SetTag("old");
    TextTable::Clear();
    const Bytes saved = Write();
    EXPECT_EQ(saved,
              (Bytes{0, 0, 0, 1, 0, 0, 0, 3, 0, 0, 0, 4, 's', 'a', 'v', 'e', 0, 0, 0, 4, 0xE9, 0x83, 0xBD, '\n'}));
    TextTable::SetTag("save");
    TextTable::Clear();
    Read(saved);
    EXPECT_EQ(TextTable::Get(HEAD + 3), "都\n");
    EXPECT_EQ(TextTable::Regist("都\n"), HEAD + 3);
    EXPECT_EQ(TextTable::Regist("new"), HEAD);
}

TEST_F(TextTableTest, DamagedSavesAreRefused) {
    for (const int32_t slot : {-1, 1000000, 2000000000}) {
        ByteArrayOutputStream stream;
        StreamUtil::WriteInt(stream, 1);
        StreamUtil::WriteInt(stream, slot);
        StreamUtil::WriteString(stream, "");
        StreamUtil::WriteString(stream, "x");
        EXPECT_THROW(Read(stream.ToByteArray()), FormatError) << slot;
    }
    EXPECT_THROW(Read({0x7F, 0xFF, 0xFF, 0xFF, 0, 0, 0, 1}), EOFException);
}

TEST_F(TextTableTest, ReadsTheFixedTexts) {
    const std::string file =
        "12\tevent\t春が\\n来た\t！\n"
        "only one\ttab\n"
        "x\ta\tno number\n"
        "-4\ta\tnegative\n"
        "1000000\ta\ttoo high\n"
        "\n"
        "999999\t\tlast\n"
        "3\ta\tfirst\n3\ta\tsecond\r\n";
    JarDeflater packer;
    packer.Add("strtbl.txt", Bytes(file.begin(), file.end()));
    JarInflater jar(packer.ToByteArray());
    TextTable::Load(jar);
    EXPECT_EQ(TextTable::Get(12), "春が\n来た\t！");
    EXPECT_EQ(TextTable::Get(999999), "last");
    EXPECT_EQ(TextTable::Get(3), "second\r");
    EXPECT_EQ(TextTable::Get(4), std::nullopt);
    EXPECT_EQ(TextTable::Get(HEAD), std::nullopt);

    JarInflater empty(JarDeflater().ToByteArray());
    TextTable::Load(empty);
    EXPECT_EQ(TextTable::Get(12), std::nullopt);
}

}  // namespace
}  // namespace library
