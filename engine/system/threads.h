// How eagerly the device runs a thread.
#pragma once

namespace engine {

using ThreadId = int;
ThreadId CurrentThreadId();

enum class ThreadPriority { Lowest, Normal, Highest };

// The highest only where the device lets a program ask for it.
void SetThreadPriority(ThreadId thread, ThreadPriority priority);

}  // namespace engine
