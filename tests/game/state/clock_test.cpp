// The two clocks, which need no play.
#include <gtest/gtest.h>

#include "engine/testing/test_host.h"
#include "game/state/app_data.h"
#include "game/state/timer.h"
#include "library/io/streams/byte_array_stream.h"

namespace game {
namespace {

TEST(GameCalender, SplitsTimeIntoYearsMonthsAndWeeksOfOneDay) {
    // A week lasts one day, 86,400,000 milliseconds. Four make a month and 48 a year, which is
    // 4,147,200,000, and each border is tried from both sides.
    const std::pair<int64_t, const char*> cases[] = {{0, "1/1/1 00:00:00.000"},
                                                     {86399999, "1/1/1 23:59:59.999"},
                                                     {86400000, "1/1/2 00:00:00.000"},
                                                     {4147199999, "1/12/4 23:59:59.999"},
                                                     {4147200000, "2/1/1 00:00:00.000"}};
    for (const auto& [time, text] : cases) EXPECT_EQ(GameCalender(time).ToString(), text);
}

TEST(GameCalender, SettingOnePartKeepsTheOthersAndCarriesWhatIsTooMuch) {
    GameCalender date(3, 5, 4, 10, 20, 9, 42);
    date.SetWeek(2);
    EXPECT_EQ(date.ToString(), "3/5/2 10:20:09.042");
    // Month 13 becomes the first of year 4. Hour 24 then moves week 2 on to week 3, while minutes
    // and the rest stay.
    date.SetMonth(13);
    date.SetHour(24);
    EXPECT_EQ(date.ToString(), "4/1/3 00:20:09.042");
}

TEST(GameCalender, ComparesByTheHour) {
    // One minute short of the hour is too early, and any later date counts as reached, even one
    // with a smaller month.
    EXPECT_FALSE(GameCalender(12, 3, 4, 22, 59).CheckTime(12, 3, 4, 23));
    EXPECT_TRUE(GameCalender(12, 3, 4, 23).CheckTime(12, 3, 4, 23));
    EXPECT_TRUE(GameCalender(13, 1, 1).CheckTime(12, 3, 4, 23));
}

TEST(GameCalender, SpringBeginsInTheThirdMonth) {
    std::string seasons;
    // Months 0 and 13 lie outside the year and fall to winter, like the months next to them.
    for (int32_t month = 0; month <= 13; ++month) seasons += std::to_string(AppData::GetSeason(month));
    EXPECT_EQ(seasons, "33300011122233");
}

TEST(Timer, CountsTheTimeWhileTheGameWasClosedAndCallsUntilItIsHeard) {
    engine::TestHost host;
    library::ByteArrayOutputStream saved;
    const auto before = std::make_shared<Timer>();
    before->Start(TimeManager::HOUR);
    before->Serialize(saved);
    // Only the saved bytes live on, as if the game had been closed.
    before->Dispose();

    host.clock.AdvanceFrame(10 * TimeManager::MINUTE);
    int32_t calls = 0;
    // Answers false to the first call and true to the second; a timer that has been heard must not
    // call again.
    const auto timer = std::make_shared<Timer>([&] { return ++calls == 2; });
    library::ByteArrayInputStream stream(saved.ToByteArray());
    timer->Deserialize(stream);
    TimeManager::Update();
    // The ten minutes went by before this timer was created, so they can only come from the time
    // stored with it.
    EXPECT_EQ(timer->Progress, 10 * TimeManager::MINUTE);

    host.clock.AdvanceFrame(2 * TimeManager::HOUR);
    for (int32_t i = 0; i < 4; ++i) TimeManager::Update();
    // Two hours and ten minutes have passed, but progress stops at the hour that was asked for. Of
    // the four updates only the first two call.
    EXPECT_EQ(timer->Progress, TimeManager::HOUR);
    EXPECT_EQ(calls, 2);
}

TEST(TimeManager, WaitsGrowWithTheLevel) {
    using T = TimeManager;
    EXPECT_EQ(T::GetTime(T::Type::Upgrade, 0), 3 * T::MINUTE);
    EXPECT_EQ(T::GetTime(T::Type::Upgrade, 19), 13 * T::DAY);
    EXPECT_EQ(T::GetTime(T::Type::Upgrade, 21), 15 * T::DAY);
    EXPECT_EQ(T::GetTime(T::Type::Invest, 1), 15 * T::MINUTE);
    EXPECT_EQ(T::GetTime(T::Type::Invest, 4), T::HOUR);
    EXPECT_EQ(T::GetTime(T::Type::Invest, 16), T::DAY);
    EXPECT_EQ(T::GetTime(T::Type::Invest, 99), 7 * T::DAY);
    // Each 180,000 milliseconds begun cost one medal, so a single millisecond more makes two.
    EXPECT_EQ(T::GetSkipTimeMedal(180000), 1);
    EXPECT_EQ(T::GetSkipTimeMedal(180001), 2);
}

}  // namespace
}  // namespace game
