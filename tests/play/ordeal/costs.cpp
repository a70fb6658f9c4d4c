// Memory and time over a long life of the program. Times are the main thread's, so a busy machine adds little.
#include <malloc.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <fstream>
#include <functional>
#include <utility>
#include <vector>

#include "engine/system/main_thread.h"
#include "engine/system/swallowed_errors.h"
#include "game/save/play_check.h"
#include "game/save/s.h"
#include "game/save/save_manager.h"
#include "game/state/app_data.h"
#include "game/state/game_calender.h"
#include "tests/play/ordeal/ordeals.h"
#include "tests/play/robot/robot.h"
#include "tests/support/damaged_saves.h"
#include "tests/support/kept_saves.h"

namespace ordeal {

namespace {

constexpr double MOST_FRAME_MILLISECONDS = 10;

// With the pictures, which the recording GPU keeps there.
double GetHeapMegabytes() {
    const struct mallinfo2 heap = mallinfo2();
    return static_cast<double>(heap.uordblks + heap.hblkhd) / (1 << 20);
}

struct DearFrame {
    double milliseconds;
    int32_t year, month;
    std::string screen;
};

// Keeps each autosave of a play, on the disk and so out of the heap.
class AutoSaves {
public:
    explicit AutoSaves(game::RunningGame& game) : game_(game) { std::filesystem::create_directories(folder_); }
    ~AutoSaves() { std::filesystem::remove_all(folder_); }

    void Collect() {
        const auto summary = game::S::System::binSaveInfo(game::SaveManager::SLOT_AUTO1).Value();
        if (std::exchange(summary_, summary) == summary) return;
        const library::Bytes record = game_.Host().files.Read("rs/0003").value();
        std::ofstream(GetFile(count_++), std::ios::binary)
            .write(reinterpret_cast<const char*>(record.data()), std::ssize(record));
    }

    bool DoAllLoad() const {
        constexpr int32_t TICKS = 20;
        int32_t sound = 0;
        for (int32_t i = 0; i < count_; ++i) {
            const game::Fate fate = TryToPlay(game_, ReadSaveFile(game_, GetFile(i)), TICKS);
            if (fate.kind == game::Fate::Plays) ++sound;
            else std::printf("LOST autosave %d: %s\n", i, fate.reason.c_str());
        }
        std::printf("%d of %d autosaves load and play\n", sound, count_);
        return sound == count_;
    }

private:
    std::filesystem::path GetFile(int32_t number) const { return folder_ / std::to_string(number); }

    game::RunningGame& game_;
    const std::filesystem::path folder_ = GetScratchFolder();
    library::Bytes summary_;
    int32_t count_ = 0;
};

// The robot's play of a land from its title to its score. Equal seeds give equal frames.
class WholePlay {
public:
    WholePlay(int32_t land, uint32_t seed) : game({.seed = seed}), player_(game, robot::Temper::Careful, seed) {
        game::S::System::OpenHighspeed = land > 0;  // the other lands are open, as after a scored play
        player_.BeginPlay(land, /*take_over=*/false);
        player_.GetHands().on_frame = [this] {
            on_frame(frames_++, game.LastFrameMilliseconds());
            while (engine::MainThread::RunIdleStep()) continue;  // a player's frame is followed by a pause
        };
    }

    void PlayYear() {
        const int32_t year = game::HotelTime::Calender().Year();
        player_.PlayUntil([&] { return game::HotelTime::Calender().Year() != year || robot::Robot::HasEnded(); });
    }
    std::size_t CountFrames() const { return frames_; }

    game::RunningGame game;
    std::function<void(std::size_t frame, double milliseconds)> on_frame;

private:
    robot::Robot player_;
    std::size_t frames_ = 0;
};

// What else the machine does makes some frames dear, but hardly the same ones in two plays. So each frame counts as its
// cheaper time.
struct Rehearsal {
    std::array<float, 2'000'000> milliseconds;
    std::size_t frames;
};

// In a process of its own, which leaves nothing behind for the second play.
bool Rehearse(Rehearsal& rehearsal, int32_t land, uint32_t seed) {
    const pid_t process = fork();
    if (process == 0) {
        WholePlay play(land, seed);
        play.on_frame = [&](std::size_t frame, double cost) {
            rehearsal.milliseconds.at(frame) = static_cast<float>(cost);
        };
        while (!robot::Robot::HasEnded()) play.PlayYear();
        rehearsal.frames = play.CountFrames();
        _exit(0);
    }
    int status = 0;
    return waitpid(process, &status, 0) == process && status == 0;
}

}  // namespace

bool LoadOverAndOver(int32_t count) {
    constexpr int32_t WARM_UP = 5;
    constexpr double MOST_GROWTH = 1;  // megabytes
    game::RunningGame game;
    double before = 0;
    for (int32_t i = -WARM_UP; i < count; ++i) {
        if (i == 0) before = GetHeapMegabytes();
        LoadKeptSave(game, game::KeptSave::TwelfthYear);
        game.Frames(10);
        ReturnToTitle(game);
    }
    const double after = GetHeapMegabytes();
    std::printf("%.2f MB before %d loads, %.2f MB after them\n", before, count, after);
    return after - before < MOST_GROWTH && engine::SwallowedErrors::Count() == 0;
}

bool TimeWholePlay(int32_t land, uint32_t seed) {
    Rehearsal& rehearsal = MakeShared<Rehearsal>();
    if (!Rehearse(rehearsal, land, seed)) return false;

    WholePlay play(land, seed);
    std::vector<double> costs;  // of this year's frames
    std::vector<DearFrame> dear;
    double total = 0;
    AutoSaves saves(play.game);
    play.on_frame = [&](std::size_t frame, double milliseconds) {
        saves.Collect();
        if (!game::RunningGame::App().IsBattleScene()) game::CheckLoadedPlay();
        const double cost = std::min<double>(milliseconds, rehearsal.milliseconds.at(frame));
        costs.push_back(cost);
        total += cost;
        if (cost <= MOST_FRAME_MILLISECONDS) return;
        const game::GameCalender now = game::HotelTime::Calender();
        dear.push_back({cost, now.Year(), now.Month(), play.game.TopName()});
    };
    std::puts("year  frames  median ms  99 % ms  most ms  heap MB");
    while (!robot::Robot::HasEnded()) {
        const int32_t year = game::HotelTime::Calender().Year();
        play.PlayYear();
        std::ranges::sort(costs);
        std::printf("%4d %7zu %10.2f %8.2f %8.2f %8.1f\n", year, costs.size(), costs[costs.size() / 2],
                    costs[costs.size() * 99 / 100], costs.back(), GetHeapMegabytes());
        costs.clear();
    }
    for (const DearFrame& frame : dear)
        std::printf("DEAR %.1f ms in %d/%d, %s\n", frame.milliseconds, frame.year, frame.month, frame.screen.c_str());
    std::printf("All frames together: %.0f s\n", total / 1000);
    if (play.CountFrames() != rehearsal.frames) return std::puts("The play does not repeat"), false;
    return saves.DoAllLoad() && dear.empty() && engine::SwallowedErrors::Count() == 0;
}

}  // namespace ordeal
