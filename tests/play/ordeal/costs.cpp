// Memory and time over a long life of the program. Times are the main thread's, so a busy machine adds little.
#include <malloc.h>

#include <algorithm>
#include <cstdio>
#include <fstream>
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
    game::RunningGame game({.seed = seed});
    robot::Robot player(game, robot::Temper::Careful, seed);
    player.BeginPlay(land);

    std::vector<double> costs;  // of this year's frames
    std::vector<DearFrame> dear;
    double total = 0;
    AutoSaves saves(game);
    player.GetHands().on_frame = [&] {
        saves.Collect();
        if (!game::RunningGame::App().IsBattleScene()) game::CheckLoadedPlay();
        const double cost = game.LastFrameMilliseconds();
        costs.push_back(cost);
        total += cost;
        while (engine::MainThread::RunIdleStep()) continue;  // a player's frame is followed by a pause
        if (cost <= MOST_FRAME_MILLISECONDS) return;
        const game::GameCalender now = game::HotelTime::Calender();
        dear.push_back({cost, now.Year(), now.Month(), game.TopName()});
    };
    std::puts("year  frames  median ms  99 % ms  most ms  heap MB");
    while (!robot::Robot::HasEnded()) {
        const int32_t year = game::HotelTime::Calender().Year();
        player.PlayUntil([&] { return game::HotelTime::Calender().Year() != year || robot::Robot::HasEnded(); });
        std::ranges::sort(costs);
        std::printf("%4d %7zu %10.2f %8.2f %8.2f %8.1f\n", year, costs.size(), costs[costs.size() / 2],
                    costs[costs.size() * 99 / 100], costs.back(), GetHeapMegabytes());
        costs.clear();
    }
    for (const DearFrame& frame : dear)
        std::printf("DEAR %.1f ms in %d/%d, %s\n", frame.milliseconds, frame.year, frame.month, frame.screen.c_str());
    std::printf("All frames together: %.0f s\n", total / 1000);
    return saves.DoAllLoad() && dear.empty() && engine::SwallowedErrors::Count() == 0;
}

}  // namespace ordeal
