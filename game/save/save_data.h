// The slots of one play, which the game reads and writes through S. Their order is the layout of the record: a new slot
// goes at the end of its kind, and one that falls out of use keeps its place.
#pragma once

#include <cstdint>

#include "framework/core/save/vf_save_data.h"

namespace game {

class SaveData : public framework::VfSaveData {
public:
    // Of the records that this program writes. A new slot or column leaves it as it is. A new field of a walker or a
    // building raises it, and is read only from saves that have it.
    static constexpr int32_t VERSION = 29;

    enum : int32_t {
        SAVEI_FLAG,        // the features that are open: FLAG_…
        SAVEI_TALK_CHARA,  // who speaks in the next event, as TalkData::chara_ has it
        SAVEI_QUALITY,
        SAVEI_GAME_SPEED,             // 1: two ticks in a frame
        SAVEI_BUILD_HINT,             // unused
        SAVEI_ENDING,                 // 1: the twelve years are over
        SAVEI_SAVEDATA_VERSION,       // of the program that wrote the record
        SAVEI_WAKEUP_NOW,             // 1 until the first update after a start or a pause
        SAVEI_CUSTOMER_FIND_NO,       // for the next traveller who is found
        SAVEI_ROAD_CHECK,             // ticks until the roads are checked
        SAVEI_IS_CLEAR,               // 1: the final score was shown; 2: and saved
        SAVEI_CLEAR_LAPS,             // unused
        SAVEI_INITIALIZED,            // 1: the play screen has set this play up
        SAVEI_RACK_MONEY_COUNT,       // ticks in a row with little money
        SAVEI_IMMIGRANT_WAIT,         // ticks until somebody asks to move in
        SAVEI_MAGIC_POINT,            // mana in a raid
        SAVEI_MAGIC_POINT_GAGUE,      // towards the next point, of 10,000
        SAVEI_SHOW_HAT,               // 1: people wear their hats
        SAVEI_FIND_INVEST_NO,         // for the next investment that is found
        SAVEI_CHALLENGE_QUEST,        // the request that is being pursued
        SAVEI_CHALLENGE_QUEST_FRAME,  // since its banner began to slide in
        SAVEI_BATTLE_SPEED,           // 0 fast, 1 normal, 2 slow
        SAVEI_LACK_HOUSE_NOTICE,      // ticks that newcomers have waited for a plot
        SAVEI_IMMIGRANT_BEST,         // the highest fee for moving in
        SAVEI_FOOD_GAUGE,             // unused
        SAVEI_CLEANLINESS_GAUGE,      // unused
        SAVEI_TRAVELLER_WAIT,         // ticks until travellers may come
        SAVEI_TRAVELLER_COUNT,        // ticks since one last tried
        SAVEI_IMMIGRANT_STOP,         // 1: nobody asks to move in
        SAVEI_DEVELOP_COUNT,          // lots of land that were cleared
        SAVEI_MAP_BRIGHTNESS,         // percent of the dawn after a raid; −1: none breaks
        SAVEI_RANK_POINT,             // unused
        SAVEI_TOUCHGUIDE_UPGRADE,     // 1: a finger points at the upgrade button
        SAVEI_ARRIVAL_NUM,            // unused
        SAVEI_ARRIVAL_MAX,            // the level of the shop's deliveries
        SAVEI_ARRIVAL_SPEED,
        SAVEI_SHOP_ARRIVAL,        // the last delivery brought 1 more goods, 2 new ones
        SAVEI_LAND_RANKING_SCORE,  // of the last ranking by land value
        SAVEI_LAND_RANKING_RANK,
        SAVEI_RENT_INCOME,   // of last year
        SAVEI_AREA,          // the land: a row of AreaData
        SAVEI_COMBAT_LEVEL,  // of the combat training
        SAVEI_BATTLE_WINS,
        SAVEI_AMULET_SOLDOUT,  // deliveries in a row that found no amulet left
        SAVEI_GREATEST_SCORE,  // in the town rankings
        SAVEI_GREATEST_RANK,
        SAVEI_LATEST_SCORE,
        SAVEI_LATEST_RANK,
        SAVEI_RANKING_PUBLISH_COUNT,
        SAVEI_ORB,               // unused
        SAVEI_DEVELOP_SAFETY,    // clearings in a row without a raid
        SAVEI_COMBAT_WAIT,       // months until the next training
        SAVEI_GYOJI_FIND_NO,     // for the next rite that is found
        SAVEI_TOWN_DEVUP_VALUE,  // develop points that wait to be added
        SAVEI_TOWN_DEVUP_WAIT,   // ticks until then
        SAVEI_TOWN_DEVELOP,      // develop points from rites
        SAVEI_TOWN_GRADE,
        SAVEI_RESIDENTS_NO,  // for the next who moves in
        SAVEI_MPMAX_UP,      // upgrades of the most mana
        SAVEI_MPHEAL_UP,     // and of its recovery
        SAVEI_BATTLE_COUNT,
        SAVEI_FORCE_SATISFACTION,  // 1: every stay is a special one
        SAVEI_FIRST_INN,           // stays at inns so far
        SAVEI_SHIKIGAMI_WAIT,      // ticks until one may wander the town
        SAVEI_TOWN_GRADE_RESERVE,  // takes effect with the next update
        SAVEI_TOWNDEVELOP_BONUS,   // develop points at the last bonus
        SAVEI_COMBAT_NEW,          // 1: the training is marked as new
        SAVEI_COMBAT_REMIND_WAIT,  // weeks since the last reminder; −1: no reminders
        SAVEI_COMBAT_REMIND_COUNT,
        SAVEI_GATE_STOCK,                 // unused
        SAVEI_GATE_NEW,                   // 1: gates are marked as new
        SAVEI_BUY_COUNT,                  // purchases in the shop
        SAVEI_RESERVE_SE,                 // a sound for the play screen's next update
        SAVEI_GET_BOSATSU,                // 1: the statue of this land is won
        SAVEI_INVEST_CAPACITY,            // further investments at once
        SAVEI_RESEARCH_CAPACITY,          // further researches at once
        SAVEI_USING_LETTER,               // the character to whom a letter is on its way
        SAVEI_RECOVERY_LAND_TICKET_FLAG,  // 1: the next prize of a training is a land ticket
        SAVEI_RECOVERY_LAND_TICKET_NUM,   // those won that way
        SAVEI_END
    };
    enum : int32_t {
        SAVEL_MONEY,
        SAVEL_POINT,     // research points
        SAVEL_GAMETIME,  // milliseconds of the game's calendar
        SAVEL_LASTTIME,  // of the device at the last update
        SAVEL_RANDOM_SEED,
        SAVEL_DATA_ID,           // tells this play from others
        SAVEL_TALK_HUMAN,        // the world's id of who speaks in the next event
        SAVEL_ARRIVAL_TIME,      // of the device at the last delivery
        SAVEL_COMPETITION_WAIT,  // months without contests
        SAVEL_DEEDS,             // what the player has done so far: see AppData::NoteDeed
        SAVEL_END
    };
    enum : int32_t {
        SAVES_NAME,  // of the capital
        SAVES_END
    };
    enum : int32_t {
        SAVEB_CHARAS,
        SAVEB_ITEMS,
        SAVEB_RECORD,  // the accounts
        SAVEB_RESERVERS,
        SAVEB_CHIP_MODELS,
        SAVEB_GUIDE_BOOK,  // unused
        SAVEB_POPUP,
        SAVEB_STRTBLE,
        SAVEB_SCRIPT_ENGINE,
        SAVEB_WORLD,
        SAVEB_TOUCH_GUIDE,
        SAVEB_EVENTS,
        SAVEB_STORE,
        SAVEB_JOBS,
        SAVEB_POINTS,  // unused
        SAVEB_SPECIALTY_TOWNS,
        SAVEB_MONSTERS,
        SAVEB_QUEST,
        SAVEB_COMBINATIONS,  // unused
        SAVEB_GYOJI,
        SAVEB_COMPETITIONS,
        SAVEB_TOWN_INFO,
        SAVEB_CHALLENGE_BATTLE,
        SAVEB_ITEM_PRODUCTS,
        SAVEB_VEHICLES,
        SAVEB_JOBMASTERS,
        SAVEB_TOWNDEV_PRIZE,
        SAVEB_PRODUCT_TASK,
        SAVEB_END
    };

    // The bits of SAVEI_FLAG.
    enum : int32_t {
        FLAG_SHOP = 1,
        FLAG_QUEST = 2,
        FLAG_SHIKIGAMI = 4,
        FLAG_TRAVELLER = 8,
        FLAG_JOBCHANGE = 16,
        FLAG_DEVELOP = 32,
        FLAG_ONMYOJI = 64,
        FLAG_SHIKIGAMI_UP = 128,
        FLAG_COMPETITION = 512,
        FLAG_UPGRADE = 1024,
        FLAG_COMBAT_TRAINING = 2048,
        FLAG_ORB = 4096,
        FLAG_SHIKIGAMI_WORK = 8192,
        FLAG_BUILD_GATE = 16384,
        FLAG_ITEM_PRODUCT = 32768,
        FLAG_BUILDGUIDE = 65536,
    };

    static void RegistSlots();  // before the first save is made
    static SaveData* Current() { return static_cast<SaveData*>(VfSaveData::Current()); }

    int32_t talkType_ = 0;

protected:
    void OnSerialize(library::OutputStream& stream) override;
    void OnDeserialize(library::InputStream& stream) override;
};

// Saves hold the slots by their numbers. A new slot goes right before the end of its kind, and takes this place with the
// next number: so none can come before another.
static_assert(SaveData::SAVEI_RECOVERY_LAND_TICKET_NUM == 78 &&
              SaveData::SAVEI_END == 1 + SaveData::SAVEI_RECOVERY_LAND_TICKET_NUM);
static_assert(SaveData::SAVEL_DEEDS == 9 && SaveData::SAVEL_END == 1 + SaveData::SAVEL_DEEDS);
static_assert(SaveData::SAVES_NAME == 0 && SaveData::SAVES_END == 1 + SaveData::SAVES_NAME);
static_assert(SaveData::SAVEB_PRODUCT_TASK == 27 && SaveData::SAVEB_END == 1 + SaveData::SAVEB_PRODUCT_TASK);

}  // namespace game
