// The main thread owns the window, the GPU, the device and the game. Workers hand it tasks here.
#pragma once

#include <functional>

namespace engine {

// Unwinds a worker when the program ends. It is no std::exception, so that no handler for errors
// stops it; only the worker's entry function catches it.
struct ThreadAbort {};

class MainThread {
public:
    using Task = std::function<void()>;

    static void Adopt();  // the calling thread is the main thread from now on
    static bool IsCurrent();

    // Runs the task on the main thread at its next opportunity and returns at once. Errors are logged.
    static void Post(Task task);

    // The same, but waits for the end; an error of the task is thrown here. On the main thread the
    // task runs at once. After Close a worker gets a ThreadAbort instead of waiting for ever.
    static void Call(Task task);

    // For a thread that holds the main thread up: a Call from it would never end, so it throws a std::logic_error.
    static void AllowCalls(bool allow);

    // Runs all waiting tasks and those that they add, in the order of arrival. What workers add
    // meanwhile waits for the next time. Returns how many ended without an error.
    static int RunPending();

    // Wait up to `milliseconds` for a task to arrive. For the pauses of the main thread.
    static void WaitForTask(int milliseconds);

    // Work for the pauses between frames: each call does a few milliseconds of it, until one returns false.
    static void PostIdle(std::function<bool()> step);
    static bool RunIdleStep();  // false: there is none

    static void Close();  // no frame follows: ends all waiting calls
    static bool IsClosed();
};

}  // namespace engine
