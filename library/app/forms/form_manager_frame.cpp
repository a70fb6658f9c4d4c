// One frame of the stack.
//
// A pass initialises and finishes what is due and updates the top form. Passes follow each other until the top
// form has had its update: so a form that was pushed or uncovered in a frame is updated in the same one.
#include <algorithm>
#include <chrono>
#include <utility>

#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/dialog.h"
#include "library/app/forms/form_base.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/online_services.h"
#include "library/app/save/save_recorder_base.h"
#include "library/app/touch/surface_manager_base.h"
#include "library/io/config.h"
#include "library/io/system/jsystem.h"
#include "library/io/system/profiler.h"
#include "library/media/sound_player.h"
#include "library/native/fep_panel.h"
#include "library/native/velmo_plugin.h"
#include "library/types/numbers.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {

constexpr int32_t SLOW_FRAMES = 20;    // in slow motion one of so many updates
constexpr int64_t CATCH_UP_MAX = 999;  // milliseconds; longer ones were no slow frame
constexpr int64_t HIDDEN_PAUSE = 100;  // milliseconds of a frame without focus
constexpr int64_t SECOND = 1000;
constexpr int32_t VIBRATION = 50;  // milliseconds

}  // namespace

// While a frame is updated, no save sees half of it. After an error what waits to be saved goes on waiting.
class FormManagerBase::FrameGuard {
public:
    ~FrameGuard() {
        if (recorder_) recorder_->Unlock(false);
    }
    void Begin() {
        if (recorder_) return;
        recorder_ = SaveRecorderBase::GetInstance();
        if (recorder_) recorder_->Lock();
    }
    void End() {
        if (SaveRecorderBase* const recorder = std::exchange(recorder_, nullptr)) recorder->Unlock(true);
    }

private:
    SaveRecorderBase* recorder_ = nullptr;
};

bool FormManagerBase::Execute() {
    const ScopeExit end([this] {
        serviceUpdate_ = false;
        EndUpdating();
    });
    {
        FrameGuard guard;
        try {
            while (!ExecutePass(guard)) {}
        } catch (...) {
            OnlineServices::Get().AllowReservedSave();
            throw;
        }
    }
    StandStill();
    EndIfTerminating();

    endUpdateTime_ = JSystem::CurrentTimeMillis();
    const FormBase* const top = GetTopForm();
    const bool is_slowed = Config::DEBUG_SLOW && Canvas::GetInstance().CheckKeyState(Canvas::KEY_ASTERISK);
    if (top && top->IsAlive() && !is_slowed) {
        endUpdateForm_ = formStack_.back();
    } else {
        endUpdateForm_.reset();
    }
    return true;
}

// True when the frame has ended.
bool FormManagerBase::ExecutePass(FrameGuard& guard) {
    const bool is_asking = Config::GUI_DIALOG && Dialog::IsOpen();
    if ((formStack_.empty() && !is_asking) || EndIfTerminating() || !PrepareScreen()) return true;
    OnlineServices::Get().UpdateNotices();
    BeginUpdating();
    guard.Begin();

    ResumeTopForm();
    ExecuteInitAndFinish();
    if (EndIfTerminating()) return true;
    if (showTerminationDialog_ && DoTerminationRequest()) return true;
    ExecuteInitAndFinish();

    if (slow_ && ++slowCount_ % SLOW_FRAMES != 0) {
        Canvas::GetInstance().DecideKeyState();
        DoSurfaceEvents();
    } else if (pause_ || asyncThread_) {
        PreUpdate();
        DoSurfaceEvents();
    } else if (!UpdateForms()) {
        return false;
    }

    if (std::exchange(frameAdvance_, false)) SetPause(true);
    guard.End();
    EndUpdating();
    EndFrame();
    return true;
}

bool FormManagerBase::EndIfTerminating() {
    const IApplication* const application = IApplication::FindCurrentApp();
    if (!application || !application->IsTermination()) return false;
    StopAsyncThread();
    formStack_.clear();
    return true;
}

// False while the player looks elsewhere: nothing moves and nothing is heard.
bool FormManagerBase::PrepareScreen() {
    const IApplication* const application = IApplication::FindCurrentApp();
    if (application && !application->Visibe()) {
        endUpdateForm_.reset();
        SoundPlayer::GetInstance().Suspend();
        IApplication::Sleep(HIDDEN_PAUSE);
        return false;
    }
    SoundPlayer::GetInstance().Resume();
    if (std::exchange(surfaceInitialized_, true)) return true;
    if (SurfaceManagerBase* const manager = Canvas::GetInstance().GetSurfaceManager()) manager->DoAdjustSurfaceLayout();
    return true;
}

void FormManagerBase::ResumeTopForm() {
    if (!resume_ || formStack_.empty()) return;
    const FormPtr top = formStack_.back();
    if (!top->IsAlive()) return;
    resume_ = !CallHook(*top, CallMethodType::Resume);
    if (resume_) WarnOnce(*top, "Resume");
}

void FormManagerBase::Resume() {
    resume_ = true;
    Canvas& canvas = Canvas::GetInstance();
    if (SurfaceManagerBase* const manager = canvas.GetSurfaceManager()) manager->ClearTouchComponent();
    canvas.ClearKeyBuffer();
}

void FormManagerBase::PreUpdate() { Canvas::GetInstance().DecideKeyState(); }

void FormManagerBase::DoTouchEvents() {
    if (!formStack_.empty() && GetTopForm()->formProcMode_ != MODE_PREUPDATE) return;
    DoSurfaceEvents();
}

void FormManagerBase::DoSurfaceEvents() {
    if (SurfaceManagerBase* const manager = Canvas::GetInstance().GetSurfaceManager()) manager->DoEvents();
    ExecuteInitAndFinish();
}

// --- Updates ------------------------------------------------------------------------------------------------

// True when the forms have had what this frame brings; false: another pass must follow.
bool FormManagerBase::UpdateForms() {
    if (!std::exchange(serviceUpdate_, true)) {
        const FormBase* const top = GetTopForm();
        OnlineServices::Get().Update();
        if (GetTopForm() != top) return false;
    }
    for (std::size_t i = 0; i + 1 < formStack_.size(); ++i) formStack_[i]->continuousUpdate_ = 0;
    if (UpdatePanel()) return true;
    if (!formStack_.empty()) ProcWait();
    if (wait_ > 0) return true;

    while (!formStack_.empty()) {
        const FormPtr form = formStack_.back();
        if (form->formProcMode_ == MODE_PREUPDATE) {
            DoSurfaceEvents();
            if (GetTopForm() != form.get()) continue;
            PreUpdate();
            if (form->formProcMode_ == MODE_PREUPDATE) form->formProcMode_ = MODE_UPDATE;  // else the back key ended it
        }
        if (form->formProcMode_ != MODE_UPDATE) return true;
        if (!UpdateForm(form)) return false;
        ExecuteInitAndFinish();
    }
    return true;
}

// The device's text entry. True when it holds the forms up.
bool FormManagerBase::UpdatePanel() {
    if (!FepPanel::Current()) return false;
    if (FepPanel::Update()) ExecuteInitAndFinish();
    if (!Config::GUI_INPUTPANEL) return false;
    PreUpdate();
    return true;
}

// True when the form has ended; else the next pass goes on.
bool FormManagerBase::UpdateForm(const FormPtr& form) {
    const ScopeExit clear([this] { frameSkipped_ = false; });
    const int32_t updates = CountUpdates(*form);
    for (int32_t i = 0; i < updates; ++i) {
        if (form->formProcMode_ == MODE_DRAW) form->formProcMode_ = MODE_UPDATE;
        frameSkipped_ = i > 0;
        const bool done = FepPanel::Current() || CallHook(*form, CallMethodType::Update);
        if (done && form->formProcMode_ == MODE_UPDATE) form->formProcMode_ = MODE_DRAW;
        if (form->formProcMode_ == MODE_FINISH) return true;
        if (GetTopForm() != form.get() || !form->IsAlive()) break;
    }
    ++form->continuousUpdate_;
    return false;
}

// As many as bring it to its own rate. What is left over counts in the next frame.
int32_t FormManagerBase::CountUpdates(const FormBase& form) {
    const bool goes_on = endUpdateForm_.lock().get() == &form;
    if (!goes_on) frameRateBuf_ = 0;
    int32_t updates = 1;
    const int32_t rate = form.updateFrameRate_, frame_rate = GetTargetFps();
    const int32_t frame_time = Div(1000, frame_rate);
    if (rate > 0 && frame_time > 0) {  // else no pass would ever bring the next update
        const int32_t period = Div(1000, rate);
        const int32_t time = frame_time - period + frameRateBuf_;
        updates = std::max(Div(rate, frame_rate), 1) + Div(time, period);
        frameRateBuf_ = Mod(time, period);
    }
    return goes_on && form.frameSkip_ ? std::max(updates, CountMissedUpdates(form)) : updates;
}

int32_t FormManagerBase::CountMissedUpdates(const FormBase& form) const {
    const int64_t elapsed = JSystem::CurrentTimeMillis() - endUpdateTime_;
    if (elapsed > CATCH_UP_MAX) return 0;
    const int32_t frame_rate = GetTargetFps();
    const int32_t rate = form.updateFrameRate_ == -1 ? frame_rate : form.updateFrameRate_;
    const auto time = static_cast<double>(std::min<int64_t>(elapsed, Div(2000, frame_rate)));
    return rate > 0 ? ToInt(time * rate / 1000 + 0.1) : 0;
}

int32_t FormManagerBase::GetTargetFps() const {
    constexpr int32_t CHANGING = 120;
    if (IsFormChanging()) return CHANGING;
    const FormBase* const top = GetTopForm();
    return top && top->frameRate_ != -1 ? top->frameRate_ : tagFps_;
}

// --- The end of a frame -------------------------------------------------------------------------------------

void FormManagerBase::EndFrame() {
    Canvas& canvas = Canvas::GetInstance();
    if (std::exchange(softlabel_, true)) canvas.UpdateSoftLabel();
    canvas.BackLight(true);
    const int64_t now = JSystem::CurrentTimeMillis();
    if (now - profilerTime_ >= SECOND) {
        Profiler::SecondUpdate();
        profilerTime_ = now;
    }
    if (manualFpsControl_) PaceFrame();
    CountFrame();
    if (std::exchange(vibrates_, false)) Canvas::Vibrator(int64_t{VIBRATION});
    Updated();
}

// The host paces the frames as well. This is for devices on which that is not enough.
void FormManagerBase::PaceFrame() {
    using std::chrono::steady_clock;
    if (tagFps_ <= 0) return;
    while (steady_clock::now() < nextFrame_) JThread::Yield();
    nextFrame_ = steady_clock::now() + std::chrono::milliseconds(1000 / tagFps_);
}

void FormManagerBase::CountFrame() {
    const int64_t now = JSystem::CurrentTimeMillis();
    if (now - fpsTime_ < SECOND) {
        ++frameCount_;
        return;
    }
    fps_ = std::max(frameCount_, 1);
    frameCount_ = 0;
    fpsTime_ = now;
}

// --- Waits --------------------------------------------------------------------------------------------------

void FormManagerBase::SetWait(int32_t frame) {
    wait_ = frame;
    FormBase* const form = GetCurrentForm();
    waitForm_ = form ? form->weak_from_this() : std::weak_ptr<FormBase>();
}

FormBase* FormManagerBase::GetWaitForm() const { return IsWait() ? waitForm_.lock().get() : nullptr; }

void FormManagerBase::ProcWait() {
    if (wait_ < 1 || --wait_ > 0) return;
    OnWaitFinished();
    ExecuteInitAndFinish();
}

// --- Developer's controls -----------------------------------------------------------------------------------

void FormManagerBase::SetPause(bool pause) {
    pause_ = pause;
    if (pause) Deactivate();
}

void FormManagerBase::FrameAdvance() {
    if (std::exchange(pause_, false)) frameAdvance_ = true;
}

void FormManagerBase::SetSlow(bool slow) {
    if (slow && !Config::DEBUG) return;
    slow_ = slow;
    slowCount_ = 0;
}

void FormManagerBase::Deactivate() { endUpdateForm_.reset(); }

}  // namespace library
