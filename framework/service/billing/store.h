// An app store, and what it tells of products and purchases.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace framework {

inline constexpr const char* ITEM_TYPE_INAPP = "inapp";
inline constexpr const char* ITEM_TYPE_SUBS = "subs";

struct Purchase {
    Purchase() = default;
    Purchase(std::string itemType, std::string jsonPurchaseInfo,
             std::string signature);  // a FormatError without its time
    // One of which only this is known.
    static Purchase Of(const std::string& productId, const std::string& orderId, int64_t time);

    std::string Id() const;  // no two purchases share it

    std::string mItemType, mOrderId, mPackageName, mSku;
    int64_t mPurchaseTime = 0;  // milliseconds
    int32_t mPurchaseState = 0;
    std::string mDeveloperPayload, mToken, mOriginalJson, mSignature;
};

struct SkuDetails {
    explicit SkuDetails(const std::string& json, std::string itemType = ITEM_TYPE_INAPP);

    std::string mItemType, mSku, mType, mPrice, mTitle, mDescription, mJson;
};

class Inventory {
public:
    const SkuDetails* GetSkuDetails(const std::string& sku) const;  // null: it has none
    const Purchase* GetPurchase(const std::string& sku) const;
    const std::vector<Purchase>& GetAllPurchases() const { return purchases_; }
    std::vector<std::string> GetAllOwnedSkus(const std::optional<std::string>& itemType = std::nullopt) const;

    void AddSkuDetails(SkuDetails details);  // each in the place of an earlier one of that product
    void AddPurchase(Purchase purchase);
    void ErasePurchase(const std::string& sku);

private:
    std::vector<SkuDetails> details_;
    std::vector<Purchase> purchases_;
};

// As it stands it is no store: always ready, with nothing to sell. A platform that has one derives its own. Its
// operations may wait for the player or a server, are called on workers, and throw when they fail.
class Store {
public:
    virtual ~Store() = default;
    virtual bool IsInitialized() const { return true; }
    // None: he has cancelled, or pays later, as at a convenience store. Then the purchase is listed once he has.
    virtual std::optional<Purchase> LaunchPurchaseFlow(const std::string& /*productId*/) { return std::nullopt; }
    // What the player owns of these products and has not used up; with `details` also their names and prices.
    virtual Inventory QueryInventory(bool /*details*/, const std::vector<std::string>& /*productIds*/) { return {}; }
    // True also when it was consumed before; false: the player has his money back.
    virtual bool Consume(const Purchase& /*purchase*/) { return true; }
    virtual bool Restore() { return true; }

    // Who is buying now. A platform that can keep a note with an order gives this back as mDeveloperPayload: it tells
    // apart what several plays have ordered and not paid yet.
    std::string BuyerNote;
};

}  // namespace framework
