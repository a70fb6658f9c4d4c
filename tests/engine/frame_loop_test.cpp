/*
 * Checks how a FrameLoop leads a program through its frames and what it does when something fails,
 * the window hides or a dialog takes the input. Diary writes a word for each call it notes, so one
 * string shows order and number. Run goes from OnCreate to OnQuit, RunFrame makes a single frame
 * without them, and PumpFrame makes one that calls no program, as a blocking question does.
 * Doubles put into the TestHost stand for a broken GPU, hushed sound and a modal dialog.
 */
#include "engine/frame_loop.h"

#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <stdexcept>
#include <string>
#include <thread>

#include "engine/system/log.h"
#include "engine/testing/test_host.h"
#include "tests/swallowed.h"

namespace engine {
namespace {

class Diary : public Program {
public:
    std::string lines;
    int frame_rate = 20;
    bool quits = false;
    std::function<void()> update;

    void OnCreate() override { lines += "create "; }
    void OnStart() override { lines += "start "; }
    void OnUpdate() override {
        lines += "update ";
        if (quits) GetHost().quit_requested = true;
        // Runs after the word is written, so an error thrown here still leaves update in the
        // diary.
        if (update) update();
    }
    void OnLateUpdate() override { lines += "late "; }
    void OnInput() override { lines += "input "; }
    void OnDraw() override { lines += "draw "; }
    void OnFocus(bool focused) override { lines += focused ? "focus " : "unfocus "; }
    void OnPause(bool paused) override { lines += paused ? "pause " : "resume "; }
    void OnQuit() override { lines += "quit "; }
    int GetTargetFrameRate() const override { return frame_rate; }
};

TEST(FrameLoop, CallsTheProgramInOrder) {
    TestHost test;
    Diary program;
    test.host.options.frames = 2;
    test.loop.Run(program);
    EXPECT_EQ(program.lines, "create start update late draw update late draw quit ");
    EXPECT_EQ(test.screen.presented, 2);
}

TEST(FrameLoop, InputIsPassedOnlyWhenATouchChanged) {
    TestHost test;
    Diary program;
    // The touch begins once and is then merely held, which is no change for the second frame.
    test.host.input.OnTouch(1, TouchPhase::Began, 5, 5);
    test.loop.RunFrame(program);
    test.loop.RunFrame(program);
    EXPECT_EQ(program.lines, "update late input draw update late draw ");
}

TEST(FrameLoop, AnErrorIsLoggedAndTheFrameGoesOn) {
    TestHost test;
    std::string log;
    const LogSink before = SetLogSink([&](std::string_view line) { log += line; });
    Diary program;
    program.update = [] { throw std::runtime_error("no rice"); };
    test.loop.RunFrame(program);
    SetLogSink(before);
    EXPECT_EQ(program.lines, "update late draw ");
    EXPECT_NE(log.find("no rice"), std::string::npos);
    EXPECT_SWALLOWED("no rice");
}

class BrokenGpu : public RecordingGpu {
public:
    void BeginFrame(int, int) override { throw std::runtime_error("no memory for the picture"); }
};

// An error of the device is not passed over like one from OnUpdate: it leaves Run, after OnQuit
// has been called. It strikes before OnDraw, so draw is missing.
TEST(FrameLoop, WhenTheDeviceFailsTheProgramStillQuits) {
    TestHost test;
    Diary program;
    test.host.gpu = std::make_unique<BrokenGpu>();
    EXPECT_THROW(test.loop.Run(program), std::runtime_error);
    EXPECT_EQ(program.lines, "create start update late quit ");
    EXPECT_TRUE(test.host.quit_requested);  // nobody can answer a question any more
}

TEST(FrameLoop, FocusAndPauseAreToldOnceAndAHiddenWindowMakesNoFrames) {
    TestHost test;
    Diary program;
    test.screen.focused = false;
    test.loop.RunFrame(program);
    test.screen.focused = true;
    test.screen.visible = false;
    program.lines.clear();
    // No number of frames is set, so the closing window is what ends Run. It is closed by a task
    // posted from another task, so tasks must be served though the window is hidden.
    MainThread::Post([&] { MainThread::Post([&] { test.screen.closed = true; }); });
    test.loop.Run(program);
    EXPECT_EQ(program.lines, "create start focus pause update late draw quit ");
}

TEST(FrameLoop, AQuestionIsSilentWhileThePlayerLooksElsewhere) {
    struct HushedSound : SilentSound {
        bool is_hushed = false;
        void SuspendAll(bool suspends) override { is_hushed = suspends; }
    };
    TestHost test;
    auto owned = std::make_unique<HushedSound>();
    // Stays good after the move, which hands over the pointer and leaves the object where it is.
    const HushedSound& sound = *owned;
    test.host.sound = std::move(owned);
    for (const bool looks : {false, true}) {
        test.screen.focused = looks;
        PumpFrame();
        EXPECT_EQ(sound.is_hushed, !looks);
    }
}

// Counts as modal for a while and keeps the keys it saw.
class ModalDialogs : public RecordingDialogs {
public:
    bool modal = true;
    int draws = 0;
    std::bitset<KEY_COUNT> seen;
    bool IsModal() const override { return modal; }
    void Update(const InputState& input) override { seen |= input.pressed; }
    void Draw(Gui&) override { ++draws; }
};

TEST(FrameLoop, AModalDialogKeepsTheInputToItself) {
    TestHost test;
    auto owned = std::make_unique<ModalDialogs>();
    ModalDialogs& dialogs = *owned;
    dialogs.modal = false;
    test.host.dialogs = std::move(owned);
    // A key takes two frames, down and up: a in frames 1 and 2, b in 3 and 4, c from 5.
    FrameLoop loop(test.host, InputSteps("key a\nkey b\nkey c\n"));
    Diary program;
    loop.RunFrame(program);
    EXPECT_TRUE(test.host.input.State().held['a']);
    dialogs.modal = true;
    loop.RunFrame(program);
    // The release still comes through, or a would stay held for as long as the dialog is open.
    EXPECT_TRUE(test.host.input.State().released['a']);
    program.lines.clear();
    PumpFrame();  // as a blocking question would
    PumpFrame();
    EXPECT_EQ(program.lines, "");
    EXPECT_TRUE(dialogs.seen['b']);
    EXPECT_FALSE(test.host.input.State().held['b']);
    dialogs.modal = false;
    loop.RunFrame(program);
    EXPECT_TRUE(test.host.input.State().held['c']);
    // Three from RunFrame and two from PumpFrame.
    EXPECT_EQ(dialogs.draws, 5);
}

// The host's own clock stands still here; the loop must keep its pace all the same.
TEST(FrameLoop, WorkersAreServedBetweenFramesAndTheRateIsReadEachFrame) {
    TestHost test;
    test.host.options.fixed_clock = false;
    Diary program;
    std::atomic<bool> ended = false;
    const auto begin = std::chrono::steady_clock::now();
    const auto seconds = [&] {
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
    };
    double worker_seconds = 0;
    std::thread worker([&] {
        // Each Call waits for the main thread. Served once a frame at 20 a second, 1000 of them
        // would take 50 seconds.
        for (int i = 0; i < 1000; ++i) MainThread::Call([] {});
        worker_seconds = seconds();
        ended = true;
    });
    program.update = [&] {
        // Happens once, since it changes the rate it asks for. The limit counts from the frame
        // reached, 50 more.
        if (ended && program.frame_rate == 20) {
            program.frame_rate = 100;
            test.host.options.frames = static_cast<int>(test.host.frame) + 50;
        }
    };
    test.loop.Run(program);
    worker.join();
    EXPECT_LT(worker_seconds, 1.5);
    const double whole = seconds();
    EXPECT_GE(whole, 0.5);  // 50 frames at 100 a second, after the workers' time at 20
    // Had the rate stayed at 20, the 50 frames alone would take 2.5 seconds.
    EXPECT_LT(whole, worker_seconds + 2.5);
}

}  // namespace
}  // namespace engine
