// Saves round trips at the start: the requests of one start are noted, and at the next one they are sent together,
// before anybody has asked for them. Any thread.
#pragma once

#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "library/online/transport/reply.h"

namespace library {

struct ConnectCommand {
    std::string url_, decodeUrl_;
    Body send_;
    std::optional<Bytes> result_;  // from the batch, until somebody has asked for it

    bool Equals(const std::string& url, const Body& send) const { return url_ == url && send_ == send; }
};

class ConnectBatching {
public:
    // A pattern is a regular expression that is looked for between word boundaries. With "1" and a tab in front, the
    // request stays noted when a start does not make it.
    void Start(const std::vector<std::string>& morePatterns, const std::function<Blocks(const Bytes&)>& sendBatch);
    std::optional<Blocks> Answer(const std::string& url, const Body& send, Reply form);  // none: ask the server
    void End();

private:
    struct Pattern {
        bool is_kept;
        std::string text;
        bool Matches(const ConnectCommand& command) const;
    };

    std::mutex mutex_;  // never held during a request
    bool is_active_ = false;
    std::vector<Pattern> patterns_;
    std::vector<ConnectCommand> before_, now_;  // of the last start, and of this one
    std::string log_;                           // a line for each request of this one: whether it is noted
};

}  // namespace library
