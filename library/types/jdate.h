// An instant, in milliseconds since 1970-01-01 UTC.
#pragma once

#include <cstdint>

namespace library {

class JDate {
public:
    JDate();  // now
    explicit JDate(int64_t time) { SetTime(time); }

    int64_t GetTime() const { return time_; }
    void SetTime(int64_t time);  // outside the years 1 to 9999: a RangeError
    JDate Clone() const { return *this; }
    bool operator==(const JDate&) const = default;

private:
    int64_t time_ = 0;
};

}  // namespace library
