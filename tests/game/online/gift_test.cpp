/*
 * Checks that gifts arrive exactly once, whichever way they come and wherever the program is
 * killed. GiftTest saves a game and notes its money; a test then sets coins, gold and, where
 * needed, is_promised, and passes the start of the delivery to GetGifts. That plays it through
 * while copying the files after each write, then starts anew from every copy and counts again.
 */
#include "framework/core/types.h"
#include "framework/core/screens/vf_billing_form_engine.h"
#include "framework/service/vf_coin.h"
#include "game/online/install_form.h"
#include "game/online/tapjoy_form.h"
#include "game/save/s.h"
#include "game/save/save_manager.h"
#include "game/state/app_data.h"
#include "library/io/codecs/base64.h"
#include "library/io/storage/player_prefs.h"
#include "library/online/velmo_account.h"
#include "tests/game/online/online_game.h"

namespace game {
namespace {

class GiftTest : public OnlineTest {
protected:
    GiftTest() {
        NewGame();
        App().SaveGame(false);
        MakeOtherRecords();
        money_ = S::Money;
    }
    // Closes the notices on the screen. If a balance is then being fetched, a second round closes
    // what that brings.
    void ReadNotices() {
        Frames(5);
        CloseScreens();
        if (!TapjoyForm::AcquireBalance()) return;
        Frames(5);
        CloseScreens();
    }
    // From its first write on, the program is killed at each of them while he gets his gifts.
    void GetGifts(const std::function<void()>& begin) {
        std::vector<Folder> moments;
        after_each_write = [&](const Folder& files) {
            // Writes from before the gift is promised do not count, since after a kill there
            // nothing would be owed yet.
            if (is_promised()) moments.push_back(files);
        };
        begin();
        ReadNotices();
        SaveManager::GetInstance().CancelAutoSave();
        // Must go before the restarts below, whose own writes would otherwise add to the list
        // being walked through.
        after_each_write = nullptr;
        ExpectGifts(1);

        // With fewer moments the loop below would prove next to nothing.
        ASSERT_GE(moments.size(), 3U);
        for (std::size_t i = 0; i < moments.size(); ++i) {
            SCOPED_TRACE("killed at moment " + std::to_string(i));
            RestartWith(moments[i]);
            // Even moments begin with the hand save, odd ones with the automatic save, so each
            // gets to be the first loaded. "2 - first" is the other one, which relies on the two
            // slot numbers adding up to 2.
            const int32_t first = i % 2 == 0 ? SaveManager::SLOT_SAVE1 : SaveManager::SLOT_AUTO1;
            for (const int32_t slot : {first, int32_t{SaveManager::SLOT_SAVE2}, 2 - first}) {
                // The load before may have changed the files, so each slot is put back as it was
                // at that moment.
                PutBack(moments[i], slot);
                LoadGame(slot);
                ReadNotices();
                // The gifts belong to the first town and its automatic save; the town in
                // SLOT_SAVE2 must get none.
                ExpectGifts(slot == SaveManager::SLOT_SAVE2 ? 0 : 1);
            }
        }
    }
    void ExpectGifts(int32_t times) {
        // Coins are compared with zero as their start, money with the amount noted in the
        // constructor.
        EXPECT_EQ(framework::VfCoin::GetInstance().GetFreeCoin(), coins * times);
        EXPECT_EQ(S::Money, money_ + gold * times);
    }

    int32_t coins = 50, gold = 0;
    std::function<bool()> is_promised = [] { return true; };

private:
    int64_t money_;
};

TEST_F(GiftTest, WhatCameWithANotificationArrivesOnce) {
    // Only the medals may count; the second line must add neither coins nor money.
    library::PlayerPrefs::SetString("_notification_data", "medal_50\ncurrencysale_1");
    library::PlayerPrefs::Save();
    Restart();
    GetGifts([this] { LoadGame(); });
}

TEST_F(GiftTest, TicketsBringTheirCoinsOnce) {
    Tapjoy::AddBalance(50);
    GetGifts([] {});
    EXPECT_EQ(Tapjoy::GetBalance(), 0);
}

TEST_F(GiftTest, TheGiftsOfACodeArriveOnce) {
    server.Answer("gift.php", "OK\nmedal_50\ngold_500");
    // Set before GetGifts, which expects 500 more money besides the 50 coins.
    gold = 500;
    const auto shop = framework::Types::FormEngine::Billing.Create();
    shop->Mode = framework::VfBillingFormEngine::Modes::Help;
    shop->ShowForm(framework::FormStyles::Dialog);
    Frames(5);
    GetGifts([this] {
        Press(framework::VfSoftLabel::PASSWORD);
        EnterText("1234");
        ASSERT_TRUE(RunUntil([this] { return Shows("メダル 50枚"); }, 100));
        Frames(60);
        Shot("gift");
    });
}

TEST_F(GiftTest, WhatComesOnTheTitleIsForTheNextGame) {
    Restart();
    gold = 500;
    GetGifts([this] {
        Client().AddGifts(
            {{framework::Gift::Creators::Compensation, "medal_50"}, {framework::Gift::Creators::Push, "gold_500"}});
        Frames(60);
        // Sixty frames later the title is still on top: the gifts wait until a game has been
        // loaded.
        EXPECT_EQ(TopName(), "TitleForm");
        LoadGame();
        ASSERT_TRUE(RunUntil([this] { return Shows("メダル 50枚"); }, 100));
    });
}

TEST_F(GiftTest, AnInstallBonusArrivesOnce) {
    const auto Int = MakerServer::Int;
    const std::string record = Int(1) + Int(150) + Int(0) + Int(1) + Int(0) + Int(33) + Int(0);
    library::PlayerPrefs::SetString(library::VelmoAccount::PREF_USROBJID, "account");
    server.Answer("oneTimePassword.php", "OK\n4242");
    server.Answer("getBonus.php", "OK\n0|fine|" + library::Base64::Encode(record));
    // The gift is owed only once the server has been asked for it, so moments from before that are
    // left out.
    is_promised = [this] { return !server.Heard("getBonus.php").empty(); };
    coins = 150;
    GetGifts([this] {
        Open(std::make_shared<InstallForm>(InstallForm::TYPE_INSTALL_BONUS));
        ASSERT_TRUE(RunUntil([this] { return Shows("150"); }, 100));
    });
}

TEST_F(GiftTest, NothingIsAnnouncedThatTheGameCannotGive) {
    // The first gift is of a kind the game cannot give. It must neither be shown nor hold up the
    // second, which is announced by the words after its comma.
    Client().AddGifts({{framework::Gift::Creators::Compensation, "rice_3"},
                       {framework::Gift::Creators::Compensation, "medal_50,お詫び"}});
    ASSERT_TRUE(RunUntil([this] { return Shows("お詫び x 50"); }, 100));
    ReadNotices();
    ExpectGifts(1);
}

}  // namespace
}  // namespace game
