/*
 * Runs slow work on a worker thread and brings its outcome back to the main thread. Start puts the
 * arguments into a fresh shared record, the worker adds a result or an error and then sets the
 * state, and Update passes the finished record to the owner's success or failure method. An
 * outcome stays undelivered until Update is called again. DefaultFailure takes the errors that the
 * owner does not handle itself.
 */
#include "framework/core/forms/thread_controller.h"

#include <atomic>
#include <utility>

#include "framework/core/forms/form_engine.h"
#include "framework/core/forms/vf_form_base.h"
#include "framework/core/forms/worker_keep.h"
#include "library/app/dialog.h"
#include "library/io/exceptions.h"
#include "library/io/system/jthread.h"
#include "library/io/log.h"
#include "library/types/scope_exit.h"

namespace framework {

namespace {

// The form that waits for the work, and its engine when that is the owner.
std::shared_ptr<WorkerKeep> Keep(ThreadInterface& owner) {
    auto* const engine = dynamic_cast<FormEngine*>(&owner);
    auto* const form = engine ? engine->Form() : dynamic_cast<VfFormBase*>(&owner);
    return std::make_shared<WorkerKeep>(form ? form->shared_from_this() : nullptr,
                                        engine ? engine->shared_from_this() : nullptr);
}

}  // namespace

// The worker writes the outcome and then the state; the main thread reads them the other way round.
struct ThreadController::Work {
    std::atomic<States> state = States::Running;
    ThreadInterface::ThreadArgs args;
    std::any result;
    std::exception_ptr error;
};

void ThreadController::Start(const ModeSetting& mode, ThreadInterface::ThreadArgs args) {
    mode_ = mode;
    // Each start gets a record of its own, so a worker still busy with an earlier start writes
    // into one that Update no longer looks at.
    work_ = std::make_shared<Work>();
    work_->args = std::move(args);
    library::JThread([&owner = threadInterface_, mode, shared = work_, keep = Keep(threadInterface_)]() mutable {
        // Moved into locals, the captures are let go when the body ends, in reverse order: the
        // record first, the owner's keep last.
        const std::shared_ptr<WorkerKeep> until_the_end = std::move(keep);
        const std::shared_ptr<Work> work = std::move(shared);  // the form still has it when this one goes
        try {
            work->result = owner.OnThreadExecute(mode, work->args);
            work->state = States::Succeed;
        } catch (const std::exception&) {
            work->error = std::current_exception();
            work->state = States::Failed;
        }
    }).Start();
}

ThreadController::States ThreadController::State() const { return work_ ? work_->state.load() : States::None; }

bool ThreadController::Update() {
    const States state = State();
    // While running, DRAW | INTERRUPTION (1 + 4 = 5) gives false, and DRAW | BACKGROUND (1 + 2 =
    // 3) gives true.
    if (state == States::None || state == States::Running) return state == States::None || mode_.Background();
    // Copies, because the owner's method may call Start, which replaces work_ and mode_ while
    // these are still in use.
    const std::shared_ptr<Work> work = work_;
    const ModeSetting mode = mode_;
    {
        // Runs even when the owner's method throws, so the same outcome is not handed over twice.
        const library::ScopeExit end([&] {
            if (work_ == work) work_ = nullptr;  // else the owner has started something new
        });
        if (state == States::Succeed) {
            threadInterface_.OnThreadSuccess(mode, work->args, work->result);
        } else if (!threadInterface_.OnThreadFailure(mode, work->args, work->error)) {
            DefaultFailure(mode, work->error);
        }
    }
    return !work_ || mode_.Background();
}

void ThreadController::DefaultFailure(const ModeSetting& mode, const std::exception_ptr& error) {
    std::string text;
    try {
        std::rethrow_exception(error);
    } catch (const library::VelmoException& failure) {
        library::Log::Info(failure);
        text = failure.DisplayMessage();
    } catch (const std::exception& failure) { library::Log::Info(failure); }
    // The failure is in the log by now; background work does not interrupt the player with a
    // dialog.
    if (mode.Background()) return;
    library::Dialog dialog(library::Dialog::DIALOG_ERROR, "ｴﾗｰ");
    dialog.SetText(text.empty() ? "通信エラーが発生しました" : text);
    dialog.Show([](int32_t) {});
}

}  // namespace framework
