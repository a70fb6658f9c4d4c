// A guest at the door of an inn, its check-in, and the leave-taking of one who was invited.
#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/data/quest_data.h"
#include "game/people/duties.h"
#include "game/people/human.h"
#include "game/people/tasks/steps.h"
#include "game/save/s.h"
#include "game/shared/fukidashi.h"
#include "game/state/app_data.h"
#include "game/state/game_calender.h"
#include "game/town/behaviours/inn.h"
#include "game/town/effects/my_effect.h"
#include "game/town/map/game_map.h"

namespace game {

using library::At;
using library::Deref;
using library::Dir;
using library::Location;
using library::Point;
using library::PointF;
using library::Task;
using library::XLong;

namespace {

// A guest comes to an inn on foot or as the passenger of a cart, and the steps hand over to one
// another by queueing tasks on the human. CheckInReady asks for a room; on success WalkIn enters
// the guest and queues the walk and CheckIn, which takes the charge and the verdict at fixed
// frames. For the leave-taking, VehicleReady creates a cart and queues the walk to it, with
// InviteResult, the boarding and the exit in that order. The value below stands in the task's long
// argument until the cart exists.
constexpr int64_t NO_CART_YET = -1;

Location GetTaskCell(const Task& task) { return {task[0], task[1]}; }

int32_t GetSideOf(const Human& human, const Location& cell) {  // −1: it is not beside it
    return Dir::GetDirect(human.GetLocation(), cell, true);
}

// --- Arriving -----------------------------------------------------------------------------------------------

bool HasRoomFor(const Building& building, int32_t questId) {
    const Inn& inn = Deref(building.GetExtension<Inn>());
    // The inn that invited the guest takes it even when the last test would refuse, so this has to
    // come first. A quest id of -1 skips both quest tests.
    if (questId != -1 && inn.inviteQuestId_ == questId) return true;
    if (questId != -1 && QuestData::Get(questId).GetInviteInn()) return false;  // it is expected elsewhere
    return inn.GetStayNum() < inn.GetStayMax() && !building.IsWorking();
}

void WalkIn(Human& guest, Building& inn) {
    // The guest is entered at the inn here, before the walk, and not when CheckIn is reached.
    Deref(inn.GetExtension<Inn>()).AddGuest(guest);
    guest.home_ = &inn;
    guest.checkIn_ = true;
    guest.task_->AddRoute(inn.GetCenter(), true);
    guest.task_->AddCheckIn(inn);
}

// The guest steps out on the side of the inn; the cart waits a little and is gone.
void SetDown(Human& cart, Human& guest, Building& inn, int32_t side) {
    guest.Position = cart.Position + PointF(Dir::GetIsometricOffset(side) * 8);
    guest.dir_ = side;
    guest.ChangeState(Human::STATE_HIDE);
    guest.task_->AddWait(10);
    guest.task_->AddState(Human::STATE_NORMAL);
    guest.task_->AddWait(10);
    WalkIn(guest, inn);

    // The guest was taken from this list, so it is cleared only after the last use of the
    // reference.
    cart.passengers_.clear();
    cart.task_->AddWait(40);
    cart.task_->AddFadeOut();
}

bool AskForRoom(Human& human, const Location& anchor) {
    Human* const guest = human.passengers_.empty() ? &human : human.passengers_.front().get();
    Building* const inn = human.map_->GetBuildingFromLocation(anchor.Xi, anchor.Yi);
    const int32_t side = GetSideOf(human, anchor);
    // An empty cart would count as its own guest and is refused here, as is anyone not beside the
    // anchor. A refusal has changed nothing yet.
    if (!guest || guest->type_ == Human::TYPE_VEHICLE || side == -1) return false;
    if (!inn || !inn->Check(ChipModel::FLAG_INN) || !HasRoomFor(*inn, guest->inviteQuestId_)) return false;
    if (guest == &human) WalkIn(human, *inn);
    else SetDown(human, *guest, *inn, side);
    return true;
}

void TakeRoom(Human& guest, Building& inn) {
    constexpr int32_t ABOVE_THE_ROOF = 46;
    const Point center = inn.GetCenter();
    MyEffect::AddCheckIn(center.X, center.Y, ABOVE_THE_ROOF);
    guest.costume_ = Human::Costumes::Plain;
    guest.flag_ |= Human::FLAG_CHECKIN;
    if (Deref(inn.Model()).HasLevel()) inn.AddExp();
    AppData::GetInstance().AddReport(AppData::REPORTTYPE_IN, AppData::REPORT_CUSTOMER, 1);
    guest.PayCharge(inn, 0);
    guest.ChangeState(Human::STATE_HOME);
}

// The town's very first guest is delighted.
void JudgeRoom(Human& guest, Building& inn) {
    using enum Human::SatisfactionTypes;
    guest.PaySatisfaction(inn, 0, S::FirstInn == 0 ? Good : Auto, Fukidashi::IIHEYADA);
    // It is counted after the payment, which has to see 0 the first time.
    ++S::FirstInn;
}

// --- The cart that fetches it -------------------------------------------------------------------------------

int64_t CallCart(const Human& guest, const Location& stand) {
    const auto cart = std::make_shared<Human>(guest.map_, Human::TYPE_VEHICLE, 0);
    cart->Position = guest.map_->GetCellCenter(stand);
    // The cart faces one direction on from the side on which it stands to the guest, wrapping
    // round at Dir::END.
    if (const int32_t side = GetSideOf(guest, stand); side != -1) cart->dir_ = (side + 1) % Dir::END;
    cart->fade_ = -1;
    return Deref(guest.World).Add(cart)->Id;
}

void WalkToCart(Human& guest, const Location& stand, int64_t cartId) {
    constexpr float SOLEMN_PACE = 25;  // percent
    const int32_t side = GetSideOf(guest, stand);
    const Point step = side == -1 ? Point() : Dir::GetIsometricOffset(side);
    // The first stop lies 8 offsets short of the cell's center and the door 4, so the guest halts,
    // turns and then covers half of what is left. If it is not beside the cell, the offset is zero
    // and both are the center.
    const PointF before = guest.map_->GetCellCenter(stand) - step * 8, door = before + PointF(step * 4);
    HumanTask& tasks = *guest.task_;
    guest.ChangeState(Human::STATE_NORMAL);
    tasks.AddMove(before.X, before.Y, SOLEMN_PACE);
    tasks.AddDir(side == -1 || side == Dir::LEFT ? Dir::RIGHT : Dir::DOWN);
    tasks.AddWait(20);
    tasks.AddInviteResult();
    tasks.AddMove(door.X, door.Y, SOLEMN_PACE);
    tasks.AddRideOn(cartId);
    tasks.AddWait(20);
    tasks.AddReturnExit();
}

}  // namespace

void HumanTask::AddCheckInReady(const Building& inn) { Add(ID_CHECKIN_READY, std::array{inn.xi_, inn.yi_}); }

bool steps::CheckInReady(Human& human, Task& task) {
    constexpr int32_t IS_TURNED_AWAY_AT = 10, LENGTH = 20;
    // The room is asked for on frame 0 alone; one that comes free during the 20 ticks after a
    // refusal does not help.
    if (task.Frame == 0 && AskForRoom(human, GetTaskCell(task))) return true;
    if (task.Frame == IS_TURNED_AWAY_AT) human.SetFukidashi(Fukidashi::INN_FULL, BALLOON_USUAL, 0);
    return task.Frame >= LENGTH;
}

void HumanTask::AddCheckIn(const Building& inn) { Add(ID_CHECKIN, std::array{inn.xi_, inn.yi_}); }

bool steps::CheckIn(Human& human, Task& task) {
    constexpr int32_t PAYS_AT = 10, JUDGES_AT = 50, LENGTH = 90;
    Building* const inn = human.GetBuilding();
    // The inn is looked up in each tick: if it is gone before frame 10, the task ends without
    // TakeRoom having charged anything.
    if (!inn || !inn->Check(ChipModel::FLAG_INN)) return true;
    if (task.Frame == PAYS_AT) TakeRoom(human, *inn);
    if (task.Frame == JUDGES_AT) JudgeRoom(human, *inn);
    if (task.Frame < LENGTH) return false;
    human.appearTime_ = HotelTime::Time();  // its visit counts from here
    return true;
}

void HumanTask::AddInviteResult() { Add(ID_INVITE_RESULT); }

bool steps::InviteResult(Human& human, Task&) {
    if (!human.IsInvited()) return true;
    // The quest is fetched before DoInviteResult, so the test below does not depend on what that
    // does to the guest's quest id.
    const QuestData& quest = QuestData::Get(human.inviteQuestId_);
    human.DoInviteResult();
    if (quest.inviteVehicle_ == QuestData::InviteVehicles::None) human.ReturnExit(true);
    return true;
}

void HumanTask::AddVehicleReady(int32_t xi, int32_t yi) {
    Add(ID_VEHICLE_READY, std::array{xi, yi}, std::vector{NO_CART_YET});
}

bool steps::VehicleReady(Human& human, Task& task) {
    constexpr int32_t TICKS_TO_PACK = 30;
    // This is a reference into the task, so the id is kept there for the ticks that follow and no
    // second cart is called.
    XLong& cart = At(task.L, 0);
    if (cart.Value() == NO_CART_YET) cart = CallCart(human, GetTaskCell(task));
    if (task.Frame < TICKS_TO_PACK) return false;
    WalkToCart(human, GetTaskCell(task), cart);
    return true;
}

void HumanTask::AddRideOn(int64_t vehicleId) { Add(ID_RIDEON, std::vector<int32_t>(), std::vector{vehicleId}); }

bool steps::BoardVehicle(Human& human, Task& task) {
    // If the cart has gone, the guest still changes to the riding state, and the exit that
    // WalkToCart queued comes after it as usual.
    if (Human* const cart = Deref(human.World).GetObject<Human>(At(task.L, 0))) cart->passengers_.emplace_back(&human);
    human.ChangeState(Human::STATE_RIDE);
    return true;
}

}  // namespace game
