// How other threads hold the frame drive.
#include <algorithm>
#include <utility>

#include "engine/system/main_thread.h"
#include "library/app/application.h"
#include "library/app/forms/form_manager_base.h"
#include "library/io/system/jsystem.h"

namespace library {

using engine::MainThread;

namespace {
// Waits on changed_ are retried in slices this long, and WaitLateUpdate looks at the application
// between two of them.
constexpr int64_t POLL = 10;     // milliseconds
// Only the first lock and the last unlock of a thread switch AllowCalls, while lockUpdateCount_
// adds up all threads.
thread_local int32_t locks = 0;  // held by this thread
}  // namespace

// Returns once StandStill has halted. The first wait also needs synchronizing_ to be false, else a
// new holder would take the halt of the previous one, not yet left, for its own. Calls do not
// nest: a second one would wait for its own request to end.
void FormManagerBase::BeginSynchronize() {
    std::unique_lock lock(mutex_);
    while (!JThread::WaitFor(changed_, lock, POLL, [this] { return !requestSynchronize_ && !synchronizing_; })) {}
    requestSynchronize_ = true;
    while (!JThread::WaitFor(changed_, lock, POLL, [this] { return synchronizing_; })) {}
}

void FormManagerBase::EndSynchronize() {
    const std::lock_guard lock(mutex_);
    requestSynchronize_ = false;
    changed_.notify_all();
}

// The thread that holds the drive may need the main thread: its tasks go on.
void FormManagerBase::StandStill() {
    std::unique_lock lock(mutex_);
    while (requestSynchronize_) {
        synchronizing_ = true;
        changed_.notify_all();
        // EndSynchronize needs this mutex, so it must be free while tasks run.
        lock.unlock();
        MainThread::WaitForTask(1);
        MainThread::RunPending();
        lock.lock();
    }
    if (std::exchange(synchronizing_, false)) changed_.notify_all();
}

void FormManagerBase::LockUpdate() {
    if (locks++ == 0) MainThread::AllowCalls(false);
    const std::lock_guard lock(mutex_);
    if (lockUpdateCount_++ == 0) lockUpdateTime_ = 0;
}

int64_t FormManagerBase::UnlockUpdate() {
    if (locks > 0 && --locks == 0) MainThread::AllowCalls(true);
    const std::lock_guard lock(mutex_);
    if (--lockUpdateCount_ > 0) return 0;
    lockUpdateCount_ = 0;
    changed_.notify_all();
    // Nonzero only if BeginUpdating had to wait: held up at 1000 and released at 1030 gives 30.
    return lockUpdateTime_ != 0 ? JSystem::CurrentTimeMillis() - lockUpdateTime_ : 0;
}

// Here no task runs: it might change what the holder of the lock reads.
void FormManagerBase::BeginUpdating() {
    std::unique_lock lock(mutex_);
    if (!updating_ && lockUpdateCount_ > 0) {
        if (lockUpdateTime_ == 0) lockUpdateTime_ = JSystem::CurrentTimeMillis();
        while (!JThread::WaitFor(changed_, lock, POLL, [this] { return lockUpdateCount_ == 0; })) {}
    }
    updating_ = true;
    // Start times grow strictly even if the clock does not: two updates at 500 get 500 and 501.
    updateStartTime_ = std::max<int64_t>(JSystem::CurrentTimeMillis(), updateStartTime_ + 1);
}

void FormManagerBase::EndUpdating() {
    const std::lock_guard lock(mutex_);
    updating_ = false;
    changed_.notify_all();
}

// False means that the application is waiting while an update still runs.
bool FormManagerBase::WaitLateUpdate() {
    if (MainThread::IsCurrent()) return true;
    const auto is_held_up = [] {
        const IApplication* const application = IApplication::FindCurrentApp();
        return application && application->IsWaiting();
    };
    std::unique_lock lock(mutex_);
    while (!JThread::WaitFor(changed_, lock, POLL, [this] { return !updating_; })) {
        if (is_held_up()) return false;
    }
    return true;
}

}  // namespace library
