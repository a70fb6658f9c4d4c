// A copy of this process plays and saves onto the disk, by hand and by itself in turn, until it is killed. Then both
// slots are loaded here, and the next copy goes on from there. The name of the capital is the number of the save.
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <random>

#include "engine/system/swallowed_errors.h"
#include "game/save/s.h"
#include "game/save/save_info.h"
#include "game/save/save_manager.h"
#include "game/state/app_data.h"
#include "library/types/scope_exit.h"
#include "tests/play/ordeal/ordeals.h"
#include "tests/support/kept_saves.h"
#include "tests/support/running_game.h"

namespace ordeal {

using game::SaveManager;

namespace {

constexpr uint32_t LONGEST_LIFE = 60'000;  // microseconds: some saves long

struct SlotLog {
    int32_t slot;
    std::atomic<int32_t> begun = 0, finished = 0;  // numbers of saves
};

struct SaveLog {
    std::array<SlotLog, 2> slots{{{SaveManager::SLOT_SAVE1}, {SaveManager::SLOT_AUTO1}}};
    int32_t number = 0;
};

void SaveNext(game::RunningGame& game, SaveLog& log) {
    const int32_t number = ++log.number;
    SlotLog& target = log.slots[number % 2];
    const std::string name = std::to_string(number);
    game.App().requestAutoSave_ = false;
    game.Ticks();
    game.CloseScreens();
    game::S::strName = name;
    target.begun = number;
    if (target.slot == SaveManager::SLOT_AUTO1) game.App().AutoSave();
    else game.App().SaveGame(false);
    const auto is_listed = [&] {
        const auto summary = game::SaveInfo::Load(target.slot);
        return summary && summary->name_ == name;
    };
    if (!game.RunUntil(is_listed)) throw std::runtime_error("Save " + name + " does not end");
    target.finished = number;
}

[[noreturn]] void SaveUntilKilled(game::RunningGame& game, SaveLog& log) {
    try {
        for (;;) SaveNext(game, log);
    } catch (const std::exception& error) { std::printf("%s\n", error.what()); }
    _exit(1);
}

// False: it holds neither the last save that was finished nor the one that was begun.
bool LoadSlot(game::RunningGame& game, SlotLog& log) {
    ReturnToTitle(game);
    game.LoadGame(log.slot);
    const int32_t number = std::stoi(game::S::strName.Value());
    const bool is_whole = number == log.finished || number == log.begun;
    if (!is_whole) std::printf("LOST: slot %d holds save %d, not %d\n", log.slot, number, log.finished.load());
    log.begun = log.finished = number;
    return is_whole;
}

}  // namespace

bool KillWhileSaving(int32_t count) {
    const auto folder = GetScratchFolder();
    const library::ScopeExit clean([&] { std::filesystem::remove_all(folder); });
    game::RunningGame game({.seed = 1, .data = folder});
    SaveLog& log = MakeShared<SaveLog>();
    LoadKeptSave(game, game::KeptSave::TwelfthYear);
    for (std::size_t i = 0; i < log.slots.size(); ++i) SaveNext(game, log);

    std::mt19937 random(1);
    int32_t during_saves = 0, lost = 0;
    for (int32_t i = 0; i < count; ++i) {
        game.Frames(2);  // no worker may be left: a fork has only this thread
        const pid_t player = fork();
        if (player < 0) return false;
        if (player == 0) SaveUntilKilled(game, log);
        usleep(random() % LONGEST_LIFE);
        kill(player, SIGKILL);
        int status = 0;
        if (waitpid(player, &status, 0) != player || !WIFSIGNALED(status) || WTERMSIG(status) != SIGKILL) return false;

        during_saves += std::ranges::any_of(log.slots, [](const SlotLog& slot) { return slot.begun != slot.finished; });
        SaveManager::GetInstance().LoadSystem();
        for (SlotLog& slot : log.slots) lost += !LoadSlot(game, slot);
    }
    std::printf("%d kills, %d of them during one of %d saves: %d saves are lost\n", count, during_saves, log.number,
                lost);
    return lost == 0 && engine::SwallowedErrors::Count() == 0;
}

}  // namespace ordeal
