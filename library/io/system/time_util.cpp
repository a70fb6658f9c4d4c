#include "library/io/system/time_util.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <mutex>
#include <optional>

#include "engine/host.h"
#include "library/io/system/clock_time.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/types/jcalendar.h"

namespace library {

namespace {

constexpr int64_t SECOND_MS = 1000;
constexpr int64_t MINUTE_MS = 60 * SECOND_MS;
constexpr int64_t HOUR_MS = 60 * MINUTE_MS;
constexpr int64_t DAY_MS = 24 * HOUR_MS;

struct Zone {
    std::mutex mutex;
    std::optional<JTimeZone> zone;
};

Zone& TheZone() {
    static Zone* const zone = new Zone;
    return *zone;
}

std::atomic<int64_t> time_offset = 0;

struct Duration {
    int64_t days, hours, minutes, seconds;
    explicit Duration(int64_t time)
        : days(time / DAY_MS),
          hours(time / HOUR_MS % 24),
          minutes(time / MINUTE_MS % 60),
          seconds(time / SECOND_MS % 60) {}
};

std::string TwoDigits(int64_t number) { return StringUtil::Format(number, 2, U'0'); }

std::string Clock(const Duration& d) {
    return TwoDigits(d.hours) + ":" + TwoDigits(d.minutes) + ":" + TwoDigits(d.seconds);
}

std::string Days(const Duration& d) { return std::to_string(d.days) + "d "; }

// Day, hour, minute, second.
constexpr std::size_t UNITS = 4;
constexpr std::array<std::string_view, UNITS> UNIT_TEXTS = {"<0>日", "<0>時間", "<0>分", "<0>秒"};

struct Units {
    std::array<int64_t, UNITS> sizes = {86400, 3600, 60, 1};  // seconds; 0 is left out
    std::array<int64_t, UNITS> counts{};
    std::array<int64_t, UNITS> rests{};  // what the unit and those below it have to tell, in seconds

    Units(int64_t seconds, bool useDay) {
        if (!useDay) sizes[0] = 0;
        for (std::size_t i = useDay ? 0 : 1; i < UNITS; ++i) {
            counts[i] = seconds / sizes[i];
            rests[i] = seconds;
            seconds %= sizes[i];
        }
    }

    // The unit at which a text of so many units ends; UNITS when it has fewer.
    std::size_t FindLast(int32_t unitMax) const {
        int32_t shown = 0;
        for (std::size_t i = 0; i < UNITS; ++i) {
            if (shown == 0 && counts[i] <= 0) continue;
            if (++shown == unitMax) return i;
        }
        return UNITS;
    }

    // Counts one more, and nothing below it any more.
    void Raise(std::size_t i) {
        ++counts[i];
        std::fill(counts.begin() + static_cast<std::ptrdiff_t>(i) + 1, counts.end(), 0);
        std::fill(rests.begin() + static_cast<std::ptrdiff_t>(i) + 1, rests.end(), 0);
        for (; i > 0 && sizes[i - 1] > 0 && sizes[i] * counts[i] >= sizes[i - 1]; --i) {
            ++counts[i - 1];
            counts[i] = rests[i] = 0;
        }
    }

    void RoundUp(int32_t unitMax) {
        for (;;) {
            const std::size_t last = FindLast(unitMax);
            if (last == UNITS || counts[last] * sizes[last] >= rests[last]) return;
            Raise(last);
        }
    }
};

}  // namespace

JTimeZone TimeUtil::TimeZone() {
    Zone& zone = TheZone();
    {
        const std::lock_guard lock(zone.mutex);
        if (zone.zone) return *zone.zone;
    }
    const JTimeZone asked = JTimeZone::GetDefault();  // without the lock: the main thread may have to answer
    const std::lock_guard lock(zone.mutex);
    if (!zone.zone) zone.zone = asked;
    return *zone.zone;
}

void TimeUtil::SetTimeZone(const JTimeZone& zone) {
    const std::lock_guard lock(TheZone().mutex);
    TheZone().zone = zone;
}

int64_t TimeUtil::TimeOffset() { return time_offset; }

void TimeUtil::SetTimeOffset(int64_t offset) { time_offset = offset; }

int64_t TimeUtil::GetTimeMillis() { return ClockTime::GetTime() + TimeOffset(); }

float TimeUtil::GetTimeMillisF() {
    static const int64_t start = engine::GetHost().clock->Ticks();
    return static_cast<float>(static_cast<double>(engine::GetHost().clock->Ticks() - start) / 1e6);
}

std::string TimeUtil::GetTimeText(int64_t time, bool digital) {
    const Duration d(std::max<int64_t>(time, 0));
    if (digital) return (d.days > 0 ? Days(d) : "") + Clock(d);
    const auto join = [](std::string first, std::string_view second, int64_t count) {
        return count == 0 ? first : first + Language::LT(second, count);
    };
    if (d.days > 0) return join(Language::LT("<0>日", d.days), "と<0>時間", d.hours);
    if (d.hours > 0) return join(Language::LT("<0>時間", d.hours), "と<0>分", d.minutes);
    if (d.minutes > 0) return join(Language::LT("<0>分", d.minutes), "と<0>秒", d.seconds);
    return Language::LT("<0>秒", d.seconds);
}

std::string TimeUtil::GetTimeDigital(int64_t time, bool hour, bool minute) {
    const Duration d(std::max<int64_t>(time, 0));
    if (d.days > 0) return Days(d) + Clock(d);
    if (d.hours > 0 || hour) return std::to_string(d.hours) + ":" + TwoDigits(d.minutes) + ":" + TwoDigits(d.seconds);
    if (d.minutes > 0 || minute) return std::to_string(d.minutes) + ":" + TwoDigits(d.seconds);
    return TwoDigits(d.seconds);
}

std::string TimeUtil::GetTimeTextUnit(int64_t time, bool useDay, int32_t unitMax, bool fig, char32_t fill) {
    Units units(std::max<int64_t>(time, 0) / SECOND_MS, useDay);
    units.RoundUp(unitMax);
    std::string text;
    int32_t written = 0;
    for (std::size_t i = 0; i < UNITS && (written == 0 || written < unitMax); ++i) {
        const bool pad = fig && written > 0;
        const bool must = pad || (written == 0 && i == UNITS - 1);
        if (!must && units.counts[i] == 0) continue;
        if (written > 0 && !Language::Japanese()) text += ' ';
        text += Language::LT(UNIT_TEXTS[i], StringUtil::Format(units.counts[i], pad ? 2 : 0, fill));
        ++written;
    }
    return text;
}

TimeElements TimeUtil::GetTimeElements(int64_t time) { return TimeElements(std::max<int64_t>(time, 0)); }

Calendar TimeUtil::GetCalendar() { return GetCalendar(GetTimeMillis()); }

Calendar TimeUtil::GetCalendar(int64_t time) {
    JCalendar calendar(TimeZone());
    calendar.SetTimeInMillis(std::max<int64_t>(time, 0));
    return Calendar(calendar);
}

int64_t TimeUtil::GetCalendarTime(int32_t year, int32_t month, int32_t day, int32_t hour, int32_t minute,
                                  int32_t second, int32_t ms) {
    JCalendar calendar(TimeZone());
    calendar.SetTimeInMillis(GetTimeMillis());
    calendar.Set(year, month - 1, day, hour, minute, second);
    calendar.Set(JCalendar::MILLISECOND, ms);
    return calendar.GetTimeInMillis();
}

void TimeElements::Set(int64_t milis) {
    days_ = static_cast<int16_t>(milis / DAY_MS);
    hour_ = static_cast<int8_t>(milis / HOUR_MS % 24);
    minute_ = static_cast<int8_t>(milis / MINUTE_MS % 60);
    second_ = static_cast<int8_t>(milis / SECOND_MS % 60);
    milisecond_ = static_cast<int16_t>(milis % SECOND_MS);
}

void TimeElements::Set(int32_t days, int32_t hour, int32_t minute, int32_t second, int32_t milisecond) {
    Set(days * DAY_MS + hour * HOUR_MS + minute * MINUTE_MS + second * SECOND_MS + milisecond);
}

int64_t TimeElements::GetTime() const {
    return days_ * DAY_MS + hour_ * HOUR_MS + minute_ * MINUTE_MS + second_ * SECOND_MS + milisecond_;
}

void Calendar::Set(int32_t year, int32_t month, int32_t day, int32_t hour, int32_t minute, int32_t second,
                   int32_t milisecond) {
    JCalendar calendar;
    calendar.Set(year, month - 1, day, hour, minute, second);
    calendar.Set(JCalendar::MILLISECOND, milisecond);
    Read(calendar);
}

void Calendar::Read(const JCalendar& calendar) {
    year_ = static_cast<int16_t>(calendar.Get(JCalendar::YEAR));
    month_ = static_cast<int8_t>(calendar.Get(JCalendar::MONTH) + 1);
    day_ = static_cast<int8_t>(calendar.Get(JCalendar::DATE));
    deyOfWeek_ = static_cast<int8_t>(calendar.Get(JCalendar::DAY_OF_WEEK) - 1);
    hour_ = static_cast<int8_t>(calendar.Get(JCalendar::HOUR_OF_DAY));
    minute_ = static_cast<int8_t>(calendar.Get(JCalendar::MINUTE));
    second_ = static_cast<int8_t>(calendar.Get(JCalendar::SECOND));
    milisecond_ = static_cast<int16_t>(calendar.Get(JCalendar::MILLISECOND));
}

int64_t Calendar::GetTime() const {
    return TimeUtil::GetCalendarTime(year_, month_, day_, hour_, minute_, second_, milisecond_);
}

void Calendar::SetDeyOfWeek(int32_t value) { SetDay(day_ + (value - deyOfWeek_ + 7) % 7); }

}  // namespace library
