/*
 * Queues tasks under a name or a field, runs them with StartLoading and looks at their effects,
 * the progress and the error that comes out. StartLoading returns only when the tasks have ended,
 * and until then it has to serve the calls that they send to the main thread. Adding a task for a
 * name or field already queued replaces the earlier one.
 */
#include "library/io/storage/resource_loader.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/system/lockstep.h"
#include "engine/testing/test_host.h"
#include "library/io/system/jthread.h"
#include "library/media/resource_manager.h"

namespace library {
namespace {

TEST(ResourceLoader, RunsTasksThatNeedTheMainThread) {
    const engine::TestHost host;
    ResourceLoader loader;
    std::string names;
    const auto task = [&](const std::string& name) { engine::MainThread::Call([&] { names += name; }); };
    EXPECT_EQ(loader.Progress(), 0);
    loader.Add(task, "a");
    loader.Add(task, "b");
    // Takes the place of the first task and keeps its position, hence "new a" before "b".
    loader.Add([&](const std::string& name) { task("new " + name); }, "a");
    loader.StartLoading();
    EXPECT_EQ(names, "new ab");
    EXPECT_EQ(loader.Progress(), 100);
    loader.StartLoading();  // nothing is left
    EXPECT_EQ(names, "new ab");
}

TEST(ResourceLoader, GoesOnWhereWorkersTakeTurns) {
    const engine::TestHost host;
    engine::Lockstep::Start();
    ResourceLoader loader;
    bool done = false;
    loader.Add(
        [&](const std::string&) {
            // The sleep makes the loader wait through a pause before the task asks for the main
            // thread.
            JThread::Sleep(100);
            engine::MainThread::Call([&] { done = true; });
        },
        "a");
    loader.StartLoading();
    EXPECT_TRUE(done);
    engine::Lockstep::Stop();
}

TEST(ResourceLoader, ThrowsTheFirstErrorWhenAllHaveEnded) {
    const engine::TestHost host;
    ResourceLoader loader;
    int runs = 0;
    // The two error types are unrelated, so the assertion tells which of them came out. The tasks
    // after a failure still run, and only the two that succeeded count: 2 of 4 is 50.
    loader.Add([](const std::string&) { throw std::runtime_error("first"); }, "a");
    loader.Add([&](const std::string&) { ++runs; }, "b");
    loader.Add([](const std::string&) { throw std::logic_error("second"); }, "c");
    loader.Add([&](const std::string&) { ++runs; }, "d");
    EXPECT_THROW(loader.StartLoading(), std::runtime_error);
    EXPECT_EQ(runs, 2);
    EXPECT_EQ(loader.Progress(), 50);
}

TEST(ResourceLoader, LeavesAFilledFieldAlone) {
    const engine::TestHost host;
    struct Screen {
        std::shared_ptr<ResourceManager> package = ResourceManager::Create();
    } screen;
    const std::shared_ptr<ResourceManager> package = screen.package;
    const LoadTask::Field field = ResourceLoader::GetField(&screen, &Screen::package);
    ResourceLoader loader;
    loader.Add(field, "no such folder");
    loader.Add(field, 17);  // in place of the first
    loader.StartLoading();
    // The field already held a package, so the task counts as done without loading anything into
    // it.
    EXPECT_EQ(screen.package, package);
    EXPECT_THROW(ResourceLoader::GetField<Screen>(nullptr, &Screen::package), NullError);
    EXPECT_EQ(loader.Progress(), 100);
}

}  // namespace
}  // namespace library
