/*
 * Checks how bytes are kept under names, first by rules that the real files and MemoryFiles share,
 * then by what a disk can show: rights, links that cannot be followed and writes cut short by a
 * kill. Preferences, assets and the lock on a folder are tried on temporary folders too. Tests
 * that need a refusal lower the effective user of the whole process, and go back to root before
 * they check what they stored.
 */
#include "engine/system/files.h"

#include <gmock/gmock.h>
#include <unistd.h>

#include <algorithm>

#include "engine/system/preferences.h"
#include "engine/testing/doubles.h"
#include "tests/engine/kill_while_writing.h"
#include "tests/engine/temporary_folder.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using Bytes = std::vector<uint8_t>;

// The real files and their double follow the same rules.
class FilesTest : public testing::TestWithParam<bool> {
protected:
    FilesTest() : files_(GetParam() ? OpenFiles(folder_.path) : std::make_unique<MemoryFiles>()) {}
    // Stands before files_, which is opened on its path and is destroyed first.
    TemporaryFolder folder_;
    std::unique_ptr<Files> files_;
};

INSTANTIATE_TEST_SUITE_P(, FilesTest, testing::Values(true, false),
                         [](const auto& info) { return info.param ? "Folder" : "Memory"; });

// A missing file reads as nullopt and an empty one as no bytes. A folder exists, yet it reads as
// nullopt and has a size of -1. Names are tidied, so rs//sub/./0001 is rs/sub/0001.
TEST_P(FilesTest, KeepsWhatIsWritten) {
    EXPECT_EQ(files_->Read("rs/0000"), std::nullopt);
    EXPECT_EQ(files_->Size("rs/0000"), -1);
    files_->Write("rs/0000", Bytes{1, 2, 3});
    files_->Write("rs//sub/./0001", Bytes{});
    EXPECT_EQ(files_->Read("rs/0000"), (Bytes{1, 2, 3}));
    EXPECT_EQ(files_->Read("rs/sub/0001"), Bytes{});
    EXPECT_EQ(files_->Read("rs"), std::nullopt);
    EXPECT_EQ(files_->Size("rs/0000"), 3);
    EXPECT_TRUE(files_->Exists("rs"));
    // Goes down into folders, gives names relative to rs and leaves folders themselves out, as the
    // empty one below shows.
    EXPECT_THAT(files_->List("rs"), ElementsAre("0000", "sub/0001"));
    EXPECT_THAT(files_->List("nothing"), ElementsAre());

    files_->MakeFolder("rs/empty/");
    EXPECT_TRUE(files_->Exists("rs/empty"));
    EXPECT_EQ(files_->Size("rs/empty"), -1);
    EXPECT_THAT(files_->List("rs"), ElementsAre("0000", "sub/0001"));

    files_->Rename("rs/0000", "rs/sub/0001");
    EXPECT_EQ(files_->Read("rs/sub/0001"), (Bytes{1, 2, 3}));
    EXPECT_THROW(files_->Rename("rs/0000", "rs/0002"), FileError);
    // Takes all that is below with it, and tells whether anything was there.
    EXPECT_TRUE(files_->Delete("rs"));
    EXPECT_FALSE(files_->Delete("rs"));
    EXPECT_FALSE(files_->Exists("rs"));
}

// The name rs/../../out climbs one step more than it went down. The length of 3 keeps the zero
// byte inside the last name; without it the name would end after the a.
TEST_P(FilesTest, RefusesNamesThatLeadOut) {
    for (const std::string& name :
         std::vector<std::string>{"../out", "rs/../../out", "/etc/passwd", "..", {"a\0b", 3}}) {
        EXPECT_THROW(files_->Read(name), FileError) << name;
        EXPECT_THROW(files_->Write(name, Bytes{1}), FileError) << name;
        EXPECT_THROW(files_->Delete(name), FileError) << name;
        EXPECT_THROW(files_->List(name), FileError) << name;
    }
    for (const std::string name : {"", ".", "./"}) {  // the folder itself
        EXPECT_THROW(files_->Delete(name), FileError) << name;
        EXPECT_THROW(files_->Write(name, Bytes{1}), FileError) << name;
        EXPECT_TRUE(files_->Exists(name)) << name;
    }
}

TEST(Files, AreNobodyElsesToRead) {
    TemporaryFolder folder;
    OpenFiles(folder.path)->Write("preferences", Bytes{1});
    const auto rights = std::filesystem::status(folder.path + "/preferences").permissions();
    // Rights of 0644 would leave 0044 after the mask and fail.
    EXPECT_EQ(rights & (std::filesystem::perms::group_all | std::filesystem::perms::others_all),
              std::filesystem::perms::none);
}

TEST(Files, TellsWhyAWriteIsRefused) {
    if (::geteuid() != 0) GTEST_SKIP() << "needs root to give up its rights";
    TemporaryFolder folder;
    const auto files = OpenFiles(folder.path);
    files->MakeFolder("rs");
    std::filesystem::permissions(folder.path, std::filesystem::perms{0755});  // anybody may look inside
    // Root passes over file rights, so the refusal can only be seen as another user, who may not
    // write into the rs that root made.
    ASSERT_EQ(::seteuid(65534), 0);
    auto reason = FileError::Reason::Other;
    std::string words;
    try {
        files->Write("rs/0000", Bytes{1});
    } catch (const FileError& error) {
        reason = error.reason;
        words = error.what();
    }
    ASSERT_EQ(::seteuid(0), 0);
    EXPECT_EQ(reason, FileError::Reason::NotPermitted);
    EXPECT_THAT(words, AllOf(HasSubstr("/rs/0000: "), HasSubstr("Allow the access")));
}

TEST(Files, TakeNothingForMissingThatTheyCannotExamine) {
    TemporaryFolder folder;
    const auto files = OpenFiles(folder.path);
    files->Write("rs/0000", Bytes{1});
    // The link points to itself, so looking it up fails without showing whether there is a file.
    // Even a listing from further up must fail rather than leave it out.
    std::filesystem::create_symlink("endless", folder.path + "/rs/endless");
    EXPECT_THROW(files->Exists("rs/endless"), FileError);
    EXPECT_THROW(files->Size("rs/endless"), FileError);
    EXPECT_THROW(files->Read("rs/endless"), FileError);
    EXPECT_THROW(files->List("rs"), FileError);
    EXPECT_THROW(files->List(""), FileError);
    std::filesystem::remove(folder.path + "/rs/endless");
    EXPECT_THAT(files->List("rs"), ElementsAre("0000"));
    // A name below a plain file is certainly missing, so this is an answer and no error.
    EXPECT_FALSE(files->Exists("rs/0000/below"));

    if (::geteuid() != 0) GTEST_SKIP() << "needs root to give up its rights";
    std::filesystem::permissions(folder.path, std::filesystem::perms{0755});
    // Others may pass through rs but not list it: List is refused, while Size still works on a
    // full name.
    std::filesystem::permissions(folder.path + "/rs", std::filesystem::perms{0711});
    ASSERT_EQ(::seteuid(65534), 0);
    auto reason = FileError::Reason::Other;
    try {
        files->List("rs");
    } catch (const FileError& error) { reason = error.reason; }
    const int64_t size = files->Size("rs/0000");
    ASSERT_EQ(::seteuid(0), 0);
    EXPECT_EQ(reason, FileError::Reason::NotPermitted);
    EXPECT_EQ(size, 1);
}

TEST(Files, KillLeavesTheOldOrTheNewFile) {
    TemporaryFolder folder;
    const auto write = [&](int i) {
        const auto value = static_cast<uint8_t>(i);
        // The first byte tells the whole file: 3 stands for 3001 bytes of 3. A file cut short or
        // mixed from two writes does not match that.
        OpenFiles(folder.path)->Write("rs/0000", Bytes(1 + value * 1000u, value));
    };
    KillWhileWriting(40, write, [&] {
        const Bytes bytes = OpenFiles(folder.path)->Read("rs/0000").value();
        ASSERT_FALSE(bytes.empty());
        ASSERT_EQ(bytes, Bytes(1 + bytes[0] * 1000u, bytes[0]));
    });
    const auto entries = std::filesystem::directory_iterator(folder.path + "/rs");
    EXPECT_EQ(std::distance(begin(entries), end(entries)), 1) << "half-written files must not pile up";
}

TEST(Preferences, KillLeavesTheOldOrTheNewSettings) {
    TemporaryFolder folder;
    const auto save = [&](int i) {
        const auto files = OpenFiles(folder.path);
        Preferences preferences(*files, "preferences");
        preferences.Set("count", i);
        // Ties the two settings together: a count of 503 goes with 3 letters, so an old count
        // beside a new text would show up.
        preferences.Set("text", std::string(static_cast<std::size_t>(i % 500), 'x'));
        preferences.Save();
    };
    KillWhileWriting(40, save, [&] {
        const auto files = OpenFiles(folder.path);
        const Preferences preferences(*files, "preferences");
        const int count = preferences.GetInt("count");
        ASSERT_GT(count, 0);
        ASSERT_EQ(preferences.GetString("text", "?").size(), static_cast<std::size_t>(count % 500));
    });
}

TEST(Assets, AnswerToTheirNameAndTheirStem) {
    TemporaryFolder folder;
    const auto files = OpenFiles(folder.path);
    MemoryAssets memory;
    for (const std::string name : {"Data/chip.dat", "Data/title.png", "Data/title.ogg", "Data/v1.2.txt", "Data/raw",
                                   "Data/raw.bin", ".hidden"}) {
        files->Write(name, Bytes(name.begin(), name.end()));
        memory.files[name] = Bytes(name.begin(), name.end());
    }
    const auto real = OpenAssets(folder.path);
    for (Assets* assets : {real.get(), static_cast<Assets*>(&memory)}) {
        const auto find = [&](const char* name) {
            const auto bytes = assets->Read(name);
            return bytes ? std::string(bytes->begin(), bytes->end()) : "";
        };
        EXPECT_EQ(find("Data/chip.dat"), "Data/chip.dat");
        EXPECT_EQ(find("Data/chip"), "Data/chip.dat");
        EXPECT_EQ(find("Data/chip.bytes"), "Data/chip.dat");
        EXPECT_EQ(find("Data/title"), "Data/title.ogg");  // the first in the alphabet
        EXPECT_EQ(find("Data/v1.2"), "Data/v1.2.txt");
        EXPECT_EQ(find("Data/raw"), "Data/raw");
        EXPECT_EQ(find("Data/Chip.dat"), "");
        EXPECT_EQ(find("Data"), "");
        // Unlike Files, assets answer a name that leads out with nothing instead of an error.
        EXPECT_EQ(find("../Data/raw"), "");
    }
    EXPECT_FALSE(OpenAssets(folder.path + "/missing")->Exists("raw"));
}

TEST(FolderLock, KeepsASecondProgramOutUntilTheFirstEnds) {
    const TemporaryFolder folder;
    {
        // The lock holds even within one process, and the end of this block lets it go.
        const FolderLock first(folder.path);
        EXPECT_THROW(FolderLock second(folder.path), FileError);
    }
    EXPECT_NO_THROW(FolderLock again(folder.path));
}

}  // namespace
}  // namespace engine
