// Notifications to the player, and what they bring into the game.
#pragma once

#include "framework/service/vf_velmo_service.h"
#include "library/online/notify_manager.h"

namespace framework {

class VfNotify : public library::NotifyManager {
public:
    static void AddPushGift(const std::string& data) {
        VfVelmoService::GetInstance().AddGift(Gift::Creators::Push, data);
    }
};

}  // namespace framework
