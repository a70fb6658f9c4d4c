/*
 * Decides when saves are made and keeps them apart from form updates by a lock that counts for one
 * thread. Requests go through RunOnUiThread: a plain one saves there and then, a reserved one sets
 * a flag that the next forced unlock carries out. An automatic save waits in the as… fields until
 * a form remembered with it is on top; its data is then gathered on the main thread, and writer_
 * does the writing and reports back. A save of the player first withdraws a waiting automatic one
 * and empties the writer.
 */
#include "library/app/save/save_scheduler.h"

#include <algorithm>
#include <string>
#include <utility>

#include "engine/host.h"
#include "engine/system/log.h"
#include "library/app/application.h"
#include "library/app/forms/form_base.h"
#include "library/app/forms/form_manager_base.h"
#include "library/io/config.h"
#include "library/io/system/jsystem.h"
#include "library/io/system/jthread.h"
#include "library/io/log.h"
#include "library/language/language.h"
#include "library/native/velmo_plugin.h"
#include "library/types/scope_exit.h"

namespace library {

// --- The save lock ------------------------------------------------------------------------------------------

void SaveScheduler::Lock() {
    constexpr int64_t POLL = 10;  // milliseconds
    const std::thread::id self = std::this_thread::get_id();
    std::unique_lock lock(mutex_);
    // The thread that holds the lock passes this test itself, so nested calls only raise the count
    // and do not block.
    const auto is_free = [&] { return lockThreadCount_ == 0 || lockThread_ == self; };
    while (!JThread::WaitFor(unlocked_, lock, POLL, is_free)) {}
    lockThread_ = self;
    ++lockThreadCount_;
}

void SaveScheduler::Unlock(bool forced) {
    {
        const std::lock_guard lock(mutex_);
        // A forced unlock drops the whole count: 3 becomes 0, where a plain one leaves 2. The max
        // keeps a surplus unlock at 0, since a negative count would shut out other threads.
        lockThreadCount_ = forced ? 0 : std::max(lockThreadCount_ - 1, 0);
        if (lockThreadCount_ == 0) unlocked_.notify_all();
    }
    if (!forced) return;
    // Outside the block above, because a save calls Lock, which takes mutex_ again. The reserved
    // saves go first: one of the player cancels a waiting automatic save, so asRequested_ is read
    // only afterwards.
    MakeReservedSaves();
    if (asRequested_) MakeRequestedAutoSave();
}

// --- Requests -----------------------------------------------------------------------------------------------

void SaveScheduler::RequestSave(bool automatic, bool reserve) {
    const auto request = [=, this] {
        if (reserve) {
            // The bool is the index: false is slot 0, true slot 1. Two requests before the next
            // forced unlock make one save.
            saveReserve_[automatic] = true;
        } else {
            SaveNow(automatic);
        }
    };
    IApplication::RunOnUiThread(request, true);
}

void SaveScheduler::SaveNow(bool automatic) {
    {
        Lock();
        // Gives the lock back even if StartSaveGame throws; otherwise other threads would go on
        // waiting.
        const ScopeExit unlock([this] { Unlock(false); });
        if (!automatic) CancelAutoSave();
        StartSaveGame(automatic, Config::DEBUG && !Config::PTW);
    }
    if (IApplication* const application = IApplication::FindCurrentApp()) application->StartAsyncConnectThread();
}

void SaveScheduler::MakeReservedSaves() {
    for (const bool automatic : {false, true}) {
        // The flag is cleared before the save, so one that throws is not tried again at every
        // forced unlock. Its error is caught inside the loop and does not hold back the other
        // kind.
        if (!std::exchange(saveReserve_[automatic], false)) continue;
        try {
            SaveNow(automatic);
        } catch (const std::exception& error) {
            Log::Info("SaveGame", error);
            WarnPlayer(error);
        }
    }
}

// Nothing else shows that the town is no longer kept, on a full disk for example. Once the program ends, only who
// started it from a terminal can read it.
void SaveScheduler::WarnPlayer(const std::exception& error) {
    const std::string warning = Language::Japanese() ? "セーブできませんでした" : "The game could not be saved";
    engine::Host& host = engine::GetHost();
    const IApplication* const application = IApplication::FindCurrentApp();
    const bool is_ending = host.quit_requested || (application && application->IsTermination());
    if (!is_ending) return VelmoPlugin::ShowToast(warning, 0);
    engine::LogLine(warning + ": " + error.what());
    host.has_failed = true;
}

// --- Saves that the game makes by itself --------------------------------------------------------------------

void SaveScheduler::StartAutoSave(bool log) {
    // Forms are remembered weakly, so the list keeps no closed form alive. Those in their first or
    // last stage are left out.
    asForms_.clear();
    const FormManagerBase* const forms = FormManagerBase::FindInstance();
    for (int32_t i = 0; forms && i < forms->GetFormsNum(); ++i) {
        FormBase* const form = forms->GetForm(i);
        const int32_t mode = form->GetProcessMode();
        if (mode != FormManagerBase::MODE_INIT && mode != FormManagerBase::MODE_FINISH) {
            asForms_.push_back(form->weak_from_this());
        }
    }
    asRequested_ = true;
    asLog_ = log;
    asBegin_ = JSystem::CurrentTimeMillis();
    // A count of 1 means that no update holds the lock, and the save is made here. With 2 or more
    // it stays requested until a forced unlock.
    const bool is_updating = lockThreadCount_ > 1;  // the one is that of this request
    if (!is_updating) MakeRequestedAutoSave();
}

void SaveScheduler::MakeRequestedAutoSave() {
    try {
        // With a remembered form on top the save is made. If such a form is only covered, the
        // request stays for the next forced unlock. If none is left in the stack, the request
        // fails.
        if (!CheckSaveForm()) {
            if (IsSaveFormAlive()) return;  // below a dialog: later
            throw StateError("serialize failure (changed form)");
        }
        WriteAutoSave();
    } catch (const std::exception& error) {
        asRequested_ = false;
        TellFailure(error);
    }
}

void SaveScheduler::WriteAutoSave() {
    asRequested_ = false;
    const int64_t begin = JSystem::CurrentTimeMillis();
    BackgroundSave save = MakeAutoSave();
    const AutoSaveLogData log{.Begin = asBegin_, .LockTime = JSystem::CurrentTimeMillis() - begin};
    writer_.Start(std::move(save.write), [=, this, written = std::move(save.written)](const auto& error) {
        try {
            if (error) std::rethrow_exception(error);
            // Runs before asFailed_ is cleared, so an exception from it counts as a failed save
            // too.
            written();
            asFailed_ = false;
            TellSuccess(log);
        } catch (const std::exception& failure) {
            asFailed_ = true;
            TellFailure(failure);
            WarnPlayer(failure);
        }
    });
}

void SaveScheduler::HurryAutoSave() {
    try {
        // Goes past CheckSaveForm, but the writing is still left to the writer.
        if (asRequested_) WriteAutoSave();
    } catch (const std::exception& error) { TellFailure(error); }
}

bool SaveScheduler::HasKeptAutoSave() {
    // Finish runs the callbacks that set asFailed_, so the flag may be read only after it.
    writer_.Finish();
    return !asFailed_;
}

void SaveScheduler::MakeLastSaves() {
    const bool waits = asRequested_;  // a save of the player forgets it
    MakeReservedSaves();
    try {
        // The second test finds a request that a reserved save has raised just now and that still
        // waits below a dialog.
        if (waits || asRequested_) WriteAutoSave();
    } catch (const std::exception& error) {
        TellFailure(error);
        WarnPlayer(error);
    }
    writer_.Finish();  // which also tells of failures
}

bool SaveScheduler::CheckSaveForm() const {
    const FormManagerBase* const forms = FormManagerBase::FindInstance();
    const FormBase* const top = forms ? forms->GetTopForm() : nullptr;
    // A form that is gone locks to null and can't match, since top is known not to be null here.
    return top && std::ranges::any_of(asForms_, [&](const auto& form) { return form.lock().get() == top; });
}

bool SaveScheduler::IsSaveFormAlive() const {
    const FormManagerBase* const forms = FormManagerBase::FindInstance();
    return forms && std::ranges::any_of(asForms_, [&](const auto& form) {
               const auto living = form.lock();
               // Being alive is not enough: a pointer held elsewhere can outlast the form's place
               // in the stack.
               return living && forms->GetFormIndex(living.get()) != -1;
           });
}

bool SaveScheduler::IsAutoSaving() const { return asRequested_ && CheckSaveForm(); }

void SaveScheduler::CancelAutoSave() {
    const auto cancel = [this] {
        asRequested_ = false;
        writer_.Finish();
    };
    IApplication::RunOnUiThread(cancel, true);
}

void SaveScheduler::TellFailure(const std::exception& error) const {
    Log::Info("AutoSave", error);
    if (asLog_) VelmoPlugin::ShowToast(error.what(), 0);
}

void SaveScheduler::TellSuccess(const AutoSaveLogData& log) const {
    if (!asLog_) return;
    const std::string lock_time = std::to_string(log.LockTime);
    std::string text = "try : " + std::to_string(log.TryCount) + "\npack : " + lock_time +
                       " ms\ntotal : " + std::to_string(JSystem::CurrentTimeMillis() - log.Begin) + " ms";
    if (log.LockTime > 0) text += "\nlock : " + lock_time + " / " + lock_time + " ms";
    VelmoPlugin::ShowToast(text, 0);
}

}  // namespace library
