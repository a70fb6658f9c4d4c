// The land: ground, roads, water, woods and rocks. Flat chips are one picture of exactly 40 x 20, filled a pixel beyond
// their diamond, so that the map can also cut the diamond out and light it corner by corner.
#pragma once
#include <span>

#include "tools/art/base/season.h"
#include "tools/art/town/chip_set.h"

namespace art::chip {

ChipSet Lawn(Season);
ChipSet Wasteland(Season);
ChipSet ClearedPlot(Season);
ChipSet Forest(Season);
ChipSet RockyHill(Season);

// Chips that join their neighbours have a frame for each of these neighbourhoods. A neighbourhood is the key of the
// map's merge sets: the bit 5 * row + column for each of the 3 x 3 cells that continues the chip.
std::span<const int> MergeKeys();
ChipSet EarthRoad(Season);
ChipSet MountainPath(Season);
ChipSet PavedRoad(Season);
ChipSet River(Season);

}  // namespace art::chip
