#include "library/io/system/jthread.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <iterator>
#include <limits>
#include <list>
#include <stop_token>
#include <thread>
#include <utility>

#include "engine/host.h"
#include "engine/system/lockstep.h"
#include "engine/system/threads.h"
#include "library/io/log.h"

namespace library {

struct JThread::State {
    std::function<void()> body;
    bool is_worker = false;  // others never end by an Abort
    std::atomic<int32_t> priority = NORM_PRIORITY;

    std::mutex mutex;  // of what follows
    std::condition_variable_any interruption;
    bool interrupted = false;
    bool started = false;
    bool alive = false;
    engine::ThreadId id = 0;  // 0 until it runs
};

namespace {

using Threads = std::list<std::thread>;

struct Workers {
    std::mutex mutex;
    std::condition_variable all_ended;
    Threads running;
    Threads ended;  // to be joined, which takes no time
    std::stop_source abort;
};

// Never freed: workers may still come here while the process ends.
Workers& TheWorkers() {
    static Workers* const workers = new Workers;
    return *workers;
}

std::stop_source AbortSource() {
    Workers& workers = TheWorkers();
    const std::lock_guard lock(workers.mutex);
    return workers.abort;
}

void JoinEnded() {
    Workers& workers = TheWorkers();
    Threads ended;
    {
        const std::lock_guard lock(workers.mutex);
        ended.swap(workers.ended);
    }
    for (std::thread& thread : ended) thread.join();
}

void StartWorker(std::function<void()> body) {
    Workers& workers = TheWorkers();
    const std::lock_guard lock(workers.mutex);
    const auto self = workers.running.emplace(workers.running.end());
    try {
        *self = std::thread([self, body = std::move(body), place = engine::Lockstep::Join()] {
            {
                const engine::Lockstep::Turn turn(place);
                body();
            }
            Workers& all = TheWorkers();
            const std::lock_guard end_lock(all.mutex);
            all.ended.splice(all.ended.end(), all.running, self);
            if (all.running.empty()) all.all_ended.notify_all();
        });
    } catch (...) {
        workers.running.erase(self);
        throw;
    }
}

std::chrono::milliseconds Pause(int64_t milliseconds) {
    return std::chrono::milliseconds(std::clamp<int64_t>(milliseconds, 0, std::numeric_limits<int32_t>::max()));
}

// Where workers take turns, time is that of the host's clock. False when the caller has to wait by itself.
// `done` is asked every `step` milliseconds on the main thread, every frame on a worker.
bool PassTime(int64_t milliseconds, int64_t step, const std::function<bool()>& done) {
    const engine::Host* const host = engine::FindHost();
    if (!host) return false;
    const int64_t end = host->clock->Ticks() + Pause(milliseconds).count() * 1'000'000;
    do {
        if (!engine::Lockstep::Pass(step)) return false;
    } while (host->clock->Ticks() < end && !done());
    return true;
}

void Apply(engine::ThreadId thread, int32_t priority) {
    switch (priority) {
    case JThread::NORM_PRIORITY: engine::SetThreadPriority(thread, engine::ThreadPriority::Normal); break;
    case JThread::MAX_PRIORITY: engine::SetThreadPriority(thread, engine::ThreadPriority::Highest); break;
    case JThread::MIN_PRIORITY: engine::SetThreadPriority(thread, engine::ThreadPriority::Lowest); break;
    default: break;
    }
}

}  // namespace

JThread::JThread(std::function<void()> body) : state_(std::make_shared<State>()) {
    state_->body = std::move(body);
    state_->is_worker = true;
}

JThread::JThread(std::shared_ptr<JRunnable> target) : JThread([target = std::move(target)] { Deref(target).Run(); }) {}

void JThread::Start() {
    if (!state_) return;
    {
        const std::lock_guard lock(state_->mutex);
        if (state_->started) throw StateError("the thread was started before");
        state_->started = state_->alive = true;
    }
    JoinEnded();
    try {
        StartWorker([state = state_] { Run(state); });
    } catch (const std::exception&) {
        const std::lock_guard lock(state_->mutex);
        state_->started = state_->alive = false;
        throw;
    }
}

void JThread::Run(const std::shared_ptr<State>& state) {
    Current() = state;
    {
        const std::lock_guard lock(state->mutex);
        state->id = engine::CurrentThreadId();
        if (state->priority != NORM_PRIORITY) Apply(state->id, state->priority);
    }
    try {
        state->body();
    } catch (const ThreadAbort&) {
    } catch (const ThreadInterruptedException&) {
    } catch (const std::exception& error) {
        Log::Error("A thread ended", error);
        Log::Swallowed("A thread ended", error);
    }
    state->body = nullptr;  // what it holds is free before anybody sees the end
    const std::lock_guard lock(state->mutex);
    state->alive = false;
    state->id = 0;
}

void JThread::Interrupt() {
    if (!state_) return;
    const std::lock_guard lock(state_->mutex);
    state_->interrupted = true;
    state_->interruption.notify_all();
}

bool JThread::IsAlive() const {
    if (!state_) return false;
    const std::lock_guard lock(state_->mutex);
    return state_->alive;
}

int32_t JThread::GetPriority() const { return state_ ? state_->priority.load() : priority_; }

void JThread::SetPriority(int32_t priority) {
    if (!state_) {
        priority_ = priority;
        return;
    }
    state_->priority = priority;
    const std::lock_guard lock(state_->mutex);
    if (state_->id != 0) Apply(state_->id, priority);
}

std::shared_ptr<JThread::State>& JThread::Current() {
    thread_local std::shared_ptr<State> current = [] {
        auto state = std::make_shared<State>();
        state->started = state->alive = true;
        state->id = engine::CurrentThreadId();
        return state;
    }();
    return current;
}

JThread JThread::CurrentThread() { return JThread(Current()); }

bool JThread::IsCurrentThread(const JThread& thread) { return thread.state_ && thread.state_ == Current(); }

void JThread::Sleep(int64_t milliseconds) {
    State& self = *Current();
    const std::stop_token abort = self.is_worker ? AbortSource().get_token() : std::stop_token();
    const auto is_interrupted = [&] {
        const std::lock_guard lock(self.mutex);
        return self.interrupted;
    };
    const bool passed =
        PassTime(milliseconds, milliseconds, [&] { return abort.stop_requested() || is_interrupted(); });
    std::unique_lock lock(self.mutex);
    if (!passed) {
        self.interruption.wait_for(lock, abort, Pause(milliseconds), [&] { return self.interrupted; });
    }
    if (abort.stop_requested()) throw ThreadAbort{};
    if (std::exchange(self.interrupted, false)) throw ThreadInterruptedException("the sleep was interrupted");
}

void JThread::Yield() {
    if (!engine::Lockstep::Pass(0)) std::this_thread::yield();
}

bool JThread::WaitFor(std::condition_variable_any& changed, std::unique_lock<std::mutex>& lock, int64_t milliseconds,
                      const std::function<bool()>& done) {
    const std::stop_token abort = Current()->is_worker ? AbortSource().get_token() : std::stop_token();
    const auto is_over = [&] {
        const std::lock_guard relock(*lock.mutex());
        return done() || abort.stop_requested();
    };
    bool answer = done();
    if (!answer) {
        lock.unlock();
        const bool passed = PassTime(milliseconds, 1, is_over);
        lock.lock();
        answer = passed ? done() : changed.wait_for(lock, abort, Pause(milliseconds), done);
    }
    if (abort.stop_requested()) throw ThreadAbort{};
    return answer;
}

void JThread::Abort() { AbortSource().request_stop(); }

bool JThread::IsAborted() { return AbortSource().stop_requested(); }

void JThread::EndAll() {
    if (Current()->is_worker) throw StateError("a worker cannot wait for its own end");
    Abort();
    engine::MainThread::Close();
    Workers& workers = TheWorkers();
    {
        std::unique_lock lock(workers.mutex);
        workers.all_ended.wait(lock, [&] { return workers.running.empty(); });
        workers.abort = std::stop_source();  // another program may follow in this process, as in tests
    }
    JoinEnded();
}

}  // namespace library
