// Work for the main thread, now or later. Any thread.
#pragma once

#include <condition_variable>
#include <cstdint>
#include <deque>
#include <functional>
#include <mutex>

#include "library/io/system/jthread.h"

namespace library {

// There is one, IApplication::GetHandler. Its thread lives only while something waits.
class Handler {
public:
    Handler(const Handler&) = delete;
    Handler& operator=(const Handler&) = delete;

    // All true.
    bool Post(std::function<void()> start);
    bool PostAtTime(std::function<void()> start, int64_t uptimeMillis);  // JSystem::CurrentTimeMillis
    bool PostDelayed(std::function<void()> start, int64_t delayMillis);

private:
    friend class IApplication;
    Handler() = default;
    void Run();

    struct PostData {
        std::function<void()> start;
        int64_t uptimeMillis;
    };
    std::mutex mutex_;  // of what follows
    std::condition_variable_any changed_;
    std::deque<PostData> postQueue_;  // the earliest first
    JThread thread_;                  // none while nothing waits
};

}  // namespace library
