// How long the player waits for the first frame, and what the program needs for it.

#include <benchmark/benchmark.h>
#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <filesystem>
#include <string>

extern char** environ;

namespace {

constexpr double MOST_SECONDS = 0.5, MOST_MEGABYTES = 120;

void FirstFrame(benchmark::State& state) {
    const std::string data = std::filesystem::temp_directory_path() / "miyako-bench";
    std::array<const char*, 7> arguments = {MIYAKO_PROGRAM, "--headless", "--frames", "1",
                                            "--data",       data.c_str(), nullptr};
    double megabytes = 0, fastest = 1e9;
    for (auto _ : state) {
        const auto begin = std::chrono::steady_clock::now();
        pid_t process = 0;
        int status = 0;
        rusage usage{};
        const int error =
            posix_spawn(&process, arguments[0], nullptr, nullptr, const_cast<char**>(arguments.data()), environ);
        if (error != 0 || wait4(process, &status, 0, &usage) != process || status != 0) {
            state.SkipWithError("The game does not start");
            break;
        }
        fastest = std::min(fastest, std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count());
        megabytes = static_cast<double>(usage.ru_maxrss) / 1024;
    }
    std::filesystem::remove_all(data);
    state.counters["MB"] = megabytes;
    if (megabytes > MOST_MEGABYTES) state.SkipWithError("The first frame takes more than 120 MB");
    if (fastest > MOST_SECONDS) state.SkipWithError("The first frame takes more than half a second");
}
BENCHMARK(FirstFrame)->Unit(benchmark::kMillisecond)->UseRealTime()->MinTime(2);

}  // namespace
