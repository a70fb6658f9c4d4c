// The screens that the player opens, by the room that they are in. Each function makes one, which the caller pushes.
// Those that the rules raise are in game/state/screens.h.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "library/types/geometry/rect.h"

namespace game {

class Building;
class Character;
class ChipModel;
class CombinationData;
class CompetitionData;
class Human;
class ItemData;
class JobData;
class MapChip;
class MonsterData;
class QuestData;
class SpecialtyTownData;
class SubForm;

namespace screens {

using ScreenPtr = std::shared_ptr<SubForm>;

// --- system -----------------------------------------------------------------------------------------------------

ScreenPtr MakeMainMenu();
ScreenPtr MakeCommandMenu(ChipModel* model);  // over the build menu; null: its cursor is on no model
using ResidentOrder = std::function<bool(const Character* a, const Character* b)>;  // a comes before b
ScreenPtr MakeSortMenu(std::function<void(const ResidentOrder& order)> sort);
ScreenPtr MakeSaveMenu();
ScreenPtr MakeSave();
ScreenPtr MakeConfig();
ScreenPtr MakeManual();
ScreenPtr MakeAreaSelect(int32_t slot);  // begins a new game in that slot
ScreenPtr MakeWait(int32_t frames);
ScreenPtr MakeMethodLoader();

// --- reports ----------------------------------------------------------------------------------------------------

ScreenPtr MakeRankingDetail();
ScreenPtr MakeRankingScore();

// --- build ------------------------------------------------------------------------------------------------------

ScreenPtr MakeBuildMenu();
ScreenPtr MakeStreetBuildMenu(SpecialtyTownData& street, bool onEnvironmentTab = false);  // only what belongs to it
ScreenPtr MakeBuildInfo(MapChip& chip);
ScreenPtr MakeModelInfo(ChipModel& model);  // the same for one that is not built
ScreenPtr MakeFacilityGroupList();
ScreenPtr MakeFacilityList(ChipModel* model);  // null: of all kinds
ScreenPtr MakeUpgradeList();
ScreenPtr MakeUpkeep();
ScreenPtr MakeSpecialtyDictionary();
ScreenPtr MakeSpecialtyDictionaryFor(ChipModel* model);  // its streets first; may be null
ScreenPtr MakeDictionary();
ScreenPtr MakeReplaceRange(const library::Rect& cells);

// --- items ------------------------------------------------------------------------------------------------------

ScreenPtr MakeShop();
ScreenPtr MakeLaboratory();
ScreenPtr MakeStock();
ScreenPtr MakeItemList();  // null: nothing that can be used is held
ScreenPtr MakeUseItemBuildSelect(ItemData& item);
ScreenPtr MakeUseItemSelect(Building& building);
ScreenPtr MakeUseItemSelect(Character& resident);
// The caller has taken the item from the stock. `building` is the one of that model whose figures are shown, or null.
ScreenPtr MakeUseItemEffect(ItemData& item, ChipModel& model, Building* building);
ScreenPtr MakeUseItemEffect(ItemData& item, Character& resident);

// --- hall -------------------------------------------------------------------------------------------------------

ScreenPtr MakeTownHall();
ScreenPtr MakeTownHallProduct();
ScreenPtr MakeTownHallUpgrade();
ScreenPtr MakeHotelInfo();  // of the capital

// --- people -----------------------------------------------------------------------------------------------------

ScreenPtr MakeResidentsList();
ScreenPtr MakeCharaInfo(Character& resident);
// With a page for each of them. `onTurn` is told when another one is shown.
ScreenPtr MakeCharaInfo(std::vector<Character*> residents, int32_t page, std::function<void(int32_t page)> onTurn);
ScreenPtr MakeUseItemCharaSelect(ItemData& item);
ScreenPtr MakeJobChangeList(Character& resident);
ScreenPtr MakeJobChangeConfirm(Character& resident, JobData& job);
ScreenPtr MakeJobChangeChallenge(Character& resident, JobData& job);
ScreenPtr MakeTravellerList();
ScreenPtr MakeTravellerInfo(Character& traveller, Human* walker = nullptr);  // which may be an invited guest
ScreenPtr MakeVehicleList();

// --- battle -----------------------------------------------------------------------------------------------------

ScreenPtr MakeSummon();
ScreenPtr MakeShikigamiList();
ScreenPtr MakeShikigamiInfo(MonsterData& shikigami);
ScreenPtr MakeShikigamiDraw();  // what a charm card calls; the card is used up unless the result is −1
ScreenPtr MakeCombatTraining();
ScreenPtr MakeBattleTest();

// --- requests ---------------------------------------------------------------------------------------------------

ScreenPtr MakeQuestList();
// With a page for each of them. `onTurn` is told when another one is shown.
ScreenPtr MakeQuest(std::vector<QuestData*> quests, int32_t page = 0, std::function<void(int32_t page)> onTurn = {});
ScreenPtr MakeGyojiDictionary();
ScreenPtr MakeCompetitionSelect();
ScreenPtr MakeCompetitionMember(CompetitionData& competition);

// The three bouts of a poetry contest, before they begin. `onStart` gets the town's poets in the player's order.
struct Poet {
    Character* chara;
    int32_t power;
};
ScreenPtr MakePoemFormation(std::vector<Poet> own, std::vector<Poet> rivals,
                            std::function<void(const std::vector<Poet>& own)> onStart);

// --- For whoever builds on this: the game itself calls none of them ---------------------------------------------

// With a page that tells how often each of the items was used on buildings of this kind.
ScreenPtr MakeBuildInfo(MapChip& chip, std::optional<std::vector<ItemData*>> items);
ScreenPtr MakeProfitGroupList();             // like MakeFacilityGroupList, but it leads to MakeProfitList
ScreenPtr MakeProfitList(ChipModel* model);  // like MakeFacilityList, but it begins with the profits
ScreenPtr MakeDictionary(std::vector<CombinationData*> rows);        // in place of all that are known
ScreenPtr MakeStock(std::vector<ItemData*> goods);                   // which are for facilities and get a tab
ScreenPtr MakeTownHallUpgrade(std::vector<MonsterData*> shikigami);  // with a row for each, as something new
// Counts up what the new job adds to the resident's abilities. The caller adds it when the screen has closed.
ScreenPtr MakeJobChangeBonuses(Character& resident, JobData& job);

}  // namespace screens
}  // namespace game
