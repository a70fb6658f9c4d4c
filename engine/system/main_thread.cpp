/*
 * Carries tasks from any thread to the main thread through one locked queue. Post leaves a task
 * there and goes on, while Call also leaves a pointer to a Waiter on its own stack and sleeps
 * until RunQueue or Close marks it ended. RunPending alternates between the queue and the workers
 * in lockstep, and idle work has a queue of its own. Adopt must come before the first Call from a
 * worker. Where both locks are held, the queue's is taken before that of the lockstep.
 */
#include "engine/system/main_thread.h"

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <cstddef>
#include <deque>
#include <exception>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <string>
#include <thread>
#include <utility>

#include "engine/system/lockstep.h"
#include "engine/system/swallowed_errors.h"

namespace engine {

namespace {

constexpr int MOST_TURNS = 1000;  // of workers in lockstep; who still asks then goes on in the next frame

// A worker that waits for its task. It lives on the worker's stack.
struct Waiter {
    std::condition_variable ended_signal;
    bool ended = false;
    bool aborted = false;
    std::exception_ptr error;
    std::shared_ptr<Lockstep::Place> place = Lockstep::Current();
};

struct Entry {
    MainThread::Task task;
    Waiter* waiter = nullptr;   // none for posted tasks
    bool is_from_here = false;  // added by the main thread itself
};

struct Queue {
    std::mutex mutex;
    std::condition_variable arrival;
    std::deque<Entry> entries;
    std::deque<std::function<bool()>> idle_work;
    // Atomic, since IsCurrent reads it without the mutex; Post calls IsCurrent while it holds that
    // mutex.
    std::atomic<std::thread::id> main_thread;
    bool closed = false;
};

// Never freed: workers may still come here while the process ends.
Queue& TheQueue() {
    static Queue* const queue = new Queue;
    return *queue;
}

thread_local bool may_call = true;

void LogError(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& exception) {
        SwallowedErrors::Report(std::string("A main-thread task failed: ") + exception.what());
    } catch (...) { SwallowedErrors::Report("A main-thread task failed"); }
}

// What workers add meanwhile waits for the next time, or several busy ones would keep the next frame away.
int RunQueue() {
    Queue& queue = TheQueue();
    int succeeded = 0;
    std::unique_lock lock(queue.mutex);
    std::size_t found = queue.entries.size();
    // With two tasks found, the first may add M from here and a worker then W. Both found tasks
    // run, then M, and the loop stops at W. Whatever stands behind W waits too, which keeps the
    // order.
    while (!queue.entries.empty() && (found > 0 || queue.entries.front().is_from_here)) {
        if (found > 0) --found;
        Entry entry = std::move(queue.entries.front());
        queue.entries.pop_front();
        // The task runs without the lock, so that it can itself post, and workers can add tasks
        // meanwhile.
        lock.unlock();
        std::exception_ptr error;
        try {
            entry.task();
        } catch (...) { error = std::current_exception(); }
        entry.task = nullptr;  // what it holds is freed before the worker goes on
        if (!error) ++succeeded;
        if (error && !entry.waiter) LogError(error);
        lock.lock();
        // All of this happens under the lock. Once it is released the worker may return from Call,
        // and the Waiter is gone with its stack frame.
        if (entry.waiter) {
            entry.waiter->error = std::move(error);
            Lockstep::Answer(entry.waiter->place);
            entry.waiter->ended = true;
            entry.waiter->ended_signal.notify_one();
        }
    }
    return succeeded;
}

}  // namespace

void MainThread::Adopt() {
    Queue& queue = TheQueue();
    const std::lock_guard lock(queue.mutex);
    queue.main_thread = std::this_thread::get_id();
    queue.closed = false;
}

bool MainThread::IsCurrent() { return TheQueue().main_thread == std::this_thread::get_id(); }

void MainThread::Post(Task task) {
    Queue& queue = TheQueue();
    const std::lock_guard lock(queue.mutex);
    if (queue.closed) return;
    queue.entries.push_back({std::move(task), nullptr, IsCurrent()});
    queue.arrival.notify_one();
}

void MainThread::Call(Task task) {
    // Waiting here would be for a task that only this same thread can run.
    if (IsCurrent()) {
        task();
        return;
    }
    if (!may_call) throw std::logic_error("This thread holds the main thread up and must not wait for it");
    Queue& queue = TheQueue();
    Waiter waiter;
    {
        const std::lock_guard lock(queue.mutex);
        if (queue.main_thread == std::thread::id()) throw std::logic_error("No thread is the main thread yet");
        if (queue.closed) throw ThreadAbort{};
        queue.entries.push_back({std::move(task), &waiter, false});
        queue.arrival.notify_one();
    }
    // In lockstep the main thread stands in RunWorkers until this worker gives up its turn, so
    // this must precede the wait for the task.
    Lockstep::BeginWait();
    {
        std::unique_lock lock(queue.mutex);
        waiter.ended_signal.wait(lock, [&] { return waiter.ended; });
    }
    // The task has ended, but the worker goes on only when its next turn comes.
    Lockstep::EndWait();
    if (waiter.aborted) throw ThreadAbort{};
    if (waiter.error) std::rethrow_exception(waiter.error);
}

// The flag belongs to the calling thread alone. It does not affect Post.
void MainThread::AllowCalls(bool allow) { may_call = allow; }

int MainThread::RunPending() {
    int succeeded = RunQueue();
    // A worker that calls three times in a row needs a round for each call: its task runs in
    // RunQueue, and the next RunWorkers lets it go on. With a real clock RunWorkers returns false
    // and the loop ends at once.
    for (int turn = 0; turn < MOST_TURNS && Lockstep::RunWorkers(); ++turn) succeeded += RunQueue();
    return succeeded;
}

void MainThread::WaitForTask(int milliseconds) {
    if (Lockstep::Pass(milliseconds)) return;
    Queue& queue = TheQueue();
    std::unique_lock lock(queue.mutex);
    // Returns at once when a task is already there. New idle work does not end this wait, since
    // PostIdle gives no signal.
    queue.arrival.wait_for(lock, std::chrono::milliseconds(milliseconds), [&] { return !queue.entries.empty(); });
}

void MainThread::PostIdle(std::function<bool()> step) {
    Queue& queue = TheQueue();
    const std::lock_guard lock(queue.mutex);
    if (!queue.closed) queue.idle_work.push_back(std::move(step));
}

bool MainThread::RunIdleStep() {
    Queue& queue = TheQueue();
    std::function<bool()> step;
    {
        const std::lock_guard lock(queue.mutex);
        if (queue.idle_work.empty()) return false;
        step = std::move(queue.idle_work.front());
        queue.idle_work.pop_front();
    }
    bool has_more = false;
    try {
        has_more = step();
    } catch (...) { LogError(std::current_exception()); }
    // True means that a step ran, even the last one. A step that threw counts as finished and is
    // dropped.
    if (!has_more) return true;
    const std::lock_guard lock(queue.mutex);
    // Back to the front, so that one job is completed before the next begins.
    if (!queue.closed) queue.idle_work.push_front(std::move(step));
    return true;
}

void MainThread::Close() {
    Queue& queue = TheQueue();
    std::deque<Entry> dropped;  // freed without the lock, since a task may hold anything
    std::deque<std::function<bool()>> dropped_work;
    // Locked after the two queues are declared, so it is released before they are destroyed.
    const std::lock_guard lock(queue.mutex);
    queue.closed = true;
    // Wakes workers that wait for a turn; those that wait for a task are woken below. A task
    // already running has left the queue and gets its answer from RunQueue.
    Lockstep::Stop();
    dropped.swap(queue.entries);
    dropped_work.swap(queue.idle_work);
    for (const Entry& entry : dropped) {
        if (!entry.waiter) continue;
        entry.waiter->aborted = true;
        entry.waiter->ended = true;
        entry.waiter->ended_signal.notify_one();
    }
}

bool MainThread::IsClosed() {
    Queue& queue = TheQueue();
    const std::lock_guard lock(queue.mutex);
    return queue.closed;
}

}  // namespace engine
