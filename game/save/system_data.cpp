/*
 * Registers the slots of the system save with their starting values, going through the indices of
 * each kind in ascending order so that registration follows the enums.
 */
#include "game/save/system_data.h"

#include <map>

namespace game {

void SystemData::RegistSlots() {
    // All others begin at 0, or empty.
    std::map<int32_t, int32_t> ints = {
        {SYSSAVEI_BGM_LEVEL, 5}, {SYSSAVEI_SE_LEVEL, 5}, {SYSSAVEI_SCREEN_ORIENTATION, -1}, {SYSSAVEI_PADMODE, 1}};
    std::map<int32_t, int64_t> longs = {
        {SYSSAVEL_AREA_HIGHSCORE1, -1}, {SYSSAVEL_AREA_HIGHSCORE2, -1}, {SYSSAVEL_AREA_HIGHSCORE3, -1}};
    std::map<int32_t, std::string> texts = {{SYSSAVES_HIGHSCORE_NAME, "記録がありません"},
                                            {SYSSAVES_MONEY_HIGHSCORE_NAME, "記録がありません"}};

    static bool registered = false;
    // exchange returns the old value: false lets the first call through, and later calls would
    // otherwise register everything again.
    if (std::exchange(registered, true)) return;
    // A map's operator[] makes a zero for a missing key, so slot 0 begins at 0 while
    // SYSSAVEI_BGM_LEVEL begins at 5.
    for (int32_t slot = 0; slot < SYSSAVEI_END; ++slot) Int(ints[slot]);
    for (int32_t slot = 0; slot < SYSSAVEL_END; ++slot) Long(longs[slot]);
    for (int32_t slot = 0; slot < SYSSAVES_END; ++slot) String(texts[slot]);
    for (int32_t slot = 0; slot < SYSSAVEB_END; ++slot) Binary();
}

}  // namespace game
