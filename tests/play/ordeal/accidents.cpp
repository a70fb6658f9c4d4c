// A copy of this process plays until it is killed: it builds, buys, opens menus, saves, quits to the title, ends its play
// and begins the next. Then the game is started here from what is on the disk, and the next copy goes on from there.
//
// The name of the capital is the number of the player's last deed, so every save tells how much of him it holds.
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <compare>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <random>

#include "engine/system/swallowed_errors.h"
#include "game/data/chip_model.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/sub_form.h"
#include "game/save/s.h"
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
constexpr int32_t BELOW_A_SCREEN = 40;        // frames until a deed is saved

enum Act : int32_t { RUN, BUILD, SHOP, MENUS, SAVE, QUIT, END_PLAY, ACTS };
constexpr std::array<const char*, ACTS> ACT_NAMES = {"running", "building",     "in the shop",      "in menus",
                                                     "saving",  "at the title", "between two plays"};

// What a town holds of the player. Later plays have higher numbers.
struct Progress {
    int64_t play = 0;
    int32_t deed = 0;

    auto operator<=>(const Progress&) const = default;
};

Progress OfCurrentTown() { return {game::S::DataId, std::atoi(game::S::strName.Value().c_str())}; }

// The writer of the saves needs its moment, so a deed counts from when it has had that.
struct Diary {
    std::atomic<int32_t> frame = 0, act = 0, deeds = 0;
    std::atomic<int64_t> play = 0;  // what must be found again
    std::atomic<int32_t> deed = 0;
    std::array<char, 40> screen{};  // on top when it was done

    Progress GetKept() const { return {play, deed}; }
    void Keep(const Progress& progress) {
        deed = 0;  // killed in between, it demands too little
        play = progress.play;
        deed = progress.deed;
    }
};

// On which the list of games stands.
int32_t GetNewerSlot() {
    const SaveManager& saves = SaveManager::GetInstance();
    const auto automatic = saves.ReadTown(SaveManager::SLOT_AUTO1), by_hand = saves.ReadTown(SaveManager::SLOT_SAVE1);
    const bool is_by_hand = !automatic || (by_hand && by_hand->IsNewerThan(*automatic));
    return is_by_hand ? SaveManager::SLOT_SAVE1 : SaveManager::SLOT_AUTO1;
}

class Player {
public:
    Player(RunningGame& game, Diary& diary, uint32_t seed) : game_(game), diary_(diary), random_(seed) {}

    void Live() {
        for (;;) {
            diary_.act = Draw(8) == 0 ? END_PLAY : Draw(END_PLAY);  // the dearest
            Perform(Act{diary_.act.load()});
            Frames(Draw(20));
        }
    }

private:
    int32_t Draw(int32_t count) { return static_cast<int32_t>(random_() % static_cast<uint32_t>(count)); }

    void Frames(int32_t count) {
        for (int32_t i = 0; i < count; ++i) {
            ++diary_.frame;
            game_.Frames();
        }
    }

    // Some frames later it can be lost no more. Whoever does the next one at once leaves that to chance.
    void Do(const std::function<void()>& deed, int32_t frames) {
        deed();
        game::S::strName = std::to_string(++diary_.deeds);
        game_.App().NoteDeed();
        if (Draw(4) == 0) return Frames(1);
        Frames(frames);
        SaveManager::GetInstance().HasKeptAutoSave();
        std::snprintf(diary_.screen.data(), diary_.screen.size(), "%s", RunningGame::TopName().c_str());
        diary_.Keep(OfCurrentTown());
    }

    void Perform(Act act) {
        game_.CloseScreens();  // nobody reaches a menu below a notice
        switch (act) {
        case BUILD:
            game_.Play().DestructMode();
            Frames(1);
            for (int32_t i = Draw(5); i > 0; --i) Do([] { game::BuildNear(game::ChipModel::ID_CHAYA); }, 1);
            if (Draw(2) == 0) game_.Open(game::screens::MakeBuildMenu());
            Frames(Draw(3));
            game_.CloseScreens();
            return game_.Play().ChangeBack();
        case SHOP:
            game_.Open(game::screens::MakeShop());
            for (int32_t i = Draw(3); i > 0; --i) Do([] { game::S::Money -= 100; }, BELOW_A_SCREEN);
            return game_.CloseScreens();
        case MENUS:
            game_.Open(game::screens::MakeMainMenu());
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
            game_.LoadGame(GetNewerSlot());
            return game_.CloseScreens();
        }
        case END_PLAY:
            // Its time never goes back.
            game::HotelTime::SetTime(std::max(game::HotelTime::Time(), game::AppData::GetGameTime(12, 3, 4, 22)));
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

// The town that the list of games offers. The next player goes on from it.
bool IsAllThere(RunningGame& game, Diary& diary) {
    ReturnToTitle(game);
    const int32_t slot = GetNewerSlot();
    game.LoadGame(slot);
    const Progress found = OfCurrentTown(), kept = diary.GetKept();
    diary.Keep(found);
    game.CloseScreens();  // what stayed open would end above another town
    if (found >= kept) return true;
    std::printf("LOST: slot %d holds deed %d, not %d, done below %s\n", slot, found.deed, kept.deed,
                diary.screen.data());
    return false;
}

}  // namespace

bool KillWhilePlaying(int32_t count, uint32_t seed) {
    const auto folder = GetScratchFolder();
    const library::ScopeExit clean([&] { std::filesystem::remove_all(folder); });
    RunningGame game({.seed = 1, .data = folder});
    Diary& diary = MakeShared<Diary>();
    LoadKeptSave(game, game::KeptSave::SecondYear);
    game::S::DataId = 1;  // it was begun by another clock: all plays that follow are later ones

    std::mt19937 random(seed);
    std::array<int32_t, ACTS> kills{};
    int32_t lost = 0;
    for (int32_t i = 0; i < count; ++i) {
        game.Frames(2);  // no worker may be left: a fork has only this thread
        SaveManager::GetInstance().HasKeptAutoSave();
        const pid_t player = fork();
        if (player < 0) return false;
        if (player == 0) PlayUntilKilled(game, diary, seed * 100'000 + static_cast<uint32_t>(i));
        usleep(random() % LONGEST_PLAY);
        kill(player, SIGKILL);
        int status = 0;
        if (waitpid(player, &status, 0) != player || !WIFSIGNALED(status) || WTERMSIG(status) != SIGKILL) return false;

        // His time has passed here too, or what is saved from now on would count as older than his saves.
        game.Host().host.clock->AdvanceFrame(AN_HOUR);
        ++kills[static_cast<std::size_t>(diary.act.load())];
        SaveManager::GetInstance().LoadSystem();
        lost += !IsAllThere(game, diary);
    }
    std::printf("%d kills in %d frames and %d deeds: %d towns have lost something\n", count, diary.frame.load(),
                diary.deeds.load(), lost);
    for (std::size_t act = 0; act < ACTS; ++act) std::printf("%6d %s\n", kills[act], ACT_NAMES[act]);
    return lost == 0 && engine::SwallowedErrors::Count() == 0;
}

}  // namespace ordeal
