/*
 * Checks a calendar that shows one instant, in milliseconds since 1970 UTC, as the fields of a
 * time zone. Setting a field moves the instant, with overflow carried into the larger fields,
 * while changing the zone alters only the fields. Months count from 0 in calls but from 1 in text.
 */
#include "library/types/jcalendar.h"

#include <gtest/gtest.h>

#include "engine/testing/test_host.h"
#include "library/types/errors.h"
#include "library/types/text/jlocale.h"

namespace library {
namespace {

class JCalendarTest : public testing::Test {
protected:
    // Set takes no milliseconds, so the time is zeroed first; otherwise the calendar's earlier
    // milliseconds would remain and equal times might not compare equal.
    JCalendar Make(const std::string& zone, int32_t year, int32_t month, int32_t date, int32_t hour = 0,
                   int32_t minute = 0, int32_t second = 0) {
        JCalendar calendar{JTimeZone(zone)};
        calendar.SetTimeInMillis(0);
        calendar.Set(year, month, date, hour, minute, second);
        return calendar;
    }
    static std::string Text(const JCalendar& calendar) { return calendar.GetString("[YYYY]-[M]-[D] [H]:[m]"); }

    engine::TestHost host_;
};

TEST_F(JCalendarTest, FieldsAreThoseOfTheZone) {
    JCalendar tokyo{JTimeZone("Asia/Tokyo")};
    tokyo.SetTimeInMillis(0);
    EXPECT_EQ(tokyo.GetString("[YYYY] [M] [D] [H] [h] [ap] [w] [wj]"), "1970 1 1 9 9 AM Thu. 木");
    EXPECT_EQ(tokyo.Get(JCalendar::DAY_OF_WEEK), JCalendar::THURSDAY);
    EXPECT_EQ(tokyo.Get(JCalendar::DAY_OF_YEAR), 1);

    // The instant stays the same: midnight UTC is 9:00 in Tokyo but 19:00 the day before in New
    // York.
    tokyo.SetTimeZone(JTimeZone("America/New_York"));
    EXPECT_EQ(tokyo.GetString("[YYYY] [M] [D] [H] [h] [ap] [w]"), "1969 12 31 19 7 PM Wed.");
    EXPECT_EQ(tokyo.Get(JCalendar::DAY_OF_YEAR), 365);
}

TEST_F(JCalendarTest, ValuesCarryOver) {
    // Each case starts from 31 January 2024, 10:30, a Wednesday. A month too short for day 31
    // takes its last day, 29 or 28, whereas a date of 32 runs on into February. Weekday 1 is the
    // Sunday that began the week. HOUR counts within the half day, so 12 in the morning is noon.
    const struct {
        int32_t field, value;
        const char* text;
    } cases[] = {
        {JCalendar::MONTH, 1, "2024-2-29 10:30"},       {JCalendar::MONTH, 13, "2025-2-28 10:30"},
        {JCalendar::MONTH, -1, "2023-12-31 10:30"},     {JCalendar::YEAR, 1999, "1999-1-31 10:30"},
        {JCalendar::DATE, 32, "2024-2-1 10:30"},        {JCalendar::DATE, 0, "2023-12-31 10:30"},
        {JCalendar::DAY_OF_WEEK, 1, "2024-1-28 10:30"}, {JCalendar::DAY_OF_YEAR, 60, "2024-2-29 10:30"},
        {JCalendar::AM_PM, 1, "2024-1-31 22:30"},       {JCalendar::HOUR, 12, "2024-1-31 12:30"},
        {JCalendar::HOUR_OF_DAY, 25, "2024-2-1 1:30"},  {JCalendar::MINUTE, -30, "2024-1-31 9:30"},
        {JCalendar::SECOND, 3600, "2024-1-31 11:30"},   {JCalendar::MILLISECOND, 60000, "2024-1-31 10:31"},
    };
    for (const auto& c : cases) {
        // A new calendar for each case keeps one change from affecting the next.
        JCalendar calendar = Make("Asia/Tokyo", 2024, 0, 31, 10, 30);
        calendar.Set(c.field, c.value);
        EXPECT_EQ(Text(calendar), c.text) << c.field << " " << c.value;
    }
    JCalendar calendar = Make("Asia/Tokyo", 2023, 2, 31);
    // Month and day are applied together, so the old day 31 does not push February into March.
    calendar.Set(2023, 1, 15);
    EXPECT_EQ(Text(calendar), "2023-2-15 0:0");
    calendar.Add(JCalendar::DATE, 14);
    EXPECT_EQ(Text(calendar), "2023-3-1 0:0");
}

TEST_F(JCalendarTest, WhatIsNoDateIsAnError) {
    JCalendar calendar = Make("Asia/Tokyo", 2024, 0, 1);
    EXPECT_THROW(calendar.Get(3), ArgumentError);
    EXPECT_THROW(calendar.Set(8, 1), ArgumentError);
    EXPECT_THROW(calendar.Set(JCalendar::YEAR, 10000), RangeError);
    EXPECT_THROW(calendar.Set(JCalendar::YEAR, -2147483647), RangeError);
    EXPECT_THROW(calendar.SetTimeInMillis(INT64_MAX), RangeError);
    // The rejected calls above must leave the date as it was.
    EXPECT_EQ(Text(calendar), "2024-1-1 0:0");
}

TEST_F(JCalendarTest, ClearGoesToTheFirstDay) {
    for (const char* zone : {"Asia/Tokyo", "America/New_York"}) {
        JCalendar calendar = Make(zone, 2024, 0, 1);
        calendar.Clear();
        // This is midnight UTC on 1 January of year 1, 719162 days before 1970. It is the same for
        // both zones, so Clear does not go to local midnight.
        EXPECT_EQ(calendar.GetTimeInMillis(), -62135596800000) << zone;
    }
}

TEST_F(JCalendarTest, Writes) {
    JCalendar calendar = Make("Asia/Tokyo", 2024, 2, 5, 7, 8, 9);
    calendar.Set(JCalendar::MILLISECOND, 10);
    EXPECT_EQ(calendar.GetString("[YYYY]/[MM]/[DD] [HH]:[mm]:[ss].[ms] [w]"), "2024/03/05 07:08:09.010 Tue.");
    // [date] writes the milliseconds, and an unknown mark such as [x] is left as it stands.
    EXPECT_EQ(calendar.GetString("[YY][YY] [tz] [date] [x]"), "2424 Asia/Tokyo 1709590089010 [x]");
    // [h] runs from 0 to 11, so half past noon shows 0, not 12.
    EXPECT_EQ(Make("Asia/Tokyo", 2024, 0, 1, 12, 30).GetString("[h][ap]"), "0PM");
}

TEST_F(JCalendarTest, ComparesInstants) {
    // In January 9:00 in Tokyo is 0:00 in London, so early and same are equal despite different
    // fields and zones. After is strict and is false for equal instants.
    const JCalendar early = Make("Asia/Tokyo", 2024, 0, 1, 9);
    const JCalendar same = Make("Europe/London", 2024, 0, 1, 0);
    const JCalendar late = Make("Europe/London", 2024, 0, 1, 1);
    EXPECT_EQ(early, same);
    EXPECT_TRUE(late.After(early) && early.Before(late) && !early.After(same));
}

TEST(JLocale, WritesAndCompares) {
    EXPECT_EQ(JLocale("ja", "JP").ToString(), "ja-JP");
    // Without a country the hyphen is left out too.
    EXPECT_EQ(JLocale("en").ToString(), "en");
    EXPECT_EQ(JLocale::JAPAN, JLocale("ja", "JP"));
    EXPECT_FALSE(JLocale::JAPAN == JLocale::JAPANESE);
}

}  // namespace
}  // namespace library
