/*
 * Runs the stack of forms frame by frame and compares the exact order of the hooks that the test
 * forms write down. Pushes, pops and changes of the current form are requests: the list of forms
 * may change at once, but Init and Finish run within a frame. A test replaces a hook through the
 * form's "on" table, where returning false means that the hook is not done or, for events and the
 * back key, that the form has taken it. Later tests throw from hooks, change the stack from worker
 * threads and take pictures, and these keep running frames until the other side is done. Flags in
 * Config are static, so tests that set them restore them.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <atomic>

#include "engine/gpu/picture_codec.h"
#include "library/app/online_services.h"
#include "library/app/save/save_recorder_base.h"
#include "tests/library/app/test_application.h"
#include "tests/swallowed.h"

namespace library {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

class FormStack : public testing::Test {
protected:
    TestApplication app;
    FormManagerBase& manager = app.Manager();
};

// Only the top form is updated, but both are drawn, from the bottom up. Init belongs to the first
// frame alone.
TEST_F(FormStack, APushedFormComesToLifeInTheSameFrame) {
    app.Push("menu");
    EXPECT_THAT(app.Frame(), ElementsAre("menu.Init", "menu.Update", "first.Draw", "menu.Draw"));
    EXPECT_THAT(app.Frame(), ElementsAre("menu.Update", "first.Draw", "menu.Draw"));
}

// The frame begins with "first" on top. Once its update has pushed another form, the same frame
// goes on with the new top, so a push costs no empty frame.
TEST_F(FormStack, AFormPushedByAnUpdateIsUpdatedInTheSameFrame) {
    app.first->on["Update"] = [&] {
        app.first->on.clear();
        return app.first->Push(app.Make("menu"));
    };
    EXPECT_THAT(app.Frame(), ElementsAre("first.Update", "menu.Init", "menu.Update", "first.Draw", "menu.Draw"));
}

TEST_F(FormStack, WhatAPopUncoversIsUpdatedInTheSameFrame) {
    // The test holds the form weakly, and so does its hook. A shared pointer here would keep the
    // form alive and the last check could not show that the stack lets go of it after Finish.
    const std::weak_ptr<TestForm> menu = app.Push("menu");
    app.Frame();
    menu.lock()->on["Update"] = [&] { return menu.lock()->Pop(); };
    EXPECT_THAT(app.Frame(), ElementsAre("menu.Update", "menu.Finish", "first.Update", "first.Draw"));
    EXPECT_TRUE(menu.expired());
}

TEST_F(FormStack, PushesGoAboveOrBelowAForm) {
    const auto top = app.Push("top");
    app.Frame();
    const auto under = app.Make("under"), above = app.Make("above"), last = app.Make("last"),
               lowest = app.Make("lowest");
    // The stack is "first", "top" at this point. "under" goes directly below its anchor and
    // "above" directly over "first", which gives first, above, under, top.
    manager.Push(top.get(), under, true);
    app.first->Push(above);
    // Without a usable anchor the form goes to the very top, or to the very bottom when it is
    // pushed below, as "lowest" is.
    manager.Push(under.get(), last);  // not initialised yet: no anchor
    manager.Push(nullptr, lowest, true);
    std::vector<std::string> names;
    for (int32_t i = 0; i < manager.GetFormsNum(); ++i) names.push_back(manager.GetForm(i)->ToString());
    EXPECT_THAT(names, ElementsAre("lowest", "first", "above", "under", "top", "last"));
}

TEST_F(FormStack, AFormPushedAgainMovesAndGoesOn) {
    app.Push("menu");
    app.Frame();
    // The form is already in the stack, so it is only moved to the top. It gets neither Finish nor
    // a second Init.
    app.Push(app.first);
    EXPECT_THAT(app.Frame(), ElementsAre("first.Update", "menu.Draw", "first.Draw"));
}

TEST_F(FormStack, AFormThatIsCalledBackBeforeItHasLeftBeginsAgain) {
    const auto menu = app.Push("menu");
    app.Frame();
    // Pop and push fall between two frames, so the form has not finished yet. Finish is left out,
    // but Init runs again as for a new form.
    menu->Pop();
    app.Push(menu);
    EXPECT_THAT(app.Frame(), ElementsAre("menu.Init", "menu.Update", "first.Draw", "menu.Draw"));

    app.first->Pop();
    // The same holds for a popped form that is made the current one: it begins again, while the
    // menu above it ends properly.
    manager.ChangeCurrentForm(app.first);
    EXPECT_THAT(app.Frame(), ElementsAre("menu.Finish", "first.Init", "first.Update", "first.Draw"));
}

TEST_F(FormStack, ChangingTheCurrentFormEndsAllOthers) {
    app.Push("menu");
    app.Frame();
    // The old forms finish from the top down, and all of them before the new one is initialised.
    manager.ChangeCurrentForm(app.Make("game"));
    EXPECT_THAT(app.Frame(), ElementsAre("menu.Finish", "first.Finish", "game.Init", "game.Update", "game.Draw"));
}

TEST_F(FormStack, TheCurrentFormBeginsAgainAndALowerOneGoesOn) {
    // Naming the form that is already on top restarts it: Init without a Finish before it.
    manager.ChangeCurrentForm(app.first);
    EXPECT_THAT(app.Frame(), ElementsAre("first.Init", "first.Update", "first.Draw"));
    app.Push("menu");
    app.Frame();
    // From a lower place the form is merely uncovered. It gets no Init, but its soft labels are
    // refreshed by the call itself, before the next frame.
    manager.ChangeCurrentForm(app.first);
    EXPECT_THAT(app.calls, Contains("first.RefreshSoftLabel"));
    EXPECT_THAT(app.Frame(), ElementsAre("menu.Finish", "first.Update", "first.Draw"));
}

TEST_F(FormStack, AFormThatBeginsItselfAgainIsInitialisedFirst) {
    // 40 updates at 20 frames make two in each frame. The first one asks for the restart, so the
    // second must not run before Init has.
    app.first->SetFrameRate(20, 40, false);  // two updates a frame
    app.first->on["Update"] = [&] {
        app.first->on.clear();
        return manager.ChangeCurrentForm(app.first);
    };
    const Calls calls = app.Frame();
    // Stops the test here when there is no second call, as the next check reads that element.
    ASSERT_GT(calls.size(), 1u);
    EXPECT_EQ(calls[1], "first.Init");
}

TEST_F(FormStack, HooksThatAreNotDoneRunAgain) {
    const auto menu = app.Push("menu");
    int tries = 0;
    // Init succeeds at the third try: two tries fail in the first frame, and the third comes in
    // the second frame. The two failures make a single toast.
    menu->on["Init"] = [&] { return ++tries == 3; };
    EXPECT_THAT(app.Frame(), Not(Contains("menu.Update")));
    EXPECT_THAT(app.Frame(), Contains("menu.Update"));  // a frame tries twice
    EXPECT_THAT(app.host.dialogs.toasts, ElementsAre("menu の Init() で false が返されました。"));

    int updates = 0;
    // An update that is not done is repeated within the frame, here until its third call, and
    // raises no toast.
    menu->on["Update"] = [&] { return ++updates == 3; };
    app.Frame();
    EXPECT_EQ(updates, 3);

    // A form whose Finish is not done stays on top and holds back the one below. Only when Finish
    // succeeds is "first" updated again.
    menu->on["Finish"] = [&] { return false; };
    menu->Pop();
    app.Frame();
    EXPECT_EQ(manager.GetTopForm(), menu.get());
    menu->on.clear();
    EXPECT_THAT(app.Frame(), Contains("first.Update"));
    EXPECT_EQ(app.host.dialogs.toasts.size(), 1u);
}

TEST_F(FormStack, UpdatesFollowTheRateOfTheForm) {
    struct Case {
        int frame_rate, update_rate;
        std::vector<int> updates;
    };
    // The counts fit frames of 50 milliseconds: 30 updates a second make 1.5, so 1 and 2 take
    // turns, and 60 make 3. A rate of 10 would make 0.5, but there is still one update a frame, as
    // with zero or negative rates.
    const Case cases[] = {
        {20, 30, {1, 2, 1, 2}}, {30, 60, {3, 3, 3, 3}}, {20, 10, {1, 1, 1, 1}},
        {30, -1, {1, 1, 1, 1}}, {0, 20, {1, 1, 1, 1}},  {20, -2, {1, 1, 1, 1}},
    };
    for (const Case& rates : cases) {
        app.first->SetFrameRate(rates.frame_rate, rates.update_rate, false);
        // The half update that is left over from 1.5 would otherwise shift the counts of the next
        // case.
        manager.Deactivate();  // nothing is carried over from the last case
        std::vector<int> updates;
        for (std::size_t i = 0; i < rates.updates.size(); ++i) {
            const Calls calls = app.Frame();
            updates.push_back(static_cast<int>(std::count(calls.begin(), calls.end(), "first.Update")));
        }
        EXPECT_EQ(updates, rates.updates) << rates.update_rate << " at " << rates.frame_rate;
    }
}

TEST_F(FormStack, ASlowFrameIsCaughtUpUnlessTheTimeDoesNotCount) {
    const auto count = [&](const Calls& calls) { return std::count(calls.begin(), calls.end(), "first.Update"); };
    app.first->SetFrameRate(true);
    app.Frame(2);
    // One late frame is made up for by a second update. After Deactivate the same delay is
    // forgotten, and a gap of two seconds is taken as a break and not caught up at all.
    app.host.clock.Advance(100);
    EXPECT_EQ(count(app.Frame()), 2);
    app.host.clock.Advance(100);
    manager.Deactivate();
    EXPECT_EQ(count(app.Frame()), 1);
    app.host.clock.Advance(2000);
    EXPECT_EQ(count(app.Frame()), 1);
}

TEST_F(FormStack, AWaitHoldsTheFormsAndHidesWhatComesLater) {
    Config::FRAMEWORK = true;
    const ScopeExit restore([] { Config::FRAMEWORK = false; });
    // A wait of 3 holds two frames and lets the third run. The popup is initialised at once, but
    // it is neither updated nor drawn until the wait is over.
    manager.SetWait(3);
    app.Push("popup")->shows_lower = true;
    EXPECT_THAT(app.Frame(), ElementsAre("popup.Init", "first.Draw"));
    EXPECT_THAT(app.Frame(), ElementsAre("first.Draw"));
    EXPECT_THAT(app.Frame(), ElementsAre("popup.Update", "first.Draw", "popup.Draw"));

    manager.SetWait(2);
    // This form does not show what lies below, so holding back its picture would leave nothing to
    // see. It is drawn in its first frame, though its update still waits.
    app.Push("game");
    EXPECT_THAT(app.Frame(), ElementsAre("game.Init", "game.Draw")) << "it hides the form that waits";
}

TEST_F(FormStack, DrawsFromTheHighestFormThatHidesTheOthers) {
    Config::FRAMEWORK = true;
    const ScopeExit restore([] { Config::FRAMEWORK = false; });
    app.Push("game");
    const auto popup = app.Push("popup");
    popup->shows_lower = true;
    const auto hidden = app.Push("new");
    // Init fails both times the frame tries it, so this form is not drawn. Drawing starts at
    // "game", the highest ready form that hides the lower ones, and "first" is left out.
    hidden->on["Init"] = [] { return false; };
    hidden->shows_lower = true;
    EXPECT_THAT(app.Frame(), ElementsAre("game.Init", "popup.Init", "new.Init", "new.Init", "game.Draw", "popup.Draw"));
}

TEST_F(FormStack, TheDeveloperStopsAndSlowsTime) {
    manager.SetPause(true);
    EXPECT_THAT(app.Frame(), ElementsAre("first.Draw"));
    // Lets exactly one update through the pause. The second frame only draws again.
    manager.FrameAdvance();
    EXPECT_THAT(app.Frame(2), ElementsAre("first.Update", "first.Draw", "first.Draw"));
    manager.SetPause(false);
    manager.SetSlow(true);
    const Calls calls = app.Frame(20);
    EXPECT_EQ(std::count(calls.begin(), calls.end(), "first.Update"), 1);
    manager.SetSlow(false);
    // The next frame is updated but not drawn, so the program has to keep the old picture on the
    // screen meanwhile.
    manager.DrawSkip();
    EXPECT_TRUE(app.program.KeepsPicture());
    EXPECT_THAT(app.Frame(2), ElementsAre("first.Update", "first.Update", "first.Draw"));
}

// --- Events ------------------------------------------------------------------------------------------------------

TEST_F(FormStack, EventsGoFromTheTopDownUntilAFormTakesThem) {
    const auto menu = app.Push("menu");
    app.Frame();
    // This form has not been initialised, so it gets none of the events that follow.
    const auto fresh = app.Push("new");
    app.calls.clear();
    manager.ProcessEvent(AppEvent{AppEventType::Hidden});
    EXPECT_THAT(app.calls, ElementsAre("menu.Event0", "first.Event0"));
    // False means that the event is taken: the menu hears it and "first" does not.
    menu->on["Event4"] = [] { return false; };
    app.calls.clear();
    manager.ProcessEvent(AppEvent{AppEventType::Resume});
    EXPECT_THAT(app.calls, ElementsAre("menu.Event4"));
    app.calls.clear();
    manager.ProcessEvent(AppEvent{AppEventType::Exit});
    // The second Exit reaches no form, so each form hears it once.
    manager.ProcessEvent(AppEvent{AppEventType::Exit});
    EXPECT_THAT(app.calls, ElementsAre("menu.Event3", "first.Event3"));
}

TEST_F(FormStack, TheBackKeyEndsTheGameOnlyWhenNobodyTakesItAndThePlayerAgrees) {
    // With false the key may still go to the forms, but it does not lead to the question whether
    // to end the game.
    manager.ProcessBackKey(false);
    EXPECT_FALSE(manager.CheckShowTerminationDialog());
    app.first->on["Back"] = [] { return false; };
    manager.ProcessBackKey();
    EXPECT_FALSE(manager.CheckShowTerminationDialog());

    app.first->on.clear();
    app.host.dialogs.answers = {1, 0};  // no, yes
    manager.ProcessBackKey();
    EXPECT_THAT(app.Frame(), Contains("first.Update"));
    EXPECT_EQ(app.host.dialogs.questions.at(0).text, "ゲームを終了します");

    manager.ProcessBackKey();
    app.Frame();
    // After the player has agreed, nothing new is started: the late form gets no Init, and only
    // "first" finishes.
    app.Push("late");
    EXPECT_THAT(app.Frame(2), ElementsAre("first.Finish"));
    EXPECT_TRUE(app.host.host.quit_requested);
}

// --- Errors ------------------------------------------------------------------------------------------------------

class Recorder : public SaveRecorderBase {
public:
    void Lock() override { ++locks; }
    void Unlock(bool forced) override {
        // A forced unlock drops all nested locks at once and counts as a save, while a plain one
        // takes back a single lock.
        locks = forced ? 0 : locks - 1;
        if (forced) ++saves;
    }
    int locks = 0, saves = 0;
};

class FailingHook : public testing::TestWithParam<const char*> {};

TEST_P(FailingHook, EndsInItsDialogAndLeavesNothingBehind) {
    // Stands outside the inner block, so it outlives the application that locks and unlocks it.
    Recorder recorder;
    const int before = TestForm::living;
    {
        TestApplication app;
        const auto menu = app.Push("menu");
        app.Frame();
        EXPECT_EQ(recorder.locks, 0);
        // Taken after a good frame, so that only saves made by the failing frame would change it.
        const int saves = recorder.saves;
        // The return type has to be written out: a lambda that only throws would return void and
        // not fit a hook that returns bool.
        menu->on[GetParam()] = []() -> bool { throw Error("ruined"); };
        const std::string hook = GetParam();
        // Init, Finish and Resume have to be brought about. Update and Draw run in the next frame
        // anyway.
        if (hook == "Init") app.Manager().ChangeCurrentForm(menu);
        if (hook == "Finish") menu->Pop();
        if (hook == "Resume") app.Manager().Resume();
        app.Frame();
        EXPECT_EQ(recorder.locks, 0);
        EXPECT_SWALLOWED("ruined");
        if (hook == "Draw") return;  // that frame lacks the form, and the game goes on
        EXPECT_EQ(recorder.saves, saves) << "half a frame is no state to save";
        ASSERT_EQ(app.host.dialogs.questions.size(), 1u);
        EXPECT_THAT(app.host.dialogs.questions[0].text, HasSubstr("ruined"));
        // The frame after the dialog asks to quit and empties the stack, and it must not show the
        // error a second time.
        app.Frame();
        EXPECT_TRUE(app.host.host.quit_requested);
        EXPECT_EQ(app.Manager().GetFormsNum(), 0);
        EXPECT_EQ(app.host.dialogs.questions.size(), 1u);
    }
    // The application and the menu are gone with the block, so a higher count would mean that
    // something still holds a form.
    EXPECT_EQ(TestForm::living, before);
}

INSTANTIATE_TEST_SUITE_P(All, FailingHook, testing::Values("Init", "Update", "Resume", "Finish", "Draw"));

// --- Other threads -------------------------------------------------------------------------------------------------

void RunFramesUntil(TestApplication& app, const std::function<bool()>& done) {
    // The limit turns a worker that is stuck into a failed test instead of an endless one. Frames
    // and waiting tasks are both served here, because a worker may be blocked until this thread
    // answers it.
    for (int i = 0; !done() && i < 20000; ++i) {
        app.Frame();
        engine::MainThread::WaitForTask(1);
    }
    EXPECT_TRUE(done());
}

// Runs the work on a thread of its own while this one goes on with frames, and returns when the
// worker has ended or the limit of rounds is reached.
void RunWith(TestApplication& app, std::function<void()> work) {
    JThread worker(std::move(work));
    worker.Start();
    RunFramesUntil(app, [&] { return !worker.IsAlive(); });
}

TEST_F(FormStack, WorkersChangeTheStackWhileFramesRun) {
    RunWith(app, [&] {
        for (int i = 0; i < 50; ++i) {
            const auto form = app.Make("w");
            manager.Push(form);
            // The question is answered on the main thread. Frames may run between the push and
            // this call, and the form must still be on top.
            EXPECT_EQ(IApplication::RunOnUiThread([&] { return manager.GetTopForm(); }), form.get());
            form->Pop();
            // Even rounds change the form asynchronously and odd ones do not, so both ways meet
            // the same running frames.
            manager.ChangeCurrentForm(app.first, i % 2 == 0);
        }
    });
    // The worker may end with its last change still open, so the stack is counted only after that
    // has settled.
    RunFramesUntil(app, [&] { return !manager.IsFormChanging(); });
    app.Frame();
    EXPECT_EQ(manager.GetFormsNum(), 1);
    EXPECT_EQ(TestForm::living, 1);
}

TEST_F(FormStack, AnAsynchronousChangeShowsThatItLoads) {
    std::atomic<bool> may_end = false, ran_on_worker = false;
    const auto game = app.Make("game");
    // Init stays in this loop until the test lets it go, which keeps the loading state open for
    // the checks. The flags are atomic because two threads use them.
    game->on["Init"] = [&] {
        ran_on_worker = !engine::MainThread::IsCurrent();
        while (!may_end) JThread::Sleep(1);
        return true;
    };
    int loading = 0;
    manager.SetAsyncMethod([&](Graphics&, int64_t) { ++loading; });
    manager.ChangeCurrentForm(game, true);
    app.Frame();
    EXPECT_TRUE(manager.IsFormChanging());
    EXPECT_EQ(manager.GetTargetFps(), 120);
    // While Init runs on the worker the main thread keeps its frames and calls the loading method,
    // but the form itself is not updated.
    EXPECT_THAT(app.Frame(3), Not(Contains("game.Update")));
    EXPECT_GE(loading, 3);
    may_end = true;
    RunFramesUntil(app, [&] { return !manager.IsFormChanging(); });
    EXPECT_TRUE(ran_on_worker);
    // The form goes straight on to its update: Init is not repeated on the main thread.
    EXPECT_THAT(app.Frame(), ElementsAre("game.Update", "game.Draw"));
}

TEST_F(FormStack, AnErrorOfAnAsynchronousInitReachesThePlayer) {
    const auto game = app.Make("game");
    game->on["Init"] = []() -> bool { throw Error("no such town"); };
    // The exception is thrown on the worker, so it has to be carried to the main thread to appear
    // in a dialog.
    manager.ChangeCurrentForm(game, true);
    RunFramesUntil(app, [&] { return !app.host.dialogs.questions.empty(); });
    EXPECT_THAT(app.host.dialogs.questions[0].text, HasSubstr("no such town"));
    EXPECT_SWALLOWED("no such town");
}

TEST_F(FormStack, TakesPicturesInTheSizesOfTheShops) {
    std::vector<std::string> files;
    // An entry is a width, a height and an ending for the file name, with spaces allowed around
    // the parts. An empty entry asks for the surface as it is, which is 426 by 238 here.
    manager.Capture2(
        *Canvas::GetInstance().GetSurfaceManager()->GetFirstSurface(), {{"64:36, _a", "32 : 64,_b", ""}},
        [&](const std::vector<std::string>& taken) { IApplication::RunOnUiThread([&] { files = taken; }); }, false,
        false);
    EXPECT_TRUE(manager.IsPause());
    RunFramesUntil(app, [&] { return !manager.IsCapturing(); });
    EXPECT_FALSE(manager.IsPause());
    // The names can arrive after the capture itself has ended, so they need a wait of their own.
    RunFramesUntil(app, [&] { return !files.empty(); });
    ASSERT_EQ(files.size(), 3u);
    EXPECT_THAT(files[0], testing::EndsWith("_gm025_a.png"));
    const std::array<std::pair<int, int>, 3> sizes = {{{64, 36}, {32, 64}, {426, 238}}};
    for (std::size_t i = 0; i < files.size(); ++i) {
        const auto file = app.host.files.Read("pictures/" + files[i]);
        ASSERT_TRUE(file) << files[i];
        const auto picture = engine::DecodePicture(*file);
        ASSERT_TRUE(picture);
        EXPECT_EQ(std::pair(picture->width, picture->height), sizes[i]);
    }
}

TEST_F(FormStack, TheAdvertisementIsNotInTheDevelopersPicture) {
    struct Services : OnlineServices {
        FormManagerBase& manager;
        std::vector<std::string> events;
        explicit Services(FormManagerBase& manager) : manager(manager) {}
        bool ShowBanner(int32_t, const std::string&, int32_t) override {
            // Whether a capture is running is asked at the moment of the call. A banner that comes
            // or goes at the wrong time therefore leaves another text in the list.
            events.push_back(manager.IsCapturing() ? "shown in the picture" : "shown");
            return true;
        }
        void RemoveBanner() override { events.push_back(manager.IsCapturing() ? "removed too late" : "removed"); }
    } services(manager);
    OnlineServices::Set(&services);
    Config::ADMOB_ENABLE = true;
    // Declared after the services and so run before they are destroyed, which keeps the static
    // pointer from outliving them.
    const ScopeExit restore([] {
        OnlineServices::Set(nullptr);
        Config::ADMOB_ENABLE = false;
    });
    // Brings up the banner first. The capture then has to remove it, take the picture and show it
    // again, which makes three events.
    Canvas::GetInstance().UpdateAdMobView();
    manager.CaptureWithoutAdvertisement(*Canvas::GetInstance().GetSurfaceManager()->GetFirstSurface());
    RunFramesUntil(app, [&] { return services.events.size() == 3; });
    EXPECT_THAT(services.events, ElementsAre("shown", "removed", "shown"));
    EXPECT_TRUE(Config::ADMOB_ENABLE);
    EXPECT_EQ(app.host.files.List("pictures").size(), 1u);
}

TEST_F(FormStack, NoFormIsUpdatedWhileAWorkerHoldsTheLock) {
    std::atomic<int> updates = 0;
    // The condition is true from the first call, so the hook counts the update and is done at
    // once.
    app.first->on["Update"] = [&] { return ++updates > 0; };
    RunWith(app, [&] {
        manager.LockUpdate();
        manager.LockUpdate();
        // An update that began before the lock may still be running. It has to end before the
        // count is read, or the comparison below would be wrong.
        manager.WaitLateUpdate();
        const int before = updates;
        const int64_t start = manager.GetUpdateStartTime();
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        EXPECT_EQ(updates, before);
        EXPECT_EQ(manager.GetUpdateStartTime(), start);
        // With true the call would wait for an update that the caller's own lock prevents, so it
        // is refused. After both unlocks the same call goes through.
        EXPECT_THROW(IApplication::RunOnUiThread([] {}, true), std::logic_error);  // instead of hanging
        EXPECT_EQ(manager.UnlockUpdate(), 0);
        manager.UnlockUpdate();
        IApplication::RunOnUiThread([] {}, true);
    });
}

TEST_F(FormStack, AWorkerParksTheDriveAndMayStillCallIt) {
    RunWith(app, [&] {
        for (int i = 0; i < 10; ++i) {
            manager.BeginSynchronize();
            // The drive is parked between Begin and End, yet a call to the main thread must be
            // answered there, or the worker would wait for itself.
            EXPECT_EQ(IApplication::RunOnUiThread([] { return 7; }), 7);
            manager.EndSynchronize();
        }
    });
}

}  // namespace
}  // namespace library
