// Saves that are damaged behind their check value, and what the game makes of them.
#pragma once

#include <cstdint>
#include <string>

#include "library/types/bytes.h"

namespace game {

class RunningGame;

struct DamagedSave {
    library::Bytes record;
    std::string damage;  // where and how, for a report
};

// Equal seeds give equal damage. Half of it lies in the world, the rest anywhere else.
DamagedSave Damage(const library::Bytes& record, uint32_t seed);

struct Fate {
    enum Kind {
        Refused,  // by the load, which has left no game
        Plays,    // it was updated, drawn and saved
        Fails,    // anything else
    };
    Kind kind;
    std::string reason = {};
};

// It ends on an empty screen.
Fate TryToPlay(RunningGame& game, const library::Bytes& record, int32_t ticks);

}  // namespace game
