// A copy of this process plays until it is killed: it builds, opens menus, saves, quits to the title, ends its play and
// begins the next. Then the game is started here from what is on the disk, and the next copy goes on from there.
//
// The name of the capital is the number of the frame, so every save tells when it was made.
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <random>

#include "engine/system/swallowed_errors.h"
#include "game/data/chip_model.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/sub_form.h"
#include "game/save/s.h"
#include "game/save/save_info.h"
#include "game/save/save_manager.h"
#include "game/state/app_data.h"
#include "game/state/game_calender.h"
#include "library/types/scope_exit.h"
#include "tests/play/ordeal/ordeals.h"
#include "tests/support/kept_saves.h"
#include "tests/support/running_game.h"
#include "tests/support/sites.h"

namespace ordeal {

using game::RunningGame;
using game::SaveManager;

namespace {

constexpr uint32_t LONGEST_PLAY = 1'200'000;  // microseconds
constexpr int32_t AN_HOUR = 3'600'000;        // milliseconds
constexpr std::array SLOTS = {SaveManager::SLOT_SAVE1, SaveManager::SLOT_AUTO1};

enum Act : int32_t { RUN, BUILD, MENUS, SAVE, QUIT, END_PLAY, ACTS };
constexpr std::array<const char*, ACTS> ACT_NAMES = {"running", "building",     "in menus",
                                                     "saving",  "at the title", "between two plays"};

struct Diary {
    std::atomic<int32_t> frame = 0;                          // that is running
    std::array<std::atomic<int32_t>, SLOTS.size()> saved{};  // frames of the saves that the list of games tells of
    std::atomic<int32_t> act = 0;
};

int32_t GetNumber(const std::string& name) { return std::atoi(name.c_str()); }  // 0 for the name that was proposed

// On which the list of games stands.
std::size_t GetNewer() {
    const SaveManager& saves = SaveManager::GetInstance();
    return saves.GetSavedTime(SLOTS[1]) >= saves.GetSavedTime(SLOTS[0]);
}

class Player {
public:
    Player(RunningGame& game, Diary& diary, uint32_t seed) : game_(game), diary_(diary), random_(seed) {}

    void Live() {
        for (;;) {
            diary_.act = Draw(ACTS);
            Perform(Act{diary_.act.load()});
            Frames(Draw(20));
        }
    }

private:
    int32_t Draw(int32_t count) { return static_cast<int32_t>(random_() % static_cast<uint32_t>(count)); }

    void Frames(int32_t count) {
        for (int32_t i = 0; i < count; ++i) {
            const int32_t frame = ++diary_.frame;
            if (game::S::Current()) game::S::strName = std::to_string(frame);
            game_.Frames();
            for (std::size_t slot = 0; slot < SLOTS.size(); ++slot) {
                if (const auto info = game::SaveInfo::Load(SLOTS[slot])) diary_.saved[slot] = GetNumber(info->name_);
            }
        }
    }

    void Perform(Act act) {
        switch (act) {
        case BUILD:
            game_.Play().DestructMode();
            for (int32_t i = Draw(5); i > 0; --i) {
                game::BuildNear(game::ChipModel::ID_CHAYA);
                Frames(2);
            }
            game_.Play().ChangeBack();
            return;
        case MENUS:
            game_.Open(Draw(2) == 0 ? game::screens::MakeMainMenu() : game::screens::MakeShop());
            for (int32_t i = Draw(8); i > 0; --i) {
                game_.Press(library::Keys::Down);
                Frames(1);
            }
            return game_.CloseScreens();
        case SAVE:
            game_.Open(game::screens::MakeSave());
            Frames(5);
            return game_.CloseScreens();
        case QUIT: {
            game_.Restart();
            Frames(Draw(60));
            game_.LoadGame(SLOTS[GetNewer()]);
            return game_.CloseScreens();
        }
        case END_PLAY:
            game::HotelTime::SetTime(game::AppData::GetGameTime(12, 3, 4, 22));
            for (int32_t i = 0; i < 100 && game::S::IsClear == 0; ++i) Frames(1);
            game_.CloseScreens();
            Frames(Draw(10));
            game_.Restart();
            game_.NewGame(0, 1, /*takeOver=*/true);
            return;
        default: return Frames(Draw(60));
        }
    }

    RunningGame& game_;
    Diary& diary_;
    std::mt19937 random_;
};

[[noreturn]] void PlayUntilKilled(RunningGame& game, Diary& diary, uint32_t seed) {
    try {
        Player(game, diary, seed).Live();
    } catch (const std::exception& error) { std::printf("%s\n", error.what()); }
    _exit(1);
}

// How many slots have lost a save that the player was told of; and one more when the list offers the older first.
int32_t CountLost(RunningGame& game, Diary& diary) {
    const std::size_t newer = GetNewer();
    int32_t lost = 0;
    std::array<int32_t, SLOTS.size()> found{};
    for (const std::size_t slot : {1 - newer, newer}) {  // the next player goes on from the last one
        if (!SaveManager::GetInstance().ExistsGame(SLOTS[slot])) continue;
        ReturnToTitle(game);
        game.LoadGame(SLOTS[slot]);
        found[slot] = GetNumber(game::S::strName);
        if (found[slot] >= diary.saved[slot]) continue;
        ++lost;
        std::printf("LOST: slot %d holds frame %d, not %d\n", SLOTS[slot], found[slot], diary.saved[slot].load());
    }
    for (std::size_t slot = 0; slot < SLOTS.size(); ++slot) diary.saved[slot] = found[slot];
    if (found[newer] < found[1 - newer]) {
        ++lost;
        std::printf("OLDER FIRST: %d and %d\n", found[newer], found[1 - newer]);
    }
    return lost;
}

}  // namespace

bool KillWhilePlaying(int32_t count, uint32_t seed) {
    const auto folder = GetScratchFolder();
    const library::ScopeExit clean([&] { std::filesystem::remove_all(folder); });
    RunningGame game({.seed = 1, .data = folder});
    Diary& diary = MakeShared<Diary>();
    LoadKeptSave(game, game::KeptSave::SecondYear);

    std::mt19937 random(seed);
    std::array<int32_t, ACTS> kills{};
    int32_t lost = 0;
    for (int32_t i = 0; i < count; ++i) {
        game.Host().host.clock->AdvanceFrame(AN_HOUR);  // the last player's time has passed here too
        game.Frames(2);                                 // no worker may be left: a fork has only this thread
        const pid_t player = fork();
        if (player < 0) return false;
        if (player == 0) PlayUntilKilled(game, diary, seed * 100'000 + static_cast<uint32_t>(i));
        usleep(random() % LONGEST_PLAY);
        kill(player, SIGKILL);
        int status = 0;
        if (waitpid(player, &status, 0) != player || !WIFSIGNALED(status) || WTERMSIG(status) != SIGKILL) return false;

        ++kills[static_cast<std::size_t>(diary.act.load())];
        SaveManager::GetInstance().LoadSystem();
        lost += CountLost(game, diary);
    }
    std::printf("%d kills in %d frames: %d saves are lost\n", count, diary.frame.load(), lost);
    for (std::size_t act = 0; act < ACTS; ++act) std::printf("%6d %s\n", kills[act], ACT_NAMES[act]);
    return lost == 0 && engine::SwallowedErrors::Count() == 0;
}

}  // namespace ordeal
