// The time of record, in milliseconds since 1970: the game service's, once it has told it, and the
// device's before. Any thread.
#pragma once

#include <cstdint>
#include <functional>

namespace library {

class ClockTime {
public:
    ClockTime() = delete;

    // From now on the clock runs by itself, in steps of `precision` milliseconds.
    static void SetTime(int64_t time, int32_t precision);
    static int64_t GetTime();

    // Asks the service for its time, on a thread of its own and again until it answers. Only when it has
    // told it before, and the clock runs here. When the program comes back to the front.
    static void UpdateServerTime();
    static void Destroy();  // the program ends

    // One request to the service, which calls SetTime or throws. The client of the service sets it.
    static void SetConnectTime(std::function<void()> connect);
};

// A clock that follows the device's: never backwards, and by a second at most in one step, so that
// turning the device's clock gains nothing.
class ClockTimeCounter {
public:
    ClockTimeCounter(int64_t now, int64_t device_time) : now_(now), lastUpdateTime_(device_time) {}
    void Step(int64_t device_time);
    int64_t Now() const { return now_; }

private:
    int64_t now_;
    int64_t lastUpdateTime_;
};

}  // namespace library
