/*
 * Asks for a zone's offset once, when the object is made, and refuses implausible answers, which
 * GetTimeZone turns into an empty result.
 */
#include "library/types/jtime_zone.h"

#include <cstdlib>
#include <utility>

#include "library/native/java_plugin.h"
#include "library/types/errors.h"

namespace library {

JTimeZone::JTimeZone(std::string id) : id_(std::move(id)), utcOffset_(JavaPlugin::GetUtcOffset(id_)) {
    constexpr int64_t minute = 60'000;
    // The limit is 50,400,000 ms; an offset of 5:30 hours, 19,800,000 ms, passes both tests.
    if (utcOffset_ % minute != 0 || std::abs(utcOffset_) > 14 * 60 * minute) {
        throw RangeError("no time zone: " + id_ + " " + std::to_string(utcOffset_));
    }
}

JTimeZone JTimeZone::GetDefault() { return JTimeZone(JavaPlugin::GetDefaultTimeZone()); }

std::optional<JTimeZone> JTimeZone::GetTimeZone(const std::string& id) {
    try {
        return JTimeZone(id);
    } catch (const std::exception&) { return std::nullopt; }
}

}  // namespace library
