// How the framework starts a game, and what the player sees when it cannot.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/system/log.h"
#include "framework/core/class_table.h"
#include "framework/core/boot/velmo_engine.h"
#include "framework/core/screens/vf_boot_form_engine.h"
#include "framework/core/save/vf_save_manager.h"
#include "framework/core/save/vf_system_data.h"
#include "framework/mapobjects/map_object.h"
#include "framework/ui/view/surface_manager.h"
#include "framework/world/world_component.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/io/codecs/encrypter.h"
#include "library/io/storage/player_prefs.h"
#include "library/io/storage/record_store.h"
#include "library/io/storage/storage.h"
#include "library/media/sound_base.h"
#include "library/media/sound_player.h"
#include "library/online/service_settings.h"
#include "library/types/scope_exit.h"
#include "examples/tea_house/evening.h"
#include "tests/swallowed.h"
#include "tests/tea_house/tea_house_program.h"

namespace tea_house {
namespace {

using framework::VelmoEngine;
using library::PlayerPrefs;
using library::Storage;
using testing::HasSubstr;
using testing::IsEmpty;

// Part of the question whether the damaged save data may be deleted. Its answers are given by
// index, and 1 declines.
constexpr const char* DAMAGED = "破損したセーブデータを削除して";

std::vector<uint8_t> ToFile(std::string_view text) { return {text.begin(), text.end()}; }

TEST(Boot, LoadsAndOpensTheFirstScreen) {
    TeaHouse game;
    // Has to be in place before Start; the frame rate and the density expected below come from it.
    game.host.assets.files["SerializedObjects/VelmoGameInterface"] = ToFile("frameRate=30\ndensity=2");
    game.Start();
    EXPECT_EQ(TeaHouse::TopForm(), "BootForm");
    EXPECT_EQ(library::Config::APPLI_NAME, "tea_house");
    EXPECT_TRUE(library::Config::FRAMEWORK);
    ASSERT_TRUE(game.RunToMenu()) << game.LastQuestion();
    EXPECT_EQ(Tea::FromId(1)->name_, "焙じ茶");
    EXPECT_EQ(game.program->GetTargetFrameRate(), 30);
    EXPECT_EQ(framework::WorldComponent::DefaultDensity, 2);
    // The mark of a start under way is gone once the menu is reached.
    // AStartThatNeverEndedResetsTheRotation shows what happens when it is left behind.
    EXPECT_FALSE(PlayerPrefs::HasKey(VelmoEngine::PREF_STARTUP));
    EXPECT_EQ(framework::VfSaveManager::GetInstance()->system()->Version, 102);
    EXPECT_GT(library::RecordStore::ReadRecord(0, 0).size(), 0u) << "what all games have in common is saved";
    EXPECT_THAT(game.host.dialogs.questions, IsEmpty());
}

TEST(Boot, FilesThatCannotBeLoadedEndTheProgramWithAWord) {
    for (const auto& [fault, file] : {std::pair{Fault::BrokenTable, "teas.txt"}, {Fault::MissingPictures, "bowls"}}) {
        TeaHouse game(fault);
        game.Start();
        EXPECT_FALSE(game.RunToMenu());
        EXPECT_EQ(game.LastQuestion(), "エラーが発生しました。");
        EXPECT_TRUE(game.host.host.quit_requested && game.host.host.has_failed);
        // Asked inside the loop, because every error swallowed so far must name the file of this
        // round; the other round's file would fail the check.
        EXPECT_SWALLOWED(file);
    }
}

TEST(Boot, ADamagedPackageIsNamedInTheLog) {
    TeaHouse game;
    // The package is there but cut short, which is a different case from the missing pictures
    // above.
    game.host.assets.files["bowls.dat"].resize(20);
    std::string log;
    const engine::LogSink before = engine::SetLogSink([&](std::string_view line) { log.append(line).append("\n"); });
    game.Start();
    EXPECT_FALSE(game.RunToMenu());
    // The sink writes into a local string, so the former one has to be back before that string
    // goes out of scope.
    engine::SetLogSink(before);
    EXPECT_THAT(log, HasSubstr("bowls"));
    EXPECT_SWALLOWED("Loading");
}

TEST(Boot, AFullDiskEndsTheProgramWithAWord) {
    TeaHouse game;
    game.Start();
    // The disk fills up only after Start, so the first screen is already open and it is the system
    // save on the way to the menu that fails.
    game.host.files.refusal = engine::FileError::Reason::NoSpace;
    EXPECT_FALSE(game.RunToMenu());
    EXPECT_EQ(game.LastQuestion(), "エラーが発生しました。");
    EXPECT_TRUE(game.host.host.quit_requested && game.host.host.has_failed);
    EXPECT_SWALLOWED("rs/0000");
}

// Starts the same game against several states of the disk. The 12 nights tell whether the old save
// was read or a fresh one has been put in its place.
TEST(Boot, ASystemSaveThatCannotBeFoundIsNeverWrittenAnew) {
    TeaHouse game;
    game.Start();
    ASSERT_TRUE(game.RunToMenu());
    SaveManager::GetInstance().System().ints().at(SystemData::SYSSAVEI_NIGHTS) = 12;
    SaveManager::GetInstance().SaveSystem();
    game.Stop();
    const std::string file = "rs/0000";
    const auto nights = [] { return SaveManager::GetInstance().System().ints().at(SystemData::SYSSAVEI_NIGHTS); };

    game.host.files.closed = {"rs"};  // whoever counts its files finds none
    // A listing without files must not be taken for a first start: the record itself can still be
    // opened, and its nights are read.
    game.Start();
    EXPECT_TRUE(game.RunToMenu());
    EXPECT_EQ(nights(), 12);
    game.Stop();
    // Kept as it is now, both to compare with after the failed start and to serve as the backup
    // further down.
    const std::vector<uint8_t> record = game.host.files.files.at(file);
    // Now the record itself cannot be opened. The start has to give up and name the file, since
    // going on with an empty save would overwrite the nights.
    game.host.files.closed = {file};
    game.Start();
    EXPECT_FALSE(game.RunToMenu());
    EXPECT_THAT(game.LastQuestion(), HasSubstr(file));
    EXPECT_SWALLOWED(file);
    game.Stop();
    EXPECT_EQ(game.host.files.files.at(file), record);

    game.host.files.closed.clear();
    // The last case: the record is really gone and only its copy is left, which counts only while
    // UseBackup is on.
    game.host.files.files["rs/0000_backup"] = record;
    game.host.files.files.erase(file);
    framework::VfSaveManager::UseBackup = true;
    game.Start();
    EXPECT_TRUE(game.RunToMenu());
    // The switch is static and would stay on for the tests that follow.
    framework::VfSaveManager::UseBackup = false;
    EXPECT_EQ(nights(), 12) << "its copy has taken its place";
}

TEST(Boot, ADamagedSystemSaveIsReplacedWhenThePlayerWantsIt) {
    TeaHouse game;
    game.Start();
    ASSERT_TRUE(game.RunToMenu());
    game.Stop();
    const std::string file = library::RecordStore::GetFileName(0, 0);
    library::Bytes record = Storage::Read(Storage::MEDIA_RECORDSTORE, false, file).value();
    // A single changed bit in the last byte is enough for the record to count as damaged.
    record.back() ^= 1;
    Storage::Write(Storage::MEDIA_RECORDSTORE, false, file, record);

    game.host.dialogs.answers = {1};  // no
    game.Start();
    // The question has been put by the time Start returns. Declining it keeps the game from the
    // menu and leaves the record alone.
    EXPECT_THAT(game.LastQuestion(), HasSubstr(DAMAGED));
    EXPECT_FALSE(game.RunToMenu());
    game.Stop();
    EXPECT_EQ(Storage::Read(Storage::MEDIA_RECORDSTORE, false, file), record) << "it stays as it is";

    // No answer is set this time, and the start is expected to go through with a new save in place
    // of the damaged one.
    game.Start();
    EXPECT_TRUE(game.RunToMenu());
    game.Frames(3);
    EXPECT_FALSE(game.host.host.quit_requested);
    game.Stop();
    // Emptied so that the third start can prove the point: the new save raises no question.
    game.host.dialogs.questions.clear();
    game.Start();
    EXPECT_TRUE(game.RunToMenu());
    EXPECT_THAT(game.host.dialogs.questions, IsEmpty());
}

TEST(Boot, AStartThatNeverEndedResetsTheRotation) {
    TeaHouse game;
    PlayerPrefs::SetInt("@PREF_AUTO_ROTATION", 0);
    game.Start();
    // Without the mark of a broken start, the player's setting survives.
    EXPECT_TRUE(PlayerPrefs::HasKey("@PREF_AUTO_ROTATION"));
    game.Stop();
    // Sets by hand the mark that a start leaves when it is cut off before its end. The next start
    // finds it and drops the rotation setting.
    PlayerPrefs::SetInt(VelmoEngine::PREF_STARTUP, 1);
    game.Start();
    EXPECT_FALSE(PlayerPrefs::HasKey("@PREF_AUTO_ROTATION"));
}

TEST(Boot, FirstSavesComeFromThePackageUpToAGap) {
    TeaHouse game;
    // Numbers 0 and 3 are left out: the first shows that nothing is copied without a beginning,
    // the second that copying ends at a gap.
    for (const char* const number : {"1", "2", "4"}) {
        game.host.assets.files["save/000" + std::string(number) + ".dat"] = {1, 2, 3};
    }
    game.Start();
    EXPECT_FALSE(Storage::Exists(Storage::MEDIA_RECORDSTORE, "0001")) << "number 0 is missing";
    ASSERT_TRUE(game.RunToMenu());
    game.Stop();

    Storage::Write(Storage::MEDIA_RECORDSTORE, false, "0001", library::Bytes{9});
    // With number 0 there, the copying gets past 1, which keeps its own content, takes 2 and ends
    // at the missing 3, so 4 is never reached.
    game.host.assets.files["save/0000.dat"] = {7};
    game.Start();
    EXPECT_EQ(Storage::Read(Storage::MEDIA_RECORDSTORE, false, "0001"), library::Bytes{9}) << "it was there";
    EXPECT_TRUE(Storage::Exists(Storage::MEDIA_RECORDSTORE, "0002"));
    EXPECT_FALSE(Storage::Exists(Storage::MEDIA_RECORDSTORE, "0004"));
}

// --- Tasks of a start -----------------------------------------------------------------------------------------

class LoadingForm : public framework::VfFormBase {
public:
    LoadingForm() : VfFormBase(framework::FormStyles::Boot) {}
    const char* ClassName() const override { return "LoadingForm"; }
    bool Init() override {
        auto& engine = GetEngine<framework::VfBootFormEngine>();
        const auto note = [this, &engine](const std::string& name) {
            // Notes the progress at the moment the task runs, so it does not yet contain the
            // task's own share.
            tasks.push_back(name + std::to_string(engine.LoadingProgress()));
        };
        // These are added before "first" but with a higher number, so the test can tell the order
        // by number from the order of adding. Tasks with equal numbers keep the order in which
        // they were added.
        for (const char* const name : {"a", "b", "c"}) engine.AddLoading(note, name, 2);
        engine.AddLoading(note, "first", 1);
        engine.SetAfterLoadWait(5);
        engine.SetOnLoadComplete([this, &engine] { progress = engine.LoadingProgress(); });
        return true;
    }
    std::vector<std::string> tasks;
    // Stays at -1 until loading is complete, which is what the test waits for.
    int32_t progress = -1;
};

TEST(Boot, TasksRunInTheirOrderAndFillTheBarByTheirWeight) {
    library::Config::REGIST_ENABLE = true;
    // The switch is shared by the whole process, and a failed ASSERT leaves the test early; the
    // restore happens either way.
    const library::ScopeExit restore([] { library::Config::REGIST_ENABLE = false; });
    TeaHouse game;
    game.Start();
    ASSERT_TRUE(game.RunToMenu());
    const auto form = std::make_shared<LoadingForm>();
    for (int start = 0; start < 2; ++start) {  // the second time as after a change of the language
        // The same form is opened twice, so the results of the first round have to go, or the wait
        // below would end at once.
        form->progress = -1;
        form->tasks.clear();
        game.Open(form);
        ASSERT_TRUE(game.RunUntil([&] { return form->progress != -1; }));
        // The server's task counts 2, and signing in 1 while the program is offline.
        EXPECT_THAT(form->tasks, testing::ElementsAre("first42", "a57", "b71", "c85"));
        // With four tasks of weight 1 the total is 2 + 1 + 4 = 7, and percentages are cut to whole
        // numbers: 3/7 gives 42, 4/7 gives 57, 5/7 gives 71, 6/7 gives 85, and the end is 100.
        EXPECT_EQ(form->progress, 100);
    }
}

// --- Settings -------------------------------------------------------------------------------------------------

TEST(Boot, PackagedSettingsGiveWayToTheGamesConfiguration) {
    TeaHouse game;
    // Good lines are mixed with a line without a value, a width that is no number and a name
    // nobody knows. The bad ones must not keep the others from taking effect.
    game.host.assets.files["SerializedObjects/VelmoEngineInterface"] = ToFile(
        "pid = 9\nviewport = x: 0, y: 0, width: 320, height: 480\r\nno value\noutlineWidth=broad\nnobody=1\n"
        "statusBar=FALSE\nbgmVolume=5\nlabelColor=-256\nbackLabels=閉じる,\n");
    game.Start();
    // The package says 9, but the game's own configuration has the last word.
    EXPECT_EQ(library::Config::PID, 1);
    EXPECT_EQ(library::IApplication::GetCurrentApp().GetViewport(), (std::array<int32_t, 2>{320, 480}));
    // "broad" is not a number, so the width stays at 0.5.
    EXPECT_EQ(library::Graphics::GetOutlineWidth(), 0.5f);
    EXPECT_FALSE(framework::SurfaceManager::StatusBar);
    EXPECT_EQ(framework::VelmoEngine::Sound().GetVolume(library::SoundBase::TYPE_BGM), 255);
    // The signed number is taken as 32 bits: 2^32 - 256 is 0xFFFFFF00.
    EXPECT_EQ(framework::VfSoftLabel::labelColor, 0xFFFFFF00);
    EXPECT_SWALLOWED("VelmoEngineInterface");
}

TEST(Boot, AKeyFileEnciphersTheSaves) {
    // The key belongs to the whole process. Without the restore, later tests would read and write
    // their saves with this one.
    library::Encrypter::BackupKey();
    const library::ScopeExit restore([] { library::Encrypter::RestoreKey(); });
    TeaHouse game;
    game.host.assets.files.erase("xls.dat");  // not enciphered
    game.host.assets.files["encrypt_key.inf"] = ToFile("12345678\n");
    game.Start();
    library::Bytes zeros(4);
    library::Encrypter::Encode(zeros);
    // Four zero bytes come out as the key itself, which shows how the file is read: as hexadecimal
    // digits, with the lowest byte first.
    EXPECT_THAT(zeros, testing::ElementsAre(0x78, 0x56, 0x34, 0x12));
    game.Stop();
    // One stray comma makes the key unreadable. The start has to name the file and not go on with
    // another key.
    game.host.assets.files["encrypt_key.inf"] = ToFile("12345678,");
    game.Start();
    EXPECT_THAT(game.LastQuestion(), HasSubstr("encrypt_key.inf"));
    EXPECT_SWALLOWED("encrypt_key.inf");
}

// --- Classes that a save names --------------------------------------------------------------------------------

struct Guest {
    // Makes the type polymorphic, which dynamic_pointer_cast needs to tell a Monk from another
    // Guest.
    virtual ~Guest() = default;
};
struct Monk : Guest {};
struct Fox : Guest {};

TEST(ClassTable, MakesOnlyWhatItKnows) {
    using Guests = framework::ClassTable<Guest>;
    Guests::Regist<Monk>("people.Monk");
    EXPECT_TRUE(std::dynamic_pointer_cast<Monk>(Guests::Create("people.Monk")));
    // A name that was not registered gives null and no exception, so whoever reads a save has to
    // check the result.
    EXPECT_EQ(Guests::Create("people.Fox"), nullptr);
    // A name can be taken only once, even by another class; otherwise a save could bring back the
    // wrong type.
    EXPECT_THROW(Guests::Regist<Fox>("people.Monk"), library::ArgumentError);
}

// --- A form that fails --------------------------------------------------------------------------------------

class FailingForm : public framework::VfFormBase {
public:
    FailingForm() : VfFormBase(framework::FormStyles::Title) {}
    const char* ClassName() const override { return "FailingForm"; }
    bool Update() override {
        // Notes added before the error is thrown end up at the head of the report, in the order in
        // which they were added.
        framework::VfMain::AddErrorInfo("the third bowl");
        framework::VfMain::AddErrorInfo("on the left");
        throw library::StateError("broken");
    }
};

TEST(Boot, ACrashIsKeptForTheReportAndAskedAboutOnce) {
    std::string& support = library::ServiceSettings::Get().transfer;
    const library::ScopeExit restore([&] { support.clear(); });
    // Three rounds: the player declines to send the report, agrees to send it, and has no support
    // address to send it to.
    for (const auto& [host, reports] :
         {std::pair{"https://support.example/", false}, {"https://support.example/", true}, {"", false}}) {
        // A reference into the shared settings, so this changes what the program itself sees; it
        // is set before the game starts.
        support = host;
        TeaHouse game;
        game.Start();
        ASSERT_TRUE(game.RunToMenu());
        // 0 agrees and 1 declines. Without an address there is only a notice to confirm, so it
        // gets 0 as well.
        game.host.dialogs.answers = {reports || support.empty() ? 0 : 1};
        game.Open(std::make_shared<FailingForm>());
        // The report is in the preferences before the frames below run: first the notes, then the
        // error and the stack of forms.
        EXPECT_THAT(PlayerPrefs::GetString(VelmoEngine::PREF_ERROR),
                    testing::AllOf(testing::StartsWith("the third bowl\non the left\n"), HasSubstr("broken"),
                                   HasSubstr("Form Stack Trace:\nFailingForm type=")));
        // Leaves room for further questions; the one crash must still have led to exactly one.
        game.Frames(3);
        EXPECT_EQ(game.host.dialogs.questions.size(), 1u);
        EXPECT_THAT(game.LastQuestion(),
                    HasSubstr(support.empty() ? "ゲームを再起動して下さい" : "エラー情報を送信して"));
        // Only a player who sends the report stays in the program. In the other two rounds it ends
        // and no form is left.
        EXPECT_EQ(game.host.host.quit_requested, !reports);
        EXPECT_EQ(TeaHouse::TopForm(), reports ? "VfFormBase" : "") << "the support's screen";
    }
    // Once for all three rounds, which is possible here because the error has the same words in
    // each.
    EXPECT_SWALLOWED("the third bowl");
}

class Stumbler : public framework::MapObject {
public:
    Stumbler() : MapObject(nullptr, framework::MapTaskController::Make<>, Flags::All) {}
    std::string ToString() const override { return "the waiter"; }
    // Fails in the middle of the world's update, where the form's own code does not know which
    // object was at work.
    void OnControl() override { throw library::StateError("stumbled"); }
};

// Replaces the failing Update, so the opening words of the report come from the world and not from
// notes added by the form.
class StumblingForm : public FailingForm {
    bool Update() override {
        framework::WorldComponent world("world");
        const auto waiter = world.Add(std::make_shared<Stumbler>());
        // The frame is set by hand to a value that can be recognised in the report.
        waiter->task_->AddWait(9).Frame = 4;
        waiter->task_->AddRemove();
        // Throws through the waiter's OnControl, so the return is not reached. The world is local
        // and is gone by the time the report is looked at.
        world.OnUpdate();
        return true;
    }
};

TEST(Boot, ACrashInTheWorldNamesWhoWasAtWorkAndHisTasks) {
    TeaHouse game;
    game.Start();
    ASSERT_TRUE(game.RunToMenu());
    game.Open(std::make_shared<StumblingForm>());
    // The object's name comes first, then a numbered line for each task that ends with its frame:
    // 4 for the wait as set above, and -1 for the removal, whose frame was left alone. The error
    // follows after them.
    EXPECT_THAT(
        PlayerPrefs::GetString(VelmoEngine::PREF_ERROR),
        testing::ContainsRegex("^the waiter\n\\[0] [^\n]*ID_WAIT[^\n]*,4\n\\[1] [^\n]*ID_REMOVE[^\n]*,-1\n.*stumbled"));
    EXPECT_SWALLOWED("the waiter");
}

}  // namespace
}  // namespace tea_house
