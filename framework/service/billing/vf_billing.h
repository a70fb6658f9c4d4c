// The shop of a game: the player is told of what he gets. A game derives its own, with its products and what they give.
#pragma once

#include <string>
#include <vector>

#include "framework/service/billing/billing_manager.h"

namespace framework {

class VfBilling : public BillingManager {
public:
    static VfBilling& GetInstance();
    static const std::string& GetItemName(const BillingItem& item);
    static void AddCompensationGift(const std::vector<std::string>& texts);

protected:
    void ExecuteApplyTask(const Task& task) override;
};

}  // namespace framework
