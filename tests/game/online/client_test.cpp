/*
 * Runs the game's online side against a MakerServer on the same machine and checks both what the
 * server heard and what the game made of the answer. A test sets a script's reply with Answer,
 * sends requests through OnWorker, or through an HttpForm where the screen matters, and then reads
 * them back with Heard. server.trouble stays until it is changed, so tests that restart lift it
 * inside the Restart callback, before the new program signs in. TransferTest adds a small save.php
 * that stores and hands out saves in pieces.
 */
#include <chrono>
#include <random>

#include "framework/core/forms/form_manager.h"
#include "framework/core/screens/vf_sp_form_engine.h"
#include "game/online/service_forms.h"
#include "game/state/app_data.h"
#include "library/app/canvas.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/system/clock_time.h"
#include "library/io/system/progress.h"
#include "library/online/apps/velmo_club.h"
#include "library/online/transport/http.h"
#include "library/types/scope_exit.h"
#include "tests/game/online/online_game.h"

namespace game {
namespace {

using library::Bytes;
using library::ToBytes;
using library::VelmoBase;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using Request = MakerServer::Request;
using Trouble = MakerServer::Trouble;

TEST_F(GameTest, TheShippedGameAsksNoServer) {
    // Every kind of request ends in Trip, which fails the test with the address but does not stop
    // it. The offline answer is still returned, so the game goes on and further addresses are
    // reported too.
    struct Tripwire : engine::OfflineNetwork {
        std::unique_ptr<engine::Download> Get(const std::string& address) override { return Trip(address); }
        std::unique_ptr<engine::Download> Post(const std::string& address, const Form&) override {
            return Trip(address);
        }
        std::unique_ptr<engine::Download> PostBytes(const std::string& address, std::span<const uint8_t>) override {
            return Trip(address);
        }
        std::unique_ptr<engine::Download> Trip(const std::string& address) {
            ADD_FAILURE() << address;
            return OfflineNetwork::Get(address);
        }
    };
    // Put in place during the restart, so that requests made by the start itself are caught as
    // well.
    Restart([this] { Host().host.network = std::make_unique<Tripwire>(); });
    NewGame();
    Ticks(200);
    SaveAndLoad();
    EXPECT_THAT(Host().dialogs.questions, IsEmpty());
}

TEST_F(OnlineTest, TheStartSignsInAndTheNextOneAsTheSamePlayer) {
    // These values come from the server's standard login reply; the 7 is the second part of its
    // "spring,7".
    EXPECT_EQ(Client().GetFriendId(), "815");
    EXPECT_EQ(Client().GetArgumentInt(1), 7);
    // The game's clock follows the server's. A minute is allowed for the time that has passed
    // since the reply.
    EXPECT_NEAR(library::ClockTime::GetTime(), MakerServer::TIME, 60'000);
    Restart();
    const auto logins = server.Heard("login.php");
    ASSERT_THAT(logins, SizeIs(2));
    // The first start has no id to send. The second sends the 4711 that the first was given.
    EXPECT_EQ(logins[0]["userid"], "");
    EXPECT_EQ(logins[1]["userid"], "4711");
    EXPECT_EQ(logins[1]["ver"], "102");
}

TEST_F(OnlineTest, AnOldVersionIsSentToTheStore) {
    // The second line is the version the server asks for, 250 against the game's 102.
    server.Answer("login.php", "OK\n250\n1\n4711\n815\n3");
    EXPECT_THROW(Restart(), std::runtime_error);  // it never comes to its title
    EXPECT_THAT(LastDialog(), testing::Not(IsEmpty()));
    // The hundreds are the part before the point: 102 is shown as 1.2 and 250 as 2.50.
    EXPECT_EQ(Host().dialogs.questions.back().title, "1.2 => 2.50");
}

TEST_F(OnlineTest, AServerWithAnotherCertificateHearsNothing) {
    // Has a certificate of its own, which the game was not given. The connection must fail before
    // the request is sent, so that not even its address is given away.
    const MakerServer stranger;
    EXPECT_THROW(
        OnWorker([&] { library::Http::Connect(stranger.Address() + "time.php", std::nullopt, library::Reply::Raw); }),
        library::ConnectionException);
    EXPECT_THAT(stranger.Heard("time.php"), IsEmpty());
}

TEST_F(OnlineTest, CountersAndQueuedRequestsOutliveFailuresAndRestarts) {
    Client().AccessCounter(VelmoBase::ACCESSCOUNT_COMMON, "shop", 2);
    VelmoBase::ConnectAsync("note.php" + VelmoBase::MakeQuery("text", "a&b=都"), ToBytes("body"), 5);
    server.trouble = Trouble::Maintenance;
    // The counter is sent in vain, and its 2 must be kept for the next try.
    EXPECT_THROW(OnWorker([] { Client().ConnectAccessCounter(); }), library::ServiceError);
    // The queue does not throw as the counter does; its request just stays in line.
    OnWorker([] { Client().ExecuteConnectTask(); });
    Client().AccessCounter(VelmoBase::ACCESSCOUNT_COMMON, "shop", 1);

    Restart([this] { server.trouble = Trouble::None; });
    // The server does not record what it turns away during maintenance, so this one is the
    // delivery after the restart.
    ASSERT_THAT(server.Heard("note.php"), SizeIs(1));
    EXPECT_EQ(server.Heard("note.php")[0]["text"], "a&b=都");
    EXPECT_EQ(server.Heard("note.php")[0].body, "body");
    // The 2 from before the failure and the 1 from after it arrive as one sum.
    EXPECT_THAT(server.Heard("counter.php").back()["values"], HasSubstr("shop+3"));
    EXPECT_EQ(Client().GetAsyncConnectNum(), 0);
}

// Whoever sends his save to others must not be able to learn their ids.
TEST_F(OnlineTest, RequestsForServersThatNobodyNamedAreDropped) {
    server.Answer("note.php", "OK");
    server.trouble = Trouble::Maintenance;
    const std::string address = server.Address();
    // Without its last slash the address is the beginning of this one: a port 4567 becomes 45670.
    // A comparison of beginnings that forgot the slash would let it pass.
    VelmoBase::ConnectAsync(address.substr(0, address.size() - 1) + "0/note.php", std::nullopt);  // another port
    VelmoBase::ConnectAsync("https://stranger.example/note.php", std::nullopt);
    VelmoBase::ConnectAsync(address + "note.php", std::nullopt);
    // Writes the queue out, so the restart finds all three requests as if they had come with a
    // save.
    Client().Save();
    Restart([this] { server.trouble = Trouble::None; });
    EXPECT_THAT(server.Heard("note.php"), SizeIs(1));
    // The two foreign requests are gone too, not left waiting for another try.
    EXPECT_EQ(Client().GetAsyncConnectNum(), 0);
}

TEST_F(OnlineTest, WithoutAHostARequestFailsAtOnce) {
    EXPECT_THROW(OnWorker([] { VelmoBase::SConnect("", "gift.php", std::nullopt); }), library::ConnectionException);
    EXPECT_THAT(library::Http::GetErrorUrl(), testing::Not(HasSubstr("//")));
}

TEST_F(OnlineTest, WhatEveryStartAsksIsAskedAtOnce) {
    server.Answer("friend_get.php", "OK\nasked alone");
    server.Answer("gift.php", "OK\nnever together");
    // The script below holds the answer by reference, so assigning to it later changes what the
    // server says.
    std::string sent, answer = "OK\n" + MakerServer::Block("OK\nasked together");
    server.Answer("batch.php", [&](const Request& request) {
        sent = request.body;
        return answer;
    });
    // One start of the game: the same script twice and then gift.php, all between the opening and
    // the closing of a batch.
    const auto start = [this] {
        std::vector<std::string> replies;
        OnWorker([&] {
            Client().StartConnectBatching({});
            for (const char* const script : {"friend_get.php", "friend_get.php", "gift.php"})
                replies.push_back(library::ReplyText(VelmoBase::Connect(script)));
            Client().EndConnectBatching();
        });
        return replies;
    };
    // The first start has nothing to go by, so each script is asked alone. What was asked is
    // remembered for the next one.
    EXPECT_THAT(start(), ElementsAre("asked alone", "asked alone", "never together"));
    EXPECT_THAT(server.Heard("batch.php"), IsEmpty());

    // Now friend_get.php is fetched ahead. The fetched reply serves one request only, so the
    // second goes to the server again, and gift.php is never put into a batch.
    EXPECT_THAT(start(), ElementsAre("asked together", "asked alone", "never together"));
    // The batch begins with the number of its requests: one, though the script was asked twice the
    // last time.
    EXPECT_THAT(sent, testing::StartsWith(MakerServer::Int(1)));
    EXPECT_THAT(sent, HasSubstr("friend_get.php"));

    // An error for one request inside a good batch is dropped, and that request is asked alone.
    answer = "OK\n" + MakerServer::Block("NG\n5\nno");
    EXPECT_THAT(start(), ElementsAre("asked alone", "asked alone", "never together"));
    // An error for the whole batch is thrown.
    answer = "NG\n5\nno";
    EXPECT_THROW(start(), library::ServiceError);
}

TEST_F(OnlineTest, AScoreIsStoredAndRanked) {
    const auto Int = MakerServer::Int;
    // Hides the server's Block on purpose: numbers travel as text within a block, 750 as "750".
    const auto Block = [](int32_t n) { return MakerServer::Block(std::to_string(n)); };
    // The ranking has two records, and the second is the player's own, with his friend id 815,
    // rank 2 and value 750. The reply does not name the column; "v0" is known only from the
    // question.
    server.Answer("gamedata.php", [&](const Request& request) {
        if (request["mode"] != "rank") return std::string("OK\n");
        return "OK\n" + MakerServer::Block(Int(2) + Int(9) + Int(0) + Int(1) + Block(900) + Int(815) + Int(0) + Int(2) +
                                           Block(750));
    });
    VelmoBase::Records best;
    OnWorker([&] {
        Client().ConnectGameData(library::GameDataRecord(0, "v0=750", true));
        best = Client().ConnectGameDataRanking(
            {.tbname = "", .friendId = "", .get = "v0", .where = "", .column = "v0"})[0];
    });
    // The record is sent with the friend id from the login, which the caller did not give, and
    // "v0=750" is split into a name and a value.
    EXPECT_EQ(server.Heard("gamedata.php")[0].body,
              Int(1) + Int(-1) + Int(815) + Int(0) + Int(1) + MakerServer::Block("v0") + Block(750));
    ASSERT_THAT(best, SizeIs(2));
    EXPECT_EQ(best[1].GetFriendId(), 815);
    EXPECT_EQ(best[1].GetInteger("_rank"), 2);
    EXPECT_EQ(best[1].GetInteger("v0"), 750);
}

TEST_F(OnlineTest, ABackupThatIsDueReachesTheServerWhole) {
    NewGame();
    App().SaveGame(false);
    Bytes saves;
    // Keeps a copy of just what the game hands over, to compare with what arrives.
    Client().SetBackupMethod([&] { return saves = framework::VfSpFormEngine::SendSave(); });
    VelmoBase::BackupUploadReserve();
    ASSERT_TRUE(RunUntil([] { return VelmoBase::GetLastBackupTime() > 0; }));
    ASSERT_THAT(server.Heard("savedata.php"), SizeIs(1));
    // The upload is packed, so it is expanded before the comparison.
    const Bytes kept = VelmoBase::Expand(ToBytes(server.Heard("savedata.php")[0].body));
    EXPECT_EQ(kept, saves);

    // Keeps only the settings and thereby the player's identity; the saves are gone and must come
    // back from the backup.
    RestartWith({{VelmoService::SETTINGS_FILE, Files()[VelmoService::SETTINGS_FILE]}});
    framework::VfSpFormEngine::RecvData(kept);
    Restart();
    LoadGame();
    EXPECT_TRUE(IsPlayOnTop());
}

// Plays the server's side of moving saves. Uploads are appended to one string; for the code 1234
// it tells the size when asked for it and otherwise cuts out the piece at pos. Other codes get
// -200, and every deletion is refused.
class TransferTest : public OnlineTest {
protected:
    TransferTest() {
        server.Answer("save.php", [this](const Request& request) -> std::string {
            if (request["file"] == "save") stored += request.body;
            if (request["load"].empty()) return request["delete"].empty() ? "OK\n" : "NG\n9\nThe disk is full";
            if (request["load"] != "1234.bin") return "NG\n-200";
            if (!request["size"].empty()) return std::to_string(stored.size());
            return stored.substr(std::stoul(request["pos"]), std::stoul(request["len"]) - missing);
        });
    }
    Bytes Receive(const std::string& code) {
        Bytes data;
        OnWorker([&] { data = Client().SpIn(progress, code); });
        return data;
    }

    library::Progress progress;
    // Counts the deletions that were asked for, including refused ones, as the server notes a
    // request before it answers.
    std::size_t Deletions() const {
        const auto requests = server.Heard("save.php");
        return static_cast<std::size_t>(
            std::ranges::count_if(requests, [](const Request& request) { return request["delete"] == "1234.bin"; }));
    }

    std::string stored;
    std::size_t missing = 0;  // of each piece
};

TEST_F(TransferTest, SavesMoveToAnEmptyFolderByTheirCode) {
    NewGame();
    Client().Friends().SetFriendName("紫");
    App().SaveGame(false);
    Bytes saves;
    OnWorker([&] { Client().SpOut(progress, saves = framework::VfSpFormEngine::SendSave(), "みやこ", "", nullptr); });

    RestartWith({{VelmoService::SETTINGS_FILE, Files()[VelmoService::SETTINGS_FILE]}});
    // An unknown code gives empty data and no exception.
    EXPECT_THAT(Receive("9999"), IsEmpty());
    framework::VfSpFormEngine::RecvData(Receive("1234"));
    EXPECT_EQ(Deletions(), 0u) << "the server may have the only copy until it is stored here";
    OnWorker([] { Client().SpDelete("1234"); });  // it fails to, which harms nobody
    EXPECT_EQ(Deletions(), 1u);
    // What was received must give back the very bytes that were sent.
    EXPECT_EQ(framework::VfSpFormEngine::SendSave(), saves);
    Client().Save();  // as after a request that was still under way
    Restart();
    // Had the Save above written the old state over the received files, this name would be lost.
    EXPECT_EQ(Client().Friends().GetFriendName(), "紫");
    LoadGame();
    EXPECT_TRUE(IsPlayOnTop());
}

TEST_F(TransferTest, AShortPieceIsRefusedAndTheServerKeepsItsCopy) {
    // 3 << 19 is 1,572,864 bytes, one and a half MiB.
    stored = std::string(3 << 19, 'x');
    EXPECT_THAT(Receive("1234"), SizeIs(stored.size()));
    missing = 1;
    const std::size_t before = server.Heard("save.php").size();
    EXPECT_THROW(Receive("1234"), library::IoError);
    // Two more requests: the size and the first piece. The short piece ends it there, with nothing
    // further fetched and no deletion asked for.
    EXPECT_THAT(server.Heard("save.php"), SizeIs(before + 2));
}

TEST_F(OnlineTest, FriendsEarnABonusByTheMinutesThatTheyAdd) {
    FriendData& friends = FriendData::GetInstance();
    // Without a name of his own the player cannot apply to anybody.
    EXPECT_THROW(friends.CgiApplyFriend("7"), library::StateError);
    friends.SetFriendName("紫");
    // Replaces the server's list, fetches it and returns the bonus that results. The friend data
    // is looked up anew on each call, as a restart lies between two of them.
    const auto refresh = [&](const std::string& list) {
        server.Answer("friend_get.php", "OK\n" + list);
        OnWorker([] { FriendData::GetInstance().RefreshFriendList(); });
        return FriendData::GetInstance().GetPlayBonus();
    };
    // Two entries of four fields each. The third field sorts them: 3 is a friend, 1 somebody who
    // asks to be one. Only the friend gets into the first list.
    EXPECT_EQ(refresh("7|%E6%B8%85|3|100|1,8|Asker|1|500"), 2);
    EXPECT_EQ(friends.GetLists().friendList_.at(0).name_, "清\b");
    EXPECT_THAT(friends.GetLists().applyList_, SizeIs(1));
    // The minutes go 100, 90, 110. The drop leaves the bonus at 2 and the rise makes it 3, across
    // a restart, so the last state has to be saved.
    EXPECT_EQ(refresh("7|a|3|90"), 2);
    Restart();
    EXPECT_EQ(refresh("7|a|3|110"), 3);
    // A large number of minutes stops at the maximum.
    EXPECT_EQ(refresh("8|b|3|5000"), FriendData::PLAY_BONUS_MAX);
    // Friend 7 is missing from the last list and so has moved into the history.
    EXPECT_EQ(FriendData::GetInstance().GetLists().friendHistory_.at(0).state_, Friend::STATE_ENDED);
}

TEST_F(OnlineTest, EveryFailureIsToldAndTheGameGoesOn) {
    NewGame();
    for (const auto& [trouble, words] : {std::pair{Trouble::Maintenance, "maintenance"},
                                         {Trouble::CutReply, "通信を許可し"},
                                         {Trouble::Silence, "通信を許可し"}}) {
        server.trouble = trouble;
        // The first function makes the request; the second runs only on success, which none of
        // these troubles may lead to.
        Open(std::make_shared<HttpForm>([](auto&) { Client().ConnectGift("code"); }, [](auto&) { ADD_FAILURE(); }));
        if (trouble == Trouble::Silence) {
            EXPECT_TRUE(Shows("Transmission"));
            Shot("transmission");
            // Moves the game's clock past the limit of a request, so the test need not wait a real
            // minute.
            Host().clock.Advance(61'000);
        }
        EXPECT_TRUE(RunUntil([this, words = words] { return Shows(words); }, 100)) << words;
        CloseScreens();
    }
}

TEST_F(OnlineTest, APageInPlaceOfAnAnswerIsToldInNoTime) {
    std::string page = "<html>";
    while (page.size() < 400'000) page += "<p>This network asks its guests to sign in.</p>\n";
    server.Answer("gift.php", page);
    // Real time, not the game's clock: the point is how long the work on a page of 400,000 bytes
    // takes.
    const auto begin = std::chrono::steady_clock::now();
    Open(std::make_shared<HttpForm>([](auto&) { Client().ConnectGift("code"); }, [](auto&) { ADD_FAILURE(); }));
    EXPECT_TRUE(RunUntil([this] { return Shows("sign in"); }, 100));
    Frames(3);
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(2));
    EXPECT_EQ(library::Http::GetErrorText2(), page);
}

TEST_F(OnlineTest, QuittingDoesNotWaitForAServer) {
    server.trouble = Trouble::Silence;
    Open(std::make_shared<HttpForm>([](auto&) { Client().ConnectTime(); }, nullptr));
    const auto begin = std::chrono::steady_clock::now();
    // The callback runs between the end of the old program and the start of the next, so it
    // measures the quitting alone. The silence must end here too, or the new sign-in would hang.
    Restart([&] {
        EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(3));  // a request would take sixty
        server.trouble = Trouble::None;
    });
}

TEST_F(OnlineTest, DamagedRepliesAreErrorsAndCostNobodyHisId) {
    const auto Int = MakerServer::Int;
    const std::string record =
        Int(4711) + Int(815) + Int(0) + Int(1) + MakerServer::Block("v0") + MakerServer::Block("5");
    const struct {
        const char* script;
        std::string reply;
        void (*ask)();
    } cases[] = {
        {"gamedata.php", MakerServer::Block(record),
         [] { Client().ConnectGameData(library::GameDataRecord(0, "v0", false)); }},
        {"gamedata.php", MakerServer::Block(Int(1) + record), [] { Client().ConnectGameDataRanking({}); }},
        {"friend_get.php", "7|%E6%B8%85|3|100|1,8|b|1|5", [] { FriendData::GetInstance().CgiGetFriendList(); }},
        {"migration.php", "ZIP" + record, [] { Client().ConnectMigrationRead("pw"); }},
        {"login.php", "102\n17\n", [] { Client().ConnectLogin(true, false); }},
    };
    // A fixed seed, so that a failure comes back with the same damage.
    std::mt19937 random(1);
    for (const auto& [script, reply, ask] : cases) {
        for (int i = 0; i < 25; ++i) {
            std::string damaged = "OK\n" + reply;
            // Overwrites one byte, which may also lie in the "OK" at the front. Every third reply
            // is then cut as well, perhaps down to nothing.
            damaged[random() % damaged.size()] = static_cast<char>(random());
            if (i % 3 == 0) damaged.resize(random() % damaged.size());
            server.Answer(script, damaged);
            try {
                OnWorker(ask);
            } catch (const library::Error&) {}  // any other kind fails the test
        }
    }
    // The login was among the damaged replies, and still the id is the old one.
    EXPECT_EQ(Client().GetUserId(), "4711");
}

TEST_F(OnlineTest, NothingIsTakenFromAReplyThatWouldSpoilTheSaves) {
    NewGame();
    // Too large, negative or no number at all. The ids 1 and 2 in the same reply must be refused
    // together with the time.
    for (const std::string time : {"999999999999999", "-1", "9223372036854775807", "253402300799000", "soon"}) {
        server.Answer("login.php", "OK\n102\n" + time + "\n1\n2\n3");
        EXPECT_THROW(OnWorker([] { Client().ConnectLogin(true, false); }), library::Error) << time;
        server.Answer("time.php", "OK\n" + time);
        EXPECT_THROW(OnWorker([] { Client().ConnectTime(); }), library::Error) << time;
        EXPECT_EQ(Client().GetUserId(), "4711");
    }
    EXPECT_NEAR(library::ClockTime::GetTime(), MakerServer::TIME, 600'000);
    // A good time with empty ids: the login succeeds and the known ids stay.
    server.Answer("login.php", "OK\n102\n" + std::to_string(MakerServer::TIME) + "\n\n\n3");
    OnWorker([] { Client().ConnectLogin(true, false); });
    EXPECT_EQ(Client().GetUserId(), "4711");
    EXPECT_EQ(Client().GetFriendId(), "815");
    SaveAndLoad();
}

TEST_F(OnlineTest, TheLogHasNoPassword) {
    library::Config::PRINT = true;
    // Turns the printing off again however the test ends, since the switch is shared by the whole
    // program.
    const library::ScopeExit restore([] { library::Config::PRINT = false; });
    server.Answer("gift.php", "OK\nmedal_50\n@1,2");
    std::vector<std::string> gifts;
    testing::internal::CaptureStdout();
    testing::internal::CaptureStderr();
    OnWorker([&] {
        Client().StartConnectBatching({});
        gifts = Client().ConnectGift("open sesame");
        Client().EndConnectBatching();
    });
    library::Canvas::OpenBrowser(server.Address() + "login.html?keyword2=sesame");
    const std::string log = testing::internal::GetCapturedStdout() + testing::internal::GetCapturedStderr();
    EXPECT_THAT(gifts, ElementsAre("medal_50", "@1,2"));
    // The server did hear the password, so its absence from the log is not for want of sending it.
    EXPECT_EQ(server.Heard("gift.php").at(0)["pw"], "open sesame");
    // The line ends right after the script's name, so the query has been cut off.
    EXPECT_THAT(log, HasSubstr("gift.php\n"));
    EXPECT_THAT(log, HasSubstr("login.html\n"));
    EXPECT_THAT(log, HasSubstr("バッチ記録\t接続先\n×\t"));
    // Looks for the second word alone, which would be found even if the space before it were
    // encoded.
    EXPECT_THAT(log, testing::Not(HasSubstr("sesame")));
}

TEST_F(OnlineTest, OnlyAChatThatDoesNotStartIsPassedOver) {
    // Its score list always throws, which tells apart the failures that Open passes over from
    // those it hands on.
    struct Chat : library::RuroManager {
        std::vector<std::vector<int64_t>> GetScoreList() const override { throw library::StateError("no scores"); }
        bool IsGlobal() const override { return true; }
    } const chat;
    chat.Open(Chat::TYPE_CHAT, 5);
    EXPECT_THAT(browsed, ElementsAre(HasSubstr("velmoclub"))) << "its app is not here";
    // For a ranking the missing scores are an error of the game, and no web page is opened
    // instead.
    EXPECT_THROW(chat.Open(Chat::TYPE_RANKING, 5), library::StateError);
}

}  // namespace
}  // namespace game
