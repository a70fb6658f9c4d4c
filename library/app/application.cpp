// The life of the application: how it starts, what interrupts it and how it ends.
#include "library/app/application.h"

#include <utility>

#include "engine/host.h"
#include "library/app/application_manager.h"
#include "library/app/input/action_replay.h"
#include "library/app/canvas.h"
#include "library/app/dialog.h"
#include "library/app/forms/form_base.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/screens/gameover_form.h"
#include "library/app/online_services.h"
#include "library/app/screens/splash_screen.h"
#include "library/graphics/image.h"
#include "library/io/system/clock_time.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/storage/storage.h"
#include "library/language/language.h"
#include "library/media/dedazive.h"
#include "library/media/sound_player.h"
#include "library/native/velmo_plugin.h"

namespace library {

namespace {

constexpr int32_t LIBRARY_IMAGE_FRAMES = 40;  // unused for so long, a picture of the library gives up its texture
constexpr int32_t FRAMES_TO_OPEN_PAGE = 3;

// An exception_ptr can only be read by throwing it again, so it must not be null. What does not
// derive from std::exception passes through to the caller.
std::string Describe(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& exception) { return Log::GetThrowableText(exception); }
}

// Errors of one form do not keep the others from hearing of it.
void TellForms(FormManagerBase* manager, FormManagerBase::CallMethodType method) {
    if (!manager) return;
    // The called methods may close forms, so the count is read anew at each step. If the top one
    // of five, index 4, closes itself and two more, two are left: 3 and 2 are skipped and the walk
    // goes on at 1.
    for (int32_t i = manager->GetFormsNum() - 1; i >= 0; --i) {
        if (i >= manager->GetFormsNum()) continue;
        // Keeps the form alive until its method returns, even if that takes it off the stack.
        const std::shared_ptr<FormBase> form = manager->GetForm(i)->shared_from_this();
        try {
            manager->DoMethod(*form, method);
        } catch (const std::exception& error) { Log::Swallowed("Interrupting a form", error); }
    }
}

}  // namespace

IApplication::IApplication() { instance_ = this; }

IApplication::~IApplication() {
    // A newer application may have taken the place already, and its entry must survive the end of
    // this one.
    if (instance_ == this) instance_ = nullptr;
}

IApplication& IApplication::GetCurrentApp() {
    if (!instance_) throw StateError("no application runs");
    return *instance_;
}

FormManagerBase* IApplication::GetFormManager() const { return FormManagerBase::FindInstance(); }

std::string IApplication::GetSourceURL() { return Config::URL_PACKAGE; }

std::string IApplication::GetEntryAssembly() { return ApplicationManager::CurrentAssemblyName(); }

// --- Start --------------------------------------------------------------------------------------------------

void IApplication::Create() {
    // A step that throws leaves out those after it. BootError then sets `bootError_` or, by way of
    // Terminate, `termination_`, and either one keeps Start from running.
    try {
        SetUp();
        OnCreate();
        LoadPackages();
        Language::SetTranslateEnable(Config::TRANSLATE && Config::LANG_EN_ENABLE);
        if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM) splash_ = std::make_unique<SplashScreen>();
    } catch (const std::exception&) { BootError(std::current_exception()); }
}

void IApplication::SetUp() {
    const ApplicationModule* const module = ApplicationManager::FindModule(GetEntryAssembly());
    // Comes before everything below that reads Config, such as the start of the plugin and the
    // test for several packages.
    if (module) Config::Create(module->config, ApplicationManager::IsRootApplication());
    dataPath_ = engine::GetHost().files->Folder();
    created_ = true;
    ActionReplay::Create();
    OnAwake();
    if (module) {
        for (const auto& configure : module->configurations) configure();
    }
    VelmoPlugin::Init(this, Language::Get(), Config::PRINT);
    VelmoPlugin::CancelNotifications(true, false);
    VelmoPlugin::SetNotificationBackground(false);
    if (!Config::FULLSCREEN) VelmoPlugin::Fullscreen(false);
    ActionReplay::Init();
    Canvas::GetInstance();
    defaultOrientation_ = engine::GetHost().screen->GetOrientation();
    if (module && Config::MULTIPLE_PACKAGE) {
        // The first start of a module stores its static fields as they are at this point. A later
        // start puts them back, so that it does not begin with values that the run before left
        // behind.
        if (ApplicationManager::CheckBackupedStaticFields(module->name)) {
            ApplicationManager::RestoreStaticFields(module->name);
        } else {
            ApplicationManager::BackupStaticFields(module->name);
        }
    }
}

void IApplication::LoadPackages() {
    if (const ApplicationModule* const module = ApplicationManager::FindModule(GetEntryAssembly())) {
        for (const ApplicationModule::Package& package : module->packages) {
            *package.resource = ResourceManager::Create();
            (*package.resource)->LoadEmbedded(package.name);
        }
    }
    if (!Storage::Exists(Storage::MEDIA_RESOURCE, "dedazive.dat")) return;  // screens work without its art
    // A failure in the packages above reaches Create and becomes a boot error, but one here is
    // only logged. `Dedazive::resource` is set last, so a package that failed to load is not put
    // there.
    try {
        const std::shared_ptr<ResourceManager> resource = ResourceManager::Create();
        resource->LoadEmbedded("dedazive");
        for (const auto& image : resource->img) {
            if (image) image->SetExpiration(true, LIBRARY_IMAGE_FRAMES);
        }
        Dedazive::resource = resource;
    } catch (const std::exception& error) { Log::Info("dedazive", error); }
}

void IApplication::Start() {
    if (bootError_ || termination_) return;
    try {
        Language::Init();
        OnStart();
        // The start counts as gaining the focus, so OnRestart runs here too, after OnStart.
        ChangeFocus(true);
        if (Config::USE_ADVERTISING_ID) {
            updateAdvertisingId_ = true;
            VelmoPlugin::StartAdvertisingId();
        }
    } catch (const std::exception&) { BootError(std::current_exception()); }
}

// --- Interruptions ------------------------------------------------------------------------------------------

void IApplication::ChangeFocus(bool focused) {
    if (bootError_) return;
    isFocus_ = focused;
    if (focused) {
        OnlineServices::Get().OnFocus();
        OnRestart();
        // Set only after the hook, so OnRestart still sees the former value. When the focus is
        // lost the order is reversed, and OnStop already finds it false.
        visible_ = true;
        return;
    }
    visible_ = false;
    Deactivate();
    OnStop();
    SoundPlayer::GetInstance().Suspend();
}

void IApplication::ChangePause(bool paused) {
    if (bootError_) return;
    if (paused) {
        OnlineServices::Get().OnSuspend();
        VelmoPlugin::SetNotificationBackground(true);
        FormManagerBase::ProcessEvent(AppEventType::Hidden);
        // The event above ends at the form that takes it, while this goes on down the stack, so
        // that the forms beneath hear of the pause as well.
        TellForms(GetFormManager(), FormManagerBase::CallMethodType::Suspend);
        Deactivate();
        OnSuspend();
    } else {
        OnlineServices::Get().OnResume();
        VelmoPlugin::SetNotificationBackground(false);
        FormManagerBase::ProcessEvent(AppEventType::Resume);
        TellForms(GetFormManager(), FormManagerBase::CallMethodType::Resume);
        OnResume();
        StartAsyncConnectThread();
        ClockTime::UpdateServerTime();
    }
}

void IApplication::Deactivate() {
    if (FormManagerBase* const manager = GetFormManager()) manager->Deactivate();
}

bool IApplication::IsCapturing() const {
    const FormManagerBase* const manager = GetFormManager();
    return manager && manager->IsCapturing();
}

void IApplication::StartAsyncConnectThread() {
    if (asyncConnectThread_.IsAlive() || !OnlineServices::Get().HasAsyncConnects()) return;
    asyncConnectThread_ = JThread([] {
        try {
            OnlineServices::Get().ExecuteAsyncConnects();
        } catch (const std::exception& error) { Log::Info(error); }  // they stay queued
        // This runs after a failure too. The worker waits for the save on the main thread and so
        // counts as alive until it is done, which holds back the start of the next one.
        RunOnUiThread([] { OnlineServices::Get().Save(); }, true);
    });
    asyncConnectThread_.Start();
}

// --- The end ------------------------------------------------------------------------------------------------

void IApplication::Quit() {
    OnlineServices::Get().OnQuit();
    VelmoPlugin::SetNotificationBackground(true);
    FormManagerBase::ProcessEvent(AppEventType::Exit);
    OnDestroy();
    VelmoPlugin::Finish();
    ActionReplay::Finish();
}

void IApplication::Terminate() {
    // The exchange lets exactly one caller through, even when several threads ask at once. The
    // others return without waiting for the end.
    if (termination_.exchange(true)) return;
    JThread::Abort();
    const auto end = [this] {
        FormManagerBase::ProcessEvent(AppEventType::Exit);  // while the forms still say what can be saved
        if (FormManagerBase* const manager = GetFormManager()) manager->RemoveAllForms();
        OnlineServices::Get().OnTerminate();
        ClockTime::Destroy();
    };
    // `end` works on the forms, which belong to the main thread. From a worker it is only queued,
    // so Terminate may return before it has run, and this object has to outlive the task.
    if (CheckUiThread()) {
        end();
    } else {
        engine::MainThread::Post(end);
    }
}

bool IApplication::TerminateCheck(bool force) {
    const FormManagerBase* const manager = GetFormManager();
    const bool is_over = force || !manager || manager->GetFormsNum() == 0;
    // `force` replaces only the test for an empty stack. `TerminateCheckEnable` and a countdown
    // that is already running still prevent the end.
    if (!TerminateCheckEnable || !is_over || delayQuitFrames_ > 0) return false;
    Terminate();
    // A page asked for in this very frame needs time to open. If it was asked for in frame 500 and
    // the check comes in 500 too, the countdown starts at 3; if the check comes in 501, the quit
    // is requested at once.
    if (Canvas::LastOpenBrowserFrame() == totalFrames_) {
        delayQuitFrames_ = FRAMES_TO_OPEN_PAGE;
    } else {
        engine::GetHost().quit_requested = true;
    }
    return true;
}

// A console's programs do not end by themselves.
void IApplication::Gameover() {
    if (!MayEnd()) return;
    const bool is_console =
        Config::Platform() == Config::Platforms::NSwitch || Config::IsPS4() || Config::IsXboxConsole();
    FormManagerBase* const manager = GetFormManager();
    // Without a form manager there is no stack to show the form on, so a console's program ends
    // like the others.
    if (is_console && manager) {
        manager->Push(std::make_shared<GameoverForm>());
    } else {
        Terminate();
    }
}

void IApplication::Error(const std::exception_ptr& error) {
    const std::string text = Describe(error);
    Log::Swallowed(text);
    engine::GetHost().has_failed = true;
    Dialog dialog(Dialog::DIALOG_ERROR, "ｴﾗｰ");
    dialog.SetText(text);
    if (Config::GUI_DIALOG) {
        // The answer comes later, perhaps when the application object is gone, so the callback
        // goes through `instance_` instead of capturing `this`.
        dialog.Show([](int32_t) {
            if (instance_) instance_->Terminate();
        });
    } else {
        dialog.ShowSelection();
        Terminate();
    }
}

// With dialogs of its own the application cannot ask yet: it shows the error itself and ends after a while.
void IApplication::BootError(const std::exception_ptr& error) {
    if (!Config::GUI_DIALOG) {
        Error(error);
        return;
    }
    Log::Swallowed(Describe(error));
    engine::GetHost().has_failed = true;
    // From here on Start, ChangeFocus and ChangePause return at once, so their hooks are not
    // called on a half-built application.
    bootError_ = error;
}

}  // namespace library
