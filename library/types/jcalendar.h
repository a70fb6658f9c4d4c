// The calendar fields of an instant in a time zone. Months count from 0, weekdays from 1 for Sunday.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

#include "library/types/jdate.h"
#include "library/types/jtime_zone.h"

namespace library {

class JCalendar {
public:
    static constexpr int32_t YEAR = 1;
    static constexpr int32_t MONTH = 2;
    static constexpr int32_t DATE = 5;
    static constexpr int32_t DAY_OF_MONTH = 5;
    static constexpr int32_t DAY_OF_YEAR = 6;
    static constexpr int32_t DAY_OF_WEEK = 7;
    static constexpr int32_t AM_PM = 9;
    static constexpr int32_t HOUR = 10;  // 0 to 11
    static constexpr int32_t HOUR_OF_DAY = 11;
    static constexpr int32_t MINUTE = 12;
    static constexpr int32_t SECOND = 13;
    static constexpr int32_t MILLISECOND = 14;

    enum Weekday : int32_t { SUNDAY = 1, MONDAY, TUESDAY, WEDNESDAY, THURSDAY, FRIDAY, SATURDAY };
    enum Month : int32_t {
        JANUARY,
        FEBRUARY,
        MARCH,
        APRIL,
        MAY,
        JUNE,
        JULY,
        AUGUST,
        SEPTEMBER,
        OCTOBER,
        NOVEMBER,
        DECEMBER
    };
    enum HalfDay : int32_t { AM, PM };

    JCalendar() : JCalendar(JTimeZone::GetDefault()) {}
    explicit JCalendar(JTimeZone zone) : timezone_(std::move(zone)) {}
    static JCalendar GetInstance() { return JCalendar(); }
    static JCalendar GetInstance(JTimeZone zone) { return JCalendar(std::move(zone)); }

    // Another field than those above is an ArgumentError. A value out of its range carries over: the 32nd
    // of January is the 1st of February. A month without that day takes its last one.
    int32_t Get(int32_t field) const;
    void Set(int32_t field, int32_t value);
    void Add(int32_t field, int32_t value) { Set(field, Get(field) + value); }
    // One field after the other, so that the 31st may become another day on the way.
    void Set(int32_t year, int32_t month, int32_t date);
    void Set(int32_t year, int32_t month, int32_t date, int32_t hourOfDay, int32_t minute);
    void Set(int32_t year, int32_t month, int32_t date, int32_t hourOfDay, int32_t minute, int32_t second);
    void Clear();  // the first day of the year 1

    int64_t GetTimeInMillis() const { return date_.GetTime(); }
    void SetTimeInMillis(int64_t millis) { date_.SetTime(millis); }
    JDate GetTime() const { return date_; }
    void SetTime(const JDate& date) { date_ = date; }
    const JTimeZone& GetTimeZone() const { return timezone_; }
    void SetTimeZone(const JTimeZone& zone) { timezone_ = zone; }

    bool After(const JCalendar& when) const { return when.GetTimeInMillis() < GetTimeInMillis(); }
    bool Before(const JCalendar& when) const { return when.GetTimeInMillis() > GetTimeInMillis(); }
    bool operator==(const JCalendar& other) const { return date_ == other.date_; }

    // "[YYYY]/[MM]/[DD] [HH]:[mm]:[ss].[ms] [w]"; also [YY] [M] [D] [H] [h] [ap] [m] [s] [wj] [tz] [date].
    std::string GetString(std::string_view format) const;

    // In the device's zone.
    static std::string Format(int64_t millis, std::string_view format);
    static int64_t StartOfDay(int64_t millis);

private:
    int64_t WallTime() const { return date_.GetTime() + timezone_.UtcOffset(); }
    void SetWallTime(int64_t time) { date_.SetTime(time - timezone_.UtcOffset()); }

    JDate date_;
    JTimeZone timezone_;
};

}  // namespace library
