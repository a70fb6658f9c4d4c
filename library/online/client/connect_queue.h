// Requests that may wait: they are saved with the client and sent when there is a connection, until they have got
// through, have grown too old or have failed too often. Any thread.
#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <mutex>
#include <string>

#include "library/online/transport/reply.h"

namespace library {

class InputStream;
class OutputStream;

struct ConnectTask {
    static constexpr int32_t UNLIMITED = -1;

    std::string url_;
    Body send_;
    int64_t time_ = 0;   // at which it was queued, in milliseconds
    int32_t count_ = 0;  // attempts so far
    int32_t dayMax_ = UNLIMITED, countMax_ = UNLIMITED;

    bool IsWorthAnotherTry() const;
    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);
};

class ConnectQueue {
public:
    void Add(ConnectTask task);
    int32_t Count() const;

    // Sends one after the other up to the first failure. A task stays in the queue while it is under way, so that a
    // save made meanwhile has it. Only one thread runs the queue; another that asks waits for it.
    void Run(const std::function<void(const ConnectTask&)>& send);

    void Serialize(OutputStream& stream) const;
    void Deserialize(InputStream& stream);

private:
    void Settle(const std::exception* failure);

    mutable std::mutex mutex_;  // never held during a request
    std::deque<ConnectTask> tasks_;
    bool is_running_ = false;
};

}  // namespace library
