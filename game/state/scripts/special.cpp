// The steps of the story that scripts take by number: features open, guides point, prizes are handed out.
#include <utility>

#include "framework/script/script_engine.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/competition_data.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/data/quest_data.h"
#include "game/data/vehicle_data.h"
#include "game/save/s.h"
#include "game/shared/data_pack.h"
#include "game/shared/macro.h"
#include "game/shared/popup_message.h"
#include "game/shared/touch_guide.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/state/scripts/script_call.h"
#include "game/state/town.h"
#include "game/town/map/game_map.h"
#include "library/app/canvas.h"

namespace game {

namespace {

// Runs the numbered story steps behind the keyword SPECIAL. CallSpecial takes the first argument
// as the step and passes any others to a small helper, which switches on a saved flag, adds a
// touch guide, raises a counter, or opens a screen. ReadSpecial answers the same keyword when a
// script tests it, but with a numbering of its own. Several steps lean on state that others leave
// behind, such as the flag for item production, which ReadSpecial checks.
void Guide(int32_t guide) { AppData::GetInstance().TouchGuide()->Add(guide); }
void GuideToBuild(int32_t model) { AppData::GetInstance().TouchGuide()->Add(TouchGuide::ID_BUILD, {model}); }

void GuideToUse(int32_t item, int32_t guide) {
    // Without the item in stock there is nothing to use, so no guide is added, and nothing here
    // adds it later.
    if (ItemData::Get(item).GetStock() > 0) Guide(guide);
}

void OpenFeature(int32_t flag, int32_t guide) {
    AppData::GetInstance().On(flag);
    Guide(guide);
}

void RevealQuests() {
    for (QuestData* const quest : QuestData::data()) {
        // Opens quests marked as visible from the start and those whose terms are already met. A
        // quest that has neither mark nor terms stays closed, since HasTerms guards the term
        // check.
        if (quest->Check(QuestData::FLAG_INIT_FIND) || (quest->HasTerms() && quest->CheckTerm())) {
            quest->Appear(/*notice=*/false);
        }
    }
    OpenFeature(SaveData::FLAG_QUEST, TouchGuide::ID_QUEST);
}

void SendShikigamiToWork(AppData& apdat) {
    apdat.On(SaveData::FLAG_SHIKIGAMI_WORK);
    const int32_t field = S::Area == 1 ? ChipModel::ID_FIELD : ChipModel::ID_FARM;  // that land has no paddies
    // The building's name goes in the place where the EVENT keyword passes the run's text.
    apdat.ExecEvent(EventData::ID_SHIKIGAMI_WORK, ChipModel::Get(field).name_);
}

void OfferGates(AppData& apdat) {
    apdat.On(SaveData::FLAG_BUILD_GATE);
    S::GateNew = 1;
    screens::ShowNewBuild(library::Deref(apdat.town_).GetGateModel());
}

void OpenRoadToTravellers(AppData& apdat) {
    constexpr int32_t UNTIL_THE_NEXT = 200;  // ticks
    for (Character* const chara : Character::data()) {
        // Only the first character with both flags appears, because of the break below. If there
        // is none, the wait and the flag after the loop are still set, so the road opens anyway.
        if (!chara->Check(Character::FLAG_TRAVELLER) || !chara->Check(Character::FLAG_FIRST_TRAVELLER)) continue;
        if (chara->findNo_ == -1) chara->findNo_ = S::CustomerFindNo++;
        chara->ChangeState(Character::STATE_FINDED);
        apdat.AppearCustomer(*chara);
        break;
    }
    S::TravellerWait = UNTIL_THE_NEXT;
    apdat.On(SaveData::FLAG_TRAVELLER);
}

void AwardCompetitionPrize(CompetitionData& competition) {
    // Makes the step repeatable: a second call shows nothing. The flag is also half of what
    // IsMastered asks for.
    if (competition.acquiredPrize_) return;
    screens::ShowCompetitionPrize(competition);
    competition.acquiredPrize_ = true;
}

// Unless it has been moved or pulled down since the script was put off.
void FinishUpgradeAt(AppData& apdat, const ScriptCall& call) {
    Building* const b = apdat.Map().GetBuildingFromLocation(call.Int(1), call.Int(2));
    // The place alone proves nothing, as another building may stand there by now. Model and
    // working mode must match as well, otherwise the step ends without doing anything.
    if (b && b->ModelId() == call.Int(3) && b->WorkingMode == static_cast<int32_t>(Building::WorkingModes::Upgrade)) {
        apdat.DoUpgradeFinish(*b);
    }
}

void RetryWhileMessengerWalks(const AppData& apdat) {
    constexpr int32_t LOOK_AGAIN = 5;  // ticks
    // While the messenger is on the map, the script tries this command again after 5 ticks. Once
    // he is gone no retry is asked for and the script moves on.
    if (apdat.SearchHuman(Character::Get(Character::ID_MESSENGER)))
        framework::ScriptEngine::Controller::Retry(LOOK_AGAIN);
}

// The list is emptied first: an item's first stock starts an event, which may come here again.
void HandOutDevelopPrizes(AppData& apdat) {
    // The loop runs over the old list, while prizes added during it land in the new, empty one and
    // wait for the next call. A nested call therefore cannot hand out the same prize twice.
    for (const auto [id, count] : std::exchange(apdat.townDevelopPrize_, {})) {
        ItemData& item = ItemData::Get(id);
        const std::string text = Macro::LT("おまけ『<co=60,100,200><0></co>』<1>個が届きました!!",
                                           item.name_ + "\t" + std::to_string(count));
        // Added before AddStock, so the notice is already in place when the first stock starts its
        // event.
        library::Deref(apdat.popup_).Add(PopupMessage::ID_PRIZE, text, DataPack::Make(&Character::Advisor()));
        item.AddStock(count);
    }
}

void OfferReview() {
    // The answer is handled in the callback, which captures nothing and so does not depend on this
    // function still running. Either answer starts an event of its own, and only a yes opens the
    // review page first.
    screens::Ask(Macro::LT("レビューしますか？"), [](bool yes) {
        if (yes) library::Canvas::JumpReview();
        AppData::GetInstance().ExecEvent(yes ? EventData::ID_REVIEW_OK : EventData::ID_REVIEW_NG);
    });
}

void NoteReview(AppData& apdat) {
    // Set before saving, so that it is in place when the save is made. AskForReview stops asking
    // once it is 1.
    S::System::ReviewState = 1;
    apdat.SaveGame(/*waitForUpdated=*/true);
}

}  // namespace

void CallSpecial(const ScriptCall& call) {
    using enum CustomFormula::Special;
    AppData& apdat = AppData::GetInstance();
    // There is no default: a number that is no step does nothing, unlike an unknown keyword in
    // CallProperty, which throws.
    switch (static_cast<CustomFormula::Special>(call.Int(0))) {
    case GuidePlot: return GuideToBuild(ChipModel::ID_IMMIGRANT);
    case GuideTownHall: return GuideToBuild(ChipModel::ID_TOWN_HALL);
    case GuideInn: return GuideToBuild(ChipModel::ID_INN1);
    case GuideMansion: return GuideToBuild(ChipModel::ID_YASHIKI);
    case GuideLetter: return GuideToUse(ItemData::ID_LETTER, TouchGuide::ID_USE_LETTER);
    case GuideShikifuda: return GuideToUse(ItemData::ID_SHIKIFUDA, TouchGuide::ID_USE_SHIKIFUDA);
    // The flag goes on even if no street qualifies and SetBuildGuide adds no guide.
    case BuildGuide: apdat.On(SaveData::FLAG_BUILDGUIDE); return CustomFormula::SetBuildGuide();

    case OpenShop: return OpenFeature(SaveData::FLAG_SHOP, TouchGuide::ID_SHOP);
    case OpenShikigami: return OpenFeature(SaveData::FLAG_SHIKIGAMI, TouchGuide::ID_SHIKIGAMI);
    case OpenShikigamiTraining: return OpenFeature(SaveData::FLAG_SHIKIGAMI_UP, TouchGuide::ID_SHIKIGAMI_UP);
    case OpenCompetitions: return OpenFeature(SaveData::FLAG_COMPETITION, TouchGuide::ID_COMPETITION);
    case OpenDevelop: return OpenFeature(SaveData::FLAG_DEVELOP, TouchGuide::ID_DEVELOP);
    case OpenCombatTraining: return OpenFeature(SaveData::FLAG_COMBAT_TRAINING, TouchGuide::ID_COMBAT_TRAINING);
    case OpenItemProduct: return OpenFeature(SaveData::FLAG_ITEM_PRODUCT, TouchGuide::ID_ITEM_PRODUCT);
    case OpenJobChange: return apdat.On(SaveData::FLAG_JOBCHANGE);
    case OpenUpgrades: S::TouchguideUpgrade = 1; return apdat.On(SaveData::FLAG_UPGRADE);
    case OpenQuests: return RevealQuests();
    case OpenShikigamiWork: return SendShikigamiToWork(apdat);
    case OpenGates: return OfferGates(apdat);
    case FirstTraveller: return OpenRoadToTravellers(apdat);
    case ResumeImmigration: S::ImmigrantStop = 0; return;
    case GetBosatsu: S::GetBosatsu = 1; return;
    // Each run adds one more, so a script that repeats this step or the next keeps raising the
    // capacity.
    case MoreInvestments: ++S::InvestCapacity; return;
    case MoreResearch: ++S::ResearchCapacity; return;

    // Index 0 holds the step itself, so a step's own arguments start at 1.
    case HoldCompetition: return screens::HoldCompetition(call.Row<CompetitionData>(1));
    case CompetitionPrize: return AwardCompetitionPrize(call.Row<CompetitionData>(1));
    case Ranking: return screens::ShowRanking();
    case FinishUpgrade: return FinishUpgradeAt(apdat, call);
    case WaitForMessenger: return RetryWhileMessengerWalks(apdat);
    case DevelopPrizes: return HandOutDevelopPrizes(apdat);
    case NewVehicle: return screens::ShowNewVehicle(call.Row<VehicleData>(1), call.Row<Character>(2));
    case AskReview: return OfferReview();
    case Reviewed: return NoteReview(apdat);
    }
}

framework::FormulaValue ReadSpecial(const ScriptCall& call) {
    // These are 0 and 1, apart from the Special steps: 1 as a command guides the plot, but as a
    // test it asks whether item production is open.
    enum : int32_t { HOUSE_HAS_FALLEN, HALL_MAKES_ITEMS };
    const AppData& apdat = AppData::GetInstance();
    if (call.Int(0) == HOUSE_HAS_FALLEN && apdat.CheckAlreadyEvent(EventData::ID_BROKEN_HOUSE)) return true;
    if (call.Int(0) == HALL_MAKES_ITEMS && apdat.Check(SaveData::FLAG_ITEM_PRODUCT)) return true;
    // Unknown numbers also end here and read as 0, without an error.
    return 0;
}

}  // namespace game
