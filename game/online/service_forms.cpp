/*
 * Shows messages as dialogs on the form stack and sends the errors of requests the same way; a
 * restore calls the billing flow in its first step and reads the "message" value in its second.
 */
#include "game/online/service_forms.h"

#include <utility>

#include "framework/core/forms/form_manager.h"
#include "framework/service/billing/vf_billing.h"
#include "game/forms/screens/sub_form.h"

namespace game {

void ShowMessage(const std::string& text) { framework::FormManager::GetInstance().Push(SubForm::MakeDialog(text)); }

HttpForm::HttpForm(HttpMethod connectMethod, HttpMethod resultMethod, int32_t id)
    : framework::HttpForm(std::move(connectMethod), std::move(resultMethod), id) {
    ShowError = ShowMessage;
}

RestoreForm::RestoreForm(std::shared_ptr<library::FormBase> next)
    : HttpForm([](ResultData& data) { framework::VfBilling::GetInstance().CallRestoreFlow(data.Values["message"]); },
               [next = std::move(next)](ResultData& data) {
                   // The next form is pushed before the message, so that the message lies on top
                   // of it.
                   if (next) framework::FormManager::GetInstance().Push(next);
                   if (const std::string& message = data.Values["message"]; !message.empty()) ShowMessage(message);
               },
               FORMID_RESTORE) {}

}  // namespace game
