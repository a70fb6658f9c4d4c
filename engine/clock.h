// Time for the whole program. With a fixed clock it advances by whole frames, so that runs repeat.
// Any thread.
#pragma once

#include <cstdint>
#include <string>

namespace engine {

class Clock {
public:
    virtual ~Clock() = default;
    virtual int64_t UtcMilliseconds() const = 0;      // since 1970-01-01
    virtual int64_t Ticks() const = 0;                // steady nanoseconds
    virtual void AdvanceFrame(int milliseconds) = 0;  // does nothing on a real clock
};

// Device settings that the texts and the calendar ask for.
struct Locale {
    std::string language = "ja";
    std::string country = "JP";
    std::string time_zone = "Asia/Tokyo";
};

}  // namespace engine
