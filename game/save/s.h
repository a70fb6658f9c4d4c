// The slots of the play in progress, and in S::System those of the device, as if they were variables. What each holds
// is said in save_data.h and system_data.h. Without a play, using one of its slots is a NullError.
//
//     S::Money += 100;
//     if (S::TownGrade == 2) …
//     std::min(S::Point.Value(), cost);  // where no conversion takes place
#pragma once

#include "game/save/save_data.h"
#include "game/save/slot.h"
#include "game/save/system_data.h"

namespace game::S {

// Within S this means the play, within System the device's data. Code that may run without a play
// tests it for null before it touches a slot.
inline SaveData* Current() { return SaveData::Current(); }  // null: there is no play

using Int = IntSlot<SaveData>;
using Long = LongSlot<SaveData>;
using Text = TextSlot<SaveData>;
using Bin = BinSlot<SaveData>;

// A constant is built from the number of a slot alone, so it can exist before any play does.
// Numbers start at 0 again for each kind: SAVEI_TALK_CHARA and SAVEL_POINT are both 1. The prefix
// therefore has to fit the type: SAVEI_ for Int, SAVEL_ for Long, SAVES_ for Text, SAVEB_ for Bin.
// Flag itself is a set of bits: with shop and quests open it is 1 + 2 = 3, so a single feature is
// tested with & and not with ==.
inline constexpr Int Flag{SaveData::SAVEI_FLAG};
inline constexpr Int TalkChara{SaveData::SAVEI_TALK_CHARA};
inline constexpr Int Quality{SaveData::SAVEI_QUALITY};
inline constexpr Int GameSpeed{SaveData::SAVEI_GAME_SPEED};
inline constexpr Int BuildHint{SaveData::SAVEI_BUILD_HINT};
inline constexpr Int Ending{SaveData::SAVEI_ENDING};
inline constexpr Int SavedataVersion{SaveData::SAVEI_SAVEDATA_VERSION};
inline constexpr Int WakeupNow{SaveData::SAVEI_WAKEUP_NOW};
inline constexpr Int CustomerFindNo{SaveData::SAVEI_CUSTOMER_FIND_NO};
inline constexpr Int RoadCheck{SaveData::SAVEI_ROAD_CHECK};
inline constexpr Int IsClear{SaveData::SAVEI_IS_CLEAR};
inline constexpr Int ClearLaps{SaveData::SAVEI_CLEAR_LAPS};
inline constexpr Int Initialized{SaveData::SAVEI_INITIALIZED};
inline constexpr Int RackMoneyCount{SaveData::SAVEI_RACK_MONEY_COUNT};
inline constexpr Int ImmigrantWait{SaveData::SAVEI_IMMIGRANT_WAIT};
inline constexpr Int MagicPoint{SaveData::SAVEI_MAGIC_POINT};
// Counts parts of a point: 2,500 is a quarter of one.
inline constexpr Int MagicPointGague{SaveData::SAVEI_MAGIC_POINT_GAGUE};
inline constexpr Int ShowHat{SaveData::SAVEI_SHOW_HAT};
inline constexpr Int FindInvestNo{SaveData::SAVEI_FIND_INVEST_NO};
// −1 while no request is pursued, as at the start of a play. Any other number must be a row of
// QuestData, or CheckSlots refuses the save.
inline constexpr Int ChallengeQuest{SaveData::SAVEI_CHALLENGE_QUEST};
inline constexpr Int ChallengeQuestFrame{SaveData::SAVEI_CHALLENGE_QUEST_FRAME};
// Starts at 1. The scale runs from fast to slow, so a larger number means a slower battle.
inline constexpr Int BattleSpeed{SaveData::SAVEI_BATTLE_SPEED};
inline constexpr Int LackHouseNotice{SaveData::SAVEI_LACK_HOUSE_NOTICE};
inline constexpr Int ImmigrantBest{SaveData::SAVEI_IMMIGRANT_BEST};
inline constexpr Int FoodGauge{SaveData::SAVEI_FOOD_GAUGE};
inline constexpr Int CleanlinessGauge{SaveData::SAVEI_CLEANLINESS_GAUGE};
inline constexpr Int TravellerWait{SaveData::SAVEI_TRAVELLER_WAIT};
inline constexpr Int TravellerCount{SaveData::SAVEI_TRAVELLER_COUNT};
inline constexpr Int ImmigrantStop{SaveData::SAVEI_IMMIGRANT_STOP};
inline constexpr Int DevelopCount{SaveData::SAVEI_DEVELOP_COUNT};
// Starts at −1. Test for that and not for 0, which is a percentage like any other.
inline constexpr Int MapBrightness{SaveData::SAVEI_MAP_BRIGHTNESS};
inline constexpr Int RankPoint{SaveData::SAVEI_RANK_POINT};
inline constexpr Int TouchguideUpgrade{SaveData::SAVEI_TOUCHGUIDE_UPGRADE};
inline constexpr Int ArrivalNum{SaveData::SAVEI_ARRIVAL_NUM};
inline constexpr Int ArrivalMax{SaveData::SAVEI_ARRIVAL_MAX};
inline constexpr Int ArrivalSpeed{SaveData::SAVEI_ARRIVAL_SPEED};
inline constexpr Int ShopArrival{SaveData::SAVEI_SHOP_ARRIVAL};
// Score and rank both start at −1, so a play without a ranking so far can be told from one that
// scored 0.
inline constexpr Int LandRankingScore{SaveData::SAVEI_LAND_RANKING_SCORE};
inline constexpr Int LandRankingRank{SaveData::SAVEI_LAND_RANKING_RANK};
// Starts at −1, which keeps a year without rent, 0, apart from no figure at all.
inline constexpr Int RentIncome{SaveData::SAVEI_RENT_INCOME};
// Starts at −1, but CheckSlots makes no exception for that: the land has to be set before the play
// is saved.
inline constexpr Int Area{SaveData::SAVEI_AREA};
inline constexpr Int CombatLevel{SaveData::SAVEI_COMBAT_LEVEL};
inline constexpr Int BattleWins{SaveData::SAVEI_BATTLE_WINS};
inline constexpr Int AmuletSoldout{SaveData::SAVEI_AMULET_SOLDOUT};
inline constexpr Int GreatestScore{SaveData::SAVEI_GREATEST_SCORE};
inline constexpr Int GreatestRank{SaveData::SAVEI_GREATEST_RANK};
inline constexpr Int LatestScore{SaveData::SAVEI_LATEST_SCORE};
inline constexpr Int LatestRank{SaveData::SAVEI_LATEST_RANK};
inline constexpr Int RankingPublishCount{SaveData::SAVEI_RANKING_PUBLISH_COUNT};
inline constexpr Int Orb{SaveData::SAVEI_ORB};
inline constexpr Int DevelopSafety{SaveData::SAVEI_DEVELOP_SAFETY};
inline constexpr Int CombatWait{SaveData::SAVEI_COMBAT_WAIT};
inline constexpr Int GyojiFindNo{SaveData::SAVEI_GYOJI_FIND_NO};
inline constexpr Int TownDevupValue{SaveData::SAVEI_TOWN_DEVUP_VALUE};
inline constexpr Int TownDevupWait{SaveData::SAVEI_TOWN_DEVUP_WAIT};
inline constexpr Int TownDevelop{SaveData::SAVEI_TOWN_DEVELOP};
inline constexpr Int TownGrade{SaveData::SAVEI_TOWN_GRADE};
inline constexpr Int ResidentsNo{SaveData::SAVEI_RESIDENTS_NO};
inline constexpr Int MpmaxUp{SaveData::SAVEI_MPMAX_UP};
inline constexpr Int MphealUp{SaveData::SAVEI_MPHEAL_UP};
inline constexpr Int BattleCount{SaveData::SAVEI_BATTLE_COUNT};
inline constexpr Int ForceSatisfaction{SaveData::SAVEI_FORCE_SATISFACTION};
inline constexpr Int FirstInn{SaveData::SAVEI_FIRST_INN};
inline constexpr Int ShikigamiWait{SaveData::SAVEI_SHIKIGAMI_WAIT};
// −1 when no change is waiting. A grade put here leaves TownGrade as it is until that update.
inline constexpr Int TownGradeReserve{SaveData::SAVEI_TOWN_GRADE_RESERVE};
inline constexpr Int TowndevelopBonus{SaveData::SAVEI_TOWNDEVELOP_BONUS};
inline constexpr Int CombatNew{SaveData::SAVEI_COMBAT_NEW};
// This and the count below start at −1, so a new play begins without reminders.
inline constexpr Int CombatRemindWait{SaveData::SAVEI_COMBAT_REMIND_WAIT};
inline constexpr Int CombatRemindCount{SaveData::SAVEI_COMBAT_REMIND_COUNT};
inline constexpr Int GateStock{SaveData::SAVEI_GATE_STOCK};
inline constexpr Int GateNew{SaveData::SAVEI_GATE_NEW};
inline constexpr Int BuyCount{SaveData::SAVEI_BUY_COUNT};
// An index into R::Sound::sound(), or −1 for none. Since 0 is a sound too, the slot is cleared
// with −1.
inline constexpr Int ReserveSe{SaveData::SAVEI_RESERVE_SE};
inline constexpr Int GetBosatsu{SaveData::SAVEI_GET_BOSATSU};
inline constexpr Int InvestCapacity{SaveData::SAVEI_INVEST_CAPACITY};
inline constexpr Int ResearchCapacity{SaveData::SAVEI_RESEARCH_CAPACITY};
// −1 while no letter is under way; otherwise CheckSlots wants a row of Character.
inline constexpr Int UsingLetter{SaveData::SAVEI_USING_LETTER};
inline constexpr Int RecoveryLandTicketFlag{SaveData::SAVEI_RECOVERY_LAND_TICKET_FLAG};
// Number 78 and the last Int. The static_assert in save_data.h names it, and has to move on to any
// slot that is added after it.
inline constexpr Int RecoveryLandTicketNum{SaveData::SAVEI_RECOVERY_LAND_TICKET_NUM};

// A new play starts with 3000, and with 20 in Point.
inline constexpr Long Money{SaveData::SAVEL_MONEY};
inline constexpr Long Point{SaveData::SAVEL_POINT};
// Milliseconds need a Long: 32 bits would run out after 2,147,483 seconds, less than 25 days.
// CheckSlots accepts 0 up to, but not including, the first day of the year 100,000.
inline constexpr Long Gametime{SaveData::SAVEL_GAMETIME};
// Taken from the device's clock, as ArrivalTime is, and so not comparable with Gametime.
inline constexpr Long Lasttime{SaveData::SAVEL_LASTTIME};
inline constexpr Long RandomSeed{SaveData::SAVEL_RANDOM_SEED};
inline constexpr Long DataId{SaveData::SAVEL_DATA_ID};
// Not interchangeable with TalkChara, though both start at −1: this is the id of an object in the
// world.
inline constexpr Long TalkHuman{SaveData::SAVEL_TALK_HUMAN};
inline constexpr Long ArrivalTime{SaveData::SAVEL_ARRIVAL_TIME};
inline constexpr Long CompetitionWait{SaveData::SAVEL_COMPETITION_WAIT};
inline constexpr Long Deeds{SaveData::SAVEL_DEEDS};

inline constexpr Text strName{SaveData::SAVES_NAME};

// These have no starting value. What the bytes mean is settled only by the code that writes and
// reads them, so the two have to change together.
inline constexpr Bin binCharas{SaveData::SAVEB_CHARAS};
inline constexpr Bin binItems{SaveData::SAVEB_ITEMS};
inline constexpr Bin binRecord{SaveData::SAVEB_RECORD};
inline constexpr Bin binReservers{SaveData::SAVEB_RESERVERS};
inline constexpr Bin binChipModels{SaveData::SAVEB_CHIP_MODELS};
inline constexpr Bin binGuideBook{SaveData::SAVEB_GUIDE_BOOK};
inline constexpr Bin binPopup{SaveData::SAVEB_POPUP};
inline constexpr Bin binStrtble{SaveData::SAVEB_STRTBLE};
inline constexpr Bin binScriptEngine{SaveData::SAVEB_SCRIPT_ENGINE};
inline constexpr Bin binWorld{SaveData::SAVEB_WORLD};
inline constexpr Bin binTouchGuide{SaveData::SAVEB_TOUCH_GUIDE};
inline constexpr Bin binEvents{SaveData::SAVEB_EVENTS};
inline constexpr Bin binStore{SaveData::SAVEB_STORE};
inline constexpr Bin binJobs{SaveData::SAVEB_JOBS};
inline constexpr Bin binPoints{SaveData::SAVEB_POINTS};
inline constexpr Bin binSpecialtyTowns{SaveData::SAVEB_SPECIALTY_TOWNS};
inline constexpr Bin binMonsters{SaveData::SAVEB_MONSTERS};
inline constexpr Bin binQuest{SaveData::SAVEB_QUEST};
inline constexpr Bin binCombinations{SaveData::SAVEB_COMBINATIONS};
inline constexpr Bin binGyoji{SaveData::SAVEB_GYOJI};
inline constexpr Bin binCompetitions{SaveData::SAVEB_COMPETITIONS};
inline constexpr Bin binTownInfo{SaveData::SAVEB_TOWN_INFO};
inline constexpr Bin binChallengeBattle{SaveData::SAVEB_CHALLENGE_BATTLE};
inline constexpr Bin binItemProducts{SaveData::SAVEB_ITEM_PRODUCTS};
inline constexpr Bin binVehicles{SaveData::SAVEB_VEHICLES};
inline constexpr Bin binJobmasters{SaveData::SAVEB_JOBMASTERS};
inline constexpr Bin binTowndevPrize{SaveData::SAVEB_TOWNDEV_PRIZE};
inline constexpr Bin binProductTask{SaveData::SAVEB_PRODUCT_TASK};

namespace System {

// System uses the names Current, Int, Long, Text, Bin and Flag again. Between its braces they mean
// the device's data, so S::Flag and S::System::Flag are different slots.
inline SystemData* Current() { return SystemData::Current(); }

using Int = IntSlot<SystemData>;
using Long = LongSlot<SystemData>;
using Text = TextSlot<SystemData>;
using Bin = BinSlot<SystemData>;

// From here on the slots belong to the device and not to a play, so they don't depend on
// S::Current().
inline constexpr Int Flag{SystemData::SYSSAVEI_FLAG};
inline constexpr Int Dlcnt{SystemData::SYSSAVEI_DLCNT};
inline constexpr Int BgmLevel{SystemData::SYSSAVEI_BGM_LEVEL};
inline constexpr Int SeLevel{SystemData::SYSSAVEI_SE_LEVEL};
inline constexpr Int CurrentSave{SystemData::SYSSAVEI_CURRENT_SAVE};
inline constexpr Int OpenHighspeed{SystemData::SYSSAVEI_OPEN_HIGHSPEED};
inline constexpr Int ScreenOrientation{SystemData::SYSSAVEI_SCREEN_ORIENTATION};
inline constexpr Int Currency{SystemData::SYSSAVEI_CURRENCY};
inline constexpr Int Padmode{SystemData::SYSSAVEI_PADMODE};
inline constexpr Int ReviewState{SystemData::SYSSAVEI_REVIEW_STATE};
inline constexpr Int TitleMode{SystemData::SYSSAVEI_TITLE_MODE};

inline constexpr Long Highscore{SystemData::SYSSAVEL_HIGHSCORE};
inline constexpr Long NetHighscore{SystemData::SYSSAVEL_NET_HIGHSCORE};
inline constexpr Long MoneyHighscore{SystemData::SYSSAVEL_MONEY_HIGHSCORE};
inline constexpr Long MoneyNetHighscore{SystemData::SYSSAVEL_MONEY_NET_HIGHSCORE};
// These three need numbers that follow one another, because AreaHighscore adds the area to the
// first.
inline constexpr Long AreaHighscore1{SystemData::SYSSAVEL_AREA_HIGHSCORE1};
inline constexpr Long AreaHighscore2{SystemData::SYSSAVEL_AREA_HIGHSCORE2};
inline constexpr Long AreaHighscore3{SystemData::SYSSAVEL_AREA_HIGHSCORE3};

inline constexpr Text strHighscoreName{SystemData::SYSSAVES_HIGHSCORE_NAME};
inline constexpr Text strMoneyHighscoreName{SystemData::SYSSAVES_MONEY_HIGHSCORE_NAME};
inline constexpr Text strError{SystemData::SYSSAVES_ERROR};
inline constexpr Text strClearIds{SystemData::SYSSAVES_CLEAR_IDS};

inline constexpr Bin binTake{SystemData::SYSSAVEB_TAKE};
// The same holds for these four, which binSaveInfo counts from the first.
inline constexpr Bin binSave1Info{SystemData::SYSSAVEB_SAVE1_INFO};
inline constexpr Bin binSave2Info{SystemData::SYSSAVEB_SAVE2_INFO};
inline constexpr Bin binAuto1Info{SystemData::SYSSAVEB_AUTO1_INFO};
inline constexpr Bin binAuto2Info{SystemData::SYSSAVEB_AUTO2_INFO};

// Areas count from 0 and the names from 1: area 0 gives AreaHighscore1, area 2 AreaHighscore3. The
// sum is not checked, so the caller keeps the area within 0 to 2. The result is a slot and not a
// score, to be used like the constants.
inline Long AreaHighscore(int32_t area) { return Long(SystemData::SYSSAVEL_AREA_HIGHSCORE1 + area); }
// The automatic saves come after the player's own: 0 and 1 give binSave1Info and binSave2Info, 2
// and 3 give binAuto1Info and binAuto2Info.
inline Bin binSaveInfo(int32_t slot) { return Bin(SystemData::SYSSAVEB_SAVE1_INFO + slot); }

}  // namespace System

}  // namespace game::S
