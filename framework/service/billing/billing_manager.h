// The shop's shelves, and the way of a purchase from the store into the game. docs/ONLINE.md tells why a player gets
// what he has paid for exactly once, wherever the program is killed.
//
// All of its state belongs to the main thread. What says "on a worker" waits for the store or a server there, and goes to
// the main thread for each step that reads or changes the state; so there are no locks.
#pragma once

#include <cstdint>
#include <exception>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/service/billing/billing_item.h"
#include "framework/service/billing/store_base.h"
#include "framework/service/i_velmo_service_data.h"
#include "framework/service/ledger.h"
#include "library/io/system/jthread.h"

namespace library {
class VelmoBase;
}  // namespace library

namespace framework {

class BillingManager : public StoreBase, public IVelmoServiceData {
public:
    using Item = std::shared_ptr<BillingItem>;
    using Items = std::vector<Item>;
    using Task = std::shared_ptr<ApplyTask>;
    static constexpr int32_t ITEM_IDS = 1000;

    struct Row {
        int32_t id, flags;
        std::string productId;
        int32_t type = BillingItem::TYPE_INAPP;
        std::string platforms = {};  // "and|ios"; empty: all
    };

    // --- The shelves (billing_manager.cpp) ---------------------------------------------------------------------

    Item GetItem(int32_t id) const;  // null: there is none
    Item GetItem(const std::string& productId) const;
    const Items& GetItemListAll() const { return itemList_; }  // in the order of the table
    Items GetItemList(bool game) const;
    std::vector<Items> GetItemGroup() const;  // by series

    void ClearPurchaseLog() { purchaseLog_.clear(); }
    Ledger& GetLedger() { return ledger_; }

    std::string_view TAG() const override { return "BILLING"; }
    void LoadSystem(std::span<const uint8_t> data) override;
    library::Bytes WriteSystem() override;
    void NewGame(bool take) override;
    void LoadGame(std::span<const uint8_t> data) override;
    library::Bytes WriteGame() override;
    // What this device has sold and promised outlives its system save. Empty: nothing. Behind the state of the service
    // that it receives, they wait for the next start, and join those of that state.
    library::Bytes WriteDebts() const;
    void ReadDebts(library::InputStream& stream);

    // --- Handing over (billing_tasks.cpp) ----------------------------------------------------------------------

    // Hands over what is owed and takes back what no longer is. With `notice`, which needs a worker, purchases are used
    // up at the store first, and the player is told of each thing.
    void UpdateApplyTask(bool notice);
    void RunDueTasks();                        // on the main thread; those of a game wait until it is played
    bool AddApplyTask(Task task, bool force);  // false: the same waits already
    std::vector<Task> GetApplyTaskList(bool game) const;
    bool CheckRegistApply(const BillingItem& item, int32_t type);
    void Provisioning(const ApplyTask& task);
    void Cancel(const ApplyTask& task);

    // --- The store and the servers, on a worker (billing_flow.cpp) ---------------------------------------------

    virtual void UpdateBillingItems(bool detail);              // with `detail` also names and prices
    virtual bool LaunchPurchaseFlow(const BillingItem& item);  // false: the player has cancelled
    bool CallRestoreFlow(std::string& message);
    // On the main thread, while a game is played. The first time after each was opened a worker brings what was paid for
    // and never came: it was cut off, or paid later.
    void ResumePurchases();
    void ConnectRegistMarketPurchase();                                // tells the game service of the log
    std::vector<std::vector<std::string>> ConnectGetMarketPurchase();  // product and order of those never used up

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    Items GetSales();  // what can be bought now
    bool CheckProvision(const BillingItem& item);
    const std::vector<PurchaseRecord>& GetPurchaseLog() const { return purchaseLog_; }
    void ShowPurchaseLog(const std::string& title, int32_t num, const std::string& text, bool log);  // he may clear it
    bool CheckNextConsume();
    bool IsResuming() const { return isResumeDue_ || resuming_.IsAlive(); }

protected:
    void SetTable(const std::vector<Row>& table);
    virtual void ExecuteApplyTask(const Task& task);
    virtual void OnProvisioning(const ApplyTask& /*task*/) {}  // the goods are the player's now
    virtual void OnCancel(const ApplyTask& /*task*/) {}
    virtual bool CheckPlayingGame() { return prepareGame_; }         // there is a game that can take goods
    bool NotePurchase(BillingItem& item, const Purchase& purchase);  // the store has it. True: that is news

private:
    bool HasApplyTask(const BillingItem& item, int32_t type) const;
    void RemoveApplyTask(const BillingItem& item, int32_t type);
    void RemoveApplyTask(const ApplyTask& task);
    std::vector<Purchase> GetUnused();
    std::exception_ptr UseUpPurchases(void (library::VelmoBase::*save)());
    void Consume(const Purchase& purchase);
    void PromiseGoods(const BillingItem& item, const Purchase& purchase);
    void RegistApplyTask(bool notice);
    void AddPromisedTasks();
    void AddPurchaseLog(const std::string& productId, int32_t state, const std::optional<Purchase>& purchase);
    void TryRegistMarketPurchase();

    bool Reconcile(BillingItem& item, const Inventory& inventory);
    bool Recover(const std::vector<std::string>& unconsumed);
    void UpdateDetails();
    void RecoverPurchases();
    std::optional<Purchase> AskStore(const BillingItem& item);
    void BookPayments();
    bool AreProductsRegistered();

    Items itemList_;
    std::vector<Task> applyTaskList_;
    std::vector<PurchaseRecord> purchaseLog_;
    Ledger ledger_;
    bool confirm_ = false;  // kept with a game
    bool prepareGame_ = false;
    bool isResumeDue_ = false;  // something may still have to be used up, which needs a game
    library::JThread resuming_;
    bool recoveryCheck_ = false;    // the game service was asked for lost purchases in this run
    bool paynmentChecked_ = false;  // developers: the payment servers know all products
};

}  // namespace framework
