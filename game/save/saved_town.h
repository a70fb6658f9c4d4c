// A town as its record has it. The list of saves in the system save may be older: after a crash it comes too late.
#pragma once

#include <cstdint>

#include "game/save/save_info.h"

namespace game {

struct SavedTown {
    static SavedTown Read(const library::Bytes& record, int32_t slot);  // an Error when it is damaged

    // In one play its own time decides, since a device's clock may be set. Only between two plays there is nothing else.
    bool IsNewerThan(const SavedTown& other) const;
    bool IsLike(const SavedTown& other) const;  // all that lies between them is some hours of a week

    SaveInfo info;
    int64_t play = 0;   // 0: a save of old, which is like no other
    int64_t time = 0;   // of its calendar
    int64_t deeds = 0;  // of the player in this play, or UNKNOWN
    int64_t saved = 0;  // by the device's clock

    static constexpr int64_t UNKNOWN = -1;  // older versions did not count it

private:
    bool IsOfPlay(const SavedTown& other) const { return play != 0 && play == other.play; }
};

}  // namespace game
