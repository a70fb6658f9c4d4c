/*
 * Takes from a town's record the few values that identify and date it, without loading the play,
 * and compares two such towns to tell which is further on or whether they are practically the
 * same.
 */
#include "game/save/saved_town.h"

#include <tuple>

#include "game/save/save_data.h"
#include "game/state/game_calender.h"
#include "library/io/property.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/types/errors.h"

namespace game {

SavedTown SavedTown::Read(const library::Bytes& record, int32_t slot) {
    library::ByteArrayInputStream stream(record);
    library::Property slots;
    slots.Load(stream);
    if (!slots.lngs || !slots.strs) throw library::FormatError("a save without its numbers");
    const auto& numbers = *slots.lngs;
    SavedTown town;
    town.play = library::At(numbers, SaveData::SAVEL_DATA_ID);
    town.time = library::At(numbers, SaveData::SAVEL_GAMETIME);
    town.saved = library::At(numbers, SaveData::SAVEL_LASTTIME);
    // A record whose list ends before this index gives UNKNOWN, not an error.
    town.deeds = std::ssize(numbers) > SaveData::SAVEL_DEEDS ? numbers[SaveData::SAVEL_DEEDS] : UNKNOWN;
    town.info = SaveInfo::Of(slot, GameCalender(town.time), library::At(*slots.strs, SaveData::SAVES_NAME),
                             library::At(numbers, SaveData::SAVEL_MONEY));
    return town;
}

bool SavedTown::IsNewerThan(const SavedTown& other) const {
    if (!IsOfPlay(other)) return saved > other.saved;
    // Compared from left to right: at equal time, 3 deeds beat 2 whatever the clock says.
    return std::tuple(time, deeds, saved) > std::tuple(other.time, other.deeds, other.saved);
}

bool SavedTown::IsLike(const SavedTown& other) const {
    // Two UNKNOWN counts would be equal, so they are ruled out first. ToBytes leaves out the slot,
    // so towns in different slots can be alike.
    return IsOfPlay(other) && deeds != UNKNOWN && deeds == other.deeds && info.ToBytes() == other.info.ToBytes();
}

}  // namespace game
