/*
 * Holds waiting requests in order and works them off from the front, one runner at a time. Run
 * copies the first task, sends it without the lock, and lets Settle drop it or move it to the
 * back. mutex_ covers each short step on tasks_ and is_running_, so tasks can be added, saved or
 * replaced while a request is under way.
 */
#include "library/online/client/connect_queue.h"

#include <algorithm>
#include <utility>

#include "library/io/streams/stream_util.h"
#include "library/io/system/clock_time.h"
#include "library/io/system/jthread.h"
#include "library/types/scope_exit.h"

namespace library {

// Whole days count: with dayMax_ 1, a task 23 hours old is still young and one of 24 hours is not.
bool ConnectTask::IsWorthAnotherTry() const {
    constexpr int64_t DAY = 86'400'000;
    const bool is_young = dayMax_ == UNLIMITED || (ClockTime::GetTime() - time_) / DAY < dayMax_;
    return is_young && (countMax_ == UNLIMITED || count_ < countMax_);
}

void ConnectTask::Serialize(OutputStream& stream) const {
    StreamUtil::WriteString(stream, std::string_view(url_));
    // Keeps a missing body apart from an empty one.
    StreamUtil::WriteBoolean(stream, send_.has_value());
    if (send_) StreamUtil::Write(stream, *send_, true);
    StreamUtil::WriteLong(stream, time_);
    // count_ is held at 127 because it is stored in one signed byte. Deserialize reads the three
    // numbers in this same order.
    for (const int32_t number : {std::min<int32_t>(count_, INT8_MAX), dayMax_, countMax_})
        StreamUtil::WriteByte(stream, number);
}

void ConnectTask::Deserialize(InputStream& stream) {
    url_ = StreamUtil::ReadString(stream).value_or("");
    send_ = StreamUtil::ReadBoolean(stream) ? StreamUtil::Read(stream, true) : std::nullopt;
    time_ = StreamUtil::ReadLong(stream);
    for (int32_t* const number : {&count_, &dayMax_, &countMax_}) *number = StreamUtil::ReadByte(stream);
}

void ConnectQueue::Add(ConnectTask task) {
    const std::lock_guard lock(mutex_);
    tasks_.push_back(std::move(task));
}

int32_t ConnectQueue::Count() const {
    const std::lock_guard lock(mutex_);
    return static_cast<int32_t>(tasks_.size());
}

// send must not call Run on this queue: the thread would wait for ever for itself to finish.
void ConnectQueue::Run(const std::function<void(const ConnectTask&)>& send) {
    constexpr int64_t POLL = 10;  // milliseconds
    const auto begin = [this] {
        const std::lock_guard lock(mutex_);
        return !std::exchange(is_running_, true);
    };
    while (!begin()) JThread::Sleep(POLL);
    // Clears the flag on every way out; otherwise the next caller would poll without end.
    const ScopeExit end([this] {
        const std::lock_guard lock(mutex_);
        is_running_ = false;
    });
    const auto first = [this] {
        const std::lock_guard lock(mutex_);
        return tasks_.empty() ? std::nullopt : std::optional(tasks_.front());
    };
    // Tasks added during the run are sent too, since the loop ends only when the queue is empty or
    // a request fails.
    while (const std::optional<ConnectTask> task = first()) {
        try {
            send(*task);
        } catch (const std::exception& failure) { return Settle(&failure); }
        Settle(nullptr);
    }
}

// The first task has had its answer. Maintenance is not its fault, and costs it no attempt.
void ConnectQueue::Settle(const std::exception* failure) {
    const std::lock_guard lock(mutex_);
    if (tasks_.empty()) return;  // another state was loaded meanwhile
    ConnectTask task = std::move(tasks_.front());
    // A failed task goes to the back, so that the next run begins with another one. With countMax_
    // 2, the first failure gives 1 and keeps it, the second gives 2 and drops it. Under
    // maintenance not even its age is looked at.
    tasks_.pop_front();
    if (!failure) return;
    const bool is_maintenance = HasErrorCode(*failure, ERROR_MAINTENANCE);
    if (!is_maintenance) ++task.count_;
    if (is_maintenance || task.IsWorthAnotherTry()) tasks_.push_back(std::move(task));
}

void ConnectQueue::Serialize(OutputStream& stream) const {
    const std::lock_guard lock(mutex_);
    StreamUtil::WriteInt(stream, static_cast<int32_t>(tasks_.size()));
    for (const ConnectTask& task : tasks_) task.Serialize(stream);
}

void ConnectQueue::Deserialize(InputStream& stream) {
    constexpr int32_t SMALLEST_TASK = 16;  // bytes
    // Read into a local list first: if the stream fails, the queue keeps its tasks.
    std::deque<ConnectTask> tasks(static_cast<std::size_t>(StreamUtil::ReadCount(stream, SMALLEST_TASK)));
    for (ConnectTask& task : tasks) task.Deserialize(stream);
    const std::lock_guard lock(mutex_);
    tasks_ = std::move(tasks);
}

}  // namespace library
