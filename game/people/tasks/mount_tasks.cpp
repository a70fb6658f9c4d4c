// Buying a mount, getting on it and off it. drawing/mount_scenes.cpp has the pictures for these ticks.
#include <algorithm>

#include "game/data/character.h"
#include "game/data/event_data.h"
#include "game/data/vehicle_data.h"
#include "game/people/human.h"
#include "game/people/tasks/steps.h"
#include "game/state/app_data.h"

namespace game {

using library::At;
using library::Deref;
using library::PointF;
using library::Task;

namespace {

// Runs the buying of a mount, getting on and getting off. The three steps share rideOnVehicle_,
// which holds the mount's id while it is ridden and −1 afterwards. Buying and mounting take effect
// on one exact tick and the task ends on that tick or later, so the change is made once. The count
// of rides is kept for each character and mount: buying sets it to zero, each mounting adds one.
int32_t& GetRideCount(const Human& rider, int32_t mountId) {
    return At(Deref(rider.GetCharacter()).vehicleRideCount_, mountId);
}

void Buy(Human& buyer, VehicleData& mount) {
    buyer.rideOnVehicle_ = mount.id_;
    GetRideCount(buyer, mount.id_) = 0;
    // Money stops at zero: with 50 in hand and a price of 80 the buyer keeps 0, not −30.
    buyer.SetMoney(std::max(buyer.Money() - mount.price_, 0));
    if (mount.state_ == VehicleData::STATE_UNFINDED) mount.ChangeState(VehicleData::STATE_FINDED);
    // The mark belongs to the mount and not to the buyer, so a later purchase of the same mount
    // changes its rider and the money but runs no event.
    if (mount.acquired_) return;
    AppData::GetInstance().ExecEvent(EventData::ID_GET_VEHICLE, {}, {mount.id_, buyer.charaId_});
    mount.acquired_ = true;
}

}  // namespace

int32_t HumanTask::GetVehicleId(const Task& task) { return task[0]; }

void HumanTask::AddGetVehicle(int32_t vehicleId) { Add(ID_GET_VEHICLE, std::array{vehicleId}); }

bool steps::GetVehicle(Human& human, Task& task) {
    constexpr int32_t BUYS_AT = 30, LENGTH = 100;
    if (task.Frame == BUYS_AT) Buy(human, VehicleData::Get(HumanTask::GetVehicleId(task)));
    if (task.Frame < LENGTH) return false;
    human.ClearQueue();
    return true;
}

void HumanTask::AddRideOn(int32_t vehicleId) { Add(ID_RIDE_ON, std::array{vehicleId}); }

bool steps::MountVehicle(Human& human, Task& task) {
    const int32_t mount = HumanTask::GetVehicleId(task);
    const bool is_eagle = mount == VehicleData::ID_EAGLE;
    // The eagle is mounted on tick 8, which is also its last; the others are mounted on tick 5 and
    // the task runs on to tick 15. The change below must therefore stand before the return.
    const int32_t mounts_at = is_eagle ? 8 : 5, length = is_eagle ? 8 : 15;
    if (task.Frame == mounts_at) {
        human.rideOnVehicle_ = mount;
        ++GetRideCount(human, mount);
        if (is_eagle) human.flyRiseFrame_ = 1;
    }
    return task.Frame >= length;
}

void HumanTask::AddRideOff() { Add(ID_RIDE_OFF); }

bool steps::RideOff(Human& human, Task& task) {
    constexpr int32_t LENGTH = 15;
    if (task.Frame < LENGTH) return false;
    // This needs the old mount, so it must come before rideOnVehicle_ is set to −1. From the eagle
    // the rider gets off without a shift.
    if (human.rideOnVehicle_ != VehicleData::ID_EAGLE) {
        human.Position = human.Position + PointF(At(Human::RIDE_OFFSET, human.dir_));
    }
    human.rideOnVehicle_ = -1;
    return true;
}

}  // namespace game
