#include "library/media/bundle.h"
#include "library/native/bridge_application.h"
#include "tests/library/native/native_test.h"

namespace library {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Call = RecordingDevice::Call;
using IntentsTest = NativeTest;

TEST_F(IntentsTest, ExtrasGoOutAsABundleReadsThem) {
    Init();
    VelmoPlugin::SetResult(7, {{"a", "say \"x\""}, {"b", "2"}});
    const std::vector<Call> calls = device->TakeCalls();
    ASSERT_THAT(calls, ElementsAre(Call{"setResult", {7, std::string(R"(a = "say \"x\""  , b = "2" )")}}));

    EXPECT_EQ(VelmoPlugin::GetIntentExtras(), nullptr);
    device->SetAnswer("hasIntent", true);
    device->SetAnswer("getIntentExtras", calls[0].arguments[1]);
    const auto extras = VelmoPlugin::GetIntentExtras();
    EXPECT_EQ(extras->GetString("a"), "say \"x\"");
    EXPECT_EQ(extras->GetInt("b"), 2);
    device->SetAnswer("getIntentExtras", std::string());
    EXPECT_TRUE(VelmoPlugin::GetIntentExtras()->IsEmpty());
}

TEST_F(IntentsTest, SharesTextsAndPictures) {
    Init();
    const std::string text = "text/plain", picture = "image/png", none;
    VelmoPlugin::ShowShareChooser("a", "", "");
    VelmoPlugin::ShowShareChooser("", "http://b", "");
    VelmoPlugin::ShowShareChooser("", "", "c.png");
    EXPECT_THAT(device->TakeCalls(), ElementsAre(Call{"createChooser", {text, std::string("a"), none}},
                                                 Call{"createChooser", {text, std::string("\thttp://b"), none}},
                                                 Call{"createChooser", {picture, none, std::string("c.png")}}));
}

TEST_F(IntentsTest, WhatIsNotInstalledIsShownInTheShop) {
    struct Application : BridgeApplication {
        std::vector<std::string> opened;
        void OpenBrowser(const std::string& address) override { opened.push_back(address); }
    } application;
    Init(&application);
    for (const bool is_installed : {true, false}) {
        device->SetAnswer("launchApplication", is_installed);
        EXPECT_EQ(VelmoPlugin::LaunchApplication("pkg", "", true), is_installed);
        EXPECT_THAT(application.opened, testing::SizeIs(is_installed ? 0 : 1));
    }
    EXPECT_FALSE(VelmoPlugin::LaunchApplication("pkg", "", false));
    EXPECT_THAT(application.opened, ElementsAre("market://details?id=pkg"));
}

TEST_F(IntentsTest, NobodySellsABonusOnADesktop) {
    SetDeviceSide(nullptr);
    VelmoPlugin::Init(nullptr, 0, false);
    EXPECT_FALSE(VelmoPlugin::HasIntent());
    EXPECT_EQ(VelmoPlugin::GetLaunchArguments(), "");
    EXPECT_THAT(VelmoPlugin::LaunchBonusFlow("", 1), ElementsAre("-2", "", std::nullopt));
    VelmoPlugin::ShowShareChooser("text", "", "");
    EXPECT_EQ(host.screen.clipboard, "text");
}

}  // namespace
}  // namespace library
