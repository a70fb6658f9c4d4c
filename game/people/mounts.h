// The horses, oxen and stranger things that residents own and ride.
#pragma once

#include "game/data/character.h"
#include "game/data/vehicle_data.h"
#include "game/people/human.h"

namespace game {

template <class Visit>
void ForEachMount(const Human& human, Visit visit) {
    if (human.type_ != Human::TYPE_RESIDENTS) return;
    const IntList& rides = library::Deref(human.GetCharacter()).vehicleRideCount_;
    for (std::size_t id = 0; id < rides.size(); ++id) {
        if (rides[id] != Character::MOUNT_NOT_OWNED) visit(VehicleData::Get(static_cast<int32_t>(id)));
    }
}

inline float GetMountSpeed(const VehicleData& mount) {  // pixels a tick
    return Human::DEFAULT_MOVE_SPEED * static_cast<float>(mount.moveSpeed_) / 100;
}

}  // namespace game
