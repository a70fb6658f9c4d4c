/*
 * Writes settings through one Preferences object on in-memory files and reads them back through a
 * second one on the same files and name, so that what is compared has gone through the saved
 * bytes. The damage and refusal tests work on those bytes or on the write itself. The rest checks
 * the locale, taken from settings or from the machine's time zone, and a clock that moves only
 * when told.
 */
#include "engine/system/preferences.h"

#include <gmock/gmock.h>

#include "engine/system/clock.h"
#include "engine/system/log.h"
#include "engine/testing/doubles.h"

namespace engine {
namespace {

TEST(Preferences, ComeBackAsTheyWere) {
    MemoryFiles files;
    Preferences saved(files, "p");
    saved.Set("int", -5);
    saved.Set("float", 0.5f);
    // The length is given because the text has a NUL inside: three bytes of UTF-8, the NUL and the
    // newline make 5.
    saved.Set("text", std::string("都\0\n", 5));
    saved.Set("bytes", std::vector<uint8_t>{0, 255});
    saved.Set("gone", 1);
    saved.Save();
    // The key is already in the saved file, so the second save has to drop it again.
    saved.Delete("gone");
    saved.Save();

    const Preferences read(files, "p");
    EXPECT_EQ(read.GetInt("int"), -5);
    EXPECT_EQ(read.GetFloat("float"), 0.5f);
    EXPECT_EQ(read.GetString("text"), std::string("都\0\n", 5));
    EXPECT_EQ(read.GetBytes("bytes"), (std::vector<uint8_t>{0, 255}));
    EXPECT_EQ(read.GetInt("text", 7), 7);  // of another kind
    // ElementsAre minds the order: keys come back sorted, not as they were set.
    EXPECT_THAT(read.Keys(), testing::ElementsAre("bytes", "float", "int", "text"));
}

TEST(Preferences, DamagedFileCountsAsEmpty) {
    MemoryFiles files;
    Preferences saved(files, "p");
    saved.Set("key", std::string("value"));
    saved.Save();
    const std::vector<uint8_t> whole = files.files.at("p");
    const LogSink before = SetLogSink([](std::string_view) {});
    // Each round tries two faults: only the first i bytes, from an empty file up to one byte
    // short, then full length with one bit of byte i flipped. A flipped letter may still read as
    // text, so parsing alone would not notice it.
    for (std::size_t i = 0; i < whole.size(); ++i) {
        files.files["p"] = std::vector<uint8_t>(whole.begin(), whole.begin() + static_cast<std::ptrdiff_t>(i));
        EXPECT_TRUE(Preferences(files, "p").Keys().empty()) << "cut off at " << i;
        files.files["p"] = whole;
        files.files["p"][i] ^= 0x10;
        EXPECT_TRUE(Preferences(files, "p").Keys().empty()) << "changed at " << i;
    }
    // The last fault tried kept the full length, hence the size of the copy.
    EXPECT_EQ(files.files["p.damaged"].size(), whole.size());  // may still be rescued
    SetLogSink(before);
}

TEST(Preferences, RefusedSaveCanBeRepeated) {
    MemoryFiles files;
    Preferences preferences(files, "p");
    preferences.Set("key", 1);
    files.refusal = FileError::Reason::NoSpace;
    EXPECT_THROW(preferences.Save(), FileError);
    files.refusal.reset();
    // Nothing is set in between, so a failed save must leave the change waiting to be written.
    preferences.Save();
    EXPECT_EQ(Preferences(files, "p").GetInt("key"), 1);
}

TEST(Locale, IsJapaneseUnlessASettingSaysOtherwise) {
    MemoryFiles files;
    Preferences preferences(files, "p");
    preferences.Set("host.language", std::string("en"));
    const Locale locale = ReadLocale(preferences);
    EXPECT_EQ(locale.language, "en");
    EXPECT_EQ(locale.country, "JP");
    EXPECT_EQ(locale.time_zone, "Asia/Tokyo");
}

TEST(Locale, KnowsTheMachinesZone) {
    ::setenv("TZ", "XYZ-5:30", 1);  // east of Greenwich
    ::tzset();
    Locale locale;
    TakeMachinesZone(locale);
    // Etc names count their sign the other way, like TZ itself, and know whole hours only. The
    // half hour survives in utc_offset: 330 minutes.
    EXPECT_EQ(locale.time_zone, "Etc/GMT-5");
    EXPECT_EQ(locale.utc_offset, 330 * 60000);
    ::unsetenv("TZ");
    ::tzset();
}

TEST(Clock, FixedOneMovesByFrames) {
    FixedClock clock(1000);
    clock.AdvanceFrame(50);
    EXPECT_EQ(clock.UtcMilliseconds(), 1050);
    // Ticks are nanoseconds and start at 0, not at the 1000 given to the clock.
    EXPECT_EQ(clock.Ticks(), 50'000'000);
}

}  // namespace
}  // namespace engine
