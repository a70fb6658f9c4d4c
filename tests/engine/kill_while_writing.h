// For tests of what a process leaves that is killed at any moment.
#pragma once

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <functional>
#include <random>

namespace engine {

// Runs `write` in a process of its own, over and over, and kills that at a random moment.
inline void KillWhileWriting(int kills, const std::function<void(int)>& write, const std::function<void()>& check) {
    std::minstd_rand chance(1);
    for (int kill = 0; kill < kills; ++kill) {
        const pid_t process = ::fork();
        ASSERT_GE(process, 0);
        if (process == 0) {
            for (int i = 0;; ++i) write(i);
        }
        ::usleep(static_cast<useconds_t>(1000 + chance() % 20000));
        ::kill(process, SIGKILL);
        ::waitpid(process, nullptr, 0);
        check();
    }
}

}  // namespace engine
