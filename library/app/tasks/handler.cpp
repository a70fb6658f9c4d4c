/*
 * Keeps work that is due later in a queue sorted by time and hands each piece to the UI thread
 * when its time has come. PostDelayed turns a delay into a time, PostAtTime queues it, and Run
 * waits on a thread of its own that ends with the last entry.
 */
#include "library/app/tasks/handler.h"

#include <algorithm>
#include <utility>

#include "library/app/application.h"
#include "library/io/system/jsystem.h"

namespace library {

Handler& IApplication::GetHandler() {
    static Handler& handler = *new Handler;  // its thread may outlive everything else
    return handler;
}

bool Handler::Post(std::function<void()> start) {
    IApplication::RunOnUiThread(std::move(start), false);
    return true;
}

bool Handler::PostDelayed(std::function<void()> start, int64_t delayMillis) {
    const int64_t now = JSystem::CurrentTimeMillis();
    // Capped, so that a huge delay cannot overflow the sum.
    return PostAtTime(std::move(start), now + std::min(delayMillis, INT64_MAX - now));
}

bool Handler::PostAtTime(std::function<void()> start, int64_t uptimeMillis) {
    const std::lock_guard lock(mutex_);
    // Behind entries of the same time, so these start in the order they were posted.
    const auto later = std::ranges::upper_bound(postQueue_, uptimeMillis, {}, &PostData::uptimeMillis);
    postQueue_.insert(later, {std::move(start), uptimeMillis});
    if (thread_) {
        changed_.notify_all();
    } else {
        thread_ = JThread([this] { Run(); });
        thread_.Start();
    }
    return true;
}

void Handler::Run() {
    std::unique_lock lock(mutex_);
    while (!postQueue_.empty()) {
        const int64_t next = postQueue_.front().uptimeMillis, wait = next - JSystem::CurrentTimeMillis();
        if (wait > 0) {
            constexpr int64_t LONGEST = 1000;  // the clock may be set meanwhile
            // Wakes early when an earlier entry has come to the front.
            JThread::WaitFor(changed_, lock, std::min(wait, LONGEST),
                             [&] { return postQueue_.front().uptimeMillis < next; });
            continue;
        }
        Post(std::move(postQueue_.front().start));
        postQueue_.pop_front();
    }
    // Still under the lock: a later PostAtTime finds no thread and starts one.
    thread_ = JThread();
}

}  // namespace library
