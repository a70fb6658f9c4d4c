// A scripted scene: a talk, an explanation, a reward. The code starts it by its id, or it starts when its terms are met.
#pragma once

#include <span>

#include "game/data/row.h"

namespace game {

// The flag executed_ ties the methods together: Execute sets it and runs the script regardless of
// its old value, CheckAndExecute refuses once it is set, and Kill sets it while stopping the
// script.
class EventData : public Row<EventData> {
public:
    // The values are the ids of rows in events.txt, so a change here needs the same change in the
    // table. They have gaps, such as 105, 118 and 124, so they serve neither as an index nor as a
    // range to loop over.
    enum : int32_t {
        ID_NEWGAME = 100,
        ID_BUILD_OPERATION_EXPL = 101,
        ID_BUILDFLOOR_EXPLAIN = 102,
        ID_ED_START = 103,
        ID_ED_HIGHSCORE = 104,
        ID_MERCHANT_IN = 106,
        ID_MERCHANT_OUT = 107,
        ID_PURCHASE_FINISH = 108,
        ID_SECRET_MONEY1 = 109,
        ID_ACHIVE_INVEST = 110,
        ID_ACHIVE_INVEST_ADVISOR = 111,
        ID_INVEST_START = 112,
        ID_INVEST_START_ADVISOR = 113,
        ID_QUEST_START = 114,
        ID_QUEST_CANCEL = 115,
        ID_BATTLE_EXPLAIN = 116,
        ID_SHIKIGAMI_LVUP = 117,
        ID_FIRST_IMMIGRATION = 119,
        ID_LACK_HOUSE = 120,
        ID_HARVEST_FIRST = 121,
        ID_AFFINITY_UP = 122,
        ID_AFFINITY_DOWN = 123,
        ID_APPEAR_TRAVELLER = 125,
        ID_PALACE_INTRO = 126,
        ID_PALACE_COMPLETED = 127,
        ID_INVITE_START = 128,
        ID_INVITE_SUCCESS = 129,
        ID_INVITE_FAILURE = 130,
        ID_INVITE_INN_SELECT = 131,
        ID_JOBCHANGE_QUEST_COMPLETE = 132,
        ID_JOBCHANGE_OPEN = 133,
        ID_DEVELOP_COMPLDETED = 134,
        ID_DEVELOP_RAID = 135,
        ID_DEVELOP_RAID_FAILED = 136,
        ID_MYSTERY_EXPLAIN = 137,
        ID_FEED_EXPLAIN = 138,
        ID_SUMMON_EXPLAIN = 139,
        ID_BROKEN_HOUSE = 140,
        ID_QUEST_COMPLETED = 141,
        ID_SUMMON_EXPLAIN2 = 142,
        ID_SHIKIGAMI_UP_GREETING = 143,
        ID_SUMMON_EXPLAIN3 = 144,
        ID_COMPETITION_DEPARTURE = 145,
        ID_COMPETITION_START = 146,
        ID_COMPETITION_WIN = 147,
        ID_COMPETITION_LOSE = 148,
        ID_COMPETITION_FIND_FIRST = 149,
        ID_RESEARCH_EXPLAIN = 150,
        ID_GET_POINT = 151,
        // ItemData::ExplainFirstStock tries it, with the item's name as text, for an item that has
        // both FLAG_USE_FACILITY and FLAG_USE_RESIDENTS.
        ID_GET_ITEM = 152,
        ID_LAND_RANKING_PUBLISH = 153,
        ID_LAND_RANKING_RESULT = 154,
        ID_RENT_INCOME1 = 155,
        ID_RENT_INCOME2 = 156,
        ID_SPECIALITY_APPEAR = 157,
        ID_TRAVELLER_RETURN = 158,
        ID_JOB_MASTER = 159,
        ID_COMBAT_TRAINING_APPEAR = 160,
        ID_AMULET_EXPLAIN = 161,
        ID_YEAR_EVALUATION = 162,
        ID_RANKING_PRIZE = 163,
        ID_RANKINGEND_NOSTAR = 165,
        ID_RANKINGEND_STAR = 166,
        ID_RANKINGEND_NORMAL = 167,
        ID_RANKINGEND_HIGH = 168,
        ID_GETSTART1_TALK = 169,
        ID_GETSTART2_TALK = 170,
        ID_GETSTART3_TALK = 171,
        ID_GETSTART4_TALK = 172,
        ID_GETSTART5_TALK = 173,
        ID_GETSTART1_GIFT = 174,
        ID_GETSTART2_GIFT = 175,
        ID_GETSTART3_GIFT = 176,
        ID_GETSTART4_GIFT = 177,
        ID_GETSTART5_GIFT = 178,
        ID_FIRST_BATTLE_FINISH = 179,
        // Tried when stock of ItemData::ID_LAND_TICKET is added in an open town.
        ID_GET_LANDTICKET = 181,
        ID_SHIKIGAMI_UP = 182,
        ID_INN_FINISHED = 183,
        // Tried in the same way for ItemData::ID_LETTER.
        ID_GET_LETTER = 184,
        ID_FIRST_REPEATER = 185,
        ID_COMBAT_PRIZE = 186,
        ID_SUMOU_EXPLAIN = 188,
        ID_GYOJI_FINISH = 189,
        ID_TOWNHALL_LEVELUP = 190,
        ID_TOWNHALL_WORKING = 191,
        ID_USE_LETTER = 192,
        ID_TRAVELLERS_LETTER = 193,
        ID_TRAVELLERS_LAND = 194,
        ID_TRAVELLERS_GIFT = 195,
        ID_GET_YASHIKI = 201,
        ID_KEIBA_EXPLAIN = 202,
        ID_POEM_FORMATION = 203,
        ID_TOWNDEV_BONUS = 204,
        ID_LABO_START = 205,
        ID_REFORM_START = 206,
        ID_KEMARI_EXPLAIN = 207,
        ID_COMBAT_REMIND = 208,
        ID_SECOND_SHIKIGAMI = 209,
        ID_APPEAR_BRIDGE_PLAN = 210,
        ID_TOWHALL_SEALED = 211,
        ID_BUILDGUIDE_EXPLAIN = 212,
        ID_INVITE_RESULT = 213,
        ID_MANA_HEAL_EXPLAIN = 214,
        ID_ALL_SHIKIGAMI_GET = 215,
        ID_REVIEW_REQUEST = 216,
        ID_REVIEW_OK = 217,
        ID_REVIEW_NG = 218,
        ID_GET_VEHICLE = 219,
        ID_VEHICLE_EXPLAIN = 220,
        ID_BATTLESTART_ETC = 230,
        ID_BATTLEWIN_ETC = 231,
        ID_BATTLESTART_BANDIT = 232,
        ID_BATTLEWIN_BANDIT = 233,
        ID_USING_LETTER = 234,
        ID_ENDING = 235,
        ID_SHIKIGAMI_WORK = 236,
        ID_BUILD_ARROW_EXPLAIN = 237,
        ID_MASS_BUY = 301,
        // Tried in the same way for ItemData::ID_SHIKIFUDA.
        ID_GET_SHIKIFUDA = 302,
        ID_USE_SHIKIFUDA = 303,
        ID_USE_SHIKIFUDA2 = 304,
        ID_KEIBA_HINT = 312,
    };

    ScriptPtr termsScript_;  // empty: it never starts by itself
    // What the scene does. GetCharacter also reads its TALK calls without running them, and
    // answers −1 if the pointer is null.
    ScriptPtr execsScript_;

    // Kept in the save, unlike the scripts. It is true from the start of a run, not from its end.
    bool executed_ = false;

    // Built once from the loaded rows. A scene stays in the list after it has run, so whoever
    // walks the list has to look at executed_ as well.
    static inline std::vector<EventData*> autoEvents_;  // those with terms

    static const framework::DataFormat& GetFormat();
    // Needs the rows and their terms to be loaded, and replaces the former list.
    static void OnLoadAll();

    // `args` and `argi` fill its texts; without `chara` S::TalkChara speaks.
    void Execute(const std::string& args = "", std::span<const int32_t> argi = {});
    // Leaves `chara` behind in S::TalkChara, so a later call without a speaker uses the same one.
    // S::TalkHuman has to be set before the call and is −1 after it.
    void Execute(int32_t chara, const std::string& args, std::span<const int32_t> argi);
    // The same unless it has run: false.
    bool CheckAndExecute(const std::string& args = "", std::span<const int32_t> argi = {});
    // True means that this call started the scene. On false neither S::TalkChara nor S::TalkHuman
    // is touched.
    bool CheckAndExecute(int32_t chara, const std::string& args, std::span<const int32_t> argi);
    // After it CheckAndExecute returns false, even if the scene had not begun.
    void Kill();                   // it stops, and counts as run
    int32_t GetCharacter() const;  // who speaks in it, the advisor only if nobody else does; −1: nobody
};

}  // namespace game
