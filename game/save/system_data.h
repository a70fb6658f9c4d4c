// The slots of what belongs to the device and to no single play: settings, records, and what the save slots hold. The
// game reads and writes them through S::System. As in SaveData, their order is the layout of the record.
#pragma once

#include <cstdint>

#include "framework/core/save/vf_system_data.h"

namespace game {

class SystemData : public framework::VfSystemData {
public:
    enum : int32_t {
        SYSSAVEI_FLAG,       // unused
        SYSSAVEI_DLCNT,      // unused
        SYSSAVEI_BGM_LEVEL,  // 0 to 5
        SYSSAVEI_SE_LEVEL,
        SYSSAVEI_CURRENT_SAVE,        // 0 or 1: the pair of slots that was played last
        SYSSAVEI_OPEN_HIGHSPEED,      // 1: some play has reached its ending
        SYSSAVEI_SCREEN_ORIENTATION,  // unused
        SYSSAVEI_CURRENCY,
        SYSSAVEI_PADMODE,       // unused
        SYSSAVEI_REVIEW_STATE,  // 1: the player has been asked for a review
        SYSSAVEI_TITLE_MODE,    // 1: always the title by night
        SYSSAVEI_END
    };
    enum : int32_t {
        SYSSAVEL_HIGHSCORE,
        SYSSAVEL_NET_HIGHSCORE,  // unused
        SYSSAVEL_MONEY_HIGHSCORE,
        SYSSAVEL_MONEY_NET_HIGHSCORE,  // unused
        SYSSAVEL_AREA_HIGHSCORE1,      // one for each land; −1: no score
        SYSSAVEL_AREA_HIGHSCORE2,
        SYSSAVEL_AREA_HIGHSCORE3,
        SYSSAVEL_END
    };
    enum : int32_t {
        SYSSAVES_HIGHSCORE_NAME,  // the capitals that hold the two records
        SYSSAVES_MONEY_HIGHSCORE_NAME,
        SYSSAVES_ERROR,      // why the last save failed
        SYSSAVES_CLEAR_IDS,  // the S::DataId of each play that was scored, between commas
        SYSSAVES_END
    };
    enum : int32_t {
        SYSSAVEB_TAKE,        // TakeData
        SYSSAVEB_SAVE1_INFO,  // a SaveInfo for each slot
        SYSSAVEB_SAVE2_INFO,
        SYSSAVEB_AUTO1_INFO,
        SYSSAVEB_AUTO2_INFO,
        SYSSAVEB_END
    };

    static void RegistSlots();  // before the first save is made
    static SystemData* Current() { return static_cast<SystemData*>(VfSystemData::Current()); }
};

// As in save_data.h.
static_assert(SystemData::SYSSAVEI_TITLE_MODE == 10 && SystemData::SYSSAVEI_END == 1 + SystemData::SYSSAVEI_TITLE_MODE);
static_assert(SystemData::SYSSAVEL_AREA_HIGHSCORE3 == 6 &&
              SystemData::SYSSAVEL_END == 1 + SystemData::SYSSAVEL_AREA_HIGHSCORE3);
static_assert(SystemData::SYSSAVES_CLEAR_IDS == 3 && SystemData::SYSSAVES_END == 1 + SystemData::SYSSAVES_CLEAR_IDS);
static_assert(SystemData::SYSSAVEB_AUTO2_INFO == 4 && SystemData::SYSSAVEB_END == 1 + SystemData::SYSSAVEB_AUTO2_INFO);

}  // namespace game
