// Handing over what was bought, and taking back what no longer is.
#include <algorithm>
#include <utility>

#include "framework/service/billing/billing_manager.h"
#include "library/app/application.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/system/jthread.h"
#include "library/native/plugin_base.h"
#include "library/online/client/velmo_base.h"

namespace framework {

using library::OnMainThread;
using library::VelmoBase;

// --- The list -----------------------------------------------------------------------------------------------

bool BillingManager::AddApplyTask(Task task, bool force) {
    // `force` leaves out the comparison, so that the same gift can wait more than once.
    if (!force && std::ranges::any_of(applyTaskList_, [&](const Task& other) { return other->Equals(*task); }))
        return false;
    applyTaskList_.push_back(std::move(task));
    return true;
}

std::vector<BillingManager::Task> BillingManager::GetApplyTaskList(bool game) const {
    std::vector<Task> tasks = applyTaskList_;
    // Each gift counts as one of the game, so gifts go into the game's save and wait until it is
    // played.
    std::erase_if(tasks, [=](const Task& task) { return task->IsGameApply() != game; });
    return tasks;
}

bool BillingManager::HasApplyTask(const BillingItem& item, int32_t type) const {
    // Items are compared by address: `item` has to be the one in the list, not a copy.
    return std::ranges::any_of(applyTaskList_,
                               [&](const Task& task) { return task->item_.get() == &item && task->type_ == type; });
}

void BillingManager::RemoveApplyTask(const BillingItem& item, int32_t type) {
    std::erase_if(applyTaskList_, [&](const Task& task) { return task->item_.get() == &item && task->type_ == type; });
}

void BillingManager::RemoveApplyTask(const ApplyTask& task) {
    // By address and not by Equals, as a forced task may have an equal beside it that still has to
    // be carried out.
    std::erase_if(applyTaskList_, [&](const Task& other) { return other.get() == &task; });
}

// --- What is owed -------------------------------------------------------------------------------------------

bool BillingManager::CheckRegistApply(const BillingItem& item, int32_t type) {
    if (HasApplyTask(item, type) || (item.Check(BillingItem::FLAG_GAMEONLY) && !CheckPlayingGame())) return false;
    const bool is_consumable = item.Check(BillingItem::FLAG_CONSUME),
               is_bought = item.state_ == BillingItem::STATE_PURCHASED;
    // Only what was bought for good can be taken back: the player has the goods, but the product
    // is no longer marked as bought.
    if (type == ApplyTask::TYPE_CANCEL) return !is_consumable && !is_bought && item.provision_;
    // A consumable is owed again with each purchase, even if provision_ is still true from the
    // last one; anything else only until it has been handed over. consuming_ counts like a
    // purchase, whatever the state says.
    return (is_bought || item.consuming_) && (is_consumable || !item.provision_);
}

bool BillingManager::CheckNextConsume() {
    return std::ranges::any_of(itemList_, [this](const Item& item) {
        return item->Check(BillingItem::FLAG_CONSUME) && CheckRegistApply(*item, ApplyTask::TYPE_PROVISION);
    });
}

void BillingManager::UpdateApplyTask(bool notice) {
    if (!IsInitialized()) return;
    // The failure is kept and thrown at the end, so that trouble at the store does not hold up
    // goods that are owed already.
    const std::exception_ptr failure = notice ? UseUpPurchases(&VelmoBase::SaveAll) : nullptr;
    OnMainThread([=, this] {
        RegistApplyTask(notice);
        RunDueTasks();
    });
    if (failure) std::rethrow_exception(failure);
}

// What was bought for good, then what is promised.
void BillingManager::RegistApplyTask(bool notice) {
    for (const Item& item : itemList_) {
        // Consumables get their tasks from the promises that Consume leaves in the ledger. A
        // second task from here would hand them over twice.
        if (item->Check(BillingItem::FLAG_CONSUME)) continue;
        for (const int32_t type : {ApplyTask::TYPE_PROVISION, ApplyTask::TYPE_CANCEL}) {
            if (CheckRegistApply(*item, type)) AddApplyTask(std::make_shared<ApplyTask>(item, "", type, notice), false);
        }
    }
    if (prepareGame_) return;  // its first frame keeps the promises
    // When Claim answers true, the ledger is saved before tasks are made from it.
    if (ledger_.Claim()) VelmoBase::GetInstance().Save();
    AddPromisedTasks();
}

void BillingManager::AddPromisedTasks() {
    for (const Promise& promise : ledger_.GetDue()) {
        const Item item = promise.giver == Promise::SHOP ? GetItem(promise.goods) : nullptr;
        // Promises of another giver, or of a product that is not in the table, get no task here
        // and stay in the ledger.
        if (!item) continue;
        // The promise id makes the task unlike others of the same product, so repeated calls add
        // each promise once, and two purchases give two tasks.
        AddApplyTask(std::make_shared<ApplyTask>(item, "", ApplyTask::TYPE_PROVISION, true, promise.id), false);
    }
}

void BillingManager::RunDueTasks() {
    if (applyTaskList_.empty()) return;
    const bool is_playing = CheckPlayingGame();
    const auto is_due = [=](const Task& task) { return !task->lock_ && (is_playing || !task->IsGameApply()); };
    // Carrying out a task changes the list and makes iterators into it invalid, so each round
    // searches from the start. With a game's task A before another task B and no game played, B is
    // found and run, then nothing more is due and A waits.
    for (auto due = applyTaskList_.begin();
         (due = std::ranges::find_if(applyTaskList_, is_due)) != applyTaskList_.end();) {
        // This copy keeps the task alive after Provisioning or Cancel has taken it out of the
        // list.
        const Task task = *due;
        // Locked before it runs: a task that stays in the list afterwards would otherwise be found
        // again and again.
        task->lock_ = true;
        ExecuteApplyTask(task);
    }
}

// --- Using up -----------------------------------------------------------------------------------------------

// Whatever the store lists now: a receipt lasts until the store has answered for it.
std::vector<Purchase> BillingManager::GetUnused() {
    std::vector<Purchase> unused;
    for (const Receipt& receipt : GetReceipts()) {
        const std::optional<Purchase> purchase = receipt.consumed_ ? std::nullopt : receipt.GetPurchase();
        const Item item = purchase ? GetItem(purchase->mSku) : nullptr;
        if (!item || !item->Check(BillingItem::FLAG_CONSUME)) continue;
        if (item->Check(BillingItem::FLAG_GAMEONLY) && !CheckPlayingGame()) {
            // The receipt is left as it is, and the mark notes that it needs another try once
            // there is a game.
            isResumeDue_ = true;
            continue;
        }
        const bool is_latest = item->purchase_ && item->purchase_->Id() == purchase->Id();
        unused.push_back(is_latest ? *item->purchase_ : *purchase);  // the former has its signature
    }
    return unused;
}

// Nothing is used up that could not be saved. Null: all went well.
std::exception_ptr BillingManager::UseUpPurchases(void (VelmoBase::*save)()) {
    std::exception_ptr failure;
    const std::vector<Purchase> purchases = OnMainThread([this] { return GetUnused(); });
    try {
        // If this save fails, the store is not asked to use up anything, and the next call begins
        // anew.
        if (!purchases.empty()) (VelmoBase::GetInstance().*save)();
    } catch (const std::exception&) { return std::current_exception(); }
    // One failure does not stop the others, and the last one is reported: if the first and third
    // of three fail, the second is used up and the third's error returned.
    for (const Purchase& purchase : purchases) {
        try {
            Consume(purchase);
        } catch (const std::exception&) { failure = std::current_exception(); }  // it is asked again the next time
    }
    return failure;
}

// May happen twice to a purchase: the promise is made once.
void BillingManager::Consume(const Purchase& purchase) {
    // The store is asked outside the main-thread step, as it may take its time. If it throws,
    // nothing below happens, and the receipt stays open for the next try.
    const bool is_used_up = library::Config::NEXA_EDITOR || store_->Consume(purchase);
    OnMainThread([&] {
        const Item item = GetItem(purchase.mSku);
        // Set for either answer, so GetUnused passes over the receipt from now on. When the store
        // answers no, the goods are not promised.
        KeepReceipt(purchase).consumed_ = true;
        if (is_used_up) {
            PromiseGoods(*item, purchase);
        } else {
            ledger_.ForgetBuyer(purchase);
            AddPurchaseLog(purchase.mSku, PurchaseRecord::CONSUME, purchase);  // the service need not list it
        }
        item->consuming_ = false;
        item->state_ = BillingItem::STATE_SALE;
        // The mark on the receipt and the promise change in one step before this save, so it can't
        // hold the one without the other.
        VelmoBase::GetInstance().Save();
    });
    TryRegistMarketPurchase();
}

void BillingManager::PromiseGoods(const BillingItem& item, const Purchase& purchase) {
    // A purchase that comes a second time ends here, before its buyer is taken or its goods are
    // added.
    if (ledger_.Knows(purchase.Id())) return;
    const int32_t buyer = ledger_.TakeBuyer(purchase);
    // The purchase's id is also the promise's, by which Provisioning finds the receipt again. Only
    // game-only goods are tied to the buyer's game.
    ledger_.Add({.id = purchase.Id(),
                 .goods = item.productId_,
                 .play = item.Check(BillingItem::FLAG_GAMEONLY) ? buyer : Promise::NO_PLAY});
    AddPurchaseLog(item.productId_, PurchaseRecord::CONSUME, purchase);
}

// --- Carrying out -------------------------------------------------------------------------------------------

void BillingManager::ExecuteApplyTask(const Task& task) {
    task->type_ == ApplyTask::TYPE_CANCEL ? Cancel(*task) : Provisioning(*task);
}

void BillingManager::Provisioning(const ApplyTask& task) {
    if (!task.promise_.empty()) {
        // The promise may have been settled since the task was made; then the task goes and no
        // goods are given.
        if (!ledger_.IsDue(task.promise_)) return RemoveApplyTask(task);
        // An item holds one purchase, but several may be promised. Taking that of this promise
        // makes the log entry below go to the right order.
        if (const Receipt* const receipt = FindReceipt(task.promise_)) task.item_->purchase_ = receipt->GetPurchase();
    }
    OnProvisioning(task);
    // Comes after the goods: if OnProvisioning throws, the promise has not been marked as kept.
    ledger_.Keep(task.promise_);
    if (const Item item = task.item_) {
        item->provision_ = true;
        AddPurchaseLog(item->productId_, PurchaseRecord::PROVISION, item->purchase_);
        // The exchange clears the mark, so one purchase starts one such thread. It has a thread of
        // its own because this runs on the main thread and the request waits for a server.
        if (std::exchange(item->purchaseNow_, false)) library::JThread([this] { TryRegistMarketPurchase(); }).Start();
    }
    VelmoBase::GetInstance().SetReserveSave(task.IsGameApply());
    // Comes last, since the list may hold the last pointer to `task`.
    RemoveApplyTask(task);
}

void BillingManager::Cancel(const ApplyTask& task) {
    OnCancel(task);
    if (const Item item = task.item_) {
        item->provision_ = false;
        // RegistApplyTask makes no task of this kind for consumables; for one that came another
        // way the log moves on to CONSUME.
        if (item->Check(BillingItem::FLAG_CONSUME))
            AddPurchaseLog(item->productId_, PurchaseRecord::CONSUME, item->purchase_);
    }
    VelmoBase::GetInstance().SetReserveSave(task.IsGameApply());
    RemoveApplyTask(task);
}

// The records keep their marks, and go with the next request.
void BillingManager::TryRegistMarketPurchase() {
    // An error ends here, or UseUpPurchases would report a purchase as failed that has been used
    // up and saved.
    try {
        ConnectRegistMarketPurchase();
    } catch (const std::exception& error) { library::Log::Info("The purchase log", error); }
}

}  // namespace framework
