// Who comes to the town: people who settle, and travellers.
#include <algorithm>

#include "framework/core/vf_util.h"
#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/data_pack.h"
#include "game/shared/macro.h"
#include "game/shared/popup_message.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/state/settlers.h"
#include "game/town/behaviours/house.h"
#include "game/town/map/game_map.h"

namespace game {

namespace {

// UpdateImmigration paces the settlers with S::ImmigrantWait: at 0 it looks for the next one and,
// if there is a free plot, draws a wait, and when that runs out it shows the settler. Without a
// plot AskForPlots counts towards a notice. ImmigrationResidents does the moving in: it turns a
// plot into a house, marks the character as immigrated, and gives the house to a Human found on
// the map or newly made. Travellers come separately, through AppearCustomer, and need a gate.
constexpr int32_t LACK_HOUSE_NOTICE_AT = 400;  // ticks for which somebody has waited for a plot
constexpr int32_t GATE_PAUSE = 20;             // ticks between two travellers at one gate
constexpr const char* LACK_NEWS = "house";

// The first of those who wait to move in of their own accord; null: nobody does.
Character* FindNextSettler() {
    Character* next = nullptr;
    for (Character* const chara : Character::data()) {
        if (chara->state_ != Character::STATE_FINDED || !chara->Check(Character::FLAG_RESIDENTS)) continue;
        if (chara->migLetter_ || chara->migQuest_) continue;
        // The lowest sort_ wins, and among equals the one that comes first in the table.
        if (!next || chara->sort_ < next->sort_) next = chara;
    }
    return next;
}

// Ticks. A larger town waits longer, though less so from 600 on.
int32_t DrawImmigrationWait(int32_t residents) {
    constexpr int32_t FEW = 3, WAIT_OF_FEW = 100, SLOWER_FROM = 600, SPREAD = 200;
    // Three residents give 200 and thirteen give 600. Twenty-three would give 1000, which the next
    // line cuts to 600 + 400 / 2 = 800. The random spread is added after that.
    int32_t wait = residents < FEW ? WAIT_OF_FEW : 40 * residents + 80;
    if (wait > SLOWER_FROM) wait = SLOWER_FROM + (wait - SLOWER_FROM) / 2;
    return wait + framework::VfUtil::Random(SPREAD);
}

bool IsHouseBeingBuilt(const GameMap& map) {
    return std::ranges::any_of(map.BuildingsOf(ChipModel::ID_HOUSE1), &Building::IsConstructing);
}

void AskForPlots(AppData& apdat) {
    if (!apdat.CheckAlreadyEvent(EventData::ID_FIRST_IMMIGRATION)) return;
    // Compared for equality, so the notice comes once while the count runs on past 400.
    // UpdateImmigration sets it back to 0 when a settler is shown, after which it can come again.
    if (++S::LackHouseNotice != LACK_HOUSE_NOTICE_AT) return;
    apdat.TryExecEvent(EventData::ID_LACK_HOUSE);
    settlers::ShowLack();
}

void PlaceAtEntry(Human& human, const EntryPointInfo& entry) {
    human.Position = AppData::GetCellCenter(entry.loc_.Xi, entry.loc_.Yi);
    human.dir_ = entry.dir_;
}

void WalkIn(Human& human, const EntryPointInfo& entry) {
    human.task_->AddRoute(human.map_->GetCellCenter(entry.GetInGate()), /*strict=*/false);
}

// At a gate near the free plots. In a town without gates a settler simply stands in its middle.
GameMap::EntryPoint PlaceSettler(Human& settler) {
    const GameMap& map = *settler.map_;
    const GameMap::EntryPoint entry = map.GetEntryPoint(ChipModel::ID_IMMIGRANT, /*random=*/true);
    if (entry) PlaceAtEntry(settler, *entry);
    else settler.Position = map.GetCellCenter(map.Lot.Range().Center());
    return entry;
}

void MoveInto(Building& house, Human& resident, bool is_on_the_map) {
    library::Deref(house.GetExtension<House>()).charaId_ = resident.charaId_;
    resident.home_ = &house;
    // House and resident are tied together in any case, but someone in another state than these
    // two keeps his tasks and his place.
    if (resident.state_ != Human::STATE_NORMAL && resident.state_ != Human::STATE_HOME) return;
    // Old tasks go first, or the walk to the house would have to wait for them.
    resident.task_->Clear();
    resident.ClearQueue();
    if (is_on_the_map) {
        resident.ChangeState(Human::STATE_NORMAL);
        resident.task_->AddRoute(house.GetCenter(), /*strict=*/false);
        // Queued behind the route, so the state changes only after the walk.
        resident.task_->AddState(Human::STATE_HOME);
    } else {
        resident.Position = house.GetCenter();
        resident.ChangeState(Human::STATE_HOME);
        if (house.IsWorking()) S::ReserveSe = R::Sound::CONSTRUCTION2;
    }
}

}  // namespace

void AppData::UpdateImmigration() {
    // Kept from before the countdown, because afterwards 0 could mean either that no wait was
    // running or that one has just ended.
    const bool was_waiting = S::ImmigrantWait != 0;
    if (was_waiting && --S::ImmigrantWait > 0) return;
    UpdateImmigrationList();
    Character* const settler = FindNextSettler();
    if (!settler) return;
    const bool has_plot = !Map().BuildingsOf(ChipModel::ID_IMMIGRANT).empty();
    if (was_waiting) {
        // The plot has gone during the wait. S::ImmigrantWait is 0 now, so the next call starts
        // afresh.
        if (!has_plot) return;
        screens::ShowImmigration(*settler);
        S::LackHouseNotice = 0;
    } else if (S::ImmigrantStop != 1 && !IsHouseBeingBuilt(Map())) {
        if (has_plot) S::ImmigrantWait = DrawImmigrationWait(GetResidentsNum());
        else AskForPlots(*this);
    }
}

void settlers::ShowLack() {
    // LACK_NEWS is the key by which HideLack finds this message again.
    library::Deref(AppData::GetInstance().popup_)
        .AddFixedMessage(Macro::LT("住民募集が不足しています"), DataPack::Make(&Character::Advisor()), nullptr, {},
                         LACK_NEWS);
}

void settlers::HideLack() { PopupMessage::Remove(LACK_NEWS); }

void AppData::UpdateImmigrationList() {
    for (Character* const chara : Character::data()) {
        // Only unknown characters are asked for their terms, so one who has become known stays so
        // here even if the terms cease to hold.
        if (chara->state_ == Character::STATE_UNFINDED && chara->Check(Character::FLAG_RESIDENTS) &&
            chara->CheckTerm()) {
            chara->ChangeState(Character::STATE_FINDED);
        }
    }
}

int32_t AppData::GetResidentsNum() const {
    int32_t num = 0;
    for (const Character* const chara : Character::data()) num += chara->state_ == Character::STATE_IMMIGRATED;
    return num;
}

std::vector<Character*> AppData::GetResidentsList() const {
    return Character::Select([](const Character& chara) { return chara.state_ == Character::STATE_IMMIGRATED; });
}

Human* AppData::SearchHuman(const Character& chara) const {
    for (Human* const human : World().GetObjects<Human>()) {
        if (human->GetCharacter() == &chara) return human;
    }
    return nullptr;
}

void AppData::SetCharaHumans() {
    // Cleared for all first, so nobody keeps a pointer to a Human who has left the world. Without
    // a world they all stay null.
    for (Character* const chara : Character::data()) chara->human_ = nullptr;
    if (!world_) return;
    for (Human* const human : world_->GetObjects<Human>()) {
        if (Character* const chara = human->GetCharacter()) chara->human_ = human;
    }
}

Human* AppData::ImmigrationResidents(Character& chara) {
    GameMap& map = Map();
    // The caller must make sure that there is a free plot, as the first of the list is taken.
    // UpdateImmigration looks for one before it shows a settler.
    const Building& plot = *map.BuildingsOf(ChipModel::ID_IMMIGRANT)[0];
    // Site and frame are copied now, because plot refers to a building that Destruct removes.
    const library::Location site = plot.RightBottom();
    const int32_t frame = plot.frame_;
    map.Destruct(*plot.Mapchip(), /*destructDust=*/false);

    ChipModel& model =
        ChipModel::Get(chara.Check(Character::FLAG_VELMO) ? ChipModel::ID_VELMOHOUSE : ChipModel::ID_HOUSE1);
    // Somebody moving in makes the house model known if it was not yet.
    if (model.state_ == ChipModel::STATE_UNFINDED) model.ChangeState(ChipModel::STATE_FINDED);
    screens::LayBuildGround(site, model, frame);
    return ImmigrationResidents(chara, map.Build(model.id_, site.Xi, site.Yi, frame, /*skip=*/false)->Building());
}

Human* AppData::ImmigrationResidents(Character& chara, Building* house) {
    // The number is given once: a resident who gets a house later, or another one, keeps his.
    if (chara.state_ != Character::STATE_IMMIGRATED) {
        chara.residentsNo_ = S::ResidentsNo++;
        chara.ChangeState(Character::STATE_IMMIGRATED);
    }
    // A Human already on the map is used again, so that the character does not walk about twice.
    Human* resident = SearchHuman(chara);
    const bool is_on_the_map = resident != nullptr;
    if (!resident) resident = World().Add(std::make_shared<Human>(&Map(), Human::TYPE_RESIDENTS, chara.id_)).get();

    if (house) {
        MoveInto(*house, *resident, is_on_the_map);
    } else {
        // Without a house he still becomes a resident and walks in from a gate, or stands in the
        // middle of a town that has none.
        const GameMap::EntryPoint entry = PlaceSettler(*resident);
        resident->ChangeState(Human::STATE_NORMAL);
        if (entry) WalkIn(*resident, *entry);
    }
    return resident;
}

// Only puts him on the map. The character's own state stays as it is until ImmigrationResidents
// changes it.
Human& AppData::AppearImmigrant(Character& chara) {
    const auto settler = std::make_shared<Human>(&Map(), Human::TYPE_RESIDENTS, chara.id_);
    PlaceSettler(*settler);
    settler->bag_ = Human::Bag::Box;
    settler->ChangeState(Human::STATE_ARRIVE);
    return *World().Add(settler);
}

Human* AppData::AppearCustomer(Character& chara) {
    const GameMap::EntryPoint entry = Map().GetEntryPoint();
    // Without an entry nobody comes, so callers must be ready for null.
    if (!entry) return nullptr;
    const auto traveller = std::make_shared<Human>(&Map(), Human::TYPE_TRAVELLER, chara.id_);
    traveller->customerType_ = Human::CustomerTypes::Passer;
    traveller->routeGroup_ = {0};
    traveller->appearTime_ = HotelTime::Time();
    traveller->costume_ = Human::Costumes::Plain;
    PlaceAtEntry(*traveller, *entry);
    traveller->ChangeState(Human::STATE_NORMAL);
    World().Add(traveller);
    WalkIn(*traveller, *entry);

    if (!CheckAlreadyEvent(EventData::ID_APPEAR_TRAVELLER)) {
        // Set right before the event, because ExecuteScript reads it for the speaker and then
        // clears it.
        S::TalkHuman = traveller->Id;
        ExecEvent(chara, EventData::ID_APPEAR_TRAVELLER);
    }
    entry->appearWait_ = GATE_PAUSE;
    return traveller.get();
}

}  // namespace game
