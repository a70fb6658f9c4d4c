#include "library/native/desktop_device.h"

#include "engine/system/preferences.h"
#include "library/native/fep_panel.h"
#include "library/native/java_plugin.h"
#include "tests/engine/kill_while_writing.h"
#include "tests/engine/temporary_folder.h"
#include "tests/library/native/native_test.h"

namespace library {
namespace {

using testing::ElementsAre;

class DesktopDeviceTest : public NativeTest {
protected:
    DesktopDeviceTest() {
        SetDeviceSide(nullptr);
        VelmoPlugin::Init(nullptr, 0, false);
    }
};

TEST_F(DesktopDeviceTest, DialogsAnswerTheCodeOfTheButton) {
    struct Case {
        int32_t type;
        const char* labels;
        int button;
        int32_t code;
        std::vector<std::string> shown;
    };
    for (const Case& c :
         {Case{0, "", 0, 1, {"了解"}}, Case{2, "a,b", 0, 1, {"a"}}, Case{3, "", 0, 4, {"はい", "いいえ"}},
          Case{3, "a,b", 1, 8, {"a", "b"}}, Case{4, "", 2, 2, {"はい", "いいえ", "中止"}},
          Case{7, "a,b,c", 2, 2, {"a", "b", "c"}}, Case{7, "", 0, 1, {"了解"}}}) {
        host.dialogs.answers = {c.button};
        EXPECT_EQ(VelmoPlugin::ShowDialog(c.type, "title", "text", c.labels), c.code) << c.type << c.labels;
        EXPECT_EQ(host.dialogs.questions.back().buttons, c.shown);
    }
}

TEST_F(DesktopDeviceTest, ServesTheHostThatRunsNow) {
    VelmoPlugin::PutPreference("a", {1});
    {
        engine::TestHost other;
        other.clock.utc_milliseconds += 5000;
        EXPECT_EQ(VelmoPlugin::GetClockTime(), other.clock.utc_milliseconds);
        EXPECT_EQ(VelmoPlugin::GetPreference("a"), std::nullopt);
        VelmoPlugin::PutPreference("a", {2});
    }
    EXPECT_EQ(VelmoPlugin::GetPreference("a"), VelmoPlugin::Bytes{1});
}

TEST_F(DesktopDeviceTest, KeepsPreferencesAndPictures) {
    VelmoPlugin::PutPreference("a,b", {1, 2});
    VelmoPlugin::PutPreference("empty", {});
    SetDeviceSide(nullptr);  // the next run
    EXPECT_EQ(VelmoPlugin::GetPreference("a,b"), (VelmoPlugin::Bytes{1, 2}));
    EXPECT_EQ(VelmoPlugin::GetPreference("empty"), VelmoPlugin::Bytes{});
    EXPECT_THAT(VelmoPlugin::GetPreferenceKeys(), ElementsAre("a,b", "empty"));
    VelmoPlugin::RemovePreference("a,b");
    EXPECT_EQ(VelmoPlugin::GetPreference("a,b"), std::nullopt);

    std::string name;
    EXPECT_TRUE(VelmoPlugin::SaveToSd("shot.png", {3}, &name));
    EXPECT_EQ(VelmoPlugin::ReadFile("/memory/pictures/" + name), VelmoPlugin::Bytes{3});
    EXPECT_FALSE(VelmoPlugin::SaveToSd("../shot.png", {3}));
    host.files.refusal = engine::FileError::Reason::NoSpace;
    EXPECT_FALSE(VelmoPlugin::SaveToSd("full.png", {3}));
    EXPECT_FALSE(VelmoPlugin::FileExists("/etc/passwd"));
    EXPECT_EQ(VelmoPlugin::ReadFile("/etc/passwd"), std::nullopt);
}

TEST_F(DesktopDeviceTest, ClockRunsFromWhereItWasSet) {
    EXPECT_EQ(VelmoPlugin::GetClockTime(), host.clock.utc_milliseconds);
    EXPECT_TRUE(VelmoPlugin::SetClockTime(1000, 10));
    host.clock.Advance(50);
    host.clock.utc_milliseconds -= 3600000;  // the player turns the device's clock
    EXPECT_EQ(VelmoPlugin::GetClockTime(), 1050);
}

TEST_F(DesktopDeviceTest, AnswersEveryQuestionOfTheBridge) {
    EXPECT_EQ(VelmoPlugin::GetSDK(), 30);
    EXPECT_EQ(VelmoPlugin::GetModel(), "Linux");
    EXPECT_EQ(VelmoPlugin::GetPackageName(), "local.miyako.ja");
    EXPECT_THAT(VelmoPlugin::GetBatteryInfo(), ElementsAre(0, 100));
    EXPECT_TRUE(VelmoPlugin::IsOwner());
    EXPECT_TRUE(VelmoPlugin::SupportsDepth24());
    EXPECT_FLOAT_EQ(VelmoPlugin::GetScaleRatio(240, 240), 300);
    EXPECT_TRUE(VelmoPlugin::HasPermission("STORAGE"));
    EXPECT_EQ(VelmoPlugin::CheckAdvertisingId(), 0);
    EXPECT_EQ(VelmoPlugin::GetNotificationFilter(), 3);
    VelmoPlugin::ShowToast("note", 0);
    EXPECT_THAT(host.dialogs.toasts, ElementsAre("note"));
    host.host.locale = {"en", "US", "America/New_York"};
    EXPECT_THAT(JavaPlugin::GetDefaultLocale(), ElementsAre("en", "US"));
    EXPECT_EQ(JavaPlugin::GetDefaultTimeZone(), "America/New_York");
    EXPECT_EQ(JavaPlugin::GetUtcOffset("America/New_York"), -5 * 3600000);
    host.host.locale.utc_offset = -4 * 3600000;  // it is summer there
    EXPECT_EQ(JavaPlugin::GetUtcOffset("America/New_York"), -4 * 3600000);
    EXPECT_EQ(JavaPlugin::GetUtcOffset("Asia/Tokyo"), 9 * 3600000);
    EXPECT_GE(JavaPlugin::TotalMemory(), JavaPlugin::FreeMemory());
    EXPECT_GT(JavaPlugin::FreeMemory(), 0);
    EXPECT_THROW(GetDeviceSide()->CallStatic({"Utility"}, "unknown", {}), ArgumentError);
    EXPECT_THROW(GetDeviceSide()->CallStatic({"Utility"}, "getParam", {5}), ArgumentError);
    EXPECT_THROW(GetDeviceSide()->CallStatic({"Utility"}, "getParam", {}), RangeError);
    VelmoPlugin::Finish();
    EXPECT_TRUE(host.host.quit_requested);
}

TEST_F(DesktopDeviceTest, KillLeavesTheOldOrTheNewPreferences) {
    engine::TemporaryFolder folder;
    const auto start = [&] {  // another run of the program
        SetDeviceSide(nullptr);
        host.host.files = engine::OpenFiles(folder.path);
    };
    const auto write = [&](int i) {
        start();
        const auto value = static_cast<uint8_t>(i);
        VelmoPlugin::PutPreference("key", VelmoPlugin::Bytes(1 + value * 1000u, value));
    };
    engine::KillWhileWriting(20, write, [&] {
        start();
        const auto bytes = VelmoPlugin::GetPreference("key").value();
        ASSERT_FALSE(bytes.empty());
        ASSERT_EQ(bytes, VelmoPlugin::Bytes(1 + bytes[0] * 1000u, bytes[0]));
    });
}

}  // namespace
}  // namespace library
