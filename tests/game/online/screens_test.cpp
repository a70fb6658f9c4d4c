/*
 * Plays the online screens against scripted replies and checks what the player sees, what the
 * server was asked and what the game keeps. A test sets its replies, opens a screen and runs
 * frames, within a limit, until certain words or a state turn up. Replies can be exchanged between
 * steps, while the lists of requests and opened addresses go on growing, so tests compare counts
 * or look at the last entry.
 */
#include <chrono>
#include <thread>

#include "framework/service/vf_coin.h"
#include "framework/ui/view/vf_game_view.h"
#include "game/online/install_form.h"
#include "game/online/keyboard_form.h"
#include "game/online/login_form.h"
#include "game/online/service_forms.h"
#include "game/online/tapjoy_form.h"
#include "game/save/save_info.h"
#include "game/state/app_data.h"
#include "library/io/storage/storage.h"
#include "library/io/config.h"
#include "library/io/codecs/base64.h"
#include "library/io/storage/player_prefs.h"
#include "library/language/language.h"
#include "library/online/account_delete_form.h"
#include "library/online/velmo_account.h"
#include "tests/game/online/online_game.h"

namespace game {
namespace {

using library::Keys;
using library::VelmoAccount;
using testing::HasSubstr;

TEST_F(OnlineTest, TheLoginPageLeadsToThePlayersOwnPage) {
    server.Answer("getUsrObjId.php", "");
    server.Answer("getEncKeyOpenSSL.php", "");
    LoginForm::CheckOpenPage();
    EXPECT_TRUE(RunUntil([this] { return Shows("E101"); }, 50));
    Shot("login_error");

    // x01 and x4815 in the address below have gone through this reply, while Key() goes in as it
    // is.
    server.Answer("getEncKeyOpenSSL.php",
                  [](const auto& request) { return "x" + request["keyword2"] + request["keyword1"]; });
    LoginForm::CheckOpenPage();
    ASSERT_TRUE(RunUntil([this] { return browsed.size() == 1; }, 50));
    EXPECT_EQ(library::VelmoBase::DecodeUrl(browsed[0]),
              server.Address() + "numb/html/login.html?keyword1=x01&keyword2=" + VelmoAccount::Key() +
                  "&keyword3=x4815&_lh=ja-JP");

    server.Answer("getUsrObjId.php", "account");
    LoginForm::CheckOpenPage();
    ASSERT_TRUE(RunUntil([this] { return browsed.size() == 2; }, 50));
    EXPECT_THAT(library::VelmoBase::DecodeUrl(browsed[1]), HasSubstr("web/mypage.php?keyword=x3account&keyword1=x01&"));
    EXPECT_EQ(server.Heard("getUsrObjId.php").back()["keyword1"].size(), 12U);

    // Three frames let the game notice the change; the result is how often it has asked for the id
    // so far.
    const auto look_at = [this](bool game) {  // the browser stands beside the game's window
        Host().screen.focused = game;
        Frames(3);
        return server.Heard("getUsrObjId.php").size();
    };
    const std::size_t before = look_at(false);
    server.Answer("getUsrObjId.php", "another");
    EXPECT_EQ(look_at(true), before + 1);
    EXPECT_EQ(VelmoAccount::UserObjectId(), "another");
    // The first return asked once. This one has no newly opened page behind it, so the count
    // stays.
    look_at(false);
    EXPECT_EQ(look_at(true), before + 1) << "the page was not opened again";
}

TEST_F(GameTest, TheKeyboardFormClosesWithWhatThePlayerTyped) {
    NewGame();
    for (const bool accepted : {true, false}) {
        const auto form = KeyboardForm::MakeKeyboardForm(3, "都の名前", "ほがらか京", 14);
        // The form waits within one frame, so somebody else must type.
        std::jthread player([&](std::stop_token stop) {
            // The host's dialogs are touched on the main thread only, so the answer is posted
            // there, again and again, since the entry may not be open yet.
            while (!stop.stop_requested()) {
                engine::MainThread::Post([&] {
                    if (Host().dialogs.IsTextEntryOpen()) Host().dialogs.entry_result = {accepted, "みやこ"};
                });
                std::this_thread::sleep_for(std::chrono::milliseconds(5));
            }
        });
        Open(form);
        ASSERT_TRUE(RunUntil([&] { return !form->resultText.empty(); }));
        // Assigning an empty thread stops and joins the player. What it has still posted refers to
        // this round's variables, so it must run before the round ends.
        player = {};
        engine::MainThread::RunPending();
        EXPECT_EQ(form->isChange, accepted);
        // Typed text gets a backspace character at its end; a cancelled entry gives the first text
        // back without one. Either way the result is not empty, which ends the wait above.
        EXPECT_EQ(form->resultText, accepted ? "みやこ\b" : "ほがらか京");
        Frames(2);
        EXPECT_TRUE(IsPlayOnTop());
    }
}

TEST_F(OnlineTest, AnInstallPaysOnceAndAFailureClosesItsScreens) {
    const auto Int = MakerServer::Int;
    constexpr int64_t YESTERDAY = MakerServer::TIME - 86'400'000;
    // The 64-bit time goes as two halves, the high one first: 1699913600000 becomes 395 and
    // 3401518080, and the cast turns the latter into -893449216 with the same bits. The 150 is the
    // amount that the screen shows.
    const std::string record =
        Int(1) + Int(150) + Int(YESTERDAY >> 32) + Int(static_cast<int32_t>(YESTERDAY)) + Int(0) + Int(33) + Int(0);
    library::PlayerPrefs::SetString(VelmoAccount::PREF_USROBJID, "account");
    library::PlayerPrefs::Save();
    const auto visit = [this](std::string_view words) {
        Open(std::make_shared<InstallForm>(InstallForm::TYPE_INSTALL_BONUS));
        const bool is_told = RunUntil([&] { return Shows(words); }, 60);
        CloseScreens();
        return is_told;
    };
    NewGame();
    EXPECT_TRUE(visit("通信に失敗しました"));  // there is no code
    EXPECT_THAT(browsed, testing::IsEmpty());

    server.Answer("oneTimePassword.php", "OK\n4242");
    // With a code the page opens even though the bonus cannot be read, so the address of the paid
    // visit is the second one, browsed.at(1).
    server.Answer("getBonus.php", "OK\nnonsense");
    EXPECT_TRUE(visit("通信に失敗しました"));
    server.Answer("getBonus.php", "OK\n0|fine|" + library::Base64::Encode(record));
    EXPECT_TRUE(visit("150"));
    EXPECT_THAT(browsed.at(1), HasSubstr("installList.php?code="));
    EXPECT_EQ(server.Heard("getBonus.php").back()["code"], "4242");

    // The server still offers the same record, so only what the game has kept can hold the 150
    // back.
    Restart();
    LoadGame();
    EXPECT_FALSE(visit("150"));
}

TEST_F(OnlineTest, TicketsAreHandedOutOnce) {
    NewGame();
    EXPECT_FALSE(TapjoyForm::AcquireBalance());
    Tapjoy::AddBalance(12);
    EXPECT_TRUE(TapjoyForm::AcquireBalance());
    Frames(10);
    EXPECT_FALSE(TapjoyForm::AcquireBalance());
    Press(Keys::Select);  // only cuts the show short
    Frames(10);
    EXPECT_TRUE(Shows("12"));
    Shot("tickets");
    Press(Keys::Select);
    Frames(5);
    EXPECT_TRUE(IsPlayOnTop());
    EXPECT_EQ(Tapjoy::GetBalance(), 0);
    EXPECT_EQ(framework::VfCoin::GetInstance().GetFreeCoin(), 12);
}

TEST_F(OnlineTest, RestoringPurchasesTellsItsOutcome) {
    framework::StoreBase::On = true;
    Open(std::make_shared<RestoreForm>(nullptr));
    EXPECT_TRUE(RunUntil([this] { return Shows("復元が完了"); }, 50));
    Shot("restore");
}

TEST_F(OnlineTest, ALanguagePackIsDownloadedAndKept) {
    constexpr int DOWNLOAD = -1;  // what a phone's panel answers, with the address that it was shown
    const library::Bytes bytes = *Host().host.assets->Read("language_pack_template_en.txt");
    const std::string source(bytes.begin(), bytes.end());
    // Finds the line that ends with the text, goes back to its start and reads the number there: a
    // line "12,Quit the game?" would give "#12". For the first line rfind finds nothing, and npos
    // + 1 is 0, the start.
    const auto number_of = [&](const std::string& text) {
        const std::size_t record = source.rfind('\n', source.find("," + text + "\n")) + 1;
        return "\n#" + std::to_string(std::stoi(source.substr(record)));
    };
    server.Answer("pack.csv", "@title,Deutsch\n@language,de" + number_of("Not enough money") + ",Kein Geld" +
                                  number_of("Quit the game?") + ",Beenden?\n");
    Host().dialogs.answers = {DOWNLOAD};
    library::Config::FORM_LANGUAGESELECT = false;
    library::PlayerPrefs::SetString("_language_pack_location", server.Address() + "pack.csv");
    Open(std::make_shared<LanguageForm>());
    ASSERT_TRUE(RunUntil([] { return library::Language::GetLanguageCode() == "de"; }, 50)) << LastDialog();
    Restart();
    EXPECT_EQ(VelmoText::LT("お金が足りません"), "Kein Geld");
    EXPECT_EQ(VelmoText::LT("ゲームを終了します"), "Beenden?") << "the library's own texts are in it, too";
    // The pack lacks this text, so it comes in English.
    EXPECT_EQ(VelmoText::LT("維持費"), "Upkeep");
    EXPECT_THAT(server.Heard("pack.csv"), testing::SizeIs(1));
}

TEST_F(OnlineTest, AnAccountIsDeletedOnlyPastAllItsLocks) {
    using framework::VfGameView;
    using library::AccountDeleteForm;
    constexpr int32_t LOCK = 0x50000, YES = VfGameView::VALUE_SELECT, LOCKS = 4;
    NewGame();
    // Without a saved game, the check that slot 0 is empty would pass by itself.
    App().SaveGame(false);
    const auto form = std::make_shared<AccountDeleteForm>("delete", "", VfGameView::ID_DLGCMD, VfGameView::ID_TAB);
    Open(form);
    Shot("account_warning");
    TapArea(VfGameView::ID_DLGCMD, YES);
    for (int32_t i = 0; i < LOCKS; ++i) {
        // Yes is missing before each of the four taps, so three open locks are not enough.
        EXPECT_EQ(VfGameView::GetInstance().GetComponent(VfGameView::ID_DLGCMD, YES), nullptr);
        if (i == 2) Shot("account_locks");
        TapArea(VfGameView::ID_TAB, LOCK | i);
    }
    TapArea(VfGameView::ID_DLGCMD, YES);
    TapArea(VfGameView::ID_DLGCMD, YES);
    ASSERT_TRUE(RunUntil([&] { return form->GetPage() == AccountDeleteForm::PAGE_DONE; }, 50));
    EXPECT_EQ(server.Heard("user_operation.php").at(0).body, MakerServer::Int(4711));
    // The switch is static: within one process it outlives the game that set it, so it is cleared
    // before the next one starts.
    Restart([] { library::Storage::SuppressWrites(false); });
    EXPECT_FALSE(SaveInfo::Load(0));
    EXPECT_EQ(server.Heard("login.php").back()["userid"], "");
}

}  // namespace
}  // namespace game
