/*
 * Connects the shop with the game's service and forms: gifts go to the service, and a task with a
 * notice is shown to the player before it is carried out.
 */
#include "framework/service/billing/vf_billing.h"

#include "framework/core/screens/vf_notice_form_engine.h"
#include "framework/core/types.h"
#include "framework/service/vf_velmo_service.h"

namespace framework {

VfBilling& VfBilling::GetInstance() { return VfVelmoService::GetInstance().Billing(); }

const std::string& VfBilling::GetItemName(const BillingItem& item) {
    // The reference leads into the item, which must outlive it.
    return item.name_.empty() ? item.productId_ : item.name_;
}

void VfBilling::AddCompensationGift(const std::vector<std::string>& texts) {
    std::vector<Gift> gifts;
    for (const std::string& text : texts) gifts.push_back({Gift::Creators::Compensation, text});
    VfVelmoService::GetInstance().AddGifts(std::move(gifts));
}

// The notice hands it over when the player closes it.
void VfBilling::ExecuteApplyTask(const Task& task) {
    // Cancellations, gift scripts and tasks without a notice skip the form and are carried out by
    // the base class at once.
    if (task->type_ == ApplyTask::TYPE_CANCEL || task->IsGiftScript() || !task->notice_)
        return BillingManager::ExecuteApplyTask(task);
    const std::shared_ptr<VfNoticeFormEngine> notice = Types::FormEngine::Notice.Create();
    notice->SetItem(task->productId_, task->GetProvisionValue(0) + task->GetProvisionValue(1));
    notice->SetApplyTask(task);
    notice->ShowForm(FormStyles::Dialog);
}

}  // namespace framework
