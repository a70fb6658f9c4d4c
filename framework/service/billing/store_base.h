// The shop for real money, below its shelves: whether it is open, its store, and the receipts of what was bought there.
// Receipts belong to the main thread.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/service/billing/store.h"

namespace library {
class InputStream;
class OutputStream;
}  // namespace library

namespace framework {

// Kept in a disguised form, also in memory.
class Receipt {
public:
    Receipt() = default;
    explicit Receipt(const Purchase& purchase);

    std::string GetProductID() const { return PasswordDecode(productID_).value_or(""); }
    std::string GetReceipt() const { return PasswordDecode(receipt_).value_or(""); }
    std::string GetJson() const;
    std::string GetOrderId() const;
    std::optional<Purchase> GetPurchase() const;  // none: the receipt is damaged
    bool IsTicketProduct() const;                 // it is to be booked with the payment server

    void Save(library::OutputStream& stream) const;
    void Load(library::InputStream& stream);

    static std::string PasswordEncode(const std::string& text);
    static std::optional<std::string> PasswordDecode(const std::string& coded);  // none: it fails its check

    bool consumed_ = false;         // the store has used it up, or taken it back
    bool paymentComplete_ = false;  // it has been booked

private:
    std::string productID_, receipt_;
    int64_t purchaseTime_ = 0;  // milliseconds
};

class StoreBase {
public:
    static inline bool On = false;  // purchases are allowed
    // Kinds of products, with commas between them: coins, and subscriptions.
    static inline std::string PAYMENT_PRODUCT = "medal", SUBS_PRODUCT = "ad";

    static bool IsPaymentProduct(const std::string& productId);
    static bool IsSubscriptionProduct(const std::string& productId);
    static std::string GetRealTimeStr(int64_t timeMillis);

    static int32_t GetRestoreRequest();  // −1: not known, 1: the purchases are to be restored
    static void SetRestoreRequest(int32_t request);

    void SetStore(std::shared_ptr<Store> store) { store_ = std::move(store); }  // before the start
    bool IsInitialized() const { return store_->IsInitialized(); }
    const std::vector<Receipt>& GetReceipts() const { return receipts_; }

protected:
    static void CheckOn();  // these two tell the player and throw; on a worker
    static void CheckPaymentMaintenance();

    const Receipt* FindReceipt(const std::string& purchaseId) const;  // null: there is none
    Receipt& KeepReceipt(const Purchase& purchase);                   // made if need be
    std::vector<Purchase> GetIncompletePayments() const;
    void SaveReceipts(library::OutputStream& stream) const;
    void LoadReceipts(library::InputStream& stream);

    std::shared_ptr<Store> store_ = std::make_shared<Store>();

private:
    std::vector<Receipt> receipts_;
};

}  // namespace framework
