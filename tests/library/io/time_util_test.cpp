/*
 * Checks how durations and dates turn into texts and fields, and how the program's clock follows
 * the time of a server. The fixture gives each test a TestHost, whose clock supplies the device's
 * time. ClockTimeTest adds the clean-up of the shared clock, its callback and the threads.
 * UpdateServerTime may ask the server after it has returned, so the tests sleep before they count
 * the requests.
 */
#include "library/io/system/time_util.h"

#include <gtest/gtest.h>

#include <atomic>
#include <stdexcept>
#include <vector>

#include "engine/system/lockstep.h"
#include "engine/testing/test_host.h"
#include "library/io/system/clock_time.h"
#include "library/io/system/jthread.h"
#include "library/types/errors.h"
#include "library/types/jtime_zone.h"
#include "tests/library/io/kept_config.h"

namespace library {
namespace {

// Times in these tests are counted in milliseconds.
constexpr int64_t SECOND = 1000;
constexpr int64_t MINUTE = 60 * SECOND;
constexpr int64_t HOUR = 60 * MINUTE;
constexpr int64_t DAY = 24 * HOUR;

class TimeTest : public testing::Test {
protected:
    engine::TestHost host_;
};

TEST_F(TimeTest, DurationsAsText) {
    // Two neighbouring units at most are told. With 2 days and a minute the hours are zero, and
    // the minute is not moved up in their place.
    EXPECT_EQ(TimeUtil::GetTimeText(DAY + HOUR + MINUTE + SECOND), "1日と1時間");
    EXPECT_EQ(TimeUtil::GetTimeText(2 * DAY + MINUTE), "2日");
    EXPECT_EQ(TimeUtil::GetTimeText(HOUR + MINUTE), "1時間と1分");
    EXPECT_EQ(TimeUtil::GetTimeText(59 * SECOND), "59秒");
    EXPECT_EQ(TimeUtil::GetTimeText(-5), "0秒");
    EXPECT_EQ(TimeUtil::GetTimeText(DAY + HOUR + MINUTE + SECOND, true), "1d 01:01:01");
    EXPECT_EQ(TimeUtil::GetTimeDigital(65 * SECOND, false, false), "1:05");
    // The first flag forces the hours and the second the minutes. Without them a unit shows only
    // if it is not zero, so 5 seconds are just "05".
    EXPECT_EQ(TimeUtil::GetTimeDigital(65 * SECOND, true, false), "0:01:05");
    EXPECT_EQ(TimeUtil::GetTimeDigital(5 * SECOND, false, true), "0:05");
    EXPECT_EQ(TimeUtil::GetTimeDigital(5 * SECOND, false, false), "05");
}

TEST_F(TimeTest, DurationsInSoManyUnits) {
    // unitMax limits the units, counted from the largest one in use. The last of them is rounded
    // up: 1:01:01 in two units is 1 hour and 02 minutes, and a day and a second become 1 day and 1
    // hour. fig keeps zero units and gives the later ones two digits. A carry may reach the next
    // unit, as 59:30 in one unit becomes 1 hour.
    const struct {
        int64_t time;
        bool useDay;
        int32_t unitMax;
        bool fig;
        const char* text;
    } cases[] = {
        {HOUR + 5 * SECOND, true, 3, true, "1時間00分05秒"},
        {HOUR + 5 * SECOND, true, 3, false, "1時間5秒"},
        {25 * HOUR, false, 2, false, "25時間"},
        {HOUR + MINUTE + SECOND, true, 2, true, "1時間02分"},
        {59 * MINUTE + 30 * SECOND, true, 1, false, "1時間"},
        {DAY + SECOND, true, 2, false, "1日1時間"},
        {0, true, 2, true, "0秒"},
        {HOUR + MINUTE, true, 0, false, "1時間"},
        // What was rounded up is not told once more.
        {HOUR + 59 * MINUTE + 30 * SECOND, true, 2, false, "2時間"},
        {HOUR + 59 * MINUTE + 30 * SECOND, true, 2, true, "2時間00分"},
        {DAY + 23 * HOUR + 30 * MINUTE, true, 2, false, "2日"},
        {DAY + 23 * HOUR + 59 * MINUTE + 30 * SECOND, true, 3, false, "2日"},
        {23 * HOUR + 59 * MINUTE + 30 * SECOND, true, 2, true, "1日00時間"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(TimeUtil::GetTimeTextUnit(c.time, c.useDay, c.unitMax, c.fig, '0'), c.text) << c.time;
    }
}

TEST_F(TimeTest, ElementsCarry) {
    TimeElements elements(DAY + HOUR + MINUTE + SECOND + 1);
    EXPECT_EQ(elements.GetTime(), DAY + HOUR + MINUTE + SECOND + 1);
    // 30 hours are a day and 6 hours, and that day is added to the one already there.
    elements.SetHour(30);
    EXPECT_EQ(elements.Days(), 2);
    EXPECT_EQ(elements.Hour(), 6);
    EXPECT_EQ(TimeUtil::GetTimeElements(-1).GetTime(), 0);
}

TEST_F(TimeTest, CalendarsComeBackNormal) {
    // February 2024 has 29 days, so the 30th becomes March 1, a Friday.
    Calendar calendar(2024, 2, 30, 0, 0, 0, 0);
    EXPECT_EQ(calendar.Month(), 3);
    EXPECT_EQ(calendar.Day(), 1);
    EXPECT_EQ(calendar.DeyOfWeek(), 5);
    calendar.SetDeyOfWeek(5);
    EXPECT_EQ(calendar.Day(), 1);
    // Moves forward only: from Friday the 1st, the next Thursday is the 7th. Asking for the same
    // weekday leaves the date alone.
    calendar.SetDeyOfWeek(4);
    EXPECT_EQ(calendar.Day(), 7);

    TimeUtil::SetTimeZone(JTimeZone("Asia/Tokyo"));
    // Midnight in Tokyo is 15:00 UTC on the day before, so the time zone has to be set before this
    // line.
    EXPECT_EQ(calendar.GetTime(), 1709737200000);
    EXPECT_EQ(TimeUtil::GetCalendar(calendar.GetTime()).Day(), 7);
    EXPECT_EQ(TimeUtil::GetCalendar(-1).Year(), 1970);
}

TEST_F(TimeTest, TheOffsetMovesTheGamesTime) {
    TimeUtil::SetTimeOffset(DAY);
    EXPECT_EQ(TimeUtil::GetTimeMillis(), host_.clock.utc_milliseconds + DAY);
    // The offset is shared by the whole program and would move the time in later tests.
    TimeUtil::SetTimeOffset(0);
}

TEST(ClockTimeCounter, FollowsTheDeviceInSmallSteps) {
    // Starts at 5000 while the device shows 100, so a device time of 400 means 300 more. A gap of
    // 5000 adds just 1000. When the device goes back to 0 the time stands still, but the next step
    // is measured from there and adds 10.
    ClockTimeCounter counter(5000, 100);
    counter.Step(400);
    EXPECT_EQ(counter.Now(), 5300);
    counter.Step(400 + 5000);  // held up
    EXPECT_EQ(counter.Now(), 6300);
    counter.Step(0);  // set back
    EXPECT_EQ(counter.Now(), 6300);
    counter.Step(10);
    EXPECT_EQ(counter.Now(), 6310);
}

// Where the device keeps no clock for the program, as in the editor.
class ClockTimeTest : public TimeTest {
protected:
    ClockTimeTest() {
        Config::NEXA_EDITOR = true;
        Config::PRINT = false;
    }
    // The callbacks hold references to locals of a test body, which are gone by now, so none may
    // stay set for the next test.
    ~ClockTimeTest() override {
        ClockTime::Destroy();
        ClockTime::SetConnectTime(nullptr);
        JThread::EndAll();
    }

    // As a member it is built before the constructor's body changes the flags, and it goes after
    // the destructor's body has run.
    KeptConfig kept_;
};

TEST_F(ClockTimeTest, RunsOnFromTheServersTime) {
    EXPECT_EQ(ClockTime::GetTime(), host_.clock.utc_milliseconds);
    ClockTime::SetTime(5000, 1);
    EXPECT_GE(ClockTime::GetTime(), 5000);
    ClockTime::SetTime(9000, 1);
    EXPECT_EQ(ClockTime::GetTime(), 9000);
}

TEST_F(ClockTimeTest, AsksTheServerOnceItHasAnswered) {
    // Atomic, since this test polls it while a request may be running.
    std::atomic<int> asked = 0;
    ClockTime::SetConnectTime([&] {
        ++asked;
        throw std::runtime_error("404 not found");  // no use to try again
    });
    // Without a time from the server there is nothing to renew, and the update must not ask.
    ClockTime::Destroy();
    ClockTime::UpdateServerTime();
    JThread::Sleep(5);
    EXPECT_EQ(asked, 0);

    ClockTime::SetTime(5000, 1);
    ClockTime::UpdateServerTime();
    // Waits for the first request, at most 5000 short sleeps. The sleep behind the loop leaves
    // time for a second one to show up.
    for (int i = 0; i < 5000 && asked == 0; ++i) JThread::Sleep(1);
    JThread::Sleep(5);
    EXPECT_EQ(asked, 1);
}

TEST_F(ClockTimeTest, AsksAgainUntilTheServerSaysThatItHasNone) {
    engine::Lockstep::Start();
    // The first failure allows another try, the 404 in the second ends the asking. The third is
    // there so that a wrong third call would still find a text.
    const std::vector<const char*> failures = {"Failed to connect to 10.0.40.4 port 4043",
                                               "The requested URL returned error: 404", "never asked"};
    int32_t asked = 0;
    ClockTime::SetConnectTime([&] { throw std::runtime_error(At(failures, asked++)); });
    ClockTime::SetTime(5000, 1000);
    ClockTime::UpdateServerTime();
    // A minute of sleeps leaves room for the retry and for a third request, which must not come.
    for (int second = 0; second < 60; ++second) JThread::Sleep(SECOND);
    EXPECT_EQ(asked, 2);
}

}  // namespace
}  // namespace library
