// For tests of what a process leaves that is killed at any moment.
#pragma once

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <functional>
#include <random>

namespace engine {

// Runs `write` in a process of its own, over and over, and kills that at a random moment after the first
// time. `write` gets 1, 2, 3 …
inline void KillWhileWriting(int kills, const std::function<void(int)>& write, const std::function<void()>& check) {
    std::minstd_rand chance(1);
    for (int kill = 0; kill < kills; ++kill) {
        int ends[2];
        ASSERT_EQ(::pipe(ends), 0);
        const pid_t process = ::fork();
        ASSERT_GE(process, 0);
        if (process == 0) {
            write(1);
            if (::write(ends[1], "!", 1) != 1) ::_exit(1);
            for (int i = 2;; ++i) write(i);
        }
        ::close(ends[1]);
        char signal = 0;
        EXPECT_EQ(::read(ends[0], &signal, 1), 1) << "nothing was written";
        ::close(ends[0]);
        ::usleep(static_cast<useconds_t>(chance() % 10000));
        ::kill(process, SIGKILL);
        ::waitpid(process, nullptr, 0);
        check();
    }
}

}  // namespace engine
