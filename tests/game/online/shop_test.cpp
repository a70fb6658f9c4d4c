/*
 * Checks that bought coins arrive once, and in the right play, when a purchase is cut off, paid
 * late, refunded or met by older saves. A fake store holds the purchase and answers as a test
 * tells it, while the server keeps the bookings that it heard. Tests buy on a worker, take or
 * exchange the game's files, restart, open the shop again and load a play. Coins count only once
 * the notices have been read, so ReadNotices comes before most looks at the balance.
 */
#include <algorithm>
#include <set>

#include "framework/core/screens/vf_billing_form_engine.h"
#include "framework/core/screens/vf_sp_form_engine.h"
#include "framework/core/types.h"
#include "framework/service/billing/vf_billing.h"
#include "framework/service/vf_coin.h"
#include "game/online/service_forms.h"
#include "game/save/save_manager.h"
#include "game/state/app_data.h"
#include "tests/game/online/online_game.h"

namespace game {
namespace {

using framework::Purchase;
using framework::VfBilling;
using framework::VfCoin;

// An app store whose only customer says yes to everything. It holds one purchase until that is used up.
struct WillingStore : framework::Store {
    // How it answers when a purchase is to be used up. Late: it does so, but the answer is lost. Never: nothing happens.
    enum class Answer { AtOnce, Late, Never, Refunded };
    // PaysLater leaves an order in ordered but nothing in held; a test copies it over when he
    // pays. Cancels touches neither, so an earlier order stays there.
    enum class Customer { Pays, PaysLater, Cancels };

    std::optional<Purchase> LaunchPurchaseFlow(const std::string& productId) override {
        if (customer == Customer::Cancels) return std::nullopt;
        // The token counts on with each order, token-1, token-2, even if the order id stays the
        // same or is empty. The note of the buyer comes back only from a store that keeps notes.
        ordered = Purchase(framework::ITEM_TYPE_INAPP,
                           R"({"orderId":")" + order + R"(","productId":")" + productId + R"(","developerPayload":")" +
                               (keeps_notes ? BuyerNote : "") +
                               R"(","purchaseTime":1700000000000,"purchaseState":0,"purchaseToken":"token-)" +
                               std::to_string(++sold) + R"("})",
                           "signature");
        if (customer == Customer::Pays) held = ordered;
        // Told after held is set, so that a watcher sees the purchase as paid.
        changed();
        return held;
    }
    framework::Inventory QueryInventory(bool, const std::vector<std::string>& ids) override {
        framework::Inventory inventory;
        if (held) inventory.AddPurchase(*held);
        for (const std::string& id : ids) {
            inventory.AddSkuDetails(framework::SkuDetails(R"({"productId":")" + id +
                                                          R"(","type":"inapp","price":"¥480","title":"メダル"})"));
        }
        return inventory;
    }
    // The order matters: the purchase goes first, then the watcher is told, and only then is the
    // answer lost. Late therefore throws with held empty, Never throws with held still full, and
    // Refunded empties it but returns false. With lags the answer is yes, and the purchase stays
    // listed.
    bool Consume(const Purchase&) override {
        if (!lags && answer != Answer::Never) held.reset();
        changed();
        if (answer == Answer::Late || answer == Answer::Never) throw library::IoError("the store does not answer");
        return answer != Answer::Refunded;
    }

    Answer answer = Answer::AtOnce;
    Customer customer = Customer::Pays;
    bool keeps_notes = false;
    std::string order = "order-1";
    int32_t sold = 0;
    bool lags = false;                      // it goes on listing what was used up
    std::optional<Purchase> ordered, held;  // held: and paid
    // It is called without a check, so tests put back an empty lambda and not nullptr, on which
    // the call would throw.
    std::function<void()> changed = [] {};
};

class ShopTest : public OnlineTest {
protected:
    static constexpr int32_t ITEM = 12, COINS = 1800;

    // The saved game gives the first slot a record, which MakeOtherRecords copies later.
    ShopTest() {
        server.Answer("virtual_currency.php", "OK\nbooked");
        OpenShop();
        NewGame();
        App().SaveGame(false);
    }
    // The tests call this after each restart and before they load a play, so that the new run
    // meets the fake store from its first load.
    void OpenShop() {
        framework::StoreBase::On = true;
        VfBilling::GetInstance().SetStore(store);
    }
    // Waits for the purchases that are being resumed, gives their notices five frames to appear
    // and closes them. Closing them is what lets the coins count.
    void ReadNotices() {
        EXPECT_TRUE(RunUntil([] { return !VfBilling::GetInstance().IsResuming(); }));
        Frames(5);
        CloseScreens();
    }
    // If the store or the server fails, the worker's error leaves here before ReadNotices, so the
    // notices stay unread.
    void Buy() {
        OnWorker([] { VfBilling::GetInstance().LaunchPurchaseFlow(*VfBilling::GetInstance().GetItem(ITEM)); });
        ReadNotices();
    }
    void VisitShop() {
        OnWorker([] {
            VfBilling::GetInstance().UpdateBillingItems(false);
            VfBilling::GetInstance().UpdateApplyTask(true);
        });
        ReadNotices();
    }
    void PlayOnFrom(const Folder& files) {
        RestartWith(files);
        OpenShop();
        LoadGame();
    }
    // For "2,order-1,..." the second comma is at 9, so 9 - 2 = 7 characters from 2 on give
    // "order-1". Bodies that begin otherwise are passed over, and an order booked twice counts
    // once.
    std::set<std::string> BookedOrders() const {
        std::set<std::string> orders;
        for (const auto& request : server.Heard("virtual_currency.php")) {
            if (request.body.starts_with("2,")) orders.insert(request.body.substr(2, request.body.find(',', 2) - 2));
        }
        return orders;
    }

    const std::shared_ptr<WillingStore> store = std::make_shared<WillingStore>();
};

using Answer = WillingStore::Answer;
using Customer = WillingStore::Customer;

// The program is killed at each write from the moment at which he orders. Then he goes on from each record of the play in
// which he has bought, and from the other play, and never visits the shop again.
class KilledShopTest : public ShopTest, public testing::WithParamInterface<std::pair<Customer, Answer>> {
protected:
    struct Moment {
        Folder files;
        std::optional<Purchase> held;
        bool was_booked, was_registered;

        // was_booked is left out, so a booking alone makes no new moment; of neighbours that are
        // alike, the first stays with what it knew. Two purchases differ here only by being there
        // or not.
        bool IsLike(const Moment& other) const {
            return files == other.files && held.has_value() == other.held.has_value() &&
                   was_registered == other.was_registered;
        }
    };

    KilledShopTest() { MakeOtherRecords(); }

    std::vector<Moment> BuyAndWatch() {
        std::vector<Moment> moments;
        // The store's first call comes when he orders, and it makes the first moment. Until then
        // the writes below are ignored, so nothing from before the order is kept.
        store->changed = [&] {
            const Moment moment = {Files(), store->held, !BookedOrders().empty(),
                                   !server.Heard("regist_market_purchase.php").empty()};
            if (moments.empty() || !moment.IsLike(moments.back())) moments.push_back(moment);
        };
        after_each_write = [&](const Folder&) {
            if (!moments.empty()) store->changed();
        };
        try {
            Buy();
        } catch (const library::IoError&) {}  // the store's
        // A cancelled order and a full save follow, so that their writes become moments, too. The
        // cancelled one leaves store->ordered as it was, and the test needs that later.
        store->customer = Customer::Cancels;
        Buy();
        Client().SaveAll();
        // Both callbacks refer to the local list, so they must be gone before it is returned.
        after_each_write = nullptr;
        store->changed = [] {};
        return moments;
    }
    // Only this slot goes back to the moment; all else keeps what has happened since, like a
    // player who loads an older record.
    void GoOn(const Moment& moment, int32_t slot) {
        PutBack(moment.files, slot);
        LoadGame(slot);
        ReadNotices();
    }
};

TEST_P(KilledShopTest, APurchaseArrivesOnceInItsPlay) {
    const auto [customer, answer] = GetParam();
    const bool is_refunded = answer == Answer::Refunded;
    // A refund shows only when the game tries again. While he buys, the store just does not
    // answer, and so the purchase stays open.
    store->answer = is_refunded ? Answer::Never : answer;
    store->customer = customer;
    const std::vector<Moment> moments = BuyAndWatch();
    ASSERT_GE(moments.size(), 6U);
    std::vector<int32_t> slots = {SaveManager::SLOT_SAVE1, SaveManager::SLOT_AUTO1, SaveManager::SLOT_SAVE2};
    // Two passes for a moment: 4 is moment 2 with an empty list of the service, 5 is moment 2 with
    // the order on it. The second is skipped if the service had not heard of the order by then.
    for (std::size_t i = 0; i < 2 * moments.size(); ++i) {
        const Moment& moment = moments[i / 2];
        const bool is_listed = i % 2 == 1;
        if (is_listed && !moment.was_registered) continue;
        SCOPED_TRACE("killed at moment " + std::to_string(i / 2) + (is_listed ? ", listed by the service" : ""));
        server.Answer("get_market_purchase.php", is_listed ? "OK\nmedal_1800_case0,order-1" : "OK\n");
        const std::size_t requests = server.Heard("virtual_currency.php").size();
        RestartWith(moment.files);
        OpenShop();
        store->answer = is_refunded ? Answer::Refunded : Answer::AtOnce;
        store->held.reset();
        // Each pass begins with another slot, so that the play which gets the first chance at the
        // purchase varies: first the suspended game, then the other play, then the saved one.
        std::rotate(slots.begin(), slots.begin() + 1, slots.end());
        GoOn(moment, slots.front());                     // the store's list is still empty
        if (!is_refunded) store->held = store->ordered;  // now it has the purchase, even if that is used up
        for (const int32_t slot : slots) {
            // The saved and the suspended game are records of the same play, so each of them must
            // show the 1800 when loaded. The other play has bought nothing and stays at 0.
            const bool is_due = slot != SaveManager::SLOT_SAVE2 && !is_refunded;
            GoOn(moment, slot);
            VisitShop();
            EXPECT_EQ(VfCoin::GetInstance().GetCoin(), is_due ? COINS : 0) << "from slot " << slot;
        }
        EXPECT_FALSE(store->held);
        // The booking may have reached the server before the kill. If it had not, going on must
        // have sent one.
        EXPECT_TRUE(is_refunded || moment.was_booked || server.Heard("virtual_currency.php").size() > requests);
    }
}

// With PaysLater nothing is held while he buys, so the store's way of answering has no bearing
// there.
INSTANTIATE_TEST_SUITE_P(Answers, KilledShopTest,
                         testing::Values(std::pair(Customer::Pays, Answer::AtOnce),
                                         std::pair(Customer::Pays, Answer::Late),
                                         std::pair(Customer::Pays, Answer::Never),
                                         std::pair(Customer::Pays, Answer::Refunded),
                                         std::pair(Customer::PaysLater, Answer::AtOnce)));

// He orders in one play, cancels in the other, and pays while that is open.
TEST_F(ShopTest, ALatePaymentArrivesWhereItWasOrdered) {
    MakeOtherRecords();
    const Folder before = Files();
    // Three rounds are left: without notes and cancelled last, then with notes and cancelled last
    // or first. All start from the same files.
    for (const bool keeps_notes : {false, true}) {
        for (const bool is_cancelled_first : {false, true}) {
            if (is_cancelled_first && !keeps_notes) continue;  // nobody can tell which of the two he has paid for
            SCOPED_TRACE(std::string(keeps_notes ? "with" : "without") + " notes, cancelled " +
                         (is_cancelled_first ? "first" : "last"));
            RestartWith(before);
            OpenShop();
            store->keeps_notes = keeps_notes;
            const auto visit = [this](int32_t slot, Customer customer) {
                LoadGame(slot);
                ReadNotices();
                store->customer = customer;
                Buy();
                Client().SaveAll();
            };
            if (is_cancelled_first) visit(SaveManager::SLOT_SAVE2, Customer::Cancels);
            visit(SaveManager::SLOT_SAVE1, Customer::PaysLater);
            if (!is_cancelled_first) visit(SaveManager::SLOT_SAVE2, Customer::Cancels);
            // Now he pays. Cancelling has not touched the order, so this is the one from the first
            // slot.
            store->held = store->ordered;
            // The wrong play is loaded first and could take the purchase; it must leave it for the
            // right one.
            for (const int32_t slot : {SaveManager::SLOT_SAVE2, SaveManager::SLOT_SAVE1}) {
                LoadGame(slot);
                ReadNotices();
                VisitShop();
                EXPECT_EQ(VfCoin::GetInstance().GetCoin(), slot == SaveManager::SLOT_SAVE1 ? COINS : 0);
            }
        }
    }
}

TEST_F(ShopTest, RestoringBringsWhatWasCutOff) {
    // The purchase stays in the store, paid but not used up, so there is something to restore.
    store->answer = Answer::Never;
    EXPECT_THROW(Buy(), library::IoError);
    const auto restore = [this] { Open(std::make_shared<RestoreForm>(nullptr)); };
    restore();
    EXPECT_TRUE(RunUntil([this] { return Shows("確認して下さい"); }, 60)) << "the store has not answered";
    ReadNotices();
    EXPECT_EQ(VfCoin::GetInstance().GetCoin(), 0);
    store->answer = Answer::AtOnce;
    restore();
    EXPECT_TRUE(RunUntil([this] { return Shows("メダル 1800枚"); }, 60));
    Frames(60);
    Press(library::Keys::Select);
    EXPECT_TRUE(RunUntil([this] { return Shows("復元が完了"); }, 60));
    ReadNotices();
    EXPECT_EQ(VfCoin::GetInstance().GetCoin(), COINS);
}

TEST_F(ShopTest, APurchaseOfAPlayThatIsGoneGoesToTheNextOne) {
    MakeOtherRecords();
    store->answer = WillingStore::Answer::Never;
    EXPECT_THROW(Buy(), library::IoError);
    store->answer = WillingStore::Answer::AtOnce;
    // The copy is made before the restart begins, so it holds nothing that the ending game may
    // still write.
    PlayOnFrom(Folder(Files()));
    SaveManager::GetInstance().DeleteGame(SaveManager::SLOT_SAVE1);
    // The suspended game must go as well, or the buyer's play would still exist. Then the second
    // play, which otherwise gets nothing, is paid.
    SaveManager::GetInstance().DeleteGame(SaveManager::SLOT_AUTO1);
    LoadGame(SaveManager::SLOT_SAVE2);
    VisitShop();
    EXPECT_EQ(VfCoin::GetInstance().GetCoin(), COINS);
}

TEST_F(ShopTest, ANewGameGetsOnlyWhatTheOneBeforeItHadNotHad) {
    Buy();
    // The first order has been delivered, the second has not. The new game gets 1800, not 3600.
    store->order = "order-2";
    store->answer = WillingStore::Answer::Never;
    EXPECT_THROW(Buy(), library::IoError);
    store->answer = WillingStore::Answer::AtOnce;
    NewGame();
    ReadNotices();
    EXPECT_EQ(VfCoin::GetInstance().GetCoin(), COINS);
}

TEST_F(ShopTest, WhatWasPaidForComesAfterLoadingWithoutTheShop) {
    OnWorker([] { VfBilling::GetInstance().LaunchPurchaseFlow(*VfBilling::GetInstance().GetItem(ITEM)); });
    Frames(5);
    EXPECT_EQ(VfCoin::GetInstance().GetCoin(), 0) << "he has not read the notice";
    PlayOnFrom(Folder(Files()));
    ReadNotices();
    // The order has its own entry in the list, behind the one at 0.
    EXPECT_EQ(VfCoin::GetInstance().GetCoinList().at(1).OrderId, "order-1");
    EXPECT_EQ(VfCoin::GetInstance().GetCoin(), COINS);
}

TEST_F(ShopTest, WhatWasPaidForOutlivesSavesOfBeforeFromTheSupport) {
    const library::Bytes sent = framework::VfSpFormEngine::SendSave();
    const Folder before = Files();
    // With Late the store has used the purchase up but the worker ends with an error. In both
    // rounds the notice is unread when the old saves come in, and those know nothing of the
    // purchase.
    for (const Answer answer : {Answer::AtOnce, Answer::Late}) {  // it is promised, or only its receipt is there
        PlayOnFrom(before);
        store->answer = answer;
        try {
            OnWorker([] { VfBilling::GetInstance().LaunchPurchaseFlow(*VfBilling::GetInstance().GetItem(ITEM)); });
        } catch (const library::IoError&) {}  // the store's
        framework::VfSpFormEngine::RecvData(sent);
        Restart();
        OpenShop();
        store->answer = Answer::AtOnce;
        // The first visit must bring the coins; the second, after a full save, must not bring them
        // again.
        for (int32_t visit = 0; visit < 2; ++visit) {
            LoadGame();
            ReadNotices();
            VisitShop();
            EXPECT_EQ(VfCoin::GetInstance().GetCoin(), COINS);
            Client().SaveAll();
        }
    }
}

TEST_F(ShopTest, SavesOfAnotherPlayerGetOnlyWhatNobodyHasHad) {
    const library::Bytes sent = framework::VfSpFormEngine::SendSave();
    server.Answer("login.php", "OK\n102\n" + std::to_string(MakerServer::TIME) + "\n4712\n816\n3");
    // Only the settings survive, so the game starts without an account and takes the one from the
    // new login reply.
    RestartWith({{VelmoService::SETTINGS_FILE, Files()[VelmoService::SETTINGS_FILE]}});
    OpenShop();
    NewGame();
    Buy();
    store->order = "order-2";
    // The first order has been read and counted, this one has not. The saves that come in get only
    // the second: 1800, not 3600.
    OnWorker([] { VfBilling::GetInstance().LaunchPurchaseFlow(*VfBilling::GetInstance().GetItem(ITEM)); });
    framework::VfSpFormEngine::RecvData(sent);
    Restart();
    OpenShop();
    LoadGame();
    ReadNotices();
    EXPECT_EQ(VfCoin::GetInstance().GetCoin(), COINS);
}

TEST_F(ShopTest, TheGameServiceHearsWhatBecomesOfAPurchase) {
    const auto last_line = [this] { return server.Heard("regist_market_purchase.php").back().body; };
    Buy();
    OnWorker([] { VfBilling::GetInstance().ConnectRegistMarketPurchase(); });
    // The third field is the state: 2 after buying, 1 after the next visit. The store's time of
    // 1700000000000 milliseconds is sent as 1700000000 seconds.
    EXPECT_THAT(last_line(), testing::MatchesRegex("medal_1800_case0,order-1,2,1700000000,[0-9]+,[0-9]+"));
    Host().clock.Advance(2000);
    VisitShop();  // it is on sale again
    OnWorker([] { VfBilling::GetInstance().ConnectRegistMarketPurchase(); });
    EXPECT_THAT(last_line(), testing::StartsWith("medal_1800_case0,order-1,1,1700000000,"));
    EXPECT_EQ(VfCoin::GetInstance().GetCoin(), COINS);
}

TEST_F(ShopTest, AStoreThatStillListsAUsedPurchasePaysNoSecondTime) {
    // The purchase is still listed after it was used up, so the visit meets an order that has
    // already been paid out.
    store->lags = true;
    Buy();
    VisitShop();
    EXPECT_EQ(VfCoin::GetInstance().GetCoin(), COINS);
}

TEST_F(ShopTest, PurchasesWithoutAnOrderIdAreEachBooked) {
    // Only the tokens can tell the two apart, so the second booking must name token-2.
    store->order = "";
    Buy();
    Buy();
    EXPECT_EQ(VfCoin::GetInstance().GetCoin(), 2 * COINS);
    EXPECT_THAT(server.Heard("virtual_currency.php").back().body, testing::HasSubstr("token-2"));
}

TEST_F(ShopTest, APurchaseOutlivesAFullDisk) {
    auto& refusal = static_cast<engine::MemoryFiles&>(*Host().host.files).refusal;
    // When he orders, held is full and writes still succeed. They are refused from the moment the
    // store has used the purchase up, so that step cannot be written down.
    store->changed = [&] {
        if (!store->held) refusal = engine::FileError::Reason::NoSpace;  // just when the store has used it up
    };
    EXPECT_THROW(Buy(), library::Error);
    // The watcher goes first, or the store's next call with nothing held would fill the disk
    // again.
    store->changed = [] {};
    refusal.reset();
    // The same run still knows of the purchase and can write again. The store no longer lists it,
    // so the restarted game could not learn of it there.
    OnWorker([] { VfBilling::GetInstance().UpdateApplyTask(false); });

    PlayOnFrom(Folder(Files()));
    VisitShop();
    EXPECT_EQ(VfCoin::GetInstance().GetCoin(), COINS);
}

TEST_F(ShopTest, TheShopListsItsCoinsAndSellsThem) {
    const auto shop = framework::Types::FormEngine::Billing.Create();
    shop->ShowForm(framework::FormStyles::Dialog);
    ASSERT_TRUE(RunUntil([this] { return Shows("¥480"); }));
    Frames(5);
    Shot("shop");
    shop->LaunchPurchaseFlow(ITEM);
    // Nothing is held before the order either, so the booking must be waited for as well.
    ASSERT_TRUE(RunUntil([this] { return !BookedOrders().empty() && !store->held; }));
    Frames(60);
    Shot("shop_delivery");
    CloseScreens();
    EXPECT_EQ(VfCoin::GetInstance().GetPayCoin(), COINS);

    // Paid coins go first.
    VfCoin::GetInstance().AddCoin(50, VfCoin::LogType::Login);
    // Of 1810 coins, 1800 come from the paid ones and 10 from the 50 free ones, which leaves 40.
    VfCoin::GetInstance().UseCoin(COINS + 10, "test");
    SaveAndLoad();
    EXPECT_EQ(VfCoin::GetInstance().GetPayCoin(), 0);
    EXPECT_EQ(VfCoin::GetInstance().GetFreeCoin(), 40);
}

TEST_F(ShopTest, NothingIsSoldDuringMaintenance) {
    server.trouble = MakerServer::Trouble::Maintenance;
    // The store is willing here, so the error can only come from the server's side.
    EXPECT_THROW(Buy(), library::IoError);
    Frames(2);
    EXPECT_THAT(LastDialog(), testing::HasSubstr("maintenance"));
    EXPECT_FALSE(store->held);
}

}  // namespace
}  // namespace game
