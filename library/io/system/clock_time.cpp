/*
 * Keeps the service's time running between its answers. SetTime offers the time to the plugin
 * first; if that does not keep it, a counter is set up, a background thread steps it by the
 * device's clock, and GetTime reads it. UpdateServerTime runs the connect function on another
 * thread and repeats it after failures. The threads share one Clock, whose fields are used only
 * under its mutex.
 */
#include "library/io/system/clock_time.h"

#include <algorithm>
#include <array>
#include <mutex>
#include <optional>
#include <utility>

#include "library/io/exceptions.h"
#include "library/io/system/jsystem.h"
#include "library/io/system/jthread.h"
#include "library/io/log.h"
#include "library/native/velmo_plugin.h"
#include "library/types/scope_exit.h"

namespace library {

void ClockTimeCounter::Step(int64_t device_time) {
    now_ += std::clamp<int64_t>(device_time - lastUpdateTime_, 0, 1000);
    // Moves on even when the step was cut, so the rest is never made up: a jump of 5000 ms adds
    // 1000 and the other 4000 are lost.
    lastUpdateTime_ = device_time;
}

namespace {

struct Clock {
    std::mutex mutex;
    bool is_set = false;
    std::optional<ClockTimeCounter> counter;  // none while the device keeps the clock
    int32_t precision = 10;
    bool counting = false;  // a thread steps the counter
    bool refreshing = false;
    std::function<void()> connect;
};

// Never freed: workers ask for the time until the end.
Clock& TheClock() {
    static Clock* const clock = new Clock;
    return *clock;
}

// Steps the counter as long as there is one. Returns the pause until the next step, 0 for none.
int32_t Step() {
    Clock& clock = TheClock();
    const std::lock_guard lock(clock.mutex);
    // Cleared under the same lock that finds the counter gone. SetTime thus either meets a thread
    // that will step its new counter or knows that it must start one.
    clock.counting = clock.counter.has_value();
    if (!clock.counting) return 0;
    clock.counter->Step(JSystem::CurrentTimeMillis());
    return clock.precision;
}

void Count() {
    try {
        while (const int32_t pause = Step()) JThread::Sleep(pause);
    } catch (const ThreadAbort&) {
        // Without this reset a later SetTime would believe that the thread still runs, and its
        // counter would stand still.
        const std::lock_guard lock(TheClock().mutex);
        TheClock().counting = false;
        throw;
    }
}

// False when it is of no use to ask again.
bool TryConnect(const std::function<void()>& connect) {
    try {
        connect();
        return false;
    } catch (const std::exception& error) {
        if (!IsNotFound(error)) return true;
        Log::Info("time.php", error);
        return false;
    }
}

void Refresh(const std::function<void()>& connect) {
    constexpr std::array<int32_t, 4> PAUSES = {5, 15, 30, 60};  // seconds
    // Runs on every way out, exceptions included; a flag left set would block every later
    // UpdateServerTime.
    const ScopeExit end([] {
        Clock& clock = TheClock();
        const std::lock_guard lock(clock.mutex);
        clock.refreshing = false;
    });
    // Waits 5, 15, 30 and 60 seconds after the first four failures, and 60 after each further one.
    for (std::size_t i = 0; TryConnect(connect); i = std::min(i + 1, PAUSES.size() - 1)) {
        JThread::Sleep(PAUSES[i] * 1000);
    }
}

}  // namespace

void ClockTime::SetTime(int64_t time, int32_t precision) {
    const bool kept_by_device = VelmoPlugin::SetClockTime(time, precision);
    const int64_t device_time = JSystem::CurrentTimeMillis();
    Clock& clock = TheClock();
    const std::lock_guard lock(clock.mutex);
    clock.is_set = true;
    if (kept_by_device) return;
    clock.counter.emplace(time, device_time);
    // At least 1, because a pause of 0 tells Count to end.
    clock.precision = std::max(precision, 1);
    // The new thread's first Step has to wait for this lock, so `counting` is set by the time it
    // looks.
    if (!clock.counting) JThread(Count).Start();
    clock.counting = true;
}

int64_t ClockTime::GetTime() {
    Clock& clock = TheClock();
    {
        const std::lock_guard lock(clock.mutex);
        if (clock.counter) return clock.counter->Now();
        if (!clock.is_set) return JSystem::CurrentTimeMillis();
    }
    return VelmoPlugin::GetClockTime();
}

void ClockTime::UpdateServerTime() {
    Clock& clock = TheClock();
    const std::lock_guard lock(clock.mutex);
    if (clock.refreshing || !clock.is_set || !clock.counter || !clock.connect) return;
    // The thread gets its own copy and calls it without the lock: SetConnectTime may replace the
    // function meanwhile, and the SetTime inside the request needs the mutex itself.
    JThread([connect = clock.connect] { Refresh(connect); }).Start();
    clock.refreshing = true;
}

void ClockTime::Destroy() {
    Clock& clock = TheClock();
    const std::lock_guard lock(clock.mutex);
    // The counting thread notices at its next Step and ends by itself.
    clock.counter.reset();
}

void ClockTime::SetConnectTime(std::function<void()> connect) {
    Clock& clock = TheClock();
    const std::lock_guard lock(clock.mutex);
    clock.connect = std::move(connect);
}

}  // namespace library
