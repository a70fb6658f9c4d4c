// Permissions of the device, procedures on the server, and boxes inside the application.
#include <algorithm>
#include <memory>
#include <utility>

#include "engine/host.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/dialog.h"
#include "library/app/screens/dialog_form.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/screens/language_select_form.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/string_util.h"
#include "library/native/velmo_plugin.h"
#include "library/types/text/jstring.h"

namespace library {

namespace {

Dialog MakeNote(std::string_view title, std::string_view text) {
    Dialog dialog(Dialog::DIALOG_INFO, title);
    dialog.SetText(text);
    return dialog;
}

// Returns the method's own answer, or false when there is no method. After a refusal, true asks
// for the error box.
bool Tell(const IApplication::OnRequestPermissionResult& method, bool permitted) {
    return method && IApplication::RunOnUiThread([&] { return method(permitted); });
}

// How often the player was asked before, counted from 1.
int32_t CountRequest(const std::string& name) {
    engine::Preferences& preferences = *engine::GetHost().preferences;
    // Keeps what follows the last dot: android.permission.WRITE_EXTERNAL_STORAGE is counted under
    // REQUEST_WRITE_EXTERNAL_STORAGE. A name without a dot is used whole, because npos + 1 is 0.
    const std::string key = "REQUEST_" + name.substr(name.rfind('.') + 1);
    // The first call finds nothing stored, returns 1 and leaves 2 for the next. Saving at once
    // keeps the count for the next start.
    const int32_t count = preferences.GetInt(key, 1);
    preferences.Set(key, count + 1);
    preferences.Save();
    return count;
}

}  // namespace

// --- Permissions --------------------------------------------------------------------------------------------

std::string IApplication::GetPermissionName(Permissions permission) {
    // Only this one permission has a name here; any other gives an empty text.
    return permission == Permissions::WRITE_EXTERNAL_STORAGE ? "android.permission.WRITE_EXTERNAL_STORAGE" : "";
}

void IApplication::RequestPermission(Permissions permission, const std::string& message, bool reboot,
                                     OnRequestPermissionResult method) {
    RequestPermission(GetPermissionName(permission), message, reboot, std::move(method));
}

void IApplication::RequestPermission(const std::string& name, bool reboot) {
    RequestPermission(name, "", reboot, nullptr);
}

void IApplication::RequestPermission(const std::string& permissionName, const std::string& message, bool reboot,
                                     OnRequestPermissionResult method) {
    // A permission already held is answered right away: nothing is counted or recorded, and reboot
    // has no effect.
    if (VelmoPlugin::HasPermission(permissionName)) {
        Tell(method, true);
        return;
    }
    // The count stands on the left so that it rises with each request that gets here. The first
    // request has 1 and always goes on to ask the device.
    if (CountRequest(permissionName) > 1 && VelmoPlugin::CheckPermissionConfirmAfter(permissionName)) {
        if (Tell(method, false)) ShowPermissionError(permissionName, message);  // the device asks no more
        return;
    }
    if (!message.empty()) MakeNote("確認", message).ShowSelection();
    // Recorded before the device is asked, so that even an immediate answer finds its request in
    // the table.
    RunOnUiThread([&] { requestPermissionTable_.push_back({permissionName, reboot, std::move(method)}); });
    VelmoPlugin::RequestPermission2(permissionName);
}

// The first one with that name.
IApplication::OnRequestPermissionResult IApplication::TakeRequest(const std::string& name, bool& reboot) {
    // Requests for the same name are answered in the order they were made, one for each answer.
    // When none is found reboot stays untouched, so the callers set it to false beforehand.
    const auto found = std::ranges::find(requestPermissionTable_, name, &RequestPermissionRecord::name);
    if (found == requestPermissionTable_.end()) return nullptr;
    reboot = found->reboot;
    // Moved out before the record is erased. The caller runs it afterwards, when the table no
    // longer holds the request, so the method may ask for the same permission again.
    OnRequestPermissionResult method = std::move(found->method);
    requestPermissionTable_.erase(found);
    return method;
}

void IApplication::OnPermit(const std::string& permissionName) {
    lastPermitPermissionName_ = permissionName;
    bool reboot = false;
    // The method hears of the permission before the note about restarting appears. An answer that
    // nobody asked for only leaves its name behind.
    if (const OnRequestPermissionResult method = TakeRequest(permissionName, reboot)) method(true);
    if (!reboot) return;
    const Dialog note = MakeNote("確認", "アプリを再起動してください。");
    // The choice is ignored: whichever way the note is closed, Restart follows.
    note.Show([this](int32_t) { Restart(); });
}

void IApplication::OnNotPermit(const std::string& permissionName) {
    lastNotPermitPermissionName_ = permissionName;
    bool reboot = false;
    const OnRequestPermissionResult method = TakeRequest(permissionName, reboot);
    // The box appears only if the method returns true. The table does not keep the request's
    // message, so the general text is shown.
    if (method && method(false)) ShowPermissionError(permissionName, "");
}

// Only the player can start the application again.
void IApplication::Restart() {
    if (FormManagerBase* const forms = GetFormManager()) forms->RemoveAllForms();
    TerminateCheck(false);
}

void IApplication::ShowPermissionError(const std::string& /*permissionName*/, const std::string& message) {
    // Without a message the player only reads where to find the setting; with one the
    // application's settings page is opened as well.
    if (message.empty()) {
        MakeNote("ｴﾗｰ", "アプリ情報>権限から権限を許可して頂く必要があります。").ShowSelection();
        return;
    }
    MakeNote("確認", message).ShowSelection();
    VelmoPlugin::ShowDetailsSettings();
}

// --- Procedures on the server -------------------------------------------------------------------------------

namespace {

// Asked once a frame whether the reply is there.
class ServerProcedure {
public:
    // Sends the request at once, with the time taken before it. The keys are numbered from 1: a
    // and b go out as keyword1=a and keyword2=b.
    ServerProcedure(const std::string& url, const std::vector<std::string>& keys, IApplication::OnServerReply method)
        : begin_(Now()), method_(std::move(method)) {
        engine::Network::Form form;
        for (const std::string& key : keys) form.emplace_back("keyword" + std::to_string(form.size() + 1), key);
        request_ = engine::GetHost().network->Post(
            Config::HTTPS ? StringUtil::Replace(url, "http://", "https://") : url, form);
    }

    // No value means still waiting. An empty text stands for an error, for a timeout or for a
    // reply that was itself empty.
    std::optional<std::string> TakeReply() {
        constexpr int64_t TIMEOUT = 10'000'000'000;
        // Looked at before the time, so a reply that is there counts even when the frame comes
        // after the limit of ten seconds.
        if (request_->IsDone()) return request_->Error().empty() ? JString::New(request_->Bytes()) : "";
        if (Now() - begin_ < TIMEOUT) return std::nullopt;
        Log::Info("TimeOut");
        return "";
    }
    void Tell(const std::string& reply) const {
        if (method_) method_(reply);
    }

private:
    static int64_t Now() { return engine::GetHost().clock->Ticks(); }

    const int64_t begin_;  // nanoseconds
    const IApplication::OnServerReply method_;
    std::unique_ptr<engine::Download> request_;
};

}  // namespace

void IApplication::DoProcOnSrv(const std::string& url, const std::vector<std::string>& keys, OnServerReply method) {
    const auto procedure = std::make_shared<ServerProcedure>(url, keys, std::move(method));
    // The callback needs its own number to remove itself, but AddUpdated returns it only after the
    // callback is made. Both therefore share this place, which is filled afterwards.
    const auto id = std::make_shared<int32_t>();
    *id = AddUpdated([procedure, id] {
        const std::optional<std::string> reply = procedure->TakeReply();
        if (!reply) return;
        // Removed before the method is told, so the reply is handed over once. ret_ is set in
        // between, and the method can already read it.
        RemoveUpdated(*id);
        ret_ = *reply;
        procedure->Tell(*reply);
    });
}

// --- Boxes --------------------------------------------------------------------------------------------------

void IApplication::StartGUI_Input(const std::string& title, const std::string& text, int32_t /*mode*/,
                                  const std::string& positive, const std::string& negative) {
    engine::GetHost().dialogs->StartTextEntry({title, text, positive, negative});
}

void IApplication::StartGUI_Dialog(int32_t type, const std::string& title, const std::string& msg,
                                   const std::string& cmds) {
    // Forgets the previous answer, so IsEndGUI stays false until this box has its own.
    guiResult_.reset();
    DialogForm::Start(type, title, msg, cmds, [this, type](int32_t result) {
        // Going back counts as the button that declines: No, or Cancel where there are three
        // buttons. A box of any other type takes it as OK.
        const int32_t refusal = type == Dialog::DIALOG_YESNO         ? Dialog::BUTTON_NO
                                : type == Dialog::DIALOG_YESNOCANCEL ? Dialog::BUTTON_CANCEL
                                                                     : Dialog::BUTTON_OK;
        guiResult_ = result == DialogForm::RESULT_BACK ? refusal : result;
    });
}

bool IApplication::IsEndGUI() const { return guiResult_ && !engine::GetHost().dialogs->IsTextEntryOpen(); }

std::optional<std::string> IApplication::GetGUIInput() const {
    const std::optional<engine::TextEntryResult> result = engine::GetHost().dialogs->TakeTextEntryResult();
    // An entry that was cancelled looks like none at all, while an accepted empty text comes back
    // as an empty string.
    return result && result->accepted ? std::optional(result->text) : std::nullopt;
}

void IApplication::OpenBrowser(const std::string& address) { Canvas::OpenBrowser(address); }

void IApplication::StartLanguageSelectForm(const std::vector<std::string>& languages, int32_t index,
                                           const std::string& customPackLocation) {
    // Kept here besides being pushed, so the results can still be read after the manager has let
    // go of the form.
    languageDialog_ = std::make_shared<LanguageSelectForm>(languages, index, customPackLocation);
    FormManagerBase::GetInstance().Push(languageDialog_);
}

std::vector<std::optional<std::string>> IApplication::TakeLanguageSelectResults() {
    // The results can be taken once. The pointer is emptied here, and a later call gets the answer
    // of BridgeApplication.
    const std::shared_ptr<LanguageSelectForm> form = std::exchange(languageDialog_, nullptr);
    return form ? form->GetResults() : BridgeApplication::TakeLanguageSelectResults();
}

}  // namespace library
