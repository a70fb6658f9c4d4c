/*
 * Runs a whole program frame by frame against test devices and checks what the application
 * promises its forms, tasks and waiting threads. TestApplication starts a program whose first form
 * logs its calls, and the tests compare that log after each step. Settings that matter at the
 * start must be in place before the TestApplication is built. Such tests set them first and undo
 * them through a ScopeExit declared earlier, which therefore runs after the program is gone.
 */
#include "library/app/application.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "library/app/application_manager.h"
#include "library/app/canvas.h"
#include "library/app/screens/splash_screen.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/reflection_util.h"
#include "library/media/sound_player.h"
#include "library/native/testing/recording_device.h"
#include "tests/library/app/test_application.h"
#include "tests/swallowed.h"

namespace library {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

TEST(Application, FormsHearOfPausesFromTheTopDown) {
    TestApplication app;
    // The top form fails in Suspend, yet the form below it must still be suspended; the error is
    // swallowed and looked for at the end.
    app.Push("menu")->on["Suspend"] = []() -> bool { throw Error("busy"); };
    app.Frame();
    app.calls.clear();
    app.program.OnPause(true);
    // The event goes through both forms before the first Suspend, not form by form.
    EXPECT_THAT(app.calls, ElementsAre("menu.Event0", "first.Event0", "menu.Suspend", "first.Suspend"));
    app.calls.clear();
    app.program.OnPause(false);
    EXPECT_THAT(app.calls, ElementsAre("menu.Event4", "first.Event4", "menu.Resume", "first.Resume"));
    EXPECT_SWALLOWED("busy");
}

TEST(Application, NothingMovesWithoutTheFocus) {
    TestApplication app;
    app.program.OnFocus(false);
    EXPECT_THAT(app.Frame(), ElementsAre("first.Draw"));
    EXPECT_TRUE(SoundPlayer::GetInstance().IsSuspended());
    app.program.OnFocus(true);
    EXPECT_THAT(app.Frame(), ElementsAre("first.Update", "first.Draw"));
    EXPECT_FALSE(SoundPlayer::GetInstance().IsSuspended());
}

TEST(Application, EndsWhenNoFormIsLeft) {
    TestApplication app;
    EXPECT_FALSE(IApplication::GetCurrentApp().TerminateCheck(false));
    // With the check off, two frames without a form do not end the program; once it is on again,
    // the next frame does.
    IApplication::TerminateCheckEnable = false;
    app.first->Pop();
    app.Frame(2);
    EXPECT_FALSE(app.host.host.quit_requested);
    IApplication::TerminateCheckEnable = true;
    app.Frame();
    EXPECT_TRUE(app.host.host.quit_requested);
}

TEST(Application, AnErrorAtTheStartIsShownAndEndsTheProgram) {
    TestApplication app([] { throw Error("no data"); });
    ASSERT_EQ(app.host.dialogs.questions.size(), 1u);
    EXPECT_THAT(app.host.dialogs.questions[0].text, HasSubstr("no data"));
    EXPECT_TRUE(app.host.host.quit_requested);
    EXPECT_SWALLOWED("no data");
}

TEST(Application, WithDialogsOfItsOwnItShowsTheErrorForThreeSeconds) {
    Config::GUI_DIALOG = true;
    const ScopeExit restore([] { Config::GUI_DIALOG = false; });
    TestApplication app([] { throw Error("no data"); });
    EXPECT_THAT(app.host.dialogs.questions, IsEmpty());
    // 59 frames pass without an end and 62 bring it, so it falls in frame 60, 61 or 62.
    app.Frame(59);
    EXPECT_FALSE(app.host.host.quit_requested);
    app.Frame(3);
    EXPECT_TRUE(app.host.host.quit_requested);
    EXPECT_SWALLOWED("no data");
}

TEST(Application, TheLogoComesBeforeTheFirstForm) {
    Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
    const ScopeExit restore([] { Config::APPLI_TYPE = Config::APPLITYPE_ANDROID; });
    TestApplication app;
    EXPECT_EQ(app.program.GetTargetFrameRate(), SplashScreen::FRAME_RATE);
    EXPECT_THAT(app.Frame(150), IsEmpty());
    EXPECT_THAT(app.Frame(60), Contains("first.Update"));
}

TEST(Application, TasksOfTheUpdatePhaseWaitForIt) {
    TestApplication app;
    IApplication& application = IApplication::GetCurrentApp();
    std::vector<std::string> order;
    // Outside the update phase the task is queued and the answer is false; the call made from
    // inside Update below runs at once and answers true.
    EXPECT_FALSE(application.RunOnUpdate([&] { order.push_back("update task"); }));
    // Posted after the update task but run before it, because posted tasks are served ahead of the
    // update phase.
    engine::MainThread::Post([&] { order.push_back("worker's task"); });
    app.first->on["Update"] = [&] {
        order.push_back("form");
        EXPECT_TRUE(application.RunOnUpdate([&] { order.push_back("at once"); }));
        return true;
    };
    const int32_t subscription = IApplication::AddUpdated([&] { order.push_back("updated"); });
    app.Frame();
    // The callback refers to the local list, so it must not stay subscribed beyond this test.
    IApplication::RemoveUpdated(subscription);
    EXPECT_THAT(order, ElementsAre("worker's task", "update task", "form", "at once", "updated"));
    app.first->on.clear();
    order.clear();
    app.Frame();
    EXPECT_THAT(order, IsEmpty());
}

TEST(Application, WaitsServeWorkersAndGiveUpInTime) {
    TestApplication app;
    IApplication& application = IApplication::GetCurrentApp();
    EXPECT_FALSE(application.Wait([] { return false; }, 1, 20));
    EXPECT_FALSE(application.IsWaiting());
    int answer = 0;
    // The worker is blocked until the main thread runs its task, and the main thread sits in Wait
    // below. Wait therefore has to serve such tasks itself, or neither would get on; the answer 1
    // shows that the task ran during the wait.
    JThread worker([&] { answer = IApplication::RunOnUiThread([&] { return application.IsWaiting() ? 1 : 2; }); });
    worker.Start();
    EXPECT_TRUE(application.Wait([&] { return !worker.IsAlive(); }, 1, 0));
    EXPECT_EQ(answer, 1);
}

TEST(Application, ErrorsOfTasksGoToWhoWaits) {
    TestApplication app;
    // The last argument decides where an error goes: true throws it at the caller, false swallows
    // it under the name RunOnUiThread.
    EXPECT_THROW(IApplication::RunOnUiThread([] { throw Error("x"); }, true), Error);
    EXPECT_NO_THROW(IApplication::RunOnUiThread([] { throw Error("x"); }, false));
    EXPECT_SWALLOWED("RunOnUiThread: x");
}

TEST(Application, ChangesItsResolutionWhenTheWindowFollows) {
    TestApplication app;
    IApplication& application = IApplication::GetCurrentApp();
    application.SetResolutionScaleRatio(50);
    // 50 percent of 1280 gives a screen 640 wide, while GetWidth2 still answers 1280.
    EXPECT_EQ(app.host.screen.width, 640);
    EXPECT_EQ(application.GetResolutionScaleRatio(), 50);
    EXPECT_EQ(application.GetWidth2(), 1280);
    EXPECT_THAT(app.Frame(10), testing::Not(Contains("first.Draw")));  // until the window has settled
    EXPECT_THAT(app.Frame(), Contains("first.Draw"));
    application.SetScaleRatio(200);
    EXPECT_EQ(application.GetScaleRatio(), 100);
}

TEST(Application, HalvesItsResolutionToWholeGamePixels) {
    TestApplication app;
    // The short side goes from 1080 to 720, from 720 to 480 and from 480 to 240, which are
    // multiples of 240. Plain halving would turn 1080 into 540, which is not one. A side of 200 is
    // not reduced.
    for (const auto& [side, percent] : {std::pair(1080, 66.67f), {720, 66.67f}, {480, 50.0f}, {200, 100.0f}}) {
        app.host.screen.SetSize(side * 2, side);
        app.Frame();
        EXPECT_NEAR(IApplication::GetCurrentApp().GetHalfResolutionScaleRatio(), percent, 0.01f) << side;
    }
}

class StubbornScreen : public engine::TestScreen {
public:
    void SetSize(int, int) override {}
};

// After a change of resolution the application holds back drawing until the window has followed.
// Here the asked size never comes, so the waiting has to end by itself, and the ratio has to
// return to the 100 that is really shown.
TEST(Application, DrawsAgainWhenTheWindowKeepsItsSize) {
    TestApplication app;
    app.host.host.screen = std::make_unique<StubbornScreen>();
    IApplication::GetCurrentApp().SetResolutionScaleRatio(50);
    EXPECT_THAT(app.Frame(60), Contains("first.Draw"));
    EXPECT_EQ(IApplication::GetCurrentApp().GetResolutionScaleRatio(), 100);
}

class TurningScreen : public engine::TestScreen {
public:
    void SetOrientation(engine::Orientation orientation) override { asked = orientation; }
    engine::Orientation asked = engine::Orientation::Portrait;
};

TEST(Application, TurnsTheScreenByCodeOrDegrees) {
    TestApplication app;
    auto owned = std::make_unique<TurningScreen>();
    TurningScreen& screen = *owned;
    app.host.host.screen = std::move(owned);
    using engine::Orientation;
    // 0 and 1 are codes and the larger numbers degrees: 1 and 90 mean the same turn, and 45, which
    // is no quarter turn, falls back to Automatic.
    const std::pair<int32_t, Orientation> cases[] = {
        {0, Orientation::Portrait},        {1, Orientation::LandscapeRight},
        {90, Orientation::LandscapeRight}, {180, Orientation::PortraitUpsideDown},
        {270, Orientation::LandscapeLeft}, {45, Orientation::Automatic},
    };
    for (const auto& [code, orientation] : cases) {
        IApplication::GetCurrentApp().SetOrientation(code);
        EXPECT_EQ(screen.asked, orientation) << code;
    }
}

TEST(Application, CutsItsLaunchTextIntoArguments) {
    const auto device = std::make_shared<RecordingDevice>();
    SetDeviceSide(device);
    const ScopeExit restore([] { SetDeviceSide(nullptr); });
    // Quotes hold the two words together, and the wide space U+3000 separates like a plain one
    // without becoming an argument.
    device->SetAnswer("getLaunchArguments", std::string("a \"two words\" \"\" \u3000 b"));
    TestApplication app;
    EXPECT_THAT(IApplication::GetCurrentApp().GetLaunchArguments(), ElementsAre("a", "two words", "", "b"));
}

// --- Ids -----------------------------------------------------------------------------------------------------------

TEST(Id, IsComparedByValueAndKeepsItsNameInSaves) {
    // Another class and another name, but the same number 4: that is enough to be equal.
    constexpr Id ID_MOVE{4, "velmo.Somewhere", "ID_MOVE"};
    EXPECT_EQ(ID_MOVE, CommonControl::EVT_EXIT);
    EXPECT_EQ(CommonControl::EVT_EXIT, 4);
    EXPECT_EQ(CommonControl::EVT_EXIT.ToString(), "CommonControl.EVT_EXIT(4)");
    EXPECT_EQ(Id::Empty.ToString(), "Unknown(-1)");
    EXPECT_EQ(Id::Empty.Key(), "");

    ByteArrayOutputStream out;
    CommonControl::EVT_RESUME.Serialize(out);
    const Bytes bytes = out.ToByteArray();
    const std::string text(bytes.begin(), bytes.end());
    EXPECT_THAT(text, HasSubstr("velmo.nexa.ui.CommonControl.5"));
    ByteArrayInputStream in(bytes);
    Id read;
    // Comparing looks at the number alone, so the printed text is what shows that the name came
    // back too.
    read.Deserialize(in);
    EXPECT_EQ(read, CommonControl::EVT_RESUME);
    EXPECT_EQ(read.ToString(), "CommonControl.EVT_RESUME(5)");
}

TEST(CommonControl, HearsEventsWithTheirValues) {
    struct Hub : CommonControl {
        void OnEvent(const Id& event, int32_t value, const EventParams& params) override {
            heard = event.ToString() + std::to_string(value) + *params.Get<std::string>("url");
            // A value asked for by the wrong type gives null, so the line above relies on url
            // having been passed as a std::string.
            EXPECT_EQ(params.Get<int>("url"), nullptr);
        }
        std::string heard;
    };
    TestApplication app;
    const auto hub = std::make_shared<Hub>();
    IApplication::GetCurrentApp().SetCommonControl(hub);
    CommonControl::DoEvent(CommonControl::EVT_BROWSER, 1, {{"url", std::string(" here")}});
    EXPECT_EQ(hub->heard, "CommonControl.EVT_BROWSER(3)1 here");
    EXPECT_THROW(EventParams({{"a", 1}, {"a", 2}}), ArgumentError);
    const int32_t id = CommonControl::RegistId();
    EXPECT_GT(id, CommonControl::EVT_RESUME);
    EXPECT_EQ(CommonControl::RegistId(), id + 1);
}

}  // namespace
}  // namespace library
