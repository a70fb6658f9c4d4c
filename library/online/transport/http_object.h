// One connection: it sends a request, waits for the reply and keeps what went wrong. It serves one request at a time
// and holds up its caller, so it belongs on a worker; Interrupt may come from any thread.
#pragma once

#include <atomic>
#include <cstdint>
#include <mutex>
#include <string>

#include "library/online/transport/reply.h"

namespace library {

class HttpObject {
public:
    explicit HttpObject(bool retryEnable) : IsRetryEnable(retryEnable) {}
    virtual ~HttpObject() = default;

    Blocks Connect(const std::string& url, const Body& send, Reply form);
    void Interrupt() { interrupted_ = true; }
    bool IsConnect() const { return connecting_; }

    // Of the last request.
    int32_t GetErrorCode() const;
    std::string GetErrorText() const;   // for the player; never empty
    std::string GetErrorText2() const;  // the refusal as it came
    std::string GetErrorUrl() const;
    int32_t PopErrorCode();
    std::string PopErrorText();
    std::string PopErrorUrl();

    static std::string GetTimeStampParam();

    // Tells the player that there is no connection. True: he wants to try again.
    enum class Trouble { NoNetwork, NoAnswer };
    static bool AskRetry(Trouble trouble);

    bool IsRetryEnable;   // the player is asked when no answer comes
    bool UseMark = true;  // a body gets the trailer that the game service expects, while Config::POST_MARK is set

private:
    struct Failure {
        int32_t code = HTTP_OK;
        std::string url, text, raw;
    };

    Blocks TryOnce(const std::string& url, const Body& send, Reply form);
    Bytes Fetch(const std::string& url, Body send);
    void SetFailure(Failure failure);

    std::atomic<bool> interrupted_ = false, connecting_ = false;
    mutable std::mutex mutex_;  // of the failure, which other threads may ask for
    Failure failure_;
};

}  // namespace library
