/*
 * Checks JSystem's array copy, clock, device properties and program exit. The copies run on plain
 * and masked lists, within one list and between two. The clock needs a TestHost, and the exit runs
 * in a child process, since it ends the program.
 */
#include "library/io/system/jsystem.h"

#include <gtest/gtest.h>

#include <vector>

#include "engine/testing/test_host.h"
#include "library/io/system/jthread.h"
#include "library/types/masked/x_int.h"

namespace library {
namespace {

TEST(JSystem, CopiesWithinAndBetweenLists) {
    std::vector<int32_t> list = {1, 2, 3, 4, 5};
    // The ranges overlap: a naive copy from the front would spread the first 1 over the whole
    // list.
    JSystem::Arraycopy(list, 0, list, 1, 4);
    EXPECT_EQ(list, (std::vector<int32_t>{1, 1, 2, 3, 4}));
    JSystem::Arraycopy(list, 1, list, 0, 4);
    EXPECT_EQ(list, (std::vector<int32_t>{1, 2, 3, 4, 4}));

    std::vector<XInt> masked(2);
    JSystem::Arraycopy(list, 1, masked, 0, 2);
    EXPECT_EQ(masked[1], 3);
    int32_t plain[3] = {};
    JSystem::Arraycopy(masked, 0, plain, 1, 2);
    EXPECT_EQ(plain[2], 3);
}

TEST(JSystem, CopiesNothingFromOutside) {
    std::vector<int32_t> list = {1, 2, 3};
    std::vector<int32_t> small(2);
    EXPECT_THROW(JSystem::Arraycopy(list, 0, small, 0, 3), RangeError);
    EXPECT_THROW(JSystem::Arraycopy(list, -1, small, 0, 1), RangeError);
    // Start plus length exceeds 32 bits, so a check that simply adds them would overflow.
    EXPECT_THROW(JSystem::Arraycopy(list, 2147483647, small, 0, 2147483647), RangeError);
    EXPECT_EQ(small, std::vector<int32_t>(2));
    // Copying nothing is allowed even right at the end of both lists.
    JSystem::Arraycopy(list, 3, small, 2, 0);
}

TEST(JSystem, KnowsTheClockAndTheDevice) {
    engine::TestHost host;
    host.clock.utc_milliseconds = 999;
    EXPECT_EQ(JSystem::CurrentTimeMillis(), 999);
    EXPECT_EQ(JSystem::GetProperty("MIDlet-Jar-URL"), std::nullopt);
    EXPECT_EQ(JSystem::GetProperty("Platform"), JSystem::GetProperty("microedition.platform"));
}

TEST(JSystemDeathTest, ExitEndsTheWorkersFirst) {
    testing::GTEST_FLAG(death_test_style) = "threadsafe";
    const engine::TestHost host;
    const auto exit_from_a_worker = [] {
        JThread([] { JThread::Sleep(60'000); }).Start();
        JThread([] { JSystem::Exit(3); }).Start();
        // Keeps the main thread serving tasks; only the worker's Exit ends this loop.
        for (;;) {
            engine::MainThread::WaitForTask(10);
            engine::MainThread::RunPending();
        }
    };
    EXPECT_EXIT(exit_from_a_worker(), testing::ExitedWithCode(3), "");
}

}  // namespace
}  // namespace library
