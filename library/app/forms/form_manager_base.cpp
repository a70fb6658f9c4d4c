// The stack: what lies on it and how it changes.
#include "library/app/forms/form_manager_base.h"

#include <algorithm>
#include <utility>

#include "engine/system/main_thread.h"
#include "library/app/input/action_replay.h"
#include "library/app/canvas.h"
#include "library/app/forms/form_base.h"
#include "library/app/online_services.h"
#include "library/app/touch/surface_manager_base.h"
#include "library/graphics/offscreen.h"
#include "library/io/system/profiler.h"
#include "library/native/velmo_plugin.h"
#include "library/types/errors.h"
#include "library/types/scope_exit.h"

namespace library {

using engine::MainThread;

// One for each thread: while a worker runs Init of one form, the main thread can run hooks of
// another, and each finds its own.
thread_local FormBase* FormManagerBase::currentForm_ = nullptr;

FormManagerBase::FormManagerBase() { instance_ = this; }

FormManagerBase::~FormManagerBase() {
    // A copy of the handle, because StopAsyncThread empties asyncThread_ and the loop still has to
    // ask whether the worker runs.
    const JThread worker = asyncThread_;
    StopAsyncThread();
    // The worker uses this object, so it must have ended before the members go. Waiting without
    // running pending tasks could block both sides, as the worker waits in MainThread::Call.
    while (worker.IsAlive()) {  // it may need the main thread once more
        MainThread::RunPending();
        MainThread::WaitForTask(1);
    }
    // Forms that somebody else holds live on; without a manager their Push and Pop do nothing.
    for (const FormPtr& form : formStack_) form->formManager_ = nullptr;
    // A manager made later has replaced the instance already and stays.
    if (instance_ == this) instance_ = nullptr;
}

FormManagerBase& FormManagerBase::GetInstance() {
    if (!instance_) throw StateError("there is no form manager yet");
    return *instance_;
}

FormBase* FormManagerBase::GetForm(int32_t index) const { return At(formStack_, index).get(); }

int32_t FormManagerBase::GetFormIndex(const FormBase* form) const {
    const auto found = std::ranges::find(formStack_, form, &FormPtr::get);
    return found == formStack_.end() ? -1 : static_cast<int32_t>(found - formStack_.begin());
}

FormBase* FormManagerBase::GetTopForm() const { return formStack_.empty() ? nullptr : formStack_.back().get(); }

FormBase* FormManagerBase::GetDownForm() const { return formStack_.empty() ? nullptr : formStack_.front().get(); }

FormBase* FormManagerBase::FindTopForm() {
    const FormManagerBase* const forms = FindInstance();
    return forms ? forms->GetTopForm() : nullptr;
}

FormBase* FormManagerBase::GetCurrentForm() const { return currentForm_ ? currentForm_ : GetTopForm(); }

bool FormManagerBase::CheckUsable(const FormBase& form) { return form.formProcMode_ != MODE_FINISH; }

// Gives the caller a share in the form, so it survives the erase. Null means that it was not on
// the stack, which callers use as a test. Mode and formManager_ stay as they are.
FormManagerBase::FormPtr FormManagerBase::TakeOut(const FormBase& form) {
    const int32_t index = GetFormIndex(&form);
    if (index < 0) return nullptr;
    FormPtr taken = formStack_[static_cast<std::size_t>(index)];
    formStack_.erase(formStack_.begin() + index);
    return taken;
}

void FormManagerBase::ShowSoftLabels(const FormBase* form) {
    if (form) Canvas::GetInstance().SetSoftLabels(form->softLabels_);
}

bool FormManagerBase::Push(FormBase* position, FormPtr form, bool before) {
    Deref(form);
    // Once the player has confirmed the end, the push is dropped, though the answer is still true.
    // The lambda may refer to the parameters because Call waits until it has run.
    if (!termination_) MainThread::Call([&] { DoPush(position, form, before); });
    return true;
}

// A form that lies on the stack only moves, unless it was about to leave: then it stays and is initialised again.
void FormManagerBase::DoPush(FormBase* position, const FormPtr& form, bool before) {
    // The form is taken out before the anchor is looked up, since this shifts the indexes. Pushing
    // A above C in A, B, C leaves B, C; C is then at 1 and A goes to 2.
    if (!TakeOut(*form) || !CheckUsable(*form)) form->formProcMode_ = MODE_INIT;
    // A position that is not initialised yet or is leaving does not count as an anchor.
    const bool is_anchor = position && position->formProcMode_ != MODE_INIT && position->formProcMode_ != MODE_FINISH;
    const int32_t anchor = is_anchor ? GetFormIndex(position) : -1;
    // With three forms and the anchor at 1 the place is 2, or 1 with `before`. Without an anchor
    // it is 3, the top, or 0, the bottom.
    const int32_t place = before ? std::max(anchor, 0) : anchor < 0 ? GetFormsNum() : anchor + 1;
    formStack_.insert(formStack_.begin() + place, form);
    form->formManager_ = this;
    drawall_ = true;
    ShowSoftLabels(GetTopForm());
}

bool FormManagerBase::Pop(FormBase* form) {
    MainThread::Call([&] { DoPop(form); });
    return true;
}

// The form leaves the stack when it has been finished.
void FormManagerBase::DoPop(FormBase* form) {
    // Only marks the form, so indexes stay valid; RunInitAndFinish takes it out after Finish.
    if (formStack_.empty()) return;
    (form ? form : GetTopForm())->formProcMode_ = MODE_FINISH;
    drawall_ = true;
    if (formStack_.size() < 2) return;
    // The topmost form that is not leaving gets the soft keys. When a lower form was popped, that
    // is still the top one.
    const auto uncovered = std::find_if(formStack_.rbegin(), formStack_.rend(),
                                        [](const FormPtr& other) { return other->formProcMode_ != MODE_FINISH; });
    if (uncovered == formStack_.rend()) return;
    ShowSoftLabels(uncovered->get());
    if ((*uncovered)->formProcMode_ == MODE_DRAW) (*uncovered)->formProcMode_ = MODE_PREUPDATE;  // still in this frame
}

bool FormManagerBase::ChangeCurrentForm(FormPtr form, bool async) {
    Deref(form);
    if (!termination_) MainThread::Call([&] { DoChangeCurrentForm(form, async); });
    return true;
}

void FormManagerBase::DoChangeCurrentForm(const FormPtr& form, bool async) {
    if (std::string_view(form->ClassName()).find("Boot") == std::string_view::npos) ActionReplay::Start(*form);
    asyncChange_ = async;
    UpdateFormChanging();
    // Asked before TakeOut, because outside a hook the current form is the top of the stack, which
    // TakeOut may change.
    const bool was_current = GetCurrentForm() == form.get();
    const bool was_stacked = TakeOut(*form) != nullptr;
    // The new form is off the stack at this point and so is not marked with the others.
    for (const FormPtr& other : formStack_) other->formProcMode_ = MODE_FINISH;
    // DoPush no longer finds the form on the stack and therefore sets it to MODE_INIT. That is how
    // the current form comes to be initialised again.
    if (!was_stacked || was_current || !CheckUsable(*form)) {
        DoPush(nullptr, form, false);
    } else {
        // A form that lay further down keeps its mode and gets RefreshSoftLabel instead of Init.
        formStack_.push_back(form);
        form->RefreshSoftLabel();
        ShowSoftLabels(form.get());
    }
    RestoreGameState(form);
}

// Whether the player counts as playing goes with the form.
void FormManagerBase::RestoreGameState(const FormPtr& form) {
    // Entries hold forms weakly, so those of destroyed forms are cleared away here.
    std::erase_if(formIsGame_, [](const GameState& state) { return state.form.expired(); });
    const auto known = std::ranges::find(formIsGame_, form, [](const GameState& state) { return state.form.lock(); });
    if (known != formIsGame_.end()) {
        OnlineServices::Get().SetGameState(known->playing);
    } else {
        // A form without an entry records the present state, which is set again when it next
        // becomes current.
        formIsGame_.push_back({form, OnlineServices::Get().IsPlaying()});
    }
}

// Changes the stack directly, not through MainThread::Call, so it belongs on the main thread. The
// mode stays, and no hook runs.
bool FormManagerBase::MoveToTop(FormBase& form) {
    if (FormPtr moved = TakeOut(form)) formStack_.push_back(std::move(moved));
    ShowSoftLabels(&form);
    drawall_ = true;
    softlabel_ = false;
    return true;
}

bool FormManagerBase::MoveToDown(FormBase& form) {
    if (FormPtr moved = TakeOut(form)) formStack_.insert(formStack_.begin(), std::move(moved));
    ShowSoftLabels(GetTopForm());
    drawall_ = true;
    softlabel_ = false;
    return true;
}

bool FormManagerBase::RemoveAllForms() {
    for (const FormPtr& form : formStack_) {
        if (!form->IsMessageDialog()) form->formProcMode_ = MODE_FINISH;
    }
    return true;
}

bool FormManagerBase::RemoveAllDialogs() {
    // Stops above index 0, so the bottom form stays even if it is a pop-up.
    for (int32_t i = GetFormsNum() - 1; i > 0; --i) {
        FormBase* const form = GetForm(i);
        if (form->CheckMainWindow()) break;
        Pop(form);
    }
    return true;
}

// --- Forms that come and go ---------------------------------------------------------------------------------

bool FormManagerBase::CheckInitOrFinish() const {
    return std::ranges::any_of(formStack_, [](const FormPtr& form) {
        return form->formProcMode_ == MODE_INIT || form->formProcMode_ == MODE_FINISH;
    });
}

void FormManagerBase::ExecuteInitAndFinish() {
    // While a worker runs, Init and Finish are left to it.
    if (asyncThread_) return;
    // An error of the worker surfaces here, on the main thread; the exchange clears it, so it is
    // thrown once.
    if (asyncException_) std::rethrow_exception(std::exchange(asyncException_, nullptr));
    if (std::exchange(asyncChange_, false)) {
        StartAsyncThread();
    } else if (CheckInitOrFinish()) {
        // A hook may lead back here while an outer run still holds its form. Only what this run
        // added is dropped.
        const std::size_t held = dueForms_.size();
        const ScopeExit let_go([&] { dueForms_.resize(held); });  // after an error
        RunInitAndFinish();
    }
}

// On the main thread, or on the worker of an asynchronous change: then only the hooks run there, while the
// stack is read and changed on the main thread.
void FormManagerBase::RunInitAndFinish() {
    const auto count = [this] {
        int32_t forms = 0;
        MainThread::Call([&] { forms = GetFormsNum(); });
        return forms;
    };
    // From the top down, so that taking a form out shifts only those already visited.
    for (int32_t i = count() - 1; i >= 0; --i) {
        FormBase* const form = FindDue(i, MODE_FINISH);
        if (!form) continue;
        const bool done = RunHook(*form, CallMethodType::Finish);
        MainThread::Call([&] {
            // A form whose Finish answers false keeps its mode and is asked again in the next run.
            // If it was pushed again meanwhile, it is in MODE_INIT and stays.
            if (!done) {
                WarnOnce(*form, "Finish");
            } else if (form->formProcMode_ == MODE_FINISH) {
                TakeOut(*form);
            }
            // This may be the last share in the form, so its destructor runs on the main thread.
            dueForms_.pop_back();
        });
    }
    // Init follows after the finishing loop. The count is taken anew each time, so a form that an
    // Init pushes on top is initialised in the same run.
    for (int32_t i = 0; i < count(); ++i) {
        FormBase* const form = FindDue(i, MODE_INIT);
        if (!form) continue;
        const bool done = RunHook(*form, CallMethodType::Init);
        MainThread::Call([&] {
            if (!done) {
                WarnOnce(*form, "Init");
            } else if (form->formProcMode_ == MODE_INIT) {
                // Reached only if the mode is still MODE_INIT: a form that popped itself in Init
                // stays in MODE_FINISH.
                form->formProcMode_ = MODE_PREUPDATE;
            }
            dueForms_.pop_back();
        });
    }
}

FormBase* FormManagerBase::FindDue(int32_t index, int32_t mode) {
    FormBase* due = nullptr;
    MainThread::Call([&] {
        if (index >= GetFormsNum() || GetForm(index)->formProcMode_ != mode) return;
        // Holds the form while its hook runs, even if the stack lets go of it.
        dueForms_.push_back(formStack_[static_cast<std::size_t>(index)]);
        due = dueForms_.back().get();
    });
    return due;
}

// What the player did before belongs to another screen.
bool FormManagerBase::RunHook(FormBase& form, CallMethodType method) {
    const auto forget_input = [] {
        MainThread::Call([] {
            Canvas& canvas = Canvas::GetInstance();
            if (SurfaceManagerBase* const manager = canvas.GetSurfaceManager()) manager->ClearTouchComponent();
            canvas.ClearKeyBuffer();
        });
    };
    bool done = false;
    // Input is forgotten after an error too, before the exception goes on to the caller.
    try {
        done = CallHook(form, method);
    } catch (...) {
        forget_input();
        throw;
    }
    forget_input();
    return done;
}

void FormManagerBase::WarnOnce(const FormBase& form, std::string_view hook) {
    // The flag is shared by all forms and both hooks, so a hook that answers false frame after
    // frame does not raise a toast each time.
    if (std::exchange(warning_, true)) return;
    VelmoPlugin::ShowToast(form.ToString().append(" の ").append(hook).append("() で false が返されました。"), 0);
}

bool FormManagerBase::CallHook(FormBase& form, CallMethodType method, Graphics* g) {
    // Hooks can nest: the outer form becomes the current one again afterwards, also when the inner
    // hook throws.
    const ScopeExit restore([before = std::exchange(currentForm_, &form)] { currentForm_ = before; });
    return DoMethod(form, method, g);
}

// Hooks without a result count as done. Only Draw needs `g`.
bool FormManagerBase::DoMethod(FormBase& form, CallMethodType method, Graphics* g) {
    const auto sample = [&](const char* hook) {
        // The name, such as "MenuForm.Update", is put together only while the profiler is on.
        return Profiler::Enabled() ? form.ClassName() + std::string(hook) : "";
    };
    switch (method) {
    case CallMethodType::Init: return form.Init();
    case CallMethodType::Resume: return form.Resume();
    case CallMethodType::Finish: return form.Finish();
    case CallMethodType::Suspend: form.Suspend(); return true;
    case CallMethodType::Update: {
        const SampleScope scope(sample(".Update"));
        // Set before the call, so IsUpdated is already true within the first Update.
        form.updated_ = true;
        return form.Update();
    }
    case CallMethodType::Draw: {
        const SampleScope scope(sample(".Draw"));
        form.Draw(Deref(g));
        return true;
    }
    }
    return true;
}

// --- Asynchronous changes -----------------------------------------------------------------------------------

void FormManagerBase::StartAsyncThread() {
    asyncBeginTime_ = 0;
    asyncThread_ = JThread([this] {
        std::exception_ptr error;
        try {
            RunInitAndFinish();
        } catch (const std::exception&) { error = std::current_exception(); }
        // The fields belong to the main thread, so the worker hands its end over. The form whose
        // hook threw is still in dueForms_ and is released here, and the error waits for the next
        // ExecuteInitAndFinish.
        MainThread::Call([&] {
            dueForms_.clear();
            asyncThread_ = {};
            asyncException_ = std::move(error);
            UpdateFormChanging();
        });
    });
    asyncThread_.Start();
    UpdateFormChanging();
}

// Asks the worker to end but does not wait for it, which is why the destructor waits by itself.
void FormManagerBase::StopAsyncThread() {
    asyncThread_.Interrupt();
    asyncThread_ = {};
    UpdateFormChanging();
}

// True from the request on, before the worker has started, until it has ended or was stopped.
bool FormManagerBase::IsFormChanging() const { return asyncThread_ || asyncChange_; }

// Offscreen reads a copy, so this has to follow changes of asyncThread_ and asyncChange_.
void FormManagerBase::UpdateFormChanging() { Offscreen::IsFormChanging = IsFormChanging(); }

}  // namespace library
