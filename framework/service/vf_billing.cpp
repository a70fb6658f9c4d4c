/*
 * Finds products by id, names them and announces a pending purchase to the player.
 * ExecuteApplyTask only opens a notice and hands it the task; the goods themselves go through
 * Provisioning to the hook that a derived shop fills in. Compensation takes another way, as gifts
 * of VfVelmoService.
 */
#include "framework/service/vf_billing.h"

#include <algorithm>
#include <utility>

#include "framework/core/types.h"
#include "framework/core/screens/vf_notice_form_engine.h"
#include "framework/service/vf_velmo_service.h"
#include "library/app/application.h"

namespace framework {

int32_t BillingItem::GetProvisionValue(int32_t index) const {
    const auto i = static_cast<std::size_t>(index);
    // A negative index becomes a huge unsigned value, so one comparison covers both ends: with two
    // entries, -1 and 2 both give 0.
    return i < provision_.size() ? provision_[i] : 0;
}

VfBilling& VfBilling::GetInstance() { return VfVelmoService::GetInstance().Billing(); }

std::shared_ptr<BillingItem> VfBilling::GetItem(int32_t id) const {
    const auto item = std::ranges::find_if(items_, [id](const auto& each) { return each && each->id_ == id; });
    return item == items_.end() ? nullptr : *item;
}

const std::string& VfBilling::GetItemName(const BillingItem& item) {
    return item.name_.empty() ? item.productId_ : item.name_;
}

void VfBilling::ExecuteApplyTask(std::shared_ptr<const ApplyTask> task) {
    library::IApplication::RunOnUiThread([task = std::move(task)] {
        const std::shared_ptr<VfNoticeFormEngine> notice = Types::FormEngine::Notice.Create();
        // The notice shows one sum: a provision of 100 and 20 appears as 120.
        notice->SetItem(library::Deref(task->item_).productId_,
                        task->GetProvisionValue(0) + task->GetProvisionValue(1));
        notice->SetApplyTask(task);
        notice->ShowForm(FormStyles::Dialog);
    });
}

void VfBilling::AddCompensationGift(const std::vector<std::string>& texts) {
    for (const std::string& text : texts) { VfVelmoService::GetInstance().AddGift(Gift::Creators::Compensation, text); }
}

}  // namespace framework
