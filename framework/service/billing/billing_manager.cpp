/*
 * Holds the product list of the shop and moves its state to and from three places: the system
 * save, the save of a game, and a block of debts that goes with the service's state. Tasks are
 * divided between the two saves by IsGameApply, and goods of game-only products are kept with the
 * game. SetTable has to run before anything is loaded, because saved ids are looked up in the list
 * that it builds. Tasks that keep a promise are not written at all; AddPromisedTasks makes them
 * anew from the ledger.
 */
#include "framework/service/billing/billing_manager.h"

#include <algorithm>

#include "framework/core/boot/app_plugin.h"
#include "library/app/application.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/io/string_util.h"
#include "library/online/client/velmo_base.h"
#include "library/types/scope_exit.h"
#include "library/types/text.h"

namespace framework {

using library::Config;
using library::StreamUtil;

namespace {

bool IsSoldHere(const std::string& platforms) {
    const char* const own = Config::APPLI_TYPE == Config::APPLITYPE_ANDROID  ? "and"
                            : Config::APPLI_TYPE == Config::APPLITYPE_IPHONE ? "ios"
                                                                             : "";
    // Whole parts are compared, so "ios" does not match on Android, where "and" is looked for.
    return platforms.empty() || std::ranges::count(library::StringUtil::Split(platforms, "|", true), own) > 0;
}

constexpr int32_t LEDGER_MARK = 0x4c454447;  // what follows the receipts
constexpr int32_t DEBTS_MARK = 0x44454254;   // the debts, behind the state of a service that was received

int32_t ReadShortCount(library::InputStream& stream) {
    return StreamUtil::CheckCount(stream, StreamUtil::ReadShort(stream), 1);
}

// Those that keep a promise come from the ledger.
void WriteApplyTasks(library::OutputStream& stream, std::vector<BillingManager::Task> tasks) {
    // The list is a copy, so the tasks go on waiting. Written out, such a task would lose its
    // promise, which Serialize leaves out; it would come back unequal to the one from the ledger,
    // and the goods would be handed over twice.
    std::erase_if(tasks, [](const BillingManager::Task& task) { return !task->promise_.empty(); });
    StreamUtil::WriteShort(stream, static_cast<int32_t>(tasks.size()));
    for (const BillingManager::Task& task : tasks) task->Serialize(stream);
}

void ReadApplyTasks(library::InputStream& stream, std::vector<BillingManager::Task>& tasks) {
    // The tasks are added to those in the list; LoadGame relies on this to keep the ones that
    // belong to no game.
    for (int32_t left = ReadShortCount(stream); left > 0; --left) {
        auto task = std::make_shared<ApplyTask>(ApplyTask::Deserialize(stream));
        // A task whose product has left the table has neither item nor gift and is dropped, after
        // its bytes have been read.
        if (task->Enable()) tasks.push_back(std::move(task));
    }
}

template <class Test>
BillingManager::Items ItemsWhere(const BillingManager::Items& items, Test test) {
    // The pointers are copied, not the items: a change made through the result reaches the list
    // itself. The order of the table is kept.
    BillingManager::Items found;
    std::ranges::copy_if(items, std::back_inserter(found), [&](const auto& item) { return test(*item); });
    return found;
}

}  // namespace

void BillingManager::SetTable(const std::vector<Row>& table) {
    // Tasks point to items of the old list and are matched by address, so they can't outlive it.
    applyTaskList_.clear();
    purchaseLog_.clear();
    itemList_.clear();
    for (const Row& row : table) {
        // Ids run from 0 to 999. LoadSystem holds saved ids to the same range, and -1 stands for
        // no item in a saved task.
        if (row.id < 0 || row.id >= ITEM_IDS) library::ThrowOutOfRange(row.id, ITEM_IDS);
        // A product of another platform stays in the list and is merely not for sale, so that
        // saved states and promises still find it.
        const int32_t flags = row.flags | (IsSoldHere(row.platforms) ? 0 : BillingItem::FLAG_NOTSALE);
        itemList_.push_back(std::make_shared<BillingItem>(row.id, flags, row.productId, row.type));
    }
}

BillingManager::Item BillingManager::GetItem(int32_t id) const {
    const Items found = ItemsWhere(itemList_, [=](const BillingItem& item) { return item.id_ == id; });
    // If two rows share an id, the later one is found; the search by product id below takes the
    // earlier.
    return found.empty() ? nullptr : found.back();
}

BillingManager::Item BillingManager::GetItem(const std::string& productId) const {
    // The id must be in the form that GetPlatformProductID gives, as that is what the item holds.
    const Items found = ItemsWhere(itemList_, [&](const BillingItem& item) { return item.productId_ == productId; });
    return found.empty() ? nullptr : found.front();
}

BillingManager::Items BillingManager::GetItemList(bool game) const {
    return ItemsWhere(itemList_,
                      [=](const BillingItem& item) { return item.Check(BillingItem::FLAG_GAMEONLY) == game; });
}

std::vector<BillingManager::Items> BillingManager::GetItemGroup() const {
    std::vector<Items> groups;
    for (const Item& item : itemList_) {
        // No group is empty here, as each gets its first item at once. A product without a series
        // gets its own group even though its empty name would match that of another. Numbers 2 and
        // 1 of a series with a single product between them give two groups, the first sorted to 1,
        // 2.
        const auto series =
            std::ranges::find(groups, item->seriesName_, [](const Items& group) { return group.front()->seriesName_; });
        (item->seriesName_.empty() || series == groups.end() ? groups.emplace_back() : *series).push_back(item);
    }
    for (Items& group : groups) std::ranges::stable_sort(group, {}, &BillingItem::seriesNumber_);
    return groups;
}

BillingManager::Items BillingManager::GetSales() {
    return ItemsWhere(itemList_, [this](const BillingItem& item) {
        return !item.Check(BillingItem::FLAG_NOTSALE) &&
               (!item.Check(BillingItem::FLAG_GAMEONLY) || CheckPlayingGame()) && (!item.testProduct_ || Config::DEBUG);
    });
}

bool BillingManager::CheckProvision(const BillingItem& item) {
    // The mark of a game-only product speaks of the game that was loaded last, so it counts for
    // nothing while none is played.
    return item.provision_ && (!item.Check(BillingItem::FLAG_GAMEONLY) || CheckPlayingGame());
}

// --- The log ------------------------------------------------------------------------------------------------

// Without the purchase only the newest record of the product can change.
void BillingManager::AddPurchaseLog(const std::string& productId, int32_t state,
                                    const std::optional<Purchase>& purchase) {
    // The search runs from the newest record back. With a purchase the order must match too, so an
    // older order of the same product can still move on.
    const auto found = std::find_if(purchaseLog_.rbegin(), purchaseLog_.rend(), [&](const PurchaseRecord& record) {
        return record.productId_ == productId && (!purchase || record.orderId_ == purchase->mOrderId);
    });
    if (found != purchaseLog_.rend()) return found->ChangeState(state, purchase);
    // Without a purchase there is no order id to begin a record with.
    if (!purchase) return;
    purchaseLog_.push_back({productId, purchase->mOrderId});
    purchaseLog_.back().ChangeState(state, purchase);
}

void BillingManager::ShowPurchaseLog(const std::string& title, int32_t num, const std::string& text, bool log) {
    constexpr int32_t CLEAR = 1;
    if (AppPlugin::ShowPurchaseLog(title, num, library::ReplaceAll(text, "<br>", "\n"), log) != CLEAR) return;
    // The log is emptied before the save, and a failed save does not bring it back.
    ClearPurchaseLog();
    try {
        library::VelmoBase::GetInstance().Save();
    } catch (const std::exception& error) { library::Log::Info("Saving without the purchase log", error); }
}

// --- Saves --------------------------------------------------------------------------------------------------

library::Bytes BillingManager::WriteSystem() {
    library::ByteArrayOutputStream stream;
    StreamUtil::WriteShort(stream, static_cast<int32_t>(itemList_.size()));
    for (const Item& item : itemList_) {
        StreamUtil::WriteShort(stream, item->id_);
        item->Serialize(stream);
    }
    WriteApplyTasks(stream, GetApplyTaskList(false));
    // The count is a short, so the newest 32767 records are written: of 40000 the oldest 7233 are
    // left out. The log in memory stays whole.
    const auto log = std::span(purchaseLog_).last(std::min<std::size_t>(purchaseLog_.size(), INT16_MAX));
    StreamUtil::WriteShort(stream, static_cast<int32_t>(log.size()));
    for (const PurchaseRecord& record : log) record.Serialize(stream);
    SaveReceipts(stream);
    StreamUtil::WriteInt(stream, LEDGER_MARK);
    ledger_.Save(stream);
    return std::move(stream).ToByteArray();
}

void BillingManager::LoadSystem(std::span<const uint8_t> data) {
    library::ByteArrayInputStream stream(data);
    for (int32_t left = ReadShortCount(stream); left > 0; --left) {
        const int32_t id = StreamUtil::ReadShort(stream);
        if (id < 0 || id >= ITEM_IDS) library::ThrowOutOfRange(id, ITEM_IDS);
        const Item item = GetItem(id);
        // The throwaway item reads the four fields of a product that has left the table; otherwise
        // the next id would be read from the middle of them.
        item ? item->Deserialize(stream) : BillingItem().Deserialize(stream);  // one that is sold no more
    }
    applyTaskList_.clear();
    ReadApplyTasks(stream, applyTaskList_);
    purchaseLog_.assign(static_cast<std::size_t>(ReadShortCount(stream)), {});
    for (PurchaseRecord& record : purchaseLog_) record.Deserialize(stream);
    LoadReceipts(stream);
    ledger_ = {};
    // The ledger was emptied just before, so a save that ends after the receipts leaves it empty.
    // The length is asked first, so nothing is read past the end.
    if (stream.Available() >= 4 && StreamUtil::ReadInt(stream) == LEDGER_MARK) ledger_.Load(stream);
}

library::Bytes BillingManager::WriteDebts() const {
    if (GetReceipts().empty() && ledger_.IsEmpty()) return {};
    library::ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, DEBTS_MARK);
    // ReadDebts compares this id with that of the player who is signed in then.
    StreamUtil::WriteString(stream, std::string_view(library::VelmoBase::GetInstance().GetUserId()));
    SaveReceipts(stream);
    ledger_.Save(stream);
    return std::move(stream).ToByteArray();
}

void BillingManager::ReadDebts(library::InputStream& stream) {
    if (stream.Available() < 4 || StreamUtil::ReadInt(stream) != DEBTS_MARK) return;
    const bool is_same_player = StreamUtil::ReadString(stream) == library::VelmoBase::GetInstance().GetUserId();
    // Taken before LoadReceipts and written over what it brings: for a purchase that is in both,
    // the receipt at hand wins, with its mark of being used up.
    const std::vector<Receipt> present = GetReceipts();
    LoadReceipts(stream);
    for (const Receipt& receipt : present) {
        if (const std::optional<Purchase> purchase = receipt.GetPurchase()) KeepReceipt(*purchase) = receipt;
    }
    // The debts are loaded into a ledger of their own, so that Join finds the present one
    // untouched.
    Ledger debts;
    debts.Load(stream);
    ledger_.Join(debts, is_same_player);
}

library::Bytes BillingManager::WriteGame() {
    library::ByteArrayOutputStream stream;
    StreamUtil::WriteBoolean(stream, confirm_);
    const Items items = GetItemList(true);
    StreamUtil::WriteInt(stream, static_cast<int32_t>(items.size()));
    for (const Item& item : items) {
        StreamUtil::WriteInt(stream, item->id_);
        StreamUtil::WriteBoolean(stream, item->provision_);
    }
    WriteApplyTasks(stream, GetApplyTaskList(true));
    ledger_.SaveGame(stream);
    return std::move(stream).ToByteArray();
}

void BillingManager::LoadGame(std::span<const uint8_t> data) {
    // The step uses `data` by reference, so it must have ended before this method returns.
    library::IApplication::RunOnUiThread(
        [&] {
            library::ByteArrayInputStream stream(data);
            confirm_ = StreamUtil::ReadBoolean(stream);
            // The tasks of the game before are dropped; those of no game stay, and the loaded ones
            // go behind them.
            applyTaskList_ = GetApplyTaskList(false);
            for (int32_t left = StreamUtil::ReadCount(stream, 5); left > 0; --left) {
                const Item item = GetItem(StreamUtil::ReadInt(stream));
                // Read even when the product is unknown, to keep the stream in step.
                const bool has_goods = StreamUtil::ReadBoolean(stream);
                if (item) item->provision_ = has_goods;
            }
            ReadApplyTasks(stream, applyTaskList_);
            ledger_.LoadGame(stream);
            // Must follow the loading of the ledger, whose due promises it turns into tasks.
            // Promises that have a task already are not added again.
            AddPromisedTasks();
            isResumeDue_ = true;
        },
        true);
}

// What was bought for good comes into the new game too.
void BillingManager::NewGame(bool take) {
    library::IApplication::RunOnUiThread(
        [&] {
            confirm_ = false;
            applyTaskList_ = GetApplyTaskList(false);
            // With `take`, a product bought for good counts as handed over, so no task is made for
            // it. Without it the mark is false, and UpdateApplyTask below finds the product bought
            // but not handed over, and makes a task.
            for (const Item& item : GetItemList(true))
                item->provision_ = take && item->state_ == BillingItem::STATE_PURCHASED;
            {
                // Makes CheckPlayingGame true in its basic form, so that game-only products are
                // looked at before the game is played. It also keeps RegistApplyTask away from the
                // promises, which follow after ledger_.NewGame(). The ScopeExit takes it back on
                // an exception too.
                prepareGame_ = true;
                const library::ScopeExit end([this] { prepareGame_ = false; });
                UpdateApplyTask(false);
            }
            ledger_.NewGame();
            AddPromisedTasks();
            isResumeDue_ = true;
        },
        true);
}

}  // namespace framework
