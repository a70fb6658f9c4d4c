#include "library/native/velmo_plugin.h"

#include <chrono>
#include <thread>

#include "library/io/nexa_util.h"
#include "library/language/language.h"
#include "library/native/bridge_application.h"
#include "library/native/display_metrics.h"
#include "library/native/fep_panel.h"
#include "library/native/plugin_base.h"
#include "library/types/geometry/alignment.h"
#include "library/types/geometry/size.h"
#include "tests/engine/temporary_folder.h"
#include "tests/library/native/native_test.h"

namespace library {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Call = RecordingDevice::Call;

class Application : public BridgeApplication {
public:
    float ratio = 100;
    int32_t frames = 1;
    bool limited = false;
    float GetResolutionScaleRatio() const override { return ratio; }
    int32_t GetTotalFrames() const override { return frames; }
    bool IsScreenLimited() const override { return limited; }
};

class VelmoPluginTest : public NativeTest {
protected:
    Application application;
};

TEST_F(VelmoPluginTest, TellsTheDeviceAtStartAndEnd) {
    VelmoPlugin::Init(&application, 1, true);
    VelmoPlugin::Finish();
    EXPECT_THAT(device->TakeCalls(), ElementsAre(Call{"init", {1, true}},
                                                 Call{"setParam", {std::string("NEXA_VERSION"), NexaUtil::NexaVersion}},
                                                 Call{"finish", {}}));
}

TEST_F(VelmoPluginTest, AsksNobodyOutsideAnAndroidRun) {
    Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
    Init();
    EXPECT_EQ(VelmoPlugin::GetSDK(), 21);
    EXPECT_EQ(VelmoPlugin::GetRelease(), "5.0");
    EXPECT_TRUE(VelmoPlugin::HasPermission("STORAGE"));
    EXPECT_FALSE(VelmoPlugin::SetClockTime(1, 10));
    EXPECT_EQ(VelmoPlugin::GetPreference("key"), std::nullopt);
    EXPECT_EQ(VelmoPlugin::GetAppWidth(), 1280);
    EXPECT_EQ(VelmoPlugin::GetScaleRatio(240, 240), 300);
    VelmoPlugin::SendNotification(0, "", "");
    EXPECT_THAT(device->TakeCalls(), IsEmpty());
}

TEST_F(VelmoPluginTest, AnswersWithoutACallWhereTheArgumentsDecide) {
    Init();
    VelmoPlugin::CancelNotifications(false, false);
    VelmoPlugin::RequestPermission2("");
    EXPECT_TRUE(VelmoPlugin::HasPermission(""));
    EXPECT_FALSE(VelmoPlugin::CheckPermissionConfirmAfter(""));
    Config::GUI_DIALOG = true;
    EXPECT_EQ(VelmoPlugin::ShowDialog(3, "", "", ""), -1);
    EXPECT_THAT(device->TakeCalls(), IsEmpty());
}

TEST_F(VelmoPluginTest, ReadsTheReleaseAsANumber) {
    for (const auto& [release, number] :
         {std::pair("9", "9"), std::pair("8.1.0", "8.1.0"), std::pair("R8.1 b", "8.1"), std::pair("preview", "7.0")}) {
        device->SetAnswer("RELEASE", std::string(release));
        Init();
        EXPECT_EQ(VelmoPlugin::GetReleaseNumber(), number);
        VelmoPlugin::GetRelease();
        EXPECT_EQ(device->TakeCalls().size(), 1u) << "read once";
    }
}

TEST_F(VelmoPluginTest, StatusBarCountsOnOldDevicesOnly) {
    const std::string version = NexaUtil::NexaVersion;
    struct Case {
        int32_t sdk;
        const char* engine;
        int32_t bar, expected;
    };
    for (const Case& c :
         {Case{25, "5.3.0", 40, 20}, Case{25, "5.2.9", 40, 0}, Case{25, "5.3.0", -40, 0}, Case{26, "5.3.0", 40, 0}}) {
        device->SetAnswer("SDK_INT", c.sdk);
        device->SetAnswer("getStatusBarHeight", c.bar);
        NexaUtil::NexaVersion = c.engine;
        application.ratio = 50;
        Init(&application);
        EXPECT_EQ(VelmoPlugin::GetStatusBarHeight(), c.expected) << c.sdk << ' ' << c.engine << ' ' << c.bar;
    }
    NexaUtil::NexaVersion = version;
}

TEST_F(VelmoPluginTest, AppSizeTurnsWithTheScreenOnce) {
    device->SetAnswer("getAppWidth", 1280);
    device->SetAnswer("getAppHeight", 700);
    Init();
    EXPECT_EQ(VelmoPlugin::GetAppWidth(), 1280);
    EXPECT_EQ(VelmoPlugin::GetAppHeight(), 700);
    host.screen.SetSize(720, 1280);
    VelmoPlugin::UpdateAppSize();
    VelmoPlugin::UpdateAppSize();
    EXPECT_EQ(VelmoPlugin::GetAppWidth(), 700);
    EXPECT_EQ(VelmoPlugin::GetAppHeight(), 1280);
}

TEST_F(VelmoPluginTest, ScaleRatioIsReadOnceAFrame) {
    device->SetAnswer("getAppWidth", 1280);
    device->SetAnswer("getAppHeight", 720);
    device->SetAnswer("getScaleRatio", 300.0f);
    Init(&application);
    const auto count = [&] {
        int asked = 0;
        for (const Call& call : device->TakeCalls()) asked += call.method == "getScaleRatio";
        return asked;
    };
    EXPECT_EQ(VelmoPlugin::GetScaleRatio(240, 240), 300);
    EXPECT_EQ(VelmoPlugin::GetScaleRatio(240, 240), 300);
    EXPECT_EQ(count(), 1);
    ++application.frames;
    VelmoPlugin::GetScaleRatio(240, 240);
    EXPECT_EQ(count(), 1);
    VelmoPlugin::GetScaleRatio(480, 240);
    EXPECT_EQ(count(), 1);
}

TEST_F(VelmoPluginTest, LimitsTheWidthOfAWindow) {
    application.limited = true;
    Init(&application);
    host.screen.SetSize(1080, 2400);
    EXPECT_EQ(VelmoPlugin::GetSteamScreenSize(), Size(1080, 810));
    host.screen.SetSize(3000, 1000);
    EXPECT_EQ(VelmoPlugin::GetSteamScreenSize(), Size(2500, 1000));
    application.limited = false;
    EXPECT_EQ(VelmoPlugin::GetSteamScreenSize(), Size(3000, 1000));
}

TEST_F(VelmoPluginTest, OneModelHasASafeArea) {
    device->SetAnswer("MODEL", std::string("CPH1851"));
    Init();
    EXPECT_THAT(VelmoPlugin::GetSafeArea().value(), ElementsAre(44, 0, 44, 21));
    EXPECT_EQ(VelmoPlugin::GetSensorHousing(), Alignment::Left);
    host.screen.SetSize(720, 1280);
    EXPECT_THAT(VelmoPlugin::GetSafeArea().value(), ElementsAre(0, 44, 0, 34));
    device->SetAnswer("MODEL", std::string("Linux"));
    EXPECT_EQ(VelmoPlugin::GetSafeArea(), std::nullopt);
    EXPECT_EQ(VelmoPlugin::GetSensorHousing(), Alignment::None);
}

TEST_F(VelmoPluginTest, PreferenceKeysBelongToTheirProgram) {
    device->SetAnswer("getPreferenceKeys", std::string(R"("0000","A/0000","B/1")"));
    Init();
    EXPECT_THAT(VelmoPlugin::GetPreferenceKeys(), ElementsAre("0000"));
    Config::ROOT_FOLDER = "A/";
    EXPECT_THAT(VelmoPlugin::GetPreferenceKeys(), ElementsAre("A/0000"));
    device->TakeCalls();
    VelmoPlugin::PutPreference("0000", {1});
    EXPECT_EQ(VelmoPlugin::GetPreference("0000"), std::nullopt);
    EXPECT_THAT(device->TakeCalls(), ElementsAre(Call{"putPreference", {std::string("A/0000"), VelmoPlugin::Bytes{1}}},
                                                 Call{"existPreference", {std::string("A/0000")}}));
}

TEST_F(VelmoPluginTest, CopiesAFolderWholeOrNotAtAll) {
    Init();
    host.files.files = {{"rs/0000", {1}}, {"rs/sub/1", {2}}, {"old/x", {3}}};
    VelmoPlugin::CopyDirectory("missing", "old");
    for (const auto& [from, to] : {std::pair("rs", "rs"), std::pair("rs", "rs/sub"), std::pair("rs/sub", "rs"),
                                   std::pair("rs", "/memory/rs/"), std::pair("rs", "/elsewhere")}) {
        EXPECT_THROW(VelmoPlugin::CopyDirectory(from, to), ArgumentError) << from << ' ' << to;
    }
    EXPECT_EQ(host.files.files.size(), 3u);
    VelmoPlugin::CopyDirectory("/memory/rs", "old");
    EXPECT_THAT(host.files.List(""), ElementsAre("old/0000", "old/sub/1", "rs/0000", "rs/sub/1"));
    EXPECT_TRUE(VelmoPlugin::ExistsSaveDirectory("old"));
    EXPECT_FALSE(VelmoPlugin::ExistsSaveDirectory("old/0000"));
}

// The copy is complete but cannot take its place.
class FilesThatKeepCopiesOut : public engine::MemoryFiles {
public:
    void Rename(std::string_view from, std::string_view to) override {
        if (from.ends_with(".copy")) throw engine::FileError(engine::FileError::Reason::Other, "refused");
        MemoryFiles::Rename(from, to);
    }
};

TEST_F(VelmoPluginTest, AFolderOutlivesACopyThatFails) {
    Init();
    auto files = std::make_unique<FilesThatKeepCopiesOut>();
    files->files = {{"rs/0000", {1}}, {"old/x", {3}}};
    const std::unique_ptr<engine::Files> before = std::exchange(host.host.files, std::move(files));
    EXPECT_THROW(VelmoPlugin::CopyDirectory("rs", "old"), engine::FileError);
    EXPECT_THAT(host.host.files->List(""), ElementsAre("old/x", "rs/0000"));

    // What a copy left that was killed at its end is in nobody's way.
    const engine::TemporaryFolder folder;
    host.host.files = engine::OpenFiles(folder.path);
    for (const char* name : {"rs/0000", "old/x", "old.replaced/y"}) host.host.files->Write(name, {});
    VelmoPlugin::CopyDirectory("rs", "old");
    EXPECT_THAT(host.host.files->List(""), ElementsAre("old/0000", "rs/0000"));
}

TEST_F(VelmoPluginTest, WhoHasSeenTheLanguagesHasSeenTheNewOnes) {
    Init();
    Language::SetNewLanguageState(Language::LANGUAGENEW_STATE_DISP);
    VelmoPlugin::StartLanguagePanel({"日本語"}, 0, "", 0);
    EXPECT_EQ(Language::GetNewLanguageState(), Language::LANGUAGENEW_STATE_NONE);
}

TEST_F(VelmoPluginTest, FindsNamesInTheInstallReferrer) {
    Init();
    EXPECT_EQ(VelmoPlugin::GetInstallReferrer("a"), std::nullopt);
    device->SetAnswer("getInstallReferrer", std::string("a=1& b = 2 &c="));
    EXPECT_EQ(VelmoPlugin::GetInstallReferrer("a"), "1");
    EXPECT_EQ(VelmoPlugin::GetInstallReferrer("b"), " 2 ");
    EXPECT_EQ(VelmoPlugin::GetInstallReferrer("c"), "");
    EXPECT_EQ(VelmoPlugin::GetInstallReferrer("d"), std::nullopt);
    EXPECT_EQ(VelmoPlugin::GetInstallReferrer(std::nullopt), "a=1& b = 2 &c=");
    device->SetAnswer("getInstallReferrer", std::string("plain"));
    EXPECT_EQ(VelmoPlugin::GetInstallReferrer("plain"), std::nullopt);
}

TEST_F(VelmoPluginTest, SavedPicturesAreNamedByTheDate) {
    device->SetAnswer("saveToSd", true);
    host.clock.utc_milliseconds = 1706713199000;  // 2024-01-31 23:59:59 in Tokyo
    Init();
    std::string name;
    EXPECT_TRUE(VelmoPlugin::SaveToSd("png", {}, &name));
    EXPECT_EQ(name, "20240131-235959.png");
    EXPECT_TRUE(VelmoPlugin::SaveToSd("cap_{date}.png", {}, &name));
    EXPECT_EQ(name, "cap_20240131-235959.png");
    device->SetAnswer("saveToSd", false);
    EXPECT_FALSE(VelmoPlugin::SaveToSd("png", {}, &name));
    EXPECT_EQ(name, "");
}

TEST_F(VelmoPluginTest, AnswersOfAnotherTypeAreCastErrors) {
    Init();
    EXPECT_FALSE(VelmoPlugin::IsTablet());  // none
    device->SetAnswer("getGCMRegistrationId", 5);
    EXPECT_THROW(VelmoPlugin::GetGCMRegistrationId(), CastError);
}

TEST_F(VelmoPluginTest, MetricsOfAPhoneAreScaledToTheRendering) {
    Init(&application);
    DisplayMetrics::Update();
    EXPECT_EQ(DisplayMetrics::Density(), 1.6f);
    EXPECT_EQ(DisplayMetrics::WidthPixels(), 1280);

    application.ratio = 50;
    device->SetAnswer("getMetrics",
                      std::make_shared<RecordingObject>(std::map<std::string, JValue>{{"density", 2.0f},
                                                                                      {"densityDpi", 320},
                                                                                      {"heightPixels", 1920},
                                                                                      {"widthPixels", 1080},
                                                                                      {"scaledDensity", 2.0f},
                                                                                      {"xdpi", 320.0f},
                                                                                      {"ydpi", 320.0f}}));
    device->SetAnswer("getRealSize",
                      std::make_shared<RecordingObject>(std::map<std::string, JValue>{{"x", 1080}, {"y", 2000}}));
    struct Case {
        const char* release;
        bool fullscreen;
        int32_t height;
    };
    for (const Case& c : {Case{"4.3", true, 960}, Case{"4.4", true, 1000}, Case{"10", false, 960}}) {
        device->SetAnswer("RELEASE", std::string(c.release));
        Init(&application);
        VelmoPlugin::Fullscreen(c.fullscreen);
        DisplayMetrics::Update();
        EXPECT_EQ(DisplayMetrics::WidthPixels(), 540);
        EXPECT_EQ(DisplayMetrics::HeightPixels(), c.height) << c.release;
    }
}

// Runs `work` on a thread of its own while this one serves its calls.
template <class Work>
void ServeWorker(const Work& work) {
    std::atomic<bool> ended = false;
    std::thread worker([&] {
        work();
        ended = true;
    });
    while (!ended) {
        engine::MainThread::WaitForTask(1);
        engine::MainThread::RunPending();
    }
    worker.join();
}

TEST_F(VelmoPluginTest, WorkersCallOnTheMainThread) {
    device->SetAction("getParam", [](const JValues& arguments) -> JValue {
        EXPECT_TRUE(engine::MainThread::IsCurrent());
        if (arguments[0] == JValue(std::string("bad"))) throw IoError("broken");
        return std::string("value");
    });
    Init();
    ServeWorker([] {
        EXPECT_EQ(VelmoPlugin::GetParam("good"), "value");
        EXPECT_THROW(VelmoPlugin::GetParam("bad"), IoError);
    });
}

TEST_F(VelmoPluginTest, WaitingWorkersEndWithTheProgram) {
    Init();
    bool ended = false;
    std::thread worker([&] {
        try {
            VelmoPlugin::GetParam("key");
        } catch (const ThreadAbort&) { ended = true; }
    });
    engine::MainThread::WaitForTask(5000);
    engine::MainThread::Close();
    worker.join();
    EXPECT_TRUE(ended);
    EXPECT_THAT(device->TakeCalls(), IsEmpty());
}

TEST_F(VelmoPluginTest, ClockAnswersWithoutTheMainThread) {
    device->SetAnswer("getClockTime", int64_t{5});
    Init();
    std::thread([] { EXPECT_EQ(VelmoPlugin::GetClockTime(), 5); }).join();  // nobody serves it
}

}  // namespace
}  // namespace library
