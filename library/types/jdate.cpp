/*
 * Holds an instant in milliseconds since 1970, by default the current time. SetTime checks before
 * it stores, so a refused time leaves the old one in place.
 */
#include "library/types/jdate.h"

#include <chrono>

#include "library/io/system/jsystem.h"
#include "library/types/errors.h"

namespace library {

namespace {

using std::chrono::milliseconds;
using std::chrono::sys_days;
using std::chrono::year;

constexpr int64_t InMilliseconds(sys_days day) { return milliseconds(day.time_since_epoch()).count(); }
constexpr int64_t FIRST = InMilliseconds(year(1) / 1 / 1);
// Exclusive: the last millisecond of 9999 is still allowed.
constexpr int64_t END = InMilliseconds(year(10000) / 1 / 1);

}  // namespace

JDate::JDate() : time_(JSystem::CurrentTimeMillis()) {}

void JDate::SetTime(int64_t time) {
    if (time < FIRST || time >= END) throw RangeError("no date: " + std::to_string(time));
    time_ = time;
}

}  // namespace library
