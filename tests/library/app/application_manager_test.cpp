/*
 * Checks how several games live in one program: they are registered as modules, answer through
 * their plugins, exchange saves and hand the screen to each other. The fixture builds a
 * TestApplication first and registers the modules after it. A boot is only asked for at first; the
 * change of games comes when a frame runs to its end. ROOT_FOLDER is shared by everything here and
 * tells a test in whose folder a call ran.
 */
#include "library/app/application_manager.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "library/io/streams/byte_array_stream.h"
#include "library/io/codecs/encrypter.h"
#include "library/io/exceptions.h"
#include "library/io/storage/record_store.h"
#include "library/io/reflection_util.h"
#include "library/io/streams/stream_util.h"
#include "tests/library/app/test_application.h"
#include "tests/swallowed.h"

namespace library {
namespace {

using testing::ElementsAre;

const Bytes GUEST_KEY = {7, 3, 250, 1};

class GuestPlugin : public IContainerPlugin {
public:
    // Tells the caller in which folder it ran, so a test can see whether the manager entered the
    // guest's folder. Without arguments it throws from inside that folder.
    PlayData GetGamePlayData(const std::vector<std::string>& args) override {
        if (args.empty()) throw ArgumentError("what for?");
        return {{"folder", Config::ROOT_FOLDER}, {"for", args[0]}};
    }
    SecureByteArray GetEncryptionKey() override { return SecureByteArray(GUEST_KEY); }
};

class Purse : public IRootPlugin {
public:
    // 30 comes back only while ROOT_FOLDER is empty; a call made in a guest's folder would show up
    // as -1.
    int32_t GetCoin() override { return Config::ROOT_FOLDER.empty() ? 30 : -1; }
    bool CheckCoin(int32_t num) override { return num <= 30; }
    bool UseCoin(int32_t num) override { return num <= 30; }
};

int32_t guest_money = 5;

// The list that main would give.
void RegisterGames() {
    // This runs for each test, but the modules stay registered between tests, so finding the guest
    // means the work is done.
    if (ApplicationManager::FindModule("guest")) return;
    const auto make = [](const char* form) {
        return [form] {
            // The inner lambda uses the list without a capture and may run after this factory has
            // returned, which only a static allows.
            static Calls calls;
            return std::make_unique<TestMain>(
                [form] { FormManagerBase::GetInstance().Push(std::make_shared<TestForm>(form, calls)); });
        };
    };
    ApplicationModule root;
    root.name = "home";
    root.create = make("home's form");
    root.root_plugin = [] { return std::make_unique<Purse>(); };
    ApplicationManager::Regist(root);
    ApplicationModule guest;
    guest.name = "guest";
    guest.create = make("guest's form");
    guest.container_plugin = [] { return std::make_unique<GuestPlugin>(); };
    ApplicationManager::Regist(guest);
    ApplicationModule broken;
    broken.name = "broken";
    // Registers without trouble; the error comes only when a boot asks for the game.
    broken.create = []() -> std::unique_ptr<IApplication> { throw Error("no such game"); };
    ApplicationManager::Regist(broken);
    ReflectionUtil::Register("guest.Town", Members().Field("money", guest_money));
}

// Builds the form in which ReadSystemRecord returns a save: the number of records, then each
// record in order, empty ones included.
Bytes PackRecords(const std::vector<Bytes>& records) {
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, static_cast<int32_t>(records.size()));
    for (const Bytes& record : records) StreamUtil::Write(stream, record, true);
    return stream.ToByteArray();
}

class Games : public testing::Test {
protected:
    Games() { RegisterGames(); }
    TestApplication app;
};

TEST_F(Games, ReadAndWriteEachOthersSaves) {
    RecordStore::WriteRecord(0, 0, Bytes{1});
    const Bytes saves = PackRecords({{1, 2, 3}, {}, {9}});
    ApplicationManager::WriteSystemRecord("guest", saves);
    EXPECT_EQ(ApplicationManager::ReadSystemRecord("guest"), saves);
    EXPECT_EQ(RecordStore::ReadRecord(0, 0), Bytes{1}) << "one's own stay";

    Bytes damaged = saves;
    // The count still promises three records while the bytes end too soon. The write must fail
    // without harming the save already there.
    damaged.resize(9);
    EXPECT_THROW(ApplicationManager::WriteSystemRecord("guest", damaged), EOFException);
    EXPECT_EQ(ApplicationManager::ReadSystemRecord("guest"), saves);
    EXPECT_EQ(ApplicationManager::ReadSystemRecord("nobody"), std::nullopt);
    EXPECT_EQ(Config::ROOT_FOLDER, "");
}

TEST_F(Games, FindTheKeyOfARecordThatAnotherGameWrote) {
    const SecureByteArray other(Bytes{66, 77, 88});
    ApplicationManager::RegisterEncryptionKey("guest");
    ApplicationManager::RegisterEncryptionKey("guest", other);  // the first one stays
    EXPECT_EQ(ApplicationManager::SearchKeyAssembly(SecureByteArray(GUEST_KEY)), "guest");
    // Writes the guest's store by hand, with a key that is not the guest's own. Setup follows each
    // change of the folder, on the way in and on the way back.
    Config::ROOT_FOLDER = "guest/";
    RecordStore::Setup();
    RecordStore::OpenRecordStore(0, "guest", other.ToArray())->WriteRecord(0, Bytes{4, 5});
    Config::ROOT_FOLDER = "";
    RecordStore::Setup();
    EXPECT_THROW(ApplicationManager::ReadSystemRecord("guest"), IllegalFileException);
    // The read that just failed now succeeds, though the key stands under another name: the search
    // is not limited to the guest's own key.
    ApplicationManager::RegisterEncryptionKey("other", other);
    EXPECT_EQ(ApplicationManager::ReadSystemRecord("guest"), PackRecords({{4, 5}}));
}

TEST_F(Games, AnswerFromTheirOwnFolder) {
    const auto data = ApplicationManager::GetGamePlayData("guest", {"ranking"});
    ASSERT_TRUE(data);
    EXPECT_EQ(std::any_cast<std::string>(data->at("folder")), "guest/");
    EXPECT_THROW(ApplicationManager::GetGamePlayData("guest", {}), ArgumentError);
    // The plugin has just thrown from inside the guest's folder, and the manager must have come
    // back out all the same.
    EXPECT_EQ(Config::ROOT_FOLDER, "");
    EXPECT_EQ(ApplicationManager::InvokeRootPlugin<int32_t>([](IRootPlugin& purse) { return purse.GetCoin(); }), 30);
}

TEST_F(Games, TakeTheScreenFromEachOther) {
    const auto top = [&] { return app.Manager().GetTopForm()->ToString(); };
    EXPECT_THROW(ApplicationManager::Boot("nobody", BootFlags::Default), Error);
    ApplicationManager::Boot("guest", 7, BootFlags::Default | BootFlags::AdMob);
    EXPECT_EQ(top(), "first") << "until the frame has ended";
    app.Frame();
    EXPECT_EQ(top(), "guest's form");
    EXPECT_EQ(Config::ROOT_FOLDER, "guest/");
    EXPECT_EQ(ApplicationManager::BootArg(), 7);
    EXPECT_TRUE(Config::ADMOB_ENABLE);
    ApplicationManager::Boot("", BootFlags::Default);
    app.Frame();
    EXPECT_EQ(top(), "home's form");
    EXPECT_TRUE(ApplicationManager::IsRootApplication());
    EXPECT_TRUE(HasFlag(ApplicationManager::BootFlag(), BootFlags::BackToRoot));
    Config::ADMOB_ENABLE = false;
}

TEST_F(Games, EndTheProgramWhenTheNextOneCannotBegin) {
    // Cleared first, so that the request seen below can only stem from the failed boot.
    app.host.host.quit_requested = false;
    ApplicationManager::Boot("broken", BootFlags::Default);
    app.Frame();  // its other half runs without a game
    EXPECT_TRUE(app.host.host.quit_requested);
    ApplicationManager::Boot("", BootFlags::Default);
    app.Frame();
    EXPECT_EQ(app.Manager().GetTopForm()->ToString(), "home's form");
    EXPECT_SWALLOWED("no such game");
}

TEST_F(Games, BeginEachTimeAsTheFirst) {
    ApplicationManager::RestoreStaticFields("guest");  // nothing to restore yet
    ApplicationManager::BackupStaticFields("guest");
    // Two rounds show that a restore leaves the backup usable: each time 900 must turn back into
    // 5.
    for (int i = 0; i < 2; ++i) {
        guest_money = 900;
        ApplicationManager::RestoreStaticFields("guest");
        EXPECT_EQ(guest_money, 5);
    }
}

}  // namespace
}  // namespace library
