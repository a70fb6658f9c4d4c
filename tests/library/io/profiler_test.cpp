/*
 * Checks how Profiler turns nested samples into rows in its three modes, and how its views are
 * switched. The test host's clock moves only when told to, so the times are exact. FrameUpdate
 * separates frames and SecondUpdate builds the rows from the frames before it. The profiler's
 * state is static, so the fixture resets it after each test.
 */
#include "library/io/system/profiler.h"

#include <gtest/gtest.h>

#include "engine/testing/test_host.h"

namespace library {
namespace {

class ProfilerTest : public testing::Test {
protected:
    ~ProfilerTest() override {
        Profiler::SetMode(Profiler::Modes::Normal);
        Profiler::SetEnabled(false);
        Profiler::SetVisible(false);
    }

    void Start(Profiler::Modes mode) {
        Profiler::SetEnabled(true);
        Profiler::SetMode(mode);
    }

    // Ten frames in which A takes 5 ms, of which B takes 3 in two calls.
    void RunFrames() {
        for (int i = 0; i < 10; ++i) {
            Profiler::FrameUpdate();
            const SampleScope a("A");
            host_.clock.Advance(2);
            for (const int pause : {1, 2}) {
                const SampleScope b("B");
                host_.clock.Advance(pause);
            }
        }
        // Closes the tenth frame; only then are the rows made.
        Profiler::FrameUpdate();
        Profiler::SecondUpdate();
    }

    engine::TestHost host_;
};

TEST_F(ProfilerTest, RecordsNothingWhileItIsOff) {
    RunFrames();
    EXPECT_TRUE(Profiler::Logs().empty());
}

TEST_F(ProfilerTest, EachModeCountsItsOwnWay) {
    using Rows = std::vector<Profiler::Row>;
    Start(Profiler::Modes::Normal);
    RunFrames();
    EXPECT_EQ(Profiler::Logs(),
              (Rows{{"", "A (1)", "  5.00 ms ", "A", "  5.00"}, {"　", "　B (2)", "  3.00 ms ", "B", "  3.00"}}));
    // Normal includes the inner samples: A has 2 + 1 + 2 = 5 ms, B 1 + 2 = 3.
    EXPECT_EQ(Profiler::GetSampleTime("B"), 3.0);

    Start(Profiler::Modes::Unit);
    RunFrames();
    // Unit takes B's time out of A, 5 - 3 = 2, but still indents B. Flat gives the same time
    // without the indent.
    EXPECT_EQ(Profiler::GetSampleTime("A"), 2.0);
    EXPECT_EQ(Profiler::Logs().at(1)[0], "　");

    Start(Profiler::Modes::Flat);
    RunFrames();
    EXPECT_EQ(Profiler::GetSampleTime("A"), 2.0);
    EXPECT_EQ(Profiler::Logs().at(1)[1], "B (2)");
}

TEST_F(ProfilerTest, RareAndShortSamplesMakeNoRow) {
    Start(Profiler::Modes::Normal);
    for (int i = 0; i < 3; ++i) Profiler::FrameUpdate();
    // A occurs in a single frame and takes no time, since the clock stands still.
    Profiler::BeginSample("A");
    Profiler::EndSample();
    Profiler::EndSample();  // one too many does nothing
    for (int i = 0; i < 3; ++i) Profiler::FrameUpdate();
    Profiler::SecondUpdate();
    EXPECT_TRUE(Profiler::Logs().empty());
}

TEST_F(ProfilerTest, SevenChangesGoThroughAllViews) {
    std::string views;
    for (int i = 0; i < 7; ++i) {
        // Each mode is shown running and then stopped; the seventh change hides the profiler and
        // returns to mode 0.
        Profiler::ChangePattern();
        views += !Profiler::Visible() ? "hidden" : Profiler::Enabled() ? "run" : "stop";
        views += std::to_string(static_cast<int>(Profiler::Mode())) + " ";
    }
    EXPECT_EQ(views, "run0 stop0 run1 stop1 run2 stop2 hidden0 ");
}

}  // namespace
}  // namespace library
