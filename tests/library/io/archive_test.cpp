/*
 * Packs small archives in memory and reads them back, then follows the same data through folders,
 * packaged assets and versioned streams. The tests of damaged input start from one archive of 36
 * bytes and change or cut single places in it, so they depend on its exact layout. Files come from
 * the table in the test host, while AssetReader and Encrypter hold state that outlives a test; the
 * fixture clears the file list, and the test that sets a key puts key and security back itself.
 */
#include <gtest/gtest.h>

#include "engine/testing/test_host.h"
#include "library/io/storage/asset_reader.h"
#include "library/io/config.h"
#include "library/io/codecs/encrypter.h"
#include "library/io/codecs/jar_deflater.h"
#include "library/io/codecs/jar_inflater.h"
#include "library/io/streams/stream_util.h"
#include "library/io/string_util.h"
#include "library/io/version_code.h"
#include "library/language/language.h"
#include "library/types/errors.h"
#include "library/types/scope_exit.h"
#include "tests/library/io/hex.h"

namespace library {
namespace {

// "a.txt" with "hi" in it.
const Bytes SMALLEST = Hex("00000000 00000006 00000001 00000005 612E747874 00000000 00000002 00 00000002 6869");

// Adds the files in the order given and returns the finished archive as bytes, so a test can state
// its content in one line.
Bytes Archive(std::initializer_list<std::pair<std::string_view, std::string_view>> files) {
    JarDeflater archive;
    for (const auto& [name, text] : files) archive.Add(name, Ascii(text));
    return archive.ToByteArray();
}

class ArchiveTest : public testing::Test {
protected:
    // AssetReader keeps its file list outside the fixture. Without this, a list read in one test
    // would decide which files the next one can see.
    void SetUp() override { AssetReader::ClearFileList(); }

    engine::TestHost host;
};

using JarInflaterTest = ArchiveTest;
using AssetReaderTest = ArchiveTest;

TEST_F(JarInflaterTest, ReadsWhatThePackerWrites) {
    EXPECT_EQ(Archive({{"a.txt", "hi"}}), SMALLEST);
    JarInflater jar(SMALLEST);
    EXPECT_EQ(jar.GetData("a.txt"), Ascii("hi"));

    const JarInflater empty(Archive({}));
    EXPECT_TRUE(empty.GetFiles().empty());
    EXPECT_FALSE(empty.Exist("a.txt"));
}

TEST_F(JarInflaterTest, FindsNamesWithoutRegardToCase) {
    JarInflater jar(Archive({{"Img/Title.PNG", "picture"}, {"list.txt", ""}}));
    // The three spellings differ in case, in surrounding spaces and in the ending: ".gif" still
    // finds the picture stored as ".PNG".
    for (const std::string_view name : {"img/title.png", "IMG/TITLE.PNG", " img/title.gif "}) {
        EXPECT_EQ(jar.GetData(name), Ascii("picture")) << name;
        EXPECT_EQ(jar.GetSize(name), 7) << name;
    }
    EXPECT_EQ(jar.GetFiles(), (std::vector<std::string>{"img/title.png", "list.txt"}));
    // An empty file and an absent one are different answers: empty bytes here, no value below.
    // Callers must not treat them alike.
    EXPECT_EQ(jar.GetData("list.txt"), Bytes());
    EXPECT_EQ(jar.GetData("none"), std::nullopt);
    EXPECT_EQ(jar.GetInputStream("none"), nullptr);
    EXPECT_EQ(jar.GetSize("none"), -1);
    jar.Close();
    EXPECT_FALSE(jar.Exist("list.txt"));

    // The packer compares names without case as well, since "a" and "A" would be one name to the
    // reader.
    JarDeflater packer;
    packer.Add("a", {});
    EXPECT_THROW(packer.Add("A", {}), ArgumentError);
}

TEST_F(JarInflaterTest, PrefersTheFileOfTheLanguage) {
    // Both entries match "a.txt"; the one in the folder of the current language wins, though it
    // was packed second.
    const JarInflater jar(Archive({{"a.txt", "plain"}, {Language::GetFolder() + "/a.txt", "of the language"}}));
    EXPECT_EQ(jar.GetData("a.txt"), Ascii("of the language"));
}

TEST_F(JarInflaterTest, KeepsSizeAndContentApart) {
    Bytes bytes = SMALLEST;
    // Bytes 25 to 28 hold the stated size, most significant first, so 28 is its lowest byte.
    // GetSize reports it as it stands, while the content is cut by the separate length in bytes 30
    // to 33, which is still 2.
    bytes[28] = 9;  // the stated size
    EXPECT_EQ(JarInflater(bytes).GetSize("a.txt"), 9);
    EXPECT_EQ(JarInflater(bytes).GetData("a.txt"), Ascii("hi"));
    bytes[29] = 1;  // compressed
    EXPECT_THROW(JarInflater(bytes).GetData("a.txt"), FormatError);
    // The compressed mark is still set, but with a stated size of 0 the bytes come back as they
    // are.
    bytes[28] = 0;
    EXPECT_EQ(JarInflater(bytes).GetData("a.txt"), Ascii("hi"));
}

TEST_F(JarInflaterTest, RefusesDamagedArchives) {
    // A count of FFFFFFFF is negative as a signed number and is refused as such. 7FFFFFFF is a
    // valid number, but the data ends long before that many entries, hence the other error.
    EXPECT_THROW(JarInflater(Hex("00000000 00000000 FFFFFFFF")), FormatError);
    EXPECT_THROW(JarInflater(Hex("00000000 00000000 7FFFFFFF 00000000")), EOFException);
    // Tries each shorter length from 0 to 35 bytes, so the end falls once into each field.
    for (std::size_t size = 0; size < SMALLEST.size(); ++size) {
        EXPECT_THROW(JarInflater(Bytes(SMALLEST.begin(), SMALLEST.begin() + static_cast<std::ptrdiff_t>(size))),
                     EOFException)
            << size;
    }
    // 21 and 30 are the highest bytes of their fields, 24 and 33 the lowest. 0xFF thus gives a
    // negative value in one case and 255 in the other, and both point outside the 36 bytes.
    for (const std::size_t place : {21, 24, 30, 33}) {  // offset and length of the entry
        Bytes bytes = SMALLEST;
        bytes[place] = 0xFF;
        EXPECT_THROW(JarInflater(bytes).GetData("a.txt"), EOFException) << place;
    }
}

TEST_F(JarInflaterTest, ServesAFolderWithItsArchive) {
    // The archive may stand beside the folder, as "img.dat" does for "img", or inside it, as
    // "snd/snd.dat.bytes" does for "snd/". "a.txt" is in both places with different content, which
    // shows that the loose file is asked first.
    host.assets.files = {{"img/a.txt", Ascii("loose")},
                         {"img/set.txt", Ascii("settings")},
                         {"img.dat", Archive({{"a.txt", "packed"}, {"b.txt", "only packed"}})},
                         {"snd/snd.dat.bytes", Archive({{"c.txt", "inside"}})}};
    JarInflater jar("img");
    EXPECT_EQ(jar.GetDirectory(), "img/");
    EXPECT_EQ(jar.GetData("a.txt"), Ascii("loose"));
    EXPECT_EQ(jar.GetData("set.ini"), Ascii("settings"));
    EXPECT_EQ(jar.GetData("b.txt"), Ascii("only packed"));
    EXPECT_EQ(StreamUtil::Read(*jar.GetInputStream("a.txt")), Ascii("loose"));
    EXPECT_TRUE(jar.Exist("a.txt"));
    EXPECT_FALSE(jar.Exist("b.txt"));  // asks for loose files only
    EXPECT_EQ(JarInflater("snd/").GetData("c.txt"), Ascii("inside"));
    // A folder without files is no error and simply finds nothing, whereas OpenPackaged below
    // throws when its archive is absent.
    EXPECT_EQ(JarInflater("none").GetData("c.txt"), std::nullopt);

    EXPECT_EQ(JarInflater::OpenPackaged("img.dat")->GetData("a.txt"), Ascii("packed"));
    EXPECT_THROW(JarInflater::OpenPackaged("none.dat"), IoError);
}

TEST_F(JarInflaterTest, GivesTheLinesOfATextFile) {
    JarInflater jar(Archive({{"list.txt",
                              "\xEF\xBB\xBF"
                              "a \n\nb\r\n"}}));
    // The byte order mark is dropped and lines are split at \n alone, so \r and trailing spaces
    // stay. The last line break leaves an empty string at the end; passing true removes the empty
    // lines.
    EXPECT_EQ(StringUtil::LoadStringArray(jar, "list.txt"), (std::vector<std::string>{"a ", "", "b\r", ""}));
    EXPECT_EQ(StringUtil::LoadStringArray(jar, "list.txt", true), (std::vector<std::string>{"a ", "b\r"}));
    EXPECT_EQ(StringUtil::LoadStringArray(jar, "none"), std::nullopt);
}

TEST_F(ArchiveTest, VersionedFilesTellTheirVersionWhileTheyAreOpen) {
    VersionCode code(3);
    EXPECT_EQ(code.OpenWrite()->ToByteArray(), Hex("00000003"));
    {
        // Takes the first four bytes as the version, so the stream goes on at 07. The version
        // holds as long as this stream lives: the inner one covers it with 2, and the end of the
        // block brings 1 back.
        const auto outer = code.OpenRead(Hex("00000001 07"));
        {
            const auto inner = code.OpenRead(Hex("00000002"));
            EXPECT_EQ(code.Version(), 2);
            EXPECT_EQ(code.OpenWrite()->ToByteArray(), Hex("00000002"));
        }
        EXPECT_EQ(code, 1);
        EXPECT_EQ(outer->Read(), 7);
    }
    // 4 is above the 3 this code was made with, so the data is refused as too new.
    EXPECT_THROW(code.OpenRead(Hex("00000004")), FormatError);
    EXPECT_THROW(code.OpenRead(Bytes()), EOFException);
    // With no stream open there is nothing to take away, and the version stays 3.
    code.Pop();
    EXPECT_EQ(code.Version(), 3);

    // The length is given because the text consists of zero characters; without it the view would
    // end at the first one and be empty.
    const JarInflater jar(Archive({{"map.sys", std::string_view("\0\0\0\0", 4)}}));
    EXPECT_EQ(code.OpenRead(jar, "none.sys"), nullptr);
    const auto stream = code.OpenRead(jar, "map.sys");
    EXPECT_EQ(code.Version(), 0);
}

TEST_F(AssetReaderTest, SearchesTheBestVariantFirst) {
    const std::vector<std::string> names = AssetReader::GetAccessFilesList("img/title.gif");
    // Five times two gives ten names. The plain folder comes last, and ".gif" has already become
    // ".png" in the list.
    ASSERT_EQ(names.size(), 10u);  // four densities and none; the language's folder and none
    EXPECT_EQ(names[8], "img/" + Language::GetFolder() + "/title.png");
    EXPECT_EQ(names[9], "img/title.png");

    host.assets.files = {{"img/title.png", Ascii("plain")}, {"img/drawable-xhdpi/title.png", Ascii("sharp")}};
    EXPECT_EQ(AssetReader::GetData("img/title.png"), Ascii("sharp"));
    EXPECT_EQ(AssetReader::GetCustomResource("lib\\x", "a.txt"), std::nullopt);
    // The miss just before must not be remembered, as the file is found as soon as it is there.
    // The backslash in the folder's name is read as a slash.
    host.assets.files["lib/x/a.txt"] = Ascii("other");
    EXPECT_EQ(AssetReader::GetCustomResource("lib\\x", "a.txt"), Ascii("other"));
}

TEST_F(AssetReaderTest, KnowsOnlyListedFilesWhenThereIsAList) {
    host.assets.files = {{"title.png", Ascii("x")}, {"hidden.png", Ascii("x")}};
    EXPECT_TRUE(AssetReader::Exist("hidden.png"));
    // The check above ran without a list. Clearing makes AssetReader look again, so that the
    // "filelist" added next takes effect.
    AssetReader::ClearFileList();
    host.assets.files["filelist"] = Ascii("title.png\r\n\r\n");
    for (const std::string_view name : {"title.png", "title", "title.jpg", " title.gif"}) {
        EXPECT_TRUE(AssetReader::Exist(name)) << name;
    }
    EXPECT_FALSE(AssetReader::Exist("hidden.png"));
    EXPECT_EQ(AssetReader::GetInputStream("hidden.png"), nullptr);
}

TEST_F(AssetReaderTest, DeciphersTopLevelArchives) {
    host.assets.files = {
        {"chip.dat", Hex("01")}, {"img/chip.dat", Hex("01")}, {"list.txt", Hex("01")}, {"save.bytes", Hex("01")}};
    Encrypter::SetEncryptionKey(std::make_shared<Bytes>(Hex("FF")));
    AssetReader::SetSecurity(true);
    // Key and security belong to the whole program, not to the fixture. The guard puts them back
    // on leaving the test, whichever way that happens.
    const ScopeExit restore([] {
        Encrypter::SetEncryptionKey(std::make_shared<Bytes>(Hex("00")));
        AssetReader::SetSecurity(false);
    });
    // 01 xor FF is FE, so a changed byte shows that the key was applied. The same name inside a
    // folder and the text file stay 01, and the ".bytes" file depends on Config::DEBUG.
    EXPECT_EQ(AssetReader::GetData("chip.dat"), Hex("FE"));
    EXPECT_EQ(AssetReader::GetData("img/chip.dat"), Hex("01"));
    EXPECT_EQ(AssetReader::GetData("list.txt"), Hex("01"));
    EXPECT_EQ(AssetReader::GetData("save.bytes"), Config::DEBUG ? Hex("01") : Hex("FE"));
}

}  // namespace
}  // namespace library
