// A worker process tries one damaged save after another. When one ends it, the next worker goes on behind that.
#include <sys/resource.h>
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <cstdio>
#include <cstring>

#include "tests/play/ordeal/ordeals.h"
#include "tests/support/damaged_saves.h"
#include "tests/support/kept_saves.h"
#include "tests/support/running_game.h"

namespace ordeal {

using game::Fate;

namespace {

constexpr int32_t TICKS_PER_SAVE = 100;
constexpr uint32_t SAVES_PER_CONTROL = 50;    // the whole save still plays: no damaged one has left anything behind
constexpr time_t MOST_SECONDS_PER_SAVE = 20;  // of the processor; then it hangs
constexpr long MOST_KILOBYTES = 1'500'000;

struct Tally {
    uint32_t seed;
    std::array<char, 80> damage;
    std::array<int32_t, 3> fates;
};

void NoteFailure(Tally& tally, const std::string& reason) {
    std::printf("FAILS %u (%s): %s\n", tally.seed, tally.damage.data(), reason.substr(0, reason.find('\n')).c_str());
    ++tally.fates[Fate::Fails];
}

bool HasTakenTooMuchMemory() {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss > MOST_KILOBYTES;
}

[[noreturn]] void TrySaves(Tally& tally, uint32_t end, const std::vector<std::string>& files) {
    game::RunningGame game({.width = 480, .height = 270});
    std::vector<library::Bytes> towns;
    for (const std::string& file : files) towns.push_back(ReadSaveFile(game, file));
    if (towns.empty()) towns = {ReadKeptSave(game, game::KeptSave::TwelfthYear)};
    for (; tally.seed < end; ++tally.seed) {
        const library::Bytes& whole = towns[tally.seed % towns.size()];
        const game::DamagedSave save = game::Damage(whole, tally.seed);
        std::snprintf(tally.damage.data(), tally.damage.size(), "%s", save.damage.c_str());
        const itimerval patience{.it_interval = {}, .it_value = {MOST_SECONDS_PER_SAVE, 0}};
        setitimer(ITIMER_VIRTUAL, &patience, nullptr);

        const Fate fate = TryToPlay(game, save.record, TICKS_PER_SAVE);
        if (tally.seed % SAVES_PER_CONTROL == 0 && TryToPlay(game, whole, 1).kind != Fate::Plays) _exit(1);
        if (HasTakenTooMuchMemory()) _exit(1);
        if (fate.kind == Fate::Fails) NoteFailure(tally, fate.reason);
        else ++tally.fates[fate.kind];
    }
    _exit(0);
}

}  // namespace

bool DamageSaves(uint32_t count, uint32_t first_seed, const std::vector<std::string>& files) {
    Tally& tally = MakeShared<Tally>();
    const uint32_t end = first_seed + count;
    for (tally.seed = first_seed; tally.seed < end; ++tally.seed) {
        const pid_t worker = fork();
        if (worker == 0) TrySaves(tally, end, files);
        int status = 0;
        if (waitpid(worker, &status, 0) != worker) return false;
        if (status != 0) NoteFailure(tally, WIFSIGNALED(status) ? strsignal(WTERMSIG(status)) : "the program ends");
    }
    std::printf("%u damaged saves: %d are refused, %d play, %d fail\n", count, tally.fates[Fate::Refused],
                tally.fates[Fate::Plays], tally.fates[Fate::Fails]);
    return tally.fates[Fate::Fails] == 0;
}

}  // namespace ordeal
