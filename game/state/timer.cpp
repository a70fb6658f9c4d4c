/*
 * Adds up real time for each running timer and calls its callback when the length is reached.
 * Start or Deserialize puts a timer on the shared list, TimeManager::Update walks that list, and
 * Dispose takes the timer off again. LastTime is saved too, so the first update after loading adds
 * the time that passed while the game was closed. The other functions turn a level into a waiting
 * time, and a waiting time into medals.
 */
#include "game/state/timer.h"

#include <algorithm>
#include <array>
#include <vector>

#include "library/io/streams/stream_util.h"
#include "library/io/system/time_util.h"
#include "library/types/errors.h"
#include "library/types/graph.h"

namespace game {

using library::StreamUtil;

namespace {

std::vector<std::shared_ptr<Timer>>& RunningTimers() {
    static std::vector<std::shared_ptr<Timer>> timers;
    return timers;
}

// Steps of waiting: up to a day by this table, and from then on a day more each.
int64_t GetDuration(int32_t step) {
    using T = TimeManager;
    constexpr std::array<int64_t, 9> TIMETABLE = {T::MINUTE,   3 * T::MINUTE, 15 * T::MINUTE, 30 * T::MINUTE, T::HOUR,
                                                  3 * T::HOUR, 6 * T::HOUR,   12 * T::HOUR,   T::DAY};
    constexpr int32_t LAST = TIMETABLE.size() - 1;
    // Step 8 is one day by the table; step 9 gives 9 - 8 + 1 = 2 days.
    return step > LAST ? (step - LAST + 1) * T::DAY : library::At(TIMETABLE, step);
}

}  // namespace

void Timer::Start(int64_t time) {
    TimeLength = time;
    Progress = 0;
    LastTime = library::TimeUtil::GetTimeMillis();
    start_ = true;
    // shared_from_this needs a shared_ptr that already owns the timer and throws without one.
    TimeManager::Add(shared_from_this());
}

void Timer::Update() {
    if (!start_) return;
    const int64_t now = library::TimeUtil::GetTimeMillis();
    if (now >= LastTime) Progress = std::min(Progress + (now - LastTime), TimeLength);  // the clock may be set back
    LastTime = now;
    // A callback that returns false is asked again in the next update. Without a callback the
    // timer stays on the list, with Progress held at TimeLength.
    if (Progress >= TimeLength && onComplete_ && onComplete_()) Dispose();
}

void Timer::Dispose() {
    start_ = false;
    TimeManager::Remove(*this);
}

void Timer::Serialize(library::OutputStream& stream) const {
    for (const int64_t time : {TimeLength, Progress, LastTime}) StreamUtil::WriteLong(stream, time);
    StreamUtil::WriteBoolean(stream, start_);
}

void Timer::Deserialize(library::InputStream& stream) {
    for (int64_t* const time : {&TimeLength, &Progress, &LastTime}) *time = StreamUtil::ReadLong(stream);
    start_ = StreamUtil::ReadBoolean(stream);
    if (start_) TimeManager::Add(shared_from_this());
}

void TimeManager::Add(std::shared_ptr<Timer> timer) {
    auto& timers = RunningTimers();
    // A timer started again while it runs must not be listed twice, or each tick would update it
    // twice.
    if (std::ranges::find(timers, timer) == timers.end()) timers.push_back(std::move(timer));
}

void TimeManager::Remove(const Timer& timer) {
    std::erase_if(RunningTimers(), [&](const auto& running) { return running.get() == &timer; });
}

void TimeManager::Clear() { RunningTimers().clear(); }

void TimeManager::Update() {
    // The copy also keeps each timer alive through the loop. One disposed of by an earlier
    // callback is still visited, but its start_ is false and Update returns at once.
    const auto timers = RunningTimers();  // a callback may end any of them
    for (const auto& timer : timers) timer->Update();
}

int64_t TimeManager::GetTime(Type type, int32_t level) {
    using library::Graph;
    if (type == Type::Upgrade) return GetDuration(level + 1);
    if (level < 4) return GetDuration(Graph::Easing(2, 4, 4, level, 0));
    if (level < 16) return GetDuration(Graph::Easing(4, 8, 12, level - 4, 0));
    return GetDuration(Graph::Easing(8, 14, 83, level - 16, -20));
}

int32_t TimeManager::GetSkipTimeMedal(int64_t time) {
    constexpr int64_t PER_MEDAL = 3 * MINUTE;
    // Rounds up: one millisecond costs one medal, three minutes also one, and a millisecond more
    // costs two.
    return static_cast<int32_t>((time + PER_MEDAL - 1) / PER_MEDAL);
}

}  // namespace game
