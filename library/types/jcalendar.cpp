/*
 * Splits an instant into calendar fields and moves it to other ones. Get reads the wall time,
 * which is the stored UTC time plus the zone's offset. Set asks Get how far the field is from the
 * wanted value and shifts the wall time by that much, so each change builds on the one before. The
 * longer Set overloads, StartOfDay and GetString are chains of these two, and the new time ends up
 * in JDate, which refuses years outside its range.
 */
#include "library/types/jcalendar.h"

#include <algorithm>
#include <array>
#include <chrono>

#include "library/io/string_util.h"
#include "library/types/errors.h"

namespace library {

namespace {

using std::chrono::days;
using std::chrono::floor;
using std::chrono::milliseconds;
using std::chrono::month;
using std::chrono::sys_days;
using std::chrono::sys_time;
using std::chrono::weekday;
using std::chrono::year;
using std::chrono::year_month;
using std::chrono::year_month_day;

constexpr int64_t SECOND_MS = 1000;
constexpr int64_t MINUTE_MS = 60 * SECOND_MS;
constexpr int64_t HOUR_MS = 60 * MINUTE_MS;
constexpr int64_t DAY_MS = 24 * HOUR_MS;
// The last year allowed; it has to agree with the limit that JDate::SetTime enforces.
constexpr int64_t YEARS = 9999;

constexpr std::array<std::string_view, 7> ENGLISH_DAYS = {"Sun.", "Mon.", "Tue.", "Wed.", "Thu.", "Fri.", "Sat."};
constexpr std::array<std::string_view, 7> JAPANESE_DAYS = {"日", "月", "火", "水", "木", "金", "土"};

constexpr int64_t ToMilliseconds(sys_days day) { return milliseconds(day.time_since_epoch()).count(); }

// Rounds towards the past, so that -1 ms belongs to December 31, 1969 and not to January 1, 1970.
sys_days DayOf(int64_t time) { return floor<days>(sys_time<milliseconds>(milliseconds(time))); }

// The same day and hour so many months later, or the last day of that month.
int64_t AddMonths(int64_t time, int64_t count) {
    const sys_days day = DayOf(time);
    const year_month_day date(day);
    // Months counted from the year 0. January 31, 2023 plus one month is 2023 * 12 + 0 + 1 =
    // 24277, which splits into the year 2023 and month 2, and the day drops to 28.
    const int64_t month_index = int{date.year()} * int64_t{12} + unsigned{date.month()} - 1 + count;
    // An index below 12 would be the year 0. Checking first also keeps negative numbers out of the
    // division and remainder below.
    if (month_index < 12 || month_index >= (YEARS + 1) * 12) throw RangeError("no such year");
    const year_month wanted =
        year(static_cast<int>(month_index / 12)) / month(static_cast<unsigned>(month_index % 12 + 1));
    const auto last = (wanted / std::chrono::last).day();
    return ToMilliseconds(wanted / std::min(date.day(), last)) + time - ToMilliseconds(day);
}

std::string TwoDigits(int32_t number) { return StringUtil::Format(number, 2, U'0'); }

}  // namespace

int32_t JCalendar::Get(int32_t field) const {
    const int64_t time = WallTime();
    const sys_days day = DayOf(time);
    const year_month_day date(day);
    // Never negative, even before 1970, because DayOf rounds down.
    const int64_t time_of_day = time - ToMilliseconds(day);
    const auto hour = static_cast<int32_t>(time_of_day / HOUR_MS);
    switch (field) {
    case YEAR: return int{date.year()};
    case MONTH: return static_cast<int32_t>(unsigned{date.month()}) - 1;
    case DATE: return static_cast<int32_t>(unsigned{date.day()});
    case DAY_OF_YEAR: return static_cast<int32_t>((day - sys_days(date.year() / 1 / 1)).count()) + 1;
    case DAY_OF_WEEK: return static_cast<int32_t>(weekday(day).c_encoding()) + 1;
    case AM_PM: return hour > 11 ? PM : AM;
    // Midnight and noon both give 0, not 12; AM_PM tells them apart.
    case HOUR: return hour % 12;
    case HOUR_OF_DAY: return hour;
    case MINUTE: return static_cast<int32_t>(time_of_day / MINUTE_MS % 60);
    case SECOND: return static_cast<int32_t>(time_of_day / SECOND_MS % 60);
    case MILLISECOND: return static_cast<int32_t>(time_of_day % SECOND_MS);
    default: throw ArgumentError("no calendar field " + std::to_string(field));
    }
}

void JCalendar::Set(int32_t field, int32_t value) {
    // Get throws for an unknown field, so the default case below is reached by MILLISECOND alone.
    // A value out of range simply makes a longer shift: DATE 32 on January 10 moves 22 days, to
    // February 1.
    const int64_t change = int64_t{value} - Get(field);
    switch (field) {
    case YEAR: SetWallTime(AddMonths(WallTime(), change * 12)); break;
    case MONTH: SetWallTime(AddMonths(WallTime(), change)); break;
    case DATE:
    case DAY_OF_YEAR:
    // A weekday is sought within the week from Sunday to Saturday, so the shift may go back as
    // well as forward.
    case DAY_OF_WEEK: SetWallTime(WallTime() + change * DAY_MS); break;
    case AM_PM: SetWallTime(WallTime() + change * 12 * HOUR_MS); break;
    case HOUR:
    // The change is measured in the field itself, so HOUR from 0 to 11 stays within the same half
    // of the day.
    case HOUR_OF_DAY: SetWallTime(WallTime() + change * HOUR_MS); break;
    case MINUTE: SetWallTime(WallTime() + change * MINUTE_MS); break;
    case SECOND: SetWallTime(WallTime() + change * SECOND_MS); break;
    default: SetWallTime(WallTime() + change); break;
    }
}

void JCalendar::Set(int32_t year, int32_t month, int32_t date) {
    Set(YEAR, year);
    Set(MONTH, month);
    // The date has to come last, as the steps before may shorten the day: from January 31, month 1
    // leads to the end of February, and only then does date 15 give the 15th.
    Set(DATE, date);
}

// Seconds and milliseconds keep their old values.
void JCalendar::Set(int32_t year, int32_t month, int32_t date, int32_t hourOfDay, int32_t minute) {
    Set(year, month, date);
    Set(HOUR_OF_DAY, hourOfDay);
    Set(MINUTE, minute);
}

void JCalendar::Set(int32_t year, int32_t month, int32_t date, int32_t hourOfDay, int32_t minute, int32_t second) {
    Set(year, month, date, hourOfDay, minute);
    Set(SECOND, second);
}

void JCalendar::Clear() {
    constexpr int64_t first = ToMilliseconds(year(1) / 1 / 1);
    // With a zone behind the default one the sum falls before the year 1, which SetTime would
    // refuse; max holds it at the limit.
    date_.SetTime(std::max(first, first + timezone_.UtcOffset() - JTimeZone::GetDefault().UtcOffset()));
}

std::string JCalendar::GetString(std::string_view format) const {
    const auto day = static_cast<std::size_t>(Get(DAY_OF_WEEK) - 1);
    // All values are worked out on each call, whether or not the format asks for them. [date] is
    // the plain UTC time, without the zone's offset.
    const std::pair<std::string_view, std::string> tokens[] = {
        {"[YYYY]", StringUtil::Format(Get(YEAR), 4, U'0')},
        {"[YY]", TwoDigits(Get(YEAR) % 100)},
        {"[MM]", TwoDigits(Get(MONTH) + 1)},
        {"[M]", std::to_string(Get(MONTH) + 1)},
        {"[DD]", TwoDigits(Get(DATE))},
        {"[D]", std::to_string(Get(DATE))},
        {"[HH]", TwoDigits(Get(HOUR_OF_DAY))},
        {"[H]", std::to_string(Get(HOUR_OF_DAY))},
        {"[hh]", TwoDigits(Get(HOUR))},
        {"[h]", std::to_string(Get(HOUR))},
        {"[ap]", Get(AM_PM) == PM ? "PM" : "AM"},
        {"[mm]", TwoDigits(Get(MINUTE))},
        {"[m]", std::to_string(Get(MINUTE))},
        {"[ss]", TwoDigits(Get(SECOND))},
        {"[s]", std::to_string(Get(SECOND))},
        {"[ms]", StringUtil::Format(Get(MILLISECOND), 3, U'0')},
        {"[w]", std::string(ENGLISH_DAYS[day])},
        {"[wj]", std::string(JAPANESE_DAYS[day])},
        {"[we]", std::string(ENGLISH_DAYS[day])},
        {"[tz]", timezone_.GetID()},
        {"[tzs]", timezone_.GetID()},
        {"[tzd]", timezone_.GetID()},
        {"[date]", std::to_string(GetTimeInMillis())},
    };
    std::string text(format);
    // The brackets are part of the token, so [M] is not found inside [MM].
    for (const auto& [token, value] : tokens) text = StringUtil::Replace(text, token, value);
    return text;
}

std::string JCalendar::Format(int64_t millis, std::string_view format) {
    JCalendar calendar;
    calendar.SetTimeInMillis(millis);
    return calendar.GetString(format);
}

int64_t JCalendar::StartOfDay(int64_t millis) {
    JCalendar calendar;
    calendar.SetTimeInMillis(millis);
    // Each field is lowered to 0 in wall time, so the result is midnight in the default zone,
    // returned as UTC milliseconds.
    for (const int32_t field : {HOUR_OF_DAY, MINUTE, SECOND, MILLISECOND}) calendar.Set(field, 0);
    return calendar.GetTimeInMillis();
}

}  // namespace library
