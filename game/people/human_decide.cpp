// What a resident or a working shikigami does next, when it has no task left.
#include <algorithm>

#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/people/building_choice.h"
#include "game/people/duties.h"
#include "game/people/group_play.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/fukidashi.h"
#include "game/state/app_data.h"
#include "game/state/chance.h"
#include "game/state/play_screen.h"
#include "game/state/screens.h"
#include "game/town/behaviours/house.h"
#include "game/town/behaviours/onsen.h"
#include "game/town/map/game_map.h"

namespace game {

using framework::RouteMap;
using library::At;
using library::Deref;
using library::Dir;
using library::Location;

namespace {

// Longest route, counted as RouteMap measures distance, that Wander accepts for a stroll; the
// square it searches reaches one cell further.
constexpr int32_t WANDER_RANGE = 9;     // cells
constexpr int32_t TICKS_TO_THINK = 30;  // at home, between two thoughts of going out
constexpr int32_t TICKS_TO_ARRIVE = 200;

// True: it is on its way, to the nearest warehouse or else home.
bool DeliverHarvest(Human& carrier) {
    // Broken warehouses are left out before the choice. The result tells the caller whether tasks
    // were queued, not whether the harvest was delivered; carry_ stays filled until PutHarvest
    // empties it.
    BuildStays warehouses;
    for (Building* const building : carrier.map_->BuildingsOf(ChipModel::ID_WAREHOUSE)) {
        if (!building->IsBroken()) warehouses.push_back({building});
    }
    if (const auto choice = BuildingChoice(carrier).ChoiceBuild(std::move(warehouses), BuildingChoice::ANY_RANGE)) {
        carrier.visit_ = choice->Building;
        carrier.task_->AddQueue(choice->Building, 0, -1);
        carrier.task_->AddStay(0, 0, choice->StayAction);
        carrier.ChangeState(Human::STATE_NORMAL);
    } else if (carrier.state_ == Human::STATE_NORMAL) {
        // Done in STATE_NORMAL alone: a carrier already at home with no warehouse to go to gets no
        // tasks here, so the function returns false and the caller goes on to its ordinary
        // decision with the harvest still in hand.
        carrier.ReturnHome();
    }
    return !carrier.task_->Empty();
}

// --- Residents ----------------------------------------------------------------------------------------------

// Out of its own savings, as soon as they suffice.
bool RebuildHome(Human& resident, Building& home) {
    // A null betterHouse_ marks the end of the chain of upgrades. The first entry of data_ is the
    // price, and savings equal to it are enough.
    ChipModel* const better = Deref(home.Model()).betterHouse_;
    if (!better || At(better->data_, 0) > resident.Money()) return false;
    home.SetModelId(better->id_);
    // Written after SetModelId, so that the owner is recorded in the extension the home has under
    // its new model.
    Deref(home.GetExtension<House>()).charaId_ = resident.charaId_;
    if (better->state_ == ChipModel::STATE_UNFINDED) better->ChangeState(ChipModel::STATE_FINDED);
    // From here on RestAtHome returns early for as long as the home reports IsConstructing, so the
    // owner neither thinks nor tries another upgrade meanwhile.
    home.StartWorking(Building::WorkingModes::Build, better->buildTime_, false);
    resident.map_->MapChanged(home.GetFootprint());
    home.SetFukidashi(Fukidashi::REFORM, BALLOON_LONG, 0);
    resident.SetMoney(resident.Money() - better->data_.front());
    if (AppData::GetInstance().IsInView(resident.Position)) S::ReserveSe = R::Sound::CONSTRUCTION2;
    return true;
}

// The owner leaves STATE_HOME and is put at the centre of the home before the repair is queued.
// When that task is done it decides again from STATE_NORMAL, through GoOutOrHome.
void RepairHome(Human& resident, const Building& home) {
    resident.ChangeState(Human::STATE_NORMAL);
    resident.Position = home.GetCenter();
    resident.dir_ = Dir::RIGHT;
    resident.task_->AddRepair(home.xi_, home.yi_);
}

void WaitToBeWelcomed(Human& newcomer) {
    // visitTime_ counts the calls, which come while the queue is empty. Starting from 0, the first
    // 199 calls return here and the 200th lets the newcomer into STATE_NORMAL, where
    // DecideAsResident looks for a plot.
    if (++newcomer.visitTime_ < TICKS_TO_ARRIVE) return;
    // Releases the letter if it is this newcomer's; -1 means that none is in use.
    if (S::UsingLetter == newcomer.charaId_) S::UsingLetter = -1;
    newcomer.ChangeState(Human::STATE_NORMAL);
}

// False: the town has no plot for it.
bool MoveOntoPlot(Human& homeless) {
    if (homeless.map_->BuildingsOf(ChipModel::ID_IMMIGRANT).empty()) return false;
    Character& chara = Deref(homeless.GetCharacter());
    // True without any task queued makes DecideAsResident return, so the question is simply asked
    // again at a later decision, once no screen is open.
    if (screens::IsAnyOpen()) return true;  // somebody else may be about to take that plot
    // One that has payImmigrant_ set settles without the immigration screen being shown.
    if (chara.payImmigrant_) AppData::GetInstance().ImmigrationResidents(chara);
    else screens::ShowImmigration(chara);
    return true;
}

void RoamHomeless(Human& homeless) {
    HumanTask& tasks = *homeless.task_;
    tasks.AddWait(20);
    tasks.AddFukidashi(Fukidashi::HOUSE_LOST, BALLOON_USUAL, 0);
    // The pause stands in for the walk when no road is within reach, so that the balloon is not
    // repeated at once.
    if (!Wander(homeless)) tasks.AddWait(40);
}

void DecideAsResident(Human& resident) {
    // Comes before the states, so a harvest in hand takes precedence over rest, work and outings.
    // A false result falls through to the usual decision.
    if (resident.carry_ && DeliverHarvest(resident)) return;
    switch (resident.state_) {
    case Human::STATE_HOME: RestAtHome(resident); break;
    // The work has run out of tasks. ClearQueue first takes it back to STATE_NORMAL, then
    // ReturnHome queues the walk.
    case Human::STATE_WORKSHOP: resident.ClearQueue(), resident.ReturnHome(); break;
    case Human::STATE_ARRIVE: WaitToBeWelcomed(resident); break;
    case Human::STATE_NORMAL:
        if (!resident.home_) {
            if (MoveOntoPlot(resident)) return;
            RoamHomeless(resident);
        }
        // For a homeless resident ReturnHome does nothing, as it has no home_ and is no traveller,
        // so the roaming tasks queued above remain when no outing is found.
        GoOutOrHome(resident);
        break;
    }
}

// --- Shikigami ----------------------------------------------------------------------------------------------

bool GoToField(Human& shikigami) {
    const Location here = shikigami.GetLocation();
    BuildStays fields;
    for (const int32_t model : {ChipModel::ID_FARM, ChipModel::ID_FIELD}) {
        for (Building* const field : shikigami.map_->BuildingsOf(model)) {
            // The field it stands on is left out, so that it moves on to another one instead of
            // choosing the same again.
            if (field->RightBottom() != here) fields.push_back({field});
        }
    }
    // Set before the choice is made, since BuildingChoice is given the shikigami itself and works
    // from its present state.
    shikigami.routeGroup_ = {0};
    const auto choice = BuildingChoice(shikigami).ChoiceBuild(std::move(fields), BuildingChoice::ANY_RANGE);
    if (!choice) return false;
    shikigami.visit_ = choice->Building;
    shikigami.StartQueue(choice->Building, 0, -1, false);
    // The order of the queue matters: it reaches the field, then takes on STATE_WORKSHOP, then
    // works. The ChangeState below applies at once and covers the walk.
    shikigami.task_->AddState(Human::STATE_WORKSHOP);
    shikigami.task_->AddWork();
    shikigami.ChangeState(Human::STATE_NORMAL);
    return true;
}

void DecideAsTownShikigami(Human& shikigami) {
    if (shikigami.carry_ && DeliverHarvest(shikigami)) return;
    // For a town shikigami ReturnHome ends in its removal from the map, so running out of stamina
    // or of fields ends its stay.
    if (shikigami.stamina_ <= 0 || !GoToField(shikigami)) shikigami.ReturnHome();
}

// --- Setting out --------------------------------------------------------------------------------------------

void QueueOuting(Human& human, const BuildStay& choice, bool hasCompany) {
    Building& building = *choice.Building;
    HumanTask& tasks = *human.task_;
    human.visit_ = &building;
    // These two are entered by a route to a usage position and then worked in, without the
    // StartQueue and AddStay that the other buildings get.
    if (building.ModelId() == ChipModel::ID_TOWN_HALL || building.ModelId() == ChipModel::ID_YASHIKI) {
        tasks.AddRoute(building.GetUsagePosition(0, 0), true);  // there is room for any number
        tasks.AddState(Human::STATE_WORKSHOP);
        tasks.AddWork();
    } else if (hasCompany && SeatsPlayersInOrder(building)) {
        human.StartQueue(&building, GroupGame::GUEST_NODES, 0, false);
        tasks.AddStay(GroupGame::GUEST_NODES, 0, choice.StayAction);
    } else {
        human.StartQueue(&building, 0, -1, false);
        tasks.AddStay(0, 0, choice.StayAction);
    }
    human.ChangeState(Human::STATE_NORMAL);
}

void SetOut(Human& human, const BuildStay& choice) {
    Building& building = *choice.Building;
    const bool is_game = building.Check(ChipModel::FLAG_CONFLUENCE);
    // The bath takes the gender of whoever sets out for it, already at departure and not on
    // arrival.
    if (building.ModelId() == ChipModel::ID_ONSEN) Deref(building.GetExtension<Onsen>()).gender_ = human.GetGender();
    std::vector<Human*> company;
    // Gathered before the queue is built, because whether there is company decides the seats in
    // QueueOuting. ArrangeGame gets the same list at the end, when this human's own tasks are in
    // place.
    if (is_game) company = GetConfluenceResidents(human, building);
    human.SetRideVehicle(building);
    QueueOuting(human, choice, !company.empty());

    // Visits add to workWill_ and a workshop resets it. A building with both flags counts as a
    // visit, since that test comes first.
    if (building.Check(ChipModel::FLAG_VISIT)) ++human.workWill_;
    else if (building.Check(ChipModel::FLAG_WORKSHOP)) human.workWill_ = 0;
    // Grows by one with each outing that is not to the park, and starts again at 0 with the park.
    human.interactWill_ = building.ModelId() == ChipModel::ID_PARK ? 0 : human.interactWill_ + 1;
    if (is_game) ArrangeGame(human, building, std::move(company));
}

}  // namespace

bool Wander(Human& human) {
    GameMap& map = *human.map_;
    const Location here = human.GetLocation();
    constexpr int32_t SEEK = WANDER_RANGE + 1;
    std::vector<MapChip*> roads;
    // A square centred on the human: with SEEK at 10 it is 21 cells wide, from 10 cells before to
    // 10 cells after its own.
    map.ForEachChip({here.Xi - SEEK, here.Yi - SEEK, 2 * SEEK + 1, 2 * SEEK + 1}, [&](MapChip& chip) {
        if (map.CheckLot(chip.Xi(), chip.Yi()) && chip.Check(ChipModel::FLAG_ROAD)) roads.push_back(&chip);
    });
    RouteMap::Targets near = Deref(map.Route).GetPassableMapchips(&human, here.Xi, here.Yi, roads, SEEK);
    // The square limits cells as the crow flies; this limits the way actually walked. A road close
    // by but reached by a detour longer than 9 is dropped.
    std::erase_if(near, [](const RouteMap::RouteBuilding& road) { return road.Distance > WANDER_RANGE; });
    if (near.empty()) return false;

    HumanTask& tasks = *human.task_;
    tasks.AddRoute(PickOne(near).Chip->GetCenter(), true);
    tasks.AddWait(10);
    tasks.AddLookAround();
    tasks.AddWait(20);
    return true;
}

// Nothing will happen to it before its next thought, or the next puff of smoke from its hearth.
void Doze(Human& human) {
    // At visitTime_ 37 the remainder is 7, so 23 ticks are left to the next thought. With smoke
    // due in 50 it sleeps 22, one less than the nearer of the two. A carrier of a harvest stays
    // awake, as it may have a delivery to make.
    const int32_t ticks = TICKS_TO_THINK - human.visitTime_ % TICKS_TO_THINK, to_smoke = GetTicksToSmoke(human);
    if (to_smoke > 0 && !human.carry_ && human.IsQuiet()) human.Sleep(std::min(ticks, to_smoke) - 1);
}

void RestAtHome(Human& human) {
    Building* const home = human.home_;
    if (!home) return human.ChangeState(Human::STATE_NORMAL);
    const bool is_owner = human.type_ == Human::TYPE_RESIDENTS;
    if (is_owner && home->IsConstructing()) return;  // it is building it
    if (is_owner && home->IsBroken()) return RepairHome(human, *home);
    // Counted after the checks for construction and damage, so time spent on those does not bring
    // the next outing closer.
    ++human.visitTime_;
    // STATE_NORMAL makes its next decision go through GoOutOrHome, which can walk it to where the
    // home now stands.
    if (human.GetBuilding() != home) return human.ChangeState(Human::STATE_NORMAL);  // it was moved
    if (is_owner && RebuildHome(human, *home)) return;
    // The outcome of Action is ignored: at home, finding nothing to do just means staying until
    // the next multiple of 30.
    if (human.visitTime_ % TICKS_TO_THINK == 0) human.Action();
    else Doze(human);
}

void GoOutOrHome(Human& human) {
    if (human.stamina_ <= 0 || !human.Action()) human.ReturnHome();
}

bool Human::Action() {
    // Someone standing on an indoor cell is put back to route group 0 before buildings are
    // compared, since the choice below depends on what it can reach.
    if (!routeGroup_.Contains(0)) {
        const MapChip* const chip = GetMapchip();
        if (chip && chip->Check(ChipModel::FLAG_INDOOR)) routeGroup_ = {0};
    }
    // Forgets the facility of the last stay, so that ThinkOfBuyingMount does not act on a former
    // visit.
    stayPayFacility_ = nullptr;
    if (state_ == STATE_HOME) {
        // Leaving is weighed before any outing, and from the inn alone. True means that the tasks
        // for leaving are queued, so no outing may be added to them.
        if (type_ == TYPE_TRAVELLER && EndsItsVisit(*this)) return true;
        if (type_ == TYPE_RESIDENTS && RollPercent(GetMeetingChance(*this)) && UsePark(*this)) return true;
    }
    const std::optional<BuildStay> choice = BuildingChoice(*this).ChooseOuting();
    if (choice) SetOut(*this, *choice);
    return choice.has_value();
}

void Human::OnControl() {
    // Decisions are made with an empty queue alone; whatever was queued runs to its end first.
    if (!task_->Empty()) return;
    errLine_ = 0;
    if (play_screen::IsWatchingRaid()) {
        DecideInRaid(*this);
    } else if (state_ != STATE_RIDE && state_ != STATE_COMPETITION) {
        switch (type_) {
        case TYPE_RESIDENTS: DecideAsResident(*this); break;
        case TYPE_TRAVELLER: DecideAsTraveller(*this); break;
        case TYPE_VEHICLE: DecideAsCart(*this); break;
        case TYPE_TOWN_SHIKIGAMI: DecideAsTownShikigami(*this); break;
        }
    }
    errLine_ = -1;
}

}  // namespace game
