// The door through which most requests go. Each thread's last request is remembered, so that it can ask afterwards what
// went wrong. Any thread.
#pragma once

#include <cstdint>
#include <string>

#include "library/online/transport/reply.h"

namespace library {

class Http {
public:
    Http() = delete;

    static Blocks Connect(const std::string& url, const Body& send, Reply form);
    static void Interrupt();  // every request that runs

    // Of this thread's last request; for a thread without one, of the newest of all. See HttpObject.
    static int32_t GetErrorCode();
    static std::string GetErrorText();
    static std::string GetErrorText2();
    static std::string GetErrorUrl();
    static int32_t PopErrorCode();
    static std::string PopErrorText();
    static std::string PopErrorUrl();

    static std::string GetHttpsUrl(std::string url);  // unchanged unless Config::HTTPS is set

    static inline thread_local bool IsRetryEnable = false;  // of this thread's requests
};

}  // namespace library
