// What a player can rely on: saves that are there, whole, and go on where they were.
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <new>
#include <thread>

#include "engine/system/files.h"
#include "framework/core/screens/vf_sp_form_engine.h"
#include "framework/script/script_engine.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/storage/record_store.h"
#include "library/io/storage/storage.h"
#include "library/io/streams/stream_util.h"
#include "tests/engine/kill_while_writing.h"
#include "tests/engine/temporary_folder.h"
#include "tests/fuzz.h"
#include "examples/tea_house/evening.h"
#include "tests/tea_house/tea_house_program.h"
#include "tests/folders.h"

namespace tea_house {
namespace {

using framework::ScriptEngine;
using framework::VfSaveData;
using framework::VfSaveManager;
using framework::VfSpFormEngine;
using library::Bytes;
using library::RecordStore;
using library::Storage;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Record 0 is the system save, and a game in slot n lies in record n + 1: the player's slot 0 in
// record 1, the game's own slot 1 in record 2.
std::string FileOf(int32_t record) { return RecordStore::GetFileName(0, record); }

// Flips one bit in the middle and keeps the length, so only a check of the content can notice it.
// A record that does not exist makes value() throw.
void Damage(int32_t record) {
    Bytes bytes = Storage::Read(Storage::MEDIA_RECORDSTORE, false, FileOf(record)).value();
    bytes[bytes.size() / 2] ^= 1;
    Storage::Write(Storage::MEDIA_RECORDSTORE, false, FileOf(record), bytes);
}

class Saves : public testing::Test {
protected:
    Saves() { Begin(); }
    // UseBackup is static and would otherwise carry over into the next test.
    ~Saves() override { VfSaveManager::UseBackup = false; }

    void Begin() {
        game.Start();
        EXPECT_TRUE(game.RunToMenu());
        evening = game.Open(std::make_shared<EveningForm>());
    }
    // The same host serves both runs, so its files outlast the stop while the game in memory
    // starts anew.
    void Restart() {
        game.Stop();
        Begin();
    }
    static SaveManager& Manager() { return SaveManager::GetInstance(); }
    // A reference into the current save. Loading or starting a game can put another save in its
    // place, so take the value before that if it is needed later.
    static library::XInt& Night() { return Manager().Save().ints()[SaveData::SAVEI_NIGHT]; }
    // Read from the system save, which holds a copy of the night for each slot, so the list of
    // saves needs no game to be loaded.
    static int32_t NightOf(int32_t slot) { return Manager().System().ints()[SystemData::SYSSAVEI_NIGHTS + slot]; }
    static std::string Told() { return Manager().Save().strs()[SaveData::SAVES_TALE]; }

    TeaHouse game;
    std::shared_ptr<EveningForm> evening;
};

TEST_F(Saves, AGameGoesOnWhereItWas) {
    EveningForm::Tell();
    Night() = 12;
    Manager().ledger_ = {1, 2, 3};
    game.Frames(10);
    Manager().SaveGame(false);
    Restart();
    EXPECT_EQ(Night(), 0);
    EXPECT_EQ(NightOf(0), 12) << "for the list of saves";

    Manager().LoadGame(0);
    EXPECT_EQ(VfSaveData::State, VfSaveData::States::OK);
    EXPECT_EQ(Night(), 12);
    EXPECT_EQ(Manager().ledger_, (Bytes{1, 2, 3}));
    EXPECT_EQ(Manager().System().LastSaveSlot, 0);
    EXPECT_EQ(Told(), "むかし、都に狐がいた");
    // The tale goes on from the ten frames that ran before the save: after 10 + 29 = 39 the first
    // text still stands, and by 42 the second has come.
    game.Frames(29);
    EXPECT_EQ(Told(), "むかし、都に狐がいた");
    game.Frames(3);
    EXPECT_EQ(Told(), "狐は茶を飲んで帰った");
}

TEST_F(Saves, TheGamesOwnSaveHasASlotOfItsOwn) {
    Night() = 1;
    Manager().AutoSave();
    Manager().CancelAutoSave();  // waits for it
    EXPECT_EQ(Manager().Slot, 0);
    // The game's own save went to record 2, and the player's record 1 was not created by it.
    EXPECT_FALSE(RecordStore::OpenRecordStore(0)->ExistRecord(1));
    EXPECT_EQ(NightOf(1), 1);

    Manager().LoadGame(1);
    Night() = 2;
    // The game came from slot 1, yet the player's save of it goes to slot 0. Slot itself stays 1,
    // and so does the night kept for slot 1.
    Manager().SaveGame(false);
    EXPECT_EQ(Manager().Slot, 1);
    EXPECT_EQ(NightOf(0), 2) << "the player's save of that game";
    EXPECT_EQ(NightOf(1), 1);
}

TEST_F(Saves, TheListTellsOfTheMomentThatWasSaved) {
    Night() = 1;
    Manager().AutoSave();
    // AutoSave took its copy when it was called, so this change reaches neither the record nor the
    // list.
    Night() = 2;  // while it is written
    Manager().CancelAutoSave();
    EXPECT_EQ(NightOf(1), 1);
    Manager().LoadGame(1);
    EXPECT_EQ(Night(), 1);
}

TEST_F(Saves, ASaveThatIsAskedForInAFrameWaitsForItsEnd) {
    // Runs the method inside an update with the saves locked, then plays that frame to its end.
    // The method is captured by reference, which holds because the frame runs before this returns.
    const auto in_frame = [&](const std::function<void()>& method) {
        library::IApplication::GetCurrentApp().RunOnUpdate([&] {
            Manager().Lock();  // as the form stack does
            method();
        });
        game.Frames();
    };
    in_frame([&] {
        Manager().SaveGame(true);
        Manager().AutoSave();
        // Set after both calls and still saved: a save that waits takes its copy at the end of the
        // frame, not when it was asked for.
        Night() = 5;
        EXPECT_TRUE(Manager().IsAutoSaving());
        EXPECT_FALSE(RecordStore::OpenRecordStore(0)->ExistRecord(1));
    });
    EXPECT_FALSE(Manager().IsAutoSaving());
    Manager().CancelAutoSave();
    EXPECT_EQ(NightOf(0), 5);
}

TEST_F(Saves, TheGamesOwnSaveWaitsBelowADialogAndEndsWithItsScreen) {
    const auto dialog = std::make_shared<framework::VfFormBase>(framework::FormStyles::Dialog);
    Manager().Lock();
    Manager().AutoSave();
    evening->Push(dialog);
    // Neither this nor the three frames write record 2, since the dialog lies above the evening.
    // The save stays pending until the dialog has been popped.
    Manager().Unlock(false);
    game.Frames(3);
    Manager().Unlock(true);
    EXPECT_FALSE(RecordStore::OpenRecordStore(0)->ExistRecord(2));
    dialog->Pop();
    game.Frames(2);
    Manager().CancelAutoSave();
    EXPECT_TRUE(RecordStore::OpenRecordStore(0)->ExistRecord(2));
}

TEST_F(Saves, NothingThatWaitsIsLostWhenThePlayerQuits) {
    const auto quit_below_a_dialog = [&](const std::function<void()>& quit) {
        Manager().NewGame(0, {});
        // One more than the night already saved, so the second run cannot pass on what the first
        // one left: if the first saves 1, the second must save 2.
        Night() = NightOf(1) + 1;
        Manager().Lock();  // as in a frame
        Manager().AutoSave();
        evening->Push(std::make_shared<framework::VfFormBase>(framework::FormStyles::Dialog));
        Manager().Unlock(false);
        game.Frames(3);
        // A copy, as Restart replaces the save that Night refers to.
        const int32_t night = Night();
        EXPECT_NE(NightOf(1), night) << "the dialog is still open";
        quit();
        Restart();
        EXPECT_EQ(NightOf(1), night);
        Manager().LoadGame(1);
        EXPECT_EQ(Night(), night);
    };
    // Nothing is done before the restart, so Stop alone has to write what waits.
    quit_below_a_dialog([] {});  // the device closes the program
    quit_below_a_dialog([&] {
        library::IApplication::GetCurrentApp().Terminate();
        game.Frames(2);
    });

    // The save and the end are asked for in the same frame, and the save must still come first.
    library::IApplication::GetCurrentApp().RunOnUpdate([&] {
        Night() = 77;
        Manager().SaveGame(true);
        library::IApplication::GetCurrentApp().Terminate();
    });
    game.Frames(2);
    Restart();
    EXPECT_EQ(NightOf(0), 77);
}

TEST_F(Saves, AFailureLeavesTheOldSaveAndIsNotReportedAsSaved) {
    Night() = 1;
    Manager().SaveGame(false);
    Manager().AutoSave();
    Manager().CancelAutoSave();
    Night() = 2;
    // Stays in force until it is reset below, so each save in between fails.
    game.host.files.refusal = engine::FileError::Reason::NoSpace;
    EXPECT_THROW(Manager().SaveGame(false), library::Error);
    EXPECT_THAT(game.host.dialogs.toasts, IsEmpty()) << "the screen that saves tells its own failure";
    Manager().AutoSave();
    Manager().CancelAutoSave();
    EXPECT_THAT(game.host.dialogs.toasts, ElementsAre("セーブできませんでした"));
    // This save runs after the call has returned and has no caller left to throw to, so its
    // failure becomes a toast, as that of an AutoSave does.
    Manager().SaveGame(false, true);  // at the end of the frame
    game.Frames();
    EXPECT_THAT(game.host.dialogs.toasts, ElementsAre("セーブできませんでした", "セーブできませんでした"));

    engine::Host& host = game.host.host;
    EXPECT_FALSE(host.has_failed);
    // With the end near, a failure is noted in has_failed instead. The flag is taken back below so
    // that the game can go on.
    host.quit_requested = true;  // nobody sees a toast any more
    Manager().AutoSave();
    Manager().MakeLastSaves();
    EXPECT_TRUE(host.has_failed);
    host.quit_requested = false;

    game.host.files.refusal.reset();
    // The list must not run ahead of the records: after the failed saves of night 2 both slots
    // still say 1.
    EXPECT_EQ(NightOf(0), 1);
    EXPECT_EQ(NightOf(1), 1);
    Manager().LoadGame(0);
    EXPECT_EQ(Night(), 1);
}

TEST_F(Saves, AGameThatCannotBeReadOnceIsNotReplacedByItsCopy) {
    VfSaveManager::UseBackup = true;
    Manager().SaveGame(false);
    Manager().LoadSystem();
    Manager().LoadGame(0);
    Night() = 4;
    Manager().SaveGame(false);
    // Refuses a single read and leaves the file whole. That must count as a failure to try again,
    // not as damage, so no question about a copy appears and the next load brings back night 4.
    game.host.files.is_next_read_refused = true;
    EXPECT_THROW(Manager().LoadGame(0), library::Error);
    game.host.files.is_next_read_refused = true;
    EXPECT_THROW(Manager().LoadSystem(), library::Error);
    EXPECT_THAT(game.host.dialogs.questions, IsEmpty());
    Manager().LoadSystem();
    EXPECT_EQ(NightOf(0), 4);
    Manager().LoadGame(0);
    EXPECT_EQ(Night(), 4);
}

TEST_F(Saves, ADamagedGameOffersTheCopyBeforeIt) {
    VfSaveManager::UseBackup = true;
    Night() = 3;
    Manager().SaveGame(false);
    Manager().LoadGame(0);
    EXPECT_FALSE(library::RecordStore::ExistBackup(0, 1)) << "the game has not run yet";
    // A save that loads does not become the copy at once, but after the game has run with it.
    // Night 3 is therefore what a yes brings back below, while night 4 goes into the record that
    // gets damaged.
    Manager().OnGameRuns();
    Night() = 4;
    Manager().SaveGame(false);
    Damage(1);
    // One answer for each of the two loads. The no makes the first throw and leaves no current
    // game at all: no slot, no state, no save.
    game.host.dialogs.answers = {1, 0};  // no, yes
    EXPECT_THROW(Manager().LoadGame(0), library::Error);
    EXPECT_THAT(game.LastQuestion(), HasSubstr("ロードに失敗しました"));
    EXPECT_EQ(Manager().Slot, -1);
    EXPECT_EQ(VfSaveData::State, VfSaveData::States::None);
    EXPECT_EQ(VfSaveData::Current(), nullptr);
    Manager().LoadGame(0);
    EXPECT_EQ(Night(), 3);
    // The damaged record is set aside under another name and not deleted.
    EXPECT_TRUE(game.host.files.Exists("rs/0001_replaced"));

    Manager().OnGameRuns();
    Manager().SaveGame(false);
    Damage(1);
    const std::string copy = library::RecordStore::GetBackupFileName(0, 1);
    // A hundred equal bytes are no save. A copy is tried before it is offered, so the load fails
    // without a question.
    Storage::Write(Storage::MEDIA_RECORDSTORE, false, copy, Bytes(100, 7));
    game.host.dialogs.questions.clear();
    EXPECT_THROW(Manager().LoadGame(0), library::Error);
    EXPECT_THAT(game.host.dialogs.questions, IsEmpty()) << "the copy does not load either";

    VfSaveManager::UseBackup = false;
    EXPECT_THROW(Manager().LoadGame(0), library::Error);
    EXPECT_THAT(game.host.dialogs.questions, IsEmpty()) << "there is no copy";
}

TEST_F(Saves, LayoutsMayGrow) {
    // A save from before the second number, and one with a number and a block that are not known here.
    class Layout : public framework::SaveDataBase {
    public:
        // The second argument sets how many blocks the layout has, which lets one class stand for
        // older and newer programs.
        Layout(std::vector<int32_t> ints, int32_t blocks)
            : SaveDataBase({.ints = std::move(ints), .strs = {"京"}, .bins = {Bytes{1}}}, blocks) {}
        int32_t last = 0;

    protected:
        void OnSerialize(library::OutputStream& stream) override { library::StreamUtil::WriteInt(stream, 77); }
        void OnDeserialize(library::InputStream& stream) override { last = library::StreamUtil::ReadInt(stream); }
    };
    Layout old({5}, 1), newer({6, 7, 8}, 3), layout({1, 2}, 2);
    // The save has one number, 5. The second is not in it and keeps the 2 that layout was made
    // with.
    layout.Load(old.Save());
    EXPECT_EQ(layout.ints()[0], 5);
    EXPECT_EQ(layout.ints()[1], 2);
    EXPECT_EQ(layout.last, 77);
    // The save has three numbers and three blocks. The first two of each are taken and the rest
    // skipped, so the layout keeps its own size.
    layout.Load(newer.Save());
    EXPECT_EQ(layout.ints().size(), 2u);
    EXPECT_EQ(layout.ints()[1], 7);
    EXPECT_EQ(layout.sysBins().size(), 2u);
    EXPECT_EQ(layout.last, 77);
}

TEST_F(Saves, TheSupportGetsAllSavesAndGivesThemBack) {
    Night() = 8;
    Manager().SaveGame(false);
    const Bytes piece = VfSpFormEngine::SendSave();
    EXPECT_EQ(std::string(piece.begin(), piece.begin() + 5), "save0");
    Night() = 9;
    Manager().SaveGame(false);
    // A copy of all files, to show that a refused piece changes none of them.
    const auto before = game.host.files.files;

    Bytes cut = piece;
    cut.pop_back();
    // A piece that lost its last byte throws, while the three stray bytes below are passed over in
    // silence. Neither may write a part of what it holds.
    EXPECT_THROW(VfSpFormEngine::RecvData(cut), library::Error);
    VfSpFormEngine::RecvData(Bytes{1, 2, 3});
    EXPECT_EQ(game.host.files.files, before);

    VfSpFormEngine::RecvData(piece);
    // The game in memory is at night 9 and the files are at night 8 again. Saving is refused until
    // the restart, or the old game would overwrite what was just received. SaveSystem below must
    // not put its old list back either.
    EXPECT_THROW(Manager().SaveGame(false), library::Error) << "the game from before";
    Manager().SaveSystem();
    Restart();
    EXPECT_EQ(NightOf(0), 8);
    Manager().LoadGame(0);
    EXPECT_EQ(Night(), 8);
}

TEST_F(Saves, ReadersSurviveDamage) {
    // The tale and the ledger give the records scripts and data of their own, so the damage can
    // reach those parts too.
    EveningForm::Tell();
    Manager().ledger_ = {1, 2, 3};
    Manager().SaveGame(false);
    const Bytes system = RecordStore::ReadRecord(0, 0), save = RecordStore::ReadRecord(0, 1);
    // A fresh object for each input, so nothing carries over from the one before.
    library::Fuzz({system}, [](auto bytes) { SystemData().Load(bytes); });
    library::Fuzz({save}, [](auto bytes) { SaveData().Load(bytes); });
    library::Fuzz({save}, [](auto bytes) {  // the whole way, with tables and scripts
        RecordStore::WriteRecord(0, 1, bytes);
        Manager().LoadGame(0);
    });
    library::Fuzz({VfSpFormEngine::SendSave()}, [](auto bytes) { VfSpFormEngine::RecvData(bytes); });
    ScriptEngine::NewGame();
}

// MIYAKO_KILLS=1000 is the long run.
TEST(SavesOnDisk, AKillLosesNothingThatWasReportedAsSaved) {
    const char* const kills = std::getenv("MIYAKO_KILLS");
    // Folder and memory_files are declared before the game and so outlive it: the game can still
    // use both while it is taken down.
    engine::TemporaryFolder folder;
    std::unique_ptr<engine::Files> memory_files;  // which still hold the preferences
    TeaHouse game;
    memory_files = std::exchange(game.host.host.files, engine::OpenFiles(folder.path));
    game.Start();
    ASSERT_TRUE(game.RunToMenu());
    game.Open(std::make_shared<EveningForm>());
    SaveManager& saves = SaveManager::GetInstance();
    // 1 << 18 is 262144 bytes, which makes each write long enough for a kill to fall into the
    // middle of it.
    saves.ledger_.assign(1 << 18, 7);

    using Number = std::atomic<int32_t>;
    // Shared memory stays common to a process and its forks, so the count written by a killed
    // process can still be read. An ordinary variable would be lost with it.
    void* const memory = ::mmap(nullptr, sizeof(Number), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    ASSERT_NE(memory, MAP_FAILED);
    Number& reported = *new (memory) Number(0);
    const auto write = [&](int) {
        const int32_t night = reported + 1;
        saves.Save().ints()[SaveData::SAVEI_NIGHT] = night;
        // The night counts as reported only after the list in the system save shows it, which
        // happens once the save is through. Raising the count earlier would promise a save that a
        // kill could still prevent.
        saves.AutoSave();
        while (saves.System().ints()[SystemData::SYSSAVEI_NIGHTS + 1] != night) game.Frames();
        reported = night;
    };
    const auto check = [&] {
        SaveData save;
        save.Load(RecordStore::ReadRecord(0, 2));
        // At least, not equal: a kill between the save and the report leaves the record ahead, say
        // at 5 with 4 reported.
        EXPECT_GE(save.ints()[SaveData::SAVEI_NIGHT], reported);
        EXPECT_EQ(save.bins()[SaveData::SAVEB_LEDGER], saves.ledger_);
        SystemData system;
        system.Load(RecordStore::ReadRecord(0, 0));
        // The record is written before the list. A kill between the two may leave the list behind,
        // but it must never name a night that the record does not have.
        EXPECT_LE(system.ints()[SystemData::SYSSAVEI_NIGHTS + 1], save.ints()[SaveData::SAVEI_NIGHT]);
    };
    engine::KillWhileWriting(kills ? std::atoi(kills) : 10, write, check);
    EXPECT_GT(reported, 0);
    ::munmap(memory, sizeof(Number));
}

// As the player's device does it, when it needs the memory.
TEST(SavesOnDisk, AKilledProgramGoesOnWithTheTale) {
    engine::TemporaryFolder folder;
    const std::string path = folder.path + "/", program = tests::BuildPath("tea_house");
    ASSERT_EQ(std::system((program + " --pack " + path + "assets").c_str()), 0);
    const auto start = [&](const std::string& input) {
        std::ofstream(path + "input") << "wait 120\ntap 380 412\nwait 5\n" << input;
        // The exec puts the program in the place of the shell, so the process returned here is the
        // program itself and the kill hits it. Its output goes to a file that each start empties.
        const std::string command = "cd " + path + " && exec " + program +
                                    " --assets assets --data data --headless --clock fixed --size 480x640 --input "
                                    "input >words 2>&1";
        const pid_t process = ::fork();
        if (process == 0) {
            ::execl("/bin/sh", "sh", "-c", command.c_str(), nullptr);
            ::_exit(1);
        }
        return process;
    };
    const auto words = [&] {
        std::ifstream file(path + "words");
        return std::string(std::istreambuf_iterator<char>(file), {});
    };

    // The picture is taken after the taps and so marks that they are through. The long wait keeps
    // the program running until it is killed.
    const pid_t first = start("tap 100 364\nwait 10\ntap 240 364\nwait 2\nshot saved.png\nwait 100000\n");
    // Waits 2000 * 10 ms = 20 s at most. If the picture never comes, the program is killed all the
    // same and the expectation shows what it said.
    for (int i = 0; i < 2000 && !std::filesystem::exists(path + "saved.png"); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    ::kill(first, SIGKILL);
    ::waitpid(first, nullptr, 0);
    EXPECT_THAT(words(), HasSubstr("むかし、都に狐がいた"));

    ::waitpid(start("tap 380 364\nwait 45\nquit\n"), nullptr, 0);
    // The second run speaks only the end of the tale. The first sentence would appear again if the
    // script had started over instead of going on.
    EXPECT_THAT(words(), HasSubstr("狐は茶を飲んで帰った"));
    EXPECT_THAT(words(), testing::Not(HasSubstr("むかし、都に狐がいた")));
}

}  // namespace
}  // namespace tea_house
