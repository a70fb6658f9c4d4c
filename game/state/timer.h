// Timers that run by the real clock, also while the game is closed.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <utility>

namespace library {
class InputStream;
class OutputStream;
}  // namespace library

namespace game {

// Make it with std::make_shared. Times are milliseconds.
class Timer : public std::enable_shared_from_this<Timer> {
public:
    // Called in each update once the time has passed, until it returns true.
    using OnComplete = std::function<bool()>;
    explicit Timer(OnComplete onComplete = {}) : onComplete_(std::move(onComplete)) {}

    void Start(int64_t time);
    void Update();
    void Dispose();

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);  // one that was running goes on

    int64_t TimeLength = 0, Progress = 0;
    int64_t LastTime = 0;  // of its last update

private:
    OnComplete onComplete_;
    bool start_ = false;
};

class TimeManager {
public:
    TimeManager() = delete;

    enum class Type : int32_t { Upgrade, Invest };
    static constexpr int64_t MINUTE = 60000, HOUR = 60 * MINUTE, DAY = 24 * HOUR;

    static void Add(std::shared_ptr<Timer> timer);
    static void Remove(const Timer& timer);
    static void Clear();
    static void Update();  // once a tick

    static int64_t GetTime(Type type, int32_t level);  // how long that takes
    static int32_t GetSkipTimeMedal(int64_t time);     // what it costs not to wait
};

}  // namespace game
