// The shop's shelves. There is no store yet: nothing is on sale unless the game puts it there, and nothing can be
// bought. A game derives its own, which hands over what was bought.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace framework {

struct BillingItem {
    static constexpr int32_t FLAG_NOTSALE = 4;
    static constexpr int32_t STATE_SALE = 0, STATE_PURCHASED = 1;

    int32_t id_ = -1;
    int32_t flag_ = 0;
    int32_t state_ = STATE_SALE;
    std::string productId_, name_;
    std::string price_;               // as the store writes it; empty: not known yet
    std::vector<int32_t> provision_;  // what the buyer gets: coins paid for, and free ones with them

    bool Check(int32_t bits) const { return (flag_ & bits) != 0; }
    int32_t GetProvisionValue(int32_t index) const;  // 0: there is none
};

// A purchase that the player has not got yet.
struct ApplyTask {
    std::shared_ptr<const BillingItem> item_;

    int32_t GetProvisionValue(int32_t index) const { return item_ ? item_->GetProvisionValue(index) : 0; }
};

class VfBilling {
public:
    virtual ~VfBilling() = default;
    static VfBilling& GetInstance();

    std::vector<std::shared_ptr<BillingItem>> items_;  // in the order of the list

    std::shared_ptr<BillingItem> GetItem(int32_t id) const;  // null: there is none
    static const std::string& GetItemName(const BillingItem& item);

    // On a worker; errors are thrown. The screen shows the items meanwhile: they change on the main thread.
    virtual void UpdateBillingItems(bool /*detail*/) {}                             // names and prices
    virtual void UpdateApplyTask(bool /*notice*/) {}                                // hands over what waits
    virtual bool LaunchPurchaseFlow(const BillingItem& /*item*/) { return false; }  // false: it was not bought

    void ExecuteApplyTask(std::shared_ptr<const ApplyTask> task);  // the player is told, then gets it; any thread
    void Provisioning(const ApplyTask& task) { OnProvisioning(task); }
    static void AddCompensationGift(const std::vector<std::string>& texts);

protected:
    virtual void OnProvisioning(const ApplyTask& /*task*/) {}  // the goods are the player's now
};

}  // namespace framework
