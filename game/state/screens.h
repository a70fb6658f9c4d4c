// What the rules of the game tell the player. Each call puts one screen right above the form that is running, so that
// several raised in one step are read in the order in which they were raised. Most notices make the change that they
// announce only when the player closes them.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace library {
class Graphics;
struct Location;
struct Rect;
}  // namespace library

namespace game {

class Building;
class Character;
class ChipModel;
class CompetitionData;
class EventMessageData;
class GyojiData;
class Human;
class ItemData;
class JobData;
class MonsterData;
class QuestData;
class TalkData;
class VehicleData;

// How the speaker of a talk comes on.
enum class TalkMode : int32_t {
    Plain,
    Pair,     // two side by side
    Smoke,    // out of a puff of smoke
    Defeated  // a monster that falls after its last line
};

// Items or buildings that change hands: exactly one of the two rows is set.
struct Goods {
    ItemData* item = nullptr;
    ChipModel* model = nullptr;
    int32_t count = 1;
};

// How the player came by goods.
enum class Receipt : int32_t { Given, Found, Bought };

namespace screens {

void Start();  // makes the game's main screens, and starts the program with the first

// --- Words. `args` has tabs between the texts for "<0>", "<1>" … ------------------------------------------------

void ShowMessage(const std::string& text);  // with one button
void Ask(const std::string& question, std::function<void(bool yes)> answer);
std::string GetQuitQuestion();  // says what would be lost
// `walker` is drawn as it looks now when it is the speaker.
void ShowTalk(const TalkData& talk, const std::string& args, Human* walker = nullptr, TalkMode mode = TalkMode::Plain);
void ShowEvent(const EventMessageData& message, const std::string& args);  // nothing for one without pages
void ShowNews(int32_t biwaId, const std::string& args);

// --- New things -------------------------------------------------------------------------------------------------

void ShowNewBuild(ChipModel& model, int32_t count = 1);
void ShowNewJob(JobData& job);
void ShowNewShikigami(MonsterData& shikigami);
void ShowNewVehicle(VehicleData& vehicle, Character& owner);
void ShowGyojiOpen(GyojiData& rite);
void ShowManaUp(int32_t maxBefore, int32_t maxAfter);
void ShowGetItem(ItemData& item);
void ShowGift(const Goods& goods, Character* giver, Receipt receipt = Receipt::Given);

// --- People -----------------------------------------------------------------------------------------------------

void ShowImmigration(Character& newcomer);   // moves onto a vacant plot and pays for it
void ShowNewResidents(Character& newcomer);  // arrives while there is none
void ShowNewTraveller(Character& traveller);
void ShowInviteComing(Human& guest, QuestData& quest);
void ShowGrantedJobChange(Character& resident, JobData& job, QuestData* quest);  // a trial that cannot fail

// --- Work that is done ------------------------------------------------------------------------------------------

void ShowUpgradeFinish(Building& building);
void ShowShikigamiLevelUp(MonsterData& shikigami);
void ShowQuestAchieve(QuestData& quest, Character* client, const Goods& reward);

// --- Raids and competitions -------------------------------------------------------------------------------------

void ShowVictoryCondition(const std::string& alarm);  // of the raid that is beginning; `alarm` says who has come
void ShowCombatPrize(std::vector<Goods> prizes);      // items
void ShowNewCompetition(CompetitionData& competition);
void ShowCompetitionDeparture(CompetitionData& competition);  // of its members
void HoldCompetition(CompetitionData& competition);
void ShowCompetitionPrize(CompetitionData& competition);

// --- The year and the end of a play -----------------------------------------------------------------------------

void ShowRentIncome();
void ShowLandRanking(Building& building);
void ShowRanking();  // the review of the capital
void ShowClearPoint();

// --- The play screen --------------------------------------------------------------------------------------------

void RedrawTown();
// The ground on which a newcomer's house will stand.
void LayBuildGround(const library::Location& anchor, ChipModel& model, int32_t frame);
void ShowArrival(Human& newcomer);  // the cursor glides to him
void ShowWalker(Human& newcomer);   // the camera goes along
void ShowRaid();                    // that has just been started
int32_t GetManaInFlight();          // points on their way to the gauge
// How high the bars at the town's lower edge reach, above which the ticker runs. None: the town is not left to itself.
std::optional<int32_t> GetTickerFloor();

// --- What is open -----------------------------------------------------------------------------------------------

void CloseMenus();
bool IsAnyOpen();    // a screen may hold a reward that is not yet given: no moment for a save of the game's own accord
bool IsTownWhole();  // no raid, and at most menus, lists and questions lie above it: it can be saved as it is

}  // namespace screens
}  // namespace game
