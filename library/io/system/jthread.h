// The thread of every worker. A JThread is a handle: copies mean the same thread, a default one means
// none, and letting go of it lets the thread run on.
//
// When the program ends, EndAll stops all workers: each ends with a ThreadAbort at its next Sleep or
// WaitFor, or in a call to the main thread.
#pragma once

#include <condition_variable>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>

#include "library/types/errors.h"

namespace library {

LIBRARY_ERROR(ThreadInterruptedException, Error);  // somebody called Interrupt

class JRunnable {
public:
    virtual ~JRunnable() = default;
    virtual void Run() = 0;
};

class JThread {
public:
    static constexpr int32_t NORM_PRIORITY = 0;
    static constexpr int32_t MAX_PRIORITY = 1;
    static constexpr int32_t MIN_PRIORITY = 2;

    JThread() = default;
    explicit JThread(std::function<void()> body);
    explicit JThread(std::shared_ptr<JRunnable> target);

    void Start();  // once
    void Interrupt();
    bool IsAlive() const;  // started and not ended
    int32_t GetPriority() const;
    void SetPriority(int32_t priority);

    bool operator==(const JThread& other) const { return state_ == other.state_; }
    explicit operator bool() const { return state_ != nullptr; }

    static void Sleep(int64_t milliseconds);
    static void Yield();
    static JThread CurrentThread();
    static bool IsCurrentThread(const JThread& thread);

    // Waits until `done`, which is tested under the lock, and for at most so long; returns its answer.
    // Changes are told by notify. Ends the worker like Sleep.
    static bool WaitFor(std::condition_variable_any& changed, std::unique_lock<std::mutex>& lock, int64_t milliseconds,
                        const std::function<bool()>& done);

    static void Abort();  // the program ends: workers stop from now on
    static bool IsAborted();
    // Aborts, and waits until no worker runs. When the program quits, on the main thread, which takes no
    // tasks from then on.
    static void EndAll();

private:
    struct State;
    explicit JThread(std::shared_ptr<State> state) : state_(std::move(state)) {}
    static std::shared_ptr<State>& Current();  // of the calling thread
    static void Run(const std::shared_ptr<State>& state);

    std::shared_ptr<State> state_;
    int32_t priority_ = NORM_PRIORITY;  // of no thread
};

}  // namespace library
