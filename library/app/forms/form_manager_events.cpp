// What comes from outside the frame: events of the application, the back key and the player's wish to end.
#include <utility>

#include "library/app/application.h"
#include "library/app/dialog.h"
#include "library/app/forms/form_base.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/online_services.h"
#include "library/io/config.h"

namespace library {

namespace {

Dialog MakeTerminationDialog() {
    Dialog dialog(Dialog::DIALOG_YESNO, "確認");
    dialog.SetText("ゲームを終了します");
    return dialog;
}

// From the top down, until a form takes it. Forms may come and go meanwhile.
template <class Offer>
void OfferToForms(const FormManagerBase& manager, Offer offer) {
    for (int32_t i = manager.GetFormsNum() - 1; i >= 0; --i) {
        // An offer may remove several forms. If the top one of five leaves only two, indexes 3 and
        // 2 are passed over and the round goes on at 1.
        if (i >= manager.GetFormsNum()) continue;
        // Keeps the form alive while it handles the offer, even if it removes itself.
        const std::shared_ptr<FormBase> form = manager.GetForm(i)->shared_from_this();
        if (form->IsAlive() && offer(*form)) return;
    }
}

}  // namespace

// For callers without a manager at hand; with no application or no manager the event is dropped.
void FormManagerBase::ProcessEvent(AppEventType type, std::vector<std::string> args) {
    const IApplication* const application = IApplication::FindCurrentApp();
    FormManagerBase* const manager = application ? application->GetFormManager() : nullptr;
    if (manager) manager->ProcessEvent(AppEvent{type, std::move(args)});
}

void FormManagerBase::ProcessEvent(const AppEvent& event) {
    // Exit is delivered once, however often it is asked for; other events do not touch the flag.
    if (event.Type == AppEventType::Exit && std::exchange(notifiedExitEvent_, true)) return;
    OnProcessEvent(event);
    OfferToForms(*this, [&](FormBase& form) { return form.ProcessEvent(event); });
}

void FormManagerBase::ProcessBackKey(bool terminate) {
    if (OnlineServices::Get().GoBackInWeb()) return;
    bool is_taken = false;
    // The assigned value is also what the lambda returns, so it stops the round and is remembered
    // for the next step.
    OfferToForms(*this, [&](FormBase& form) { return is_taken = form.ProcessBackKey(); });
    if (is_taken || !terminate) return;
    OfferToForms(*this, [&](FormBase& form) { return is_taken = form.AskForTermination(); });
    if (!is_taken) ShowTerminationDialog();
}

void FormManagerBase::ShowTerminationDialog() {
    showTerminationDialog_ = true;
    // The dialog itself comes in the next pass, through DoTerminationRequest. Forgetting the last
    // updated form keeps the time spent in the dialog from being caught up in updates.
    Deactivate();
}

// True when the frame ends here.
bool FormManagerBase::DoTerminationRequest() {
    showTerminationDialog_ = false;
    if (Config::GUI_DIALOG) {
        MakeTerminationDialog().Show([](int32_t result) {
            // The answer comes through this callback, so the manager is looked up anew and may be
            // gone by then.
            if (result != Dialog::BUTTON_YES) return;
            if (FormManagerBase* const manager = FindInstance()) manager->Exit();
        });
        return true;
    }
    // Here the answer is there at once. After a no, the pass goes on as usual.
    if (!DoTerminationDialog()) return false;
    Exit();
    return true;
}

bool FormManagerBase::DoTerminationDialog() { return MakeTerminationDialog().ShowSelection() == Dialog::BUTTON_YES; }

// The application ends when the last form has finished.
void FormManagerBase::Exit() {
    IApplication* const application = IApplication::FindCurrentApp();
    if (application && !application->MayEnd()) return;
    // The forms hear of the end while they are still on the stack; RemoveAllForms comes after. If
    // the application refuses to end, neither happens.
    ProcessEvent(AppEventType::Exit);
    termination_ = true;
    RemoveAllForms();
}

}  // namespace library
