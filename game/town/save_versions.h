// The data versions of saves with which the records of the town gained or lost something.
#pragma once

#include <cstdint>

#include "game/save/s.h"

namespace game {

enum class TownRecord : int32_t {
    NoEntryLists = 22,
    FrontWalls = 24,
    WoodCutter = 25,
    MonthlyProfits = 27,
    WoodCutterSleep = 28,
    Boat = 29,
    KemariKicks = 29,
};

// Of the save that is being read.
inline bool SaveHas(TownRecord record) { return S::SavedataVersion >= static_cast<int32_t>(record); }

}  // namespace game
