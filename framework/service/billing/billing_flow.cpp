// Buying, and bringing the shelves into line with what the store and the game service know. On a worker.
#include <algorithm>
#include <utility>

#include "framework/core/vf_util.h"
#include "framework/service/billing/billing_manager.h"
#include "framework/service/http_form.h"
#include "library/app/dialog.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/string_util.h"
#include "library/io/system/time_util.h"
#include "library/language/language.h"
#include "library/native/plugin_base.h"
#include "library/native/velmo_plugin.h"
#include "library/online/client/velmo_base.h"
#include "library/online/service_settings.h"
#include "library/online/transport/http.h"
#include "library/types/text.h"

namespace framework {

using library::Config;
using library::Dialog;
using library::Http;
using library::OnMainThread;
using library::StringUtil;
using library::VelmoBase;

namespace {

// Products marked as not for sale are left out, so the list can be shorter than the items.
std::vector<std::string> ProductIdsOf(std::span<const BillingManager::Item> items) {
    std::vector<std::string> ids;
    for (const auto& item : items) {
        if (!item->Check(BillingItem::FLAG_NOTSALE)) ids.push_back(item->productId_);
    }
    return ids;
}

// A store may refuse a long list: then it is asked for shorter ones.
Inventory QueryDetails(Store& store, std::span<const BillingManager::Item> items) {
    // The size goes 20, 10, 5, 2, 1 with each failure and stays down for the rest of the list.
    // When even a single item fails, the loop ends and what was found so far is returned; the
    // caller gets no error.
    Inventory all;
    for (std::size_t chunk = 20; chunk > 0 && !items.empty();) {
        const std::vector<std::string> ids = ProductIdsOf(items.first(std::min(chunk, items.size())));
        try {
            const Inventory some = store.QueryInventory(true, ids);
            for (const std::string& id : ids) {
                if (const SkuDetails* const details = some.GetSkuDetails(id)) all.AddSkuDetails(*details);
            }
            // Only an answer moves the list on. After a failure the same items are asked for again
            // in a shorter piece.
            items = items.subspan(std::min(chunk, items.size()));
        } catch (const library::Error& error) {
            library::Log::Info("The store's products", error);
            chunk /= 2;
        }
    }
    return all;
}

// The text comes from the state of Http, not from the exception: HTTP_OK there means that the
// connection was not what failed. The two maintenance messages are replaced by advice on how the
// goods still arrive, and other texts are shown as they are.
std::string DescribeFailedBooking() {
    if (Http::GetErrorCode() == library::HTTP_OK) return "購入が正常に完了しませんでした。";
    const std::string text = Http::GetErrorText();
    if (text.find("サーバーメンテナンス中です。") != std::string::npos) {
        return "サーバーメンテナンス中です。\n\n時間を置いてから\n以下の方法で商品が届きます。\n\n・購入履歴から復元\n・アプリ再起動";
    }
    if (text.find("Server is under maintenance.") == std::string::npos) return text;
    return "The server is currently undergoing maintenance.\n\nPlease try again later and follow the steps below to receive your "
           "products.\n・Restore your purchases from the Purchase History menu.\n・Restart the app.";
}

std::string AskRegisteredProducts(const std::string& host) {
    try {
        const std::string url = host + "vc/cgi/get_product_list.php?pkg_name=" + library::VelmoPlugin::GetPackageName();
        return library::ReplyText(Http::Connect(url, std::nullopt, library::Reply::Checked).front());
    } catch (const library::ServiceError& error) {
        // An empty answer makes each payment product count as missing, which is what the developer
        // should be told. Other errors are passed on.
        if (error.Code() != library::ERROR_PARAM_NG) throw;
        return "";  // it does not know this game at all
    }
}

}  // namespace

// --- What the player owns -----------------------------------------------------------------------------------

void BillingManager::UpdateBillingItems(bool detail) {
    CheckOn();
    if (!IsInitialized()) return;
    const Inventory inventory = store_->QueryInventory(false, ProductIdsOf(itemList_));
    std::vector<std::vector<std::string>> unconsumed;
    try {
        // The service's list is asked for only until one pass has come through. The mark is set
        // after the comparison below, so a request that throws is made again at the next call.
        if (!OnMainThread([this] { return recoveryCheck_; })) unconsumed = ConnectGetMarketPurchase();
    } catch (const library::ConnectionException& error) {
        if (!library::IsNotFound(error)) throw;  // this game has no such list
    }
    // Items, receipts and tasks are changed in one go on the main thread, so the game cannot come
    // in between and see half of it.
    OnMainThread([&] {
        bool has_changed = false;
        for (const Item& item : itemList_) {
            // With |= the call is made for each item, even when a change is already known; ||
            // would skip it.
            has_changed |= Reconcile(*item, inventory);
            if (item->state_ != BillingItem::STATE_SALE || !item->provision_) continue;
            // It was handed over, and is on sale again.
            AddApplyTask(std::make_shared<ApplyTask>(item, "", ApplyTask::TYPE_CANCEL, false), false);
        }
        // The store's purchases must have their receipts by now. Recover passes over a purchase
        // that has one, and would otherwise take it for another device's.
        for (const auto& purchase : unconsumed) has_changed |= Recover(purchase);
        recoveryCheck_ = true;
        if (has_changed) VelmoBase::GetInstance().Save();
    });
    // Comes after the comparison, which may just have made receipts that are still to be booked.
    BookPayments();
    if (detail) UpdateDetails();
}

// True: it has turned out to be bought.
bool BillingManager::Reconcile(BillingItem& item, const Inventory& inventory) {
    if (const Purchase* const purchase = inventory.GetPurchase(item.productId_)) return NotePurchase(item, *purchase);
    // An item that is being used up also vanishes from the store's list. That is expected and does
    // not put it back on sale here.
    if (item.state_ == BillingItem::STATE_PURCHASED && !item.consuming_) {  // the store has taken it back
        item.state_ = BillingItem::STATE_SALE;
        RemoveApplyTask(item, ApplyTask::TYPE_PROVISION);
    }
    return false;
}

// A purchase of which only the game service knows: another device has used it up and not handed it over.
bool BillingManager::Recover(const std::vector<std::string>& unconsumed) {
    // A row holds the product and then the order. Shorter rows, such as one from an empty line,
    // are passed over.
    if (unconsumed.size() < 2 || unconsumed[1].empty()) return false;
    const Item item = GetItem(unconsumed[0]);
    const Purchase purchase = Purchase::Of(unconsumed[0], unconsumed[1], 0);
    if (!item || !item->Check(BillingItem::FLAG_CONSUME) || FindReceipt(purchase.Id())) return false;
    Receipt& receipt = KeepReceipt(purchase);
    // Both marks are set because the purchase is already used up: it is not to be used up or
    // booked a second time from here.
    receipt.consumed_ = receipt.paymentComplete_ = true;
    PromiseGoods(*item, purchase);
    return true;
}

// A store may go on listing a purchase for a while after it was used up. It is used up again then.
bool BillingManager::NotePurchase(BillingItem& item, const Purchase& purchase) {
    // Must be asked before KeepReceipt, after which there is a receipt in any case.
    const bool is_new = !FindReceipt(purchase.Id());
    // The store still lists it, so an earlier use does not count.
    KeepReceipt(purchase).consumed_ = false;
    item.purchase_ = purchase;
    item.consuming_ = item.Check(BillingItem::FLAG_CONSUME);
    // Sets the new state and keeps the old one for the comparison.
    const bool was_known = std::exchange(item.state_, BillingItem::STATE_PURCHASED) == BillingItem::STATE_PURCHASED;
    // The buyer and the log entry are written once for a purchase, however often the store lists
    // it.
    if (is_new) {
        ledger_.KeepBuyer(purchase);
        AddPurchaseLog(item.productId_, PurchaseRecord::PURCHASE, purchase);
    }
    // An item that was on sale until now may have a cancellation waiting, which no longer applies.
    // A purchase already known for an item already bought returns false, so it alone causes no
    // save.
    if (!was_known) RemoveApplyTask(item, ApplyTask::TYPE_CANCEL);
    return is_new || !was_known;
}

// The store is asked only about the first item of each group, and its answer serves the whole
// group. A group must not be empty.
void BillingManager::UpdateDetails() {
    const std::vector<Items> groups = GetItemGroup();
    Items firsts;
    for (const Items& group : groups) firsts.push_back(group.front());
    const Inventory known = QueryDetails(*store_, firsts);
    std::string unknown;
    for (const Items& group : groups) {
        const Item& first = group.front();
        // A product missing from the joint answer is asked for once more by itself, since
        // QueryDetails may have given up before reaching it.
        const Inventory alone =
            known.GetSkuDetails(first->productId_) ? Inventory() : QueryDetails(*store_, {&first, 1});
        // Both inventories outlive the use of this pointer, which leads into one of them.
        const SkuDetails* const details =
            (known.GetSkuDetails(first->productId_) ? known : alone).GetSkuDetails(first->productId_);
        // The first unknown product is only noted here, so that the other groups still get their
        // details before the exception.
        if (!details && unknown.empty() && !first->Check(BillingItem::FLAG_NOTSALE)) unknown = first->productId_;
        if (!details) continue;
        OnMainThread([&] {
            // Only the first item takes the store's title; price, type and explanation go to the
            // whole group.
            first->name_ = details->mTitle;
            for (const Item& item : group) {
                item->price_ = details->mPrice;
                item->type_ =
                    details->mType == ITEM_TYPE_INAPP ? BillingItem::TYPE_INAPP : BillingItem::TYPE_SUBSCRIPTION;
                // The store's text has a backslash and an n where a line is to break.
                item->explain_ = library::ReplaceAll(details->mDescription, "\\n", "\n");
            }
        });
    }
    if (unknown.empty() || Config::NEXA_EDITOR) return;
    const std::string text =
        OnMainThread([&] { return std::string(library::Language::LT("存在しないサービスID:<0>", unknown)); });
    throw library::VelmoException(text, text);
}

// Without On there is nothing to restore: true, with an empty message. Otherwise the message is
// filled on success too, and false means that the restoring failed.
bool BillingManager::CallRestoreFlow(std::string& message) {
    message.clear();
    if (!On) return true;
    const bool is_japanese = OnMainThread(library::Language::Japanese);
    try {
        if (!store_->Restore()) {
            message = is_japanese ? "復元エラー" : "Error";
            return false;
        }
        RecoverPurchases();
        message = is_japanese ? "課金情報の復元が完了しました。" : "Purchase info restored.";
        return true;
    } catch (const std::exception& error) {
        library::Log::Info("Restoring purchases", error);
        message = Http::GetErrorText();
        return false;
    }
}

// Without the game: its record is the player's own business. What one step cannot do does not keep the others from doing
// theirs. The first failure is thrown in the end.
void BillingManager::RecoverPurchases() {
    std::exception_ptr failure;
    try {
        UpdateBillingItems(false);
    } catch (const std::exception&) { failure = std::current_exception(); }
    if (!IsInitialized()) return;
    // The purchases are used up whether or not there was a failure before; the condition only
    // decides whether this one is kept. An earlier failure takes precedence.
    if (const std::exception_ptr unused = UseUpPurchases(&VelmoBase::Save); !failure) failure = unused;
    UpdateApplyTask(false);
    if (failure) std::rethrow_exception(failure);
}

// The mark is cleared before the thread starts, so further calls do nothing until it is set again.
// While an earlier thread is still running the mark stays, and a later call takes it up.
void BillingManager::ResumePurchases() {
    if (!On || !isResumeDue_ || resuming_.IsAlive()) return;
    isResumeDue_ = false;
    resuming_ = library::JThread([this] {
        try {
            RecoverPurchases();
        } catch (const std::exception& error) { library::Log::Info("Resuming purchases", error); }  // the next time
    });
    resuming_.Start();
}

// --- Buying -------------------------------------------------------------------------------------------------

bool BillingManager::LaunchPurchaseFlow(const BillingItem& wanted) {
    CheckOn();
    if (Config::DEBUG && !AreProductsRegistered()) return false;
    // The maintenance check is needed only when at least one product on sale goes through the
    // payment server.
    if (std::ranges::any_of(ProductIdsOf(itemList_), IsPaymentProduct)) CheckPaymentMaintenance();
    VelmoBase& client = VelmoBase::GetInstance();
    const Item item = GetItem(wanted.id_);
    client.AccessCounter(VelmoBase::ACCESSCOUNT_COMMON, "shop");
    // Saved before the store opens: if the game ends while the player is paying, the purchase that
    // was begun is on record. The buyer's note must also be in the store object before AskStore.
    OnMainThread([&] {
        ledger_.BeginPurchase(item->productId_);
        store_->BuyerNote = Ledger::GetBuyerNote();
        client.Save();
    });
    const std::optional<Purchase> purchase = AskStore(*item);
    if (!purchase) {
        // Nothing was bought as far as the store tells. The ledger notes that this purchase was
        // left open, and that is saved as well.
        OnMainThread([&] {
            ledger_.LeaveOpen(item->productId_);
            client.Save();
        });
        return false;
    }

    client.AccessCounter(VelmoBase::ACCESSCOUNT_COMMON, "purchase", 1, false);
    if (item->id_ == 0) client.AccessCounter(VelmoBase::ACCESSCOUNT_COMMON, "adoff", 1, false);
    OnMainThread([&] {
        // Goods handed over for an earlier purchase do not count for this one.
        item->provision_ = false;
        item->purchaseNow_ = true;
        // Must stand before NotePurchase, which makes the receipt and would let each purchase look
        // like an older one.
        if (FindReceipt(purchase->Id())) ledger_.LeaveOpen(item->productId_);  // it is an older one
        NotePurchase(*item, *purchase);
        client.Save();
    });
    try {
        // The purchase is already saved. If the booking throws, its receipt stays unbooked and a
        // later BookPayments takes it up again; the player is told, and the caller gets the
        // exception.
        BookPayments();
    } catch (const std::exception&) {
        ShowErrorDialog(DescribeFailedBooking());
        throw;
    }
    TryRegistMarketPurchase();
    UpdateApplyTask(true);
    return true;
}

// In the editor the developer stands in for the store.
std::optional<Purchase> BillingManager::AskStore(const BillingItem& item) {
    if (!Config::NEXA_EDITOR) return store_->LaunchPurchaseFlow(item.productId_);
    Dialog dialog(Dialog::DIALOG_YESNO, "確認");
    dialog.SetText(item.productId_ + "を購入済みにしますか？");
    if (dialog.ShowSelection() == Dialog::BUTTON_NO) return std::nullopt;
    // A random number makes each order its own, so a repeated purchase in the editor counts as a
    // new one.
    const std::string order = "editor_" + std::to_string(OnMainThread([] { return VfUtil::Random(INT32_MAX); }));
    Purchase purchase = Purchase::Of(item.productId_, order, library::TimeUtil::GetTimeMillis());
    purchase.mItemType = item.type_ == BillingItem::TYPE_SUBSCRIPTION ? ITEM_TYPE_SUBS : ITEM_TYPE_INAPP;
    purchase.mPackageName = library::VelmoPlugin::GetPackageName();
    return purchase;
}

// A booking that does not get through is queued and saved, which counts as done. The server knows an order by its id.
void BillingManager::BookPayments() {
    // Works on a copy of the open payments fetched from the main thread, since the requests run on
    // this one.
    VelmoBase& client = VelmoBase::GetInstance();
    for (const Purchase& purchase : OnMainThread([this] { return GetIncompletePayments(); })) {
        const Item item = GetItem(purchase.mSku);
        // Without its item or a user id a payment cannot be booked; it stays open for a later
        // call.
        if (!item || !client.CheckUserId()) continue;
        client.AddPaymentMoney(purchase.mSku, purchase.mOrderId, purchase.mToken, item->GetProvisionValue(0),
                               library::PaymentDataRecord::ACT_NORMAL_BUY, false);
        // Marked only once the booking has returned. If it throws, this payment and those behind
        // it stay open, while the earlier ones are already saved.
        OnMainThread([&] { KeepReceipt(purchase).paymentComplete_ = true; });
        client.Save();
    }
}

// For developers, who must enter each product on both payment servers.
bool BillingManager::AreProductsRegistered() {
    // Only a good result is remembered. As long as a product is missing, each attempt to buy asks
    // both servers again.
    if (OnMainThread([this] { return paynmentChecked_; })) return true;
    const library::ServiceSettings::Hosts& hosts = library::ServiceSettings::Get().payment;
    std::string report;
    for (const auto& [title, host] : {std::pair{"【開発】\n", hosts.development}, {"【本番】\n", hosts.production}}) {
        const std::string registered = AskRegisteredProducts(host);
        std::string missing;
        for (const Item& item : itemList_) {
            // The quotation marks belong to the search: without them "gem1" would be found inside
            // "gem10".
            const bool is_known = registered.find('"' + item->productId_ + '"') != std::string::npos;
            if (IsPaymentProduct(item->productId_) && !is_known) missing += item->productId_ + "\n";
        }
        if (!missing.empty()) report += title + missing;
    }
    if (report.empty()) return OnMainThread([this] { return paynmentChecked_ = true; });
    Dialog dialog(Dialog::DIALOG_INFO, "情報");
    dialog.SetText("資金決済サーバーに商品IDが登録されてません。\n" + report);
    dialog.Show();
    return false;
}

// --- The game service's list of purchases -------------------------------------------------------------------

std::vector<std::vector<std::string>> BillingManager::ConnectGetMarketPurchase() {
    VelmoBase& client = VelmoBase::GetInstance();
    if (VelmoBase::OfflineMode || !client.CheckUserId()) return {};
    // The records still to be sent go first, so that the service's answer can take them into
    // account.
    ConnectRegistMarketPurchase();
    const std::string url =
        client.MakeUrl("get_market_purchase.php" + VelmoBase::MakeQuery("state", PurchaseRecord::PURCHASE));
    std::vector<std::vector<std::string>> rows;
    // One purchase to a line, its fields parted by commas: "gem,order1" becomes the row {"gem",
    // "order1"} that Recover reads.
    for (const std::string& line : StringUtil::Split(
             library::ReplyText(Http::Connect(url, std::nullopt, library::Reply::Checked).front()), "\n")) {
        rows.push_back(StringUtil::Split(line, ","));
    }
    return rows;
}

// A record that changes meanwhile keeps its mark.
void BillingManager::ConnectRegistMarketPurchase() {
    VelmoBase& client = VelmoBase::GetInstance();
    if (VelmoBase::OfflineMode || !client.CheckUserId()) return;
    // A copy, so that the game can go on changing the log while the request runs.
    std::vector<PurchaseRecord> sent = OnMainThread([this] { return purchaseLog_; });
    std::erase_if(sent, [](const PurchaseRecord& record) { return !record.send_; });
    if (sent.empty()) return;
    std::vector<std::string> lines;
    for (const PurchaseRecord& r : sent) {
        lines.push_back(StringUtil::Join(",", r.productId_, r.orderId_, r.state_, r.timestamp_[0], r.timestamp_[1],
                                         r.timestamp_[2]));
    }
    // Fields are joined by commas and records by tabs.
    const library::Bytes body = library::ToBytes(StringUtil::Join("\t", lines));
    Http::Connect(client.MakeUrl("regist_market_purchase.php", body), body, library::Reply::Checked);
    // Reached only when the request has not thrown; otherwise all marks stay and the records are
    // sent again. A mark is cleared when an equal record is among those sent, so one added during
    // the request keeps its mark too.
    OnMainThread([&] {
        for (PurchaseRecord& record : purchaseLog_)
            record.send_ = record.send_ && std::ranges::count(sent, record) == 0;
    });
}

}  // namespace framework
