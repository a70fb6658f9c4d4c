/*
 * Holds the fixed facts of the sub-screens: a row for each ScreenType with its name, its soft keys
 * and, where a screen can be opened without being told anything, the function that makes it.
 * ScreenEntry::Of uses the type's value as the index, so the rows have to lie in the order of the
 * enumeration. IsInOrderOfTypes walks the table at compile time and the static_assert stops the
 * build when a row is out of place. A new type therefore takes its row at the same place here as
 * in the enumeration.
 */
#include "game/forms/screens/screen_table.h"

#include <array>

#include "game/forms/screens/openers.h"
#include "library/types/errors.h"

namespace game {

namespace {

using framework::VfSoftLabel;

constexpr ScreenEntry::SoftKeys NO_KEYS{VfSoftLabel::NONE, VfSoftLabel::NONE};  // it has to be read to its end
// The left side stays blank. Screens with and without a maker use this pair, so the keys tell
// nothing about how a screen is opened.
constexpr ScreenEntry::SoftKeys BACK{VfSoftLabel::NONE, VfSoftLabel::MODORU};
// The same label on both sides, for the sort menu and the summoning screen.
constexpr ScreenEntry::SoftKeys BACK_TWICE{VfSoftLabel::MODORU, VfSoftLabel::MODORU};
// Used by the job change list alone, the one row whose two sides carry different labels.
constexpr ScreenEntry::SoftKeys SWITCH_AND_BACK{VfSoftLabel::KIRIKAE, VfSoftLabel::MODORU};

// The order is checked, but names and keys are not: a name has to be kept equal to its enumerator
// by hand. A maker must take no arguments and return exactly std::shared_ptr<SubForm> to fit the
// pointer. A screen like TYPE_QUEST has none, because MakeQuest needs its list, page and callback;
// whoever opens it calls that function directly. The names view string literals, so they stay
// valid for the whole run.
constexpr std::array<ScreenEntry, SCREEN_TYPES> SCREEN_TABLE{{
    {ScreenType::TYPE_TALK, "TYPE_TALK", NO_KEYS},
    {ScreenType::TYPE_DIALOG, "TYPE_DIALOG", BACK},
    {ScreenType::TYPE_MAIN_MENU, "TYPE_MAIN_MENU", BACK, screens::MakeMainMenu},
    {ScreenType::TYPE_COMMAND_MENU, "TYPE_COMMAND_MENU", BACK},
    {ScreenType::TYPE_SORT_MENU, "TYPE_SORT_MENU", BACK_TWICE},
    {ScreenType::TYPE_SAVE_MENU, "TYPE_SAVE_MENU", BACK, screens::MakeSaveMenu},
    {ScreenType::TYPE_EVENT, "TYPE_EVENT", NO_KEYS},
    {ScreenType::TYPE_CONFIG, "TYPE_CONFIG", BACK, screens::MakeConfig},
    {ScreenType::TYPE_MANUAL, "TYPE_MANUAL", BACK, screens::MakeManual},
    {ScreenType::TYPE_SAVE, "TYPE_SAVE", BACK, screens::MakeSave},
    {ScreenType::TYPE_WAIT, "TYPE_WAIT", NO_KEYS},
    {ScreenType::TYPE_CLEARPOINT, "TYPE_CLEARPOINT", NO_KEYS},
    {ScreenType::TYPE_BUILD_INFO, "TYPE_BUILD_INFO", BACK},
    {ScreenType::TYPE_NEW_BUILD, "TYPE_NEW_BUILD", NO_KEYS},
    {ScreenType::TYPE_HOTEL_INFO, "TYPE_HOTEL_INFO", BACK, screens::MakeHotelInfo},
    {ScreenType::TYPE_CHARA_INFO, "TYPE_CHARA_INFO", BACK},
    {ScreenType::TYPE_UPKEEP, "TYPE_UPKEEP", BACK, screens::MakeUpkeep},
    {ScreenType::TYPE_FACILITY_GROUP_LIST, "TYPE_FACILITY_GROUP_LIST", BACK, screens::MakeFacilityGroupList},
    {ScreenType::TYPE_FACILITY_LIST, "TYPE_FACILITY_LIST", BACK},
    {ScreenType::TYPE_GIFT, "TYPE_GIFT", NO_KEYS},
    {ScreenType::TYPE_BUILD, "TYPE_BUILD", BACK, screens::MakeBuildMenu},
    {ScreenType::TYPE_STOCK, "TYPE_STOCK", BACK, screens::MakeStock},
    {ScreenType::TYPE_SHOP, "TYPE_SHOP", BACK, screens::MakeShop},
    {ScreenType::TYPE_IMMIGRATION, "TYPE_IMMIGRATION", NO_KEYS},
    {ScreenType::TYPE_LABORATORY, "TYPE_LABORATORY", BACK, screens::MakeLaboratory},
    {ScreenType::TYPE_RESIDENTS_LIST, "TYPE_RESIDENTS_LIST", BACK, screens::MakeResidentsList},
    {ScreenType::TYPE_SPECIALTY_DICTONARY, "TYPE_SPECIALTY_DICTONARY", BACK, screens::MakeSpecialtyDictionary},
    {ScreenType::TYPE_VICTORY_CONDITION, "TYPE_VICTORY_CONDITION", NO_KEYS},
    {ScreenType::TYPE_QUEST_LIST, "TYPE_QUEST_LIST", BACK, screens::MakeQuestList},
    {ScreenType::TYPE_QUEST, "TYPE_QUEST", BACK},
    {ScreenType::TYPE_QUEST_ACHIEVE, "TYPE_QUEST_ACHIEVE", NO_KEYS},
    {ScreenType::TYPE_SUMMON, "TYPE_SUMMON", BACK_TWICE, screens::MakeSummon},
    {ScreenType::TYPE_SHIKIGAMI_LIST, "TYPE_SHIKIGAMI_LIST", BACK, screens::MakeShikigamiList},
    {ScreenType::TYPE_SHIKIGAMI_INFO, "TYPE_SHIKIGAMI_INFO", BACK},
    {ScreenType::TYPE_SHIKIGAMI_LEVELUP, "TYPE_SHIKIGAMI_LEVELUP", NO_KEYS},
    {ScreenType::TYPE_DICTIONARY, "TYPE_DICTIONARY", BACK, screens::MakeDictionary},
    {ScreenType::TYPE_UPGRADE_LIST, "TYPE_UPGRADE_LIST", BACK, screens::MakeUpgradeList},
    {ScreenType::TYPE_UPGRADE_FINISH, "TYPE_UPGRADE_FINISH", NO_KEYS},
    {ScreenType::TYPE_USE_ITEM_SELECT, "TYPE_USE_ITEM_SELECT", BACK},
    {ScreenType::TYPE_USE_ITEM_EFFECT, "TYPE_USE_ITEM_EFFECT", NO_KEYS},
    {ScreenType::TYPE_JOBCHANGE_LIST, "TYPE_JOBCHANGE_LIST", SWITCH_AND_BACK},
    {ScreenType::TYPE_JOBCHANGE_CONFIRM, "TYPE_JOBCHANGE_CONFIRM", BACK},
    {ScreenType::TYPE_JOBCHANGE_CHALLENGE, "TYPE_JOBCHANGE_CHALLENGE", NO_KEYS},
    {ScreenType::TYPE_NEW_JOB, "TYPE_NEW_JOB", NO_KEYS},
    {ScreenType::TYPE_INVITE_COMING, "TYPE_INVITE_COMING", NO_KEYS},
    {ScreenType::TYPE_NEW_SHIKIGAMI, "TYPE_NEW_SHIKIGAMI", NO_KEYS},
    {ScreenType::TYPE_GET_ITEM, "TYPE_GET_ITEM", NO_KEYS},
    {ScreenType::TYPE_GYOJI_DICTIONARY, "TYPE_GYOJI_DICTIONARY", BACK, screens::MakeGyojiDictionary},
    {ScreenType::TYPE_GYOJI_OPEN, "TYPE_GYOJI_OPEN", NO_KEYS},
    {ScreenType::TYPE_NEW_COMPETITION, "TYPE_NEW_COMPETITION", NO_KEYS},
    {ScreenType::TYPE_COMPETITION_SELECT, "TYPE_COMPETITION_SELECT", BACK, screens::MakeCompetitionSelect},
    {ScreenType::TYPE_COMPETITION_MEMBER, "TYPE_COMPETITION_MEMBER", BACK},
    {ScreenType::TYPE_COMPETITION_DEPARTURE, "TYPE_COMPETITION_DEPARTURE", NO_KEYS},
    {ScreenType::TYPE_BIWA_NEWS, "TYPE_BIWA_NEWS", BACK},
    {ScreenType::TYPE_LAND_RANKING, "TYPE_LAND_RANKING", NO_KEYS},
    {ScreenType::TYPE_RENT_INCOME, "TYPE_RENT_INCOME", BACK},
    {ScreenType::TYPE_AREA_SELECT, "TYPE_AREA_SELECT", BACK},
    {ScreenType::TYPE_COMPETITION_PRIZE, "TYPE_COMPETITION_PRIZE", NO_KEYS},
    {ScreenType::TYPE_COMBAT_TRAINING, "TYPE_COMBAT_TRAINING", BACK, screens::MakeCombatTraining},
    {ScreenType::TYPE_BATTLE_TEST, "TYPE_BATTLE_TEST", BACK, screens::MakeBattleTest},
    {ScreenType::TYPE_RANKING, "TYPE_RANKING", NO_KEYS},
    {ScreenType::TYPE_RANKING_DETAIL, "TYPE_RANKING_DETAIL", BACK, screens::MakeRankingDetail},
    {ScreenType::TYPE_RANKING_SCORE, "TYPE_RANKING_SCORE", BACK, screens::MakeRankingScore},
    {ScreenType::TYPE_TRAVELLER_INFO, "TYPE_TRAVELLER_INFO", BACK},
    {ScreenType::TYPE_TRAVELLER_LIST, "TYPE_TRAVELLER_LIST", BACK, screens::MakeTravellerList},
    {ScreenType::TYPE_TOWN_HALL, "TYPE_TOWN_HALL", BACK, screens::MakeTownHall},
    {ScreenType::TYPE_TOWN_HALL_PRODUCT, "TYPE_TOWN_HALL_PRODUCT", BACK, screens::MakeTownHallProduct},
    {ScreenType::TYPE_TOWN_HALL_UPGRADE, "TYPE_TOWN_HALL_UPGRADE", BACK, screens::MakeTownHallUpgrade},
    {ScreenType::TYPE_NEW_TRAVELLER, "TYPE_NEW_TRAVELLER", NO_KEYS},
    {ScreenType::TYPE_NEW_RESIDENTS, "TYPE_NEW_RESIDENTS", NO_KEYS},
    {ScreenType::TYPE_COMBAT_PRIZE, "TYPE_COMBAT_PRIZE", NO_KEYS},
    {ScreenType::TYPE_MANA_UP, "TYPE_MANA_UP", NO_KEYS},
    {ScreenType::TYPE_GETSHKIGAMI_SELECT, "TYPE_GETSHKIGAMI_SELECT", BACK, screens::MakeShikigamiDraw},
    {ScreenType::TYPE_POEM_FORMATION, "TYPE_POEM_FORMATION", BACK},
    {ScreenType::TYPE_ITEMLIST, "TYPE_ITEMLIST", BACK},
    {ScreenType::TYPE_USEITEM_BUILD_SELECT, "TYPE_USEITEM_BUILD_SELECT", BACK},
    {ScreenType::TYPE_USEITEM_CHARA_SELECT, "TYPE_USEITEM_CHARA_SELECT", BACK},
    {ScreenType::TYPE_VEHICLE_LIST, "TYPE_VEHICLE_LIST", BACK, screens::MakeVehicleList},
    {ScreenType::TYPE_REPLACE_RANGE, "TYPE_REPLACE_RANGE", BACK},
    {ScreenType::TYPE_NEW_VEHICLE, "TYPE_NEW_VEHICLE", NO_KEYS},
    {ScreenType::TYPE_METHOD_LOADER, "TYPE_METHOD_LOADER", NO_KEYS, screens::MakeMethodLoader},
}};

// Being constexpr, it runs in the compiler and costs nothing when the game starts.
constexpr bool IsInOrderOfTypes() {
    // The value that the next row has to have; the enumeration is taken to count from 0 without
    // gaps.
    int32_t next = 0;
    for (const ScreenEntry& entry : SCREEN_TABLE) {
        // A row left out shifts those below it: without TYPE_SORT_MENU, which is 4, TYPE_SAVE_MENU
        // would lie at 4 with its value of 5. A row missing at the end is found too, since
        // std::array fills the place with a zeroed entry, whose type 0 differs from its index. One
        // row too many does not compile in the first place.
        if (static_cast<int32_t>(entry.type) != next++) return false;
    }
    return true;
}
// Of relies on this: without it a misplaced row would quietly give a screen the name, keys and
// maker of another.
static_assert(IsInOrderOfTypes(), "Each ScreenType needs a row in SCREEN_TABLE, in their order");

}  // namespace

// A plain index instead of a search, so the type has to be one that has a row. The reference is to
// the constant table: it stays valid for the whole run, and callers need no copy.
const ScreenEntry& ScreenEntry::Of(ScreenType type) { return library::At(SCREEN_TABLE, static_cast<int32_t>(type)); }

}  // namespace game
