/*
 * Carries the application through its life: settings are applied and the engine is initialised at
 * the start, then the forms are run and drawn in turn, and at the end the shared objects are
 * released. An exception from running the forms ends in a dialog, either a refusal or a crash
 * report, whose answer decides whether the program goes on. An exception from drawing is only
 * logged. Notes gathered through AddErrorInfo during a frame go into the crash text and are
 * cleared after a drawing that succeeds.
 */
#include "framework/core/boot/vf_main.h"

#include <memory>
#include <utility>
#include <vector>

#include "engine/host.h"
#include "framework/core/boot/analytics_tracker.h"
#include "framework/core/boot/app_plugin.h"
#include "framework/core/forms/form_manager.h"
#include "framework/core/boot/velmo_engine.h"
#include "framework/core/save/vf_save_manager.h"
#include "framework/core/screens/vf_sp_form_engine.h"
#include "framework/service/vf_velmo_service.h"
#include "library/app/dialog.h"
#include "library/app/online_services.h"
#include "library/io/config.h"
#include "library/io/exceptions.h"
#include "library/io/log.h"
#include "library/io/storage/player_prefs.h"
#include "library/language/language.h"

namespace framework {

using library::Config;
using library::Dialog;
using library::Language;
using library::Log;

VfMain::VfMain() { instance_ = this; }

// The forms go first, while the engine and the service still exist for them. The pointer is
// cleared only if it is still this object, so a newer application that has taken its place stays
// registered.
VfMain::~VfMain() {
    FormManager::Release();
    VelmoEngine::Release();
    VfVelmoService::Release();
    if (instance_ == this) instance_ = nullptr;
}

int32_t VfMain::GetBannerHeight() const { return library::OnlineServices::Get().GetBannerHeight(); }

// --- The start ----------------------------------------------------------------------------------------------

void VfMain::OnAwake() {
    // The engine is awake before the settings are applied, and they are applied before OnCreate
    // calls Init, so Init already runs with them.
    VelmoEngine::GetInstance().Awake();
    engineInterface_.OnCreate();
    gameInterface_.OnCreate();
    serviceInterface_.OnCreate();
}

void VfMain::OnCreate() {
    AppPlugin::Init(Language::Get(), Config::PRINT, Config::BASE64_PUBLIC_KEY);
    VfVelmoService::ReadSettings();
    VelmoEngine::GetInstance().Init();
    library::OnlineServices::Get().OnCreate();
}

void VfMain::OnStart() {
    engineInterface_.OnStart();
    gameInterface_.OnStart();
    serviceInterface_.OnStart();
    // Asked last, when the start actions of the three interfaces have run.
    if (VelmoEngine::GetInstance().HasLoadError()) VelmoEngine::GetInstance().DoLoadError();
}

void VfMain::OnSuspend() { AnalyticsTracker::DispatchPageView(); }

void VfMain::OnDestroy() {
    // What was to be written by a worker must not be lost.
    if (VfSaveManager* const saves = VfSaveManager::GetInstance()) saves->CancelAutoSave();
    AppPlugin::Finish();
}

// --- A frame ------------------------------------------------------------------------------------------------

void VfMain::OnUpdate() {
    constexpr int32_t UNLIMITED = 120;
    FormManager& forms = FormManager::GetInstance();
    // Set anew in each frame, because the unlimited mode below leaves the target at 120 after the
    // forms have run.
    forms.SetTargetFps(forms.FrameRate());
    try {
        forms.Execute();
        if (Config::FPS_UNLIMITED) forms.SetTargetFps(UNLIMITED);
    } catch (const library::NotPermitException& error) {
        // Handlers are tried in order, so this one stands before std::exception; behind it, a
        // refusal derived from that class would be reported as a crash.
        ShowRefusal(error.DisplayMessage());
    } catch (const std::exception& error) { Crash(error); }
}

void VfMain::OnDraw() {
    try {
        FormManager::GetInstance().OnDraw();
        // Reached only if drawing succeeded. After a failed one the notes stay and can still
        // appear in a later crash text.
        ClearErrorInfo();
    } catch (const std::exception& error) { Log::Swallowed("OnDraw", error); }
}

// --- What went wrong ----------------------------------------------------------------------------------------

void VfMain::AddErrorInfo(std::string_view text) {
    // No value and an empty text both mean that nothing is noted yet, so no line break is put in
    // front. "a" and then "b" give "a", a line break and "b".
    if (!errorExtention_) {
        errorExtention_ = text;
        return;
    }
    if (!errorExtention_->empty()) *errorExtention_ += '\n';
    *errorExtention_ += text;
}

namespace {

// Called when a dialog has been answered. A form that the answer has opened keeps the program
// running.
void TerminateWithoutForms() {
    if (FormManager::GetInstance().GetFormsNum() == 0) library::IApplication::GetCurrentApp().Terminate();
}

}  // namespace

// The device keeps something from the game that it cannot do without.
void VfMain::ShowRefusal(const std::string& reason) {
    engine::GetHost().has_failed = true;
    FormManager::GetInstance().RemoveAllForms();
    // Off while the dialog is open, as there are no forms by now; the callback turns it on again
    // and makes the check itself.
    TerminateCheckEnable = false;
    Dialog dialog(Dialog::DIALOG_INFO, "確認");
    dialog.SetText(Language::LT("起動できません。") + "<br>" + reason);
    dialog.Show([](int32_t) {
        TerminateCheckEnable = true;
        TerminateWithoutForms();
    });
}

// The forms stay as they are until the player has answered; errors of theirs that follow tell nothing new.
void VfMain::Crash(const std::exception& error) {
    // The flag is set before anything else, so a second error during the report or in a later
    // frame returns here and opens no second dialog.
    if (std::exchange(crash_, true)) return;
    // Made before RemoveNewForms, so that the list of forms still shows those pushed in the
    // failing frame.
    const std::string crash_text = MakeCrashText(error);
    Log::Swallowed(crash_text);
    engine::GetHost().has_failed = true;
    library::PlayerPrefs::SetString(VelmoEngine::PREF_ERROR, crash_text);
    // Written out before the dialog opens, so the text does not depend on the player's answer.
    library::PlayerPrefs::Save();
    RemoveNewForms();

    TerminateCheckEnable = false;
    const bool has_support = VfVelmoService::GetInstance().HasSupport();
    Dialog dialog(has_support ? Dialog::DIALOG_YESNO : Dialog::DIALOG_INFO, Language::LT("ｴﾗｰ"));
    dialog.SetText(has_support
                       ? Language::LT("エラーが発生しました。\n問題解決の為にエラー情報を送信して頂けませんか？\n"
                                      "（※個人情報は送信されません）")
                       : Language::LT("エラーが発生しました。") + "\n" + Language::LT("ゲームを再起動して下さい。"));
    // Crash must be called from within a catch block, or current_exception would be null. The
    // pointer keeps the exception alive until the answer comes, long after the handler has ended.
    dialog.Show([has_support, error = std::current_exception()](int32_t button) {
        TerminateCheckEnable = true;
        // Must come before Show, which would otherwise have its own form removed.
        FormManager::GetInstance().RemoveAllForms();
        if (has_support && button == Dialog::BUTTON_YES) VfSpFormEngine::Show(error);
        TerminateWithoutForms();
    });
}

std::string VfMain::MakeCrashText(const std::exception& error) {
    std::string text;
    // Takes the notes and leaves none, so they go into one report only.
    if (const std::optional<std::string> info = std::exchange(errorExtention_, std::nullopt)) text = *info + "\n";
    text += Log::GetThrowableLog(error.what(), error) + "\nForm Stack Trace:\n";
    const FormManager& forms = FormManager::GetInstance();
    for (int32_t i = 0; i < forms.GetFormsNum(); ++i) text += forms.GetForm(i)->ToString() + "\n";
    return text;
}

// They were pushed in the frame that failed, perhaps with half of what they need.
void VfMain::RemoveNewForms() {
    FormManager& forms = FormManager::GetInstance();
    std::vector<std::shared_ptr<library::FormBase>> fresh;
    for (int32_t i = 0; i < forms.GetFormsNum(); ++i) {
        library::FormBase* const form = forms.GetForm(i);
        // The shared pointer keeps the form alive while it is popped.
        if (form->GetProcessMode() == FormManager::MODE_INIT) fresh.push_back(form->shared_from_this());
    }
    // Popped in a second pass, so that the loop above never walks a stack that is changing.
    for (const auto& form : fresh) form->Pop();
}

}  // namespace framework
