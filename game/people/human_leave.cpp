// The ways home, and out of the town.
#include "game/data/chip_model.h"
#include "game/people/duties.h"
#include "game/people/human.h"
#include "game/town/behaviours/inn.h"
#include "game/town/map/game_map.h"

namespace game {

void LeaveInn(Human& guest) {
    Inn* const inn = guest.home_ ? guest.home_->FindExtension<Inn>() : nullptr;
    if (!inn) return;
    inn->RemoveGuest(guest);
    // Frees the inn from its invitation when the guest leaving is the invited one. Needs the
    // guest's inviteQuestId_ still in place, so ReturnExit resets that afterwards.
    if (inn->inviteQuestId_ == guest.inviteQuestId_) inn->inviteQuestId_ = -1;
}

void Human::ClearQueue() {
    MapObject::ClearQueue();
    // A contest or a ride outlasts the clearing of tasks; any other state falls back to
    // STATE_NORMAL.
    if (state_ != STATE_COMPETITION && state_ != STATE_RIDE) ChangeState(STATE_NORMAL);
}

// A resident without a home gets no tasks from this, and neither does anyone in a competition.
void Human::ReturnHome() {
    if (type_ == TYPE_TOWN_SHIKIGAMI) {
        ChangeState(STATE_NORMAL);
        const BuildingView halls = map_->BuildingsOf(ChipModel::ID_TOWN_HALL);
        if (!halls.empty()) task_->AddRoute(halls[0]->GetUsagePosition(0, 0), true);
        // Queued even without a town hall, in which case the shikigami vanishes where it stands.
        task_->AddRemove();
    } else if (state_ == STATE_COMPETITION) {
        return;
    } else if (const Building* const home = home_) {
        ChangeState(STATE_NORMAL);
        task_->AddRoute(home->GetCenter(), true);
        task_->AddState(STATE_HOME);
        SetRideVehicle(*home);
    } else if (type_ == TYPE_TRAVELLER) {
        ChangeState(STATE_NORMAL);
        ReturnExit(true);
    }
}

void Human::ReturnExit(bool clearTask) {
    if (clearTask) task_->Clear();
    ClearQueue();
    visit_ = nullptr;
    routeGroup_ = {0};
    flag_ |= FLAG_EXIT;
    if (home_) {
        // Must run while home_ is set, since LeaveInn finds the inn through it.
        LeaveInn(*this);
        inviteQuestId_ = -1;
        home_ = nullptr;
        Say("さらば", BALLOON_USUAL);
    }
    task_->AddState(STATE_NORMAL);
    ReturnExitTask();
}

void Human::ReturnExitTask() {
    // With no gate to be found, the removal below is the whole exit and happens on the spot.
    if (const GameMap::EntryPoint gate = map_->GetEntryPoint(GetLocation(), true)) {
        task_->AddRoute(gate->GetExitPosition(), true);
    }
    task_->AddRemove();
}

}  // namespace game
