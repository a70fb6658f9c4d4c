// A traveller's visit: the search for a room, and when and how it takes its leave.
#include <algorithm>

#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/quest_data.h"
#include "game/people/building_choice.h"
#include "game/people/duties.h"
#include "game/people/human.h"
#include "game/save/s.h"
#include "game/shared/fukidashi.h"
#include "game/shared/macro.h"
#include "game/state/app_data.h"
#include "game/state/chance.h"
#include "game/state/game_calender.h"
#include "game/town/behaviours/inn.h"
#include "game/town/map/game_map.h"
#include "library/types/graph.h"

namespace game {

using framework::VfMapChip;
using library::Deref;
using library::Dir;
using library::Graph;
using library::Location;
using library::PointF;

namespace {

// Measured from appearTime_, so time spent walking and wandering counts as well as time spent
// waiting.
constexpr int64_t PATIENCE_FOR_A_ROOM = 2 * GameCalender::TIME_WEEK;
constexpr int64_t SHORTEST_VISIT = 2 * GameCalender::TIME_WEEK;  // a month later all have left
constexpr int64_t INVITED_VISIT = GameCalender::TIME_MONTH;
constexpr int32_t PATIENCE_OF_A_CART = 400;  // ticks

int64_t GetTimeInTown(const Human& guest) { return HotelTime::Time() - guest.appearTime_; }

// --- Arriving -----------------------------------------------------------------------------------------------

Building* DrawInn(const std::vector<Building*>& inns) { return inns.empty() ? nullptr : PickOne(inns); }

// From outside the town one cannot tell which is nearest, or that all are full.
Building* ChooseInn(Human& guest, int32_t questId, bool isInTown) {
    // The inn reserved by an invitation is taken as it is, ahead of the tests for vacancy and
    // damage below.
    if (Building* const reserved = questId != -1 ? QuestData::Get(questId).GetInviteInn() : nullptr) return reserved;

    // Open inns are neither being worked on nor broken; vacant ones are those among them with a
    // place left.
    std::vector<Building*> open, vacant;
    for (Building* const building : guest.map_->GetInnList()) {
        if (building->IsWorking() || building->IsBroken()) continue;
        open.push_back(building);
        const Inn& inn = Deref(building->GetExtension<Inn>());
        if (inn.GetStayNum() < inn.GetStayMax()) vacant.push_back(building);
    }
    // From outside, a full inn may be drawn when none is vacant, so the guest still comes into
    // town. Once inside, a lack of vacancy gives null, and LookForRoom lets it wander or leave.
    if (!isInTown) return DrawInn(vacant.empty() ? open : vacant);
    if (vacant.empty()) return nullptr;
    const auto reachable = guest.GetPassableBuildings(vacant, BuildingChoice::ANY_RANGE);
    // With no vacant inn in reach one is drawn all the same; LookForRoom then still needs a door
    // beside it to route to.
    return reachable.empty() ? DrawInn(vacant) : static_cast<Building*>(reachable.front().Building);
}

// Serves travellers on foot and carts alike. For a cart, guest is the cart itself, while questId
// comes from its passenger.
void LookForRoom(Human& guest, int32_t questId) {
    GameMap& map = *guest.map_;
    const Location here = guest.GetLocation();
    const bool is_in_town = map.CheckLot(here.Xi, here.Yi);
    const Building* const inn = ChooseInn(guest, questId, is_in_town);
    // Null both when no inn was chosen and when the chosen one has no neighbouring cell for this
    // guest; the two cases share the fallbacks below.
    if (const VfMapChip* const door = inn ? Deref(map.Route).GetNeighborMapchip(guest, *inn) : nullptr) {
        if (door != guest.GetMapchip()) guest.task_->AddRoute(door->GetCenter(), true);
        guest.task_->AddCheckInReady(*inn);
    } else if (GetTimeInTown(guest) >= PATIENCE_FOR_A_ROOM) {
        guest.SetFukidashi(Fukidashi::KAEROU, BALLOON_USUAL, 0);
        guest.ReturnExit(true);
    } else if (Wander(guest) && is_in_town) {
        // Queued behind the walk, so the balloon appears once the stroll is over. It is left out
        // when no stroll was found or the guest is still outside the town.
        guest.task_->AddFukidashi(Fukidashi::INN_FULL, BALLOON_USUAL, 0);
    }
}

// --- Leaving ------------------------------------------------------------------------------------------------

int32_t GetLeaveChance(const Human& guest) {
    const Inn* const inn = guest.home_ ? guest.home_->FindExtension<Inn>() : nullptr;
    // An ordinary guest makes way at once when the inn is kept for an invitation and holds more
    // than its maximum: with 5 guests for 4 places the chance is 100.
    if (inn && inn->inviteQuestId_ != -1 && std::ssize(inn->GetGuests()) > inn->GetStayMax()) return 100;
    const int64_t overdue = GetTimeInTown(guest) - SHORTEST_VISIT;
    // Percent, rising over a month from the end of the shortest visit: 0 at two weeks in town, 100
    // at two weeks and a month.
    return static_cast<int32_t>(Graph::Easing(int64_t{0}, int64_t{100}, GameCalender::TIME_MONTH, overdue, 0));
}

void CheckOut(Human& guest) {
    guest.ReturnExit(true);
    const Character& chara = Deref(guest.GetCharacter());
    // The spending can still be reported after ReturnExit, which drops the home but leaves
    // consumeMoney_ alone.
    AppData::GetInstance().TryExecEvent(chara, EventData::ID_TRAVELLER_RETURN,
                                        chara.name_ + '\t' + Macro::YEN(guest.consumeMoney_));
}

// Beside the inn: best on a road, and there best before the door.
Location FindCartStand(const Building& inn) {
    Location best = inn.RightBottom();
    int32_t best_score = 0;
    for (int32_t dir = 0; dir < Dir::END; ++dir) {
        const Location cell = inn.RightBottom() + Dir::GetCellOffset(dir);
        const MapChip* const chip = inn.Map()->GetMapChipFromLocation(cell);
        if (!chip) continue;
        // The gaps outweigh the bonus of 10 for the door side: a road at the side scores 101, a
        // building before the door 61, other ground before the door 11. On a tie the earlier
        // direction stays, and if no neighbour has a chip the inn's own corner is returned.
        const int32_t ground = chip->Check(ChipModel::FLAG_ROAD) ? 101 : chip->Building() ? 51 : 1;
        const int32_t score = ground + (dir == inn.GetRotation() ? 10 : 0);
        if (score > best_score) best = cell, best_score = score;
    }
    return best;
}

void StepOutOfInn(Human& guest) {
    constexpr float SOLEMN_PACE = 25;  // percent
    const MapChip* const chip = guest.GetMapchip();
    if (!chip || !chip->Building() || !chip->Check(ChipModel::FLAG_INN)) return;
    const int32_t front = chip->Building()->GetRotation();
    // The front is tried first, then DOWN, or RIGHT when the front is DOWN already. The first side
    // with a passable route is used; if neither has one, no step is queued.
    for (const int32_t dir : {front, front == Dir::DOWN ? Dir::RIGHT : Dir::DOWN}) {
        if (dir == -1 || !chip->CheckRoute(dir)) continue;
        const PointF outside = guest.map_->GetCellCenter(guest.GetLocation() + Dir::GetCellOffset(dir));
        guest.task_->AddMove(outside.X, outside.Y, SOLEMN_PACE);
        return;
    }
}

void GiveVerdict(Human& guest) {
    HumanTask& tasks = *guest.task_;
    // The cart needs a place beside the inn, hence the test for home_. This guest keeps its state
    // and its room, and just the readying of the vehicle is queued.
    if (QuestData::Get(guest.inviteQuestId_).inviteVehicle_ == QuestData::InviteVehicles::Cow && guest.home_) {
        guest.Say("支度中", BALLOON_USUAL);
        const Location stand = FindCartStand(*guest.home_);
        return tasks.AddVehicleReady(stand.Xi, stand.Yi);
    }
    guest.ChangeState(Human::STATE_NORMAL);
    StepOutOfInn(guest);
    tasks.AddWait(20);
    // The result has to come before the exit, because ReturnExit sets inviteQuestId_ to -1 for a
    // guest that has a home_.
    tasks.AddInviteResult();
    tasks.AddWait(20);
    tasks.AddReturnExit();
}

}  // namespace

// True means the traveller is on its way out and Action must not look for an outing. An invited
// one leaves in two ways: at once if its quest is no longer the current challenge, or with a
// verdict after a full month.
bool EndsItsVisit(Human& traveller) {
    if (!traveller.IsInvited()) {
        if (!RollPercent(GetLeaveChance(traveller))) return false;
        CheckOut(traveller);
    } else if (S::ChallengeQuest != traveller.inviteQuestId_) {
        // Cancelled before ReturnExit, which clears the quest number this line reads.
        QuestData::Get(traveller.inviteQuestId_).Cancel(false);
        traveller.ReturnExit(true);
    } else {
        if (GetTimeInTown(traveller) < INVITED_VISIT) return false;
        GiveVerdict(traveller);
    }
    return true;
}

void DecideAsTraveller(Human& traveller) {
    if (!traveller.checkIn_) {
        // Until check-in is done each decision is about a room, whatever the state.
        LookForRoom(traveller, traveller.inviteQuestId_);
    } else if (traveller.IsInvited() && !traveller.home_) {
        traveller.ChangeState(Human::STATE_NORMAL);
        traveller.task_->AddInviteResult();
        traveller.task_->AddReturnExit();
    } else if (traveller.state_ == Human::STATE_HOME) {
        RestAtHome(traveller);
    } else if (traveller.state_ == Human::STATE_NORMAL) {
        GoOutOrHome(traveller);
    }
}

void DecideAsCart(Human& cart) {
    const Human* const guest = cart.passengers_.empty() ? nullptr : cart.passengers_.front().get();
    // Once its passenger has checked in, the cart falls through both branches and decides nothing
    // here.
    if (guest && !guest->checkIn_) LookForRoom(cart, guest->inviteQuestId_);
    else if (!guest && ++cart.visitTime_ == PATIENCE_OF_A_CART) cart.task_->AddFadeOut();  // its guest never came
}

}  // namespace game
