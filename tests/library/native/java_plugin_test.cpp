#include "library/native/java_plugin.h"

#include "tests/library/native/native_test.h"

namespace library {
namespace {

using JavaPluginTest = NativeTest;

TEST_F(JavaPluginTest, KnowsTheZonesByTheirExactId) {
    constexpr int32_t MINUTE = 60000;
    for (const auto& [zone, minutes] :
         {std::pair("Asia/Tokyo", 540), std::pair("Europe/Istanbul", 180), std::pair("Europe/Kyiv", 120),
          std::pair("Etc/GMT+12", -720), std::pair("Pacific/Kiritimati", 840), std::pair("asia/tokyo", 0),
          std::pair("", 0), std::pair("Asia/Tokyo Asia/Seoul", 0)}) {
        EXPECT_EQ(JavaPlugin::GetUtcOffset(zone), minutes * MINUTE) << zone;
    }
}

TEST_F(JavaPluginTest, OnlyWithoutADeviceIsItJapanese) {
    device->SetAction("getDefault", [](const JValues&) -> JValue { throw IoError("broken"); });
    EXPECT_THROW(JavaPlugin::GetDefaultLocale(), IoError);
    Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
    EXPECT_THAT(JavaPlugin::GetDefaultLocale(), testing::ElementsAre("ja", "JP"));
    EXPECT_EQ(JavaPlugin::GetDefaultTimeZone(), "Asia/Tokyo");
    EXPECT_EQ(JavaPlugin::TotalMemory(), 0);
}

}  // namespace
}  // namespace library
