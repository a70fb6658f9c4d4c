// Long runs that look for what is lost, crashes or grows. Each prints what it saw, and returns whether all was well.
#pragma once

#include <sys/mman.h>
#include <unistd.h>

#include <cstdint>
#include <filesystem>
#include <new>
#include <string>
#include <vector>

#include "library/types/bytes.h"

namespace game {
class RunningGame;
}

namespace ordeal {

bool DamageSaves(uint32_t count, uint32_t first_seed, const std::vector<std::string>& files);
bool KillWhileSaving(int32_t count);
bool KillWhilePlaying(int32_t count, uint32_t seed);
bool PlayCarelessly(int32_t count, uint32_t first_seed);
bool LoadOverAndOver(int32_t count);
bool TimeWholePlay(int32_t land, uint32_t seed);
bool FightOfferedRaids(int32_t count, uint32_t seed, int32_t plays);

// Saves of towns of the first, the fifth and the twelfth year, as they lie in a slot.
std::vector<library::Bytes> FoundTowns(game::RunningGame& game);
void LoadTown(game::RunningGame& game, const library::Bytes& town);

inline std::filesystem::path GetScratchFolder() {
    return std::filesystem::temp_directory_path() / ("miyako-ordeal-" + std::to_string(getpid()));
}

// What a forked process writes into it is seen by its parent, even when it was killed.
template <class T>
T& MakeShared() {
    void* const memory = mmap(nullptr, sizeof(T), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED) throw std::bad_alloc();
    return *new (memory) T{};
}

}  // namespace ordeal
