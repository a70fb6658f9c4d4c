/*
 * Checks JThread's life from Start to its end, its behaviour as a comparable handle, and the ways
 * to stop it. Interrupt ends one worker's sleep with an exception that the body can catch. Abort
 * and EndAll stop all workers at the end of the program, and EndAll returns once they are gone.
 * Tests that start a long sleep therefore have to interrupt it or call EndAll.
 */
#include "library/io/system/jthread.h"

#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <future>
#include <stdexcept>

#include "engine/system/log.h"
#include "engine/testing/test_host.h"
#include "library/types/scope_exit.h"
#include "tests/swallowed.h"

namespace library {
namespace {

// A minute in milliseconds, far longer than a test should run, so a sleep that is not cut short
// shows up as a delay.
constexpr int64_t LONG = 60'000;

void WaitForEnd(const JThread& thread) {
    while (thread.IsAlive()) JThread::Sleep(1);
}

TEST(JThread, RunsItsBodyOnce) {
    std::atomic<int> runs = 0;
    JThread thread([&] { ++runs; });
    EXPECT_FALSE(thread.IsAlive());
    thread.Start();
    WaitForEnd(thread);
    EXPECT_EQ(runs, 1);
    // A thread cannot be started again, even after its body has ended.
    EXPECT_THROW(thread.Start(), StateError);
}

TEST(JThread, IsAHandle) {
    const JThread self = JThread::CurrentThread();
    EXPECT_EQ(self, JThread::CurrentThread());
    EXPECT_TRUE(JThread::IsCurrentThread(self));
    EXPECT_FALSE(JThread::IsCurrentThread(JThread()));
    EXPECT_EQ(JThread(), JThread());

    std::promise<JThread> inside;
    JThread thread([&] { inside.set_value(JThread::CurrentThread()); });
    thread.Start();
    EXPECT_EQ(inside.get_future().get(), thread);
    EXPECT_FALSE(thread == self);

    // A handle without a thread accepts these calls and does nothing.
    JThread none;
    none.Start();
    none.Interrupt();
    EXPECT_FALSE(none.IsAlive());
}

TEST(JThread, KeepsThePriorityItWasGiven) {
    JThread none;
    none.SetPriority(JThread::MAX_PRIORITY);
    EXPECT_EQ(none.GetPriority(), JThread::MAX_PRIORITY);
    // The priority plays no part in the comparison.
    EXPECT_EQ(none, JThread());
    JThread thread([] { JThread::Sleep(LONG); });
    thread.SetPriority(JThread::MIN_PRIORITY);
    thread.Start();
    thread.SetPriority(5);
    EXPECT_EQ(thread.GetPriority(), 5);
    thread.Interrupt();
    WaitForEnd(thread);
}

TEST(JThread, AnErrorEndsOnlyItself) {
    const engine::LogSink before = engine::SetLogSink([](std::string_view) {});
    JThread thread([] { throw std::runtime_error("a failure"); });
    thread.Start();
    WaitForEnd(thread);
    // Put back only after the worker has ended, since the error is logged while the worker
    // finishes.
    engine::SetLogSink(before);
    EXPECT_SWALLOWED("a failure");
}

TEST(JThread, InterruptEndsASleep) {
    std::promise<void> interrupted;
    JThread thread([&] {
        try {
            JThread::Sleep(LONG);
        } catch (const ThreadInterruptedException&) { interrupted.set_value(); }
    });
    thread.Start();
    // May come before the worker has begun to sleep, and must end the sleep even then. The ten
    // seconds below are well short of the minute's sleep.
    thread.Interrupt();
    EXPECT_EQ(interrupted.get_future().wait_for(std::chrono::seconds(10)), std::future_status::ready);
    WaitForEnd(thread);
}

// Workers that sleep, that wait for each other and that wait for the main thread.
TEST(JThread, TheEndOfTheProgramStopsAllWorkers) {
    const engine::TestHost host;
    std::atomic<int> unwound = 0;
    std::atomic<int> went_on = 0;
    std::mutex mutex;
    std::condition_variable_any changed;
    // Wraps a way of waiting and counts how it ends. A stopped worker must unwind, which runs
    // ScopeExit, without returning from wait or throwing a std::exception; the stop thus has to
    // travel as something that this catch does not see.
    const auto work = [&](auto wait) {
        return [&, wait] {
            const ScopeExit count([&] { ++unwound; });
            try {
                wait();
                ++went_on;
            } catch (const std::exception&) { ++went_on; }
        };
    };
    for (int i = 0; i < 10; ++i) {
        JThread(work([] { JThread::Sleep(LONG); })).Start();
        JThread(work([&] {
            std::unique_lock lock(mutex);
            JThread::WaitFor(changed, lock, LONG, [] { return false; });
        })).Start();
        JThread(work([] { engine::MainThread::Call([] {}); })).Start();
    }
    // Must come before the locals go, because the workers hold references to them. Ten rounds of
    // three workers make the 30 below.
    JThread::EndAll();
    EXPECT_EQ(unwound, 30);
    EXPECT_EQ(went_on, 0);
}

TEST(JThread, TheMainThreadSleepsOnAfterTheEnd) {
    const engine::TestHost host;
    // From here on a worker ends at its next Yield or Sleep, even one started later, while the
    // main thread's own Sleep returns normally.
    JThread::Abort();
    EXPECT_TRUE(JThread::IsAborted());
    JThread::Sleep(0);
    JThread thread([] {
        JThread::Yield();
        JThread::Sleep(0);
        ADD_FAILURE() << "a worker went on";
    });
    thread.Start();
    JThread::EndAll();
    EXPECT_FALSE(thread.IsAlive());
    // EndAll also clears the flag, so later tests can use workers again.
    EXPECT_FALSE(JThread::IsAborted());
}

}  // namespace
}  // namespace library
