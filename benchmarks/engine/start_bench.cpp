// How long the player waits for the first frame, and what the program needs for it.

#include <benchmark/benchmark.h>
#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>

#include <algorithm>
#include <array>
#include <filesystem>
#include <string>

#include "tests/folders.h"

// Starts the built game as a separate process for a single headless frame, again and again, and
// fails the benchmark when that frame needs too much processor time or memory. The reported
// duration is wall time, while the limits are checked against what the system says about the
// finished child.
extern char** environ;

namespace {

constexpr double MOST_SECONDS = 0.5, MOST_MEGABYTES = 120;

void FirstFrame(benchmark::State& state) {
    const std::string data = std::filesystem::temp_directory_path() / "miyako-bench";
    const std::string program = tests::BuildPath("miyako");
    // The argument list has to end with a null pointer, and it only points into `program` and
    // `data`, so both strings must outlive the loop.
    std::array<const char*, 7> arguments = {program.c_str(), "--headless", "--frames", "1",
                                            "--data",        data.c_str(), nullptr};
    double megabytes = 0, fastest = 1e9;  // of the processor's time, so that a busy machine counts for nothing
    for (auto _ : state) {
        pid_t process = 0;
        int status = 0;
        rusage usage{};
        const int error =
            posix_spawn(&process, arguments[0], nullptr, nullptr, const_cast<char**>(arguments.data()), environ);
        // wait4 reaps the child and fills `usage` in the same call. A status of 0 means a normal
        // exit with code 0, so a crash counts as a failure too.
        if (error != 0 || wait4(process, &status, 0, &usage) != process || status != 0) {
            state.SkipWithError("The game does not start");
            break;
        }
        const auto seconds = [](timeval time) { return double(time.tv_sec) + double(time.tv_usec) / 1e6; };
        // User and system time together, so 0.20 s and 0.05 s count as 0.25 s.
        fastest = std::min(fastest, seconds(usage.ru_utime) + seconds(usage.ru_stime));
        // Linux gives the peak in kilobytes: 122,880 becomes 120.
        megabytes = static_cast<double>(usage.ru_maxrss) / 1024;
    }
    std::filesystem::remove_all(data);
    state.counters["MB"] = megabytes;
    state.counters["work_s"] = fastest;
    if (megabytes > MOST_MEGABYTES) state.SkipWithError("The first frame takes more than 120 MB");
    if (fastest > MOST_SECONDS) state.SkipWithError("The first frame takes more than half a second");
}
BENCHMARK(FirstFrame)->Unit(benchmark::kMillisecond)->UseRealTime()->MinTime(2);

}  // namespace
