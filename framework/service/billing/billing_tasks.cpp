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
    if (!force && std::ranges::any_of(applyTaskList_, [&](const Task& other) { return other->Equals(*task); }))
        return false;
    applyTaskList_.push_back(std::move(task));
    return true;
}

std::vector<BillingManager::Task> BillingManager::GetApplyTaskList(bool game) const {
    std::vector<Task> tasks = applyTaskList_;
    std::erase_if(tasks, [=](const Task& task) { return task->IsGameApply() != game; });
    return tasks;
}

bool BillingManager::HasApplyTask(const BillingItem& item, int32_t type) const {
    return std::ranges::any_of(applyTaskList_,
                               [&](const Task& task) { return task->item_.get() == &item && task->type_ == type; });
}

void BillingManager::RemoveApplyTask(const BillingItem& item, int32_t type) {
    std::erase_if(applyTaskList_, [&](const Task& task) { return task->item_.get() == &item && task->type_ == type; });
}

void BillingManager::RemoveApplyTask(const ApplyTask& task) {
    const auto found = std::ranges::find_if(applyTaskList_, [&](const Task& other) { return other->Equals(task); });
    if (found != applyTaskList_.end()) applyTaskList_.erase(found);
}

// --- What is owed -------------------------------------------------------------------------------------------

bool BillingManager::CheckRegistApply(const BillingItem& item, int32_t type) {
    if (HasApplyTask(item, type) || (item.Check(BillingItem::FLAG_GAMEONLY) && !CheckPlayingGame())) return false;
    const bool is_consumable = item.Check(BillingItem::FLAG_CONSUME),
               is_bought = item.state_ == BillingItem::STATE_PURCHASED;
    if (type == ApplyTask::TYPE_CANCEL) return !is_consumable && !is_bought && item.provision_;
    return (is_bought || item.consuming_) && (is_consumable || !item.provision_);
}

bool BillingManager::CheckNextConsume() {
    return std::ranges::any_of(itemList_, [this](const Item& item) {
        return item->Check(BillingItem::FLAG_CONSUME) && CheckRegistApply(*item, ApplyTask::TYPE_PROVISION);
    });
}

void BillingManager::UpdateApplyTask(bool notice) {
    if (!IsInitialized()) return;
    for (const Item& item : itemList_) {
        if (notice && item->Check(BillingItem::FLAG_CONSUME)) Consume(item);
    }
    OnMainThread([=, this] { RunApplyTasks(notice); });
}

// Each step is on the disk before the next begins.
void BillingManager::Consume(const Item& item) {
    VelmoBase& client = VelmoBase::GetInstance();
    std::optional<Purchase> held;  // by the store
    const auto begin = [&] {
        if (!CheckRegistApply(*item, ApplyTask::TYPE_PROVISION)) return false;
        if (!item->purchase_ && !item->consuming_) return false;  // of an earlier run: the store is to name it first
        item->consuming_ = true;
        client.Save();
        if (!item->recovery_ && !library::Config::NEXA_EDITOR) held = item->purchase_;
        return true;
    };
    if (!OnMainThread(begin) || (held && !store_->Consume(*held))) return;
    OnMainThread([&] {
        if (held) KeepReceipt(*held).consumed_ = true;
        // Another worker may have been quicker, or the game may have been left.
        if (!item->consuming_ || !CheckRegistApply(*item, ApplyTask::TYPE_PROVISION)) return;
        AddApplyTask(std::make_shared<ApplyTask>(item, "", ApplyTask::TYPE_PROVISION, true), false);
        try {
            client.SaveAll();
        } catch (...) {  // a task that no save has must not take the place of the mark
            RemoveApplyTask(*item, ApplyTask::TYPE_PROVISION);
            throw;
        }
        FinishConsuming(*item);
    });
    TryRegistMarketPurchase();
}

// Its task is in a save, and that is all that is owed now.
void BillingManager::FinishConsuming(BillingItem& item) {
    item.consuming_ = item.recovery_ = false;
    item.state_ = BillingItem::STATE_SALE;
    AddPurchaseLog(item, PurchaseRecord::CONSUME);
    VelmoBase::GetInstance().Save();
}

void BillingManager::RunApplyTasks(bool notice) {
    for (const Item& item : itemList_) {
        if (item->consuming_ && HasApplyTask(*item, ApplyTask::TYPE_PROVISION))
            FinishConsuming(*item);  // it was killed just before
        if (item->Check(BillingItem::FLAG_CONSUME)) continue;
        for (const int32_t type : {ApplyTask::TYPE_PROVISION, ApplyTask::TYPE_CANCEL}) {
            if (CheckRegistApply(*item, type)) AddApplyTask(std::make_shared<ApplyTask>(item, "", type, notice), false);
        }
    }
    const bool is_playing = CheckPlayingGame();
    const auto is_due = [=](const Task& task) { return !task->lock_ && (is_playing || !task->IsGameApply()); };
    for (auto due = applyTaskList_.begin();
         (due = std::ranges::find_if(applyTaskList_, is_due)) != applyTaskList_.end();) {
        const Task task = *due;
        task->lock_ = true;
        ExecuteApplyTask(task);
    }
}

// --- Carrying out -------------------------------------------------------------------------------------------

void BillingManager::ExecuteApplyTask(const Task& task) {
    task->type_ == ApplyTask::TYPE_CANCEL ? Cancel(*task) : Provisioning(*task);
}

void BillingManager::Provisioning(const ApplyTask& task) {
    OnProvisioning(task);
    if (const Item item = task.item_) {
        item->provision_ = true;
        AddPurchaseLog(*item, PurchaseRecord::PROVISION);
        if (std::exchange(item->purchaseNow_, false)) library::JThread([this] { TryRegistMarketPurchase(); }).Start();
    }
    VelmoBase::GetInstance().SetReserveSave(task.IsGameApply());
    RemoveApplyTask(task);
}

void BillingManager::Cancel(const ApplyTask& task) {
    OnCancel(task);
    if (const Item item = task.item_) {
        item->provision_ = false;
        if (item->Check(BillingItem::FLAG_CONSUME)) AddPurchaseLog(*item, PurchaseRecord::CONSUME);
    }
    VelmoBase::GetInstance().SetReserveSave(task.IsGameApply());
    RemoveApplyTask(task);
}

// The records keep their marks, and go with the next request.
void BillingManager::TryRegistMarketPurchase() {
    try {
        ConnectRegistMarketPurchase();
    } catch (const std::exception& error) { library::Log::Info("The purchase log", error); }
}

}  // namespace framework
