// Work for the main thread, now or later. Any thread.
#pragma once

#include <cstdint>
#include <functional>

namespace library {

class Handler {
public:
    static constexpr int64_t NOT_SET = INT64_MAX;

    bool Post(std::function<void()> start);
    bool PostAtTime(std::function<void()> start, int64_t uptimeMillis);  // JSystem::CurrentTimeMillis
    bool PostDelayed(std::function<void()> start, int64_t delayMillis);
};

}  // namespace library
