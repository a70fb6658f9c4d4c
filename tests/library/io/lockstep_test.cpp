// Workers in a run with a fixed clock: what happens in which frame must not depend on their speed.

#include <gtest/gtest.h>

#include <chrono>
#include <string>
#include <thread>

#include "engine/system/lockstep.h"
#include "engine/testing/test_host.h"
#include "library/io/system/jthread.h"

namespace library {
namespace {

// Writes down who did what in which frame. Workers take very different times for it.
class Race : public engine::Program {
public:
    std::string diary;

    void OnStart() override {
        for (const char name : {'a', 'b', 'c'}) JThread([this, name] { RunWorker(name); }).Start();
    }
    void OnUpdate() override { diary += std::to_string(engine::GetHost().frame); }
    void OnQuit() override { JThread::EndAll(); }

private:
    void RunWorker(char name) {
        for (int i = 0; i < 3; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds((name * 7 + i * 5) % 4));  // hard work
            diary += name;
            engine::MainThread::Call([&] { diary += '!'; });
            JThread::Sleep(name == 'a' ? 1 : 120);
        }
        diary += '.';
    }
};

std::string RunRace() {
    engine::TestHost test;
    test.host.options.frames = 9;
    engine::Lockstep::Start();
    Race race;
    test.loop.Run(race);
    return race.diary;
}

TEST(Lockstep, WorkersActInTheSameFramesEachTime) {
    const std::string first = RunRace();
    EXPECT_EQ(first, "0abc!!!1a!2a!3bc.!!456bc!!78") << "a sleeps a frame, the others three";
    for (int i = 0; i < 5; ++i) EXPECT_EQ(RunRace(), first);
}

TEST(Lockstep, TheMainThreadCanWaitForAWorker) {
    engine::TestHost test;
    engine::Lockstep::Start();
    bool ended = false;
    JThread worker([&] {
        for (int i = 0; i < 4; ++i) JThread::Sleep(10);
        ended = true;
    });
    worker.Start();
    const int64_t begin = test.clock.Ticks();
    while (worker.IsAlive()) JThread::Sleep(1);
    EXPECT_TRUE(ended);
    EXPECT_GE(test.clock.Ticks() - begin, 40'000'000);
    JThread::EndAll();
}

}  // namespace
}  // namespace library
