/*
 * Checks the queues through which work reaches the main thread. Post leaves a task for RunPending,
 * PostIdle leaves work that RunIdleStep does piece by piece, and Call makes a worker wait for its
 * task's end. All of it is static state shared by the tests, so the fixture adopts the running
 * thread before each test and closes the queues after it.
 */
#include "engine/system/main_thread.h"

#include <gtest/gtest.h>

#include <atomic>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

#include "engine/system/log.h"
#include "tests/swallowed.h"

namespace engine {
namespace {

class MainThreadTest : public testing::Test {
protected:
    MainThreadTest() {
        MainThread::Adopt();
        SetLogSink([this](std::string_view line) { log_ += std::string(line) + '\n'; });
    }
    ~MainThreadTest() override {
        MainThread::Close();
        // The sink holds `this`, so it has to go before log_ does.
        SetLogSink(nullptr);
    }
    std::string log_;
};

TEST_F(MainThreadTest, TasksRunInOrderAlsoThoseAddedMeanwhile) {
    std::string order;
    MainThread::Post([&] {
        order += 'a';
        MainThread::Post([&] { order += 'c'; });
    });
    MainThread::Post([&] { order += 'b'; });
    // The 'c' is posted by a task on the main thread itself, and so still runs, and counts, in the
    // same call.
    EXPECT_EQ(MainThread::RunPending(), 3);
    EXPECT_EQ(order, "abc");
}

// Else workers that always have something to ask would keep the next frame away.
TEST_F(MainThreadTest, WhatWorkersAddMeanwhileWaitsForTheNextTime) {
    std::string order;
    MainThread::Post([&] {
        // The join makes sure that 'b' is queued while the first task still runs, so the count of
        // 1 is no matter of luck.
        std::thread([&] { MainThread::Post([&] { order += 'b'; }); }).join();
        order += 'a';
    });
    EXPECT_EQ(MainThread::RunPending(), 1);
    EXPECT_EQ(order, "a");
    EXPECT_EQ(MainThread::RunPending(), 1);
    EXPECT_EQ(order, "ab");
}

TEST_F(MainThreadTest, IdleWorkIsDoneStepByStepInItsOrder) {
    std::string order;
    // Idle work returns true as long as it wants another step: with `left` at 2 it runs twice.
    MainThread::PostIdle([&, left = 2]() mutable {
        order += 'a';
        return --left > 0;
    });
    MainThread::PostIdle([]() -> bool { throw std::runtime_error("broken"); });
    MainThread::PostIdle([&] { return order += 'b', false; });
    EXPECT_EQ(MainThread::RunPending(), 0);
    EXPECT_TRUE(MainThread::RunIdleStep());
    EXPECT_EQ(order, "a");
    // This ends only because work that throws is dropped and not tried again.
    while (MainThread::RunIdleStep()) {}
    EXPECT_EQ(order, "aab");
    EXPECT_SWALLOWED("broken");
    MainThread::PostIdle([] { return true; });
    MainThread::Close();
    EXPECT_FALSE(MainThread::RunIdleStep());
}

TEST_F(MainThreadTest, AnErrorOfAPostedTaskIsLoggedAndTheNextRuns) {
    bool ran = false;
    MainThread::Post([] { throw std::runtime_error("broken"); });
    MainThread::Post([&] { ran = true; });
    // Both tasks ran, but the one that threw is not counted.
    EXPECT_EQ(MainThread::RunPending(), 1);
    EXPECT_TRUE(ran);
    EXPECT_NE(log_.find("broken"), std::string::npos);
    EXPECT_SWALLOWED("broken");
}

TEST_F(MainThreadTest, ACallRunsHereAndThrowsInTheWorker) {
    std::atomic<bool> ended = false;
    bool ran_here = false;
    std::string caught;
    std::thread worker([&] {
        MainThread::Call([&] { ran_here = MainThread::IsCurrent(); });
        try {
            MainThread::Call([] { throw std::runtime_error("for the worker"); });
        } catch (const std::runtime_error& error) { caught = error.what(); }
        ended = true;
    });
    // The worker stands still in Call until its task has run here. Joining it before `ended` would
    // leave both threads waiting for each other.
    while (!ended) {
        MainThread::WaitForTask(1);
        MainThread::RunPending();
    }
    worker.join();
    EXPECT_TRUE(ran_here);
    EXPECT_EQ(caught, "for the worker");
    EXPECT_EQ(log_, "");
}

TEST_F(MainThreadTest, CloseEndsWaitingCallsAndLaterOnes) {
    std::atomic<int> waiting = 0;
    std::atomic<int> aborted = 0;
    std::vector<std::thread> workers;
    for (int i = 0; i < 4; ++i) {
        workers.emplace_back([&] {
            for (int call = 0; call < 2; ++call) {
                try {
                    ++waiting;
                    MainThread::Call([] { ADD_FAILURE() << "ran after the end"; });
                } catch (const ThreadAbort&) { ++aborted; }
            }
        });
    }
    while (waiting < 4) std::this_thread::yield();
    // No task has been run, so each worker is in its first Call or just before it. Both must end
    // in ThreadAbort, as must the second calls: 4 x 2 = 8.
    MainThread::Close();
    for (std::thread& worker : workers) worker.join();
    EXPECT_EQ(aborted, 8);
    EXPECT_TRUE(MainThread::IsClosed());
}

}  // namespace
}  // namespace engine
