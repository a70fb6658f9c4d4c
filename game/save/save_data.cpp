/*
 * Lays out the slots of a play with their starting values, and writes and reads the one field kept
 * outside them. RegistSlots has to run first; afterwards a slot is reached by the number that its
 * turn in the loops gave it.
 */
#include "game/save/save_data.h"

#include <map>

#include "library/io/streams/stream_util.h"

namespace game {

void SaveData::RegistSlots() {
    // All others begin at 0.
    std::map<int32_t, int32_t> ints = {
        {SAVEI_TALK_CHARA, -1},
        {SAVEI_QUALITY, 1},
        {SAVEI_SHOW_HAT, 1},
        {SAVEI_CHALLENGE_QUEST, -1},
        {SAVEI_BATTLE_SPEED, 1},
        {SAVEI_MAP_BRIGHTNESS, -1},
        {SAVEI_ARRIVAL_NUM, 3},
        {SAVEI_LAND_RANKING_SCORE, -1},
        {SAVEI_LAND_RANKING_RANK, -1},
        {SAVEI_RENT_INCOME, -1},
        {SAVEI_AREA, -1},
        {SAVEI_COMBAT_LEVEL, 1},
        {SAVEI_TOWN_GRADE_RESERVE, -1},
        {SAVEI_TOWNDEVELOP_BONUS, -1},
        {SAVEI_COMBAT_REMIND_WAIT, -1},
        {SAVEI_COMBAT_REMIND_COUNT, -1},
        {SAVEI_RESERVE_SE, -1},
        {SAVEI_USING_LETTER, -1},
    };
    std::map<int32_t, int64_t> longs = {{SAVEL_MONEY, 3000}, {SAVEL_POINT, 20}, {SAVEL_TALK_HUMAN, -1}};

    // A second call must not register the slots again after the first set.
    static bool registered = false;
    if (std::exchange(registered, true)) return;
    // No number is passed, so the loops have to follow the enums. A slot that the map lacks gets 0
    // from operator[].
    for (int32_t slot = 0; slot < SAVEI_END; ++slot) Int(ints[slot]);
    for (int32_t slot = 0; slot < SAVEL_END; ++slot) Long(longs[slot]);
    for (int32_t slot = 0; slot < SAVES_END; ++slot) String("");
    for (int32_t slot = 0; slot < SAVEB_END; ++slot) Binary();
}

void SaveData::OnSerialize(library::OutputStream& stream) { library::StreamUtil::WriteInt(stream, talkType_); }
void SaveData::OnDeserialize(library::InputStream& stream) { talkType_ = library::StreamUtil::ReadInt(stream); }

}  // namespace game
