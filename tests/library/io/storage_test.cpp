/*
 * Checks storage media, chosen by number, on an in-memory host. Media 1 and 4 are folders of
 * files, and medium 2 is a heap that lives as long as the program. Static calls name the medium
 * each time, whereas Open returns an object for repeated use. Static Config settings change where
 * data goes, so the fixture sets them back. The last tests cover stores that keep nothing and
 * preferences whose keys depend on the root folder.
 */
#include "library/io/storage/storage.h"

#include <gtest/gtest.h>

#include "engine/testing/test_host.h"
#include "library/io/config.h"
#include "library/io/exceptions.h"
#include "library/io/storage/player_prefs.h"
#include "library/io/storage/unused_storage.h"
#include "library/types/errors.h"
#include "library/types/scope_exit.h"
#include "tests/library/io/hex.h"

namespace library {
namespace {

class StorageTest : public testing::Test {
protected:
    void TearDown() override {
        Config::ROOT_FOLDER.clear();
        Config::MULTIPLE_PACKAGE = false;
        Config::USE_HEAP_STORAGE = true;
    }

    engine::TestHost host;
};

class RefusingFiles : public engine::MemoryFiles {
public:
    // Throws the platform's error type, so that the test can see what Storage turns it into.
    void Write(std::string_view, std::span<const uint8_t>) override {
        throw engine::FileError(engine::FileError::Reason::NotPermitted, "locked");
    }
    bool Delete(std::string_view) override { throw engine::FileError(engine::FileError::Reason::NoSpace, "full"); }
};

TEST_F(StorageTest, HasAFolderForEachMedium) {
    EXPECT_EQ(Storage::GetFolder(4), "/memory/rs");
    EXPECT_EQ(Storage::GetFolder(3), std::nullopt);
    // An image name is stored with the extension png whatever it was given, as the list below
    // shows.
    Storage::Write(1, false, "a/b.gif", Hex("01"));
    Storage::Write(4, true, "0000", {});
    Config::ROOT_FOLDER = "sub/";
    Storage::Write(4, true, "0000", Hex("02"));
    // A folder passed to Open replaces the root folder: the file lands in "rs/Other", not below
    // "rs/sub".
    Storage::Open(4, true, "Other")->Write("0000", Hex("03"));
    std::vector<std::string> names;
    for (const auto& file : host.files.files) names.push_back(file.first);
    EXPECT_EQ(names, (std::vector<std::string>{"files/a/b.png", "rs/0000", "rs/Other/0000", "rs/sub/0000"}));
}

TEST_F(StorageTest, ReadsListsAndDeletes) {
    const auto storage = Storage::Open(1);
    storage->Write("x.txt", Hex("0102"));
    storage->Write("a/y.txt", {});
    EXPECT_EQ(storage->GetFiles(), (std::vector<std::string>{"a/y.txt", "x.txt"}));
    EXPECT_EQ(storage->Read("x.txt"), Hex("0102"));
    EXPECT_EQ(storage->Read("a/y.txt"), Bytes());
    EXPECT_EQ(storage->Read("none"), std::nullopt);
    EXPECT_EQ(storage->GetSize("x.txt"), 2);
    EXPECT_EQ(storage->GetSize("none"), -1);
    // A full path inside the medium's folder works as well as a relative name.
    EXPECT_EQ(storage->Read(*Storage::GetFolder(1) + "/x.txt"), Hex("0102"));

    // The trailing slash decides what is meant: with it a folder, without it a file. Deleting "a"
    // therefore leaves the folder alone, while "a/" removes it with its content, and writing
    // "atlas/" creates a folder.
    EXPECT_TRUE(storage->Exists("a/"));
    EXPECT_FALSE(storage->Exists("a"));
    EXPECT_FALSE(storage->Exists("x.txt/"));
    storage->Delete("a");
    EXPECT_TRUE(storage->Exists("a/y.txt"));
    storage->Delete("a/");
    storage->Delete("none");
    storage->Write("atlas/", {});
    EXPECT_TRUE(storage->Exists("atlas/"));
    EXPECT_EQ(storage->GetFiles(), std::vector<std::string>{"x.txt"});
    storage->Close();
    EXPECT_EQ(storage->Read("x.txt"), std::nullopt);
}

TEST_F(StorageTest, KeepsAHeapForTheWholeProgram) {
    Storage::Write(2, false, "b", Hex("01"));
    Storage::Write(2, false, "a", Hex("02"));
    // Suppression holds back writes to files but not to the heap, so medium 2 takes the new bytes
    // and medium 1 never gets its file.
    Storage::SuppressWrites(true);
    Storage::Write(2, false, "b", Hex("0304"));
    Storage::Write(1, false, "b", Hex("0304"));
    Storage::SuppressWrites(false);
    EXPECT_FALSE(Storage::Exists(1, "b"));
    EXPECT_EQ(Storage::Read(2, false, "b"), Hex("0304"));
    // The heap lists names in the order of their first write, and overwriting "b" does not move
    // it.
    EXPECT_EQ(Storage::Open(2)->GetFiles(), (std::vector<std::string>{"b", "a"}));
    // The heap outlives the host of this test, so its entries are removed by hand.
    Storage::Delete(2, "b");
    Storage::Delete(2, "a");
    EXPECT_EQ(Storage::Open(2)->GetSize("a"), -1);
    Config::USE_HEAP_STORAGE = false;
    EXPECT_THROW(Storage::Open(2), IoError);
}

TEST_F(StorageTest, KnowsNoOtherMedia) {
    EXPECT_EQ(Storage::Open(0), nullptr);
    EXPECT_EQ(Storage::Open(5), nullptr);
    // Open answers an unknown medium with null, but the static calls throw.
    EXPECT_THROW(Storage::Read(5, false, "a"), NullError);
}

TEST_F(StorageTest, TellsThePlayerWhatIsNotPermitted) {
    host.host.files = std::make_unique<RefusingFiles>();
    try {
        Storage::Write(1, false, "a", {});
        FAIL();
    } catch (const NotPermitException& error) {
        EXPECT_STREQ(error.what(), "locked");
        // The text for the player ends with the platform's message, and the original error stays
        // reachable as the inner exception.
        EXPECT_TRUE(error.DisplayMessage().ends_with("<br>locked"));
        EXPECT_THROW(std::rethrow_exception(error.InnerException()), engine::FileError);
    }
}

TEST_F(StorageTest, MeasuresOldFileNames) {
    // A name has one to eight characters, then optionally a dot and at most three more. "A."
    // passes with an empty extension, while ".TXT" fails for want of a name.
    for (const std::string_view name : {"ABCDEFGH", "A.TXT", "A."}) EXPECT_TRUE(Storage::_filenameCheck(name)) << name;
    for (const std::string_view name : {"", "ABCDEFGHI", ".TXT", "A.TEXT"}) {
        EXPECT_FALSE(Storage::_filenameCheck(name)) << name;
    }
}

TEST_F(StorageTest, StoresOfOtherDevicesStayEmpty) {
    const Bytes data = Hex("01");
    // The write is accepted and dropped, and later questions are answered as for a missing file.
    XGameSaveManager::Write("save", data);
    EXPECT_EQ(XGameSaveManager::Read("save"), std::nullopt);
    EXPECT_FALSE(XGameSaveManager::Exists("save"));
    EXPECT_EQ(XGameSaveManager::GetSize("save"), -1);
    ScratchPad::WriteByteArray(0, 0, data);
    EXPECT_EQ(ScratchPad::ReadByteArray(0, 0, 1), std::nullopt);
    EXPECT_EQ(ScratchPad::Open(0, 0, 1, 0), nullptr);
}

TEST_F(StorageTest, PreferencesOfPackagesAreKeptApart) {
    EXPECT_EQ(PlayerPrefs::GetKey("K"), "K");
    Config::MULTIPLE_PACKAGE = true;
    // With several packages each key gets a prefix made from the root folder, its slashes turned
    // into underscores: "a/b/" gives "a_b_K". An empty root folder becomes "root_".
    EXPECT_EQ(PlayerPrefs::GetKey("K"), "root_K");
    EXPECT_THROW(PlayerPrefs::DeleteAll(), StateError);
    Config::ROOT_FOLDER = "a/b/";
    EXPECT_EQ(PlayerPrefs::GetKey("K"), "a_b_K");

    PlayerPrefs::SetInt("K", 5);
    PlayerPrefs::SetString("T", "あ");
    EXPECT_EQ(PlayerPrefs::GetInt("K"), 5);
    EXPECT_EQ(PlayerPrefs::GetString("T"), "あ");
    EXPECT_EQ(PlayerPrefs::GetFloat("none", 1.5f), 1.5f);
    Config::ROOT_FOLDER.clear();
    // The value is still stored as "a_b_K", but the key asked for is "root_K" again.
    EXPECT_FALSE(PlayerPrefs::HasKey("K"));
}

}  // namespace
}  // namespace library
