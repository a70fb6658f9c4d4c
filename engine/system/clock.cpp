/*
 * Reads the system's clocks, and fills a Locale from the settings or from the machine's time zone.
 */
#include "engine/system/clock.h"

#include <time.h>
#include <unicode/timezone.h>

#include <chrono>
#include <cstdlib>
#include <ctime>
#include <memory>

#include "engine/system/preferences.h"

namespace engine {

int64_t RealClock::UtcMilliseconds() const {
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
}

// Boot time goes on while the machine sleeps, which CLOCK_MONOTONIC does not on Linux.
int64_t RealClock::Ticks() const {
    timespec now{};
    ::clock_gettime(CLOCK_BOOTTIME, &now);
    return int64_t{now.tv_sec} * 1000000000 + now.tv_nsec;
}

Locale ReadLocale(const Preferences& preferences) {
    // Its values stand in for each setting that is absent.
    const Locale standard;
    return {preferences.GetString("host.language", standard.language),
            preferences.GetString("host.country", standard.country),
            preferences.GetString("host.time_zone", standard.time_zone)};
}

void TakeMachinesZone(Locale& locale) {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    // On failure the locale stays as it was.
    if (!::localtime_r(&now, &local)) return;
    // A name that saves and servers understand, in summer and winter. West of Greenwich it has a plus.
    const long hours = local.tm_gmtoff / 3600;
    // The name holds whole hours only, the offset is exact: 19800 seconds east give "Etc/GMT-5"
    // and 19800000 milliseconds.
    locale.time_zone = "Etc/GMT";
    if (hours != 0) locale.time_zone += (hours > 0 ? "-" : "+") + std::to_string(std::abs(hours));
    locale.utc_offset = static_cast<int32_t>(local.tm_gmtoff) * 1000;
}

int32_t GetStandardOffset(std::string_view time_zone) {
    const std::unique_ptr<const icu::TimeZone> zone(
        icu::TimeZone::createTimeZone(icu::UnicodeString::fromUTF8(time_zone)));
    // For an unknown name ICU returns its unknown zone, with offset 0, and not null.
    return zone->getRawOffset();
}

}  // namespace engine
