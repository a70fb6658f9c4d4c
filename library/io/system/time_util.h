// The game's time, and durations and dates as texts and parts. Times are milliseconds since 1970.
#pragma once

#include <cstdint>
#include <string>

namespace library {

class Calendar;
class JCalendar;
class JTimeZone;
class TimeElements;

class TimeUtil {
public:
    TimeUtil() = delete;

    static JTimeZone TimeZone();  // the device's until one is set
    static void SetTimeZone(const JTimeZone& zone);
    static int64_t TimeOffset();  // kept with each save
    static void SetTimeOffset(int64_t offset);

    static int64_t GetTimeMillis();
    static float GetTimeMillisF();  // since the first call

    static std::string GetTimeText(int64_t time, bool digital = false);  // 1日と1時間, or 1d 01:01:01
    // 1:05. The parts asked for are there also when they are 0.
    static std::string GetTimeDigital(int64_t time, bool hour, bool minute);
    // At most `unitMax` units, the last one raised when something below it is cut off. With `fig` the units
    // after the first have two digits, filled with `fill`.
    static std::string GetTimeTextUnit(int64_t time, bool useDay, int32_t unitMax, bool fig, char32_t fill);

    static TimeElements GetTimeElements(int64_t time);
    static Calendar GetCalendar();
    static Calendar GetCalendar(int64_t time);
    static int64_t GetCalendarTime(int32_t year, int32_t month, int32_t day, int32_t hour, int32_t minute,
                                   int32_t second, int32_t ms);  // months from 1
};

// A duration in its parts. A part out of range carries into the others.
class TimeElements {
public:
    TimeElements() = default;
    explicit TimeElements(int64_t milis) { Set(milis); }

    void Set(int64_t milis);
    void Set(int32_t days, int32_t hour, int32_t minute, int32_t second, int32_t milisecond);
    int64_t GetTime() const;

    int32_t Days() const { return days_; }
    int32_t Hour() const { return hour_; }
    int32_t Minute() const { return minute_; }
    int32_t Second() const { return second_; }
    int32_t Milisecond() const { return milisecond_; }
    void SetDays(int32_t value) { Set(value, hour_, minute_, second_, milisecond_); }
    void SetHour(int32_t value) { Set(days_, value, minute_, second_, milisecond_); }
    void SetMinute(int32_t value) { Set(days_, hour_, value, second_, milisecond_); }
    void SetSecond(int32_t value) { Set(days_, hour_, minute_, value, milisecond_); }
    void SetMilisecond(int32_t value) { Set(days_, hour_, minute_, second_, value); }

private:
    int16_t days_ = 0;
    int8_t hour_ = 0;
    int8_t minute_ = 0;
    int8_t second_ = 0;
    int16_t milisecond_ = 0;
};

// A date and time in its parts. Values out of range come back as the date that they mean.
class Calendar {
public:
    Calendar() = default;
    Calendar(int32_t year, int32_t month, int32_t day, int32_t hour, int32_t minute, int32_t second,
             int32_t milisecond) {
        Set(year, month, day, hour, minute, second, milisecond);
    }
    explicit Calendar(const JCalendar& calendar) { Read(calendar); }

    void Set(int32_t year, int32_t month, int32_t day, int32_t hour, int32_t minute, int32_t second,
             int32_t milisecond);
    int64_t GetTime() const;

    int32_t Year() const { return year_; }
    int32_t Month() const { return month_; }  // from 1
    int32_t Day() const { return day_; }
    int32_t Hour() const { return hour_; }
    int32_t Minute() const { return minute_; }
    int32_t Second() const { return second_; }
    int32_t Milisecond() const { return milisecond_; }
    int32_t DeyOfWeek() const { return deyOfWeek_; }  // 0 is Sunday
    void SetYear(int32_t value) { Set(value, month_, day_, hour_, minute_, second_, milisecond_); }
    void SetMonth(int32_t value) { Set(year_, value, day_, hour_, minute_, second_, milisecond_); }
    void SetDay(int32_t value) { Set(year_, month_, value, hour_, minute_, second_, milisecond_); }
    void SetHour(int32_t value) { Set(year_, month_, day_, value, minute_, second_, milisecond_); }
    void SetMinute(int32_t value) { Set(year_, month_, day_, hour_, value, second_, milisecond_); }
    void SetSecond(int32_t value) { Set(year_, month_, day_, hour_, minute_, value, milisecond_); }
    void SetMilisecond(int32_t value) { Set(year_, month_, day_, hour_, minute_, second_, value); }
    void SetDeyOfWeek(int32_t value);  // the next such day, or the same

private:
    void Read(const JCalendar& calendar);

    int16_t year_ = 0;
    int8_t month_ = 0;
    int8_t day_ = 0;
    int8_t hour_ = 0;
    int8_t minute_ = 0;
    int8_t second_ = 0;
    int16_t milisecond_ = 0;
    int8_t deyOfWeek_ = 0;
};

}  // namespace library
