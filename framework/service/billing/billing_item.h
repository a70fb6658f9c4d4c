// A product of the shop, something that is still to be handed over or taken back, and a line of the purchase log.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "framework/service/billing/store.h"

namespace library {
class InputStream;
class OutputStream;
}  // namespace library

namespace framework {

// What a product's id says that the buyer gets: "medal_100x20" is 100 medals and 20 more with them, "ad_on" is 1.
struct Provision {
    std::string type, text;

    static Provision Of(const std::string& productId);
    int32_t Value(int32_t index) const;  // 0: there is none
};

struct BillingItem {
    static constexpr int32_t TYPE_INAPP = 0, TYPE_SUBSCRIPTION = 1;
    static constexpr int32_t STATE_SALE = 0, STATE_PURCHASED = 1;
    static constexpr int32_t FLAG_CONSUME = 1;   // it can be bought again
    static constexpr int32_t FLAG_GAMEONLY = 2;  // it belongs to the game in which it was bought
    static constexpr int32_t FLAG_NOTSALE = 4;
    static constexpr int32_t FLAG_NEW = 8;

    BillingItem() = default;
    BillingItem(int32_t id, int32_t flag, const std::string& productId, int32_t type);
    static std::string GetPlatformProductID(const std::string& productId);

    bool Check(int32_t bits) const { return (flag_ & bits) != 0; }
    int32_t GetProvisionValue(int32_t index) const { return goods_.Value(index); }
    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);

    int32_t id_ = -1, flag_ = 0, type_ = TYPE_INAPP;
    std::string productId_;
    Provision goods_;
    bool testProduct_ = false;  // only developers see it
    std::string seriesName_;    // those of a series share their price
    int32_t seriesNumber_ = -1;
    std::string name_, price_, explain_;  // as the store writes them; empty: not known yet

    int32_t state_ = STATE_SALE;
    bool provision_ = false;    // the player has the goods
    bool consuming_ = false;    // the store is to use a purchase up, and has not said that it has
    bool purchaseNow_ = false;  // bought in this run
    std::optional<Purchase> purchase_;
};

struct ApplyTask {
    static constexpr int32_t TYPE_PROVISION = 0, TYPE_CANCEL = 1;

    // A gift is "product[,name]", "person<TAB>words", or a script that begins with "@".
    ApplyTask(std::shared_ptr<BillingItem> item, std::string gift, int32_t type, bool notice, std::string promise = "");

    bool Enable() const { return item_ || !gift_.empty(); }
    bool IsGiftScript() const { return gift_.starts_with('@'); }
    bool IsGameApply() const { return !gift_.empty() || (item_ && item_->Check(BillingItem::FLAG_GAMEONLY)); }
    bool Equals(const ApplyTask& other) const;
    int32_t GetProvisionValue(int32_t index) const { return goods_.Value(index); }
    void Serialize(library::OutputStream& stream) const;
    static ApplyTask Deserialize(library::InputStream& stream);

    std::shared_ptr<BillingItem> item_;  // null for a gift
    std::string gift_;
    int32_t type_;
    bool notice_;          // the player is told first
    bool lock_ = false;    // it is being carried out
    std::string promise_;  // that it keeps; empty: none
    std::string name_, productId_;
    Provision goods_;
    int32_t talkCharaId_ = -1;
    std::string talkText_;
};

struct PurchaseRecord {
    static constexpr int32_t NONE = -1, PURCHASE = 0, CONSUME = 1, PROVISION = 2;

    std::string productId_, orderId_;
    std::array<int32_t, 3> timestamp_ = {-1, -1, -1};  // by state, in seconds
    int32_t state_ = NONE;
    bool send_ = false;  // the game service has not heard of it yet

    bool operator==(const PurchaseRecord&) const = default;
    void ChangeState(int32_t state, const std::optional<Purchase>& purchase);
    std::string GetTimeStamp(int32_t state) const;
    std::string GetTimeStampNengappi(int32_t state) const {
        return GetTimeStamp(state).substr(0, 10);
    }  // the day alone
    std::string ToString() const;
    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);
};

}  // namespace framework
