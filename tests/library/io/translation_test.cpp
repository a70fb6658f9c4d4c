/*
 * Checks that stored texts are replaced by a table of tab-separated pairs when they are read,
 * through ReadString as well as ReadUTF. Both Config::SAVEDATA_LOCALIZE and
 * StreamUtil::TranslateEnable have to be on for it. The steps depend on their order: the table
 * must lie in the assets before the first replacement.
 */
#include <gtest/gtest.h>

#include "engine/testing/test_host.h"
#include "library/io/storage/asset_reader.h"
#include "library/io/config.h"
#include "library/io/streams/data_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/types/scope_exit.h"
#include "tests/library/io/hex.h"

namespace library {
namespace {

std::optional<std::string> Stored(std::string_view text) {
    ByteArrayInputStream stream(Written([&](OutputStream& out) { StreamUtil::WriteString(out, text); }));
    return StreamUtil::ReadString(stream);
}

// The table is read once, so that one test has it all.
TEST(Translation, ReplacesStoredTexts) {
    engine::TestHost host;
    AssetReader::ClearFileList();
    // Although the table has a line for it, a text of 128 characters stays as it is.
    const std::string long_text(128, 'a');
    // A backslash and n in the table stand for a line break, and the later of two lines for b
    // wins.
    host.assets.files["translate_table.txt"] = Ascii(
        "山\\n田\tmountain\\nfield\n123\tnumber\nhttps://a\taddress\nlonely\nb\told\nb\tnew\n" + long_text + "\tlong");
    EXPECT_EQ(Stored("b"), "b");
    Config::SAVEDATA_LOCALIZE = true;
    const ScopeExit restore([] { Config::SAVEDATA_LOCALIZE = false; });
    EXPECT_EQ(Stored("山\r\n田"), "mountain\nfield");
    EXPECT_EQ(Stored("b"), "new");
    // Empty texts, numbers, addresses and lines without a tab are left alone too.
    for (const std::string& same :
         {std::string(), std::string("123"), std::string("https://a"), std::string("lonely"), long_text}) {
        EXPECT_EQ(Stored(same), same);
    }
    const Bytes utf = Written([](OutputStream& out) { DataOutputStream(out).WriteUTF("b"); });
    EXPECT_EQ(utf, Hex("0001 62"));
    ByteArrayInputStream bytes(utf);
    EXPECT_EQ(DataInputStream(bytes).ReadUTF(), "new");

    StreamUtil::TranslateEnable = false;
    EXPECT_EQ(Stored("b"), "b");
    StreamUtil::TranslateEnable = true;

    // A developer's build collects the texts that are written.
    Config::NEXA_EDITOR = true;
    // Only the first text is added, and only once: "new" is already a translation and 55 a number.
    // Its tab is written as a backslash and t, so that it does not split the line.
    for (const std::string_view text : {"新\tしい", "新\tしい", "new", "55"}) Stored(text);
    Config::NEXA_EDITOR = false;
    const Bytes& file = host.files.files["files/translate_table.txt"];
    EXPECT_TRUE(std::string(file.begin(), file.end()).ends_with("\tlong\n新\\tしい\t新\\tしい"));
}

}  // namespace
}  // namespace library
