/*
 * Checks what Log returns, prints, passes to a listener, keeps on the device and counts while
 * drawing. The fixture diverts the engine's log sink into a list, so tests can compare the printed
 * lines. Log and Config::PRINT are shared by the whole program; the fixture puts sink and settings
 * back, but a test that sets a listener has to remove it itself.
 */
#include "library/io/log.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <vector>

#include "engine/system/log.h"
#include "engine/testing/test_host.h"
#include "library/io/config.h"
#include "library/io/system/jthread.h"
#include "library/types/errors.h"
#include "tests/library/io/kept_config.h"

namespace library {
namespace {

// Two names for the shortening of class names: one with a double ending, one that is nothing but
// the ending.
LIBRARY_ERROR(FooErrorException, Error);
LIBRARY_ERROR(Exception, Error);

struct Listener : LogListener {
    std::vector<std::string> lines;
    void OnRecvLog(const std::string& log) override { lines.push_back(log); }
};

class LogTest : public testing::Test {
protected:
    LogTest() {
        before_ = engine::SetLogSink([this](std::string_view line) { lines_.emplace_back(line); });
    }
    // Runs before the members are destroyed, so no line can reach a list that is gone.
    ~LogTest() override { engine::SetLogSink(before_); }

    engine::TestHost host_;
    KeptConfig kept_;
    engine::LogSink before_;
    std::vector<std::string> lines_;
};

TEST_F(LogTest, WritesOnlyWhilePrinting) {
    EXPECT_EQ(Log::Info("x"), "x");
    Config::PRINT = false;
    // The text is returned even when nothing is printed, while DebugLog prints regardless of
    // PRINT.
    EXPECT_EQ(Log::Info("y"), "y");
    Log::Println("y");
    Log::DebugLog("z");
    EXPECT_EQ(lines_, (std::vector<std::string>{"x", "z"}));
}

TEST_F(LogTest, NamesErrorsByTheirClass) {
    EXPECT_EQ(Log::Info("", EOFException("end")), "EOF");
    EXPECT_EQ(lines_, (std::vector<std::string>{"EOF", "EOFException: end"}));
    // The whole "ErrorException" is cut off, leaving "Foo". Plain "Exception" leaves an empty
    // name, hence the bare colon below.
    EXPECT_EQ(Log::Info("failed", FooErrorException()), "Foo:failed");
    EXPECT_EQ(Log::Info("failed", Exception()), ":failed");
    EXPECT_EQ(Log::GetThrowableName(std::out_of_range("x")), "out_of_range");
    EXPECT_EQ(Log::Info(EOFException("end")), "");
}

TEST_F(LogTest, ErrorsReachTheListener) {
    const auto listener = std::make_shared<Listener>();
    Log::SetListener(listener);
    Log::Info("x");
    // Errors reach the listener even without printing, whereas the Info above does not reach it at
    // all.
    Config::PRINT = false;
    Log::Error("failed", EOFException("end"));
    Log::Error(EOFException("end"));
    Log::SetListener(nullptr);
    Log::Error("unheard");
    EXPECT_EQ(listener->lines, (std::vector<std::string>{"EOF:failed", "EOFException: end"}));
}

TEST_F(LogTest, KeepsALogOnTheDevice) {
    EXPECT_EQ(Log::Read(), "");
    Log::Write("a");
    // "a" gets a line break and "b\n" does not get a second one. The loop below serves the main
    // thread's tasks in case the worker's write waits for them.
    JThread worker([] { Log::Write("b\n"); });
    worker.Start();
    while (worker.IsAlive()) engine::MainThread::RunPending();
    EXPECT_EQ(Log::Read(), "a\nb\n");
    // A fresh Preferences object reads the files, which proves that the log was really stored.
    EXPECT_EQ(engine::Preferences(host_.files, "preferences").GetString("@PREF_LOG"), "a\nb\n");
    Log::Delete();
    EXPECT_EQ(Log::Read(), "");
}

TEST_F(LogTest, CountsWhatIsDrawn) {
    // The pointer types choose the overload: a null image counts as "unknown", a null material as
    // "null". The two image calls add up to 3 + 3 = 6.
    const Image* const no_image = nullptr;
    const Material* const no_material = nullptr;
    Log::StartLogDrawCall();
    EXPECT_TRUE(Log::IsLoggingDrawCall);
    Log::AddLogDrawCall(no_image, 3);
    Log::AddLogDrawCall(no_material, 1);
    Log::AddLogDrawCall(no_image, 3);
    EXPECT_EQ(Log::EndLogDrawCall(), (Log::DrawCalls{{"unknown", 6}, {"null", 1}}));
    EXPECT_FALSE(Log::IsLoggingDrawCall);
    Log::StartLogMesh();
    Log::AddLogMesh(no_image, 1, 2, 3);
    EXPECT_EQ(Log::EndLogMesh().at(0).Y, 2);
}

}  // namespace
}  // namespace library
