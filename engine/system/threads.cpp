/*
 * Identifies threads by their Linux thread id and maps the three priorities to nice values, where
 * a lower number runs sooner.
 */
#include "engine/system/threads.h"

#include <sys/resource.h>
#include <unistd.h>

namespace engine {

ThreadId CurrentThreadId() { return gettid(); }

void SetThreadPriority(ThreadId thread, ThreadPriority priority) {
    const int niceness = priority == ThreadPriority::Lowest ? 19 : priority == ThreadPriority::Highest ? -10 : 0;
    setpriority(PRIO_PROCESS, static_cast<id_t>(thread), niceness);
}

}  // namespace engine
