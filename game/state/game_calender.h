// The game's clock. It has no days: a week lasts 24 hours, a month four weeks.
#pragma once

#include <cstdint>
#include <string>

namespace game {

// A time, as milliseconds since year 1 began. Years, months and weeks count from 1.
class GameCalender {
public:
    static constexpr int64_t TIME_SECOND = 1000;
    static constexpr int64_t TIME_MINUTE = 60 * TIME_SECOND;
    static constexpr int64_t TIME_HOUR = 60 * TIME_MINUTE;
    static constexpr int64_t TIME_WEEK = 24 * TIME_HOUR;
    static constexpr int64_t TIME_MONTH = 4 * TIME_WEEK;
    static constexpr int64_t TIME_YEAR = 12 * TIME_MONTH;

    constexpr explicit GameCalender(int64_t time = 0) : time_(time) {}
    constexpr GameCalender(int32_t year, int32_t month, int32_t week, int32_t hour = 0, int32_t minute = 0,
                           int32_t second = 0, int32_t milisecond = 0)
        : time_((year - 1) * TIME_YEAR + (month - 1) * TIME_MONTH + (week - 1) * TIME_WEEK + hour * TIME_HOUR +
                minute * TIME_MINUTE + second * TIME_SECOND + milisecond) {}

    constexpr int64_t GetTimeInMillis() const { return time_; }
    constexpr void SetTimeInMillis(int64_t time) { time_ = time; }

    constexpr int32_t Year() const { return static_cast<int32_t>(time_ / TIME_YEAR) + 1; }
    constexpr int32_t Month() const { return Count(TIME_MONTH, TIME_YEAR) + 1; }
    constexpr int32_t Week() const { return Count(TIME_WEEK, TIME_MONTH) + 1; }
    constexpr int32_t Hour() const { return Count(TIME_HOUR, TIME_WEEK); }
    constexpr int32_t Minute() const { return Count(TIME_MINUTE, TIME_HOUR); }
    constexpr int32_t Second() const { return Count(TIME_SECOND, TIME_MINUTE); }
    constexpr int32_t Milisecond() const { return Count(1, TIME_SECOND); }

    // The other parts stay, but a value out of range carries: month 13 is the first of the next year.
    constexpr void SetYear(int32_t year) { time_ += (year - Year()) * TIME_YEAR; }
    constexpr void SetMonth(int32_t month) { time_ += (month - Month()) * TIME_MONTH; }
    constexpr void SetWeek(int32_t week) { time_ += (week - Week()) * TIME_WEEK; }
    constexpr void SetHour(int32_t hour) { time_ += (hour - Hour()) * TIME_HOUR; }
    constexpr void SetMinute(int32_t minute) { time_ += (minute - Minute()) * TIME_MINUTE; }
    constexpr void SetSecond(int32_t second) { time_ += (second - Second()) * TIME_SECOND; }
    constexpr void SetMilisecond(int32_t milisecond) { time_ += milisecond - Milisecond(); }

    bool CheckTime(int32_t year, int32_t month, int32_t week, int32_t hour) const;  // that hour has begun
    std::string ToString() const;                                                   // "3/4/1 05:07:09.042"

private:
    constexpr int32_t Count(int64_t unit, int64_t within) const { return static_cast<int32_t>(time_ % within / unit); }

    int64_t time_;
};

// The clock of the play in progress.
class HotelTime {
public:
    HotelTime() = delete;

    static int64_t Time();
    static void SetTime(int64_t time);
    static GameCalender Calender() { return GameCalender(Time()); }

    // Night falls with every raid but one of beasts alone, whatever the hour.
    static bool IsDaytime();
    static bool IsNight() { return !IsDaytime(); }
};

}  // namespace game
