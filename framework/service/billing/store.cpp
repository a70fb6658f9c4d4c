/*
 * Turns the texts of a store into purchases and product details, and collects them in an
 * inventory. A Purchase picks its fields out of the text through Json::ReadJSon and keeps the text
 * itself, from which it can be built again later. The inventory holds at most one purchase and one
 * description for each product, since adding first erases what has the same SKU.
 */
#include "framework/service/billing/store.h"

#include <algorithm>
#include <utility>

#include "framework/service/billing/json.h"
#include "library/types/jnumbers.h"

namespace framework {

namespace {

// The pointer leads into the vector, so it holds only until entries are added or erased.
template <class Entry>
const Entry* FindBySku(const std::vector<Entry>& entries, const std::string& sku) {
    const auto found = std::ranges::find(entries, sku, &Entry::mSku);
    return found == entries.end() ? nullptr : &*found;
}

}  // namespace

Purchase::Purchase(std::string itemType, std::string jsonPurchaseInfo, std::string signature)
    : mItemType(std::move(itemType)), mOriginalJson(std::move(jsonPurchaseInfo)), mSignature(std::move(signature)) {
    // Reads the member, as the parameter has already been moved from.
    const auto value = [this](const char* key) { return Json::ReadJSon(mOriginalJson, key).value_or(""); };
    mOrderId = value("orderId");
    mPackageName = value("packageName");
    mSku = value("productId");
    mPurchaseTime = library::JLong::ParseLong(value("purchaseTime"));
    mPurchaseState = library::JInteger::ParseInt(value("purchaseState"));
    mDeveloperPayload = value("developerPayload");
    mToken = Json::ReadJSon(mOriginalJson, "token").value_or(value("purchaseToken"));
    // Needs mToken, so it comes after it. The token "abc.def" gives the order id "abc"; one
    // without a point is taken whole.
    if (mItemType == ITEM_TYPE_SUBS && mOrderId.empty()) mOrderId = mToken.substr(0, mToken.find('.'));
}

// Goes through a text so that mOriginalJson is filled like that of any other purchase. The
// constructor parses time and state as numbers, hence both are written.
Purchase Purchase::Of(const std::string& productId, const std::string& orderId, int64_t time) {
    return {ITEM_TYPE_INAPP,
            R"({"orderId":")" + orderId + R"(","productId":")" + productId + R"(","purchaseTime":)" +
                std::to_string(time) + R"(,"purchaseState":0})",
            ""};
}

// What a store gives away for a promotion code has no order id.
std::string Purchase::Id() const {
    // The order id comes first, then the token, then the time: "medal_1 A7", or "medal_1 5" when
    // only the time 5 is known.
    const std::string& id = !mOrderId.empty() ? mOrderId : mToken;
    return mSku + " " + (id.empty() ? std::to_string(mPurchaseTime) : id);
}

// Nothing is parsed as a number here: the price stays text, and a missing field is empty.
SkuDetails::SkuDetails(const std::string& json, std::string itemType) : mItemType(std::move(itemType)), mJson(json) {
    const auto value = [&](const char* key) { return Json::ReadJSon(json, key).value_or(""); };
    mSku = value("productId");
    mType = value("type");
    mPrice = value("price");
    mTitle = value("title");
    mDescription = value("description");
}

const SkuDetails* Inventory::GetSkuDetails(const std::string& sku) const { return FindBySku(details_, sku); }
const Purchase* Inventory::GetPurchase(const std::string& sku) const { return FindBySku(purchases_, sku); }

std::vector<std::string> Inventory::GetAllOwnedSkus(const std::optional<std::string>& itemType) const {
    std::vector<std::string> skus;
    for (const Purchase& purchase : purchases_) {
        if (!itemType || purchase.mItemType == itemType) skus.push_back(purchase.mSku);
    }
    return skus;
}

// The new entry goes to the end, not to the old one's position.
void Inventory::AddSkuDetails(SkuDetails details) {
    std::erase_if(details_, [&](const SkuDetails& each) { return each.mSku == details.mSku; });
    details_.push_back(std::move(details));
}

void Inventory::AddPurchase(Purchase purchase) {
    // This must precede the move, which would leave mSku unspecified.
    ErasePurchase(purchase.mSku);
    purchases_.push_back(std::move(purchase));
}

void Inventory::ErasePurchase(const std::string& sku) {
    std::erase_if(purchases_, [&](const Purchase& each) { return each.mSku == sku; });
}

}  // namespace framework
