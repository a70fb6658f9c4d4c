#include "framework/service/vf_velmo_service.h"

#include "framework/core/forms/form_manager.h"
#include "framework/core/types.h"
#include "framework/core/screens/vf_notice_form_engine.h"
#include "framework/service/vf_billing.h"
#include "framework/service/vf_coin.h"
#include "framework/service/vf_notify.h"
#include "library/app/application.h"

namespace framework {

namespace {
std::shared_ptr<VfVelmoService> the_service;

// A notice that will take all gifts that wait.
bool IsNoticeOpen() {
    const FormManager& forms = FormManager::GetInstance();
    for (int32_t i = 0; i < forms.GetFormsNum(); ++i) {
        const auto* const form = dynamic_cast<const VfFormBase*>(forms.GetForm(i));
        if (!form || !form->CheckUsable()) continue;
        const auto* const notice = dynamic_cast<const VfNoticeFormEngine*>(&form->Engine());
        if (notice && notice->Mode == VfNoticeFormEngine::Modes::Gift) return true;
    }
    return false;
}

}  // namespace

VfVelmoService::VfVelmoService()
    : notify_(Types::Notify.Create()), billing_(Types::Billing.Create()), coin_(Types::Coin.Create()) {}

VfVelmoService::~VfVelmoService() = default;

VfVelmoService& VfVelmoService::GetInstance() {
    if (!the_service) the_service = Types::VelmoService.Create();
    return *the_service;
}

void VfVelmoService::AddGift(Gift::Creators creator, const std::string& data) {
    library::IApplication::RunOnUiThread([&] {
        gifts_.push_back({creator, data});
        if (IsNoticeOpen()) return;
        const std::shared_ptr<VfNoticeFormEngine> notice = Types::FormEngine::Notice.Create();
        notice->Mode = VfNoticeFormEngine::Modes::Gift;
        notice->ShowForm(FormStyles::Dialog);
    });
}

void VfVelmoService::Release() { the_service.reset(); }

}  // namespace framework
